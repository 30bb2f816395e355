// A hero from his hat to his chest, on a card in the colour of his rank. It takes a tap.
#pragma once

#include "Classes/ui/CCSpriteEx.h"

class ModelHeroRaw;

CCSpriteEx* halfLengthOf(const ModelHeroRaw& hero);
