#include "practice/gear.h"

#include "practice/goods.h"
#include "rules/ChatRules.h"
#include "rules/EquipmentRules.h"

#include <cmath>

namespace practice {

namespace {

using Define = ModelEquipmentDefine;

bool isHeld(const Json::Value& item) {
    return item["ddl"].asInt64() == 0;
}

// Whether he wears it stands with the hero; the item's "egn" only tells clients, after settle().
std::map<int, const Json::Value*> wearers(const Player& player) {
    std::map<int, const Json::Value*> found;
    for (const Json::Value& hero : player.state["general"]["agl"]) {
        for (const Json::Value& item : hero["ee"]) {
            if (item.asInt() >= 0) found[item.asInt()] = &hero;
        }
    }
    return found;
}

} // namespace

Define::Piece pieceOf(const Json::Value& row, const Json::Value& item) {
    return {row["color"].asInt(), row["type"].asInt(), row["initialAttributeValue"].asInt(),
            item["lv"].asInt()};
}

const Json::Value& rowOf(const Player& player, const Json::Value& item) {
    return player.table("eq_" + item["rid"].asString());
}

Json::Value* findItem(Player& player, int id) {
    for (Json::Value& item : player.state["equip"]["el"]) {
        if (item["id"] == id) return &item;
    }
    return nullptr;
}

Json::Value* findWearer(Player& player, int item) {
    if (item < 0) return nullptr; // an empty slot
    for (Json::Value& hero : player.state["general"]["agl"]) {
        for (const Json::Value& worn : hero["ee"]) {
            if (worn == item) return &hero;
        }
    }
    return nullptr;
}

int freePlaces(const Player& player) {
    const auto worn = wearers(player);
    int left = player.state["equip"]["stc"].asInt();
    for (const Json::Value& item : player.state["equip"]["el"])
        left -= isHeld(item) && !worn.contains(item["id"].asInt());
    return std::max(0, left);
}

int waiting(const Player& player) {
    const Json::Value& items = player.state["equip"]["el"];
    return int(std::count_if(items.begin(), items.end(), [](const auto& item) { return !isHeld(item); }));
}

int addItem(Player& player, int row, ItemFrom from) {
    const bool isWaiting = freePlaces(player) < 1,
               isTooMuch = isWaiting && waiting(player) >= equipment::kMostWaiting;
    Json::Value& next = player.state["nextItem"];
    next = next.asInt() + 1;

    Json::Value item;
    item["id"] = next;
    item["rid"] = row;
    item["lv"] = 1;
    item["pn"] = 0;
    item["ddl"] = Json::Int64(isTooMuch ? player.now : isWaiting ? player.now + kDay : 0);
    item["egn"] = "";
    item["rf"] = Json::arrayValue;
    // The first attribute comes with a piece that can have any.
    if (const auto [attribute, value] = rollAttribute(player, item, {}); attribute >= 0) {
        for (const int number : {attribute, value, -1, -1}) item["rf"][0].append(number);
    }
    player.state["equip"]["el"].append(item);
    if (rowOf(player, item)["color"] == equipment::Purple)
        player.world.talk.cry(player.now, {Talk::ItemFound, player.info["nn"], row, int(from), 0},
                              chat::kSystem);
    if (isTooMuch) passGear(player);
    return isTooMuch ? -1 : next.asInt();
}

void removeItem(Player& player, int id) {
    Json::Value& items = player.state["equip"]["el"];
    for (Json::ArrayIndex i = 0; i < items.size(); ++i) {
        if (items[i]["id"] != id) continue;
        Json::Value removed;
        items.removeIndex(i, &removed);
        return;
    }
}

std::pair<int, int> rollAttribute(Player& player, const Json::Value& item, const std::vector<int>& taken) {
    constexpr int kChances[] = {40, 30, 18, 9, 3}; // of the bands, the best one last
    const Json::Value& values = refining(player, item)["value"];
    std::vector<int> possible;
    for (int attribute = 0; attribute < int(values.size()); ++attribute) {
        if (std::find(taken.begin(), taken.end(), attribute) == taken.end()) possible.push_back(attribute);
    }
    if (possible.empty()) return {-1, -1};

    const int attribute = possible[size_t(player.world.random(0, int(possible.size()) - 1))];
    Json::ArrayIndex band = 0;
    for (int luck = player.world.random(1, 100); luck > kChances[band]; ++band) luck -= kChances[band];
    const double unit = attribute >= Define::REFINE_ATT_CRITICAL ? 10000 : 1;
    const Json::Value& bands = values[attribute];
    return {attribute, player.world.random(int(std::lround(bands["lower"][band].asDouble() * unit)),
                                           int(std::lround(bands["upper"][band].asDouble() * unit)))};
}

const Json::Value& refining(const Player& player, const Json::Value& item) {
    constexpr const char* kTables[] = {"", "", "", "yellow", "red", "purple"};
    const Json::Value& row = rowOf(player, item);
    const bool isWorn = row["type"].asInt() < Define::TYPE_COUNT;
    return player.table(isWorn ? kTables[std::clamp(row["color"].asInt(), 0, 5)] : "");
}

void passGear(Player& player) {
    std::vector<int> late;
    for (const Json::Value& item : player.state["equip"]["el"]) {
        if (!isHeld(item) && item["ddl"].asInt64() <= player.now) late.push_back(item["id"].asInt());
    }
    std::map<int, int> missed; // by row
    int64_t time = 0, silver = 0;
    for (const int id : late) {
        const Json::Value item = *findItem(player, id), &row = rowOf(player, item);
        removeItem(player, id);
        if (equipment::isPlain(row["color"].asInt(), item["lv"].asInt())) {
            player.gain(kSilver, row["sellPrice"].asInt());
            continue;
        }
        ++missed[item["rid"].asInt()];
        silver += row["sellPrice"].asInt64();
        time = std::max(time, item["ddl"].asInt64());
    }
    if (missed.empty()) return;
    Json::Value sold, price;
    for (const auto& [row, number] : missed) putInto(sold, row, number);
    price[kSilver] = Json::Int64(silver);
    sendGift(player.world, player["pi"], time,
             "Your store house was full. Sold: " + inWords(player, sold) + ".", price);
}

void settleGear(Player& player) {
    Json::Value& equip = player.state["equip"];
    const auto worn = wearers(player);
    for (Json::Value& item : equip["el"]) {
        const auto wearer = worn.find(item["id"].asInt());
        item["egn"] = wearer == worn.end()
                          ? Json::Value("")
                          : player.table("gen_" + (*wearer->second)["rid"].asString())["name"];
    }
    for (const auto& [part, id] : {std::pair("equip", kStrengthening), std::pair("appoint", kMerchants)}) {
        player.state[part]["cd"] = player.cooldown(id)["ft"];
        player.state[part]["cl"] = player.cooldown(id)["lc"];
    }
}

} // namespace practice
