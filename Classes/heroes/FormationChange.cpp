/*
 * Tells what a new arrangement has changed. settle() takes in each forecast, keeps an earlier one
 * in before_ to compare with, and lets heroes and foes glow whose fate has turned; tell() puts the
 * first difference that matters into words. Both rest on places_: other places mean a new step to
 * compare, the same places a forecast that has moved by itself.
 */
#include "Classes/heroes/FormationChange.h"

#include "Classes/runtime/LangBundleMgr.h"

#include <cmath>
#include <utility>

namespace {

// For whom he is: below 0 for the worse, 0 when it is hardly seen.
int compare(const Fate& before, const Fate& now) {
    constexpr float kSeen = 0.1f;
    // Round 0 ranks above the others, and among those a later round is better: 3 to 5 gives 2, 5
    // to 0 gives 1. With 0 on both sides left decides, where 0.50 to 0.55 is too little and 0.50
    // to 0.70 gives 1.
    if ((before.round > 0) != (now.round > 0)) return now.round ? -1 : 1;
    if (now.round) return now.round - before.round;
    const float more = now.left - before.left;
    return std::abs(more) < kSeen ? 0 : more > 0 ? 1 : -1;
}

int compare(const std::map<int, Fate>& before, int who, const Fate& now) {
    const auto known = before.find(who);
    return known == before.end() ? 0 : compare(known->second, now);
}

} // namespace

void FormationChange::settle(const ModelFormation::Places& places, const Outlook& outlook,
                             FormationGrid& grid, FormationFoes& foes) {
    const Prospect now = outlook.getProspect();
    if (places_ != places)
        before_ = now_;
    else if (now_ != now) // new men: foes who hold out longer also heal more, so only victories count
        before_ = now_ && now_->won != now.won ? now_ : std::nullopt;
    now_ = now;
    if (places_ == places) return;
    places_ = places;
    // Own fates go by hero, so one who has moved is compared with himself; foes go by place.
    const std::map<int, Fate> ownBefore = std::exchange(own_, {}), foesBefore = std::exchange(foes_, {});
    for (int place = 0; place < ModelFormation::PLACES; ++place) {
        if (const int hero = places[size_t(place)]; hero >= 0) {
            own_[hero] = outlook.getFate(Outlook::Own, place);
            if (const int gain = compare(ownBefore, hero, own_[hero])) grid.glow(hero, gain > 0);
        }
        foes_[place] = outlook.getFate(Outlook::Foes, place);
        if (const int gain = compare(foesBefore, place, foes_[place])) foes.glow(place, gain < 0);
    }
}

FormationChange::News FormationChange::tell(const ModelFormation::Places& places,
                                            const Outlook& outlook) const {
    // Places that settle() hasn't seen yet are compared with now_, the last forecast it took in.
    const std::optional<Prospect>& before = places == places_ ? before_ : now_;
    if (!before) return {};
    const Prospect now = outlook.getProspect();
    const auto tell = [&now](int gain, const char* better, const char* worse) {
        // When he does better but still never wins, say 52 felled instead of 40, the text names 12
        // and the number beside it is 0.
        const bool isLost = gain > 0 && now.won == 0; // still: no green for that
        return News{text(gain > 0 ? better : worse, std::abs(gain)), isLost ? 0 : gain};
    };
    if (now.won != before->won)
        return tell(now.won - before->won, "ArmyFormationView_Better", "ArmyFormationView_Worse");
    constexpr int kHardly = 5; // foes of a hundred
    if (std::abs(now.felled - before->felled) >= kHardly)
        return tell(now.felled - before->felled, "ArmyFormationView_Nearer", "ArmyFormationView_Farther");
    if (now.stars != before->stars)
        return tell(now.stars - before->stars, "ArmyFormationView_MoreStars", "ArmyFormationView_FewerStars");
    if (now.spared != before->spared)
        return tell(now.spared - before->spared, "ArmyFormationView_FewerFall", "ArmyFormationView_MoreFall");
    return {text("ArmyFormationView_NotBetter")};
}
