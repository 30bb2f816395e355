#include "rules/ModelEquipmentDefine.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

using Define = ModelEquipmentDefine;

// Goods that nobody wears have the last column's.
int entry(const int (&table)[Define::COLOR_COUNT][Define::TYPE_COUNT], int color, int type) {
    return table[std::clamp(color, 0, Define::COLOR_COUNT - 1)][std::clamp(type, 0, Define::TYPE_COUNT - 1)];
}

int toInt(double number) {
    return int(std::clamp(number, -2147483648.0, 2147483647.0));
}

// To which the silver in one piece would have strengthened the other. No smith comes further than that one
// did.
int getLevelFor(const Define::Piece& piece, const Define::Piece& paid) {
    int64_t silver = 0;
    for (int level = 1; level < paid.level; ++level) silver += Define::getPrice(paid.color, paid.type, level);
    int level = 1;
    while (level < paid.level && (silver -= Define::getPrice(piece.color, piece.type, level)) >= 0) ++level;
    return level;
}

} // namespace

int ModelEquipmentDefine::getMainAttributeValue(int color, int type, int initial, int level) {
    return toInt(initial + (level - 1.0) * entry(GROWTH, color, type));
}

int ModelEquipmentDefine::getPrice(int color, int type, int level) {
    // Steps every 10, 25, 30, 40 and 90 levels make the price rise faster; from level 100 on it climbs
    // steeply.
    level = std::max(level, 0);
    const double hundreds = level / 100.0;
    const double steps = (level / 100) * hundreds * hundreds * hundreds * level +
                         double(level) * (level / 90) + double(level) * (level / 40) + (level / 30) * 30.0 +
                         (level / 25) * 5.0 + (level / 10) * 2.0 + level;
    return toInt(std::trunc(steps) * entry(UPGRADE_BASE_COST, color, type));
}

bool ModelEquipmentDefine::exchangeLevels(Piece& worn, Piece& next) {
    const bool isAsFine = next.color == worn.color;
    if (next.type != worn.type || next.color < worn.color || (!isAsFine && next.initial <= worn.initial))
        return false;
    const int level = getLevelFor(next, worn);
    if (level <= next.level) return false;
    worn.level = getLevelFor(worn, next);
    next.level = level;
    return true;
}
