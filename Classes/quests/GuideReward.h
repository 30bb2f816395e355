// The gifts of the tutorial: a box that opens with a tap.
#pragma once

#include "Classes/models/ModelGuide.h"

namespace guide {

// The gift of a step that has closed. False when it brings none, or when it has been opened before.
bool openReward(const ModelGuideItem& step);

} // namespace guide
