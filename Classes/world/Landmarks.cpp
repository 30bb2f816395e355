#include "Classes/world/Landmarks.h"

#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/SFFontManager.h"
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

std::string castlePicture(const LocalPlayerInfo& lord) {
    constexpr int kGrown[] = {8, 20, 40, 70}, kNobodys = 3;
    const int kingdom = lord.getKindomId(), level = lord.getLevel();
    const bool isServing = kingdom >= 0 && kingdom < kNobodys;
    return formatString("castle_%d_%d_%d.png", isServing ? kingdom : kNobodys,
                        int(std::ranges::count_if(kGrown, [=](int from) { return from <= level; })),
                        lord.getPlayerId() % 3 == 0);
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

Renown renownOf(int enmity) {
    constexpr int kScourge = 10000;
    constexpr Colour kHarmless{236, 229, 208};
    const SFFontManager* const styles = SFFontManager::shared();
    const struct {
        int to;
        Renown renown;
    } kRenown[] = {{-26, {"LocalUtil_OldInfirm", kHarmless}},
                   {-11, {"LocalUtil_Weak", kHarmless}},
                   {-6, {"LocalUtil_EveryoneBully", kHarmless}},
                   {-1, {"LocalUtil_NoThreat", kHarmless}},
                   {4, {"LocalUtil_VeryNice", kHarmless}},
                   {9, {"LocalUtil_NeutralFriendship", {255, 255, 255}}},
                   {19, {"LocalUtil_AttackEnemy", styles->getFontColor("color_blue1")}},
                   {34, {"LocalUtil_TheWanted", styles->getFontColor("color_green1")}},
                   {59, {"LocalUtil_MostWanted", {230, 167, 36}}},
                   {89, {"LocalUtil_BehaveVicious", {217, 55, 54}}},
                   {100, {"ELocalUtil_EnemyState", {196, 61, 159}}}};
    if (enmity == kScourge) return {"LocalUtil_ChiefCriminals", {255, 139, 196}};
    const auto* const found =
        std::ranges::find_if(kRenown, [=](const auto& entry) { return enmity <= entry.to; });
    return found == std::end(kRenown) ? Renown{"", kHarmless} : found->renown;
}

Label* priceOfAttack() {
    const int orders = gameWorld()->getModelPlayerInfo()->getJunLing();
    return ui::label(orders > 0 ? text("Landmarks_OneOrder", orders) : text("Landmarks_NoOrder"));
}
