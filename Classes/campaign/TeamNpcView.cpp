#include "Classes/campaign/TeamNpcView.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/TipMgr.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "rules/CampaignRules.h"
#include "rules/ChatLines.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(TeamNpcView);

namespace {

constexpr float kEvery = 10; // seconds between two looks at the open teams
constexpr int kLevelStep = 10;
constexpr int kGreetings = 12; // of lords who join
constexpr Size kRow{586, 52}, kOwn{586, 262};
constexpr Style kCaption{.colour = "yellow_1"}, kValue{.colour = "yellow_2"};

ModelTeam* raid() {
    return gameWorld()->getModelTeam();
}

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

const ModelTeamRaw& row() {
    return raid()->getTeamRaw(raid()->getCropId());
}

int mapOf(int corps) {
    return corps / 1000 - 1;
}

const ModelWarpathMapRaw& map() {
    return gameWorld()->getModelWarpath()->getWarpathRaw(mapOf(raid()->getCropId()));
}

const ModelWarpathArmyRaw& host() {
    return map().getArmyRawList().get(raid()->getCropId());
}

Node* rule() {
    constexpr float kWidth = 270;
    Sprite* const line = picture("h_line_1.png");
    line->setScaleX(kWidth / line->getContentSize().width);
    return line;
}

bool isFounder() { // he is the first in his team
    const auto& members = raid()->getMemberList();
    return !members.empty() && members.at(0).getPlayerId() == player()->getPlayerId();
}

template <class... Arguments>
void request(RequestId id, const Arguments&... arguments) {
    SFGameSimulator::shared()->sendActionRequest(id, arguments...);
}

} // namespace

bool TeamNpcView::init() {
    if (!CCWinForm::init() || !host().getId() || !row().getId()) return false;
    SFForm* form = SFForm::formWithWidthAndHeight(
        kWindowWidth, kWindowHeight, {.anim = !GlobalData::shared()->getshowTeamNpcFromMainCity()});
    GlobalData::shared()->setshowTeamNpcFromMainCity(false);
    form->setTitle(host().getName());
    form->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form);
    box_ = form->getContainer();
    showRaid();

    notify_.addObserver(messages.raidTeams, this, &TeamNpcView::hearOfTeams, //
                        messages.raidTeam, this, &TeamNpcView::showOwnSide,  //
                        messages.battleReport, this, &TeamNpcView::makeWay);
    notify_.addObserver({messages.foundTeam, messages.disbandTeam, messages.joinTeam, messages.leaveTeam,
                         messages.expelFromTeam, messages.placedInTeam, messages.attackAsTeam},
                        this, &TeamNpcView::receiveReply);
    notify_.addObserver(messages.speak, this, &TeamNpcView::receiveInvitation);
    raid()->requestTeam();
    schedule({this, &TeamNpcView::lookAgain}, kEvery);
    showOwnSide();
    return true;
}

void TeamNpcView::lookAgain() {
    raid()->requestTeamInfoListSilence();
}

void TeamNpcView::closeCCWinForm() {
    if (raid()->getMemberList().size() < 2) return leave();
    ask(isFounder() ? "TeamNpcView_DeterminedDissolve" : "TeamNpcView_DeterminedLeave",
        {this, &TeamNpcView::leave});
}

void TeamNpcView::leave() {
    if (!raid()->getMemberList().empty()) {
        if (isFounder())
            disband();
        else
            quit();
    }
    removeFromParent();
}

// --- the host

