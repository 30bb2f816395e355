/*
 * Shows a drag three times, then carries out what it stands for. showAnimWithId keeps the id and
 * starts play, which lets a picture glide for one second and calls animationEnd. That counts the
 * runs in runs_ and either plays again or tells GuideMgr that the demonstration is over, acts on
 * id_ and removes the view.
 */
#include "Classes/quests/GuideAnimationView.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr int kRuns = 3;

// Beside those who stand there already, and behind them: he leads bowmen.
void placeSecondHero() {
    constexpr int kHero = GuideAnimationView::kSecondHero, kPlace = 3;
    const ModelFormation* const army = gameWorld()->getModelFormation();
    ModelFormation::Places places = army->getDefaultFormation();
    // Without this hero there is nothing to place, and no event is raised either.
    if (!gameWorld()->getModelGeneral()->isActiveHeroExist(kHero)) return;
    if (std::ranges::count(places, kHero)) return hooks::GuideMgr::triggerGuideEvent(lesson::Placed);
    // Pads a short list with -1 for empty, so every place tried below can be written.
    places.resize(ModelFormation::PLACES, -1);
    const int formation = std::clamp(army->getDefaultId(), 0, ModelFormation::COUNT - 1);
    // The places from 3 on are tried before 0 to 2.
    for (const int place : {kPlace, 4, 5, 6, 7, 8, 0, 1, 2}) {
        if (!army->isFree(place)) continue;
        const auto behind =
            std::find_if(places.begin() + kPlace, places.end(), [](int hero) { return hero >= 0; });
        // If only place 0 is free and a hero stands at 5, that hero moves to 0 and the new one
        // takes 5.
        if (place < kPlace && behind != places.end()) {
            places[size_t(place)] = std::exchange(*behind, kHero);
        } else {
            places[size_t(place)] = kHero;
        }
        return SFGameSimulator::shared()->sendActionRequest(messages.lineUp, formation, json::make(places));
    }
}

} // namespace

bool GuideAnimationView::init() {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Results);
    return true;
}

void GuideAnimationView::showAnimWithId(int id) {
    id_ = id;
    play();
}

void GuideAnimationView::play() {
    const bool isArmour = id_ == Armour;
    const Point from = isArmour ? adapterPoint(421, 156, Centre) : adapterPoint(100, 251, Centre),
                to = isArmour ? adapterPoint(301, 104, Centre) : adapterPoint(240, 178, Centre);
    Node* const dragged = add(this, Node::create(), {.at = from});
    add(dragged, picture(isArmour ? "equip_1001.png" : "general_0.webp"));
    add(dragged, picture("1select_role.png"));
    dragged->runAction(
        act::sequence(act::moveTo(1, to), act::call({this, &GuideAnimationView::animationEnd})));
}

bool GuideAnimationView::keyBackClicked() {
    // The increment in animationEnd makes this 4, which isn't below 3, so no further run starts.
    runs_ = kRuns;
    animationEnd();
    return true;
}

void GuideAnimationView::animationEnd() {
    removeAllChildren();
    if (++runs_ < kRuns) return play();
    // Comes before the action, so the step already counts as finished when its result arrives.
    GuideMgr::shared()->endDemonstration();
    if (id_ == Armour)
        guide::putOn(kArmour);
    else
        placeSecondHero();
    removeFromParent();
}
