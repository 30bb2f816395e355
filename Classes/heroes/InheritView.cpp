/*
 * Two heroes are picked from drop-down lists and shown side by side, the right one as he would be
 * after receiving. The roster flows through updateModel, which fills both lists, to choose, which
 * turns the picked places into hero ids, to updateHeroes, which redraws both sides, the price and
 * the obstacle. Kind, education and purse changes enter at updateHeroes. Starting runs from
 * dealBeginOnClick through a question to beginInherit, and the answer returns to inheritResponse,
 * which begins again at updateModel. Heroes are remembered by id and looked up at each use,
 * because the roster can change in between.
 */
#include "Classes/heroes/InheritView.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;
using inheritance::Growth;

REGISTER_SCREEN(InheritView);

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"}, kValue{}, kPrice{.colour = "color3"};
constexpr Size kSide{414, 444};

using enum answers::Inherit; // all but the first are also known beforehand

// Done gives the words for success, yet getObstacle also returns it for "nothing in the way", so
// updateHeroes tests for it before it asks for words. Illegal leaves the switch, so that a value
// outside the enumeration ends at the same general text.
const char* wordsFor(answers::Inherit answer) {
    switch (answer) {
    case Done: return "InheritView_Inherit_success_tip";
    case HasGiven: return "InheritView_has_inherit_tip";
    case HasInherited: return "InheritView_has_be_inherit_tip";
    case NoSilver: return "InheritView_sliver_not_enough_tip";
    case NoGold: return "InheritView_gold_not_enough_tip";
    case NoGain: return "InheritView_NoGain";
    case IsSameHero: return "InheritView_Inherit_Same_tip";
    case Illegal: break;
    }
    return "Common_IllegalOperate";
}

// Serves both refusals found beforehand and the answer to the request. Lack of gold is the one
// case that also leads on to an offer.
void tell(answers::Inherit answer) {
    FlyWordView::showFlyWord(wordsFor(answer));
    if (answer == NoGold) offerGold();
}

// A place in this list holds only until the roster changes. What must last longer is kept as an
// id.
const ModelList<ModelHero>& roster() {
    return gameWorld()->getModelGeneral()->getActiveList();
}

// The form in which the inheritance rules take a hero: level, corrected rebirth level and the
// three trained bonuses, without his base attributes.
Growth growthOf(const ModelHero& hero) {
    return {hero.getHeroLv(),
            hero.getRebornLvCorrect(),
            {hero.getAddAttributeItem(0), hero.getAddAttributeItem(1), hero.getAddAttributeItem(2)}};
}

// A number, and what becomes of it.
Node* change(int before, int after, const std::string& name = "") {
    // Equal numbers give a plain label without arrow. So change(40, 55, "Lv. ") shows "Lv. 40",
    // the arrow and a green 55, while change(40, 40, "Lv. ") shows just "Lv. 40".
    Label* const now = label(name + convertToString(before), kValue);
    if (after == before) return now;
    Sprite* const arrow = picture("inherit_small_arrows.png");
    arrow->setScale(0.6f);
    return line({now, arrow, label(after, {.colour = "green"})}, 4);
}

} // namespace

// --- what it shows

bool InheritView::init() {
    if (!Layer::init()) return false;
    setContentSize(adapterGetWindowSize());
    initSide(giver_, {24, 132});
    initSide(receiver_, {522, 132});
    add(this, {
                  {label("InheritView_yulan_tip", kCaption), {458, 486}},
                  {picture("inherit_big_arrows.png"), {458, 440}},
                  {helpButton(1006), {480, 540}},
              });
    add(this, listGround({912, 104}), {480, 66});
    // The bottom has to exist before updateModel runs, since updateHeroes writes to silver_,
    // begin_ and obstacle_.
    initBottom();
    updateModel();

    notify_.addObserver(messages.inherit, this, &InheritView::inheritResponse);
    notify_.addObserver(ModelGeneral::kNews, this, &InheritView::updateModel);
    // Gold and silver alter only what stands in the way, so the lists need not be filled again.
    for (const char* purse : {".playerInfo.gl", ".playerInfo.sl"})
        notify_.attention(purse, this, &InheritView::updateHeroes);
    return true;
}

