#include "Classes/battle/FightPace.h"

#include <algorithm>

void FightPace::feelBlow() {
    constexpr float kBlink = 0.06f, kNearlyStill = 0.08f;
    if (watching_ <= 0) watch(kBlink, kNearlyStill);
}

float FightPace::update(float dt, int actionsLeft) {
    constexpr float kUsual = 8, kLongest = 34, kAction = 1.2f; // seconds; the last one of each action
    constexpr float kLively = 1.08f, kSwift = 1.32f;           // both make up for the blinks
    watched_ += dt;
    watching_ -= dt;
    standing_ -= dt;
    if (watching_ > 0) return pace_;
    if (watched_ < kUsual) return kLively;
    return std::max(kSwift, kAction * float(actionsLeft) / std::max(2.0f, kLongest - watched_));
}
