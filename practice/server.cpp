/*
 * Binds the save's hold, the world, the game and the web door into one server, and lets its owner
 * steer it while it runs. Nearly all calls take the world's mutex, change or read the world, and
 * wake the game where it has to look again. Without the hold or a port there are no parts, and the
 * server counts as not running.
 */
#include "practice/server.h"

#include "practice/game.h"
#include "practice/web.h"

namespace practice {

struct Server::Parts {
    Parts(const Options& options, std::unique_ptr<Web> door, std::unique_ptr<Hold> hold)
        : hold(std::move(hold)), world(options), game(world), web(std::move(door)) {
        web->open(world);
    }
    // This runs before any member goes: the world is marked as ended and saved, and whoever waits
    // on a fault is woken. The mutex is free again before the members are destroyed.
    ~Parts() {
        const std::scoped_lock lock(world.mutex);
        world.ended = true;
        world.saveAll();
        world.faultsChanged.notify_all();
    }

    // Members go in reverse order: first the web, then the game and the world, and the hold last,
    // so no other server gets the save while this one can still write it.
    std::unique_ptr<Hold> hold;
    World world;
    Game game;
    std::unique_ptr<Web> web;
};

// Whoever has the port or the save may still be writing the players that are to be read.
Server::Server(Options options) {
    auto hold = std::make_unique<Hold>(options.save);
    if (!hold->isGranted()) return; // before the port: the library never gives back one that it hasn't served
    auto web = std::make_unique<Web>(options.port);
    if (web->getPort()) parts_ = std::make_unique<Parts>(options, std::move(web), std::move(hold));
}
Server::~Server() = default;

bool Server::isRunning() const {
    return parts_ != nullptr;
}
std::string Server::url(const std::string& path) const {
    return parts_->web->url() + path;
}

void Server::fail(const std::string& service, Fault fault) {
    const std::scoped_lock lock(parts_->world.mutex);
    // Fault::None is stored like the others; the notice lets those who wait look again.
    parts_->world.faults[service] = fault;
    parts_->world.faultsChanged.notify_all();
    parts_->game.wake();
}

void Server::answer(const std::string& service, const Json::Value& with) {
    const std::scoped_lock lock(parts_->world.mutex);
    if (with.isNull()) {
        parts_->world.answers.erase(service);
    } else {
        parts_->world.answers[service] = with;
    }
}

void Server::push(ReplyId message, const Json::Value& msg) {
    const std::scoped_lock lock(parts_->world.mutex);
    // One entry is queued for each saved player.
    for (const Json::Value& player : parts_->world.document["players"])
        parts_->world.pushes.push_back({Info(player["playerInfo"]).id, message, msg});
    parts_->game.wake();
}

int64_t Server::now() const {
    const std::scoped_lock lock(parts_->world.mutex);
    return parts_->world.now();
}

void Server::jump(double seconds) {
    const std::scoped_lock lock(parts_->world.mutex);
    parts_->world.clock.jump(seconds);
    parts_->game.wake();
}

void Server::setSpeed(double factor) {
    const std::scoped_lock lock(parts_->world.mutex);
    parts_->world.clock.setSpeed(factor);
}

void Server::setup(const std::function<void(Json::Value&)>& change) {
    const std::scoped_lock lock(parts_->world.mutex);
    change(parts_->world.setup);
}

void Server::edit(const std::function<void(Json::Value&)>& change) {
    const std::scoped_lock lock(parts_->world.mutex);
    // It runs under the mutex, so whatever else needs the world waits until it returns.
    change(parts_->world.document);
    parts_->world.realm.forget();
    // The names are a copy, so the loop doesn't depend on the document staying as it is.
    for (const std::string& id : parts_->world.document["players"].getMemberNames())
        parts_->world.player(std::atoi(id.c_str()));
    parts_->game.wake();
}

Json::Value Server::document() const {
    const std::scoped_lock lock(parts_->world.mutex);
    // A copy, made before the mutex is released.
    return parts_->world.document;
}

} // namespace practice
