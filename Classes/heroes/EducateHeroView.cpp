/*
 * Shows one hero's present bonuses and lets the player order a lesson, then take or refuse what it
 * proposes. The request methods merely send a message; the screen changes when the reply or other
 * news comes in, and updateEducate() then draws it anew from the model. The hero chosen in heroes_
 * and the kind of lesson in type_ are the state behind it. Whether new bonuses await a decision
 * settles which buttons stand there, whether the purse is seen and what the trial is given.
 */
#include "Classes/heroes/EducateHeroView.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Scenery.h"
#include "rules/LearningRules.h"
#include "rules/Messages.h"
#include "rules/battle/Stratagems.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(EducateHeroView);

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"}, kValue{};
constexpr float kLeft = 268, kRight = 890, kMiddle = (kLeft + kRight) / 2, kButtons = 64;
constexpr float kBody = 584, kBesideBody = 660; // he stands between the present bonuses and the others
constexpr const char* kTypes[] = {"ArmyEducateView_OrdinaryWash", "ArmyEducateView_StrengthenWash",
                                  "ArmyEducateView_PlatinumWash", "ArmyEducateView_ExtremeWash"};
// A hero's list holds the present bonuses at 0 to 2 and the proposed ones from 3 on, in the same
// order, so that i + kNew is the proposal for attribute i.
constexpr size_t kNew = 3; // the first of the new bonuses

bool isOfUse(size_t attribute, const ModelHeroRaw& hero) {
    return training::isOfUse(int(attribute), hero.getSoldierRaw().getSoldierType() == stratagems::kScholar);
}

// What a lesson for gold brings him at least, of what he strikes with; 0 when a plain one may bring less.
int getLeastGain(const training::Education& kind, const ModelHero& hero) {
    // Room is what his useful attributes still lack up to this kind's limit. With a limit of 50
    // and bonuses of 30, 45 and 60, all of use, that is 20 + 5 + 0 = 25; without std::max the 60
    // would take 10 away again.
    const int most = training::getMostEducation(hero.getHeroLv(), kind);
    int room = 0;
    for (size_t i = 0; i < kNew; ++i) {
        if (isOfUse(i, hero.getHeroRaw())) room += std::max(0, most - hero.getAddAttributeItem(i));
    }
    return kind.gold ? training::getLeastGain(kind, room) : 0;
}

std::string nameWithPrice(size_t type, int hall) {
    // A kind without a price in gold is paid with merit, and that price depends on the level of
    // the hall.
    const int gold = training::kEducations[type].gold;
    return text(kTypes[type], gold > 0 ? gold : training::getEducationMerit(hall));
}

bool hasNewBonuses(const ModelHero& hero) {
    // A negative entry stands for no proposal, while 0 is a real one. The size is checked first
    // because begin() + kNew would run past the end of a shorter list.
    const auto& bonuses = hero.getAddAttribute();
    return bonuses.size() > kNew &&
           std::any_of(bonuses.begin() + kNew, bonuses.end(), [](int bonus) { return bonus >= 0; });
}

} // namespace

bool EducateHeroView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_offices.webp"));
    setContentSize(adapterGetWindowSize());
    add(this, listGround({686, 548}), {.at = {250, 22}, .anchor = DownLeft})->setOpacity(210);
    heroes_ = add(this, HeroColumn::create({this, &EducateHeroView::selectHero}), HeroColumn::kPlace);
    info_ = add(this, Node::create());
    initLineView();
    figure_ = add(info_, HeroFigure::create(), {.at = {kBody, 250}, .anchor = DownCentre});
    figure_->setScale(0.7f);
    figure_->leaveHorse();
    choice_ = add(info_, Node::create());
    add(this, helpButton(1002), {.at = {-44, -90}, .from = UpRight});

    // There may be no trial; then trial_ stays empty, and each use of it is guarded.
    if ((trial_ = GearTrial::create())) {
        addChild(trial_);
        trial_->onTold({this, &EducateHeroView::tellOutlook});
    }
    notify_.addObserver(ModelGeneral::kNews, this, &EducateHeroView::updateModel);
    notify_.addObserver({messages.educate, messages.takeEducation, messages.refuseEducation}, this,
                        &EducateHeroView::updateModel);
    // The sums in the purse can change without a lesson, so these two are watched as well.
    for (const char* purse : {".playerInfo.jg", ".playerInfo.gl"})
        notify_.attention(purse, this, &EducateHeroView::updateEducate);
    notify_.addObserver(LocalMessage::Tutor, this, &EducateHeroView::cmd_handder);
    return true;
}

