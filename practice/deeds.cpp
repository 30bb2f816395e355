#include "practice/deeds.h"

namespace practice {

namespace {

int times(const Player& player, const char* when, Deed deed) {
    return player.state["deeds"][when].get(Json::ArrayIndex(deed), 0).asInt();
}

} // namespace

void did(Player& player, Deed deed, int times) {
    for (const char* when : {"today", "ever"}) {
        Json::Value& count = player.state["deeds"][when][Json::ArrayIndex(deed)];
        count = count.asInt() + times;
    }
}

void did(World& world, int who, Deed deed) {
    if (!world.realm.isPlayed(who)) return;
    Player player(world, who);
    did(player, deed);
}

int timesToday(const Player& player, Deed deed) {
    return times(player, "today", deed);
}

int timesEver(const Player& player, Deed deed) {
    return times(player, "ever", deed);
}

} // namespace practice
