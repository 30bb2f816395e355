// What the beginner is given, and what he does with his gold.
#include "practice/player.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/ModelEquipmentDefine.h"
#include "rules/RealmRules.h"
#include "rules/ResourceUtil.h"
#include "rules/TrainingRules.h"
#include "tests/players/beginner.h"

#include <algorithm>
#include <climits>

using namespace practice;

namespace {

constexpr double kFair = 0.2; // levies that he wants for a piece of gold
constexpr int kAllKinds = 11; // of goods, in the market's requests
constexpr int kMinute = 60;

} // namespace

bool Beginner::isAboutGold(ReplyId message) {
    constexpr ReplyId kHeard[] = {messages.onlineChest, messages.loginDays, messages.gifts,
                                  messages.lottery,     messages.goods,     messages.ownedGoods,
                                  messages.effects};
    return std::ranges::count(kHeard, message) > 0;
}

void Beginner::lookRound() {
    for (const RequestId request : std::initializer_list<RequestId>{messages.onlineChest, messages.loginDays,
                                                                    messages.lottery, messages.effects})
        ask(request);
    for (const RequestId request : {messages.goods, messages.ownedGoods}) ask(request, list(kAllKinds));
}

// --- what is free

// The gift for each day on which he comes, chests for his time here, bags, and a pull at the reels.
int Beginner::takeGifts() {
    constexpr int kReadsFrom = 15; // the notice board, where a gift code stands
    constexpr int kArmour = 27;    // of the tutorial's gifts the one that comes without a claim
    for (const Json::Value& step : table("guide_ios")["guideData"]) {
        const int gift = step["Novice"].asInt();
        if (gift > own("np") && own("gs") >= step["GameStep"].asInt() &&
            does(gift == kArmour ? messages.earnLessonGift : messages.openLessonGift, list(gift)))
            return 5;
    }
    if (level() >= kReadsFrom && !std::exchange(hasRead_, true) &&
        does(messages.redeemCode, list("peach888")))
        return 20;
    const Json::Value &days = heard_[messages.loginDays], &chest = heard_[messages.onlineChest],
                      &draws = heard_[messages.lottery];
    for (int day = 1; day <= days[1].asInt(); ++day) {
        if ((days[2].asInt() >> (day - 1) & 1) || !does(messages.claimLoginDay, list(day))) continue;
        ask(messages.loginDays);
        return 10;
    }
    if (chest[0] == 0 && chest[2].asInt64() <= server_.now() &&
        does(messages.openOnlineChest, list(chest[1])))
        return 5;
    Json::Value& bags = heard_[messages.gifts][0]["items"];
    for (Json::ArrayIndex i = 0; i < bags.size(); ++i) {
        if (!does(messages.openGift, list(bags[i]["id"]))) continue;
        bags.removeIndex(i, nullptr);
        return 5;
    }
    if (draws[0].asInt() > 0 && isOpen(messages.drawLottery) && does(messages.drawLottery)) {
        ask(messages.lottery);
        return 15;
    }
    return 0;
}

// --- what things are worth to him, in levies of silver

double Beginner::need(const char* good) const {
    return lacks_.contains(good) ? 1 : 0.3;
}

double Beginner::worthOf(const Json::Value& chest) {
    constexpr double kOrder = 1, kBattle = 0.7, kOffice = 5, kFood = 0.7;
    constexpr double kGear[] = {1, 2, 5, 12, 30, 80}; // by quality
    constexpr int kOfficesFrom = 21;
    const int level = this->level();
    double worth = chest["levies"].asInt() * need(kSilver) + chest["orders"].asInt() * kOrder;
    worth += double(chest["food"].asInt() * city::getFoodFor(own("snm"), level, 0) / 6) * kFood *
             need(practice::kFood) / levy();
    worth += kBattle * need(kMerit) * training::getMerit({24 * chest["merit"].asInt(), true, 0, 0}, level) /
             (8 + (3.2 + 0.12 * level) * level);
    const Json::Value &offices = table("office"), &next = offices.get(Json::ArrayIndex(own("olv") + 1), {});
    const int steps = next["requireWeiWang"].asInt() - offices[own("olv")]["requireWeiWang"].asInt();
    if (level >= kOfficesFrom && steps > 0)
        worth += kOffice * realm::getPrestige(chest["prestige"].asInt(), level) / steps;
    for (const Json::Value& gear : chest["gear"])
        worth += kGear[row("eq", gear["ids"][0].asInt())["color"].asInt()] * gear["percent"].asInt() / 100;
    return worth;
}

