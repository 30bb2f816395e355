/*
 * Draws one army of a team battle as a node of half-size troops under a banner, and plays its
 * blows, losses, retreat and defeat. The army's init makes the troop sprites, the banner and the
 * player's light, and then lays them out. Each troop sprite keeps its own copy of the fight data,
 * so losses enter through its updateSoldierNum; the army's ranks and bar follow when
 * updateTroopPosition and updateSoldierBar are called. The banner may hang on another node, so its
 * place is kept in bannerPlace_ and placeBanner works out from it where to draw.
 */
#include "Classes/battle/MiniArmySprite.h"

#include "Classes/battle/FightTriumph.h"
#include "Classes/battle/FightTroops.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "engine/actions/action.h"

#include <optional>

using namespace engine;
using namespace ui;

namespace {

constexpr float kSize = 0.5f;         // of the large battlefield's soldiers
constexpr int kLight = 1, kArrow = 2; // tags of what shows where the player is

// Of all who still stand, or where they stood.
Point middleOf(const std::vector<MiniTroopSprite*>& troops) {
    // Troops are placed in the space of ranks_, which is scaled by kSize; multiplying by it gives
    // a point in the army's own space. With nobody standing there is nothing to divide by, and the
    // middle place of the front column is returned.
    Point sum;
    int standing = 0;
    for (const MiniTroopSprite* troop : troops) {
        if (troop->getCurSoldierNum() <= 0) continue;
        sum = sum + troop->getPosition() * kSize;
        ++standing;
    }
    return standing ? sum * (1 / float(standing)) : Point{40, -26};
}

} // namespace

// --- a troop

bool MiniTroopSprite::init(const FightTroop& troop, bool isLeft, Cloth cloth, bool isCommander) {
    const float size = isCommander ? 1.5f : 1;
    troop_ = troop;
    // At least 1, so that partOf never divides by zero, and at least the present number, so that
    // no part exceeds 1: 500 soldiers with a maximum of 0 give a maximum of 500.
    troop_.maxSoldiers = std::max({1, troop.maxSoldiers, troop.soldiers});
    isLeft_ = isLeft;
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
    soldier_ = FightSoldierSprite::create(hero, isLeft, cloth, size);
    soldier_->setMen(partOf(troop.soldiers));
    soldier_->arrive();
    addChild(soldier_);
    setCascadeOpacity(true);
    setVisible(troop.soldiers > 0);
    return true;
}

float MiniTroopSprite::partOf(int soldiers) const {
    return float(soldiers) / float(troop_.maxSoldiers);
}

void MiniTroopSprite::updateSoldierNum(int soldiers) {
    const int before = std::exchange(troop_.soldiers, std::max(0, soldiers));
    // With a maximum of 1000, going from 800 to 500 makes a loss of 0.3 with 0.5 left. A number
    // that stays or rises makes no loss and is set without a flash.
    const float lost = partOf(before - troop_.soldiers);
    if (lost > 0) {
        soldier_->flash();
        soldier_->playLoss(partOf(troop_.soldiers), lost);
    } else {
        soldier_->setMen(partOf(troop_.soldiers));
    }
    // Runs on the step from some to none, so a second report of zero drops no second figure.
    if (before > 0 && troop_.soldiers == 0) fall();
    setVisible(troop_.soldiers > 0);
}

void MiniTroopSprite::fall() {
    const float back = isLeft_ ? -1 : 1;
    // The figure hangs on the parent, since this sprite is hidden right afterwards. It takes over
    // place and depth and removes itself after 0.35 + 0.9 + 0.3 seconds. The troop must already
    // stand in its ranks.
    FightFigure* const fallen = soldier_->makeFallen();
    fallen->setPosition(getPosition());
    fallen->runAction(act::sequence(act::jumpBy(0.35f, {44 * back, -4}, 20, 1), act::wait(0.9f),
                                    act::fadeOut(0.3f), act::removeSelf()));
    getParent()->addChild(fallen, getZOrder());
}

// A step at the enemy, the blow, and back into the ranks.
void MiniTroopSprite::playAction() {
    const Point step = Point{24, 16} * (isLeft_ ? 1.0f : -1.0f);
    // Both moves cancel out and take 0.44 seconds with the wait, less than kStrike, so a blow
    // begun after that time starts from the proper place.
    runAction(act::sequence(act::moveBy(0.08f, step), act::wait(0.22f), act::moveBy(0.14f, step * -1.0f)));
    soldier_->playStrike();
}

void MiniTroopSprite::playBack() {
    // Mirrors the whole node. The commander's greater size survives, as it was given to soldier_
    // and not to this node.
    setScale(-1, 1);
}

// --- an army

