// The map of the three kingdoms: their cities, the cities that legions besiege, and the ways into the wars.
// One finger drags it, two zoom it, and a tap on a city opens its form.
#pragma once

#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/DraggedMap.h"
#include "Classes/ui/EventEntry.h"
#include "engine/scene/label.h"

class CastleRide;
class SFActionEvent;

class WorldMapLayer : public DraggedMap {
public:
    static WorldMapLayer* create() { return engine::make<WorldMapLayer>(); }
    bool init() override;
    void onEnter() override;
    using Node::setScale;
    void setScale(float x, float y) override; // names stay readable from afar

private:
    void tapOnCityItem(engine::Point place) override;

    void reflashCities();
    void followCastle(); // when it has moved, he sees it go there
    void arrive();
    void welcome();
    float nameScale() const;
    void placeBanner();
    engine::Node* addCity(int tag, const auto& row, const std::string& image);
    void createOrModifyWorldCitySpriteWithData(const ModelCity& city);
    void creatOrModeifySeigeCitySpriteWithData(const ModelSeigeCityRaw& city);

    void openForm(CCWinForm* form);
    void showCityForm(int city);
    void showInvestForm(); // in place of the city's form
    void investAtHome();
    void showCapital();
    void showSeigeCityForm(int city);

    void showKindomFightEnter();
    void showKindomFightPanel();
    void updateKing();
    void showMineFightEnter();

    void receiveMigrate(SFActionEvent* event);
    void receiveSelectKindom(SFActionEvent* event);
    void receiveInvest(SFActionEvent* event);
    void showOrHideChat(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event);

    int city_ = 0;           // the one tapped last
    int home_ = 0;           // over which his banner flies; 0 while his castle is on its way
    int sought_ = 0;         // where he shall find his way to; 0: nowhere
    bool isTaught_ = false;  // what comes after a move, as soon as he is there
    bool isNewHere_ = false; // in the great world: he leaves his village
    engine::Weak<CastleRide> ride_;
    engine::Weak<CCWinForm> form_;
    engine::Ref<engine::Node> names_; // of the cities, by their tags
    engine::Ref<engine::Node> banner_;
    engine::Ref<engine::Label> king_;
    engine::Ref<engine::Node> palace_, mines_; // the ways into the wars
    MineFightEntry mineFight_;
    ViewNotify notify_;
};

class WorldView : public CCWinForm {
public:
    static WorldView* create() { return engine::make<WorldView>(); }
    bool init() override;
    void closeCCWinForm() override { ActiveOption::openCastleView(); }

private:
    void showLegend();
    void showSiege();
    void askAboutSiege();                                    // again: it ends
    engine::Node* addBand(engine::Node* words, float below); // the screen's upper edge
    void findFoe();                                          // whom he can beat

    engine::Ref<engine::Node> legend_, siege_;
    int besieged_ = -1; // the city of which siege_ tells
    ViewNotify notify_;
};