void EducateHeroView::initLineView() {
    // Holds references to the members, so the loop below creates the labels and fills reborn_,
    // kind_ and skill_ in one go.
    const struct {
        const char* caption;
        Ref<Label>& value;
    } kFacts[] = {{"ArmyTrainningModeChoice_Reincarnation", reborn_},
                  {"ArmyEducateView_Kind", kind_},
                  {"showHero_Skill", skill_}};
    constexpr float kWidth = 240;
    float y = 336;
    for (const auto& [caption, value] : kFacts) {
        value = label("", kValue);
        add(info_, panel("hr_line.png", {kWidth, 2}), {.at = {kLeft, y + 18}, .anchor = MiddleLeft});
        add(info_, line({label(caption, kCaption), value}, 8), {kLeft, y});
        y -= 36;
    }
    uses_ = add(info_, label("", {.size = "size8", .colour = "color2", .box = {kRight - kBesideBody, 0}}),
                {.at = {kBesideBody, 340}, .anchor = UpLeft});
    // y has already gone one row too far: 336, 300, 264, now 228. The line at 246 thus closes the
    // list under its last row.
    add(info_, panel("hr_line.png", {kRight - kLeft, 2}), {kMiddle, y + 18});

    // Two by two: 0 and 1 in the upper row, 2 and 3 in the lower, the odd ones on the right. The
    // index bound to each callback becomes the type that requestWash() sends.
    for (int i = 0; i < int(types_.size()); ++i) {
        types_[size_t(i)] =
            add(info_, SFCheckBox::checkBox(kTypes[i]),
                {.at = {i % 2 ? 590.0f : kLeft, i < 2 ? 196.0f : 146.0f}, .anchor = MiddleLeft});
        types_[size_t(i)]->setClickCallBack({this, &EducateHeroView::setSfCheckBoxArrayIsSelect, i});
    }
    add(info_, panel("hr_line.png", {kRight - kLeft, 2}), {kMiddle, 112});
    outlook_ = add(info_, label("", {.size = "size2", .colour = "gold"}), {kMiddle, kButtons});
    least_ = add(info_, label("", {.colour = "gold"}), {.at = {kRight, kButtons}, .anchor = MiddleRight});
    purse_ = add(info_, label("", {.colour = "gold"}), startingAt(kLeft, kButtons));
}

void EducateHeroView::onEnter() {
    Layer::onEnter();
    // The column comes first, as the next call reads the chosen hero from it.
    heroes_->update();
    setSfCheckBoxArrayIsSelect(type_);
    hooks::GuideMgr::triggerGuideEvent(lesson::EducationOpened);
}

// Another hero starts with the first kind again, so a kind chosen for the last one isn't carried
// over to him.
void EducateHeroView::selectHero() {
    setSfCheckBoxArrayIsSelect(0);
}

// --- what it shows

void EducateHeroView::updateModel(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    const ReplyId id = event->getSourceMsgId();
    // The column is renewed before updateEducate() asks it who is chosen.
    if (id == messages.heroes || id == messages.heroMoved) heroes_->update();
    updateEducate();
}

void EducateHeroView::updateEducate() {
    const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(heroes_->getHero());
    // Unless the chosen hero is among the active ones, all about him is hidden, and the buttons of
    // the last state are taken away before the return.
    info_->setVisible(hero);
    choice_->removeAllChildren();
    if (!hero) return;
    const ModelHeroRaw& row = hero->getHeroRaw();
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    for (size_t i = 0; i < types_.size(); ++i) {
        const int most = training::getMostEducation(hero->getHeroLv(), training::kEducations[i]);
        types_[i]->setText(nameWithPrice(i, hall) + text("ArmyEducateView_UpTo", most));
    }
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    // Purse and least gain share the bottom row with the two buttons for a decision, so they make
    // way while one is due.
    purse_->setVisible(!hasNewBonuses(*hero));
    least_->setVisible(purse_->isVisible());
    const int least = getLeastGain(training::kEducations[type_], *hero);
    least_->setString(least ? text("ArmyEducateView_AtLeast", least) : "");
    purse_->setString(text("ArmyEducateView_Purse", player->getJunGond(), player->getGold()));
    reborn_->setString(text("ArmyTrainningModeChoice_Xlevel", hero->getRebornLvCorrect()));
    kind_->setString(row.getHeroType());
    skill_->setString(row.getSkillRaw().getName());
    uses_->setString(text(isOfUse(2, row) ? "ArmyEducateView_UsesOfScholar" : "ArmyEducateView_Uses"));
    if (trial_) trial_->tryLesson(hasNewBonuses(*hero) ? hero->getRid() : 0);
    tellOutlook();

    figure_->show(hero->getRid());
    add(choice_, armyAddAttribute(false, *hero), {kLeft, 540});
    // With nothing to decide there is one button for the next lesson, and the column of new
    // bonuses is left out.
    if (!hasNewBonuses(*hero))
        return armyAddButton("ArmyEducateView_WashProperties", &EducateHeroView::requestWash,
                             {kMiddle, kButtons});
    add(choice_, armyAddAttribute(true, *hero), {kBesideBody, 540});
    armyAddButton("ArmyEducateView_Maintain", &EducateHeroView::requestKeep, {kMiddle - 200, kButtons});
    armyAddButton("ArmyEducateView_Replacement", &EducateHeroView::requestSwitch, {kMiddle + 200, kButtons});
}

