// How the game asks for the market's goods, and for those that a player has: by the type in their table. But
// 11 stands for all of them, and 14 for those that help in battles, whose type is 11.
#pragma once

namespace market {

inline constexpr int kAll = 11;

constexpr int getShelf(int type) {
    constexpr int kForBattles = 11, kBattleShelf = 14;
    return type == kForBattles ? kBattleShelf : type;
}

} // namespace market
