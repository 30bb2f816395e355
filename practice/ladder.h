// Who stands where in the arena: the realm's lords by how far they have come, and below them players in the
// order in which they joined. Lords measure themselves against their neighbours, six with one another, as it
// follows from the hour. Where a player comes between them they stay as they are, and only this is saved.
#pragma once

#include <json/value.h>

#include <vector>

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

    struct Bout { // a lord who has taken the place above his own
        int64_t time;
        int who, whom, place;
    };
    std::vector<Bout> boutsOf(int64_t after, int64_t until) const;

private:
    // The lords of a group of places, which is named by its first one.
    std::vector<int> groupAt(int first, int64_t time, std::vector<Bout>* bouts = nullptr) const;
    void settle(int place);           // its group stays as it stands now
    const Json::Value& saved() const; // {"players": [who joined], "places": {place: who stands there now}}
    int firstAt(int place) const;
    int firstPlaceOf(int who) const;
    void put(int place, int who);

    World& world_;
};

} // namespace practice
