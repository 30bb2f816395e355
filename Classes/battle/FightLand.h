// Where two armies meet: the land in the light of its hour, their camps at its edges, and the weather.
//
//     Sprite* const land = landOf(duel);
//     pitchCamps(ground, land->getBoundingBox(), duel.getCloths());
//     if (Node* const weather = weatherOf(duel)) field->addChild(weather);
#pragma once

#include "engine/scene/sprite.h"
#include "rules/battle/FightDuel.h"

engine::Sprite* landOf(const FightDuel& duel);
engine::Colour lightOf(const FightDuel& duel); // on the men
void pitchCamps(engine::Node* ground, engine::Rect land, std::array<Cloth, 2> cloths);
engine::Node* weatherOf(const FightDuel& duel); // over the whole screen; nothing while it is fine
