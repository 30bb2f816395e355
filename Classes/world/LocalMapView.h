// The castles round a world city, sixteen to a page. A tap on one opens what its lord lets others see.
#pragma once

#include "Classes/models/ModelLocal.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/CCWinForm.h"
#include "engine/scene/label.h"
#include "rules/Messages.h"

class SFActionEvent;
class SFMenuItemImage;

// One castle with its lord's banner. His name lies over all castles.
class LocalCityCell : public engine::Node {
public:
    static LocalCityCell* cityCellWithInfo(const LocalPlayerInfo& lord) {
        return engine::make<LocalCityCell>(lord);
    }
    bool init(const LocalPlayerInfo& lord);
    // His name below his walls, and his level, whose colour says who would win.
    static engine::Node* createPlate(const LocalPlayerInfo& lord);

    int getPlayerId() const { return lord_; }
    void updateFlag(const std::string& flag) { flag_->setString(flag); }

private:
    int lord_ = -1;
    engine::Ref<engine::Label> flag_;
};

class LocalMapView : public CCWinForm {
public:
    // Asks for the page, and shows the map over the present screen. An arrow points at the lord who is
    // sought.
    static void open(int city, int page, int sought = 0);
    static LocalMapView* localMapWithCityId(int city, int page, int sought) {
        return engine::make<LocalMapView>(city, page, sought);
    }
    bool init(int city, int page, int sought);

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;

private:
    void initGround();
    void initPages();
    void showLegend();    // what the colours of levels and names mean on this page
    void pull(float way); // the ground, to the right
    void reqeustPage(int page);
    void stay() { page_ = shownPage_; } // the page that was asked for hasn't come
    void prePage() { reqeustPage(page_ - 1); }
    void nextPage() { reqeustPage(page_ + 1); }
    void handleLocalPageUpdate();
    void updateSelfCellItem();

    void openCity(const LocalPlayerInfo& lord);
    void closeCity();
    void attackAgain(bool isAtOnce);        // the lord who has just beaten him
    void showFlyWord(SFActionEvent* event); // a new banner or message

    void askForChances(); // how often he would win against each
    void responseAttack(SFActionEvent* event);
    void requestAttack(bool isCareful); // asks him first about gaps in his ranks

    void getWeiShiResp(SFActionEvent* event); // the three kingdoms' guards
    void onHide();

    int city_ = 0, page_ = 0, shownPage_ = 0, selected_ = -1, sought_ = 0;
    engine::Ref<engine::Node> ground_, estates_, names_, legend_; // what lies round castles is below them all
    engine::Ref<engine::Label> number_;
    std::vector<engine::Ref<LocalCityCell>> castles_;
    engine::Weak<CCWinForm> form_;
    engine::Ref<engine::Node> guards_;
    engine::Ref<engine::Label> counts_[3];
    engine::Ref<SFMenuItemImage> handle_;
    bool areGuardsShown_ = true;
    Answer castlesOfPage_{messages.castlesOfCity};
    ViewNotify notify_;
};
