/*
 * Shows a captain, his men and their losses. A FightSoldierSprite holds the ground ring, the
 * shadow and a FightFigure, and shares the figure's body sprite: its play methods animate that
 * body and give the men the matching pose. At every draw FightFigure::visit reads which frame the
 * body shows and fits the head, the face and the dyed copy to it. Men who are lost become separate
 * Casualty nodes on the battlefield, so they stay behind when the troop moves on.
 */
#include "Classes/battle/FightSoldierSprite.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightTroopSprites.h"
#include "Classes/models/ModelHero.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kSize = 0.7f;  // of what the sheets show
constexpr float kHold = 0.06f; // seconds of a blow that lands
constexpr int kSwordsman = 1;
enum Tag { kPose = 1, kRecoil, kCheer }; // of how he leans into a blow, is thrown back, and leaps for joy
constexpr int kFallen = 1;               // the tag of whoever lies on the ground

// One of a troop's men, who falls out of its ranks and stays behind. He stands on the node's place.
class Casualty : public Node {
public:
    bool init(AnimationsSoldier* moves, bool isLeft, Cloth cloth, float force, float after, Node* traces) {
        moves_ = moves;
        traces_ = traces;
        cloth_ = cloth;
        // Away from the foe, in the parent's coordinates: the left side is thrown to negative x,
        // the right side to positive x. The mirroring scale below doesn't change this, since it
        // acts on children and not on his own position.
        back_ = isLeft ? -1 : 1;
        force_ = force;
        frames().loadSheet("traces.plist");
        setCascadeOpacity(true);
        setScale(isLeft ? kSize : -kSize, kSize);
        man_ = Sprite::create(moves->getSheet(cloth));
        addChild(man_);
        show(moves->men[FightCompany::kWait].frames.front());
        runAction(act::sequence(act::wait(after), act::call({this, &Casualty::fly})));
        return true;
    }

private:
    void show(const Frame* frame) {
        man_->setTextureRect(frame->getRect());
        man_->setPosition(AnimationsSoldier::kMiddle + frame->getOffset());
    }
    // Each call shows the next picture and then stays on the last one: with two pictures, the
    // three calls in fly show 0, 1, 1. The list mustn't be empty, or size() - 1 would wrap around;
    // throwMan sees to that.
    void fall() { show(moves_->casualty[std::min(pose_++, moves_->casualty.size() - 1)]); }

    // He lies there until the battle's end: one sees where many have fallen.
    void stay() {
        constexpr int kMost = 6; // in one place: more would be a heap
        constexpr float kNear = 70;
        // The weak pointer is empty when the battlefield has no node for traces or it has gone. He
        // then simply fades out, as he does where six already lie within 70 points.
        if (!traces_ || moves_->leaves.empty()) return;
        const auto isBeside = [this](const Ref<Node>& other) {
            return other->getTag() == kFallen && (other->getPosition() - getPosition()).length() < kNear;
        };
        if (std::ranges::count_if(traces_->getChildren(), isBeside) >= kMost) return;
        Sprite* const fallen =
            Sprite::createWithFrame(ui::dyed(formatString("fallen_%s.png", moves_->leaves), cloth_));
        fallen->setFlipX(back_ > 0);
        fallen->setColor({196, 190, 196}); // those who stand are seen first
        fallen->setPosition(getPosition() +
                            Point{float(randomBetween(-34, 34)), float(randomBetween(-10, 20))});
        fallen->setRotation(float(randomBetween(-24, 24)));
        traces_->addChild(fallen, 0, kFallen);
        // The picture in traces_ has taken his place, so the fade that follows in fly isn't seen.
        // Without this he would be seen twice for a moment.
        setVisible(false);
    }

    // Backwards, away from the blow.
    void fly() {
        // From 0.26 seconds for the weakest blow to 0.42 for a force of 1.
        const float seconds = 0.26f + 0.16f * force_;
        const auto next = [this](float after) {
            return act::sequence(act::wait(after), act::call({this, &Casualty::fall}));
        };
        fall();
        if (moves_->isMounted) bolt();
        if (moves_->leaves == "shield") roll();
        // The picture changes at 0.3 and 0.8 of the flight. With a force of 1 stay comes after
        // 0.336 + 0.3 = 0.636 seconds, well past the landing at 0.42, so getPosition is then the
        // place where he came down.
        runAction(act::sequence(next(0.3f * seconds), next(0.5f * seconds), act::wait(0.3f),
                                act::call({this, &Casualty::stay}), act::fadeOut(0.35f), act::removeSelf()));
        // A force of 0 throws him 18 to 34 points, a force of 1 throws him 38 to 94.
        const float far = float(randomBetween(18, 34)) + force_ * float(randomBetween(20, 60));
        runAction(act::jumpBy(seconds, {back_ * far, float(randomBetween(-8, 2))}, 16 + 44 * force_, 1));
    }

