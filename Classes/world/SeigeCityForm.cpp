#include "Classes/world/SeigeCityForm.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/GameStepDefine.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;
namespace evening = calendar::siege;

namespace {

constexpr ButtonLook kAttack{"button_gongji_n.webp", "button_gongji_t.webp", "button_gongji_d.webp"},
    kEnter{"button_enter_n.webp", "button_enter_t.webp"},
    kLevy{"button_zhengshou_n.webp", "button_zhengshou_t.webp", "button_tax_d.webp"};

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

const ModelSeigeCity* siege() {
    return gameWorld()->getModelSeigeCity();
}

int nextBattle() { // of this evening; -1 for none
    return calendar::find(evening::kTurns, getGameHour());
}

bool isWinter() { // when nobody storms a city
    return getGameHour().season == calendar::Winter;
}

const std::string& attacker(int battle) { // in the evening's first or second battle
    return siege()->getAttacker(battle);
}

bool isOwn(const std::string& legion) {
    return !legion.empty() && legion == player()->getLegionName();
}

bool isHolder() {
    return siege()->isHeldBy(player()->getLegionName());
}

void say(const char* key) {
    FlyWordView::showFlyWord(key);
}

void sayWithZone(const char* key) {
    FlyWordView::showFlyWord(text(key, ServerConfigInfo::serverData.getTimeZone()));
}

} // namespace

bool SeigeCityForm::init(int city) {
    if (!CCWinForm::init()) return false;
    id_ = city;
    row_ = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(city);
    gameWorld()->getModelSeigeCity(); // it must be there to hear the answer
    notify_.addObserver(messages.siege, this, &SeigeCityForm::updateSeigeCityForm, //
                        messages.legion, this, &SeigeCityForm::updateSeigeCityBtn, //
                        messages.signUpForSiege, this, &SeigeCityForm::receiver_attackRespon);

    form_ = SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight);
    std::string name = row_.getName();
    if (const size_t lineBreak = name.find('\n'); lineBreak != std::string::npos) name.erase(lineBreak, 1);
    form_->setTitle(name);
    form_->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form_);
    Node* const box = form_->getContainer();
    const Style words{.size = "size2"}, strong{.size = "size2", .colour = "color4"};
    add(box, helpButton(1012), {.at = {910, 530}});
    add(box, picture(formatString("seige_city_%d.png", row_.getId_() + 1)), {.at = {230, 430}})
        ->setScale(1.8f);
    holder_ = label("", words);
    output_ = label("", words);
    opens_ = label("", words);
    add(box, column({holder_, output_, opens_}, 14), {.at = {420, 500}});
    add(box, panel("bg1.webp", {860, 52}), {.at = {480, 290}});
    state_ = label("SeigeCityForm_SiegeCondition");
    clock_ = CountDownNode::countDownNode(0, {.size = "size2", .colour = "yellow_1"});
    clock_->setVisible(false);
    add(box, line({state_, clock_}, 16), {.at = {70, 290}});
    attackersTitle_ =
        label("SeigeCityForm_CorpsAttackTheCity", {.font = "font2", .size = "size12", .colour = "color4"});
    for (Ref<Label>& attacker : attackers_) attacker = label("SeigeCityForm_WuFirstLegion30", strong);
    add(box, column({attackersTitle_, attackers_[0], attackers_[1]}, 12), {.at = {70, 230}});
    levy_ = add(box, button(kLevy, {&siege_, &SiegeEntry::levy}), {.at = {560, 130}, .tag = 80});
    attack_ = add(box, button(kAttack, {this, &SeigeCityForm::attackOrEnter}), {.at = {780, 130}, .tag = 81});
    sendRequest();
    now_ = getTurn();
    schedule({this, &SeigeCityForm::watchClock});
    return true;
}

void SeigeCityForm::closeCCWinForm() {
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 0);
    removeFromParent();
}

SeigeCityForm::Turn SeigeCityForm::getTurn() {
    constexpr int kDawn = 5 * 3600; // then the levies begin anew
    const calendar::Hour now = getGameHour();
    return {getGameHour(-kDawn).day, now.season, calendar::find(evening::kTurns, now),
            evening::kSignUp.hold(now)};
}

void SeigeCityForm::watchClock() {
    const Turn turn = getTurn();
    if (std::exchange(now_, turn) != turn) sendRequest();
}

void SeigeCityForm::sendRequest() {
    if (id_ >= 0) SFGameSimulator::shared()->sendActionRequest(messages.siege, id_);
}

// --- what it looks like now

void SeigeCityForm::updateSeigeCityForm() {
    const std::string& legion = siege()->getOccuppyingLegionName();
    holder_->setString(text("SeigeCityForm_Possession") + (legion.empty() ? row_.getNpcCropsName() : legion));
    output_->setString(text("SeigeCityForm_Production") + convertToString(row_.getOutput()));
    opens_->setString(text("SeigeCityForm_Development") +
                      text("SeigeCityForm_DefeatX", row_.getNpcCropsName()));
    updateSeigeCityState();
    updateSeigeCityFormLBNode();
    updateSeigeCityBtn();
}

