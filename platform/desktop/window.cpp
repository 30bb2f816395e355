/*
 * Shows the game in an SDL window and feeds it the player's input. Each pass of run() first
 * handles the waiting events, then lets the director run a frame and sleeps until the next is due.
 * Mouse and fingers reach the director as touches in pixels, while keys and composed text go to
 * EditBox. In the other direction, edit boxes call open() and close(), since the constructor
 * registers the window as their keyboard. SDL counts the mouse and the input area in window units,
 * which getDensity() converts.
 */
#include "platform/desktop/window.h"

#include "engine/application.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"
#include "engine/system/log.h"

#include <chrono>
#include <cstdlib>
#include <string_view>
#include <thread>

namespace platform {

using namespace engine;
using namespace std::string_view_literals;

// The hints come before SDL_Init(), which already acts on some of them. Each early return leaves
// context_ null, and that is what isOpen() reports.
Window::Window(int width, int height) {
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1"); // where OpenGL ES is at home
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is not a mouse as well
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_APP_NAME, "Tarroquin");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) {
        log("no window: %s", SDL_GetError());
        return;
    }
    // Without a display SDL may settle for its offscreen driver, whose window nobody sees. That is
    // accepted only when the environment names a driver.
    if (!std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == "offscreen"sv) {
        log("no window: there is no display");
        return;
    }
    // SDL can begin with text input switched on; here it is wanted only between open() and
    // close().
    SDL_StopTextInput();
    // These count for windows and contexts made afterwards, so they must precede both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    window_ = SDL_CreateWindow("Tarroquin", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) {
        log("no window: %s", SDL_GetError());
        return;
    }
    SDL_SetWindowMinimumSize(window_, 320, 200);
    SDL_GL_SetSwapInterval(1);
    // Last, so a window that failed to open is never registered.
    setKeyboard(this);
}

bool Window::run(int frames) {
    const Size frame = getFrame();
    if (!surfaceReady(int(frame.width), int(frame.height))) return false;
    canvas().setLasting(true);

    // One step of the game every 1/60 s, whatever the screen's own rate.
    constexpr auto kStep = std::chrono::nanoseconds(1'000'000'000 / 60);
    auto next = std::chrono::steady_clock::now(), last = next; // it stands still while the machine sleeps
    // Zero frames means no limit. Passes in which nothing was drawn count too.
    for (int shown = 0; !closed_ && (frames == 0 || shown < frames); ++shown) {
        // While hidden the loop blocks here until an event shows or closes the window, and so runs
        // no frames. Otherwise it empties the queue and goes on.
        SDL_Event event;
        while (!closed_ && (hidden_ ? SDL_WaitEvent(&event) : SDL_PollEvent(&event))) handle(event);

        const auto now = std::chrono::steady_clock::now();
        if (director().isAnimating()) {
            // When runFrame() returns false the buffers are not swapped, and the last picture
            // stays.
            if (director().runFrame(std::chrono::duration<float>(now - last).count()))
                SDL_GL_SwapWindow(window_);
        }
        // Also moves on in passes without a frame, or their time would add up in the next step.
        last = now;
        // Lost time is not caught up in a burst. If the work due to end at 16.7 ms takes until 40,
        // the next frame starts at 40 and the one after it at 56.7.
        next = std::max(next + kStep, std::chrono::steady_clock::now());
        std::this_thread::sleep_until(next);
    }
    return true;
}

void Window::handle(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: closed_ = true; break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        // Asks for the size again, because the event gives window units and the director wants
        // pixels.
        case SDL_WINDOWEVENT_SIZE_CHANGED: director().setFrameSize(getFrame()); break;
        case SDL_WINDOWEVENT_EXPOSED: canvas().screenLost(); break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            hidden_ = true;
            enterBackground();
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
            hidden_ = false;
            enterForeground();
            break;
        }
        break;

    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) {
            point(event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended, event.button.x,
                  event.button.y);
        }
        break;
    case SDL_MOUSEMOTION:
        // Moving without the left button held is no touch.
        if (event.motion.state & SDL_BUTTON_LMASK) point(TouchPhase::Moved, event.motion.x, event.motion.y);
        break;
    case SDL_FINGERDOWN: touch(event.tfinger, TouchPhase::Began); break;
    case SDL_FINGERMOTION: touch(event.tfinger, TouchPhase::Moved); break;
    case SDL_FINGERUP: touch(event.tfinger, TouchPhase::Ended); break;

    case SDL_KEYDOWN: press(event.key.keysym, event.key.repeat); break;
    case SDL_TEXTINPUT: EditBox::type(event.text.text); break;
    case SDL_TEXTEDITING: EditBox::compose(event.edit.text); break;
    case SDL_TEXTEDITING_EXT:
        // SDL sends this kind for long texts because of the hint in the constructor, and leaves it
        // to the receiver to free them.
        EditBox::compose(event.editExt.text);
        SDL_free(event.editExt.text);
        break;
    }
}

