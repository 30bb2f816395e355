// What arrives on the screen, and with how many draw calls. Each picture is saved: look at them.
#include "tests/stage.h"

#include "engine/draw/canvas.h"
#include "engine/draw/readahead.h"
#include "engine/scene/particles.h"
#include "engine/system/clock.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

// Rows count from the top here, while nodes are placed from the bottom: what stands at height y on
// the stage of 640 is looked up at 640 - y.
Colour at(const Image& image, int x, int yFromTop) {
    const uint8_t* p = image.at(x, yFromTop);
    return {p[0], p[1], p[2]};
}

// Blending rounds, so each part may be off by up to 2.
bool near(Colour a, Colour b) {
    return std::abs(a.r - b.r) <= 2 && std::abs(a.g - b.g) <= 2 && std::abs(a.b - b.b) <= 2;
}
// The colour comes in as the rest of the arguments, since the commas within its braces split it
// for the preprocessor.
#define EXPECT_COLOUR(image, x, y, ...)                                                                      \
    EXPECT_PRED2(near, at(image, x, y), (Colour __VA_ARGS__)) << x << ", " << y

Texture* picture(int width, int height, Colour colour) {
    Image image{width, height, {}};
    for (int i = 0; i < width * height; ++i)
        image.pixels.insert(image.pixels.end(), {colour.r, colour.g, colour.b, 255});
    return Texture::create(image);
}

constexpr Colour kRed{200, 30, 30}, kGreen{30, 200, 30}, kBlack{0, 0, 0};

// The clip goes on before the children are drawn and must come off after them, or it would cut
// what follows.
struct Clipped : Node {
    void visit() override {
        canvas().pushClip(getWorldBox());
        Node::visit();
        canvas().popClip();
    }
};

struct Drawing : testing::Test {
    Stage stage;
    Node* root = stage.show(Node::create());

    Node* add(Node* parent, Colour colour, Rect place, uint8_t opacity = 255) {
        ColourLayer* layer = ColourLayer::create(colour, opacity, place.size);
        layer->setPosition(place.origin);
        parent->addChild(layer);
        return layer;
    }
};

TEST_F(Drawing, ClipsIntersectAndFollowScales) {
    Clipped *outer = make<Clipped>(), *inner = make<Clipped>();
    root->addChild(outer);
    outer->addChild(inner);
    outer->setScale(2);
    outer->setPosition(100, 100);
    outer->setContentSize({100, 100}); // 100..300
    inner->setPosition(50, 50);
    inner->setContentSize({100, 100}); // 200..400, cut at 300
    // Far larger than both clips, so only they bound the red. Inner begins at 100 + 2 * 50 = 200
    // and would reach 400, but outer ends at 300. At 150 there is outer alone, and at 350 across
    // inner alone: no red.
    add(inner, kRed, {-500, -500, 2000, 2000});
    const Image image = stage.picture();
    EXPECT_COLOUR(image, 250, 640 - 250, {200, 30, 30});
    EXPECT_COLOUR(image, 150, 640 - 150, {0, 0, 0});
    EXPECT_COLOUR(image, 350, 640 - 250, {0, 0, 0});
}

// The ground's gaps show that nothing was drawn below; what is around a window stays.
TEST_F(Drawing, WhatAWindowCoversIsNotDrawn) {
    add(root, kRed, {0, 0, 960, 640});
    Node *window = Node::create(), *content = Node::create();
    window->setCascadeOpacity(true);
    content->setContentSize({400, 200});
    content->setPosition(100, 100);
    content->setCovering(true);
    // Only the left half of the content's 400 is painted. The right half is the gap in which the
    // ground shows if it is drawn.
    add(content, kGreen, {0, 0, 200, 200});
    window->addChild(content);
    root->addChild(window);
    const struct {
        uint8_t opacity;
        Colour gap;
    } cases[] = {{255, kBlack}, {254, kRed}, {255, kBlack}};
    // At 254 the ground shines through and must be drawn; going back to 255 must leave it out
    // again.
    for (const auto& [opacity, gap] : cases) {
        window->setOpacity(opacity);
        const Image image = stage.picture();
        EXPECT_COLOUR(image, 200, 440, {30, 200, 30});
        EXPECT_PRED2(near, at(image, 400, 440), gap) << int(opacity);
        // Just outside the content's edges, which are at 100 and 500 across and at 340 and 540
        // from the top.
        for (const auto& [x, y] : {std::pair{98, 440}, {502, 440}, {300, 338}, {300, 542}})
            EXPECT_COLOUR(image, x, y, {200, 30, 30});
    }
    content->setContentSize({960, 640});
    content->setPosition(0, 0);
    stage.frame();
    // The content now covers the whole stage, so the ground falls away and the green layer is the
    // one quad left.
    EXPECT_EQ(canvas().getCount().quads, 1);
    window->removeFromParent();
    EXPECT_COLOUR(stage.picture(), 200, 440, {200, 30, 30});
}

