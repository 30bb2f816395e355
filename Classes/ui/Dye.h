// Soldiers, their arms and their flags are drawn in blue. Here they get the cloth of their army, when they
// are first shown.
//
//     Sprite* const flag = Sprite::createWithFrame(dyed("flagBlue.png", Cloth::Yellow));
#pragma once

#include "engine/draw/texture.h"
#include "rules/battle/Cloth.h"

namespace ui {

// The picture as it is for blue. Others are kept while somebody shows them.
engine::Texture* dyed(engine::Texture* blue, Cloth cloth);
engine::Frame* dyed(std::string_view picture, Cloth cloth); // a file of its own
engine::Frame* ownFlag();                                   // beside the heroes who fight for the player
engine::Colour colourOf(Cloth cloth);                       // of light, and of what is painted beside it

// Panels, rows and grounds are drawn in blue lacquer, too. Each subject has its own, as dark as the blue one
// at least, so that words of any colour are as easy to read on it; the gold around it stays.
enum class Lacquer { Iron, Jade, Plum, Ochre, Red, Crimson, Count }; // Iron: as it is drawn
engine::Texture* lacquered(engine::Texture* blue, Lacquer lacquer);

// What a hero wears has the colour of its quality instead, 0: white.
engine::Texture* dyedForRank(std::string_view picture, int quality);

} // namespace ui
