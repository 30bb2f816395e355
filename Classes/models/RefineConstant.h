// What refining can make of a piece of equipment, and for how much: for yellow, red and purple pieces a table
// each of the values that an attribute can have, in five bands from poor to best. Every band has its colour.
//
//     const RefineLine line = RefineConstant::getLine(row.getColor(), att.attribute, att.value);
//     label->setString(line.text), label->setColor(line.colour);
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/geometry.h"
#include "engine/base/json.h"

#include <map>
#include <string>

inline constexpr engine::Colour colorArr[] = { // of the bands
    {130, 188, 223},
    {0, 255, 0},
    {255, 255, 0},
    {253, 77, 48},
    {255, 0, 255}};

struct RefineLine { // an attribute as players read it
    std::string text;
    engine::Colour colour;
};

class RefineConstant : public Singleton<RefineConstant> {
public:
    // The tables of the qualities 3 to 5, null for any other; and of an item that the player owns.
    static const Json::Value& getJsonValueOfEquipmentByColor(int color);
    static const Json::Value& getJsonValueOfEquipmentById(int itemId);

    static int getRefineIndex(int color, int attribute, int value); // the band; 0 also for what is in none
    static std::string getRefineMax(int color, int attribute);      // the best value, of a rate its per cent
    enum Names { Full, Short };
    static RefineLine getLine(int color, int attribute, int value, Names names = Full);

    // What an item of the player's costs: a wash in gold or in silver, and one attribute more. 0 for an item
    // that cannot be refined.
    static int getRefineGlodFormEquipmentId(int itemId);
    static int getRefineSilverFormEquipmentId(int itemId);
    static int getOpenGoldFromEquipmentId(int itemId);

private:
    std::map<int, Json::Value> tables_; // by quality, once each was asked for
};
