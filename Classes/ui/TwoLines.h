// A text without a box that keeps to its room: smaller when it is wider, and in two lines where it couldn't
// be read in one.
#pragma once

#include "engine/scene/label.h"

engine::Label* fitLines(engine::Label* label, engine::Size room, float largestScale = 1);