// What his land will yield besides.
double Beginner::harvestOf(const Json::Value& good) {
    constexpr double kFood = 0.7; // in silver
    const Json::Value& base = table("baseValue");
    const int city = own("cid"), farm = good["farm"].asInt(), mine = good["mine"].asInt();
    double silver = 0;
    for (const auto& [isMine, grid, until] : land_) {
        const int yield =
            isMine ? ResourceUtil::getSliverMineGridOutPut(base["silverOutputBase"].asInt(), city, 0, grid)
                   : ResourceUtil::getFarmlandGridOutPut(base["farmlandOutputBase"].asInt(), city, grid);
        const double hours = std::min(double(until - server_.now()) / kHour, good["hours"].asDouble());
        silver += std::max(0.0, hours) * yield * (isMine ? mine : kFood * farm) / 100;
    }
    return silver / levy();
}

// --- the market

int Beginner::priceOf(int good) {
    if (!entryOf(heard_[messages.ownedGoods][0], "id", good).isNull()) return 0; // he has one
    const Json::Value& offered = entryOf(heard_[messages.goods][0], "equimentRawId", good);
    return offered.isNull() ? INT_MAX : offered["discountfactor"].asInt();
}

bool Beginner::use(int good) {
    if (priceOf(good) > 0 && !does(messages.buyGood, list(good))) return false;
    const bool isUsed = does(messages.useGood, list(good, 0));
    ask(messages.ownedGoods, list(kAllKinds));
    if (isUsed) note(row("eq", good)["name"].asString());
    return isUsed;
}

// Whether something like it works for him already.
bool Beginner::isAtWork(const Json::Value& good) {
    constexpr const char* kEffectsOfGoods[] = {"attack", "defence", "farm", "mine"};
    return std::ranges::any_of(heard_[messages.effects][0], [&](const Json::Value& effect) {
        const Json::Value& other = row("eq", effect["itemid"].asInt());
        return effect["time"].asInt64() > server_.now() &&
               std::ranges::any_of(kEffectsOfGoods,
                                   [&](const char* what) { return good[what] > 0 && other[what] > 0; });
    });
}

// A day without a new victory ends with wine and a charm: then he wins most battles against an army that has
// beaten him before. He saves for them, and tries more than once while they work.
bool Beginner::rally(int foe) {
    constexpr int kMost = 12, kTries = 5, kEvening = 17; // gold for each; a day; o'clock
    if (manner_ == Manner::HalfDiligent || hasAdvanced_ || tries_[foe] >= kTries) return false;
    std::vector<int> goods;
    int price = 0;
    for (const char* const how : {"attack", "defence"}) {
        int best = 0, most = 0;
        for (const Json::Value& effect : heard_[messages.effects][0]) {
            if (effect["time"].asInt64() > server_.now())
                most = std::max(most, row("eq", effect["itemid"].asInt())[how].asInt());
        }
        for (const Json::Value& offered : heard_[messages.goods][0]) {
            const int id = offered["equimentRawId"].asInt(), help = row("eq", id)[how].asInt();
            if (help <= most || priceOf(id) > kMost) continue;
            best = id;
            most = help;
        }
        if (!best) continue;
        goods.push_back(best);
        price += priceOf(best);
    }
    if (price > gold() || shownTime() % kDay < kEvening * kHour) return saved_ = price, false;
    for (const int good : goods) use(good);
    return true;
}

// What a piece of gear would add to his formation, of what it is worth to whoever wears nothing there: from 0
// to 1.
double Beginner::gainOf(int gear) {
    const Json::Value& row = this->row("eq", gear);
    const int slot = row["type"].asInt(), strengthened = building(buildings::Armoury);
    const auto value = [&](const Json::Value& piece) {
        return ModelEquipmentDefine::getMainAttributeValue(
            piece["color"].asInt(), slot, piece["initialAttributeValue"].asInt(), strengthened);
    };
    double most = 0;
    for (const int id : formed()) {
        if (hero(id)["glv"].asInt() < row["requireLevel"].asInt() ||
            !isUseful(ModelEquipmentDefine::getMainAttribute(slot), id))
            continue;
        const Json::Value& worn = entryOf(part("equip")["el"], "id", hero(id)["ee"][slot].asInt());
        const int own = worn.isNull() ? 0 : value(this->row("eq", worn["rid"].asInt()));
        most = std::max(most, 1 - double(own) / std::max(1, value(row)));
    }
    return most;
}

