// What a troop does in its turn: a blow, a skill or a stratagem, and the answer of who was hit. The order of
// the draws is part of every report, so nothing may ask for a number earlier or later than it does here.
#include "rules/battle/FightControl.h"
#include "rules/battle/FightDamage.h"
#include "rules/battle/FightRanks.h"
#include "rules/battle/Stratagems.h"

#include <algorithm>
#include <limits>

using namespace stratagems;

namespace {

enum SkillEffect { // bits of "extraEffect"
    CHAOS_30 = 1,  // and CHAOS_80: the chance in percent, or nearly
    CHAOS_80 = 2,
    CHAOS_100 = 4,
    RESKILL_60 = 8, // once more
    RESKILL_100 = 16,
    DENSE = 32,
    GUARD = 64,
    ADD_NORMAL_DAMAGE = 128,
    MUTINY = 256, // the fallen change sides
    ROAR = 512,   // takes morale
    MORALE_CLEAR = 1024,
    MORALE_STEAL = 2048,
    MORALE_SELF_TO_100 = 4096,
    LOSS_FURY = 8192,
    SELF_MUTILATE = 16384,
    MORALE_ALLIES = 65536,
};

// Indexed by a soldier's actionEffectType, so the order of the rows matters. The success is a part
// of 1, and a null sound plays nothing.
struct {
    float success;
    const char* sound;
} constexpr kStratagems[] = {
    {1, nullptr},
    {0.35f, "se_fight_magic_thunder.mp3"},
    {0.35f, "se_fight_magic_thunder.mp3"},
    {0.85f, "se_fight_magic_fire.mp3"},
    {0.85f, "se_fight_magic_fire.mp3"},
    {0.6f, "se_fight_magic_stone.mp3"},
    {0.7f, "se_fight_magic_dance.mp3"},
    {1, "se_fight_magic_drum.mp3"},
    {0.7f, "se_fight_magic_heal.mp3"},
    {0.7f, "se_fight_magic_heal.mp3"},
    {0.65f, "se_fight_magic_water.mp3"},
    {0.65f, "se_fight_magic_water.mp3"},
    {0.18f, nullptr},
};
constexpr char kBlood[] = "se_fight_attack_blood.mp3", kRevive[] = "se_fight_magic_revive.mp3";

constexpr int kMoraleOfBlow = 34, kMoraleOfAllies = 120, kSkillHit = 4;

// Of an absurd army more may fall, again and again, than such a number holds.
void addTo(int& sum, int more) {
    // The sum is made in 64 bits and stops at the largest int instead of overflowing.
    sum = int(std::min<int64_t>(int64_t(sum) + more, std::numeric_limits<int>::max()));
}

} // namespace

// An answer comes through here as well, by kAct, so it counts as an action and starts with the
// three flags cleared. Otherwise it would inherit the critical hit of the blow that it answers.
void FightControl::act() {
    ++duel_.actions;
    isDodged_ = isBlocked_ = isCritical_ = false;
    const FightHero& hero = troop(actor_).hero();
    // With showFight_ the troops of owner 0 need no morale for their skill.
    const bool isReady = troop(actor_).isMorale() || (showFight_ && owner_ == 0);
    if (hero.skillId != -1 && isReady) return castSkill();
    if (isScholar(hero.soldier))
        stratagem();
    else
        attack();
}

// The two rates are parts of 1, while the last number is already in ten-thousandths: 0.05, 0.1 and
// 200 make 1700, so a draw below 1700 passes. A number is drawn even when the chance is zero.
bool FightControl::rolls(double armyRate, double soldierRate, int more) {
    const float chance = float(armyRate + soldierRate) * 10000 + float(more);
    return float(getRandom(10000)) < chance;
}
bool FightControl::isDodging() {
    return rolls(army(target_).dodgeRate, troop(target_).hero().soldier.dodgeRate, troop(target_).rates[1]);
}
bool FightControl::isCriticalHit() {
    return rolls(army(actor_).critRate, troop(actor_).hero().soldier.criticalRate, troop(actor_).rates[0]);
}

// A blow.

void FightControl::attack() {
    // The results exclude one another, and each check is skipped once an earlier one has passed. A
    // dodge therefore takes one number, a block two, and any other blow three; another order would
    // shift all later draws.
    const FightTroop& target = troop(target_);
    isDodged_ = isDodging();
    isBlocked_ =
        !isDodged_ && rolls(army(target_).blockRate, target.hero().soldier.blockRate, target.rates[2]);
    isCritical_ = !isDodged_ && !isBlocked_ && isCriticalHit();
    if (isCritical_) return showResult(IFightView::kCritical, actor_, then(kStrike));
    playEffect("se_fight_attack.mp3");
    next(kStrike);
}

