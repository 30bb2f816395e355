// Small conversions that many screens share: texts measured and cut, numbers and times as players read them,
// names of pictures, and the list of the last game servers.
#pragma once

#include "engine/base/json.h"

#include <string>
#include <string_view>
#include <vector>

class TarroShare {
public:
    using Texts = std::vector<std::string>;

    // Characters of a text; a Chinese one is two columns wide.
    static int getStrLength(std::string_view text);
    static int getChineseLength(std::string_view text);
    static Texts getArrayStr(std::string_view text);
    static std::string getChineseFirstName(std::string_view text); // empty when it begins with a sign
    static int segmentation(std::string_view text, int bytes);     // how many of them are whole characters

    // Fit for an account's name or password, and for a player's name.
    static bool checkLegal(std::string_view text);
    static bool validateLettersInASCIIToChinese(std::string_view text);

    static std::string Trim(std::string_view text);                          // no blanks and tabs at the ends
    static Texts splitEx(std::string_view text, std::string_view separator); // without an empty last part
    static int getLableWidth(std::string_view text);                         // in the usual style
    static Texts subString(std::string_view text, int width); // what fits into a line, and the rest, if any

    // Times. Those of the server are written as they are, without a time zone.
    enum TimeStyle { Minutes, Seconds, HoursAndMinutes };
    static std::string getTimeToString(int number);      // "07"
    static std::string getStandardTime(int64_t seconds); // "100:00:09"
    static std::string getHourMinuteSecond(int64_t time, TimeStyle style);
    static std::string getYearMonDay(int64_t time); // "2024-05-01"
    static std::string formatTime(int64_t time, TimeStyle style);

    // Of "2024-5-1 8:30:00" by the device's clock; 0 for anything else.
    static int64_t getStringToTime(const std::string& text);

    // Amounts and levels with their words.
    static std::string getMoneyFormate(int amount, int unit); // 0 and 1 silver, 2 and 3 gold
    static std::string getSilver(int amount);
    static std::string getWearCondition(int level);
    static std::string getLevelName(int level);
    static std::string getNumberAndNumberLimit(int number, int limit);
    static std::string getSuccessSellInfo(int amount);
    static std::string getFailSellInfo(int status);
    static std::string getStrengthenUpgradeInfo(int price);
    static std::string getBuyLocationDialogInfo(int price);
    static std::string getSellEquipmentInfo(int amount);
    static std::string getDegradeEquipmentInfo(int amount);
    static std::string getAddAttack(int value, int kind); // the main attribute of an equipment

    // The refined attributes of an equipment: their names by number, and the lines of its list of pairs of
    // number and value. The wash screen has shorter names.
    static std::string getRefineAttribute(int attribute);
    static std::string getRefineAttributeTools(int attribute);
    static Texts getRefineAttribute(const Json::Value& attributes);
    static Texts getRefineAttributeToolsNew(const Json::Value& attributes);

    // Pictures.
    static std::string getGeneralHeadImage(int id);
    static std::string getEquipmentImageFile(int id);
    static std::string getAppointHorseImage(int merchant);
    static std::string getAppointManteauImage(int merchant);
    static std::string getKingdomFlag(int kingdom); // empty for none, as its name

    static std::string getKingdomName(int kingdom);

    static int getBuyStoreHouseCapacityPrice(int capacity); // of one more place, in gold

    // The game servers chosen last, the newest first: two at most.
    static Texts getServerId();
    static void saveServer(int id);
};
