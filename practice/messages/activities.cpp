// Days of login, recharged gold, and gift codes.
#include "practice/messages.h"

namespace practice {

void addActivities(Messages&) {}

} // namespace practice
