/*
 * Mixes two pictures of a map, at war and won, pixel by pixel. A small third picture tells which
 * army each cell belongs to; peaceAfter() turns it into shares of peace and softens them, and
 * paintLand() blends by these shares. landAfter() keeps the last result as a texture, since the
 * mixing goes through the whole picture.
 */
#include "Classes/campaign/MapLand.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/Singleton.h"

#include <algorithm>

using namespace engine;

namespace {

// How much of each cell is at peace, 0 to 256. At its edges war and peace run into one another.
struct Peace {
    int columns = 0, rows = 0;
    std::vector<int> parts;

    // Beyond the border the nearest cell answers, so the callers need no checks there. There must
    // be at least one cell.
    int at(int x, int y) const {
        return parts[size_t(std::clamp(y, 0, rows - 1) * columns + std::clamp(x, 0, columns - 1))];
    }
};

Peace peaceAfter(int map, const std::vector<bool>& beaten) {
    const Image turns = Image::load(formatString("map_turns_%d.png", map)); // as grey as the army's place
    Peace peace{turns.width, turns.height, {}};
    for (size_t i = 0; i < turns.pixels.size(); i += 4) {
        // The first of a pixel's four bytes is the army's place. A value beyond the list belongs
        // to nobody and stays at war.
        const size_t army = turns.pixels[i];
        peace.parts.push_back(army < beaten.size() && beaten[army] ? 256 : 0);
    }
    // The sums must read the unsoftened cells; without the copy, cells already changed would flow
    // into their neighbours.
    const Peace sharp = peace;
    for (size_t i = 0; i < peace.parts.size(); ++i) {
        const int x = int(i) % peace.columns, y = int(i) / peace.columns;
        int sum = 0;
        for (int k = 0; k < 9; ++k) sum += sharp.at(x + k % 3 - 1, y + k / 3 - 1);
        // The mean of the cell and its eight neighbours: with three of the nine at peace it is 768
        // / 9 = 85.
        peace.parts[i] = sum / 9;
    }
    return peace;
}

class SeenLand : public Singleton<SeenLand> {
public:
    int map = -1;
    std::vector<bool> beaten;
    Ref<Texture> picture;
};

} // namespace

Image paintLand(int map, const std::vector<bool>& beaten) {
    Image land = Image::load(formatString("map_%d.webp", map));
    const Image won = Image::load(formatString("map_won_%d.webp", map));
    const Peace peace = peaceAfter(map, beaten);
    if (peace.parts.empty() || land.width != won.width || land.height != won.height) return {};

    // Cells are square, so the width alone gives their size. It must be even and at least 2, for
    // the loops below go by half cells.
    const int cell = land.width / peace.columns;
    for (int y = 0; y < land.height; ++y) {
        // With cells of 16, y = 20 gives row 1 and down 12: it lies 12 past the middle of row 0,
        // so row 0 weighs 4 and row 1 weighs 12.
        const int row = (y + cell / 2) / cell, down = (y + cell / 2) % cell; // between the middles of cells
        const auto between = [&](int column) {
            return peace.at(column, row - 1) * (cell - down) + peace.at(column, row) * down;
        };
        for (int x = 0; x < land.width; x += cell / 2) {
            const int column = (x + cell / 2) / cell;
            const int left = between(column - 1), right = between(column);
            // All four cells around are at war, so the pixels stay as they are.
            if (left + right == 0) continue;
            for (int i = x; i < std::min(x + cell / 2, land.width); ++i) {
                const int along = (i + cell / 2) % cell;
                // Both weights add up to cell each way, so dividing by its square brings the share
                // back to 0 to 256.
                const int part = (left * (cell - along) + right * along) / (cell * cell);
                const size_t pixel = size_t(4 * (y * land.width + i));
                // Three colours only; the fourth byte stays that of the land at war.
                for (size_t c = pixel; c < pixel + 3; ++c) {
                    const int war = land.pixels[c];
                    // At 256 it is exactly the won land. From war 200 to won 100 at a share of 128
                    // it gives 150.
                    land.pixels[c] = uint8_t(war + (won.pixels[c] - war) * part / 256);
                }
            }
        }
    }
    return land;
}

Texture* landAfter(int map, const std::vector<bool>& beaten) {
    SeenLand& seen = *SeenLand::shared();
    // Both must match, for the same list can belong to two maps. The texture belongs to SeenLand,
    // which lets go of it when another one is painted.
    if (seen.map != map || seen.beaten != beaten) {
        seen.picture = Texture::create(paintLand(map, beaten));
        seen.map = map;
        seen.beaten = beaten;
    }
    return seen.picture;
}
