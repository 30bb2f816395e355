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
    static void meetArmy(int army);    // the next one
    static void goToFront();           // the next map

    using Deed = void (Errand::*)(float dt);
    bool init(Deed deed, int whom);

private:
    void run(float dt);
    bool isCalled(float dt);
    void visitTavern(float dt);
    void showArmy(float dt);
    void turnToFront(float dt);

    Deed deed_ = nullptr;
    int whom_ = 0;
    float waited_ = 0;
};
