/*
 * Draws one line's two armies and condenses a replay into clashes. During a bout the replay only
 * leaves its results here: soldier counts in soldiers_ and one notable action in deed_. At a clash
 * the difference between these counts and those the figures still show decides the push, the
 * wonder and the numbers; allActionPlayEnd then brings the figures up to date, so whatever needs
 * the difference must run before it. A push moves the whole line, and pushed_ sums it up over all
 * duels, so that marches can allow for it.
 */
#include "Classes/battle/BattleLineSprite.h"

#include "Classes/CommonFunction.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/MultiFightGrouping.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"
#include "engine/system/clock.h"

using namespace engine;

namespace {

constexpr int kPush = 49; // an action's tag
constexpr float kSpeed = 70, kPause = 0.15f;
constexpr Point kPlaces[] = {{159, 106}, {219, 146}}; // where armies fight

// All that moves goes three to the side for two up.
Point onDiagonal(float y) {
    // Whole points only: a y of 5 gives 7 for x, cut from 7.5, and -20 gives -30.
    return {std::trunc(std::trunc(y) * 3 / 2), std::trunc(y)};
}

// These work on the hero's own army, all others on the enemy's.
bool isHelp(FightWonders::Kind kind) {
    return kind == FightWonders::Drums || kind == FightWonders::Dance || kind == FightWonders::Cure;
}

} // namespace

bool BattleLineSprite::init() {
    numbers_ = FightScoreEffectSprite::create();
    numbers_->setTextScale(0.7f);
    keepShape(numbers_);
    addChild(numbers_, 3);
    frames().loadSheet("clash.plist");
    dust_ = Animation::create("dust_%d.png", 0, 5, 0.07f);
    return true;
}

void BattleLineSprite::setDuel(const FightDuel& duel, std::array<bool, 2> enters, std::array<int, 2> boosts) {
    clear();
    bouts_ = 0;
    deed_.reset();
    for (size_t army = 0; army < 2; ++army) {
        const FightArmy& own = duel.armies[army];
        const bool isLeft = army == 0;
        armies_[army] = MiniArmySprite::create(own, isLeft, duel.getCloths()[army], boosts[army]);
        // The line may stand pushed away from where it began, so the newcomer's start is moved
        // back by as much: after a push of 10 upwards the left army starts at y -30 instead of
        // -20.
        const float outside = (isLeft ? -20 : 260) - pushed_.y;
        keepShape(armies_[army]);
        armies_[army]->setPosition(enters[army] ? onDiagonal(outside) : kPlaces[army]);
        addChild(armies_[army], isLeft ? 2 : 1); // who stands lower hides the others
        armies_[army]->showNameOn(names_.get());
        // At least 1, because push() divides by it.
        strength_[army] = std::max<int64_t>(1, own.maxArmySoldierNum());
        for (size_t grid = 0; grid < 9; ++grid) soldiers_[army][grid] = own.troops[grid].soldiers;
    }
}

void BattleLineSprite::clear() {
    for (const int army : {0, 1}) hideDieArmy(army);
}

void BattleLineSprite::hideDieArmy(int army) {
    if (MiniArmySprite* figure = armies_[size_t(army)]) figure->removeFromParent();
}

void BattleLineSprite::playDefeat(int army) {
    if (MiniArmySprite* figure = armies_[size_t(army)]) figure->playDefeat();
    // Let go here, so that clearing the line or setting the next duel doesn't cut his defeat
    // short.
    armies_[size_t(army)] = nullptr;
}

void BattleLineSprite::cheer(int army) {
    if (MiniArmySprite* figure = armies_[size_t(army)]) figure->playWin();
}

void BattleLineSprite::updateWinNum(int army, int wins) {
    if (MiniArmySprite* figure = armies_[size_t(army)]) figure->setWinNum(wins);
}

// --- coming and going

void BattleLineSprite::march(int army, Point by, const Callback& done) {
    MiniArmySprite* figure = armies_[size_t(army)];
    const float seconds = by.length() / kSpeed;
    // The line itself waits and calls back, not the figure, so "done" comes even where no figure
    // is left. At a speed of 70, a way of 140 takes two seconds.
    runAction(act::sequence(act::wait(seconds), act::call(done)));
    if (!figure) return;
    figure->playShake();
    figure->runAction(
        act::sequence(act::moveBy(seconds, by), act::call({figure, &MiniArmySprite::stopShake})));
}

