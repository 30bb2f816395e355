// Trade: the food market and the workshop.
#include "practice/deeds.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/TradeRules.h"

#include <cmath>

namespace practice {

namespace {

bool isPrice(const Player& p, double price) {
    return std::abs(p.market.price - price) < 0.005;
}

Reply buy(Player& p, int food, double price, bool isBlackMarket) {
    if (food < 1) return -1;
    if (!isPrice(p, price)) return 1;
    if (!isBlackMarket && food > p.market.left) return 2;
    if (food > p.room(kFood)) return 4;
    if (!p.pay(kSilver, trade::getFoodCost(food, p.market.price, isBlackMarket))) return 3;
    did(p, Deed::TradeFood);
    p.gain(kFood, food);
    if (!isBlackMarket) p.market.left -= food;
    return 0;
}

int countWares(const Player& p) {
    int stock = 0;
    for (const Ware& ware : listOf<Ware>(p.workshop.wares)) stock += ware.pieces;
    return stock;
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
        if (food > p.market.left) return 2;
        if (!p.room(kSilver)) return 4;
        if (!p.pay(kFood, food)) return 3;
        did(p, Deed::TradeFood);
        p.gain(kSilver, trade::getFoodYield(food, p.market.price));
        p.market.left -= food;
        return 0;
    });

    m.on(messages.produce, [](Player& p, int id, bool isLucky, int hot) -> Reply {
        Workshop& shop = p.workshop;
        if (id < 0 || id > 3 || !shop.level) return -1;
        if (hot != shop.hot) return 1;
        const int room = trade::getRoom(shop.level) - countWares(p);
        if (room < 1) return 11;

        const bool isFree = shop.free > 0;
        const int price =
            isFree ? 0 : p.table("gold").get(Json::ArrayIndex(shop.paid), trade::kDearestProduction).asInt();
        if (!p.pay(kGold, price + (isLucky ? trade::kLuckPrice : 0))) return -1;
        did(p, Deed::Produce);
        if (isFree)
            shop.free -= 1;
        else
            shop.paid += 1;

        const int made = std::min(room, p.chance(isLucky ? 30 : 10) ? 10 : p.world.random(1, 5));
        Ware ware{shop.wares[id]};
        const Json::Value& needs = p.table("workshop_experience");
        const int need = needs.get(Json::ArrayIndex(ware.quality), 0).asInt();
        const bool isBest = ware.quality + 1 >= int(needs.size());
        ware.pieces += made;
        ware.experience += made;
        if (isBest) {
            ware.experience = std::min<int>(ware.experience, need);
        } else if (ware.experience >= need) {
            ware.experience -= need;
            ware.quality += 1;
        }
        return {isBest ? 13 : 0, made};
    });

    m.on(messages.sellWares, [](Player& p, int hot, double price, bool isExport) -> Reply { // all of them
        if (!countWares(p)) return {11, hot};
        const bool isPrice =
            isExport || std::abs(p.workshop.priceLevel - price) < 0.006; // it is shown rounded
        if (hot != p.workshop.hot || !isPrice) return 1;
        if (isExport && (p.vipLevel() < trade::kPassageVipLevel || !p.pay(kGold, trade::kPassagePrice)))
            return -1;
        did(p, Deed::SellWares);
        return {0, p.sellWares(isExport)};
    });
}

} // namespace practice
