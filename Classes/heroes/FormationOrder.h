// What the player orders on the formation's screen: who stands where, in which formation. It is shown at
// once, while the server is still being asked; the last answer decides. Against a foe it also knows the way
// to a better order: the best one that he has tried, or one that somebody has found out.
//
//     order_ = FormationOrder::create({this, &ArmyFormationView::updateModel}); // when it is another one
//     order_->move(from, hero, to);
//     ... order_->getPlaces()
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/Scout.h"
#include "rules/Messages.h"

#include <map>
#include <set>

class FormationOrder : public engine::Object {
public:
    using Places = ModelFormation::Places;
    static engine::Ref<FormationOrder> create(const engine::Callback& changed) {
        return engine::make<FormationOrder>(changed);
    }
    bool init(const engine::Callback& changed);

    int getFormation() const; // until he has chosen one, the army's own
    bool isInUse() const;
    Places getPlaces() const;
    Places getPlacesIn(int formation) const;                 // if he chose it
    Places getPlacesAfter(int from, int hero, int to) const; // places; below 0: out of the formation
    std::string
    getWhoStaysAtHome() const; // where the one that he looks at has no place for all; else nothing

    void choose(int formation);
    void use(); // from now on the army fights in it

    // Where he has arranged nobody himself, his heroes stand as somebody else would put them against these
    // foes.
    bool isHisOwn(int formation) const; // in use, or arranged by him
    void propose(int formation, const Places& places);
    std::vector<Places> getWaysInto(int formation) const; // as they could stand there at once
    void move(int from, int hero, int to);

    // Where a better order is known: his own, and one that somebody has found out. All move at once, since
    // several changes one after the other are hard to follow.
    bool hasStoodBetter() const;
    void standAsBest();
    bool hasAdvice() const;
    void standAsAdvised();
    void judge(const Outlook& outlook); // as they stand now; once it is exact

    // Somebody else would do it so. He hears of it when he asks: each time one thing more, and then the order
    // itself. Once he has moved somebody, the next hint goes on from there.
    struct Better {
        Places places = {};
        int formation = -1; // below 0: the one in use
        Prospect prospect = {};
    };
    void offer(const Better& better);
    bool canBeHelped() const;
    enum Help { None, Why, Whom, Where };
    Help getHelp() const; // that he has had, as he stands now
    void askForHelp();
    bool hasSolved() const; // he has found such an order without any

    struct Best { // of the orders that he has tried against them
        ModelFormation::Line foes;
        Prospect prospect;
        Places places;
    };

private:
    Places getKnown(int formation) const; // as ordered, or as the server has told
    Places getBest() const;               // in this formation
    bool hasLesson() const;               // from a defeat
    bool isFound() const;                 // something better than all that he has tried
    void request(const Places& places);

    engine::Callback changed_;
    int chosen_ = -1;
    std::set<int> arranged_; // formations in which he has moved somebody himself
    ModelFormation::Line proposedAgainst_;
    std::map<int, Places> proposed_; // by formation

    Answer answer_{messages.lineUp};
    struct {
        int formation = 0;
        Places places;
    } asked_;

    std::map<int, Best> best_; // by formation
    bool isWorse_ = false;     // how he stands now
    Prospect prospect_;        // then
    Better found_;             // for him, without a defeat
    Places foundFor_;          // as he stood then
    std::string foundAgainst_;
    Places solved_; // see hasSolved
    int solvedIn_ = -1;
};
