// What the tap on a step of the tutorial stands for: the overlay lets no finger through, so the game does
// what the button under it would have done.
#pragma once

namespace guide {

void perform(int action); // by its number in the tutorial's table; nothing when there is no such action

} // namespace guide
