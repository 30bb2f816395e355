// The practice server as a program: ./play starts it beside the game.
#include "practice/grown.h"
#include "practice/save.h"
#include "practice/server.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <optional>
#include <string_view>
#include <utility>

namespace {

constexpr const char* kHelp = R"(tarroquin-practice [options]

  --port NUMBER    of the web services, 18080 unless told otherwise
  --save FILE      where players are kept; without it they are gone with the server
  --speed FACTOR   how much faster its time runs
  --hour HOUR      0 to 23: begins at the next such hour
  --season SEASON  spring, summer, autumn or winter, which in the game are a day each
  --store MOOD     refuses, silent or late: what its store does when somebody buys gold there. Late is half a
                   minute later, and the receipt comes twice; the gold does not
  --skip-tutorial  new players know the game already
  --level NUMBER   new players have come so far, and know the game; the world has aged as well
  --talk           prints which requests it is asked
  --await          starts none, but waits until one answers; with --save, the one that keeps that file
  --help

The hour before the great events:
  --season spring --hour 13    lords challenge one another for the throne; the princes fight at 21:30
  --season summer --hour 20    the war of the three kingdoms: sign up until 20:50
  --season autumn --hour 20    the battle of the silver mines
  --season winter --hour 21    the year's prizes of the arena
  --season spring --hour 19    sieges, as on each evening but in winter: sign up until 20:00

While another server has its port or its file, it waits and then goes on with what that one has saved.
)";

// "confirms" is what the store does unless told otherwise. The help leaves it out, but --store
// takes it as well.
constexpr std::string_view kMoods[] = {"confirms", "refuses", "silent", "late"};
constexpr timespec kMoment{0, 20'000'000}; // a player who starts the game now does not notice

// Also right after the start, and while the last game's server is about to end. Another game may be open for
// as long as it likes.
bool awaitServer(int port, const std::string& save) {
    // A thousand moments of 20 ms: at least 20 seconds without an answer before it gives up.
    constexpr int kPatience = 1000; // moments
    bool isTold = false;
    for (int moment = 0; moment < kPatience; ++moment) {
        if (practice::isServing(port)) {
            // With a file named, an answer at the port is not enough. Unless somebody also holds
            // that file, the server there belongs to another game.
            if (save.empty() || practice::Hold::isTaken(save)) return true;
            if (!std::exchange(isTold, true))
                std::fputs("Another game is open. This one opens when that one has ended.\n", stderr);
            // Patience counts only the silence since the last answer, so this wait has no end
            // while the other game's server keeps answering.
            moment = 0;
        }
        nanosleep(&kMoment, nullptr);
    }
    std::fprintf(stderr, "No practice server answers at port %d; another program may have taken it.\n", port);
    return false;
}

// The season's place in the year, from 0: "autumn" gives 2. An unknown word gives -1, which
// Command::read() refuses.
int seasonOf(std::string_view word) {
    constexpr std::string_view kSeasons[] = {"spring", "summer", "autumn", "winter"};
    const auto season = std::ranges::find(kSeasons, word);
    return season == std::end(kSeasons) ? -1 : int(season - std::begin(kSeasons));
}

// What the command line asks for. The options go to the server as it is made; speed, mood, level
// and skipsTutorial are handed over once it runs.
struct Command {
    practice::Options options{.port = 18080, .start = 0};
    double speed = 1;
    const char* mood = "confirms"; // the store's
    int level = 1;                 // of new players
    bool skipsTutorial = false, awaits = false;

    bool read(int count, char** words) { // false for what nobody knows, or what lacks its value
        // Word 0 is the program itself. An option with a value moves i one further; where that
        // reaches count, as with --port for the last word, it is refused before any value is
        // looked at.
        for (int i = 1; i < count; ++i) {
            const std::string_view name = words[i];
            if (name == "--talk")
                options.talks = true;
            else if (name == "--await")
                awaits = true;
            else if (name == "--skip-tutorial")
                skipsTutorial = true;
            else if (++i == count || !read(name, words[i]))
                return false;
        }
        return true;
    }

private:
    bool read(std::string_view name, const char* value) {
        if (name == "--port") {
            options.port = std::atoi(value);
        } else if (name == "--save") {
            options.save = value;
        } else if (name == "--speed") {
            speed = std::atof(value);
        } else if (name == "--hour") {
            // 30 becomes 23, and a word that is no number becomes 0, since atoi() makes 0 of it.
            options.hour = std::clamp(std::atoi(value), 0, 23);
        } else if (name == "--season") {
            options.season = seasonOf(value);
            return options.season >= 0;
        } else if (name == "--level") {
            level = std::atoi(value);
            options.days = practice::worldAgeFor(level);
            skipsTutorial = true;
        } else if (name == "--store") {
            // Only the pointer is kept, which is enough: the words of the command line last as
            // long as the program.
            mood = value;
            // As a string_view the value is compared by its letters; two char pointers would be
            // compared by address.
            return std::ranges::count(kMoods, std::string_view(value)) > 0;
        } else {
            return false;
        }
        return true;
    }
};

} // namespace

int main(int count, char** words) {
    Command command;
    if (!command.read(count, words)) {
        std::fputs(kHelp, stdout);
        // read() does not know --help either, so whoever asks for it comes here too. Only the exit
        // code tells him from somebody who mistyped: 0 instead of 2.
        return std::count(words, words + count, std::string_view("--help")) ? 0 : 2;
    }
    const practice::Options& options = command.options;
    if (command.awaits) return awaitServer(options.port, options.save) ? 0 : 1;

    // Asked to end, it ends in order, with all players saved.
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    // This has to come before the server is made, because a new thread inherits the mask of the
    // one that starts it. A blocked signal stays pending until sigtimedwait() or sigwait() below
    // takes it.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    std::optional<practice::Server> server;
    // Each further round destroys the server that could not run and then makes another. isNew
    // holds in the first round only, so the message appears once.
    for (bool isNew = true; !server.emplace(options).isRunning(); isNew = false) {
        if (isNew)
            std::fprintf(stderr,
                         "Another server has port %d or the same file. This one begins when that one ends.\n",
                         options.port);
        // Both the pause between two tries and the way out: it returns the signal's number, or -1
        // after 20 ms without one.
        if (sigtimedwait(&ends, nullptr, &kMoment) > 0) return 0;
    }
    server->setSpeed(command.speed);
    // The keys must stay as their readers spell them: loginRewards(), for one, looks for
    // newcomersLevel.
    server->setup([&](Json::Value& setup) {
        setup["store"]["answer"] = command.mood;
        setup["skipsTutorial"] = command.skipsTutorial;
        setup["newcomersLevel"] = command.level;
    });
    std::printf("The practice server is at %s\n", server->url().c_str());
    // Into a pipe or a file stdout is buffered in blocks, and the address would stay unseen while
    // the program waits below.
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
}
