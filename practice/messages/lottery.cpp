// The lottery.
#include "practice/messages.h"

namespace practice {

void addLottery(Messages&) {}

} // namespace practice