void BattleLineSprite::playEnter(int army, const Callback& done) {
    const MiniArmySprite* figure = armies_[size_t(army)];
    // The way is measured from where he stands, so he ends exactly on his place.
    march(army, figure ? kPlaces[army] - figure->getPosition() : Point(), done);
}

void BattleLineSprite::playExit(int army, const Callback& done) {
    constexpr float kFade = 0.5f;
    MiniArmySprite* figure = armies_[size_t(army)];
    for (const Weak<Node>& words : fallen_) { // where his banner tells of his wins
        if (words) words->removeFromParent();
    }
    const Point place = figure ? figure->getPosition() : kPlaces[army];
    // Undoes the push, so that he leaves at the same corner wherever the line stands. From {159,
    // 106} without a push the left army goes {-159, -106}, which takes about 2.7 seconds.
    const Point way = (army ? Point{720, 480} : Point()) - pushed_ - place;
    if (figure) {
        figure->playBack();
        figure->showRelief();
        // Fades in the last half second of the march; a shorter way fades at once, as a wait can't
        // be negative.
        figure->runAction(
            act::sequence(act::wait(std::max(0.0f, way.length() / kSpeed - kFade)), act::fadeOut(kFade)));
    }
    march(army, way, done);
}

void BattleLineSprite::playWin(int army, const Callback& done) {
    cheer(army);
    runAction(act::sequence(act::wait(MiniArmySprite::kWin), act::call(done)));
}

// --- a bout

void BattleLineSprite::updateTroopSoldierNum(int army, int grid, int soldiers) {
    // The figure keeps its old number until the clash is over.
    soldiers_[size_t(army)][size_t(grid)] = soldiers;
}

void BattleLineSprite::playWait(int, FightDone done) {
    runAction(act::sequence(act::wait(kPause), finish(done)));
}

void BattleLineSprite::playBigBoutEnd(FightDone done) {
    // The counts stay as they are, so the losses of a skipped bout are added to those of the next
    // clash.
    if (!isClash()) return done(); // the next one shows what this one has cost
    for (const auto& figure : armies_) {
        if (figure) figure->playAction();
    }
    const int luck = randomBetween(0, 9);
    AudioManager::shared()->playEffect(luck >= 6   ? sound::kAttack
                                       : luck >= 2 ? sound::kBlood
                                       : luck == 1 ? sound::kHit
                                                   : sound::kHit2);
    raiseDust();
    // Both this and the push compare new counts with shown ones, so they come before the wait,
    // after which the figures are updated.
    showDeed();
    push();
    runAction(act::sequence(act::wait(MiniArmySprite::kStrike),
                            act::call({this, &BattleLineSprite::allActionPlayEnd}), act::wait(kPause),
                            finish(done)));
}

void BattleLineSprite::playTroopActionWithJump(int army, int grid, int, int, int, int action, int skillId,
                                               FightDone done) {
    const MiniArmySprite* const figure = armies_[size_t(army)];
    const FightTroop* const troop = figure ? figure->findTroop(grid) : nullptr;
    if (troop && action != kNormal) {
        const FightWonders::Kind kind =
            action == kStratagem
                ? FightWonders::ofStratagem(troop->hero().soldier.actionEffectType)
                : FightWonders::ofSkill(gameWorld()->getModelGeneral()->getSkillRaw(skillId).getModelId());
        // One deed is kept for each clash: a harmful one replaces what was there, while help is
        // kept only if nothing else has been noted. An ordinary blade is never noted.
        if (kind != FightWonders::Blade && !(deed_ && isHelp(kind))) deed_ = Deed{army, grid, kind};
    }
    done();
}

