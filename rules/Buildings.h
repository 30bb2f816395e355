// The buildings of a castle, by their rows in the tables.
#pragma once

namespace buildings {

enum Building {
    Hall, // its level is the lord's
    Barracks = 2,
    Armoury = 6,
    FolkHouses,
    Academy,
    Granary = 10,
    CountingHouse,
    Treasury = 15,
    Workshop = 19,
    FarmLand,
    SilverMine
};

} // namespace buildings
