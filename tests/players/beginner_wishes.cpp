// What his silver and his merit go for: heroes, buildings, gear and lessons. The cheapest for its worth comes
// first.
#include "rules/ModelEquipmentDefine.h"
#include "rules/ModelScienceDefine.h"
#include "rules/OpeningRules.h"
#include "tests/players/beginner.h"

#include <algorithm>

using namespace practice;

using Gear = ModelEquipmentDefine;

// The cheapest for what it is worth. He saves for it when it is too dear today.
int Beginner::buy(std::vector<Wish> wishes, const char* good) {
    // A refused order stays out until its time in refused_ has passed. The key holds the arguments
    // too, so the same request for another hero or building is still open to him.
    std::erase_if(wishes, [this](const Wish& wish) {
        return refused_[nameOf(wish.request) + wish.arguments] > server_.now();
    });
    lacks_.erase(good);
    if (wishes.empty()) return 0;
    // Price by worth decides: 900 for a worth of 5 makes 180 and beats 400 for a worth of 2, which
    // makes 200. Of equals the first in the list wins, so the order of adding counts.
    const auto best = std::min_element(wishes.begin(), wishes.end(), [](const Wish& a, const Wish& b) {
        return a.price / a.worth < b.price / b.worth;
    });
    // When the best is too dear he buys nothing else instead, since cheaper things would eat up
    // his savings. good is compared by address below, so callers pass the constant itself.
    if (best->price > own(good)) {
        const char* const missing = good == kSilver ? "silver" : good == kGold ? "gold" : "merit";
        waitsFor_ = std::string(missing) + " for " + best->name;
        lacks_.insert(good);
        return 0;
    }
    if (!does(best->request, best->arguments)) return 0;
    if (best->isNews) note(best->name);
    return best->seconds;
}

// With fewer than five heroes he takes anyone he hasn't sent away, later only one with more stars
// than his weakest. He must have at least one hero.
void Beginner::wishForHeroes(std::vector<Wish>& wishes) {
    if (!isOpen(messages.recruitHero)) return;
    const Json::Value& heroes = part("general");
    const auto stars = [this](int id) { return row("gen", id)["Lever"].asInt(); };
    std::vector<int> all = best(heroes["agl"].size());
    const int weakest = *std::ranges::min_element(all, {}, stars);
    const bool isAlone = all.size() < 5;
    for (const Json::Value& offered : heroes["crl"]) {
        const int id = offered.asInt();
        const bool isKnown = std::ranges::count(heroes["rgl"], offered) > 0; // he has sent him away
        if (isKnown || (!isAlone && stars(id) <= stars(weakest))) continue;
        const Json::Value& row = this->row("gen", id);
        const int price = row["recruitCost"].asInt();
        if (all.size() < heroes["gm"].asUInt()) {
            wishes.push_back({isAlone ? 40.0 : 2.0, price, row["name"].asString(), messages.recruitHero,
                              list(id), 30, true});
        } else if (own(kSilver) >= price) {
            // This order goes out at once and isn't a wish. The heroes and the weakest were read
            // before it, so he stops here and leaves the better one to a later call.
            does(messages.dismissHero, list(weakest)); // and he has room for the better one
            return;
        }
    }
}

// level is the present one and at least 1: the step from 1 to 2 takes the first factor of the
// table.
int Beginner::priceOfStep(int building, int level) {
    return row("build", building)["upgradeCostSilverBase"].asInt() *
           table("buildPar")["upgrade_silver_par"][level - 1].asInt();
}

