// The arena: whoever beats somebody above him takes his place. Lords challenge players too, whether they play
// or not. All come with full ranks and nobody loses a soldier. Whoever wins his own challenge has some
// prestige of it, also when he is the first of all. At the end of the year, on its fourth day at ten in the
// evening, the places are rewarded.
#include "practice/arena.h"
#include "practice/battles.h"
#include "practice/contender.h"
#include "practice/deeds.h"
#include "practice/foes.h"
#include "practice/goods.h"
#include "practice/ladder.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "rules/ArenaRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/battle/Lands.h"

#include <ranges>

namespace practice {

namespace {

constexpr int64_t kRest = 120;   // seconds from one challenge to the next
constexpr int kChallengeIn = 10; // hours, as a rule, until somebody challenges a player
constexpr int kSure = 9;         // victories in ten duels: for the taking

const Json::Value& arenaOf(const World& world) {
    return world.document["realm"]["arena"];
}

int64_t hourOf(const World& world) { // since 1970, as players see it
    return (world.now() + world.clock.zone()) / kHour;
}

int yearsRewarded(const World& world, int64_t hour) {
    return arena::getYearsRewarded(int(hour / 24 - world.firstDay()), int(hour % 24 * kHour));
}

// --- who may challenge whom

// Beyond the places that have rewards of their own stand those who have hardly begun: nobody stays there
// long.
int stepAt(int place) {
    return place > arena::kLastReward ? place / 10 : std::max(1, place / 40);
}

// The places that somebody may challenge: above him, the further the lower he stands. The best of all measure
// themselves against those who follow them.
std::vector<int> targetsOf(const Ladder& ladder, int place) {
    constexpr size_t kTargets = 5;
    std::vector<int> targets;
    for (int target = place - stepAt(place); target >= 1 && targets.size() < kTargets;
         target -= stepAt(place))
        targets.insert(targets.begin(), target);
    for (int target = place + 1; target <= ladder.size() && targets.size() < kTargets; ++target)
        targets.push_back(target);
    return targets;
}

// Whoever began with him is always among them while he stands above him, in place of the next one.
std::vector<int> targetsOf(World& world, int player) {
    const Ladder ladder(world);
    const int place = ladder.placeOf(player), contender = ladder.placeOf(contenderOf(world, player));
    std::vector<int> targets = targetsOf(ladder, place);
    if (contender && contender < place && !std::ranges::count(targets, contender)) {
        *std::ranges::find_if(targets | std::views::reverse, [=](int target) { return target < place; }) =
            contender;
        std::ranges::sort(targets);
    }
    // Two with one face would be taken for one.
    std::vector<int> faces;
    for (int& target : targets) {
        const auto faceOf = [&](int at) -> int { return world.realm.record(ladder.at(at)).portrait; };
        const int next = target + 1;
        const bool mayMove = next < place && !std::ranges::count(targets, next) &&
                             ladder.at(target) != contenderOf(world, player);
        if (std::ranges::count(faces, faceOf(target)) && mayMove) target = next;
        faces.push_back(faceOf(target));
    }
    return targets;
}

// Also whom he has been shown, whoever has moved up beside them since.
bool mayChallenge(Player& p, int place, int goal) {
    const std::vector<Rival> shown = listOf<Rival>(p.arena.rivals); // himself first
    const auto isGoal = [=](const Rival& rival) { return rival.place == goal; };
    return std::ranges::count(targetsOf(p.world, p.id), goal) ||
           (!shown.empty() && shown[0].place == place && goal != place && std::ranges::any_of(shown, isGoal));
}

void climb(World& world, int who, int goal) { // without a duel, so that players stay where they are
    Ladder ladder(world);
    for (int place = ladder.placeOf(who); place > goal;) {
        int next = std::max(goal, targetsOf(ladder, place).front());
        while (next < place && world.realm.isPlayed(ladder.at(next))) ++next;
        if (next == place) return;
        ladder.exchange(place, next);
        place = next;
    }
}

void show(const Record& lord, int place, Json::Value& in) {
    Rival rival{in};
    rival.id = lord.id;
    rival.place = place;
    rival.name = lord.name;
    rival.level = lord.level;
}

// --- duels

Army armyOf(World& world, int who, int64_t time) {
    Army army;
    if (world.realm.isPlayed(who)) {
        Player player(world, who);
        army = practice::armyOf(player, time);
    } else {
        army = world.realm.armyOf(who);
    }
    fillRanks(army);
    return army;
}

// Against somebody who stands below him a lord lets younger men fight: fewer of them, who have learned so
// many percent of what his best ones know.
Army armyOf(World& world, int who, int64_t time, double percent) {
    Army army = armyOf(world, who, time);
    trainTo(army, percent);
    return army;
}

// Whom a player meets there: those of whom he has heard.
Army rivalOf(Player& p, int who) {
    if (who == contenderOf(p.world, p.id)) return contendingArmy(p);
    const Json::Value& men = std::as_const(p.state)["rivals"]["men"];
    return armyOf(p.world, who, p.now, men.get(std::to_string(who), 100).asDouble());
}

struct Duel {
    int attacker, defender;
    int places[2]; // before it
    bool isWon;
    int64_t time;
};

// The reports of a player's last duels stay as long as he can see them.
void remember(World& world, const Duel& duel, int who, int report, const Json::Value& battle) {
    constexpr Json::ArrayIndex kMost = 10;
    if (!world.realm.isPlayed(who)) return;
    const bool isAttacker = who == duel.attacker;
    const Record enemy = world.realm.record(isAttacker ? duel.defender : duel.attacker);
    Json::Value& duels = Arena{world.player(who)}.duels;
    PastDuel record{duels.append({})};
    record.isWon = duel.isWon == isAttacker;
    record.hasAttacked = isAttacker;
    record.placeBefore = duel.places[!isAttacker];
    record.placeAfter = Ladder(world).placeOf(who);
    record.kingdom = enemy.kingdom;
    record.name = enemy.name;
    record.level = enemy.level;
    record.time = duel.time;
    record.report = report;
    record.silver = 0;

    Json::Value& reports = world.document["realm"]["arena"]["reports"][std::to_string(who)];
    reports[std::to_string(report)] = writeJson(battle);
    Json::Value oldest;
    if (duels.size() > kMost && duels.removeIndex(0, &oldest))
        reports.removeMember(std::to_string(PastDuel{oldest}.report));
}

// Whoever plays just then hears at once who has come for his place.
void tellOfChallenge(World& world, const Duel& duel, const std::string& report) {
    if (!world.present.contains(duel.defender) || !world.talk.isNews(duel.time)) return;
    const std::string place = std::to_string(duel.places[1]), who = world.realm.nameOf(duel.attacker);
    const std::string words =
        duel.isWon ? who + " has won a duel against you in the arena, and your rank " + place +
                         " with it. \"My duels\" leads to him."
                   : who + " wanted your rank " + place + " in the arena. Your heroes have kept it.";
    sendNews(world, duel.defender, duel.time, News::Raid, {{"iap", false}, {"ct", words}, {"ba", report}});
}

std::string fightFor(World& world, int attacker, int defender, int64_t time, const Army& attack,
                     const Army& defence) {
    Ladder ladder(world);
    Duel duel{attacker, defender, {ladder.placeOf(attacker), ladder.placeOf(defender)}, false, time};
    Battle battle = fight(world, attack, defence);
    battle.report["tp"] = FightDuel::Lords;
    setHonour(battle.report, true);
    battle.report["bid"] = lands::kArena;
    duel.isWon = battle.grade > 0;
    const bool isRising = duel.isWon && duel.places[0] > duel.places[1];
    if (isRising) battle.report["rk"] = duel.places[1];
    if (duel.isWon)
        battle.report["ww"] =
            world.realm.gain(attacker, kPrestige, world.table("baseValue")["arena_reward_ww"].asInt());
    const std::string report = world.publish(reports::kLords, battle.report);
    if (isRising) {
        ladder.exchange(duel.places[0], duel.places[1]);
        world.chronicle.note({Event::Rank, time, attacker, defender, true, {duel.places[1]}, report});
    }
    for (const int who : {attacker, defender})
        remember(world, duel, who, std::stoi(report.substr(1)), battle.report);
    tellOfChallenge(world, duel, report);
    return report;
}

void challengePlayers(World& world, int64_t hour) {
    const Ladder ladder(world);
    for (int i = Realm::kLords + 1; i <= ladder.size(); ++i) {
        const int player = world.document["realm"]["ladder"]["players"][i - Realm::kLords - 1].asInt();
        const uint32_t luck = luckOf(player, int(hour));
        const int place = ladder.placeOf(player);
        const int rival = ladder.at(place + stepAt(place) * int(1 + luck / kChallengeIn % 5));
        const int64_t time = hour * kHour - world.clock.zone();
        if (luck % kChallengeIn == 0 && world.realm.find(rival))
            fightFor(world, rival, player, time, armyOf(world, rival, time), armyOf(world, player, time));
    }
}

// --- rewards

// What waits for him since then; null when he had no place, or has taken it.
Json::Value takeReward(Player& p, int year) {
    Json::Value reward;
    const Json::Value& rows = p.table("arena_reward");
    const int place = std::min<int>(p.arena.rewardedPlace, int(rows.size()));
    if (place < 1 || p.arena.hasReward) return reward;
    p.arena.hasReward = 1;
    const Json::Value& row = rows[place - 1];
    const double scale = arena::getRewardScale(year);
    reward[kGold] = row["gold"];
    reward[kSilver] = Json::Int64(row["sil"].asInt() * scale);
    reward[kPrestige] = Json::Int64(row["weiwang"].asInt() * scale);
    return reward;
}

// What nobody has drawn of the year before is paid later, by player.
void rewardPlaces(World& world, int64_t hour, std::map<int, Json::Value>& late) {
    const int lastYear = yearsRewarded(world, hour) - 2;
    const Json::Value players = world.document["realm"]["ladder"]["players"];
    for (const Json::Value& player : players) {
        if (!world.realm.isPlayed(player.asInt())) continue; // the operator has removed him
        Player p(world, player.asInt());
        const Json::Value waiting = takeReward(p, lastYear);
        for (const std::string& good : waiting.getMemberNames()) {
            Json::Value& sum = late[player.asInt()][good];
            sum = Json::Int64(sum.asInt64() + waiting[good].asInt64());
        }
        p.arena.rewardedPlace = Ladder(world).placeOf(player.asInt());
        p.arena.hasReward = 0;
    }
}

ReplyTo<Claim> drawReward(Player& p) {
    const Json::Value reward = takeReward(p, yearsRewarded(p.world, hourOf(p.world)) - 1);
    if (reward.isNull()) return Illegal;
    give(p, reward);
    return Done;
}

// A rival grows with each of so many steps: the last one at which a player still wins often enough, which
// winsAt(step, duels) tells by trying so many.
template <class WinsAt>
int findLastStep(int steps, const WinsAt& winsAt) {
    constexpr int kFew = 20, kMany = 100, kNear = 16; // duels; steps by which the few may be wrong
    const auto search = [&](int first, int last, int duels) {
        const auto isLeft = [&](int step) { return winsAt(step, duels); };
        return *std::ranges::partition_point(std::views::iota(first, last), isLeft) - 1;
    };
    const int about = search(1, steps, kFew);
    return search(std::max(1, about - kNear), std::min(steps, about + kNear), kMany);
}

// Whom the lords above him send against him, by their numbers, as many percent of their strength: younger
// men, or veterans. The nearest leaves him most of ten duels, the next ones fewer and fewer. So one place
// always is safe to take, and one that is worth more asks for courage. Only among the best everybody comes as
// he is.
Json::Value chooseMen(World& world, const Army& own, const std::vector<int>& places, int contender) {
    constexpr int kBest = 60, kBold = 2;                     // places; victories of ten against the highest
    constexpr double kLeast = 40, kMost = 250, kStep = 0.25; // percent: a few of them decide
    std::vector<int> rivals;
    for (const int place : places | std::views::reverse) {
        const int rival = Ladder(world).at(place);
        if (place > kBest && world.realm.find(rival) && rival != contender) rivals.push_back(rival);
    }
    Json::Value men;
    for (size_t i = 0; i < rivals.size(); ++i) {
        const int chances = kSure - (kSure - kBold) * int(i) / std::max(1, int(rivals.size()) - 1);
        const int steps = findLastStep(int((kMost - kLeast) / kStep), [&](int step, int duels) {
            return wins(world, own, armyOf(world, rivals[i], 0, kLeast + kStep * step), chances, duels);
        });
        men[std::to_string(rivals[i])] = kLeast + kStep * steps;
    }
    return men;
}

// How often he would beat each of those whom he may challenge: reckoned when he looks, and not again while
// his army is as it was. Lords choose their men once a day and when he has another place, but not because he
// stands better now: that is his own merit.
void weighRivals(Player& p) {
    const Ladder ladder(p.world);
    const int place = ladder.placeOf(p.id), today = int(p.world.clock.day(p.now));
    const Army own = armyOf(p.world, p.id, p.now);
    const Json::Value known = std::as_const(p.state)["rivals"];
    const bool isNew = known["place"] != place || known["day"] != today;
    const std::vector<int> places =
        place && !own.troops.empty() ? targetsOf(p.world, p.id) : std::vector<int>();
    Json::Value& now = p.state["rivals"] = Json::objectValue;
    now["own"] = own;
    now["place"] = place;
    now["day"] = today;
    now["men"] = isNew ? chooseMen(p.world, own, places, contenderOf(p.world, p.id)) : known["men"];
    for (const int target : places) {
        const int rival = ladder.at(target);
        const std::string id = std::to_string(rival);
        const bool isSame = !isNew && known["own"] == now["own"] && !p.world.realm.isPlayed(rival);
        const Json::Value before = isSame ? known["chances"][id] : Json::Value();
        now["chances"][id] =
            before.isNull() ? Json::Value(foretell(p.world, own, rivalOf(p, rival))) : before;
        if (now["men"].get(id, 100).asDouble() < 100) // of whom he sends only some
            now["atHome"][id] = Json::Int64(countSoldiers(armyOf(p.world, rival, p.now)));
    }
}

ReplyTo<FightInArena> challenge(Player& p, int enemy, int enemyPlace, int place) {
    using enum FightInArena;
    const Ladder ladder(p.world);
    if (p.arena.restsUntil > p.now) return Cooling;
    if (p.arena.left < 1) return NoneLeft;
    if (ladder.at(enemyPlace) != enemy) return RivalMoved;
    if (ladder.placeOf(p.id) != place) return PlayerMoved;
    if (!mayChallenge(p, place, enemyPlace)) return Illegal;
    if (armyOf(p).troops.empty()) return NoHeroes;
    p.arena.left -= 1;
    p.arena.restsUntil = p.now + kRest;
    did(p, Deed::ArenaFight);
    announce(p, fightFor(p.world, p.id, enemy, p.now, armyOf(p.world, p.id, p.now), rivalOf(p, enemy)),
             FightDuel::Lords);
    return Done;
}

} // namespace

void passArena(World& world) {
    constexpr int64_t kLongest = 8 * 24; // the duels before that have been forgotten, but no reward is
    Json::Value& passed = world.document["realm"]["arena"]["hour"];
    const int64_t now = hourOf(world);
    if (passed.isNull()) passed = Json::Int64(now);
    std::map<int, Json::Value> late;
    for (int64_t hour = passed.asInt64() + 1; hour <= now; ++hour) {
        passed = Json::Int64(hour);
        if (hour >= now - kLongest) attempt("duels", [&] { challengePlayers(world, hour); });
        if (yearsRewarded(world, hour) > yearsRewarded(world, hour - 1)) rewardPlaces(world, hour, late);
    }
    for (const auto& [player, gift] : late)
        sendGift(world, player, world.now(), "Your prizes from the arena were still waiting.", gift);
}

std::string findArenaReport(const World& world, const std::string& player, const std::string& report) {
    return arenaOf(world)["reports"][player][report].asString();
}

void joinLadder(Player& p) {
    Ladder ladder(p.world);
    if (p.level() >= opening::kArena && !ladder.placeOf(p.id)) ladder.join(p.id);
}

void settleArena(Player& p) {
    const int place = Ladder(p.world).placeOf(p.id);
    p.info.rank = place;
    p.arena.place = place ? place : -1;
    p.arena.rivals = Json::arrayValue;
    if (!place) return;
    if (!p.arena.best || p.arena.best > place) p.arena.best = place;
    const auto add = [&](int at) {
        const Record lord = p.world.realm.record(Ladder(p.world).at(at));
        Json::Value& row = p.arena.rivals.append({});
        show(lord, at, row);
        Rival{row}.portrait = lord.portrait;
        return Rival{row};
    };
    add(place); // himself; the others follow
    for (const int target : targetsOf(p.world, p.id)) {
        Rival rival = add(target);
        const Json::Value& known = std::as_const(p.state)["rivals"];
        const std::string id = std::to_string(rival.id);
        if (known["place"] != place || !known["chances"].isMember(id)) continue;
        rival.victories = known["chances"][id].asInt();
        rival.menAtHome = known["atHome"].get(id, 0).asInt();
    }
}

void climbInArena(Player& p) {
    constexpr int kTried = 20; // duels
    const auto isAhead = [&](const Lord& lord) { return lord.level >= p.level(); };
    climb(p.world, p.id, 1 + int(std::ranges::count_if(p.world.realm.lords(), isAhead)));
    // On to where nobody above him is there for the taking: those are the rivals between whom he can choose.
    const Army own = armyOf(p.world, p.id, p.now);
    const auto isEasy = [&](int place) {
        const int rival = Ladder(p.world).at(place);
        return wins(p.world, own, armyOf(p.world, rival, p.now), kSure, kTried);
    };
    for (int place = Ladder(p.world).placeOf(p.id); place > 1;) {
        const std::vector<int> above = targetsOf(Ladder(p.world), place);
        const auto next = std::ranges::find_if(above, isEasy);
        if (next == above.end() || *next > place) return;
        climb(p.world, p.id, *next);
        if (std::exchange(place, Ladder(p.world).placeOf(p.id)) == place) return;
    }
}

bool comeForPlace(Player& p, int lord) {
    const int place = Ladder(p.world).placeOf(p.id);
    climb(p.world, lord, place + 1);
    fightFor(p.world, lord, p.id, p.now, contendingArmy(p), armyOf(p.world, p.id, p.now));
    return Ladder(p.world).placeOf(lord) == place;
}

// Whoever names one of them hears of the duel that he would fight with him now.
Reply showRivals(Player& p, std::optional<int> rival) {
    weighRivals(p);
    settleArena(p);
    Reply shown{0, p.arena.json};
    const Ladder ladder(p.world);
    const std::vector<int> targets = targetsOf(p.world, p.id);
    if (rival && std::ranges::count(targets, ladder.placeOf(*rival))) {
        Json::Value duel;
        duel["battle"] = battleAhead(p, rivalOf(p, *rival), FightDuel::Lords, *rival);
        duel["battle"]["aad"] = armyOf(p.world, p.id, p.now);
        duel["battle"]["bid"] = lands::kArena;
        setHonour(duel["battle"], true);
        shown.msg.append(duel);
    }
    return shown;
}

void addArena(Messages& m) {
    m.on(messages.arena, showRivals);
    m.on(messages.restForArena, [](Player& p) -> ReplyTo<Pay> {
        if (!p.pay(kGold, arena::getClearCdPrice(p.arena.restsUntil - p.now))) return Pay::NoGold;
        p.arena.restsUntil = 0;
        return Done;
    });
    m.on(messages.buyArenaFight, [](Player& p) -> ReplyTo<Pay> {
        if (p.arena.left > 0) return Illegal;
        if (!p.pay(kGold, arena::getTryPrice(p.arena.bought))) return Pay::NoGold;
        p.arena.left = 1;
        p.arena.bought += 1;
        return Done;
    });
    m.on(messages.arenaRanks, [](Player& p) -> Reply {
        constexpr int kShown = 100;
        const auto row = [&](int place) {
            const Record lord = p.world.realm.record(Ladder(p.world).at(place));
            Json::Value shown;
            show(lord, place, shown);
            shown["ek"] = lord.kingdom;
            return shown;
        };
        Json::Value ranking;
        for (int place = 1; place <= kShown; ++place) ranking["hrl"].append(row(place));
        if (const int own = Ladder(p.world).placeOf(p.id)) ranking["mr"] = row(own);
        return ranking;
    });
    m.on(messages.claimArenaPrize, drawReward);
    m.on(messages.fightInArena, challenge);
}

} // namespace practice
