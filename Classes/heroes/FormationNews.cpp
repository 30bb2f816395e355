#include "Classes/heroes/FormationNews.h"

#include "Classes/heroes/showHeroView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/ChanceRing.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {
constexpr unsigned kOfHimself = ArmyHeroInfo::TroopLv | ArmyHeroInfo::Skill | ArmyHeroInfo::AttributeInfo;
constexpr unsigned kWho = ArmyHeroInfo::Head | ArmyHeroInfo::Name;
constexpr float kLowest = 424; // there the plumes of the first row begin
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

void FormationNews::clear() {
    if (battle_) battle_->removeFromParent();
    battle_ = {};
    info_->setVisible(false);
    portrait_->setVisible(false);
    foeWords_->setString("");
}

void FormationNews::showBattle(int won, int gain, const std::string& words) {
    constexpr float kBeside = 68;
    constexpr Point kGain{0, -24};
    clear();
    const Point ring = info_->getHeroHeadImgRect().centre();
    const float top = info_->getContentSize().height - 12;
    battle_ = add(this, Node::create());
    add(battle_,
        {{chanceRing(won), {ring}},
         {fitHeight(label(words, {.size = "size3", .colour = "yellow_2", .box = {256, 0}}), top - kLowest),
          {.at = {ring.x + kBeside, top}, .anchor = UpLeft}}});
    if (gain)
        add(battle_,
            label(formatString("%+d", gain),
                  {.size = "size3", .colour = gain > 0 ? "color_green1" : "color_red2"}),
            {.at = ring + kGain, .anchor = Centre});
}

void FormationNews::showHero(int hero, const std::string& words) {
    clear();
    words_ = words;
    info_->setVisible(hero >= 0);
    portrait_->setVisible(hero >= 0);
    info_->setParts(words.empty() ? kWho | kOfHimself : kWho);
    if (hero >= 0) info_->updateHeroInfoById(hero);
}

void FormationNews::showFoe(const std::string& words) {
    clear();
    foeWords_->setString(words);
}

void FormationNews::addWords() {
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
