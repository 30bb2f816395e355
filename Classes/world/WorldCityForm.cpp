/*
 * Builds the form of one city and the form for giving silver to it, and turns the player's choices
 * there into requests or a change of screen. checkMigrate() decides whether he may move in;
 * reflash() turns its result into button looks, reasons and a clock, and migrate() asks it again
 * before it puts the question. Requests leave through the world model, and the map layer that
 * opened the form deals with the answer. Facts about city and player are read from the models when
 * they are needed, so the forms keep little more than an id and their widgets.
 */
#include "Classes/world/WorldCityForm.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Vista.h"
#include "Classes/ui/WhyNot.h"
#include "Classes/world/Landmarks.h"
#include "Classes/world/LocalMapView.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/ResourceUtil.h"
#include "rules/battle/Lands.h"

using namespace engine;
using namespace ui;

namespace {

// The city's row in the tables: name, land, level limit, place in the campaign. What changes in
// play, such as holder and prosperity, comes from stateOf().
const ModelCityRaw& rowOf(int city) {
    return gameWorld()->getModelWorld()->getCityRaw(city);
}

const ModelCity& stateOf(int city) { // an empty one when the player doesn't see it
    return gameWorld()->getModelWorld()->getVisibleCityList().get(city);
}

Node* vistaOf(int city, Size size) {
    Sprite* const town = picture(townPicture(city, stateOf(city).getoccupyingKingdomId()));
    // Scaled by width alone, so that towns of different sizes take the same share of the view:
    // 0.635 of 260 is about 165 in the city form, 0.635 of 180 about 114 in the form to invest.
    town->setScale(0.635f * size.width / town->getContentSize().width); // however great it is
    return Vista::create(size, lands::roundCity(rowOf(city).getLand(), city), town);
}

// A negative kingdom id means that he has none yet. Moving from village to village is a plain move
// even then. The question and the request both use this test, so they must go on sharing it.
bool isJoining(int city) { // by moving there the player chooses his kingdom
    return player()->getKindomId() < 0 && !realm::isVillage(city);
}

} // namespace

std::string tellWhoBars(int city) {
    // The row's map id is one more than the index wanted here, so id 5 reads entry 4. If the army
    // found has no name, a general text stands in for the one that names it.
    const ModelWarpathMapRaw& map =
        gameWorld()->getModelWarpath()->getWarpathRaw(rowOf(city).getOperablePreWarpathMapRawId() - 1);
    const std::string& name = map.getArmyRawList().get(map.getCompleteKeyArmyId()).getName();
    return name.empty() ? text("WorldMapLayer_NoPremiseForces2Defeat") : text("WorldCityForm_Barred", name);
}

// Both forms call this first and stop when it fails, because their widgets go into the container
// of the form built here.
bool MapForm::init() {
    if (!SFForm::init({kWindowWidth * 0.7f, kWindowHeight * 0.75f}, {})) return false;
    becomeWindow();
    return true;
}

void MapForm::closeCCWinForm() {
    // The map layer listens to this: 0 brings the chat back, 1 takes it away. Removal comes last,
    // since the form may be gone afterwards.
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 0);
    // Closing tells the guide of this lesson only when the step is already finished;
    // WorldInvestCityForm::leave() tells it without asking.
    if (GuideProgressMgr::shared()->getIsFinish("200121", GuideProgressMgr::Step))
        hooks::GuideMgr::triggerGuideEvent(lesson::Invested);
    removeFromParent();
}

// --- the city

namespace {

constexpr ButtonLook kEnter{"button_jingru_n.webp", "button_jingru_t.webp", "button_jingru_d.webp"},
    kMigrate{"button_qianxi_n.webp", "button_qianxi_t.webp", "button_qianxi_d.webp"},
    kInvest{"button_touzi_n.webp", "button_touzi_t.webp", "button_touzi_d.webp"};

} // namespace

