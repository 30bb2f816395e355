#include "practice/ladder.h"

#include "practice/world.h"

#include <algorithm>
#include <utility>

namespace practice {

const Json::Value& Ladder::saved() const {
    return std::as_const(world_.document)["realm"]["ladder"];
}

int Ladder::size() const {
    return Realm::kLords + int(saved()["players"].size());
}

int Ladder::firstAt(int place) const {
    if (place < 1 || place > size()) return 0;
    return place <= Realm::kLords ? lordsByZeal()[size_t(place) - 1]
                                  : saved()["players"][Json::ArrayIndex(place - Realm::kLords - 1)].asInt();
}

int Ladder::at(int place) const {
    const Json::Value& moved = saved()["places"][std::to_string(place)];
    return moved.isNull() ? firstAt(place) : moved.asInt();
}

int Ladder::firstPlaceOf(int who) const {
    const std::vector<int>& lords = lordsByZeal();
    if (const auto lord = std::ranges::find(lords, who); lord != lords.end())
        return int(lord - lords.begin()) + 1;
    for (int place = Realm::kLords + 1; place <= size(); ++place) {
        if (firstAt(place) == who) return place;
    }
    return 0;
}

int Ladder::placeOf(int who) const {
    const int first = firstPlaceOf(who);
    if (!first || at(first) == who) return first;
    const Json::Value& places = saved()["places"];
    const auto found = std::find(places.begin(), places.end(), Json::Value(who));
    return found == places.end() ? 0 : std::stoi(found.name());
}

void Ladder::join(int player) {
    world_.document["realm"]["ladder"]["players"].append(player);
}

void Ladder::exchange(int one, int other) {
    const int who = at(one);
    put(one, at(other));
    put(other, who);
}

void Ladder::put(int place, int who) {
    Json::Value& places = world_.document["realm"]["ladder"]["places"];
    const std::string name = std::to_string(place);
    if (who == firstAt(place))
        places.removeMember(name);
    else
        places[name] = who;
}

} // namespace practice
