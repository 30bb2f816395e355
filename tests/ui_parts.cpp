// The small things that screens are made of.
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Routine.h"
#include "Classes/ui/SFButton.h"
#include "Classes/ui/SFCapInsetMgr.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/TouchableCellBase.h"
#include "engine/system/files.h"
#include "tests/host.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace engine;
using namespace ui;
using namespace std::literals;

namespace {

// Writes down its own name whenever it is told something, so the length of the string gives the
// number of calls, and different names give their order.
class Listener : public Node {
public:
    static Listener* create() { return make<Listener>(); }
    void hear(SFControl*) { heard += name; }
    void call() { ++calls; }
    std::string heard, name = "x";
    int calls = 0;
};

// Resource files of a test's own.
class Folder {
public:
    // Points the shared files() at a folder below the working directory and makes it forget what
    // it knew, so that names are looked up among the files a test writes there. A folder left from
    // an earlier run is used again.
    Folder() {
        std::filesystem::create_directories(path_);
        files().setResourceFolder(path_);
        files().clear();
    }
    std::string operator/(const std::string& name) const { return path_ + "/" + name; }

private:
    std::string path_ = "made";
};

} // namespace

// --- stretchable pictures

TEST(UiParts, aPictureSaysWhereItIsCut) {
    Stage stage;
    const Folder folder;
    struct Case {
        const char* name;
        const char*
            edge; // '#' opaque black, '.' transparent, 'o' anything else: both the first row and column
        Rect centre;
    };
    // The centre begins at the first black pixel and ends before the next transparent one. In
    // "first_counts" that is from 2 up to 6, so 4 long: the "o" in between doesn't end it, and the
    // second run, at 9, is ignored. "never_closed" begins at 5 but meets no transparent pixel, so
    // its size is 0. Without any black pixel the result is an empty rectangle.
    const Case kCases[] = {
        {"marked.png", "...###......", {3, 3, 3, 3}},
        {"first_counts.png", "..##o#...##.", {2, 2, 4, 4}},
        {"never_closed.png", ".....#ooo###", {5, 5, 0, 0}},
        {"unmarked.png", "oooooooooooo", {}},
    };
    for (const auto& [name, edge, centre] : kCases) {
        // All bytes are 200, alpha too, so the inside is neither opaque black nor transparent and
        // can't be taken for a mark.
        Image image{12, 12, std::vector<uint8_t>(12 * 12 * 4, 200)};
        for (int i = 0; i < 12; ++i) {
            // Pixel i lies in the first row and pixel 12 * i in the first column, so both carry
            // the same marks and the centre is the same across and upwards.
            for (const int at : {i, 12 * i}) {
                // Black and transparent pixels have the same colour, 0, and differ in alpha alone:
                // a reader that looked only at the colour would mix them up.
                const uint8_t value = edge[i] == 'o' ? 90 : 0, alpha = edge[i] == '.' ? 0 : 255;
                const uint8_t pixel[] = {value, value, value, alpha};
                std::copy_n(pixel, 4, &image.pixels[size_t(at) * 4]);
            }
        }
        ASSERT_TRUE(image.savePng(folder / name));
        // The picture has just been written, so files() must forget what it knew before the
        // manager asks for it by name.
        files().clear();
        EXPECT_EQ(SFCapInsetMgr::shared()->getCapInsetMap(name), centre) << name;
    }
    SFCapInsetMgr::shared()->destory();
}

