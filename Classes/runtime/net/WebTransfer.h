// One exchange with a web server, on the thread of whoever runs it. Only http and https: no address from
// outside reaches anything else.
#pragma once

#include <atomic>
#include <optional>
#include <string>

struct WebTransfer {
    std::string url;
    std::optional<std::string> form; // posted; without one the address is fetched, and redirects are followed
    int seconds = 30;                // the longest that it may take

    // What came of it.
    std::string result; // the reply's body, of an error page too
    int curlCode = 0;   // 0 when there is a reply
    int httpCode = 0;   // 0 when there is none
    std::atomic<bool> done = false;

    void run();
};
