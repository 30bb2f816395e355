// The battle formations: which hero stands in which of their nine places.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "rules/ModelScienceDefine.h"

#include <algorithm>
#include <array>
#include <memory>

class FightDuel;

class ModelFormation : public Model<ModelFormation>, public ModelFormationDefine {
public:
    FIELD(Id, DefaultId, "df"); // the one that the army fights in

    using Places = std::vector<int>; // heroes by place, below 0 for nobody
    FIELD(std::vector<Places>, FormationList, "fl");
    const Places& getDefaultFormation() const; // empty without one

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;
    std::string keyDefaultId() const { return keyAll() + ".df"; }

    // Where his heroes had better stand, and in which formation, as somebody has found out; -1 is the one in
    // use. Empty when they do, or when one of them or his place has gone meanwhile, or another one has come.
    // It holds against the army that has beaten him.
    void advise(const Places& places, const std::string& against = "", int formation = -1);
    Places getAdvised() const;
    int getAdvisedFormation() const { return advisedFormation_; }
    Places getAdvisedHere() const; // nothing while he faces another army
    const std::string& getAdvisedAgainst() const { return advisedAgainst_; }
    static constexpr char kAdvised[] = ".formation.advised"; // is published

    // Against whom he arranges his heroes: who stands in each place of an army that he could attack. Whoever
    // opens the formation's screen for that says so before; it ends with the screen.
    struct Foe {
        int hero = -1, soldiers = 0;
        bool isThere() const { return hero >= 0 && soldiers > 0; }
        bool operator==(const Foe&) const = default;
    };
    using Line = std::array<Foe, PLACES>;
    using Battle = std::shared_ptr<const FightDuel>; // that he would fight there now, if it is known
    void face(const Line& foes, const Battle& battle);
    void turnAway();
    void remember(const Line& victors, const Battle& battle); // who has beaten him, for another try
    void faceVictors() {
        if (lost_) face(victors_, lost_);
    }
    const Battle& getLost() const { return lost_; } // that he would fight then
    bool isFacing() const { return isFacing_; }     // somebody, even if nobody knows yet how he stands
    const Line& getFoes() const { return foes_; }
    const Battle& getBattle() const { return battle_; }
    bool hasFoes() const { return std::ranges::any_of(foes_, &Foe::isThere); }
    static constexpr char kFoes[] = ".formation.foes"; // is published

    // How many men each of these heroes would lead if they marched out now, by place: soldiers who wait in
    // the barracks fill their gaps, those in front first.
    std::vector<int> getMen(const Places& places) const;
    int countMissingMen() const; // whom his army lacks even then; 0 for a few

    bool isOffered(int formation) const; // he can use it
    bool isOpenIn(int formation, int place) const;

    // Of the default formation.
    int getHeroNum() const;
    bool doesFight(int hero) const; // he stands there
    bool isOpenNow(int place) const;
    bool isFree(int place) const; // open, and nobody stands there
    int countFree() const;
    int countMissingHeroes() const; // who could stand in a free place, and sit at home
    bool haveNakeHero() const;      // somebody wears nothing
    bool haveLv1Hero() const;

private:
    Places advised_;
    int advisedFormation_ = 0, advisedIn_ = 0; // the one that he used then
    std::string advisedAgainst_;
    Line foes_, victors_;
    Battle battle_, lost_;
    bool isFacing_ = false;
};
