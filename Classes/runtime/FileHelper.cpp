/*
 * Reads resource files; JSON goes through loadTxt(), so a missing file and broken text end in the
 * same null and log line.
 */
#include "Classes/runtime/FileHelper.h"

#include "engine/base/json.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

std::string FileHelper::loadTxt(std::string_view file) {
    return engine::files().read(file);
}

Json::Value FileHelper::loadJson(std::string_view file) {
    Json::Value value = json::parse(loadTxt(file));
    if (value.isNull()) engine::log(" failed to open file with full path : %s", file);
    return value;
}
