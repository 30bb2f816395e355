// Fractions out of texts, in every language of the machine. Not every standard library has it.
#pragma once

#include <string_view>

namespace engine {

// Takes a number such as "-0.5" or "1e-05" off the front of a text. False, and nothing changes, when there is
// none.
bool takeFraction(std::string_view& text, float& number);

} // namespace engine
