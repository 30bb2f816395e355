/*
 * Plays what flashes up over a battle: numbers, blows and parries, healing, and skills with their
 * names. Most of it is a sprite with a sequence of actions that ends by removing it, so the
 * callers needn't clean up. Two actions run beside these: Along carries a sprite with a troop, and
 * OnScreen keeps a name in sight. The boxes that the text methods return can be handed to giveWay
 * and hideSkillNameAt to clear the space. For a skill, playSkillAnim sets the time: flight first,
 * then playStrike at each place, and the caller's callback shortly after the landing.
 */
#include "Classes/battle/FightEffects.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightAnimations.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightTroopSprites.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Words.h"
#include "engine/system/clock.h"
#include "rules/battle/FightRanks.h"

#include <algorithm>

using namespace engine;

namespace {

using enum SkillPicture::Number;

// The last number is included: 3 gives 0, 1, 2 and 3.
std::vector<int> upTo(int last) {
    std::vector<int> numbers;
    for (int i = 0; i <= last; ++i) numbers.push_back(i);
    return numbers;
}

Animation* flightOf(int model) {
    // The number of the last frame, not how many there are: the axe has the single frame 0, and
    // those that aren't named here have four.
    const int last = model == kRocks ? 14 : model == kFireBird ? 5 : model == kAxe ? 0 : 3;
    return sheetAnimation(formatString("fly_sk_%d.plist", model), "fly_sk%d_%d.png", model, upTo(last),
                          model == kRocks ? 0.065f : 0.05f);
}

// From the ground on which the target stands.
Point shiftOf(int model, bool isLeft) {
    // The table's offset is doubled, and its x is turned round for a skill from the right.
    const ModelSkillModel& place = gameWorld()->getModelGeneral()->getSkillModel(model);
    return {float(2 * (isLeft ? 1 : -1) * place.getoffsetx()), float(2 * place.getoffsety())};
}

// It goes wherever somebody else goes.
class Along : public IntervalAction {
public:
    bool init(float seconds, Node* with) {
        // Held weakly: when the other node is gone, the sprite simply stays where it is.
        with_ = with;
        return initWithDuration(seconds);
    }
    void start() override {
        IntervalAction::start();
        if (with_) last_ = with_->getPosition();
    }
    void update(float) override {
        if (!with_) return;
        const Point now = with_->getPosition();
        // Only the other's step since the last frame is added, so the sprite's own moves, such as
        // a number's rise, are kept. If he goes from 100 to 106, a sprite at 130 comes to 136.
        getTarget()->setPosition(getTarget()->getPosition() + now - std::exchange(last_, now));
    }
    Action* copy() const override { return copyOf(*this); }

private:
    Weak<Node> with_;
    Point last_;
};

void follow(Node* thing, Node* with) {
    // The action needs an end; the sprites that use it remove themselves sooner.
    constexpr float kLongest = 3; // what flashes has gone by then
    if (with) thing->runAction(make<Along>(kLongest, with));
}

// Words stay on the screen and above the button that skips the battle, whoever they go along with and however
// near the eye comes.
class OnScreen : public Action {
public:
    bool init() { return true; }
    float step(float) override {
        constexpr float kMargin = 12;
        Node* const words = getTarget();
        // Without a parent there is no space to convert the position into.
        if (!words || !words->getParent()) return -1;
        const Point corner = adapterGetdScnVisibleOrigin();
        const Size seen = adapterGetVisibleSize();
        const Rect room(corner + Point{kMargin, kMargin},
                        {seen.width - 2 * kMargin, seen.height - 2 * kMargin});
        const Rect box = words->getWorldBox();
        Point way = ui::wayInto(box, room);
        const Node* const skip = ui::named("skip battle");
        // The button overrules the vertical shift: with its top at 90 and the bottom of the words
        // at 70 they rise by 20. The sideways shift stays.
        if (skip && skip->getWorldBox().meets(box)) way.y = skip->getWorldBox().top() - box.bottom();
        Node* const space = words->getParent();
        // The way is measured on the screen, the position in the parent's space. Converting both
        // ends and subtracting leaves the shift alone, with the parent's scale but without its
        // origin.
        words->setPosition(words->getPosition() + space->toLocal(corner + way) - space->toLocal(corner));
        return -1; // for ever
    }
    Action* copy() const override { return copyOf(*this); }
};

// A sprite that plays an animation once, perhaps later, and goes.
Sprite* flash(Node* on, Animation* animation, Point at, bool isFlipped, Node* with = nullptr,
              float after = 0) {
    Sprite* sprite = Sprite::create();
    follow(sprite, with);
    sprite->setFlipX(isFlipped);
    sprite->setPosition(at);
    // The sprite has no picture of its own, so nothing is seen until the wait is over.
    sprite->runAction(act::sequence(act::wait(after), act::animate(animation), act::removeSelf()));
    on->addChild(sprite);
    return sprite;
}

} // namespace

