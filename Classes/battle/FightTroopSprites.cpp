#include "Classes/battle/FightTroopSprites.h"

#include "Classes/battle/FightGame.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/system/clock.h"

using namespace engine;

namespace {

constexpr float kFast = 4000;    // points a second
constexpr float kRunUp = 0.11f;  // more for a blow: many of them decide a battle
constexpr float kWayHome = 0.2f; // more: nobody waits for it
constexpr float kTaken = 0.2f;   // after his blow he may be struck in turn, where he stands
constexpr float kGlance = 0.04f; // before he casts or shoots
constexpr float kHeavy = 80;     // points that horses and elephants go on through their foes
constexpr float kLeapIn = 0.34f; // of a commander, when all others stand
constexpr float kCharge = FightTroopSprites::kLanding - kLeapIn;
enum Tag { kNext = 1, kWay }; // what he does next, and where he goes

// Who defends has pennants: also who can't tell the colours sees whose troop it is.
const char* flagOf(bool isLeft) {
    return isLeft ? "flagBlue.png" : "flagRed.png";
}

// Who stands further away is a little smaller.
float sizeAt(float y) {
    constexpr float kMiddle = 260, kFar = 1800;
    return 1 + (kMiddle - y) / kFar;
}

} // namespace

bool FightTroopSprites::init(const FightTroop& troop, Point cell, bool isLeft, Cloth cloth, Garb garb,
                             FightEntrance entrance, FightTitle title) {
    constexpr float kCommander = 1.34f; // unless he is a giant anyway: he would hide the names behind him
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
    const bool isCommander = title >= FightTitle::Commander;
    const float larger = isCommander ? std::max(1.0f, kCommander / (1 + float(hero.getTaller()) / 100)) : 1;
    const float size = larger * sizeAt(cell.y);
    isCommander_ = isCommander;
    cell_ = jumpPlace_ = cell;
    isLeft_ = isLeft;
    cloth_ = cloth;
    maxSoldiers_ = std::max({troop.maxSoldiers, troop.soldiers, 1});
    soldier_ = FightSoldierSprite::create(hero, isLeft, cloth, size, garb);
    tall_ = soldier_->getMoves().high * size * soldier_->getTall();
    frames().loadSheet("traces.plist");
    addSigns(hero.getName(), title);

    const Point home = cell + kFeet;
    soldier_->setHome(home);
    soldier_->setPosition(home + Point{isLeft ? -480.0f : 480.0f, 0});
    addChild(soldier_);
    soldier_->playMarch();
    if (isCommander) {
        charge();
    } else {
        enter(entrance);
    }
    updateSoldierNum(troop.soldiers);
    return true;
}

void FightTroopSprites::visit() {
    if (getZOrder() >= FightOrder::Actor) Node::visit();
}

void FightTroopSprites::visitInRank(FightPart part) {
    if (getZOrder() >= FightOrder::Actor || !isVisible()) return;
    const auto isIn = [&](const Node* child) {
        if (child == signs_) return part == FightPart::Signs;
        if (child == soldier_) return part != FightPart::Signs;
        return part == (child->getZOrder() < 0 ? FightPart::Ground : FightPart::Faces);
    };
    std::vector<Ref<Node>> others;
    for (const Ref<Node>& child : getChildren()) {
        if (!isIn(child) && child->isVisible()) others.push_back(child);
    }
    for (const Ref<Node>& child : others) child->setVisible(false);
    soldier_->show(part);
    Node::visit();
    soldier_->show(FightPart::All);
    for (const Ref<Node>& child : others) child->setVisible(true);
}

// --- how it takes the field

void FightTroopSprites::enter(FightEntrance entrance) {
    constexpr float kFollow = 0.2f; // seconds behind the riders
    switch (entrance) {
    case FightEntrance::March: return march();
    case FightEntrance::Riders: return soldier_->getMoves().isMounted ? stormAhead() : march(kFollow);
    case FightEntrance::Ambush: return stepOutOfMist();
    case FightEntrance::Stand: return awaitThem();
    }
}

// Far out into the field, and back to their place.
void FightTroopSprites::stormAhead() {
    constexpr float kAhead = 90, kRides = 0.42f, kTurns = 0.3f;
    const Point home = cell_ + kFeet, out = home + Point{isLeft_ ? kAhead : -kAhead, 0};
    soldier_->runAction(act::sequence(act::easeOut(act::moveTo(kRides, out), 1.4f),
                                      act::easeOut(act::moveTo(kTurns, home), 1.6f),
                                      act::call({this, &FightTroopSprites::soliderMoveEnd})));
    for (const float part : {0.2f, 0.35f, 0.5f, 0.65f, 0.8f, 1.0f})
        runAction(act::sequence(act::wait(kRides * part),
                                act::call({this, &FightTroopSprites::raiseDustAt,
                                           (isLeft_ ? 1 : -1) * (kAhead - 480 * (1 - part))})));
}

