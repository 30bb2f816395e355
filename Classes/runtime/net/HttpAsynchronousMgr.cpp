/*
 * Runs web requests on worker threads and delivers their replies from tick, at most one a tick.
 * Requests wait in one list, and of each service only the foremost is under way; whenever one
 * leaves the list, startNext must run, or those behind it stand still. The reply lies in finished_
 * while the callback runs and is cleared afterwards. Requests that aren't quiet also keep
 * LoadingMgr waiting until none of them is left.
 */
#include "Classes/runtime/net/HttpAsynchronousMgr.h"

#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/system/clock.h"

#include <curl/curl.h>

#include <algorithm>
#include <set>
#include <system_error>
#include <thread>

namespace {

void showError(int httpCode) {
    FlyWordView::showFlyWord(httpCode ? text("HttpAsynchronousMgr_HttpError", httpCode)
                                      : text("LoadingMgr_ObtainDataFail"));
}

// Nothing could be reached, and the game is not connected either. Who only keeps silent may answer the next
// time. A game that would begin anew would ask the same again, without end: there whoever has asked tells it.
bool isCutOff(const WebTransfer& transfer) {
    return transfer.curlCode != CURLE_OK && transfer.curlCode != CURLE_OPERATION_TIMEDOUT &&
           !TcpConnector::shared()->isConnected() && !DebugOption::shared()->getIsTestReconnect();
}

// The folder of an address: all services may live on one host.
std::string_view serviceOf(std::string_view url) {
    // The query goes first, as it may hold slashes of its own: "host/shop/list?back=a/b" gives
    // "host/shop".
    const std::string_view page = url.substr(0, url.find('?'));
    return page.substr(0, page.rfind('/'));
}

void startWorker(const std::shared_ptr<WebTransfer>& transfer) {
    try {
        // The thread shares ownership of the transfer, so the request may leave the list while the
        // worker still runs.
        std::thread([transfer] { transfer->run(); }).detach();
    } catch (const std::system_error&) {
        // Without a thread nobody else would set done; this way the next ticks find it as a failed
        // transfer instead of waiting for its time to run out.
        transfer->curlCode = CURLE_FAILED_INIT;
        transfer->done = true;
    }
}

} // namespace

void HttpAsynchronousMgr::getData(const std::string& url, const engine::Callback& callback,
                                  const std::string& userData) {
    add({.callback = callback, .userData = userData}, url, kSeconds);
}

void HttpAsynchronousMgr::getNews(const std::string& url, const engine::Callback& callback) {
    // The time makes the address differ between calls, so that no cache answers with an old copy.
    // The url must not have a query yet, as "?" is added here.
    getQuietly(formatString("%s?t=%d", url, engine::clock::milliseconds()), callback);
}

void HttpAsynchronousMgr::postData(const std::string& url, const std::string& form,
                                   const engine::Callback& callback, const std::string& userData) {
    add({.callback = callback, .userData = userData}, url, kSeconds, form);
}

void HttpAsynchronousMgr::getDataAnyway(const std::string& url, const engine::Callback& callback,
                                        const std::string& userData, int seconds) {
    // Still keeps the loading screen waiting, but failures show no message and never disconnect:
    // the callback has to look at the result itself.
    add({.callback = callback, .userData = userData, .calledAnyway = true}, url, seconds);
}

void HttpAsynchronousMgr::getQuietly(const std::string& url, const engine::Callback& callback,
                                     const std::string& userData) {
    add({.callback = callback, .userData = userData, .calledAnyway = true, .isQuiet = true}, url, kSeconds);
}

void HttpAsynchronousMgr::add(Request request, const std::string& url, int seconds,
                              const std::optional<std::string>& form) {
    request.transfer->url = url;
    request.transfer->form = form;
    request.transfer->seconds = seconds;
    // Time counts from here, not from the start of the transfer, so waiting behind others of the
    // same service uses it up too.
    request.giveUpAt = engine::clock::monotonic() + seconds;
    const bool isAwaited = !request.isQuiet;
    requests_.push_back(std::move(request));
    startNext();
    if (isAwaited) LoadingMgr::shared()->waitHttp();
}

void HttpAsynchronousMgr::startNext() {
    std::set<std::string_view> busy;
    for (Request& request : requests_) {
        // Of A/1, A/2 and B/1, the first and the last start; A/2 is refused by the set until A/1
        // has left the list. The exchange lets this run at any time without starting a transfer
        // twice.
        const bool isFirst = busy.insert(serviceOf(request.transfer->url)).second;
        if (isFirst && !std::exchange(request.isUnderWay, true)) startWorker(request.transfer);
    }
}

void HttpAsynchronousMgr::forgetWhoHasGone() {
    // Only quiet ones may vanish here: for the others LoadingMgr is waiting, and this way out
    // doesn't tell it that they are done.
    const auto hasGone = [](const Request& request) { return request.isQuiet && !request.callback; };
    if (std::erase_if(requests_, hasGone)) startNext();
}

// Many may be asked for at once, like the duels of a war. As long as their service answers, their time
// doesn't run out.
void HttpAsynchronousMgr::grantTime(const WebTransfer& answered) {
    for (Request& next : requests_) {
        // Counts anew from now, not on top of what was left. Requests that aren't quiet keep their
        // first limit.
        if (next.isQuiet && serviceOf(next.transfer->url) == serviceOf(answered.url))
            next.giveUpAt = engine::clock::monotonic() + next.transfer->seconds;
    }
}

// One at a time, also of those that have waited too long.
bool HttpAsynchronousMgr::takeFinished() {
    const double now = engine::clock::monotonic();
    const auto next = std::ranges::find_if(requests_, [now](const Request& request) {
        // A request may run out of time without ever having been started. If it is done by now,
        // its own result counts, however late.
        return request.transfer->done || request.giveUpAt <= now;
    });
    if (next == requests_.end()) return false;
    finished_ = std::move(*next);
    requests_.erase(next);
    if (!finished_.transfer->done) {
        // A late worker may still write into the old transfer, so the callback gets a fresh one
        // that nobody else touches.
        finished_.transfer = std::make_shared<WebTransfer>(); // the old one is the worker's
        finished_.transfer->curlCode = CURLE_OPERATION_TIMEDOUT;
    }
    return true;
}

void HttpAsynchronousMgr::tick() {
    forgetWhoHasGone();
    if (!takeFinished()) return;
    const WebTransfer& transfer = *finished_.transfer;
    // Any reply counts, even one with an error status, since it shows that the service answers.
    if (transfer.curlCode == CURLE_OK) grantTime(transfer);
    if (!finished_.calledAnyway) {
        if (isCutOff(transfer)) {
            // Whatever relies on the usual handling is dropped without its callback; those called
            // anyway stay and go on.
            std::erase_if(requests_, [](const Request& request) { return !request.calledAnyway; });
            finished_ = {};
            startNext();
            return SFGameSimulator::shared()->disconnect();
        }
        // Only a message: the callback below is called all the same and must cope with a failed
        // reply.
        if (transfer.httpCode != 200) showError(transfer.httpCode);
    }
    startNext();
    finished_.callback();
    finished_ = {};
    // Asked after the callback, so that a further request made in it keeps the loading screen up.
    // An empty list counts as all quiet.
    if (std::ranges::all_of(requests_, &Request::isQuiet)) LoadingMgr::shared()->recvHttp();
}
