// Heroes: whom the player recruits, where they stand, and what makes them stronger.
#include "practice/heroes.h"

#include "practice/beginnings.h"
#include "practice/deeds.h"
#include "practice/gear.h"
#include "practice/messages.h"
#include "practice/raids.h"
#include "practice/recruits.h"
#include "rules/FormationRules.h"
#include "rules/InheritanceRules.h"
#include "rules/LearningRules.h"
#include "rules/Messages.h"
#include "rules/ModelScienceDefine.h"
#include "rules/TrainingRules.h"
#include "rules/battle/Stratagems.h"

namespace practice {

namespace {

using Formations = ModelFormationDefine;

// Whoever is gone stands nowhere and learns nothing.
void leave(Player& p, int id) {
    // Every formation is searched, not just the one in use, so none keeps the id of a hero who no
    // longer serves. An empty place is -1 throughout.
    for (Json::Value& places : p.state["formation"]["fl"]) {
        for (Json::Value& place : places) {
            if (place == id) place = -1;
        }
    }
    // Training entries are dropped by building a second list and assigning it whole, so nothing is
    // removed from the list while it is being walked.
    Json::Value others = Json::arrayValue;
    for (const Training& task : listOf<Training>(p.trainings.present)) {
        if (task.hero != id) others.append(task.json);
    }
    p.trainings.present = others;
}

// Takes a hero out of a list of heroes; null when he is not in it.
Json::Value take(Json::Value& heroes, int id) {
    // Stays null when no entry matches. removeIndex moves the entry into hero and shifts the later
    // ones down, which is why the loop breaks right after it instead of going on with a stale
    // index.
    Json::Value hero;
    for (Json::ArrayIndex i = 0; i < heroes.size(); ++i) {
        if (Hero(heroes[i]).id == id && heroes.removeIndex(i, &hero)) break;
    }
    return hero;
}

void addTavern(Messages& m) {
    m.on(messages.recruitHero, [](Player& p, int id) -> ReplyTo<RecruitHero> { // or call him back
        using enum RecruitHero;
        Json::Value& heroes = p.state["general"];
        // Here the list holds bare ids, as "crl" does. "rdl" and "agl" hold whole heroes, so those
        // have to be compared by the id inside each entry.
        const auto holds = [&](const char* list) {
            return std::find(heroes[list].begin(), heroes[list].end(), id) != heroes[list].end();
        };
        const bool isReserve = std::any_of(heroes["rdl"].begin(), heroes["rdl"].end(),
                                           [&](const Json::Value& hero) { return Hero(hero).id == id; });
        // Someone who already serves is refused, and so is an id that stands neither among the
        // dismissed nor in "crl".
        if (p.findHero(id) || (!isReserve && !holds("crl"))) return Illegal;
        if (int(heroes["agl"].size()) >= heroes["gm"].asInt()) return Full;
        // Paying is the last check because it takes the silver: any refusal after it would cost
        // the player something for nothing.
        if (!p.pay(kSilver, p.table("gen_" + std::to_string(id))["recruitCost"].asInt())) return NoSilver;
        // A dismissed hero returns as the same JSON that was put away, with his level and
        // attributes. Only one who comes from "crl" goes through enlist.
        if (isReserve)
            heroes["agl"].append(take(heroes["rdl"], id));
        else
            enlist(p, id);
        return Done;
    });

    // He waits in the tavern as he is.
    m.on(messages.dismissHero, [](Player& p, int id) -> ReplyTo<DismissHero> {
        using enum DismissHero;
        Json::Value& heroes = p.state["general"];
        auto hero = p.findHero(id);
        if (!hero) return Illegal;
        // At least one hero has to remain, so with a single one in "agl" the answer is IsLast.
        if (heroes["agl"].size() < 2) return IsLast;
        Json::Value& worn = hero->worn(); // it goes back to the store house
        // Slots of -1 are empty and do not count. With three pieces worn and two free places he
        // stays, and nothing has been changed yet.
        if (std::count_if(worn.begin(), worn.end(), [](const auto& item) { return item >= 0; }) >
            freePlaces(p))
            return NoRoom;
        // The slots are emptied while he still stands in "agl": worn refers into that list, and
        // take shifts its entries. Done later, this could strip the hero who moved up into his
        // position.
        for (Json::Value& slot : worn) slot = -1;
        leave(p, id);
        heroes["rdl"].append(take(heroes["agl"], id));
        return Done;
    });
}

// The places that have opened since a level of its science take those who stand in the formation in use. So
// he can compare the two, and has nobody to carry over before.
void fillPlacesSince(Player& p, int formation, int level) {
    Json::Value& all = p.state["formation"]["fl"];
    const int used = p.state["formation"]["df"].asInt();
    // The formation in use is the source of the heroes, so it has nothing to take from itself.
    if (formation == used) return;
    Json::Value& places = all[formation];
    for (int place = 0; place < Formations::PLACES; ++place) {
        // Both conditions are needed: the place is open now, and its opening level is not below
        // the given one. With level 3, an empty place that opened at 2 is left alone, since the
        // player may have kept it empty on purpose.
        const bool isNew =
            isOpen(p, formation, place) && Formations::GRID_OPEN_LEVEL[formation][place] >= level;
        if (!isNew || places[place].asInt() >= 0) continue;
        // Takes the first hero, in the order of places, who does not yet stand in this formation.
        // As places changes along the way, the next new place gets the next hero: from 5, -1, 7
        // two new places receive 5 and then 7. When nobody is left, the place stays empty.
        for (const Json::Value& hero : all[used]) {
            if (hero.asInt() < 0 || std::ranges::count(places, hero)) continue;
            places[place] = hero;
            break;
        }
    }
}

} // namespace

// Lifts the science of each formation to the drilled level once the Hall is high enough. Calling
// it again changes nothing, because sciences at or above that level are skipped.
void drillFormations(Player& p) {
    if (p.building(buildings::Hall) < formations::kDrillingHall) return;
    for (int formation = 0; formation < Formations::COUNT; ++formation) {
        Json::Value& level = p.state["science"]["scl"][Formations::REFERENCE_SCIENCE_ID[formation]];
        const int before = level.asInt();
        if (before >= formations::kDrilledLevel) continue;
        level = formations::kDrilledLevel;
        // Counts from the first level gained: a science that stood at 2 fills places with an
        // opening level of 3 or more. The new level is written first, so that the places are
        // judged by it.
        fillPlacesSince(p, formation, before + 1);
    }
}

namespace {

void addFormations(Messages& m) {
    // The places arrive by value, so they can be tidied here and are stored only once all of them
    // have passed. A refusal leaves the old line-up as it was.
    m.on(messages.lineUp, [](Player& p, int formation, Json::Value places) -> Reply { // who stands where
        if (formation < 0 || formation >= Formations::COUNT) return Illegal;
        if (!places.isArray() || places.size() != Formations::PLACES) return Illegal;
        for (Json::ArrayIndex i = 0; i < places.size(); ++i) {
            if (!places[i].isInt()) return Illegal;
            if (places[i].asInt() < 0) {
                // Any negative number means an empty place and is stored as -1, the form in which
                // leave writes it too.
                places[i] = -1;
                continue;
            }
            if (!isOpen(p, formation, int(i)) || !p.findHero(places[i].asInt())) return Illegal;
            // A hero may stand only once in a formation. Empty places were passed over above, so
            // any number of them is fine.
            if (std::count(places.begin(), places.end(), places[i]) > 1) return Illegal;
        }
        p.state["formation"]["fl"][formation] = places;
        arrangeForRaid(p);
        return Done;
    });

    // The one in which the army fights.
    m.on(messages.chooseFormation, [](Player& p, int formation) -> ReplyTo<ChooseFormation> {
        using enum ChooseFormation;
        if (formation < 0 || formation >= Formations::COUNT) return {Illegal, formation};
        // One open place is enough to count as studied, and one hero is enough to count as not
        // empty. The formation is sent back with refusals as well.
        bool isStudied = false, isEmpty = true;
        for (int place = 0; place < Formations::PLACES; ++place) {
            isStudied |= isOpen(p, formation, place);
            isEmpty &= p.state["formation"]["fl"][formation][place].asInt() < 0;
        }
        if (!isStudied) return {NotStudied, formation};
        if (isEmpty) return {NoHeroes, formation};
        p.state["formation"]["df"] = formation;
        arrangeForRaid(p);
        return {Done, formation};
    });

    // A science's next level, for merit.
    m.on(messages.raiseScience, [](Player& p, int id) -> ReplyTo<RaiseScience> {
        using enum RaiseScience;
        const Json::Value& row = p.table("sc_" + std::to_string(id));
        if (row.isNull()) return Illegal;
        const int level = science(p, id), kind = row["requireLevelMultiplicand"].asInt();
        if (level >= row["maxLevel"].asInt()) return Complete;
        // The Academy has to meet the higher of two demands: the level at which the science
        // appears, and the one needed for its next step. If these are 5 and 8, it takes 8.
        if (p.building(buildings::Academy) <
            std::max(row["comeOutLevel"].asInt(), ModelScienceDefine::getUpgradeNeedJjcLevel(kind, level)))
            return BuildingTooLow;
        const int base = row["upgradeCostJunGongBase"].asInt();
        if (!p.pay(kMerit, ModelScienceDefine::getUpgradeNeedJunGong(kind, base, level))) return NoMerit;
        p.state["science"]["scl"][id] = level + 1;
        // Only formations that depend on this science gain places. The new level has to be stored
        // before they are filled.
        for (int formation = 0; formation < Formations::COUNT; ++formation) {
            if (Formations::REFERENCE_SCIENCE_ID[formation] == id) fillPlacesSince(p, formation, level + 1);
        }
        did(p, Deed::RaiseScience);
        return Done;
    });
}

// Callers write through the result, as changeTraining does with mode, so it has to refer to the
// entry in the list and not to a copy of it.
std::optional<Training> findTask(Player& p, int hero) {
    for (const Training& task : listOf<Training>(p.trainings.present)) {
        if (task.hero == hero) return task;
    }
    return {};
}

// Ending early only moves the end to now; passHeroes then deals with the task as with one whose
// time has run out.
void endTraining(Player& p, Training& task) {
    task.end = p.now;
    passHeroes(p);
}

// Who trains for nothing makes room for another: first the one who is done first.
std::optional<Training> findWhoMakesRoom(Player& p) {
    std::optional<Training> first;
    for (const Training& task : listOf<Training>(p.trainings.present)) {
        // Paid tasks are passed over whatever their end. Of free ones that end at 5 and at 3, the
        // one at 3 is chosen; on a tie the earlier in the list stays.
        if (task.isFree && (!first || task.end < first->end)) first.emplace(task);
    }
    return first;
}

ReplyTo<Train> train(Player& p, int id, int time) {
    using enum Train;
    auto hero = p.findHero(id);
    if (!hero || findTask(p, id) || time < 0 || time >= int(std::size(training::kDurations))) return Illegal;
    const training::Duration& duration = training::kDurations[time];
    if (p.vipLevel() < duration.vipLevel) return Illegal;
    const bool isFull = int(p.trainings.present.size()) >= p.trainings.places;
    std::optional<Training> other = isFull ? findWhoMakesRoom(p) : std::nullopt;
    // A full list is no refusal yet: only when all the tasks in it are paid for is there nobody to
    // give way.
    if (isFull && !other) return Full;
    if (hasLearnedAll(p, *hero)) return Complete;
    const int merit = training::getMerit(duration, p.level());
    // The merit is tested before the gold is taken, since both prices are due together. Otherwise
    // a player short of merit would lose his gold. The later payment of merit can therefore go
    // unchecked.
    if (p[kMerit] < merit) return NoMerit;
    if (!p.pay(kGold, duration.gold)) return NoGold;
    p.pay(kMerit, merit);
    // The other hero gives way only after payment has succeeded, so a refused request does not cut
    // his training short.
    if (other) endTraining(p, *other);
    Training task(p.trainings.present.append({}));
    task.hero = id;
    task.end = p.now + duration.hours * kHour;
    task.mode = 0;
    task.taughtUntil = p.now;
    // Free means that neither gold nor merit was due. Such a task can be ended later to make room,
    // unless changeTraining has cleared the mark.
    task.isFree = !duration.gold && !merit;
    return Done;
}

ReplyTo<Drill> drill(Player& p, int id, bool isForGold) { // an hour's experience at once
    using enum Drill;
    auto hero = p.findHero(id);
    if (!hero || (isForGold && p.vipLevel() < training::kGoldDrillVipLevel)) return Illegal;
    if (!findTask(p, id)) return NotInTraining;
    if (hasLearnedAll(p, *hero)) return Complete;
    // The wait holds for both ways of paying: gold does not get round it. It is checked before
    // payment and begins only after it.
    if (p.isBlocked(cooldowns::HardTrain)) return Cooling;
    if (isForGold && !p.pay(kGold, training::kGoldDrillPrice)) return NoGold;
    if (!isForGold && !p.pay(kMerit, p.onLine("training_merit", p.building(buildings::Academy), p.level())))
        return NoMerit;
    p.wait(cooldowns::HardTrain);
    teach(*hero, drillOf(p));
    return Done;
}

void addTraining(Messages& m) {
    m.on(messages.train, train);
    m.on(messages.drill, drill);

    m.on(messages.changeTraining, [](Player& p, int id, int mode) -> ReplyTo<ChangeTraining> { // a better one
        using enum ChangeTraining;
        auto task = findTask(p, id);
        auto hero = p.findHero(id);
        // The mode can only go up, so paying again for the present one or a lower one is
        // impossible. The price is that of the new mode in full.
        if (!hero || !task || mode <= task->mode || mode >= int(std::size(training::kModes))) return Illegal;
        if (p.vipLevel() < training::kModes[mode].vipLevel) return Illegal;
        if (hasLearnedAll(p, *hero)) return Complete;
        if (!p.pay(kGold, training::kModes[mode].gold)) return NoGold;
        task->mode = mode;
        // Now gold has been spent on it, so findWhoMakesRoom has to pass it over.
        task->isFree = false;
        return Done;
    });

    m.on(messages.endTraining, [](Player& p, int id) -> Reply { // early
        auto task = findTask(p, id);
        if (!task) return Illegal;
        endTraining(p, *task);
        return Done;
    });

    m.on(messages.buyTrainingPlace, [](Player& p) -> ReplyTo<Pay> { // a place for one more
        const int places = p.trainings.places;
        if (!training::checkShowBuyPosition(places, p.vipLevel())) return Illegal;
        // The price follows from the places he has now, so it is worked out before the number
        // grows.
        if (!p.pay(kGold, training::getBuyPositionCost(places))) return Pay::NoGold;
        p.trainings.places = places + 1;
        return Done;
    });

    m.on(messages.rebirth, [](Player& p, int id) -> ReplyTo<Rebirth> { // he falls back, but may rise higher
        constexpr int kFall = 20, kHigher = 10;
        auto hero = p.findHero(id);
        if (!hero) return Illegal;
        // Both are read before anything changes. With next at 60, a hero of level 62 falls to 42,
        // loses his experience and gets 70 as his reborn level.
        const int level = hero->level, next = nextRebirth(*hero);
        if (level < next) return Rebirth::LevelTooLow;
        hero->level = level - kFall;
        hero->experience = 0;
        hero->rebornLevel = next + kHigher;
        return Done;
    });

    m.on(messages.training, [](Player& p, int id) -> Reply { // what does he do?
        const auto task = findTask(p, id);
        return {id, task ? task->json : Json::Value()};
    });
}

void addEducation(Messages& m) {
    m.on(messages.educate, [](Player& p, int id, int kind) -> ReplyTo<Educate> { // roll his attributes anew
        using enum Educate;
        auto hero = p.findHero(id);
        if (!hero || kind < 0 || kind >= int(std::size(training::kEducations))) return Illegal;
        const training::Education& education = training::kEducations[kind];
        const int most = training::getMostEducation(hero->level, education);
        // Entries 0 to 2 are what he has; 3 to 5 are the roll that awaits a decision, or -1 when
        // there is none.
        Json::Value& attributes = hero->learned();
        if (attributes.get(3, -1).asInt() >= 0) return Illegal; // he hasn't decided about the last ones
        // Complete only when even the lowest has reached the limit. The loop below relies on this:
        // if nothing could grow, it would never find a gain and never end.
        if (std::min({attributes[0].asInt(), attributes[1].asInt(), attributes[2].asInt()}) >= most)
            return Complete;
        if (!p.pay(kGold, education.gold)) return NoGold;
        if (!education.gold && !p.pay(kMerit, training::getEducationMerit(p.level()))) return NoMerit;
        did(p, Deed::Educate);
        const bool isScholar = stratagems::isScholar(p.world.fightTables.hero(id).soldier);
        int room = 0; // for what serves him
        for (int i = 0; i < 3; ++i) {
            if (training::isOfUse(i, isScholar)) room += std::max(0, most - attributes[i].asInt());
        }
        // For gold, what serves the hero must gain at least this much. A plain lesson gets a bound
        // that cannot be missed: three changes of at least -step each never add up to less than -3
        // * step.
        const int leastUse = education.gold ? training::getLeastGain(education, room) : -3 * education.step;
        // A lesson takes here what it gives there, and gives more: of the plain ones he has to know what
        // serves his hero. Whoever has nothing to lose, or hardly anything to learn, only wins.
        constexpr int kTries = 200;
        // The starting values force a first roll. At first a roll needs a gain above half a step
        // and at least one loss: with step 10, +8, +2, -3 passes, while +4, +3, -2 is rolled
        // again. Once the tries are used up, any gain will do. The bound on use holds throughout.
        for (int tries = 0, gain = 0, least = 0, use = leastUse;
             use < leastUse || (tries < kTries ? gain <= education.step / 2 || least >= 0 : gain <= 0);
             ++tries) {
            gain = least = use = 0;
            for (int i = 0; i < 3; ++i) {
                const int now = attributes[i].asInt(), step = p.world.random(-education.step, education.step);
                // The upper bound is the larger of the limit and the present value, so nobody is
                // cut down to the limit. With a limit of 50, 48 and +7 give 50, a change of 2; 54
                // and +3 stay at 54. The change is taken after this, so that it counts what he
                // really gets.
                attributes[i + 3] = std::clamp(now + step, 0, std::max(now, most));
                const int change = attributes[i + 3].asInt() - now;
                gain += change;
                if (training::isOfUse(i, isScholar)) use += change;
                least = std::min(least, change);
            }
        }
        return Done;
    });

    const auto decide = [](Player& p, int id, bool isTaken) -> Reply {
        auto hero = p.findHero(id);
        if (!hero) return Illegal;
        Json::Value& attributes = hero->learned();
        for (int i = 0; i < 3; ++i) {
            // The roll is cleared whether he takes it or not, which allows the next lesson. Taking
            // a second time finds -1 and changes nothing.
            const int rolled = std::exchange(attributes[i + 3], -1).asInt();
            if (isTaken && rolled >= 0) attributes[i] = rolled;
        }
        return Done;
    };
    m.on(messages.takeEducation, [decide](Player& p, int id) -> Reply { return decide(p, id, true); });
    m.on(messages.refuseEducation, [decide](Player& p, int id) -> Reply { return decide(p, id, false); });
}

// One hero gives another most of what he has learned and begins anew. Once each.
ReplyTo<Inherit> inherit(Player& p, int from, int to, int kind, bool isEducated) {
    using enum Inherit;
    auto giver = p.findHero(from), heir = p.findHero(to);
    if (!giver || !heir || from == to || kind < 0 || kind > 1) return Illegal;
    const auto way = inheritance::Kind(kind);
    const int price = inheritance::getCostSivler(p.level(), giver->level, giver->rebornLevel);
    // Only the normal way costs silver; the other is paid in gold alone.
    const int silver = way == inheritance::Normal ? price : 0;
    const auto growthOf = [](const Hero<>& hero) -> inheritance::Growth {
        const Json::Value& bonuses = hero.learned();
        return {hero.level, nextRebirth(hero), {bonuses[0].asInt(), bonuses[1].asInt(), bonuses[2].asInt()}};
    };
    // Both are worked out from values copied before any change. If the heir would end up just as
    // he is, the answer is NoGain and nothing is paid.
    const inheritance::Growth own = growthOf(*heir),
                              then = inheritance::getHeir(way, isEducated, growthOf(*giver), own);
    if (giver->hasGiven) return HasGiven;
    if (heir->hasInherited) return HasInherited;
    if (then == own) return NoGain;
    if (p[kSilver] < silver) return NoSilver;
    if (!p.pay(kGold, inheritance::getTotalGold(way, isEducated))) return NoGold;
    p.pay(kSilver, silver);

    heir->level = then.level;
    heir->rebornLevel = then.rebornLevel;
    for (size_t i = 0; i < then.bonuses.size(); ++i) heir->learned()[Json::ArrayIndex(i)] = then.bonuses[i];
    // Giving and inheriting are marked apart, so a hero who has inherited may still give once
    // himself, and the other way round.
    heir->hasInherited = 1;

    const Json::Value begun = newHero(p.world, from);
    giver->level = 1;
    giver->experience = giver->rebornLevel = 0;
    // Without isEducated the giver keeps his attributes and loses only level, experience and
    // reborn level. With it, the whole list becomes that of a newly made hero, including any roll
    // he had not decided about.
    if (isEducated) giver->learned() = Hero(begun).learned();
    giver->hasGiven = 1;
    return Done;
}

} // namespace

void addHeroes(Messages& m) {
    addTavern(m);
    addFormations(m);
    addTraining(m);
    addEducation(m);
    m.on(messages.inherit, inherit);
}

} // namespace practice