// Over those whom it has cost men; what helps is seen over the hero's own.
void BattleLineSprite::showDeed() {
    constexpr size_t kMost = 3;
    // Taken out even if it can't be shown, or it would turn up at a later clash.
    const std::optional<Deed> deed = std::exchange(deed_, {});
    if (!deed || !wonders_ || !armies_[0] || !armies_[1]) return;
    const bool helps = isHelp(deed->kind);
    const size_t reached = size_t(helps ? deed->army : 1 - deed->army);
    FightWonders::Event event{deed->kind, armies_[size_t(deed->army)]->toWorld({}), {}, deed->army == 0};
    for (const MiniTroopSprite* troop : armies_[reached]->getTroopSprites()) {
        const int before = troop->getCurSoldierNum(), now = soldiers_[reached][size_t(troop->getGrid())];
        // Troops that had already fallen are left out. Help reaches those still standing, whether
        // or not their number changes; harm needs a loss. With no place found, nothing is played.
        if (before > 0 && (helps || now < before) && event.places.size() < kMost)
            event.places.push_back(troop->toWorld({}));
    }
    if (!event.places.empty()) wonders_->play(event, armies_[0]->isPlayers() || armies_[1]->isPlayers());
}

void BattleLineSprite::raiseDust() {
    const Point middle = kMeeting + Point{0, 12};
    // Two puffs, the second {56, -36.4} away from the first, towards the lower right.
    for (const float row : {0.0f, 1.4f}) {
        Sprite* const dust = Sprite::create();
        dust->setPosition(middle + Point{40, -26} * row);
        dust->setScale(0.7f);
        dust->setOpacity(150);
        dust->runAction(act::sequence(act::wait(0.08f), act::animate(dust_), act::removeSelf()));
        addChild(dust, 2);
    }
}

// Two bouts are one clash: of so many soft blows single ones say little, and a raid has many duels to show.
// Who falls does it before all eyes.
bool BattleLineSprite::isClash() {
    constexpr int kBouts = 2;
    const auto isBeaten = [](const auto& troops) {
        return std::ranges::all_of(troops, [](int left) { return left <= 0; });
    };
    // Counted from 0 in each duel, so the first, third and fifth bouts are clashes. A bout between
    // them becomes one as soon as all nine places of an army are empty. The count must stay on the
    // left of the "or", where it goes on in any case.
    return bouts_++ % kBouts == 0 || std::ranges::any_of(soldiers_, isBeaten);
}

// Who has lost more gives ground.
void BattleLineSprite::push() {
    // Men lost since the last clash, as the figures still show the old numbers; men who were
    // healed count against the losses.
    std::array<int64_t, 2> dead = {};
    for (size_t army = 0; army < 2; ++army) {
        if (!armies_[army]) continue;
        for (const MiniTroopSprite* troop : armies_[army]->getTroopSprites())
            dead[army] += troop->getCurSoldierNum() - soldiers_[army][size_t(troop->getGrid())];
    }
    stopAction(kPush);
    if (dead[0] == dead[1]) return;
    const size_t loser = dead[1] > dead[0] ? 1 : 0;
    // Only the difference counts, measured by the loser's full strength: with 300 against 100 lost
    // and a strength of 1000 it is 20 percent, which pushes him by 20. Below 6 percent nobody
    // moves.
    const int64_t percent = std::abs(dead[0] - dead[1]) * 100 / strength_[loser];
    constexpr float kFarthest = 110;
    float way = percent >= 31 ? 60 : percent >= 21 ? 40 : percent >= 11 ? 20 : percent >= 6 ? 10 : 0;
    const float side = loser == 0 ? -1 : 1;
    // The line stays within 110 of its start on either side: at 100 upwards, 10 more are left in
    // that direction, whatever the losses. The screen may allow still less.
    way = std::min({way, kFarthest - side * pushed_.y, getRoom(side > 0)});
    const Point by = onDiagonal(side * way);
    engine::Action* move = act::moveBy(0.1f, by);
    move->setTag(kPush);
    runAction(move);
    // The rounded way is added, the same one that the action moves.
    pushed_ += by;
}

