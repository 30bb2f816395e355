// The text table: every text that a player reads, by its key.
//
//     text("CityPanelView_Price", silver)    // the text of the key, with its values in it
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/system/log.h"

#include <json/value.h>

#include <string>
#include <string_view>

class LangBundleMgr : public Singleton<LangBundleMgr> {
public:
    void initInstance() override;
    bool has(std::string_view key) const;
    std::string getValue(std::string_view key) const; // "Error" for a missing key
    std::string getValueAndReplace(std::string_view key, std::string_view from, std::string_view to) const;
    static std::string m_replace(std::string_view text, std::string_view from, std::string_view to, int count);

private:
    Json::Value texts_;
};

template <class... Args>
std::string text(std::string_view key, const Args&... args) {
    const std::string value = LangBundleMgr::shared()->getValue(key);
    if constexpr (sizeof...(args) == 0) return value;
    else return engine::format(value, args...);
}
