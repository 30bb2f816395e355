// Which of the player's formations he can use, and which of their places.
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelScience.h"

#include <optional>

class ModelHero;

namespace formations {

using Places = ModelFormation::Places;

const ModelScienceRaw& scienceOf(int formation);
int levelOf(int formation);
bool isOpen(int formation, int place);
int countPlaces(int formation); // that are open
int findRoomiest();             // where most are; the one in use, if that has as many

// The next level of its science that opens places, and how many there are from then on.
struct Opening {
    int level = 0, places = 0;
};
std::optional<Opening> findNextOpening(int formation); // nothing once all are open
int64_t getMeritFor(int formation, int level);         // that its science takes until then
// The main hall will soon teach it by itself, or much of it: whoever waits keeps his merit.
bool comesWithHall(int formation, int level);

int findNextFormation(); // that a higher main hall brings by itself, with its places; -1 for none

int countHeroes(const Places& places, int formation);  // in its open places, and still his
const ModelHero* findBestAtHome(const Places& places); // nullptr when all stand there
// The same heroes there, the strongest if it hasn't places for all: each in his own one if he can, or close
// to it, and those in front still in front.
Places takeOver(const Places& places, int formation);

} // namespace formations
