/*
 * Books goods and gifts into a player's record and keeps the timed effects that goods have on him.
 * A gift goes through give(), which adds money and men by name, stacks goods by number and hands
 * gear piece by piece to addItem; what it returns can go to inWords() for the message. Effects lie
 * in two lists of his state, "effects" and "pastEffects": passEffects() sorts them by their end,
 * and effectOver() sums over both, so time that has already passed still counts.
 */
#include "practice/goods.h"

#include "engine/base/numbers.h"
#include "practice/mails.h"
#include "rules/EquipmentRules.h"

namespace practice {

namespace {

constexpr int kFirstGood = 11; // type; what heroes wear is below
constexpr const char* kRaised[] = {"attack", "defence", "truce", "farm", "mine"};
constexpr int64_t kRemembered = kDay; // as long as a harvest takes
constexpr std::pair<const char*, const char*> kNames[] = {
    {kSilver, "silver"},     {kGold, "gold"},   {kFood, "food"},    {kSoldiers, "soldiers"},
    {kPrestige, "prestige"}, {kMerit, "merit"}, {kOrders, "orders"}};

// One shared name is enough. A row that raises something is also its own rival, so the same good
// used twice starts anew and does not run longer.
bool isRival(const Json::Value& one, const Json::Value& other) {
    return std::ranges::any_of(kRaised, [&](const char* name) { return one[name] > 0 && other[name] > 0; });
}

// Ends effects early by moving their end to now. They are not erased, because the hours they did
// work must still count in effectOver().
template <class F>
void stopEffects(Player& player, F isMeant) {
    for (Json::Value& effect : player.state["effects"]) {
        if (isMeant(rowOf(player, effect["itemid"].asInt()))) effect["time"] = Json::Int64(player.now);
    }
    // An end equal to now counts as over there, so what was just stopped moves to "pastEffects" at
    // once.
    passEffects(player);
}

} // namespace

const Json::Value& rowOf(const Player& player, int item) {
    return player.table("eq_" + std::to_string(item));
}

int countGoods(const Player& player, int item) {
    return player.state["goods"].get(std::to_string(item), 0).asInt();
}

// A negative number takes goods away. Taking 5 of 3 just removes the entry and reports nothing, so
// whoever spends goods has to look at countGoods() first.
void addGoods(Player& player, int item, int number) {
    Json::Value& goods = player.state["goods"];
    const std::string name = std::to_string(item);
    const int left = countGoods(player, item) + number;
    if (left > 0)
        goods[name] = left;
    else
        goods.removeMember(name);
}

Json::Value give(Player& player, const Json::Value& gift, ItemFrom from) {
    Json::Value given;
    const auto gain = [&](const char* good, int64_t amount) {
        given[good] = player.gain(good, amount) + given[good].asInt();
    };
    for (const auto& [good, name] : kNames) gain(good, gift[good].asInt64());
    for (const std::string& member : gift.getMemberNames()) { // tables' rows have others, too
        // The loop above has put every name of kNames into given, even for an amount of 0. What is
        // left here is a member of his record that kNames doesn't list.
        if (player.info.json.isMember(member) && !given.isMember(member))
            log("nobody is given %s: kNames lacks it", member.c_str());
    }
    for (const Json::Value& item : gift["items"]) {
        const int id = item["id"].asInt(), number = item["num"].asInt();
        // Goods are a mere count, but each piece of gear needs an id of its own. Pieces for which
        // addItem returns -1 are left out of given.
        if (rowOf(player, id)["type"].asInt() >= kFirstGood) {
            addGoods(player, id, number);
            putInto(given, id, number);
            continue;
        }
        for (int i = 0; i < number; ++i) {
            if (addItem(player, id, from) >= 0) putInto(given, id);
        }
    }
    return given;
}

std::string grouped(int64_t number) {
    return engine::groupDigits(std::to_string(number));
}

std::string inWords(const Player& player, const Json::Value& gift) {
    std::vector<std::string> parts;
    for (const auto& [good, name] : kNames) {
        if (const int64_t amount = gift[good].asInt64()) parts.push_back(grouped(amount) + " " + name);
    }
    for (const Json::Value& item : gift["items"]) {
        const std::string number = item["num"] == 1 ? "" : item["num"].asString() + " ";
        parts.push_back(number + rowOf(player, item["id"].asInt())["name"].asString());
    }
    std::string words;
    // Three parts become "a, b and c", two become "a and b", and one stands alone.
    for (size_t i = 0; i < parts.size(); ++i)
        words += (!i ? "" : i + 1 < parts.size() ? ", " : " and ") + parts[i];
    return words;
}

void sendGift(World& world, int to, int64_t time, const std::string& words, const Json::Value& gift) {
    if (!world.realm.isPlayed(to)) return;
    Player player(world, to);
    const std::string given = inWords(player, give(player, gift));
    // Nothing came although the gift held something. A gift that was empty from the start sends
    // the words alone.
    const bool isRefused = given.empty() && !inWords(player, gift).empty();
    sendNews(world, to, time, News::Words,
             {{"ct", words + (isRefused       ? " But nobody can carry more than you have."
                              : given.empty() ? ""
                                              : " You receive " + given + ".")}});
}

// Goods take no place. With 2 places free and 3 fewer pieces waiting than kMostWaiting, 5 pieces
// fit and 6 don't.
bool hasRoomFor(const Player& player, const Json::Value& gift) {
    int pieces = 0;
    for (const Json::Value& item : gift["items"]) {
        if (rowOf(player, item["id"].asInt())["type"].asInt() < kFirstGood) pieces += item["num"].asInt();
    }
    return pieces <= freePlaces(player) + equipment::kMostWaiting - waiting(player);
}

// Appends without looking for the same id, so an item put in twice makes two entries.
void putInto(Json::Value& gift, const Json::Value& item, int number) {
    Json::Value& put = gift["items"].append({});
    put["id"] = item;
    put["num"] = number;
}

// --- what works for him

const Json::Value* findRival(const Player& player, const Json::Value& row) {
    // The pointer leads into his state and must not be used after passEffects(), which replaces
    // the list; startEffect() and breakTruce() call it too.
    for (const Json::Value& effect : player.state["effects"]) {
        if (isRival(row, rowOf(player, effect["itemid"].asInt()))) return &effect;
    }
    return nullptr;
}

void startEffect(Player& player, int item) {
    const Json::Value& row = rowOf(player, item);
    // Before the new one is appended, since that would be stopped as its own rival.
    stopEffects(player, [&](const Json::Value& other) { return isRival(row, other); });
    const int64_t end = player.now + row["hours"].asInt64() * kHour;
    Json::Value& effect = player.state["effects"].append({});
    effect["itemid"] = item;
    effect["since"] = Json::Int64(player.now);
    effect["time"] = Json::Int64(end);
    // Only ever moves it later: a longer safety that he already has stays.
    if (row["truce"] > 0) player.info.safeUntil = std::max<int64_t>(player.info.safeUntil, end);
}

void breakTruce(Player& player) {
    stopEffects(player, [](const Json::Value& row) { return row["truce"] > 0; });
}

// Those that are over still count for harvests that come in later.
void passEffects(Player& player) {
    // Both lists are read again each time, so past effects drop out once kRemembered is over. The
    // new lists are stored after the loops, which still walk through the old ones.
    Json::Value running = Json::arrayValue, past = Json::arrayValue;
    for (const char* const list : {"effects", "pastEffects"}) {
        for (const Json::Value& effect : player.state[list]) {
            const int64_t end = effect["time"].asInt64();
            if (end > player.now)
                running.append(effect);
            else if (end + kRemembered > player.now)
                past.append(effect);
        }
    }
    player.state["effects"] = running;
    player.state["pastEffects"] = past;
}

// A span of one second makes per cent x seconds the plain per cent. At the very second of its end
// an effect gives 0, so it doesn't add to one that starts then.
int effectOf(const Player& player, const char* name, int64_t time) {
    return int(effectOver(player, name, time, time + 1));
}

int64_t effectOver(const Player& player, const char* name, int64_t from, int64_t until) {
    int64_t sum = 0;
    for (const char* const list : {"effects", "pastEffects"}) {
        for (const Json::Value& effect : player.state[list]) {
            // The part of the effect that lies within the span. For 0 to 7200 and 20 per cent from
            // 3600 to 10800 it is 3600 seconds, which adds 72000: 10 per cent on average. Without
            // overlap it is 0 or negative, and is cut to 0 below.
            const int64_t seconds =
                std::min(until, effect["time"].asInt64()) - std::max(from, effect["since"].asInt64());
            const int percent = rowOf(player, effect["itemid"].asInt())[name].asInt();
            sum += std::max<int64_t>(0, seconds) * percent;
        }
    }
    return sum;
}

} // namespace practice