void InheritView::beginWith(int hero, int) {
    giver_.hero = hero;
    // With 0 here updateModel looks for the heir who suits the new giver, instead of keeping the
    // earlier receiver.
    receiver_.hero = 0;
    updateModel();
}

void InheritView::initSide(Side& side, Point corner) {
    constexpr Size kBox{414, 40};
    Node* const all = add(this, Node::create(), {corner});
    all->setContentSize(kSide);
    // What is drawn for the hero has a node of its own, so updateHeroes can empty it without
    // removing the drop-down box. The box gets z 1 to lie above it.
    side.details = add(all, Node::create());
    side.heroes = add(all, SFDropDownBox::getSFDropDownBox(kBox), {.at = {0, -56}, .from = UpLeft, .z = 1});
    side.heroes->setTouchArea({{}, {kBox.width, 210}});
    side.heroes->setDropTarget({this, &InheritView::choose});
    add(side.heroes, picture("inherit_drop_down.png"), {.at = {-22, 0}, .from = MiddleRight});
}

void InheritView::initBottom() {
    // Made before the options because it is the price inside the first one. It starts empty, as
    // the amount depends on the giver, and updateHeroes fills it in. The gold price is fixed and
    // written once.
    silver_ = label("", {.colour = "color3", .box = {150, 0}});
    const std::string gold = convertToString(inheritance::kGold) + text("Common_Gold");
    const auto kind = [this](inheritance::Kind kind, const char* name, Label* price) {
        return SFRadioButton::radioButtonWithLabel(column({label(name, kValue), price}),
                                                   {this, &InheritView::setType, kind});
    };
    SFRadioButtonGroup* const kinds = SFRadioButtonGroup::radionButtonGroupWith(
        {kind(inheritance::Normal, "InheritView_normal", silver_),
         kind(inheritance::Special, "InheritView_special", label(gold, kPrice))});
    kinds->alignItemsHorizontallyWithPadding(10);
    SFCheckBox* const education = SFCheckBox::checkBox("InheritView_checkEducate");
    education->setClickCallBack({this, &InheritView::onCheckClick});
    add(this, {
                  {kinds, {30, 66}},
                  {education, {.at = {690, 80}, .anchor = MiddleLeft}},
                  {label(gold, kPrice), startingAt(735, 52)},
              });
    begin_ =
        add(this, button(kRedButton, "InheritView_begin_Inherit", {this, &InheritView::dealBeginOnClick}),
            {560, 66});
    obstacle_ =
        add(this, label("", {.size = "size2", .colour = "red_2"}), {.at = {480, 134}, .anchor = Centre});
}

// Callers must test the result: the side may have nobody chosen, or its hero may have left the
// roster.
const ModelHero* InheritView::getHero(const Side& side) {
    return roster().find(side.hero);
}

// Lists and ids are built in one pass, so the same place means the same hero in both. A receiver
// of 0, as on opening, is replaced by the best heir.
void InheritView::updateModel() {
    std::vector<std::string> heroes;
    std::vector<int> ids;
    for (const ModelHero& hero : roster()) {
        heroes.push_back(formatString("%s Lv. %d", hero.getHeroRaw().getName(), hero.getHeroLv()));
        ids.push_back(hero.getRid());
    }
    const int giver = followChoice(ids_, giver_.hero, ids);
    const int receiver = receiver_.hero ? followChoice(ids_, receiver_.hero, ids) : findHeir(giver);
    giver_.heroes->setItems(heroes, giver);
    receiver_.heroes->setItems(heroes, receiver);
    // Replaced only now, because both calls of followChoice need the old ids to compare with the
    // new ones.
    ids_ = ids;
    // Reads the places back from the boxes, so that the ids in both sides agree with what the
    // lists show.
    choose();
}

