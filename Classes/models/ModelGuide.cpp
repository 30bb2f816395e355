#include "Classes/models/ModelGuide.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"

engine::Point ModelGuideItem::getArrow(int kingdom) const {
    switch (kingdom) {
    case 0: return {getArrowX1(), getArrowY1()};
    case 1: return {getArrowX2(), getArrowY2()};
    default: return {getArrowX3(), getArrowY3()};
    }
}

ModelGuide* SFGameWorld::getModelGuide() {
    return getModel<ModelGuide>("guide");
}

bool ModelGuide::init() {
    initWithFile("guide_ios.json");
    return true;
}

const ModelGuide::Steps& ModelGuide::getGuideList() {
    constexpr int kLastLevel = 44;
    if (!open_.empty() || gameWorld()->getModelPlayerInfo()->getLevel() > kLastLevel) return open_;
    for (const ModelGuideItem& step : getGuideData()) {
        const std::string id = convertToString(step.getid_());
        if (!GuideProgressMgr::shared()->getIsFinish(id, GuideProgressMgr::Step))
            open_.insert_or_assign(id, step);
    }
    return open_;
}
