// Texts of the text table that say how they are laid out: a head and a body divided by a sign. Each is cut at
// the first such sign; without one the body is empty.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

class TextConstant {
public:
    using Pair = std::array<std::string, 2>;

    static Pair getTextByColon(std::string_view text);     // which stays with the head
    static Pair getTextByColorSign(std::string_view text); // "#"; without one it is the head that is empty
    static Pair getTextBySpaceSign(std::string_view text); // two blanks

    // The VIP pages: at "：" and at "星", which stay with the body, and line by line.
    static Pair getRechargeNameAndContent(std::string_view text);
    static Pair getRechargeTitleNameAndTitleContent(std::string_view text);
    static std::vector<std::string> getRechargeInfoListByEnter(std::string_view text);
};
