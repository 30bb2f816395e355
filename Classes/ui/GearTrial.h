// For whom is a piece of gear, and what does it change? Fights the next battle on the campaign's road some
// hundred times with it on each hero who could wear it there, a little in each frame, as a child of whoever
// has asked. It is made in the battle's folder.
//
//     trial_ = GearTrial::create();
//     if (trial_) trial_->onTold({this, &ArmyEquipmentView::showTrial});
//     trial_->tryOn(item); // again whenever somebody has changed his clothes
#pragma once

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/Screens.h"
#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "rules/battle/FightTrials.h"

#include <cstdlib>
#include <map>
#include <string>

class GearTrial : public engine::Node {
public:
    static GearTrial* create() { return dynamic_cast<GearTrial*>(screens::create("FightGear")); }
    virtual void tryOn(int item) = 0;     // of his; any other number forgets it
    virtual void tryLesson(int hero) = 0; // the same for what it would make of his attributes

    void onTold(const engine::Callback& told) { told_ = told; }
    // Battles won of a hundred: as they are dressed now, and with it on one of them. Below 0 as long as that
    // isn't known, and for whom it can't be tried.
    int getChance() const { return getChance(kNobody); }
    int getChance(int hero) const {
        const auto found = chances_.find(hero);
        return found == chances_.end() ? -1 : found->second;
    }
    // How much better a hundred battles would go with it on him, as far as that is no luck.
    int getGain(int hero) const {
        constexpr int kLuck = 1;
        const int gain = getChance(hero) - getChance();
        return std::abs(gain) > kLuck ? gain : 0;
    }
    // As everywhere, "7 of 10"; and a gain that makes no difference there is told in words. So is each of
    // them as long as nobody foretells that battle: then there is nothing to say about it as they are.
    std::string tellNow() const {
        return isVeiled_ ? "" : text("GearTrial_Now", text("FightOutlook_OfTen", inTen(getChance() / 100.0)));
    }
    bool hasNews(int hero) const { return !isVeiled_ || getGain(hero); }
    std::string tellThen(int hero) const {
        constexpr int kMuch = 10;
        const int gain = getGain(hero), won = inTen(getChance(hero) / 100.0);
        if (!gain) return text("GearTrial_Alike");
        if (isVeiled_ && std::abs(gain) >= kMuch)
            return text(gain > 0 ? "GearTrial_MuchBetter" : "GearTrial_MuchWorse");
        if (isVeiled_ || won == inTen(getChance() / 100.0))
            return text(gain > 0 ? "GearTrial_Better" : "GearTrial_Worse");
        return text("FightOutlook_OfTen", won);
    }

protected:
    static constexpr int kNobody = 0;
    engine::Callback told_;
    std::map<int, int> chances_;
    bool isVeiled_ = false;
};
