#include "Classes/battle/FightPace.h"

#include "engine/input/timing.h"

#include <algorithm>

void FightPace::feelBlow(bool isLast) {
    constexpr float kBlink = 0.06f, kNearlyStill = 0.08f;
    constexpr float kTooQuick = 2; // for so many of them
    if (watching_ <= 0 && latest_ < kTooQuick) watch(isLast ? 2 * kBlink : kBlink, kNearlyStill);
}

bool FightPace::isHastened() const {
    return pressed_ > engine::timing::kHasten && !isStanding();
}

float FightPace::update(float dt, int actionsLeft, bool isClear) {
    constexpr float kUsual = 6, kLongest = 21, kAction = 1.1f; // seconds; the last one of each action
    constexpr float kLively = 1.08f, kSwift = 1.32f;           // both make up for the blinks
    constexpr float kGain = 0.12f, kClear = 1.8f;              // a second
    constexpr float kQuick = 3, kQuickest = 6;                 // the latter for the longest ones alone
    constexpr float kHastened = 8;
    watched_ += dt;
    watching_ -= dt;
    standing_ -= dt;
    if (pressed_ >= 0) pressed_ += dt;
    if (isHastened()) return latest_ = kHastened;
    if (watching_ > 0) return pace_;
    if (watched_ < kUsual) return latest_ = kLively;
    const float gathered = std::max(kSwift + kGain * (watched_ - kUsual), isClear ? kClear : 0);
    const float needed = kAction * float(actionsLeft) / std::max(2.0f, kLongest - watched_);
    return latest_ = std::max(std::min(gathered, kQuick), std::min(needed, kQuickest));
}