    // His horse runs home without him.
    void bolt() {
        constexpr float kSeconds = 0.8f;
        Animation* const gallop = Animation::create("stray_%d.png", 0, 3, 0.06f);
        Sprite* const horse = Sprite::createWithFrame(gallop->getFrames().front());
        horse->runAction(act::forever(act::animate(gallop)));
        horse->setFlipX(back_ < 0);
        leave(horse, {0, 34}, act::moveBy(kSeconds, {back_ * float(randomBetween(260, 380)), 0}), kSeconds);
    }

    void roll() {
        constexpr float kSeconds = 0.7f;
        Sprite* const shield = Sprite::createWithFrame(ui::dyed("rolling.png", cloth_));
        shield->runAction(act::rotateBy(kSeconds, 500 * back_));
        leave(shield, {0, 12}, act::jumpBy(kSeconds, {back_ * float(randomBetween(50, 110)), -6}, 14, 2),
              kSeconds);
    }

    // Adds the thing to the casualty's parent and not to him: so it goes its own way while he
    // flies, isn't mirrored by his scale, and outlasts him if need be. It is fully seen for 0.7 of
    // the time and fades in the rest: a horse for 0.56 and 0.24 of its 0.8 seconds.
    void leave(Sprite* thing, Point from, Action* way, float seconds) {
        thing->setPosition(getPosition() + from);
        thing->runAction(way);
        thing->runAction(
            act::sequence(act::wait(0.7f * seconds), act::fadeOut(0.3f * seconds), act::removeSelf()));
        getParent()->addChild(thing, FightOrder::Dust); // all in one draw call
    }

    Ref<AnimationsSoldier> moves_;
    Weak<Node> traces_; // where the fallen lie
    Ref<Sprite> man_;
    size_t pose_ = 0;
    Cloth cloth_ = Cloth::Blue;
    float back_ = -1, force_ = 0;
};

// The time of a captain's men.
class Drill : public Action {
public:
    bool init() { return true; }
    float step(float dt) override {
        // The cast isn't checked, so this may run on a FightFigure only. It is an action of the
        // figure itself: stopping all of the figure's own actions would also stop his men's time,
        // while stopping those of the body doesn't.
        if (auto* const figure = static_cast<FightFigure*>(getTarget())) figure->getMen().update(dt);
        return -1; // for ever
    }
    Action* copy() const override { return copyOf(*this); }
};

} // namespace

// --- the figure

bool FightFigure::init(AnimationsSoldier* moves, int head, bool isLeft, Cloth cloth, float size, float tall) {
    moves_ = moves;
    // His own size includes how tall he is; his men are mustered below with the plain size.
    size_ = size * tall;
    isLeft_ = isLeft;
    setCascadeOpacity(true);
    setScale(isLeft ? kSize : -kSize, kSize);
    ranks_ = Node::create();
    ranks_->setCascadeOpacity(true);
    addChild(ranks_);
    body_ = moves->strike ? Sprite::createWithFrame(moves->strike->getFrames().front()) : Sprite::create();
    body_->setPosition(AnimationsSoldier::kMiddle * size_);
    body_->setScale(size_);
    ranks_->addChild(body_);
    // Where the dyed sheet is another texture than the body's, a second sprite shows it. The body
    // is then hidden but goes on being animated, and visit copies its texture rectangle, so both
    // sheets must have the same layout.
    if (Texture* const sheet = moves->getSheet(cloth); sheet && sheet != body_->getTexture()) {
        worn_ = Sprite::create(sheet);
        worn_->setScale(size_);
        ranks_->addChild(worn_);
        body_->setVisible(false);
    }
    constexpr Colour kShades[] = {{255, 255, 255}, {255, 238, 220}, {222, 230, 240}, {232, 242, 220}};
    // The number of the head picks the shade, so a hero looks the same each time: head 5 takes
    // shade 1 of the four.
    const Colour shade =
        kShades[size_t(std::abs(head)) % std::size(kShades)]; // two of a kind differ a little
    (worn_ ? worn_ : body_)->setColor(shade);
    head_ = Sprite::create(formatString("fh_%d.webp", head), "fh_0.webp");
    constexpr Point kNeck{52, 50}; // in all pictures of heads, from the lower left corner
    const Size room = head_->getContentSize();
    // With the neck as its anchor, the head is placed by the neck and turns about it. In a picture
    // 104 wide the anchor's x is 52 / 104 = 0.5.
    head_->setAnchor(kNeck.x / room.width, kNeck.y / room.height);
    head_->setScale(size_);
    Texture* moved = textures().load(formatString("fh_%d_moves.webp", head));
    if (!moved) moved = textures().load("fh_0_moves.webp");
    // The order must be that of FightFace, which is the index. The two faces of the second picture
    // lie side by side, each as large as the calm one.
    faces_ = {Frame::create(head_->getTexture()), Frame::create(moved, {{0, 0}, room}),
              Frame::create(moved, {{room.width, 0}, room})};
    addChild(head_, 2); // over all of them: it costs a draw call, but for those who show it with their row's
    men_.muster(ranks_, moves, cloth, shade, size);
    glance_ = float(head); // no two of them at the same time
    runAction(make<Drill>());
    return true;
}

