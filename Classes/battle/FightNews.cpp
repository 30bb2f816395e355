/*
 * Finds out what a battle means for the attacking player and puts it into short lines. findNews
 * goes through the possible news from the most important down, asks the helpers above it whose
 * battle it was and whether it was a victory in the campaign, and cuts the list. Players and
 * armies are matched by name; in a report armies[0] attacks and armies[1] defends.
 */
#include "Classes/battle/FightNews.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "rules/CityRules.h"
#include "rules/battle/FightTrials.h"

#include <algorithm>

bool hasAttacked(const FightDuel& report) {
    return report.armies[0].name == gameWorld()->getModelPlayerInfo()->getNickName();
}

bool hasDefended(const FightDuel& report) {
    return report.armies[1].name == gameWorld()->getModelPlayerInfo()->getNickName();
}

const ModelWarpathArmyRaw* armyBeatenIn(const FightDuel& report) {
    if (report.type != FightDuel::Campaign || report.getGrade() <= 0) return nullptr;
    // The campaign's rival may be another army by now; only the same name makes it the one in the
    // report.
    const ModelWarpathArmyRaw& army = gameWorld()->getModelWarpath()->getRivalRaw();
    return army.getName() == report.armies[1].name ? &army : nullptr;
}

namespace {

// What the army might have left behind; 0 for nothing, or when he has found it.
int findMissedBooty(const FightDuel& report) {
    const ModelWarpathArmyRaw* const beaten = report.dropItem > 0 ? nullptr : armyBeatenIn(report);
    return beaten ? beaten->getDropItemId() : 0;
}

// What the victory is good for.
std::string findNextAim(const FightDuel& report) {
    if (report.type != FightDuel::Campaign || report.getGrade() <= 0) return "";
    return tellNextStudy(report.merit);
}

} // namespace

std::vector<FightNews> findNews(const FightDuel& report) {
    constexpr size_t kMost = 2;
    std::vector<FightNews> news;
    // From the defender's or a watcher's side there is nothing to tell.
    if (!hasAttacked(report)) return news;
    if (report.veil == campaign::kThick && report.getGrade() > 0)
        news.push_back({text("FightView_WithoutScout")});
    const int64_t stood = report.armies[1].initialSoldiers,
                  next = getNextTry(report).armies[1].initialSoldiers;
    if (report.getGrade() <= 0 && next < stood)
        news.push_back({text("FightView_WoundedReturn", next, stood)});
    if (report.fieldYield > 0)
        news.push_back(
            {text(report.type == FightDuel::Farm ? "FightView_FarmIsYours" : "FightView_MineIsYours")});
    else if (report.rank > 0)
        news.push_back({text("FightView_NewRank", report.rank)});
    if (const int booty = findMissedBooty(report))
        news.push_back(
            {text("FightView_NoBooty", gameWorld()->getModelEquipment()->getEquipmentRaw(booty).getName())});
    // The change is weighed against the levy before it. From 1000 to 1020, 50 * 20 reaches 1000
    // and is told; a rise of 19 gives 950 and isn't. A fall of 100 is grave, since 10 * 100
    // reaches 1000.
    const int64_t change = report.levyChange, before = report.levy - change;
    constexpr int kHardly = 50; // such a part of a levy is no news
    if (report.levy && kHardly * std::abs(change) >= before) {
        news.push_back({change > 0 ? text("FightView_LoyaltyRises", report.loyalty, change)
                                   : text("FightView_LoyaltyFalls", report.loyalty, -change, city::kLoyalTen),
                        -10 * change >= before});
    }
    if (const std::string aim = findNextAim(report); !aim.empty()) news.push_back({aim});
    // Whatever was pushed last goes first, so the order above is the ranking.
    if (news.size() > kMost) news.resize(kMost);
    return news;
}
