#include "Classes/quests/GuideReward.h"

namespace guide {

bool openReward(const ModelGuideItem&) {
    return false;
}

} // namespace guide
