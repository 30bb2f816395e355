#include "Classes/runtime/net/HttpAsynchronousMgr.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/FlyWordView.h"

#include <curl/curl.h>

#include <system_error>
#include <thread>

namespace {

void showError(int httpCode) {
    FlyWordView::showFlyWord(text("HttpAsynchronousMgr_HttpError", httpCode));
}

// Nothing could be reached, and the game is not connected either.
bool isCutOff(const WebTransfer& transfer) {
    return transfer.curlCode != CURLE_OK && !TcpConnector::shared()->isConnected();
}

} // namespace

void HttpAsynchronousMgr::getData(const std::string& url, const engine::Callback& callback,
                                  const std::string& userData) {
    add({.callback = callback, .userData = userData}, url);
}

void HttpAsynchronousMgr::getFresh(const std::string& url, const engine::Callback& callback) {
    getData(formatString("%s?t=%d", url, engine::clock::milliseconds()), callback);
}

void HttpAsynchronousMgr::postData(const std::string& url, const std::string& form,
                                   const engine::Callback& callback, const std::string& userData) {
    add({.callback = callback, .userData = userData}, url, form);
}

void HttpAsynchronousMgr::getDataAnyway(const std::string& url, const engine::Callback& callback) {
    add({.callback = callback, .calledAnyway = true}, url);
}

void HttpAsynchronousMgr::add(Request request, const std::string& url,
                              const std::optional<std::string>& form) {
    request.transfer->url = url;
    request.transfer->form = form;
    requests_.push_back(std::move(request));
    if (requests_.size() == 1) startNext();
    LoadingMgr::shared()->waitHttp();
}

void HttpAsynchronousMgr::startNext() {
    if (requests_.empty()) return;
    const std::shared_ptr<WebTransfer> transfer = requests_.front().transfer;
    try {
        std::thread([transfer] { transfer->run(); }).detach();
    } catch (const std::system_error&) {
        transfer->curlCode = CURLE_FAILED_INIT;
        transfer->done = true;
    }
}

void HttpAsynchronousMgr::tick() {
    if (requests_.empty() || !requests_.front().transfer->done) return;
    finished_ = std::move(requests_.front());
    requests_.pop_front();

    const WebTransfer& transfer = *finished_.transfer;
    if (isCutOff(transfer) && !finished_.calledAnyway) {
        requests_.clear();
        return SFGameSimulator::shared()->disconnect();
    }
    startNext();
    if (transfer.httpCode != 200) showError(transfer.httpCode);
    finished_.callback();
    if (requests_.empty()) LoadingMgr::shared()->recvHttp();
}

std::string SFHttpMgr::getData(const std::string& url) {
    WebTransfer transfer;
    transfer.url = url;
    transfer.run();
    if (isCutOff(transfer)) {
        SFGameSimulator::shared()->disconnect();
    } else if (transfer.curlCode != CURLE_OK) {
        showError(0);
    }
    return transfer.result;
}
