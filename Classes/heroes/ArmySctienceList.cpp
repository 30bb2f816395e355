/*
 * Lists the sciences of one tab at a time and asks the server to raise one. selectIcon() picks the
 * rows that belong to the tab and are listed, and makes a cell for each; a cell's button leads
 * back to raise(), which says what is lacking or sends the request. No level is changed here: news
 * of the sciences or of the merit reaches updateCells(), and the cells then read the models again.
 * The helpers at the top serve both the rows and raise(), so that a row shows the same needs that
 * raise() checks.
 */
#include "Classes/heroes/ArmySctienceList.h"

#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WayQuestion.h"
#include "rules/FormationRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ArmySctienceList);

namespace {

constexpr Size kCell{760, 120};
constexpr float kText = 122, kGap = 12, kBeforeButton = 626; // in a row
constexpr float kBlink = 0.5f;                               // seconds
constexpr ButtonLook kUpgrade{"button_shengji_n.webp", "button_shengji_t.webp", "button_unshengji.png"};
// By tab, which is also the type of its sciences; the second picture of a pair is for the chosen
// tab.
constexpr const char* kIcons[][2] = {
    {"science_combat_a.png", "science_combat_b.png"},
    {"science_support_a.png", "science_support_b.png"},
    {"science_formation_a.png", "science_formation_b.png"},
};

int levelOf(int science) {
    return gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science));
}
// What the step from the present level to the next one costs.
int meritFor(int science) {
    return gameWorld()->getModelScience()->getUpgradeNeedJunGong(science, levelOf(science));
}
// The higher of two levels: the one from which the science comes out at all, and the one that its
// next step needs. If it comes out at 20 and the step needs 5, the answer is 20. This matters for
// a formation that is listed before its time.
int academyFor(int science) {
    ModelScience* const sciences = gameWorld()->getModelScience();
    return std::max(sciences->getScienceRaw(science).getComeOutLevel(),
                    sciences->getUpgradeNeedJjcLevel(science, levelOf(science)));
}
int getMerit() {
    return gameWorld()->getModelPlayerInfo()->getJunGond();
}
int getAcademy() {
    return gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy).getLv();
}

bool isComplete(int science) {
    return levelOf(science) >= gameWorld()->getModelScience()->getScienceRaw(science).getMaxLevel();
}

// The position in REFERENCE_SCIENCE_ID is the number of the formation, so the order of that table
// counts.
int formationOf(int science) { // -1: it isn't about one
    const auto& sciences = ModelFormation::REFERENCE_SCIENCE_ID;
    const auto formation = std::ranges::find(sciences, science);
    return formation == std::end(sciences) ? -1 : int(formation - std::begin(sciences));
}

// A formation may have come before the Academy can teach more of it: then he reads from which level on.
bool isListed(int science) {
    const int formation = formationOf(science);
    // A missing Academy, at level 0, counts as level 1 here, so the first sciences can be seen
    // before it is built. getObstacle() takes the real level, so seeing one doesn't mean that it
    // can be raised.
    return gameWorld()->getModelScience()->getScienceRaw(science).getComeOutLevel() <=
               std::max(1, getAcademy()) ||
           (formation >= 0 && gameWorld()->getModelFormation()->isOffered(formation));
}

// Why a science can't be raised now; nothing when it can.
const char* getObstacle(int science) {
    // Completeness is asked first, because after the last level there is no next step whose needs
    // could be compared.
    if (isComplete(science)) return "TipMgr_hero_science_upgrade_resp31";
    if (getAcademy() < academyFor(science)) return "TipMgr_hero_science_upgrade_resp21";
    if (getMerit() < meritFor(science)) return "TipMgr_hero_science_upgrade_resp11";
    return nullptr;
}

// What a formation's next place takes, which may be several levels away; nothing for other sciences.
std::string tellOpening(int science) {
    const int formation = formationOf(science);
    if (formation < 0) return "";
    const auto next = formations::findNextOpening(formation);
    if (!next) return "";
    const int64_t merit = formations::getMeritFor(formation, next->level);
    if (formations::comesWithHall(formation, next->level))
        return text("ArmyScienceView_OrHall", next->level, grouped(merit), formations::kDrillingHall);
    // The number of places is part of the text's key: for a fourth place it is
    // ArmyScienceView_Place4. A new number of places therefore needs a text of its own.
    return text(formatString("ArmyScienceView_Place%d", next->places), next->level, grouped(merit));
}

// Whoever knows it may keep his merit until then.
std::string tellNextFormation() {
    const int next = formations::findNextFormation();
    if (next < 0) return "";
    const ModelScienceRaw& row = formations::scienceOf(next);
    return text("ArmyScienceView_Ahead", row.getComeOutLevel(), row.getName(), formations::countPlaces(next));
}

