// Who stands where in the arena: the realm's lords by how far they have come, and below them players in the
// order in which they joined. Only who has moved since is saved.
#pragma once

#include <json/value.h>

namespace practice {

class World;

class Ladder {
public:
    explicit Ladder(World& world) : world_(world) {}

    int size() const;
    int at(int place) const;           // a lord's or a player's number, 0 beyond the end
    int placeOf(int who) const;        // from 1; 0 for players who have not joined
    void join(int player);             // at the end
    void exchange(int one, int other); // places

private:
    const Json::Value& saved() const; // {"players": [who joined], "places": {place: who stands there now}}
    int firstAt(int place) const;
    int firstPlaceOf(int who) const;
    void put(int place, int who);

    World& world_;
};

} // namespace practice
