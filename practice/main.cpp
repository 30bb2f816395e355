// The practice server as a program: ./play starts it beside the game.
#include "practice/server.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace {

constexpr const char* kHelp = R"(tarroquin-practice [options]

  --port NUMBER    of the web services, 18080 unless told otherwise
  --save FILE      where players are kept; without it they are gone with the server
  --speed FACTOR   how much faster its time runs
  --talk           prints which requests it is asked
  --help
)";

} // namespace

int main(int count, char** words) {
    practice::Options options{.port = 18080};
    double speed = 1;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = words[i];
        const char* const value = i + 1 < count ? words[i + 1] : nullptr;
        if (name == "--talk") {
            options.talks = true;
            continue;
        }
        if (name == "--port" && value) {
            options.port = std::atoi(value);
        } else if (name == "--save" && value) {
            options.save = value;
        } else if (name == "--speed" && value) {
            speed = std::atof(value);
        } else {
            std::fputs(kHelp, stdout);
            return name == "--help" ? 0 : 2;
        }
        ++i;
    }

    // Asked to end, it ends in order, with all players saved.
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    practice::Server server(options);
    if (!server.isRunning()) {
        std::fprintf(stderr, "Port %d is taken, perhaps by another practice server.\n", options.port);
        return 1;
    }
    server.setSpeed(speed);
    std::printf("The practice server is at %s\n", server.url().c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
}
