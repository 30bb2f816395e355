// A troop as it stands in the line of battle on the formation's screen: the hero among his men, under them a
// name and what would become of them. His own look to the right, and foes to the left.
//
//     FormationTroop* const troop = add(this, FormationTroop::create(hero, FormationTroop::Own, name));
//     troop->setPosition(FormationTroop::placeOf(place, FormationTroop::Own));
//     troop->showFate(outlook_->getFate(Outlook::Own, place));
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/ui/FateMark.h"
#include "Classes/ui/TroopFigure.h"
#include "rules/battle/FightRanks.h"

class FormationTroop : public engine::Node {
public:
    using Side = FateMark::Side;
    static constexpr Side Own = FateMark::Own, Foe = FateMark::Foe;
    static constexpr Size kSize{93, 128};
    static constexpr engine::Point kGround = TroopFigure::kGround;
    static constexpr float kWords = -68; // how far below it the lower line of words is

    static FormationTroop* create(int heroId, Side side, const std::string& name) {
        return engine::make<FormationTroop>(heroId, side, name);
    }
    bool init(int heroId, Side side, const std::string& name);

    void showFate(const Fate& fate);
    void forgetFate(); // nobody knows it
    void setChosen(bool isChosen);
    void glow(bool isGood); // for a moment: something has changed for them

    // The middle of a place when two armies face each other on the screen, and of his own without a foe.
    static engine::Point placeOf(int place, Side side);
    static engine::Point placeAlone(int place);
    static engine::Rect wordsOf(int place, Side side); // where two lines of them stand
    // What hides what: no head hides the words of those behind him.
    static constexpr int depthOf(int place) {
        return ranks::kAll - ranks::rowOf(place) * ranks::kSide - ranks::columnOf(place);
    }

private:
    void addPlate(const std::string& name, Side side);

    engine::Ref<TroopFigure> figure_;
    engine::Ref<engine::Sprite> ring_, light_;
    engine::Ref<Node> plate_; // behind the words
    Size named_;              // without what would become of them
    engine::Ref<FateMark> mark_;
};
