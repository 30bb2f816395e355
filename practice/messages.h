// How a message is answered: one on() a request. A request's arguments are the handler's own, after the
// player; one that lacks an argument, or comes from a client without a player, is refused as Illegal before
// the handler runs.
//
//     on(messages.conscript, [](Player& p, int soldiers) -> ReplyTo<Conscript> {
//         using enum Conscript;
//         if (soldiers < 1 || soldiers > p.room(kSoldiers)) return NoRoom;
//         if (!p.pay(kFood, foodFor(p, soldiers))) return NoFood;
//         p.gain(kSoldiers, soldiers);
//         return {Done, soldiers};
//     });
//
// What a message can answer stands in rules/Answers.h; one without an enum there is answered by a Reply.
// Handlers only change the player. Whoever must hear of a change hears of it before the reply:
// messages/parts.cpp.
#pragma once

#include "practice/player.h"
#include "rules/Answers.h"
#include "rules/MessageNumber.h"

#include <concepts>
#include <functional>
#include <optional>
#include <tuple>

namespace practice {

using namespace answers;
using enum Plain;

// The "msg" array of an answer.
class Reply {
public:
    template <class... T>
    requires(!(std::derived_from<T, Reply> || ...)) Reply(const T&... values) : msg(Json::arrayValue) {
        (msg.append(toJson(values)), ...);
    }
    Reply(int) = delete; // an answer has a name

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

private:
    static Json::Value toJson(const auto& value) {
        if constexpr (std::is_enum_v<std::remove_cvref_t<decltype(value)>>)
            return int(value);
        else
            return value;
    }
};

// To a message that has answers of its own: it begins with one of them.
template <class Answer>
class ReplyTo : public Reply {
public:
    ReplyTo(Answer answer, const auto&... values) : Reply(answer, values...) {}
    ReplyTo(Plain answer, const auto&... values)
        : Reply(answer == Plain::Done ? Answer::Done : Answer::Illegal, values...) {}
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
    template <class Answer, class F>
    void on(const MessageWith<Answer>& message, F handler) {
        using Answered = typename decltype(std::function(handler))::result_type;
        static_assert(std::convertible_to<Answered, ReplyTo<Answer>>, "it has other answers");
        on(message.request, handler);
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

    template <class Answered, class Who, class... Arguments>
    static auto wrap(std::function<Answered(Who&, Arguments...)> handler) {
        return [handler](Client& client, const Json::Value& given) -> Reply {
            std::tuple<std::remove_cvref_t<Arguments>...> arguments;
            Json::ArrayIndex i = 0;
            const auto take = [&](auto&... to) { return (read(given.get(i++, {}), to) && ...); };
            if (!given.isArray() || !std::apply(take, arguments)) return Illegal;

            const auto call = [&](Who& who) {
                return std::apply([&](auto&... values) { return handler(who, values...); }, arguments);
            };
            if constexpr (std::same_as<Who, Client>) {
                return call(client);
            } else {
                if (!client.plays()) return Illegal;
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

} // namespace practice
