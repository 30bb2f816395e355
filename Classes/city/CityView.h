// The player's home town: a map to be dragged about, with a building for each of his and, as the town grows,
// his farm land and his silver mine. A tap on a building opens its panel.
#pragma once

#include "Classes/city/TownNews.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/DraggedMap.h"
#include "Classes/ui/TownLight.h"

class ModelBuild;
class SFActionEvent;

class CityView : public DraggedMap {
public:
    static CityView* create() { return engine::make<CityView>(); }
    bool init() override;

private:
    engine::Point getFirstView() const;
    void initCar(); // the people
    void showSeason();
    void showLight();

    void castleModelUpdate();
    void updateBuilding(SFActionEvent* event);
    void buildingUpdate(const ModelBuild& building, bool hasRisen = false);
    void markWhatCanRise();
    void hearOfGifts();
    void markGifts();
    void showLook(const ModelBuild& building, bool hasRisen);
    void initResland(int land);
    void showSites();                                        // where a house is still to come
    std::vector<engine::Node*> getParts(int building) const; // the house, then its signs
    void showNews();
    void tapOnCityItem(engine::Point place) override;
    void tellWhatComes(engine::Point place);

    // For the tutorial and other screens.
    void openBuliding(SFActionEvent* event);
    void openCityHall(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event);
    void showGuideFire();
    void removeGuideFire();
    void showLastFires();
    void showUpdateBuildSprite(SFActionEvent* event);

    std::string groundPicture_;
    townlight::Light light_;
    bool areGiftsKnown_ = false;
    engine::Ref<TownNews> news_;
    ViewNotify notify_;
};
