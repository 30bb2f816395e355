// The lottery. Chance is decided here: clients only show what was won.
//
// A player's part holds the free draws that he has "drawn" and those he has "bought" today, the "paid" ones
// that he still has, and how many his client "shows".
#include "practice/gifts.h"
#include "practice/goods.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/LotteryRules.h"
#include "rules/Messages.h"

namespace practice {

namespace {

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

bool isBlank(const Json::Value& outcome) { // no two pictures are equal
    const Json::Value &first = outcome["Slot1"], &second = outcome["Slot2"], &third = outcome["Slot3"];
    return first != second && second != third && third != first;
}

Json::Value giftOf(const Json::Value& outcome) {
    Json::Value gift;
    for (const auto& [good, column] : {std::pair{kGold, "Gold"},
                                       {kSilver, "Silver"},
                                       {kMerit, "Jungong"},
                                       {kPrestige, "Weiwang"},
                                       {kOrders, "Junling"}})
        gift[good] = outcome[column];
    if (outcome["EquID1"].asInt()) putInto(gift, outcome["EquID1"]);
    return gift;
}

} // namespace

const Json::Value& drawLottery(Player& p, bool isFree) {
    const Json::Value& outcomes = p.table("lottery");
    int all = 0;
    for (const Json::Value& row : outcomes) all += row["Odds"].asInt();
    int luck = p.world.random(1, all);
    for (const Json::Value& row : outcomes) {
        luck -= row["Odds"].asInt();
        if (luck > 0) continue;
        // Nobody waits a day for nothing, and no gear is won that would be lost.
        return (isFree && isBlank(row)) || !hasRoomFor(p, giftOf(row)) ? drawLottery(p, isFree) : row;
    }
    return Json::Value::nullSingleton();
}

void settleLottery(Player& p) {
    Json::Value& shown = p.state["lottery"]["shown"]; // none before he has asked for the first time
    if (!shown.isNull() && shown != draws(p)) p.push(messages.drawsLeft, {draws(p)});
    if (!shown.isNull()) shown = draws(p);
}

void addLottery(Messages& m) {
    m.on(messages.drawLottery, [](Player& p) -> ReplyTo<DrawLottery> { // pulls the lever
        Json::Value& own = p.state["lottery"];
        if (p.level() < lottery::kLevel) return DrawLottery::LevelTooLow;
        if (!draws(p)) return DrawLottery::NoneLeft;
        const bool isFree = freeDraws(p) > 0;
        add(own[isFree ? "drawn" : "paid"], isFree ? 1 : -1);
        add(own["shown"], -1); // clients count for themselves

        const Json::Value& prize = drawLottery(p, isFree);
        give(p, giftOf(prize));
        // Three alike are worth a word to everybody, once the reels have stopped.
        if (prize["Slot1"] == prize["Slot2"] && prize["Slot2"] == prize["Slot3"])
            p.world.talk.cry(p.now + lottery::kLongestSpin, {Talk::LotteryWon, p.info.name, prize["ID"]});
        return {Done, prize["ID"]};
    });

    m.on(messages.buyDraws, [](Player& p, int count) -> ReplyTo<BuyDraws> {
        using enum BuyDraws;
        Json::Value& own = p.state["lottery"];
        if (p.level() < lottery::kLevel) return LevelTooLow;
        if (count < 1) return Illegal;
        if (!drawsForSale(p)) return NoneLeft;
        if (count > drawsForSale(p)) return {TooMany, drawsForSale(p)};
        if (!p.pay(kGold, int64_t(lottery::kPrice) * count)) return NoGold;
        for (const char* const number : {"paid", "bought", "shown"}) add(own[number], count);
        return Done;
    });

    m.on(messages.lottery, [](Player& p) -> Reply {
        p.state["lottery"]["shown"] = draws(p);
        return {draws(p), drawsForSale(p)};
    });
}

} // namespace practice