// Who would gain most by what he passes on. Nobody gives to himself.
int InheritView::findHeir(int giver) const {
    // Starting below zero lets a hero who gains nothing still be picked, so the box is filled if
    // there is anybody else. With gains of 0, 12 and 12 the second hero wins, since a later one
    // must gain more, not as much.
    int heir = -1, most = -1;
    for (int i = 0; i < int(roster().size()); ++i) {
        const ModelHero& hero = roster().at(size_t(i));
        if (i == giver) continue;
        // The gain is the sum of his growth afterwards less the sum now, under the present kind
        // and education. One who has already received counts as 0, so he comes behind whoever
        // would still gain.
        const int gain = hero.getis_hero_inherit_accepted()
                             ? 0
                             : getHeir(roster().at(size_t(giver)), hero).getSum() - growthOf(hero).getSum();
        if (gain > most) most = gain, heir = i;
    }
    return heir;
}

void InheritView::choose() {
    for (Side* side : {&giver_, &receiver_}) {
        // A place of -1, meaning nobody, becomes a huge unsigned number, fails the comparison with
        // the roster's size and gives id 0.
        const size_t index = size_t(side->heroes->getIndex());
        side->hero = index < roster().size() ? roster().at(index).getRid() : 0;
    }
    updateHeroes();
}

void InheritView::updateHeroes() {
    for (const Side* side : {&giver_, &receiver_}) side->details->removeAllChildren();
    const ModelHero *const giver = getHero(giver_), *const receiver = getHero(receiver_);
    if (!giver || !receiver) return;

    // The giver is compared with himself, so his side shows no arrows. What he would become is not
    // shown.
    showHero(giver_, *giver, growthOf(*giver),
             giver->getis_hero_inherited() ? "inherit_tag_has_inherit.png" : nullptr);
    showHero(receiver_, *receiver, getHeir(*giver, *receiver),
             receiver->getis_hero_inherit_accepted() ? "inherit_tag_be_inherit.png" : nullptr);

    silver_->setString(grouped(getSilver(*giver)) + text("Common_Silver"));
    const answers::Inherit obstacle = getObstacle(*giver, *receiver);
    setLook(begin_, kRedButton, obstacle == Done);
    obstacle_->setString(obstacle == Done ? "" : text(wordsFor(obstacle)));
}

// Draws into the emptied details node. Wherever the hero and his growth afterwards differ, change
// adds the arrow and the new number.
void InheritView::showHero(const Side& side, const ModelHero& hero, const Growth& after, const char* mark) {
    const ModelHeroRaw& row = hero.getHeroRaw();
    add(side.details, {
                          {picture("bg.png"), {56, 314}},
                          {picture(TarroShare::getGeneralHeadImage(row.getHeadId())), {56, 314}},
                          {panel("bg1.webp", {kSide.width, 204}), {kSide.width / 2, 134}},
                      });
    add(side.details,
        column({label(row.getName(), {.size = "size2"}), change(hero.getHeroLv(), after.level, "Lv. "),
                change(hero.getRebornLvCorrect(), after.rebornLevel, text("InheritView_RebornLv"))},
               8),
        {.at = {126, 362}, .anchor = UpLeft});
    if (mark) add(side.details, picture(mark), {340, 346});

    // The order matters: the same index picks the trained bonus in the hero and in the growth
    // afterwards.
    const struct {
        const char* name;
        int base;
    } kAttributes[] = {{"InheritView_tong", row.getLeadership()},
                       {"InheritView_yong", row.getCourage()},
                       {"InheritView_zhi", row.getIntelligence()}};
    std::vector<std::vector<Node*>> rows{{Node::create(), label("InheritView_Base", kCaption),
                                          label("InheritView_Educate", kCaption),
                                          label("InheritView_Sum", kCaption)}};
    for (size_t i = 0; i < std::size(kAttributes); ++i) {
        const auto& [name, base] = kAttributes[i];
        const int now = hero.getAddAttributeItem(i), then = after.bonuses[i];
        // With a base of 80 and a bonus rising from 10 to 25, the row reads 80, then 10 to 25,
        // then 90 to 105.
        rows.push_back(
            {label(name, kCaption), label(base, kValue), change(now, then), change(base + now, base + then)});
    }
    add(side.details, table({.columns = {14, 148, 206, 320}, .row = 46}, rows), {0, 230});
}