void TeamNpcView::showRaid() {
    const int streak = row().getContinuousWinMaxNum(), armies = row().getArmyNum();
    const ModelEquipmentRawData& item =
        gameWorld()->getModelEquipment()->getEquipmentRaw(row().getDropEquipmentRawIdsItem(0));
    const auto pair = [](const char* caption, const Text& value) {
        return std::vector<Node*>{label(caption, kCaption), label(value, kValue)};
    };
    const Text strong = formatString("%s Lv. %d", host().getName(), host().getLevel());
    add(box_.get(), panel("bg1.webp", {310, 530}), {.at = {22, 24}, .anchor = DownLeft});
    add(box_.get(), fitWidth(label(strong, {.size = "size2", .colour = "gold"}), 280), {.at = {177, 520}});
    add(box_.get(), rule(), {.at = {177, 494}});
    add(box_.get(),
        table({.columns = {0, 190}, .row = 38},
              {pair("TeamNpcView_NumberUnits", armies), pair("TeamNpcView_BiggestWinning", streak),
               pair("TeamNpcView_NumberMinimumWar", campaign::getLeastLords(armies, streak))}),
        {42, 480});
    add(box_.get(), label("TeamNpcView_LegionAwards", {.size = "size2", .colour = "gold"}),
        {.at = {177, 336}});
    add(box_.get(), rule(), {.at = {177, 310}});
    add(box_.get(),
        table({.columns = {0, 126}, .row = 38},
              {pair("TeamNpcView_MilitaryMedals", host().getRewardJunGong()),
               pair("TeamNpcView_Equipment", row().getDropRateDes())}),
        {42, 296});
    if (!item.getId()) return;
    add(box_.get(), picture("bg.png"), {.at = {177, 140}});
    add(box_.get(), picture(formatString("equip_%d.png", item.getId())), {.at = {177, 140}});
    Label* const name = fitWidth(label(item.getName(), kValue), 280);
    name->setColor(item.getEquipmentColor());
    add(box_.get(), name, {.at = {177, 62}});
}

// --- the teams

void TeamNpcView::hearOfTeams() {
    hasHeard_ = true;
    showTeams();
}

void TeamNpcView::showTeams() {
    const Point place = teams_ ? teams_->getRollPosition() : Point();
    if (teams_) teams_->removeFromParent();
    teams_ = add(box_.get(), SFRoll::rollWithViewSize({kRow.width, 5 * kRow.height}),
                 {.at = {350, 296}, .anchor = DownLeft});
    teams_->setCellSize(kRow);
    for (const ModelTeamInfo& team : raid()->getTeamList()) {
        Node* const line = Node::create();
        line->setContentSize(kRow);
        const bool isOpen = !team.getLimitType() && !team.getLimitLevel();
        const bool isOwn = team.getId() == raid()->getTeamId() && !raid()->getMemberList().empty();
        Node* const whom =
            isOpen ? label("TeamNpcView_Unlimited", kValue) // else two short lines
                   : label(team.getLimitDes(), {.size = "size2", .colour = "yellow_2", .box = {116, 0}});
        const int count = isOwn ? int(raid()->getMemberList().size()) : team.getJoinerMemberNum();
        const std::string lords =
            text("TeamNpcView_NumPeopleS") + formatString(" %d/%d", count, row().getTeamMemberMaxNum());
        add(line, {{panel("bg1.webp", {kRow.width, kRow.height - 4}), {.from = Centre}},
                   {fitWidth(label(team.getFounderName(), {.colour = "gold"}), 116), startingAt(12, 26)},
                   {whom, {.at = {134, 26}, .anchor = MiddleLeft}},
                   {label(lords, kValue), startingAt(254, 26)}});
        std::vector<Node*> news;
        if (const int won = team.getVictories(); won >= 0)
            news.push_back(
                label(text("TeamNpcView_Wins", won), {.size = "size2", .colour = chancesColour(won)}));
        if (team.getIsFirstAttack())
            news.push_back(label("TeamNpcView_FirstAttack", {.size = "size2", .colour = "green"}));
        add(line, fitWidth(column(news, 2), 92), {.at = {362, 26}, .anchor = MiddleLeft});
        if (raid()->getMemberList().empty()) {
            SFMenuItemImage* const item =
                button(kRedButton, "TeamNpcView_Join", {this, &TeamNpcView::join, team.getId()});
            item->setScale(0.75f);
            add(line, item, {.at = {-60, 0}, .from = MiddleRight});
        }
        teams_->addNode(line);
    }
    teams_->setRollPosition(place);
    if (hasHeard_ && raid()->getTeamList().empty())
        add(teams_.get(), label("TeamNpcView_NoTeams", {.box = {440, 0}, .align = Align::Centre}),
            {.from = Centre, .anchor = Centre});
}

