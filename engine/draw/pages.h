// Shared pages for small pictures, so that a screen full of icons is drawn in few calls. A picture keeps its
// place until nobody holds it; its edge is repeated around it, as if it lay in a texture of its own.
#pragma once

#include "engine/draw/texture.h"

namespace engine {

class PicturePages {
public:
    struct Place {
        Ref<Texture> page; // none: too large to share
        int x = 0, y = 0;
    };
    Place add(const Image& image);
    void draw(const Place& place, const Image& image); // again, after the page was lost
    void remove(const Place& place);

private:
    // Pictures of about the same height stand in a row.
    struct Row {
        int y, height;
        std::vector<std::pair<int, int>> taken; // from, to; in order
    };
    struct Page {
        Ref<Texture> texture;
        std::vector<Row> rows;
    };
    static bool find(Page& page, int width, int height, int& x, int& y);

    std::vector<Page> pages_;
};

PicturePages& picturePages();

} // namespace engine
