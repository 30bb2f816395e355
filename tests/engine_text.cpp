/*
 * Checks how labels measure, break, place and draw their text. Tests that only measure keep a
 * Stage alive and ask the label straight away; those that draw hand a node to the stage and then
 * run frames or take pictures. A picture is compared with another one from the same test, so the
 * one to be matched is taken first and whatever was changed since is put right or removed. The
 * test of looks has no expectation and only saves its picture.
 */
#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "tests/stage.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace engine;

namespace {

constexpr char kFont[] = "text-regular.otf";

// With the anchor at 0, 0 the position is the lower left corner, which stays where it is when the
// size or scale changes.
Label* label(const std::string& text, float x, float y, float size = 20, Colour colour = {},
             const char* font = kFont) {
    Label* label = Label::create(text, font, size);
    label->setAnchor(0, 0);
    label->setPosition(x, y);
    label->setColor(colour);
    return label;
}

bool samePixels(const Image& a, const Image& b) {
    return a.width == b.width && a.height == b.height && a.pixels == b.pixels;
}

} // namespace

TEST(Text, BreaksLines) {
    const Stage stage;
    const struct {
        const char* text;
        // A Chinese character at size 20 is 20 wide, so 4 makes a box of 80 and the first case
        // breaks after four characters.
        float width; // in characters of 20
        std::vector<std::string> lines;
    } cases[] = {
        {"曹操攻打许昌", 4, {"曹操攻打", "许昌"}},
        {"曹操攻打。许昌", 4, {"曹操攻", "打。许昌"}}, // a closing sign never opens a line
        {"曹操（攻打）许", 3, {"曹操", "（攻", "打）许"}},
        {"to the walls of Wu", 5, {"to the ", "walls of ", "Wu"}},
        {"to          Wu", 2, {"to          ", "Wu"}}, // blanks hang over the edge
        {"攻打Wu的城", 3, {"攻打", "Wu的", "城"}},
        {"WWWWWWW", 2, {"WW", "WW", "WW", "W"}},
        {"一\n\n二三", 9, {"一\n", "\n", "二三"}},
        {"一二三", 0.5f, {"一", "二", "三"}},
        {"", 5, {""}},
    };
    for (const auto& [text, width, lines] : cases) {
        const Label* label = Label::create(text, kFont, 20, {width * 20, 0});
        std::vector<std::string> found = {""};
        float y = label->placeOf(0).y;
        const std::string whole = text;
        for (size_t at = 0; at < whole.size();) {
            const size_t start = at;
            nextCharacter(whole, at);
            // y grows upwards, so a character that stands lower than the one before it has begun a
            // new line. A line break belongs to the line it ends, which is why two in a row make a
            // line of their own.
            if (label->placeOf(start).y < y) found.emplace_back();
            y = label->placeOf(start).y;
            found.back() += whole.substr(start, at - start);
        }
        EXPECT_EQ(found, lines) << text;
    }
}

TEST(Text, HasItsSizeAtOnce) {
    const Stage stage;
    Label* label = Label::create("Gold 12", kFont, 20);
    // No frame has run yet: the size has to be right as soon as the label exists. A line is 1.2
    // times the font size, here 24.
    EXPECT_EQ(label->getContentSize().height, 24);
    for (const char* text : {"Gold 12345", "黄金 Gold", "blanks    ", "two\nlines"}) {
        label->setString(text);
        const Size size = label->getContentSize();
        EXPECT_EQ(size.width, textWidth(text, kFont, 20)) << text;
        EXPECT_EQ(size.height, std::string(text).find('\n') == std::string::npos ? 24 : 48) << text;
        label->setBox({size.width, 0}); // what just fits doesn't wrap
        EXPECT_EQ(label->getContentSize(), size) << text;
        label->setBox({});
    }
    EXPECT_GT(textWidth("a  ", kFont, 20), textWidth("a", kFont, 20));
    label->setString("");
    EXPECT_EQ(label->getContentSize(), Size());
    label->setBox({100, 50});
    // An empty text takes no room by itself, but a box with both sides set is the size whatever it
    // holds.
    EXPECT_EQ(label->getContentSize(), (Size{100, 50}));
}

