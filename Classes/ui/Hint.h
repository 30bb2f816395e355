// Short messages that teach, among those of FlyWordView.h.
#pragma once

#include "Classes/ui/Text.h"

namespace ui {

void showHint(const Text& words); // about what he is doing: it matters more than what the last tap said
void endHint(const Text& words);  // it has come to nothing

} // namespace ui
