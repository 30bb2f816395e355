// What grows with the castle, in words: what the levels of a building bring, and what the lord's own open.
//
//     growth::tell(Granary, level, level + 1); // "room for 2000 more food"
#pragma once

#include <string>

namespace growth {

std::string tell(int building, int before, int now); // nothing where nothing changes
std::string tellPrice(int building, int level);      // what that one makes harder for him, in a sentence
std::string tellUpkeep(int building, int level);     // and what becomes dearer besides

struct Opening {
    int level = 0; // of the lord; 0: nothing more is to come
    std::string what;
};
Opening findOpening(int level); // the first one above it

} // namespace growth
