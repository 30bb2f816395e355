// Trade: the food market and the workshop.
#include "practice/deeds.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/TradeRules.h"

#include <cmath>

namespace practice {

namespace {

// The price a client names only has to round to the same cent: with a price of 1.234, an offer of
// 1.23 is 0.004 off and passes. What is paid is reckoned from p.market.price, not from the offer.
bool isPrice(const Player& p, double price) {
    return std::abs(p.market.price - price) < 0.005;
}

// Every refusal comes before anything changes, and paying is the last check because it takes the
// silver. The black market neither asks for nor lowers what is left on the market.
ReplyTo<TradeFood> buy(Player& p, int food, double price, bool isBlackMarket) {
    using enum TradeFood;
    if (food < 1) return Illegal;
    if (!isPrice(p, price)) return Changed;
    if (!isBlackMarket && food > p.market.left) return NoneLeft;
    if (food > p.room(kFood)) return NoRoom;
    if (!p.pay(kSilver, trade::getFoodCost(food, p.market.price, isBlackMarket))) return CannotPay;
    did(p, Deed::TradeFood);
    p.gain(kFood, food);
    if (!isBlackMarket) p.market.left -= food;
    return Done;
}

int countWares(const Player& p) {
    int stock = 0;
    for (const Ware& ware : listOf<Ware>(p.workshop.wares)) stock += ware.pieces;
    return stock;
}

} // namespace

void addMarket(Messages& m) {
    m.on(messages.buyFood, [](Player& p, int food, double price) { return buy(p, food, price, false); });
    m.on(messages.buyFoodSecretly,
         [](Player& p, int food, double price) { return buy(p, food, price, true); });

    // Selling uses up the same "left" as buying: with 100 left, whoever buys 60 can sell at most
    // 40 afterwards. Any room for silver is enough, the whole yield need not fit.
    m.on(messages.sellFood, [](Player& p, int food, double price) -> ReplyTo<TradeFood> {
        using enum TradeFood;
        if (food < 1) return Illegal;
        if (!isPrice(p, price)) return Changed;
        if (food > p.market.left) return NoneLeft;
        if (!p.room(kSilver)) return NoRoom;
        if (!p.pay(kFood, food)) return CannotPay;
        did(p, Deed::TradeFood);
        p.gain(kSilver, trade::getFoodYield(food, p.market.price));
        p.market.left -= food;
        return Done;
    });

    m.on(messages.produce, [](Player& p, int id, bool isLucky, int hot) -> ReplyTo<Produce> {
        using enum Produce;
        Workshop& shop = p.workshop;
        if (id < 0 || id > 3 || !shop.level) return Illegal;
        if (hot != shop.hot) return Changed;
        const int room = trade::getRoom(shop.level) - countWares(p);
        if (room < 1) return NoRoom;

        const bool isFree = shop.free > 0;
        // The price climbs with each paid production, and past the end of the table it stays at
        // the dearest. Luck costs its gold even when the production itself is free.
        const int price =
            isFree ? 0 : p.table("gold").get(Json::ArrayIndex(shop.paid), trade::kDearestProduction).asInt();
        if (!p.pay(kGold, price + (isLucky ? trade::kLuckPrice : 0))) return Illegal;
        did(p, Deed::Produce);
        if (isFree)
            shop.free -= 1;
        else
            shop.paid += 1;

        // A hit makes 10 pieces, otherwise it is 1 to 5, but never more than still fit: a hit with
        // room for 4 makes 4.
        const int made = std::min(room, p.chance(isLucky ? 30 : 10) ? 10 : p.world.random(1, 5));
        // A view of the player's own ware: what is added below is stored without being written
        // back.
        Ware ware{shop.wares[id]};
        const Json::Value& needs = p.table("workshop_experience");
        const int need = needs.get(Json::ArrayIndex(ware.quality), 0).asInt();
        // Taken before the ware can rise, so the production that lifts it to the last quality
        // still answers Done.
        const bool isBest = ware.quality + 1 >= int(needs.size());
        ware.pieces += made;
        ware.experience += made;
        if (isBest) {
            ware.experience = std::min<int>(ware.experience, need);
        } else if (ware.experience >= need) {
            // What is left over counts towards the next quality: 18 and 5 made, where 20 are
            // needed, leave 3. One production lifts a ware by one quality at most.
            ware.experience -= need;
            ware.quality += 1;
        }
        return {isBest ? DoneAtBest : Done, made};
    });

    // All of them.
    m.on(messages.sellWares, [](Player& p, int hot, double price, bool isExport) -> ReplyTo<SellWares> {
        using enum SellWares;
        if (!countWares(p)) return {NothingToSell, hot};
        const bool isPrice =
            isExport || std::abs(p.workshop.priceLevel - price) < 0.006; // it is shown rounded
        if (hot != p.workshop.hot || !isPrice) return Changed;
        // The level is asked first, so that nobody pays gold for a passage he may not use.
        if (isExport && (p.vipLevel() < trade::kPassageVipLevel || !p.pay(kGold, trade::kPassagePrice)))
            return Illegal;
        did(p, Deed::SellWares);
        return {Done, p.sellWares(isExport)};
    });
}

} // namespace practice
