/*
 * Moves and scales a layer larger than the screen by one or two fingers. The touch methods keep
 * fingers_ up to date; one finger drags at once, while two only set isPinched_ and leave the zoom
 * to pinch in the next frame. Each change of position goes through boundLayerPos, so the screen's
 * edge stays covered.
 */
#include "Classes/ui/DraggedMap.h"

#include "Classes/runtime/Adapter.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;

bool DraggedMap::init(Size map, float nearest) {
    if (!Layer::init()) return false;
    nearest_ = nearest;
    setContentSize(map);
    setAnchor(0, 0);
    setScale(std::max(1.0f, getFarthest()));
    setTouchEnabled(true);
    if (nearest_) schedule({this, &DraggedMap::pinch});
    return true;
}

// --- where it stands

float DraggedMap::getFarthest() const {
    const Size seen = adapterGetVisibleSize(), map = getContentSize();
    // The larger ratio wins, so that both directions are filled: a screen of 1200 x 640 over a map
    // of 1000 x 800 gives 1.2, not 0.8.
    return std::max(seen.width / map.width, seen.height / map.height);
}

// Relies on a scale of at least getFarthest. With the corner at 0, 1000 seen and a map 1500 wide,
// x stays within -500 and 0: 30 becomes 0, -600 becomes -500.
Point DraggedMap::boundLayerPos(Point position) const {
    const Point corner = adapterGetdScnVisibleOrigin();
    const Size seen = adapterGetVisibleSize(), map = getContentSize() * getScale();
    return {std::min(std::max(position.x, corner.x + seen.width - map.width), corner.x),
            std::min(std::max(position.y, corner.y + seen.height - map.height), corner.y)};
}

void DraggedMap::lookAt(Point place) {
    setPosition(boundLayerPos(adapterGetScreenCenter() - place * getScale()));
}

// --- fingers

void DraggedMap::registerWithTouchDispatcher() {
    touches().add(this, TouchPriority::TownMap, true);
}

void DraggedMap::onExit() {
    fingers_.clear();
    Layer::onExit();
}

bool DraggedMap::ccTouchBegan(Touch* touch) {
    if (!nearest_ && !fingers_.empty()) return false;
    fingers_.emplace_back(touch);
    // After a second finger has come, lifting either one is no tap.
    isAlone_ = fingers_.size() == 1;
    reach_ = getReach();
    return true;
}

void DraggedMap::ccTouchMoved(Touch* touch) {
    if (fingers_.size() == 1 && touch->isDragged())
        setPosition(boundLayerPos(getPosition() + touch->getLocation() - touch->getPreviousLocation()));
    isPinched_ = fingers_.size() == 2;
}

void DraggedMap::ccTouchEnded(Touch* touch) {
    letGo(touch);
    if (isAlone_ && !touch->isDragged()) tapOnCityItem(toLocal(touch));
}

void DraggedMap::ccTouchCancelled(Touch* touch) {
    letGo(touch);
}

void DraggedMap::letGo(Touch* touch) {
    std::erase(fingers_, touch);
    // Measured anew whenever a finger comes or goes, or the next pinch would start from an old
    // distance.
    reach_ = getReach();
}

float DraggedMap::getReach() const {
    return fingers_.size() == 2 ? (fingers_[0]->getLocation() - fingers_[1]->getLocation()).length() : 0;
}

// Once a frame, when both fingers have moved: one step for each 1/60 s, whatever the screen's rate.
void DraggedMap::pinch(float dt) {
    constexpr float kLongest = 0.05f; // seconds: a slower frame makes no leap
    if (std::exchange(isPinched_, false) && fingers_.size() == 2)
        scaleLayer(60 * std::min(dt, kLongest) * (getReach() - reach_),
                   toLocal((fingers_[0]->getLocation() + fingers_[1]->getLocation()) * 0.5f));
}

// Each step applies the whole change since the pinch began once more: the map gathers way.
void DraggedMap::scaleLayer(float way, Point around) {
    constexpr float kSlowness = 2000;
    const float before = getScale();
    if (way == 0) return;
    setScale(way < 0 ? std::max(before + way / kSlowness, getFarthest())
                     : std::min(before * (1 + way / kSlowness), std::max(nearest_, getFarthest())));
    // Keeps the place between the fingers where it is, as far as the bounds allow: around x = 400,
    // going from scale 1 to 1.05 moves the map by -20.
    setPosition(boundLayerPos(getPosition() + around * (before - getScale())));
}
