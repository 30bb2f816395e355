#include "Classes/advice/Riddle.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/runtime/SFGameWorld.h"

namespace {

class SeenRiddles : public Singleton<SeenRiddles> {
public:
    std::map<KnownBattles::Numbers, bool> all; // by all that he could line up, and against whom
};

} // namespace

Riddle::Riddle(const FightDuel& duel) : choice_(FreeOrder::choiceOf(duel)) {
    const auto& all = SeenRiddles::shared()->all;
    if (const auto seen = all.find(choice_); seen != all.end()) {
        isSolvable_ = seen->second;
        return;
    }
    FightDuel own = duel;
    own.armies[0] = fightideas::lineUp(duel, gameWorld()->getModelFormation()->getDefaultFormation());
    order_.emplace(own);
}

bool Riddle::seek() {
    if (!order_) return false;
    if (order_->isAnyoneSure()) return keep(true);
    if (order_->isLost()) return keep(false); // he needn't wait for whatever another order might do
    return order_->seek() || keep(order_->getRecord().getChance() >= kChanceWorthAnOrder);
}

bool Riddle::keep(bool isSolvable) {
    constexpr size_t kMost = 100;
    auto& all = SeenRiddles::shared()->all;
    if (all.size() >= kMost) all.clear();
    all[choice_] = isSolvable_ = isSolvable;
    order_.reset();
    return false;
}
