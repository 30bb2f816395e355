/*
 * Starts the game in a desktop window. The options are read first, then the folders and the Java
 * side are set, and only then is the window opened, because its run() starts the game that uses
 * them. The exit code is 0 for --help, 2 for options that cannot be read and 1 when the window or
 * the game does not start.
 */
#include "engine/system/files.h"
#include "engine/system/java.h"
#include "engine/system/process.h"
#include "platform/desktop/window.h"
#include "platform/standin/java.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <malloc.h>
#include <sstream>

namespace {

constexpr const char* kHelp = R"(tarroquin [options]

  --size WIDTHxHEIGHT   of the window, 960x640 unless told otherwise. A window that is resized later shows the same,
                        as large as fits, until no other window is open in it.
  --data FOLDER         the game's pictures, texts and sounds
  --frames NUMBER       ends by itself after so many frames
  --help

Settings and mails are kept in $TARROQUIN_HOME or, when it is not set, where the desktop keeps such files.
)";

struct Options {
    int width = 960, height = 640, frames = 0;
    std::string data;

    // Takes words in pairs of name and value. With the program's own name a proper count is odd:
    // "--frames 60" makes 3. A single word left over is not looked at in the loop, but makes the
    // count even and is refused; so --help ends up here as false, and main() tells it apart.
    bool read(int count, char** words) {
        for (int i = 1; i + 1 < count; i += 2) {
            const std::string_view name = words[i];
            const char* const value = words[i + 1];
            if (name == "--data") {
                data = value;
            } else if (name == "--size") {
                char by = 0;
                // "800x600" gives 800, 'x' and 600. With "800" alone, the separator stays 0 and
                // the size is refused.
                std::istringstream(value) >> width >> by >> height;
                if (by != 'x' || width < 1 || height < 1) return false;
            } else if (name == "--frames") {
                // A word that is no number gives 0, which means no limit.
                frames = std::atoi(value);
            } else {
                return false;
            }
        }
        return count % 2 == 1;
    }
};

// The data lies beside the program or in a folder above it.
std::string findData() {
    char* const base = SDL_GetBasePath();
    std::filesystem::path folder = base ? base : ".";
    SDL_free(base);
    std::error_code error;
    // Climbs until only the root is left: from /opt/game/bin/ it tries bin, game and opt. The
    // error code keeps an unreadable folder from throwing.
    for (; folder.has_relative_path(); folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "data/fonts", error)) return folder / "data";
    }
    return "data";
}

std::string findHome() {
    // Set but empty counts as not set.
    if (const char* home = std::getenv("TARROQUIN_HOME"); home && *home) return home;
    char* const path = SDL_GetPrefPath("", "Tarroquin");
    const std::string home = path ? path : "";
    SDL_free(path);
    return home;
}

} // namespace

int main(int count, char** words) {
    mallopt(M_MMAP_THRESHOLD, 256 << 10); // or what pictures leave behind in the heap stays there
    Options options;
    if (!options.read(count, words)) {
        std::fputs(kHelp, stdout);
        return count == 2 && std::strcmp(words[1], "--help") == 0 ? 0 : 2;
    }
    engine::files().setResourceFolder(options.data.empty() ? findData() : options.data);
    engine::files().setPrivateFolder(findHome());
    // Static, so that the address handed to the engine stays valid after main()'s own variables
    // are gone.
    static platform::JavaStandIn java;
    engine::setJava(&java);

    platform::Window window(options.width, options.height);
    if (!window.isOpen() || !window.run(options.frames)) return 1;
    engine::endProcess();
}
