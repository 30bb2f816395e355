// The smith, a tab of the equipment window: what the chosen hero wears is made stronger, level by level, for
// silver and with luck, for gold with certainty, or made weaker again for most of the silver. Each way tells
// beforehand what it costs.
#pragma once

#include "Classes/equipment/SmithsRound.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/HeroScreen.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Routine.h"

class CountDownNode;
class EquipmentInfo;
class HeroColumn;
class SFActionEvent;
class SFGrideTableView;

class EuipUpdateList : public engine::Layer, public HeroScreen {
public:
    static EuipUpdateList* create() { return engine::make<EuipUpdateList>(); }
    bool init() override;
    void onEnter() override;
    void beginWith(int hero, int piece) override;

private:
    void initLists();
    void initDetails();

    void refreshSoon(); // once a frame, however many messages have come
    void refresh();
    void clickMenuSelectHero();
    void cellDidSelected(int item);
    void updateHeroEquipment();
    void updateEquipInfo();
    void mark();

    void clickUpgradeCallBack();           // for silver
    void clickStrengthenUpgradeCallBack(); // for gold
    void clickDegradeCallBack();
    void askForRound(); // whether all that the army wears is to be strengthened in turn
    void beginRound(SmithsRound round);
    bool strengthenNext();
    void endRound();
    void openSlots(); // for whoever wears nothing yet
    void clickUseGoldButton();
    void strengthen(int item, int chance, bool isCertain);
    void obey(SFActionEvent* event); // the tutorial strengthens something

    void receiveEquipmentUpgradeResponse(SFActionEvent* event);
    void receiveEquipmentDegradeResponse(SFActionEvent* event);
    void praise(const std::string& gain, bool isGolden);

    int item_ = 0;     // the chosen one
    int shown_ = -1;   // the one that it has told about last
    int smithed_ = -1; // the one that was to be strengthened last
    SmithsRound round_;

    engine::Ref<HeroColumn> heroes_;
    engine::Ref<SFGrideTableView> worn_;
    engine::Ref<engine::Node> nothing_, details_;
    engine::Ref<EquipmentInfo> info_;
    engine::Ref<engine::Label> chance_, silver_, silverToo_, gold_, returned_, more_;
    engine::Ref<SFMenuItemImage> wear_, strengthen_, certain_, useGold_, inTurn_;
    engine::Ref<CountDownNode> rest_; // of the smiths
    engine::Ref<Routine> routine_;
    ViewNotify notify_;
};