// The order counts: id_ is set before anything calls checkMigrate(), and the widgets that
// reflash() touches exist before its first call. The observers come after that.
bool WorldCityForm::init(int city, const Callback& invest) {
    if (!MapForm::init()) return false;
    id_ = city;
    const ModelCityRaw& row = rowOf(city);
    const ModelCity& state = stateOf(city);
    setTitle(row.getName());

    Node* const box = getContainer();
    add(box, vistaOf(city, {260, 176}), {.at = {-166, 62}, .from = Centre});
    add(box,
        column({line({label("WorldCityForm_frText", {.font = "font2", .colour = "yellow_1"}),
                      label(text("WorldCityForm_Levies", state.getprosperityValue(),
                                 realm::getLevyBonus(state.getprosperityValue())))},
                     8),
                label(row.getDescription(), {.box = {310, 110}})},
               12),
        {.at = {-16, 140}, .from = Centre});
    add(box, panel("bg1.webp", {540, 52}), {.at = {0, -60}, .from = Centre});
    reason_ = label("");
    // The clock starts at 0 and gets its time in reflash(). Its callback is reflash() too, so the
    // button to move can light up while the form stays open.
    rest_ = CountDownNode::countDownNode(0, {}, {this, &WorldCityForm::reflash});
    add(box, line({reason_, rest_}, 8), {.at = {-256, -60}, .from = Centre});

    hint_ =
        add(box, label("WorldCityForm_InvestAtHome", {.size = "size16px", .colour = "color_questcomplete1"}),
            {.at = {-16, -14}, .from = Centre, .anchor = MiddleLeft});

    enter_ = add(box, button(kEnter, {this, &WorldCityForm::enter}),
                 {.at = {-200, -150}, .from = Centre, .tag = 11});
    migrate_ = add(box, button(kMigrate, {this, &WorldCityForm::migrate}),
                   {.at = {0, -150}, .from = Centre, .tag = 12});
    giveName(migrate_, "move");
    invest_ = add(box, button(kInvest, invest), {.at = {200, -150}, .from = Centre, .tag = 13});
    giveName(enter_, "enter");
    giveName(invest_, "give");
    reflash();
    notify_.addObserver(LocalMessage::Tutor, this, &WorldCityForm::cmd_handder);
    // These match what checkMigrate() reads of the player: his city, kingdom, level and the end of
    // his rest. A change in one of them redraws the open form.
    for (const char* const change :
         {".playerInfo.cid", ".playerInfo.kid", ".playerInfo.lv", ".playerInfo.mcd"})
        notify_.attention(change, this, &WorldCityForm::reflash);

    constexpr int kSecondVillage = 2;
    // Both events belong to the opening and come after the buttons are built and named; a later
    // reflash() doesn't raise them.
    if (checkMigrate() == Possible) hooks::GuideMgr::triggerGuideEvent(lesson::MayMove);
    if (city == kSecondVillage) hooks::GuideMgr::triggerGuideEvent(lesson::SecondVillageOpened);
    return true;
}

// The first obstacle found wins, so the order decides what the player reads. A lord of level 30
// who looks at a foreign city with limit 20 hears of the other kingdom, not of his level. The
// limit itself is still allowed: 20 admits level 20 and refuses 21.
WorldCityForm::Migration WorldCityForm::checkMigrate() const {
    const int kingdom = player()->getKindomId();
    if (stateOf(id_).getoperable() == kClosedCity) return IsClosed;
    if (id_ == player()->getCityId()) return LivesThere;
    if (kingdom >= 0 && realm::kingdomOf(id_) != kingdom) return OfAnotherKingdom; // the villages have none
    if (rowOf(id_).getLevelLimit() < player()->getLevel()) return IsTooStrong;
    if (getSecondsUntil(player()->getMigrateCD()) > 0) return NeedsRest;
    return Possible;
}

// Packs home and target into what the realm rule needs. Home goes first, the city on show second.
bool WorldCityForm::checkInveset() const {
    const auto city = [](int id) { return realm::City{id, rowOf(id).getLevelLimit(), rowOf(id).getType()}; };
    return realm::mayInvest(city(player()->getCityId()), city(id_));
}

