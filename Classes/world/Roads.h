// The roads that are painted on the map of the three kingdoms.
#pragma once

#include "engine/base/geometry.h"

#include <vector>

// The shortest way by road between two places of the map, bend by bend; straight across where no road leads.
std::vector<engine::Point> findRoad(engine::Point from, engine::Point to);