TEST(UiParts, framesFillAnySize) {
    // This picture is missing on purpose, and its name has to be announced before the host is
    // made.
    Stage::missing = "no_such_picture.png";
    Host host;
    const Size kSizes[] = {{200, 120}, {60, 150}, {300, 40}, {20, 20}, {110, 110}};
    float x = 20;
    for (const Size size : kSizes) {
        add(host.window(), panel("sbox_form.png", size), {.at = {x, 300}, .anchor = DownLeft});
        add(host.window(), panel("toast.png", size), {.at = {x, 100}, .anchor = DownLeft});
        // Each size begins 20 units after the end of the last: at 20, 240, 320, 640 and 680.
        x += size.width + 20;
    }
    add(host.window(), panel("hr_line.png", {600, 4}), {480, 60});
    add(host.window(), panel("no_such_picture.png", {600, 4}), {480, 30});
    // Cut by hand, from a file and from a sheet.
    const Rect cuts = SFCapInsetMgr::shared()->getCapInsetMap("toast.png");
    const Size whole = SFScale9Sprite::spriteWithFile("toast.png")->getContentSize();
    frames().loadSheet("nextArmy.plist");
    x = 20;
    // The same picture twice, once without cuts of its own and once with the cuts passed by hand,
    // followed by a frame from the sheet. The sheet has to be loaded before its frame is asked for
    // by name.
    for (SFScale9Sprite* const toast :
         {panel("toast.png", {}), SFScale9Sprite::spriteWithFile("toast.png", {{}, whole}, cuts),
          SFScale9Sprite::spriteWithSpriteFrameName("cur_item_0_3.png", {30, 30, 16, 16})}) {
        toast->setContentSize({60, 150});
        add(host.window(), toast, {.at = {x, 440}, .anchor = DownLeft});
        x += 64;
    }
    host.look("frames");
}

// --- controls

TEST(UiParts, controlsTellWhoAsked) {
    Host host;
    const Ref<Listener> up = Listener::create(), both = Listener::create();
    // The cell lies at the origin and is 200 by 50, so (100, 25) is its middle and (100, 300) is
    // outside.
    TouchableCellBase* cell = make<TouchableCellBase>();
    cell->setContentSize({200, 50});
    // The first listener hears a release inside; the second hears both kinds through one mask. A
    // tap and a drag outwards therefore give "x" and "xx".
    cell->addTargetWithActionForControlEvents({up.get(), &Listener::hear}, SFControl::UpInside);
    cell->addTargetWithActionForControlEvents({both.get(), &Listener::hear},
                                              SFControl::UpInside | SFControl::UpOutside);
    host.add(cell);
    host.stage.tap(Point{100, 25});
    host.stage.drag({100, 25}, {100, 300});
    EXPECT_EQ(up->heard, "x");
    EXPECT_EQ(both->heard, "xx");

    // Takes one kind out of the mask and leaves the other, so the second listener still hears the
    // tap. The first is removed by its target alone, without naming the method.
    cell->removeTargetWithActionForControlEvents({both.get(), &Listener::hear}, SFControl::UpOutside);
    cell->removeTargetWithActionForControlEvents(up.get(), SFControl::UpInside);
    host.stage.tap(Point{100, 25});
    host.stage.drag({100, 25}, {100, 300});
    EXPECT_EQ(up->heard, "x");
    EXPECT_EQ(both->heard, "xxx");
    // Registered again, so that the silence from here on comes from the state of the cell and not
    // from a missing listener.
    cell->addTargetWithActionForControlEvents({up.get(), &Listener::hear}, SFControl::UpInside);

    host.stage.press({100, 25});
    // The press was accepted, but the release has to look at the state anew and tell nothing.
    cell->setIsEnabled(false); // while the finger is down
    host.stage.release({100, 25});
    host.stage.tap(Point{100, 25});
    cell->setIsEnabled(true);
    cell->setVisible(false);
    host.stage.tap(Point{100, 25});
    EXPECT_EQ(up->heard, "x");
}

