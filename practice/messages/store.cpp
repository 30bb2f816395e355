// Gold and the monthly card, for money.
#include "practice/messages.h"

namespace practice {

void addStore(Messages&) {}

} // namespace practice
