/*
 * Loads the tutorial's steps from a table and indexes them by the events that start them. An event
 * is looked up with getStartedBy(), and the step chosen there is unrolled with getSteps() into the
 * chain that follows it. Both hand out pointers to the rows of GuideData, so these must stay in
 * place after fetch().
 */
#include "Classes/models/ModelGuide.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/SFGameWorld.h"

#include <set>

engine::Point ModelGuideItem::getArrow(int kingdom) const {
    switch (kingdom) {
    case 0: return {getArrowX1(), getArrowY1()};
    case 1: return {getArrowX2(), getArrowY2()};
    default: return {getArrowX3(), getArrowY3()};
    }
}

ModelGuide* SFGameWorld::getModelGuide() {
    return getModel<ModelGuide, "guide">();
}

void ModelGuide::fetch() {
    initWithFile("guide_ios.json");
    setModifty();
    // The order is that of text, not of numbers: 10 comes before 9, and 1001 before 101.
    const auto isBefore = [](const ModelGuideItem* a, const ModelGuideItem* b) { // by their ids' digits
        return convertToString(a->getid_()) < convertToString(b->getid_());
    };
    for (const ModelGuideItem& step : getGuideData()) {
        // The set keeps a step whose two events are the same from being listed twice under that
        // event.
        for (const int event : std::set{step.getTriggerEventId(), step.getAgainEventId()}) {
            if (!event) continue;
            Steps& started = started_[event];
            started.insert(std::ranges::upper_bound(started, &step, isBefore), &step);
        }
    }
}

const ModelGuide::Steps& ModelGuide::getStartedBy(int event) const {
    static const Steps kNone;
    const auto found = started_.find(event);
    return found == started_.end() ? kNone : found->second;
}

ModelGuide::Steps ModelGuide::getSteps(const ModelGuideItem& first) const {
    Steps steps;
    // If step 5 leads to 6 and 6 back to 5, the result is 5, 6. An id that the table lacks ends
    // the chain, too.
    for (const ModelGuideItem* step = &first; step && !std::ranges::count(steps, step); // not in circles
         step = getGuideData().find(step->getFollowGuidId()))
        steps.push_back(step);
    return steps;
}
