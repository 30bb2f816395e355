// The formations: who stands in which place of which one, and in which one the army fights. A finger carries
// heroes from the list into a place, from one place to another, and out of the formation. While the player
// looks at an army that he could attack, it stands opposite, and everybody shows what would become of him:
// also while a hero is still in the air, for the order that his finger is about to make.
//
//     add(form->getContainer(), ArmyFormationView::create()); // also without the army's window around it
#pragma once

#include "Classes/heroes/ArmyHeadList.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/ArmyHeroInfo.h"
#include "Classes/ui/Carrier.h"
#include "Classes/ui/FoeLine.h"
#include "Classes/ui/Scout.h"
#include "rules/Messages.h"

#include <map>

class SFActionEvent;

class ArmyFormationView : public engine::Layer {
public:
    static ArmyFormationView* create() { return engine::make<ArmyFormationView>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void registerWithTouchDispatcher() override; // before the list and the buttons in it
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    using Places = ModelFormation::Places;

    void updateModel(); // all that is shown
    void choose(int heroId);
    void lookAtHero();     // whom he has tapped in the list
    void updateHeroInfo(); // of the chosen one, or what the chosen foe does
    void updateOtherInfo();
    void updateFormationList();
    Node* formationButton(int formation);
    void showTheirLine();
    void showWhatItIs(bool hasAdvice); // the chosen formation, and what can be done with it
    void showWhatToDo(bool hasAdvice); // the same with less room: the foe stands below
    void updateFormationHero();
    void updateLots(); // what each place is for, while nobody stands opposite
    Node* lotOf(int place, const Places& places) const;
    void updateOutlook();
    void hearOutlook();
    void chooseWhoDecides();
    void rememberBest();
    bool hasStoodBetter() const;
    void showFate(Node* portrait, const Node* former = nullptr); // his portrait of before
    Places getPlacesInSight() const;                             // with the carried hero where he would land
    int getFormation() const;
    Places getPlaces() const;

    void updateFormation(int formation);
    void tellWhatOpens(int place);
    void showHero();
    void requestSetDefault();
    Places getPlacesAfter(int from, int heroId, int to) const; // places; below 0: out of the formation
    void requestSetFormation(int from, int heroId, int to);
    void request(const Places& places);
    void standAsAdvised();
    void standAsBefore();

    void receiveFormation(SFActionEvent* event);
    void receiveDefault(SFActionEvent* event);
    void formation_update();
    void cmd_handder(SFActionEvent* event);

    // Where the carried hero would land: an open place, for one that isn't yet his own; else below 0.
    int getLanding(const engine::Touch* touch) const;
    void lift(const engine::Touch* touch);
    void letGo();

    engine::Ref<ArmyHeadList> heads_;
    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<Node> portraitButton_, formations_, grid_, lots_;
    engine::Ref<engine::Sprite> target_; // around the place where the carried hero would land
    bool hasAsked_ = false;              // what a hero does
    int chosen_ = -1;                    // a formation; until the player has chosen one the army's own

    // What the list of formations and the grid show: they are built anew only when that has changed.
    std::vector<int> shownFormations_;
    struct Shown {
        int formation = -1, level = 0, hero = -1, lifted = -1;
        Places places = {};
        bool operator==(const Shown&) const = default;
    } shown_;
    std::vector<int> shownLots_;
    engine::Ref<FoeLine> foes_;
    engine::Ref<engine::Label> foeWords_; // of the chosen one, in place of the hero
    engine::Ref<Outlook> outlook_;        // of a battle with them, in the title bar
    std::map<int, Fate> fates_;           // of his heroes there
    Places settled_, before_;             // how they stand, and how before his last move

    struct { // of the orders that he has tried against them, the one with which he wins most often
        ModelFormation::Line foes;
        int formation = -1, chance = 0;
        Places places;
    } best_;
    bool isWorse_ = false; // how he stands now

    // What the server has been asked for. It is shown at once; the last answer decides.
    Answer order_{messages.lineUp};
    struct {
        int formation = 0;
        Places places;
    } asked_;

    engine::Ref<Carrier> carrier_; // of heroes
    int from_ = -1;                // the place of the carried one; below 0: he comes from the list
    int landing_ = -1;             // where he would land, see there
    ViewNotify notify_;
};
