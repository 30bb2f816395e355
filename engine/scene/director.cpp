#include "engine/scene/director.h"

#include "engine/actions/action.h"
#include "engine/draw/canvas.h"
#include "engine/draw/font.h"
#include "engine/scene/scheduler.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/notices.h"
#include "engine/system/settings.h"

namespace engine {

namespace {
constexpr float kFrameTime = 1.0f / 60;
}

// --- the screen

void Director::setFrameSize(Size pixels) {
    frame_ = pixels;
}

void Director::setResolution(Size size) {
    resolution_ = size;
}

float Director::getScale() const {
    const Size win = getWinSize();
    return win.width > 0 && win.height > 0 ? std::max(frame_.width / win.width, frame_.height / win.height)
                                           : 1;
}

Size Director::getVisibleSize() const {
    return frame_ * (1 / getScale());
}

Point Director::getVisibleOrigin() const {
    const Size win = getWinSize(), visible = getVisibleSize();
    return {(win.width - visible.width) / 2, (win.height - visible.height) / 2};
}

Point Director::toScene(Point framePixel) const {
    return getVisibleOrigin() + Point{framePixel.x, frame_.height - framePixel.y} * (1 / getScale());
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
    if (!animating_) fresh_ = true;
    animating_ = true;
}

void Director::reset() {
    ENGINE_EXPECT(!stepping_, "a reset between two frames");
    touches().removeAll();
    keyTargets_.clear();
    endScene();
    stopAnimation();
    notices().clear();
    fonts().clear();
    frames().clear();
    textures().clear();
    settings().flush();
    files().clear();
    Object::releaseFrame();
}

// --- the door

void Director::touch(int finger, TouchPhase phase, Point framePixel) {
    touches().put(finger, phase, toScene(framePixel));
}

void Director::keyBack() {
    ++backKeys_;
}

void Director::runFrame(float dt) {
    if (!animating_) return;
    if (fresh_) dt = std::min(dt, kFrameTime); // the time away doesn't count
    fresh_ = false;

    stepping_ = true;
    touches().deliver();
    deliverKeys();
    stepping_ = false;

    std::vector<Callback> jobs;
    jobs.swap(later_);
    for (const Callback& job : jobs) job();

    stepping_ = true;
    if (!paused_) {
        actions().step(dt);
        scheduler().step(dt);
    }
    drawScene();
    stepping_ = false;
    Object::releaseFrame();
}

void Director::drawScene() {
    if (!hasView()) return;
    canvas().beginFrame(frame_, getWinSize());
    if (scene_) scene_->visit();
    canvas().endFrame();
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
    removeKeyTarget(node);
    keyTargets_.push_back(node);
}

void Director::removeKeyTarget(const Node* node) {
    std::erase_if(keyTargets_, [node](const Weak<Node>& target) { return !target || target == node; });
}

void Director::deliverKeys() {
    for (int keys = std::exchange(backKeys_, 0); keys > 0; --keys) {
        const std::vector<Weak<Node>> targets = keyTargets_;
        for (const Weak<Node>& target : targets) {
            Node* node = target;
            if (!node) continue;
            const Guard stays(node);
            node->keyBackClicked();
        }
    }
}

Director& director() {
    static Director& director = *new Director; // lives as long as the process
    return director;
}

} // namespace engine
