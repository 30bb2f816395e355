#include "Classes/ui/FoeLine.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/battle/FightRanks.h"

using namespace engine;
using namespace ui;

bool FoeLine::init(Size cell, const Callback& chosen) {
    cell_ = cell;
    chosen_ = chosen;
    setContentSize({ranks::kSide * cell.width, ranks::kSide * cell.height});
    marker_ = picture("1select_role.png");
    return true;
}

void FoeLine::show(const ModelFormation::Line& foes) {
    constexpr Style kWords{.size = "size16px", .colour = "yellow_2"};
    constexpr float kLetters = 17, kGap = 4;
    if (foes == foes_) return; // a finger may lie on one of them
    removeAllChildren();
    marks_.clear();
    foes_ = foes;
    if (chosenPlace_ >= 0 && !foes[size_t(chosenPlace_)].isThere()) chosenPlace_ = -1;
    const bool isWide = cell_.width > cell_.height, isSmall = cell_.width == cell_.height;
    const float face =
        isWide || isSmall ? cell_.height - kGap : std::min(cell_.width, cell_.height - 2 * kLetters) - kGap;
    std::vector<Node*> names;
    float letters = 1; // all names are written alike
    for (int place = 0; place < ranks::kAll; ++place) {
        const ModelFormation::Foe& foe = foes[size_t(place)];
        if (!foe.isThere()) continue;
        const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(foe.hero);
        const Point corner{float(ranks::columnOf(place)) * cell_.width,
                           float(ranks::kSide - 1 - ranks::rowOf(place)) * cell_.height};
        Node* const portrait = button({formatString("general_%d.webp", row.getHeadId()).c_str()},
                                      {this, &FoeLine::choose, place});
        portrait->setScale(face / portrait->getContentSize().width);
        if (isSmall) {
            add(this, portrait, {.at = corner + Point{cell_.width, cell_.height} * 0.5f, .tag = place});
            continue;
        }
        const float room = isWide ? cell_.width - face - 4 * kGap : cell_.width - kGap;
        Node* const arms = fitWidth(label(row.getarms(), kWords), room);
        names.push_back(arms);
        letters = std::min(letters, arms->getScale());
        Node* const men = fitWidth(label(foe.soldiers, kWords), room);
        if (isWide) {
            const float left = face + 2 * kGap, middle = cell_.height / 2;
            add(this, {{portrait, {.at = corner + Point{face / 2, middle}, .tag = place}},
                       {arms, startingAt(corner.x + left, corner.y + middle + kLetters / 2)},
                       {men, startingAt(corner.x + left, corner.y + middle - kLetters / 2)}});
        } else {
            const float middle = cell_.width / 2, below = (cell_.height - face - 2 * kLetters) / 2;
            add(this,
                {{portrait, {.at = corner + Point{middle, below + 2 * kLetters + face / 2}, .tag = place}},
                 {arms, {.at = corner + Point{middle, below + 1.5f * kLetters}, .anchor = Centre}},
                 {men, {.at = corner + Point{middle, below + kLetters / 2}, .anchor = Centre}}});
        }
    }
    for (Node* const name : names) name->setScale(letters);
    mark();
}

void FoeLine::showFates(const std::function<Fate(int place)>& fateOf) {
    constexpr float kBar = 8; // above the lower edge: the words stand right below
    for (int place = 0; place < ranks::kAll; ++place) {
        const Node* const portrait = getChildByTag(place);
        if (!portrait) continue;
        Ref<FateMark>& mark = marks_[place];
        if (!fateOf) {
            if (mark) mark->removeFromParent();
            mark = nullptr;
            continue;
        }
        if (!mark)
            mark = add(this, FateMark::create(FateMark::Foe, portrait->getBoundingBox().size * 0.94f, kBar),
                       {.at = portrait->getPosition()});
        mark->show(fateOf(place));
    }
}

void FoeLine::mark() {
    marker_->removeFromParent();
    if (Node* const portrait = chosenPlace_ < 0 ? nullptr : getChildByTag(chosenPlace_))
        add(portrait, marker_.get(), {.from = Centre});
}

void FoeLine::forget() {
    chosenPlace_ = -1;
    mark();
}

std::string FoeLine::getWords(int place) const {
    const ModelFormation::Foe& foe = foes_[size_t(place)];
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(foe.hero);
    return text("FoeLine_WhatHeDoes", row.getName(), foe.soldiers, row.getarms(),
                row.getSoldierRaw().getDescription());
}

void FoeLine::choose(int place) {
    if (!chosen_) return FlyWordView::showFlyWord(getWords(place));
    chosenPlace_ = chosenPlace_ == place ? -1 : place;
    mark();
    chosen_(this);
}