TEST_F(Drawing, AFrameLikeTheLastOneIsNotDrawnAgain) {
    Label* label = Label::create("12", "Arial", 24);
    label->setPosition(100, 100);
    RenderTexture* drawn = RenderTexture::create({50, 50});
    drawn->setPosition(300, 300);
    root->addChild(label);
    root->addChild(drawn);
    const struct {
        const char* what;
        std::function<void()> change;
    } cases[] = {
        {"the first", [] {}},
        {"a text", [&] { label->setString("21"); }},
        {"a place", [&] { label->setPosition(101, 100); }},
        {"what a texture holds",
         [&] {
             // The nodes on the stage stay as they were; only what the texture holds changes, and
             // that has to be noticed too.
             drawn->begin();
             label->visit();
             drawn->end();
         }},
        {"the window's size",
         [] {
             director().setFrameSize({900, 640});
         }},
        {"a window that was hidden", [] { canvas().screenLost(); }},
        {"a context that was lost", [&] { stage.loseContext(); }},
    };
    canvas().setWatched(true);
    canvas().setLasting(true);
    // Each change must bring one drawn frame; the second, with nothing new in it, is left out.
    for (const auto& [what, change] : cases) {
        change();
        EXPECT_TRUE(director().runFrame(0)) << what;
        EXPECT_FALSE(director().runFrame(0)) << "after " << what;
    }
    canvas().setLasting(false);
    EXPECT_TRUE(director().runFrame(0));
}

TEST_F(Drawing, OpacityFadesAllBelowOnlyWhereItCascades) {
    // Both parents have no size and so show nothing themselves. Below the fading one 200 * 128 /
    // 255 gives about 100, even through a node between that sets nothing; the plain one leaves its
    // child at 200.
    Node *fading = add(root, kBlack, {0, 0, 0, 0}, 128), *plain = add(root, kBlack, {0, 0, 0, 0}, 128);
    fading->setCascadeOpacity(true);
    Node* between = Node::create();
    fading->addChild(between);
    add(between, {200, 200, 200}, {0, 0, 50, 50});
    add(plain, {200, 200, 200}, {100, 0, 50, 50});
    const Image image = stage.picture();
    EXPECT_COLOUR(image, 25, 615, {100, 100, 100});
    EXPECT_COLOUR(image, 125, 615, {200, 200, 200});
}

// Drawn outside the frame, shown as a picture, and kept when the phone takes the context away.
TEST_F(Drawing, ARenderTextureKeepsWhatWasDrawnIntoIt) {
    // A broken width is cut to a whole one, 100.7 to 100.
    RenderTexture* box = RenderTexture::create({100.7f, 60});
    EXPECT_EQ(box->getTexture()->getSize(), (Size{100, 60}));
    Node* panel = Node::create();
    add(panel, kRed, {0, 0, 100, 60}, 128);
    add(panel, kGreen, {0, 40, 20, 20}); // upper left
    box->begin();
    panel->visit();
    box->end();
    box->setPosition(300, 300);
    root->addChild(box);
    add(root, {100, 100, 100}, {200, 200, 300, 300});
    // The box was added before the grey layer and would otherwise lie beneath it.
    root->getChildren().front()->setZOrder(1);
    for (const char* when : {"before", "after"}) {
        SCOPED_TRACE(when);
        const Image image = stage.picture();
        EXPECT_COLOUR(image, 255, 640 - 325, {30, 200, 30});
        // Half red over the grey: 200 / 2 + 100 / 2 = 150 and 30 / 2 + 100 / 2 = 65. The box is
        // shown around its middle, 250 to 350 across and 270 to 330 up.
        EXPECT_COLOUR(image, 330, 640 - 280, {150, 65, 65});
        EXPECT_COLOUR(image, 355, 640 - 325, {100, 100, 100});
        stage.loseContext();
    }
}

TEST_F(Drawing, SmallPicturesShareACall) {
    const char* const pictures[] = {"tip_gold.png", "tip_silver.png", "tip_food.png"};
    for (int i = 0; i < 300; ++i) {
        Sprite* sprite = Sprite::create(pictures[i % 3]);
        sprite->setPosition(float(i) * 3, 100);
        root->addChild(sprite);
    }
    // Beyond the right edge of the stage, so it adds no quad to the 300.
    Sprite* far = Sprite::create(pictures[0]);
    far->setPosition(2000, 100);
    root->addChild(far);
    stage.frame();
    EXPECT_EQ(canvas().getCount().calls, 1);
    EXPECT_EQ(canvas().getCount().quads, 300);
    // Another blend in the midst breaks the run in three: the sprites before, this one, and those
    // after.
    static_cast<Sprite*>(root->getChildren()[150].get())->setBlend(Blend::Add);
    stage.frame();
    EXPECT_EQ(canvas().getCount().calls, 3);
}