// How often they win the next battle with either.
void EducateHeroView::tellOutlook() {
    const int hero = heroes_->getHero();
    // The words stay empty until the trial has a chance of 0 or more and news for the hero now
    // chosen.
    const bool isKnown = trial_ && trial_->getChance(hero) >= 0 && trial_->hasNews(hero);
    const std::string now = isKnown ? trial_->tellNow() : "";
    // The buttons stand at 379 and 779; a box 244 wide around 579 spans 457 to 701, between the
    // two.
    constexpr Size kBetweenButtons{244, 60};
    setWords(outlook_,
             !isKnown      ? ""
             : now.empty() ? text("ArmyEquipmentView_Outlook", trial_->tellThen(hero))
                           : text("ArmyEducateView_Outlook", now, trial_->tellThen(hero)),
             kBetweenButtons);
}

// The new ones tell whether they are better.
Node* EducateHeroView::armyAddAttribute(bool isNew, const ModelHero& hero) const {
    const ModelHeroRaw& row = hero.getHeroRaw();
    const struct {
        const char* caption;
        int base;
    } kAttributes[] = {{"ArmyEducateView_Collectively", row.getLeadership()},
                       {"ArmyEducateView_Yong", row.getCourage()},
                       {"ArmyEducateView_Chile", row.getIntelligence()}};
    std::vector<std::vector<Node*>> rows{
        {label(isNew ? "ArmyEducateView_NewProperty" : "ArmyEducateView_OriginalProperties",
               {.font = "font1", .size = "size3", .colour = "gold"})}};
    int gain = 0;
    for (size_t i = 0; i < std::size(kAttributes); ++i) {
        const int now = hero.getAddAttributeItem(i), then = hero.getAddAttributeItem(i + kNew);
        // A slot without a proposal falls back on the present bonus, so it shows no arrow and adds
        // nothing to the sum. From 20 to 25, in an attribute of use, gives an upward arrow and
        // adds 5.
        const int bonus = isNew && then >= 0 ? then : now;
        const bool isFull = bonus >= training::getMostEducation(hero.getHeroLv());
        const std::string value = formatString("%d+%d%s", kAttributes[i].base, bonus,
                                               isFull ? text("ArmyEducateView_Full") : std::string());
        const bool counts = isOfUse(i, row);
        if (counts) gain += bonus - now;
        const char* const change = !isNew || bonus == now ? "" : bonus > now ? "↑" : "↓";
        // A change in an attribute he has no use for keeps its arrow but gets neither green nor
        // red, just as the sum passes over it.
        const char* const colour = !*change || !counts ? kValue.colour : bonus > now ? "green" : "red_1";
        rows.push_back(
            {label(kAttributes[i].caption, {.font = "font2", .colour = counts ? "gold" : "color4"}),
             label(value + change, {.colour = colour})});
    }
    if (isNew) {
        rows.push_back({label("ArmyEducateView_Sum", kCaption),
                        label(formatString("%+d", gain), {.colour = gain > 0   ? "green"
                                                                    : gain < 0 ? "red_1"
                                                                               : kValue.colour})});
    }
    return table({.columns = {0, 132}, .row = 42}, rows);
}

void EducateHeroView::armyAddButton(const char* caption, void (EducateHeroView::*pressed)(), Point at) {
    // Into choice_, which updateEducate() empties each time, so buttons of the last state don't
    // pile up.
    add(choice_, button(kRedButton, caption, {this, pressed}), {at});
}

// --- what the player does

// Always one of them: a tap on the chosen one leaves it so.
void EducateHeroView::setSfCheckBoxArrayIsSelect(int type) {
    type_ = type;
    for (int i = 0; i < int(types_.size()); ++i) types_[size_t(i)]->setIsSelected(i == type);
    updateEducate(); // what it costs
}

void EducateHeroView::requestWash() {
    // type_ goes along as chosen at this moment; the reply comes back through updateModel().
    SFGameSimulator::shared()->sendActionRequest(messages.educate, heroes_->getHero(), type_);
}

void EducateHeroView::requestSwitch() {
    SFGameSimulator::shared()->sendActionRequest(messages.takeEducation, heroes_->getHero());
}

void EducateHeroView::requestKeep() {
    SFGameSimulator::shared()->sendActionRequest(messages.refuseEducation, heroes_->getHero());
}

void EducateHeroView::cmd_handder(SFActionEvent* event) {
    const bool isAsked = json::integer(event->getArgument(0)) == TutorOrder::Educate;
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero());
    if (isAsked && !hasNewBonuses(hero)) requestWash(); // else he decides about those first
}
