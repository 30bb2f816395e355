/*
 * Turns raw numbers, times and texts into what a screen can show, and keeps nothing itself but the
 * last servers, which lie in the engine's stored settings. Texts are walked by byte positions that
 * engine::nextCharacter moves on by whole characters, so that no cut falls inside one. Words for
 * numbered things come from wordFor, so the order of each list of keys is the numbering itself: a
 * key put in the middle would shift the names of all that follow.
 */
#include "Classes/runtime/TarroShare.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/TipMgr.h"
#include "engine/base/characters.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"

#include <iterator>

using Texts = TarroShare::Texts;

namespace {

constexpr char kServers[] = "server_id"; // in the stored settings

bool isLetterOrDigit(char32_t c) {
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

bool isLegal(char32_t c) {
    return isLetterOrDigit(c) || c == '.' || c == '@';
}

// Tests whole characters, not bytes, and stops at the first that fails. An empty text passes, so
// checkLegal accepts it too, and callers who need at least one character must ask for that
// themselves.
template <class Test>
bool isAll(std::string_view text, Test test) {
    for (size_t at = 0; at < text.size();) {
        if (!test(engine::nextCharacter(text, at))) return false;
    }
    return true;
}

// A number outside the list, a negative one included, gives an empty text. The sign is tested
// before the cast, which would turn -1 into a huge index.
std::string wordFor(int number, std::initializer_list<const char*> keys) {
    return number >= 0 && size_t(number) < keys.size() ? text(keys.begin()[number]) : "";
}

// The attribute is a pair of number and value. Number 3 with 1250 becomes the name and "+1250",
// its digits grouped; number 7 with 1250 is a rate and becomes "+12.50%".
std::string refineLine(const std::string& name, const Json::Value& attribute) {
    constexpr int kLastAmount = 6; // the rates follow, in parts of 10,000
    const int value = json::integer(attribute, 1);
    if (json::integer(attribute, 0) <= kLastAmount) return formatString("%s+%'d", name, value);
    return formatString("%s+%.2lf%%", name, value / 100.0);
}

} // namespace

// --- characters

Texts TarroShare::getArrayStr(std::string_view text) {
    Texts characters;
    for (size_t at = 0; at < text.size();) {
        // The start is kept because nextCharacter moves the position behind the character; the
        // bytes between the two are the character.
        const size_t start = at;
        engine::nextCharacter(text, at);
        characters.emplace_back(text.substr(start, at - start));
    }
    return characters;
}

int TarroShare::getStrLength(std::string_view text) {
    return engine::countCharacters(text);
}

int TarroShare::getChineseLength(std::string_view text) {
    return naming::getLength(text);
}

std::string TarroShare::getChineseFirstName(std::string_view text) {
    return naming::getFirstLetter(text);
}

// Gives the length in bytes of the longest beginning that has whole characters only and fits into
// the limit. For "ab" and a character of three bytes with a limit of 4, the position goes 1, 2, 5;
// 5 is too far, and 2 is returned. A negative limit counts as 0.
int TarroShare::segmentation(std::string_view text, int bytes) {
    size_t length = 0;
    for (size_t at = 0; at < text.size(); length = at) {
        engine::nextCharacter(text, at);
        if (at > size_t(std::max(0, bytes))) break;
    }
    return int(length);
}

bool TarroShare::checkLegal(std::string_view text) {
    return isAll(text, isLegal);
}

bool TarroShare::validateLettersInASCIIToChinese(std::string_view text) {
    return naming::isForLord(text);
}

// --- parts

std::string TarroShare::Trim(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t");
    // A text of blanks and tabs only must leave here, since substr throws for a start of npos.
    if (first == text.npos) return "";
    return std::string(text.substr(first, text.find_last_not_of(" \t") + 1 - first));
}

// Empty parts in the middle stay, only one at the end is dropped: "1,,2," cut at "," gives "1", ""
// and "2". An empty text has no parts at all.
Texts TarroShare::splitEx(std::string_view text, std::string_view separator) {
    Texts parts;
    while (!text.empty()) {
        // An empty separator would be found at 0 each time without the text getting shorter, and
        // the loop would never end. So the text then stays whole, as a single part.
        const size_t end = separator.empty() ? text.npos : text.find(separator);
        parts.emplace_back(text.substr(0, end));
        text.remove_prefix(end == text.npos ? text.size() : end + separator.size());
    }
    return parts;
}

int TarroShare::getLableWidth(std::string_view text) {
    const SFFontManager* styles = SFFontManager::shared();
    return int(engine::textWidth(text, styles->getFontName("font2"), styles->getFontSize("size2")));
}

// Tries ever longer beginnings and remembers the last one that fitted. The result has one or two
// parts; an empty text gives one empty part, so the first may be used without a test.
Texts TarroShare::subString(std::string_view text, int width) {
    size_t line = 0;
    for (size_t end = 0; end < text.size(); line = end) {
        engine::nextCharacter(text, end);
        // One character at least, so that whoever goes on with the rest comes to an end.
        if (line > 0 && getLableWidth(text.substr(0, end)) > width) break;
    }
    if (line == text.size()) return {std::string(text)};
    return {std::string(text.substr(0, line)), std::string(text.substr(line))};
}

// --- times

std::string TarroShare::getTimeToString(int number) {
    return formatString(number > 9 ? "%d" : "0%d", number);
}

// Hours don't roll over into days: 90,061 seconds are "25:01:01".
std::string TarroShare::getStandardTime(int64_t seconds) {
    return formatString("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string TarroShare::getHourMinuteSecond(int64_t time, TimeStyle style) {
    const engine::Date date = engine::clock::utc(time);
    return formatString(style == HoursAndMinutes ? "%02d:%02d" : "%02d:%02d:%02d", date.hour, date.minute,
                        date.second);
}

std::string TarroShare::getYearMonDay(int64_t time) {
    const engine::Date date = engine::clock::utc(time);
    return formatString("%02d-%02d-%02d", date.year, date.month, date.day);
}

// The styles mean something else here: Minutes asks for the date with hours and minutes. It has to
// be translated, as getHourMinuteSecond leaves the seconds out for HoursAndMinutes alone.
std::string TarroShare::formatTime(int64_t time, TimeStyle style) {
    if (style == HoursAndMinutes) return "";
    return getYearMonDay(time) + " " +
           getHourMinuteSecond(time, style == Minutes ? HoursAndMinutes : Seconds);
}

// All six numbers must be there, so a date without a time gives 0 as well. The text is taken as
// local time, whereas the functions above write UTC: this doesn't undo formatTime unless the
// device's clock runs on UTC.
int64_t TarroShare::getStringToTime(const std::string& text) {
    engine::Date date;
    const int read = std::sscanf(text.c_str(), "%4d-%2d-%2d %2d:%2d:%2d", &date.year, &date.month, &date.day,
                                 &date.hour, &date.minute, &date.second);
    return read == 6 ? engine::clock::fromLocal(date) : 0;
}

// --- amounts and levels

std::string TarroShare::getMoneyFormate(int amount, int unit) {
    return formatString("%'d", amount) +
           wordFor(unit, {"Common_Silver", "Common_SilverCoin", "Common_Gold", "Common_GoldCoin"});
}

std::string TarroShare::getSilver(int amount) {
    return getMoneyFormate(amount, 1);
}

std::string TarroShare::getWearCondition(int level) {
    return text("Common_wearCondition", level);
}

std::string TarroShare::getLevelName(int level) {
    return text("Common_Level", level);
}

std::string TarroShare::getNumberAndNumberLimit(int number, int limit) {
    return formatString("%'d%s%'d", number, text("Common_divisionSign"), limit);
}

std::string TarroShare::getSuccessSellInfo(int amount) {
    return text("TarroShare_SellGet", amount);
}

// The tip for this very status goes first; the general text, which shows the status as a number,
// is for those without one.
std::string TarroShare::getFailSellInfo(int status) {
    const std::string reason = TipMgr::getTip(messages.sellGear, status);
    return reason.empty() ? text("TarroShare_SellFailure", status) : reason;
}

std::string TarroShare::getStrengthenUpgradeInfo(int price) {
    return text("TarroShare_SureSuccess", price);
}

std::string TarroShare::getBuyLocationDialogInfo(int price) {
    return text("TarroShare_ExtendedPosition", price);
}

std::string TarroShare::getSellEquipmentInfo(int amount) {
    return text("Common_sellCanGet") + getSilver(amount);
}

std::string TarroShare::getDegradeEquipmentInfo(int amount) {
    return text("Common_degradeReturn") + getSilver(amount);
}

std::string TarroShare::getAddAttack(int value, int kind) {
    return wordFor(kind, {"Common_attack", "Common_defense", "Common_tacticalAttack",
                          "Common_tacticalDefense", "Common_strategyOfAttack", "Common_troopsNum"}) +
           formatString("%'d", value);
}

// --- refined attributes

std::string TarroShare::getRefineAttribute(int attribute) {
    return wordFor(attribute,
                   {"TarroShare_CommonAttack", "TarroShare_CommonDefense", "TarroShare_ATKTactics",
                    "TarroShare_DefenseTactics", "TarroShare_StrategyATK", "TarroShare_StrategicDefense",
                    "TarroShare_TroopsNumber", "TarroShare_CritRate", "TarroShare_DodgeRate",
                    "TarroShare_ResistRate", "TarroShare_CounterattackRate"});
}

// Must list the attributes in the same order as getRefineAttribute, as both are indexed by the
// same number.
std::string TarroShare::getRefineAttributeTools(int attribute) {
    return wordFor(attribute, {"TarroShare_WashViewAttack", "TarroShare_WashViewDefense",
                               "TarroShare_WashViewATKTactics", "TarroShare_WashViewDefenseTactics",
                               "TarroShare_StrategyATK", "TarroShare_WashViewStrategicDefense",
                               "TarroShare_TroopsNumber", "TarroShare_CritRate", "TarroShare_DodgeRate",
                               "TarroShare_ResistRate", "TarroShare_WashViewCounterattackRate"});
}

Texts TarroShare::getRefineAttribute(const Json::Value& attributes) {
    Texts lines;
    for (const Json::Value& attribute : attributes) {
        lines.push_back(refineLine(getRefineAttribute(json::integer(attribute, 0)), attribute));
    }
    return lines;
}

// Cuts at 14 bytes but never inside a character: a name of five characters with three bytes each
// has 15, so four of them, 12 bytes, stay and the dots follow. The dots aren't counted in the
// limit.
Texts TarroShare::getRefineAttributeToolsNew(const Json::Value& attributes) {
    constexpr int kLongestName = 14; // bytes
    Texts lines;
    for (const Json::Value& attribute : attributes) {
        std::string name = getRefineAttributeTools(json::integer(attribute, 0));
        if (name.size() > kLongestName)
            name = name.substr(0, size_t(segmentation(name, kLongestName))) + "...";
        lines.push_back(refineLine(name, attribute));
    }
    return lines;
}

// --- pictures

std::string TarroShare::getGeneralHeadImage(int id) {
    return formatString("general_%d.webp", id);
}

std::string TarroShare::getEquipmentImageFile(int id) {
    return formatString("equip_%d.png", id);
}

std::string TarroShare::getAppointHorseImage(int merchant) {
    return formatString("appoint_horsecouper%d.png", merchant);
}

std::string TarroShare::getAppointManteauImage(int merchant) {
    return formatString("appoint_manteau%d.png", merchant);
}

std::string TarroShare::getKingdomFlag(int kingdom) {
    // In the order of the names in getKingdomName: both take the same number.
    constexpr const char* kFlags[] = {"wei_flag.png", "shu_flag.png", "wu_flag.png"};
    return kingdom >= 0 && size_t(kingdom) < std::size(kFlags) ? kFlags[kingdom] : "";
}

// --- kingdoms, prices and servers

std::string TarroShare::getKingdomName(int kingdom) {
    return wordFor(kingdom, {"KingdomDefine_Wei", "KingdomDefine_Shu", "KingdomDefine_Wu"});
}

int TarroShare::getBuyStoreHouseCapacityPrice(int capacity) {
    return equipment::getPlacePrice(capacity);
}

Texts TarroShare::getServerId() {
    return splitEx(engine::settings().getString(kServers), "\\");
}

// Stores the new number before the one that was first until now; what was second drops out. With
// "3\2" stored, 5 gives "5\3" and 2 gives "2\3". Choosing 3 again must change nothing, or it would
// stand there twice and push out the 2.
void TarroShare::saveServer(int id) {
    const Texts last = getServerId();
    std::string servers = convertToString(id);
    if (!last.empty()) {
        if (last[0] == servers) return;
        servers += "\\" + last[0];
    }
    engine::settings().setString(kServers, servers);
}