void FightFigure::turn(bool isHomewards) {
    // Only the sign is kept here for himself; visit mirrors his parts with it at the next draw.
    ahead_ = isHomewards ? -1 : 1;
    men_.turn(isHomewards);
}

// It stays for a moment, since a blow is too short to be seen in it.
void FightFigure::show(FightFace face) {
    constexpr float kStays = 0.35f;
    // Renewed even if the face is already shown: a blow at 2.0 on the men's clock keeps it until
    // 2.35, and another at 2.2 until 2.55. Calm is asked for by visit again and again, and is
    // refused until then.
    if (face != FightFace::Calm) calm_ = men_.getClock() + kStays;
    if (face == face_ || (face == FightFace::Calm && men_.getClock() < calm_)) return;
    face_ = face;
    head_->setFrame(faces_[size_t(face)]);
}

void FightFigure::visit() {
    constexpr uint8_t kGlare = 120; // of a blow: one still sees who they are
    // The frame is found by its rectangle in the sheet. If it isn't a known one there is no neck
    // to put a head on, so the head and the dyed copy are hidden for this draw.
    const SoldierFrame* const now = moves_->find(body_->getTextureRect());
    const auto facing = [this](Point place) { return Point{place.x * ahead_, place.y} * size_; };
    body_->setPosition(facing(AnimationsSoldier::kMiddle));
    for (Sprite* const part : {body_.get(), worn_.get(), head_.get()}) {
        if (part) part->setScale(size_ * ahead_, size_);
    }
    const bool hasHead = now && part_ != FightPart::Men;
    ranks_->setVisible(part_ != FightPart::Faces);
    head_->setVisible(hasHead);
    if (worn_) worn_->setVisible(now);
    if (now) {
        head_->setPosition(body_->getPosition() + facing(now->neck));
        show(now->face);
        constexpr float kNods[] = {0, 6, -12}; // into his blow, and back from another's
        // Up to 3 degrees to either side, with a swing of about 3.7 seconds; glance_ shifts where
        // in it he starts.
        const float glance = 3 * std::sin(1.7f * men_.getClock() + glance_); // he looks about
        head_->setRotation((now->turn + glance + kNods[size_t(face_)]) * ahead_);
    }
    if (now && worn_) {
        worn_->setPosition(body_->getPosition() + facing(now->body));
        worn_->setTextureRect(body_->getTextureRect());
    }
    // Not while only faces are drawn: the ranks are hidden then, and there would be nothing to
    // light.
    const bool isLit = isFlashing_ && ranks_->isVisible();
    if (isLit) { // all but his face are drawn twice, the second time as light
        // The head is left out of the first pass and drawn once, in the second, where it lies over
        // the light and keeps its normal blend.
        head_->setVisible(false);
        Node::visit();
        head_->setVisible(hasHead);
        setBlend(Blend::Add);
        ranks_->setOpacity(kGlare);
    }
    Node::visit();
    if (!isLit) return;
    // Blend and opacity are kept by the sprites, so without this they would still glare at the
    // next draw.
    setBlend(Blend::Normal);
    ranks_->setOpacity(255);
}

