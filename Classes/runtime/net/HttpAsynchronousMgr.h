// Requests to the web services: accounts, name checks, notices, help pages, battle reports.
//
//     HttpAsynchronousMgr::shared()->getData(url, {this, &NoticeView::receive});
//     ...
//     void NoticeView::receive() {
//         HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
//         if (http->getHttpCode() == 200) show(json::parse(http->getResult()));
//     }
//
// They run one after another, under the busy overlay until the last is done. A function whose object has gone
// is left out. When nothing could be reached, it is not called either and the player reads that the
// connection is broken; but while the game connection stands, that is an error like any other, with status 0.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/net/WebTransfer.h"
#include "engine/base/callback.h"

#include <deque>
#include <memory>

class HttpAsynchronousMgr : public Singleton<HttpAsynchronousMgr> {
public:
    void getData(const std::string& url, const engine::Callback& callback, const std::string& userData = {});
    void getFresh(const std::string& url, const engine::Callback& callback); // past every cache
    void postData(const std::string& url, const std::string& form, const engine::Callback& callback,
                  const std::string& userData = {});
    // The function is called in any case: for who knows a second address.
    void getDataAnyway(const std::string& url, const engine::Callback& callback);
    void tick();

    // The request that has just finished.
    const std::string& getResult() const { return finished_.transfer->result; }
    int getHttpCode() const { return finished_.transfer->httpCode; }
    int getCURLcode() const { return finished_.transfer->curlCode; }
    const std::string& getUserData() const { return finished_.userData; }

private:
    struct Request {
        // Shared with the worker, which may come to its end long after the request has been given up.
        std::shared_ptr<WebTransfer> transfer = std::make_shared<WebTransfer>();
        engine::Callback callback;
        std::string userData = {};
        bool calledAnyway = false;
    };
    void add(Request request, const std::string& url, const std::optional<std::string>& form = {});
    void startNext();

    std::deque<Request> requests_; // the first one is under way
    Request finished_;
};

// Fetches while the game stands still, 30 seconds at most.
class SFHttpMgr {
public:
    // Whatever the server says, also an error page; empty when nothing could be reached.
    static std::string getData(const std::string& url);
};