// Only keys that edit or steer are handled here; characters arrive as SDL_TEXTINPUT. Repeats count
// for erasing and moving, but not for Escape and Enter, which act once for each press.
void Window::press(const SDL_Keysym& key, bool isRepeat) {
    // Far more characters than a field holds, so Home and End can share move() with the arrows.
    constexpr int kFar = 1'000'000;
    switch (key.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        if (!isRepeat && !EditBox::enter()) director().keyBack(); // first the keyboard goes, as on a phone
        break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        if (!isRepeat) EditBox::confirm();
        break;
    case SDLK_BACKSPACE: EditBox::erase(); break;
    case SDLK_DELETE: EditBox::eraseNext(); break;
    case SDLK_LEFT: EditBox::move(-1); break;
    case SDLK_RIGHT: EditBox::move(1); break;
    case SDLK_HOME: EditBox::move(-kFar); break;
    case SDLK_END: EditBox::move(kFar); break;
    case SDLK_v:
        if (key.mod & KMOD_CTRL) {
            char* const copied = SDL_GetClipboardText();
            EditBox::type(copied);
            SDL_free(copied);
        }
        break;
    }
}

// The mouse is finger 0. What begins with Ctrl has another one at the opposite place of the window.
void Window::point(TouchPhase phase, int x, int y) {
    // Apart from the mouse's 0 and from real fingers, which touch() numbers from 1.
    constexpr int kOpposite = -1;
    const Point place = Point{float(x), float(y)} * getDensity();
    const Size frame = getFrame();
    // Decided at the press and kept until the next one, so the second finger is also lifted when
    // Ctrl is released first.
    if (phase == TouchPhase::Began) isPinching_ = SDL_GetModState() & KMOD_CTRL;
    director().touch(0, phase, place);
    // Mirrored through the middle: in a frame of 960x640, a mouse at 100, 200 puts the other
    // finger at 860, 440.
    if (isPinching_) director().touch(kOpposite, phase, Point{frame.width, frame.height} - place);
}

void Window::touch(const SDL_TouchFingerEvent& finger, TouchPhase phase) {
    const Size frame = getFrame();
    // SDL gives fingers as fractions of the window: 0.5 in a frame 1920 wide is pixel 960.
    director().touch(1 + int(finger.fingerId), phase, {finger.x * frame.width, finger.y * frame.height});
}

Size Window::getFrame() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {float(width), float(height)};
}

// Pixels to one unit of the window.
float Window::getDensity() const {
    // A window 960 units wide with 1920 pixels gives 2. A width of 0 gives 1 instead of a division
    // by zero.
    int width = 0;
    SDL_GetWindowSize(window_, &width, nullptr);
    return width > 0 ? getFrame().width / float(width) : 1;
}

void Window::open(const EditBox& field) {
    const float density = getDensity();
    const Rect pixels = field.getFrameArea();
    // Back from pixels to window units, in which SDL places the input method's list: at a density
    // of 2, a field 500 pixels wide becomes 250.
    const SDL_Rect area{int(pixels.left() / density), int(pixels.bottom() / density),
                        int(pixels.size.width / density), int(pixels.size.height / density)};
    SDL_ClearComposition(); // the field has taken over what was composed
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void Window::close() {
    SDL_StopTextInput();
}

} // namespace platform
