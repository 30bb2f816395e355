/*
 * Lays nodes out in a grid of equal slots on one content node and moves that node up and down with
 * a finger. Each slot is computed from a node's index in cells_. Adding, dragging and callers all
 * go through setRollPosition, which clamps the content between getBottom and getTop and passes the
 * part in view to showInSight. fingers_ and leading_ decide who drags: only a finger that came
 * down alone is followed.
 */
#include "Classes/ui/SFRoll.h"

#include "Classes/ui/InSight.h"
#include "Classes/ui/Layout.h"
#include "engine/input/touches.h"

using namespace engine;

namespace {
constexpr int kAhead = 2;     // touch priorities before its buttons
constexpr float kRaised = 20; // type 2
} // namespace

bool SFRoll::init(Size size) {
    if (!Layer::init()) return false;
    setContentSize(size);
    cell_ = size;
    content_ = Node::create();
    content_->setPosition(0, size.height);
    addChild(content_, 1);
    setTouchPriority(kWidgetPriority);
    setTouchEnabled(true);
    setClipping(true);
    return true;
}

// --- cells

int SFRoll::getColumns() const {
    return std::max(1, int((getContentSize().width + 0.1) / cell_.width));
}

// What the columns leave free is shared among the spaces beside them and cut to whole points:
// cells 110 wide in a width of 460 make 4 columns and (460 - 440) / 5 = 4 points.
float SFRoll::getGap() const {
    const int columns = getColumns();
    return std::trunc((getContentSize().width - float(columns) * cell_.width) / float(columns + 1));
}

Rect SFRoll::getSlot(size_t index) const {
    const float gap = getGap(), height = cell_.height + gap;
    const int column = int(index) % getColumns(), row = int(index) / getColumns();
    const float x = gap + float(column) * (cell_.width + gap);
    const float y =
        fromBottom_ ? gap + float(row) * height - getContentSize().height : -float(row + 1) * height;
    return {{x, type_ == 2 ? y + kRaised : y}, cell_};
}

void SFRoll::addNode(Node* node, int z, int tag) {
    cells_.emplace_back(node);
    ui::put(content_, node,
            {.at = getSlot(cells_.size() - 1).centre(), .anchor = Centre, .tag = tag, .z = z});
    setRollPosition(getRollPosition());
}

// The content stays where it is, but the next addNode clamps it to the ends of a list of one node.
// To keep a place over a rebuild, read it first and set it after the last addNode.
void SFRoll::removeNodes() {
    cells_.clear();
    content_->removeAllChildren();
}

// --- where the content stands

float SFRoll::getTop() const {
    const float view = getContentSize().height;
    if (fromBottom_) return view;
    // A larger y shows what lies further down: four rows of 114 and a gap of 4 make 460, so in a
    // view 380 high the content can move by 80.
    return std::max(view, float(getRows()) * (cell_.height + getGap()) + getGap());
}

float SFRoll::getBottom() const {
    const float view = getContentSize().height;
    if (!fromBottom_) return view;
    return view - std::max(0.0f, float(getRows()) * (cell_.height + getGap()) + getGap() - view);
}

void SFRoll::setRollPosition(Point place) {
    place.y = std::clamp(place.y, getBottom(), getTop());
    content_->setPosition(place);
    showInSight(cells_, cells_.size(), {Point() - place, getContentSize()},
                [this](size_t i) { return getSlot(i); });
}

bool SFRoll::isReachBottom() const {
    return std::abs(getRollPosition().y - getContentSize().height) <= 0.1f;
}

// --- fingers

void SFRoll::registerWithTouchDispatcher() {
    touches().addList(this, getTouchPriority(), kAhead, false);
}

void SFRoll::onExit() {
    // A press left in here would count as another finger, and the next one could not drag.
    fingers_.clear();
    leading_ = 0;
    Layer::onExit();
}

bool SFRoll::ccTouchBegan(Touch* touch) {
    if (!holds(touch) || fingers_.size() > 2) return false;
    fingers_.insert(touch->getId());
    leading_ = 0; // two fingers drag nothing, and neither does the one that stays when the other is lifted
    if (fingers_.size() > 1) return true;
    leading_ = touch->getId();
    last_ = toLocal(touch);
    isDragged_ = false;
    return true;
}

void SFRoll::ccTouchMoved(Touch* touch) {
    if (touch->getId() != leading_) return;
    const Point at = toLocal(touch), way = at - last_;
    if (!isDragged_) {
        const bool isSideways = way.length() > kTapReach && std::abs(way.x) > std::abs(way.y);
        if (isSideways && givesThings_) leading_ = 0;
        if (!leading_ || std::abs(way.y) <= kTapReach) return;
        touches().takeBack(touch, content_);
    }
    isDragged_ = true;
    // Moves on outside the roll too, so the content doesn't jump when the finger comes back in.
    last_ = at;
    if (!holds(touch)) return;
    const Point before = getRollPosition();
    setRollPosition(before + Point{0, way.y});
    // Pulling on against the end changes nothing and so doesn't call again.
    if (getRollPosition() != before && isReachBottom()) reachBottom_(this);
}

void SFRoll::ccTouchEnded(Touch* touch) {
    // Still set when a second finger has ended the drag: both are then taken back.
    if (isDragged_) touches().takeBack(touch, content_);
    forget(touch);
}

void SFRoll::ccTouchCancelled(Touch* touch) {
    forget(touch);
}

void SFRoll::forget(const Touch* touch) {
    fingers_.erase(touch->getId());
    if (touch->getId() == leading_) leading_ = 0;
}
