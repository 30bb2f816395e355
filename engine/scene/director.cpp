/*
 * Turns what the host gives into frames of the running scene. Fingers and back keys are only
 * stored as they come in; runFrame hands them out before put-off jobs, actions, timers and
 * drawing. Touch positions and drawing use the same view and area, so a finger meets what is drawn
 * under it. The view is worked out in setResolution from the frame size of that moment, so the
 * frame size has to be known first if the scene is to fill it.
 */
#include "engine/scene/director.h"

#include "engine/actions/action.h"
#include "engine/draw/canvas.h"
#include "engine/draw/font.h"
#include "engine/input/timing.h"
#include "engine/input/touches.h"
#include "engine/scene/scheduler.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/notices.h"
#include "engine/system/settings.h"

#include <limits>

namespace engine {

namespace {

constexpr float kFrameTime = 1.0f / 60;
// Time minus infinity is minus infinity, so neither the memory nor the patience for a press can
// run out until watchKeyTarget puts a real time here.
constexpr double kNextPicture = std::numeric_limits<double>::infinity(); // has yet to be drawn
constexpr char kBeside[] = "beside.webp"; // what lies in the bars beside a scene of another shape

// Along each edge of the view, with the picture's left side at it.
void drawBeside(const Texture* picture, const Rect& view, const Rect& frame) {
    const Size size = picture->getSize();
    const struct {
        Point from, along, away;
        float length, room;
    } sides[] = {
        {{view.left(), view.bottom()}, {0, 1}, {-1, 0}, view.size.height, view.left() - frame.left()},
        {{view.right(), view.bottom()}, {0, 1}, {1, 0}, view.size.height, frame.right() - view.right()},
        {{view.left(), view.bottom()}, {1, 0}, {0, -1}, view.size.width, view.bottom() - frame.bottom()},
        {{view.left(), view.top()}, {1, 0}, {0, 1}, view.size.width, frame.top() - view.top()},
    };
    std::vector<Quad> tiles;
    for (const auto& [from, along, away, length, room] : sides) {
        if (room <= 0) continue;
        const float wide = std::min(room, size.width);
        // The picture repeats along the edge only. With a length of 1000 and a picture 400 high,
        // tiles start at 0, 400 and 800; the last is 200 high and its v ends at 0.5.
        for (float at = 0; at < length; at += size.height) {
            const float high = std::min(size.height, length - at);
            const auto corner = [&](float u, float v) {
                const Point place = from + along * (at + high * v) + away * (wide * u);
                return Vertex{place.x, place.y, u * wide / size.width, v * high / size.height, 255, 255,
                              255,     255};
            };
            tiles.push_back({{corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)}});
        }
    }
    canvas().draw(picture, tiles.data(), tiles.size(), Blend::Normal);
}

} // namespace

// --- the screen

void Director::setFrameSize(Size pixels) {
    if (pixels != frame_) touches().cancelAll(); // the scene moves under them
    frame_ = pixels;
    canvas().screenLost();
}

void Director::setResolution(Size size) {
    resolution_ = size;
    // The larger ratio fills the frame. A scene of 640x960 in a frame of 1080x1920 gets
    // max(1.6875, 2) = 2, so 540x960 of it is seen, from x = 50.
    const float scale = std::max(frame_.width / size.width, frame_.height / size.height);
    const Size seen = scale > 0 ? frame_ * (1 / scale) : size;
    view_ = {{(size.width - seen.width) / 2, (size.height - seen.height) / 2}, seen};
}

float Director::getScale() const {
    // The smaller ratio keeps the whole view inside a frame that has changed its shape since.
    const Size seen = getVisibleSize();
    return hasView() ? std::min(frame_.width / seen.width, frame_.height / seen.height) : 1;
}

Rect Director::getArea() const {
    const Size seen = getVisibleSize() * getScale();
    // Whole pixels, and the size below follows from them: a view that misses the frame by a
    // fraction of a pixel still gets exactly the frame's size, and drawScene sees no bars.
    const Point corner{std::round((frame_.width - seen.width) / 2),
                       std::round((frame_.height - seen.height) / 2)};
    return {corner + Point{0, std::round(rise_)},
            {frame_.width - 2 * corner.x, frame_.height - 2 * corner.y}};
}

Point Director::toScene(Point framePixel) const {
    return getVisibleOrigin() +
           (Point{framePixel.x, frame_.height - framePixel.y} - getArea().origin) * (1 / getScale());
}

Point Director::toFrame(Point scene) const {
    const Point pixel = getArea().origin + (scene - getVisibleOrigin()) * getScale();
    return {pixel.x, frame_.height - pixel.y};
}

// --- the scene

void Director::runScene(Node* scene) {
    if (scene == scene_) return;
    endScene();
    scene_ = scene;
    startAnimation();
    if (scene_) scene_->onEnter();
}

void Director::endScene() {
    // The reference keeps the old scene alive through onExit and cleanup, while getScene already
    // gives null.
    const Ref<Node> old = std::exchange(scene_, nullptr);
    if (!old) return;
    if (old->isRunning()) old->onExit();
    old->cleanup();
}

void Director::later(const Callback& callback) {
    later_.push_back(callback);
}

void Director::pause() {
    paused_ = true;
}

void Director::resume() {
    paused_ = false;
    fresh_ = true;
}

void Director::startAnimation() {
    // Only after a real stop: a scene changed between running frames must not shorten the next
    // time step.
    if (!animating_) fresh_ = true;
    animating_ = true;
}