// The number springs from half its size to 1.6 times, settles, then rises and fades. The box that
// is returned is for the largest moment, round the place where it starts: a label of 50 by 20 at a
// text scale of 1 gives 80 by 32.
Rect FightScoreEffectSprite::playScoreAnimation(const std::string& text, int font, Point at, Node* with) {
    constexpr float kLargest = 1.6f;
    BitmapLabel* label = BitmapLabel::create(text, formatString("txt_%d.fnt", font));
    label->setAnchor(0.5f, 0.5f);
    label->setPosition(at);
    label->setScale(textScale_ / 2);
    follow(label, with);
    label->runAction(act::sequence(
        act::scaleTo(0.1f, kLargest * textScale_), act::scaleTo(0.1f, textScale_), act::wait(0.25f),
        act::together(act::moveBy(0.2f, {0, 60}), act::fadeOut(0.2f)), act::removeSelf()));
    addChild(label);
    const Size size = label->getContentSize() * (kLargest * textScale_);
    return {at - Point{size.width / 2, size.height / 2}, size};
}

void FightScoreEffectSprite::giveWay(Rect space) {
    // A copy, since removing a child changes the list that is being walked.
    const std::vector<Ref<Node>> numbers = getChildren();
    for (const Ref<Node>& number : numbers) {
        if (number->getBoundingBox().meets(space)) number->removeFromParent();
    }
}

bool FightActionEffectSprite::init() {
    ActionEffectAniRaw row;
    row.loadData(1);
    blow_ = sheetAnimation("ae_1.plist", "ae%d_%d.png", 1, row.getFrameSeq(), 0.06f);
    // playActionEffect looks for its marks among the loaded frames, so their sheets are loaded
    // here once.
    frames().loadSheet("blows.plist");
    frames().loadSheet("clash.plist");
    parry_ = Animation::create("parry_%d.png", 0, 4, 0.06f);
    return true;
}

void FightActionEffectSprite::playParry(Point at, bool isFlipped, Node* with) {
    constexpr Point kShield{34, 52}; // before his breast
    // The shield's offset goes to the other side together with the flipped picture.
    flash(this, parry_, at + Point{isFlipped ? -kShield.x : kShield.x, kShield.y}, isFlipped, with);
}