// What the player lacks is red.
void showNeed(Label* label, const std::string& words, bool isMet) {
    label->setString(words);
    label->setColor(SFFontManager::shared()->getFontColor(isMet ? "yellow_2" : "color_red2"));
}

} // namespace

// --- a row

bool ArmySctienceCell::init(int index, int science, const Callback& upgrade) {
    // The labels are made empty and laid out once; update() at the end gives them their first
    // words, and later calls change the same labels. science_ must be set before that.
    if (!TouchableCellBase::init()) return false;
    constexpr Style kCaption{.font = "font2", .colour = "yellow_1"}, kValue{};
    setContentSize(kCell);
    setAnchor(0.5f, 0.5f);
    setIndex(index);
    science_ = science;
    name_ = label("", {.colour = "gold"});
    opening_ = label("", {.size = "size8", .colour = "gold"});
    merit_ = label("", kValue);
    academy_ = label("", kValue);
    // The empty node between the two pairs adds a second gap of 10, so that they read as two. The
    // whole line shares its place with complete_, and update() shows one or the other.
    needs_ = line({label("ArmyScienceView_RequiredMilitaryMedals", kCaption), merit_, Node::create(),
                   label("ArmyScienceView_MilitaryAircraft", kCaption), academy_},
                  10);
    complete_ = label("TipMgr_hero_science_upgrade_resp31", {.colour = "green_1"});
    upgrade_ = button(kUpgrade, upgrade);
    upgrade_->setScale(0.8f);
    giveName(upgrade_, formatString("science %d", science));
    Sprite* const icon = picture(formatString("science_%d.webp", science));
    icon->setScale(0.8f);
    const std::string& description = gameWorld()->getModelScience()->getScienceRaw(science).getDescription();
    add(this,
        {
            {rowGround({kCell.width - 10, kCell.height - 2}, index), {.from = Centre}},
            {icon, {{64, kCell.height / 2}}},
            {line({name_, opening_}, kGap), startingAt(kText, 98)},
            {needs_, startingAt(kText, 68)},
            {complete_, startingAt(kText, 68)},
            {label(description, {.size = "size2", .box = {500, 0}}), {.at = {kText, 50}, .anchor = UpLeft}},
            {upgrade_, {.at = {-72, 0}, .from = MiddleRight}},
        });
    update();
    return true;
}

void ArmySctienceCell::update() {
    const std::string& name = gameWorld()->getModelScience()->getScienceRaw(science_).getName();
    // The name has to be set before the opening is fitted, because its width decides what is left.
    // From 122 to the button at 626 there are 504; a name 200 wide and the gap of 12 leave 292.
    setStringAndBlink(name_, name + " (" + text("ArmyScienceView_Xlevel", levelOf(science_)) + ")", kBlink);
    opening_->setString(tellOpening(science_));
    fitWidth(opening_, kBeforeButton - kText - name_->getContentSize().width - kGap);
    needs_->setVisible(!isComplete(science_));
    complete_->setVisible(isComplete(science_));
    showNeed(merit_, grouped(meritFor(science_)), getMerit() >= meritFor(science_));
    showNeed(academy_, "Lv. " + convertToString(academyFor(science_)), getAcademy() >= academyFor(science_));
    upgrade_->setVisible(!isComplete(science_));
    setLook(upgrade_, kUpgrade, !getObstacle(science_));
    // Missing merit doesn't count here, since the order carries the price itself. An empty order
    // replaces the former one when the science is complete or the Academy too low.
    const bool isTaught = !isComplete(science_) && getAcademy() >= academyFor(science_);
    repeat(upgrade_, isTaught ? Order{.reply = messages.raiseScience,
                                      .about = science_,
                                      .price = {Reward::Merit, meritFor(science_)},
                                      .level = [id = science_] { return levelOf(id); },
                                      .aim = findAim("science", levelOf(science_))}
                              : Order());
}

// --- the screen

bool ArmySctienceList::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_science.webp"));
    for (int tab = 0; tab < kTabs; ++tab) {
        // From the top down at 480, 340 and 200. selectIcon() puts the arrow at the same height as
        // the chosen one.
        icons_[tab] = add(this, button({kIcons[tab][0]}, {this, &ArmySctienceList::menuItemCallBack, tab}),
                          {100, 480 - 140 * float(tab)});
    }
    arrow_ = add(this, picture("arrow.png"));
    arrow_->setRotation(-90);
    merit_ = label("", {.size = "size3"});
    Sprite* const medal = picture("gong.webp");
    medal->setScale(1.2f);
    add(this, line({medal, merit_}, 10), startingAt(36, 40));
    sciences_ = add(this, SFGrideTableView::gridViewWithGrids({kCell.width, 476}, {.cell = kCell}),
                    {.at = {180, 540}, .anchor = UpLeft});
    ahead_ = add(this, label("", {.colour = "gold"}), startingAt(190, 40));
    nothing_ = add(this, panel("bg1.webp", {600, 90}), {.at = {560, 300}, .anchor = Centre});
    add(nothing_, label("ArmyScienceView_Nothing"), {.from = Centre, .anchor = Centre});

    notify_.addObserver(messages.sciences, this, &ArmySctienceList::updateCells);
    // The reply itself only brings a message. The rows change with the news of the sciences or of
    // the merit, which are observed beside it.
    notify_.addObserver(messages.raiseScience, this, &ArmySctienceList::upgradeRespone);
    notify_.addObserver(LocalMessage::Tutor, this, &ArmySctienceList::cmd_handder);
    notify_.attention(".playerInfo.jg", this, &ArmySctienceList::updateCells);
    return true;
}

