/*
 * Shows the list of offices with the player's own marked, and below it his prestige, the day's
 * salary and the buttons to draw it and to rise. A click just sends a request; the answer comes
 * back through notify_ to receiveLevelUp or receiveSalary, which read the player's record again
 * and then tell him what he got. level_ is a copy of his office that updateOfficialInfo renews;
 * list, buttons and texts rely on it, so after a change that call has to come first.
 */
#include "Classes/city/OfficialView.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/OwnOffice.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WhyNot.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(OfficialView);

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"}, kValue{};
constexpr Size kCell{880, 90};
constexpr int kHighest = 50;

// Checks no range itself: whoever asks for level_ + 1 has to rule out the highest office before.
const ModelOfficialRaw& office(int level) {
    return OfficialDataManager::shared()->getOfficialData(level);
}

// A part that brings its own leading blank gets a bare comma, so "A" and " B" become "A, B", just
// as "A" and "B" do.
std::string joined(const std::vector<std::string>& parts) {
    std::string all;
    for (const std::string& part : parts)
        all += (all.empty() ? "" : part.starts_with(' ') ? "," : ", ") + part;
    return all;
}

// A kingdom below 0 is read as kingdom 0, and an id below 0 becomes 0, so that callers can use the
// result as a yes or no.
int heroOf(int kingdomId, const ModelOfficialRaw& office) { // whom it brings to the tavern; 0: nobody
    return std::max(0, office.getAddCanRecruitGeneralRawIdItem(size_t(std::max(0, kingdomId))));
}

// The hero who comes for it, or else the seal of the kingdom.
Sprite* signOf(int kingdomId, const ModelOfficialRaw& office) {
    constexpr float kFace = 70, kSeal = 54;
    const int hero = heroOf(kingdomId, office);
    Sprite* const sign = picture(
        hero ? TarroShare::getGeneralHeadImage(gameWorld()->getModelGeneral()->getHeroRaw(hero).getHeadId())
             : formatString("king_%d.png", std::max(0, kingdomId)));
    // Divided by the picture's own width, so that a face comes out 70 wide and a seal 54, whatever
    // size they were drawn in: a face of 140 gets the scale 0.5.
    sign->setScale((hero ? kFace : kSeal) / sign->getContentSize().width);
    if (!hero) sign->setOpacity(150);
    return sign;
}

// What an office brings that he doesn't have yet.
std::vector<std::string> newsOf(int kingdomId, const ModelOfficialRaw& office) {
    std::vector<std::string> rewards = OfficialCell::getRewardInfo(std::max(0, kingdomId), office);
    // getRewardInfo puts the part with the hero first, so for a hero he has already the first part
    // goes. This counts on the description naming a hero wherever the office has one.
    const int hero = heroOf(kingdomId, office);
    if (hero && !rewards.empty() && gameWorld()->getModelGeneral()->findHero(hero))
        rewards.erase(rewards.begin());
    // The part after the comma still has its blank, and now it may stand at the front. If there is
    // nothing but blanks, the search gives npos and the whole part is emptied.
    if (!rewards.empty()) rewards[0].erase(0, rewards[0].find_first_not_of(' '));
    return rewards;
}

} // namespace

// --- a row

std::vector<std::string> OfficialCell::getRewardInfo(int kingdomId, const ModelOfficialRaw& office) {
    // The description may hold a marker for the hero's name. "Brings addCanRecruitGeneralName, 2
    // mines" loses the marker, is cut at the first comma from there on, and with a hero called X
    // gives "Brings X" and " 2 mines"; the blank in front of the second part is left for newsOf
    // and joined. Without a marker the text comes back whole, without a comma as one part with the
    // name at its end.
    constexpr std::string_view kHero = "addCanRecruitGeneralName";
    constexpr size_t kNothing = 3; // so short a description says nothing
    std::string all = office.getDescription();
    if (all.size() <= kNothing) return {};
    const size_t marker = all.find(kHero);
    if (marker == std::string::npos) return {all};
    all.erase(marker, kHero.size());
    const std::string hero = office.getAddCanRecruitGeneralNameItem(size_t(std::max(0, kingdomId)));
    const size_t comma = all.find(',', marker); // those before it belong to the sentence
    if (comma == std::string::npos) return {all + hero};
    return {all.substr(0, comma) + hero, all.substr(comma + 1)};
}

