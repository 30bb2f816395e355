// Heroes: whom the player recruits, where they stand, and what makes them stronger.
#include "practice/messages.h"

namespace practice {

void addHeroes(Messages&) {}

} // namespace practice
