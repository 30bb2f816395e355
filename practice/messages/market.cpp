// Trade: the food market and the workshop.
#include "practice/deeds.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/TradeRules.h"

#include <cmath>

namespace practice {

namespace {

bool isPrice(const Player& p, double price) {
    return std::abs(p.state["foodmarket"]["pr"].asDouble() - price) < 0.005;
}

void trade(Player& p, int food) {
    Json::Value& left = p.state["foodmarket"]["tv"];
    left = left.asInt() - food;
}

Reply buy(Player& p, int food, double price, bool isBlackMarket) {
    if (food < 1) return -1;
    if (!isPrice(p, price)) return 1;
    if (!isBlackMarket && food > p.state["foodmarket"]["tv"].asInt()) return 2;
    if (food > p.room(kFood)) return 4;
    if (!p.pay(kSilver, trade::getFoodCost(food, p.state["foodmarket"]["pr"].asDouble(), isBlackMarket)))
        return 3;
    did(p, Deed::TradeFood);
    p.gain(kFood, food);
    if (!isBlackMarket) trade(p, food);
    return 0;
}

} // namespace

void addMarket(Messages& m) {
    m.on(messages.buyFood,
         [](Player& p, int food, double price) -> Reply { return buy(p, food, price, false); });
    m.on(messages.buyFoodSecretly,
         [](Player& p, int food, double price) -> Reply { return buy(p, food, price, true); });

    m.on(messages.sellFood, [](Player& p, int food, double price) -> Reply {
        if (food < 1) return -1;
        if (!isPrice(p, price)) return 1;
        if (food > p.state["foodmarket"]["tv"].asInt()) return 2;
        if (!p.room(kSilver)) return 4;
        if (!p.pay(kFood, food)) return 3;
        did(p, Deed::TradeFood);
        p.gain(kSilver, trade::getFoodYield(food, p.state["foodmarket"]["pr"].asDouble()));
        trade(p, food);
        return 0;
    });

    m.on(messages.produce, [](Player& p, int id, bool isLucky, int hot) -> Reply {
        Json::Value& shop = p.state["workShop"];
        if (id < 0 || id > 3 || !shop["wlv"].asInt()) return -1;
        if (hot != shop["hid"].asInt()) return 1;
        int stock = 0;
        for (const Json::Value& ware : shop["wl"]) stock += ware["rn"].asInt();
        const int room = trade::getRoom(shop["wlv"].asInt()) - stock;
        if (room < 1) return 11;

        const int left = shop["ft"].asInt(), paid = shop["ug"].asInt();
        const int price =
            left ? 0 : p.table("gold").get(Json::ArrayIndex(paid), trade::kDearestProduction).asInt();
        if (!p.pay(kGold, price + (isLucky ? trade::kLuckPrice : 0))) return -1;
        did(p, Deed::Produce);
        shop[left ? "ft" : "ug"] = left ? left - 1 : paid + 1;

        const int made = std::min(room, p.chance(isLucky ? 30 : 10) ? 10 : p.world.random(1, 5));
        Json::Value& ware = shop["wl"][id];
        const Json::Value& needs = p.table("workshop_experience");
        const int quality = ware["wq"].asInt(), need = needs.get(Json::ArrayIndex(quality), 0).asInt();
        const bool isBest = quality + 1 >= int(needs.size());
        const int experience = ware["ce"].asInt() + made;
        ware["rn"] = ware["rn"].asInt() + made;
        ware["wq"] = quality + (!isBest && experience >= need);
        ware["ce"] = isBest               ? std::min(experience, need)
                     : experience >= need ? experience - need
                                          : experience;
        return {isBest ? 13 : 0, made};
    });

    m.on(messages.sellWares, [](Player& p, int hot, double price, bool isExport) -> Reply { // all of them
        Json::Value& shop = p.state["workShop"];
        int stock = 0;
        for (const Json::Value& ware : shop["wl"]) stock += ware["rn"].asInt();
        if (!stock) return {11, hot};
        const bool isPrice =
            isExport || std::abs(shop["pl"].asDouble() - price) < 0.006; // it is shown rounded
        if (hot != shop["hid"].asInt() || !isPrice) return 1;
        if (isExport && (p.vipLevel() < trade::kPassageVipLevel || !p.pay(kGold, trade::kPassagePrice)))
            return -1;
        did(p, Deed::SellWares);
        return {0, p.sellWares(isExport)};
    });
}

} // namespace practice
