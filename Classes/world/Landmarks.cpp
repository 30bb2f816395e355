#include "Classes/world/Landmarks.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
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

Colour dyeOf(int kingdom) {
    constexpr Colour kDyes[] = {{84, 142, 236}, {84, 190, 96}, {232, 74, 54}}, kUndyed{232, 220, 196};
    return kingdom >= 0 && kingdom < int(std::size(kDyes)) ? kDyes[kingdom] : kUndyed;
}

Sprite* banner(int kingdom, bool isOwn) {
    Sprite* const flag = isOwn ? moving("local_flag%d.png") : ui::picture("local_flag1.png");
    flag->setColor(dyeOf(kingdom));
    return flag;
}

Label* priceOfAttack() {
    const int orders = gameWorld()->getModelPlayerInfo()->getJunLing();
    return ui::label(orders > 0 ? text("Landmarks_OneOrder", orders) : text("Landmarks_NoOrder"));
}
