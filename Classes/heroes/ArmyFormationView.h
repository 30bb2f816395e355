// The formations: who stands in which place of which one, and in which one the army fights. A finger carries
// heroes from the list into a place, from one place to another, and out of the formation. While the player
// looks at an army that he could attack, it stands opposite on the land where they would meet, and everybody
// shows what would become of him: also while a hero is still in the air, for the order that his finger is
// about to make. Of the chosen one arrows show whom he strikes first, and who strikes him.
//
//     add(form->getContainer(), ArmyFormationView::create()); // also without the army's window around it
//
// Its parts know nothing of one another: the order (FormationOrder), the two halves of the field
// (FormationGrid, FormationFoes), what is told above it (FormationNews), the choice of formations
// (FormationChoice), and the attack for which he has come (FormationAttack).
#pragma once

#include "Classes/heroes/ArmyHeadList.h"
#include "Classes/heroes/FormationAttack.h"
#include "Classes/heroes/FormationBlows.h"
#include "Classes/heroes/FormationChange.h"
#include "Classes/heroes/FormationChoice.h"
#include "Classes/heroes/FormationFoes.h"
#include "Classes/heroes/FormationGrid.h"
#include "Classes/heroes/FormationNews.h"
#include "Classes/heroes/FormationOrder.h"
#include "Classes/ui/BattleScreen.h"
#include "Classes/ui/Carrier.h"
#include "Classes/ui/OrderSeeker.h"

class SFActionEvent;

class ArmyFormationView : public engine::Layer, public BattleScreen {
public:
    static ArmyFormationView* create() { return engine::make<ArmyFormationView>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void offerAttack(const engine::Callback& attack) override { attack_->offer(attack); }

    void registerWithTouchDispatcher() override; // before the list and the buttons in it
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    using Places = ModelFormation::Places;

    void updateModel(); // all that is shown
    void updateHeroInfo();
    void updateFormationHero();
    void showTheirLine();
    void choose(int heroId);
    void lookAtHero(); // whom he has tapped in the list
    std::string tellAbout(int heroId) const;
    std::string tellAboutFoe(int place) const;
    std::string tellOfBattle(Outlook::Side side, int place, const std::string& blow) const;
    int countMen(int heroId) const;
    bool comesInFullRanks() const;
    std::string getRule() const;
    bool isHinted() const;
    const Reason& getReason() const;
    std::string tellAboutBattle() const;
    bool isBeyondOrders() const;
    void hearHint();
    Places getPlacesInSight() const; // with the carried hero where he would land

    // How it would go.
    void updateOutlook();
    void hearOutlook();
    void showFates();
    void showBlows();
    void chooseWhoDecides();
    void seekBetterOrder();
    void hearBetterOrder();

    void receiveFormation(SFActionEvent* event);
    void receiveDefault(SFActionEvent* event);
    void formation_update();
    void cmd_handder(SFActionEvent* event);

    int getLanding(const engine::Touch* touch) const; // an open place, or his own; else below 0
    void lift(const engine::Touch* touch);
    void letGo();
    void sendTo(int place);

    engine::Ref<FormationOrder> order_;
    engine::Ref<ArmyHeadList> heads_;
    engine::Ref<FormationNews> news_;
    engine::Ref<FormationChoice> choice_;
    engine::Ref<engine::Sprite> land_;
    engine::Ref<FormationGrid> grid_;
    engine::Ref<FormationFoes> foes_;
    engine::Ref<FormationBlows> blows_;
    engine::Ref<FormationAttack> attack_;
    engine::Ref<Node> help_;
    bool hasAsked_ = false; // what a hero does

    engine::Ref<Outlook> outlook_; // of a battle with them
    FormationChange change_;       // of it
    engine::Ref<OrderSeeker> seeker_;
    struct {
        Places places;
        OrderSeeker::Hints reasons;
    } hints_;        // for whoever stands so
    int helped_ = 0; // how far, see there
    ModelFormation::Line faced_;
    std::string note_;        // what he has just ordered
    int formation_ = -1;      // in which they stand
    Places settled_, before_; // how they stand, and how before his last move
    Places unrivalled_;       // an order to which nobody knows a better one

    engine::Ref<Carrier> carrier_; // of heroes
    int from_ = -1;                // the place of the carried one; below 0: he comes from the list
    int landing_ = -1;             // where he would land, see there
    int tapped_ = -1;              // the free place under a finger that carries nobody
    int sentHome_ = -1;            // the hero whom he has just taken out
    ViewNotify notify_;
};
