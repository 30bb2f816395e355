// How a message is answered: one on() a request. A request's arguments are the handler's own, after the
// player; one that lacks an argument, or comes from a client without a player, is refused with -1 before the
// handler runs.
//
//     on(messages.conscript, [](Player& p, int soldiers) -> Reply {
//         if (soldiers < 1 || soldiers > p.room(kSoldiers)) return 2;
//         if (!p.pay(kFood, foodFor(p, soldiers))) return 1;
//         p.gain(kSoldiers, soldiers);
//         return {0, soldiers};
//     });
//
// Handlers only change the player. Whoever must hear of a change hears of it before the reply:
// messages/parts.cpp.
#pragma once

#include "practice/player.h"

#include <concepts>
#include <functional>
#include <optional>
#include <tuple>

namespace practice {

// The "msg" array of an answer.
class Reply {
public:
    template <class... T>
    requires(!(std::same_as<std::remove_cvref_t<T>, Reply> || ...)) Reply(const T&... values)
        : msg(Json::arrayValue) {
        (msg.append(Json::Value(values)), ...);
    }
    static Reply none() { // nothing is sent
        Reply reply;
        reply.msg = Json::nullValue;
        return reply;
    }
    Reply&& with(const char* member, const Json::Value& value) && { // beside "msg"
        body[member] = value;
        return std::move(*this);
    }

    Json::Value msg, body;
};

// A client before it plays: who has logged in, on which server.
struct Client {
    World& world;
    int server = 0;
    std::string openId = {}; // empty until the login is accepted
    int player = 0;          // id; 0: no role here yet
    bool leaves = false;     // the connection ends after the reply
    int mailsTaken = 0;      // the number of the latest one that this connection has carried

    bool plays() const { return player && world.document["players"].isMember(std::to_string(player)); }
};

class Messages {
public:
    using Handler = std::function<Reply(Client&, const Json::Value& arguments)>;

    Messages();
    const Handler* find(int request) const; // as it came over the wire

    template <class F>
    void on(RequestId request, F handler) {
        handlers_[int(request)] = wrap(std::function(handler));
    }
    // What a request brings besides, whoever answers it. A client who comes into his castle asks for his
    // target, and can hear from then on what has waited for him.
    void also(RequestId request, const std::function<void(Player&)>& act);

private:
    static bool read(const Json::Value& from, Json::Value& to) { return to = from, true; }
    static bool read(const Json::Value& from, std::string& to) {
        return from.isString() && (to = from.asString(), true);
    }
    static bool read(const Json::Value& from, bool& to) {
        return from.isBool() && (to = from.asBool(), true);
    }
    static bool read(const Json::Value& from, int& to) { return from.isInt() && (to = from.asInt(), true); }
    static bool read(const Json::Value& from, double& to) {
        return from.isNumeric() && (to = from.asDouble(), true);
    }
    template <class T>
    static bool read(const Json::Value& from, std::optional<T>& to) { // what clients may leave out
        return from.isNull() || read(from, to.emplace());
    }

    template <class Who, class... Arguments>
    static auto wrap(std::function<Reply(Who&, Arguments...)> handler) {
        return [handler](Client& client, const Json::Value& given) -> Reply {
            std::tuple<std::remove_cvref_t<Arguments>...> arguments;
            Json::ArrayIndex i = 0;
            const auto take = [&](auto&... to) { return (read(given.get(i++, {}), to) && ...); };
            if (!given.isArray() || !std::apply(take, arguments)) return -1;

            const auto call = [&](Who& who) {
                return std::apply([&](auto&... values) { return handler(who, values...); }, arguments);
            };
            if constexpr (std::same_as<Who, Client>) {
                return call(client);
            } else {
                if (!client.plays()) return -1;
                Player player(client.world, client.player);
                return call(player);
            }
        };
    }

