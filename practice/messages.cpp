/*
 * Collects the handlers for requests and finds them by number. The constructor lets each group add
 * its own, where a later on() for the same request replaces an earlier one. also() instead wraps
 * the handler that is there.
 */
#include "practice/messages.h"

#include "rules/Messages.h"

namespace practice {

ReplyId replyTo(RequestId request) {
    const MessageNumbers* const known = findMessage(request);
    return known ? known->reply : ReplyId(int(request) + 10000);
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

void Messages::also(RequestId request, const std::function<void(Player&)>& act) {
    Handler& handler = handlers_.at(int(request));
    // at() throws when the request has no handler yet, so also() must come after its on().
    handler = [answer = handler, act](Client& client, const Json::Value& arguments) {
        // The act runs before the answer, even if the handler then refuses the arguments.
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
