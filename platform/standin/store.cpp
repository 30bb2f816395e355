#include "platform/standin/store.h"

#include "engine/base/aside.h"
#include "engine/base/json.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <random>

namespace platform {

namespace {

using Fields = std::initializer_list<std::pair<const char*, std::string>>;

size_t append(const char* bytes, size_t one, size_t count, void* reply) {
    constexpr size_t kLongest = 1 << 16;
    auto& text = *static_cast<std::string*>(reply);
    if (text.size() + count > kLongest) return 0; // ends the transfer
    text.append(bytes, one * count);
    return one * count;
}

int isOver(void* stop, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<const std::stop_token*>(stop)->stop_requested();
}

// The answer to a form, or null when none came that can be read.
Json::Value post(const std::string& url, const Fields& fields, const std::stop_token& stop) {
    constexpr long kSeconds = 10;
    CURL* const curl = curl_easy_init();
    if (!curl) return {};
    std::string form, reply;
    for (const auto& [name, value] : fields) {
        char* const escaped = curl_easy_escape(curl, value.c_str(), int(value.size()));
        form += (form.empty() ? "" : "&") + std::string(name) + "=" + (escaped ? escaped : "");
        curl_free(escaped);
    }
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, kSeconds);
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, form.c_str());
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, append);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, isOver);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &stop);
    const CURLcode code = curl_easy_perform(curl);
    curl_easy_cleanup(curl);
    if (code != CURLE_OK) engine::log("%s: %s", url, curl_easy_strerror(code));
    return code == CURLE_OK ? json::parse(reply) : Json::Value();
}

std::string makeName() { // nobody else has it
    std::random_device chance;
    std::string name;
    for (int i = 0; i < 4; ++i) name += engine::format("%08x", chance());
    return name;
}

// Another game of the same player may have changed them meanwhile, so each change begins with the file. One
// that can't be read may still tell somebody what has been paid for.
Json::Value readOrders(const std::string& file) {
    const std::string text = engine::readFile(file);
    const Json::Value orders = json::parse(text);
    if (!text.empty() && !orders.isArray())
        engine::log("%s can't be read, and is kept as %s", file, engine::putAside(file));
    return json::make(json::list<Json::Value>(orders));
}

bool keep(const std::string& file, const Json::Value& order) {
    const engine::FolderTurn turn(file);
    Json::Value orders = readOrders(file);
    orders.append(order);
    return engine::replaceFile(file, json::write(orders));
}

void forget(const std::string& file, const Json::Value& order) {
    const engine::FolderTurn turn(file);
    Json::Value left = Json::arrayValue;
    for (const Json::Value& known : readOrders(file)) {
        if (known["receipt"] != order["receipt"]) left.append(known);
    }
    engine::replaceFile(file, json::write(left));
}

// An order is done with when the server has paid it out, or says that it is worth nothing. Of a new one he
// may only not know yet: the request can still be on its way.
bool bring(const Json::Value& order, const std::string& address, const std::stop_token& stop) {
    constexpr int kPaid = 0, kSlowest = 3600;
    const Json::Value reply = post(address + "verify",
                                   {{"receipt", json::text(order, "receipt")},
                                    {"player", json::text(order, "player")},
                                    {"server", json::text(order, "server")}},
                                   stop);
    const Json::Value& result = json::member(reply, "result");
    const bool isNew = std::time(nullptr) - json::integer64(json::member(order, "begun")) < kSlowest;
    return result.isInt() && (result == kPaid || !isNew);
}

} // namespace

Store::~Store() {
    thread_.request_stop(); // while all that it uses is still there
    if (thread_.joinable()) thread_.join();
}

void Store::buy(const Customer& customer, const std::string& product) {
    if (!product.empty()) send({customer, product, {}});
}

void Store::deliver(const Customer& customer) {
    send({customer, {}, {}});
}

void Store::send(Errand errand) {
    errand.file = engine::files().getPrivateFolder() + "orders.json";
    const std::scoped_lock lock(mutex_);
    errands_.push_back(std::move(errand));
    if (!thread_.joinable()) thread_ = std::jthread([this](const std::stop_token& stop) { run(stop); });
    changed_.notify_one();
}

// It is on the device, with a name, before the store hears of it. What can't be kept there isn't bought.
Json::Value Store::order(const Errand& errand, const std::stop_token& stop) {
    Json::Value order;
    order["receipt"] = makeName();
    order["player"] = errand.customer.player;
    order["server"] = errand.customer.server;
    order["begun"] = Json::Int64(std::time(nullptr));
    if (!keep(errand.file, order)) return {};
    const Json::Value reply = post(errand.customer.address + "purchase",
                                   {{"product", errand.product},
                                    {"order", json::text(order, "receipt")},
                                    {"player", errand.customer.player},
                                    {"server", errand.customer.server}},
                                   stop);
    if (reply.isObject() && json::text(reply, "receipt").empty())
        forget(errand.file, order); // nothing is sold
    return reply;
}

void Store::run(const std::stop_token& stop) {
    using std::chrono::duration;
    constexpr duration<double> kSoonest(5), kLatest(300);
    const auto isWanted = [this] { return !errands_.empty(); };
    Errand errand;
    duration<double> pause(0); // until what is still open is asked for again; 0: nothing is
    std::unique_lock lock(mutex_);
    while (!stop.stop_requested()) {
        const bool isAsked = pause.count() ? changed_.wait_for(lock, stop, pause, isWanted)
                                           : changed_.wait(lock, stop, isWanted);
        if (stop.stop_requested()) return;
        errand.product.clear();
        if (isAsked) {
            errand = std::move(errands_.front());
            errands_.pop_front();
        }
        lock.unlock();

        const Json::Value reply = errand.product.empty() ? Json::Value() : order(errand, stop);
        // The store may take its time. The next purchase takes this one along.
        lock.lock();
        changed_.wait_for(lock, stop, duration<double>(std::clamp(json::real(reply, "seconds"), 0.0, 3600.0)),
                          isWanted);
        lock.unlock();
        bool isOpen = false;
        for (const Json::Value& order : readOrders(errand.file)) {
            bool isSettled = false;
            for (int times = std::clamp(json::integer(reply, "times"), 1, 9); times-- > 0;)
                isSettled |= bring(order, errand.customer.address, stop);
            if (isSettled)
                forget(errand.file, order);
            else
                isOpen = true;
        }
        pause = !isOpen ? duration<double>(0) : isAsked ? kSoonest : std::min(2 * pause, kLatest);
        lock.lock();
    }
}

} // namespace platform
