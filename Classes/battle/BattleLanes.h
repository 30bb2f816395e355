// Where the lines of a team battle lie: from the upper left to the lower right, so far from each other that
// each pair of armies has a lane of trodden earth for itself.
//
//     const BattleLanes lanes(battle.lines);
//     line->setScale(lanes.getSize());
//     line->setPosition(lanes.getPlace(0));
#pragma once

#include "engine/scene/node.h"

class BattleLanes {
public:
    explicit BattleLanes(int lines) : lines_(lines) {}

    float getSize() const; // of the armies
    engine::Point getPlace(int line) const;
    engine::Point getMiddle(int line) const; // where its armies meet
    int getOrder(int line) const;            // the lower ones hide the others
    void tread(engine::Node* ground) const;

private:
    int lines_;
};
