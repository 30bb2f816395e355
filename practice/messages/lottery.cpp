// The lottery. Chance is decided here: clients only show what was won.
//
// A player's part holds the free draws that he has "drawn" and those he has "bought" today, the "paid" ones
// that he still has, and how many his client "shows".
#include "battle/EquipmentRules.h"
#include "battle/LotteryRules.h"
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/messages.h"

namespace practice {

namespace {

enum Refusal { BelowLevel = 1000, NoDraws = 1001, NoGold = 1002, NoneForSale = 1003, TooMany = 1004 };

int freeDraws(const Player& p) {
    return std::max(0, lottery::getFreeDraws(p.vipLevel()) - p.state["lottery"]["drawn"].asInt());
}

int draws(const Player& p) {
    return freeDraws(p) + p.state["lottery"]["paid"].asInt();
}

int drawsForSale(const Player& p) {
    return std::max(0, lottery::getMostBought(p.vipLevel()) - p.state["lottery"]["bought"].asInt());
}

void add(Json::Value& number, int count) {
    number = number.asInt() + count;
}

// A piece of gear that would be lost, since too many wait for a place already, is not to be won.
bool canHold(const Player& p, const Json::Value& prize) {
    const int item = prize["EquID1"].asInt();
    return !item ||
           p.table("eq_" + std::to_string(item))["type"].asInt() >= ModelEquipmentDefine::TYPE_COUNT ||
           freePlaces(p) || waiting(p) < equipment::kMostWaiting;
}

void pay(Player& p, const Json::Value& prize) {
    Json::Value gift;
    for (const auto& [good, column] : {std::pair{kGold, "Gold"},
                                       {kSilver, "Silver"},
                                       {kMerit, "Jungong"},
                                       {kPrestige, "Weiwang"},
                                       {kOrders, "Junling"}})
        gift[good] = prize[column];
    if (prize["EquID1"].asInt()) {
        gift["items"][0]["id"] = prize["EquID1"];
        gift["items"][0]["num"] = 1;
    }
    give(p, gift);
}

} // namespace

const Json::Value& drawLottery(Player& p) {
    const Json::Value& outcomes = p.table("lottery");
    const auto oddsOf = [&](const Json::Value& row) { return canHold(p, row) ? row["Odds"].asInt() : 0; };
    int all = 0;
    for (const Json::Value& row : outcomes) all += oddsOf(row);
    int luck = p.world.random(1, std::max(1, all));
    for (const Json::Value& row : outcomes) {
        luck -= oddsOf(row);
        if (luck <= 0) return row;
    }
    return outcomes[0];
}

void showLottery(Player& p) {
    Json::Value& shown = p.state["lottery"]["shown"]; // none before he has asked for the first time
    if (!shown.isNull() && shown != draws(p)) p.push(13233, {draws(p)});
    if (!shown.isNull()) shown = draws(p);
}

void addLottery(Messages& m) {
    m.on(3230, [](Player& p) -> Reply { // pulls the lever
        Json::Value& own = p.state["lottery"];
        if (p.level() < lottery::kLevel) return BelowLevel;
        if (!draws(p)) return NoDraws;
        if (freeDraws(p))
            add(own["drawn"], 1);
        else
            add(own["paid"], -1);
        add(own["shown"], -1); // clients count for themselves

        const Json::Value& prize = drawLottery(p);
        pay(p, prize);
        // Three alike are worth a word to everybody, once the reels have stopped.
        if (prize["Slot1"] == prize["Slot2"] && prize["Slot2"] == prize["Slot3"])
            p.world.talk.cry(p.now + lottery::kLongestSpin, {Talk::LotteryWon, p.info["nn"], prize["ID"]});
        return {0, prize["ID"]};
    });

    m.on(3231, [](Player& p, int count) -> Reply { // buys draws
        Json::Value& own = p.state["lottery"];
        if (p.level() < lottery::kLevel) return BelowLevel;
        if (count < 1) return -1;
        if (!drawsForSale(p)) return NoneForSale;
        if (count > drawsForSale(p)) return {TooMany, drawsForSale(p)};
        if (!p.pay(kGold, int64_t(lottery::kPrice) * count)) return NoGold;
        for (const char* const number : {"paid", "bought", "shown"}) add(own[number], count);
        return 0;
    });

    m.on(3232, [](Player& p) -> Reply {
        p.state["lottery"]["shown"] = draws(p);
        return {draws(p), drawsForSale(p)};
    });
}

} // namespace practice
