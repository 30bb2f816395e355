/*
 * Plays a battle over mines one second at a time and catches up with the clock when it is called.
 * callLords() sets up the field and the lords from a seed of the day, reckon() advances time_ and
 * lets lords act whose turn has come, and finish() ranks the silver and empties men_. Lords and
 * players share go(), attack() and disturb(), which keep spots, head counts and owners in step.
 * Players stand behind the lords in men_, and several methods rely on that order. A player must
 * have entered before he moves, attacks, disturbs or asks for a map.
 */
#include "practice/mines.h"

#include "practice/battles.h"
#include "practice/messages.h"
#include "practice/muster.h"
#include "rules/Messages.h"

#include <cmath>
#include <numeric>
#include <ranges>

namespace practice {

namespace {

using calendar::mines::kFight;

constexpr int kLords = 100;          // of each kingdom
constexpr int64_t kVeinLasts = 300;  // seconds
constexpr int64_t kCalm = 120;       // after a lord has attacked a player; longer each time that he has won
constexpr int64_t kDisturbance = 30; // that a mine rests longer
constexpr size_t kRanking = 50;      // rows

// Ids up to Realm::kLords belong to lords, higher ones to players.
bool isPlayer(int id) {
    return id > Realm::kLords;
}

} // namespace

// --- the battle

void Mines::callLords() {
    day_ = world_.hour().day;
    time_ = begin_ = world_.timeOf(day_, kFight.begin);
    // All draws of random() come from this generator, so one call more, or in another order,
    // changes the rest of the day's battle.
    luck_.seed(luckOf(int(day_), kLords));
    field_ = {};
    for (const Json::Value& row : world_.table("mineFightInfo")) {
        mines::Spot& spot = field_.spots.emplace_back(row["level"].asInt());
        for (const Json::Value& neighbour : row["relationship"]) spot.neighbours.push_back(neighbour.asInt());
    }
    for (int kingdom = 0; kingdom < mines::kKingdoms; ++kingdom)
        field_.spots[size_t(mines::kCamps[size_t(kingdom)])].owner = kingdom;
    people_.assign(field_.spots.size(), {});
    // -1 stands for no trouble and gives no bonus.
    trouble_.fill(-1);
    vein_ = bold_ = 0;
    openVein();

    men_.clear();
    const Roll<Lord> all = world_.realm.lords();
    std::vector<Lord> lords(all.begin(), all.end());
    // Sorting by a number drawn from id and day shuffles the lords anew each day. The first kLords
    // of each kingdom in this order take part.
    std::ranges::sort(lords, {}, [&](const Lord& lord) { return luckOf(lord.id, int(day_)); });
    std::array<int, mines::kKingdoms> counts{};
    for (const Lord& lord : lords) {
        if (counts[size_t(lord.kingdom)]++ < kLords) men_.push_back({lord.id, lord.kingdom, lord.level});
    }

    // The weak dig at the edge, where a newcomer finds his like. In the middle the mighty are among
    // themselves.
    std::ranges::sort(men_, {}, [](const Man& man) { return std::pair(man.level, man.id); });
    // men_ is now in order of level, with the id to settle ties, so the index gives the rank. Of
    // 300 men, those at 0 to 119 have shares up to 39 and dare go to level 2, from 120 on to 3,
    // from 210 on to 4, from 270 on to 5.
    for (size_t i = 0; i < men_.size(); ++i) {
        const size_t share = 100 * i / men_.size();
        men_[i].highest = share < 40 ? 2 : share < 70 ? 3 : share < 90 ? 4 : 5;
    }
    // The first turns are spread over 41 seconds, so that the lords don't all set out at once.
    for (Man& lord : men_) {
        goHome(lord);
        lord.turn = time_ + random(0, 40);
    }
}

// Reckons up to but not including until, and the next call goes on from there. A time already
// reckoned changes nothing, and nothing is reckoned past the end. No deed of a lord may add or
// remove men, because the loop walks through men_ itself.
void Mines::reckon(int64_t until) {
    constexpr int64_t kJudgement = 5;
    for (until = std::min(until, end()); time_ < until; ++time_) {
        const int64_t passed = time_ - begin_;
        // callLords() has opened the first vein, hence nothing at second 0. The next ones come at
        // 300, 600 and so on.
        if (passed && passed % kVeinLasts == 0) openVein();
        if (passed % kJudgement == 0) judge();
        for (Man& man : men_) {
            if (!isPlayer(man.id) && man.turn <= time_) act(man);
        }
    }
}

// It yields double, and lies in the middle, where all fight for it. Each time another kingdom storms ahead.
void Mines::openVein() {
    constexpr int kMiddle = 4; // the level from which on there are any
    std::vector<int> others;
    for (int spot = 0; spot < int(field_.spots.size()); ++spot) {
        // The last vein is left out, so that the new one lies elsewhere. At least one other mine
        // must be deep enough, as random() can't draw from an empty list.
        if (field_.spots[size_t(spot)].level >= kMiddle && spot != vein_) others.push_back(spot);
    }
    vein_ = others[size_t(random(0, int(others.size()) - 1))];
    // A step of 1 to kKingdoms - 1 round the circle can't end at the kingdom where it began.
    bold_ = (bold_ + random(1, mines::kKingdoms - 1)) % mines::kKingdoms;
}

// Who is in trouble fights harder. When one kingdom holds half of the mines, the others make common cause.
void Mines::judge() {
    std::array<int, mines::kKingdoms> held{};
    int all = 0;
    for (const mines::Spot& spot : field_.spots) {
        // Places of level 0 aren't mines and don't count towards the half.
        if (!spot.level) continue;
        ++all;
        if (spot.owner != mines::kNobody) ++held[size_t(spot.owner)];
    }
    const auto strongest = std::ranges::max_element(held);
    for (size_t kingdom = 0; kingdom < held.size(); ++kingdom) {
        // Measured against the strongest, not against all mines. If he holds 20, then 3 mines make
        // 15 percent and trouble 2, 7 make 35 and trouble 1, 12 make 60 and trouble 0, and 13 make
        // 65 and none. While nobody holds a mine, nobody is in trouble.
        const int share = *strongest ? 100 * held[kingdom] / *strongest : 100;
        trouble_[kingdom] = share < 20 ? 2 : share < 40 ? 1 : share < 65 ? 0 : -1;
    }
    const bool isAllied = std::ranges::count(field_.alliance, true) > 0;
    // The alliance begins above a half and ends below two fifths, so that it doesn't flicker when
    // a single mine changes hands. Of 40 mines the strongest must hold 21 to bring it about, and
    // it lasts until he is down to 15. The one kingdom marked false is the foe.
    if (!isAllied && 2 * *strongest > all) {
        field_.alliance.fill(true);
        field_.alliance[size_t(strongest - held.begin())] = false;
    } else if (isAllied) {
        const size_t foe = size_t(std::ranges::find(field_.alliance, false) - field_.alliance.begin());
        if (5 * held[foe] < 2 * all) field_.alliance.fill(false);
    }
}

void Mines::pass() {
    cryNews();
    // A look at the last man tells whether any player is there. Without one the battle stands
    // still, and enter() makes up for the time.
    if (men_.empty() || !isPlayer(men_.back().id)) return;
    reckon(world_.now());
    // reckon() stops exactly at the end, so equality is enough. finish() empties men_, which keeps
    // it from happening twice.
    if (time_ == end()) finish();
}

void Mines::tellMap() {
    for (Man& man : men_ | std::views::reverse) {
        // Players are last, so the first lord met from behind ends the search.
        if (!isPlayer(man.id)) return;
        Json::Value map = mapFor(man).msg;
        // What is sent is kept as told, and the same map isn't sent to him again.
        if (map != man.told) world_.pushes.push_back({man.id, messages.mineFight, man.told = std::move(map)});
    }
}

void Mines::finish() {
    Json::Value result, rows = Json::arrayValue;
    std::vector<Json::Value> ranking;
    std::array<int, mines::kKingdoms> totals{};
    const auto add = [&](int id, const std::string& name, int kingdom, int silver) {
        Json::Value& row = ranking.emplace_back();
        row["pid"] = id;
        row["en"] = name;
        row["ek"] = kingdom;
        row["sil"] = silver;
        totals[size_t(kingdom)] += silver;
    };
    // A lord's silver is kept in men_, a player's in his own record, hence the two loops.
    for (const Man& man : men_) {
        if (!isPlayer(man.id)) add(man.id, world_.realm.nameOf(man.id), man.kingdom, man.silver);
    }
    for (Json::Value& player : world_.document["players"]) { // also who has left
        const Info info(player["playerInfo"]);
        // The day in his record tells whether he took part in this battle.
        if (const Miner part{player}; part.day == day_) add(info.id, info.name, info.kingdom, part.silver);
    }
    // From most to least. Equal sums keep their order, so lords come before players.
    std::ranges::stable_sort(ranking, std::greater(),
                             [](const Json::Value& row) { return row["sil"].asInt(); });
    for (size_t i = 0; i < ranking.size(); ++i) {
        // Ranks count from 0. Everyone gets one, even beyond the rows that are shown.
        ranking[i]["er"] = int(i);
        if (i < kRanking) rows.append(ranking[i]);
    }
    result["krl"] = Json::arrayValue;
    for (int kingdom = 0; kingdom < mines::kKingdoms; ++kingdom) {
        Json::Value& row = result["krl"].append({});
        row["ek"] = kingdom;
        row["et"] = totals[size_t(kingdom)];
    }
    result["hrl"] = rows;
    for (const Json::Value& row : ranking) {
        const int id = row["pid"].asInt();
        if (!isPlayer(id) || !find(id)) continue;
        // Each player still there gets the same tables with his own row, which replaces that of
        // the player before him.
        result["mr"] = row;
        world_.pushes.push_back({id, messages.mineResults, Reply(result).msg});
    }
    // Not earlier, because the loop above looks up in men_ who is still there.
    men_.clear();
    day_ = -1;
}

// All who play hear when it begins, and of each new vein, once the server is old enough for it.
void Mines::cryNews() {
    const int64_t now = world_.now(), begin = world_.timeOf(world_.hour().day, kFight.begin);
    if (kFight.hold(world_.hour()) && world_.age() >= events::kMines.days) {
        // The start of the present vein: 700 seconds after the beginning it is 600.
        const int64_t vein = now - (now - begin) % kVeinLasts;
        if (begin > cried_) world_.talk.cry(begin, {Talk::MinesOpen});
        // The first vein opens together with the battle and isn't cried separately. If several
        // have passed unnoticed, just the latest is news.
        if (vein > std::max(begin, cried_)) world_.talk.cry(vein, {Talk::RichVein});
    }
    cried_ = now;
}

// --- lords

// He digs. While his mine rests he looks round for a better one, and now and then for trouble.
void Mines::act(Man& lord) {
    constexpr int kBold = 35, kCautious = 15, kPranks = 2, kRaids = 1; // percent
    // Set before anything else, so that a turn that ends early also leads to a next one.
    lord.turn = time_ + random(25, 55);
    const bool isHome = !field_.hasSilver(lord.spot);
    if (!isHome && lord.restUntil <= time_) {
        lord.silver += getSilver(lord);
        lord.restUntil = time_ + kRest;
        return;
    }
    const auto dares = [&](int spot) { return field_.spots[size_t(spot)].level <= lord.highest; };
    // Counts him in as one more when it weighs the yield, since his coming may crowd the mine. Of
    // equally good ones the first is taken.
    const auto findBest = [&](mines::Deed deed) { // of his neighbours, -1 for none
        int best = -1;
        for (const int spot : field_.spots[size_t(lord.spot)].neighbours) {
            if (field_.getDeed(lord.kingdom, lord.spot, spot) == deed && dares(spot) &&
                (best < 0 || getYield(spot, 1) > getYield(best, 1)))
                best = spot;
        }
        return best;
    };
    const int prey = findBest(mines::Raid), next = findBest(mines::Move);
    // In the camp with no mine open to him he has to fight for one. Otherwise the kingdom that is
    // bold now attacks more readily.
    const int courage = isHome && next < 0 ? 100 : bold_ == lord.kingdom ? kBold : kCautious;
    // From the camp or from a mine of the enemy any open mine will do. From a good place he goes
    // for more than a quarter extra: at a yield of 60, 75 doesn't tempt him, but 76 does.
    const bool isUnhappy = isHome || field_.isEnemy(lord.kingdom, lord.spot);
    const auto feelsLike = [&](int percent) { return random(1, 100) <= percent; };
    if (prey >= 0 && feelsLike(courage)) {
        attack(lord, prey, mines::Nothing);
    } else if (next >= 0 && (isUnhappy || 4 * getYield(next, 1) > 5 * getYield(lord.spot))) {
        go(lord, next);
    } else if (prey >= 0 && feelsLike(kPranks)) {
        disturb(lord, prey);
    } else if (dares(vein_) && feelsLike(kRaids)) {
        attack(lord, vein_, mines::Raid);
    }
}

// --- what happens to anybody

const Mines::Man* Mines::find(int id) const {
    // The pointer leads into men_ and holds until somebody enters or leaves or the lords are
    // called anew.
    const auto man = std::ranges::find(men_, id, &Man::id);
    return man == men_.end() ? nullptr : &*man;
}

bool Mines::isEnemy(const Man& one, const Man& other) const {
    return mines::isEnemy(field_.alliance, one.kingdom, other.kingdom);
}

int Mines::getBonus(const Man& man) const {
    const int trouble = trouble_[size_t(man.kingdom)];
    return trouble < 0 ? 0 : mines::kBonuses[size_t(trouble)];
}

int Mines::countPeople(int spot) const {
    return field_.has(spot) ? std::accumulate(people_[size_t(spot)].begin(), people_[size_t(spot)].end(), 0)
                            : 0;
}

int Mines::getYield(int spot, int newcomers) const {
    constexpr int kUsual = 12, kDepth = 2;         // the edge isn't worthless
    constexpr int kShares[] = {200, 150, 100, 60}; // by how crowded it is, in percent
    if (!field_.hasSilver(spot)) return 0;
    const int level = field_.spots[size_t(spot)].level;
    // Level 4 with the fewest people yields 12 * 6 * 200 / 100 = 144, and 288 as the vein. With
    // the most people it is 43, rounded down.
    const int yield =
        kUsual * (level + kDepth) * kShares[mines::getCrowd(countPeople(spot) + newcomers, level)] / 100;
    return spot == vein_ ? 2 * yield : yield;
}

int Mines::getSilver(const Man& man) const {
    // The yield is a percentage of the levy at his level: of a levy of 500, a yield of 144 brings
    // 720.
    return int(world_.levyAt(man.level) * getYield(man.spot) / 100);
}

int Mines::getSilver(int player) const {
    const Man* const man = find(player);
    return man ? getSilver(*man) : 0;
}

// A mine belongs to those who took it last, until none of them is left there.
void Mines::go(Man& man, int spot) {
    // He is taken from the count first, then the owner is looked at. If he was the last of the
    // owning kingdom, the mine falls to the first kingdom in order that still has somebody there,
    // or to nobody. Places without silver, like the camps, keep their owner.
    if (field_.has(man.spot)) {
        std::array<int, mines::kKingdoms>& left = people_[size_t(man.spot)];
        int& owner = field_.spots[size_t(man.spot)].owner;
        if (!--left[size_t(man.kingdom)] && owner == man.kingdom && field_.hasSilver(man.spot)) {
            const auto others = std::ranges::find_if(left, [](int count) { return count > 0; });
            owner = others == left.end() ? mines::kNobody : int(others - left.begin());
        }
    }
    man.spot = spot;
    if (!field_.has(spot)) return;
    ++people_[size_t(spot)][size_t(man.kingdom)];
    // Arriving takes a mine from nobody but nobody. A conqueror is made the owner in attack().
    if (int& owner = field_.spots[size_t(spot)].owner; owner == mines::kNobody) owner = man.kingdom;
}

void Mines::goHome(Man& man) {
    go(man, mines::kCamps[size_t(man.kingdom)]);
    man.defences = 0;
}

std::optional<Mines::Duel> Mines::attack(Man& attacker, int spot, mines::Deed token) {
    if (field_.getDeed(attacker.kingdom, attacker.spot, spot, token) != mines::Raid) return {};
    std::vector<Man*> foes;
    for (Man& man : men_) {
        if (man.spot != spot || !isEnemy(attacker, man)) continue;
        // Peace shields a player from lords, not from other players. Lords have none.
        const bool isFair = isPlayer(attacker.id) || !isPlayer(man.id) || partOf(man.id).peace <= time_;
        if (isFair) foes.push_back(&man);
    }
    if (foes.empty()) return {};
    // Lords know one another. It is a player with whom they want to measure themselves, but when he comes,
    // the mighty leave him to others.
    constexpr int kMoreLooks = 2; // for somebody weaker
    // foes keeps the order of men_, so its last one is a player if there is any, and of several
    // the one who came latest.
    const bool isCurious = !isPlayer(attacker.id) && isPlayer(foes.back()->id);
    const auto pick = [&] { return size_t(random(0, int(foes.size()) - 1)); };
    size_t place = isCurious ? foes.size() - 1 : pick();
    // A lower place is a weaker lord, and a player takes the lowest of three draws. Among ten foes
    // the weakest is met in 27 of 100 cases instead of 10.
    for (int i = 0; i < kMoreLooks && isPlayer(attacker.id); ++i) place = std::min(place, pick());
    Man& defender = *foes[place];

    const bool isWon = beats(attacker, defender, token == mines::Raid);
    if (isWon) {
        // The loser makes room before the winner comes. The mine changes its owner even if others
        // of the loser's kingdom are still there.
        goHome(defender);
        go(attacker, spot);
        field_.spots[size_t(spot)].owner = attacker.kingdom;
    } else {
        goHome(attacker);
        const int vip = isPlayer(defender.id) ? Player(world_, defender.id).vipLevel() : 0;
        const int wins = isPlayer(defender.id) ? int(partOf(defender.id).streak) : 0;
        // Even a winner goes home once he has defended himself often enough. goHome() sets his
        // count back to 0.
        if (++defender.defences >= mines::getMostDefences(vip, wins)) goHome(defender);
    }
    // Comes after the moves, since the news says whether he is back in the camp.
    if (isPlayer(defender.id)) tellDefender(defender, attacker, isWon);
    if (isPlayer(attacker.id) || isPlayer(defender.id))
        world_.talk.discuss({Event::Mine, time_, attacker.id, defender.id, isWon});
    return Duel{world_.realm.nameOf(defender.id), isWon};
}

void Mines::tellDefender(const Man& defender, const Man& attacker, bool isWon) {
    constexpr int kLost = 1, kHeld = 2;
    Miner part = partOf(defender.id);
    if (!isPlayer(attacker.id)) {
        if (isWon) part.defeats += 1;
        // Lords leave him alone for 120 seconds when he has held out, for 240 after his first
        // defeat and for 480 after the second.
        part.peace = time_ + (isWon ? 2 * part.defeats : 1) * kCalm;
    }
    // Before the news is put together, because it may bring a token that the news lists.
    if (!isWon) praise(defender.id, 2);
    const Reply news(isWon ? kLost : kHeld, !field_.hasSilver(defender.spot), defender.defences,
                     world_.realm.nameOf(attacker.id), part.tokens);
    world_.pushes.push_back({defender.id, messages.attackedAtMine, news.msg});
}

// Players fight it out. Lords among themselves need no more than their forces and a look at the dice.
bool Mines::beats(const Man& attacker, const Man& defender, bool isRaid) {
    const Man* const men[] = {&attacker, &defender};
    if (!isPlayer(attacker.id) && !isPlayer(defender.id)) {
        // Squares make small differences count. Without bonuses, level 50 against 40 is 60 * 60 to
        // 50 * 50, so the attacker wins in 59 of 100 cases.
        double forces[2];
        for (size_t side = 0; side < 2; ++side)
            forces[side] = std::pow((men[side]->level + 10) * (100 + getBonus(*men[side])), 2);
        return random(1, 1000) <= 1000 * forces[0] / (forces[0] + forces[1]);
    }
    std::array<Army, 2> armies;
    for (size_t side = 0; side < 2; ++side) {
        const int id = men[side]->id;
        // The kingdom's bonus goes to attack and defence alike. A player's own boosts are added to
        // it.
        int attack = getBonus(*men[side]), defence = attack;
        if (isPlayer(id)) {
            const Miner part = partOf(id);
            attack += part.attack;
            defence += part.defence;
        }
        armies[side] = world_.realm.callUp(id);
        encourage(armies[side], attack, defence);
    }
    Battle battle = fight(world_, armies[0], armies[1]);
    // What the battle has left of both armies goes back to the realm before the deaths are read
    // for the report.
    for (size_t side = 0; side < 2; ++side) world_.realm.keepDefenders(armies[side], battle.armies[side]);
    battle.report["tp"] = FightDuel::Lords;
    for (const Army& army : armies) battle.report["deaths"].append(world_.realm.getDeaths(army.lord));
    const std::string report = world_.publish(reports::kLords, battle.report);
    for (const Man* const man : men)
        world_.realm.announce(man->id, report, isRaid ? reports::MineRaid : reports::MineDuel);
    return battle.grade > 0;
}

std::optional<std::string> Mines::disturb(const Man& man, int spot) {
    if (field_.getDeed(man.kingdom, man.spot, spot, mines::Disturb) != mines::Disturb) return {};
    const std::string name = world_.realm.nameOf(man.id);
    std::string disturbed;
    for (Man& foe : men_) {
        if (foe.spot != spot || !isEnemy(man, foe)) continue;
        disturbed = world_.realm.nameOf(foe.id);
        if (!isPlayer(foe.id)) {
            // Added to what is left of the rest, so disturbances pile up: 20 seconds become 50,
            // and a mine already rested is lost for 30.
            foe.restUntil = std::max(foe.restUntil, time_) + kDisturbance;
            continue;
        }
        Miner part = partOf(foe.id);
        part.digsAgain = std::max<int64_t>(part.digsAgain, time_) + kDisturbance;
        world_.pushes.push_back({foe.id, messages.disturbedAtMine, Reply(0, name, part.digsAgain).msg});
    }
    // All enemies there are disturbed, but the last one gives his name. It is empty if there was
    // none, whereas no value means that the deed wasn't possible.
    return disturbed;
}

// --- players

void Mines::enter(int player) {
    // The order matters. pass() brings an older battle to its end before callLords() replaces it,
    // and reckon() makes up for the time without players before he joins. leave() keeps him from
    // standing there twice.
    pass();
    if (world_.hour().day != day_) callLords();
    reckon(world_.now());
    leave(player);
    // Read as const, because looking up a missing key would otherwise add it to the document.
    const Info info(std::as_const(world_.document)["players"][std::to_string(player)]["playerInfo"]);
    goHome(men_.emplace_back(player, int(info.kingdom), int(info.level)));
    Miner part = partOf(player);
    // At least a minute of peace to settle in. A longer one from before stays.
    part.peace = std::max<int64_t>(part.peace, time_ + kCalm / 2);
}

void Mines::leave(int player) {
    const auto man = std::ranges::find(men_, player, &Man::id);
    if (man == men_.end() || !isPlayer(player)) return;
    // Leaves the field first, so that the head count and the owner are right once he is gone. His
    // record stays and still counts in the ranking.
    go(*man, -1);
    men_.erase(man);
}

int Mines::getSpot(int player) const {
    const Man* const man = find(player);
    return man ? man->spot : -1;
}

bool Mines::move(int player, int spot, mines::Deed token) {
    Man& man = *find(player);
    if (field_.getDeed(man.kingdom, man.spot, spot, token) != mines::Move) return false;
    go(man, spot);
    return true;
}

std::optional<Mines::Duel> Mines::attack(int player, int spot, mines::Deed token) {
    return attack(*find(player), spot, token);
}

std::optional<std::string> Mines::disturb(int player, int spot) {
    return disturb(*find(player), spot);
}

Miner Mines::partOf(int player) const {
    Json::Value& state = world_.player(player);
    // A record from another day is reset by the first who asks for it. The day is set after the
    // merge, so that the template can't overwrite it.
    if (Miner part{state}; part.day != day_) {
        merge(part.json, world_.table("new_player")["mines"]);
        part.day = day_;
    }
    return {state};
}

void Mines::praise(int player, int deeds) {
    constexpr int kForAToken = 4;
    Miner part = partOf(player);
    Json::Value& tokens = part.tokens;
    // Deeds don't add up beyond the price of a token: 3 and 2 make 4. While he has all tokens they
    // wait, and the first praise after he has spent one brings a new one.
    part.deeds = std::min(part.deeds + deeds, kForAToken);
    std::vector<Json::ArrayIndex> missing;
    for (Json::ArrayIndex token = 0; token < tokens.size(); ++token) {
        if (tokens[token] == 0) missing.push_back(token);
    }
    if (part.deeds < kForAToken || missing.empty()) return;
    part.deeds = 0;
    tokens[missing[size_t(random(0, int(missing.size()) - 1))]] = 1;
    world_.pushes.push_back({player, messages.mineBoosts, showMen(player).msg});
}

Reply Mines::showMen(int player) const {
    const Miner part = partOf(player);
    Json::Value encouragement;
    for (const char* const boost : kBoosts) encouragement[boost] = part.json[boost];
    return {0, encouragement, part.tokens, find(player)->defences};
}

Reply Mines::mapFor(const Man& player) const {
    Json::Value owners, alliance, trouble;
    // By their index, without names, so the order of the spots must be the one that clients know.
    for (const mines::Spot& spot : field_.spots) owners.append(spot.owner);
    for (const bool isAllied : field_.alliance) alliance.append(int(isAllied));
    for (const int value : trouble_) trouble.append(value);
    return {0, owners, alliance, trouble, vein_, countPeople(player.spot)};
}

Reply Mines::showMap(int player) {
    Man& man = *find(player);
    const Reply map = mapFor(man);
    // Remembered as told, so that tellMap() waits for the next change.
    man.told = map.msg;
    return map;
}

} // namespace practice
