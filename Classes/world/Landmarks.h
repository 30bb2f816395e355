// What stands on the maps of the world: towns and banners by their kingdom, and the arrow over what is the
// player's own. And what their windows say of an attack's price.
#pragma once

#include "Classes/ui/Layout.h"

enum CityState { kClosedCity = 1, kOpenCity = 2 };

std::string townPicture(int kingdom, bool isClosed = false); // a village without a kingdom
engine::Sprite* arrow();                                     // nods for ever
engine::Sprite* banner(int kingdom, bool isOwn);             // in its colour; the player's own waves
engine::Colour dyeOf(int kingdom);                           // of its flags; those of nobody's are undyed
engine::Label* priceOfAttack();                              // in orders, beside the button
