/*
 * Chooses the pictures, colours, signs and words that stand for cities, castles and lords on the
 * maps. Most functions turn a kingdom, a level or a number into a file name or a node, and read
 * the game world where they need more; none of them keeps anything. Kingdoms are 0 to 2, and other
 * numbers get a neutral look or an empty sign. The banners share dyeOf() for their colour, and
 * those with writing share signLabel().
 */
#include "Classes/world/Landmarks.h"

#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scout.h"
#include "engine/actions/action.h"
#include "rules/RealmRules.h"

using namespace engine;

namespace {

// The pattern needs one place for a number. Picture 1 is set at once, and the loop then alternates
// it with picture 2.
Sprite* moving(const char* pattern) {
    Sprite* sprite = ui::picture(formatString(pattern, 1));
    sprite->runAction(act::loop(Animation::create(pattern, 1, 2, 0.2f)));
    return sprite;
}

// Written signs, and the letters of legions and lords as their seals have them.
Label* signLabel(const std::string& sign, const char* size) {
    // size() counts bytes: one Latin letter is 1 and takes font1, while a Chinese character has
    // several in UTF-8 and takes font2.
    return ui::label(sign, {.font = sign.size() == 1 ? "font1" : "font2",
                            .size = size,
                            .colour = "white_1",
                            .outline = "Stroke1",
                            .outlineWidth = 1});
}

} // namespace

// Being closed goes before rank, and being a capital before being great. For kingdom 1 that gives
// scene_town1_down.png, scene_town1_2.png, scene_town1_1.png or plain scene_town1.png.
std::string townPicture(int city, int kingdom, bool isClosed) {
    if (kingdom < 0 || kingdom > 2) return "city.png";
    if (isClosed) return formatString("scene_town%d_down.png", kingdom);
    const bool isGreat = gameWorld()->getModelWorld()->getCityRaw(city).getType() > 0;
    const int rank = realm::isCapital(city) ? 2 : isGreat ? 1 : 0;
    return rank ? formatString("scene_town%d_%d.png", kingdom, rank)
                : formatString("scene_town%d.png", kingdom);
}

std::string castlePicture(const LocalPlayerInfo& lord) {
    // Lords whose id divides by 3 get the other variant, so the same lord looks the same each
    // time.
    return castlePicture(lord.getKindomId(), lord.getLevel(), lord.getPlayerId() % 3 == 0);
}

// The middle number counts the thresholds reached: level 25 has passed 8 and 20, so kingdom 1
// gives castle_1_2_0.png. Below 8 it is 0, from 70 on it is 4. Whoever serves no kingdom gets the
// pictures numbered 3.
std::string castlePicture(int kingdom, int level, bool isAbroad) {
    constexpr int kGrown[] = {8, 20, 40, 70}, kNobodys = 3;
    const bool isServing = kingdom >= 0 && kingdom < kNobodys;
    return formatString("castle_%d_%d_%d.png", isServing ? kingdom : kNobodys,
                        int(std::ranges::count_if(kGrown, [=](int from) { return from <= level; })),
                        isAbroad);
}

Sprite* arrow() {
    return moving("city_arrow%d.png");
}

Colour dyeOf(int kingdom) {
    constexpr Colour kDyes[] = {{84, 142, 236}, {84, 190, 96}, {232, 74, 54}}, kUndyed{232, 220, 196};
    return kingdom >= 0 && kingdom < int(std::size(kDyes)) ? kDyes[kingdom] : kUndyed;
}

Sprite* banner(int kingdom, bool isOwn) {
    // Only his own flag waves; the others show its first picture.
    Sprite* const flag = isOwn ? moving("local_flag%d.png") : ui::picture("local_flag1.png");
    flag->setColor(dyeOf(kingdom));
    return flag;
}

Sprite* homeBanner() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    Sprite* const flag = moving("home_flag%d.png");
    flag->setColor(dyeOf(player->getKindomId()));
    // The flag is placed by a point on its lower edge, 15 percent from the left, so callers give
    // the spot where it stands.
    flag->setAnchor(0.15f, 0);
    ui::add(flag, signLabel(player->getFlag(), "size30px"), {.at = {44, 57}, .anchor = Centre});
    return flag;
}

Sprite* cityFlag(int kingdom, const std::string& sign) {
    Sprite* const flag = ui::picture("seige_city_flag.png");
    flag->setColor(dyeOf(kingdom));
    ui::add(flag, signLabel(sign, "size20px"), {.at = {2, 7}, .from = Centre, .anchor = Centre});
    return flag;
}

std::string signOf(int kingdom) {
    constexpr const char* kSigns[] = {"魏", "蜀", "吴"};
    return kingdom >= 0 && kingdom < int(std::size(kSigns)) ? kSigns[kingdom] : "";
}

// Each entry holds up to and including its limit, and the first that fits wins, so the table has
// to stay in rising order. An enmity of 10 is past 9 and takes the entry of 19; -30 takes the
// first.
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
    // Tested before the table, which ends at 100. Other numbers above 100 get an empty name.
    if (enmity == kScourge) return {"LocalUtil_ChiefCriminals", {255, 139, 196}};
    const auto* const found =
        std::ranges::find_if(kRenown, [=](const auto& entry) { return enmity <= entry.to; });
    return found == std::end(kRenown) ? Renown{"", kHarmless} : found->renown;
}

Label* priceOfAttack() {
    const int orders = gameWorld()->getModelPlayerInfo()->getJunLing();
    return ui::label(orders > 0 ? text("Landmarks_OneOrder", orders) : text("Landmarks_NoOrder"));
}

// The ground is made to fit the lines with 10 pixels on each side: words of 120 x 60 lie on 140 x
// 80. Its upper left corner is the point by which it is placed.
Node* legend(const std::vector<Node*>& lines) {
    constexpr float kMargin = 10, kGap = 2;
    Node* const words = ui::column(lines, kGap);
    const Size size = words->getContentSize();
    Node* const ground = ui::panel("res_page.png", {size.width + 2 * kMargin, size.height + 2 * kMargin});
    ground->setAnchor(0, 1);
    ui::add(ground, words, {.from = Centre, .anchor = Centre});
    return ground;
}

Label* legendLine(const char* words, const char* colour) {
    return ui::label(words, {.size = "size2", .colour = colour});
}

// The colours come from chancesColour() itself, asked for 10, 5 and 0, so the legend follows when
// that function changes. The first line is the heading and names no colour.
std::vector<Node*> chancesLegend() {
    return {legendLine("LocalMapVIew_Attack"), legendLine("LocalMapVIew_YouWin", chancesColour(10)),
            legendLine("LocalMapVIew_HardToSay", chancesColour(5)),
            legendLine("LocalMapVIew_TheyWin", chancesColour(0))};
}
