/*
 * Puts a ribbon with a title and short lines over the running scene, one at a time, found again by
 * its tag. show() makes it or hands the new moment to the one that is there; init() builds the
 * ribbon and tell() fills it and starts its time. When that is over, or after a tap or end(),
 * leave() fades it out and removes it. burst() and tellGain() stand apart: they add small effects
 * to any node and keep no state.
 */
#include "Classes/ui/Flourish.h"

#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/touches.h"
#include "engine/scene/particles.h"
#include "engine/system/clock.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kTag = -10010020;
constexpr float kHigh = 84, kEdge = 3;

} // namespace

void Flourish::show(const Moment& moment) {
    Node* const scene = scenes()->getCurrentScene();
    if (!scene) return;
    // It may be fading out already: tell() stops that and makes it opaque again.
    if (auto* const present = scene->getChildByTag<Flourish>(kTag)) return present->tell(moment);
    scene->addChild(make<Flourish>(moment), SceneOrder::Celebrations, kTag);
}

bool Flourish::isShown() {
    const Node* const scene = scenes()->getCurrentScene();
    // Still true while it fades, since it keeps its tag until it is removed.
    return scene && scene->getChildByTag(kTag);
}

void Flourish::end() {
    Node* const scene = scenes()->getCurrentScene();
    if (auto* const present = scene ? scene->getChildByTag<Flourish>(kTag) : nullptr) present->leave();
}

void Flourish::burst(Node* around, Point at, float size) {
    constexpr float kBurst = 0.35f, kFade = 0.7f;
    Sprite* const light = add(around, picture("victory_rays.webp"), {.at = at, .z = -1});
    light->setScale(0.2f * size);
    // The light grows for 0.35 seconds and fades for 0.7, and turns by 50 degrees during all of
    // it.
    light->runAction(act::together(act::rotateBy(kBurst + kFade, 50),
                                   act::sequence(act::easeOut(act::scaleTo(kBurst, 0.85f * size), 2),
                                                 act::fadeOut(kFade), act::removeSelf())));
    // If the particles can't be loaded, the light and the sound do without them.
    if (Particles* const sparks = Particles::create("star.plist")) {
        sparks->setRemoveWhenFinished(true);
        add(around, sparks, {.at = at, .z = 1});
    }
    AudioManager::shared()->playEffect(sound::kLevelUp);
}

void Flourish::tellGain(Node* over, Point at, const std::string& gain) {
    constexpr float kPop = 0.12f, kStay = 0.9f, kRise = 0.5f;
    // Gains that follow quickly would otherwise lie on top of each other.
    over->removeChildByTag(kGain);
    Label* const words = add(over,
                             label(gain, {.font = "font3",
                                          .size = "size12",
                                          .colour = "gold",
                                          .align = Align::Centre,
                                          .outline = "form_title_stroke"}),
                             {.at = at, .anchor = Centre, .tag = kGain, .z = 3});
    words->setScale(0.5f);
    words->runAction(act::sequence(act::scaleTo(kPop, 1.15f), act::scaleTo(kPop, 1), act::wait(kStay),
                                   act::together(act::moveBy(kRise, {0, 16}), act::fadeOut(kRise)),
                                   act::removeSelf()));
}

