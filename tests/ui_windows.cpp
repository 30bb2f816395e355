// Forms, tabs, dialogs, and the back key that closes the uppermost of them.
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/BookView.h"
#include "Classes/ui/ClickEffect.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/SFTableView.h"
#include "Classes/ui/Scenery.h"
#include "rules/Messages.h"
#include "tests/host.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>

using namespace engine;
using namespace ui;
using namespace std::literals;

namespace {

// Something that is called.
class Caller : public Node {
public:
    // An empty does makes a mere counter; a given one runs inside call().
    static Caller* create(std::function<void()> does = nullptr) {
        Caller* caller = make<Caller>();
        caller->does_ = std::move(does);
        return caller;
    }
    // The count comes first because does_ may tear down the tree that this Caller hangs in, as
    // endAll does further down. After does_ returns nothing here may touch a member.
    void call() {
        ++calls;
        if (does_) does_();
    }
    // Lets *caller stand wherever a Callback is wanted, so that tests can hand it to buttons,
    // dialogs and schedule().
    operator Callback() { return {this, &Caller::call}; }
    int calls = 0;

private:
    std::function<void()> does_;
};

// The dialog comes back without a parent; whoever asks for it must add it. Confirm carries the
// callback, while cancel and close have none, so a test can tell the answers apart by counting
// calls.
DialogueView* question(const Callback& confirmed) {
    DialogueView* dialog = DialogueView::create();
    dialog->addMessage("SettingView_ComfirmQuit");
    dialog->addButtonCancel();
    dialog->addButtonConfirm(confirmed);
    dialog->addButtonClose();
    return dialog;
}

// A window with nothing of its own, for tests that care just about order, visibility and closing.
class Panel : public DialogueBaseView {
public:
    static Panel* create() { return make<Panel>(); }
};

} // namespace

// --- how they look

const struct {
    const char* name;
    // A maker rather than a finished node, since the tests below need a new window for each Host.
    Node* (*make)();
} kWindows[] = {
    {"card", []() -> Node* { return SFForm::formWithWidthAndHeight(640, 457, {.framed = false}); }},
    {"sub_form", []() -> Node* { return SFSubForm::initLayer("ArmyView_Training"); }},
    {"exit", []() -> Node* { return ExitView::create(); }},
    {"dialog", []() -> Node* { return question({}); }},
    {"dialog_input",
     []() -> Node* { return DialogueView::getDialogueWithTextInput("SettingView_ComfirmQuit", {}); }},
    {"dialog_long",
     []() -> Node* {
         return DialogueView::getOrderDialog(
             "The gate of the inner city is broken. Your neighbours have "
             "gathered eleven armies before it and wait for the night; whoever "
             "has soldiers left should send them to the walls at once."s);
     }},
    {"dialog_price",
     []() -> Node* {
         DialogueView* dialog = DialogueView::create();
         dialog->addThreeMessage("SettingView_ComfirmQuit", "40 gold"s, "1 hour"s);
         dialog->addButtonConfirm();
         return dialog;
     }},
    {"tabs",
     []() -> Node* {
         SFTableView* tabs = SFTableView::tableView(960, 640);
         for (const char* title : {"Common_Award", "ArmyView_Training", "QuestionTab_SettingView_tab"}) {
             Node* page = Node::create();
             add(page, label(title), {480, 300});
             tabs->addTab(title, page);
         }
         // Tabs count from 0, so this picks the middle one, and the picture shows an unselected
         // tab on either side.
         tabs->setSelect(1);
         return tabs;
     }},
};

TEST(UiWindows, lookRightInEveryShape) {
    for (const Size shape : kShapes) {
        for (const auto& [name, make] : kWindows) {
            // A new Host for each picture keeps one window from leaving anything behind in the
            // next.
            Host host(shape);
            host.add(make());
            host.look(name);
        }
    }
}

// What a window says to cover is not drawn, so it must not shine through either.
TEST(UiWindows, nothingShinesThroughWhatTheyCover) {
    for (const auto& [name, make] : kWindows) {
        Host host;
        // The same scene is drawn twice, with the window opaque and then barely not. If a window
        // claims to cover a spot that it leaves open, this green is skipped in the first picture
        // and appears in the second.
        add(host.scene(), ColourLayer::create({40, 250, 40}, 255));
        Node* window = Node::create();
        // Without cascading, the opacity set on this wrapper would not reach the window inside it.
        window->setCascadeOpacity(true);
        host.scene()->addChild(window, 1);
        window->addChild(make());
        // Time passes before the first picture and none between the two, so the opacity alone can
        // make them differ.
        host.stage.step(0.5f);
        const Image covers = host.stage.picture();
        window->setOpacity(254); // covers nothing any more
        const Image shines = host.stage.picture();
        int different = 0;
        // At 254 of 255 a layer lets through about 1/255 of what lies below, which moves a value
        // of 250 by about 1. The limit of 8 leaves room for several layers and for rounding.
        for (size_t i = 0; i < covers.pixels.size(); ++i)
            different += std::abs(covers.pixels[i] - shines.pixels[i]) > 8;
        EXPECT_EQ(different, 0) << name;
    }
}

