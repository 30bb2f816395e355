/*
 * Shows one hero's card, drawn from the JSON in card_, which holds what is on display. Each change
 * goes through updateHeroInfo, which clears page_ and builds it again, so the parts below it only
 * add and don't update. With actions, the window holds a Recruiter and listens for news of the
 * roster; without them it is a plain picture of the card it was given. The buttons send their
 * requests, and the answers come back to updateModel or updateHeroModel.
 */
#include "Classes/heroes/showHeroView.h"

#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Refusal.h"
#include "engine/base/numbers.h"
#include "engine/system/clock.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"

#include <algorithm>
#include <tuple>

using namespace engine;
using namespace ui;

namespace {

constexpr Style kCaption{.font = "font1", .colour = "yellow_1"};
constexpr float kLeft = 300, kRight = 900; // of what stands beside the portrait

// Set up while the program loads, so other code can open a card through the hook without including
// this class. Such a card comes without actions, and it is laid over whatever scene is current.
const auto answered = hooks::showHeroView::open.answer([](const Json::Value& card) {
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(
        showHeroView::getHeroInfoView(card, false), SceneOrder::OverWindows);
});

// Whose place a stranger would take: the least of those who fight as he does, in the army before all others.
// Null for none.
const ModelHeroRaw* findLeastLike(const ModelHeroRaw& stranger) {
    const ModelFormation* const army = gameWorld()->getModelFormation();
    // Tuples compare from left to right and false comes before true, so those who fight come
    // first, then fewer stars, then the smaller sum of the three attributes. A fighter with 4
    // stars is therefore chosen before an idle hero with 2. Among equals the first in the list is
    // taken.
    const auto worth = [&](const ModelHeroRaw* hero) {
        return std::tuple(!army->doesFight(hero->getId()), hero->getLever(),
                          hero->getLeadership() + hero->getCourage() + hero->getIntelligence());
    };
    std::vector<const ModelHeroRaw*> alike = getActiveHeroRows();
    // Compares the type itself and not the broader kind that chooses the icon.
    std::erase_if(alike,
                  [&](const ModelHeroRaw* hero) { return hero->getHeroType() != stranger.getHeroType(); });
    return alike.empty() ? nullptr : *std::ranges::min_element(alike, {}, worth);
}

} // namespace

const showHeroView::Value showHeroView::kOwn[] = {
    {"showHero_Soldiers", "TM"},
    {"ArmyEducateView_Collectively", "LS"},
    {"ArmyEducateView_Yong", "CR"},
    {"ArmyEducateView_Chile", "IL"},
};
// The order is the layout: addValues puts two captions with their values in a row, so each attack
// stands beside its defence. A true at the end marks a rate, which is shown with a percent sign.
const showHeroView::Value showHeroView::kValues[] = {
    {"showHero_NormalAtk", "NA"},       {"showHero_NormalDef", "ND"},
    {"showHero_SkillAtk", "SA"},        {"showHero_SkillDef", "SD"},
    {"showHero_StrategyAtk", "SK"},     {"showHero_StrategyDef", "SF"},
    {"showHero_Dodge", "DG", true},     {"showHero_Resist", "RS", true},
    {"showHero_CriticAtk", "CA", true}, {"showHero_Counterattck", "CT", true},
};

// A card may hold a value as text or as a number. Both leave here as text, which updateHeroInfo
// compares with "0" and addValues prints.
std::string showHeroView::getValue(const Json::Value& card, const Value& value) {
    const Json::Value& number = json::member(card, value.key);
    return number.isString() ? number.asString() : convertToString(json::real(number));
}

bool showHeroView::init(const Json::Value& card, bool hasActions) {
    if (!SFForm::init(getMaxFormSize(), {.type = FormLook::Tip})) return false;
    becomeWindow();
    showMarkLayer(true);
    // Everything that depends on the hero hangs on this node. The close button is added to the
    // container instead, with a higher z, and so survives each rebuild and stays on top.
    page_ = add(getContainer(), Node::create());
    add(getContainer(), button(kBackButton, {this, &CCWinForm::closeCCWinForm}),
        {.at = {-40, -40}, .from = UpRight, .anchor = UpRight, .z = 1});
    card_ = card;
    if (hasActions) {
        // The pointer is also the sign that actions are allowed: addProspects and addActions
        // depend on it. It must be set before updateHeroInfo runs below.
        recruiter_ = Recruiter::shared();
        notify_.addObserver(messages.choosePortrait, this, &showHeroView::updateModel);
        // Only a card with actions listens, because updateHeroModel replaces card_ by one made
        // from the id alone. A card handed in through the hook keeps the values it came with.
        notify_.addObserver(ModelGeneral::kNews, this, &showHeroView::updateHeroModel);
        notify_.addObserver(messages.recruitHero, this, &showHeroView::updateHeroModel);
    }
    updateHeroInfo();
    return true;
}

void showHeroView::ccTouchEnded(Touch* touch) {
    // A touch that ends outside the form closes it; one inside is left alone.
    if (!getContainer()->holds(touch)) closeCCWinForm();
}

// --- what it shows