bool Flourish::init(const Moment& moment) {
    if (!Layer::init()) return false;
    // Wider than the screen, so that the stripes reach 20 beyond either edge.
    const float wide = adapterGetScreenSize().width + 40;
    setTouchEnabled(true);
    setCascadeOpacity(true);
    ribbon_ = add(this, Node::create(), {adapterGetScreenCenter() + Point{0, moment.high}});

    Sprite* const light = add(ribbon_.get(), picture("victory_rays.webp"));
    light->setBlend(Blend::Add);
    light->runAction(act::scenery(act::forever(act::rotateBy(20, 360))));
    // "y" is the lower edge, counted from the ribbon's middle: red fills -42 to 42, and the gold
    // edges take 42 to 45 and -45 to -42.
    const auto stripe = [&](Colour colour, uint8_t opacity, float y, float high) {
        ColourLayer* const one = ColourLayer::create(colour, opacity, {wide, high});
        one->setPosition(-wide / 2, y);
        ribbon_->addChild(one);
    };
    constexpr Colour kRed{74, 16, 14}, kGold{226, 184, 98};
    stripe(kRed, 255, -kHigh / 2, kHigh);
    stripe(kGold, 255, kHigh / 2, kEdge);
    stripe(kGold, 255, -kHigh / 2 - kEdge, kEdge);
    // It opens from a slit. This action belongs to the ribbon and not to the layer, because tell()
    // stops all of the layer's own actions right after.
    ribbon_->setScale(1, 0.05f);
    ribbon_->runAction(act::easeOut(act::scaleTo(0.15f, 1), 2));
    tell(moment);
    return true;
}

void Flourish::tell(const Moment& moment) {
    constexpr float kWidest = 900, kPicture = kHigh + 2, kStay = 2.2f, kSecondsPerByte = 1 / 24.0f, kGap = 22;
    if (words_) words_->removeFromParent();
    std::vector<Node*> parts;
    if (!moment.picture.empty()) {
        Sprite* const seen = picture(moment.picture);
        // Only shrinks: a picture 172 high gets a scale of 0.5, one lower than 86 keeps its size.
        seen->setScale(kPicture / std::max(kPicture, seen->getContentSize().height));
        parts.push_back(seen);
    }
    Label* const title =
        label(moment.title,
              {.font = "font3", .size = "size35px", .colour = "gold", .outline = "form_title_stroke"});
    parts.push_back(title);

    float room = kWidest, stay = kStay;
    // What the lines may take beside picture and title. With a picture 80 wide and a title of 300,
    // 900 - 102 - 322 leaves 476.
    for (const Node* const part : parts) room -= part->getContentSize().width * part->getScaleX() + kGap;
    std::vector<Node*> lines;
    for (const std::string& words : moment.words) {
        if (words.empty()) continue;
        Label* const text = label(words, {.size = "size2", .colour = "white_1"});
        if (text->getContentSize().width > room) text->setBox({room, 0}); // rather two lines than tiny print
        lines.push_back(text);
        // Long texts stay longer: 48 bytes add two seconds to the 2.2 that any moment gets.
        stay += float(words.size()) * kSecondsPerByte;
    }
    if (!lines.empty()) {
        Node* const all = parts.emplace_back(column(lines, 4));
        // Lines that together are higher than the red stripe shrink to it: 105 high gives a scale
        // of 0.8.
        all->setScale(std::min(1.0f, kHigh / all->getContentSize().height));
    }
    words_ = add(ribbon_.get(), fitWidth(line(parts, kGap), kWidest), {.anchor = Centre});

    // A new moment gets its own glance, even on a ribbon that has been there for long.
    cameAt_ = clock::monotonic();
    // Ends the wait of the moment before, or a fade that has begun; then the opacity has to be
    // restored, as the fade may have lowered it.
    stopAllActions();
    setOpacity(255);
    runAction(act::sequence(act::wait(stay), act::call({this, &Flourish::leave})));
}

void Flourish::leave() {
    constexpr float kSeconds = 0.3f;
    // Without this the wait from tell() would still run and call leave() once more during the
    // fade.
    stopAllActions();
    runAction(act::sequence(act::fadeOut(kSeconds), act::removeSelf()));
}

void Flourish::registerWithTouchDispatcher() {
    touches().addListener(this, TouchPriority::Sparkles);
}

// Not at once: whoever taps on and on has not seen it yet.
void Flourish::ccTouchEnded(Touch* touch) {
    constexpr double kGlance = 0.8;
    if (!touch->isDragged() && clock::monotonic() - cameAt_ > kGlance) leave();
}
