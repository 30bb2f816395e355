/*
 * Cuts texts in two at the first occurrence of a sign, all by way of cut, whose callers differ in
 * the sign and in what becomes of it; the pages' lines are split apart from that. Positions are in
 * bytes, which also suits signs of several bytes, as these are searched and skipped whole.
 */
#include "Classes/runtime/TextConstant.h"

namespace {

enum class Sign { InHead, InBody, Dropped };

// For "a:b" InHead gives "a:" and "b", InBody "a" and ":b", Dropped "a" and "b".
TextConstant::Pair cut(std::string_view text, std::string_view sign, Sign place) {
    const size_t found = text.find(sign);
    if (found == text.npos) return {std::string(text), ""};
    const size_t end = found + sign.size();
    return {std::string(text.substr(0, place == Sign::InHead ? end : found)),
            std::string(text.substr(place == Sign::InBody ? found : end))};
}

} // namespace

TextConstant::Pair TextConstant::getTextByColon(std::string_view text) {
    return cut(text, ":", Sign::InHead);
}

TextConstant::Pair TextConstant::getTextByColorSign(std::string_view text) {
    // Has to be asked before, since cut would put a text without the sign into the head.
    if (text.find('#') == text.npos) return {"", std::string(text)};
    return cut(text, "#", Sign::Dropped);
}

TextConstant::Pair TextConstant::getTextBySpaceSign(std::string_view text) {
    return cut(text, "  ", Sign::Dropped);
}

TextConstant::Pair TextConstant::getRechargeNameAndContent(std::string_view text) {
    return cut(text, "：", Sign::InBody);
}

TextConstant::Pair TextConstant::getRechargeTitleNameAndTitleContent(std::string_view text) {
    return cut(text, "星", Sign::InBody);
}

std::vector<std::string> TextConstant::getRechargeInfoListByEnter(std::string_view text) {
    std::vector<std::string> lines;
    // Runs at least once, so an empty text gives one empty line; a line break at the very end adds
    // none.
    do {
        const size_t end = text.find('\n');
        lines.emplace_back(text.substr(0, end));
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    } while (!text.empty());
    return lines;
}