void Beginner::wishForBuildings(std::vector<Wish>& wishes) {
    constexpr struct {
        int id;
        double worth;
    } kWorth[] = {{buildings::Hall, 5},      {buildings::Barracks, 2},  {buildings::Academy, 2.5},
                  {buildings::Armoury, 1.5}, {buildings::Granary, 0.5}, {buildings::Workshop, 1}};
    const Json::Value& builders = part("cd")["cl"];
    if (std::none_of(builders.begin(), builders.end(), [this](const Json::Value& cooldown) {
            const cooldowns::Id id(cooldown["id"].asInt());
            return id.getKind() == cooldowns::Build && !isResting(id);
        }))
        return;
    for (const auto& [id, worth] : kWorth) {
        const int now = building(id);
        // The hall waits for his progress in the campaign, the others for his own level. One at
        // level 0 is left out.
        const bool isOpen =
            id == buildings::Hall ? own("gs") >= opening::getStepAbove(now) : now && now < level();
        if (!isOpen) continue;
        const Json::Value& row = this->row("build", id);
        const int price = priceOfStep(id, now);
        if (price > own("slm")) wonder("a full treasury doesn't pay " + row["name"].asString());
        wishes.push_back({worth * eagerness("building " + std::to_string(id)), price,
                          row["name"].asString() + " " + std::to_string(now + 1), messages.raiseBuilding,
                          list(id), 10, id == buildings::Hall});
    }
}

void Beginner::wishForGear(std::vector<Wish>& wishes, bool isPatient) {
    constexpr int kAhead = 2, kFairChance = 70;
    constexpr double kSmallChange = 30; // parts of his silver
    const int chance = part("equip")["mv"].asInt();
    // With a single hero nothing else makes him stronger: he doesn't wait for better luck.
    if (isResting(cooldowns::Enhance) ||
        (isPatient && chance < kFairChance && eagerness("strengthen") == 1 && formed().size() > 1))
        return;
    for (const int id : formed()) {
        for (int slot = 0; slot < Gear::TYPE_COUNT; ++slot) {
            const Json::Value& item = entryOf(part("equip")["el"], "id", hero(id)["ee"][slot].asInt());
            // An empty slot finds no entry. With the armoury at 10 a piece of level 11 is still
            // raised, one of level 12 isn't.
            if (item.isNull() || item["lv"].asInt() >= building(buildings::Armoury) + kAhead) continue;
            if (!isUseful(Gear::getMainAttribute(slot), id)) continue;
            const Json::Value& row = this->row("eq", item["rid"].asInt());
            const int price = Gear::getPrice(row["color"].asInt(), slot, item["lv"].asInt());
            // One level of a fine piece adds more than one of a plain piece. Small change doesn't count.
            const double growth = double(Gear::GROWTH[row["color"].asInt()][slot]) / Gear::GROWTH[0][slot];
            // Below a thirtieth of his silver the worth shrinks with the price: with 3000 silver a
            // price of 10 gives 0.1, one of 100 gives 1. In buy the price then cancels out, and
            // among such cheap steps growth alone decides.
            const double worth = growth * std::min(1.0, price * kSmallChange / std::max(1, own(kSilver)));
            wishes.push_back({worth * eagerness("strengthen"), price, row["name"].asString(),
                              messages.strengthen, list(item["id"], chance, false), 5});
        }
    }
}

// All kinds of wishes go into one list, so a hero, a building and a merchant compete by the same
// measure and he saves for one thing at a time.
int Beginner::spendSilver() {
    std::vector<Wish> wishes;
    wishForHeroes(wishes);
    wishForBuildings(wishes);
    wishForGear(wishes);
    const bool hasSalary = level() >= opening::kOffices; // he doesn't gamble with what his hall needs before
    if (hasSalary && isOpen(messages.employMerchant) && !isResting(cooldowns::Appoint)) {
        constexpr double kBetter = 4, kLeast = 0.05;
        for (const Json::Value& present : part("appoint")["mil"]) {
            const Json::Value &merchant = row("mc", present.asInt()),
                              &wares = merchant["canGetEquipmentRawIds"];
            // A merchant is worth the sum of each ware's rate times its gain: 0.5 of 0.2 and 0.1
            // of 1 make 0.2, and kBetter turns that into 0.8. A target to employ adds 1.
            double gain = target_.starts_with("employ") ? 1 : 0;
            for (Json::ArrayIndex i = 0; i < wares.size(); ++i)
                gain += merchant["canGetEquipmentRates"][i].asDouble() * gainOf(wares[i].asInt());
            if (gain > kLeast)
                wishes.push_back({kBetter * gain, merchant["cost"].asInt(), merchant["name"].asString(),
                                  messages.employMerchant, list(present), 10});
        }
    }
    if (isOpen(messages.invest)) { // prestige
        const Json::Value& city = entryOf(part("world")["vcl"], "rid", own("cid"));
        // A pv of 5000 makes a price of 500 + 1500 = 2000. With a worth of 0.3 buy counts it as
        // about 6667.
        if (own("cid") > 2)
            wishes.push_back({0.3 * eagerness("invest"), city["pv"].asInt() / 10 + 1500, "a gift to the city",
                              messages.invest, list(own("cid"), 1), 5});
    }
    return buy(wishes, kSilver);
}

