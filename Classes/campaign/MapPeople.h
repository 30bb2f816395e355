// Who travels over a map where it is at peace: families, porters and barrows on its road, and cranes high
// above.
#pragma once

#include "engine/scene/node.h"

// As it runs over the map's picture, in the parent's space.
struct MapRoad {
    std::vector<engine::Point> steps;
    std::vector<engine::Rect> words; // beside or on it: nobody is seen to walk below them
};

class MapPeople : public engine::Node {
public:
    static MapPeople* create(const MapRoad& road) { return engine::make<MapPeople>(road); }
    bool init(const MapRoad& road);
    void lengthen(const MapRoad& road); // peace has come further along it

private:
    void addCranes();

    MapRoad road_;
    size_t travellers_ = 0;
};
