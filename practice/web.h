// The web services: the settings document, accounts, names, notices, help, questions, payment channels and
// the version file.
#pragma once

#include "practice/world.h"

#include <thread>

namespace httplib {
class Server;
}

namespace practice {

class Web {
public:
    explicit Web(int port); // takes it; 0: a free one
    ~Web();
    void open(World& world); // from now on it answers

    int getPort() const { return port_; } // 0 when it is taken
    std::string url() const { return "http://127.0.0.1:" + std::to_string(port_); }

private:
    std::unique_ptr<httplib::Server> server_;
    int port_ = 0;
    std::thread thread_;
};

} // namespace practice
