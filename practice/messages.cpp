#include "practice/messages.h"

namespace practice {

int replyTo(int request) {
    // A reply's id is the request's + 10000, but for these.
    constexpr struct {
        int first, last, reply; // of the first
    } kOthers[] = {
        {12, 12, 112},       {403, 403, 10401},   {405, 406, 10402},   {407, 407, 10403},
        {507, 511, 10509},   {512, 512, 10500},   {513, 517, 10515},   {602, 602, 10603},
        {603, 603, 10605},   {700, 700, 10701},   {807, 811, 10811},   {812, 816, 10817},
        {817, 822, 10824},   {824, 824, 10830},   {901, 903, 10902},   {1001, 1003, 11003},
        {1204, 1204, 11200}, {1205, 1207, 11204}, {1406, 1406, 11407}, {1721, 1721, 11722},
        {1901, 1902, 11902}, {2901, 2908, 12902}, {3111, 3111, 13113}, {3315, 3316, 13316},
    };
    for (const auto& other : kOthers) {
        if (request >= other.first && request <= other.last) return other.reply + request - other.first;
    }
    return request + 10000;
}

Messages::Messages() {
    addParts(*this); // first: a rule of its own replaces the plain showing of a part
    addLogin(*this);
    addCastle(*this);
    addMarket(*this);
    addCampaign(*this);
    addHeroes(*this);
    addEquipment(*this);
    addWorld(*this);
    addFields(*this);
    addSieges(*this);
    addRaids(*this);
    addThrones(*this);
    addWar(*this);
    addMines(*this);
    addArena(*this);
    addLegions(*this);
    addMail(*this);
    addTalk(*this);
    addShop(*this);
    addStore(*this);
    addVip(*this);
    addLottery(*this);
    addActivities(*this);
    addPresence(*this);
    addDaily(*this);
    addTutorial(*this);
    addQuests(*this);
}

void Messages::also(int request, const std::function<void(Player&)>& act) {
    Handler& handler = handlers_.at(request);
    handler = [answer = handler, act](Client& client, const Json::Value& arguments) {
        if (client.plays()) {
            Player player(client.world, client.player);
            act(player);
        }
        return answer(client, arguments);
    };
}

const Messages::Handler* Messages::find(int request) const {
    const auto handler = handlers_.find(request);
    return handler == handlers_.end() ? nullptr : &handler->second;
}

} // namespace practice