void Director::reset() {
    // Jobs given to later() run while stepping_ is false, so a reset from there passes.
    ENGINE_EXPECT(!stepping_, "a reset between two frames");
    touches().removeAll();
    keyTargets_.clear();
    keyAt_ = kLongAgo;
    endScene();
    stopAnimation();
    notices().clear();
    fonts().clear();
    frames().clear();
    textures().clear();
    settings().flush();
    Object::releaseFrame();
}

// --- the door

void Director::touch(int finger, TouchPhase phase, Point framePixel) {
    const Point place = toScene(framePixel);
    // Only the start is tested: a finger that went down inside may move and lift beside the scene.
    if (phase == TouchPhase::Began && !getView().contains(place)) return; // beside the scene
    touches().put(finger, phase, place);
}

void Director::keyBack() { // it means the picture that lies there, however long the next one takes
    if (isKeySeen())
        ++backKeys_;
    else
        log("no back key: what lies uppermost has just come");
}

bool Director::runFrame(float dt) {
    if (!animating_) return false;
    if (std::exchange(fresh_, false)) {
        // After 30 seconds away the first frame counts at most 1/60 of a second.
        dt = std::min(dt, kFrameTime); // the time away doesn't count
        Texture::dropSaved();          // a new context would have been told by now
    }
    time_ += dt;

    stepping_ = true;
    touches().deliver(dt);
    deliverKeys();
    stepping_ = false;

    std::vector<Callback> jobs;
    // A job put off by one of these jobs lands in the empty list and waits for the next frame.
    jobs.swap(later_);
    for (const Callback& job : jobs) job();

    stepping_ = true;
    // Touches, keys, jobs, drawing and time_ go on while paused.
    if (!paused_) {
        actions().step(dt);
        scheduler().step(dt);
    }
    const bool isNew = drawScene();
    stepping_ = false;
    Object::releaseFrame();
    settings().writeWhenDue();
    return isNew;
}

bool Director::drawScene() {
    if (!hasView()) return false;
    const Rect area = getArea(), view = getView();
    Texture* const beside = area.size == frame_ ? nullptr : textures().load(kBeside);
    if (!beside) {
        canvas().beginFrame(area, view);
        if (scene_) scene_->visit();
        return canvas().endFrame();
    }
    // Scene units for one frame pixel. An area 800 wide at x = 100 in a frame 1000 wide, with a
    // view 400 wide from 0, gives 0.5: the frame then spans -50 to 450.
    const float unit = view.size.width / area.size.width;
    const Rect frame(view.origin - area.origin * unit, frame_ * unit);
    canvas().beginFrame({{}, frame_}, frame);
    canvas().pushClip(view);
    if (scene_) scene_->visit();
    canvas().popClip();
    drawBeside(beside, view, frame);
    return canvas().endFrame();
}

void Director::contextLeaving() {
    Texture::saveAll();
}

void Director::contextBack() {
    canvas().contextLost();
    Texture::restoreAll();
    fonts().clearPages();
}

void Director::addKeyTarget(Node* node) {
    // Keeps a node from standing in the list twice.
    removeKeyTarget(node);
    keyTargets_.push_back(node);
}

void Director::removeKeyTarget(const Node* node) {
    std::erase_if(keyTargets_, [node](const Weak<Node>& target) { return !target || target == node; });
}

Node* Director::getKeyTarget() const {
    Node* uppermost = nullptr;
    for (Node* const node : keyTargets_) {
        if (node && node->isShown() && (!uppermost || uppermost->isBehind(node))) uppermost = node;
    }
    return uppermost ? uppermost : scene_.get();
}

bool Director::isKeySeen() const {
    // A target that has changed since the last look counts as new at this very moment, so a second
    // press before the next frame is dropped if the first one opened something.
    const double newsAt = getKeyTarget() == keySeen_ ? keyNews_ : time_;
    return time_ - keyAt_ > timing::kKeyMemory || time_ - newsAt >= timing::kKeyGlance;
}

void Director::watchKeyTarget() {
    // The first look after a press turns infinity into the current time; from here memory and
    // patience are counted.
    keyAt_ = std::min(keyAt_, time_); // what the press has brought can be seen
    Node* const target = getKeyTarget();
    if (target == keySeen_) return;
    keySeen_ = target;
    keyNews_ = time_;
}

void Director::deliverKeys() {
    watchKeyTarget();
    const auto note = [this](Node* target) {
        keySeen_ = target;
        keyAt_ = kNextPicture;
        keyNews_ = kLongAgo;
    };
    while (backKeys_ > 0 || keyWaits_) {
        if (backKeys_ > 0) {
            --backKeys_;
            if (!isKeySeen()) {
                log("no back key: what lies uppermost has just come");
                continue;
            }
            keyWaits_ = getKeyTarget();
            note(keyWaits_);
        }
        // The press stays in keyWaits_ and is tried again each frame; further presses stay counted
        // in backKeys_.
        if (engine::touches().isCurtainDown()) {
            if (time_ - keyAt_ > timing::kKeyPatience) keyWaits_ = nullptr; // he no longer thinks of it
            return;
        }
        Node* node = std::exchange(keyWaits_, nullptr);
        if (node != getKeyTarget()) continue;
        // Noted again before the answer, so that whatever the answer brings uppermost counts as
        // new.
        note(node);
        while (node) {
            // An answer may take the node out of the tree, and its parent is still asked for
            // afterwards.
            const Guard stays(node);
            node = node->keyBackClicked() ? nullptr : node->getParent();
        }
    }
}

Director& director() {
    static Director& director = *new Director; // lives as long as the process
    return director;
}

} // namespace engine
