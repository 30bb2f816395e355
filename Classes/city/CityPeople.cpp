/*
 * Peoples the player's town with figures that stand, smoke or walk a route, and tints them by the
 * hour. The tables say who appears in which kingdom and from which level. init picks the matching
 * rows once and sends them through addFigure, so a level gained later brings nobody new until init
 * runs again. After that, showLight recolours the figures while comeOrGo hides or shows them with
 * the town's life. Both end in letLanternsFly, which needs map_ to be set.
 */
#include "Classes/city/CityPeople.h"

#include "Classes/CommonFunction.h"
#include "Classes/city/Weather.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/TouchPriority.h"
#include "Classes/ui/TownLight.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"

#include <algorithm>

using namespace engine;

namespace {

using Leg = CityAction::Leg;

// A leg names the point it leads to and the picture worn on the way. The walker starts at {549,
// 138}, so the first leg climbs to {547, 276} with the "U" picture, and the next goes left and up
// to {389, 334}.
constexpr Leg kPatrolOfTheSouthRoad[] = {
    {{547, 276}, "Orc_xunluo_U", 8, 7},
    {{389, 334}, "Orc_xunluo_L_U", 8, 7},
    {{547, 276}, "Orc_xunluo_R_D", 8, 7},
    {{549, 178}, "Orc_xunluo_D", 8, 7},
};
// The last leg ends at {535, 459}, where kWalkers places this patrol at first, so the round closes
// without a jump.
constexpr Leg kPatrolOfTheHall[] = {
    {{626, 396}, "Orc_xunluo_R_D", 8, 7}, {{731, 376}, "Orc_xunluo_R", 8, 5},
    {{869, 328}, "Orc_xunluo_R_D", 8, 7}, {{1103, 390}, "Orc_xunluo_R_U", 8, 8},
    {{869, 328}, "Orc_xunluo_L_D", 8, 7}, {{731, 376}, "Orc_xunluo_L_U", 8, 7},
    {{626, 396}, "Orc_xunluo_L", 8, 5},   {{535, 459}, "Orc_xunluo_L_U", 8, 7},
};
// The cart fades in on its first leg and out on its third, which hides the last leg, the one
// without a picture.
constexpr Leg kCart[] = {
    {{340, 360}, "Hum_tuiche_E", 11, 7, CityAction::FadeIn},
    {{494, 431}, "Hum_tuiche_U", 11, 7},
    {{450, 455}, "Hum_tuiche_W", 11, 2, CityAction::FadeOut},
    {{235, 421}}, // out of sight, back to where it comes from
};
// The walker starts at the second point, hence the way down comes first.
constexpr Leg kPatrolOfTheWest[] = {
    {{361, 238}, "Ne_xunluo_down", 7, 7},
    {{341, 378}, "Ne_xunluo_up", 7, 7},
};

// They rest beyond the town between two flights.
constexpr Leg kCranes[] = {
    {{1400, 560}, "cranes", 8, 19}, {{1400, 700}, "cranes", 8, 30}, {{-120, 700}},
    {{1400, 420}, "cranes", 8, 20}, {{1400, 300}, "cranes", 8, 34}, {{-120, 300}},
};

// Order among the map's children: a higher number is drawn later, so cranes at 110 pass over
// people at 104.
constexpr int kAmongBuildings = 104, kOverSigns = 110;

// One row of kPeople. Level and game step must both be reached: {5, 400} keeps a figure away at
// level 5 with step 399. Left out, they are 0 and hold nobody back.
struct Person {
    int kingdom;
    const char* prefix;
    int frames;
    Point at;
    int level = 0, gameStep = 0; // from which on he is there
    int z = kAmongBuildings;
};

// Keep two figures of the same prefix in neighbouring rows, since init mirrors a figure that
// follows its like.
constexpr Person kPeople[] = {
    {0, "Orc_stone", 10, {995, 497}, 5, 400},
    {0, "Orc_juming", 8, {948, 216}},
    {0, "Orc_jiaomai", 20, {738, 186}, 5},
    {0, "Orc_fire", 30, {624.334f, 456}},
    {0, "Orc_fire", 30, {765, 428}},
    {0, "Hum_shoper", 10, {498, 305}},
    {0, "Orc_shouwei", 8, {635, 419}},
    {0, "Orc_shouwei", 8, {728, 407}},
    {0, "Orc_munong", 8, {393, 190}, 11},

    {1, "Hum_door_light", 10, {1002, 379}, 5, 400},
    {1, "Hum_light", 10, {1013, 475}, 5, 400},
    {1, "Hum_jiaomai", 14, {626, 203}, 12},
    {1, "Hum_fire", 10, {285, 551}, 21},
    {1, "Hum_shoper", 10, {498, 305}},
    {1, "Hum_shouwei", 8, {681, 385}},
    {1, "Hum_shouwei", 8, {757, 372}},
    {1, "Hum_sanbing", 10, {288, 269}},
    {1, "Hum_sanbing", 10, {327, 492}},
    {1, "Hum_munong", 7, {953, 252}, 11},
    {1, "Hum_yanjiang", 10, {479, 481}, 34, 0, 100},

    {2, "Ne_light", 12, {650, 330}},
    {2, "Ne_jiaomai", 21, {689, 160}, 12},
    {2, "Ne_Stone", 12, {163, 392}},
    {2, "Ne_Shoper", 8, {450, 217}},
    {2, "Ne_shouwei", 8, {624, 312}},
    {2, "Ne_shouwei", 8, {669, 300}},
    {2, "Ne_wunong", 32, {905, 147}, 11},
    {2, "Ne_yanjiang", 12, {276, 182}, 34},
};

constexpr int kSmoke = 12; // frames
// Indexed by kingdom, then by 0 for a village or 1 for a city, then by roof.
constexpr Point kHearths[][2][5] = {
    // in the villages and in the cities, over roofs that stand there from the beginning
    {{{235, 151}, {229, 312}, {864, 664}, {1045, 669}, {364, 658}},
     {{163, 284}, {332, 589}, {872, 563}, {981, 301}, {820, 141}}},
    {{{962, 598}, {353, 469}, {869, 430}, {124, 246}, {886, 672}},
     {{891, 559}, {1070, 593}, {362, 234}, {970, 630}, {316, 132}}},
    {{{259, 636}, {95, 194}, {540, 661}, {619, 617}, {1057, 628}},
     {{431, 109}, {536, 653}, {631, 609}, {1054, 401}, {707, 645}}},
};

// The span does not own its legs, so a route must be an array that outlives it, as the constants
// above do.
struct Walker {
    int kingdom;
    Point from;
    std::span<const Leg> route;
    int level = 0;
    int z = kAmongBuildings;
};

// The cart lies one step lower than the people, at 103, so it passes behind them.
constexpr Walker kWalkers[] = {
    {0, {549, 138}, kPatrolOfTheSouthRoad},          {0, {535, 459}, kPatrolOfTheHall},
    {1, {229, 399}, kCart, 21, kAmongBuildings - 1}, {2, {341, 378}, kPatrolOfTheWest},
    {0, {-120, 300}, kCranes, 0, kOverSigns},        {1, {-120, 300}, kCranes, 0, kOverSigns},
    {2, {-120, 300}, kCranes, 0, kOverSigns},
};

} // namespace