// updateCells() ignores news while the screen isn't running, so on entering all is read afresh.
// The merit is set without a blink, because the player hasn't seen it change.
void ArmySctienceList::onEnter() {
    Layer::onEnter();
    merit_->setString(grouped(getMerit()));
    selectIcon(tab_);
}

// Builds the rows of a tab from nothing and scrolls until the wanted science can be seen. tab_
// outlives leaving the screen, so onEnter() comes back to the same tab.
void ArmySctienceList::selectIcon(int tab, int wanted) {
    tab_ = tab;
    for (int i = 0; i < kTabs; ++i) icons_[i]->setNormal(picture(kIcons[i][i == tab]));
    arrow_->setPosition(170, icons_[tab]->getPosition().y);

    SFGridBase::Grids cells;
    int seen = 0; // rows down to the wanted one
    for (const int science : ModelScience::getScienceList()) {
        const ModelScienceRaw& row = gameWorld()->getModelScience()->getScienceRaw(science);
        if (row.getType() != tab || !isListed(science)) continue;
        cells.push_back(ArmySctienceCell::armySctienceCell(int(cells.size()), science,
                                                           {this, &ArmySctienceList::raise, science}));
        // Counted after the row was added, so the third row gives 3 and the table scrolls to the
        // lower edge of three rows. It stays 0 when the wanted science isn't among them.
        if (science == wanted) seen = int(cells.size());
    }
    sciences_->removeAll();
    sciences_->addGrids(cells);
    sciences_->getScrollArea()->scrollToBottomCell(seen, kCell.height);
    nothing_->setVisible(cells.empty());
    constexpr int kFormations = 2;
    ahead_->setString(tab == kFormations ? tellNextFormation() : "");
}

void ArmySctienceList::menuItemCallBack(int tab) {
    // Choosing the open tab again would rebuild it and lose the scroll position.
    if (tab != tab_) selectIcon(tab);
}

// Renews the contents of the rows that are there; which rows there are is decided in selectIcon()
// alone.
void ArmySctienceList::updateCells() {
    if (!isRunning()) return;
    setStringAndBlink(merit_, grouped(getMerit()), kBlink);
    for (const Ref<Node>& cell : sciences_->getGrids()) static_cast<ArmySctienceCell*>(cell.get())->update();
}

void ArmySctienceList::raise(int science) {
    // A low Academy comes first, because here the player can be offered a way to it. Merit is
    // looked at afterwards, and he is told the exact sum that he lacks.
    if (!isComplete(science) && getAcademy() < academyFor(science))
        return offerWay(this, "TipMgr_hero_science_upgrade_resp21", {this, &ArmySctienceList::visitAcademy});
    if (const int missing = meritFor(science) - getMerit(); missing > 0 && !isComplete(science))
        return FlyWordView::showFlyWord(text("ArmyScienceView_Missing", grouped(missing)));
    // With the Academy and the merit settled above, what can still stop it is that the science is
    // complete.
    if (const char* obstacle = getObstacle(science)) return FlyWordView::showFlyWord(obstacle);
    SFGameSimulator::shared()->sendActionRequest(messages.raiseScience, science);
}

void ArmySctienceList::visitAcademy() {
    // The list may also stand outside a window, and then there is nothing to close. No member is
    // touched after closing, since that may release this list.
    if (auto* const window = dynamic_cast<CCWinForm*>(CCWinForm::around(this))) window->closeCCWinForm();
    hooks::GuideMgr::doEventById(lesson::GoToAcademy);
}

void ArmySctienceList::upgradeRespone(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
}

void ArmySctienceList::cmd_handder(SFActionEvent* event) {
    // The orders for the tabs follow one another, so ShowScience + 1 opens tab 1. Other orders
    // fall outside 0 to 2 and open none. The second argument is the science to scroll to.
    const int order = json::integer(event->getArgument(0)), tab = order - TutorOrder::ShowScience;
    if (tab >= 0 && tab < kTabs) selectIcon(tab, json::integer(event->getArgument(1)));
    if (order == TutorOrder::RaiseScience) raise(json::integer(event->getArgument(1)) != 0);
}
