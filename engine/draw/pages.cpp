/*
 * Packs small pictures into shared textures and gives their room back. add() looks for a gap in
 * the rows of the pages, opens another page when there is none, and draws the picture with its
 * border. A Place names the corner of the picture itself, so the room taken begins one pixel
 * before it on both axes.
 */
#include "engine/draw/pages.h"

#include <algorithm>

namespace engine {

namespace {

constexpr int kPageSize = 1024;
constexpr int kLargest = 340; // of a picture's sides; larger ones hardly ever stand beside each other

// One pixel more on each side, the same as the one next to it.
Image withBorder(const Image& image) {
    Image wide{image.width + 2, image.height + 2, {}};
    wide.pixels.resize(size_t(wide.width) * size_t(wide.height) * 4);
    for (int y = 0; y < wide.height; ++y) {
        for (int x = 0; x < wide.width; ++x) {
            // For a picture 10 wide, columns 0 and 11 repeat its columns 0 and 9.
            const uint8_t* from =
                image.at(std::clamp(x - 1, 0, image.width - 1), std::clamp(y - 1, 0, image.height - 1));
            std::copy_n(from, 4, &wide.pixels[4 * (size_t(y) * size_t(wide.width) + size_t(x))]);
        }
    }
    return wide;
}

} // namespace

PicturePages::Place PicturePages::add(const Image& image) {
    if (image.width > kLargest || image.height > kLargest) return {};
    const int width = image.width + 2, height = image.height + 2;
    Place place;
    for (Page& page : pages_) {
        if (!find(page, width, height, place.x, place.y)) continue;
        place.page = page.texture;
        break;
    }
    if (!place.page) {
        Page& page = pages_.emplace_back();
        page.texture = place.page = Texture::createPage(kPageSize);
        // Fits for certain: with its border a picture is at most 342 wide and high.
        find(page, width, height, place.x, place.y);
    }
    ++place.x;
    ++place.y;
    draw(place, image);
    return place;
}

void PicturePages::draw(const Place& place, const Image& image) {
    place.page->update(withBorder(image), place.x - 1, place.y - 1);
}

bool PicturePages::find(Page& page, int width, int height, int& x, int& y) {
    for (Row& row : page.rows) {
        // A picture that is 34 high with its border goes into rows from 34 to 46 high.
        if (height > row.height || row.height > height + height / 4 + 4) continue;
        int free = 0;
        // Walks to the first gap that is wide enough: with 0-34 and 80-120 taken, a width of 40
        // goes to 34.
        auto next = row.taken.begin();
        while (next != row.taken.end() && next->first - free < width) free = next++->second;
        if (free + width > kPageSize) continue;
        // Put in before the next one, which keeps the list in the order that the search relies on.
        row.taken.insert(next, {free, free + width});
        x = free;
        y = row.y;
        return true;
    }
    const int top = page.rows.empty() ? 0 : page.rows.back().y + page.rows.back().height;
    if (top + height > kPageSize) return false;
    page.rows.push_back({top, height, {{0, width}}});
    x = 0;
    y = top;
    return true;
}

void PicturePages::remove(const Place& place) {
    const auto page = std::find_if(pages_.begin(), pages_.end(),
                                   [&](const Page& p) { return p.texture.get() == place.page.get(); });
    if (page == pages_.end()) return;
    for (Row& row : page->rows) {
        if (row.y == place.y - 1)
            std::erase_if(row.taken, [&](const auto& t) { return t.first == place.x - 1; });
    }
    while (!page->rows.empty() && page->rows.back().taken.empty()) page->rows.pop_back();
    // Only empty rows at the end are dropped, as new ones start below the last; others wait for
    // pictures of their height.
    if (page->rows.empty()) pages_.erase(page);
}

PicturePages& picturePages() {
    static PicturePages& pages = *new PicturePages;
    return pages;
}

} // namespace engine
