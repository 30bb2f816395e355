/*
 * Shows what the chosen hero wears, six places with the attributes beside each piece, and leads on
 * to the dialog that refines one or to the chat that shows it to others. A change of hero or model
 * ends in updateHeroInfoAndHeroEquipment, which empties worn_ and builds it anew through addItem.
 * selected_ outlasts that as an id: it is dropped if the hero no longer wears the piece, and
 * addItem then takes the first one it meets.
 */
#include "Classes/equipment/WashView.h"

#include "Classes/equipment/Show_Wash_View.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/RefineConstant.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

#include <ranges>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(WashView);

namespace {

// By slot: the left ones have their texts on the right, the right ones on the left.
constexpr Point kSlots[] = {{320, 498}, {320, 340}, {320, 182}, {880, 498}, {880, 340}, {880, 182}};
constexpr float kHalf = 47; // of an item's picture

const ModelHero& heroOf(const HeroColumn* heroes) {
    return gameWorld()->getModelGeneral()->getActiveHero(heroes->getHero());
}

const ModelEquipmentData* findItem(int id) {
    return gameWorld()->getModelEquipment()->getEquipmentList().find(id);
}

} // namespace

bool WashView::init() {
    if (!Layer::init()) return false;
    heroes_ = add(this, HeroColumn::create({this, &WashView::selectHero}), HeroColumn::kPlace);
    initMainView();
    notify_.addObserver({messages.gear, messages.moreGear, messages.heroes}, this, &WashView::updateModel);
    notify_.addObserver(LocalMessage::Refined, this, &WashView::updateHeroInfoAndHeroEquipment); // refined
    return true;
}

void WashView::initMainView() {
    add(this, panel("choujiang_scale.webp", {680, 500}), {{600, 318}});
    for (const Point slot : kSlots) add(this, picture("equip_none_bg.png"), {slot});
    // Holds all that is rebuilt. The frame lies outside it, so it survives the clearing, and it is
    // added later, so it is drawn above the pictures.
    worn_ = add(this, Node::create());
    frame_ = add(this, picture("1select_role.png"));
    show_ = add(this, button(kRedButton, "WashView_BTN_ShowEquipm", {this, &WashView::clickShowButton}),
                {{600, 38}});
}

void WashView::onEnter() {
    Layer::onEnter();
    heroes_->preferDressed();
    heroes_->update();
    selectHero();
}

void WashView::updateModel() {
    if (!isRunning()) return;
    heroes_->update();
    updateHeroInfoAndHeroEquipment();
}

void WashView::selectHero() {
    // Without a choice addItem takes the first piece of the new hero.
    selected_ = -1;
    updateHeroInfoAndHeroEquipment();
}

// --- what he wears

void WashView::updateHeroInfoAndHeroEquipment() {
    worn_->removeAllChildren();
    frame_->setVisible(false);
    const ModelHero& hero = heroOf(heroes_);
    if (!hero.wears(selected_) || !findItem(selected_)) selected_ = -1;
    for (size_t slot = 0; slot < std::size(kSlots); ++slot) {
        if (const ModelEquipmentData* const item = hero.getWorn(int(slot))) addItem(slot, *item);
    }
    // Must follow the loop: addItem has chosen a piece by now if there was one, so -1 here means
    // that he wears nothing.
    show_->setVisible(selected_ != -1);
    if (selected_ == -1) add(worn_, label("WashView_NothingWorn"), {.at = {600, 340}, .anchor = Centre});
}