// --- what the player does

void InheritView::setType(inheritance::Kind kind) {
    kind_ = kind;
    if (begin_) updateHeroes(); // else the group is being made
}

// As with the kind, only the preview is redrawn. The receiver stays, even if another hero would
// now gain more.
void InheritView::onCheckClick(SFCheckBox* box) {
    withEducation_ = box->getIsSelected();
    updateHeroes();
}

// Depends on the player and the giver alone, so choosing another receiver leaves the price as it
// is.
int InheritView::getSilver(const ModelHero& giver) {
    return inheritance::getCostSivler(player()->getLevel(), giver.getHeroLv(), giver.getRebornLv());
}

// Only calculates and changes neither hero. The preview, the search for an heir and the check for
// a gain all use it, so they agree with each other.
Growth InheritView::getHeir(const ModelHero& giver, const ModelHero& receiver) const {
    return inheritance::getHeir(kind_, withEducation_, growthOf(giver), growthOf(receiver));
}

// The first obstacle found is the one shown, so the order decides what the player reads. Silver
// counts for the normal kind only, while gold is checked for both, because education enters the
// total too. Both heroes come from the roster, so equal addresses mean the same hero.
answers::Inherit InheritView::getObstacle(const ModelHero& giver, const ModelHero& receiver) const {
    if (giver.getis_hero_inherited()) return HasGiven;
    if (receiver.getis_hero_inherit_accepted()) return HasInherited;
    if (kind_ == inheritance::Normal && player()->getSilver() < getSilver(giver)) return NoSilver;
    if (player()->getGold() < inheritance::getTotalGold(kind_, withEducation_)) return NoGold;
    if (&giver == &receiver) return IsSameHero;
    return getHeir(giver, receiver) == growthOf(receiver) ? NoGain : Done;
}

void InheritView::dealBeginOnClick() {
    const ModelHero *const giver = getHero(giver_), *const receiver = getHero(receiver_);
    if (!giver || !receiver) return;
    // Checked again on the click, which also tells the player the reason in passing words.
    if (const auto obstacle = getObstacle(*giver, *receiver); obstacle != Done) return tell(obstacle);
    // If the receiver's level would stay as it is, the question opens with an extra warning. He
    // may still gain in rebirths or education, otherwise NoGain would have stopped him above.
    const bool isNoRise = getHeir(*giver, *receiver).level == receiver->getHeroLv();
    // Ids are handed on, not pointers, because a hero may leave while the question is open.
    DialogueView::ask(this,
                      (isNoRise ? text("InheritView_Inherit_Level_tip") : "") +
                          text("InheritView_Inherit_tip", giver->getHeroRaw().getName()),
                      &InheritView::beginInherit, giver->getRid(), receiver->getRid(), kind_, withEducation_);
}

void InheritView::beginInherit(int giver, int receiver, inheritance::Kind kind, bool withEducation) {
    // Both are looked up anew for that reason, and if either is gone nothing is sent.
    if (!roster().find(giver) || !roster().find(receiver))
        return FlyWordView::showFlyWord("Common_HeroHasLeft");
    inherited_.ask({}, messages.inherit, giver, receiver, int(kind), withEducation);
}

void InheritView::inheritResponse(SFActionEvent* event) {
    tell(event->getAnswer(messages.inherit));
    // Done after a refusal as well, so the marks, numbers and obstacle follow the models whatever
    // the answer was.
    updateModel();
}
