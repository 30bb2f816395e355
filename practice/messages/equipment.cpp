// Equipment: who wears it, what strengthens it, the store house and the merchants.
#include "practice/messages.h"

namespace practice {

void addEquipment(Messages&) {}

} // namespace practice
