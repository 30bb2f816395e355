#include "Classes/equipment/SmithsRound.h"

#include "Classes/models/BetterGear.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Reward.h"
#include "rules/EquipmentRules.h"

#include <algorithm>
#include <utility>

namespace {

const ModelEquipmentData& pieceOf(int id) {
    return gameWorld()->getModelEquipment()->getEquipment(id);
}

} // namespace

// The price is that of a round in which nothing fails: then each level costs more than the one before.
SmithsRound::SmithsRound(const ModelHero& hero) : hero_(hero.getRid()) {
    for (const int id : hero.getEquip()) {
        if (gameWorld()->getModelEquipment()->isEquipmentExist(id))
            before_.push_back({id, pieceOf(id).getLevel()});
    }
    const int most = CDInfoUtil::countUntilRest(ModelCD::Enhance),
              silver = gameWorld()->getModelPlayerInfo()->getSilver() / 2;
    std::vector<Piece> pieces = before_;
    for (; times_ < most; ++times_) {
        const size_t next = findNext(pieces, silver - silver_);
        if (next == pieces.size()) break;
        silver_ += pieceOf(pieces[next].id).getPrice(pieces[next].level++);
    }
}

size_t SmithsRound::findNext(const std::vector<Piece>& pieces, int silver) const {
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveHero(hero_);
    const int highest = equipment::getHighestLevel(
        gameWorld()->getModelMainCastle()->getBuilding(buildings::Armoury).getLv());
    size_t best = pieces.size();
    double most = 0; // worth for a piece of silver
    for (size_t i = 0; i < pieces.size(); ++i) {
        const auto [id, level] = pieces[i];
        const int price = pieceOf(id).getPrice(level);
        const double worth = getWorthOfNextLevel(hero, pieceOf(id), level) / std::max(1, price);
        if (level >= highest || price > silver || worth <= most) continue;
        best = i;
        most = worth;
    }
    return best;
}

int SmithsRound::takeNext() {
    std::vector<Piece> pieces = before_;
    for (Piece& piece : pieces) piece.level = pieceOf(piece.id).getLevel();
    const size_t next = times_ > 0 ? findNext(pieces, silver_) : pieces.size();
    if (next == pieces.size()) return -1;
    --times_;
    last_ = pieceOf(pieces[next].id).getUpgradeCost();
    silver_ -= last_;
    paid_ += last_;
    return pieces[next].id;
}

void SmithsRound::takeBack() {
    paid_ -= std::exchange(last_, 0);
}

// "Steel Spear: Lv.3 to Lv.5", a line for each piece, and the silver.
std::string SmithsRound::inWords() const {
    std::string all;
    for (const auto& [id, before] : before_) {
        const ModelEquipmentData& piece = pieceOf(id);
        if (piece.getLevel() == before) continue;
        all += piece.getEquipmentRawData().getName() + ": " +
               text("Repeat_Levels", before, piece.getLevel()) + "\n";
    }
    if (all.empty()) all = text("StrengthenView_StrengthenFail") + "\n";
    return all + Reward{Reward::Silver, -paid_}.inWords();
}
