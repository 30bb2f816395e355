// Who travels over a map where it is at peace: families, porters and barrows on its road, and cranes high
// above.
#pragma once

#include "engine/scene/node.h"

class MapPeople : public engine::Node {
public:
    // The road as it runs over the map's picture, in the parent's space.
    static MapPeople* create(const std::vector<engine::Point>& road) { return engine::make<MapPeople>(road); }
    bool init(const std::vector<engine::Point>& road);
    void lengthen(const std::vector<engine::Point>& road); // peace has come further along it

private:
    void addCranes();

    std::vector<engine::Point> road_;
    size_t travellers_ = 0;
};