void FightControl::strike() {
    view().playTroopActionWithJump(actor_.army, actor_.grid, target_.army, target_.grid, int(reached_.size()),
                                   IFightView::kNormal, troop(actor_).hero().skill.id, then(kStruck));
    if (isCritical_) playEffect(kBlood);
}

// Works from the flags that attack() has set. A dodged blow ends the turn without losses, morale
// or an answer.
void FightControl::struck() {
    if (isDodged_) return showResult(IFightView::kDodge, target_, thenRest(kTurnEnd));
    if (isBlocked_) return parried();
    reach(troop(actor_).hero().soldier.actionEffectRangeType);
    if (reached_.empty()) return rest();
    playEffect(kBlood);
    showEffects(tables_.soldier(0).actionEffectAnimId);

    bool isTargetHit = false;
    for (const int grid : reached_) {
        const Place place = {target_.army, grid};
        isTargetHit |= place == target_;
        const int soldiers = calculateNormalDamage(side(actor_), side(place), bout_);
        // A dense troop loses a single soldier, and damage() is passed over, so neither a critical
        // hit nor its guard changes that.
        hit(place, troop(place).dense ? 1 : damage(place, soldiers), isCritical_);
    }
    // Both gain after the losses are reckoned, so this blow does not yet feel the new morale.
    gainMorale(actor_, kMoraleOfBlow);
    gainMorale(target_, kMoraleOfBlow);
    strikeBack(isTargetHit);
}

// The blow falls back on who struck it.
void FightControl::parried() {
    showResult(IFightView::kBlock, target_);
    view().playActionEffect(tables_.soldier(0).actionEffectAnimId, actor_.army, actor_.grid, {});
    // The actor stands on both sides of the reckoning: his blow against his own defence. Of 500 he
    // loses 400, and as damage() is not asked, his guard does not help him.
    const int own = calculateNormalDamage(side(actor_), side(actor_), bout_);
    hit(actor_, toSoldiers(float(own) * 0.8f), false);
    rest();
}

// A skill.

void FightControl::castSkill() {
    // Counted before the dodge is drawn, so that a dodged cast also uses up one of the two that
    // canTriggerReskillAction() allows. No block is drawn for a skill.
    ++skills_;
    isDodged_ = isDodging();
    isCritical_ = !isDodged_ && isCriticalHit();
    if (isCritical_) return showResult(IFightView::kCritical, actor_, then(kCast));
    next(kCast);
}

void FightControl::skillStart() {
    playEffect("se_fight_stunt.mp3");
    const int moraleAfter = hasSkillEffect(MORALE_SELF_TO_100) ? 100 : 0;
    showMorale(actor_, moraleAfter); // it still counts for the damage
    // After a dodge skillLanded() returns before it settles the morale, so it has to be spent
    // here.
    if (isDodged_) troop(actor_).morale = moraleAfter;

    if (!view_) return next(kLanded);
    const FightHero& hero = troop(actor_).hero();
    // Holds the steps until the animations are over: the jump starts the skill, and the skill's
    // end starts the jump back, names the next step and lets the fight go on. Without a view no
    // callback would come, hence the return above.
    goOn_ = false;
    const FightDone jumped = steps_.after([this] {
        const FightDone played = steps_.after([this] {
            view().playSkillActionJumpBack(actor_.army, actor_.grid);
            next(kLanded);
            goon();
        });
        view().playSkill(troop(actor_).hero().skillId, actor_.army, actor_.grid, target_.grid, played);
    });
    view().playTroopActionWithJump(actor_.army, actor_.grid, target_.army, target_.grid, int(reached_.size()),
                                   IFightView::kSkill, hero.skill.id, jumped);
    view().playSkillName(hero.skillId, actor_.army, actor_.grid, target_.grid);
}

