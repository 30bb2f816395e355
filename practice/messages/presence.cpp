// Chests for time spent online, and the gifts that wait beside them.
//
//     state["online"]: {"next": the next chest's row, "waited": seconds that he has spent in the game for it}
//     state["gifts"]: {"items": [{"id", "type", "txt", "gift"}], "last": the latest id, "had": occasions,
//                      "kingdom": {"silver" that it gives a day, "days" on which it still does}}
#include "engine/base/json.h"
#include "practice/beginnings.h"
#include "practice/deeds.h"
#include "practice/gifts.h"
#include "practice/goods.h"
#include "practice/lists.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "rules/PresenceRules.h"

namespace practice {

namespace {

// --- chests

const Json::Value& nextRow(const Player& p) { // null when he has had all of today's
    // A player without a "next" begins at row 0, and an index past the last row gives null, as
    // jsoncpp does for a const array.
    return p.table("onlineReward")[p.state["online"]["next"].asUInt()];
}

// Depends on "next" as well as on the row, so it has to be asked before "next" moves on.
int64_t amountIn(const Player& p, const Json::Value& row) {
    return presence::getChestAmount(json::list<int>(row["number"]), p.state["online"]["next"].asInt(),
                                    p.level());
}

// Rows count minutes, "waited" counts seconds. For a row of 5 minutes with 120 seconds waited, 180
// are left; seen at 1000, he can open the chest at 1180.
ReplyTo<OnlineChest> showChest(Player& p) { // and when he can open it, as long as he stays
    const Json::Value &online = p.state["online"], &row = nextRow(p);
    if (row.isNull()) return OnlineChest::NoneLeft;
    const int64_t left = 60 * row["time"].asInt64() - online["waited"].asInt64();
    return {Done, online["next"], Json::Int64(p.state["seen"].asInt64() + left)};
}

void tellChest(Player& p) {
    p.world.pushes.push_back({p.id, messages.onlineChest, showChest(p).msg});
}

ReplyTo<Claim> openChest(Player& p, int chest) {
    constexpr int kClocksDiffer = 2; // seconds: his may be ahead
    const Reply next = showChest(p);
    // A reply without a chest is shorter than three values, so this also refuses him when none is
    // left, and any chest but the next.
    if (next.msg.size() < 3 || next.msg[1] != chest) return Illegal;
    if (next.msg[2].asInt64() > p.now + kClocksDiffer) return Claim::NotYet;
    const Json::Value& row = nextRow(p);
    // Good and amount are read while "next" still points to this chest. Afterwards "waited" starts
    // from 0, and time beyond what was needed is lost.
    p.gain(row["type"].asCString(), amountIn(p, row));
    did(p, Deed::OnlineGift);
    p.state["online"]["next"] = chest + 1;
    p.state["online"]["waited"] = 0;
    tellChest(p);
    return {Done, chest};
}

// --- gifts

// What nothing else rewards. Silver is told in levies at his level.
struct Occasion {
    // The key under "had" by which presentOnce remembers the occasion. kReturn goes straight to
    // present and so can be given again.
    const char* name;
    const char* words;
    int levies, gold, orders;
};
constexpr Occasion kFirstField{"field", "Your first field is won", 1, 0, 3},
    kFirstRival{"rival", "You have beaten another lord for the first time", 2, 10, 0},
    kFirstCity{"city", "Your legion has taken a city", 3, 20, 0}, kReturn{"", "Welcome back", 3, 0, 10};
constexpr int64_t kAbsence = 3 * kDay; // after which he is missed

// Each item is copied before its "gift" is taken out: clients get only the words, while the state
// keeps what openGift will hand over.
void tellGifts(Player& p) {
    Json::Value shown;
    shown["items"] = Json::arrayValue;
    for (Json::Value item : p.state["gifts"]["items"]) {
        item.removeMember("gift");
        shown["items"].append(item);
    }
    p.push(messages.gifts, {shown});
}

// Ids go on from "last", not from the length of the list, so an opened gift's id is not given out
// again. The first is 1.
void present(Player& p, const std::string& words, const Json::Value& gift) {
    Json::Value &gifts = p.state["gifts"], item;
    item["id"] = gifts["last"] = gifts["last"].asInt() + 1;
    item["type"] = 0;
    item["txt"] = words + ": " + inWords(p, gift) + ".";
    item["gift"] = gift;
    gifts["items"].append(item);
    tellGifts(p);
}

void present(Player& p, const Occasion& occasion) {
    Json::Value gift;
    // Reckoned at the level he has now and fixed from then on: where a levy brings 500, three of
    // them are 1500 silver, even if he opens the gift much later.
    gift[kSilver] = Json::Int64(occasion.levies * p.world.levyAt(p.level()));
    gift[kGold] = occasion.gold;
    gift[kOrders] = occasion.orders;
    present(p, occasion.words, gift);
}

void presentOnce(World& world, int id, const Occasion& occasion) {
    if (!world.realm.isPlayed(id)) return;
    Player p(world, id);
    // The reference survives present, which adds to the same object, because jsoncpp keeps members
    // in a map.
    Json::Value& had = p.state["gifts"]["had"][occasion.name];
    if (!had.asBool()) present(p, occasion);
    had = true;
}

Reply openGift(Player& p, int id) {
    Json::Value& items = p.state["gifts"]["items"];
    for (Json::ArrayIndex i = 0; i < items.size(); ++i) {
        if (items[i]["id"] != id) continue;
        // Taken out before it is given, so asking again for the same id finds nothing and is
        // Illegal.
        const Json::Value item = takeOut(items, i);
        give(p, item["gift"]);
        return {Done, id, item["txt"]};
    }
    return Illegal;
}

} // namespace

// Adds a chest that is due to what the gift already holds. It leaves "next" and "waited" alone, so
// calling it twice would add the same chest twice.
void emptyOnlineChest(Player& p, Json::Value& gift) {
    const Json::Value &online = p.state["online"], &row = nextRow(p);
    if (row.isNull() || online["waited"].asInt64() < 60 * row["time"].asInt64()) return;
    Json::Value& good = gift[row["type"].asString()];
    good = Json::Int64(good.asInt64() + amountIn(p, row));
}

// A new promise replaces the old one: 7 days promised while 3 are left make 7, not 10.
void promiseGifts(Player& p, int silver, int days) {
    Json::Value& promised = p.state["gifts"]["kingdom"];
    promised["silver"] = silver;
    promised["days"] = days;
}

void passPresence(Player& p, int64_t before) {
    const int64_t dawn = p.world.clock.dawn(p.world.clock.day(p.now)); // when today's gifts came
    // Only the first call after dawn gives something, and just one gift however many dawns have
    // passed: with 5 days promised, three days away bring one gift and leave 4.
    if (Json::Value& promised = p.state["gifts"]["kingdom"]; before < dawn && promised["days"].asInt() > 0) {
        promised["days"] = promised["days"].asInt() - 1;
        Json::Value gift;
        gift[kSilver] = promised["silver"];
        present(p, "Your kingdom's gift for today", gift);
    }
    // While he is not present no time is counted for the chest. The welcome comes only here, so
    // this has to run before he is listed as present.
    if (!p.world.present.contains(p.id)) {
        if (p.now - before >= kAbsence) present(p, kReturn);
        return;
    }
    Json::Value& waited = p.state["online"]["waited"];
    // Only time since dawn is added: from 100 seconds before it to 50 after it, that is 50.
    waited = Json::Int64(waited.asInt64() + p.now - std::max(before, dawn));
    if (before < dawn) tellChest(p);
}

// For a field or an attack event.who is a player, for a city it is a legion. Then each member is
// rewarded who had joined by the time of the event; whoever came later gets nothing.
void celebrate(World& world, const Event& event) {
    if (!event.isWon) return;
    if (event.kind == Event::Field) presentOnce(world, event.who, kFirstField);
    if (event.kind == Event::Attack) presentOnce(world, event.who, kFirstRival);
    if (event.kind != Event::City) return;
    for (const Json::Value& player : std::as_const(world.document)["players"]) {
        const Info info(player["playerInfo"]);
        if (info.legion == event.who && player["legionSince"].asInt64() <= event.time)
            presentOnce(world, info.id, kFirstCity);
    }
}

void addPresence(Messages& m) {
    m.on(messages.onlineChest, showChest);
    m.on(messages.openOnlineChest, openChest);
    m.on(messages.openGift, openGift);
    // The list of gifts is pushed along when a client asks for its target.
    m.also(messages.target, tellGifts);
}

} // namespace practice
