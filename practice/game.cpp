/*
 * Serves all game connections from one thread, which sleeps in await() and then works through a
 * round under the world's lock. A round reads from the sockets, lets time pass, answers requests,
 * and tells players what has changed. Whatever a client is to hear gathers in its session's out
 * buffer, and speak() writes it to the socket once the world is saved. What the client already
 * knows is kept in told, so that tell() can send the differences. A session that fails is marked
 * as broken, and endBroken() closes it at the end of the round.
 */
#include "practice/game.h"

#include "practice/heroes.h"
#include "practice/parts.h"
#include "practice/passing.h"
#include "practice/raids.h"
#include "rules/Frame.h"
#include "rules/Messages.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace practice {

namespace {

// Reads from the highest byte down, the last one first: the bytes 44 and 1 give 1 * 256 + 44 =
// 300. Without the cast to uint8_t a char above 127 could be negative and would set all the higher
// bits. The caller sees to it that the bytes are there.
uint32_t number(const std::string& bytes, size_t at, int width) {
    uint32_t value = 0;
    for (int i = width; i-- > 0;) value = value << 8 | uint8_t(bytes[at + size_t(i)]);
    return value;
}

// The reverse of number(): 300 in two bytes becomes 44, then 1. What does not fit into the width
// is cut off, so send() checks the length before.
void append(std::string& bytes, uint32_t value, int width) {
    for (int i = 0; i < width; ++i) bytes += char(value >> (8 * i));
}

// A free port of this machine, for this machine alone.
int listen(int& port) {
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    // The address still has port 0, for which bind() picks a free one; getsockname() then tells
    // which.
    if (bind(socket, any, size) != 0 || ::listen(socket, 16) != 0 || getsockname(socket, any, &size) != 0) {
        log("no port for the game");
    }
    port = ntohs(address.sin_port);
    return socket;
}

} // namespace

Game::Game(World& world) : world_(world) {
    for (Json::Value& zone : world.setup["settings"]["serverList"]) {
        for (Json::Value& server : zone["list"]) {
            int port = 0;
            // listen() fills in port, which the settings get below.
            listeners_[listen(port)] = server["id"].asInt();
            server["address"] = "127.0.0.1";
            server["port"] = port;
            server["brUrl"] = "$WEB/reports/";
            server["timeZone"] = "castle time"; // what its clock shows
        }
    }
    if (pipe2(wake_, O_NONBLOCK | O_CLOEXEC) != 0) log("no pipe");
    // Last, since run() uses the listeners and the pipe from its first moment.
    thread_ = std::thread([this] { run(); });
}

// run() returns when it finds world_.ended set, so that has to be done before; otherwise join()
// waits forever. The sockets are closed after it, when the thread can no longer use them.
Game::~Game() {
    wake();
    thread_.join();
    for (const Session& session : sessions_) close(session.socket);
    for (const auto& [socket, server] : listeners_) close(socket);
    for (const int end : wake_) close(end);
}

// Sends the zero byte that ends the empty string. If the pipe is full this fails, but then the
// bytes in it wake the thread just as well.
void Game::wake() {
    (void)!write(wake_[1], "", 1);
}

void Game::run() {
    for (;;) {
        // Without the lock, so that others can work with the world while this thread sleeps.
        const std::vector<int> knocking = await();
        std::unique_lock lock(world_.mutex);
        if (world_.ended) return;
        if (world_.faultOf("game") == Fault::Hanging) { // what it is told waits in the sockets
            // Nothing is read meanwhile, so poll() may return at once each time: the short sleep
            // keeps the loop from spinning, and others get the lock.
            lock.unlock();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            continue;
        }
        for (Session& session : sessions_) receive(session); // time passes for those who are still there
        passTime();
        deliverPushes(); // what it brings is told before anything is answered
        for (Session& session : sessions_) answer(session);
        tellChanges();
        deliverPushes();
        for (const int listener : knocking) accept(listener, listeners_[listener]);
        speak();
        // After speak(), so that a client who is sent away can still get his last message.
        endBroken();
        notePresent();
    }
}

