// The director runs the frames: input, what was put off, actions, updates, timers, drawing, release, in this
// order. It also keeps the size of the screen and the running scene.
//
// Everything from outside comes in here: the host (a window, a phone, a test) gives the time that has passed,
// fingers and keys, and asks for one frame after the other. So a session can be stepped and played back.
#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"
#include "engine/scene/node.h"

namespace engine {

enum class TouchPhase;

class Director {
public:
    // The screen. The frame is the surface in pixels; the resolution is the scene's size, drawn with one
    // scale so that it fills the frame, and what does not fit is cropped evenly. What can be seen of the
    // scene then stays the same until the next resolution: a frame that changes its shape has quiet bars
    // beside it.
    void setFrameSize(Size pixels);
    Size getFrameSize() const { return frame_; }
    bool hasView() const { return frame_.width > 0; }
    void setResolution(Size size);
    Size getSceneSize() const { return resolution_.width > 0 ? resolution_ : frame_; } // with what is cropped
    Size getVisibleSize() const { return getView().size; }
    Point getVisibleOrigin() const { return getView().origin; }
    float getScale() const;                // frame pixels for one of the scene
    Point toScene(Point framePixel) const; // from the frame (y down) to the scene
    Point toFrame(Point scene) const;
    void setRise(float pixels) { rise_ = pixels; } // all of the scene stands higher, above a keyboard
    float getRise() const { return rise_; }

    // The running scene. A new one ends the old one, and frames run again if they had been stopped.
    void runScene(Node* scene);
    Node* getScene() const { return scene_; }

    // Between two frames: for what would pull the ground from under the caller.
    void later(const Callback& callback);

    // Background and foreground. Paused: actions, updates and timers stand still, and the time away never
    // counts.
    void pause();
    void resume();
    void stopAnimation() { animating_ = false; }
    void startAnimation();
    bool isAnimating() const { return animating_; }

    // Ends the scene and everything that hangs on it: touches, actions, timers, observers, caches. Services
    // come back by themselves on their next use. Not from inside a frame: see later().
    void reset();

    // The door for the host.
    void touch(int finger, TouchPhase phase, Point framePixel);
    void keyBack();
    bool runFrame(float dt); // seconds since the last one; false: it drew nothing new
    void contextLeaving();   // the drawing context is about to go: keeps what was drawn into textures
    void contextBack();      // a new one is there, or may be: pictures and shaders are made anew

    // The back key goes to the uppermost of these that can be seen, and from there outwards until somebody
    // answers it. While an answer of the server is awaited it waits, and is forgotten if another screen lies
    // there afterwards.
    void addKeyTarget(Node* node);
    void removeKeyTarget(const Node* node);
    Node* getKeyTarget() const; // the scene when there is none
    // Two quick presses are one step: what has come uppermost since the first one has to be seen before the
    // next counts.
    bool isKeySeen() const;

private:
    static constexpr double kLongAgo = -100;

    void endScene();
    void deliverKeys();
    void watchKeyTarget();
    bool drawScene();
    Rect getView() const { return view_.size.width > 0 ? view_ : Rect({}, frame_); }
    Rect getArea() const; // of the frame, where the view is drawn

    Size frame_, resolution_;
    Rect view_; // what is seen of the scene
    float rise_ = 0;
    Ref<Node> scene_;
    std::vector<Callback> later_;
    std::vector<Weak<Node>> keyTargets_;
    int backKeys_ = 0;
    Weak<Node> keyWaits_;                                     // for whom
    Weak<Node> keySeen_;                                      // who lay uppermost since the last press
    double time_ = 0, keyAt_ = kLongAgo, keyNews_ = kLongAgo; // the frames', the press's, the latest change's
    bool paused_ = false, animating_ = true, fresh_ = true, stepping_ = false;
};

Director& director();

} // namespace engine
