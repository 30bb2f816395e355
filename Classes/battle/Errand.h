// What a player has chosen in a battle's result. It is done as soon as he is back on the screen from which he
// fought, and nobody else speaks to him there: a beaten commander has his last word first, and a chest is
// opened.
//
//     back();
//     Errand::meetRecruit(hero);
#pragma once

#include "engine/scene/node.h"

class Errand : public engine::Node {
public:
    static void meetRecruit(int hero); // in the tavern
    static void followAdvice();        // its first step

    bool init(int recruit);

private:
    void run(float dt);
    void meet(float dt);
    void follow(float dt);

    int recruit_ = 0; // 0: it is the advice
    float waited_ = 0;
};