void FightControl::skillLanded() {
    if (isDodged_) {
        // The draw for another cast belongs here too: a dodged skill can be repeated just as one
        // that has hit.
        const Step step = canTriggerReskillAction() ? kAgain : kTurnEnd;
        return showResult(IFightView::kDodge, target_, thenRest(step));
    }
    // Set before any blow falls, so they already protect the actor from the answer to this very
    // skill.
    if (hasSkillEffect(DENSE)) setStatus(actor_, IFightView::kDense, true);
    if (hasSkillEffect(GUARD)) setStatus(actor_, IFightView::kGuard, true);
    reach(troop(actor_).hero().skill.effectRangeType);
    if (!hasSkillEffect(MORALE_ALLIES)) showEffects(kSkillHit);

    bool isTargetHit = false;
    for (const int grid : reached_) {
        // A skill may reach the actor's own army, so the side comes from reachedArmy_ and not from
        // the target.
        const Place place = {reachedArmy_, grid};
        if (hasSkillEffect(MORALE_ALLIES)) {
            gainMorale(place, kMoraleOfAllies);
            continue;
        }
        isTargetHit |= place == target_;
        // The losses come first, because some effects need to know how many have really fallen.
        skillEffects(place, hit(place, troop(place).dense ? 1 : damage(place, skillDamage(place))));
    }
    // Leaving here keeps the actor's morale for the damage of the second cast, and the target gets
    // no chance to answer the first.
    if (canTriggerReskillAction()) return rest(kAgain);
    if (hasSkillEffect(MORALE_SELF_TO_100)) {
        setMorale(actor_, 100);
    } else if (!hasSkillEffect(MORALE_STEAL)) {
        setMorale(actor_, 0);
    }
    strikeBack(isTargetHit);
}

int64_t FightControl::skillDamage(Place place) {
    int64_t soldiers = calculateSkillDamage(side(actor_), side(place), bout_);
    if (hasSkillEffect(ADD_NORMAL_DAMAGE))
        soldiers += calculateNormalDamage(side(actor_), side(place), bout_);
    if (hasSkillEffect(LOSS_FURY)) {
        const FightTroop& actor = troop(actor_);
        const float left = float(actor.soldiers) / float(std::max(actor.maxSoldiers, 1));
        // The fewer soldiers are left, the harder the skill: with 40 percent of them the factor is
        // 1 + 2 * 0.6 = 2.2, and it stays below 3 while anybody stands.
        soldiers = toSoldiers(float(soldiers) * (1 + 2 * (1 - left)));
    }
    return soldiers;
}

// Runs once for each place reached, so what it does to the actor adds up over them.
void FightControl::skillEffects(Place place, int killed) {
    FightTroop& actor = troop(actor_);
    FightTroop& other = troop(place);
    if (hasSkillEffect(MORALE_STEAL)) {
        // His own morale goes first, so that he ends with what he takes; the other's must be read
        // before it is cleared.
        actor.morale = 0;
        gainMorale(actor_, other.morale);
        setMorale(place, 0);
    }
    if (hasSkillEffect(ROAR)) {
        // A courage of 90 against 60 takes 50 morale. A foe who is as brave or braver still loses
        // 20, and nobody more than 80.
        const int64_t courage = int64_t(actor.courage) - other.courage;
        gainMorale(place, -int(std::clamp<int64_t>(courage + 20, 20, 80)));
    }
    if (hasSkillEffect(MORALE_CLEAR)) setMorale(place, 0);

    if (hasSkillEffect(CHAOS_100)) setStatus(place, IFightView::kChaos, true);
    // Numbers are drawn only for skills that have the bit. Drawing before that check would change
    // every later number of the report.
    if (hasSkillEffect(CHAOS_30) && getRandom(100) < 25) setStatus(place, IFightView::kChaos, true);
    if (hasSkillEffect(CHAOS_80) && getRandom(100) < 80) setStatus(place, IFightView::kChaos, true);

    // The fallen join the actor, but only up to his full strength, as changeSoldiers() caps it.
    if (hasSkillEffect(MUTINY)) changeSoldiers(actor_, killed);
    // A tenth for each place reached: 1000 soldiers become 900, 810 and 729 after three. Below ten
    // the tenth would be nothing.
    if (hasSkillEffect(SELF_MUTILATE) && actor.soldiers >= 10) changeSoldiers(actor_, -(actor.soldiers / 10));
}

bool FightControl::canTriggerReskillAction() {
    // The first cast has raised the count to 1 and the second to 2, so there is never a third. A
    // certain repeat draws no number.
    if (skills_ > 1) return false;
    return hasSkillEffect(RESKILL_100) || (hasSkillEffect(RESKILL_60) && getRandom(100) < 60);
}

void FightControl::skillAgain() {
    // The first cast may have felled the target. Then another is looked for, and without one the
    // turn ends.
    if (!troop(target_).isAlive() && !findTarget()) return next(kTurnEnd);
    castSkill();
}

// A stratagem.

