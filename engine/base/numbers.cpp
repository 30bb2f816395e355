/*
 * Reads a decimal number digit by digit and groups the digits of whole numbers.
 */
#include "engine/base/numbers.h"

#include <charconv>
#include <cmath>

namespace engine {

// The digits gather as one whole number while power counts the places behind the dot: "-0.5" gives
// 5 and -1, so 5 / 10 with the sign put back.
bool takeFraction(std::string_view& text, float& number) {
    const bool isNegative = text.starts_with('-');
    double digits = 0;
    int power = 0;
    bool isNumber = false, isBroken = false;
    size_t at = isNegative;
    for (; at < text.size(); ++at) {
        const char c = text[at];
        if (c == '.' && !isBroken) {
            isBroken = true;
        } else if (c >= '0' && c <= '9') {
            isNumber = true;
            digits = digits * 10 + (c - '0');
            power -= isBroken;
        } else {
            break;
        }
    }
    if (!isNumber) return false;
    text.remove_prefix(at);
    if (text.starts_with('e')) {
        // from_chars takes no plus sign, so it is stepped over. An e without a number behind it
        // stays in the text.
        const char* const begin = text.data() + 1 + text.substr(1).starts_with('+');
        short more = 0;
        const auto [end, error] = std::from_chars(begin, text.data() + text.size(), more);
        if (error == std::errc()) {
            power += more;
            text.remove_prefix(size_t(end - text.data()));
        }
    }
    // Powers of ten are exact, tenths are not.
    const double size = power < 0 ? digits / std::pow(10, -power) : digits * std::pow(10, power);
    number = float(isNegative ? -size : size);
    return true;
}

std::string groupDigits(std::string digits) {
    // From the right, so places further left stay valid: "1234567" gets commas at 4, then at 1.
    for (size_t at = digits.size(); at > 3; at -= 3) digits.insert(at - 3, 1, ',');
    return digits;
}

} // namespace engine
