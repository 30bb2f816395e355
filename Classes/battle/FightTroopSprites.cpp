#include "Classes/battle/FightTroopSprites.h"

#include "Classes/battle/FightGame.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/Layout.h"

using namespace engine;

namespace {

constexpr float kFast = 4000;         // points a second
constexpr float kAim = 0.11f;         // before he leaps: many blows decide a battle
constexpr float kGlance = 0.04f;      // before he casts or shoots
constexpr float kHold = 0.06f;        // of a blow that lands
constexpr int kNext = 1;              // the tag of what he does next
constexpr int kPose = 2, kRecoil = 3; // and of how he leans into it, or is thrown back
constexpr int kCheer = 4;
constexpr int kInFront = 19, kOverAll = 21; // z-orders of the field
constexpr int kOnGround = 9;
constexpr int kSwordsman = 1;

// From the feet to the signs over the head.
float heightOf(int animationId) {
    constexpr float kRider = 126, kElephant = 136, kFootman = 101;
    return animationId == 3 || animationId == 6 ? kRider : animationId == 10 ? kElephant : kFootman;
}

constexpr float kSize = 0.7f;    // of what the sheets show
constexpr Point kMiddle{10, 80}; // of all their frames, seen from the ground under the soldier

// One of a troop's men, who falls out of its ranks and stays behind. He stands on the node's place.
class Casualty : public Node {
public:
    bool init(AnimationsSoldier* moves, bool isLeft, float force) {
        moves_ = moves;
        setCascadeOpacity(true);
        setScale(isLeft ? kSize : -kSize, kSize);
        man_ = Sprite::create(moves->getSheet(isLeft));
        addChild(man_);
        const float back = isLeft ? -1 : 1, seconds = 0.26f + 0.16f * force;
        const auto next = [this](float after) {
            return act::sequence(act::wait(after), act::call({this, &Casualty::fall}));
        };
        fall();
        runAction(act::sequence(next(0.3f * seconds), next(0.5f * seconds), act::wait(0.9f),
                                act::fadeOut(0.3f), act::removeSelf()));
        const float far = float(randomBetween(18, 34)) + force * float(randomBetween(20, 60));
        runAction(act::jumpBy(seconds, {back * far, float(randomBetween(-8, 2))}, 16 + 44 * force, 1));
        return true;
    }

private:
    void fall() {
        const Frame* const frame = moves_->casualty[std::min(pose_++, moves_->casualty.size() - 1)];
        man_->setTextureRect(frame->getRect());
        man_->setPosition(kMiddle + frame->getOffset());
    }

    Ref<AnimationsSoldier> moves_;
    Ref<Sprite> man_;
    size_t pose_ = 0;
};

} // namespace

// --- the figure

bool FightFigure::init(AnimationsSoldier* moves, int head, bool isLeft) {
    moves_ = moves;
    isLeft_ = isLeft;
    setCascadeOpacity(true);
    setScale(isLeft ? kSize : -kSize, kSize);
    body_ = moves->strike ? Sprite::createWithFrame(moves->strike->getFrames().front()) : Sprite::create();
    body_->setPosition(kMiddle);
    addChild(body_);
    Texture* const red = isLeft ? nullptr : moves->getRed();
    if (red) {
        red_ = Sprite::create(red);
        addChild(red_);
        body_->setVisible(false);
    }
    constexpr Colour kCloths[] = {{255, 255, 255}, {255, 238, 220}, {222, 230, 240}, {232, 242, 220}};
    const Colour cloth =
        kCloths[size_t(std::abs(head)) % std::size(kCloths)]; // two of a kind differ a little
    (red ? red_ : body_)->setColor(cloth);
    head_ = Sprite::create(formatString("fh_%d.webp", head), "fh_0.webp");
    constexpr Point kNeck{52, 50}; // in all pictures of heads, from the lower left corner
    const Size size = head_->getContentSize();
    head_->setAnchor(kNeck.x / size.width, kNeck.y / size.height);
    addChild(head_);
    for (const Point place : moves->places) {
        Sprite* const man = Sprite::create(moves->getSheet(isLeft));
        man->setColor(cloth);
        addChild(man, -1 - int(place.y)); // all behind him: his head costs a draw call
        men_.emplace_back(man);
    }
    return true;
}

void FightFigure::setMen(size_t count) {
    for (size_t i = 0; i < men_.size(); ++i) men_[i]->setVisible(i + count >= men_.size());
}

