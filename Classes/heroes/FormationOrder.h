// What the player orders on the formation's screen: who stands where, in which formation. It is shown at
// once, while the server is still being asked; the last answer decides. Against a foe it also knows the way
// to a better order: the best one that he has tried, or one that somebody has found out.
//
//     order_ = FormationOrder::create({this, &ArmyFormationView::updateModel}); // when it is another one
//     order_->move(from, hero, to);
//     ... order_->getPlaces()
#pragma once

#include "Classes/heroes/OrderRiddle.h"
#include "Classes/runtime/Answer.h"
#include "rules/Messages.h"

#include <optional>
#include <set>

class ModelHero;

class FormationOrder : public engine::Object {
public:
    using Places = ModelFormation::Places;
    static engine::Ref<FormationOrder> create(const engine::Callback& changed) {
        return engine::make<FormationOrder>(changed);
    }
    bool init(const engine::Callback& changed);

    int getFormation() const; // until he has chosen one, the army's own
    bool isInUse() const;
    bool isReady() const { return isInUse() && !answer_.isAwaited(); } // his army would fight so
    Places getPlaces() const;
    Places getPlacesInUse() const;                           // as his army would fight
    Places getPlacesIn(int formation) const;                 // if he chose it
    Places getPlacesAfter(int from, int hero, int to) const; // places; below 0: out of the formation
    // Who stays at home since this one has no place for him, or could fill one that is free; else nothing.
    std::string tellOfHome() const;

    void choose(int formation);
    void use(); // from now on the army fights in it
    void move(int from, int hero, int to);

    // Where a better order is known: his own, and one that somebody has found out. All move at once, since
    // several changes one after the other are hard to follow.
    bool hasStoodBetter() const;
    void standAsBest();
    bool hasAdvice() const;
    void standAsAdvised();
    void judge(const Outlook& outlook); // as they stand now; once it is exact
    // The most that he has found there against these foes; nothing before he has looked.
    std::optional<Prospect> recallBest(int formation, const Outlook& outlook) const;
    // The next one that hasn't been tried against them, or not since men or gear have changed.
    void reckonAnew(Outlook& outlook) const;

    // Somebody else would do it so. He hears of it when he asks: each time one thing more, and then the order
    // itself. Once he has moved somebody, the next hint goes on from there.
    void offer(const KnownOrder& better, bool knowsWhy);
    bool canBeHelped() const;
    OrderHints::Hint getHelp() const; // that he has had, as he stands now
    void askForHelp();
    int getNamed() const { return named_.formation; } // the last hint's, until he has looked there
    bool hasSolved() const;                           // he has found such an order without any
    bool hasSolvedAtOnce() const { return hasSolved() && riddle_.isSolvedAtOnce(); }

    struct Best { // of the orders that he has tried against them
        ModelFormation::Line foes;
        Prospect prospect;
        Places places;
    };

private:
    Places getKnown(int formation) const; // as ordered, or as the server has told
    bool isHisOwn(int formation) const;   // in use, or ordered by him
    const ModelHero* findForFreePlace(const Places& places) const;
    void nameFormation();
    OrderRiddle::Stand getStand() const;
    const Best* findBest(int formation) const;
    std::vector<KnownOrder> findBestOfEach(const Outlook& outlook) const; // formation
    void standIn(int formation, const Places& places, bool isForBattle);  // below 0: the one that is shown
    bool hasLesson() const;                                               // from a defeat, and a good one
    bool isFound() const; // something better than all that he has tried
    void request(const Places& places, bool isByHand);

    engine::Callback changed_;
    int chosen_ = -1;
    std::set<int> ordered_; // formations in which he has put his heroes himself

    Answer answer_{messages.lineUp};
    struct {
        int formation = 0;
        Places places;
    } asked_;

    TriedOrders tried_;
    ModelFormation::Line taughtAgainst_; // where the lesson is no worse than how they stand
    OrderRiddle riddle_;
    bool knowsWhy_ = false; // he needs it: he reads it already
    KnownOrder named_;      // in a formation of which he has heard that it suits him better
    ModelFormation::Line namedAgainst_;
};
