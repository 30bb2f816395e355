/*
 * Plans a run of strengthening orders for the gear of the default formation and keeps its
 * accounts. ofArmy plays the run through as if each try succeeded, to fix the number of tries and
 * the budget. Then takeNext chooses each real order with the same findNext, but from the levels
 * the model has by then, so a try that failed is simply weighed again. takeBack strikes the last
 * cost, and inWords compares the model with the levels noted at the start.
 */
#include "Classes/equipment/SmithsRound.h"

#include "Classes/models/BetterGear.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelFormation.h"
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

const ModelHero& heroOf(int id) {
    return gameWorld()->getModelGeneral()->getActiveHero(id);
}

} // namespace

SmithsRound SmithsRound::ofArmy() {
    SmithsRound round;
    for (const int hero : gameWorld()->getModelFormation()->getDefaultFormation()) {
        for (const ModelEquipmentData* const piece : heroOf(hero).getAllWorn())
            round.before_.push_back({piece->getId(), piece->getLevel(), hero});
    }
    const int most = CDInfoUtil::countUntilRest(ModelCD::Enhance),
              silver = gameWorld()->getModelPlayerInfo()->getSilver() / 2;
    // The imagined levels rise in this copy; before_ must keep the real ones, since inWords
    // measures the gain against them.
    std::vector<Piece> pieces = round.before_;
    int left = silver, dearest = 0;
    for (; round.times_ < most; ++round.times_) {
        const size_t next = round.findNext(pieces, left, most - round.times_);
        if (next == pieces.size()) break;
        const int price = pieceOf(pieces[next].id).getPrice(pieces[next].level++);
        round.wearer_ = pieces[next].wearer;
        left -= price;
        dearest = std::max(dearest, price);
    }
    // Forgets the last imagined wearer, or the real round would start behind him.
    round.wearer_ = 0;
    // A failed try is paid again at the same price, so the dearest counts for each try: 100, 120
    // and 150 give 450, not 370, unless half his silver is less.
    round.silver_ = int(std::min<int64_t>(silver, int64_t(dearest) * round.times_));
    return round;
}

// What helps the hero after the last one most, or the next who has any use for the smiths. Where there isn't
// as much silver for each try, it is what brings most for its price.
size_t SmithsRound::findNext(const std::vector<Piece>& pieces, int silver, int times) const {
    const int highest = equipment::getHighestLevel(
        gameWorld()->getModelMainCastle()->getBuilding(buildings::Armoury).getLv());
    size_t first = 0, best = pieces.size();
    for (size_t i = 0; i < pieces.size(); ++i) {
        // The last match counts, so the search begins behind all his pieces. If he is the last
        // hero, first equals the size and the remainder below leads back to 0.
        if (pieces[i].wearer == wearer_) first = i + 1;
    }
    std::pair<bool, double> most;
    for (size_t i = 0; i < pieces.size(); ++i) {
        const size_t place = (first + i) % pieces.size();
        const auto [id, level, wearer] = pieces[place];
        // Works because ofArmy gathers the pieces hero by hero: once one of them has a candidate,
        // the next wearer ends the search.
        if (best < pieces.size() && wearer != pieces[best].wearer) break;
        const int price = pieceOf(id).getPrice(level);
        const double worth = getWorthOfNextLevel(heroOf(wearer), pieceOf(id), level);
        if (level >= highest || price > silver || worth <= 0) continue;
        // With 900 silver and 3 tries a price of 300 is cheap, 301 isn't. A cheap piece outranks
        // any other, as a pair compares its bool first.
        const bool isCheap = int64_t(price) * times <= silver;
        const std::pair rank(isCheap, isCheap ? worth : worth / price);
        if (best < pieces.size() && rank <= most) continue;
        best = place;
        most = rank;
    }
    return best;
}

int SmithsRound::takeNext() {
    std::vector<Piece> pieces = before_;
    for (Piece& piece : pieces) piece.level = pieceOf(piece.id).getLevel();
    const size_t next = times_ > 0 ? findNext(pieces, silver_, times_) : pieces.size();
    if (next == pieces.size()) return -1;
    --times_;
    wearer_ = pieces[next].wearer;
    last_ = pieceOf(pieces[next].id).getUpgradeCost();
    silver_ -= last_;
    paid_ += last_;
    return pieces[next].id;
}

void SmithsRound::takeBack() {
    paid_ -= std::exchange(last_, 0);
}

// "Levels: Liao Hua +3, Zhou Cang +1. -640 Silver": short enough for the bar of his window.
std::string SmithsRound::inWords() const {
    std::string all;
    for (size_t i = 0; i < before_.size();) {
        const int wearer = before_[i].wearer;
        int levels = 0;
        for (; i < before_.size() && before_[i].wearer == wearer; ++i)
            levels += pieceOf(before_[i].id).getLevel() - before_[i].level;
        if (levels > 0)
            all += (all.empty() ? "" : ", ") +
                   text("EuipUpdateList_GainInTurn", heroOf(wearer).getHeroRaw().getName(), levels);
    }
    return (all.empty() ? text("StrengthenView_StrengthenFail") : text("EuipUpdateList_InTurnDone", all)) +
           " " + Reward{Reward::Silver, -paid_}.inWords();
}
