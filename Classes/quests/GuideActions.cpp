#include "Classes/quests/GuideActions.h"

namespace guide {

void perform(int) {}

} // namespace guide
