// The market: its goods and gear, and the use of what a player has bought.
#include "practice/messages.h"

namespace practice {

void addShop(Messages&) {}

} // namespace practice
