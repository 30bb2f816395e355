/*
 * Collects small pictures of one part of the screen, moment by moment, and lays them side by side
 * in rows, so that a movement can be looked at in a single file. add() is called for each moment,
 * before save() or isMoving(). save() takes the size of the first picture for all.
 */
#include "tests/strip.h"

#include <algorithm>
#include <filesystem>

using engine::Image;

void Strip::add(float secondsLater) {
    // Zero takes the present moment; step() would run at least one frame.
    if (secondsLater > 0) stage_.step(secondsLater);
    const Image screen = stage_.picture();
    const int left = int(part_.origin.x), top = int(part_.origin.y);
    Image half;
    half.width = int(part_.size.width) / 2;
    half.height = int(part_.size.height) / 2;
    for (int y = 0; y < half.height; ++y) {
        for (int x = 0; x < half.width; ++x) {
            const uint8_t* const above = screen.at(left + 2 * x, top + 2 * y);
            const uint8_t* const below = screen.at(left + 2 * x, top + 2 * y + 1);
            // Averages each channel over two by two pixels of four bytes: 10, 20, 30 and 41 give
            // 101 / 4 = 25.
            for (int i = 0; i < 4; ++i)
                half.pixels.push_back(uint8_t((above[i] + above[i + 4] + below[i] + below[i + 4]) / 4));
        }
    }
    pictures_.push_back(std::move(half));
}

void Strip::save(const std::string& name) const {
    if (pictures_.empty()) return;
    const int width = pictures_[0].width, height = pictures_[0].height;
    // Rounds up: 7 pictures in 4 columns need (7 + 3) / 4 = 2 rows.
    const int rows = (int(pictures_.size()) + columns_ - 1) / columns_;
    Image all{.width = columns_ * width, .height = rows * height, .pixels = {}};
    all.pixels.resize(size_t(4 * all.width * all.height));
    for (size_t i = 0; i < pictures_.size(); ++i) {
        const int left = int(i) % columns_ * width, top = int(i) / columns_ * height;
        for (int y = 0; y < height; ++y) {
            const auto* const row = pictures_[i].at(0, y);
            std::copy(row, row + 4 * width, &all.pixels[size_t(4 * ((top + y) * all.width + left))]);
        }
    }
    std::filesystem::create_directories(PICTURE_FOLDER);
    all.savePng(std::string(PICTURE_FOLDER) + "/" + name + ".png");
}

bool Strip::isMoving() const {
    // Compares with the first picture only; fewer than two never count as movement.
    return std::ranges::any_of(pictures_,
                               [&](const Image& one) { return one.pixels != pictures_[0].pixels; });
}