void FightFigure::setBlend(Blend blend) {
    // Whatever is added to ranks_ must be a Sprite, since the cast isn't checked.
    for (const Ref<Node>& part : ranks_->getChildren()) static_cast<Sprite*>(part.get())->setBlend(blend);
}

void FightFigure::flash() {
    constexpr float kSeconds = 0.09f;
    isFlashing_ = true;
    runAction(act::sequence(act::wait(kSeconds), act::call({this, &FightFigure::endFlash})));
}

// Multiplies the colour that each part has now, so shades survive: 200 under a light of 128
// becomes 100, and 255 changes nothing. A second call works on the result of the first.
void FightFigure::setLight(Colour light) {
    const auto lit = [](uint8_t one, uint8_t other) { return uint8_t(one * other / 255); };
    const auto shine = [&](Node* part) {
        const Colour own = part->getColor();
        part->setColor({lit(own.r, light.r), lit(own.g, light.g), lit(own.b, light.b)});
    };
    for (const Ref<Node>& part : ranks_->getChildren()) shine(part);
    shine(head_);
}

void FightFigure::run() {
    body_->stopAllActions();
    if (moves_->march) body_->runAction(act::forever(act::animate(moves_->march)));
    men_.play(FightCompany::kMarch);
}

void FightFigure::storm(float far, float seconds) {
    // The march is played in place, and the node itself is moved. When it has come far enough it
    // fades and removes itself, so the caller needn't clean up.
    run();
    runAction(act::sequence(act::moveBy(seconds, {isLeft_ ? far : -far, 0}), act::fadeOut(0.12f),
                            act::removeSelf()));
}

void FightFigure::flee() {
    constexpr float kBeyond = 160, kSpeed = 520;    // points, and points a second
    if (moves_->places.empty() || !moves_->march) { // his machine stays behind
        body_->stopAllActions();
        runAction(act::sequence(act::fadeOut(0.4f), act::removeSelf()));
        return;
    }
    men_.setCount(1);
    run();
    turn(true);
    // From where he stands to 160 points past his own edge: on the left at x = 200 that is 360
    // points, or about 0.7 seconds. His position must therefore be in the window's coordinates.
    const float far = kBeyond + (isLeft_ ? getPosition().x : kWindowWidth - getPosition().x);
    runAction(act::sequence(act::moveBy(far / kSpeed, {isLeft_ ? -far : far, 0}), act::removeSelf()));
}

// --- the soldier

bool FightSoldierSprite::init(const ModelHeroRaw& hero, bool isLeft, Cloth cloth, float size, Garb garb) {
    cloth_ = cloth;
    AnimationsSoldierMgr* soldiers = AnimationsSoldierMgr::shared();
    moves_ = soldiers->getAnimationsSoldier(hero.getsoldierAnimId(), garb);
    if (!moves_->strike) moves_ = soldiers->getAnimationsSoldier(kSwordsman, garb); // of an unknown kind
    isLeft_ = isLeft;
    head_ = hero.getHeadId();
    size_ = size;
    // In percent: 10 makes him 1.1 times as large as his men.
    tall_ = 1 + float(hero.getTaller()) / 100;
    setCascadeOpacity(true);
    ring_ = Node::create();
    ring_->setCascadeOpacity(true);
    addChild(ring_);
    shadow_ = ui::picture("troop_shadow.webp");
    shadow_->setPosition(12, 4); // the sun stands at the upper left
    ring_->addChild(shadow_);
    chargeUp_ = Sprite::create(); // a ring on the ground in which he stands
    chargeUp_->setPosition(0, 8);
    chargeUp_->setVisible(false);
    ring_->addChild(chargeUp_);
    figure_ = FightFigure::create(moves_, head_, isLeft, cloth, size, tall_);
    // The same sprite as in the figure: what is played on it here leads the head and the dyed copy
    // there.
    body_ = figure_->getBody();
    addChild(figure_);
    // Only now, as it needs both the figure and the shadow.
    setMen(1);
    return true;
}

void FightSoldierSprite::show(FightPart part) {
    // The figure is told as well, since it tells men from faces itself when it is drawn.
    figure_->show(part);
    figure_->setVisible(part != FightPart::Ground);
    ring_->setVisible(part == FightPart::All || part == FightPart::Ground);
}