bool OfficialCell::init(int index, const ModelOfficialRaw& office, int kingdomId, bool isOwn) {
    constexpr float kText = 100;
    setContentSize(kCell);
    const std::string name = office.getName() + " (Lv. " + convertToString(office.getLevel()) + ")";
    const std::vector<std::string> rewards = newsOf(kingdomId, office);
    const auto entry = [](const char* caption, const Text& value) {
        return line({label(caption, kCaption), label(value, kValue)}, 10);
    };
    add(this, {
                  {rowGround({kCell.width - 4, kCell.height - 4}, index, isOwn), {.from = Centre}},
                  {signOf(kingdomId, office), {{52, 45}}},
                  {entry("OfficialView_Official", name), {kText, 64}},
                  {entry("OfficialView_ConsumptionPrestige", grouped(office.getRequireWeiWang())), {500, 64}},
                  {entry("OfficialView_Salary", grouped(office.getSalary())), {700, 64}},
              });
    // An office may have nothing new to grant, because its description is empty or its hero is
    // here already. His own row then says that it is his, and another one promises the higher
    // salary.
    if (rewards.empty() && isOwn)
        add(this, label("OfficialView_Yours", kValue), startingAt(kText, 27));
    else
        add(this,
            entry("OfficialView_Reward", rewards.empty() ? text("OfficialView_MoreSalary") : joined(rewards)),
            {kText, 27});
    return true;
}

// --- the tab

bool OfficialView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_offices.webp"));
    const int kingdom = std::max(0, gameWorld()->getModelPlayerInfo()->getKindomId());
    Sprite* const seal =
        add(this, picture(formatString("king_%d.png", kingdom)), {.at = {50, 528}, .anchor = MiddleLeft});
    seal->setScale(1.3f);
    add(this, label("OfficialView_TipsContent", {.size = "size1", .box = {480, 0}}), startingAt(144, 528));
    grade_ = label("", {.size = "size14"});
    add(this, line({label("OfficialView_Grade", {.size = "size14", .colour = "yellow_1"}), grade_}, 10),
        {680, 528});
    add(this, helpButton(1004), {886, 528});

    offices_ = SFGrideTableView::gridViewWithGrids({kCell.width, 380}, {.cell = kCell});
    add(this, offices_, {.at = {40, 480}, .anchor = UpLeft});
    initBottomLine();
    // The two answers have receivers of their own, as both end in words for the player. Prestige,
    // court and a new day redraw just the bottom line, so that the list stays where he has
    // scrolled it; updateOfficialInfo would move it back to his row.
    notify_.addObserver(messages.riseInOffice, this, &OfficialView::receiveLevelUp);
    notify_.addObserver(messages.drawSalary, this, &OfficialView::receiveSalary);
    notify_.addObserver(messages.court, this, &OfficialView::updateBottomLine); // which multiplies it
    notify_.addObserver(LocalMessage::Tutor, this, &OfficialView::obey);
    notify_.attention(".playerInfo.ww", this, &OfficialView::updateBottomLine);
    notify_.attention(".playerInfo.ids", this, &OfficialView::updateBottomLine); // a new day, a new salary
    return true;
}

