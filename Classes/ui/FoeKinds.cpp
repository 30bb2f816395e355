#include "Classes/ui/FoeKinds.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/TroopFigure.h"
#include "Classes/ui/TroopWords.h"
#include "Classes/ui/TwoLines.h"
#include "engine/actions/action.h"
#include "rules/battle/FightDuel.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kNumber = 11, kLine = 20; // their men stand there, and above them a line of their name

const ModelHeroRaw& captain(int hero) {
    return gameWorld()->getModelGeneral()->getHeroRaw(hero);
}

// Beside many others a long name takes two lines.
Label* nameOf(int hero, Size room, float largest = 1) {
    constexpr Style kName{
        .size = "size3", .colour = "yellow_3", .align = Align::Centre, .outline = "color_black"};
    return fitLines(label(captain(hero).getarms(), kName), room, largest);
}

} // namespace

bool FoeKinds::init(Size room, bool hasLand) {
    setContentSize(room);
    hasLand_ = hasLand;
    showLand(0);
    return true;
}

// What is far away stands above them, and they on firm ground: some lands have water up to there.
void FoeKinds::showLand(int land) {
    constexpr float kScale = 0.7f, kMiddle = 480, kShore = 268; // of the picture, from its upper left corner
    constexpr float kFeet = 42; // above the lower edge, with names in one line
    if (!hasLand_) return;
    if (land_) land_->removeFromParent();
    land_ = Sprite::create(formatString("bg_%d.webp", land), "bg_0.webp");
    const Size seen = getContentSize() * (1 / kScale);
    const float below = (kFeet + (lines_ - 1) * kLine) / kScale;
    land_->setTextureRect({{kMiddle - seen.width / 2, kShore + below - seen.height}, seen});
    land_->setScale(kScale);
    land_->setColor({208, 208, 212}); // they are brighter
    add(this, land_.get(), {.from = Centre, .z = -1});
}

void FoeKinds::show(const ModelFormation::Line& foes, const ModelFormation::Battle& battle) {
    if (foes == foes_) return; // a finger may lie on one of them
    foes_ = foes;
    cloth_ = battle ? battle->getCloths()[1] : Cloth::None;
    kinds_.clear();
    for (const ModelFormation::Foe& foe : foes) {
        if (!foe.isThere()) continue;
        const auto isSame = [&](const Kind& kind) {
            return captain(kind.hero).getarms() == captain(foe.hero).getarms();
        };
        auto kind = std::ranges::find_if(kinds_, isSame);
        if (kind == kinds_.end()) kind = kinds_.insert(kind, {foe.hero});
        ++kind->troops;
        kind->men += foe.soldiers;
    }
    if (troops_) troops_->removeFromParent();
    troops_ = add(this, Node::create());
    const Size room = getContentSize();
    const float step = room.width / float(std::max<size_t>(kinds_.size(), 3));
    constexpr size_t kShortOnes = 4; // beside so many there is room for any name
    lines_ = kinds_.size() > kShortOnes ? 2 : 1;
    showLand(battle ? battle->background : 0);
    nameRoom_ = {step - 6, lines_ * kLine};
    nameSize_ = 1;
    for (const Kind& kind : kinds_) nameSize_ = std::min(nameSize_, nameOf(kind.hero, nameRoom_)->getScale());
    constexpr float kSoftEdge = 21;
    if (hasLand_ && !kinds_.empty()) // words can be read on snow, too
        add(troops_.get(), panel("words_shade.png", {room.width, 2 * kNumber + nameRoom_.height + kSoftEdge}),
            {.anchor = DownLeft});
    for (size_t i = 0; i < kinds_.size(); ++i) {
        const float fromMiddle = float(i) - 0.5f * float(kinds_.size() - 1);
        addKind(kinds_[i], {room.width / 2 + step * fromMiddle, room.height / 2}, step);
    }
}

// Who they are tells more of their strength than how many.
void FoeKinds::addKind(const Kind& kind, Point at, float width) {
    constexpr Style kMen{.size = "size16px", .colour = "color_white", .outline = "color_black"};
    constexpr float kWidest = 138, kRoomForThree = 150;
    const int number = int(&kind - kinds_.data());
    MenuItem* const item = MenuItem::create({this, &FoeKinds::tell, number});
    item->setContentSize({width, getContentSize().height});
    const int seen = std::min(kind.troops, width > kRoomForThree ? 3 : 2); // behind one another
    const float size = std::min(0.92f, width / kWidest);
    for (int i = seen - 1; i >= 0; --i) {
        const float back = float(i) - 0.5f * float(seen - 1);
        add(item, TroopFigure::create(kind.hero, TroopFigure::Foe, cloth_),
            {.at = {28 * size * back, 8 * back + (lines_ - 1) * kLine}, .from = Centre})
            ->setScale(size);
    }
    add(item, {{fitWidth(label(grouped(kind.men), kMen), width - 8),
                {.at = {0, kNumber}, .from = DownCentre, .anchor = Centre}},
               {nameOf(kind.hero, nameRoom_, nameSize_),
                {.at = {0, 2 * kNumber + nameRoom_.height / 2}, .from = DownCentre, .anchor = Centre}}});
    add(troops_.get(), item, {.at = at, .anchor = Centre});
}

// Over their land, where it hides neither the window's title nor what he compares.
void FoeKinds::tell(int number) {
    constexpr float kMargin = 8;
    const Kind& kind = kinds_[size_t(number)];
    const ModelHeroRaw& row = captain(kind.hero);
    const std::string deeds = troops::tellOfDeeds(kind.hero);
    const float width = getContentSize().width - 2 * kMargin;
    Label* const words =
        label(kind.troops == 1 ? text("FoeKinds_WhatOneDoes", row.getarms(), kind.men, deeds)
                               : text("FoeKinds_WhatTheyDo", row.getarms(), kind.men, kind.troops, deeds),
              {.size = "size8", .box = {width - 2 * kMargin, 0}, .align = Align::Centre});
    if (words_) words_->removeFromParent();
    words_ = add(this, panel("toast.png", {width, words->getContentSize().height + 2 * kMargin}),
                 {.at = {0, -kMargin}, .from = UpCentre, .anchor = UpCentre, .z = 1});
    add(words_.get(), words, {.from = Centre, .anchor = Centre});
    words_->setCascadeOpacity(true);
    words_->runAction(act::sequence(act::wait(5), act::fadeOut(0.3f), act::removeSelf()));
}
