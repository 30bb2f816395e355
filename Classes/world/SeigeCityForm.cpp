/*
 * Shows one besieged city and lets the player sign his legion up, enter the battle or levy silver.
 * init builds the form and asks the server for the city; receiveCity copies the reply into city_,
 * from which the update methods fill labels and buttons. watchClock asks again whenever getTurn
 * gives something new, so the form follows the evening without being reopened. findLackOfSignUp is
 * the one place that decides whether signing up is possible: the advice, the look of the attack
 * button and the tap on it all go by it.
 */
#include "Classes/world/SeigeCityForm.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/GameStepDefine.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LevyRights.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Vista.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "rules/battle/Lands.h"

using namespace engine;
using namespace ui;
namespace evening = calendar::siege;

namespace {

constexpr float kWide = 860; // of what stands below the city

// kEnter has no third picture, as updateSeigeCityBtn takes it only together with a true last
// argument to setLook.
constexpr ButtonLook kAttack{"button_gongji_n.webp", "button_gongji_t.webp", "button_gongji_d.webp"},
    kEnter{"button_enter_n.webp", "button_enter_t.webp"},
    kLevy{"button_zhengshou_n.webp", "button_zhengshou_t.webp", "button_tax_d.webp"};

int nextBattle() { // of this evening; -1 for none
    return calendar::find(evening::kTurns, getGameHour());
}

void say(const char* key) {
    FlyWordView::showFlyWord(key);
}

} // namespace

bool SeigeCityForm::init(int city) {
    if (!CCWinForm::init()) return false;
    id_ = city;
    row_ = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(city);
    // The observers stand before sendRequest is called further down, so that no reply can come
    // before somebody listens.
    notify_.addObserver(messages.siege, this, &SeigeCityForm::receiveCity,         //
                        messages.legion, this, &SeigeCityForm::updateSeigeCityBtn, //
                        messages.signUpForSiege, this, &SeigeCityForm::receiver_attackRespon);

    form_ = SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight);
    // The name may hold a line break, which a title of one line can't use; only the first one is
    // taken out.
    std::string name = row_.getName();
    if (const size_t lineBreak = name.find('\n'); lineBreak != std::string::npos) name.erase(lineBreak, 1);
    form_->setTitle(name);
    form_->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form_);
    Node* const box = form_->getContainer();
    add(box, helpButton(1012), {.at = {910, 530}});
    Sprite* const walls = picture(formatString("seige_city_%d.png", row_.getId_() + 1));
    walls->setScale(1.3f);
    add(box, Vista::create({320, 176}, lands::kWalls, walls), {{210, 458}});
    initCity();
    initBattles();
    add(box, panel("bg1.webp", {kWide, 52}), {.at = {480, 174}});
    state_ = add(box, label("SeigeCityForm_SiegeCondition"), startingAt(70, 174));
    advice_ = label("", {.box = {490, 0}});
    join_ = smallButton("SeigeCityForm_Legions", {this, &SeigeCityForm::openLegions});
    add(box, column({advice_, join_}, 4), {.at = {70, 134}});
    levy_ = add(box, button(kLevy, {&siege_, &SiegeEntry::levy}), {.at = {690, 84}, .tag = 80});
    attack_ = add(box, button(kAttack, {this, &SeigeCityForm::attackOrEnter}), {.at = {844, 84}, .tag = 81});
    notify_.attention(".playerInfo.ln", this, &SeigeCityForm::updateSeigeCityForm);
    sendRequest();
    // The state of the clock is noted right after the first request. With the default Turn left in
    // now_, the first call of watchClock would find a difference and ask a second time.
    now_ = getTurn();
    schedule({this, &SeigeCityForm::watchClock});
    return true;
}

// Whose it is, what it brings him, and what a leader needs for it.
void SeigeCityForm::initCity() {
    const Style caption{.font = "font2", .colour = "yellow_1"};
    holder_ = label("");
    output_ = label("");
    opens_ = label("");
    add(form_->getContainer(),
        table({.columns = {0, 150}, .row = 44}, {{label("SeigeCityForm_Possession", caption), holder_},
                                                 {label("SeigeCityForm_Production", caption), output_},
                                                 {label("SeigeCityForm_Development", caption), opens_}}),
        {.at = {390, 516}});
}

