#include "Classes/battle/FightPace.h"

#include <algorithm>

float FightPace::update(float dt, int actionsLeft) {
    constexpr float kUsual = 8, kLongest = 34, kAction = 1.2f; // seconds; the last one of each action
    constexpr float kSwift = 1.25f;
    watched_ += dt;
    watching_ -= dt;
    standing_ -= dt;
    if (watching_ > 0) return pace_;
    if (watched_ < kUsual) return 1;
    return std::max(kSwift, kAction * float(actionsLeft) / std::max(2.0f, kLongest - watched_));
}
