#include "practice/goods.h"

#include "practice/gear.h"

#include <climits>

namespace practice {

namespace {

// Nothing of a gift is lost, however full his stores are.
void addAll(Player& player, const char* good, int64_t amount) {
    player.info[good] = int(std::min<int64_t>(INT_MAX, player[good] + std::max<int64_t>(0, amount)));
}

} // namespace

int countGoods(const Player& player, int item) {
    return player.state["goods"][std::to_string(item)].asInt();
}

void addGoods(Player& player, int item, int number) {
    Json::Value& goods = player.state["goods"];
    const std::string name = std::to_string(item);
    const int left = countGoods(player, item) + number;
    if (left > 0)
        goods[name] = left;
    else
        goods.removeMember(name);
}

void give(Player& player, const Json::Value& gift) {
    constexpr int kFirstGood = 11; // type; what heroes wear is below
    for (const char* const good : {kGold, kSilver, kFood, kSoldiers, kPrestige, kMerit, kOrders})
        addAll(player, good, gift[good].asInt64());
    for (const Json::Value& item : gift["items"]) {
        const int id = item["id"].asInt(), number = item["num"].asInt();
        if (player.table("eq_" + std::to_string(id))["type"].asInt() >= kFirstGood) {
            addGoods(player, id, number);
        } else {
            for (int i = 0; i < number; ++i) addItem(player, id);
        }
    }
}

} // namespace practice