// Until somebody says something, can hear more, or wakes us, or for a moment. The ports at which new clients
// knock.
std::vector<int> Game::await() {
    // Also the longest time for which a quiet world stands still, as passTime() runs after each
    // wait.
    constexpr int kMoment = 100; // milliseconds
    std::vector<pollfd> waiting = {{wake_[0], POLLIN, 0}};
    for (const auto& [socket, server] : listeners_) waiting.push_back({socket, POLLIN, 0});
    for (const Session& session : sessions_) {
        // While saving fails, nothing may be sent. To wait for POLLOUT then would end poll() at
        // once, again and again, because the sockets can take more.
        const bool isTold = isKept_ && !session.out.empty();
        waiting.push_back({session.socket, short(isTold ? POLLIN | POLLOUT : POLLIN), 0});
    }
    poll(waiting.data(), waiting.size(), kMoment);
    char calls[64];
    // Empties the pipe, however many calls have gathered. It ends because the pipe does not block.
    while (read(wake_[0], calls, sizeof calls) > 0) {
    }
    std::vector<int> knocking;
    // The listeners stand right behind the pipe, at 1 to their number, and the sessions follow
    // them.
    for (size_t i = 1; i <= listeners_.size(); ++i) {
        if (waiting[i].revents) knocking.push_back(waiting[i].fd);
    }
    return knocking;
}

void Game::accept(int listener, int server) {
    const int socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    // He who knocked may be gone again.
    if (socket < 0) return;
    const int atOnce = 1; // else an answer after a push waits for the client's word that it has the push
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
    // Since told is null, he does not count as playing until he has asked for his record.
    sessions_.push_back({socket, {world_, server}, world_.clock.lead(), {}});
    if (world_.faultOf("game") == Fault::Nonsense) sessions_.back().out = "nonsense";
}

// Takes at most 16384 bytes a round; the rest stays in the socket and ends the next poll() at
// once. 0 bytes mean that the client has closed, EAGAIN that he has said nothing new.
void Game::receive(Session& session) {
    char bytes[16384];
    const ssize_t got = recv(session.socket, bytes, sizeof bytes, 0);
    if (got > 0) session.in.append(bytes, size_t(got));
    if (got == 0 || (got < 0 && errno != EAGAIN)) session.broken = true;
}

// All that he has asked by now.
void Game::answer(Session& session) {
    while (!session.broken && !session.client.leaves && session.in.size() >= frame::kHeader) {
        const size_t length = number(session.in, 0, 2);
        // The length counts the header, too: of 300 bytes, 288 are the body. A smaller one than
        // the header would make the subtraction below wrap around.
        if (length < frame::kHeader || length > frame::kLongest) session.broken = true;
        // A message that has not arrived in full stays in the buffer until a later round.
        if (session.broken || session.in.size() < length) return;
        const std::string body = session.in.substr(frame::kHeader, length - frame::kHeader);
        const int request = int(number(session.in, 2, 2));
        session.in.erase(0, length);
        handle(session, request, body);
    }
}

// A fault decides how far a request gets: Hanging drops it without a word, Stopped ends the
// connection before anything is done, Unheard does what was asked but ends it before the answer,
// and Nonsense does nothing and answers with something that is no JSON. An answer prepared in
// world_.answers takes the place of the decision.
void Game::handle(Session& session, int request, const std::string& body) {
    const std::string service = std::to_string(request);
    const Fault present = world_.faultOf(service);
    if (present == Fault::Hanging) return;
    if (present == Fault::Stopped) {
        session.broken = true;
        return;
    }

    const auto asked = RequestId(request);
    const auto given = world_.answers.find(service);
    Reply reply = Illegal;
    if (given != world_.answers.end())
        reply.msg = given->second;
    else if (present == Fault::None || present == Fault::Unheard)
        reply = decide(session, request, body);
    if (world_.options.talks) {
        log("%d, player %d: %s", request, session.client.player,
            reply.msg.empty() || !reply.msg[0].isInt() ? "answered" : reply.msg[0].asString().c_str());
    }

    if (present == Fault::Unheard) {
        session.broken = true;
        return;
    }
    // Before the reply, so that the client already has the new state when he reads it.
    tellChanges();
    if (present == Fault::Nonsense) {
        send(session, replyTo(asked), Json::Value("<html>"));
    } else if (!reply.msg.isNull()) {
        send(session, replyTo(asked), reply);
    }
    deliverPushes();
    // The reply has brought him his whole record. From this copy on he is told differences, and he
    // counts as present.
    if (asked == messages.findRole && session.client.player) {
        session.told = world_.document["players"][std::to_string(session.client.player)];
        notePresent();
    }
    if (asked == messages.logIn && !session.client.openId.empty()) endOtherLogins(session);
}