// What he wants most for his gold. He saves for it when it is too dear today.
int Beginner::spendGold() {
    for (const Json::Value& owned : heard_[messages.ownedGoods][0]) {
        const int id = owned["id"].asInt();
        const Json::Value& good = row("eq", id);
        if ((good["chest"].isObject() || (harvestOf(good) > 0 && !isAtWork(good))) && use(id)) return 5;
    }
    if (manner_ == Manner::HalfDiligent) return 0;
    if (saved_) return lacks_.insert(kGold), 0;
    std::vector<Wish> wishes;
    const auto wish = [&](double worth, int price, const std::string& name, RequestId request,
                          const std::string& arguments = "[]") {
        if (worth >= price * kFair)
            wishes.push_back(
                {worth, price, name, request, arguments, 10, request != messages.buyGood && price >= 10});
    };
    const auto builders = std::ranges::count_if(part("cd")["cl"], [](const Json::Value& cooldown) {
        return cooldowns::Id(cooldown["id"].asInt()).getKind() == cooldowns::Build;
    });
    if (builders < 3) wish(50, 50, "a third builder", messages.addBuilder);
    if (part("train")["pn"].asInt() < 3 && building(buildings::Academy))
        wish(50, 100, "a third training place", messages.buyTrainingPlace);
    if (own(kOrders) < 3) wish(8, 40, "an order", messages.buyOrder);
    if (lacks_.contains(kSilver) && own(kSilver) + levy() <= own("slm"))
        wish(1, 2 * (part("tax")["fi"].asInt() + 1), "a levy by force", messages.forceLevy);
    // The people rest after six levies; in the evening those that are left are lost.
    if (const int levies = std::min(6, part("tax")["rt"].asInt()); levies && isResting(cooldowns::Levy)) {
        const int people = cooldowns::Id(cooldowns::Levy);
        const int64_t left = entryOf(part("cd")["cl"], "id", people)["ft"].asInt64() - server_.now();
        wish(levies * (shownTime() % kDay > 20 * kHour ? 1 : 0.3) * need(kSilver), int(left / kMinute + 1),
             "no rest for the people", messages.endCooldown, list(people));
    }
    for (const Json::Value& offered : heard_[messages.goods][0]) {
        const int id = offered["equimentRawId"].asInt();
        const Json::Value& good = row("eq", id);
        if (!isAtWork(good))
            wish(good["chest"].isObject() ? worthOf(good["chest"]) : harvestOf(good),
                 offered["discountfactor"].asInt(), good["name"].asString(), messages.buyGood, list(id));
    }
    if (!isResting(cooldowns::Shop)) {
        constexpr double kWorn = 15; // levies, on somebody who has nothing
        for (const Json::Value& offered : table("itemlist")) {
            const int id = offered["equimentRawId"].asInt();
            const Json::Value& gear = row("eq", id);
            if (offered["comeOutLevel"].asInt() <= level())
                wish(kWorn * gainOf(id), gear["buyPrice"].asInt(), gear["name"].asString(), messages.buyGear,
                     list(id));
        }
    }
    const int taken = buy(wishes, kGold);
    if (taken) ask(messages.ownedGoods, list(kAllKinds));
    return taken;
}

// --- his purse

std::string Beginner::purposeOf(RequestId request, const std::string& arguments) {
    constexpr struct {
        RequestId request;
        const char* purpose;
    } kPurposes[] = {{messages.buyOrder, "orders"},
                     {messages.attackArmy, "campaign"},
                     {messages.buyTrainingPlace, "training places"},
                     {messages.levy, "finds"},
                     {messages.forceLevy, "forced levies"},
                     {messages.settleIncident, "incidents"},
                     {messages.endCooldown, "less waiting"},
                     {messages.addBuilder, "builders"},
                     {messages.openOnlineChest, "time online"},
                     {messages.claimQuest, "quests"},
                     {messages.claimLoginDay, "days of login"},
                     {messages.openDayChest, "activeness"},
                     {messages.claimMap, "campaign"},
                     {messages.claimArenaPrize, "arena"},
                     {messages.openGift, "gift bags"},
                     {messages.drawLottery, "lottery"},
                     {messages.openLessonGift, "tutorial"},
                     {messages.buyGear, "gear"}};
    if (request == messages.buyGood) return row("eq", std::atoi(arguments.c_str() + 1))["name"].asString();
    for (const auto& [known, purpose] : kPurposes) {
        if (known == request) return purpose;
    }
    return "other things";
}
