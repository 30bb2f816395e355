/*
 * Serves texts by key from one table that initInstance() loads and prepares for number grouping.
 * Lookups go through has() first, so a missing key gives a plain word instead of an empty one.
 */
#include "Classes/runtime/LangBundleMgr.h"

#include "Classes/runtime/FileHelper.h"
#include "engine/base/json.h"

void LangBundleMgr::initInstance() {
    texts_ = FileHelper::loadJson("langBundle.json");
    for (Json::Value& words : texts_) { // large numbers are read in groups, but not years and codes: "%i"
        // "%d silver" becomes "%'d silver" once, at loading; what isn't a string stays as it is.
        if (words.isString()) words = m_replace(words.asString(), "%d", "%'d", -1);
    }
}

bool LangBundleMgr::has(std::string_view key) const {
    return !json::member(texts_, key).isNull();
}

std::string LangBundleMgr::getValue(std::string_view key) const {
    if (!has(key)) engine::log("%s: no such text", key);
    return has(key) ? json::text(json::member(texts_, key)) : "Error";
}

std::string LangBundleMgr::getValueAndReplace(std::string_view key, std::string_view from,
                                              std::string_view to) const {
    return has(key) ? m_replace(getValue(key), from, to, -1) : getValue(key);
}

std::string LangBundleMgr::m_replace(std::string_view text, std::string_view from, std::string_view to,
                                     int count) {
    std::string result;
    size_t rest = 0;
    // A count of -1 never gets to 0, so it replaces all. An empty from would be found at the same
    // place for ever, so the text stays unchanged.
    for (; count != 0 && !from.empty(); --count) {
        const size_t found = text.find(from, rest);
        if (found == text.npos) break;
        result.append(text, rest, found - rest).append(to);
        // The search goes on behind the match in the source, so a replacement that contains from
        // isn't replaced again.
        rest = found + from.size();
    }
    return result.append(text, rest);
}
