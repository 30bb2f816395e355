/*
 * Scans the first row and the first column of a picture with the same loop, joins the two runs
 * into a rectangle and keeps it under the file name.
 */
#include "Classes/ui/SFCapInsetMgr.h"

#include "engine/draw/texture.h"

#include <cstring>

using namespace engine;

namespace {

struct Run {
    int start = 0, length = 0;
};

// The marked stretch along one edge. Without a transparent pixel at its end it has no length.
Run findRun(const Image& image, int count, int dx, int dy) {
    constexpr uint8_t kBlack[] = {0, 0, 0, 255}, kNothing[] = {0, 0, 0, 0};
    int start = -1;
    // The first black pixel starts the run and the first transparent one after it ends it; other
    // colours between don't. Black at 10 and transparent at 14 give start 10, length 4.
    for (int i = 0; i < count; ++i) {
        const uint8_t* pixel = image.at(i * dx, i * dy);
        if (start < 0 && std::memcmp(pixel, kBlack, 4) == 0) start = i;
        if (start >= 0 && std::memcmp(pixel, kNothing, 4) == 0) return {start, i - start};
    }
    return {std::max(start, 0), 0};
}

} // namespace

Rect SFCapInsetMgr::getCapInsetMap(std::string_view file) {
    if (const auto known = insets_.find(file); known != insets_.end()) return known->second;
    const Image image = Image::loadPng(file);
    const Run x = findRun(image, image.width, 1, 0), y = findRun(image, image.height, 0, 1);
    return insets_[std::string(file)] = {float(x.start), float(y.start), float(x.length), float(y.length)};
}
