#include "platform/standin/store.h"

#include "engine/base/json.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>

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

// An order is done with when the server has said something about its receipt, be it that it is worth nothing.
bool bring(const Json::Value& order, const std::string& address, const std::stop_token& stop) {
    bool isAnswered = false;
    for (int times = std::clamp(json::integer(order, "times"), 1, 9); times-- > 0;) {
        const Json::Value reply = post(address + "verify",
                                       {{"receipt", json::text(order, "receipt")},
                                        {"player", json::text(order, "player")},
                                        {"server", json::text(order, "server")}},
                                       stop);
        isAnswered |= json::member(reply, "result").isInt();
    }
    return isAnswered;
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

void Store::run(const std::stop_token& stop) {
    const auto isWanted = [this] { return !errands_.empty(); };
    std::unique_lock lock(mutex_);
    while (changed_.wait(lock, stop, isWanted) && !stop.stop_requested()) {
        const auto [customer, product, file] = std::move(errands_.front());
        errands_.pop_front();
        lock.unlock();

        Json::Value orders = json::make(json::list<Json::Value>(json::parse(engine::readFile(file))));
        if (!product.empty()) {
            const Fields who = {
                {"product", product}, {"player", customer.player}, {"server", customer.server}};
            Json::Value order = post(customer.address + "purchase", who, stop);
            if (!json::text(order, "receipt").empty()) {
                order["player"] = customer.player;
                order["server"] = customer.server;
                orders.append(order);
                engine::replaceFile(file, json::write(orders));

                // The store may take its time. The next purchase takes this one along.
                lock.lock();
                const double seconds = std::clamp(json::real(order, "seconds"), 0.0, 3600.0);
                changed_.wait_for(lock, stop, std::chrono::duration<double>(seconds), isWanted);
                lock.unlock();
            }
        }
        Json::Value left = Json::arrayValue;
        for (const Json::Value& order : orders) {
            if (!bring(order, customer.address, stop)) left.append(order);
        }
        if (left != orders) engine::replaceFile(file, json::write(left));
        lock.lock();
    }
}

} // namespace platform
