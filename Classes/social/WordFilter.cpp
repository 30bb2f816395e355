#include "Classes/social/WordFilter.h"

#include "engine/base/characters.h"
#include "engine/base/json.h"

#include <algorithm>

namespace {

bool isBlank(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}

char lower(char c) {
    return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c;
}

} // namespace

WordFilter::WordFilter(const Json::Value& words) {
    for (std::string& word : json::list<std::string>(words)) {
        if (word.empty() || word.find('*') != word.npos) continue; // would be masked for ever
        starts_.set(uint8_t(word[0]));
        words_.push_back({std::move(word), words_.size()});
    }
    std::ranges::stable_sort(words_, {}, &Word::text);
    const auto twice = std::ranges::unique(words_, {}, &Word::text);
    words_.erase(twice.begin(), twice.end());
}

// The length of the word that the text begins with; 0 for none. Letter by letter, fewer words are left.
size_t WordFilter::match(std::string_view text, bool lowers) const {
    const Word* found = nullptr;
    auto first = words_.begin(), last = words_.end();
    for (size_t i = 0; i < text.size() && first != last; ++i) {
        lowers = lowers && !isBlank(text[i]);
        const auto letter = uint8_t(lowers ? lower(text[i]) : text[i]); // as texts are sorted
        const auto alike = std::ranges::equal_range(first, last, letter, {},
                                                    [i](const Word& word) { return uint8_t(word.text[i]); });
        first = alike.begin();
        last = alike.end();
        if (first == last || first->text.size() > i + 1) continue;
        if (!found || first->place < found->place) found = &*first;
        ++first; // the others are longer
    }
    return found ? found->text.size() : 0;
}

std::string WordFilter::mask(std::string_view text) const {
    std::string masked;
    bool lowers = true; // up to the first blank a word is known in capitals, too
    while (!text.empty()) {
        const bool mayStart = starts_[uint8_t(text[0])] || (lowers && starts_[uint8_t(lower(text[0]))]);
        const size_t length = mayStart ? match(text, lowers) : 0;
        if (length) {
            masked.append(size_t(engine::countCharacters(text.substr(0, length))), '*');
        } else {
            lowers = lowers && !isBlank(text[0]);
            masked += text[0];
        }
        text.remove_prefix(std::max<size_t>(length, 1));
    }
    return masked;
}