// A closed city outranks the rest: the same words about who bars the way then go to all three
// buttons. Otherwise the button to enter gets an empty reason.
void WorldCityForm::reflash() {
    const Migration migration = checkMigrate();
    const bool isClosed = migration == IsClosed, mayInvest = !isClosed && checkInveset();
    setLook(migrate_, kMigrate, migration == Possible);
    const std::string closed = isClosed ? tellWhoBars(id_) : "";
    sayWhyNot(enter_, closed);
    // When he may invest, closed is empty, so this branch clears the reason. The other two texts
    // are for an open village and for an open city that won't take his silver.
    sayWhyNot(invest_, isClosed || mayInvest   ? closed
                       : realm::isVillage(id_) ? text("WorldCityForm_Village_NoSilver")
                                               : text("WorldCityForm_InvestAtHome"));
    hint_->setVisible(!isClosed && !mayInvest && realm::kingdomOf(id_) == player()->getKindomId());

    constexpr float kReason = 508; // in its panel
    // Indexed by Migration, so the order must follow the enum: NeedsRest is 4 and finds the fifth
    // entry. Possible is 5 and lies beyond the end, so it has to be caught before the lookup, as
    // does IsClosed, whose entry is empty.
    constexpr const char* kReasons[] = {"", "WorldCityForm_OnlyMigrated2CityPossession",
                                        "WorldCityForm_HaveupInCity", "WorldCityForm_ExceededUpperCityLimit",
                                        "WorldCityForm_MigrationLeft"};
    const std::string obstacle = migration == Possible   ? ""
                                 : migration == IsClosed ? closed
                                 : migration == OfAnotherKingdom && realm::isVillage(id_)
                                     ? text("WorldCityForm_Village")
                                     : text(kReasons[migration]);
    sayWhyNot(migrate_, migration == NeedsRest ? "" : obstacle); // that one has a clock
    reason_->setString(migration == Possible ? findGain() : obstacle);
    // Fitted after the text is set, because the width to be fitted is that of the new words.
    fitWidth(reason_, kReason);
    rest_->setVisible(migration == NeedsRest);
    if (migration == NeedsRest) rest_->setSecond(getSecondsUntil(player()->getMigrateCD()));
}

// What a move would bring him.
std::string WorldCityForm::findGain() const {
    // Positive means richer land than at home: 3 says richer by 3, -3 says poorer by 3 with the
    // sign dropped, 0 says the same. Below level kMines, richer land is described by its farms.
    const int more = ResourceUtil::compareLand(id_, player()->getCityId());
    if (more > 0 && player()->getLevel() < opening::kMines)
        return text("WorldCityForm_RicherFarms", opening::kMines, more);
    return more > 0   ? text("WorldCityForm_RicherLand", more)
           : more < 0 ? text("WorldCityForm_PoorerLand", -more)
                      : text("WorldCityForm_SameLand");
}

// --- what the player does

void WorldCityForm::enter() {
    // His own city opens at the page where his castle lies, another one at page 0.
    const int page = id_ == player()->getCityId() ? player()->getLocatePage() : 0;
    LocalMapView::open(id_, page);
    // The form goes without closeCCWinForm(), so the message that would bring the chat back isn't
    // sent; the chat is added here instead.
    hooks::ChatNodeView::addChatNode();
    removeFromParent();
}

// Who would live round him. In a kingdom they are no foes any more, as in the villages; and richer land has
// stronger lords, from whom he would have to take it.
std::string WorldCityForm::findNeighbours() const {
    // The results begin with their own space, so migrate() can append them and an empty one leaves
    // no gap. One without a kingdom gets the question about joining instead, so there this case
    // serves a lord who has a kingdom but still lives in a village.
    if (realm::isVillage(player()->getCityId()) && !realm::isVillage(id_))
        return " " + text("WorldCityForm_OwnPeople", LegionInfo::kindomName(realm::kingdomOf(id_)));
    const int limit = rowOf(id_).getLevelLimit();
    return limit > rowOf(player()->getCityId()).getLevelLimit()
               ? " " + text("WorldCityForm_Neighbours", limit)
               : "";
}

void WorldCityForm::migrate() {
    if (checkMigrate() != Possible) return; // the form says why
    DialogueView* question = DialogueView::create();
    const std::string& name = rowOf(id_).getName();
    // The whole sum after the colon belongs to the plain move, as + binds tighter than the choice.
    // One who joins a kingdom reads its name and the city's, but nothing of land, neighbours or
    // rest.
    question->addMessage(
        isJoining(id_)
            ? text("WorldCityForm_Migration2XCountry", LegionInfo::kindomName(realm::kingdomOf(id_)), name)
            : text("WorldCityForm_Migration2X", name) + " " + findGain() + findNeighbours() + " " +
                  (player()->getLevel() < opening::kFields ? "" : text("WorldCityForm_Harvest") + " ") +
                  text("WorldCityForm_Rest", realm::kHoursOfRest));
    question->addButtons({this, &WorldCityForm::onMigrateOkClicked});
    addChild(question, 1, 20);
}

