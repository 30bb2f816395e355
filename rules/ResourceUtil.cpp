/*
 * Each yield is a base scaled twice, by the city's land and then by the place's own share, and cut
 * to a whole number after each step.
 */
#include "rules/ResourceUtil.h"

namespace {

// The further a city lies from its capital, the richer the land; villages are poor.
int landOf(int base, int city) {
    if (city <= 99) return int(float(base) * 0.2f);
    const int rank = city % 100;
    // City 101 has rank 1 and gets 0.3 of the base, 106 gets 0.8, and 107 and beyond get all of
    // it.
    return rank > 6 ? base : int(float(base) * (float(rank) * 0.1f + 0.2f));
}

int yieldOf(int base, int city, float share) {
    return int(float(landOf(base, city)) * share);
}

} // namespace

int ResourceUtil::getFarmlandGridOutPut(int base, int city, int grid) {
    const float share = grid == 0               ? 1.0f
                        : grid == 1             ? 0.9f
                        : grid > 1 && grid <= 9 ? float(10 - grid) * 0.05f + 0.35f
                                                : 0.35f;
    return yieldOf(base, city, share);
}

int ResourceUtil::getSliverMineGridOutPut(int base, int city, int page, int grid) {
    // Veins run on across the pages: grid 2 of page 1 is vein 18 and yields 0.4.
    const int vein = page * GRIDS + grid;
    const float share = vein == 0                 ? 1.0f
                        : vein == 1               ? 0.9f
                        : vein == 2               ? 0.8f
                        : vein > 2 && vein <= 8   ? float(9 - vein) * 0.05f + 0.45f
                        : vein == 9 || vein == 10 ? 0.45f
                                                  : 0.4f;
    return yieldOf(base, city, share);
}

int ResourceUtil::compareLand(int city, int home) {
    constexpr int kBase = 1000;
    // City 107 seen from a village: 100 * 1000 / 200 - 100 = 400. The divisor is at least 200.
    return 100 * landOf(kBase, city) / landOf(kBase, home) - 100;
}

int ResourceUtil::getCitySliverMinePageNum(int city) {
    if (city <= 2) return 0;
    const int rank = city % 100;
    // 101 has six pages, 105 and 106 have two each.
    return rank > 6 ? 1 : rank == 6 ? 2 : 7 - rank;
}
