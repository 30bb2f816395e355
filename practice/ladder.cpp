/*
 * Works out the arena's order from two sources: swaps between neighbouring lords, replayed from
 * the opening up to a given time, and the places that are saved. firstAt() gives the order with
 * which it all begins; at() and placeOf() lay the swaps and the saved places over it. Once a place
 * in a group of lords is saved, the group stops moving by itself, so exchange() settles both
 * groups before it writes.
 */
#include "practice/ladder.h"

#include "practice/world.h"

#include <algorithm>
#include <utility>

namespace practice {

namespace {

constexpr int kGroup = 6;

// Place 8 gives (8 - 1) / 6 * 6 + 1 = 7, so places 7 to 12 share the name 7.
int groupOf(int place) {
    return (place - 1) / kGroup * kGroup + 1;
}

} // namespace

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

std::vector<int> Ladder::groupAt(int first, int64_t time, std::vector<Bout>* bouts) const {
    constexpr int kPause = 700, kTurn = 701; // luck
    std::vector<int> group;
    bool isSettled = false;
    for (int place = first; place < first + kGroup && place <= Realm::kLords; ++place) {
        const Json::Value& moved = saved()["places"][std::to_string(place)];
        // One saved place is enough to stop the whole group; its unsaved places then hold their
        // first lords.
        isSettled |= !moved.isNull();
        group.push_back(moved.isNull() ? firstAt(place) : moved.asInt());
    }
    // With a single lord the remainder below would divide by zero.
    if (isSettled || group.size() < 2) return group;
    // At least one day and less than two, the same between all bouts of this group.
    const int64_t pause = kDay + luckOf(first, kPause) % kDay;
    int64_t next = world_.document["opened"].asInt64() + pause;
    for (int turn = 1; next <= time; ++turn, next += pause) {
        const size_t above = luckOf(first, kTurn + 1000 * turn) % (group.size() - 1);
        std::swap(group[above], group[above + 1]);
        // After the swap the riser stands at above, and the one he passed just below him.
        if (bouts) bouts->push_back({next, group[above], group[above + 1], first + int(above)});
    }
    return group;
}

std::vector<Ladder::Bout> Ladder::boutsOf(int64_t after, int64_t until) const {
    std::vector<Bout> bouts;
    for (int first = 1; first <= Realm::kLords; first += kGroup) groupAt(first, until, &bouts);
    // The replay has to start at the opening, so earlier bouts are dropped here. The rest come
    // group by group, not sorted by time.
    std::erase_if(bouts, [after](const Bout& bout) { return bout.time <= after; });
    return bouts;
}

void Ladder::settle(int place) {
    if (place > Realm::kLords) return;
    const int first = groupOf(place);
    // The whole order is read before the first put(), which could make the group count as settled.
    const std::vector<int> group = groupAt(first, world_.now());
    for (size_t i = 0; i < group.size(); ++i) put(first + int(i), group[i]);
}

int Ladder::at(int place) const {
    if (place >= 1 && place <= Realm::kLords)
        return groupAt(groupOf(place), world_.now())[size_t(place - groupOf(place))];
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
    if (first <= Realm::kLords) {
        // In an unsettled group nothing is saved, so a lord who has moved is found through the
        // replay.
        const std::vector<int> group = groupAt(groupOf(first), world_.now());
        const auto neighbour = std::ranges::find(group, who);
        if (neighbour != group.end()) return groupOf(first) + int(neighbour - group.begin());
    }
    const Json::Value& places = saved()["places"];
    const auto found = std::find(places.begin(), places.end(), Json::Value(who));
    return found == places.end() ? 0 : std::stoi(found.name());
}

void Ladder::join(int player) {
    world_.document["realm"]["ladder"]["players"].append(player);
}

void Ladder::exchange(int one, int other) {
    // Both are read before anything is written, and both groups settled before put(): otherwise a
    // single saved place would send the rest of its group back to their first places.
    const int who = at(one), whom = at(other);
    settle(one);
    settle(other);
    put(one, whom);
    put(other, who);
}

void Ladder::put(int place, int who) {
    Json::Value& places = world_.document["realm"]["ladder"]["places"];
    const std::string name = std::to_string(place);
    // Only departures from the first order are kept, since readers fall back to firstAt().
    if (who == firstAt(place))
        places.removeMember(name);
    else
        places[name] = who;
}

} // namespace practice
