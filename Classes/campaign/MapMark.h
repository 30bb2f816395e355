// An army's mark on a map of the campaign, with its name below it. Where it waits, one of its men stands
// guard before its tents; where it is beaten, the mark has faded and shows the stars that he won there.
#pragma once

#include "engine/scene/sprite.h"

enum class MapMark { Beaten, Next, Beyond }; // the last one in shadow

engine::Sprite* createMapMark(int map, size_t place, MapMark state, int stars = 0); // the place on its road
