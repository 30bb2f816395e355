// The VIP levels' bags: each level that a player reaches has one, once.
//
// "vipBags" of his state holds the levels whose bags he has "had", and the "level" that he has been told of.
#include "practice/goods.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

namespace practice {

namespace {

bool isWaiting(const Player& p, int level) {
    const Json::Value& had = p.state["vipBags"]["had"];
    return level >= 1 && level <= p.vipLevel() && std::find(had.begin(), had.end(), level) == had.end();
}

bool isAnyWaiting(const Player& p) {
    for (int level = p.vipLevel(); level > 0; --level) {
        if (isWaiting(p, level)) return true;
    }
    return false;
}

Json::Value giftOf(Player& p, int level) {
    Json::Value gift = p.table("charge_gift")[Json::ArrayIndex(level)];
    for (const Json::Value& item : gift["eq"]) putInto(gift, item[0u], item[1u].asInt());
    return gift;
}

} // namespace

void settleVip(Player& p) {
    const int level = p.vipLevel();
    Json::Value& told = p.state["vipBags"]["level"];
    if (level > told.asInt()) p.push(messages.vipBagWaits, {});
    told = level;
}

void addVip(Messages& m) {
    m.on(messages.vipBags, [](Player& p) -> Reply {
        Json::Value bags = Json::arrayValue;
        for (int level = 1; level <= store::kVipLevels; ++level)
            bags.append(isWaiting(p, level) ? "true" : "false");
        return {Done, bags};
    });
    m.on(messages.claimVipBag, [](Player& p, int level, bool isAnnounced) -> ReplyTo<Stow> {
        if (!isWaiting(p, level)) return Illegal;
        const Json::Value gift = giftOf(p, level);
        if (!hasRoomFor(p, gift)) return Stow::NoRoom;
        p.state["vipBags"]["had"].append(level);
        give(p, gift);
        if (isAnnounced) p.world.talk.cry(p.now, {Talk::BagOpened, p.info.name, level});
        return {Done, level};
    });
    m.also(messages.target, [](Player& p) {
        if (isAnyWaiting(p)) p.push(messages.vipBagWaits, {});
    });
}

} // namespace practice