// A force of 0 lets the light grow to 0.4 and one of 1 to its full size; the glow on the ground
// grows with it too. Both hang on the parent rather than on this node, so that they can be ordered
// among the troops.
void FightActionEffectSprite::playImpact(Point at, float force) {
    constexpr float kSeconds = 0.16f;
    Sprite* const light = ui::picture("victory_rays.webp");
    light->setBlend(Blend::Add);
    light->setColor({255, 220, 160});
    light->setPosition(at);
    light->setRotation(float(randomBetween(0, 359)));
    light->setScale(0.12f);
    light->runAction(act::sequence(act::easeOut(act::scaleTo(kSeconds, 0.4f + 0.6f * force), 3),
                                   act::fadeOut(kSeconds), act::removeSelf()));
    // The order is taken from the ground under the feet, not from the point of the hit, which is
    // higher.
    const int order = FightOrder::behind(at + FightTroopSprites::kFeet);
    getParent()->addChild(light, order);

    Sprite* const glow = ui::picture("mist.webp"); // on the ground and on all round it
    glow->setBlend(Blend::Add);
    glow->setColor({140, 84, 30});
    glow->setPosition(at - Point{0, 24});
    glow->setScale(0.45f + 0.5f * force, 0.8f + 0.6f * force);
    glow->runAction(act::sequence(act::wait(kSeconds), act::fadeOut(kSeconds), act::removeSelf()));
    getParent()->addChild(glow, order);
}

Sprite* FightActionEffectSprite::playActionEffect(Point at, bool isFlipped, const std::string& mark,
                                                  float size, const FightDone& done, Node* with) {
    constexpr Point kBreast{0, 40};
    if (!blow_) return nullptr;
    // The callback keeps the time of the plain blow, whichever mark is shown, so the course of the
    // fight doesn't depend on the picture.
    runAction(act::sequence(act::wait(blow_->getDuration()), finish(done)));
    // Each mark is put together once. One without pictures is kept as an empty animation, and the
    // plain blow is shown in its place.
    Ref<Animation>& own = marks_[mark];
    if (!own) {
        own = Animation::create(0.055f);
        for (const int frame : upTo(4)) own->add(frames().get(formatString("blow_%s_%d.png", mark, frame)));
    }
    const bool isPlain = own->getFrames().empty();
    // The marks are placed at the breast, 40 above the point; the plain blow is placed at the
    // point itself.
    Sprite* const seen = flash(this, isPlain ? blow_ : own, isPlain ? at : at + kBreast, isFlipped, with);
    seen->setScale(size);
    return seen;
}

bool FightBloodRecoverSprite::init() {
    frames().loadSheet("blood_recover_0.plist");
    recovery_ = Animation::create("blood_recover_%d.png", 0, 8, 0.09f);
    return true;
}

void FightBloodRecoverSprite::playBloodRecoverAnimation(Point at, Node* with) {
    constexpr float kOpens = 0.15f;
    Sprite* const light = ui::picture("blessing.png"); // falls on them from heaven
    light->setBlend(Blend::Add);
    // Anchored near its lower end, the beam stands on the ground. Only its width grows, from 0.3
    // to 1.1, while the height stays.
    light->setAnchor(0.5f, 0.05f);
    light->setPosition(at + Point{0, -52});
    light->setScale(0.3f, 1.2f);
    light->runAction(act::sequence(act::scaleTo(kOpens, 1.1f, 1.2f), act::wait(0.25f), act::fadeOut(0.35f),
                                   act::removeSelf()));
    follow(light, with);
    addChild(light, -1); // all of them in one draw call
    flash(this, recovery_, at, false, with);
}

Rect FightSkillSprite::showSkillName(int skillId, Point at, Node* with) {
    // There is one name at a time, and a toll takes the same place.
    removeChild(name_);
    constexpr float kSize = 0.58f; // narrow enough for the names of both neighbours
    // Ids below zero all share the picture of 0.
    Sprite* name = ui::picture(formatString("sn_%d.webp", std::max(skillId, 0)));
    name->setScale(kSize);
    name->setPosition(at);
    // The fade itself takes the whole second for which the name is seen; it is removed as soon as
    // that ends. playSkillAnim may remove it sooner.
    name->runAction(act::sequence(act::easeOut(act::fadeIn(1), 4), act::removeSelf()));
    follow(name, with);
    return addName(name);
}

