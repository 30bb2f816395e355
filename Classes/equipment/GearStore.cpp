/*
 * Shows the wearable pieces of the store house as a scrolling list and marks each one for a given
 * hero. Every call of show first brings the list up to date through fill and then renews the
 * marks, so the same pictures can serve one hero after another. The ids in pieces_ and the
 * pictures in roll_ are built together and must stay in step, since getPicture looks a piece up in
 * the roll. Before the first show there is no roll to ask.
 */
#include "Classes/equipment/GearStore.h"

#include "Classes/models/BetterGear.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/GearLevel.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "rules/EquipmentRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kCell{120, 95};
// Two columns of 120 fit into the width of 272, and three full rows of 95 into the height.
constexpr size_t kInView = 6;

// The bounds on the type match the table of places that HeroSlots::placeOf reads without checking.
bool canBeWorn(const ModelEquipmentData& item) {
    const int type = item.getEquipmentRawData().getType();
    return item.getPieceNum() == 0 && type >= 0 && type < ModelEquipmentDefine::TYPE_COUNT;
}

// The best ones shine.
Node* pictureOf(const ModelEquipmentData& item) {
    Node* shown = picture(TarroShare::getEquipmentImageFile(item.getRid()));
    shown->setCascadeOpacity(true);
    if (item.getEquipmentRawData().getColor() < equipment::Purple) return shown;
    Sprite* light = add(shown, Sprite::create(), {.from = Centre});
    light->setScale(1.25f);
    light->runAction(act::loop(Animation::create("purple_%d.png", 1, 30, 1.0f / 24)));
    return shown;
}

void markFor(const ModelHero& hero, const ModelEquipmentData& piece, Node* shown) {
    enum { kBetter = 7, kGain };
    // Pictures outlive a change of hero, so the marks of the last call have to go before new ones
    // are added.
    for (const int tag : {kBetter, kGain}) shown->removeChildByTag(tag);
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    const bool isBetter = isBetterFor(hero, piece); // also by what else it has
    const int gain = getGainFor(hero, piece);
    if (fitting::waitsFor(hero, piece))
        addLock(shown, row.getRequireLevel(), kGain);
    else if (fitting::isInVain(hero, piece))
        addNoUse(shown, kGain);
    else if (isOfUse(hero, ModelEquipmentDefine::getMainAttribute(row.getType())) && (gain > 0 || !isBetter))
        addGain(shown, gain, kGain, isBetter);
    if (isBetter)
        add(shown, picture("arrow_up_news.png"), {.at = {-18, -18}, .from = UpRight, .tag = kBetter, .z = 2});
}

} // namespace

bool GearStore::init() {
    setContentSize(kSize);
    frames().loadSheet("purple.plist");
    add(this, panel("bg1.webp", kSize), {.anchor = DownLeft});
    return true;
}

void GearStore::show(const ModelHero& hero) {
    fill();
    for (const int piece : pieces_)
        markFor(hero, gameWorld()->getModelEquipment()->getEquipment(piece), getPicture(piece));
}

void GearStore::fill() {
    auto items = gameWorld()->getModelEquipment()->getEquipListCanUse();
    std::erase_if(items, [](const ModelEquipmentData& item) { return !canBeWorn(item); });
    // With the same ids in the same order, the roll stays as it is and only the marks change.
    if (roll_ && std::ranges::equal(items, pieces_, {}, &ModelEquipmentData::getId)) return;
    const Point place = roll_ ? roll_->getRollPosition() : Point{0, kSize.height};
    // This reference keeps the old roll alive until its pictures have been taken over into the new
    // one.
    const Ref<SFRoll> before = roll_;
    if (before) before->removeFromParent(false); // the lights of the best ones go on
    roll_ = SFRoll::rollWithViewSize({kSize.width, kSize.height - 8});
    roll_->setCellSize(kCell);
    roll_->setGivesThings(true);
    pieces_.clear();
    for (const ModelEquipmentData& item : items) {
        // The id is the key in the roll; a piece that was not there before gets a new picture.
        Ref<Node> shown = before ? before->getNode(item.getId()) : nullptr;
        if (!shown) giveName(shown = pictureOf(item), "piece");
        roll_->addNode(shown, 0, item.getId());
        pieces_.push_back(item.getId());
    }
    roll_->setRollPosition(place);
    add(this, roll_.get(), {.at = {0, 4}, .anchor = DownLeft});
}

int GearStore::getPieceUnder(const Touch* touch) const {
    // Pictures scrolled out of view still have a place beyond the edge, so the touch must first
    // lie within the store itself.
    if (!holds(touch)) return fitting::kNone;
    const auto found = std::ranges::find_if(pieces_, [&](int piece) {
        const Node* const shown = getPicture(piece);
        return !shown->isHidden() && shown->holds(touch);
    });
    return found == pieces_.end() ? fitting::kNone : *found;
}

bool GearStore::isLong() const {
    return pieces_.size() > kInView;
}
