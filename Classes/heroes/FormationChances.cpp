/*
 * Judges the formations he isn't looking at, one at a time. follow() drops what no longer holds
 * against new foes and sets the first attempt going, next() picks a formation and hands it to the
 * judge, and hear() files the result and calls next() again until none is left to try. trying_ is
 * the formation under way, or -1; own_ belongs to that same attempt.
 */
#include "Classes/heroes/FormationChances.h"

#include "Classes/heroes/FormationPlaces.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"

using namespace engine;

namespace {
const ModelFormation* model() {
    return gameWorld()->getModelFormation();
}
} // namespace

bool FormationChances::init(FormationOrder* order, const Callback& told) {
    order_ = order;
    told_ = told;
    judge_ = ShapeJudge::create();
    if (judge_) ui::add(this, judge_.get());
    return true;
}

// A set, so men who merely change places are still the same army.
std::set<int> FormationChances::getArmy() const {
    const Places places = order_->getPlacesIn(model()->getDefaultId());
    return {places.begin(), places.end()};
}

const Prospect* FormationChances::of(int formation) const {
    const auto known = tried_.find(formation);
    // A result counts only for the very places and numbers of men it was tried with; after a
    // change in either it is as good as unknown.
    const bool isSo = known != tried_.end() && known->second.places == order_->getPlacesIn(formation) &&
                      known->second.men == model()->getMen(known->second.places);
    return isSo ? &known->second.prospect : nullptr;
}

void FormationChances::follow() {
    constexpr float kRest = 1; // seconds
    if (!judge_) return;
    if (std::exchange(foes_, model()->getFoes()) != model()->getFoes()) {
        tried_.clear();
        judge_->forget();
        trying_ = -1;
    }
    // While an attempt runs nothing is scheduled: hear() goes on to the next by itself.
    if (trying_ < 0) scheduleOnce({this, &FormationChances::next}, kRest);
}

void FormationChances::next() {
    trying_ = -1;
    if (!model()->getBattle()) return;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        if (formation == order_->getFormation() || !model()->isOffered(formation)) continue;
        if (of(formation) && tried_[formation].army == getArmy()) continue;
        const bool isHisOwn = order_->isHisOwn(formation);
        own_ = isHisOwn ? order_->getPlacesIn(formation) : Places();
        const std::vector<Places> ways =
            isHisOwn ? std::vector<Places>{own_} : order_->getWaysInto(formation);
        if (!formations::countHeroes(ways[0], formation)) continue;
        trying_ = formation;
        return judge_->judge(model()->getBattle(), ways, !isHisOwn, {this, &FormationChances::hear});
    }
}

// He may look at it meanwhile: then everybody stays where he is.
void FormationChances::hear() {
    const Places& places = own_.empty() ? judge_->getPlaces() : own_;
    // of() compares with the places in the order, so those that were judged have to go there for
    // the result to be found.
    if (!order_->isHisOwn(trying_) && trying_ != order_->getFormation()) order_->propose(trying_, places);
    tried_[trying_] = {places, model()->getMen(places), getArmy(), judge_->getProspect()};
    told_(this);
    next();
}
