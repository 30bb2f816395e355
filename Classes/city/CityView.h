// The player's home town: a map to be dragged about, with a building for each of his and, as the town grows,
// his farm land and his silver mine. A tap on a building opens its panel.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"

class ModelBuild;
class SFActionEvent;
class SFMenuItemImage;

class CityView : public engine::Layer {
public:
    static CityView* create() { return engine::make<CityView>(); }
    bool init() override;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch*) override { touching_ = false; }

private:
    void moveTo(engine::Point position); // as far as the map covers the screen
    void initCar();                      // the people

    void castleModelUpdate();
    void updateBuilding(SFActionEvent* event);
    void buildingUpdate(const ModelBuild& building);
    void initResland(int land);
    void resButtonCall(SFMenuItemImage* land);
    void tapOnCityItem(engine::Point place);

    // For the tutorial and other screens.
    void openBuliding(SFActionEvent* event);
    void openCityHall(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event);
    void showGuideFire();
    void removeGuideFire();
    void showUpdateBuildSprite(SFActionEvent* event);

    engine::Size map_; // on the screen
    bool touching_ = false, moved_ = false;
    ViewNotify notify_;
};
