/*
 * Puts the heroes of both armies on a board, each with a portrait and one line about what he did.
 * Two states of the same duel are joined by place: the earlier one tells who marched out, the
 * later one what became of him. Small armies get cards with the words below the face; if either
 * has more than five heroes, both get small faces with the words beside them. The troops are
 * handled as pointers into the later state, which must outlive them.
 */
#include "Classes/battle/HeroDeeds.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"

#include <algorithm>
#include <array>

using namespace engine;
using namespace ui;

namespace deeds {

namespace {

constexpr size_t kInAColumn = 5; // heroes of an army
constexpr float kSmallFace = 0.54f;
constexpr Colour kInk{18, 10, 5}; // behind words on a portrait

std::vector<const FightTroop*> findTroops(const FightDuel& before, const FightDuel& end, size_t army) {
    std::vector<const FightTroop*> troops;
    for (size_t place = 0; place < 9; ++place) {
        // Asks the state before and takes the troop from the end, so the fallen are listed too.
        // The order is that of the nine places.
        if (before.armies[army].troops[place].isAlive()) troops.push_back(&end.armies[army].troops[place]);
    }
    return troops;
}

// Dark when he has fallen.
Node* portraitOf(const FightTroop& troop) {
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
    Sprite* const portrait = picture(TarroShare::getGeneralHeadImage(hero.getHeadId()));
    if (!troop.isAlive())
        add(portrait, ColourLayer::create({0, 0, 0}, 120, portrait->getContentSize()),
            {.from = Centre, .anchor = Centre});
    return portrait;
}

// Not all who decide a battle strike.
std::string inWords(const FightTroop& troop) {
    // The order decides. Healing wins only if it is more than the felled, so 5 and 5 tells of the
    // felled; confusion and cheers count only for one who has felled nobody. If nothing fits, the
    // felled are told, even 0.
    if (troop.healed > troop.felled) return text("FightView_Healed", troop.healed);
    if (troop.felled == 0 && troop.confused) return text("FightView_Confused", troop.confused);
    if (troop.felled == 0 && troop.cheers) return text("FightView_Cheers", troop.cheers);
    return text("FightView_Kills", troop.felled);
}

Label* deedsOf(const FightTroop& troop) {
    return label(inWords(troop), {.size = "size8", .colour = "white_1"});
}

// "at" is the middle of its upper edge.
void addWithDeedsBelow(Node* board, const FightTroop& troop, Point at, int army, float height, bool isBest) {
    constexpr float kWide = 90, kStrip = 25, kMargin = 3, kRim = 2;
    constexpr Colour kSides[] = {{36, 66, 104}, {104, 38, 30}}; // as their soldiers are dressed
    Node* const card = add(board, panel("scale1.png", {kWide, height}), {.at = at, .anchor = UpCentre});
    const float inner = kWide - 2 * kRim;
    add(card, ColourLayer::create(kSides[army], 200, {inner, height - 2 * kRim}), {{kRim, kRim}});
    Node* const portrait = portraitOf(troop);
    // Fits the face into what the strip and both margins leave: a card of 124 has 93 for it.
    portrait->setScale((height - kStrip - 2 * kMargin) / portrait->getContentSize().height);
    add(card, portrait, {.at = {0, -kMargin}, .from = UpCentre, .anchor = UpCentre});
    add(card, ColourLayer::create(kInk, 235, {inner, kStrip - kRim}), {{kRim, kRim}});
    if (isBest) add(card, panel("select_equip_bg.png", {kWide + 8, height + 8}), {.from = Centre});
    add(card, fitWidth(deedsOf(troop), kWide - 4),
        {.at = {0, kStrip / 2}, .from = DownCentre, .anchor = Centre});
}

constexpr float kBeside = 78; // there is so much room for deeds beside a face

// The longest line has room in it, and all others are as large.
float scaleBeside(const std::array<std::vector<const FightTroop*>, 2>& armies) {
    // Starting at 1 means that short lines are never enlarged. The labels made here serve only for
    // measuring.
    float scale = 1;
    for (const std::vector<const FightTroop*>& troops : armies)
        for (const FightTroop* const troop : troops)
            scale = std::min(scale, fitWidth(deedsOf(*troop), kBeside)->getScale());
    return scale;
}

void addWithDeedsBeside(Node* board, const FightTroop& troop, Point at, int army, float scale) {
    constexpr float kAway = 28;
    add(board, portraitOf(troop), {.at = at})->setScale(kSmallFace);
    Label* const deeds = deedsOf(troop);
    deeds->setScale(scale);
    // The words stand on the outer side of the face: at -326 they have the room from -432 to -354,
    // at 326 they start at 354.
    add(board, deeds, startingAt(at.x + (army ? kAway : -kAway - kBeside), at.y));
}

} // namespace

bool areCrowded(const FightDuel& before) {
    // The state before is passed twice, since only the number of those who marched out matters.
    return std::max(findTroops(before, before, 0).size(), findTroops(before, before, 1).size()) > kInAColumn;
}

const FightTroop* findBest(const FightDuel& before, const FightDuel& end, size_t army) {
    const std::vector<const FightTroop*> troops = findTroops(before, end, army);
    // Confusion and cheers do not count, so an army that has done nothing else has no best.
    const auto worth = [](const FightTroop* troop) { return std::max(troop->felled, troop->healed); };
    if (troops.size() < 2) return nullptr;
    // Among equals the first by place is taken.
    const FightTroop* const best = *std::ranges::max_element(troops, {}, worth);
    return worth(best) > 0 ? best : nullptr;
}

void show(Node* board, const FightDuel& before, const FightDuel& end, const FightTroop* best) {
    constexpr float kTop = 232, kColumn = 500, kGap = 6, kHighest = 124;
    const std::array armies = {findTroops(before, end, 0), findTroops(before, end, 1)};
    // At least 1, because the height below is divided by it and both armies may be empty.
    const size_t most = std::max({armies[0].size(), armies[1].size(), size_t(1)});
    const bool isSmall = areCrowded(before);
    // One scale for both armies, so that their words are equally large.
    const float scale = isSmall ? scaleBeside(armies) : 1;
    // Five cards share the column at 94 each and four at 119; three would have about 160 and are
    // held at kHighest. The larger army decides for both.
    const float height = std::min(kHighest, kColumn / float(most) - kGap); // of a card
    for (const int army : {0, 1}) {
        const float side = army ? 1 : -1;
        float y = kTop;
        for (const FightTroop* const troop : armies[size_t(army)]) {
            if (isSmall) {
                constexpr float kStep = 54, kMiddle = 28;
                addWithDeedsBeside(board, *troop, {side * 326, y - kMiddle}, army, scale);
                y -= kStep;
            } else {
                // Compared as pointers, so "best" must come from findBest() with this same "end".
                // Only cards have the frame.
                addWithDeedsBelow(board, *troop, {side * 360, y}, army, height, troop == best);
                y -= height + kGap;
            }
        }
    }
}

} // namespace deeds