// --- forms

TEST(UiWindows, aFormKeepsTouchesFromWhatLiesBehind) {
    Host host;
    // The Refs keep both counters alive, whatever happens to the buttons that call them.
    const Ref<Caller> behind = Caller::create(), inside = Caller::create();
    add(host.window(), button(kRedButton, "behind"s, *behind), {480, 320});

    // However deep a button stands in a form, it hears of its touches, whatever the form's priority.
    const Ref<SFForm> form = SFForm::formWithWidthAndHeight(400, 300, {.priority = -218});
    Node* deep = add(form->getContainer(), Node::create());
    add(deep, line({button(kBlueButton, "inside"s, *inside)}), {100, 100});
    host.add(form);
    host.stage.step(0.3f);
    host.stage.tap("inside");
    // The form is 400 by 300 around (480, 320), so this spot lies inside it and right over the
    // button behind.
    host.stage.tap(Point{480, 320});
    EXPECT_EQ(inside->calls, 1);
    EXPECT_EQ(behind->calls, 0);

    form->setVisible(false);
    host.stage.tap(Point{480, 320});
    EXPECT_EQ(behind->calls, 1) << "a hidden form is not in the way";

    form->setVisible(true);
    // That is (647, 441): 33 in from the right edge and 29 down from the top one. The form has to
    // be visible again for this tap to find it.
    host.stage.tap(Point{480 + 200 - 33, 320 + 150 - 29}); // the close button, without a callback
    EXPECT_FALSE(form->isRunning());
}

TEST(UiWindows, onlyTwoFormsDimTheScreen) {
    Host host;
    // Reads the green part of a pixel near the corner. The widest form spans x from 280 to 680, so
    // nothing but the dimming can change this spot.
    const auto brightness = [&] { return host.stage.picture().at(5, 5)[1]; };
    const int free = brightness();
    host.add(SFForm::formWithWidthAndHeight(400, 300));
    const int one = brightness();
    host.add(SFForm::formWithWidthAndHeight(300, 200));
    const int two = brightness();
    SFForm* third = host.add(SFForm::formWithWidthAndHeight(200, 200));
    EXPECT_LT(one, free);
    EXPECT_LT(two, one);
    // The third form must leave the corner exactly as dark as two did; otherwise a pile of windows
    // would end in black.
    EXPECT_EQ(brightness(), two);
    third->removeFromParent();
    host.stage.step();
    EXPECT_EQ(GlobalData::shared()->getformCount(), 2);
}

TEST(UiWindows, aFormStandsInTheMiddleWhateverItIsAddedTo) {
    Host host({1280, 720});
    Node* somewhere = host.add(Node::create());
    // An odd place for the parent: a form that merely centred itself within it would miss the
    // middle of the screen by far.
    somewhere->setPosition(300, -77);
    // Without the opening animation the container has its final place at once, so it can be
    // measured without a step.
    SFForm* form = SFForm::formWithWidthAndHeight(400, 300, {.anim = false});
    somewhere->addChild(form);
    const Point centre = form->getContainer()->getWorldBox().centre();
    EXPECT_LT((centre - adapterGetScreenCenter()).length(), 0.1f);
}

// --- tabs