void Beginner::wishForLessons(std::vector<Wish>& wishes) {
    constexpr struct {
        int id;
        double worth;
    } kWorth[] = {{1, 6},    {0, 1},    {2, 1},    {4, 1},    {6, 1},    {7, 1},    {9, 0.5}, {11, 0.7},
                  {18, 0.5}, {13, 0.7}, {28, 0.3}, {29, 0.3}, {22, 1},   {23, 1},   {24, 1},  {25, 1},
                  {26, 0.5}, {27, 0.7}, {30, 0.3}, {16, 0.2}, {17, 0.2}, {20, 0.1}, {21, 0.2}};
    for (const auto& [id, worth] : kWorth) {
        const Json::Value& row = this->row("sc", id);
        const int now = part("science")["scl"][id].asInt(), kind = row["requireLevelMultiplicand"].asInt();
        if (now >= row["maxLevel"].asInt() ||
            building(buildings::Academy) <
                std::max(row["comeOutLevel"].asInt(), ModelScienceDefine::getUpgradeNeedJjcLevel(kind, now)))
            continue;
        wishes.push_back(
            {worth,
             ModelScienceDefine::getUpgradeNeedJunGong(kind, row["upgradeCostJunGongBase"].asInt(), now),
             row["name"].asString(), messages.raiseScience, list(id), 10});
    }
    if (!isResting(cooldowns::HardTrain)) {
        const Json::Value& steps = table("buildPar")["training_merit"];
        // The first row whose level isn't below the academy's counts: with rows for 5 and 10 an
        // academy of 6 takes the second. The table must hold a row for every academy level.
        const auto step = std::find_if(steps.begin(), steps.end(), [this](const Json::Value& step) {
            return building(buildings::Academy) <= step[0].asInt();
        });
        const int price = int((*step)[1].asDouble() * level() + (*step)[2].asDouble());
        for (const Json::Value& task : part("train")["tl"]) {
            const int id = task["gi"].asInt();
            // Drills share one price and worth, so of several heroes below their lord's level buy
            // takes the first.
            if (hero(id)["glv"].asInt() < level())
                wishes.push_back({0.5, price, "a drill", messages.drill, list(id, false), 5});
        }
    }
    for (const int id : formed()) {
        const Json::Value& values = hero(id)["aa"];
        const int sum = values[0].asInt() + values[1].asInt() + values[2].asInt();
        if (level() >= 15 && sum < (hero(id)["glv"].asInt() + 20) * 12 / 10)
            wishes.push_back({0.5, 4 * level(), "an education", messages.educate, list(id, 0), 5});
    }
}

int Beginner::spendMerit() {
    if (!isOpen(messages.raiseScience)) return 0;
    // An offered education is settled before anything is bought, one hero a call. The first three
    // values are his own, the next three the offer, negative while there is none: 10, 12, 9
    // against 12, 11, 10 gains 2 and is taken.
    for (const Json::Value& hero : part("general")["agl"]) { // has he been educated well?
        const Json::Value& values = hero["aa"];
        if (values[3].asInt() < 0) continue;
        int gain = 0;
        for (Json::ArrayIndex i = 0; i < 3; ++i) gain += values[i + 3].asInt() - values[i].asInt();
        return does(gain > 0 ? messages.takeEducation : messages.refuseEducation, list(hero["rid"])) ? 5 : 0;
    }
    std::vector<Wish> wishes;
    wishForLessons(wishes);
    return buy(wishes, kMerit);
}
