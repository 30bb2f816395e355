// A button that is of no use for now is grey, and a tap on it says why:
//
//     sayWhyNot(draw_, isDrawn ? "OfficialView_TodayAlreadyReceiving" : ""); // no words: it can be pressed
#pragma once

#include "Classes/ui/Text.h"

namespace engine {
class MenuItem;
}

namespace ui {
void sayWhyNot(engine::MenuItem* button, const Text& why);
}
