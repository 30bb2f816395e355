// Equipment: who wears it, what strengthens it, the store house and the merchants.
#include "practice/deeds.h"
#include "practice/gear.h"
#include "practice/messages.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

#include <set>

namespace practice {

namespace {

// An item that lies in the store house or is worn. One that waits for a place can only be collected or sold.
std::optional<Item<>> findHeld(const Player& p, int id) {
    // A piece with a nonzero waitsUntil is reported as if it did not exist, so callers need only
    // one test for both cases. They change the piece through the returned Item and store nothing
    // back themselves.
    const auto item = findItem(p, id);
    return item && item->waitsUntil == 0 ? item : std::nullopt;
}

// A type below TYPE_COUNT is also the index of the slot in hero->worn(), so putOn has to ask this
// before it looks up a slot.
bool isGear(const Player& p, const Item<>& item) {
    return rowOf(p, item)["type"].asInt() < ModelEquipmentDefine::TYPE_COUNT;
}

int priceAt(const Player& p, const Item<>& item, int level) {
    const Json::Value& row = rowOf(p, item);
    return ModelEquipmentDefine::getPrice(row["color"].asInt(), row["type"].asInt(), level);
}

// Every id must already be known to exist, because the result of findItem is dereferenced
// unchecked; both callers see to that before they call. An empty set sells nothing and gains 0.
ReplyTo<SellGear> sell(Player& p, const std::set<int>& ids) {
    int64_t silver = 0;
    for (const int id : ids) {
        // The price is read first, since the row is found through the piece, which the next line
        // removes.
        silver += rowOf(p, *findItem(p, id))["sellPrice"].asInt();
        removeItem(p, id);
    }
    return {Done, p.gain(kSilver, silver)};
}

void addWearing(Messages& m) {
    m.on(messages.putOn, [](Player& p, int rid, int id) -> ReplyTo<PutOn> {
        using enum PutOn;
        const auto hero = p.findHero(rid);
        if (!hero) return Illegal;
        auto item = findHeld(p, id);
        if (!item) return Gone;
        const Json::Value& row = rowOf(p, *item);
        const int wearer = findWearer(p, id);
        if (!isGear(p, *item)) return Illegal;
        // Zero means that nobody wears it. Putting on what this hero already wears is answered
        // with Done and changes nothing.
        if (wearer) return wearer == rid ? Done : IsWorn;
        if (hero->level < row["requireLevel"].asInt()) return LevelTooLow;
        Json::Value& slot = hero->worn()[row["type"].asInt()];
        // An emptied slot holds the -1 that takeOff writes. A piece that is found there trades
        // levels with the new one, so that the strengthening stays with the hero rather than with
        // the old piece.
        if (auto worn = findItem(p, slot.asInt())) { // which goes back
            ModelEquipmentDefine::Piece before = pieceOf(rowOf(p, *worn), worn->level),
                                        next = pieceOf(row, item->level);
            // The exchange works on two local copies, so both levels must be written back to the
            // pieces afterwards.
            ModelEquipmentDefine::exchangeLevels(before, next);
            worn->level = before.level;
            item->level = next.level;
        }
        // Being worn is nothing but having one's id in a slot, so this one write puts the new
        // piece on and takes the old one off.
        slot = id;
        return Done;
    });

    m.on(messages.takeOff, [](Player& p, int rid, int id) -> ReplyTo<Stow> {
        const auto hero = p.findHero(rid);
        if (!hero || findWearer(p, id) != rid) return Illegal;
        if (freePlaces(p) < 1) return Stow::NoRoom;
        for (Json::Value& slot : hero->worn()) {
            if (slot == id) slot = -1;
        }
        return Done;
    });
}

void addSmiths(Messages& m) {
    // It gains a level.
    m.on(messages.strengthen, [](Player& p, int id, int chance, bool isCertain) -> ReplyTo<Strengthen> {
        using enum Strengthen;
        auto item = findHeld(p, id);
        if (!item || !isGear(p, *item) || (isCertain && p.vipLevel() < equipment::kCertaintyVipLevel))
            return Illegal;
        const int level = item->level, present = p.state["equip"]["mv"].asInt();
        // The player names the chance that he was shown. If it has moved since, he is told so
        // before anything is paid.
        if (chance != present) return Changed;
        if (level >= equipment::getHighestLevel(p.building(buildings::Armoury))) return BuildingTooLow;
        if (p.isBlocked(cooldowns::Enhance)) return Cooling;
        const int price = priceAt(p, *item, level);
        // Silver is only compared here and paid after the gold. Were it missing once the gold had
        // gone, the player would have paid for nothing.
        if (p[kSilver] < price) return NoSilver;
        if (isCertain && !p.pay(kGold, equipment::getCertaintyPrice(present))) return NoGold;
        p.pay(kSilver, price);
        // The wait begins before the outcome is known, so a failure costs the same silver and time
        // as a success.
        p.wait(cooldowns::Enhance,
               equipment::getSmithsTime(p.cooldownRow(cooldowns::Enhance)["baseCostTime"].asInt(),
                                        p.building(buildings::Armoury)));
        // This must be read before did() below records the success. Failures are not recorded, but
        // a first attempt cannot fail, so the count leaves zero at once.
        const bool isLesson = timesEver(p, Deed::Strengthen) == 0; // nobody's first one fails
        Json::Value& failed = p.state["failedInARow"];
        // Whoever paid for certainty skips the roll altogether. In a lesson the roll is still
        // made, but its result is ignored.
        if (!isCertain && !p.chance(present) && !isLesson) {
            failed = failed.asInt() + 1;
            return Failed;
        }
        failed = 0;
        item->level = level + 1;
        did(p, Deed::Strengthen);
        return isCertain ? DoneForGold : Done;
    });

    // It loses one, and most of the silver is back.
    m.on(messages.weaken, [](Player& p, int id) -> ReplyTo<Weaken> {
        using enum Weaken;
        auto item = findHeld(p, id);
        if (!item) return Illegal;
        const int level = item->level;
        if (level < 2) return IsLowest;
        if (!p.room(kSilver)) return NoRoom;
        // The refund is reckoned from the price of the step that is undone. Going from level 5 to
        // 4 asks for the price at level 4, which is what strengthening charged to get from 4 to 5.
        p.gain(kSilver, ModelEquipmentDefine::getDegradeObtain(priceAt(p, *item, level - 1)));
        item->level = level - 1;
        return Done;
    });
}

void addStoreHouse(Messages& m) {
    m.on(messages.gear, [](Player& p) -> Reply { // as much as a message holds, then the rest
        constexpr Json::ArrayIndex kAtOnce = 150;
        // One empty part is there from the start, so parts[0] exists even when the player owns
        // nothing.
        std::vector<Json::Value> parts = {Json::arrayValue};
        for (const Json::Value& item : p.state["equip"]["el"]) {
            // A new part is opened only when another piece needs it: 150 pieces make one part, 320
            // make parts of 150, 150 and 20. The first goes into the reply, the others are pushed.
            if (parts.back().size() == kAtOnce) parts.emplace_back(Json::arrayValue);
            parts.back().append(item);
        }
        for (size_t i = 1; i < parts.size(); ++i) p.push(messages.moreGear, {parts[i], true});
        // This is a copy, so cutting its list down to the first part leaves the saved list whole.
        Json::Value shown = p.state["equip"];
        shown["el"] = parts[0];
        return shown;
    });

    m.on(messages.sellGear, [](Player& p, Json::Value given) -> ReplyTo<SellGear> { // which nobody wears
        using enum SellGear;
        std::set<int> ids;
        if (!given.isArray()) return Illegal;
        for (const Json::Value& id : given) {
            // All ids are checked before any piece is sold, so one bad or repeated id refuses the
            // whole sale and nothing is lost. A piece that still waits for a place passes, as
            // findItem is asked and not findHeld.
            if (!id.isInt() || !ids.insert(id.asInt()).second) return Illegal;
            if (!findItem(p, id.asInt())) return Gone;
            if (findWearer(p, id.asInt())) return Illegal;
        }
        if (!ids.empty() && !p.room(kSilver)) return NoRoom;
        return sell(p, ids);
    });

    m.on(messages.sellPlainGear, [](Player& p) -> ReplyTo<SellGear> {
        std::set<int> ids;
        // The ids are gathered first and sold afterwards, because selling removes pieces from the
        // very list that this loop walks.
        for (const Item<>& item : itemsOf(p)) {
            const int id = item.id;
            const bool isPlain = equipment::isPlain(rowOf(p, item)["color"].asInt(), item.level);
            if (isPlain && isGear(p, item) && findHeld(p, id) && !findWearer(p, id)) ids.insert(id);
        }
        if (!p.room(kSilver)) return SellGear::NoRoom;
        return sell(p, ids);
    });

    m.on(messages.buyStorePlace, [](Player& p) -> ReplyTo<Pay> {
        Json::Value& places = p.state["equip"]["stc"];
        if (places.asInt() >= equipment::kMostPlaces) return Illegal;
        // The price depends on the number of places bought before this one, so it must be asked
        // before the count goes up.
        if (!p.pay(kGold, equipment::getPlacePrice(places.asInt()))) return Pay::NoGold;
        places = places.asInt() + 1;
        return Done;
    });

    m.on(messages.collectGear, [](Player& p, int id) -> ReplyTo<Stow> { // a piece that waits
        auto item = findItem(p, id);
        // Found by findItem but not by findHeld means that it waits; a piece already in the store
        // house is refused.
        if (!item || findHeld(p, id)) return Illegal;
        if (freePlaces(p) < 1) return Stow::NoRoom;
        item->waitsUntil = 0;
        return Done;
    });
}

// One of the ids, by their chances.
int draw(Player& p, const Json::Value& ids, const Json::Value& chances) {
    // Luck is below 1, and each chance passed over is subtracted from it. With chances 0.5, 0.3
    // and 0.2, a luck of 0.65 passes the first, leaves 0.15 and stops at the second. The last id
    // takes whatever remains without its chance being read, so rounding cannot lead past the end.
    double luck = p.world.random(0, 9999) / 10000.0;
    Json::ArrayIndex i = 0;
    while (i + 1 < ids.size() && luck >= chances[i].asDouble()) luck -= chances[i++].asDouble();
    return ids[i].asInt();
}

void setPresent(Player& p, int merchant, bool isPresent) {
    // Going through a set keeps the list sorted and free of duplicates, so adding a merchant who
    // is already there changes nothing.
    std::set<int> ids;
    for (const Json::Value& id : p.state["appoint"]["mil"]) ids.insert(id.asInt());
    if (isPresent)
        ids.insert(merchant);
    else
        ids.erase(merchant);
    Json::Value& list = p.state["appoint"]["mil"] = Json::arrayValue;
    for (const int id : ids) list.append(id);
}

bool isPresent(const Player& p, int merchant) {
    const Json::Value& list = p.state["appoint"]["mil"];
    // Json values are equal only when their types match too, so the list has to hold plain ints,
    // as setPresent writes them.
    return std::find(list.begin(), list.end(), merchant) != list.end();
}

// A merchant brings a piece and, with luck, sends a better merchant. He himself leaves, but for the first of
// each kind.
ReplyTo<Employ> employ(Player& p, int id) {
    using enum Employ;
    if (!isPresent(p, id)) return Gone;
    const Json::Value& merchant = p.table("mc_" + std::to_string(id));
    if (p.isBlocked(cooldowns::Appoint)) return Cooling;
    // A full store house alone does not stop the deal, since the piece can wait; only a full queue
    // as well does.
    if (freePlaces(p) < 1 && waiting(p) >= equipment::kMostWaiting) return NoRoom;
    if (!p.pay(kSilver, merchant["cost"].asInt())) return NoSilver;
    p.wait(cooldowns::Appoint);
    did(p, Deed::Employ);
    // He leaves before the next one is drawn. The other way round, a merchant who happened to send
    // his own number would be removed again.
    if (!merchant["isPermanent"].asBool()) setPresent(p, id, false);
    setPresent(p, draw(p, merchant["canComeMerchantId"], merchant["canComeMerchantRate"]), true);
    const int item = draw(p, merchant["canGetEquipmentRawIds"], merchant["canGetEquipmentRates"]);
    return {Done, addItem(p, item, ItemFrom::Merchant)};
}

void addMerchants(Messages& m) {
    m.on(messages.employMerchant, employ);

    // Five deals, with the first merchant of that kind when the chosen one has left: never dearer than shown.
    m.on(messages.employFiveTimes, [](Player& p, int id) -> ReplyTo<Employ> {
        if (p.vipLevel() < equipment::kDealsVipLevel) return Illegal;
        Json::Value items = Json::arrayValue;
        for (int deal = 0; deal < equipment::kDeals; ++deal) {
            const ReplyTo<Employ> reply = employ(p, id);
            // A refusal of the first deal is the answer itself. A later one, such as silver
            // running out, only ends the series, and the pieces already bought are reported with
            // Done.
            if (reply.msg[0] != int(Done) && items.empty()) return reply;
            if (reply.msg[0] != int(Done)) break;
            items.append(reply.msg[1]);
            // The first of a kind has a number ending in 0, so 12 falls back to 10 and 2 to 0.
            if (!isPresent(p, id)) id -= id % 10;
        }
        return {Done, items};
    });

    m.on(messages.callMerchant, [](Player& p, int kind) -> ReplyTo<Pay> { // the third of a kind
        const int id = kind ? 12 : 2;
        if (kind < 0 || kind > 1 || p.vipLevel() < equipment::kCallVipLevel || isPresent(p, id))
            return Illegal;
        if (!p.pay(kGold, equipment::kCallPrice)) return Pay::NoGold;
        setPresent(p, id, true);
        return Done;
    });
}

bool isUndecided(const Item<>& item) {
    // An attribute is four numbers: kind and value in force, then kind and value on offer, with -1
    // for no offer. Looking at the first attribute is enough, because refine fills the offers of
    // all and decideRefining clears them all.
    return !item.attributes().empty() && item.attributes()[0][2].asInt() >= 0;
}

void addWashing(Messages& m) {
    // Rolls new values.
    m.on(messages.refine, [](Player& p, int id, int mode, Json::Value locks) -> ReplyTo<Refine> {
        enum { kNormal, kDirect };
        auto item = findHeld(p, id);
        if (!item || item->attributes().empty() || refining(p, *item).isNull() || isUndecided(*item))
            return Illegal;
        Json::Value& attributes = item->attributes();
        if (mode != kNormal && (mode != kDirect || !locks.isArray())) return Illegal;

        std::vector<int> taken;
        const auto isLocked = [&](Json::ArrayIndex i) {
            // In normal mode the locks are not read, whatever was sent. In direct mode a list that
            // is too short leaves the remaining attributes unlocked.
            return mode == kDirect && locks.get(i, false) == true;
        };
        // The locked kinds are gathered before any roll, so that a roll for the first attribute
        // already knows of a lock on the third.
        for (Json::ArrayIndex i = 0; i < attributes.size(); ++i) {
            if (isLocked(i)) taken.push_back(attributes[i][0].asInt());
        }
        if (taken.size() >= attributes.size()) return Illegal;
        const bool isDirect = mode == kDirect;
        const int price = refining(p, *item)[isDirect ? "gold" : "silver"].asInt();
        if (!isDirect && !equipment::canRefineFor(price, p[kSilver])) return Refine::NoSilver;
        if (!p.pay(isDirect ? kGold : kSilver, price)) return isDirect ? Refine::NoGold : Refine::NoSilver;
        did(p, Deed::Wash);

        for (Json::ArrayIndex i = 0; i < attributes.size(); ++i) {
            Json::Value& values = attributes[i];
            auto [attribute, value] = std::pair(values[0].asInt(), values[1].asInt());
            if (!isLocked(i)) std::tie(attribute, value) = rollAttribute(p, *item, taken);
            if (!isLocked(i)) taken.push_back(attribute);
            // A locked attribute is offered its own present numbers, so accepting leaves it as it
            // was. The numbers in force stay untouched until the player decides.
            values[2] = attribute;
            values[3] = value;
        }
        return Done;
    });

    m.on(messages.decideRefining, [](Player& p, int id, bool isTaken) -> Reply {
        auto item = findHeld(p, id);
        if (!item || !isUndecided(*item)) return Illegal;
        for (Json::Value& values : item->attributes()) {
            for (Json::ArrayIndex i = 0; i < 2; ++i) {
                // From 3, 20, 5, 35 accepting makes 5, 35, -1, -1 and declining makes 3, 20, -1,
                // -1. The copy must come before the offer is wiped.
                if (isTaken) values[i] = values[i + 2];
                values[i + 2] = -1;
            }
        }
        return Done;
    });

    m.on(messages.openAttribute, [](Player& p, int id) -> ReplyTo<OpenAttribute> {
        using enum OpenAttribute;
        auto item = findHeld(p, id);
        if (!item || refining(p, *item).isNull()) return Illegal;
        Json::Value& attributes = item->attributes();
        const Json::ArrayIndex count = attributes.size();
        // The count is also the index of the attribute to be opened, so the bound has to be tested
        // before the VIP level is looked up with it.
        if (count >= std::size(equipment::kAttributeVipLevels) ||
            p.vipLevel() < equipment::kAttributeVipLevels[count] || isUndecided(*item))
            return Illegal;
        if (!p.pay(kGold, refining(p, *item)["add"][count].asInt())) return NoGold;
        std::vector<int> taken;
        for (const Json::Value& values : attributes) taken.push_back(values[0].asInt());
        const auto [attribute, value] = rollAttribute(p, *item, taken);
        // Indexing one past the end adds an empty entry, which the first append turns into a list.
        // The two -1 say that nothing is on offer.
        for (const int number : {attribute, value, -1, -1}) attributes[count].append(number);
        return Done;
    });
}

} // namespace

void addEquipment(Messages& m) {
    addWearing(m);
    addSmiths(m);
    addStoreHouse(m);
    addMerchants(m);
    addWashing(m);
}

} // namespace practice
