// A button that is of no use for now is grey, and a tap on it says why:
//
//     sayWhyNot(draw_, isDrawn ? "OfficialView_TodayAlreadyReceiving" : ""); // no words: it can be pressed
//
// Where a tap still does something, be it that it leads to what is missing, the button only looks grey:
// setLook() in ui/Layout.h. One that has no grey picture pales.
#pragma once

#include "Classes/ui/Text.h"

namespace engine {
class MenuItem;
}
class SFMenuItemImage;

namespace ui {
void sayWhyNot(engine::MenuItem* button, const Text& why);
void setPale(SFMenuItemImage* button, bool isPale);
} // namespace ui
