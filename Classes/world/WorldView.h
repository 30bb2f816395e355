// The map of the three kingdoms: their cities, the cities that legions besiege, and the ways into the wars.
// One finger drags it, two zoom it, and a tap on a city opens its form.
#pragma once

#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"
#include "engine/scene/label.h"

class SFActionEvent;
class SFMenuItemImage;

class WorldMapLayer : public engine::Layer {
public:
    static WorldMapLayer* create() { return engine::make<WorldMapLayer>(); }
    bool init() override;
    void onEnter() override;

    void ccTouchesBegan(const Touches& touches) override;
    void ccTouchesMoved(const Touches& touches) override;
    void ccTouchesEnded(const Touches& touches) override;
    void ccTouchesCancelled(const Touches&) override { isTap_ = false; }

private:
    engine::Point boundLayerPos(engine::Point position) const;
    void setWorldViewPosition(); // the player's city in the middle
    void scaleLayer(engine::Point around);
    void tapOnCityItem(engine::Point place);

    void reflashCities();
    engine::Node* addCity(int tag, const auto& row, const std::string& image);
    void createOrModifyWorldCitySpriteWithData(const ModelCity& city);
    void creatOrModeifySeigeCitySpriteWithData(const ModelSeigeCityRaw& city);

    void openForm(CCWinForm* form);
    void showCityForm(int city);
    void showInvestForm(); // in place of the city's form
    void showSeigeCityForm(int city);

    void showKindomFightEnter();
    void showKindomFightPanel();
    void updateKing();
    void showMineFightEnter();
    void enterMineFight();
    void openFormation();
    void receiveMineFight(SFActionEvent* event);

    void receiveMigrate(SFActionEvent* event);
    void receiveSelectKindom(SFActionEvent* event);
    void receiveInvest(SFActionEvent* event);
    void showOrHideChat(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event);

    engine::Size map_;
    int city_ = 0;                         // the one tapped last
    float pinchStart_ = 0, pinch_ = 0;     // how far two fingers are apart
    bool isTap_ = false, isAlone_ = false; // one finger, which has not gone far; no second one has come
    engine::Weak<CCWinForm> form_;
    engine::Ref<engine::Label> king_;
    engine::Ref<SFMenuItemImage> mines_;
    ViewNotify notify_;
};

class WorldView : public CCWinForm {
public:
    static WorldView* create() { return engine::make<WorldView>(); }
    bool init() override;
    void closeCCWinForm() override; // back to the castle
};