TEST_F(Drawing, APictureOfAll) {
    // Sheets, particles, flips, a turn, a bar and an additive light side by side.
    seedRandom(1); // no drop falls where we look
    frames().loadSheet("fire.plist");
    const struct {
        const char* name;
        float x;
    } flames[] = {{"fire_1.png", 100}, {"fire_5.png", 200}, {"fire_9.png", 300}};
    for (const auto& flame : flames) {
        Sprite* sprite = Sprite::create(flame.name);
        sprite->setPosition(flame.x, 500);
        root->addChild(sprite);
    }
    for (const char* file : {"rain.plist", "snow.plist"}) {
        Particles* particles = Particles::create(file);
        if (!particles) continue;
        particles->setPosition(480, 640);
        root->addChild(particles);
    }
    ProgressBar* bar = ProgressBar::create(Sprite::create(picture(200, 20, kGreen)));
    bar->setPercentage(40);
    // The bar spans 380 to 580, and 40 percent from the right fill 500 to 580: 570 is green, 480
    // still black.
    bar->setFromRight(true);
    bar->setPosition(480, 60);
    root->addChild(bar);
    stage.step(2);
    stage.save("engine_drawing");
    const Image image = stage.picture();
    EXPECT_COLOUR(image, 570, 580, {30, 200, 30});
    EXPECT_COLOUR(image, 480, 580, {0, 0, 0});
}

TEST(Pictures, SheetsThatNobodyShowsGoAndComeBack) {
    Stage stage;
    frames().loadSheet("fire.plist");
    Ref<Sprite> flame = Sprite::create("fire_1.png");
    const Size size = flame->getContentSize();
    // The order matters: objects left to the frame may still hold frames, and frames their
    // texture, so the holders go first.
    const auto countLater = [&] {
        Object::releaseFrame();
        frames().removeSpare(0);
        textures().removeUnused();
        return textures().count();
    };
    EXPECT_EQ(countLater(), 1u);
    flame = nullptr;
    EXPECT_EQ(countLater(), 0u);
    // Nobody loads the sheet again here: the name of the picture is enough to bring it back.
    EXPECT_EQ(Sprite::create("fire_1.png")->getContentSize(), size);
    frames().clear();
    textures().clear();
    frames().loadSheet("fire.plist");
    // A loaded sheet alone costs no texture; that comes with the first sprite.
    EXPECT_EQ(textures().count(), 0u);
    EXPECT_EQ(Sprite::create("fire_1.png")->getContentSize(), size);
}

TEST(Pictures, LoadedAnewTheyTakeTheRoomOfTheOldOnes) {
    Stage stage;
    // The glIs calls give 1 for a name in use, so the sum counts the textures, programs and
    // buffers with names below 1000.
    const auto countLoaded = [] {
        int count = 0;
        for (GLuint name = 1; name < 1000; ++name)
            count += glIsTexture(name) + glIsProgram(name) + glIsBuffer(name);
        return count;
    };
    stage.show(Sprite::create("waiting.png"));
    stage.frame();
    const int before = countLoaded();
    // Three rounds, so that whatever isn't freed on leaving adds up.
    for (int turn = 0; turn < 3; ++turn) {
        director().contextLeaving();
        director().contextBack(); // to a context that hadn't gone
        stage.frame();
    }
    EXPECT_LE(countLoaded(), before);
}

TEST(Pictures, ReadAheadTheyAreTheSame) {
    Stage stage;
    Image::keepLoaded(0); // but for the latest, as the game does
    const std::vector<uint8_t> before = Image::load("fire.png").pixels;
    for (const bool isWanted : {true, false}) {
        // With only the latest picture kept, this pushes fire.png out, and the load below can't be
        // answered from what was kept before.
        Image::load("waiting.png");
        readAhead("fire.png");
        readAhead("no_such_picture.png");
        // The second round clears unused textures between the reading ahead and the load; the
        // pixels must come out the same.
        if (!isWanted) textures().removeUnused();
        EXPECT_EQ(Image::load("fire.png").pixels, before);
    }
    Image::keepLoaded(150'000'000); // again, for the next tests
}

TEST(Pictures, BrokenOrMissingOnesGiveNothing) {
    Stage::missing = "no_such_*";
    Stage stage;
    EXPECT_EQ(Sprite::create("no_such_picture.png")->getContentSize(), Size());
    // The second name steps in for a picture that isn't there.
    EXPECT_EQ(Sprite::create("no_such_picture.png", "btn_close_n.png")->getContentSize(),
              Sprite::create("btn_close_n.png")->getContentSize());
    EXPECT_EQ(Image::loadPng("font.json").width, 0);
    EXPECT_EQ(Particles::create("no_such_particles.plist"), nullptr);
    // Not a sheet at all; it is enough that this comes through.
    frames().loadSheet("config.json");
    EXPECT_TRUE(Animation::create("no_such_%d.png", 1, 5, 0.1f)->getFrames().empty());
}

} // namespace