// One after another, where nobody has been seen.
void FightTroopSprites::stepOutOfMist() {
    constexpr float kSteps = 0.34f, kFar = 70;
    const float late = float(randomBetween(10, 36)) / 100;
    soldier_->setOpacity(0);
    soldier_->setPosition(cell_ + kFeet + Point{isLeft_ ? -kFar : kFar, 0});
    soldier_->runAction(act::sequence(
        act::wait(late), act::together(act::fadeTo(kSteps, 255), act::moveTo(kSteps, cell_ + kFeet)),
        act::call({this, &FightTroopSprites::soliderMoveEnd})));
    runAction(act::sequence(act::wait(late), act::call({this, &FightTroopSprites::partMist})));
}

void FightTroopSprites::partMist() {
    constexpr float kSeconds = 0.7f;
    for (const float side : {-34.0f, 30.0f}) {
        Sprite* const mist = ui::picture(formatString("puff_%d.png", randomBetween(0, 2)));
        mist->setColor({206, 212, 224});
        mist->setOpacity(200);
        mist->setScale(1.5f);
        mist->setPosition(cell_ + kFeet + Point{side, 40});
        mist->runAction(act::sequence(
            act::together(act::moveBy(kSeconds, {2 * side, 24}), act::fadeOut(kSeconds)), act::removeSelf()));
        getParent()->addChild(mist, FightOrder::Effects);
    }
}

// They beat upon their shields.
void FightTroopSprites::awaitThem() {
    soldier_->setPosition(cell_ + kFeet);
    soliderMoveEnd();
    runAction(act::sequence(act::wait(0.45f + float(randomBetween(0, 16)) / 100),
                            act::call({this, &FightTroopSprites::defy})));
}

void FightTroopSprites::march(float after) {
    soldier_->setOpacity(180);
    soldier_->setScale(0.8f);
    soldier_->runAction(act::sequence(
        act::wait(after),
        act::together(act::fadeTo(0.4f, 255), act::scaleTo(0.2f, 1), act::jumpTo(0.6f, cell_ + kFeet, 10, 1)),
        act::call({this, &FightTroopSprites::soliderMoveEnd})));
    const float outside = isLeft_ ? -480 : 480;
    for (const float part : {0.3f, 0.6f, 0.9f}) // of the way
        runAction(act::sequence(act::wait(after + 0.6f * part),
                                act::call({this, &FightTroopSprites::raiseDustAt, outside * (1 - part)})));
}

// In one great leap over his own men, who are there already.
void FightTroopSprites::charge() {
    soldier_->runAction(act::sequence(act::wait(kCharge), act::jumpTo(kLeapIn, cell_ + kFeet, 190, 1),
                                      act::call({this, &FightTroopSprites::land})));
}

void FightTroopSprites::land() {
    soliderMoveEnd();
    shine();
    for (const float side : {-46.0f, 0.0f, 46.0f}) raiseDust({side, 0});
}

void FightTroopSprites::shine() {
    Node* const ground = Node::create(); // seen from the side
    ground->setPosition(cell_ + kFeet + Point{0, 6});
    ground->setScale(0.56f, 0.21f);
    addChild(ground, -1);
    Sprite* const light = ui::picture("victory_rays.webp");
    light->setBlend(Blend::Add);
    light->setColor(ui::colourOf(cloth_));
    light->runAction(act::forever(act::rotateBy(9, 360)));
    light->runAction(act::forever(act::sequence(act::scaleTo(0.7f, 1.14f), act::scaleTo(0.7f, 0.94f))));
    ground->addChild(light);
}