void FightFigure::visit() {
    const SoldierFrame* const now = moves_->find(body_->getTextureRect());
    head_->setVisible(now);
    if (red_) red_->setVisible(now);
    if (now) {
        head_->setPosition(body_->getPosition() + now->neck);
        head_->setRotation(now->turn);
    }
    if (now && red_) {
        red_->setPosition(body_->getPosition() + now->body);
        red_->setTextureRect(body_->getTextureRect());
    }
    for (size_t i = 0; i < men_.size(); ++i) {
        const Frame* const frame = now ? now->men[(i + 2) % now->men.size()] : nullptr;
        if (!frame || !men_[i]->isVisible()) continue;
        men_[i]->setTextureRect(frame->getRect());
        men_[i]->setPosition(body_->getPosition() + frame->getOffset() + moves_->places[i]);
    }
    Node::visit();
}

void FightFigure::flee() {
    constexpr float kBeyond = 160, kSpeed = 520; // points, and points a second
    body_->stopAllActions();
    if (moves_->places.empty() || !moves_->march) // his machine stays behind
        return runAction(act::sequence(act::fadeOut(0.4f), act::removeSelf())), void();
    body_->runAction(act::forever(act::animate(moves_->march)));
    setMen(1);
    setScale(-getScaleX(), getScaleY());
    const float far = kBeyond + (isLeft_ ? getPosition().x : kWindowWidth - getPosition().x);
    runAction(act::sequence(act::moveBy(far / kSpeed, {isLeft_ ? -far : far, 0}), act::removeSelf()));
}

// --- the soldier

bool FightSoldierSprite::init(int animationId, int head, bool isLeft) {
    AnimationsSoldierMgr* soldiers = AnimationsSoldierMgr::shared();
    moves_ = soldiers->getAnimationsSoldier(animationId);
    if (!moves_->strike) moves_ = soldiers->getAnimationsSoldier(kSwordsman); // of an unknown kind
    isLeft_ = isLeft;
    head_ = head;
    setCascadeOpacity(true);
    chargeUp_ = Sprite::create(); // a ring on the ground in which he stands
    chargeUp_->setPosition(0, 8);
    chargeUp_->setVisible(false);
    addChild(chargeUp_);
    figure_ = FightFigure::create(moves_, head, isLeft);
    body_ = figure_->getBody();
    addChild(figure_);
    setMen(1);
    return true;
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
    stopAction(kPose);
    runAction(action)->setTag(kPose);
}

void FightSoldierSprite::playWaite() {
    loop(moves_->wait);
}

void FightSoldierSprite::arrive() {
    body_->stopAllActions();
    if (moves_->wait) body_->setFrame(moves_->wait->getFrames().front());
    const float pause = float(randomBetween(0, 40)) / 100; // no two of them breathe alike
    body_->runAction(act::sequence(act::wait(pause), act::call({this, &FightSoldierSprite::playWaite})));
}

void FightSoldierSprite::playMarch() {
    loop(moves_->march);
}

float FightSoldierSprite::playChargeUp() {
    chargeUp_->setVisible(true);
    chargeUp_->runAction(act::animate(moves_->chargeUp));
    return moves_->chargeUp->getDuration();
}

void FightSoldierSprite::playAim(float seconds) {
    pose(act::easeOut(act::scaleTo(seconds, 1.07f, 0.88f), 2));
}

void FightSoldierSprite::playJump() {
    chargeUp_->setVisible(false);
    loop(moves_->jump);
    pose(act::scaleTo(0.04f, 1.04f, 0.97f));
}

float FightSoldierSprite::playStrike() {
    chargeUp_->setVisible(false);
    pose(act::sequence(act::scaleTo(0.05f, 0.97f, 1.05f), act::scaleTo(0.08f, 1)));
    if (!moves_->blow) return 0;
    body_->stopAllActions();
    body_->runAction(act::sequence(act::animate(moves_->blow), act::wait(kHold),
                                   act::animate(moves_->followThrough),
                                   act::call({this, &FightSoldierSprite::playWaite})));
    return moves_->blow->getDuration();
}

float FightSoldierSprite::playBeHit() {
    recoil(13, 0);
    return play(moves_->beHit);
}

void FightSoldierSprite::recoil(float far, float high) {
    const float back = isLeft_ ? -1 : 1;
    stopAction(kRecoil);
    setPosition(home_);
    runAction(act::sequence(act::jumpTo(0.04f + high / 200, home_ + Point{far * back, 0}, high, 1),
                            act::wait(kHold), act::easeOut(act::moveTo(0.16f, home_), 2)))
        ->setTag(kRecoil);
}

