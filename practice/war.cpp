/*
 * Runs a war between the kingdoms as a row of timed steps: the lists open and close, two battles
 * with their duels follow, and a reckoning ends it. passWar() catches up on the steps that are due
 * and hands each to War::take(), which works on the JSON saved under realm/war. The first battle's
 * victor fills the empty side of the second, and the second gives the crown. Only players are
 * saved on the lists; lords are worked out anew at each look, from levels and from luck by id and
 * year, so those must not depend on the moment of asking.
 */
#include "practice/war.h"

#include "practice/battles.h"
#include "practice/goods.h"
#include "practice/ladder.h"
#include "practice/lists.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/battle/TeamKind.h"

#include <utility>

namespace practice {

namespace {

using namespace calendar::war;
using kingdomwar::kRoom;

// Added to a year or to a small number, so that one id or year has a separate luck for each
// purpose. The gaps of a thousand keep the sums of one kind from running into the next.
enum Luck { Zeal = 1100, Fortune = 2100, Choice = 3100, Generosity = 4100 }; // by year

// A war, step by step: how many have passed is saved, so that it never matters who looks or when. A battle's
// are its beginning, the duels and the end.
constexpr int kStepsABattle = kDuels + 2;
// Steps is how many a whole war has. The saved count is divided by it, so another number of duels
// would give counts already saved another meaning.
enum Step { Opening, Closing, Battles, Reckoning = Battles + 2 * kStepsABattle, Steps };

// The minute of the day at which a step falls due. Within a battle, place 0 is its beginning, 1 to
// kDuels are the duels and kDuels + 1 is the end: step Battles + kStepsABattle + 1 gives battle 1,
// place 1, the first duel of the second battle.
int minuteOf(int step) {
    if (step == Opening) return kPhases[SignUp - 1].begin;
    if (step == Closing) return kPhases[SignUp - 1].end;
    if (step == Reckoning) return kLastClaim;
    const int battle = (step - Battles) / kStepsABattle, place = (step - Battles) % kStepsABattle;
    return !place            ? kGatherings[battle].begin
           : place <= kDuels ? getDuel(battle, place - 1)
                             : kGatherings[battle].end;
}

// A year has four days, one for each season, and the war falls on the summer one.
int64_t dayOf(const World& world, int64_t year) {
    return world.firstDay() + 4 * year + calendar::Summer;
}

// Here steps are counted on through all years: step 2 * Steps + 1 is the Closing of year 2.
int64_t timeOf(const World& world, int64_t step) {
    return world.timeOf(dayOf(world, step / Steps), minuteOf(int(step % Steps)));
}

// Asks the living realm, even when the war is judged by the lords of an earlier day. Whoever is
// neither a lord nor a player has level 0.
int levelOf(World& world, int who) {
    const auto lord = world.realm.find(who);
    return lord ? lord->level : world.realm.isPlayed(who) ? int(world.realm.deeds(who).level) : 0;
}

} // namespace

War::War(World& world) : War(world, world.hour(), world.realm) {}

// war_ refers into the world's document, so whatever is written to it is saved with the world.
// Lords and armies come from the given realm, which may be that of a past day, while players'
// deeds and gains go through world_.realm.
War::War(World& world, const calendar::Hour& now, Realm& realm)
    : world_(world), war_(world.document["realm"]["war"]), now_(now), realm_(realm) {}

// The year of the last step taken, counted from 0, or -1 before the first war. With steps at 1 and
// at Steps alike it is 0; only the next Opening, at Steps + 1, makes it 1. So after the Reckoning
// a war is still the current one.
int64_t War::year() const {
    return (war_["steps"].asInt64() + Steps - 1) / Steps - 1;
}

bool War::isToday() const {
    return year() >= 0 && now_.day == dayOf(world_, year());
}

// --- who takes part

// No kingdom sends more strong ones than the others.
std::vector<std::pair<int, int>> War::lordsOf(int kingdom) {
    // Each place has its own stretch of the sign-up time, in which one lord comes. It must be at
    // least a minute long, as luck is divided by it below.
    constexpr int kPause = (kPhases[SignUp - 1].end - kPhases[SignUp - 1].begin) / kRoom;
    const Roll<Lord> lords = realm_.lords();
    std::vector<const Lord*> all, own;
    for (const Lord& lord : lords) {
        if (lord.level >= events::kWar.level) all.push_back(&lord);
    }
    // The strongest first. The own ones are copied in the same order, so that among equally near
    // levels the search below takes the first of them.
    std::ranges::sort(all, std::greater(), &Lord::level);
    std::ranges::copy_if(all, std::back_inserter(own),
                         [kingdom](const Lord* lord) { return lord->kingdom == kingdom; });
    std::vector<std::pair<uint32_t, int>> willing;
    for (size_t i = 0; i < size_t(kRoom) && !own.empty(); ++i) {
        // Samples the levels of all kingdoms' lords at even distances. Were there three times
        // kRoom lords, it would look at ranks 0, 3, 6 and so on, and each kingdom sends whoever of
        // its own is nearest to that level.
        const int level = all[i * all.size() / kRoom]->level;
        const auto equal = std::ranges::min_element(
            own, {}, [level](const Lord* lord) { return std::abs(lord->level - level); });
        willing.emplace_back(luckOf((*equal)->id, Zeal + int(year())), (*equal)->id);
        // Nobody may be chosen twice. A kingdom with fewer lords than kRoom sends them all, and
        // the loop ends when none is left.
        own.erase(equal);
    }
    // Sorting by luck mixes strong and weak, so that the strongest don't always come first.
    std::ranges::sort(willing);
    std::vector<std::pair<int, int>> list;
    for (const auto& [luck, id] : willing)
        list.emplace_back(kPhases[SignUp - 1].begin + kPause * int(list.size()) + int(luck % kPause), id);
    return list;
}

// Players with the minute they signed up, and lords whose minute has come, in order of arrival.
// Lords only fill the room that players leave. On any other day than the war's the list is empty.
std::vector<int> War::listOf(int kingdom) {
    if (!isToday()) return {};
    std::vector<std::pair<int, int>> places, lords = lordsOf(kingdom);
    for (const Json::Value& player : war_["listed"]) {
        if (player["kid"] == kingdom) places.emplace_back(player["minute"].asInt(), player["pi"].asInt());
    }
    std::erase_if(lords, [&](const auto& lord) { return lord.first > now_.getMinuteOfDay(); });
    // Doesn't fall below zero, since signUp() lets a player into a full list only in place of a
    // lord.
    const size_t room = size_t(kRoom) - places.size();
    for (const Ladder ladder(world_); lords.size() > room;) { // seldom more than one
        // The lord furthest down the ladder goes first: a greater place is a worse one.
        lords.erase(std::ranges::max_element(lords, {},
                                             [&](const auto& lord) { return ladder.placeOf(lord.second); }));
    }
    places.insert(places.end(), lords.begin(), lords.end());
    std::ranges::sort(places);
    std::vector<int> list;
    for (const auto& [minute, id] : places) list.push_back(id);
    return list;
}

bool War::isListed(int player) const {
    return isToday() &&
           std::ranges::any_of(war_["listed"], [&](const Json::Value& one) { return one["pi"] == player; });
}

// Gives true also to one who is listed already, without a second entry. It doesn't look at the
// phase of the war itself.
bool War::signUp(int player) {
    const int kingdom = int(world_.realm.deeds(player).kingdom);
    if (isListed(player)) return true;
    const std::vector<int> list = listOf(kingdom);
    if (list.size() >= size_t(kRoom)) {
        const Ladder ladder(world_);
        const int place = ladder.placeOf(player);
        // Only a lord gives way, and only one who stands below the player on the ladder. Nothing
        // strikes him off here: listOf() leaves him out as soon as the player is saved.
        const auto makesRoom = [&](int other) {
            return world_.realm.find(other) && ladder.placeOf(other) > place;
        };
        if (!place || std::ranges::none_of(list, makesRoom)) return false;
    }
    Json::Value& listed = war_["listed"].append({});
    listed["pi"] = player;
    listed["kid"] = kingdom;
    listed["minute"] = now_.getMinuteOfDay();
    return true;
}

void War::withdraw(int player) {
    Json::Value left = Json::arrayValue;
    for (const Json::Value& one : war_["listed"]) {
        if (one["pi"] != player) left.append(one);
    }
    war_["listed"] = left;
}

// --- the battles, as they stand

int War::awaited() const {
    switch (getPhase(now_)) {
    case FirstBattle: return 0;
    case Truce:
    case SecondBattle: return 1;
    default: return -1;
    }
}

// Unlike awaited(), it has an answer from the closing of the lists to the end of the day: the
// first battle until that is over, then the second.
int War::shown() const {
    if (!isToday() || now_.getMinuteOfDay() < kPhases[SignUp - 1].end) return -1;
    return now_.getMinuteOfDay() >= kGatherings[0].end;
}

// Reads through a const reference, because jsoncpp would otherwise create the member that is asked
// for. A negative battle gives null, so the callers below need no check of their own.
const Json::Value& War::stateOf(int battle) const {
    return battle < 0 ? Json::Value::nullSingleton()
                      : std::as_const(war_)["battles"][Json::ArrayIndex(battle)];
}

// Both are -1 until the lists close; the second battle's first side stays -1 until the first
// battle is decided.
std::array<int, 2> War::kingdomsOf(int battle) const {
    const Json::Value& sides = stateOf(battle)["sides"];
    return sides.isNull() ? std::array{-1, -1} : std::array{sides[0].asInt(), sides[1].asInt()};
}

int War::victorOf(int battle) const {
    return stateOf(battle).get("victor", -1).asInt();
}

// -1 for whoever isn't listed and for those whose kingdom doesn't fight in this battle, or isn't
// yet known to.
int War::sideOf(int player, int battle) const {
    if (!isListed(player)) return -1;
    const std::array<int, 2> kingdoms = kingdomsOf(battle);
    const auto side = std::ranges::find(kingdoms, int(world_.realm.deeds(player).kingdom));
    return side == kingdoms.end() ? -1 : int(side - kingdoms.begin());
}

// The next duel still to come. One whose minute has begun no longer counts, so nobody can
// volunteer for it.
int War::duelOf(int battle) const {
    for (int number = 0; battle >= 0 && number < kDuels; ++number) {
        if (getDuel(battle, number) > now_.getMinuteOfDay()) return number;
    }
    return -1;
}

Muster War::musterOf(int battle) {
    return {world_, war_["team"], kGatherings[battle], now_};
}

War::Camp War::campOf(int battle, int side) {
    const Muster muster = musterOf(battle);
    const int kingdom = kingdomsOf(battle)[size_t(side)];
    Camp camp{muster.who({kingdom, listOf(kingdom)}), 0, {}};
    int boosts = 0;
    for (const Fighter& fighter : camp.armies) boosts += fighter.countBoosts();
    const Json::Value& duels = stateOf(battle)["duels"];
    // "duels" holds the side that won each one. From 0, 1, 0 side 0 gets two victories and one
    // defeat, side 1 the reverse.
    camp.victories = int(std::ranges::count(duels, Json::Value(side)));
    const calendar::Hours& hours = kGatherings[battle];
    // Clamped, so that the spirit stands still before the battle begins and after it ends.
    const int minutes = std::clamp(now_.getMinuteOfDay(), hours.begin, hours.end) - hours.begin;
    camp.spirit = kingdomwar::getSpirit(minutes, camp.victories, int(duels.size()) - camp.victories, boosts,
                                        int(muster.whoCheers(kingdom).size()));
    return camp;
}

// --- duels

// The level of lords who are his equals: theirs and their heroes' are the same, while a player's heroes lag
// behind.
int War::rankOf(int champion) {
    const int level = levelOf(world_, champion);
    if (!world_.realm.isPlayed(champion)) return level;
    int heroes = 0;
    const std::vector<Troop> troops = realm_.armyOf(champion).troops;
    for (const Troop& troop : troops) heroes += troop.level;
    // Three parts his own level and two parts the average of his heroes. A player of level 60 with
    // heroes of 40, 45 and 50 ranks as (180 + 90) / 5 = 54. Without troops the heroes count as 0.
    return (3 * level + 2 * heroes / std::max(1, int(troops.size()))) / 5;
}

// Players first. Whoever meets somebody is chosen to be his equal.
std::array<int, 2> War::championsOf(int battle) {
    const Json::Value& state = stateOf(battle);
    std::array<int, 2> champions = {state["volunteers"][0].asInt(), state["volunteers"][1].asInt()};
    for (size_t side = 0; side < 2; ++side) {
        if (champions[side]) continue;
        std::vector<int> lords = listOf(kingdomsOf(battle)[side]);
        std::erase_if(lords, [&](int id) { return !world_.realm.find(id) || has(state["fought"], id); });
        if (lords.empty()) continue;
        // "fought" grows with every duel, so each has its own draw; counting it twice leaves the
        // odd numbers to the second battle.
        const uint32_t luck = luckOf(int(year()), Choice + 2 * int(state["fought"].size()) + battle);
        const int rival = champions[1 - side];
        const auto distance = [&, rank = rankOf(rival)](int id) {
            return std::abs(levelOf(world_, id) - rank);
        };
        // When neither side has a volunteer, side 0 draws a lord by luck, and side 1 then finds
        // him an equal.
        champions[side] = rival ? *std::ranges::min_element(lords, {}, distance) : lords[luck % lords.size()];
    }
    return champions;
}

bool War::hasFoughtDuel(int player, int battle) const {
    return has(stateOf(battle)["fought"], player);
}

// One place for each side, kept by whoever came first; asking again does no harm. Outside a battle
// awaited() is -1, which sideOf() turns into a refusal.
bool War::volunteer(int player) {
    const int battle = awaited(), side = sideOf(player, battle);
    if (side < 0 || duelOf(battle) < 0 || hasFoughtDuel(player, battle)) return false;
    Json::Value& place = war_["battles"][battle]["volunteers"][side];
    if (place != 0 && place != player) return false;
    place = player;
    return true;
}

void War::praise(int champion, int foe, bool hasWon) {
    if (!world_.realm.isPlayed(champion)) return;
    const int merit =
        world_.realm.gain(champion, kMerit, kingdomwar::getDuelMerit(levelOf(world_, champion), hasWon));
    sendNews(
        world_, champion, time(), News::Words,
        {{"ct", std::string(hasWon ? "You have beaten " : "You have lost to ") + world_.realm.nameOf(foe) +
                    " in a duel before both armies. You receive " + grouped(merit) + " merit."}});
}

// For honour: nobody loses soldiers in it.
void War::duel(int battle) {
    // Must be asked before the places are cleared, since it reads the volunteers from them.
    const std::array<int, 2> champions = championsOf(battle);
    Json::Value& state = war_["battles"][battle];
    state["volunteers"][0] = state["volunteers"][1] = 0;
    // Without two champions the duel is left out and counts for neither side. The places are free
    // again all the same.
    if (!champions[0] || !champions[1]) return;
    // Noted even if no fight follows below: a champion appears once in a battle.
    for (const int champion : champions) state["fought"].append(champion);
    const Army armies[] = {realm_.callUp(champions[0]), realm_.callUp(champions[1])};
    if (!countSoldiers(armies[0]) || !countSoldiers(armies[1])) { // somebody has sent his men away since
        // Whoever still has men wins without a fight and without merit. If both have none, it goes
        // to side 1.
        state["duels"].append(countSoldiers(armies[0]) ? 0 : 1);
        return;
    }
    Battle fought = fight(world_, armies[0], armies[1]);
    const bool isWon = fought.grade > 0;
    state["duels"].append(isWon ? 0 : 1);
    praise(champions[0], champions[1], isWon);
    praise(champions[1], champions[0], !isWon);
    constexpr int64_t kLatest = 60; // seconds; what came before is seen by its score
    // A duel caught up on later still counts for the battle, but its report is published only when
    // somebody watches and it is fresh.
    if (world_.atWar.empty() || time() + kLatest < world_.now()) return;
    fought.report["tp"] = FightDuel::Lords;
    setHonour(fought.report);
    Json::Value told;
    told["ad"] = world_.publish(reports::kLords, fought.report);
    tellWatchers(told);
}

// --- what happens, seen or not

void passWar(World& world) {
    constexpr int64_t kYears = 25; // that anybody remembers
    Json::Value& steps = world.document["realm"]["war"]["steps"];
    int64_t next = steps.asInt64();
    if (timeOf(world, next) > world.now()) return;
    // Whole years since the first Opening.
    const int64_t present = (world.now() - timeOf(world, 0)) / calendar::kYear;
    std::optional<Realm> then; // all lords on an earlier day
    // Wars too long ago are skipped, not played. In year 30 with no step taken it starts at 5 *
    // Steps, which is an Opening, so no war is entered halfway through a skip.
    for (next = std::max(next, (present - kYears) * Steps); timeOf(world, next) <= world.now(); ++next) {
        // Comes before take(), because year() is worked out from this count.
        steps = Json::Int64(next + 1);
        const int64_t time = timeOf(world, next);
        const bool isPresent = world.clock.day(time) == world.clock.day(world.now());
        // Built once for each past war, as all its steps fall on one day, and also when the
        // catching up starts in the middle of one.
        if (!isPresent && (!then || next % Steps == Opening)) then.emplace(world, time);
        War(world, world.hourAt(time), isPresent ? world.realm : *then).take(int(next % Steps));
    }
}

void War::take(int step) {
    using enum kingdomwar::News;
    const auto cry = [&](kingdomwar::News news) { world_.talk.cry(time(), {Talk::KingdomWar, int(news)}); };
    if (step == Opening) {
        // Spoils can be claimed until the next war opens; what is left is sent now. Cheers must be
        // paid before their list is emptied below.
        paySpoils();
        payCheers(); // when nobody has looked for many years
        Json::Value battle;
        battle["duels"] = battle["fought"] = Json::arrayValue;
        battle["volunteers"][0] = battle["volunteers"][1] = 0;
        war_["listed"] = war_["team"] = war_["cheers"] = war_["battles"] = Json::arrayValue;
        for (int i = 0; i < 2; ++i) war_["battles"].append(battle);
        return cry(Lists);
    }
    if (step == Closing) {
        // Two kingdoms challenge the crown's. Where nobody wears it, the mightiest one awaits the victor.
        int highest = king().isNull() ? 0 : king()["ki"].asInt();
        for (int kingdom = 1; king().isNull() && kingdom < kKingdoms; ++kingdom) {
            // Only a greater force displaces another, so among equals the lowest number stays.
            if (forceOf(kingdom) > forceOf(highest)) highest = kingdom;
        }
        for (int kingdom = 0; kingdom < kKingdoms; ++kingdom) {
            // If kingdom 1 has the crown, 0 and 2 fight the first battle, and its victor meets 1
            // in the second.
            if (kingdom != highest) war_["battles"][0]["sides"].append(kingdom);
        }
        // Marks the victor as unknown. Left empty, the place would be read as 0, which is a
        // kingdom.
        war_["battles"][1]["sides"][0] = -1;
        war_["battles"][1]["sides"][1] = highest;
        return cry(ListsClosed);
    }
    if (step == Reckoning) {
        world_.atWar.clear(); // watchers go without a word
        return payCheers();
    }

    const int battle = (step - Battles) / kStepsABattle, place = (step - Battles) % kStepsABattle;
    if (!place) return cry(battle ? SecondBegins : FirstBegins);
    if (place > kDuels) {
        decide(battle);
        return cry(battle ? SecondOver : FirstOver);
    }
    // An unseen battle is decided by dice, which take no account of duels.
    if (isSeen(battle)) duel(battle);
}

// Worth fighting out if the news is still fresh for somebody, or if a listed player stands on
// either side.
bool War::isSeen(int battle) const {
    return world_.talk.isNews(time()) || std::ranges::any_of(war_["listed"], [&](const Json::Value& one) {
               return sideOf(one["pi"].asInt(), battle) >= 0;
           });
}

// Squares let a few strong lords outweigh many weak ones: levels 50 and 60 make 2500 + 3600 =
// 6100. Players don't count, as this is for battles without them and for finding the mightiest
// kingdom.
int64_t War::forceOf(int kingdom) {
    int64_t force = 0;
    for (const auto& [minute, id] : lordsOf(kingdom)) {
        const int64_t level = realm_.find(id)->level;
        force += level * level;
    }
    return force;
}

War::Result War::throwDice(int battle) {
    const std::array<int, 2> kingdoms = kingdomsOf(battle);
    const uint32_t luck = luckOf(int(year()), Fortune + battle);
    // From 80 to 120. At 90, a force of 6100 beats one of 5400, since 549000 is more than 540000;
    // a draw goes to side 1.
    const int64_t chance = 80 + luck % 41; // in a hundred, for equals
    const int victor = forceOf(kingdoms[0]) * chance > forceOf(kingdoms[1]) * 100 ? 0 : 1;
    // One of the strongest has led them.
    constexpr size_t kLeaders = 5;
    std::vector<std::pair<int, int>> lords = lordsOf(kingdoms[size_t(victor)]);
    std::ranges::sort(lords, std::greater(),
                      [&](const auto& lord) { return realm_.find(lord.second)->level; });
    const size_t leaders = std::min(lords.size(), kLeaders);
    // Divided by 41 first, so that the leader doesn't hang on the same remainder as the victory.
    // With no lords the leader is 0, and there is no report.
    return {victor, leaders ? lords[luck / 41 % leaders].second : 0, ""};
}

War::Result War::fightOut(int battle) {
    const std::array<int, 2> kingdoms = kingdomsOf(battle);
    std::vector<Fighter> fighters[2];
    Team teams[2];
    for (const int side : {0, 1}) {
        const Camp camp = campOf(battle, side);
        const auto [morale, anger] = camp.spirit;
        const std::vector<Army> armies = musterOf(battle).armies(
            camp.armies, kingdomwar::getMoraleBonus(morale) + kingdomwar::getAngerBonus1(anger),
            kingdomwar::getAngerBonus2(anger));
        teams[side].name = kingdomName(kingdoms[size_t(side)]);
        for (size_t i = 0; i < armies.size(); ++i) {
            // Left out of both lists together: fighters, armies and the report's entries must keep
            // the same index, or rewards would go to the wrong man.
            if (!countSoldiers(armies[i])) continue; // he has sent them away since he signed up
            teams[side].armies.push_back(armies[i]);
            fighters[side].push_back(camp.armies[i]);
        }
    }
    const TeamBattle fought = teamFight(world_, teams[0], teams[1], kingdomwar::kLines, TeamWar);
    Result result{fought.isWon ? 0 : 1, 0, world_.publish(reports::kTeams, fought.report)};
    world_.keepReport(result.report); // the history books show it

    // He leads them who has beaten most. Among equals it is he who has encouraged his men more often.
    std::pair<int, int> mostDeeds(-1, 0);
    for (const int side : {0, 1}) {
        const bool hasWon = side == result.victor;
        for (Json::ArrayIndex i = 0; i < fighters[side].size(); ++i) {
            const int id = fighters[side][i].id;
            const Json::Value& entry = fought.report["ai"][side][i];
            const std::pair deeds(entry["wn"].asInt(), fighters[side][i].countBoosts());
            // Pairs compare wins first: 3 wins and 1 boost beat 2 wins and 9, but lose to 3 wins
            // and 2. Starting from -1, even a man without a win can lead.
            if (hasWon && deeds > mostDeeds) {
                mostDeeds = deeds;
                result.leader = id;
            }
            if (world_.realm.isPlayed(id)) payFighter(id, entry, kingdoms[size_t(1 - side)], hasWon, result);
        }
    }
    tellWatchers(result.report);
    return result;
}

void War::payFighter(int player, const Json::Value& entry, int foes, bool hasWon, const Result& result) {
    for (Json::Value& one : war_["listed"]) {
        // decide() gives spoils only to those marked here, so this comes before the early return.
        if (one["pi"] == player) one["hasFought"] = true;
    }
    const int wins = entry["wn"].asInt();
    const auto reward = kingdomwar::getReward(entry["lv"].asInt(), wins, hasWon);
    const int merit = world_.realm.gain(player, kMerit, reward.merit),
              silver = world_.realm.gain(player, kSilver, reward.silver);
    // The rewards are his already; only the message is spared, and only for a fighter who is
    // watching. Mere onlookers don't have it spared.
    if (const auto there = world_.atWar.find(player); there != world_.atWar.end() && there->second)
        return; // he sees it
    sendNews(world_, player, time(), News::Raid,
             {{"iap", true},
              {"ct", std::string("Your kingdom has ") + (hasWon ? "beaten " : "lost to ") +
                         kingdomName(foes) + " in the Kingdom War. Your men won " + std::to_string(wins) +
                         (wins == 1 ? " battle" : " battles") + " there. You receive " + grouped(merit) +
                         " merit and " + grouped(silver) + " silver."},
              {"ba", result.report}});
}

void War::tellWatchers(const Json::Value& report) {
    for (const auto& [player, isFighter] : world_.atWar)
        world_.pushes.push_back({player, messages.warBattle, Reply(0, report).msg});
}

void War::decide(int battle) {
    using enum kingdomwar::News;
    const auto [victor, leader, report] = isSeen(battle) ? fightOut(battle) : throwDice(battle);
    const std::array<int, 2> kingdoms = kingdomsOf(battle);
    const int winner = kingdoms[size_t(victor)], loser = kingdoms[size_t(1 - victor)];
    Json::Value& state = war_["battles"][battle];
    state["victor"] = victor;
    state["report"] = report;
    // Added after each battle, so one who cheered for both victors stands here twice and is
    // rewarded twice.
    for (const int player : musterOf(battle).whoCheers(winner)) war_["cheers"].append(player);
    world_.talk.cry(time(), {Talk::KingdomWar, int(battle ? CrownWon : FirstWon), winner, loser,
                             realm_.nameOf(leader), report});
    world_.talk.discuss({Event::War, time(), leader, 0, true, {winner, loser, battle}, report});
    if (!battle) {
        war_["battles"][1]["sides"][0] = winner;
        return;
    }
    // Before the entry for the history below, which names the king.
    crown(winner, leader);
    war_["spoils"] = Json::objectValue;
    for (const Json::Value& one : war_["listed"]) {
        const int player = one["pi"].asInt();
        // The mark may come from either battle, but only the final victor's people share the
        // spoils.
        if (one["kid"] != winner || !one["hasFought"].asBool()) continue;
        const bool isGenerous = int(luckOf(player, Generosity + int(year())) % 100) < kingdomwar::kGenerous;
        const int levies = kingdomwar::getKingsReward(musterOf(battle).countBoosts(player), isGenerous);
        war_["spoils"][std::to_string(player)] = Json::Int64(levies * world_.levyAt(levelOf(world_, player)));
    }

    constexpr Json::ArrayIndex kShown = 3;
    const Json::Value& first = war_["battles"][0];
    Json::Value& past = war_["wars"].append({});
    past["by"] = Json::Int64(calendar::kFirstYear + year());
    // "victor" is a side, not a kingdom. With sides 0 and 2 and victor 1, kingdom 2 has won and 0
    // has lost.
    past["fwi"] = first["sides"][first["victor"].asInt()];
    past["ffi"] = first["sides"][1 - first["victor"].asInt()];
    past["fb"] = first["report"];
    past["swi"] = past["wki"] = winner;
    past["sfi"] = loser;
    past["sb"] = report;
    past["kn"] = king()["na"];
    keepLatest(war_["wars"], kShown);
}

// --- the crown

const Json::Value& War::king() const {
    const Json::Value& kings = war_["kings"];
    return kings.empty() ? Json::Value::nullSingleton() : kings[kings.size() - 1];
}

void War::crown(int kingdom, int leader) {
    // Reigns have names, as eras have. Players choose one themselves when they like.
    constexpr const char* kTitles[kKingdoms][3] = {{"Huangchu", "Taihe", "Qinglong"},
                                                   {"Zhangwu", "Jianxing", "Yanxi"},
                                                   {"Huangwu", "Huanglong", "Jiahe"}};
    if (king()["id"] == leader && !king().isNull()) return; // his reign goes on
    Json::Value& kings = war_["kings"];
    // The old reign ends at the moment when the new one begins.
    if (!kings.empty()) kings[kings.size() - 1]["ey"] = Json::Int64(time());
    const Record record = realm_.record(leader);
    Json::Value& king = kings.append({});
    king["id"] = leader;
    king["na"] = record.name;
    king["hi"] = record.portrait;
    king["ki"] = kingdom;
    // By the year of the war: in year 4, kingdom 1 gets the second of its three, Jianxing.
    king["ti"] = kTitles[kingdom][year() % 3];
    king["sy"] = Json::Int64(time());
    sendNews(world_, leader, time(), News::Words,
             {{"ct", std::string("Nobody has done more for the victory of ") + kingdomName(kingdom) +
                         " than you: the crown is yours until the next war. Give your reign a title!"}});
}

int War::yearsOfReign() const {
    if (king().isNull()) return 0;
    const int64_t opened = world_.document["opened"].asInt64();
    const auto yearOf = [opened](int64_t time) { return (time - opened) / calendar::kYear; };
    // Counts calendar years and not time passed, the first included: crowned in year 4, he is in
    // his third year in year 6.
    return int(yearOf(world_.now()) - yearOf(king()["sy"].asInt64())) + 1;
}

// Needs a king, since the last entry is found by the list's size.
void War::setTitle(const std::string& title) {
    Json::Value& kings = war_["kings"];
    kings[kings.size() - 1]["ti"] = title;
}

// --- what is left to claim

int64_t War::takeCheer(int player) {
    Json::Value& cheers = war_["cheers"];
    const auto found = std::ranges::find(cheers, Json::Value(player));
    if (found == cheers.end()) return 0;
    takeOut(cheers, Json::ArrayIndex(found.index()));
    return kingdomwar::getCheerReward(levelOf(world_, player));
}

int War::claimCheer(int player) {
    return world_.realm.gain(player, kSilver, takeCheer(player));
}

// Silver that has been taken stays as 0, which tells it apart from never having had a share.
War::Spoils War::spoilsOf(int player) const {
    const Json::Value& silver = std::as_const(war_)["spoils"][std::to_string(player)];
    return silver.isNull() ? None : silver == 0 ? Taken : Waiting;
}

int64_t War::takeSpoils(int player) {
    // Set to 0 in the same step as it is read, so that a second claim finds nothing.
    return spoilsOf(player) == Waiting ? std::exchange(war_["spoils"][std::to_string(player)], 0).asInt64()
                                       : 0;
}

int War::claimSpoils(int player) {
    return world_.realm.gain(player, kSilver, takeSpoils(player));
}

void War::paySpoils() {
    for (const int player : numbersIn(war_["spoils"])) {
        if (spoilsOf(player) == Waiting)
            sendSilver(player, takeSpoils(player), "The king thanks all who fought for him in the last war.");
    }
}

void War::payCheers() {
    // Ends because takeCheer() removes an entry of the player at the front each time.
    while (!war_["cheers"].empty()) {
        const int player = war_["cheers"][0].asInt();
        sendSilver(player, takeCheer(player), "The side you cheered for has won.");
    }
}

void War::sendSilver(int player, int64_t silver, const std::string& words) {
    Json::Value gift;
    gift[kSilver] = Json::Int64(silver);
    sendGift(world_, player, time(), words, gift);
}

} // namespace practice
