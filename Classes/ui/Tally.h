// What a series of orders has cost and brought so far, beside the short messages of FlyWordView.h: its words
// change where they stand.
#pragma once

#include "Classes/ui/Text.h"

namespace ui {

void showTally(const Text& words);
void endTally(); // what it says of the next order is no longer true

} // namespace ui
