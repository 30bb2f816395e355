// Numbers in texts, alike in every language of the machine. Not every standard library has it.
#pragma once

#include <string>
#include <string_view>

namespace engine {

// Takes a number such as "-0.5" or "1e-05" off the front of a text. False, and nothing changes, when there is
// none.
bool takeFraction(std::string_view& text, float& number);

std::string groupDigits(std::string digits); // "1234567": "1,234,567"

} // namespace engine
