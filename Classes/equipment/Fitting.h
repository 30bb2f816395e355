// How a piece of gear suits a hero, and what the player reads about it. Lists of pieces are those of the
// store house, by their ids, the best ones first.
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelHero.h"

#include <string>
#include <vector>

namespace fitting {

bool isOldEnough(const ModelHero& hero, const ModelEquipmentData& piece);
bool waitsFor(const ModelHero& hero, const ModelEquipmentData& piece); // it will be of use to him one day
bool isInVain(const ModelHero& hero, const ModelEquipmentData& piece); // like a scholar's sword

constexpr int kNone = -1;
int findBetter(const ModelHero& hero, const std::vector<int>& pieces); // that would do him good, or kNone
std::string tellWhyNone(const ModelHero& hero, const std::vector<int>& pieces);

std::string tellAll(const ModelEquipmentData& piece);
// What becomes of the hero when it changes its place: from him, or to him.
std::string tellChange(const ModelHero& hero, const ModelEquipmentData& piece);

} // namespace fitting
