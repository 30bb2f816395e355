/*
 * Puts rewards into words and reads them from the server's gift. Goods are found through kGoods,
 * where a place in the table is also the kind.
 */
#include "Classes/ui/Reward.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

static_assert(std::size(kGoods) == Reward::Item); // each kind before it has its names

std::string Reward::inWords() const {
    // The cast turns a negative kind into a huge one, so whatever lies outside the table, items
    // included, is told by its name alone.
    if (size_t(kind) >= std::size(kGoods)) return name;
    const std::string good = text(kGoods[kind].text); // some of these texts begin with a space
    return formatString(good.starts_with(' ') ? "%'d%s" : "%'d %s", amount, good);
}

std::string inWords(const std::vector<Reward>& rewards) {
    std::string words;
    for (const Reward& reward : rewards) {
        if (reward.amount) words += (words.empty() ? "" : ", ") + reward.inWords();
    }
    return words;
}

std::vector<Reward> rewardsOf(const Json::Value& gift) {
    std::vector<Reward> rewards;
    // Each good gets an entry, even at 0; inWords and the pictures leave those out.
    for (const GoodNames& good : kGoods)
        rewards.push_back({int(&good - kGoods), json::integer(json::member(gift, good.key))});
    for (const Json::Value& item : json::list<Json::Value>(json::member(gift, "items"))) {
        const int id = json::integer(item, "id");
        rewards.push_back({Reward::Item, json::integer(item, "num"), id,
                           gameWorld()->getModelEquipment()->getEquipmentRaw(id).getName()});
    }
    return rewards;
}