void FightSoldierSprite::hail() {
    const float pause = float(randomBetween(0, 8)) / 100;
    runAction(act::sequence(act::wait(pause), act::jumpBy(0.16f, {0, 0}, 20, 1),
                            act::jumpBy(0.14f, {0, 0}, 14, 1)));
}

void FightSoldierSprite::loop(Animation* animation) {
    body_->stopAllActions();
    if (animation) body_->runAction(act::forever(act::animate(animation)));
}

float FightSoldierSprite::play(Animation* animation) {
    body_->stopAllActions();
    body_->runAction(
        act::sequence(act::animate(animation), act::call({this, &FightSoldierSprite::playWaite})));
    return animation ? animation->getDuration() : 0;
}

void FightSoldierSprite::pose(Action* action) {
    // Each kind of movement has its own tag, so a new pose ends the last pose but neither a recoil
    // nor a cheer.
    stopAction(kPose);
    runAction(action)->setTag(kPose);
}

void FightSoldierSprite::playWaite() {
    loop(moves_->wait);
    figure_->turn(false);
    figure_->getMen().play(FightCompany::kWait);
}

void FightSoldierSprite::arrive() {
    body_->stopAllActions();
    // He stands still in the first frame for up to 0.4 seconds before the waiting begins.
    if (moves_->wait) body_->setFrame(moves_->wait->getFrames().front());
    const float pause = float(randomBetween(0, 40)) / 100; // no two of them breathe alike
    body_->runAction(act::sequence(act::wait(pause), act::call({this, &FightSoldierSprite::playWaite})));
}

void FightSoldierSprite::playMarch() {
    loop(moves_->march);
    figure_->getMen().play(FightCompany::kMarch);
}

float FightSoldierSprite::playChargeUp() {
    chargeUp_->setVisible(true);
    chargeUp_->runAction(act::animate(moves_->chargeUp));
    return moves_->chargeUp->getDuration();
}

void FightSoldierSprite::playJump() {
    chargeUp_->setVisible(false);
    loop(moves_->jump);
    figure_->getMen().play(FightCompany::kMarch);
    // He stays stretched like this; the pose in playStrike brings the scale back to 1.
    pose(act::scaleTo(0.04f, 1.04f, 0.97f));
}

void FightSoldierSprite::playCharge(Point by, float seconds, bool isHomewards) {
    playJump();
    figure_->turn(isHomewards);
    // The way is given in the troop's coordinates, but the men move inside the figure, which is
    // scaled and, on the right, mirrored. There a way of -70 becomes 70 / 0.7 = 100.
    figure_->getMen().follow(Point{isLeft_ ? by.x : -by.x, by.y} * (1 / kSize), seconds);
}

float FightSoldierSprite::getLeap() const {
    return moves_->leap * kSize;
}

float FightSoldierSprite::getThrough() const {
    return moves_->through * kSize;
}

float FightSoldierSprite::playStrike() {
    chargeUp_->setVisible(false);
    figure_->getMen().play(FightCompany::kStrike);
    pose(act::sequence(act::scaleTo(0.05f, 0.97f, 1.05f), act::scaleTo(0.08f, 1)));
    // The men strike and the pose runs even without a blow of his own; 0 then means that it lands
    // at once.
    if (!moves_->blow) return 0;
    body_->stopAllActions();
    body_->runAction(act::sequence(act::animate(moves_->blow), act::wait(kHold),
                                   act::animate(moves_->followThrough),
                                   act::call({this, &FightSoldierSprite::playWaite})));
    // Only the time until the blow lands. The hold and the follow-through come after it, so he
    // isn't waiting again yet when this time is over.
    return moves_->blow->getDuration();
}

float FightSoldierSprite::playBeHit() {
    recoil(13, 0);
    figure_->getMen().play(FightCompany::kStruck);
    return play(moves_->beHit);
}

void FightSoldierSprite::recoil(float far, float high) {
    const float back = isLeft_ ? -1 : 1;
    stopAction(kRecoil);
    // Back to his place first: a blow during an earlier recoil then starts from home_ and he
    // doesn't drift.
    setPosition(home_);
    // Higher throws take longer: 18 points high takes 0.04 + 0.09 = 0.13 seconds, then he is held
    // and slides home.
    runAction(act::sequence(act::jumpTo(0.04f + high / 200, home_ + Point{far * back, 0}, high, 1),
                            act::wait(kHold), act::easeOut(act::moveTo(0.16f, home_), 2)))
        ->setTag(kRecoil);
}

