/*
 * Fills the space beside the forecast with one of three things: news of the battle, a hero, or
 * words about a foe. Each of the three show methods begins with clear(), which also creates the
 * page that write() needs. The hero's panel and the tap area over his head are built once and
 * merely hidden, while the page is made anew each time.
 */
#include "Classes/heroes/FormationNews.h"

#include "Classes/heroes/showHeroView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"

using namespace engine;
using namespace ui;

namespace {
constexpr unsigned kWho = ArmyHeroInfo::Head | ArmyHeroInfo::Name;
constexpr unsigned kAll = kWho | ArmyHeroInfo::TroopLv | ArmyHeroInfo::Skill | ArmyHeroInfo::AttributeInfo;

// Of the page beside the forecast. Below it are the buttons.
constexpr float kLeft = 270, kWidth = 384, kTop = 554, kLowest = 466;
} // namespace

bool FormationNews::init() {
    info_ = ArmyHeroInfo::create(ArmyHeroInfo::Wide, kAll);
    portrait_ = MenuItem::create({this, &FormationNews::openHero});
    const Rect head = info_->getHeroHeadImgRect();
    portrait_->setContentSize(head.size);
    add(this, {{info_}, {portrait_, {head.centre()}}});
    return true;
}

void FormationNews::clear() {
    if (page_) page_->removeFromParent();
    page_ = add(this, Node::create());
    info_->setVisible(false);
    portrait_->setVisible(false);
}

// The words get the height from top down to kLowest: 88 units if they start at kTop, 44 below two
// lines of news.
void FormationNews::write(const std::string& words, float top) {
    const Style style{.size = "size12", .colour = "yellow_2", .box = {kWidth, 0}};
    add(page_, fitHeight(label(words, style), top - kLowest), {.at = {kLeft, top}, .anchor = UpLeft});
}

void FormationNews::showBattle(const FormationChange::News& change, const std::string& words,
                               int64_t missing) {
    constexpr float kLine = 24, kButton = 0.62f;
    constexpr float kGaps = 96, kTwoLines = 44; // as what his last move has changed beside them
    clear();
    Node* call = nullptr;
    // Where the words will start, and the width left for the news of the last move. With that news
    // alone they start at 530, with men missing as well at 510, and with neither at 554.
    float top = kTop, room = kWidth;
    if (missing > 0) {
        call = button(kGreenButton, "WarpathArmyView_Conscription", {this, &FormationNews::callMen});
        call->setScale(kButton);
        giveName(call, "call up");
        // The content size doesn't include the scale, so it is multiplied by hand.
        const Size size = call->getContentSize() * kButton;
        const Style style{.size = "size8", .colour = "red_2", .box = {kGaps, 0}};
        Node* const gaps = fitHeight(label(text("ArmyFormationView_Gaps", missing), style), kTwoLines);
        Node* const both = line({gaps, call}, 8);
        room -= both->getContentSize().width + 8;
        add(page_, both, {.at = {kLeft + kWidth, top - size.height / 2}, .anchor = MiddleRight});
        top -= change.words.empty() ? size.height : kTwoLines;
    }
    if (!change.words.empty()) {
        const Style style{.size = "size8",
                          .colour = change.gain > 0   ? "color_green1"
                                    : change.gain < 0 ? "color_red2"
                                                      : "color_yellow1",
                          .box = {room, 0}};
        // With men missing, the height was already taken off above, as both stand side by side.
        if (!call) top -= kLine;
        add(page_, fitHeight(label(change.words, style), kTop - top),
            {.at = {kLeft, kTop}, .anchor = UpLeft});
    }
    write(words, top);
}

void FormationNews::showHero(int hero, const std::string& words) {
    clear();
    if (hero < 0) return;
    // Needed even when words hide the panel: openHero() takes the hero's details from it, so it
    // must hold the one whose words are shown.
    info_->updateHeroInfoById(hero);
    if (words.empty()) {
        info_->setVisible(true);
        portrait_->setVisible(true);
        return;
    }
    MenuItem* const way =
        MenuItem::create({this, &FormationNews::openHero}); // his words lead to all about him
    way->setContentSize({kWidth, kTop - kLowest});
    add(page_, way, {.at = {kLeft, kTop}, .anchor = UpLeft});
    write(words, kTop);
}

void FormationNews::showFoe(const std::string& words) {
    clear();
    write(words, kTop);
}

void FormationNews::openHero() {
    CCWinForm::around(this)->addChild(showHeroView::getHeroInfoView(info_->getHeroAttrDetails()),
                                      SceneOrder::OverWindows);
}

void FormationNews::callMen() {
    ActiveOption::openOver("MissingMenView", SceneOrder::OverWindows);
}
