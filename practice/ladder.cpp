#include "practice/ladder.h"

#include "practice/world.h"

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

int Ladder::placeOf(int who) const {
    const Json::Value& places = saved()["places"];
    for (auto place = places.begin(); place != places.end(); ++place) {
        if (*place == who) return std::stoi(place.name());
    }
    for (int place = 1; place <= size(); ++place) {
        if (firstAt(place) == who) return place;
    }
    return 0;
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
