/*
 * Builds the mark of one army as a sprite with everything about it hung on as children. The army's
 * type chooses the pictures, its state the light and which parts are added: a camp where it is not
 * beaten, a moving glow on the next one, stars on a beaten one. Nothing is updated later; for a
 * new state the caller creates a new mark.
 */
#include "Classes/campaign/MapMark.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "rules/CampaignRules.h"

#include <map>

using namespace engine;
using namespace ui;

namespace {

constexpr int kSwordsmen = 1, kElephants = 10, kCatapults = 12; // kinds of soldiers

// The kind that most of its captains lead, or its famous commander himself.
int mostOf(const ModelWarpathArmyRaw& army) {
    // The range of soldier pictures that belong to famous commanders. Only an army of the
    // commander type may show one; elsewhere such a leader does not count and the captains decide.
    constexpr int kFirstFamous = 14, kLastFamous = 19;
    const int leader =
        gameWorld()->getModelGeneral()->getHeroRaw(army.getLeaderGeneralRawId()).getsoldierAnimId();
    const bool isFamous = leader >= kFirstFamous && leader <= kLastFamous;
    if (army.getType() == campaign::kCommander && isFamous) return leader;
    std::map<int, int> counts;
    for (const int captain : army.getCaptains())
        ++counts[gameWorld()->getModelGeneral()->getHeroRaw(captain).getSoldierRaw().getSoldierAnimId()];
    // The map is sorted by kind and the first greatest count wins, so a tie goes to the lower
    // number: two captains each of kinds 3 and 7 give 3.
    const auto most = std::ranges::max_element(counts, {}, [](const auto& kind) { return kind.second; });
    // An army without captains gets swordsmen, and so does a kind below 1.
    return most == counts.end() ? kSwordsmen : std::max(kSwordsmen, most->first);
}

// Five stars centred on the row's origin, from -30 to 30 in steps of 15; the first ones up to the
// grade are lit.
Node* stars(int grade) {
    constexpr int kStars = 5;
    constexpr float kStep = 15;
    Node* row = Node::create();
    for (int i = 0; i < kStars; ++i)
        add(row, picture(i < grade ? "wstart_a.png" : "wstart_b.png"),
            {.at = {kStep * float(i - kStars / 2), 0}})
            ->setScale(0.7f);
    return row;
}

// Tents behind it, and before them one of its men.
void addCamp(Sprite* mark, int map, const ModelWarpathArmyRaw& army, Colour light) {
    // Below zero, so that the tents are drawn behind the mark although they are its children.
    add(mark, picture("post_stands.png"), {.at = {0, 30}, .from = DownCentre, .anchor = Centre, .z = -1})
        ->setColor(light);
    const int kind = mostOf(army);
    const bool isRebel = map == 0 && kind == kSwordsmen; // with a yellow scarf
    const std::string guard = isRebel ? "rebel.png" : formatString("sentry_%d.png", kind);
    // The guard wears the cloth of the map's chapter, dyed into his picture; the light of the
    // state comes on top of it.
    Sprite* const one = add(mark, Sprite::createWithFrame(dyed(guard, clothOfChapter(map))),
                            {.at = {50, 40}, .from = DownCentre, .anchor = Centre, .z = 1});
    one->setColor(light);
    if (kind == kElephants || kind == kCatapults) one->setScale(0.72f); // beside the mark, not before it
}

void addName(Sprite* mark, const std::string& name) {
    constexpr Style kName{.font = "font5", .colour = "color4", .outline = "color_black"};
    constexpr float kRoom = 120; // between two armies
    add(mark, fitWidth(label(name, kName), kRoom),
        {.at = {0, -10}, .from = DownCentre, .anchor = Centre, .z = 2}); // not behind his guard
}

} // namespace

Sprite* createMapMark(int map, size_t place, MapMark state, int grade) {
    // One row for each type from 0 to kCommander. Beaten and next armies take the near picture,
    // those beyond the far one; the third is the pattern of the glow's frames.
    constexpr struct {
        const char *near, *far, *light;
    } kLooks[] = {{"wrag_c.png", "wrag_d.png", "cur_item_0_%d.png"},
                  {"wrag_current.png", "wrag_e.png", "cur_item_1_%d.png"},
                  {"wrag_a.png", "wrag_b.png", "cur_item_2_%d.png"}};
    // In the order of MapMark, whose value is the index. White leaves the next army's pictures as
    // they are.
    constexpr Colour kLights[] = {{176, 168, 160}, {255, 255, 255}, {150, 150, 160}}; // by its state
    const ModelWarpathArmyRaw& army =
        gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyRawListItem(place);
    // Keeps the index inside kLooks: types above kCommander share his look. Where the type itself
    // matters, as for the name of a host below, army.getType() is asked again.
    const int kind = std::clamp(army.getType(), 0, int(campaign::kCommander));
    const auto& look = kLooks[kind];
    const Colour colour = kLights[size_t(state)];
    Sprite* const mark = picture(state == MapMark::Beyond ? look.far : look.near);
    mark->setColor(colour);
    if (state != MapMark::Beaten) addCamp(mark, map, army, colour);
    if (state == MapMark::Next) {
        Sprite* const light = add(mark, Sprite::create(), {.from = Centre});
        // Sixteen frames at 24 a second, so one round takes two thirds of a second.
        light->runAction(act::loop(Animation::create(look.light, 1, 16, 1.0f / 24)));
    }
    if (kind == campaign::kCommander) { // he and all above him have a face and a name
        const int face = gameWorld()->getModelGeneral()->getHeroRaw(army.getLeaderGeneralRawId()).getHeadId();
        add(mark, picture(TarroShare::getGeneralHeadImage(face)), {.from = Centre, .z = 1})->setScale(0.4f);
    }
    // An army in shadow ends here: it has its tents and, as a commander, its face, but neither a
    // given name nor words below it.
    if (state == MapMark::Beyond) return mark;
    giveName(mark, army.getType() == campaign::kLegion ? "host" : "army");
    // Both numbers count from 1 for the player: map 1, place 4 reads 2-5.
    addName(mark,
            kind == campaign::kCommander ? army.getName() : formatString("%d-%d", map + 1, int(place) + 1));
    // The grade is used only here; for the other states it has no effect. The stars lie 20 below
    // the name.
    if (state == MapMark::Beaten) add(mark, stars(grade), {.at = {0, -30}, .from = DownCentre});
    return mark;
}