// The evening's two, with who storms the city.
void SeigeCityForm::initBattles() {
    constexpr float kHead = 348, kRow = 50;
    Node* const box = form_->getContainer();
    add(box, headings(kWide, {{"SeigeCityForm_CorpsAttackTheCity", 20, MiddleLeft}}), {.at = {480, kHead}});
    until_ = label("");
    clock_ = CountDownNode::countDownNode(0, {.colour = "green"});
    add(box, line({until_, clock_}, 10), {.at = {890, kHead}, .anchor = MiddleRight});
    for (int battle = 0; battle < 2; ++battle) {
        Node* const row = rowGround({kWide, kRow - 2}, battle);
        // The row shows the end of the gathering, the moment the fight begins, while getAdvice
        // tells the player both the begin and the end.
        const int battleTime = evening::kGatherings[battle].end; // by then all have gathered
        attackers_[battle] = label("SeigeCityForm_WuFirstLegion30", {.size = "size2"});
        add(row, {{picture("seige_at_icon.png"), {.at = {36, 0}, .from = MiddleLeft, .anchor = Centre}},
                  {label(clockAt(battleTime), {.size = "size2"}),
                   {.at = {74, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                  {attackers_[battle], {.at = {170, 0}, .from = MiddleLeft, .anchor = MiddleLeft}}});
        add(box, row, {.at = {480, kHead - 46 - float(battle) * kRow}});
    }
}

void SeigeCityForm::closeCCWinForm() {
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 0);
    removeFromParent();
}

// Gathers all that makes the form out of date when it changes. The day is read from a clock set
// back by five hours, so it changes at 5:00 and not at midnight: 4:00 on day 8 counts as 23:00 on
// day 7. A new field here must also matter to the server's reply, since each change costs a
// request.
SeigeCityForm::Turn SeigeCityForm::getTurn() {
    constexpr int kDawn = 5 * 3600; // then the levies begin anew
    const calendar::Hour now = getGameHour();
    return {getGameHour(-kDawn).day, now.season, calendar::find(evening::kTurns, now),
            evening::kSignUp.hold(now), evening::kNoLevy.hold(now)};
}

void SeigeCityForm::watchClock() {
    const Turn turn = getTurn();
    // The new turn is stored in the same step as it is compared, so one change sends one request
    // and not one at every call.
    if (std::exchange(now_, turn) != turn) sendRequest();
}

void SeigeCityForm::sendRequest() {
    if (id_ >= 0) SFGameSimulator::shared()->sendActionRequest(messages.siege, id_);
}

// --- what it looks like now

void SeigeCityForm::receiveCity() {
    const ModelSeigeCity& told = *gameWorld()->getModelSeigeCity();
    // The world keeps a single city for all screens, so a reply may be about another one. It is
    // dropped here, or this form would show the wrong holder and attackers.
    if (told.getRawId() != id_) return;
    city_ = told;
    updateSeigeCityForm();
}

// Redraws all that depends on city_ and the clock. While no legion holds the city, the garrison's
// name from row_ stands in for the holder.
void SeigeCityForm::updateSeigeCityForm() {
    const std::string& legion = city_.getOccuppyingLegionName();
    holder_->setString(legion.empty() ? row_.getNpcCropsName() : legion);
    output_->setString(grouped(row_.getOutput()));
    opens_->setString(text("SeigeCityForm_DefeatX", row_.getNpcCropsName()));
    updateSeigeCityState();
    updateSeigeCityFormLBNode();
    updateSeigeCityBtn();
}

void SeigeCityForm::updateSeigeCityState() {
    const calendar::Hour now = getGameHour();
    const int battle = nextBattle();
    // battle is -1 outside the turns, and getAttacker must then give an empty name: isOn guards
    // the use of battle as an index into kTurns below.
    const bool isOn = !city_.getAttacker(battle).empty(), isForSigningUp = evening::kSignUp.hold(now);
    const std::string& legion = city_.getOccuppyingLegionName();
    state_->setString(isOn ? city_.getAttacker(battle) + "  VS  " +
                                 (legion.empty() ? row_.getNpcCropsName() : legion)
                           : text("SeigeCityForm_SiegeCondition"));
    // A battle that is on goes before the time to sign up, here and in the choice of the hours
    // that the clock counts down.
    until_->setString(isOn             ? text("SeigeCityForm_UntilBattle")
                      : isForSigningUp ? text("SeigeCityForm_UntilSignedUp")
                                       : "");
    clock_->setVisible(isOn || isForSigningUp);
    // Only a visible clock is set. When neither a battle nor signing up is on, there are no hours
    // to count and the old seconds stay unseen.
    if (clock_->isVisible())
        clock_->setSecond((isOn ? evening::kTurns[battle] : evening::kSignUp).getSecondsLeft(now));
}

void SeigeCityForm::updateSeigeCityFormLBNode() {
    const calendar::Hour now = getGameHour();
    for (int battle = 0; battle < 2; ++battle) {
        // This goes by the minute of the day alone, so after midnight both rows count as open
        // again. An empty row says that the battle is over, that nobody signed up in time, or
        // which legions may still do so, in this order.
        const bool isOver = now.getMinuteOfDay() >= evening::kGatherings[battle].end;
        const char* const nobody = isOver                          ? "SeigeCityForm_Over"
                                   : evening::kSignUp.areOver(now) ? "SeigeCityForm_Nobody"
                                                                   : "SeigeCityForm_WuFirstLegion30";
        attackers_[battle]->setString(city_.getAttacker(battle).empty()
                                          ? text(nobody)
                                          : text("SeigeCityForm_NameXLevel", city_.getAttacker(battle),
                                                 convertToString(city_.getAttackerLevel(battle))));
    }
}

// What he or his legion can do here.
std::string SeigeCityForm::getAdvice() const {
    // The first answer that fits wins: no legion, an own battle still to come, the levy for
    // holders, and last the question of signing up. A holder whose legion also fights tonight thus
    // reads about the battle first.
    const std::string& legion = player()->getLegionName();
    if (legion.empty()) return text("SeigeCityForm_ForLegions");
    for (const int battle : {0, 1}) {
        const calendar::Hours& gathering = evening::kGatherings[battle];
        // A battle drops out once a later one has its turn or its gathering has ended. For battle
        // 0, nextBattle() may be 0 or -1 but not 1; outside all turns the value is -1, and the
        // time of day alone decides.
        if (city_.isFoughtBy(legion, battle) && nextBattle() <= battle &&
            getGameHour().getMinuteOfDay() < gathering.end)
            return text("SeigeCityForm_YourBattle", clockAt(gathering.begin), clockAt(gathering.end));
    }
    if (city_.isHeldBy(legion)) {
        const std::string lack = findLackOfLevy(city_);
        return lack.empty() ? text("SeigeCityForm_RemainingTaxingTimes", convertToString(city_.getTaxNum()))
                            : lack;
    }
    const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
    // Offices count downwards in rank, so a leader is one whose number is at most kDeputy. member
    // is null when the player has no entry in a legion.
    const bool isLeader = member && member->getOffice() <= legion::kDeputy;
    if (!isLeader) return text("SeigeCityForm_LeaderDecides");
    // When something is lacking the advice stays empty, and the tap on the attack button tells the
    // reason through attackBtnClick.
    return findLackOfSignUp().empty() ? text("SeigeCityForm_MaySignUp") : "";
}

void SeigeCityForm::updateSeigeCityBtn() {
    setLook(levy_, kLevy, findLackOfLevy(city_).empty());

    // The choice is kept in isEntering_ rather than made again on the tap, so that attackOrEnter
    // does what the button shows.
    isEntering_ = city_.isFoughtBy(player()->getLegionName(), nextBattle());
    setLook(attack_, isEntering_ ? kEnter : kAttack, isEntering_ || findLackOfSignUp().empty());
    advice_->setString(getAdvice());
    join_->setVisible(player()->getLegionName().empty());
}

// --- what the player does

void SeigeCityForm::openLegions() {
    ActiveOption::openLegion();
}

// Returns the first reason that applies, so the order of the tests decides what the player reads.
// The state of his own attack comes first, then his office, then what the legion and he himself
// must have reached, then the hour, and last the city. member and legion are tested before all
// else because later lines use them unasked.
std::string SeigeCityForm::findLackOfSignUp() const {
    const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
    const LegionInfo* const legion = gameWorld()->getModelLegion()->getMyLegionInfo();
    if (!member || !legion) return text("SeigeCityForm_OnlyArmyChiefWarlordAttack");
    const calendar::Hour now = getGameHour();
    const std::string& own = player()->getLegionName();
    // An empty own name must not match: it would equal the empty attacker of a free battle, and a
    // player without a legion would seem to storm the city.
    const auto storms = [&](int battle) { return !own.empty() && own == city_.getAttacker(battle); };
    // A legion in the second battle is judged by kSecondWaits alone; one that is only in the first
    // is too late once the second has its turn.
    if (storms(1) ? evening::kSecondWaits.hold(now) : storms(0) && nextBattle() == 1)
        return text("SeigeCityForm_ElapsedRegistrationTime");
    if (member->getOffice() > legion::kDeputy) return text("SeigeCityForm_OnlyArmyChiefWarlordAttack");
    if (const std::string obstacle = findObstacle(events::kSiege); !obstacle.empty()) return obstacle;
    if (legion->getLevel() < legion::kStorms) return text("SeigeCityForm_MoreThan10");
    if (player()->getGameStep() < row_.getNeedGameStep())
        return text("SeigeCityForm_PleaseDefeatedXX",
                    GameStepDefine::getCompletedMapName(row_.getNeedGameStep()));
    if (!evening::kSignUp.hold(now))
        return text("SeigeCityForm_SpringAutumnAttack", ServerConfigInfo::serverData.getTimeZone());
    if (city_.isHeldBy(own)) return text("SeigeCityForm_CapturedCity");
    if (storms(0) || storms(1)) return text("SeigeCityForm_LaunchedAttacksXCity", row_.getName());
    // Looking at the second place is enough: the battles are taken to fill in order, so the city
    // is full when place 1 has a name.
    return city_.getAttacker(1).empty() ? "" : text("SeigeCityForm_LaunchedAttack2ChangeCity");
}

void SeigeCityForm::attackOrEnter() {
    if (isEntering_)
        siege_.enter(this);
    else
        attackBtnClick();
}

void SeigeCityForm::attackBtnClick() {
    // Tested anew on the tap, since the hour may have passed since the button was last drawn.
    if (const std::string lack = findLackOfSignUp(); !lack.empty()) {
        FlyWordView::showFlyWord(lack);
        // During a battle's turn the refusal may rest on old data, so the city is asked for again.
        if (nextBattle() >= 0) sendRequest(); // in the evening all changes fast
        return;
    }
    DialogueView::ask(this, "SeigeCityForm_AfterSuccessfulRegistrationOK2Continue",
                      &SeigeCityForm::sendAttackRequestWithFalse);
}

// The first try carries false. Only when the server answers HoldsOther is the player asked a
// second time, and his consent sends the same request with true.
void SeigeCityForm::sendAttackRequestWithFalse() {
    SFGameSimulator::shared()->sendActionRequest(messages.signUpForSiege, id_, false);
}

void SeigeCityForm::sendAttackRequestWithTrue() {
    SFGameSimulator::shared()->sendActionRequest(messages.signUpForSiege, id_, true);
}

// --- replies

void SeigeCityForm::receiver_attackRespon(SFActionEvent* event) {
    using enum answers::SignUpForSiege;
    switch (event->getAnswer(messages.signUpForSiege)) {
    // The reply itself doesn't bring the new attacker, so the city is requested again; receiveCity
    // then redraws rows and buttons.
    case Done: say("SeigeCityForm_SuccessRegistration"); return sendRequest();
    case NoLegion: return say("SeigeCityForm_NotJoinedLegion");
    case HasSignedUp:
        return FlyWordView::showFlyWord(text("SeigeCityForm_LaunchedAttacksXCity", row_.getName()));
    case StormsOther: return say("SeigeCityForm_AttacksOtherCity");
    case Full: return say("SeigeCityForm_LaunchedAttack2ChangeCity");
    case HoldsIt: return say("SeigeCityForm_CapturedCity");
    case HoldsOther:
        DialogueView::ask(this, "SeigeCityForm_CapturedCityGiveupOriginalFortresses",
                          &SeigeCityForm::sendAttackRequestWithTrue);
        return;
    // Answers without a case of their own end here, so the player gets some word whatever the
    // server sends.
    default: return say("TipMgr_IllegalOpt");
    }
}
