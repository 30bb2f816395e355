/*
 * Answers what the player may claim at court: the next office, a promotion, today's salary and its
 * amount. Offices are rows of the office table, found by level; a place among the realm's
 * officials multiplies the salary.
 */
#include "Classes/models/OwnOffice.h"

#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/OpeningRules.h"
#include "rules/ThroneRules.h"

const ModelOfficialRaw* findNextOffice() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const auto& offices = OfficialDataManager::shared()->getOfficialDataArray();
    const size_t next = size_t(player->getOfficeLevel()) + 1;
    // With 10 rows, a player at office level 8 gets row 9, and one at level 9 gets null. The
    // pointer leads into the shared table, so nobody may delete it.
    return player->getLevel() >= opening::kOffices && next < offices.size() ? &offices[next] : nullptr;
}

const ModelOfficialRaw* findPromotion() {
    const ModelOfficialRaw* const next = findNextOffice();
    // Prestige equal to the requirement is enough.
    const bool isHis = next && gameWorld()->getModelPlayerInfo()->getWieWang() >= next->getRequireWeiWang();
    return isHis ? next : nullptr;
}

// Level 0 is no office yet and draws nothing.
bool isSalaryDue() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    return player->getLevel() >= opening::kOffices && player->getOfficeLevel() > 0 &&
           !player->getIsDrawedSalary();
}

int countSalaries() {
    const int player = gameWorld()->getModelPlayerInfo()->getPlayerId();
    const auto& officials =
        gameWorld()->getModelKingCompetition()->getModelKingOffcialRankList().getOffcialRankList();
    // The position in the list decides the multiple, so its order matters. Entries from
    // throne::kOffices on are ignored, and whoever isn't found before that draws his salary once.
    for (size_t i = 0; i < std::min<size_t>(officials.size(), throne::kOffices); ++i) {
        if (officials.at(i).getPlayerId() == player) return throne::getSalaries(int(i));
    }
    return 1;
}

int getSalary() {
    constexpr int kHighest = 50;
    const int office = std::min(gameWorld()->getModelPlayerInfo()->getOfficeLevel(), kHighest);
    // An office that pays 200 brings 600 to an official whose place counts threefold.
    return countSalaries() * OfficialDataManager::shared()->getOfficialData(office).getSalary();
}
