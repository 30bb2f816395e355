// Who lives in the three towns, and where: shopkeepers, guards, farmers, fires, and those who walk a beat.
// They stand on the map of the player's town among its buildings; who comes later only with a new map. In the
// evening they let lanterns fly.
#pragma once

#include "Classes/city/CityAction.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/particles.h"

class CityPeople : public engine::Node {
public:
    static CityPeople* create(engine::Node* map) { return engine::make<CityPeople>(map); }
    bool init(engine::Node* map);

private:
    CityAction* addFigure(engine::Node* map, std::string_view prefix, engine::Point at, int z);
    void comeOrGo();  // as the player has set it
    void showLight(); // of the hour
    void letLanternsFly();

    engine::Node* map_ = nullptr;                                // whose child this is
    std::vector<engine::Weak<CityAction>> figures_, inDaylight_; // fires and lanterns have their own light
    engine::Weak<engine::Particles> lanterns_;                   // over the roofs
    ViewNotify notify_;
};
