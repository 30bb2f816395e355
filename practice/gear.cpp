/*
 * Keeps a player's pieces of equipment, from the moment he finds them until they are sold. A new
 * piece goes to his store house if there is room; otherwise it waits for a day, and passGear()
 * sells it when that is over. Who wears a piece is read from the heroes, and settleGear() copies
 * the name into the piece for clients to see. An Item works directly on the JSON it was made from,
 * so setting its fields changes the player's state.
 */
#include "practice/gear.h"

#include "practice/goods.h"
#include "practice/lists.h"
#include "rules/ChatRules.h"
#include "rules/EquipmentRules.h"

#include <cmath>

namespace practice {

namespace {

using Define = ModelEquipmentDefine;

// 0 for a piece that is stored or worn; otherwise the time at which it will be sold.
bool isHeld(const Item<>& item) {
    return item.waitsUntil == 0;
}

// By their pieces. What the pieces themselves say only tells clients, after settle().
std::map<int, int> wearers(const Player& player) {
    std::map<int, int> found;
    for (const Hero<>& hero : player.heroes()) {
        for (const Json::Value& item : hero.worn()) {
            // A negative number is a place where the hero wears nothing.
            if (item.asInt() >= 0) found[item.asInt()] = hero.id;
        }
    }
    return found;
}

} // namespace

Define::Piece pieceOf(const Json::Value& row, int level) {
    return {row["color"].asInt(), row["type"].asInt(), row["initialAttributeValue"].asInt(), level};
}

const Json::Value& rowOf(const Player& player, const Item<>& item) {
    return rowOf(player, item.row);
}

// They refer to the entries of the state's list and are not copies: take them anew after adding or
// removing one.
std::vector<Item<>> itemsOf(const Player& player) {
    std::vector<Item<>> items;
    for (Json::Value& item : player.state["equip"]["el"]) items.emplace_back(item);
    return items;
}

std::optional<Item<>> findItem(const Player& player, int id) {
    for (Json::Value& one : player.state["equip"]["el"]) {
        if (const Item item(one); item.id == id) return item;
    }
    return {};
}

int findWearer(const Player& player, int item) {
    const auto worn = wearers(player);
    const auto wearer = worn.find(item);
    return wearer == worn.end() ? 0 : wearer->second;
}

// Pieces that are worn or waiting take no place. With 10 places and 12 pieces, of which 3 are worn
// and 1 waits, 8 are stored and 2 places are free. If more are stored than there are places, it is
// 0.
int freePlaces(const Player& player) {
    const auto worn = wearers(player);
    int left = player.state["equip"]["stc"].asInt();
    for (const Item<>& item : itemsOf(player)) left -= isHeld(item) && !worn.contains(item.id);
    return std::max(0, left);
}

int waiting(const Player& player) {
    return int(std::ranges::count_if(itemsOf(player), [](const Item<>& item) { return !isHeld(item); }));
}

// Three cases: with a free place the piece is held at once; without one it waits for a day; and if
// too many wait already, it is due right now, passGear() below sells it, and the result is -1
// instead of its number.
int addItem(Player& player, int row, ItemFrom from) {
    const bool isWaiting = freePlaces(player) < 1,
               isTooMuch = isWaiting && waiting(player) >= equipment::kMostWaiting;
    // Numbers count up and are not given again, even if the piece is sold at once: heroes know
    // their pieces by them.
    Json::Value& next = player.state["nextItem"];
    next = next.asInt() + 1;

    Json::Value added;
    Item item(added);
    item.id = next.asInt();
    item.row = row;
    item.level = 1;
    item.waitsUntil = isTooMuch ? player.now : isWaiting ? player.now + kDay : 0;
    item.wearer = "";
    item.attributes() = Json::arrayValue;
    added["pn"] = 0; // clients know a number of pieces, which is always that
    // The first attribute comes with a piece that can have any.
    if (const auto [attribute, value] = rollAttribute(player, item, {}); attribute >= 0) {
        for (const int number : {attribute, value, -1, -1}) item.attributes()[0].append(number);
    }
    // Appends a copy, so all that the piece needs must be set before.
    player.state["equip"]["el"].append(added);
    if (rowOf(player, item)["color"] == equipment::Purple)
        player.world.talk.cry(player.now, {Talk::ItemFound, player.info.name, row, int(from), 0},
                              chat::kSystem);
    if (isTooMuch) passGear(player);
    return isTooMuch ? -1 : next.asInt();
}

void removeItem(Player& player, int id) {
    Json::Value& items = player.state["equip"]["el"];
    for (Json::ArrayIndex i = 0; i < items.size(); ++i) {
        if (Item(items[i]).id != id) continue;
        takeOut(items, i);
        // The pieces behind it may have moved, so the loop must not go on.
        return;
    }
}

// Draws one of the attributes that are not taken, each as likely as the others, then a band, then
// a value within it. The result is -1 twice if none is left or the piece can have none.
std::pair<int, int> rollAttribute(Player& player, const Item<>& item, const std::vector<int>& taken) {
    constexpr int kChances[] = {40, 30, 18, 9, 3}; // of the bands, the best one last
    const Json::Value& values = refining(player, item)["value"];
    std::vector<int> possible;
    for (int attribute = 0; attribute < int(values.size()); ++attribute) {
        if (std::find(taken.begin(), taken.end(), attribute) == taken.end()) possible.push_back(attribute);
    }
    if (possible.empty()) return {-1, -1};

    const int attribute = possible[size_t(player.world.random(0, int(possible.size()) - 1))];
    Json::ArrayIndex band = 0;
    // The chances add up to 100, so the loop ends within the five bands. A luck of 75 is more than
    // 40, which leaves 35; that is more than 30, which leaves 5; 5 is within 18, so it is the
    // third band.
    for (int luck = player.world.random(1, 100); luck > kChances[band]; ++band) luck -= kChances[band];
    // From this attribute on the table has fractions, which pieces keep in ten-thousandths: 0.05
    // becomes 500. They are rounded, because the product may lie just below the whole number.
    const double unit = attribute >= Define::REFINE_ATT_CRITICAL ? 10000 : 1;
    const Json::Value& bands = values[attribute];
    return {attribute, player.world.random(int(std::lround(bands["lower"][band].asDouble() * unit)),
                                           int(std::lround(bands["upper"][band].asDouble() * unit)))};
}

const Json::Value& refining(const Player& player, const Item<>& item) {
    constexpr const char* kTables[] = {"", "", "", "yellow", "red", "purple"};
    const Json::Value& row = rowOf(player, item);
    const bool isWorn = row["type"].asInt() < Define::TYPE_COUNT;
    // The colour is clamped so that it stays within the six names: a 7 would count as 5.
    return player.table(isWorn ? kTables[std::clamp(row["color"].asInt(), 0, 5)] : "");
}

void passGear(Player& player) {
    std::vector<int> late;
    for (const Item<>& item : itemsOf(player)) {
        // Includes the present moment: addItem() relies on that for a piece that is to go at once.
        if (!isHeld(item) && item.waitsUntil <= player.now) late.push_back(item.id);
    }
    std::map<int, int> missed; // by row
    int64_t time = 0, silver = 0;
    for (const int id : late) {
        // A copy, since removeItem() takes away the entry while its row, level and time are still
        // needed.
        Json::Value gone = findItem(player, id)->json;
        const Item item(gone);
        const Json::Value& row = rowOf(player, item);
        removeItem(player, id);
        // Plain pieces turn into silver without a word; the others are gathered for one letter,
        // which brings their price.
        if (equipment::isPlain(row["color"].asInt(), item.level)) {
            player.gain(kSilver, row["sellPrice"].asInt());
            continue;
        }
        ++missed[item.row];
        silver += row["sellPrice"].asInt64();
        // The letter bears the time at which the last of them was due, even if he comes back much
        // later: for pieces due at 100 and 250 that is 250.
        time = std::max<int64_t>(time, item.waitsUntil);
    }
    if (missed.empty()) return;
    Json::Value sold, price;
    for (const auto& [row, number] : missed) putInto(sold, row, number);
    price[kSilver] = Json::Int64(silver);
    sendGift(player.world, player.id, time, "Your store house was full. Sold: " + inWords(player, sold) + ".",
             price);
}

// Writes every piece anew, so one that was taken off loses the old name.
void settleGear(Player& player) {
    const auto worn = wearers(player);
    for (Item item : itemsOf(player)) {
        const auto wearer = worn.find(item.id);
        item.wearer = wearer == worn.end()
                          ? ""
                          : player.table("gen_" + std::to_string(wearer->second))["name"].asString();
    }
}

} // namespace practice
