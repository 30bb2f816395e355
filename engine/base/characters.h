// The characters of a UTF-8 text, and which of them are drawn as nothing.
#pragma once

#include <cstddef>
#include <string_view>

namespace engine {

// What is broken or cut off reads as 0, byte by byte.
char32_t nextCharacter(std::string_view text, size_t& at);
size_t startBefore(std::string_view text, size_t at); // of the character that ends there
int countCharacters(std::string_view text);

constexpr bool isInvisible(char32_t code) { // takes no room either
    return code < ' ' || (code >= 0x7F && code < 0xA0) || (code >= 0x200B && code <= 0x200F) ||
           (code >= 0x2028 && code <= 0x202E) || (code >= 0x2060 && code <= 0x206F) ||
           (code >= 0xFE00 && code <= 0xFE0F) || code == 0xFEFF;
}
constexpr bool isMark(char32_t code) { // goes over the letter before it; left out where a font has none
    return code >= 0x300 && code < 0x370;
}

} // namespace engine
