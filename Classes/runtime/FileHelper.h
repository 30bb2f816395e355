// Resource files as text or as JSON.
#pragma once

#include <json/value.h>

#include <string>
#include <string_view>

class FileHelper {
public:
    static std::string loadTxt(std::string_view file);  // empty when missing
    static Json::Value loadJson(std::string_view file); // null when missing or broken
};
