// Masks rude words in what players write, with one "*" for each character.
#pragma once

#include <json/value.h>

#include <bitset>
#include <string>
#include <string_view>
#include <vector>

class WordFilter {
public:
    explicit WordFilter(const Json::Value& words); // of words that begin alike the first one counts

    std::string mask(std::string_view text) const;

private:
    struct Word {
        std::string text;
        size_t place; // in the list
    };
    size_t match(std::string_view text, bool lowers) const;

    std::vector<Word> words_; // by their letters
    std::bitset<256> starts_;
};
