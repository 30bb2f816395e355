#include "Classes/heroes/FormationNews.h"

#include "Classes/heroes/showHeroView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {
constexpr unsigned kOfHimself = ArmyHeroInfo::TroopLv | ArmyHeroInfo::Skill | ArmyHeroInfo::AttributeInfo;
constexpr unsigned kWho = ArmyHeroInfo::Head | ArmyHeroInfo::Name;
} // namespace

bool FormationNews::init() {
    info_ = ArmyHeroInfo::create(ArmyHeroInfo::Wide, kWho, {this, &FormationNews::addWords});
    portrait_ = MenuItem::create({this, &FormationNews::openHero});
    const Rect head = info_->getHeroHeadImgRect();
    portrait_->setContentSize(head.size);
    foeWords_ = label("", {.box = {380, 0}});
    add(this, {{info_},
               {portrait_, {head.centre()}},
               {foeWords_, {.at = {16, info_->getContentSize().height - 20}, .anchor = UpLeft}}});
    return true;
}

void FormationNews::showHero(int hero, const std::string& words) {
    words_ = words;
    foeWords_->setString("");
    info_->setVisible(hero >= 0);
    portrait_->setVisible(hero >= 0);
    info_->setParts(words.empty() ? kWho | kOfHimself : kWho);
    if (hero >= 0) info_->updateHeroInfoById(hero);
}

void FormationNews::showFoe(const std::string& words) {
    info_->setVisible(false);
    portrait_->setVisible(false);
    foeWords_->setString(words);
}

void FormationNews::addWords() {
    constexpr float kLowest = 424; // there the plumes of the first row begin
    if (words_.empty()) return;
    const Point next = info_->getNextPosition();
    add(info_,
        fitHeight(label(words_, {.size = "size3", .colour = "yellow_2", .box = {264, 0}}), next.y - kLowest),
        {.at = next, .anchor = UpLeft});
}

void FormationNews::openHero() {
    CCWinForm::around(this)->addChild(showHeroView::getHeroInfoView(info_->getHeroAttrDetails()),
                                      ActiveOption::kOverBars);
}
