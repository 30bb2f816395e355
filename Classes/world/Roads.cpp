/*
 * Finds the shortest way along the painted roads. readLegs bends each leg with pointOn and keeps
 * it in both directions. findRoad spreads over these legs from the start, noting how far each
 * place is and by which leg it was reached, then follows the notes back from the goal.
 */
#include "Classes/world/Roads.h"

#include "Classes/runtime/FileHelper.h"
#include "engine/base/json.h"

#include <algorithm>
#include <map>
#include <utility>

using namespace engine;

namespace {

using Way = std::vector<Point>;

// A smooth line through all places of a road, as it is painted.
Point pointOn(const Way& road, size_t leg, float t) {
    // Beyond either end the last place stands in for the missing neighbour: on leg 0 both a and b
    // are road[0]. The curve is at b for t = 0 and at c for t = 1.
    const auto at = [&](int i) { return road[size_t(std::clamp(int(leg) + i, 0, int(road.size()) - 1))]; };
    const Point a = at(-1), b = at(0), c = at(1), d = at(2);
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
            (b * 3 - a - c * 3 + d) * (t * t * t)) *
           0.5f;
}

std::vector<Way> readLegs() { // from place to place, there and back
    constexpr int kBends = 12;
    std::vector<Way> legs;
    for (const Json::Value& row : FileHelper::loadJson("worldRoads.json")) {
        Way road;
        for (Json::ArrayIndex i = 0; i + 1 < row.size(); i += 2) // tables count in half pixels
            road.push_back({2.0f * float(json::integer(row[i])), 2.0f * float(json::integer(row[i + 1]))});
        for (size_t leg = 0; leg + 1 < road.size(); ++leg) {
            Way& there = legs.emplace_back();
            for (int i = 0; i <= kBends; ++i) there.push_back(pointOn(road, leg, float(i) / kBends));
            // findRoad looks places up by their exact floats, so rounding in pointOn must not
            // shift the ends.
            there.front() = road[leg];
            there.back() = road[leg + 1];
            legs.emplace_back(there.rbegin(), there.rend());
        }
    }
    return legs;
}

} // namespace

std::vector<Point> findRoad(Point from, Point to) {
    static const std::vector<Way> legs = readLegs();
    struct Reached {
        float far;
        const Way* last; // nothing where he sets out
    };
    const auto key = [](Point place) { return std::pair(place.x, place.y); };
    std::map<std::pair<float, float>, Reached> reached = {{key(from), {0, nullptr}}};
    for (bool isShorter = true; std::exchange(isShorter, false);) {
        for (const Way& leg : legs) {
            const auto start = reached.find(key(leg.front()));
            if (start == reached.end()) continue;
            const Reached here{start->second.far + (leg.back() - leg.front()).length(), &leg};
            const auto [end, isNew] = reached.try_emplace(key(leg.back()), here);
            // An equal length must not count as shorter: each leg would then replace itself in
            // every pass and the loop would never end.
            if (!isNew && end->second.far <= here.far) continue;
            end->second = here;
            isShorter = true;
        }
    }
    if (!reached.contains(key(to))) return {from, to};
    Way road = {to};
    // Each leg goes in without its last point, which the road already begins with. The start has
    // no leg and ends the walk.
    while (const Way* const leg = reached.at(key(road.front())).last)
        road.insert(road.begin(), leg->begin(), leg->end() - 1);
    return road;
}
