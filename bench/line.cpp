/*
 * Relays TCP connections between a game and its server through two local ports, and strikes the
 * awaited blow when its message passes. One thread accepts connections, reads both ends of each,
 * cuts the game's bytes into messages and hands them on, asking before each whether the moment has
 * come. Callers share the blow, the targets and the noted arguments with it under one mutex. The
 * blow itself falls on that thread with the mutex held, so it may cut the line, but would block
 * for ever if it awaited another or called this one off.
 */
#include "bench/line.h"

#include "practice/messages.h"
#include "rules/Messages.h"

#include <algorithm>
#include <chrono>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

constexpr size_t kHeader = 12; // of a message: length, id, and more

// Low byte first: the bytes 44 and 1 make 300. The casts keep bytes above 127 from counting as
// negative.
int number(const std::string& bytes, size_t at) {
    return uint8_t(bytes[at]) + 256 * uint8_t(bytes[at + 1]);
}

sockaddr_in here(int port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(uint16_t(port));
    return address;
}

// Small messages leave at once instead of being gathered, and a program started from here doesn't
// inherit the socket and hold it open.
int makeSocket() {
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), atOnce = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
    return socket;
}

} // namespace

Line::Line() {
    for (Door& door : doors_) {
        door.socket = makeSocket();
        // Port 0 lets the system choose a free one, which getsockname then tells.
        sockaddr_in address = here(0);
        socklen_t size = sizeof address;
        auto* const any = reinterpret_cast<sockaddr*>(&address);
        if (bind(door.socket, any, size) || listen(door.socket, 16) || getsockname(door.socket, any, &size))
            std::abort();
        door.port = ntohs(address.sin_port);
    }
    thread_ = std::thread([this] { run(); });
}

Line::~Line() {
    ended_ = true;
    // The thread still polls these sockets, so it must have ended before they are closed.
    thread_.join();
    for (const Wire& wire : wires_) close(wire.game), close(wire.server);
    for (const Door& door : doors_) close(door.socket);
}

// Connections that stand already stay with their old server.
void Line::leadTo(int webPort, int gamePort) {
    const std::scoped_lock lock(mutex_);
    doors_[0].to = webPort;
    doors_[1].to = gamePort;
}

void Line::await(Blow blow) {
    const std::scoped_lock lock(mutex_);
    for (Wire& wire : wires_) wire.isAsked = false;
    // Must come before the move below, which may empty the request's name.
    arguments_.erase(blow.request);
    blow_ = std::move(blow);
    isAwaited_ = true;
    hasFallen_ = false;
}

bool Line::callOff() {
    const std::scoped_lock lock(mutex_);
    isAwaited_ = false;
    return std::exchange(hasFallen_, false);
}

// Takes no lock, as the thread that runs the blow holds it already. It only marks the wires; run()
// closes them once nobody uses them.
void Line::cut() {
    for (Wire& wire : wires_) wire.isCut = true;
}

Json::Value Line::argumentsOf(const std::string& request) const {
    const std::scoped_lock lock(mutex_);
    const auto known = arguments_.find(request);
    return known == arguments_.end() ? Json::Value() : known->second;
}

void Line::run() {
    constexpr int kPatience = 20; // milliseconds
    while (!ended_) {
        std::vector<pollfd> waiting;
        for (const Door& door : doors_) waiting.push_back({door.socket, POLLIN, 0});
        for (const Wire& wire : wires_) {
            waiting.push_back({wire.game, POLLIN, 0});
            waiting.push_back({wire.server, POLLIN, 0});
        }
        poll(waiting.data(), waiting.size(), kPatience);

        const std::scoped_lock lock(mutex_);
        size_t end = std::size(doors_);
        for (Wire& wire : wires_) {
            for (const bool isFromGame : {true, false}) {
                // The count goes on for a cut wire too, or the next ones would read their
                // neighbours' results. The first wire has places 2 and 3, after the doors.
                if (waiting[end++].revents && !wire.isCut && !pass(wire, isFromGame)) wire.isCut = true;
            }
        }
        std::erase_if(wires_, [](const Wire& wire) {
            if (wire.isCut) close(wire.game), close(wire.server);
            return wire.isCut;
        });
        // New wires come last, since they have no place among this round's results.
        for (size_t i = 0; i < std::size(doors_); ++i) {
            if (waiting[i].revents) open(doors_[i]);
        }
    }
}

void Line::open(const Door& door) {
    const int game = accept4(door.socket, nullptr, nullptr, SOCK_CLOEXEC), server = makeSocket(), atOnce = 1;
    setsockopt(game, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
    const sockaddr_in address = here(door.to);
    if (connect(server, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) {
        wires_.push_back({&door == doors_, game, server});
    } else { // nobody is there
        close(game);
        close(server);
    }
}

bool Line::pass(Wire& wire, bool isFromGame) {
    char bytes[65536];
    const ssize_t got = recv(isFromGame ? wire.game : wire.server, bytes, sizeof bytes, 0);
    if (got <= 0) return false;
    std::string& rest = isFromGame ? wire.in : wire.out;
    rest.append(bytes, size_t(got));
    if (wire.isWeb) { // small enough to come at once
        passOn(wire, isFromGame, std::exchange(rest, {}));
        return true;
    }
    while (!wire.isCut && rest.size() >= kHeader) {
        // A length below the header's would otherwise take nothing away and loop for ever. Of 30
        // bytes with a first length of 20, 10 stay until more arrive.
        const size_t length = std::max(size_t(number(rest, 0)), kHeader);
        if (rest.size() < length) break;
        const std::string message = rest.substr(0, length);
        rest.erase(0, length);
        passOn(wire, isFromGame, message);
    }
    return true;
}

void Line::passOn(Wire& wire, bool isFromGame, const std::string& message) {
    if (isFromGame && !wire.isWeb) {
        Json::Value& sent = arguments_[std::to_string(number(message, 2))];
        const Json::Value now = json::parse(message.substr(kHeader))["msg"];
        if (std::ranges::count(sent, now) == 0) sent.append(now);
    }
    const auto send = [&] {
        const int to = isFromGame ? wire.server : wire.game;
        if (::send(to, message.data(), message.size(), MSG_NOSIGNAL) < 0) wire.isCut = true;
    };
    if (!isTheMoment(wire, isFromGame, message)) return send();

    // On the way, the blow comes before the sending: a request is then dropped, an answer still
    // goes out unless the blow cut the wire. Otherwise the message is delivered first.
    const bool isUnderWay = blow_.moment == Asking || blow_.moment == Answering;
    if (!isUnderWay) send();
    std::this_thread::sleep_for(std::chrono::microseconds(blow_.microseconds));
    blow_.fall();
    isAwaited_ = false;
    hasFallen_ = true;
    if (isUnderWay && !isFromGame && !wire.isCut) send(); // an answer outlives the server
}

// For the last two moments the request only marks its wire, and the blow waits for the answer on
// that same wire. This rests on the order of the enum.
bool Line::isTheMoment(Wire& wire, bool isFromGame, const std::string& message) const {
    if (!isAwaited_) return false;
    const bool isAnswer = blow_.moment >= Answering;
    if (!isFromGame)
        return wire.isAsked && (wire.isWeb || ReplyId(number(message, 2)) ==
                                                  practice::replyTo(RequestId(std::stoi(blow_.request))));
    const std::string name =
        wire.isWeb ? message.substr(0, message.find('\r')) : std::to_string(number(message, 2));
    const bool isIt = wire.isWeb ? name.find('/' + blow_.request) != name.npos : name == blow_.request;
    if (isIt) wire.isAsked = isAnswer;
    return isIt && !isAnswer;
}
