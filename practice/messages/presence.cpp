// Chests for time spent online, and the gifts that wait beside them.
#include "practice/messages.h"

namespace practice {

void addPresence(Messages&) {}

} // namespace practice