// Over his head, and behind his back a small flag: there it hides nobody of the row behind. All of it is as
// narrow as his column, so that nobody's name lies over a neighbour's.
void FightTroopSprites::addSigns(const std::string& name, FightTitle title) {
    constexpr float kWidest = 93, kBars = 54, kName = 28;
    constexpr float kFaces = 180; // of the row behind; a commander's name stands in the corner, too
    const bool isCommander = title >= FightTitle::Commander,
               hidesFace = title == FightTitle::CommanderInFront && tall_ + kName > kFaces,
               isNamed = title != FightTitle::None && !hidesFace;
    const float side = isLeft_ ? 1 : -1;
    signs_ = Node::create();
    signs_->setVisible(false);
    signs_->setPosition(cell_ + kFeet + Point{0, tall_});
    addChild(signs_, 1);
    sign_ = familySign(name);
    flag_ = Sprite::createWithFrame(ui::dyed(flagOf(isLeft_), cloth_));
    const Size size = flag_->getContentSize();
    flag_->setPosition(side * -40, isNamed ? 3 : 6);
    flag_->setScale(isNamed ? 0.66f : 0.8f);
    signs_->addChild(flag_);
    ui::put(flag_, ui::label(sign_, {.font = "font2", .size = "size3", .outline = "color_black"}),
            {.at = {size.width / 2 + 2, size.height / 2 + 2}, .anchor = Centre});
    soldierBar_ = addBar("soldierBar.png", {0, 5});
    moraleBar_ = addBar("mormalBar.png", {0, -2});
    moraleBar_->setPercentage(0);
    if (!isNamed) return;
    ui::Style style{.font = "font2", .size = "size16px", .outline = "color_black"};
    if (isCommander) style.size = "size3", style.colour = "gold";
    ui::add(signs_.get(), fitWidth(ui::label(name, style), kWidest),
            {.at = {side * (kBars - kWidest) / 2, isCommander ? kName : 23}, .anchor = Centre});
}

float FightTroopSprites::getTop() const {
    return signs_->getPosition().y + 34;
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
    showStrength();
    setVisible(soldiers > 0);
}

// Whoever is nearly beaten has a torn flag, and men who look round.
void FightTroopSprites::showStrength() {
    constexpr float kNearlyBeaten = 0.3f;
    const bool isWeak = partOf(soldiers_) < kNearlyBeaten;
    flag_->setFrame(ui::dyed(isWeak ? "torn.png" : flagOf(isLeft_), cloth_));
    soldier_->setAfraid(isWeak);
}

bool FightTroopSprites::updateMormal(int morale) {
    moraleBar_->setPercentage(float(std::min(morale, 100)));
    return morale > std::exchange(morale_, morale);
}

void FightTroopSprites::updateStatus(int status, bool isShown) {
    if (status < 0 || size_t(status) >= statuses_.size()) return;
    Sprite*& sprite = statuses_[size_t(status)];
    if (!sprite && isShown) {
        const AnimationsStatus& sign = AnimationStatusMgr::shared()->getAnimationStatus(status);
        if (!sign.animation) return;
        sprite = Sprite::create();
        sprite->setScale(0.95f);
        sprite->setPosition(cell_ + kFeet + sign.place);
        sprite->runAction(act::forever(act::animate(sign.animation)));
        addChild(sprite, status == IFightView::kMorale ? -1 : 0); // its glow hides nobody's face
    }
    if (sprite) sprite->setVisible(isShown);
}

// Over all troops: those in front would hide it. Small enough for a whole row to read its own.
void FightTroopSprites::playActionResult(int result, const FightDone& done) {
    constexpr float kSize = 0.78f;
    constexpr Point kBelowLoss{0, 30}; // and above the names of the next row
    hideActionResult();
    Sprite* words = ui::picture(formatString("ar_%d.png", result));
    words->setScale(kSize);
    words->setPosition(getPlaceNow() - kBelowLoss);
    words->runAction(act::sequence(act::wait(0.35f), finish(done), act::easeIn(act::fadeOut(0.35f), 3),
                                   act::removeSelf()));
    words->setVisible(!isReadBeside(*words));
    getParent()->addChild(words, FightOrder::Words);
    result_ = words;
}

// What has happened to a whole row is one word where there is no room for two.
bool FightTroopSprites::isReadBeside(const Sprite& words) const {
    return std::ranges::any_of(getParent()->getChildren(), [&](const Ref<Node>& child) {
        const auto* const other = dynamic_cast<const FightTroopSprites*>(child.get());
        const Sprite* const read = other ? other->result_.get() : nullptr;
        const bool isStillRead = read && read->isShown() && read->getOpacity() == 255;
        return isStillRead && read->getTexture() == words.getTexture() &&
               read->getTextureRect() == words.getTextureRect() &&
               read->getBoundingBox().meets(words.getBoundingBox());
    });
}

void FightTroopSprites::hideActionResult() {
    if (result_) result_->removeFromParent();
}

// --- what it does