void showHeroView::updateHeroInfo() {
    page_->removeAllChildren();
    addHero();
    addSkill();
    const auto isNothing = [this](const Value& value) { return getValue(card_, value) == "0"; };
    // Two conditions must meet before the prospects replace the table: the player has no such
    // hero, and all ten values are 0. A stranger whose card has even one value other than 0 is
    // shown with his values.
    const bool isStranger = !gameWorld()->getModelGeneral()->findHero(json::integer(card_, "ID"));
    if (isStranger && std::ranges::all_of(kValues, isNothing))
        addProspects();
    else
        addValues();
    if (recruiter_) addActions();
}

void showHeroView::addHero() {
    constexpr int kPlaces = 5;
    constexpr float kMiddle = 160, kStar = 22;
    const std::string name = formatString("%s Lv. %d", json::text(card_, "HN"), json::integer(card_, "LV"));
    add(page_, {
                   {picture("bg.png"), {{kMiddle, 520}}},
                   {picture(TarroShare::getGeneralHeadImage(json::integer(card_, "HI"))), {{kMiddle, 520}}},
                   {label(name, {.font = "font3", .size = "size14", .colour = "gold"}),
                    {.at = {kMiddle, 440}, .anchor = Centre}},
               });
    const int stars = json::integer(card_, "Lever");
    // Five places centred on the third, at 116, 138, 160, 182 and 204. A hero with 3 stars gets
    // three full and two empty ones. Without stars there is no row at all, and more than five look
    // like five.
    for (int i = 0; i < kPlaces && stars > 0; ++i) {
        add(page_, picture(i < stars ? "recuit_hero_star.png" : "recuit_hero_star_null.png"),
            {{kMiddle + kStar * float(i - kPlaces / 2), 410}});
    }

    constexpr struct {
        const char *caption, *colour, *key, *use;
    } kAttributes[] = {{"ArmyTrainningModeChoice_ALL", "color_green1", "LS", "showHero_LeadershipUse"},
                       {"ArmyTrainningModeChoice_Yong", "color_red2", "CR", "showHero_CourageUse"},
                       {"ArmyTrainningModeChoice_Chile", "color_blue2", "IL", "showHero_IntelligenceUse"}};
    std::vector<std::vector<Node*>> rows;
    for (const auto& [caption, colour, key, use] : kAttributes) {
        // The size before the row is added numbers the picture, so the three attributes use 0, 1
        // and 2 in the order of the table above.
        rows.push_back({picture(formatString("hero_attribute_%d.png", rows.size())),
                        column({label(caption, {.font = "font2", .colour = colour}),
                                label(use, {.size = "size2", .colour = "color2"})}),
                        label(json::integer(card_, key))});
    }
    add(page_, table({.columns = {0, 36, 170}, .row = 54}, rows), {{50, 386}});
}

void showHeroView::addSkill() {
    constexpr float kBesideIcon = kLeft + 62;
    const std::string type = json::text(card_, "HT");
    // The name of the troops comes from the roster's row, not from the card. If it is empty, the
    // type on the card stands in as the caption.
    const std::string& troops =
        gameWorld()->getModelGeneral()->getHeroRaw(json::integer(card_, "ID")).getarms();
    const auto words = [this](const char* key, float width) {
        return label(json::text(card_, key), {.colour = "color_blue2", .box = {width, 0}});
    };
    Label* story = label(json::text(card_, "skillDes"), {.box = {kRight - kLeft, 0}, .align = Align::Centre});
    add(page_, {
                   {picture(getHeroKindIcon(getHeroKind(type))), startingAt(kLeft, 580)},
                   {column({label(troops.empty() ? type : troops, kCaption), words("SC", 480)}, 4),
                    {.at = {kBesideIcon, 608}, .anchor = UpLeft}},
                   {column({line({label("showHero_Skill", kCaption), label(json::text(card_, "SN"))}, 12),
                            words("heroDes", kRight - kLeft)},
                           2),
                    {.at = {kLeft, 513}, .anchor = UpLeft}},
                   {panel("hr_line.png", {kRight - kLeft, 2}), startingAt(kLeft, 434)},
                   {story, {.at = {480, 150}, .anchor = Centre}},
               });
}

void showHeroView::addValues() {
    std::vector<std::vector<Node*>> rows;
    for (const Value& value : kValues) {
        // A row is full with four cells, that is two captions and two values, so the ten values
        // make five rows.
        if (rows.empty() || rows.back().size() == 4) rows.emplace_back();
        rows.back().push_back(label(value.caption, {.font = "font1"}));
        const std::string number = getValue(card_, value);
        // Rates get a percent sign and are printed as they are; the other values have their digits
        // grouped.
        rows.back().push_back(label(value.isRate ? number + "%" : groupDigits(number),
                                    {.colour = value.isRate ? "color_green1" : "yellow_2"}));
    }
    add(page_, table({.columns = {16, 190, 316, 490}, .row = 42, .ground = kRight - kLeft}, rows),
        {kLeft, 420});
}

