// The moment of victory: the land grows dark round the victors, light falls on them, and between the armies
// stands a great standard of their colour with their leader's sign.
//
//     showTriumph(traces, middleOfTheVictors, Cloth::Green, familySign("Liu Bei"), isLeft);
#pragma once

#include "engine/scene/node.h"
#include "rules/battle/Cloth.h"

#include <string>

// The standard of the beaten falls with the last of them.
void fellStandard(engine::Node* traces, engine::Point at, Cloth cloth, const std::string& sign, bool isLeft);

// On the node on which lies what the battle leaves behind: it goes with that.
void showTriumph(engine::Node* traces, engine::Point victors, Cloth cloth, const std::string& sign,
                 bool isLeft);
