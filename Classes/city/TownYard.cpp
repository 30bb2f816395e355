/*
 * Keeps the yard of a house in step with its level and animates what is new in it. The things are
 * children of the house, and their tags tell which thing stands there and how good it is, so no
 * other record is kept. dress() adds and replaces them and hands back the new ones, shineOn() then
 * gives them the light of the hour, and celebrate() shows one of them through raise(), which also
 * serves whole houses.
 */
#include "Classes/city/TownYard.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr int kFirstTag = 10, kLamps = 1; // of the things; at each of them

// Thing 3 at grade 2 has tag 10 + 3 * 5 + 2 = 27. The yard takes the tags 10 to 69 of a house; its
// other children need tags outside them, or dress() may remove them.
constexpr int tagOf(int thing, int grade) {
    return kFirstTag + thing * townyard::kGrades + grade;
}

constexpr bool isThing(int tag) {
    return tag >= kFirstTag && tag < tagOf(townyard::kThings, 0);
}

// From the middle of the house, in the order of their pictures.
constexpr Point kPlaces[townyard::kThings] = {
    {-74, 20},  // a wing
    {-85, -24}, // the western wall
    {66, 30},   // a watch-tower
    {-4, -80},  // lanterns
    {-86, -58}, // people
    {-41, -48}, // a gate
    {-112, 34}, // a well
    {-114, 0},  // banners
    {84, -24},  // a garden
    {27, -53},  // the eastern wall
    {116, 4},   // a market
    {66, -58},  // a tripod
};
// Indices into kPlaces. A thing listed here needs a yard_light picture for each of its grades.
constexpr int kShining[] = {0, 1, 2, 3, 6, 9, 11}; // by night

} // namespace

// May be called again at any level, also a lower one: what already has the right grade stays
// untouched and isn't returned. The house holds the things, and a later call may remove them, so a
// pointer from here shouldn't be kept for long.
std::vector<Sprite*> townyard::dress(Sprite* house, int building, int level, float size) {
    constexpr Point kHallsYard{1.36f, 1.4f}; // is larger
    const bool isHall = building == buildings::Hall;
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();
    const Point yard = isHall ? kHallsYard : Point{1, 1},
                middle{house->getContentSize().width / 2, getFoot(building) * size};
    std::vector<Sprite*> fresh;
    for (const char* sheet : {"yards.plist", "clash.plist"}) frames().loadSheet(sheet); // the latter: dust
    for (int i = 0; i < kThings; ++i) {
        const int grade = getGrade(building, i, level);
        if (grade >= 0 && house->getChildByTag(tagOf(i, grade))) continue;
        // For building 0 the first thing comes at level 2 and gets better at 14: tag 10 goes and
        // tag 11 comes. All grades are tried, since the level may have skipped some or fallen.
        for (int old = 0; old < kGrades; ++old) house->removeChildByTag(tagOf(i, old));
        if (grade < 0) continue;
        const Point way{kPlaces[i].x * yard.x, kPlaces[i].y * yard.y};
        // The lower a thing lies in the picture, the higher its z, so that what is nearer covers
        // what is farther off.
        Sprite* const thing =
            add(house, picture(formatString("yard_%d_%d_%d.png", kingdom, i, grade)),
                {.at = middle + way * size, .anchor = Centre, .tag = tagOf(i, grade), .z = -int(way.y)});
        thing->setScale(size);
        // Hidden until shineOn() is called, which therefore has to follow dress() at night.
        if (std::ranges::count(kShining, i))
            add(thing, picture(formatString("yard_light_%d_%d.png", i, grade)),
                {.from = Centre, .tag = kLamps})
                ->setVisible(false);
        fresh.push_back(thing);
    }
    return fresh;
}

void townyard::shineOn(Sprite* house, Colour sky, uint8_t lamps) {
    for (const auto& thing : house->getChildren()) {
        if (!isThing(thing->getTag())) continue;
        thing->setColor(sky);
        if (Node* const shine = thing->getChildByTag(kLamps)) {
            shine->setVisible(lamps > 0);
            shine->setOpacity(lamps);
        }
    }
}

// `wide` and `foot` are measured in the parent of the thing, which it must have by now: the poles
// and the dust become its siblings, so that they aren't squashed along with it. They remove
// themselves at the end.
void townyard::raise(Node* thing, float wide, float foot) {
    constexpr float kSeconds = 0.8f, kStands = 0.3f, kHalf = 0.2f, kUsual = 170;
    constexpr int kOver = 104; // all that stands there, under the names
    const float size = thing->getScale();
    thing->stopAllActions();
    // Starts at a fifth of its height and springs up to the scale that it had before.
    thing->setScale(size, 0.2f * size);
    thing->runAction(act::elasticOut(act::scaleTo(kSeconds, size), 0.5f));
    const Point at = thing->getPosition() - Point{0, foot};
    for (const float side : {-1.0f, 1.0f}) {
        const Point edge = at + Point{side * kHalf * wide, 0};
        Sprite* const pole =
            add(thing->getParent(), picture("scaffold.png"), {.at = edge, .anchor = DownCentre, .z = kOver});
        pole->setScale(wide / kUsual);
        // Stands for 0.3 seconds, falls outwards for 0.8 and fades during the last 0.4 of them.
        pole->runAction(
            act::sequence(act::wait(kStands),
                          act::together(act::easeIn(act::rotateBy(kSeconds, side * 85), 2),
                                        act::sequence(act::wait(kSeconds / 2), act::fadeOut(kSeconds / 2))),
                          act::removeSelf()));
        Sprite* const dust =
            add(thing->getParent(), picture("dust_0.png"), {.at = edge, .anchor = DownCentre, .z = kOver});
        dust->setScale(wide / kUsual);
        dust->runAction(act::sequence(
            act::repeat(act::animate(Animation::create("dust_%d.png", 0, 5, 0.1f)), 2), act::removeSelf()));
    }
}

void townyard::celebrate(Sprite* thing) {
    constexpr float kWide = 80, kSeconds = 1.8f, kReach = 0.34f, kHigh = 16;
    // Read before raise() squashes the thing, as the rays need its full size.
    const float size = thing->getScale();
    // TownNews::grow() has hidden it until its turn.
    thing->setVisible(true);
    raise(thing, kWide * size);
    Sprite* const light = add(
        thing->getParent(), picture("victory_rays.webp"),
        {.at = thing->getPosition() + Point{0, kHigh * size}, .anchor = Centre, .z = thing->getZOrder() - 1});
    light->setScale(kReach * size);
    light->setBlend(Blend::Add);
    light->runAction(
        act::sequence(act::together(act::rotateBy(kSeconds, 90),
                                    act::sequence(act::fadeIn(kSeconds / 4), act::wait(kSeconds / 4),
                                                  act::fadeOut(kSeconds / 2))),
                      act::removeSelf()));
}
