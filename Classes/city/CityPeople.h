// Who lives in the three towns, and where: shopkeepers, guards, farmers, fires, and those who walk a beat.
#pragma once

#include "engine/scene/node.h"

// Puts them on the map of the player's town, once: who comes later only with a new map.
void addCityPeople(engine::Node* map);