// All while nobody is missing, and none beside a captain who is nearly alone.
size_t FightSoldierSprite::countMen(float part) const {
    return size_t(std::clamp(part, 0.0f, 0.999f) * float(moves_->places.size() + 1));
}

void FightSoldierSprite::setMen(float part) {
    men_ = countMen(part);
    figure_->setMen(men_);
}

void FightSoldierSprite::playLoss(float part, float force) {
    constexpr float kSeen = 0.05f; // of a full troop; so many that one sees somebody fall
    const size_t all = moves_->places.size(), before = men_;
    setMen(part);
    for (size_t i = men_; i < before; ++i) throwMan(moves_->places[all - 1 - i], force);
    if (men_ >= before && force >= kSeen) throwMan({-50, 10}, force);
    if (force >= 0.15f) recoil(13 + 40 * std::min(force, 0.6f), 30 * force);
}

void FightSoldierSprite::throwMan(Point from, float force) {
    if (moves_->casualty.empty()) return;
    Casualty* const man = make<Casualty>(moves_.get(), isLeft_, std::min(force * 1.6f, 1.0f));
    man->setPosition(getParent()->getPosition() + home_ + Point{isLeft_ ? from.x : -from.x, from.y} * kSize);
    getParent()->getParent()->addChild(man, getParent()->getZOrder());
}

// With raised arms, where he stands.
void FightSoldierSprite::playCheer() {
    body_->stopAllActions();
    if (moves_->strike && moves_->strike->getFrames().size() > 1)
        body_->setFrame(moves_->strike->getFrames()[1]);
    const float pause = float(randomBetween(2, 12)) / 100;
    stopAction(kCheer);
    runAction(act::forever(act::sequence(act::wait(pause), act::jumpBy(0.26f, {0, 0}, 30, 1))))
        ->setTag(kCheer);
}

FightFigure* FightSoldierSprite::makeFigure() const {
    FightFigure* const figure = FightFigure::create(moves_, head_, isLeft_);
    figure->setMen(0);
    return figure;
}

FightFigure* FightSoldierSprite::makeFallen() const {
    FightFigure* const fallen = makeFigure();
    if (moves_->beHit) fallen->getBody()->setFrame(moves_->beHit->getFrames().front());
    if (moves_->fall) fallen->getBody()->runAction(act::animate(moves_->fall));
    return fallen;
}

// --- the troop

bool FightTroopSprites::init(const FightTroop& troop, Point cell, bool isLeft) {
    cell_ = jumpPlace_ = cell;
    isLeft_ = isLeft;
    maxSoldiers_ = std::max({troop.maxSoldiers, troop.soldiers, 1});
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
    tall_ = heightOf(hero.getsoldierAnimId());
    addSigns(hero.getName());

    soldier_ = FightSoldierSprite::create(hero.getsoldierAnimId(), hero.getHeadId(), isLeft);
    const Point home = cell + kFeet;
    soldier_->setHome(home);
    soldier_->setPosition(home + Point{isLeft ? -480.0f : 480.0f, 0});
    soldier_->setOpacity(180);
    soldier_->setScale(0.8f);
    addChild(soldier_);
    soldier_->playMarch();
    soldier_->runAction(act::sequence(
        act::together(act::fadeTo(0.4f, 255), act::scaleTo(0.2f, 1), act::jumpTo(0.6f, home, 10, 1)),
        act::call({this, &FightTroopSprites::soliderMoveEnd})));
    updateSoldierNum(troop.soldiers);
    return true;
}

// Over his head, and behind his back a small flag: there it hides nobody of the row behind.
void FightTroopSprites::addSigns(const std::string& name) {
    signs_ = Node::create();
    signs_->setVisible(false);
    signs_->setPosition(cell_ + kFeet + Point{0, tall_});
    addChild(signs_, 1);
    Sprite* flag = ui::picture(isLeft_ ? "flagBlue.png" : "flagRed.png");
    const Size size = flag->getContentSize();
    flag->setPosition(isLeft_ ? -42.0f : 38.0f, 6);
    flag->setScale(0.8f);
    signs_->addChild(flag);
    ui::put(flag, ui::label(familySign(name), {.font = "font2", .size = "size3"}),
            {.at = {size.width / 2 + 2, size.height / 2 + 2}, .anchor = Centre});
    soldierBar_ = addBar("soldierBar.png", {0, 5});
    moraleBar_ = addBar("mormalBar.png", {0, -2});
    moraleBar_->setPercentage(0);
}

