/*
 * Renames a file to the first free name beside it, so that nothing put aside earlier is
 * overwritten.
 */
#include "engine/base/aside.h"

#include <filesystem>

namespace engine {

namespace fs = std::filesystem;

bool isThere(const std::string& path) {
    std::error_code error;
    // A dangling link counts as there, and so does what can't be examined.
    return fs::symlink_status(path, error).type() != fs::file_type::not_found;
}

std::string putAside(const std::string& path) {
    std::string name = path + ".broken";
    for (int i = 2; isThere(name); ++i) name = path + ".broken" + std::to_string(i);
    std::error_code error;
    fs::rename(path, name, error);
    return error ? "" : name;
}

} // namespace engine