// The labels start empty and get their text in updateBottomLine, which needs them and both buttons
// to exist.
void OfficialView::initBottomLine() {
    const Style caption{.font = "font2", .size = "size10", .colour = "yellow_1"}, value{.size = "size10"};
    prestige_ = label("", value);
    salary_ = label("", value);
    add(this, line({label("OfficialView_CurrentPrestige", caption), prestige_}, 10), {50, 58});
    add(this, line({label("OfficialView_CurrentOfficialSalary", caption), salary_}, 10), {270, 58});
    draw_ = add(
        this, button(kRedButton, "OfficialView_ReceiveSalary", {this, &OfficialView::clickDrawSalaryButton}),
        {650, 58});
    rise_ = add(this,
                button(kRedButton, "OfficialView_Promotion",
                       {this, &OfficialView::clickOfficialUpgradeOfficialButton}),
                {826, 58});
}

void OfficialView::onEnter() {
    Layer::onEnter();
    // Read anew at each entry, because the receivers drop answers that arrive while the tab isn't
    // running.
    updateOfficialInfo();
}

void OfficialView::updateOfficialInfo() {
    // First of all, since the list and the bottom line compare with level_. The scrolling comes
    // last, when the new rows are in.
    level_ = gameWorld()->getModelPlayerInfo()->getOfficeLevel();
    grade_->setString(text("TeamNpcView_XLevels", level_));
    showOfficialList();
    updateBottomLine();
    offices_->getScrollArea()->srollToCell(level_, kCell.height);
}

void OfficialView::showOfficialList() {
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();
    SFGridBase::Grids cells;
    for (const ModelOfficialRaw& row : OfficialDataManager::shared()->getOfficialDataArray()) {
        // The place in the array is taken for the level of the office, so the data have to begin
        // with level 0 and go on without gaps.
        const int index = int(cells.size());
        cells.push_back(OfficialCell::officialCellWithInfo(index, row, kingdom, index == level_));
    }
    offices_->removeAll();
    offices_->addGrids(cells);
}

void OfficialView::updateBottomLine() {
    updateLeftArea();
    updateRightArea();
}

void OfficialView::updateLeftArea() {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    // The salary is shown as one portion and its factor: 600 in three portions reads "200 (x3)".
    // As it is divided by, the number of salaries has to be at least 1.
    const int times = countSalaries();
    prestige_->setString(grouped(player->getWieWang()));
    salary_->setString(grouped(getSalary() / times) + (times > 1 ? formatString(" (x%d)", times) : ""));
    // Level 0 has no salary to draw. obey looks at this visibility, too, before it presses the
    // button for the tutorial.
    draw_->setVisible(level_ > 0);
    sayWhyNot(draw_, player->getIsDrawedSalary() ? "OfficialView_TodayAlreadyReceiving" : "");
}

// It can be pressed all the same: then it says what is missing.
void OfficialView::updateRightArea() {
    // The test for the highest level stands first, so that at 50 nobody asks for office 51.
    // Prestige equal to what is required is enough, as in the click below.
    const bool isPossible = level_ < kHighest && gameWorld()->getModelPlayerInfo()->getWieWang() >=
                                                     office(level_ + 1).getRequireWeiWang();
    setLook(rise_, kRedButton, isPossible);
}

// --- what the player does

void OfficialView::clickDrawSalaryButton() {
    SFGameSimulator::shared()->sendActionRequest(messages.drawSalary);
}

void OfficialView::clickOfficialUpgradeOfficialButton() {
    // Two limits, the fixed one and the end of the table: with 51 rows, 0 to 50, level 50 meets
    // both. The test has to come before the look at office(level_ + 1) two lines on.
    const bool isHighest =
        level_ >= kHighest || level_ + 1 >= int(OfficialDataManager::shared()->getOfficialDataArray().size());
    if (isHighest) return FlyWordView::showFlyWord("OfficialView_ReachedHighesoffice");
    // Spares a request that would be refused; should the refusal come all the same, receiveLevelUp
    // answers NoPrestige with the same words.
    if (gameWorld()->getModelPlayerInfo()->getWieWang() < office(level_ + 1).getRequireWeiWang())
        return FlyWordView::showFlyWord("OfficialView_PrestigeNotEnough");
    SFGameSimulator::shared()->sendActionRequest(messages.riseInOffice);
}

