// Tries a piece of gear on each of those who would march out, or a hero's latest lesson (ui/GearTrial.h).
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/Riddle.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/GearTrial.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

#include <cmath>
#include <deque>
#include <optional>

using namespace engine;

namespace {

constexpr size_t kAttributes = 3; // that lessons change; behind the present bonuses stand the new ones

// Each possibility is a whole army in a queue: first his line-up as it stands, then one for each
// hero who could take the piece or has the new lesson. begin() fills the queue once the foe is
// known, and work() fights through it over many frames. Each finished army leaves its percentage
// in chances_ under its hero, and told_ is called after each, so results come in one by one.
class FightGear : public GearTrial {
public:
    static FightGear* create() { return make<FightGear>(); }
    bool init() {
        // It listens before it asks, so that the answer finds it ready. With no army on the road
        // nothing is asked, and hear() ignores whatever comes.
        notify_.addObserver(messages.campaignMap, this, &FightGear::hear);
        army_ = findNextOnRoad();
        if (army_) ModelWarpath::askAbout(army_);
        return true;
    }

    void tryOn(int item) override {
        item_ = item;
        begin();
    }
    void tryLesson(int hero) override {
        pupil_ = hero;
        begin();
    }

private:
    void hear(SFActionEvent* event) {
        const Json::Value& battle = json::member(event->getArgument(1), "battle");
        // The order matters: duel_ is only filled once the message is known to be about this army,
        // so news of another battle can't overwrite it.
        if (!army_ || json::integer(battle, "about") != army_ || !duel_.init(battle, fightTables())) return;
        isKnown_ = true;
        isVeiled_ = duel_.veil != campaign::kOpen && !Riddle::isForetold(duel_);
        begin();
    }

    void begin() {
        const ModelEquipmentData* const piece =
            gameWorld()->getModelEquipment()->getEquipmentList().find(item_);
        KnownBattles::Numbers state;
        const ModelHero* const pupil = gameWorld()->getModelGeneral()->getActiveList().find(pupil_);
        // Until the foe is known the state stays empty, like state_ at the start, and nothing
        // begins. The item or hero is kept, and hear() calls begin() again.
        if (isKnown_ && (piece || pupil)) {
            duel_.armies[0] =
                fightideas::lineUp(duel_, gameWorld()->getModelFormation()->getDefaultFormation());
            state = KnownBattles::numbersOf(duel_);
            state.push_back(item_);
            state.push_back(pupil_);
            // The new bonuses belong to the state, since another lesson for the same hero must be
            // tried afresh.
            for (size_t i = 0; pupil && i < kAttributes; ++i)
                state.push_back(pupil->getAddAttributeItem(kAttributes + i));
        }
        // Asked the same again, it keeps the chances found so far and the trial that is running.
        if (state == state_) return;
        state_ = std::move(state);
        // A trial belongs to the front of the queue. If it outlived the old queue, its chance
        // would be entered under the wrong hero.
        trials_.reset();
        waiting_.clear();
        chances_.clear();
        unschedule({this, &FightGear::work});
        if (state_.empty() || duel_.armies[0].isDieAll()) return;
        waiting_.push_back({kNobody, duel_.armies[0]});
        for (const FightTroop& troop : duel_.armies[0].troops) {
            if (!fightideas::isThere(troop)) continue;
            if (piece) addWearer(troop, *piece);
            if (pupil && troop.gid == pupil_) addPupil(troop, *pupil);
        }
        schedule({this, &FightGear::work}, 0);
    }

    // In the place of what he wears there.
    void addWearer(const FightTroop& troop, const ModelEquipmentData& piece) {
        const ModelEquipmentRawData& row = piece.getEquipmentRawData();
        const ModelHero* const hero = fightideas::leaderOf(troop);
        if (!hero || !row.isGear() || hero->getHeroLv() < row.getRequireLevel()) return;
        if (hero->wears(piece.getId())) return;
        FightArmy army = fightideas::withStronger(duel_.armies[0], troop, getChangeFor(*hero, piece));
        // A piece from the store is missed by nobody. Otherwise its wearer must be able to swap,
        // or this hero gets no chance at all.
        if (piece.isInStore() || exchange(army, *hero, piece)) waiting_.push_back({troop.gid, army});
    }