// Normally he leaps, strikes and leaps back. For a skill he gathers his strength first, and stays until he is
// called back; for a stratagem he doesn't leave his place.
void FightTroopSprites::playAction(Point by, int action, const FightDone& done, Point aim, float pause) {
    if (getZOrder() != FightOrder::Actor) row_ = getZOrder();
    by_ = by;
    aim_ = action == IFightView::kNormal && by == Point{} ? aim : Point{};
    action_ = action;
    done_ = done;
    if (action == IFightView::kSkill) setZOrder(FightOrder::Actor); // and in the light
    if (action != IFightView::kNormal)
        return after(pause + soldier_->playChargeUp() + kGlance,
                     action == IFightView::kSkill ? kLeap : kStrike);
    if (by == Point{}) return after(kGlance, kStrike);
    next_ = kLeap;
    takeStep();
}

void FightTroopSprites::after(float seconds, Step step) {
    next_ = step;
    stopAction(kNext);
    runAction(act::sequence(act::wait(seconds), act::call({this, &FightTroopSprites::takeStep})))
        ->setTag(kNext);
}

void FightTroopSprites::takeStep() {
    switch (next_) {
    case kLeap:
        if (by_ != Point{}) {
            setZOrder(FightOrder::Actor); // of everybody among whom he strikes
            raiseDust({});
        }
        return leapTo(by_, by_.length() / kFast + (action_ == IFightView::kNormal ? kRunUp : 0), kStrike);
    case kStrike: {
        if (by_ != Point{}) {
            raiseDust(by_);
            playClash();
        }
        const float seconds = soldier_->playStrike();
        if (action_ == IFightView::kNormal) breakThrough(seconds + kTaken);
        return after(seconds, aim_ == Point{} ? kStruck : kShot);
    }
    case kShot: return after(shoot(), kStruck);
    case kStruck:
        if (action_ == IFightView::kNormal) after(kTaken, kLeapBack);
        return std::exchange(done_, {})();
    case kLeapBack: return playSkillActionJumpBack();
    case kSettle:
        signs_->setVisible(true);
        setZOrder(row_);
        return soldier_->playWaite();
    }
}

void FightTroopSprites::leapTo(Point place, float seconds, Step then) {
    const bool isHomewards = then == kSettle;
    signs_->setVisible(false); // they would lie on those of the foe, and his name under the plate
    soldier_->playCharge(place - getPosition(), seconds, isHomewards);
    if (result_) result_->runAction(act::moveBy(seconds, place - getPosition()));
    move(act::easeIn(act::jumpTo(seconds, place, isHomewards ? 0 : soldier_->getLeap(), 1),
                     FightCompany::kSetOff));
    after(seconds, then);
}

void FightTroopSprites::move(Action* way) {
    stopAction(kWay);
    runAction(way)->setTag(kWay);
}

// Horses and elephants are heard, and so are shields.
void FightTroopSprites::playClash() {
    const bool isHeavy = soldier_->getThrough() >= kHeavy;
    if (isHeavy || soldier_->getMoves().leaves == "shield")
        AudioManager::shared()->playEffect(isHeavy ? sound::kHit2 : sound::kHit);
}

// Who stands before him in his row: among them he would hide their faces and names.
bool FightTroopSprites::isBehindFriends() const {
    return std::ranges::any_of(getParent()->getChildren(), [&](const Ref<Node>& child) {
        const auto* const other = dynamic_cast<const FightTroopSprites*>(child.get());
        return other && other->isVisible() && other->isLeft_ == isLeft_ && other->cell_.y == cell_.y &&
               (isLeft_ ? other->cell_.x > cell_.x : other->cell_.x < cell_.x);
    });
}

// Riders go on through their foes, shields push them back; mounted archers ride up while they shoot, if
// there is room.
void FightTroopSprites::breakThrough(float seconds) {
    const Point ahead{(isLeft_ ? 1 : -1) * soldier_->getThrough(), 0};
    if (ahead == Point{} || (by_ == Point{} && isBehindFriends())) return;
    move(act::easeOut(act::moveTo(seconds, getPosition() + ahead), 1.6f));
    if (soldier_->getThrough() < kHeavy) return;
    for (const float part : {0.25f, 0.5f, 0.75f})
        runAction(
            act::sequence(act::wait(part * seconds), act::call({this, &FightTroopSprites::raiseDustHere})));
}

void FightTroopSprites::playSkillActionJumpBack() {
    if (getPosition() == Point{}) return after(0, kSettle);
    leapTo({0, 0}, getPosition().length() / kFast + kWayHome, kSettle);
}

void FightTroopSprites::raiseDust(Point at) {
    Sprite* const dust = Sprite::create();
    dust->setPosition(cell_ + kFeet + at + Point{0, 14});
    dust->runAction(act::sequence(act::animate(soldier_->getMoves().dust), act::removeSelf()));
    getParent()->addChild(dust, FightOrder::Dust);
}