Rect FightTroopSprites::getPlace() const {
    constexpr float kWide = 90, kShadow = 8;
    return {cell_ + kFeet - Point{kWide / 2, kShadow}, {kWide, tall_ + kShadow}};
}

ProgressBar* FightTroopSprites::addBar(const char* picture, Point place) {
    Sprite* ground = ui::picture("barBg.png");
    ground->setPosition(place);
    signs_->addChild(ground);
    ProgressBar* bar = ProgressBar::create(ui::picture(picture));
    bar->setAnchor(0.5f, 0.5f);
    bar->setPosition(place);
    signs_->addChild(bar);
    return bar;
}

void FightTroopSprites::soliderMoveEnd() {
    signs_->setVisible(true);
    soldier_->arrive();
}

void FightTroopSprites::updateSoldierNum(int soldiers) {
    soldiers_ = soldiers;
    soldierBar_->setPercentage(100 * partOf(soldiers));
    soldier_->setMen(partOf(soldiers));
    setVisible(soldiers > 0);
}

void FightTroopSprites::updateMormal(int morale) {
    moraleBar_->setPercentage(float(std::min(morale, 100)));
}

void FightTroopSprites::updateStatus(int status, bool isShown) {
    if (status < 0 || size_t(status) >= statuses_.size()) return;
    Sprite*& sprite = statuses_[size_t(status)];
    if (!sprite && isShown) {
        const AnimationsStatus sign = AnimationStatusMgr::shared()->getAnimationStatus(status);
        if (!sign.animation) return;
        sprite = Sprite::create();
        sprite->setScale(0.95f);
        sprite->setPosition(cell_ + kFeet + sign.place);
        sprite->runAction(act::forever(act::animate(sign.animation)));
        addChild(sprite);
    }
    if (sprite) sprite->setVisible(isShown);
}

// Over all troops: those in front would hide it. Small enough for a whole row to read its own.
void FightTroopSprites::playActionResult(int result, const FightDone& done) {
    constexpr float kSize = 0.78f;
    hideActionResult();
    Sprite* words = ui::picture(formatString("ar_%d.png", result));
    words->setScale(kSize);
    words->setPosition(getPlaceNow() - Point{0, 40}); // below what he has just lost
    words->runAction(act::sequence(act::wait(0.35f), finish(done), act::easeIn(act::fadeOut(0.35f), 3),
                                   act::removeSelf()));
    getParent()->addChild(words, kOverAll);
    result_ = words;
}

void FightTroopSprites::hideActionResult() {
    if (result_) result_->removeFromParent();
}

// --- what it does

// Normally he leaps, strikes and leaps back. For a skill he gathers his strength first, and stays until he is
// called back; for a stratagem he doesn't leave his place.
void FightTroopSprites::playAction(Point by, int action, const FightDone& done, Point aim, float pause) {
    if (getZOrder() != kInFront) row_ = getZOrder();
    by_ = by;
    aim_ = action == IFightView::kNormal && by == Point{} ? aim : Point{};
    action_ = action;
    done_ = done;
    if (action == IFightView::kSkill) setZOrder(kInFront); // and in the light
    if (action != IFightView::kNormal)
        return after(pause + soldier_->playChargeUp() + kGlance,
                     action == IFightView::kSkill ? kLeap : kStrike);
    if (by == Point{}) return after(kGlance, kStrike);
    soldier_->playAim(kAim);
    after(kAim, kLeap);
}

void FightTroopSprites::after(float seconds, Step step) {
    next_ = step;
    stopAction(kNext);
    runAction(act::sequence(act::wait(seconds), act::call({this, &FightTroopSprites::takeStep})))
        ->setTag(kNext);
}

void FightTroopSprites::takeStep() {
    constexpr float kTaken = 0.2f; // he may be struck in turn, where he stands
    switch (next_) {
    case kLeap:
        away_ = by_;
        if (by_ != Point{}) {
            setZOrder(kInFront); // of everybody among whom he strikes
            raiseDust({});
        }
        return leapTo(by_, kStrike);
    case kStrike:
        if (away_ != Point{}) raiseDust(away_);
        return after(soldier_->playStrike(), aim_ == Point{} ? kStruck : kShot);
    case kShot: return after(shoot(), kStruck);
    case kStruck:
        if (action_ == IFightView::kNormal) after(kTaken, kLeapBack);
        return std::exchange(done_, {})();
    case kLeapBack: return playSkillActionJumpBack();
    case kSettle: setZOrder(row_); return soldier_->playWaite();
    }
}

