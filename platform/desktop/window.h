// The game's window on a desktop: an OpenGL ES 2.0 surface, with a mouse or a touch screen for fingers,
// Escape for the back key, and the keyboard with its input methods for edit boxes. With Ctrl the mouse is two
// fingers, one on each side of the middle.
#pragma once

#include "engine/input/touches.h"
#include "engine/scene/editbox.h"

#include <SDL.h>

namespace platform {

class Window : engine::Keyboard {
public:
    Window(int width, int height);

    bool isOpen() const { return context_; }
    bool run(int frames); // until it is closed or, given a number, for so many frames; false: the game did
                          // not start

private:
    void handle(const SDL_Event& event);
    void press(const SDL_Keysym& key, bool isRepeat);
    void point(engine::TouchPhase phase, int x, int y);
    void touch(const SDL_TouchFingerEvent& finger, engine::TouchPhase phase);
    engine::Size getFrame() const; // in pixels
    float getDensity() const;

    void open(const engine::EditBox& field) override;
    void close() override;

    SDL_Window* window_ = nullptr;
    SDL_GLContext context_ = nullptr;
    bool closed_ = false, hidden_ = false, isPinching_ = false;
};

} // namespace platform