void WorldCityForm::onMigrateOkClicked() {
    // Joining sends the kingdom alone, not this city. Where he has come to live is read from the
    // player when the answer arrives.
    if (isJoining(id_))
        gameWorld()->getModelWorld()->requestSelectKindom(realm::kingdomOf(id_));
    else
        gameWorld()->getModelWorld()->requestMigrate(id_);
}

void WorldCityForm::cmd_handder(SFActionEvent* event) {
    // The tutorial presses the button for him, so the move still passes the check and the question
    // in migrate().
    if (json::integer(event->getArgument(0)) == TutorOrder::Migrate) migrate_->activate();
}

// --- silver for the city

bool WorldInvestCityForm::init(int city, const Callback& back) {
    if (!MapForm::init()) return false;
    id_ = city;
    back_ = back;
    setTitle(rowOf(city).getName());
    Node* const box = getContainer();
    add(box, vistaOf(city, {180, 130}), {.at = {206, 66}, .from = Centre});

    constexpr float kBesideTown = 315;
    const int prosperity = stateOf(id_).getprosperityValue(), left = countLeft();
    SFRadioButtonGroup::Buttons options;
    // The options stand in the order of kInvestments, because confirm() turns the selected index
    // back into an entry. One that needs more gifts than are left takes the other colour but can
    // still be chosen: with 3 left, an option for 5 is caught in confirm().
    for (const int times : realm::kInvestments) {
        const int64_t price = realm::getInvestment(times, prosperity);
        const int prestige = realm::getPrestige(times, player()->getLevel());
        options.push_back(SFRadioButton::radioButtonWithLabel(
            fitWidth(label(text("WorldInvestCityForm_payAndRec", convertToString(times), grouped(price),
                                grouped(prestige)),
                           {.size = "size2", .colour = times <= left ? "yellow_2" : "color_questcomplete1"}),
                     kBesideTown)));
    }
    options_ = SFRadioButtonGroup::radionButtonGroupWith(options);
    options_->alignItemsVerticallyWithPadding(12);
    add(box, options_, {.at = {70, -100}, .from = UpLeft});
    add(box, label(text("WorldInvestCityForm_ThrTimePay", left, realm::kInvestedADay), {.size = "size2"}),
        {.at = {0, -64}, .from = Centre});
    SFMenuItemImage* const invest =
        button(kRedButton, "Common_Comfirm", {this, &WorldInvestCityForm::confirm});
    setLook(invest, kRedButton, left > 0);
    giveName(invest, "invest");
    add(box, invest, {.at = {-120, 70}, .from = DownCentre});
    // The pointer names the base's method, but the call is virtual and ends in closeCCWinForm() of
    // this class, which leads back to the city.
    add(box,
        button(kBlueButton, "Common_Cancle", {static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm}),
        {.at = {120, 70}, .from = DownCentre});
    return true;
}

// The count is clamped first, so the result stays between 0 and the daily limit. Were the limit
// 10, counts of 12 and -1 would give 0 and 10.
int WorldInvestCityForm::countLeft() {
    return realm::kInvestedADay -
           std::clamp(gameWorld()->getModelWorld()->getInvestedToday(), 0, realm::kInvestedADay);
}

void WorldInvestCityForm::confirm() {
    constexpr int kLast = int(std::size(realm::kInvestments)) - 1;
    // Clamped because the index may be -1 when nothing is selected; that then means the first
    // option.
    const int times = realm::kInvestments[std::clamp(options_->getSelectedIndex(), 0, kLast)];
    const int left = countLeft();
    // With some left but too few, he is told here. With none left the request goes out all the
    // same, and the refusal in the answer tells him.
    if (times > left && left > 0) return FlyWordView::showFlyWord(text("WorldInvestCityForm_Left", left));
    // Kept before the request, since the map layer works out the prestige from it when the answer
    // comes.
    level_ = times;
    gameWorld()->getModelWorld()->requestInvest(id_, level_);
}

void WorldInvestCityForm::closeCCWinForm() {
    // Copied first: leave() takes the form from its parent, and back_ may go with it.
    const Callback back = back_;
    leave();
    back();
}

// The map layer calls this on an answer, so the way back isn't taken then; only closeCCWinForm()
// adds that.
void WorldInvestCityForm::leave() {
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 0);
    hooks::GuideMgr::triggerGuideEvent(lesson::Invested);
    removeFromParent();
}
