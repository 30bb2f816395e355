// Who plays at random: taps buttons, most of them once, and any other place, drags, and presses the back key.
// Whoever gets on with a few taps never gets stuck.
//
//     Monkey monkey(player, 7);
//     for (int i = 0; i < 1000 && monkey.getStuck().empty(); ++i) monkey.act();
#pragma once

#include "tests/players/player.h"

#include <optional>
#include <random>

class Monkey {
public:
    Monkey(Player& player, uint32_t seed) : player_(player), luck_(seed) {}

    void act(); // and waits for what comes of it
    int luck(int count) { return int(luck_() % uint32_t(count)); }
    std::string getStuck() const { return stuck_; } // in this window for minutes

    // Where something glows.
    std::function<std::optional<engine::Point>()> wish = [] { return std::nullopt; };
    int returns = 0; // how often he had left the game

private:
    engine::Point choosePlace();
    void tap(engine::Point place);
    void watch();

    Player& player_;
    std::mt19937 luck_;
    engine::Weak<engine::Node> window_;
    double since_ = 0;
    std::string stuck_;
};
