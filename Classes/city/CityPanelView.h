// A building's panel over the castle: what it is, what its next level takes, and what can be done in it.
//
//     ActiveOption::openOver(CityPanelView::CityFormWithWorldCityId(2)); // the barracks
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/Routine.h"

class DialogueView;
class SFActionEvent;
class SFScale9Sprite;

class CityPanelView : public DialogueBaseView {
public:
    static constexpr int kLevyTag = 1; // the button in the main hall's container

    static CityPanelView* CityFormWithWorldCityId(int buildingId) {
        return engine::make<CityPanelView>(buildingId);
    }
    bool init(int buildingId);
    void closeCCWinForm() override;
    static int conscriptionRemainTime(); // soldiers that come with one free call to arms

private:
    void showServices();
    void initFormWithBarrack();
    void updateBuildLab();
    void showNext(int level);
    void celebrate(int before, int level);
    void offerRise();
    void showCost();
    std::string findObstacle(int level) const;
    bool isDear() const;
    void updateConscription();

    void openService(void (*open)());
    void upgrade();
    void upgradeFar();
    void makeRoomForLesson();
    void sendUpgrade();
    void sendClearBuildCd(int queue);
    void callFree();
    void cmd_handder(SFActionEvent* event); // from the tutorial

    void upgradeBuild(SFActionEvent* event);
    void refuse(const std::string& why);
    void buildUpgradeAnimation();
    void offerToClearQueue();
    void receive_freeConscription_resp(SFActionEvent* event);

    int buildingId_ = 0;
    int shownLevel_ = 0;  // of the building
    int newsFrom_ = 0;    // the level from which its banner counts,
    double toldAt_ = -60; // and when that last told something: long ago
    engine::Ref<Node> building_;
    std::string picture_; // of the building, without its look
    engine::Ref<engine::Sprite> house_;
    float size_ = 1; // of its picture, in parts of the town's
    engine::Ref<engine::Label> level_, condition_;
    engine::Ref<engine::Label> gain_, price_; // what the next level brings, and makes harder
    engine::Ref<engine::Label> upkeep_;       // beside the hall's services, which leave room for it
    engine::Ref<engine::Label> calls_, next_; // of the barracks, as what follows
    engine::Ref<CountDownNode> clock_;
    engine::Ref<SFScale9Sprite> board_; // behind the condition
    engine::Ref<SFMenuItemImage> upgrade_, far_, call_;
    int aim_ = 0; // the level that one tap on "far" leads to
    engine::Ref<Routine> routine_;
    ViewNotify notify_;
};