void TeamNpcView::showOwnSide() {
    if (ownSide_) ownSide_->removeFromParent();
    ownSide_ = add(box_.get(), Node::create(), {.at = {350, 24}, .anchor = DownLeft});
    ownSide_->setContentSize(kOwn);
    add(ownSide_.get(), panel("bg1.webp", kOwn), {.anchor = DownLeft});
    isFirstLook_ = arrivals_.empty();
    if (raid()->getMemberList().empty()) {
        arrivals_.clear();
        showFounding();
    } else {
        showMembers();
    }
    showTeams(); // which may be joined now, or not any more
}

void TeamNpcView::showFounding() {
    level_ = SFDropDownBox::getSFDropDownBox({110, 40});
    level_->setCol(4);
    for (int level = 0; level <= 100; level += kLevelStep) level_->boxAddItem(convertToString(level));
    restriction_ = SFRadio::create();
    for (const char* whom : {"TeamNpcView_Unlimited", "TeamNpcView_Ours", "TeamNpcView_TheLegion"})
        restriction_->radioAddMessage(whom);
    if (player()->getKindomId() < 0) restriction_->radioDisable(OwnKingdom);
    if (player()->getLegionId() < 1) restriction_->radioDisable(OwnLegion);
    add(ownSide_.get(),
        {{label("TeamNpcView_LevelLimit", kCaption), startingAt(20, 232)},
         {level_.get(), startingAt(210, 232)},
         {label("TeamNpcView_XLevelUp", kValue), startingAt(330, 232)},
         {label("TeamNpcView_OtherRestrictions", kCaption), startingAt(20, 170)},
         {restriction_.get(), {.at = {210, 202}, .anchor = UpLeft}},
         {button(kRedButton, "TeamNpcView_Create", {this, &TeamNpcView::found}), {{500, 40}}}});
}

void TeamNpcView::showMembers() {
    constexpr const char* kFlags[] = {"wei_flag.png", "shu_flag.png", "wu_flag.png"};
    constexpr Size kPlace{284, 32};
    constexpr float kMiddle = kPlace.height / 2;
    const auto& members = raid()->getMemberList();
    int index = 0;
    for (const ModelTeamMember& member : members) { // five below each other
        Node* const line = Node::create();
        line->setContentSize(kPlace);
        const int kingdom = member.getKindomId();
        add(line, panel("bg1.webp", {kPlace.width - 4, kPlace.height - 4}), {.from = Centre});
        if (kingdom >= 0)
            add(line, picture(kFlags[kingdom < 3 ? kingdom : 0]), {.at = {22, kMiddle}})->setScale(0.5f);
        Node* const who = add(line, Node::create());
        add(who, {{fitWidth(label(member.getName(), {.colour = "gold"}), 130), startingAt(44, kMiddle)},
                  {fitWidth(label(text("TeamNpcView_XLevels", member.getLevel()), kValue), 62),
                   startingAt(182, kMiddle)}});
        if (const float seconds = greetingOf(member.getPlayerId()); seconds > 0) { // and then his name
            Label* const words = label(
                formatString("TeamNpcView_Says%d", 1 + (raid()->getTeamId() + index) % kGreetings).c_str());
            add(line, fitWidth(words, 200), startingAt(44, kMiddle));
            words->runAction(act::sequence(act::wait(seconds), act::removeSelf()));
            who->setVisible(false);
            who->runAction(act::sequence(act::wait(seconds), act::show()));
        }
        if (isFounder() && member.getPlayerId() != player()->getPlayerId())
            add(line,
                button({"btn_closebyteam_n.png", "btn_closebyteam_t.png"},
                       {this, &TeamNpcView::askToKick, member.getPlayerId()}),
                {.at = {262, kMiddle}, .tag = member.getPlayerId()})
                ->setScale(0.8f);
        add(ownSide_.get(), line,
            {.at = {8 + float(index / 5) * (kPlace.width + 2), 226 - float(index % 5) * kPlace.height},
             .anchor = DownLeft});
        ++index;
    }
    const std::string lords = formatString(" %d/%d", int(members.size()), row().getTeamMemberMaxNum());
    add(ownSide_.get(), label(text("TeamNpcView_NumPeople") + lords, kCaption), startingAt(16, 32));
    add(ownSide_.get(), fitWidth(label(prospect(), {.colour = "green"}), kOwn.width - 32),
        startingAt(16, 74));
    if (!isFounder())
        return void(add(ownSide_.get(), button(kRedButton, "TeamNpcView_Quit", {this, &TeamNpcView::quit}),
                        {.at = {500, 32}}));
    add(ownSide_.get(),
        {{button(kBlueButton, "TeamNpcView_Disband", {this, &TeamNpcView::askToDisband}), {{200, 32}}},
         {button(kRedButton, "TeamNpcView_Invite", {this, &TeamNpcView::invite}), {{350, 32}}},
         {button(kRedButton, "TeamNpcView_Attack", {this, &TeamNpcView::attack}), {{500, 32}}}});
}