Reply Game::decide(Session& session, int request, const std::string& body) {
    const Messages::Handler* const handle = messages_.find(request);
    if (!handle) {
        log("request %d is not known yet", request);
        return Illegal;
    }
    // The connection may have belonged to another player before. He leaves the world, and without
    // told the session does not play until the new one has his record.
    if (RequestId(request) == messages.logIn) {
        withdraw(session);
        session.told = {};
    }
    Reply reply = Illegal;
    const Json::Value text = json::parse(body);
    // If the handler fails, the reply stays Illegal and guard() breaks the session. A body that is
    // no object gives the handler null.
    guard(session, "request " + std::to_string(request),
          [&] { reply = (*handle)(session.client, text.isObject() ? text["msg"] : Json::Value()); });
    return reply;
}

// Compares account and server: the same account may be on two servers at once.
void Game::endOtherLogins(const Session& session) {
    for (Session& other : sessions_) {
        if (&other == &session || other.client.leaves || other.client.server != session.client.server ||
            other.client.openId != session.client.openId)
            continue;
        send(other, messages.operatorsNews, Reply(OperatorsNews::LoggedOut));
        withdraw(other); // now: what he enters from here on is not for the old connection to leave
        other.client.leaves = true;
    }
    notePresent();
}

// What they are told stays true, whatever becomes of this server. Until it does, they wait.
void Game::speak() {
    const auto hears = [](const Session& session) { return !session.out.empty(); };
    // Saves only if somebody is to hear something. If that fails, all out buffers stay as they are
    // and the next round tries again.
    isKept_ = std::ranges::none_of(sessions_, hears) || world_.save();
    if (!isKept_) return;
    for (Session& session : sessions_) {
        if (session.out.empty()) continue;
        const ssize_t sent = ::send(session.socket, session.out.data(), session.out.size(), MSG_NOSIGNAL);
        // The socket may take just a part; the rest waits for POLLOUT in await(). MSG_NOSIGNAL
        // above makes a closed connection an error here instead of a signal that ends the process.
        if (sent > 0) session.out.erase(0, size_t(sent));
        if (sent < 0 && errno != EAGAIN) session.broken = true;
    }
}

void Game::endBroken() {
    const bool isStopped = world_.faultOf("game") == Fault::Stopped;
    sessions_.remove_if([&](const Session& session) {
        // Who leaves is kept until his buffer is empty.
        const bool hasLeft = session.client.leaves && session.out.empty();
        if (!isStopped && !hasLeft && !session.broken) return false;
        close(session.socket);
        // endOtherLogins() has already done this for those whom it sends away.
        if (!session.client.leaves) withdraw(session);
        return true;
    });
}

void Game::withdraw(const Session& session) {
    const int player = session.client.player;
    missRaid(world_, player);
    world_.atWar.erase(player);
    world_.mines.leave(player);
}

// Built anew each time, so a player whose old session goes stays present through his new one.
void Game::notePresent() {
    world_.present.clear();
    for (const Session& session : sessions_) {
        if (plays(session)) world_.present.insert(session.client.player);
    }
}

void Game::passTime() {
    // The loop runs far more often than the world's time needs, so the same moment is passed just
    // once.
    if (seen_ == world_.now()) return;
    seen_ = world_.now();
    const bool isPlayed = std::ranges::any_of(sessions_, [this](const Session& one) { return plays(one); });
    // While nobody plays, the world stands still; the saving below goes on.
    if (isPlayed) {
        attempt("raids", [this] { passRaids(world_); });
        passWorld(world_);
    }
    for (Session& session : sessions_) {
        if (!plays(session)) continue;
        tellTime(session);
        guard(session, "time", [&] { Player(world_, session.client.player).pass(); });
    }
    if (isPlayed) attempt("talk", [this] { world_.talk.pass(); });

    constexpr std::chrono::seconds kBetweenSaves(5);
    const auto now = std::chrono::steady_clock::now();
    // Measured by the steady clock, which does not jump when the system's time is set. speak()
    // does not rely on this: it saves by itself before anything is told.
    if (now - savedAt_ < kBetweenSaves) return;
    world_.saveAll();
    savedAt_ = now;
}

