// The numbers that all pieces of gear share: what a level of strengthening adds, and what it costs. The game
// shows them, and whoever decides battles reckons with them.
#pragma once

class ModelEquipmentDefine {
public:
    // The slots of a hero, and with them the types of what can be worn.
    enum { WEAPOND_TYPE, ARMOR_TYPE, HORSE_TYPE, MANTEAU_TYPE, BOOK_TYPE, BING_FU_TYPE, TYPE_COUNT };

    // The attributes of a hero. An item can have some of them besides its main one.
    enum {
        REFINE_ATT_NORMAL_DAM,
        REFINE_ATT_NORMAL_DEF,
        REFINE_ATT_SKILL_DAM,
        REFINE_ATT_SKILL_DEF,
        REFINE_ATT_STG_DAM, // stratagems
        REFINE_ATT_STG_DEF,
        REFINE_ATT_SOLDIER_NUM,
        REFINE_ATT_CRITICAL, // the rates are fractions times 10000
        REFINE_ATT_DODGE,
        REFINE_ATT_BLOCK,
        REFINE_ATT_COUNTER_ATTACK,
        REFINE_ATT_COUNT
    };

    static constexpr int COLOR_COUNT = 6; // qualities: white, blue, green, yellow, red, purple

    // By quality and type. tools/tables/growth.py reads these two here.
    static constexpr int GROWTH[COLOR_COUNT][TYPE_COUNT] = {
        {10, 8, 24, 16, 5, 24},  {13, 10, 31, 20, 6, 31},  {16, 12, 38, 24, 7, 38},
        {20, 15, 48, 30, 9, 48}, {24, 18, 58, 36, 11, 57}, {28, 21, 67, 42, 13, 67},
    };
    static constexpr int UPGRADE_BASE_COST[COLOR_COUNT][TYPE_COUNT] = {
        {80, 43, 100, 57, 155, 207},    {133, 71, 166, 95, 257, 345},     {213, 114, 266, 152, 411, 552},
        {347, 196, 434, 247, 671, 901}, {573, 286, 666, 380, 1029, 1382}, {792, 425, 990, 564, 1529, 2051},
    };
    static constexpr int PIECE_NUM[COLOR_COUNT] = {0, 0, 2, 5, 10, 20}; // scraps of a whole item

    static constexpr int getMainAttribute(int type) {
        return type == BING_FU_TYPE ? int(REFINE_ATT_SOLDIER_NUM) : type;
    }
    // Of a piece whose main attribute is `initial` at level 1.
    static int getMainAttributeValue(int color, int type, int initial, int level);
    static int getPrice(int color, int type, int level); // to strengthen it from that level, in silver
    static constexpr int getDegradeObtain(int price) {   // of the level that is given up
        return int(price * 8ll / 10);
    }

    struct Piece {
        int color, type, initial, level;
    };
    // A better piece, or another one of its quality, takes over the smiths' work on the one that it replaces:
    // both then have the levels that the other's silver pays for. False when each keeps its own.
    static bool exchangeLevels(Piece& worn, Piece& next);
};