// How long he still speaks who has just come. Those whom the player finds there have done so.
float TeamNpcView::greetingOf(int lord) {
    constexpr double kSeconds = 2.5;
    const double now = engine::clock::monotonic();
    const auto [known, isNew] = arrivals_.try_emplace(lord, now);
    if (isNew && (isFirstLook_ || lord == player()->getPlayerId())) known->second = now - kSeconds;
    return float(known->second + kSeconds - now);
}

std::string TeamNpcView::prospect() const {
    const auto& members = raid()->getMemberList();
    const int count = int(members.size());
    const int missing = campaign::getLeastLords(row().getArmyNum(), row().getContinuousWinMaxNum()) - count;
    const bool isFull = count >= row().getTeamMemberMaxNum();
    if (isFounder())
        return missing > 0 ? text("TeamNpcView_YouNeedMore", missing)
                           : text(isFull ? "TeamNpcView_YouAreFull" : "TeamNpcView_YouMayAttack");
    const ModelTeamInfo* const team = raid()->getTeamList().find(raid()->getTeamId());
    const std::string& founder = team ? team->getFounderName() : members.at(0).getName();
    return missing > 0 ? text("TeamNpcView_HeNeedsMore", founder, missing)
                       : text(isFull ? "TeamNpcView_HeIsFull" : "TeamNpcView_HeMayAttack", founder);
}

// --- what the player does

void TeamNpcView::found() {
    limitLevel_ = level_->getIndex() * kLevelStep;
    limit_ = restriction_->getRadioSelectIndex();
    const int corps = raid()->getCropId();
    request(messages.foundTeam, mapOf(corps), corps, limitLevel_, limit_, true);
}

void TeamNpcView::join(int team) {
    request(messages.joinTeam, team, true);
}

void TeamNpcView::askToKick(int member) {
    kicked_ = member;
    ask(text("TeamNpcView_SureKick", raid()->getMemberList().get(kicked_).getName()),
        {this, &TeamNpcView::kick});
}

void TeamNpcView::kick() {
    request(messages.expelFromTeam, raid()->getTeamId(), kicked_);
}

void TeamNpcView::askToDisband() {
    ask("TeamNpcView_DeterminedDissolve", {this, &TeamNpcView::disband});
}

void TeamNpcView::ask(const Text& words, const Callback& confirmed) {
    DialogueView* const question = DialogueView::create();
    question->addMessage(words);
    question->addButtons(confirmed);
    addChild(question, 1);
}

void TeamNpcView::disband() {
    request(messages.disbandTeam, raid()->getTeamId());
}

