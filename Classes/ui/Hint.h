// Short messages that teach, among those of FlyWordView.h.
#pragma once

#include "Classes/ui/Text.h"
#include "engine/base/geometry.h"

namespace ui {

void showHint(const Text& words, engine::Point beside); // where he is looking
void explainOnce(const char* words); // what something is for, when a player meets it the first time

} // namespace ui