void FightTroopSprites::leapTo(Point place, Step then) {
    const float seconds = by_.length() / kFast;
    soldier_->playJump();
    if (result_) result_->runAction(act::moveBy(seconds, place - getPosition()));
    runAction(act::jumpTo(seconds, place, 10, 1));
    after(seconds, then);
}

void FightTroopSprites::playSkillActionJumpBack() {
    away_ = {};
    if (getPosition() == Point{}) return after(0, kSettle);
    leapTo({0, 0}, kSettle);
}

void FightTroopSprites::raiseDust(Point at) {
    Sprite* const dust = Sprite::create();
    dust->setPosition(cell_ + kFeet + at + Point{0, 14});
    dust->runAction(act::sequence(act::animate(soldier_->getDust()), act::removeSelf()));
    getParent()->addChild(dust, kOnGround);
}

// All his men at once, in an arc, and down on the enemy's heads.
float FightTroopSprites::shoot() {
    constexpr float kSeconds = 0.16f, kHigh = 46, kSteep = 24;
    frames().loadSheet("fly_sk_19.plist");
    Sprite* const arrows = ui::picture("fly_sk19_0.png");
    const float side = isLeft_ ? 1 : -1;
    arrows->setFlipX(!isLeft_);
    arrows->setScale(0.62f);
    arrows->setRotation(-kSteep * side);
    arrows->setPosition(cell_ + Point{30 * side, -30});
    arrows->runAction(act::rotateBy(kSeconds, 2 * kSteep * side));
    arrows->runAction(
        act::sequence(act::jumpBy(kSeconds, aim_ - Point{30 * side, 0}, kHigh, 1), act::removeSelf()));
    getParent()->addChild(arrows, kOverAll);
    return kSeconds;
}

void FightTroopSprites::playBeHit(const FightDone& done) {
    runAction(act::sequence(act::wait(soldier_->playBeHit()), finish(done)));
}

void FightTroopSprites::playCheer() {
    stopAction(kNext);
    signs_->runAction(act::moveBy(0.1f, {0, 30})); // not before his face when he leaps
    soldier_->playCheer();
}

void FightTroopSprites::playDie(int soldiersLeft, const FightDone& done) {
    constexpr float kHeavy = 0.2f; // a part of a full troop
    if (!isVisible()) return;
    const float lost = partOf(soldiers_ - soldiersLeft);
    soldier_->playLoss(partOf(soldiersLeft), lost);
    if (lost >= kHeavy) raiseDust(away_);
    if (soldiersLeft) return;
    runAction(act::sequence(act::wait(0.05f), finish(done)));
    dropFlag();
    setVisible(false);

    // Who is seen to fall with his men is only his picture: the battle doesn't wait for it.
    FightFigure* const fallen = soldier_->makeFallen();
    fallen->setPosition(getPosition() + soldier_->getPosition());
    getParent()->addChild(fallen, getZOrder());
    const float back = isLeft_ ? -1 : 1;
    fallen->runAction(act::sequence(act::jumpBy(0.35f, {34 * back, -4}, 14, 1), act::wait(0.45f),
                                    act::call({fallen, &FightFigure::flee})));
}

void FightTroopSprites::playFlight() {
    FightFigure* const figure = soldier_->makeFigure();
    figure->setPosition(getPosition() + soldier_->getPosition());
    getParent()->addChild(figure, getZOrder());
    figure->flee();
    raiseDust(away_);
    setVisible(false);
}

// It is the last that one sees of him.
void FightTroopSprites::dropFlag() {
    const float back = isLeft_ ? -1 : 1;
    Sprite* const flag = ui::picture(isLeft_ ? "flagBlue.png" : "flagRed.png");
    flag->setPosition(getPosition() + signs_->getPosition() + Point{40 * back, 6});
    flag->runAction(act::rotateBy(0.5f, 100 * back));
    flag->runAction(act::sequence(act::jumpBy(0.5f, {30 * back, 8 - tall_}, 44, 1), act::wait(1.2f),
                                  act::fadeOut(0.3f), act::removeSelf()));
    getParent()->addChild(flag, kOverAll);
}
