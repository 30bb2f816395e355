// Who gets a finger: every kind of widget alike, in windows, behind them and in pages that are dragged.
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/SFButton.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/SFDropDownBox.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFRadio.h"
#include "Classes/ui/SFRadioButton.h"
#include "Classes/ui/SFRoll.h"
#include "Classes/ui/SFScollArea.h"
#include "Classes/ui/SFSlider.h"
#include "Classes/ui/TouchableCellBase.h"
#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "tests/host.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace ui;
using namespace std::literals;

namespace {

// Counts what a widget tells.
struct Ear : Node {
    int heard = 0;
    void hear() { ++heard; }
    // Lets an ear be passed wherever a callback is wanted, so that very different widgets can be
    // made with the same argument.
    operator Callback() { return {this, &Ear::hear}; }
};

// Two buttons: the first one is chosen from the beginning.
SFRadioButtonGroup* choice(Ear& ear) {
    // The ear belongs to the second button, as the first is chosen already and a tap on it would
    // change nothing.
    SFRadioButton* second = SFRadioButton::radioButtonWithLabel(label("two"s), ear);
    return SFRadioButtonGroup::radionButtonGroupWith(
        {SFRadioButton::radioButtonWithLabel(label("one"s)), second});
}

struct Widget {
    const char* name;
    Node* (*make)(Ear& ear);
    // Several points are tapped in this order, for widgets that need more than one step.
    std::vector<Point> at = {{0, 0}}; // where to tap, from its middle
};
// The functions capture nothing, so they turn into plain pointers, and a fresh widget is made with
// its own ear each time it is tried.
const Widget kWidgets[] = {
    {"button", [](Ear& ear) -> Node* { return button(kRedButton, "Go"s, ear); }},
    {"text button", [](Ear& ear) -> Node* { return textButton("Go on"s, ear); }},
    {"growing button",
     [](Ear& ear) -> Node* {
         SFButton* button = SFButton::buttonWithLabelAndBackgroundSprite(
             label("Go"s), SFScale9Sprite::spriteWithFile("toast.png"));
         button->addTargetWithActionForControlEvents(ear, SFControl::UpInside);
         return button;
     }},
    {"check box",
     [](Ear& ear) -> Node* {
         SFCheckBox* box = SFCheckBox::checkBox("Sound"s);
         box->setClickCallBack(ear);
         return box;
     }},
    {"radio buttons", [](Ear& ear) -> Node* { return choice(ear); }, {{0, -20}}},
    {"column of choices",
     [](Ear& ear) -> Node* {
         SFRadio* radio = SFRadio::create();
         radio->radioAddMessage("all"s);
         radio->setRadioTarget(ear);
         return radio;
     }},
    {"slider",
     [](Ear& ear) -> Node* {
         // It is heard only if its value changes, so the tap in the middle has to move it.
         SFSlider* slider =
             SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
         slider->addTargetWithActionForControlEvents(ear, SFControl::ValueChanged);
         return slider;
     }},
    {"cell",
     [](Ear& ear) -> Node* {
         TouchableCellBase* cell = make<TouchableCellBase>();
         // The cell has no picture to take its size from, and without a size no tap could hit it.
         cell->setContentSize({100, 40});
         cell->addTargetWithActionForControlEvents(ear, SFControl::UpInside);
         return cell;
     }},
    {"picture",
     [](Ear& ear) -> Node* {
         CCSpriteEx* picture = CCSpriteEx::getCCSpriteEx("btn_3_n.png");
         picture->setSelectorWithTarget(ear);
         return picture;
     }},
    {"field",
     [](Ear& ear) -> Node* {
         // A field has no callback to give the ear to, so it reports for itself. The base class
         // must handle the touch first, because isTyping() is asked for the result.
         struct Field : EditBox {
             Ear* ear = nullptr;
             void ccTouchEnded(Touch* touch) override {
                 EditBox::ccTouchEnded(touch);
                 if (isTyping()) ear->hear();
             }
         };
         Field* field = make<Field>(Size{200, 40}, nullptr);
         field->ear = &ear;
         return field;
     }},
    {"button in a page",
     [](Ear& ear) -> Node* {
         // The button stands at (100, 50), the middle of the page, so a tap on the middle of the
         // page falls on it.
         SFScollArea* page = SFScollArea::scrollAreaWithRect({0, 0, 200, 100});
         page->addControl(button(kRedButton, ear), {100, 50});
         return page;
     }},
    {"button in a roll",
     [](Ear& ear) -> Node* {
         SFRoll* roll = SFRoll::rollWithViewSize({200, 100});
         roll->addNode(button(kRedButton, ear));
         return roll;
     }},
    {"row of a list that opens",
     [](Ear& ear) -> Node* {
         SFDropDownBox* box = SFDropDownBox::getSFDropDownBox({160, 40});
         box->boxAddItem("first");
         box->setDropTarget(ear);
         // The box fills the upper half of the holder, and its list opens into the lower. The tap
         // at +20 opens it, and the one at -20 chooses the row that has appeared there.
         Node* holder = Node::create(); // as large as both
         holder->setContentSize({160, 80});
         add(holder, box, {0, 40});
         return holder;
     },
     {{0, 20}, {0, -20}}},
};

// How often one tells something when it is tapped where it reacts.
int tap(Stage& stage, const Widget& kind, const Node* widget, Ear& ear) {
    // Starts counting anew, so one widget can be tried several times. The box is read again before
    // each tap, in case the last one moved the widget.
    ear.heard = 0;
    for (const Point at : kind.at) stage.tap(widget->getWorldBox().centre() + at);
    return ear.heard;
}

} // namespace