TEST(Text, SurvivesBrokenCharacters) {
    Stage stage;
    Label* label = Label::create("", kFont, 16, {200, 0});
    stage.show(label);
    const std::string whole = "城A\xF0\xA0\x80\x80é";
    // The text has 3 + 1 + 4 + 2 = 10 bytes, and each turn moves the first ones to the end. A cut
    // of 1 leaves two stray bytes in front and their lead byte at the back; cuts of 0 and 10 give
    // the text whole.
    for (size_t cut = 0; cut <= whole.size(); ++cut) {
        label->setString(whole.substr(cut) + whole.substr(0, cut));
        stage.frame();
    }
    seedRandom(1);
    for (int i = 0; i < 200; ++i) {
        std::string noise(40, 0);
        for (char& byte : noise) byte = char(randomNumber());
        label->setString(noise);
        stage.frame();
    }
    label->setString("cut \xE5\x9F"); // a character cut short shows nothing
    EXPECT_EQ(textWidth(label->getString(), kFont, 16), textWidth("cut ", kFont, 16));
}

TEST(Text, SharesItsPictures) {
    Stage stage;
    Node* screen = Node::create();
    std::vector<Label*> labels;
    for (int i = 0; i < 200; ++i) {
        // Odd labels use kFont at 16 and 20, even ones the other font at 14 and 18, and still a
        // frame may take one draw call for all 200.
        labels.push_back(label("", float(i % 8) * 120, float(i / 8) * 25, float(14 + i % 4 * 2), {},
                               i % 2 ? kFont : "Verdana-Bold"));
        screen->addChild(labels.back());
    }
    stage.show(screen);
    for (int round = 0; round < 3; ++round) {
        for (int i = 0; i < 200; ++i) labels[size_t(i)]->setString(format("%d 士兵 %d", i, i * round));
        stage.frame();
        EXPECT_EQ(canvas().getCount().calls, 1);
    }
    const Image before = stage.picture();
    stage.loseContext();
    EXPECT_TRUE(samePixels(stage.picture(), before));

    // More characters than all pages hold: the oldest make room and come back when they are shown again.
    Label* large = label("", 0, 0);
    screen->addChild(large);
    // Forty sizes of six characters make 240 large pictures; the frame after each size makes sure
    // that its six are really drawn.
    for (int size = 150; size < 190; ++size) {
        large->setFont(kFont, float(size));
        large->setString("魏蜀吴曹刘孙");
        stage.frame();
    }
    large->removeFromParent();
    EXPECT_TRUE(samePixels(stage.picture(), before));
}

TEST(Text, StandsOnWholePixels) {
    Stage stage;
    Label* text = label("Sharp 清楚", 100, 100);
    stage.show(text);
    const Image whole = stage.picture();
    text->setPosition(100, 100.4f);
    EXPECT_TRUE(samePixels(stage.picture(), whole));

    // Made smaller or larger, it is as sharp as text of that size.
    text->setPosition(100, 100);
    // 20 * 0.8 = 16, the font size it is compared with below.
    text->setScale(0.8f);
    stage.frame();
    const Image scaled = stage.picture();
    text->setScale(1);
    text->setFont(kFont, 16);
    EXPECT_TRUE(samePixels(stage.picture(), scaled));
}