// Shows the picture ending in "_1" until the caller gives the figure its motion.
CityAction* CityPeople::addFigure(Node* map, std::string_view prefix, Point at, int z) {
    CityAction* figure = CityAction::getCityActionByCatche(formatString("%s_1.png", prefix));
    figure->setPosition(at);
    figure->setTouchPriority(TouchPriority::TownPeople); // after the map: many stand before buildings
    map->addChild(figure, z);
    figures_.emplace_back(figure);
    // Flames and lamps keep their own colours at night. The test is on the ending, so
    // "Hum_door_light" is spared while "Town_smoke" is tinted.
    if (!prefix.ends_with("fire") && !prefix.ends_with("light")) inDaylight_.emplace_back(figure);
    return figure;
}

bool CityPeople::init(Node* map) {
    map_ = map;
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    const int kingdom = player->getKindomId(), level = player->getLevel();

    std::string_view last;
    for (const Person& person : kPeople) {
        if (person.kingdom != kingdom || level < person.level || player->getGameStep() < person.gameStep)
            continue;
        CityAction* figure = addFigure(map, person.prefix, person.at, person.z);
        figure->createReAction(person.frames, CityAction::kPace, person.prefix);
        // Compares the text, with the last figure placed and not the last row read. Of the two
        // "Orc_fire" rows, the one at x 765 is mirrored.
        figure->setFlipX(person.prefix == last); // the second of two looks the other way
        last = person.prefix;
    }
    // Guards the index below: a kingdom without a row in kHearths gets no smoke.
    if (kingdom >= 0 && size_t(kingdom) < std::size(kHearths)) {
        for (const Point roof : kHearths[kingdom][!realm::isVillage(player->getCityId())])
            addFigure(map, "Town_smoke", roof, kAmongBuildings)
                ->createReAction(kSmoke, CityAction::kPace, "Town_smoke");
    }
    for (const Walker& walker : kWalkers) {
        if (walker.kingdom != kingdom || level < walker.level) continue;
        // The first leg's picture also serves as the first look, so a route may not be empty or
        // begin with a leg that has none.
        addFigure(map, walker.route[0].prefix, walker.from, walker.z)->createMv2Act(walker.route);
    }
    notify_.addObserver(LocalMessage::HideTownLife, this, &CityPeople::comeOrGo, //
                        LocalMessage::ShowTownLife, this, &CityPeople::comeOrGo, //
                        messages.hour, this, &CityPeople::showLight);
    // Comes after all figures are added, for it sets the visibility of those already in figures_.
    comeOrGo();
    // The timer moves the light on between two messages of the hour.
    schedule({this, &CityPeople::showLight}, 60);
    showLight();
    return true;
}