TEST(UiWindows, tabsKeepTheirPages) {
    Host host;
    const Ref<Caller> clock = Caller::create();
    SFTableView* tabs = host.add(SFTableView::tableView(960, 640));
    EXPECT_TRUE(GlobalData::shared()->getopenSFtableView());
    Node* first = label("page one"s);
    // The clock hangs on the page itself. At 0.1 s a beat, 0.35 s hold three beats, at 0.1, 0.2
    // and 0.3.
    first->schedule(*clock, 0.1f);
    tabs->addTab("First"s, first);
    tabs->addTab("Second"s, label("page two"s));
    tabs->addTab("Third"s, label("page three"s));
    host.stage.step(0.35f);
    EXPECT_TRUE(host.stage.sees("page one"));
    EXPECT_EQ(clock->calls, 3);

    host.stage.tap("Second");
    EXPECT_TRUE(host.stage.sees("page two"));
    EXPECT_FALSE(host.stage.sees("page one"));
    host.stage.tap("First");
    // Starts the count afresh, so that beats from before the return to this page cannot make up
    // for a clock that stands still.
    clock->calls = 0;
    host.stage.step(0.35f);
    EXPECT_EQ(clock->calls, 3) << "its clocks go on";

    DialogueView* const question = DialogueView::create();
    // The dialog is a child of the page, not of the tabs, and must still be drawn over the row of
    // titles.
    first->addChild(question);
    host.stage.step(0.1f);
    EXPECT_TRUE(host.stage.find("Second")->isBehind(question)) << "it dims the tabs";
    // Were it left there, it would stand between the finger and the third tab.
    question->removeFromParent();
    host.stage.step(0.1f);

    host.stage.tap("Third");
    // The selected tab goes, and it is the last one, so the selection moves to the one before it,
    // index 1. An index that no tab has, such as 7, is refused with false.
    EXPECT_TRUE(tabs->delTab(2));
    EXPECT_FALSE(tabs->delTab(7));
    EXPECT_TRUE(tabs->isTabSelect(1));
    EXPECT_FALSE(host.stage.sees("Third"));
    EXPECT_TRUE(host.stage.sees("page two"));
    tabs->delTab(0);
    // The same index again: once the first is gone, the second has moved up to 0. This leaves the
    // view without tabs, which it must bear.
    tabs->delTab(0);
    EXPECT_FALSE(host.stage.sees("Second"));
    EXPECT_FALSE(host.stage.sees("page two"));
}

TEST(UiWindows, tabsHaveTheirPlaces) {
    Host host;
    SFTableView* tabs = host.add(SFTableView::tableView(960, 640));
    Node* const forge = Node::create();
    add(forge, Scenery::create("place_smith.webp"));
    tabs->addTab("Plain"s, Node::create());
    tabs->addTab("Forge"s, forge);
    // The first byte of a pixel is its red part. The second that passes beforehand lets a change
    // of tabs run its course.
    const auto fire = [&] { // how red it is where the forge burns
        host.stage.step(1);
        return int(*host.stage.picture().at(150, 530));
    };
    const int plain = fire();
    host.stage.tap("Forge");
    EXPECT_GT(fire(), plain + 60);
    host.stage.tap("Plain");
    // Exactly the old value: the scenery must go with its page and leave no glow behind.
    EXPECT_EQ(fire(), plain);
}

// The panels of a place have its lacquer. It is no lighter than the blue one, so that words stay readable.
TEST(UiWindows, everyPlaceHasItsLacquer) {
    Host host;
    // Lays a place and a panel on a page of their own and reads the pixel in the middle of the
    // panel. The page goes again before the next measurement, and the colour is copied out while
    // the picture still exists.
    const auto groundOf = [&](const char* place, const char* file) {
        Node* const page = add(host.window(), Node::create());
        add(page, {{Scenery::create(place)}, {panel(file, {200, 60}), {480, 320}}});
        host.stage.step(0.1f);
        const Image shown = host.stage.picture();
        const uint8_t* const pixel = shown.at(480, 320);
        page->removeFromParent();
        return Colour{pixel[0], pixel[1], pixel[2]};
    };
    // Brightness as the eye takes it: the parts are made linear and then weighted, green about ten
    // times as much as blue. A grey of 128 gives about 0.22, not 0.5.
    const auto lightOf = [](Colour colour) {
        const auto linear = [](uint8_t part) { return std::pow(float(part) / 255, 2.2f); };
        return 0.2126f * linear(colour.r) + 0.7152f * linear(colour.g) + 0.0722f * linear(colour.b);
    };
    for (const char* const file : {"gride_cell_bg0.png", "scale2.png", "bg1.webp"}) {
        // The smithy's panel is the measure for the five other places, taken anew for each file.
        const Colour blue = groundOf("place_smith.webp", file);
        for (const char* const place : {"hero_background.webp", "tavern.webp", "place_market.webp",
                                        "place_quests.webp", "arenview_bg.webp"}) {
            const Colour ground = groundOf(place, file);
            EXPECT_FALSE(ground == blue) << file << " in " << place;
            // The small allowance keeps rounding in the colours from failing a panel that is just
            // as dark.
            EXPECT_LT(lightOf(ground), lightOf(blue) + 0.002f) << file << " in " << place;
        }
    }
}

// --- above all screens