void WashView::addItem(size_t slot, const ModelEquipmentData& item) {
    constexpr float kAside = kHalf + 20, kLine = 28;
    const Point at = kSlots[slot];
    // Left pieces have their text to the right, from 320 + 67 = 387 on; right ones end theirs at
    // 880 - 67 = 813. In the upper row the name stands at 498 + 47 - 12 = 533, and each call of
    // write moves 28 further down.
    const bool isLeft = at.x < 600;
    CCSpriteEx* image = CCSpriteEx::getCCSpriteEx(TarroShare::getEquipmentImageFile(item.getRid()));
    image->setSelectorWithTarget({this, &WashView::clickImgaeView, item.getId()});
    add(worn_, image, {.at = at, .tag = item.getId()});

    // A name, and below it a line for each attribute.
    Place place{.at = {at.x + (isLeft ? kAside : -kAside), at.y + kHalf - 12},
                .anchor = isLeft ? MiddleLeft : MiddleRight};
    const ModelEquipmentRawData& row = item.getEquipmentRawData();
    const auto write = [&](const RefineLine& line) {
        add(worn_, label(line.text, {.size = "size2"}), place)->setColor(line.colour);
        place.at.y -= kLine;
    };
    write({row.getName(), row.getEquipmentColor()});
    // Only open attributes get a line, kMost at the utmost. The leading colons are needed because
    // this class has a method Show_Wash_View, which hides the dialog's class of that name.
    const int open = std::min(item.getRefineAttNum(), int(::Show_Wash_View::kMost));
    for (const RefineAtt& att : item.getAllRefineAtts() | std::views::take(open))
        write(RefineConstant::getLine(row.getColor(), att.attribute, att.value, RefineConstant::Short));

    // A single open attribute earns no star. Two stand 40 apart, at -20 and +20 from the middle;
    // three stand 30 apart, at -30, 0 and +30.
    const float stars = open > 1 ? float(open) : 0, gap = open > 2 ? 30 : 40;
    for (float i = 0; i < stars; ++i)
        add(worn_, picture("army_star_fore.png"), {{at.x + gap * (i - (stars - 1) / 2), at.y + kHalf}});

    SFMenuItemImage* wash =
        button({"wash_a.png", "wash_b.png"}, {this, &WashView::Show_Wash_View, int(slot)});
    add(wash, label("washView_washTitle", {.size = "size2", .colour = "gold"}), startingAt(78, 35));
    wash->setContentSize({140, 70}); // the caption can be tapped as well
    wash->setScale(0.7f);
    // This just darkens the button; a tap still opens the dialog.
    if (row.getColor() < equipment::Yellow && !item.hasRefineAtt()) wash->setColor({90, 90, 90});
    add(worn_, wash, {at.x, at.y - kHalf - 32});

    // Comes last because clickImgaeView finds the picture in worn_ by its tag, to set the frame on
    // it; before the picture is added there would be none to find.
    if (selected_ == -1) selected_ = item.getId();
    if (selected_ == item.getId()) clickImgaeView(selected_);
}

void WashView::clickImgaeView(int item) {
    selected_ = item;
    frame_->setPosition(worn_->getChildByTag(item)->getPosition());
    frame_->setVisible(true);
}

// --- what can be done with it

void WashView::Show_Wash_View(int slot) {
    // The button carries the slot, not the item, so the dialog gets what he wears there at the
    // moment of the tap.
    const ModelEquipmentData* const item = heroOf(heroes_).getWorn(slot);
    if (!item) return updateHeroInfoAndHeroEquipment(); // taken off meanwhile
    ::Show_Wash_View* dialog = ::Show_Wash_View::getHeroInfoView();
    dialog->load(item->getId(), heroes_->getHero(), slot);
    addChild(dialog, SceneOrder::OverWindows);
}

void WashView::clickShowButton() {
    const ModelEquipmentData* item = findItem(selected_);
    if (!item) return FlyWordView::showFlyWord("WashView_ShowEquipment1");

    // A copy, so that replacing "rf" leaves the model's own data alone. Each attribute becomes a
    // list of four: the present one with its value, then the new one with its value. Those not
    // open yet go along too.
    Json::Value shown = item->getModelData();
    shown["rf"] = Json::arrayValue;
    for (const RefineAtt& att : item->getAllRefineAtts())
        shown["rf"].append(json::make(std::vector{att.attribute, att.value, att.newAttribute, att.newValue}));
    chat_.show(ChatShow::Item, item->getEquipmentName(), json::write(shown));
}
