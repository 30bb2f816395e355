// The VIP levels' bags.
#include "practice/messages.h"

namespace practice {

void addVip(Messages&) {}

} // namespace practice
