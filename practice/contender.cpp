#include "practice/contender.h"

#include "practice/arena.h"
#include "practice/foes.h"
#include "practice/ladder.h"
#include "practice/mails.h"
#include "rules/CampaignRules.h"

#include <algorithm>
#include <ranges>

namespace practice {

namespace {

constexpr int kFirstMeeting = 4; // armies that the player has beaten
constexpr int kLearned = 4;      // percent, from a defeat

// A villager who would never have come far, with a name that one remembers.
int findContender(World& world, int player) {
    std::set<int> taken;
    for (const Json::Value& other : std::as_const(world.document)["players"])
        taken.insert(other["contender"]["id"].asInt());
    std::vector<int> possible;
    for (const int id : lordsByZeal() | std::views::drop(Realm::kLords * 4 / 5)) {
        if (world.realm.find(id)->city == 1 && hasNickname(id) && !taken.contains(id)) possible.push_back(id);
    }
    return possible.empty() ? 0 : possible[luckOf(player, 0) % possible.size()];
}

int countBeaten(const Player& p) {
    int beaten = 0;
    for (const Json::Value& map : std::as_const(p.state)["campaign"]) beaten += int(map["dai"].size());
    return beaten;
}

// For a few armies one of them is ahead, then the other.
bool leadsOnRoad(const Player& p, int beaten) {
    constexpr int kStretch = 6;
    const int stretch = beaten / kStretch;
    const int change = int(luckOf(p.id, 100 + stretch) % kStretch);
    return (beaten % kStretch < change) == (stretch % 2 == 0);
}

// What the player meets after it: whoever leads him has beaten that, too.
std::string armyAfter(const Player& p, const Json::Value& army) {
    const int map = campaign::getMapOf(army["id"].asInt());
    const Json::Value& armies = p.table("wm_" + std::to_string(map))["armyDatas"];
    const auto here = std::ranges::find(armies, army["id"], [](const Json::Value& row) { return row["id"]; });
    const auto isOnRoad = [](const Json::Value& row) { return row["type"] != campaign::kLegion; };
    const auto next = here == armies.end() ? here : std::find_if(std::next(here), armies.end(), isOnRoad);
    return (next == armies.end() ? army : *next)["nam"].asString();
}

void say(Player& p, const char* about, const std::string& place = {}) {
    constexpr int64_t kLater = 20; // seconds: he has seen the end of his battle
    p.world.talk.comment(p.state["contender"]["id"].asInt(), chat::kWhisper, p.id, about, kLater, place);
}

// The first time, when the player doesn't know yet what guards his place.
void announceByLetter(Player& p) {
    Json::Value& own = p.state["contender"];
    if (own["hasWritten"].asBool()) return;
    own["hasWritten"] = true;
    sendMail(p.world, p.id, own["id"].asInt(),
             "In ten minutes I will be in the arena, for your rank. The heroes in your formation guard it, "
             "and the order in which they stand decides. If I win, I stand above you: \"My duels\" in the "
             "arena shows how, and leads to me.");
}

// Nobody is disturbed who looks at a battle or learns something.
bool isBusy(const Player& p) {
    constexpr int64_t kBattle = 60; // seconds, with a look at what it brought
    const auto since = p.world.occupied.find(p.id);
    return since != p.world.occupied.end() && since->second + kBattle > p.now;
}

int countDuelsWon(const Player& p) { // of his last ones
    return int(std::ranges::count_if(listOf<PastDuel>(p.arena.duels),
                                     [](const PastDuel& duel) { return duel.hasAttacked && duel.isWon; }));
}

// Between supper and the sieges nothing else calls a grown lord.
bool isHisHour(const Player& p) {
    constexpr int kGrown = 20;
    constexpr calendar::Hours kEvening{calendar::Daily, calendar::at(19), calendar::at(20)};
    return p.level() >= kGrown && kEvening.hold(p.world.hour());
}

void grow(Player& p) { // as far as the player has come
    Info deeds = p.world.realm.deeds(p.state["contender"]["id"].asInt());
    deeds.level = p.level();
    deeds.step = p.info.step;
}

Army armyWith(Player& p, int percent) { // of what lords of his level lead and know
    Army army = p.world.realm.armyOf(p.state["contender"]["id"].asInt());
    trainTo(army, percent);
    return army;
}

// He drills his men until they are a match for the player's as these are now, and then so much further.
void drill(Player& p, int further) {
    constexpr int kFair = 6, kTried = 20; // of ten duels; duels
    constexpr int kLeast = 40, kMost = 130;
    Json::Value& own = p.state["contender"];
    grow(p);
    Army player = armyOf(p);
    fillRanks(player);
    const auto isMatch = [&](int percent) {
        return wins(p.world, player, armyWith(p, percent), kFair, kTried);
    };
    const auto more = std::views::iota(kLeast + 1, kMost);
    own["men"] = player.troops.empty() ? kLeast : *std::ranges::partition_point(more, isMatch) - 1 + further;
    own["day"] = Json::Int64(p.world.clock.day(p.now));
}

// Each of them has his turn: once the player stands above him he says that he will come for that place, and
// when. With it he waits until he has lost it again.
void passInArena(Player& p) {
    constexpr int kDuels = 3;                                          // that the player has won before
    constexpr int64_t kWarning = 600, kPause = 600, kRest = kHour / 2; // seconds
    Json::Value& own = p.state["contender"];
    const Ladder ladder(p.world);
    const int place = ladder.placeOf(p.id);
    if (!place) return;
    const bool leads = ladder.placeOf(own["id"].asInt()) < place;
    const auto comeAfter = [&](int64_t seconds) {
        own["comes"] = Json::Int64(p.now + seconds);
        own["isOnHisWay"] = false;
    };
    if (own["leads"] != leads) {
        if (!leads && !own["leads"].isNull() && countDuelsWon(p)) say(p, "passed in the arena");
        own["leads"] = leads;
        comeAfter(kPause);
    }
    if (leads && own["day"].asInt64() != p.world.clock.day(p.now)) drill(p, 0);
    if (leads || own["comes"].asInt64() > p.now || isBusy(p)) return;
    if (!own["isOnHisWay"].asBool()) {
        if (countDuelsWon(p) < kDuels && !isHisHour(p)) return;
        drill(p, kLearned);
        comeAfter(kWarning);
        own["isOnHisWay"] = true;
        announceByLetter(p);
        return say(p, "sets out for your place");
    }
    const bool isWon = comeForPlace(p, own["id"].asInt());
    own["leads"] = isWon;
    comeAfter(kRest);
    drill(p, 0); // whoever has won celebrates
    say(p, isWon ? "took your place" : "failed to take your place");
}

} // namespace

int contenderOf(const World& world, int player) {
    return world.document["players"][std::to_string(player)]["contender"]["id"].asInt();
}

Army contendingArmy(Player& p) {
    if (!p.state["contender"]["men"].asInt()) drill(p, 0);
    return armyWith(p, p.state["contender"]["men"].asInt());
}

void meetOnRoad(Player& p, const Json::Value& army) {
    Json::Value& own = p.state["contender"];
    if (!own["id"].asInt()) return;
    const bool leads = leadsOnRoad(p, countBeaten(p));
    if (own["leadsOnRoad"] == leads) return;
    own["leadsOnRoad"] = leads;
    leads ? say(p, "passes on the road", armyAfter(p, army)) : say(p, "passed on the road");
}

void passContender(Player& p) {
    Json::Value& own = p.state["contender"];
    if (!own["id"].asInt()) {
        if (countBeaten(p) < kFirstMeeting) return;
        own["id"] = findContender(p.world, p.id);
        if (!own["id"].asInt()) return;
        grow(p);
        say(p, "began with you");
        sendMail(p.world, p.id, own["id"].asInt(), // for a whisper is soon gone
                 "We were sworn in on the same evening, and they have sent us both down the same road. "
                 "Whenever one "
                 "of us overtakes the other I shall say so in the chat. I intend to do most of the talking.");
    }
    if (p.info.rank > 0) return passInArena(p);
    const Json::Value& known = std::as_const(p.world.document)["realm"]["lords"][own["id"].asString()];
    if (known["lv"] != p.level()) grow(p);
}

} // namespace practice
