// What lies in the store house and would do a hero more good than what he wears.
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelHero.h"

bool isBetterFor(const ModelHero& hero, const ModelEquipmentData& piece); // and he may wear it
bool hasBetterGear(const ModelHero& hero);
