// How the game calls the nine places of a formation, wherever somebody is told to stand there.
#pragma once

#include "Classes/advice/NextBattle.h"
#include "Classes/models/ModelFormation.h"
#include "rules/battle/FightDuel.h"

#include <string>
#include <vector>

std::string placeInWords(int place); // "in front", "on the upper wing"

using Places = ModelFormation::Places;
Places placesOf(const FightArmy& army);
ModelFormation::Line lineOf(const FightArmy& army);

// Who stands elsewhere now, those in front first, and where they should stand: "Liao Hua in front".
std::vector<std::string> movesInWords(const Places& places);
std::string movesInALine(const Places& places);
std::string orderInWords(const Places& places, int formation); // a sentence; also where it isn't in use

// Steps of which several move heroes, and where they stand after them: who changes places with whom, and then
// with whom, is hard to follow, so they become one.
std::vector<Advice> withPlacesAtOnce(std::vector<Advice> steps, const Places& places);
