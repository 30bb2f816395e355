// An army of the campaign and what can be done about it: how it stands there, what a victory brings, whether
// the player's own ranks are full, and the ways to attack it, alone or in a team, to one's own formation and
// to the records of those who have beaten it.
#pragma once

#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/BattleAhead.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/GearDresser.h"

class WarpathArmyView : public DialogueBaseView {
public:
    static WarpathArmyView* create() { return engine::make<WarpathArmyView>(); }
    bool init() override;

    void setInfo(int map, int army); // once
    void attack();                   // as its button does
    void showChanllageConfirmView(); // the server asks whether troops with gaps shall march out

    static int meritFor(int lordLevel, int chronicle, const ModelWarpathArmyRaw& army);

private:
    const ModelWarpathArmyRaw& getArmy() const;
    int getMerit() const; // of a victory over it
    void addCommander();
    void addField();
    void addReward();
    void addButtons();
    void updateCondition(); // whether it may be attacked yet
    void updateFire();
    bool mayWinMore() const;
    void updateHelp();
    void offerTraining();
    void updateHours(); // of the armies that only teams can beat
    void hearOfMap(SFActionEvent* event);
    // From the Barracks; or he dresses his heroes; or, where places are missing, goes to where there are
    // more.
    void callMen();
    void lookAnew(); // at his chances
    void hearScout();
    void findRoom();
    std::string tellOfRoom() const;
    void showRanks(const Json::Value& troops); // his own, as they would march out
    void showWords(const std::string& advice);
    void showWords();
    std::string tellOfFear() const;

    void chanllageConfirm();
    void seekHelp(); // instead
    void chanllage();
    void chanllageWithGaps();
    int getCorps() const; // for teams
    std::string tellOfHost() const;
    std::string tellOfStars(const ModelWarpathDefeated* best) const; // his victories there
    void raid();
    void openFormation();
    void openHelp();
    void openTraining();
    void askForRecords();
    void showRecords();
    void cmd_handder(SFActionEvent* event);

    int map_ = 0, army_ = 0;
    engine::Ref<SFMenuItemImage> attack_, formation_;
    bool isRiddle_ = false;                  // in another order his heroes would win
    engine::Ref<engine::Node> fire_, hours_; // round the button
    engine::Ref<engine::Label> condition_, merit_, stars_, ranks_;
    engine::Ref<engine::Label> sure_;     // what the army leaves behind, for all stars
    engine::Ref<engine::MenuItem> calls_; // over them, while he lacks men, gear or places
    engine::Ref<GearDresser> dresser_;
    bool lacksGear_ = false;
    enum { None, Open, AfterStudy } room_ = None; // for another hero
    int roomy_ = 0;                               // the formation that has it
    engine::Ref<engine::Node> words_;             // his scout's
    std::string advice_;                          // of them
    engine::Ref<SFMenuItemImage> help_;
    bool isHelpNeeded_ = false;          // he would lose; else there may still be a greater victory
    engine::Ref<engine::Node> training_; // unless there is help
    int beginner_ = 0;                   // for whom that is
    engine::Ref<BattleAhead> ahead_;
    bool isAdvisable_ = false;
    bool isEager_ = false; // he attacks as soon as he can
    ViewNotify notify_;
    AlarmClock alarms_;
};
