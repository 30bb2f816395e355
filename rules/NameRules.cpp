/*
 * Cleans names and compares them by how they are drawn. The cleaned text is the base: a look is
 * that text with each character replaced by its twin, and forbidden words are sought in looks, not
 * in the raw bytes. A lord's name must already be clean, as it is refused rather than mended.
 */
#include "rules/NameRules.h"

#include "engine/base/characters.h"

#include <algorithm>

namespace naming {

namespace {

constexpr bool isBlank(char32_t c) {
    return (c > 0 && c <= ' ') || c == 0x7F || c == 0xA0 || c == 0x3000;
}

constexpr bool isLetterOrDigit(char32_t c) {
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

// Which letters our fonts draw like others, in rows from the first one on; a dot: like none.
constexpr struct {
    char32_t first;
    std::u32string_view twins;
} kAlike[] = {
    {'I', U"l"},
    {0x391, U"AB..EZH.lK.MN.O.P..TY.X"}, // Greek
    {0x3BD, U"v.o"},
    {0x410, U"A.B..E....K.MHO.PCTY.X"}, // Cyrillic
    {0x430, U"a....e........o.pc.y.x"},
    {0xF92C, U"\u90DE"}, // Chinese ones that have two numbers
    {0xF979, U"\u51C9"},
    {0xF995, U"\u79CA"},
    {0xF9E7, U"\u88CF"},
    {0xF9F1, U"\u96A3"},
    {0xFA0C, U"\u5140\u55C0"},
};

constexpr char32_t getTwin(char32_t c) {
    if (c > 0xFF00 && c < 0xFF5F) c -= 0xFEE0; // wide ones
    for (const auto& [first, twins] : kAlike) {
        if (c >= first && c - first < twins.size() && twins[c - first] != '.') return twins[c - first];
    }
    return c;
}

std::u32string inSmall(std::u32string text) {
    for (char32_t& c : text) c += c >= 'A' && c <= 'Z' ? 'a' - 'A' : 0;
    return text;
}

} // namespace

std::string clean(std::string_view text) {
    std::string seen;
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const char32_t c = engine::nextCharacter(text, at);
        if (isBlank(c)) {
            // Looks at what was kept, so blanks with something invisible between them still merge
            // into one, and none stands at the start.
            if (!seen.empty() && seen.back() != ' ') seen += ' ';
        } else if (!engine::isInvisible(c) && !engine::isMark(c)) {
            seen += text.substr(start, at - start);
        }
    }
    if (seen.ends_with(' ')) seen.pop_back();
    return seen;
}

std::u32string getLook(std::string_view name) {
    const std::string seen = clean(name);
    std::u32string look;
    for (size_t at = 0; at < seen.size();) look += getTwin(engine::nextCharacter(seen, at));
    return look;
}

std::string getFirstLetter(std::string_view name) {
    size_t end = 0;
    const char32_t first = name.empty() ? 0 : engine::nextCharacter(name, end);
    return isLetterOrDigit(first) || first >= 0x80 ? std::string(name.substr(0, end)) : "";
}

int getLength(std::string_view name) {
    int length = 0;
    for (size_t at = 0; at < name.size();) {
        const size_t start = at;
        engine::nextCharacter(name, at);
        // Goes by the bytes read: six Chinese letters count 12, and an accented Latin one counts 2
        // as well.
        length += at - start > 1 ? 2 : 1;
    }
    return length;
}

bool isForLord(std::string_view name) {
    constexpr char32_t kEnds = U'』', kLast = 0xFFFF; // in the chat; that the fonts have
    for (size_t at = 0; at < name.size();) {
        const char32_t c = engine::nextCharacter(name, at);
        if (!isLetterOrDigit(c) && c != '.' && c != '@' && (c < 0x80 || c > kLast || c == kEnds))
            return false;
    }
    // Catches what the loop lets through from 0x80 on, such as the wide blank 0x3000 or invisible
    // characters.
    return !name.empty() && clean(name) == name;
}

bool isForbidden(std::string_view name, std::span<const std::string> words) {
    const std::u32string look = getLook(name), small = inSmall(look);
    return std::ranges::any_of(words, [&](const std::string& word) {
        const std::u32string forbidden = getLook(word);
        // A word inside a name must match in its capitals, a whole name need not: "Bad" forbids
        // "xBady" and "BAD", but not "xBADy". A word with an empty look is skipped, since it would
        // be found in every name.
        return !forbidden.empty() && (look.find(forbidden) != look.npos || small == inSmall(forbidden));
    });
}

} // namespace naming
