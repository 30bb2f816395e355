/*
 * Walks through UTF-8 by a byte index that moves on by at least one byte per read, so loops over
 * broken text end too.
 */
#include "engine/base/characters.h"

#include <cstdint>

namespace engine {

char32_t nextCharacter(std::string_view text, size_t& at) {
    const auto byte = [text](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const uint8_t first = byte(at++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // For 0xE2, more is 2 and the mask 0x0F, which leaves 2 as the top bits.
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        const uint8_t next = byte(at + size_t(i));
        if ((next & 0xC0) != 0x80) return 0;
        code = code << 6 | (next & 0x3F);
    }
    // Refuses forms longer than needed: C0 80 would give 0, below 0x80.
    constexpr char32_t kLeast[] = {0x80, 0x800, 0x10000};
    const bool good = first >= 0xC0 && first < 0xF8 && code >= kLeast[more - 1] && code <= 0x10FFFF &&
                      (code < 0xD800 || code > 0xDFFF);
    if (!good) return 0;
    at += size_t(more);
    return code;
}

size_t startBefore(std::string_view text, size_t at) {
    // Needs at above 0, or the index would wrap.
    do --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80);
    return at;
}

int countCharacters(std::string_view text) {
    int count = 0;
    for (size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
    return count;
}

} // namespace engine
