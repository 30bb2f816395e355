/*
 * Works out who stands on either side of a battle at a given moment and turns them into armies.
 * Players are records in `players_`, and one counts as present while its "battle" equals the
 * minute at which this muster began, which lets musters of one day share the list. Other lords who
 * arrive by luck are not stored: who() works out their arrival again at each call. Its list then
 * goes to armies() or armiesAhead(), where hearten() turns boosts into strength.
 */
#include "practice/muster.h"

#include "practice/foes.h"
#include "practice/player.h"
#include "rules/EncouragementRules.h"

namespace practice {

namespace {

constexpr int kMostWins = 3; // after which an army leaves the field

Fighter read(const Json::Value& player) {
    Fighter fighter{player["pi"].asInt(), player["na"].asString(), {}, player["came"].asInt()};
    for (size_t i = 0; i < kBoosts.size(); ++i) fighter.boosts[i] = player[kBoosts[i]].asInt();
    return fighter;
}

// What he has done for his men, and what his side has done for all.
void hearten(Army& army, const Fighter& fighter, int attackOfAll = 0, int defenceOfAll = 0) {
    const auto [attack, defence, streak] = fighter.boosts;
    encourage(army, attack + attackOfAll, defence + defenceOfAll);
    army.boosts = fighter.countBoosts();
    // The division drops the remainder: a streak that falls short of another kForAWin adds no win.
    army.mostWins = kMostWins + streak / encouragement::kForAWin;
}

} // namespace

int countBoosts(const Json::Value& lord) {
    int count = 0;
    for (const char* const boost : kBoosts) count += lord[boost].asInt();
    return count;
}

// Payment comes before luck, so merit is gone even when the answer is -1, while gold skips the
// chance. A success adds one to a boost picked at random.
std::optional<int> encourage(Player& p, bool byGold, Json::Value& lord) {
    if (!p.pay(byGold ? kGold : kMerit, byGold ? encouragement::kGold : encouragement::getMerit(p.level())))
        return {};
    if (!byGold && !p.chance(encouragement::kByMerit)) return -1;
    const int kind = p.world.random(0, int(kBoosts.size()) - 1);
    Json::Value& boost = lord[kBoosts[size_t(kind)]];
    boost = boost.asInt() + 1;
    return kind;
}

std::vector<Fighter> Muster::who(const Side& side) const {
    std::vector<Fighter> there;
    for (const Json::Value& player : players_) {
        if (stands(player) && player["legion"] == side.banner) there.push_back(read(player));
    }
    constexpr int kMostOfLords = 7;
    // Hours are in minutes, this is in seconds: from 600 to 630 it is 60 * 29 = 1740. It divides
    // below, so a muster must last longer than a minute.
    const uint32_t time = uint32_t(60 * (hours_.end - hours_.begin - 1)); // nobody comes in the last minute
    for (const int id : side.lords) {
        // has() looks at both sides, so one who has joined in person, here or over there, isn't
        // added a second time.
        if (there.size() >= size_t(kRoom) || !world_.realm.isPlayed(id) || has(id)) continue;
        const Json::Value* const known = find(id);
        there.push_back(known ? read(*known) : Fighter{id, world_.realm.nameOf(id), {}});
    }
    for (const int id : side.lords) {
        const auto lord = world_.realm.find(id);
        // The seed holds the lord, the day and the beginning, but not the present second, so it
        // stays the same all through the muster.
        const uint32_t luck = luckOf(id, int(now_.day) * 1440 + hours_.begin);
        // One number gives both arrival and boosts. With `time` 1740 and a luck of 10000 he comes
        // at second 10000 % 1740 = 1300; 10000 / 1740 = 5, and 5 % 8 = 5 boosts, split into 3 for
        // attack and 2 for defence.
        if (!lord || there.size() >= size_t(kRoom) || int(luck % time) > passed()) continue;
        const int boosts = int(luck / time % (kMostOfLords + 1));
        there.push_back({id, lord->name, {boosts - boosts / 2, boosts / 2, 0}, int(luck % time)});
    }
    return there;
}

bool Muster::isWatched() const {
    return std::any_of(players_.begin(), players_.end(),
                       [this](const Json::Value& player) { return stands(player); });
}

std::vector<Army> Muster::armies(const std::vector<Fighter>& side, int attackOfAll, int defenceOfAll) const {
    const int64_t time = world_.timeOf(now_.day, now_.getMinuteOfDay());
    std::vector<Army> armies;
    for (const Fighter& fighter : side)
        hearten(armies.emplace_back(world_.realm.callUp(fighter.id, time)), fighter, attackOfAll,
                defenceOfAll);
    return armies;
}

std::vector<Army> Muster::armiesAhead(const std::vector<Fighter>& side) const {
    std::vector<Army> armies;
    for (const Fighter& fighter : side) hearten(armies.emplace_back(garrisonOf(world_, fighter.id)), fighter);
    return armies;
}

Json::Value* Muster::find(int player) const {
    const auto found = std::find_if(players_.begin(), players_.end(),
                                    [=](const Json::Value& known) { return known["pi"] == player; });
    return found == players_.end() ? nullptr : &*found;
}

Json::Value& Muster::add(int player) {
    if (Json::Value* const known = find(player)) return *known;
    Json::Value& added = players_.append({});
    added["pi"] = player;
    added["na"] = world_.realm.nameOf(player);
    // No muster begins at minute -1, so a new record doesn't stand anywhere until join() sets
    // this.
    added["battle"] = -1;
    for (const char* boost : kBoosts) added[boost] = 0;
    return added;
}

bool Muster::join(int player, const Side& side) {
    // Whoever stands there already needs no new place. For others who() also counts the lords who
    // have come by now.
    if (!has(player) && who(side).size() >= size_t(kRoom)) return false;
    Json::Value& fighter = add(player);
    fighter["legion"] = side.banner;
    fighter["battle"] = hours_.begin;
    fighter["came"] = passed() + 1; // a lord of the same second is there already
    return true;
}

void Muster::leave(int player) {
    // The record stays, and with it his boosts and his cheer.
    if (Json::Value* const known = find(player)) (*known)["battle"] = -1;
}

bool Muster::has(int player) const {
    const Json::Value* const known = find(player);
    return known && stands(*known);
}

Json::Value Muster::boostsOf(int player) const {
    const Json::Value* const known = find(player);
    Json::Value boosts;
    for (const char* boost : kBoosts) boosts[boost] = known ? (*known)[boost] : 0;
    return boosts;
}

int Muster::countBoosts(int player) const {
    const Json::Value* const known = find(player);
    return known ? practice::countBoosts(*known) : 0;
}

std::optional<int> Muster::encourage(Player& p, bool byGold) {
    // add() runs before he pays, so a record may appear though he can't; it has no boosts and
    // doesn't stand there.
    return practice::encourage(p, byGold, add(p.id));
}

bool Muster::cheer(int player, int banner) {
    Json::Value& watcher = add(player);
    // A cheer is marked with the beginning of its muster, so it doesn't count in one that begins
    // at another minute.
    if (stands(watcher) || hasCheered(player)) return false;
    watcher["cheered"] = hours_.begin;
    watcher["for"] = banner;
    return true;
}

bool Muster::hasCheered(int player) const {
    const Json::Value* const known = find(player);
    return known && (*known)["cheered"] == hours_.begin;
}

std::vector<int> Muster::whoCheers(int banner) const {
    std::vector<int> watchers;
    for (const Json::Value& player : players_) {
        if (player["cheered"] == hours_.begin && player["for"] == banner)
            watchers.push_back(player["pi"].asInt());
    }
    return watchers;
}

} // namespace practice