void Game::tellTime(Session& session) {
    if (!world_.clock.isOff(session.lead)) return;
    session.lead = world_.clock.lead();
    // Calls the handler as if the client had asked for the hour, with an empty list.
    send(session, messages.hour,
         (*messages_.find(int(messages.hour.request)))(session.client, Json::arrayValue));
}

void Game::tellChanges() {
    // Those who are not playing are passed over and forgotten with the rest: they get their whole
    // record when they ask for it.
    for (Session& session : sessions_) {
        if (world_.touched.contains(session.client.player) && plays(session))
            guard(session, "changes", [&] { tell(session); });
    }
    world_.touched.clear();
}

bool Game::plays(const Session& session) const {
    return !session.told.isNull() && !session.broken && !session.client.leaves && session.client.plays();
}

// What goes wrong costs him the connection, no more.
void Game::guard(Session& session, const std::string& what, const std::function<void()>& act) {
    // Just marks the session, because callers are walking through the list; endBroken() takes it
    // out.
    if (!attempt("player " + std::to_string(session.client.player) + ", " + what, act)) session.broken = true;
}

// Clients reckon a hero's values from sciences and gear, but only when they hear of him. So he counts as
// changed when these values are.
void Game::forgetHeroes(Json::Value& told, const Json::Value& now) {
    const auto &levels = now["science"]["scl"], &before = told["science"]["scl"];
    const auto &gear = now["equip"]["el"], &gearBefore = told["equip"]["el"];
    if (levels == before && gear == gearBefore) return;
    for (const char* const list : {"agl", "rdl"}) {
        for (Json::Value& hero : told["general"][list]) {
            // Reckons the hero as the client knows him twice, with the new sciences and gear and
            // with the old. If the values differ, glv in told becomes null, so that tell() finds a
            // difference and sends him.
            if (valuesOf(world_, levels, gear, hero) != valuesOf(world_, before, gearBefore, hero))
                hero["glv"] = Json::nullValue;
        }
    }
}

void Game::tell(Session& session) {
    Player player(world_, session.client.player);
    player.settle();
    // Has to come before the loop, which overwrites the old sciences and gear in told.
    forgetHeroes(session.told, player.state);
    for (const Part& part : parts()) {
        const Json::Value& now = player.state[part.name];
        Json::Value& before = session.told[part.name];
        if (now == before) continue;
        for (const auto& [message, reply] : changesOf(part, before, now)) send(session, message, reply);
        before = now;
    }
}

void Game::deliverPushes() {
    // Empties the list first, so a push is delivered once. If its player is not playing, it is
    // dropped.
    for (const World::Push& push : std::exchange(world_.pushes, {})) {
        Json::Value body;
        body["msg"] = push.msg;
        for (Session& session : sessions_) {
            if (session.client.player == push.player && plays(session)) send(session, push.message, body);
        }
    }
}

void Game::send(Session& session, ReplyId id, const Reply& reply) {
    Json::Value body = reply.body;
    body["msg"] = reply.msg;
    send(session, id, body);
}

void Game::send(Session& session, ReplyId id, const Json::Value& body) {
    // A string goes out as it is, without quotes; so handle() can send what is no JSON.
    const std::string text = body.isString() ? body.asString() : writeJson(body);
    if (frame::kHeader + text.size() > frame::kLongest) {
        // Without it the client would believe what is no longer so.
        log("message %d is too long", int(id));
        session.broken = true;
        return;
    }
    // The twelve bytes of the header: 2 for the length, 2 for the id, 4 zeros, 4 for the player. A
    // text of 20 bytes gives the length 32.
    append(session.out, uint32_t(frame::kHeader + text.size()), 2);
    append(session.out, uint32_t(id), 2);
    append(session.out, 0, 4);
    append(session.out, uint32_t(session.client.player), 4);
    session.out += text;
}

} // namespace practice