void FightControl::stratagem() {
    const FightHero& hero = troop(actor_).hero();
    const int kind = hero.soldier.actionEffectType;
    // The later steps use this number as an index into the table without asking again, so a bad
    // one must stop here.
    if (kind < 0 || kind >= int(std::size(kStratagems))) return rest(); // none that we know
    if (kStratagems[kind].sound) playEffect(kStratagems[kind].sound);
    view().playTroopActionWithJump(actor_.army, actor_.grid, target_.army, target_.grid, int(reached_.size()),
                                   IFightView::kStratagem, hero.skill.id, then(kPlanned));
}

void FightControl::planned() {
    const int kind = troop(actor_).hero().soldier.actionEffectType;
    switch (kind) {
    case kCheer: return cheer();
    case kDrum: return drum();
    case kHeal:
    case kGreatHeal: return heal(kind);
    default: return plan(kind);
    }
}

bool FightControl::succeeds(int kind, Place place) {
    // The comparison includes its limit: at 0.35 a draw of 350 still succeeds. A number is drawn
    // even for a success of 1.
    if (float(getRandom(1000)) <= kStratagems[kind].success * 1000) return true;
    showResult(IFightView::kFailure, place);
    return false;
}

void FightControl::plan(int kind) {
    const FightSoldier& soldier = troop(actor_).hero().soldier;
    reach(soldier.actionEffectRangeType);
    if (soldier.actionEffectAnimId >= 0) showEffects(soldier.actionEffectAnimId);

    bool isTargetHit = false;
    // Each place has its own draw. If the stratagem fails at the target itself, the target does
    // not answer, whatever happens to its neighbours.
    for (const int grid : reached_) {
        const Place place = {target_.army, grid};
        if (!succeeds(kind, place)) continue;
        // Chaos comes before the answer is considered, so a target struck by lightning cannot
        // strike back. Confusion costs no soldiers and provokes no answer at all.
        if (kind == LIGHTNING || kind == ADVANCED_LIGHTNING || kind == kConfuse)
            setStatus(place, IFightView::kChaos, true);
        if (kind == kConfuse) continue;
        isTargetHit |= place == target_;
        // Unlike blows and skills, a stratagem does not ask whether the troop is dense. It is
        // never critical either, so damage() only takes off what the guard keeps.
        hit(place, damage(place, calculateStratagemDamage(side(actor_), side(place), bout_)));
    }
    strikeBack(isTargetHit);
}

void FightControl::heal(int kind) {
    reach(ranks::kOwn);
    const FightTroop& actor = troop(actor_);
    const double stars = (actor.starLevel + 20.0) * 2;
    // At star level 10 the stars give 60. With an attack of 200 kHeal adds 50, and a
    // stratagemRatio of 0.5 makes 165 of these 110.
    const double amount =
        kind == kHeal ? float(stars) + float(actor.attack) * 0.25f : stars + actor.attack / 5;
    const int healed = toSoldiers(amount * (army(actor_).stratagemRatio + 1));
    bool isAnyHealed = false;
    for (const int grid : reached_) {
        const Place place = {actor_.army, grid};
        if (!succeeds(kind, place)) continue;
        const int before = troop(place).soldiers;
        changeSoldiers(place, healed);
        // Only soldiers who really came back are credited: a troop that lacks 30 counts for 30,
        // however much was offered.
        addTo(troop(actor_).healed, troop(place).soldiers - before);
        isAnyHealed |= healed > 0;
    }
    if (isAnyHealed) playEffect(kRevive);
    rest();
}

void FightControl::cheer() {
    reach(ranks::kOwnToCheer);
    if (reached_.empty()) {
        playEffect(kRevive);
    } else if (const Place place = {actor_.army, reached_.front()}; succeeds(kCheer, place)) {
        setMorale(place, 100);
        ++troop(actor_).cheers;
        playEffect(kRevive);
    }
    rest();
}

void FightControl::drum() {
    // The drum cannot fail, so it draws no number, and it counts as one cheer however many hear
    // it.
    ++troop(actor_).cheers;
    reach(ranks::kOwnOthers);
    for (const int grid : reached_) gainMorale({actor_.army, grid}, kMoraleOfBlow);
    // This replaces the list in reached_, so the allies must have had their morale before it.
    reach(ranks::kFoesWithMorale);
    for (const int grid : reached_) gainMorale({target_.army, grid}, -5);
    rest();
}

// The answer. Nobody answers an answer.
void FightControl::strikeBack(bool isTargetHit) {
    const FightTroop& target = troop(target_);
    // These checks stand before the draw: where no answer is possible, no number may be used up.
    if (isCounterAttack_ || !isTargetHit || !target.isAlive() || target.chaos) return rest();
    const double chance = (army(target_).counterRate + target.hero().soldier.counterattackRate) * 10000;
    if (getRandom(10000) >= chance + target.rates[3]) return rest();
    isCounterAttack_ = true;
    // With the roles exchanged act() runs as for any turn, so the answer may also be a skill or a
    // stratagem. The flag set above keeps it from being answered.
    std::swap(actor_, target_);
    showResult(IFightView::kCounterAttack, actor_, then(kAct));
}