void TeamNpcView::quit() {
    request(messages.leaveTeam, raid()->getTeamId());
}

void TeamNpcView::attack() {
    request(messages.attackAsTeam, raid()->getTeamId());
}

void TeamNpcView::invite() {
    constexpr double kPause = 15, kPauseOfVip = 10; // seconds
    static std::optional<double> last;              // whatever window it was
    if (int(raid()->getMemberList().size()) >= row().getTeamMemberMaxNum())
        return FlyWordView::showFlyWord("TeamNpcView_YouAreFull");
    const double now = engine::clock::monotonic();
    if (last && now - *last < (gameWorld()->getModelPlayerInfo()->getVipLevel() ? kPauseOfVip : kPause))
        return FlyWordView::showFlyWord("TeamNpcView_YouInviteTooFast");
    const ModelTeamInfo* const team = raid()->getTeamList().find(raid()->getTeamId());
    if (!team) return FlyWordView::showFlyWord("TeamNpcView_YouInviteTooFast"); // the list is under way
    last = now;
    const int corps = raid()->getCropId(); // the server knows whom the team takes, and tells them
    request(messages.speak, chat::kRaidCall + chat::kWorld, "", invitation(*team),
            formatString("%d,%d", corps, mapOf(corps)), player()->getPlayerId());
}

std::string TeamNpcView::invitation(const ModelTeamInfo& team) const {
    constexpr const char* kKingdoms[] = {"ChatNodeView_LimitWei", "ChatNodeView_LimitShu",
                                         "ChatNodeView_LimitWu"};
    const int kingdom = player()->getKindomId();
    std::string whom, level;
    if (limit_ == OwnKingdom) whom = text(kKingdoms[kingdom == 0 || kingdom == 1 ? kingdom : 2]);
    if (limit_ == OwnLegion) whom = text("ChatNodeView_LimitLegion", player()->getLegionName());
    if (limitLevel_)
        level = text(limit_ == ForAll ? "ChatNodeView_LimitLevelUp" : "ChatNodeView_LevelUp", limitLevel_);
    return text(team.getIsFirstAttack() ? "ChatNodeView_FirstAttack" : "ChatNodeView_WarOpenGroup",
                map().getName(), int(raid()->getMemberList().size()), whom, level) +
           text("TeamNpcView_go");
}

// --- what the server says

void TeamNpcView::receiveInvitation(SFActionEvent* event) {
    const int number = event->getStatus();
    if (chat::getForm(number) == chat::kRaidCall && event->getArgument(5) == player()->getPlayerId())
        FlyWordView::showFlyWord("TeamNpcView_Invited");
    if (number == chat::kImpossible) FlyWordView::showFlyWord("TipMgr_IllegalOpt");
}

void TeamNpcView::receiveReply(SFActionEvent* event) {
    constexpr int kNoOrders = 1;
    const ReplyId reply = event->getSourceMsgId();
    const int status = event->getStatus();
    const std::string words = status == -1 ? "" : TipMgr::getTip(reply, event->getArguments());
    if (!words.empty() || status != 0)
        FlyWordView::showFlyWord(words.empty() ? text("TipMgr_IllegalOpt") : words);
    if ((reply == messages.foundTeam || reply == messages.joinTeam) && status == kNoOrders)
        SFGameSimulator::sendLocal(LocalMessage::OfferOrders);
    if (status != 0) return;
    if (reply == messages.foundTeam || reply == messages.joinTeam) {
        // An invitation tells of the team as it stands in the list. Nothing is pressed before that, also not
        // the back key: who is in the team has then been told, and it can be left.
        request(messages.raidTeams, mapOf(raid()->getCropId()), raid()->getCropId());
    }
    showOwnSide();
}

void TeamNpcView::makeWay(SFActionEvent* event) {                      // the battle comes by itself
    if (!json::text(event->getArgument(1)).starts_with("mfd")) return; // not the raid's
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, true);        // the campaign's map has changed
    removeFromParent();
}
