#include "Classes/world/Landmarks.h"

#include "engine/actions/action.h"

using namespace engine;

namespace {

Sprite* moving(const char* pattern) {
    Sprite* sprite = ui::picture(formatString(pattern, 1));
    sprite->runAction(act::loop(Animation::create(pattern, 1, 2, 0.2f)));
    return sprite;
}

} // namespace

std::string townPicture(int kingdom, bool isClosed) {
    return kingdom < 0 || kingdom > 2
               ? "city.png"
               : formatString(isClosed ? "scene_town%d_down.png" : "scene_town%d.png", kingdom);
}

Sprite* arrow() {
    return moving("city_arrow%d.png");
}

Sprite* banner(bool isOwn) {
    return isOwn ? moving("local_flag%d.png") : ui::picture("local_flag1.png");
}

const char* chancesColour(int victories) {
    constexpr int kLikely = 7, kUnlikely = 3;
    return victories >= kLikely ? "color_green1" : victories >= kUnlikely ? "color_yellow1" : "color_red2";
}