// What happens to a troop.

// Of a blow that would cost it so many: what a critical hit adds, and its guard keeps off.
int64_t FightControl::damage(Place place, int64_t soldiers) {
    // Both steps cut to whole numbers, the critical hit first: 101 become 151, and with a guard
    // 75.
    if (isCritical_) soldiers = soldiers * 3 / 2;
    return troop(place).guard ? soldiers / 2 : soldiers;
}

int FightControl::hit(Place place, int64_t soldiers, bool canBeHeavy) {
    FightTroop& other = troop(place);
    // No more can fall than are there. The callers and all the tallies get this number, not the
    // full force of the blow.
    const int killed = int(std::min<int64_t>(soldiers, other.soldiers));
    other.soldiers -= killed;
    const Place striker = place == actor_ ? target_ : actor_; // he has parried it
    addTo(troop(striker).felled, killed);
    addTo(other.lostTo[size_t(striker.grid)], killed);
    addTo(other.fallen, killed);
    if (killed && !other.soldiers) {
        // Counts the troops of its army that fell earlier, so the first to fall gets 0. It must
        // run before fellIn is set, or the troop would count itself.
        other.fellAfter = int(std::ranges::count_if(
            army(place).troops, [](int bout) { return bout >= 0; }, &FightTroop::fellIn));
        other.fellIn = bout_;
    }
    if (!view_) return killed;
    const double part = double(killed) / std::max(other.maxSoldiers, 1);
    // Of 1000 soldiers at full strength 500 must fall for a heavy hit, or 300 if these were the
    // last.
    const bool isHeavy = canBeHeavy && (part >= 0.5 || (!other.soldiers && part >= 0.3));
    view().playTroopBehitted(place.army, place.grid, {});
    view().playTextGoUp(isHeavy, std::to_string(killed), place.army, place.grid, true);
    view().playTroopDie(place.army, place.grid, other.soldiers, steps_.after([this, place] {
        view().updateTroopSoldierNum(place.army, place.grid, troop(place).soldiers);
    }));
    return killed;
}

// Healed, or by his own hand.
void FightControl::changeSoldiers(Place place, int more) {
    FightTroop& own = troop(place);
    // Caps only what is gained; a loss is negative and passes unchanged.
    more = std::min(more, own.maxSoldiers - own.soldiers);
    own.soldiers += more;
    // Losses add to the fallen, but soldiers gained are not taken off again.
    addTo(own.fallen, std::max(0, -more));
    view().playTextGoUp(false, std::to_string(std::abs(more)), place.army, place.grid, more < 0);
    view().updateTroopSoldierNum(place.army, place.grid, own.soldiers);
}

void FightControl::gainMorale(Place place, int more) {
    FightTroop& other = troop(place);
    if (!other.canMorale()) return;
    other.addMorale(more);
    // With showFight_ any change sets the morale to 100, whatever the sum.
    setMorale(place, showFight_ ? 100 : other.morale);
}

void FightControl::setMorale(Place place, int morale) {
    troop(place).morale = morale;
    showMorale(place, morale);
}

// Tells only the view and leaves the troop's morale alone; skillStart() relies on that. The status
// lights up from 100 on.
void FightControl::showMorale(Place place, int morale) {
    view().updateTroopMormal(place.army, place.grid, morale);
    view().updateTroopStatus(place.army, place.grid, IFightView::kMorale, morale >= 100);
}

void FightControl::setStatus(Place place, int status, bool on) {
    FightTroop& other = troop(place);
    // Credited to whoever acts, each time, even if the troop was in chaos already.
    if (on && status == IFightView::kChaos) ++troop(actor_).confused;
    (status == IFightView::kChaos   ? other.chaos
     : status == IFightView::kDense ? other.dense
                                    : other.guard) = on;
    view().updateTroopStatus(place.army, place.grid, status, on);
}

void FightControl::showResult(int result, Place place, FightDone done) {
    view().playTroopActionResult(result, place.army, place.grid, std::move(done));
}

void FightControl::showEffects(int effect) {
    // Always drawn on the target's army, so the grids in reached_ must belong to it.
    for (const int grid : reached_) view().playActionEffect(effect, target_.army, grid, {});
}
