// On which land two lords fight: the number of its picture, "bg_%d.webp".
#pragma once

#include <algorithm>
#include <array>
#include <iterator>
#include <string_view>

namespace lands {

inline constexpr int kHarvest = 8, kSilver = 23, kArena = 10,
                     kWalls = 12; // for a farm, a mine, a rank, a city

inline int roundCity(std::string_view land, int lord) { // by what its table says; each lord has his own place
    constexpr struct {
        std::string_view name;
        std::array<int, 3> lands;
    } kRound[] = {{"mountains", {5, 6, 14}}, {"shore", {4, 15, 20}}, {"south", {7, 21, 22}},
                  {"steppe", {1, 10, 13}},   {"snow", {2, 17, 19}},  {"", {0, 8, 9}}};
    const auto round = std::ranges::find_if(kRound, [=](const auto& row) { return row.name == land; });
    return round == std::end(kRound) ? 0 : round->lands[size_t(std::max(0, lord)) % round->lands.size()];
}

} // namespace lands