TEST(Text, LooksRight) {
    Stage stage(1440, 960);
    Node* screen = ColourLayer::create({52, 44, 40}, 255);
    float y = 630;
    for (const int size : {12, 16, 20, 24, 30}) {
        // Each line goes down by 1.2 times its size and a gap of 2: from 630 to 613.6 for size 12,
        // then to 592.4 for size 16.
        y -= float(size) * 1.2f + 2;
        screen->addChild(
            label(format("%d The army marches at dawn 大军黎明出发，攻打许昌！ 12/20 ↑↓【】『』•。", size),
                  10, y, float(size)));
    }
    const std::string words = "The stores are full: 12,000 bags of rice. "
                              "粮仓已满，请主公尽快派兵征战，否则（多余的）粮食将会腐烂。";
    float x = 10;
    for (const auto align : {Align::Left, Align::Centre, Align::Right}) {
        // A height of 0 lets the box grow with its text, while 160 fixes it and the text is placed
        // around the middle.
        for (const auto& [height, vertical] :
             {std::pair(0, VerticalAlign::Top), std::pair(160, VerticalAlign::Middle)}) {
            Label* text = Label::create(words, kFont, 16, {145, float(height)}, align, vertical);
            text->setAnchor(0, 1);
            text->setPosition(x, 470);
            ColourLayer* back = ColourLayer::create({90, 80, 110}, 255, text->getContentSize());
            // The text hangs from its upper left corner at 470, so the back starts its own height
            // below that for their tops to meet.
            back->setPosition(x, 470 - back->getContentSize().height);
            screen->addChild(back);
            screen->addChild(text);
            x += 157;
        }
    }

    // An outline of its own, and one drawn into a texture behind the text.
    Label* title = label("Hall of Heroes 英雄殿堂", 10, 210, 40, {255, 220, 120}, "title.ttf");
    title->setOutline({110, 20, 0}, 2);
    screen->addChild(title);
    Label* ringed = label("Ring 环", 600, 210, 40, {255, 255, 255}, "title.ttf");
    screen->addChild(ringed);
    const Size size = ringed->getContentSize();
    RenderTexture* ring = RenderTexture::create({size.width + 4, size.height + 4});
    ringed->setColor({0, 60, 160});
    ring->begin();
    for (int i = 0; i < 12; ++i) {
        // 0.5236 is 30 degrees in radians, so twelve steps go round once. Adding 2 keeps the
        // positions between 0 and 4, within the 4 by which the texture is larger than the text.
        const float angle = float(i) * 0.5236f;
        ringed->setPosition(2 + 2 * std::sin(angle), 2 + 2 * std::cos(angle));
        ringed->visit();
    }
    ring->end();
    ringed->setColor({255, 255, 255});
    ringed->setPosition(600, 210);
    ring->setPosition(size.width / 2, size.height / 2);
    // Added only after the last visit, as a visit draws the children too and the ring would go
    // into its own texture.
    ringed->addChild(ring, -1);

    Label* turned = label("Turned 转", 800, 130, 24);
    turned->setRotation(-20);
    screen->addChild(turned);
    x = 90;
    for (const int number : {0, 2, 4, 6, 7, 8, 9}) {
        BitmapLabel* digits = BitmapLabel::create("-12,345", format("txt_%d.fnt", number));
        digits->setPosition(x, number % 4 ? 40 : 85);
        screen->addChild(digits);
        x += 130;
    }
    stage.show(screen);
    stage.save("text");
}

TEST(Text, ReadsBitmapFonts) {
    Stage::missing = "@(none.png|missing.fnt)";
    const Stage stage;
    const std::string folder = "fonts";
    std::filesystem::create_directories(folder);
    replaceFile(folder + "/small.fnt",
                "info face=\"Small size=9\" size=20\r\n"
                "common lineHeight=30 base=24 scaleW=64 scaleH=64 pages=1 packed=0\r\n"
                "page id=0 file=\"none.png\"\r\n"
                "char id=49   x=0     y=0     width=9     xadvance=10    page=0  chnl=15\r\n"
                "char id=50   x=10    y=0     width=9     xadvance=12    page=0  chnl=15\r\n"
                "kerning first=49  second=50  amount=-3");
    files().setResourceFolder(folder);
    BitmapLabel* label = BitmapLabel::create("12?", "small.fnt");
    // 10 - 3 + 12 = 19: the advances count, not the widths of 9, the kerning draws the pair
    // together, and the unknown question mark adds nothing. Kerning holds for one order only, so
    // "21" is 12 + 10 = 22.
    EXPECT_EQ(label->getContentSize(), (Size{19, 30}));
    label->setString("21");
    EXPECT_EQ(label->getContentSize(), (Size{22, 30}));
    EXPECT_EQ(BitmapLabel::create("12", "missing.fnt")->getContentSize(), Size());
}
