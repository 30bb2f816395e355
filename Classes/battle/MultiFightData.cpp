/*
 * Reads the server's report of a team battle and answers questions about it. load fills the
 * rosters and the list of duels, but not the reports of the duels; until these are put into the
 * map, getDuelData, findCaptain and getCloths give their fallbacks.
 */
#include "Classes/battle/MultiFightData.h"

#include "Classes/CommonFunction.h"

namespace {

template <class T>
std::vector<T> rows(const Json::Value& array) {
    constexpr size_t kMost = 255;
    std::vector<T> all;
    for (const Json::Value& row : json::list<Json::Value>(array)) {
        // The first null row ends the list, and no more than 255 rows are taken.
        if (row.isNull() || all.size() == kMost) break;
        all.emplace_back().load(row);
    }
    return all;
}

} // namespace

bool MultiFightData::load(const Json::Value& report) {
    lines = std::clamp(json::integer(report, "lc"), 0, kMostLines);
    background = std::max(0, json::integer(report, "ty"));
    type = json::integer(report, "type");
    const Json::Value& land = json::member(report, "bid");
    field = land.isNull() ? -1 : json::integer(land);
    names = {json::text(report, "aln"), json::text(report, "dln")};
    for (size_t side = 0; side < 2; ++side)
        rosters[side] = rows<MultiFightArmyInfo>(json::element(json::member(report, "ai"), side));
    duels = rows<MultiFightLineReportData>(json::member(report, "ri"));
    // A duel on a line that the battle lacks is dropped, so each one kept has a line from 0 to
    // lines - 1.
    std::erase_if(duels, [this](const auto& duel) { return duel.getLine() < 0 || duel.getLine() >= lines; });
    return !(rosters[0].empty() && rosters[1].empty());
}

// The defenders' wins and the attackers who left as winners account for all attackers when these have lost.
bool MultiFightData::isAttackerWin() const {
    const auto& [attackers, defenders] = rosters;
    if (attackers.empty() || defenders.empty()) return !attackers.empty();
    int64_t gone = 0;
    for (const MultiFightArmyInfo& army : defenders) gone += army.getWinNum();
    for (const MultiFightArmyInfo& army : attackers) gone += army.getWinNum() == army.getMaxWinNum();
    // Of 5 attackers, 4 beaten by defenders and 1 gone home with all his wins make 5, so they have
    // lost; with 3 beaten, one is still there and they have won. An empty side is settled above.
    return gone != int64_t(attackers.size());
}

std::array<Cloth, 2> MultiFightData::getCloths() const {
    const FightDuel* const first = duels.empty() ? nullptr : getDuelData(duels.front().getDuelId());
    return first ? first->getCloths() : clothsFor(Cloth::None, Cloth::None);
}

std::string MultiFightData::getLand() const {
    if (field > 0) return formatString("host_field_%d.webp", field);
    // A field of 0 takes picture 0; without a field the background chooses it.
    return formatString("battle_sys_bg0%d.webp", field == 0 ? 0 : background);
}

// --- fetching

const FightDuel* MultiFightData::getDuelData(const std::string& id) const {
    const auto found = reports.find(id);
    return found == reports.end() ? nullptr : &found->second;
}

int MultiFightData::findCaptain(size_t side, const std::string& lord) const {
    for (const auto& [id, duel] : reports) {
        if (duel.armies[side].name != lord) continue;
        const auto& troops = duel.armies[side].troops;
        const auto first =
            std::ranges::find_if(troops, [](const FightTroop& troop) { return troop.fid >= 0; });
        if (first != troops.end()) return first->gid;
    }
    return -1;
}
