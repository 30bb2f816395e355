// What the store's web services leave to the game: the monthly card's gold, and payments that a player hasn't
// heard of yet.
#include "practice/store.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

namespace practice {

namespace {

// "claimed" holds the number of the day of the last claim, not a flag, so it stops matching at the
// next day without being reset. Without a card, "days" reads as 0.
int cardStatus(const Player& p) {
    const Json::Value& card = p.state["card"];
    return store::getCardStatus(card["days"].asInt(),
                                card["claimed"] == Json::Int64(p.world.clock.day(p.now)));
}

} // namespace

void tellCard(Player& p) {
    if (cardStatus(p) == store::Claim) p.push(messages.card, {int(store::Claim), p.state["card"]["days"]});
}

void addStore(Messages& m) {
    m.on(messages.card, [](Player& p) -> Reply {
        constexpr int kNotForSale = -1;
        int status = cardStatus(p);
        // Only the two offers to buy are hidden. A claim that is due passes unchanged, so days
        // already paid for can still be fetched.
        if (!isForSale(p, store::kCard)) {
            if (status == store::Buy) status = kNotForSale;
            if (status == store::Renew) status = store::Claimed;
        }
        return {status, p.state["card"]["days"]};
    });

    m.on(messages.claimCard, [](Player& p) -> ReplyTo<Once> {
        if (cardStatus(p) != store::Claim) return Once::Had;
        Json::Value& card = p.state["card"];
        // Each claim uses up one day, so 30 become 29.
        card["days"] = card["days"].asInt() - 1;
        card["claimed"] = Json::Int64(p.world.clock.day(p.now));
        p.gain(kGold, store::kCardGold);
        return Done;
    });

    m.also(messages.target, [](Player& p) {
        // The exchange empties the saved list before the loop runs, so the next request doesn't
        // announce the same payments again.
        for (const Json::Value& payment : std::exchange(p.state["payments"], Json::arrayValue))
            p.world.pushes.push_back({p.id, messages.paid, payment});
    });
}

} // namespace practice
