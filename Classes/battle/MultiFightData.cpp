#include "Classes/battle/MultiFightData.h"

#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"

namespace {

template <class T>
std::vector<T> rows(const Json::Value& array) {
    constexpr size_t kMost = 255;
    std::vector<T> all;
    for (const Json::Value& row : json::list<Json::Value>(array)) {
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
    names = {json::text(report, "aln"), json::text(report, "dln")};
    for (size_t side = 0; side < 2; ++side)
        rosters[side] = rows<MultiFightArmyInfo>(json::element(json::member(report, "ai"), side));
    duels = rows<MultiFightLineReportData>(json::member(report, "ri"));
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
    return gone != int64_t(attackers.size());
}

// --- fetching

void MultiFightResourceMgr::loadMultiFightData(const std::string& id, const engine::Callback& loaded,
                                               bool withoutDuels) {
    loaded_ = loaded;
    withoutDuels_ = withoutDuels;
    HttpAsynchronousMgr::shared()->getDataAnyway(FightUtil::getBattleReportURL(id),
                                                 {this, &MultiFightResourceMgr::receiveBattle});
}

void MultiFightResourceMgr::receiveBattle() {
    HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    battle_ = {};
    duels_.clear();
    awaited_ = 0;
    const bool isThere = http->getHttpCode() == 200 && battle_.load(json::parse(http->getResult()));
    if (withoutDuels_) battle_.duels.clear();
    if (!isThere || (!withoutDuels_ && battle_.duels.empty()))
        return FlyWordView::showFlyWord("FightMgr_NullTips");

    awaited_ = battle_.duels.size();
    for (const MultiFightLineReportData& duel : battle_.duels) {
        http->getDataAnyway(FightUtil::getBattleReportURL(duel.getDuelId()),
                            {this, &MultiFightResourceMgr::receiveDuel}, duel.getDuelId());
    }
    if (awaited_ == 0) loaded_();
}

void MultiFightResourceMgr::receiveDuel() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    FightDuel duel;
    if (http->getHttpCode() == 200 && duel.init(json::parse(http->getResult()), fightTables()))
        duels_[http->getUserData()] = std::move(duel);
    if (awaited_ > 0 && --awaited_ == 0) loaded_();
}

const FightDuel* MultiFightResourceMgr::getDuelData(const std::string& id) const {
    const auto found = duels_.find(id);
    return found == duels_.end() ? nullptr : &found->second;
}