void SeigeCityForm::updateSeigeCityState() {
    const int battle = nextBattle();
    const bool isOn = !attacker(battle).empty();
    const std::string& legion = siege()->getOccuppyingLegionName();
    state_->setString(isOn ? attacker(battle) + "  VS  " + (legion.empty() ? row_.getNpcCropsName() : legion)
                           : text("SeigeCityForm_SiegeCondition"));
    clock_->setVisible(isOn);
    if (isOn) clock_->setSecond(evening::kTurns[battle].getSecondsLeft(getGameHour()));
}

void SeigeCityForm::updateSeigeCityFormLBNode() {
    const bool isQuiet = isHolder() && nextBattle() < 0 && attacker(0).empty();
    attackersTitle_->setVisible(!attacker(0).empty());
    for (int battle = 0; battle < 2; ++battle) {
        attackers_[battle]->setVisible(!attacker(battle).empty() && !attacker(0).empty());
        attackers_[battle]->setString(text("SeigeCityForm_NameXLevel", attacker(battle),
                                           convertToString(siege()->getAttackerLevel(battle))));
    }
    if (isQuiet) {
        attackers_[0]->setVisible(true);
        attackers_[0]->setString(
            text("SeigeCityForm_RemainingTaxingTimes", convertToString(siege()->getTaxNum())));
    }
}

void SeigeCityForm::updateSeigeCityBtn() {
    setLook(levy_, kLevy, siege()->hasLevies());

    isEntering_ = siege()->isFoughtBy(player()->getLegionName(), nextBattle());
    setLook(attack_, isEntering_ ? kEnter : kAttack, isEntering_ || maySignUp());
}

// --- what the player does

bool SeigeCityForm::maySignUp() const {
    const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
    const LegionInfo* const legion = gameWorld()->getModelLegion()->getMyLegionInfo();
    return member && member->getOffice() <= legion::kDeputy && //
           legion && legion->getLevel() >= legion::kStorms &&  //
           player()->getGameStep() >= row_.getNeedGameStep() && evening::kSignUp.hold(getGameHour());
}

void SeigeCityForm::attackOrEnter() {
    if (isEntering_)
        siege_.enter(this);
    else
        attackBtnClick();
}

void SeigeCityForm::attackBtnClick() {
    if (isWinter()) return sayWithZone("SeigeCityForm_SpringAutumnAttack"); // whoever he is
    const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
    const LegionInfo* const legion = gameWorld()->getModelLegion()->getMyLegionInfo();
    if (!member || !legion) return say("SeigeCityForm_OnlyArmyChiefWarlordAttack");
    const calendar::Hour now = getGameHour();
    const bool isSecond = nextBattle() == 1;
    if (isOwn(attacker(1)) ? evening::kSecondWaits.hold(now) : isOwn(attacker(0)) && isSecond) {
        say("SeigeCityForm_ElapsedRegistrationTime");
        return sendRequest();
    }
    if (isOwn(attacker(1)) && isSecond) sendRequest();
    if (member->getOffice() > legion::kDeputy) return say("SeigeCityForm_OnlyArmyChiefWarlordAttack");
    if (!isLetIn(events::kSiege)) return;
    if (legion->getLevel() < legion::kStorms) return say("SeigeCityForm_MoreThan10");
    if (player()->getGameStep() < row_.getNeedGameStep())
        return FlyWordView::showFlyWord(text("SeigeCityForm_PleaseDefeatedXX",
                                             GameStepDefine::getCompletedMapName(row_.getNeedGameStep())));
    if (!evening::kSignUp.hold(now)) return sayWithZone("SeigeCityForm_SpringAutumnAttack");
    if (!attacker(1).empty() && !isOwn(attacker(0)) && !isOwn(attacker(1)))
        return say("SeigeCityForm_LaunchedAttack2ChangeCity");
    DialogueView::ask(this, "SeigeCityForm_AfterSuccessfulRegistrationOK2Continue",
                      &SeigeCityForm::sendAttackRequestWithFalse);
}

void SeigeCityForm::sendAttackRequestWithFalse() {
    SFGameSimulator::shared()->sendActionRequest(messages.signUpForSiege, id_, false);
}

void SeigeCityForm::sendAttackRequestWithTrue() {
    SFGameSimulator::shared()->sendActionRequest(messages.signUpForSiege, id_, true);
}

// --- replies

void SeigeCityForm::receiver_attackRespon(SFActionEvent* event) {
    switch (event->getStatus()) {
    case 0: say("SeigeCityForm_SuccessRegistration"); return sendRequest();
    case 1: return say("SeigeCityForm_NotJoinedLegion");
    case 3: return FlyWordView::showFlyWord(text("SeigeCityForm_LaunchedAttacksXCity", row_.getName()));
    case 4: return say("SeigeCityForm_AttacksOtherCity");
    case 7: return say("SeigeCityForm_LaunchedAttack2ChangeCity");
    case 8: return say("SeigeCityForm_CapturedCity");
    case 9:
        DialogueView::ask(this, "SeigeCityForm_CapturedCityGiveupOriginalFortresses",
                          &SeigeCityForm::sendAttackRequestWithTrue);
        return;
    default: return say("TipMgr_IllegalOpt");
    }
}