bool MiniArmySprite::init(const FightArmy& army, bool isLeft, Cloth cloth, int boosts) {
    isLeft_ = isLeft;
    cloth_ = cloth;
    isPlayers_ = army.name == gameWorld()->getModelPlayerInfo()->getNickName();
    strength_ = std::max<int64_t>(1, army.maxArmySoldierNum());
    setCascadeOpacity(true);
    ranks_ = Node::create();
    ranks_->setCascadeOpacity(true);
    ranks_->setScale(kSize);
    addChild(ranks_);
    const FightTroop* const commander = FightTroops::findCommander(army);
    for (const FightTroop& troop : army.troops) {
        if (troop.fid < 0) continue;
        // The commander is known by his address, so the loop has to go over references into the
        // army itself, not over copies.
        troops_.push_back(MiniTroopSprite::create(troop, isLeft, cloth, &troop == commander));
        ranks_->addChild(troops_.back());
    }
    // Banner, light and arrow must exist before updateTroopPosition moves them, and the bar before
    // updateSoldierBar fills it.
    addBanner(army, cloth, boosts);
    if (isPlayers_) addLight();
    updateTroopPosition();
    updateSoldierBar();
    return true;
}

const FightTroop* MiniArmySprite::findTroop(int grid) const {
    const auto troop = std::ranges::find(troops_, grid, &MiniTroopSprite::getGrid);
    // Points into the sprite's own copy: its numbers change with updateSoldierNum, and it is valid
    // as long as the sprite lives.
    return troop == troops_.end() ? nullptr : &(*troop)->getTroop();
}

// The player finds it at a glance: it stands in a golden light of its own, under an arrow.
void MiniArmySprite::addLight() {
    constexpr Colour kGold{255, 196, 60};
    Node* const ground = Node::create(); // seen from the side
    ground->setScale(0.62f, 0.34f);
    add(this, ground, {.tag = kLight, .z = -1});
    Sprite* const light = picture("victory_rays.webp");
    light->setBlend(Blend::Add);
    light->setColor(kGold);
    light->runAction(act::forever(act::rotateBy(12, 360)));
    ground->addChild(light);
    Sprite* const arrow = picture("city_arrow1.png");
    arrow->runAction(act::loop(Animation::create("city_arrow%d.png", 1, 2, 0.2f)));
    add(this, arrow, {.tag = kArrow, .z = 2});
}

// With the sign of whoever leads it, as on the large battlefield.
void MiniArmySprite::addBanner(const FightArmy& army, Cloth cloth, int boosts) {
    const char* const outline = "form_title_stroke";
    Sprite* const flag = Sprite::createWithFrame(dyed(isLeft_ ? "flagBlue.png" : "flagRed.png", cloth));
    const auto leader = std::ranges::find_if(army.troops, [](const auto& troop) { return troop.fid >= 0; });
    const std::string& name = leader == army.troops.end()
                                  ? army.name
                                  : gameWorld()->getModelGeneral()->getHeroRaw(leader->gid).getName();
    sign_ = familySign(name);
    add(flag, label(sign_, {.font = "font2", .size = "size3", .outline = "color_black"}),
        {.at = {2, 2}, .from = Centre, .anchor = Centre});
    wins_ = label("", {.colour = "gold", .outline = outline});
    Label* const boost =
        label(boosts > 0 ? Text(formatString("+%d", boosts)) : "", {.colour = "green", .outline = outline});
    Node* const words = line(
        {label(army.name, {.colour = isPlayers_ ? "gold" : "color_white", .outline = outline}), boost, wins_},
        6);
    Sprite* const ground = picture("barBg.png");
    soldierBar_ = ProgressBar::create(picture("soldierBar.png"));
    add(ground, soldierBar_.get(), {.from = Centre, .anchor = Centre});
    banner_ = add(this, line({flag, column({words, ground}, 2)}, 4),
                  {.anchor = isLeft_ ? MiddleRight : Centre, .z = 1});
}

void MiniArmySprite::updateSoldierBar() {
    int64_t left = 0;
    for (const MiniTroopSprite* troop : troops_) left += troop->getCurSoldierNum();
    soldierBar_->setPercentage(100 * float(left) / float(strength_));
}

void MiniArmySprite::tell(void (MiniTroopSprite::*what)()) {
    for (MiniTroopSprite* troop : troops_) (troop->*what)();
}

