// What stands on the maps of the world: towns and banners by their kingdom, and the arrow over what is the
// player's own. And what their windows say of a lord's name and of an attack's price.
#pragma once

#include "Classes/ui/Layout.h"

class LocalPlayerInfo;

enum CityState { kClosedCity = 1, kOpenCity = 2 };

// Capitals and great cities are larger than others; a village has no kingdom.
std::string townPicture(int city, int kingdom, bool isClosed = false);
std::string castlePicture(const LocalPlayerInfo& lord); // it grows with him
std::string castlePicture(int kingdom, int level, bool isAbroad = false);
engine::Sprite* arrow();                                        // nods for ever
engine::Sprite* banner(int kingdom, bool isOwn);                // in its colour; the player's own waves
engine::Sprite* homeBanner();                                   // large, with his sign; stands on its pole
engine::Sprite* cityFlag(int kingdom, const std::string& sign); // of whoever holds a city
std::string signOf(int kingdom);                                // on its flags; nobody's have none
engine::Colour dyeOf(int kingdom);                              // of its flags; those of nobody's are undyed

struct Renown {
    const char* word; // nothing where the server says something else
    engine::Colour colour;
};
Renown renownOf(int enmity); // the worse somebody's name, the louder its colour

engine::Label* priceOfAttack(); // in orders, beside the button

engine::Node*
legend(const std::vector<engine::Node*>& lines); // on a ground; stands with its upper left corner
engine::Label* legendLine(const char* words, const char* colour = "color_white");
std::vector<engine::Node*> chancesLegend(); // what the colours of levels mean
