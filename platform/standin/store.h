// The device's store, where there is none: it buys from the practice server's, which confirms at once and
// takes no money, and brings the game's server the receipt. All that goes on beside the game, which waits for
// nothing.
//
// An order is its buyer's, whoever plays when it is delivered. It has a name and stands in "orders.json"
// before the store hears of it, and until the server has settled it. So it can be asked for whatever has got
// lost: every few seconds, and at each start.
#pragma once

#include <json/value.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

namespace platform {

class Store {
public:
    struct Customer {
        std::string player, server; // their ids
        std::string address;        // where the server's side of the store is
    };

    ~Store();
    void buy(const Customer& customer, const std::string& product);
    void deliver(const Customer& customer); // what is still on the device

private:
    struct Errand {
        Customer customer;
        std::string product; // empty: nothing new
        std::string file;
    };
    void send(Errand errand);
    static Json::Value order(const Errand& errand, const std::stop_token& stop); // the store's answer
    void run(const std::stop_token& stop);

    std::mutex mutex_;
    std::condition_variable_any changed_;
    std::deque<Errand> errands_;
    std::jthread thread_; // from the first errand on
};

} // namespace platform
