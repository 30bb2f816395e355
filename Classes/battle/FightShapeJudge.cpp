/*
 * Tries several line-ups of one army against the same foe and tells which scores best. The
 * caller's orders, and on request the swaps of two filled places, become armies of one set of
 * trials, which is fought bit by bit on the schedule. When the fights are done, the best one's
 * places and prospect are stored, and then the callback is called.
 */
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightIdeas.h"
#include "Classes/battle/OneChange.h"
#include "Classes/battle/PlaceNames.h"
#include "Classes/ui/ShapeJudge.h"

#include <optional>

using namespace engine;

namespace {

class FightShapeJudge : public ShapeJudge {
public:
    static FightShapeJudge* create() { return make<FightShapeJudge>(); }
    bool init() { return true; }

    void judge(const ModelFormation::Battle& battle, const std::vector<Places>& orders, bool mayMove,
               const Callback& told) override {
        forget();
        duel_ = *battle;
        // At least one order is needed: the first is the army as it stands and becomes trial 0.
        duel_.armies[0] = fightideas::lineUp(duel_, orders[0]);
        trials_.emplace(fightTables(), duel_, 0);
        for (size_t i = 1; i < orders.size(); ++i) trials_->add(fightideas::lineUp(duel_, orders[i]));
        if (mayMove) addMoves(orders[0]);
        told_ = told;
        schedule({this, &FightShapeJudge::work}, 0);
    }
    void forget() override {
        trials_.reset();
        unschedule({this, &FightShapeJudge::work});
    }
    const Places& getPlaces() const override { return places_; }
    const Prospect& getProspect() const override { return prospect_; }

private:
    void addMoves(const Places& order) {
        for (size_t one = 0; one < order.size(); ++one) {
            // With two below one, each pair comes up once: five filled places add ten armies.
            for (size_t two = 0; two < one; ++two) {
                if (order[one] < 0 || order[two] < 0) continue;
                Places other = order;
                std::swap(other[one], other[two]);
                trials_->add(fightideas::lineUp(duel_, other));
            }
        }
    }

    void work() {
        if (fightForAMoment([this] { return trials_->fight(); })) return;
        const auto scoreOf = [this](size_t army) { return trials_->getRecord(army).getScore(); };
        // A tie stays with trial 0, so nobody is moved for an equal score.
        const size_t best = scoreOf(trials_->getBest()) > scoreOf(0) ? trials_->getBest() : 0;
        places_ = placesOf(trials_->getArmy(best));
        prospect_ = prospectOf(trials_->getRecord(best));
        // Before the callback: that may call judge again, and a later forget would drop the new
        // trials.
        forget();
        told_(this);
    }

    std::optional<FightTrials> trials_;
    FightDuel duel_;
    Places places_;
    Prospect prospect_;
    Callback told_;
};

REGISTER_SCREEN(FightShapeJudge);

} // namespace
