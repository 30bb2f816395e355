/*
 * Reckons what one step of a science costs in merit and which academy level it asks for. Both
 * methods look up the kind in one table, which pairs a list of cost factors with the academy
 * levels that each level of the science takes. They reckon in 64 bits, cut the result to int only
 * at the end, and have an answer for a kind that the table lacks.
 */
#include "rules/ModelScienceDefine.h"

#include <algorithm>
#include <climits>
#include <cstdint>
#include <span>

namespace {

// What the base cost is multiplied with, by level. The last one holds for all higher levels.
constexpr int kSlow[] = {
    1,    2,    3,    4,    5,    6,    7,    8,    9,    10,   11,   12,   13,   14,   15,   16,   17,
    18,   19,   20,   32,   33,   34,   37,   38,   39,   41,   43,   44,   46,   57,   59,   61,   64,
    65,   68,   69,   72,   73,   76,   120,  125,  130,  135,  140,  145,  150,  155,  160,  165,  245,
    255,  265,  275,  285,  295,  305,  315,  325,  335,  415,  425,  435,  445,  455,  465,  475,  485,
    495,  505,  544,  552,  556,  564,  571,  576,  584,  588,  596,  602,  724,  739,  754,  769,  784,
    800,  850,  900,  950,  1000, 1050, 1100, 1150, 1200, 1250, 1300, 1350, 1400, 1450, 1500, 1560, 1620,
    1680, 1740, 1800, 1860, 1920, 1980, 2040, 2100, 2160, 2220, 2280, 2340, 2400, 2460, 2520, 2580, 2640,
    2700, 2760, 2830, 2900, 2970, 3040, 3110, 3180, 3250, 3320, 3390, 3460, 3530, 3600, 3670, 3740, 3810,
    3880, 3950, 4020, 4090, 4160, 4240, 4320, 4400, 4480, 4560, 4640, 4720, 4800, 4880,
};
constexpr int kFaster[] = {
    2,    4,    6,    8,    10,   12,   14,   16,   18,   20,   33,   37,   39,   43,   46,
    60,   64,   68,   72,   76,   124,  135,  145,  155,  165,  255,  275,  295,  295,  315,
    425,  435,  455,  465,  505,  552,  564,  576,  588,  602,  739,  769,  800,  900,  1000,
    1100, 1200, 1300, 1400, 1500, 1620, 1740, 1860, 1980, 2100, 2220, 2340, 2460, 2580, 2700,
    2830, 2970, 3110, 3250, 3390, 3530, 3670, 3810, 3950, 4090, 4240, 4400, 4560, 4720, 4880,
};
constexpr int kFastest[] = {
    5,   10,  15,   20,   38,   46,   65,   76,   134,  165,  285,  335,  455,  505,  571,
    602, 784, 1000, 1250, 1500, 1800, 2100, 2400, 2700, 3040, 3390, 3740, 4090, 4480, 4880,
};
// Each length times its kind's academy levels makes 150: 150 x 1, 75 x 2, 30 x 5. A factor lost or
// added stops the build here.
static_assert(std::size(kSlow) == 150 && std::size(kFaster) == 75 && std::size(kFastest) == 30);

struct Growth {
    std::span<const int> factors;
    int academyLevels; // for each level of the science
};
// The kind is the index, so the order matters.
constexpr Growth kGrowth[] = {{kSlow, 1}, {kFaster, 2}, {kFastest, 5}};

// Nothing for a kind that the game does not know.
const Growth* growthOf(int kind) {
    return kind >= 0 && kind < int(std::size(kGrowth)) ? &kGrowth[kind] : nullptr;
}

int saturated(int64_t number) {
    return int(std::clamp<int64_t>(number, INT_MIN, INT_MAX));
}

} // namespace

// Kind 1 with base 100 at level 10 takes the factor 33 and costs 3300. An unknown kind gives the
// base negated.
int ModelScienceDefine::getUpgradeNeedJunGong(int kind, int base, int level) {
    const Growth* const growth = growthOf(kind);
    if (!growth) return saturated(-int64_t(base));
    const size_t last = growth->factors.size() - 1;
    // Negative levels count as 0 before the cast; as size_t they would turn huge and pick the last
    // factor.
    return saturated(int64_t(base) * growth->factors[std::min(size_t(std::max(level, 0)), last)]);
}

// Kind 2 at level 4 needs (4 + 1) * 5 = 25, and so does an unknown kind.
int ModelScienceDefine::getUpgradeNeedJjcLevel(int kind, int level) {
    const Growth* const growth = growthOf(kind);
    return saturated((int64_t(level) + 1) * (growth ? growth->academyLevels : 5));
}