void MiniArmySprite::updateTroopPosition() {
    constexpr Point kBeside{40, -26}, kBehind{50, 30};
    int front = 2;
    for (const MiniTroopSprite* troop : troops_) {
        if (troop->getCurSoldierNum() > 0) front = std::min(front, troop->getGrid() / 3);
    }
    const float side = isLeft_ ? -1 : 1;
    std::optional<Point> last;
    for (MiniTroopSprite* troop : troops_) {
        // Three grids make a column. With front 0, grid 4 is column 1, row 1: {-10, -56} on the
        // left, {90, 4} on the right. Once column 0 has fallen, front is 1 and the same troop
        // moves up to {40, -26}.
        const float column = float(troop->getGrid() / 3 - front), row = float(troop->getGrid() % 3);
        const Point place = kBeside * row + kBehind * (side * column);
        troop->setPosition(place * (1 / kSize));
        troop->setZOrder(-int(place.y)); // who stands lower hides those behind him
        // The last is the lowest on the left and the highest on the right. When nobody stands, it
        // stays empty, and light, arrow and banner keep their former places.
        if (troop->getCurSoldierNum() > 0 && (!last || (isLeft_ ? place.y < last->y : place.y > last->y)))
            last = place;
    }

    if (last && isPlayers_) {
        constexpr Point kOver{0, 92};
        const Point middle = middleOf(troops_);
        getChildByTag(kLight)->setPosition(middle);
        getChildByTag(kArrow)->setPosition(middle + kOver);
    }

    // The banner stands behind the last who are left, where no blows fall.
    constexpr Point kBelow{30, -26}, kAbove{8, 76}; // the next line's army begins beside it
    if (last) bannerPlace_ = *last + (isLeft_ ? kBelow : kAbove);
    placeBanner();
}

// Between the herald's line above and what he cries out below, wherever the army stands. At the sides nothing
// of it is cut off, either, until the army leaves.
void MiniArmySprite::placeBanner() {
    constexpr float kAbove = 50, kBelow = 70, kAside = 1.2f; // away from the next line's name
    Node* const ground = banner_->getParent();
    if (!ground) return;
    if (ground == this) return banner_->setPosition(bannerPlace_);
    const Point place = toWorld(bannerPlace_), corner = adapterGetdScnVisibleOrigin();
    // Set once at its own place first, because getWorldBox below measures the banner where it now
    // is.
    banner_->setPosition(ground->toLocal(place));
    const Size seen = adapterGetVisibleSize();
    const Rect room(corner + Point{0, kBelow}, {seen.width, seen.height - kAbove - kBelow});
    const float way = wayInto(banner_->getWorldBox(), room).y;
    // What is pushed up or down also goes sideways: a way of -10 moves it 10 down and 12 to the
    // left.
    const Point shown = place + Point{way * kAside, way};
    banner_->setPosition(ground->toLocal(shown));
    if (isLeaving_) return;
    banner_->setPosition(ground->toLocal(shown + Point{wayInto(banner_->getWorldBox(), room).x, 0}));
}

void MiniArmySprite::showNameOn(Node* ground) {
    if (!ground) return;
    banner_->removeFromParent(false);
    const float size = isPlayers_ ? 1.2f : 1;
    // On another node it no longer inherits the army's scale, so that is multiplied in here, once.
    // Its place is renewed by update in each frame, as it no longer moves with the army either.
    banner_->setScale(size * getScaleX(), size * getScaleY());
    ground->addChild(banner_);
    scheduleUpdate();
    placeBanner();
}

void MiniArmySprite::playBack() {
    isLeaving_ = true;
    tell(&MiniTroopSprite::playBack);
}

MiniArmySprite::~MiniArmySprite() {
    // A banner hung elsewhere would outlive its army. It is null if init never came to make it.
    if (banner_ && banner_->getParent() != this) banner_->removeFromParent();
}

// It lies where they have broken, until others have fought there for a while.
void MiniArmySprite::dropStandard() {
    constexpr float kLies = 6, kSmall = 0.42f;
    Node *const lane = getParent(), *const ground = lane ? lane->getParent() : nullptr;
    if (!ground) return;
    Node* const traces = Node::create();
    // The traces hang two levels higher, where they outlast the army, so the scales of army and
    // lane are both applied by hand.
    traces->setScale(kSmall * getScaleX() * lane->getScaleX(), kSmall * getScaleY() * lane->getScaleY());
    traces->runAction(act::sequence(act::wait(kLies), act::removeSelf()));
    fellStandard(traces, {}, cloth_, sign_, isLeft_);
    add(ground, traces, {.at = ground->toLocal(toWorld(middleOf(troops_)))});
}

void MiniArmySprite::playDefeat() {
    constexpr float kSeen = 1.2f;
    dropStandard();
    // It may hang on another node, where the army's own fading would not reach it.
    banner_->setVisible(false);
    const float back = isLeft_ ? -1 : 1;
    for (MiniTroopSprite* troop : troops_) {
        troop->playBack();
        troop->playShake();
        troop->runAction(act::moveBy(kSeen, Point{220, 140} * back));
        troop->runAction(act::fadeOut(kSeen));
    }
    // The army takes itself away once its men have run and faded; whoever holds a plain pointer to
    // it must not use it after that.
    runAction(act::sequence(act::wait(kSeen), act::removeSelf()));
}

void MiniArmySprite::showRelief() {
    // Tells the number kept by setWinNum, which therefore has to be called first; without a win
    // the text stays as it is.
    if (winNum_) wins_->setString(text("MiniArmySprite_Relieved", winNum_));
}

void MiniArmySprite::setWinNum(int wins) {
    winNum_ = wins;
    if (wins >= 2) wins_->setString(text("MiniArmySprite_WinningStreak", wins));
}
