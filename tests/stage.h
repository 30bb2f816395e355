// The stage on which tests play: a screen in memory, a clock that moves only when told, fingers that tap what
// a player would tap, and pictures of what can be seen.
//
//     Stage stage;
//     stage.tap(stage.show(EditBox::create({200, 40}, Node::create())));
//     stage.type("Zhao");
//     EXPECT_TRUE(stage.sees("Zhao"));
//     stage.save("name");                // build/.../pictures/name.png: look at it
#pragma once

#include "engine/engine.h"

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace platform {
class Screen;
}

class Stage {
public:
    // For main(), first: works in the build's folder, or one in it, silently, alike on every machine.
    static void prepare(const std::filesystem::path& folder = {});
    static std::filesystem::path getBuild();

    explicit Stage(int width = 960, int height = 640);
    ~Stage(); // ends the scene and resets the engine

    // The scene. show() puts a node into a fresh scene of 960 x 640 and runs it.
    engine::Node* show(engine::Node* node);
    engine::Node* getScene() const { return engine::director().getScene(); }

    // Time, in frames of 1/60 s; the clock moves with them.
    void step(float seconds = 0); // at least one frame
    void frame(float dt = 1.0f / 60);
    std::function<void()> watch = [] {}; // after each frame
    // Frames, for what other threads do; patience in milliseconds.
    bool until(const std::function<bool()>& isSo, int patience = 5000);

    // Fingers, at points of the scene, on nodes, or on what shows a text. False when there is nothing to tap.
    // A tap waits until a person can have seen what it hits, and looks at what it led to; press() and
    // release() don't.
    bool tap(engine::Point point);
    bool tap(const engine::Node* node);
    bool tap(const std::string& text);
    void drag(engine::Point from, engine::Point to, float seconds = 0.3f);
    // Two fingers, so far from the middle of the screen, on a phone with so many frames a second.
    void pinch(float from, float to, int rate = 60);
    void press(engine::Point point, int finger = 0);
    void move(engine::Point point, int finger = 0);
    void release(engine::Point point, int finger = 0);
    void back();
    void type(const std::string& text);
    std::function<void()> look = [] {}; // after each tap and the back key

    // What can be seen: shown, on the screen, not faded away.
    std::vector<std::string> texts() const;
    bool sees(const std::string& text) const { return find(text) != nullptr; }
    engine::Node* find(const std::string& text) const; // the whole text, else one that holds it
    engine::Node* find(int tag) const;

    void save(const std::string& name); // a picture of the present frame
    engine::Image picture();
    // What stands on the stage of this moment, in words, and a picture of it: the game doesn't move. Nothing
    // without a stage.
    static std::string report(const std::string& picture);
    // The pictures, texts and screens that this test may lack, as a pattern of file names: for what can't
    // have any.
    static std::string missing;

    void loseContext(); // as when a phone takes the drawing surface away and gives a new one

private:
    void pass(engine::Point point, engine::TouchPhase phase, int finger);

    platform::Screen& screen_; // all stages share it, and with it the pictures that are loaded
};