// All while nobody is missing, and none beside a captain who is nearly alone.
size_t FightSoldierSprite::countMen(float part) const {
    // With nine places, 1 gives 0.999 * 10 = 9 men, 0.5 gives 5 and 0.05 gives none. Without the
    // limit of 0.999 a full troop would count ten, one more than there are places.
    return size_t(std::clamp(part, 0.0f, 0.999f) * float(moves_->places.size() + 1));
}

void FightSoldierSprite::setMen(float part) {
    constexpr float kAlone = 0.5f; // his own shadow, beside that of a full troop
    men_ = countMen(part);
    figure_->getMen().setCount(men_);
    shadow_->setScale(size_ * std::lerp(kAlone, 1.0f, std::clamp(part, 0.0f, 1.0f)));
}

// Sets the new number first and then throws one man for each that is missing. Going from 9 to 6 of
// nine places, i runs 9, 8, 7 and takes places 0, 1, 2, after 0, 0.07 and 0.14 seconds.
void FightSoldierSprite::playLoss(float part, float force) {
    constexpr float kSeen = 0.05f; // of a full troop; so many that one sees somebody fall
    const size_t all = moves_->places.size(), before = men_;
    setMen(part);
    for (size_t i = before; i > men_; --i)
        throwMan(moves_->places[all - i], force, 0.07f * float(before - i)); // one after another
    // The blow was strong enough but cost no whole man: one is shown falling from beside the
    // captain, and the count stays as it is.
    if (men_ >= before && force >= kSeen) throwMan({30, -6}, force, 0);
    // A force of 0.15 throws the captain back 19 points; from 0.6 on it is 37, while the height
    // goes on growing up to 30.
    if (force >= 0.15f) recoil(13 + 40 * std::min(force, 0.6f), 30 * force);
}

void FightSoldierSprite::throwMan(Point from, float force, float after) {
    if (moves_->casualty.empty()) return;
    // The captain must be in a troop that is itself on the battlefield: the fallen belong to the
    // field, the troop's parent.
    Node* const field = getParent()->getParent();
    Casualty* const man = make<Casualty>(moves_.get(), isLeft_, cloth_, std::min(force * 1.6f, 1.0f), after,
                                         field->getChildByTag(FightTroopSprites::kTraces));
    // Reckoned from home_ and not from where he is now, so a recoil doesn't shift it. On the right
    // a place at x = 30 lies 21 points to the left of him.
    man->setPosition(getParent()->getPosition() + home_ + Point{isLeft_ ? from.x : -from.x, from.y} * kSize);
    // Before his troop, whose sheet he shares: so he costs no draw call.
    field->addChild(man, getParent()->getZOrder() - 1);
}

// With raised arms, where he stands.
void FightSoldierSprite::playCheer() {
    body_->stopAllActions();
    figure_->turn(false);
    figure_->getMen().play(FightCompany::kCheer);
    if (moves_->strike && moves_->strike->getFrames().size() > 1)
        body_->setFrame(moves_->strike->getFrames()[1]);
    const float pause = float(randomBetween(2, 12)) / 100;
    // A second cheer replaces the first one, or the leaps would add up.
    stopAction(kCheer);
    runAction(act::forever(act::sequence(act::wait(pause), act::jumpBy(0.26f, {0, 0}, 30, 1))))
        ->setTag(kCheer);
}

void FightSoldierSprite::setLight(Colour light) {
    // Kept for the figures that makeFigure makes later, so they stand in the same light.
    light_ = light;
    figure_->setLight(light);
}

FightFigure* FightSoldierSprite::makeFigure(size_t men) const {
    FightFigure* const figure = FightFigure::create(moves_, head_, isLeft_, cloth_, size_, tall_);
    figure->getMen().setCount(men);
    figure->setLight(light_);
    return figure;
}

// Without men, as makeFigure's default is 0. The frame of the hit is set at once, so something
// fitting is seen even where there is no animation of a fall.
FightFigure* FightSoldierSprite::makeFallen() const {
    FightFigure* const fallen = makeFigure();
    if (moves_->beHit) fallen->getBody()->setFrame(moves_->beHit->getFrames().front());
    if (moves_->fall) fallen->getBody()->runAction(act::animate(moves_->fall));
    return fallen;
}
