// What the tap on a step of the tutorial stands for: the overlay lets no finger through, so the game does
// what the button under it would have done.
#pragma once

#include "Classes/models/ModelGuide.h"

#include <functional>

namespace guide {

void perform(int action); // by its number in the tutorial's table; nothing when there is no such action

void putOn(int piece); // by the hero whose gear the player sees, or the first one

// Whether it would lead to something. Who has done by himself what a lesson shows needs none.
bool isPossible(int action);

// Whether it takes a while: the lesson is over when GuideMgr hears that it has been seen.
bool isDemonstration(int action);

// Whether the player has not seen all steps of that kind.
bool isToCome(const std::function<bool(const ModelGuideItem&)>& isMeant);

} // namespace guide
