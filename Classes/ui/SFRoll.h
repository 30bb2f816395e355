// A list that lays its nodes out by itself, in equal cells from left to right and row after row, and that a
// finger drags up and down between its ends, without a fling. The chat's grows from the bottom up.
//
//     SFRoll* heads = SFRoll::rollWithViewSize({460, 380});
//     heads->setCellSize({110, 110});
//     for (...) heads->addNode(head, 0, heroId);
//
// It takes no finger away from what lies under it: buttons in it react to taps, and so do screens on which
// things are dragged out of the list. A finger that has dragged is taken back from its buttons.
#pragma once

#include "engine/scene/director.h"
#include "engine/scene/layer.h"

#include <set>

class SFRoll : public engine::Layer {
public:
    static SFRoll* rollWithViewSize(engine::Size size) { return engine::make<SFRoll>(size); }
    bool init(engine::Size size);

    // Before the first node, or when there is none any more.
    void setCellSize(engine::Size size) { cell_ = size; }
    void setFormBottomToTop(bool fromBottom) { fromBottom_ = fromBottom; }
    void setType(int type) { type_ = type; }                  // 2: all cells stand a little higher
    void setGivesThings(bool gives) { givesThings_ = gives; } // who pulls sideways means one of them

    // Into the middle of the next cell.
    void addNode(engine::Node* node, int z = 0, int tag = engine::Node::kNoTag);
    void removeNodes(); // others take their place, and a finger goes on dragging
    engine::Node* getNode(int tag) const { return content_->getChildByTag(tag); }

    // Where the content stands: for screens that build the list anew, once its nodes are in it.
    engine::Point getRollPosition() const { return content_->getPosition(); }
    void setRollPosition(engine::Point place);
    void rollToBottom() { setRollPosition({getRollPosition().x, getTop()}); }

    // The resting place. The function is called with the roll whenever a finger drags it there.
    bool isReachBottom() const;
    void setReachBottom(const engine::Callback& callback) { reachBottom_ = callback; }

    void registerWithTouchDispatcher() override; // before its buttons, which go by its priority
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    int getColumns() const;
    float getGap() const; // around and between the cells
    int getRows() const { return (int(cells_.size()) + getColumns() - 1) / getColumns(); }
    engine::Rect getSlot(size_t index) const;
    float getTop() const;    // the content's highest place
    float getBottom() const; // and its lowest
    void forget(const engine::Touch* touch);

    engine::Ref<engine::Node> content_;
    std::vector<engine::Ref<engine::Node>> cells_;
    engine::Size cell_;
    engine::Callback reachBottom_;
    int type_ = 0;
    bool fromBottom_ = false, givesThings_ = false;

    std::set<uint64_t> fingers_; // the presses that it has not yet seen end
    uint64_t leading_ = 0;       // the one that it follows, if there is no other
    engine::Point last_;
    bool isDragged_ = false;
};
