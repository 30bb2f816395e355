#include "Classes/ui/FoeLine.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/battle/FightRanks.h"

using namespace engine;
using namespace ui;

bool FoeLine::init(Size cell) {
    cell_ = cell;
    setContentSize({ranks::kSide * cell.width, ranks::kSide * cell.height});
    return true;
}

void FoeLine::show(const ModelFormation::Line& foes) {
    constexpr Style kWords{.size = "size16px", .colour = "yellow_2"};
    constexpr float kLetters = 17, kGap = 4;
    if (foes == foes_) return; // a finger may lie on one of them
    removeAllChildren();
    foes_ = foes;
    const bool hasWords = cell_.width > cell_.height;
    const float face = cell_.height - kGap;
    std::vector<Node*> names;
    float letters = 1; // all names are written alike
    for (int place = 0; place < ranks::kAll; ++place) {
        const ModelFormation::Foe& foe = foes[size_t(place)];
        if (!foe.isThere()) continue;
        const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(foe.hero);
        const Point corner{float(ranks::columnOf(place)) * cell_.width,
                           float(ranks::kSide - 1 - ranks::rowOf(place)) * cell_.height};
        Node* const portrait =
            button({formatString("general_%d.webp", row.getHeadId()).c_str()}, {this, &FoeLine::tell, place});
        portrait->setScale(face / portrait->getContentSize().width);
        if (!hasWords) {
            add(this, portrait, {.at = corner + Point{cell_.width, cell_.height} * 0.5f, .tag = place});
            continue;
        }
        const float room = cell_.width - face - 4 * kGap;
        Node* const arms = fitWidth(label(row.getarms(), kWords), room);
        names.push_back(arms);
        letters = std::min(letters, arms->getScale());
        Node* const men = fitWidth(label(foe.soldiers, kWords), room);
        const float left = face + 2 * kGap, middle = cell_.height / 2;
        add(this, {{portrait, {.at = corner + Point{face / 2, middle}, .tag = place}},
                   {arms, startingAt(corner.x + left, corner.y + middle + kLetters / 2)},
                   {men, startingAt(corner.x + left, corner.y + middle - kLetters / 2)}});
    }
    for (Node* const name : names) name->setScale(letters);
}

std::string FoeLine::describe(const ModelFormation::Foe& foe) {
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(foe.hero);
    return text("FoeLine_WhatHeDoes", row.getName(), foe.soldiers, row.getarms(),
                row.getSoldierRaw().getDescription());
}

void FoeLine::tell(int place) {
    FlyWordView::showFlyWord(describe(foes_[size_t(place)]));
}
