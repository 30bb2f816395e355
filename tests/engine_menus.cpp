/*
 * Presses, drags and releases a finger over menu items and checks which of them were activated.
 * The fixture shows a Taps node as the screen; each item made by add() calls it back, and it
 * appends the item's tag to a string. tapsAt() empties that string, taps and returns what was
 * added, while tests that press and release by themselves find the older tags still there. Colours
 * are checked on the rendered picture.
 */
#include "engine/input/touches.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

// Plain 100 x 100 items, whose taps are written down by tag.
class MenuTest : public testing::Test {
protected:
    struct Taps : Node {
        std::string tags;
        // Optional work inside the handler, done after the tag is noted, so it may even remove the
        // item.
        std::function<void(MenuItem*)> then;

        void tap(MenuItem* item) {
            tags += std::to_string(item->getTag());
            if (then) then(item);
        }
    };

    // Members are made before this body runs, so taps_ exists although it is declared last.
    MenuTest() { stage_.show(taps_); }

    MenuItem* add(Point position, int tag) { return add(taps_, position, tag); }
    MenuItem* add(Node* parent, Point position, int tag) {
        Node* picture = ColourLayer::create({200, 120, 40}, 255, {100, 100});
        MenuItem* item = MenuItemSprite::create(picture, nullptr, {taps_.get(), &Taps::tap});
        item->setPosition(position);
        parent->addChild(item, 0, tag);
        return item;
    }
    std::string tapsAt(Point point) {
        taps_->tags.clear();
        stage_.tap(point);
        return taps_->tags;
    }

    // Declared first, so the stage is there before the nodes are made and goes after taps_ has let
    // go.
    Stage stage_;
    const Ref<Taps> taps_ = make<Taps>();
};

} // namespace

TEST_F(MenuTest, AnItemFollowsTheFinger) {
    MenuItem* button = add({200, 200}, 1);

    stage_.press({200, 200});
    EXPECT_TRUE(button->isSelected());
    // The item covers 150 to 250, so 400 is off it and 210 is on it again.
    stage_.move({400, 200});
    EXPECT_FALSE(button->isSelected());
    stage_.move({210, 200});
    EXPECT_TRUE(button->isSelected());
    // The item is already unselected when its handler runs, so a selection made here lasts.
    taps_->then = [](MenuItem* item) {
        EXPECT_FALSE(item->isSelected());
        item->selected(); // as a tab does
    };
    stage_.release({210, 200});
    EXPECT_EQ(taps_->tags, "1");

    // A tab that is left again stays chosen.
    stage_.drag({200, 200}, {400, 200});
    EXPECT_TRUE(button->isSelected());
    EXPECT_EQ(taps_->tags, "1");
}

TEST_F(MenuTest, WhatCannotBeTappedLetsTheTouchGoOn) {
    add({200, 200}, 1);
    Node* panel = Node::create();
    taps_->addChild(panel);
    // Covers 170 to 270 over the other's 150 to 250: (210, 210) lies in both and goes to the upper
    // one, (160, 160) only in the lower.
    MenuItem* above = add(panel, {220, 220}, 2);
    EXPECT_EQ(tapsAt({210, 210}), "2");
    EXPECT_EQ(tapsAt({160, 160}), "1");

    const std::pair<const char*, std::function<void(bool)>> switches[] = {
        {"item disabled", [&](bool on) { above->setEnabled(on); }},
        {"item hidden", [&](bool on) { above->setVisible(on); }},
        {"item flat", [&](bool on) { above->setScale(on ? 1 : 0); }},
        {"panel hidden", [&](bool on) { panel->setVisible(on); }},
    };
    // Each switch is tried twice: off before the tap, which then reaches the item below, and off
    // between press and release, which activates neither. The "1" read the second time is still
    // that of the first tap.
    for (const auto& [name, set] : switches) {
        SCOPED_TRACE(name);
        set(false);
        EXPECT_EQ(tapsAt({210, 210}), "1");
        set(true);
        stage_.press({210, 210});
        set(false);
        stage_.release({210, 210});
        EXPECT_EQ(taps_->tags, "1");
        set(true);
    }
    // Unlike a hidden item, one that is merely transparent still takes its taps.
    above->setOpacity(0);
    EXPECT_EQ(tapsAt({210, 210}), "2");
}