void showHeroView::addProspects() {
    // The card has nothing but zeros here, so the numbers come from the roster's row: the soldiers
    // he starts with and how many each step of growth adds.
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(json::integer(card_, "ID"));
    const auto fact = [](const char* caption, const Text& value) {
        return std::vector<Node*>{label(caption, {.font = "font1"}), label(value)};
    };
    add(page_,
        table({.columns = {16, 490}, .row = 42, .ground = kRight - kLeft},
              {fact("showHero_FirstSoldiers", row.getInitalSoliderNum()),
               fact("showHero_MoreSoldiers", formatString("+%d", row.getGrowth()))}),
        {kLeft, 420});
    add(page_, label("showHero_Prospects", {.colour = "color2", .box = {kRight - kLeft, 0}}),
        {.at = {kLeft, 316}, .anchor = UpLeft});
    if (!recruiter_) return; // he can't have him
    // Sets the player's own weakest hero of the same type beside him, with the same figures. If he
    // has none of that type, the comparison is left out.
    if (const ModelHeroRaw* const own = findLeastLike(row))
        add(page_,
            label(text("showHero_Beside", own->getName(), own->getLever(), own->getLeadership(),
                       own->getCourage(), own->getIntelligence(), own->getInitalSoliderNum(),
                       own->getGrowth()),
                  {.colour = "gold", .box = {kRight - kLeft, 0}}),
            {.at = {kLeft, 232}, .anchor = UpLeft});
}

void showHeroView::addActions() {
    // Puts a button at the common height of 70 and returns it, so that the caller can still change
    // its look. The buttons belong to page_ and are made anew with it, which keeps their captions
    // true to the hero's state.
    const auto action = [this](const ButtonLook& look, const char* caption, void (showHeroView::*act)(),
                               float x) {
        return add(page_, button(look, caption, {this, act}, {.font = "font2", .size = "size12"}), {{x, 70}});
    };
    const int hero = json::integer(card_, "ID");
    const int portrait = gameWorld()->getModelPlayerInfo()->getHeadId();
    // Not offered when this portrait is already the player's. As updateModel rebuilds the page
    // after the server's answer, the button goes once the new portrait is known.
    if (portrait != json::integer(card_, "HI"))
        action(kRedButton, "ArmyRecruitView_SetAvatar", &showHeroView::setHeadMenuItemCallBack, 280);
    action(kBlueButton, "ShowGeneralView_ShowHero_BTN", &showHeroView::showMenuItemCallBack, 480);
    SFMenuItemImage* const offer =
        action(kBlueButton, Recruiter::getOffer(hero), &showHeroView::clickButton, 680);
    const bool isServing = Recruiter::isHeroRecruitType(hero) == Recruiter::Active;
    const int price = gameWorld()->getModelGeneral()->getHeroRaw(hero).getRecruitCost();
    // Only the look changes and the button still takes taps. They reach Recruiter::ask, which
    // explains that the treasury is too small.
    if (!isServing && gameWorld()->getModelMainCastle()->findHallFor(price))
        setLook(offer, kBlueButton, false); // a tap says why
}

// --- what the player does

void showHeroView::clickButton() {
    recruiter_->ask(json::integer(card_, "ID"), this);
}

void showHeroView::setHeadMenuItemCallBack() {
    DialogueView* question = DialogueView::create();
    // Nothing is checked or spent yet; the gold is looked at when the player confirms.
    question->addMessage(text("ArmyRecruitView_10GoldCoins", city::kPortraitPrice));
    question->addButtonCancel();
    question->addButtonConfirm({this, &showHeroView::requestSendSetAvar});
    addChild(question, 1);
}

void showHeroView::requestSendSetAvar() {
    // Counted at the moment of confirming, as the gold may have changed while the question was
    // open. Having exactly the price is enough.
    if (gameWorld()->getModelPlayerInfo()->getGold() >= city::kPortraitPrice)
        return SFGameSimulator::shared()->sendActionRequest(messages.choosePortrait,
                                                            json::integer(card_, "HI"));
    refuseForGold("DailyTaskView_GoldNotEnough");
}

void showHeroView::showMenuItemCallBack() {
    constexpr double kWait = 60;
    const double now = clock::monotonic();
    // A tap less than 60 seconds after the one before it only gets the notice, unless the chat
    // refused the last show; then he may try again at once. The clock is monotonic, so setting the
    // device's time doesn't shorten the wait. The exchange has to come first in the condition, or
    // the new time might not be stored.
    const bool isTooEarly = now < std::exchange(nextShow_, now + kWait) && !chat_.isRefused();
    if (isTooEarly) return FlyWordView::showFlyWord(text("WashView_ShowAndWaitting", ""));
    const std::string hero = json::text(card_, "HN");
    chat_.show(ChatShow::Hero, hero, json::text(card_, "ID"), hero);
}

// --- what the server says

void showHeroView::updateModel(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    // The answer is shown whether it is good or bad, and the page is built again from the same
    // card_: a new portrait changes the buttons, not the hero.
    updateHeroInfo();
}

void showHeroView::updateHeroModel() {
    // The id is read from the old card before the new one takes its place. Recruiting, dismissing
    // and growth thus show in the open window, with the offer on the button changed to match.
    card_ = heroCard(json::integer(card_, "ID"));
    updateHeroInfo();
}
