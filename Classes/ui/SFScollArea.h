// A window onto something larger than itself: what it holds can be dragged and flung, springs back at its
// ends and is cut off at the edges. Nearly every list stands in one.
//
//     SFScollArea* area = SFScollArea::scrollAreaWithRect({40, 30, 700, 380});
//     area->setLockHorizontal(true);
//     area->addControl(text, {0, 380}); // counted from the area's lower left corner; a list goes on below it
//
// What stands in it hears a finger go down and come up; the moves are the area's alone. A finger that has
// dragged is taken back from it, so a list can be dragged from its buttons.
#pragma once

#include "Classes/ui/SFControl.h"
#include "engine/scene/director.h"

class SFScollArea;

// A node that wants to know how the content moves.
class SFScollAreaDelegate {
public:
    virtual void scrllViewWillBeginDecelerating(SFScollArea*) {} // goes on by itself, or springs back
    virtual void scrollViewDidEndDecelerating(SFScollArea*) {}   // has sprung back
    virtual void scrollViewTouchMoving(SFScollArea*) {}          // follows the finger
    virtual void scrollViewDidEndMoving(SFScollArea*) {}         // rests where it was let go

protected:
    ~SFScollAreaDelegate() = default;
};

class SFScollArea : public SFControl {
public:
    static SFScollArea* scrollAreaWithRect(const engine::Rect& rect) {
        return engine::make<SFScollArea>(rect);
    }
    bool init(const engine::Rect& rect);

    void addControl(engine::Node* node, engine::Point place);
    engine::Node* getContentLayer() const { return content_; }

    void setLockHorizontal(bool lock) { lockHorizontal_ = lock; }
    void setLockVertical(bool lock) { lockVertical_ = lock; }
    void setShowsVerticalScrollIndicator(bool shows) { showsBar_ = shows; }
    template <class T>
    void setScrollDelegate(T* node) {
        delegate_ = node;
        delegateNode_ = node;
    }

    // How far the content reaches: what stands in the area, or more when set by hand.
    void setScrollSize(engine::Size size) { scrollSize_ = size; }
    engine::Size getScrollSize() const;
    float bottomDistance() const; // left to scroll down

    // Where the content's upper left corner stands, in the area; at rest (0, height).
    void setContentOffset(engine::Point place, bool animated);
    void scrollToTop();
    void srollToCell(int index, float cellSize);        // of equal cells: to the start of the area
    void scrollToBottomCell(int count, float cellSize); // the last of so many: to its end
    void constraintContent();                           // springs back to the ends
    void settle();                                      // rests at once, wherever it was on its way to
    void contentShrank(); // does so too, unless it grows again before the next frame

    bool getIsTouch() const { return finger_ != 0; }
    bool getIsScrolling() const { return isScrolling_; } // the content moves, also by itself

    void registerWithTouchDispatcher() override; // before the cells
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    void jump(engine::Point place);
    void glide(engine::Point place, const engine::Callback& then);
    engine::Point getRest() const; // the nearest place between its ends
    void scrollingEnd();
    void closeGap();
    void letGo();
    void showBar(bool visible);
    engine::Point freeAxes(engine::Point way) const;
    void tell(void (SFScollAreaDelegate::*what)(SFScollArea*));

    engine::Ref<engine::Node> content_;
    engine::Ref<engine::Node> bar_; // how far down it is, while a finger drags it
    bool showsBar_ = true;
    engine::Size scrollSize_;
    SFScollAreaDelegate* delegate_ = nullptr;
    engine::Weak<engine::Node> delegateNode_;
    uint64_t finger_ = 0; // the press that the content follows
    engine::Point last_;
    double startTime_ = 0;
    bool lockHorizontal_ = false, lockVertical_ = false;
    bool isMoving_ = false, isScrolling_ = false;
};
