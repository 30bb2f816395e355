// Measures where the buttons stand at which the tutorial points, in every shape of the screen, and writes it
// down for the tutorial's table. After it: tools/tables/make
#include "tests/buttons.h"

#include "tests/host.h"

#include <cstdio>
#include <fstream>

namespace {

// How far a button strays from one corner when the screen changes its shape.
float stray(const std::vector<Places>& places, size_t corner) {
    float most = 0;
    for (const Places& other : places) most = std::max(most, (other[corner] - places[0][corner]).length());
    return most;
}

} // namespace

int main() {
    Stage::prepare();
    if (!std::freopen("tutorial_places.log", "w", stderr)) return 1; // the game's own log
    std::map<std::string, std::vector<Places>> buttons;
    for (const Size shape : kShapes) {
        for (const auto& [name, places] : findButtons(shape)) buttons[name].push_back(places);
    }

    std::ofstream file(SOURCE_FOLDER "/tools/tables/tutorial_places.txt");
    file << "# Written by bench/tutorial_places: a button's name | x | y in half pixels | the corner that it "
            "keeps to\n";
    bool isSound = true;
    for (const auto& [name, places] : buttons) {
        size_t best = 0;
        for (size_t corner = 1; corner < places[0].size(); ++corner) {
            if (stray(places, corner) < stray(places, best)) best = corner;
        }
        const Point at = places[0][best];
        file << engine::format("%-10s | %3d | %3d | %d\n", name, int(std::lround(at.x)),
                               int(std::lround(at.y)), int(best));
        if (stray(places, best) <= 1) continue;
        std::printf("\"%s\" keeps to no corner: the tutorial has to ask its screen where it is\n",
                    name.c_str());
        isSound = false;
    }
    return isSound ? 0 : 1;
}
