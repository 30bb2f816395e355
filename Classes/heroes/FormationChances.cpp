#include "Classes/heroes/FormationChances.h"

#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"

using namespace engine;

bool FormationChances::init(FormationOrder* order, const Callback& told) {
    order_ = order;
    told_ = told;
    outlook_ = Outlook::create(Outlook::Line);
    if (outlook_) ui::add(this, outlook_.get());
    setVisible(false);
    return true;
}

void FormationChances::follow(const std::vector<int>& formations) {
    constexpr float kRest = 1; // seconds
    const ModelFormation::Battle& battle = gameWorld()->getModelFormation()->getBattle();
    std::map<int, FormationOrder::Places> orders;
    for (const int formation : formations) orders[formation] = order_->getPlacesIn(formation);
    if (battle == battle_ && orders == orders_) return;
    if (battle != battle_) chances_.clear();
    for (const auto& [formation, places] : orders) {
        if (orders_[formation] != places) chances_.erase(formation);
    }
    battle_ = battle;
    orders_ = std::move(orders);
    tried_ = -1;
    unschedule({this, &FormationChances::work});
    if (battle_ && outlook_) scheduleOnce({this, &FormationChances::begin}, kRest);
}

FormationChances::Chance FormationChances::of(int formation) const {
    const auto known = chances_.find(formation);
    return known == chances_.end() ? Chance() : known->second;
}

void FormationChances::begin() {
    schedule({this, &FormationChances::work}, 0);
}

void FormationChances::work() {
    if (tried_ >= 0) {
        if (!outlook_->isExact()) return;
        chances_[tried_] =
            outlook_->isKnown() ? Chance{outlook_->getChance(), outlook_->getProspect().stars} : Chance();
        tried_ = -1;
        return told_();
    }
    const auto next =
        std::ranges::find_if(orders_, [this](const auto& order) { return !chances_.contains(order.first); });
    if (next == orders_.end()) return unschedule({this, &FormationChances::work});
    tried_ = next->first;
    outlook_->show(battle_, next->second);
}