TEST_F(MenuTest, AHandlerMayRemoveItsButtonOrTheScreen) {
    for (const bool screen : {false, true}) {
        // The item has to stay readable until its handler returns, even when it or the whole
        // screen was removed there.
        taps_->then = [&](MenuItem* item) {
            screen ? stage_.getScene()->removeAllChildren() : item->removeFromParent();
            EXPECT_EQ(item->getTag(), 1);
        };
        add({200, 200}, 1);
        EXPECT_EQ(tapsAt({200, 200}), "1");
        EXPECT_EQ(tapsAt({200, 200}), "");
    }
}

// A list that passes each touch on to what lies below it, but keeps the moves.
TEST_F(MenuTest, BelowAListTheReleasePointDecides) {
    struct List : Layer {
        uint64_t touch = 0;

        void registerWithTouchDispatcher() override { touches().add(this, -129, true); }
        bool ccTouchBegan(Touch* began) override {
            // The touch comes here twice. The first time its id is new: the list sends it again
            // and claims it. The repeat finds its own id and is let through to the button. An id
            // of 0 would look like a repeat at once.
            if (std::exchange(touch, began->getId()) == began->getId()) return false;
            touches().setSwallows(this, true);
            touches().sendAgain(began, TouchPhase::Began);
            return true;
        }
        // Swallowing ends before the release is passed on, so the button, which saw no moves,
        // still gets the end and judges by its place.
        void ccTouchEnded(Touch*) override { touches().setSwallows(this, false); }
    };
    List* list = make<List>();
    list->setTouchEnabled(true);
    taps_->addChild(list);
    MenuItem* button = add(list, {200, 200}, 1);

    EXPECT_EQ(tapsAt({200, 200}), "1");
    stage_.drag({200, 200}, {400, 200});
    EXPECT_EQ(taps_->tags, "1");
    EXPECT_FALSE(button->isSelected());
}

TEST_F(MenuTest, AnItemShowsItsState) {
    Node *normal = ColourLayer::create({40, 120, 200}, 255, {100, 100}),
         *pressed = ColourLayer::create({200, 120, 40}, 255, {100, 100}),
         *disabled = ColourLayer::create({90, 90, 90}, 255, {100, 100}),
         *caption = ColourLayer::create({255, 255, 255}, 255, {20, 20});
    // Added without a tag, so its taps are written as -1.
    MenuItemSprite* button = MenuItemSprite::create(normal, pressed, disabled, {taps_.get(), &Taps::tap});
    button->setPosition(200, 200);
    button->addChild(caption);
    taps_->addChild(button);
    const auto colourAt = [&](int x, int y) {
        const Image picture = stage_.picture();
        // The picture's first row is the top one while the scene's y goes up, hence the flip.
        const uint8_t* p = picture.at(x, picture.height - 1 - y);
        return Colour{p[0], p[1], p[2]};
    };

    EXPECT_EQ(colourAt(200, 200), normal->getColor());
    stage_.press({200, 200});
    EXPECT_EQ(colourAt(200, 200), pressed->getColor());
    stage_.release({200, 200});
    EXPECT_EQ(taps_->tags, "-1");
    button->setEnabled(false);
    EXPECT_EQ(colourAt(200, 200), disabled->getColor());
    button->activate();
    EXPECT_EQ(taps_->tags, "-1");
    button->setEnabled(true);

    // A new picture comes below the caption, and a tap area set by hand stays.
    button->setAnchor(0, 0);
    // From its corner at 200 the tap area now reaches to 350 but the picture only to 300, so 340
    // is hit beside the picture.
    button->setContentSize({150, 150});
    button->setNormal(ColourLayer::create({10, 20, 30}, 255, {100, 100}));
    EXPECT_EQ(colourAt(210, 210), (Colour{255, 255, 255}));
    EXPECT_EQ(colourAt(250, 250), (Colour{10, 20, 30}));
    EXPECT_EQ(tapsAt({340, 340}), "-1");
    // The caption is a child and fades with its button.
    button->setOpacity(0);
    EXPECT_EQ(colourAt(210, 210), (Colour{0, 0, 0}));
}

TEST_F(MenuTest, ATextItemGrowsWithItsText) {
    MenuItemLabel* button =
        MenuItemLabel::create(Label::create("Go", "Arial", 20), {taps_.get(), &Taps::tap});
    button->setPosition(200, 200);
    taps_->addChild(button);
    // 240 lies 40 right of the middle: outside the short text, inside the long one.
    EXPECT_EQ(tapsAt({240, 200}), "");
    button->setString("Go to the market now");
    EXPECT_EQ(tapsAt({240, 200}), "-1");
}
