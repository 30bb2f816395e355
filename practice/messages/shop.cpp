// The market: its goods and gear, and the use of what a player has bought.
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/ChestRules.h"
#include "rules/MarketRules.h"
#include "rules/Messages.h"

namespace practice {

namespace {

// --- goods

bool isAskedFor(int type, int shelf) {
    return shelf == market::kAll || shelf == market::getShelf(type);
}

// Ids of one kind must follow each other without a gap, since the walk from each first id stops at
// the first id that has no row. A good placed behind a gap would be neither offered nor shown as
// owned.
template <class F>
void forEachGood(const Player& p, F use) {
    constexpr int kFirst[] = {5001, 5101, 5201}; // of each kind
    for (int id : kFirst) {
        for (; !rowOf(p, id).isNull(); ++id) use(id, rowOf(p, id));
    }
}

// A good without a numberLimit never sells out. For the others each sale leaves one entry in
// soldToday: with a limit of 2, the second entry of the same id makes it sold out.
bool isSoldOut(const Player& p, int id) {
    const Json::Value& row = rowOf(p, id);
    return row.isMember("numberLimit") &&
           std::ranges::count(p.state["soldToday"], Json::Value(id)) >= row["numberLimit"].asInt();
}

Json::Value offerOf(const Player& p, int code) {
    Json::Value offer = Json::arrayValue;
    forEachGood(p, [&](int id, const Json::Value& row) {
        if (!isAskedFor(row["type"].asInt(), code) || isSoldOut(p, id)) return;
        Json::Value& good = offer.append({});
        good["equimentRawId"] = id;
        good["discountfactor"] = row["buyPrice"]; // which clients show as the price
    });
    return offer;
}

// The id comes from the client, so it must be in the present offer. That refuses unknown and sold
// out goods before any gold is asked for.
ReplyTo<Pay> buyGood(Player& p, int id) {
    bool isOffered = false;
    for (const Json::Value& good : offerOf(p, market::kAll)) isOffered |= good["equimentRawId"] == id;
    if (!isOffered) return Illegal;
    if (!p.pay(kGold, rowOf(p, id)["buyPrice"].asInt())) return Pay::NoGold;
    addGoods(p, id, 1);
    if (rowOf(p, id).isMember("numberLimit")) p.state["soldToday"].append(id);
    // Asked after the sale has been noted, so the purchase that takes the last one is the one that
    // sends the shortened offer.
    if (isSoldOut(p, id)) p.push(messages.goods, {offerOf(p, market::kAll)}); // clients don't ask again
    return Done;
}

Reply showOwned(Player& p, int code) {
    Json::Value owned = Json::arrayValue;
    forEachGood(p, [&](int id, const Json::Value& row) {
        if (!countGoods(p, id) || !isAskedFor(row["type"].asInt(), code)) return;
        Json::Value& good = owned.append({});
        good["id"] = id;
        good["num"] = countGoods(p, id);
    });
    return owned;
}

// --- their use

int pickPiece(const Player& p, const Json::Value& ids) {
    // Stays 0 for a player without heroes, and getPieces then has to choose for level 0.
    int eldest = 0;
    for (const Hero<>& hero : p.heroes()) eldest = std::max<int>(eldest, hero.level);
    const std::vector<int> pieces =
        chests::getPieces(ids, eldest, [&](int piece) { return rowOf(p, piece)["requireLevel"].asInt(); });
    // The draw needs at least one piece in the list, as the highest index is its size less one.
    return pieces[size_t(p.world.random(0, int(pieces.size()) - 1))];
}

Json::Value contentsOf(const Player& p, const Json::Value& chest) {
    const chests::Goods goods =
        chests::getGoods(chest, {p.level(), int(p.taxes.silver), int(p.info.mostSoldiers)});
    Json::Value gift;
    gift[kSilver] = Json::Int64(goods.silver);
    gift[kFood] = Json::Int64(goods.food);
    gift[kMerit] = goods.merit;
    gift[kPrestige] = goods.prestige;
    gift[kOrders] = goods.orders;
    gift["items"] = Json::arrayValue;
    // One roll serves all the gear, so a chest gives one piece at most. With 30 and 20 percent, a
    // roll of 45 misses the first, drops to 15 and hits the second; a hit takes luck to 0 or
    // below, which ends the chances of the rest. A roll above 50 gives no gear.
    int luck = p.world.random(1, 100);
    for (const Json::Value& gear : chest["gear"]) {
        const int percent = gear["percent"].asInt();
        if (luck > 0 && luck <= percent) putInto(gift, pickPiece(p, gear["ids"]));
        luck -= percent;
    }
    return gift;
}

ReplyTo<UseGood> useGood(Player& p, int id, int force) {
    using enum UseGood;
    const Json::Value &row = rowOf(p, id), &chest = row["chest"];
    if (!countGoods(p, id)) return Illegal;
    if (chest.isObject()) {
        // Drawn before the chest is used up, because the room needed depends on what is in it.
        // Without room the chest is kept, and the next try draws again.
        const Json::Value gift = contentsOf(p, chest);
        if (!hasRoomFor(p, gift)) return NoRoom;
        addGoods(p, id, -1);
        give(p, gift);
        return {Done, gift};
    }
    // Without force nothing is used up yet: the answer tells whether the same good or another one
    // is in the way, and a second request with force goes through.
    if (const Json::Value* const rival = findRival(p, row); rival && !force)
        return (*rival)["itemid"] == id ? SameWorks : OtherWorks; // he is asked
    addGoods(p, id, -1);
    startEffect(p, id);
    return Done;
}

// --- gear

int placeOf(const Json::Value& rows, int id) { // in the list of what is left: by the ids
    // The list's order doesn't matter: with the ids 30, 10 and 20, the place of 20 is 1, as one id
    // is smaller.
    return int(
        std::ranges::count_if(rows, [=](const Json::Value& row) { return row["equimentRawId"] < id; }));
}

ReplyTo<BuyGear> buyGear(Player& p, int id) {
    using enum BuyGear;
    // Must come first, as the count read below exists only once the day's list has been filled.
    settleShop(p);
    const Json::Value& rows = p.table("itemlist");
    const auto row =
        std::ranges::find(rows, Json::Value(id), [](const auto& row) { return row["equimentRawId"]; });
    if (row == rows.end()) return Illegal;
    if ((*row)["comeOutLevel"] > p.level()) return LevelTooLow;
    // A reference into the player's state, so lowering it below is what records the sale.
    Json::Value& left = p.state["shop"]["nl"][placeOf(rows, id)];
    if (left.asInt() < 1) return SoldOut;
    if (p.isBlocked(cooldowns::Shop)) return Cooling;
    if (freePlaces(p) < 1) return NoRoom;
    // Paying comes last of the checks, so that no refusal costs gold.
    if (!p.pay(kGold, rowOf(p, id)["buyPrice"].asInt())) return NoGold;
    left = left.asInt() - 1;
    p.wait(cooldowns::Shop);
    addItem(p, id, ItemFrom::Merchant);
    return Done;
}

} // namespace

void fillMarket(Player& p) {
    // With nothing sold the offer is unchanged, and clients need no new one.
    if (p.state["soldToday"].empty()) return;
    p.state["soldToday"].clear();
    p.push(messages.goods, {offerOf(p, market::kAll)}); // clients don't ask again
}

void settleShop(Player& p) {
    Json::Value& shop = p.state["shop"];
    const Json::Value& rows = p.table("itemlist");
    // A list of full length is today's and keeps its counts, so calling this before every purchase
    // doesn't restock the shop.
    if (shop["nl"].size() == rows.size()) return;
    for (const Json::Value& row : rows) // a new day
        shop["nl"][placeOf(rows, row["equimentRawId"].asInt())] = row["numberLimit"];
}

void addShop(Messages& m) {
    m.on(messages.buyGear, buyGear);
    m.on(messages.goods, [](Player& p, int code) -> Reply { return offerOf(p, code); });
    m.on(messages.buyGood, buyGood);
    m.on(messages.ownedGoods, showOwned);
    m.on(messages.useGood, useGood);
}

} // namespace practice