TEST(UiWindows, aTapSparklesAndStillPresses) {
    Host host;
    const Ref<Caller> caller = Caller::create();
    ClickEffect* sparkles = ClickEffect::create();
    // Above the window, so the effect meets the tap first and must pass it on to the button.
    host.scene()->addChild(sparkles, 1);
    add(host.window(), button(kRedButton, "here"s, *caller), {480, 320});
    host.stage.tap("here");
    EXPECT_EQ(caller->calls, 1);
    EXPECT_EQ(sparkles->getChildren().size(), 1u);
    host.stage.step(0.5f);
    // By now the sparkle of the tap has gone, and a drag must not bring a new one.
    host.stage.drag({480, 320}, {200, 320});
    EXPECT_TRUE(sparkles->getChildren().empty());
}

TEST(UiWindows, theBackKeyClosesTheUppermostWindow) {
    Host host;
    const Ref<CCWinForm> castle = host.add(make<CCWinForm>());
    Ref<Panel> lower = host.add(Panel::create()), upper = host.add(Panel::create());
    const Ref<SFForm> popUp = host.add(SFForm::formWithWidthAndHeight(300, 200));
    // Marks the bottom window as the main screen, where the back key asks about leaving instead of
    // closing it.
    castle->setisMainScrene(true);

    // The second press comes 0.2 s after the first and must be ignored; otherwise it would close
    // upper, which the player has hardly seen yet.
    for (int i = 0; i < 2; ++i) { // a hasty finger
        director().keyBack();
        host.stage.step(0.2f);
    }
    EXPECT_FALSE(popUp->isRunning());
    EXPECT_TRUE(upper->isRunning());
    lower->setVisible(false);
    host.stage.back();
    EXPECT_FALSE(upper->isRunning());
    EXPECT_TRUE(lower->isRunning()) << "hidden ones are left alone";
    upper = nullptr;
    // The key passes over hidden windows, so the test has to take this one away itself before the
    // castle is uppermost.
    lower->removeFromParent();
    lower = nullptr;

    // This press follows the last one too closely to count. After the second of rest below, the
    // same key brings the question, and one more press takes it away.
    host.stage.back();
    EXPECT_FALSE(host.stage.sees("Leave the game?")) << "once too often";
    host.stage.step(1);
    host.stage.back();
    EXPECT_TRUE(host.stage.sees("Leave the game?"));
    host.stage.back();
    EXPECT_FALSE(host.stage.sees("Leave the game?"));
}

TEST(UiWindows, theBackKeyMeansThePictureThatLiesThere) {
    Host host;
    const Ref<Panel> lower = host.add(Panel::create()), upper = host.add(Panel::create());
    // By these lengths the presses come at 0, 0.02 and 3.02 s. The third is late by the clock, but
    // just one long frame has passed since the second, so it still means the window that the
    // player saw then.
    for (const float seconds : {0.02f, 3.0f, 3.0f}) { // that the next one takes
        director().keyBack();
        host.stage.frame(seconds);
    }
    EXPECT_FALSE(upper->isRunning());
    EXPECT_TRUE(lower->isRunning());
    host.stage.back();
    EXPECT_FALSE(lower->isRunning());
}

TEST(UiWindows, theBackKeyWaitsForAnAnswerButNotForLong) {
    // How long the answer is awaited after the press, and whether the window is still open in the
    // end. After 0.5 s the press is remembered and closes it late; after 5 s it is forgotten.
    for (const auto& [seconds, isOpen] : {std::pair(0.5f, false), {5.0f, true}}) {
        Host host;
        const Ref<Panel> window = host.add(Panel::create());
        LoadingMgr::shared()->waitRespond(messages.createRole);
        host.stage.step(0.1f);
        director().keyBack();
        host.stage.step(seconds);
        // In both cases nothing closes while the answer is outstanding.
        EXPECT_TRUE(window->isRunning());
        LoadingMgr::shared()->recvRespond(messages.createRole);
        host.stage.step(0.5f);
        EXPECT_EQ(window->isRunning(), isOpen) << seconds;
    }
}

// --- dialogs

TEST(UiWindows, confirmingClosesAndThenCalls) {
    Host host;
    // The check runs inside the callback: the dialog must already be gone by then, so that the
    // callback may open a window of its own.
    const Ref<Caller> buy = Caller::create([&] { EXPECT_EQ(CCWinForm::uppermost(), nullptr); });
    for (const char* caption : {"Cancel", "Confirm"}) {
        host.add(question(*buy));
        host.stage.step(0.3f);
        host.stage.tap(caption);
        EXPECT_FALSE(host.stage.sees("Leave the game?"));
    }
    // Both captions close the dialog, but of the two rounds only the confirmed one calls.
    EXPECT_EQ(buy->calls, 1);
}