void OfficialView::obey(SFActionEvent* event) {
    const int order = json::integer(event->getArgument(0));
    // The tutorial goes through the buttons' own callbacks, so its orders take the same way as a
    // tap. The rise button isn't hidden anywhere here and needs no such test.
    if (order == TutorOrder::DrawSalary && draw_->isVisible()) draw_->activate();
    if (order == TutorOrder::RiseInOffice) rise_->activate();
}

void OfficialView::receiveLevelUp(SFActionEvent* event) {
    if (!isRunning()) return;
    using enum answers::RiseInOffice;
    const auto answer = event->getAnswer(messages.riseInOffice);
    if (answer != Done) return showRefusal(answer, {{NoPrestige, "OfficialView_PrestigeNotEnough"}});
    // From here on level_ is the new office, which the lines below take for granted. It comes from
    // the player's record, so the record has to be up to date before the answer is told.
    updateOfficialInfo();
    std::vector<std::string> gains = {
        text("OfficialView_Receive") +
        Reward{Reward::Silver, city::kSalariesAtOnce * office(level_).getSalary()}.inWords()};
    for (const std::string& reward : newsOf(gameWorld()->getModelPlayerInfo()->getKindomId(), office(level_)))
        gains.push_back(reward);
    FlyWordView::showFlyWord(joined(gains));
    celebrate();
    // The lesson belongs to the step from no mine to the first; a rise from one mine to two passes
    // without it. Looking at level_ - 1 is possible because after a rise the level is at least 1.
    if (office(level_).getCanOccupySilverMineNum() > 0 && office(level_ - 1).getCanOccupySilverMineNum() == 0)
        hooks::GuideMgr::triggerGuideEvent(lesson::MineGranted);
}

// With the hero who comes for it, or else the seal of his kingdom.
void OfficialView::celebrate() {
    constexpr float kUnderTabs = 219;
    ModelGeneral* const heroes = gameWorld()->getModelGeneral();
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId(),
              hero = heroOf(kingdom, office(level_));
    // A hero he already has isn't announced again; then the seal is shown and the first line stays
    // empty.
    const bool isNew = hero && !heroes->findHero(hero);
    // The larger of his own number and what the new office allows counts. With 5 active heroes, 5
    // places of his own and 6 by the office the hero waits for him; with 5 and 5 he is told that a
    // place is needed.
    const int places = std::max(heroes->getMaxNum(), office(level_).getCanRecruitGeneralNum());
    const char* const waits = int(heroes->getActiveList().size()) < places ? "OfficialView_HeroWaits"
                                                                           : "OfficialView_HeroNeedsPlace";
    // At the top there is no next office to name, and the choice below keeps office(level_ + 1)
    // from being read.
    const bool isHighest = level_ >= kHighest;
    Flourish::show({.picture = isNew ? TarroShare::getGeneralHeadImage(heroes->getHeroRaw(hero).getHeadId())
                                     : formatString("king_%d.png", std::max(0, kingdom)),
                    .title = office(level_).getName(),
                    .words = {isNew ? text(waits, heroes->getHeroRaw(hero).getName()) : "",
                              isHighest ? text("OfficialView_ReachedHighesoffice")
                                        : text("OfficialView_Next", office(level_ + 1).getName(),
                                               office(level_ + 1).getRequireWeiWang())},
                    .high = kUnderTabs});
}

void OfficialView::receiveSalary(SFActionEvent* event) {
    if (!isRunning()) return;
    using enum answers::DrawSalary;
    const auto answer = event->getAnswer(messages.drawSalary);
    if (answer != Done) return showRefusal(answer, {{Had, "OfficialView_TodayAlreadyReceiving"}});
    updateOfficialInfo();
    // The whole sum flies by, 600 where the bottom line says "200 (x3)".
    FlyWordView::playScoreAnimation({{Reward::Silver, getSalary()}});
}
