/*
 * Lays out six framed places and puts into each the picture of the worn piece, or a shadow where
 * nothing is worn. All of it is read from the hero once, in init, so a change of gear takes a new
 * node to show. A piece's id is the tag of its picture, which is how getPicture and getPieceUnder
 * find it.
 */
#include "Classes/equipment/HeroSlots.h"

#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/GearLevel.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Point kSlots[ModelEquipmentDefine::TYPE_COUNT] = {{54, 190},  {357, 190}, {96, 62},
                                                            {315, 318}, {315, 62},  {96, 318}};

} // namespace

bool HeroSlots::init(const ModelHero& hero) {
    setContentSize(kSize);
    for (const Point slot : kSlots) {
        Node* const frame = add(this, picture("equip_none_bg.png"), {slot});
        // Brings the frame to the 84 points of a slot, whatever the size of its picture.
        frame->setScale(kSlot.width / frame->getContentSize().width);
    }
    for (size_t slot = 0; slot < std::min(hero.getEquip().size(), std::size(kSlots)); ++slot) {
        const ModelEquipmentData* const item = hero.getWorn(int(slot));
        if (!item) {
            add(this, shadowOf(slot), {kSlots[slot]})->setScale(kScale);
            continue;
        }
        Sprite* const piece = add(this, picture(TarroShare::getEquipmentImageFile(item->getRid())),
                                  {.at = kSlots[slot], .tag = item->getId()});
        piece->setScale(kScale);
        piece->setCascadeOpacity(true);
        addLevel(piece, item->getLevel());
        giveName(piece, "worn piece");
    }
    return true;
}

Point HeroSlots::placeOf(int type) {
    return kSlots[type];
}

int HeroSlots::getPieceUnder(const Touch* touch) const {
    for (const Ref<Node>& child : getChildren()) {
        // Frames and shadows carry no tag and are passed over, so an empty slot yields kNone.
        if (child->getTag() != kNoTag && !child->isHidden() && child->holds(touch)) return child->getTag();
    }
    return fitting::kNone;
}
