// Requests to the web services: accounts, name checks, notices, help pages, battle reports.
//
//     HttpAsynchronousMgr::shared()->getData(url, {this, &NoticeView::receive});
//     ...
//     void NoticeView::receive() {
//         HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
//         if (http->getHttpCode() == 200) show(json::parse(http->getResult()));
//     }
//
// Each service answers its requests one after another, and no service waits for another one. Meanwhile the
// busy overlay is shown. A function whose object has gone is left out. Who gets no answer is called with
// status 0. But where a lost connection ends the game, the player reads that it is lost when nothing could be
// reached and the game isn't connected either.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/WebTransfer.h"
#include "engine/base/callback.h"

#include <deque>
#include <memory>

class HttpAsynchronousMgr : public Singleton<HttpAsynchronousMgr> {
public:
    void getData(const std::string& url, const engine::Callback& callback, const std::string& userData = {});
    // What the player hasn't asked for: past every cache, without the overlay, and he hears of no failure.
    void getNews(const std::string& url, const engine::Callback& callback);
    void postData(const std::string& url, const std::string& form, const engine::Callback& callback,
                  const std::string& userData = {});
    // The function is called in any case, and the player reads only what it tells him: for who knows a way
    // on.
    void getDataAnyway(const std::string& url, const engine::Callback& callback,
                       const std::string& userData = {}, int seconds = kSeconds);
    // The same without the busy overlay, for who shows by himself that he waits. When he goes, nobody waits
    // for his answers any more.
    void getQuietly(const std::string& url, const engine::Callback& callback,
                    const std::string& userData = {});
    void tick();

    // The request that has just finished, for the function that it calls. Afterwards there is none, as if no
    // answer had come: nobody reads another one's by mistake.
    const std::string& getResult() const { return finished_.transfer->result; }
    int getHttpCode() const { return finished_.transfer->httpCode; }
    int getCURLcode() const { return finished_.transfer->curlCode; }
    const std::string& getUserData() const { return finished_.userData; }

private:
    static constexpr int kSeconds = 30; // the longest wait for an answer

    struct Request {
        // Shared with the worker, which may come to its end long after the request has been given up.
        std::shared_ptr<WebTransfer> transfer = std::make_shared<WebTransfer>();
        engine::Callback callback;
        std::string userData = {};
        bool calledAnyway = false, isQuiet = false;
        double giveUpAt = 0;
        bool isUnderWay = false;
    };
    void add(Request request, const std::string& url, int seconds,
             const std::optional<std::string>& form = {});
    void startNext();
    void forgetWhoHasGone();
    bool takeFinished();
    void grantTime(const WebTransfer& answered);

    std::deque<Request> requests_; // the first one to each service is under way
    Request finished_;
};