    std::map<int, Handler> handlers_;
};

// Its answer's number. Whoever asks what nobody knows is refused, too.
ReplyId replyTo(RequestId request);

// Each file of messages/ adds its own.
void addLogin(Messages&);
void addParts(Messages&);
void addCastle(Messages&);
void addMarket(Messages&);
void addCampaign(Messages&);
void addHeroes(Messages&);
void addEquipment(Messages&);
void addWorld(Messages&);
void addFields(Messages&);
void addSieges(Messages&);
void addRaids(Messages&);
void addThrones(Messages&);
void addWar(Messages&);
void addMines(Messages&);
void addArena(Messages&);
void addLegions(Messages&);
void addMail(Messages&);
void addTalk(Messages&);
void addShop(Messages&);
void addStore(Messages&);
void addVip(Messages&);
void addLottery(Messages&);
void addActivities(Messages&);
void addPresence(Messages&);
void addDaily(Messages&);
void addTutorial(Messages&);
void addQuests(Messages&);

// What happens out in the world, whoever asks.
void passWorld(World&);  // all that has happened since somebody looked last
void showWorld(Player&); // what he knows of the map
int prosperityOf(World&, int city);
void settleDown(Player&); // his castle finds its place among the others
void tellGuards(Player&); // of the three kingdoms, whose lords have grown
void passFields(Player&, int64_t before);
void passCastle(Player&, int64_t before);
void passSieges(World&);
void passArena(World&);
void showShop(Player&);                           // what the market has left for him today
void showArena(Player&);                          // his rank, and whom he may challenge
void climbInArena(Player&);                       // to where lords of his level stand
bool comeForPlace(Player&, int lord);             // from right behind him; whether it is the lord's now
void openGrounds(Player&);                        // the buildings that come with his main hall's level
void skipTutorial(Player&);                       // for whoever knows the game, and for tests
void countDay(Player&);                           // of his logins
void thankForRecharge(Player&);                   // once
void passPresence(Player&, int64_t before);       // his time online, and whether he comes back after days
void promiseGifts(Player&, int silver, int days); // from his kingdom, on each of his next days here
void celebrate(World&, const Event&);             // a first victory brings a gift
// Chests that he has earned and not opened, into the gift.
void emptyOnlineChest(Player&, Json::Value& gift);
void emptyTaskChests(Player&, Json::Value& gift);
std::string findArenaReport(const World&, const std::string& player, const std::string& report);
Json::Value siegeFlags(World&);       // by city, who holds it
Json::Value siegeKingdoms(World&);    // and whom he serves, -1 for a garrison
void leaveSieges(World&, int player); // he stands with nobody any more
void callToSieges(World&, int64_t before, int64_t until);
void passWar(World&);
void passThrones(World&);
void showThrone(Player&);  // and his part in it
int salariesOf(Player&);   // so many times his office's: the court draws more
void showLegion(Player&);  // the player's own
void showVip(Player&);     // a new level's bag
void showTasks(Player&);   // of his day
void judgeQuests(Player&); // what he has reached, and what he may go for next
void skipQuests(Player&);  // and whose reward he has had, as he comes with a past
void passRaids(World&);
void leaveRaid(World&, int player); // his team, when he has one
void arrangeForRaid(Player&);       // he lines up his heroes: lords whom he has joined wait for him
// Lords make haste to his team. Its host, or 0; whom it doesn't take needn't hear of it.
int callToRaid(Player&, int& channel);
// How many lords would march against a host now, and whether they would beat it this time.
int lordsAgainst(World&, int corps, bool& isWon);

int officeAtCourt(const World&, int who); // of a lord or a player, from 0, the king's; -1 for none

// The lottery: the row of lottery.json that a player wins, and whether his draws are what his client reckons.
const Json::Value& drawLottery(Player&);
void showLottery(Player&);

// The gifts of the first days, worth as much as newcomers of this server need.
Json::Value loginRewards(World&);

// The campaign's road, by the rows of its tables.
bool isOnTheWay(Player&, int map, const Json::Value& army); // it lets itself be challenged
void conquer(Player&, int map, const Json::Value& army, int stars);

} // namespace practice