// How far the line can go up, or down, with both names on the screen.
float BattleLineSprite::getRoom(bool isUp) const {
    constexpr float kAir = 16, kRanks = 70; // the next name may be longer, and soldiers stand beside it
    constexpr float kScore = 80;            // stands above, with the herald's words
    const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    // What {3, 2} in the parent's space measures on the screen, so that its scale is allowed for.
    // With a scale of 1, a room of {46, 30} gives (46 - 16) / 3 = 10 steps by width and 15 by
    // height; the smaller counts, and as each step goes up by two, the result is 20.
    const Point step = getParent()->toWorld(onDiagonal(2)) - getParent()->toWorld(Point());
    float steps = screen.size.height;
    for (const MiniArmySprite* figure : armies_) {
        if (!figure) continue;
        const Rect name = figure->getNameBox();
        const Point room =
            isUp ? Point{screen.right() - kRanks - name.right(), screen.top() - kScore - name.top()}
                 : name.origin - screen.origin;
        steps = std::min({steps, (room.x - kAir) / step.x, room.y / step.y});
    }
    // A name already beyond the edge leaves no room, rather than a push the other way.
    return 2 * std::max(0.0f, steps);
}

void BattleLineSprite::allActionPlayEnd() {
    // Either side may be his; the fallen of both are then named.
    const bool isPlayers =
        std::ranges::any_of(armies_, [](const auto& army) { return army && army->isPlayers(); });
    for (size_t army = 0; army < 2; ++army) {
        MiniArmySprite* figure = armies_[army];
        if (!figure) continue;
        int64_t change = 0; // one number for the whole army: five lines at once raise ten
        for (MiniTroopSprite* troop : figure->getTroopSprites()) {
            const int now = soldiers_[army][size_t(troop->getGrid())];
            change += now - troop->getCurSoldierNum();
            // Asked before the figure takes its new number: a troop that had men until now has
            // just fallen, and at the next clash it no longer counts as new.
            if (isPlayers && now <= 0 && troop->getCurSoldierNum() > 0)
                tellOfFall(*troop, figure->isPlayers());
            troop->updateSoldierNum(now);
        }
        figure->updateTroopPosition();
        figure->updateSoldierBar();
        if (change == 0) continue;
        const Point middle = figure->getPosition() + (army == 0 ? Point{-10, 0} : Point{60, 20});
        // The place is given in the numbers' own space, which is scaled: with a scale of 0.5, an x
        // of 100 has to be given as 200.
        numbers_->playScoreAnimation(formatString("%+d", change),
                                     change < 0 ? FightScoreEffectSprite::Damage
                                                : FightScoreEffectSprite::Heal,
                                     {middle.x / numbers_->getScaleX(), middle.y / numbers_->getScaleY()});
    }
}

// Where the player fights, he hears which of the captains it is. Those who fall together are named one above
// the other.
void BattleLineSprite::tellOfFall(const MiniTroopSprite& troop, bool isOwn) {
    const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(troop.getHero()).getName();
    Label* const words =
        ui::label(text("MiniArmySprite_Falls", name),
                  {.size = "size2", .colour = isOwn ? "red_1" : "gold", .outline = "form_title_stroke"});
    const Point at = toLocal(troop.toWorld(Point{0, 110}));
    words->runAction(act::sequence(act::moveBy(1.4f, {0, 34}), act::fadeOut(0.3f), act::removeSelf()));
    keepShape(words);
    ui::add(this, words, {.at = at, .anchor = Centre, .z = 4});
    // Words that touch a banner are lifted until their lower edge rests on its top; half their
    // height is added because they are placed by their centre.
    for (const MiniArmySprite* figure : armies_) { // nobody's banner
        if (!figure || !figure->getNameBox().meets(words->getWorldBox())) continue;
        const float above = toLocal(Point{0, figure->getNameBox().top()}).y;
        words->setPosition(at.x, above + words->getBoundingBox().size.height / 2);
    }
    // Words that have faded and removed themselves leave null behind, which has to go before the
    // loop reads their boxes.
    std::erase(fallen_, nullptr);
    for (const Weak<Node>& other : fallen_) { // the lowest first
        const Rect taken = other->getBoundingBox(), own = words->getBoundingBox();
        // With the other's top at 50 and its own bottom at 40 it rises by 12, which leaves a gap
        // of 2. Going upwards, one pass is enough: whatever it is lifted into is compared next.
        if (own.meets(taken))
            words->setPosition(words->getPosition() + Point{0, taken.top() - own.bottom() + 2});
    }
    fallen_.emplace_back(words);
    // Sorted again after each new one, as the loop above relies on this order.
    std::ranges::sort(fallen_, {}, [](const Weak<Node>& one) { return one->getPosition().y; });
}
