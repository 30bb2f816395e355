// A hero's first step into the hall when he joins a lord: he stands there at full length, with his name, his
// stars and a word of his own, until a tap.
//
//     HeroEntrance::show(hero);
#pragma once

#include "Classes/ui/DialogueView.h"

class HeroEntrance : public DialogueView {
public:
    static void show(int heroId);
    bool init(int heroId);
    void ccTouchEnded(engine::Touch*) override; // anywhere

private:
    void addHero(int look);
    void addWords(const std::string& name, int stars, const std::string& greeting);

    double cameAt_ = 0;
};