TEST(UiParts, aButtonTellsEveryStep) {
    Host host;
    SFScale9Sprite* const ground = panel("btn_3_n.png", {});
    SFButton* button = SFButton::buttonWithLabelAndBackgroundSprite(label("Donate"s), ground);
    button->setTitleForState("Let go", SFButton::Highlighted);
    button->setBackgroundSpriteForState(panel("btn_2_n.png", {}), SFButton::Highlighted);
    const std::pair<unsigned, const char*> kEvents[] = {
        {SFControl::TouchDown, "down "},  {SFControl::DragInside, "inside "},
        {SFControl::DragExit, "exit "},   {SFControl::DragOutside, "outside "},
        {SFControl::DragEnter, "enter "}, {SFControl::UpInside, "up"},
    };
    // One listener for each event, named after it. The references keep them alive while the button
    // calls them.
    std::vector<Ref<Listener>> listeners;
    std::string told;
    for (const auto& [event, name] : kEvents) {
        listeners.push_back(Listener::create());
        listeners.back()->name = name;
        button->addTargetWithActionForControlEvents({listeners.back().get(), &Listener::hear}, event);
    }
    // Runs after each step: what is shown must fit the highlighted state, and whatever was heard
    // is moved to the end of the story. Emptying the listeners each time is what keeps the events
    // in order.
    const auto listen = [&] {
        EXPECT_EQ(host.stage.sees("Let go"), button->getIsHighlighted());
        EXPECT_EQ(host.stage.sees("Donate") && ground->isVisible(), !button->getIsHighlighted());
        for (const Ref<Listener>& listener : listeners) told += std::exchange(listener->heard, "");
    };
    add(host.window(), button, {480, 320});
    host.stage.press({480, 320}), listen();
    // 490 is still on the button, 800 leaves it, 810 is a move outside and 480 comes back. Each
    // move tells one thing: leaving is "exit" without an "outside".
    for (const float x : {490, 800, 810, 480}) host.stage.move({x, 320}), listen();
    host.stage.release({480, 320}), listen();
    EXPECT_EQ(told, "down inside exit outside enter up");

    const Size size = SFButton::buttonWithBackgroundSprite(panel("btn_3_n.png", {200, 90}))->getContentSize();
    EXPECT_EQ(size, (Size{200, 90}));
}

TEST(UiParts, tappedPicturesCallOrExplain) {
    for (const Size shape : kShapes) {
        Host host(shape);
        const Ref<Listener> listener = Listener::create();
        CCSpriteEx* picture = CCSpriteEx::getCCSpriteEx("rwd_1.png");
        picture->setSelectorWithTarget({listener.get(), &Listener::call});
        add(host.window(), picture, {480, 320});
        struct Place {
            Point at;
            CCSpriteTips::Kind kind;
            int value;
            const char* says;
        };
        // Two icons sit near opposite corners, where a tip has little room on two sides.
        const Place kPlaces[] = {{{40, 600}, CCSpriteTips::Resource, 0, "recharging"},
                                 {{920, 40}, CCSpriteTips::Resource, 5, "Earned in battle"},
                                 {{480, 500}, CCSpriteTips::Item, 1, "Main:"}};
        int number = 0;
        for (const Place& place : kPlaces) {
            CCSpriteTips* icon = CCSpriteTips::getCCSpriteTips("rwd_0.png");
            icon->setType(place.kind, place.value);
            add(host.window(), icon, {place.at});
            host.stage.step();
            host.stage.tap(icon);
            LoadingMgr::shared()->reset(); // nobody answers what an item's tip asks for
            EXPECT_TRUE(host.stage.sees(place.says));
            host.look("tip_" + std::to_string(number++));
            // A tap on the tip itself leaves it open.
            host.stage.tap(host.stage.find(place.says));
            EXPECT_TRUE(host.stage.sees(place.says));
            // The tap falls on the picture, but the open tip takes it and closes. Once no tip is
            // open, the same tap gets through, as the check after the loop shows.
            host.stage.tap(picture);
            EXPECT_FALSE(host.stage.sees(place.says));
            EXPECT_EQ(listener->calls, 0) << "a tap beside it only closes it";
        }
        host.stage.tap(picture);
        EXPECT_EQ(listener->calls, 1);
    }
}

// --- texts