void CityPeople::showLight() {
    const townlight::Light light = townlight::getLight();
    for (const auto& figure : inDaylight_) {
        if (!figure) continue;
        // Light depends on where a figure stands across the map: x 300 on a map 1200 wide asks for
        // 0.25. The minimum of 1 avoids dividing by zero.
        const float town = std::max(1.0f, figure->getParent()->getContentSize().width);
        figure->setColor(light.at(figure->getPosition().x / town));
    }
    letLanternsFly();
}

// From dusk to midnight, once those who burnt the town have been beaten.
void CityPeople::letLanternsFly() {
    constexpr uint8_t kDusk = 180; // of the lamps
    // Lamps burn before dawn too, so the minute of the day must also be past noon: 23:00 is minute
    // 1380 and passes, 01:00 is minute 60 and does not.
    const bool areDue = isCityAlive() && gameWorld()->getModelPlayerInfo()->getGameStep() > 0 &&
                        townlight::getLight().lamps >= kDusk &&
                        getGameHour().getMinuteOfDay() >= calendar::at(12);
    // lanterns_ itself records whether they fly, so repeated calls neither add a second swarm nor
    // restart the fading.
    if (areDue == bool(lanterns_)) return;
    if (!areDue) {
        lanterns_->runAction(act::sequence(act::fadeOut(1), act::removeSelf()));
        // Let go at once, while the action still fades the node for a second and then takes it off
        // the map.
        lanterns_ = nullptr;
        return;
    }
    // Tries again in the next frame and checks all conditions anew, as the town may have changed
    // by then.
    if (!actions().isSceneryDue()) // particles stand still in all other frames
        return scheduleOnce({this, &CityPeople::letLanternsFly}, 0);
    lanterns_ = Particles::create("lanterns.plist");
    // Without the particles lanterns_ stays null, so the next call tries once more.
    if (!lanterns_) return;
    constexpr int kSeconds = 60; // whoever comes home sees them all over the town
    // Runs the swarm a minute ahead in steps of one second before it is first drawn.
    for (int i = 0; i < kSeconds; ++i) lanterns_->update(1);
    lanterns_->setPosition(map_->getContentSize().width / 2, map_->getContentSize().height * 0.4f);
    map_->addChild(lanterns_.get(), kAmongBuildings);
}

// Figures are hidden and not removed, so they can return when the town's life does.
void CityPeople::comeOrGo() {
    for (const auto& figure : figures_) {
        if (figure) figure->setVisible(isCityAlive());
    }
    letLanternsFly();
}
