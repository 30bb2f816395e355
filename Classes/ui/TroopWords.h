// A troop in words, the same for both sides of a battle: who leads whom, what they do, against whom they are
// strong or weak, and whom they strike from where they stand.
//
//     troops::tell(hero, 360)                 // "Zhou Cang leads 360 Shield Guards. A wall of shields..."
//     troops::tellOfBlow(hero, 4, theirHeroes) // "Strikes their Archers first."
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace troops {

std::string tell(int hero, int64_t men);
std::string tellOfDeeds(int hero); // of his men alone
// From a place against the heroes opposite, by place; below 0 for nobody. Of foes the player sees what they
// are, of his own who they are. "" for who strikes nobody.
std::string tellOfBlow(int hero, int place, const std::vector<int>& opposite, bool areFoes = true);

} // namespace troops