TEST(UiWindows, aButtonMayEndTheWindowItStandsIn) {
    Host host;
    // All goes inside the call: the button, its window, whoever opened it, and the callback.
    const auto endAll = [&] { host.scene()->removeAllChildren(); };
    for (const char* caption : {"Confirm", "Leave"}) {
        Panel* panel = Panel::create();
        // No Ref here, on purpose: the tree alone holds the owner, so that its own call can bring
        // about its end.
        Caller* owner = Caller::create(endAll);
        panel->addChild(owner);
        add(panel->getContainer(), button(kRedButton, "Leave"s, *owner), {150, 100});
        // The s makes this a comparison of words; two plain literals would be compared by address.
        // In this round the question lies over the panel, in the other the panel's own button is
        // pressed.
        if (caption == "Confirm"s) panel->addChild(question(*owner), 5);
        host.scene()->addChild(panel);
        host.stage.step(0.3f);
        host.stage.tap(caption);
        EXPECT_TRUE(host.scene()->getChildren().empty());
    }
}

TEST(UiWindows, oneConfirmationEndsAllNotices) {
    Host host;
    const Ref<Caller> read = Caller::create();
    DialogueView::showDialog("the first"s);
    DialogueView::showDialog("the second"s, *read);
    host.stage.step(0.3f);
    EXPECT_TRUE(host.stage.sees("the first"));
    // The notice in sight is the first, yet the callback of the second has to be called as well,
    // as both end with this tap.
    host.stage.tap("Confirm");
    EXPECT_EQ(read->calls, 1);
    EXPECT_FALSE(host.stage.sees("the first"));
    EXPECT_FALSE(host.stage.sees("the second"));
    host.stage.step(0.1f);
    // Ending the pile must not keep later notices from showing.
    DialogueView::showDialog("the third"s);
    host.stage.step(0.3f);
    EXPECT_TRUE(host.stage.sees("the third"));
}

TEST(UiWindows, aNoticeOutlivesTheScreenThatItComesWith) {
    Host host;
    DialogueView::showDialog("the first"s);
    host.stage.step(0.3f);
    // That is (687, 451), the same 33 and 29 from the corner as on a form, here for a notice of
    // 480 by 320.
    host.stage.tap(Point{480 + 240 - 33, 320 + 160 - 29}); // its cross
    EXPECT_FALSE(host.stage.sees("the first"));
    SFGameSimulator::shared()->getSceneMgr()->switchWith("another", true);
    // No step lies between the switch and the notice, so it is asked for in the very moment of the
    // change and must still be seen afterwards.
    DialogueView::showDialog("the second"s);
    host.stage.step(0.3f);
    EXPECT_TRUE(host.stage.sees("the second"));
}

TEST(UiWindows, aWindowOverAQuestionComesFirst) {
    Host host;
    const Ref<Caller> answer = Caller::create();
    host.add(question(*answer));
    const Ref<BookView> notices = host.add(make<BookView>());
    host.stage.step(0.3f);
    // The caption is still there to be found, but the book lies over it and takes the tap.
    host.stage.tap("Confirm");
    EXPECT_EQ(answer->calls, 0);
    host.stage.tap(Point{930, 610}); // its way back
    EXPECT_FALSE(notices->isRunning());
    host.stage.tap("Confirm");
    EXPECT_EQ(answer->calls, 1);
}

TEST(UiWindows, theBackKeyConfirmsWhatMustBeConfirmed) {
    Host host;
    const Ref<Caller> leave = Caller::create();
    const Ref<DialogueView> dialog = host.add(question(*leave));
    // Turns the back key from a refusal into a confirmation, so the callback is called although
    // nobody taps.
    dialog->setMustConfirm();
    host.stage.back();
    EXPECT_EQ(leave->calls, 1);
    EXPECT_FALSE(dialog->isRunning());
}

TEST(UiWindows, aDialogWithAFieldStaysUntilItsOwnerIsContent) {
    Host host;
    const Ref<Caller> sell = Caller::create();
    const Ref<DialogueView> dialog =
        host.add(DialogueView::getDialogueWithTextInput("SettingView_ComfirmQuit", *sell));
    host.stage.step(0.3f);
    host.stage.tap(Point{520, 300});
    // Ten digits are typed and the field keeps the first eight.
    host.stage.type("0123456789");
    EXPECT_EQ(dialog->getTextFieldString(), "01234567");
    host.stage.tap("Confirm");
    EXPECT_EQ(sell->calls, 1);
    // Unlike a plain question, this dialog stays open after confirming, so that the owner can look
    // at the text and close it himself; cancelling still closes it at once.
    EXPECT_TRUE(dialog->isRunning());
    host.stage.tap("Cancel");
    EXPECT_FALSE(dialog->isRunning());
}
