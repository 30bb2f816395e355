// The picture of a campaign's map on which peace has begun: round the armies that are beaten it shows the
// land as it will lie once the map is won.
#pragma once

#include "engine/draw/texture.h"

#include <vector>

// Who is beaten, by his place on the road. 0 x 0 when a picture is missing.
engine::Image paintLand(int map, const std::vector<bool>& beaten);
// The last one is kept: he comes back to it after each battle.
engine::Texture* landAfter(int map, const std::vector<bool>& beaten);