TEST(UiTouches, noWidgetReactsBehindAWindow) {
    Host host;
    for (const Widget& kind : kWidgets) {
        // Neither age may matter: a widget that is made after the window must not get in front of
        // it in the queue for touches.
        for (const bool isOlder : {true, false}) {
            SCOPED_TRACE(kind.name + (isOlder ? " made before"s : " made after"s) + " the window");
            const Ref<Ear> ear = make<Ear>();
            // Without animation, as the taps follow at once and no frame is drawn in between.
            const Ref<SFForm> form = SFForm::formWithWidthAndHeight(200, 100, {.anim = false});
            if (!isOlder) host.add(form.get());
            // The negative z keeps the widget below the window even when it is added later.
            Node* widget = add(host.window(), kind.make(*ear), {.at = {200, 320}, .z = -1});
            if (isOlder) host.add(form.get());
            EXPECT_EQ(tap(host.stage, kind, widget, *ear), 0);
            form->removeFromParent();
            // The counterpart of the check above: the same taps are heard once the window is gone,
            // so the silence was the window's doing and not a tap that missed.
            EXPECT_GT(tap(host.stage, kind, widget, *ear), 0);
            widget->removeFromParent();
        }
    }
}

TEST(UiTouches, everyWidgetReactsDeepInADialog) {
    Host host;
    SFForm* form = host.add(
        SFForm::formWithWidthAndHeight(600, 400, {.priority = TouchPriority::Dialogs, .anim = false}));
    // An extra node between the container and the widgets. They aren't told the priority of the
    // dialogue and still have to react inside it.
    Node* deep = add(form->getContainer(), Node::create(), {300, 200});
    for (const Widget& kind : kWidgets) {
        SCOPED_TRACE(kind.name);
        const Ref<Ear> ear = make<Ear>();
        Node* widget = add(deep, kind.make(*ear));
        EXPECT_GT(tap(host.stage, kind, widget, *ear), 0);
        widget->removeFromParent();
    }
}

TEST(UiTouches, aDragOfThePageChoosesNothing) {
    Host host;
    const Ref<Ear> ear = make<Ear>();
    SFCheckBox* box = SFCheckBox::checkBox("Sound"s);
    SFRadioButtonGroup* group = choice(*ear);
    SFScollArea* page = host.add(SFScollArea::scrollAreaWithRect({200, 100, 400, 400}));
    // Twice as high as the view, so there is somewhere to drag the page.
    page->setScrollSize({400, 800});
    page->addControl(box, {100, 300});
    page->addControl(group, {100, 200});

    for (Node* widget : {static_cast<Node*>(box), static_cast<Node*>(group)}) {
        const Rect place = widget->getWorldBox();
        // Ten units above the lower edge, which in the group is on the button that isn't chosen
        // yet: on the chosen one a wrong tap would change nothing and go unseen.
        const Point from{place.centre().x, place.bottom() + 10};
        host.stage.drag(from, from + Point{0, 60});
        EXPECT_GT(widget->getWorldBox().bottom(), place.bottom()) << "the page follows the finger";
        EXPECT_FALSE(box->getIsSelected());
        EXPECT_EQ(ear->heard, 0);
    }
    // Back where they began, both widgets must still obey a tap, which shows that the drags didn't
    // leave them deaf. Index 1 is the second button, as counting starts at 0.
    page->scrollToTop();
    host.stage.tap(box);
    host.stage.tap("two");
    EXPECT_TRUE(box->getIsSelected());
    EXPECT_EQ(group->getSelectedIndex(), 1);
}

TEST(UiTouches, aDragOfTheListLetsGoOfItsButtonAtOnce) {
    Host host;
    SFScollArea* const page = host.add(SFScollArea::scrollAreaWithRect({50, 100, 400, 400}));
    SFRoll* const roll = SFRoll::rollWithViewSize({400, 400});
    add(host.window(), roll, {{500, 100}, DownLeft, DownLeft});
    // One button for each kind of list, which lie side by side and must treat a finger alike.
    MenuItem* const buttons[] = {button(kRedButton, "Go"s, {}), button(kRedButton, "Go"s, {})};
    page->addControl(buttons[0], {100, 200});
    roll->addNode(buttons[1]);
    for (const MenuItem* const one : buttons) {
        const Point at = one->getWorldBox().centre();
        host.stage.press(at);
        // Exactly the reach of a tap still counts as holding the button; twice that is a drag, and
        // the button is let go while the finger is still down.
        host.stage.move(at + Point{0, kTapReach});
        EXPECT_TRUE(one->isSelected()) << "a tap may tremble";
        host.stage.move(at + Point{0, 2 * kTapReach});
        EXPECT_FALSE(one->isSelected());
        // Lifts the finger so that the second list starts without one.
        host.stage.release(at);
    }
}
