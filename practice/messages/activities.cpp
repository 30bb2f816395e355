// Days of login, recharged gold, and gift codes.
//
// A player's "login": {"day": the last one that counted, "days": how many did, "claimed": a bit for each};
// his "activities": {"thanked": for his first recharge, "tiers": what those cost that he has, "cards"}.
#include "practice/gifts.h"
#include "practice/goods.h"
#include "practice/lists.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/ActivityRules.h"
#include "rules/Messages.h"

namespace practice {

namespace {

// The last row whose level he has reached wins, so "grown" must be sorted by rising level. With
// rows for 10 and 20, a player of level 15 gets the card of the first.
int cardFor(const Player& p, const Json::Value& code) {
    int card = code["card"].asInt();
    for (const Json::Value& grown : code["grown"]) {
        if (p.level() >= grown["level"].asInt()) card = grown["card"].asInt();
    }
    return card;
}

// The documents that clients read have names of their own for what they promise.
Json::Value giftOf(const Json::Value& row) {
    // "Gold" in these documents is silver, and "Gem" is gold. Both spellings of the medals are
    // read, and neither adds to the other: where a row has both, the later name here wins.
    constexpr std::pair<const char*, const char*> kNames[] = {
        {"Gem", kGold},     {"Gold", kSilver},  {"Food", kFood},    {"Honer", kPrestige},
        {"Bugle", kOrders}, {"Medals", kMerit}, {"Meadls", kMerit},
    };
    Json::Value gift;
    for (const auto& [name, good] : kNames) {
        if (row.isMember(name)) gift[good] = row[name];
    }
    if (row["Equip"].asInt() > 0) putInto(gift, row["Equip"]);
    return gift;
}

// --- days

Reply login(Player& p) {
    return {Done, p.state["login"]["days"].asInt(), p.state["login"]["claimed"].asInt()};
}

ReplyTo<ClaimLoginDay> claimDay(Player& p, int day) {
    Json::Value& login = p.state["login"];
    const int claimed = login["claimed"].asInt();
    if (day < 1 || day > login["days"].asInt()) return Illegal;
    // Day 1 is bit 1, day 3 is bit 4; a "claimed" of 5 therefore means that days 1 and 3 have been
    // taken.
    const int bit = 1 << (day - 1);
    if (claimed & bit) return ClaimLoginDay::Had;
    login["claimed"] = claimed | bit;
    give(p, giftOf(loginRewards(p.world)[day - 1]));
    return Done;
}

// --- recharged gold

Reply tiers(Player& p) {
    // The reply has two lists of prices: the tiers he has taken, then those he has paid enough for
    // and can still take.
    const Json::Value& claimed = p.state["activities"]["tiers"];
    Json::Value open = Json::arrayValue;
    for (const Json::Value& tier : p.table("RechargeReward")) {
        if (p.info.goldBought >= tier["Price"].asInt() && !has(claimed, tier["Price"]))
            open.append(tier["Price"]);
    }
    return {claimed, open};
}

// The client names a tier by its row, counted from 0, but what is remembered is the price.
ReplyTo<ClaimRecharge> claimTier(Player& p, int place) {
    using enum ClaimRecharge;
    const Json::Value& rows = p.table("RechargeReward");
    if (place < 0 || place >= int(rows.size())) return Illegal;
    const Json::Value &tier = rows[place], &price = tier["Price"];
    Json::Value& claimed = p.state["activities"]["tiers"];
    if (p.info.goldBought < price.asInt()) return NotYet;
    if (has(claimed, price)) return Had;
    const Json::Value gift = giftOf(tier);
    // Checked before the price is noted, so that a player without room can make some and claim
    // again.
    if (!hasRoomFor(p, gift)) return NoRoom;
    claimed.append(price);
    give(p, gift);
    return Done;
}

// --- codes, which the operator gives out: setup.json

std::string date(const World& world) { // as it is written there, by the clocks that players see
    // The zone is added by hand and gmtime_r() adds none of its own. The text runs from year to
    // second with leading zeros, so redeem() can compare two of them as strings.
    const std::time_t shown = world.now() + world.clock.zone();
    std::tm parts{};
    char text[32];
    std::strftime(text, sizeof text, "%F %T", gmtime_r(&shown, &parts));
    return text;
}

ReplyTo<RedeemCode> redeem(Player& p, std::string code) {
    using enum RedeemCode;
    if (!activity::isGiftCode(code)) return Illegal;
    const Json::Value &codes = p.world.setup["giftCodes"], &row = codes[code];
    if (row.isNull() || row["until"].asString() < date(p.world)) return Unknown;
    // Uses are counted in the world's document, for all players together; the cards are this
    // player's own.
    Json::Value &uses = p.world.document["giftCodes"][code], &cards = p.state["activities"]["cards"];
    // Two codes with the same card count as one for him. It is the code's plain card that is kept,
    // not the one cardFor() picks, or he could redeem the code again after growing.
    if (has(cards, row["card"])) return Had;
    if (uses.asInt() >= row["uses"].asInt()) return UsedUp;
    const int card = cardFor(p, row);
    const Json::Value& gift = p.table("gift")[card];
    if (!hasRoomFor(p, gift)) return NoRoom;
    // Counted only after the last check, so a refusal uses up nothing.
    uses = uses.asInt() + 1;
    cards.append(row["card"]);
    give(p, gift);
    return {Done, card};
}

} // namespace

// Works on a copy of the table, so the raised amounts never get into the table itself. claimDay()
// takes row day - 1, hence the rows must stand in the order of the days.
Json::Value loginRewards(World& world) {
    constexpr int kLevies = 3; // and one more each day
    Json::Value days = world.table("LoginReward");
    const int level = world.setup["newcomersLevel"].asInt();
    if (level <= 1) return days;
    for (Json::Value& day : days) {
        // For the row with Id 2 that is five levies: at 1,000 each, no less than 5,000. A row that
        // already promises more keeps its amount.
        const Json::Int64 least = (kLevies + day["Id"].asInt()) * world.levyAt(level) / 100 * 100;
        day["Gold"] = std::max(day["Gold"].asInt64(), least);
    }
    return days;
}

void countDay(Player& p) {
    Json::Value& login = p.state["login"];
    const Json::Int64 today = p.world.clock.day(p.now);
    // A day counts once, and also not if the clock has gone back behind the last one. Days missed
    // in between do no harm: the count goes on where it stood, up to kLoginDays.
    if (login["days"].asInt() >= activity::kLoginDays || login["day"].asInt64() >= today) return;
    login["day"] = today;
    login["days"] = login["days"].asInt() + 1;
    p.push(messages.loginDays, {0, login["days"], login["claimed"].asInt()}); // his list may be open
}

void thankForRecharge(Player& p) {
    Json::Value& activities = p.state["activities"];
    // Once in a player's life, however often he recharges; the mark is set before the gift is
    // sent.
    if (activities["thanked"].asBool()) return;
    activities["thanked"] = true;
    Json::Value gift;
    gift[kGold] = activity::kFirstGold;
    gift[kSilver] = activity::kFirstSilver;
    gift[kFood] = activity::kFirstFood;
    for (const int id : activity::kFirstItems) putInto(gift, id);
    sendGift(p.world, p.id, p.now, "Thank you for your first recharge!", gift);
}

void addActivities(Messages& m) {
    m.on(messages.loginDays, login);
    m.on(messages.claimLoginDay, claimDay);
    m.on(messages.claimRecharge, claimTier);
    m.on(messages.recharges, tiers);
    m.on(messages.redeemCode, redeem);
}

} // namespace practice