    void addPupil(FightTroop troop, const ModelHero& hero) {
        int* const values[kAttributes] = {&troop.leadership, &troop.courage, &troop.intelligence};
        for (size_t i = 0; i < kAttributes; ++i) {
            const int then = hero.getAddAttributeItem(kAttributes + i);
            // The half-changed troop is only a copy, and is dropped here. Otherwise a present
            // bonus of 5 and a new one of 8 add 3.
            if (then < 0) return; // nothing new
            *values[i] += then - hero.getAddAttributeItem(i);
        }
        FightArmy army = duel_.armies[0];
        army.troops[size_t(troop.fid)] = troop;
        waiting_.push_back({troop.gid, army});
    }

    // Whoever wears it now gets for it what this hero wears. False when he can't.
    static bool exchange(FightArmy& army, const ModelHero& hero, const ModelEquipmentData& piece) {
        const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
        const auto wearer =
            std::ranges::find_if(heroes, [&](const ModelHero& other) { return other.wears(piece.getId()); });
        const ModelEquipmentData* const worn = hero.getWorn(piece.getEquipmentRawData().getType());
        // Nobody is left bare for the trial: without a worn piece to give back, or with a wearer
        // too low for it, there is no swap.
        if (wearer == heroes.end() || !worn ||
            wearer->getHeroLv() < worn->getEquipmentRawData().getRequireLevel())
            return false;
        // If the piece would change its level in the place of the worn one, the worn one counts at
        // the lower of both levels: 30 against 12 gives 12.
        const bool isTakenOver = piece.getLevelInsteadOf(*worn) != piece.getLevel();
        fightideas::Attributes change = worn->getAttributes(
            isTakenOver ? std::min(worn->getLevel(), piece.getLevel()) : worn->getLevel());
        const fightideas::Attributes before = piece.getAttributes();
        // What the wearer gains less what he gives away: 40 for 55 leaves him 15 weaker.
        for (size_t i = 0; i < change.size(); ++i) change[i] -= before[i];
        // A wearer who stays at home changes nothing in the army, and the swap still counts.
        for (FightTroop& troop : army.troops) {
            if (fightideas::isThere(troop) && troop.gid == wearer->getRid())
                fightideas::strengthen(troop, change);
        }
        return true;
    }

    void work() {
        if (!trials_) {
            FightDuel duel = duel_;
            duel.armies[0] = waiting_.front().army;
            trials_.emplace(fightTables(), duel, 0);
        }
        // While this holds, the same trial goes on in the next frame.
        if (fightForAMoment([this] { return trials_->fight(); })) return;
        // In whole percent: 0.456 becomes 46.
        chances_[waiting_.front().hero] = int(std::lround(100 * trials_->getRecord(0).getChance()));
        trials_.reset();
        waiting_.pop_front();
        if (waiting_.empty()) unschedule({this, &FightGear::work});
        // This comes last, when the queue is in order again: whoever is told may ask for another
        // piece at once, and begin() then fills a new queue.
        told_();
    }

    struct Wearer {
        int hero; // or nobody: as they are dressed now
        FightArmy army;
    };
    FightDuel duel_;
    bool isKnown_ = false; // who stands there
    int army_ = 0, item_ = 0, pupil_ = 0;
    KnownBattles::Numbers state_; // the battle that is tried, and the piece or the lesson
    std::deque<Wearer> waiting_;
    std::optional<FightTrials> trials_; // of the first one
    ViewNotify notify_;
};
REGISTER_SCREEN(FightGear);

} // namespace
