/*
 * Queues what a kit reports under a lock and delivers it in tick(), so that listeners are called
 * on the thread that ticks, whichever thread it came from.
 */
#include "engine/system/voice.h"

#include <utility>

namespace gotyeapi {

namespace {

GotyeAPI silent;
GotyeAPI* current = &silent;

} // namespace

GotyeAPI* GotyeAPI::getInstance() {
    return current;
}

void GotyeAPI::setInstance(GotyeAPI* kit) {
    current = kit ? kit : &silent;
}

void GotyeAPI::login(const std::string&) {
    tell([](GotyeDelegate& listener) { listener.onLogin(0); });
}

void GotyeAPI::tell(News news) {
    const std::lock_guard lock(mutex_);
    news_.push_back(std::move(news));
}

void GotyeAPI::tick() {
    // Swapped out first, so the lock is free while listeners run: one that calls login() gets to
    // tell(), which locks the same mutex.
    std::vector<News> news;
    {
        const std::lock_guard lock(mutex_);
        news.swap(news_);
    }
    for (const News& one : news) {
        // A copy of the set, so a listener may add or remove listeners without upsetting this
        // loop.
        for (GotyeDelegate* listener : std::set(listeners_)) one(*listener);
    }
}

} // namespace gotyeapi