TEST(UiParts, stylesHaveNames) {
    Stage stage;
    const Folder folder;
    // The stream is a temporary, so the file is closed at the end of this statement and complete
    // before anyone reads it.
    std::ofstream(folder / "font.json")
        << R"({"fonts": {"font1": "a.ttf", "font2": "b.ttf"}, "sizes": {"size1": 10, "size2": 11},
        "colors": {"color1": "0000FF", "oringe": "FF8000"}})";
    files().clear();
    const SFFontManager* styles = SFFontManager::shared();
    EXPECT_EQ(styles->getFontName("font2"), "b.ttf");
    // An unknown name falls back to the first entry. Sizes come out doubled: 11 gives 22, and the
    // unknown "size9" gives twice 10. "blue" isn't in the file either, and its result equals
    // "color1".
    EXPECT_EQ(styles->getFontName("font9"), "a.ttf");
    EXPECT_EQ(styles->getFontSize("size2"), 22);
    EXPECT_EQ(styles->getFontSize("size9"), 20);
    EXPECT_EQ(styles->getFontColor("oringe"), (Colour{255, 128, 0}));
    EXPECT_EQ(styles->getFontColor("blue"), (Colour{0, 0, 255}));
    SFFontManager::shared()->destory();
}

TEST(UiParts, aChangedTextBlinks) {
    Host host;
    Label* orders = add(host.window(), label("12"s), {480, 320});
    setUnderline(orders);
    const Colour before = orders->getColor();
    setStringAndBlink(orders, "11");
    EXPECT_EQ(orders->getString(), "11"); // from the first moment on
    host.stage.step(0.5f);
    EXPECT_EQ(orders->getColor(), (Colour{255, 0, 0}));
    // The second change comes while the text is still red from the first. Afterwards the colour
    // must be the one from before both, not the red that the second blink found.
    setStringAndBlink(orders, "10");
    EXPECT_EQ(orders->getString(), "10");
    host.stage.step(0.6f);
    EXPECT_EQ(orders->getColor(), before);
    EXPECT_EQ(orders->getOpacity(), 255);
    // The same text again is no change and must not blink.
    setStringAndBlink(orders, "10");
    host.stage.step(0.1f);
    EXPECT_EQ(orders->getColor(), before);
    // Filling an empty label isn't a change either. Its colour can be compared with that of the
    // other label because both were made the same way.
    Label* const merit = add(host.window(), label(""), {480, 200});
    setStringAndBlink(merit, "300"); // nothing has changed yet
    host.stage.step(0.1f);
    EXPECT_EQ(merit->getColor(), before);
}

TEST(UiParts, captionsFitTheirButtons) {
    Host host;
    SFMenuItemImage* wide =
        add(host.window(), button(kRedButton, "a caption much too long for it"s, {}), {480, 400});
    wide->showBtnEffect(SFMenuItemImage::Light);
    add(host.window(), button(kBlueButton, "short"s, {}), {480, 300});
    // This caption and the next are keys of texts, while those above are words to be shown as they
    // are.
    add(host.window(), button(kWideButton, "AccountViewMgr_ModPwd", {}), {480, 200})->setEnabled(false);
    add(host.window(), textButton("AccountViewMgr_RegisterNewAccount", {}), {480, 100});
    // A long caption is made to fit within 86 % of the width of its button.
    EXPECT_LE(wide->getCaption()->getBoundingBox().size.width, 0.86f * wide->getContentSize().width);
    host.look("buttons");
}

TEST(UiParts, aSeriesOfOrdersMayBeginTheNextOne) {
    Host host;
    Routine* const routine = host.add(Routine::create({}));
    // Too long for the space inside a std::string itself, so the characters lie in memory that is
    // freed with the string. Using them after that would show.
    const std::string words = "a text that is too long to lie in its string";
    std::string told;
    // No orders at all, so the routine is over at once and calls its end within begin(), without a
    // frame being drawn.
    const auto giveNone = [] { return 0; };
    // The string is captured by value and thus lives in the function that is running. The inner
    // begin() gives the routine a new end meanwhile, and the old one must survive until it
    // returns, or the last line would read a dead string.
    routine->begin(giveNone, [&, words] {
        routine->begin(giveNone, [] {});
        told = words;
    });
    EXPECT_EQ(told, words);
}