Rect FightSkillSprite::showToll(const ui::Text& words, Point at) {
    constexpr float kSeen = 0.6f;
    removeChild(name_);
    Label* const toll =
        ui::label(words, {.font = "font2", .size = "size12", .colour = "gold", .outline = "color_black"});
    toll->setAnchor(0.5f, 0.5f);
    toll->setPosition(at);
    toll->runAction(act::sequence(act::scaleTo(0.08f, 1.3f), act::scaleTo(0.08f, 1), act::wait(kSeen),
                                  act::fadeOut(0.2f), act::removeSelf()));
    // It has to be added before its box is measured, since only then does it have a place on the
    // screen, and addName may already have moved it.
    addName(toll);
    // The words of the parent's other children count as taken, but not those of this node, or the
    // toll would have to avoid itself.
    std::vector<Rect> taken = ui::wordsIn(getParent(), this);
    if (const Node* const skip = ui::named("skip battle")) taken.push_back(skip->getWorldBox());
    const Point rise{0, ui::findRise(toll->getWorldBox(), taken)}; // over no other's name
    // The rise is found on the screen and converted as a difference of two points, which leaves
    // the origin out. The box is read after that, so that others make room where the toll really
    // is.
    toll->setPosition(toll->getPosition() + toLocal(rise) - toLocal(Point()));
    return toll->getBoundingBox();
}

Rect FightSkillSprite::addName(Node* name) {
    // The order matters: OnScreen needs the parent to convert positions, and runAction gives it
    // its target. Only then can step() be called by hand.
    addChild(name);
    name_ = name;
    const Ref<OnScreen> hold = make<OnScreen>();
    name->runAction(hold);
    hold->step(0); // already now: others make room for it
    return name->getBoundingBox();
}

void FightSkillSprite::hideSkillNameAt(Rect space) {
    // The name may have gone by itself meanwhile, so it is checked first.
    if (name_ && name_->getBoundingBox().meets(space)) hideSkillName();
}

// Shows the strike of a skill at one place, after the given wait. Most strikes are drawn twice:
// once in the parent, ordered among the troops by the ground they stand on, and once faintly over
// them. A cry or a song becomes a single growing picture instead.
void FightSkillSprite::playStrike(int skillId, Point at, bool isLeft, Node* with, float after) {
    ModelGeneral* tables = gameWorld()->getModelGeneral();
    const ModelSkillRaw& skill = tables->getSkillRaw(skillId);
    const int model = skill.getModelId();
    Animation* strike = sheetAnimation(formatString("sk_%d.plist", model), "sk%d_%d.png", model,
                                       skill.getActFrames(), skill.getspeed());
    if (!strike) return;
    constexpr uint8_t kBefore = 90; // of its light: he who is struck is seen through it
    const bool isHeard = model == kCry || model == kSong;
    const Point place = at + shiftOf(model, isLeft);
    Sprite* const sprite = flash(getParent(), strike, place, !isLeft, with, after);
    sprite->setZOrder(FightOrder::behind(at));
    sprite->setScale(0.8f);
    if (!isHeard) {
        // The same animation with the same wait, so both run in step. At 90 of 255 the upper one
        // has about a third of its light.
        Sprite* const before = flash(this, strike, place, !isLeft, with, after);
        before->setScale(0.8f);
        before->setOpacity(kBefore);
        return;
    }

    // A voice that carries over the field, from the breast of who raises it.
    constexpr float kBreast = 66; // over the middle of the picture
    // Moves the anchor from the middle to the breast, so that the growth spreads from there: with
    // a picture 200 high it goes from 0.5 to 0.83. The position is raised by 66 times the scale of
    // 0.8, which keeps the breast where it was.
    sprite->setAnchor(0.5f, 0.5f + kBreast / strike->getFrames().front()->getSize().height);
    sprite->setPosition(sprite->getPosition() + Point{0, kBreast * 0.8f});
    // Drops all that flash() has started, the removal too, so the new sequence has to end with one
    // of its own.
    sprite->stopAllActions();
    sprite->setFrame(strike->getFrames().front());
    sprite->setScale(0.3f);
    sprite->runAction(act::sequence(
        act::together(act::scaleTo(0.6f, 1.8f), act::easeIn(act::fadeOut(0.6f), 2)), act::removeSelf()));
}

