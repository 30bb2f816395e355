// A web server for tests, on a free port of this machine: gives each path the answer that the test has set,
// 404 to all others, and notes what it was asked.
#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class WebServer {
public:
    struct Request {
        std::string method, path, query, body;
    };
    struct Answer {
        std::string body = {};
        int status = 200;
        std::string header = {}; // lines of it: "Location: /there\r\n"
        bool comes = true;       // else the connection stays open and silent
    };

    WebServer();
    ~WebServer();
    WebServer(const WebServer&) = delete;

    std::string url(const std::string& path = "/") const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }
    void set(const std::string& path, const Answer& answer);
    std::vector<Request> getRequests() const;

private:
    void run();
    void serve(int client);

    int listener_ = -1, port_ = 0;
    mutable std::mutex mutex_;
    std::map<std::string, Answer> answers_;
    std::vector<Request> requests_;
    std::vector<int> silent_; // connections
    std::thread thread_;
};