// The first arrows fly straight, and the rest of them rain on the enemy's heads.
float FightTroopSprites::shoot() {
    constexpr float kSeconds = 0.16f;
    const Point bows = getPosition() + Point{isLeft_ ? 30.0f : -30.0f, -30};
    shootOnce(bows, aim_, kSeconds, 46, 0);
    for (const int volley : {1, 2, 3, 4, 5}) {
        const Point spread{float(randomBetween(-40, 40)), float(randomBetween(-26, 26))};
        const float late = 0.025f * float(volley);
        shootOnce(bows + spread, aim_ + spread, 0.3f, 130 + 12 * float(volley), late);
        if (volley % 2) leaveArrow(aim_ + kFeet + spread * 1.2f, late + 0.3f);
    }
    return kSeconds;
}

void FightTroopSprites::shootOnce(Point from, Point to, float seconds, float high, float after) {
    const float side = isLeft_ ? 1 : -1, steep = 0.5f * high;
    frames().loadSheet("fly_sk_19.plist");
    Sprite* const arrows = ui::picture("fly_sk19_0.png");
    arrows->setFlipX(!isLeft_);
    arrows->setScale(0.62f);
    arrows->setRotation(-steep * side);
    arrows->setPosition(cell_ + from);
    arrows->setVisible(false);
    arrows->runAction(act::sequence(
        act::wait(after), act::show(),
        act::together(act::rotateBy(seconds, 2 * steep * side), act::jumpBy(seconds, to - from, high, 1)),
        act::removeSelf()));
    getParent()->addChild(arrows, FightOrder::Words);
}

// One that has missed.
void FightTroopSprites::leaveArrow(Point at, float after) {
    constexpr float kLasts = 6;
    Sprite* const arrow = ui::picture(formatString("stuck_%d.png", randomBetween(0, 2)));
    arrow->setFlipX(!isLeft_);
    arrow->setScale(0.8f);
    leave(arrow, at, after);
    arrow->setZOrder(-1); // with all marks of that sheet: so they cost one draw call
    arrow->runAction(act::sequence(act::wait(after + kLasts), act::fadeOut(1), act::removeSelf()));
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
    if (lost >= kHeavy) raiseDust(getPosition());
    leaveArms(lost);
    if (soldiersLeft) return;
    runAction(act::sequence(act::wait(0.05f), finish(done)));
    plantBanner();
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
    raiseDust(getPosition());
    setVisible(false);
}

void FightTroopSprites::playStorm(float far, float seconds) {
    FightFigure* const company = soldier_->makeCompany();
    company->setPosition(getPosition() + soldier_->getPosition());
    getParent()->addChild(company, FightOrder::Actor);
    company->storm(far, seconds);
}

// Where his men have fallen. Not all of it: one should see who still stands.
void FightTroopSprites::leaveArms(float lost) {
    constexpr float kSeen = 0.1f;
    constexpr int kMost = 3;
    const std::string& what = soldier_->getMoves().leaves;
    if (lost < kSeen || traces_ == kMost || what.empty()) return;
    constexpr Point kPlaces[kMost] = {{34, 4}, {-30, -4}, {6, 26}};
    const Point place = kPlaces[traces_++];
    Sprite* const arms = Sprite::createWithFrame(ui::dyed(formatString("left_%s.png", what), cloth_));
    arms->setScale(0.75f);
    arms->setRotation(float(randomBetween(-14, 14)));
    leave(arms, kFeet + Point{isLeft_ ? place.x : -place.x, place.y + 16}, 0.5f);
}

// It is what remains of the troop.
void FightTroopSprites::plantBanner() {
    constexpr Point kCloth{46, 62};
    Sprite* const banner = Sprite::createWithFrame(ui::dyed("banner.png", cloth_));
    ui::put(banner, ui::label(sign_, {.font = "font2", .size = "size3", .outline = "color_black"}),
            {.at = kCloth, .anchor = Centre});
    leave(banner, kFeet + Point{0, 40}, 0.3f);
}

void FightTroopSprites::leave(Node* trace, Point at, float after) {
    Node* const ground = getParent()->getChildByTag(kTraces);
    if (!ground) return;
    trace->setCascadeOpacity(true);
    trace->setOpacity(0);
    trace->setPosition(cell_ + at + Point{0, 30});
    trace->runAction(act::sequence(
        act::wait(after), act::together(act::fadeIn(0.1f), act::easeIn(act::moveBy(0.12f, {0, -30}), 2))));
    ground->addChild(trace);
}