// Plays a whole skill and returns the seconds until it lands, which is 0 if nothing flies. done
// comes a little later than that, so that the strike has begun to show.
float FightSkillSprite::playSkillAnim(int skillId, Point from, Point to, bool isLeft, const FightDone& done,
                                      Node* with) {
    const ModelSkillRaw& skill = gameWorld()->getModelGeneral()->getSkillRaw(skillId);
    const int model = skill.getModelId(), range = skill.getEffectRangeType();
    const float ahead = isLeft ? 1 : -1;
    const Point shift = shiftOf(model, isLeft);

    float landing = 0;
    const auto fly = [&](Point start, Point end, float seconds) { // all the way, however far it is
        Animation* flight = flightOf(model);
        // Without a sheet for the flight the landing stays at 0 and the strike comes at once.
        if (!flight) return;
        // A flight lasts at least one round of its animation. At 1200 a second, 600 takes 0.5
        // seconds; 120 would take 0.1, but four frames of 0.05 stretch it to 0.2.
        landing = std::max(seconds, flight->getDuration());
        Sprite* flying = Sprite::createWithFrame(flight->getFrames().front());
        flying->setFlipX(!isLeft);
        flying->setScale(0.8f);
        flying->setPosition(start);
        flying->runAction(act::forever(act::animate(flight)));
        flying->runAction(act::sequence(act::moveTo(landing, end), act::removeSelf()));
        addChild(flying);
    };
    if (model == kMoon || model == kFireBird || model == kAxe || model == kArrows)
        fly(from + Point{50 * ahead, shift.y}, to + shift, (from - to).length() / 1200);
    // The rocks start and end at this point, above the target and towards the side they come from.
    // With no way to go, they last one round: 15 frames of 0.065, nearly a second.
    const Point sky = to + Point{-130 * ahead, 90};
    if (model == kRocks) fly(sky, sky, 0);

    // The name stays until the skill lands, unless its own second is over before.
    if (name_) name_->runAction(act::sequence(act::wait(landing), act::removeSelf()));
    runAction(act::sequence(act::wait(landing + (model == kThunder ? 0.6f : 0.15f)), finish(done)));

    std::vector<Point> places = {{0, 0}};
    // Five places, the corners and the middle, stand for the whole army, and three above each
    // other for a line. Otherwise it is the target alone.
    if (range == ranks::kWholeArmy) places = {{120, 120}, {-120, 120}, {0, 0}, {120, -120}, {-120, -120}};
    if (range == ranks::kLine) places = {{0, 120}, {0, 0}, {0, -120}};
    const bool isHeard = model == kCry || model == kSong;
    // Seen from the target this is the place of the one who uses the skill, so the voice starts
    // with him.
    if (isHeard) places = {from - to};
    if (model == kFlood) places.clear(); // it is larger than any of them: see FightWonders
    // Only a strike at a single target goes along with it. With several places, none of them
    // belongs to the one troop that is known here.
    for (Point by : places)
        playStrike(skillId, to + by, isLeft, places.size() == 1 && !isHeard ? with : nullptr, landing);

    if (model == kDragon) { // it also rises behind the hero
        Animation* shadow = sheetAnimation("b_sk_12.plist", "b_sk%d_%d.png", model, upTo(5), 0.05f);
        // It waits a second longer than the strike. Neither the callback nor the returned time
        // takes account of it.
        if (shadow)
            flash(this, shadow, from + Point{10, 140}, !isLeft, nullptr, landing + 1)
                ->runAction(act::fadeIn(0.05f));
    }
    return landing;
}
