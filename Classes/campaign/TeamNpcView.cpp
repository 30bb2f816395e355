/*
 * Shows the raid on one host of the campaign: the host and its awards on the left, the open teams
 * at the upper right, and below them either the choices for founding a team or the lords of the
 * player's own. follow() picks the corps and opens the window, and most of the code then reads
 * that choice back from raid(). The player's buttons merely send requests; replies and pushed
 * messages lead to showOwnSide(), which rebuilds the lower part and then the list, whose height
 * depends on it. Whether the member list is empty decides between the two states, and being the
 * founder decides which orders are offered.
 */
#include "Classes/campaign/TeamNpcView.h"

#include "Classes/campaign/Raid.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/TipMgr.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "rules/CampaignRules.h"
#include "rules/ChatLines.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"
#include "rules/RaidRules.h"
#include "rules/battle/Reports.h"

#include <cmath>
#include <ranges>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(TeamNpcView);

namespace {

constexpr float kEvery = 10; // seconds between two looks at the open teams
// Ties the drop-down box to the request: entry 3 is shown as 30 in showFounding and sent as 3 * 10
// in found. Both must use the same step.
constexpr int kLevelStep = 10;
constexpr Size kRow{RaidLords::kWidth, 74}; // of a team: three have room above the choices
constexpr float kLeft = 350, kBottom = 24, kTop = 556;
constexpr Style kCaption{.colour = "yellow_1"}, kValue{.colour = "yellow_2"},
    kSmall{.size = "size2", .colour = "yellow_2"};

// Exists for its initialiser, which ties follow to the hook while the program's static objects are
// being set up.
const auto answered = hooks::TeamNpcView::follow.answer(TeamNpcView::follow);

int mapOf(int corps) {
    return campaign::getMapOf(corps);
}

// Looked up anew from the chosen corps at each call, as host() is, so setCropId must come before
// anything here that uses either of them.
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

// Those behind the founder, closer together the more they are.
Node* crowd(const std::vector<int>& portraits) {
    // The founder at index 0 is skipped, since his face stands larger in the row. A list with him
    // alone, or an empty one, gives an empty node of the same size.
    constexpr float kFace = 36, kWidth = 136;
    Node* const faces = Node::create();
    faces->setContentSize({kWidth, kFace});
    const size_t count = std::min(portraits.size(), size_t(raidRow().getTeamMemberMaxNum()));
    // Of count portraits, count - 1 are drawn with count - 2 steps between them. Three portraits
    // give two faces 38 apart. Five give four faces with 100 / 3 = 33.3 between them, so they
    // overlap a little and the last ends exactly at 136. The lower bound of 1 keeps the divisor
    // above zero for two portraits or fewer.
    const float step = std::min(kFace + 2, (kWidth - kFace) / std::max(1.0f, float(count) - 2));
    for (size_t i = 1; i < count; ++i)
        add(faces, faceOf(portraits[i], kFace), {{kFace / 2 + step * float(i - 1), kFace / 2}});
    return faces;
}

template <class... Arguments>
void request(RequestId id, const Arguments&... arguments) {
    SFGameSimulator::shared()->sendActionRequest(id, arguments...);
}

constexpr Point kFormation{177, 56}, kAside{74, 0}; // its button, and how far it moves for that of the call
constexpr float kBesideCall = 0.94f;

} // namespace

// Only maps that he has won are open, and whoever has a team keeps it.
void TeamNpcView::follow(int corps, int map) {
    constexpr int kWindows = 10; // z
    const bool isAtWar =
        scenes()->isSceneNodeExist("seigeTeamView") || scenes()->isSceneNodeExist("mineFightView");
    // During a siege or a mine fight, and for a corps without a raw entry, the call is passed over
    // without a word.
    if (isAtWar || !raid()->getTeamRaw(corps).getId()) return;
    if (map < 0 || player()->getGameStep() < campaign::getStepBefore(map))
        return FlyWordView::showFlyWord("TipMgr_team_join_resp100");
    // A function rather than a stored pointer, because the campaign window has to be looked up
    // again after openMap, which may have brought it up.
    const auto campaign = [] {
        return scenes()->getScene("battleScene")->getChildByTag(WindowTag::Campaign);
    };
    // Noted before openMap, as it tells init whether the window opens with its animation: it does
    // when the campaign was already there.
    const bool isOnCampaign = campaign();
    Node* const open = isOnCampaign ? campaign()->getChildByTag(WindowTag::Raid) : nullptr;
    if (open && !raid()->getMemberList().empty()) return FlyWordView::showFlyWord("TipMgr_team_join_resp20");

    // Both must be set before the window is made: init reads the host through the corps and asks
    // for the team. The -1 drops the id of an earlier team, so no row of the list is taken for the
    // player's own.
    raid()->setCropId(corps);
    raid()->setTeamId(-1);
    SFGameSimulator::sendLocal(LocalMessage::CloseChat);
    if (open) open->removeFromParent(); // it may be of another host
    ActiveOption::openMap(map);
    Node* const window = make<TeamNpcView>(isOnCampaign);
    // make gives nothing when init refuses, and the campaign may not be there even now; in either
    // case no window is added.
    if (window && campaign()) campaign()->addChild(window, kWindows, WindowTag::Raid);
}

bool TeamNpcView::init(bool isRising) {
    // Without a host or a raid row for the chosen corps there is nothing to show, so the window is
    // not made at all.
    if (!CCWinForm::init() || !host().getId() || !raidRow().getId()) return false;
    SFForm* form = SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight, {.anim = isRising});
    form->setTitle(host().getName());
    form->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form);
    box_ = form->getContainer();
    add(box_, Scenery::create("place_war.webp"));
    // The forecast has to exist before showRaid, which asks it for its node, and the lords before
    // showOwnSide, which adds them.
    ahead_ = add(this, BattleAhead::create({this, &TeamNpcView::showPlace}));
    ahead_->onTold({this, &TeamNpcView::countMen});
    lords_ = RaidLords::create();
    showRaid();

    notify_.addObserver(messages.raidTeams, this, &TeamNpcView::hearOfTeams, //
                        messages.raidTeam, this, &TeamNpcView::receiveTeam,  //
                        messages.battleReport, this, &TeamNpcView::makeWay);
    notify_.addObserver({messages.foundTeam, messages.disbandTeam, messages.joinTeam, messages.leaveTeam,
                         messages.expelFromTeam, messages.placeInTeam, messages.attackAsTeam},
                        this, &TeamNpcView::receiveReply);
    notify_.addObserver(messages.speak, this, &TeamNpcView::receiveInvitation);
    notify_.attention(".playerInfo.kid", this, &TeamNpcView::showWhomHeMayTake, // while he is here, too
                      ".playerInfo.legionId", this, &TeamNpcView::showWhomHeMayTake);
    // Asked after the observers are in place, so that the answers find somebody listening.
    // showOwnSide below does not wait for them and draws what raid() knows already.
    raid()->requestTeam();
    weigh();
    schedule({this, &TeamNpcView::lookAgain}, kEvery);
    showOwnSide();
    return true;
}

void TeamNpcView::lookAgain() {
    raid()->requestTeamInfoListSilence();
}

void TeamNpcView::closeCCWinForm() {
    // A player without a team, or a founder who is still alone in his, is not asked whether he is
    // sure. From two members on the question comes first, worded for the founder or for the
    // others.
    if (raid()->getMemberList().size() < 2) return leave();
    DialogueView::ask(this, isFounder() ? "TeamNpcView_DeterminedDissolve" : "TeamNpcView_DeterminedLeave",
                      &TeamNpcView::leave);
}

void TeamNpcView::leave() {
    // The request goes out only if there is a team to leave, and the window closes without waiting
    // for the reply. The founder cannot merely step out: his leaving disbands the team.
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
    const int streak = raidRow().getContinuousWinMaxNum(), armies = raidRow().getArmyNum();
    const ModelEquipmentRawData& item =
        gameWorld()->getModelEquipment()->getEquipmentRaw(raidRow().getDropEquipmentRawIdsItem(0));
    const auto pair = [](const char* caption, const Text& value) {
        return std::vector<Node*>{label(caption, kCaption), label(value, kValue)};
    };
    // Made empty here because the table below takes it in; showMerit writes the number at the end
    // and again whenever the bounty changes.
    merit_ = label("", kValue);
    const Text strong = formatString("%s\nLv. %d", host().getName(), host().getLevel());
    // A raid without a captain in its first entry falls back to hero 0 instead of reading the
    // front of an empty list.
    const int leader = raidRow().getCaptainsItem(0).empty() ? 0 : raidRow().getCaptainsItem(0).front();
    const int portrait = gameWorld()->getModelGeneral()->getHeroRaw(leader).getHeadId();
    const TableLook look{.columns = {0, 168}, .row = 28}, gains{.columns = {0, 116}, .row = 28};
    add(box_.get(),
        {{panel("bg1.webp", {310, 530}), {.at = {22, 24}, .anchor = DownLeft}},
         {faceOf(portrait, 78), {{82, 506}}},
         {fitHeight(label(strong, {.colour = "gold", .box = {180, 0}}), 78), startingAt(136, 506)},
         {table(look, {pair("TeamNpcView_NumberUnits", armies), pair("TeamNpcView_BiggestWinning", streak),
                       pair("TeamNpcView_NumberMinimumWar", getLeastRaiders())}),
          {42, 460}},
         {rule(), {.at = {177, 372}}},
         {label("TeamNpcView_LegionAwards", {.colour = "gold"}), {.at = {177, 354}}},
         {table(gains, {{label("TeamNpcView_MilitaryMedals", kCaption), merit_.get()},
                        pair("TeamNpcView_Equipment", raidRow().getDropRateDes())}),
          {42, 338}}});
    formation_ =
        add(box_.get(), button(kGreenButton, "ArmyView_Lineup", {this, &TeamNpcView::openFormation}));
    // Built in any case, even when nobody lacks men; countMen below decides whether it is seen and
    // where the formation button then stands.
    call_ =
        add(box_.get(), button(kGreenButton, "WarpathArmyView_Conscription", {this, &TeamNpcView::callMen}),
            {kFormation + kAside});
    call_->setScale(kBesideCall);
    giveName(call_, "call men");
    countMen();
    showMerit();
    // The bounty depends on the hour, so the merit is worked out again at both ends of each span.
    // Times count sixty to the hour: a begin of 12 becomes 720.
    for (const calendar::Hours& hours : calendar::kEliteHours)
        alarms_.addAlarm(60 * hours.begin, this, &TeamNpcView::showMerit, //
                         60 * hours.end, this, &TeamNpcView::showMerit);
    // There may be no forecast node. behind_ then stays empty, which is why showPlace tests it
    // first.
    if (Node* const forecast = ahead_->createForecast()) { // of his own duel
        add(box_.get(), forecast, {{177, 168}});
        behind_ = add(forecast, label("TeamNpcView_Behind", {.colour = "yellow_2", .box = {210, 0}}),
                      {.from = Centre});
        behind_->setVisible(false);
    }
    // Only the picture and name of the equipment follow, so a raid without such an item ends here.
    // Whatever does not depend on the item belongs above this line.
    if (!item.getId()) return;
    // Both pictures share one spot, and the order matters: the background is added first so that
    // the item lies on top of it.
    for (const std::string& part : {std::string("bg.png"), TarroShare::getEquipmentImageFile(item.getId())})
        add(box_.get(), picture(part), {.at = {294, 310}})->setScale(0.5f);
    Label* const name = label(item.getName(), {.size = "size8"});
    name->setColor(item.getEquipmentColor());
    add(box_.get(), fitWidth(name, 270), startingAt(42, 264));
}

void TeamNpcView::showMerit() {
    merit_->setString(grouped(host().getRewardJunGong() * raids::getBounty(getGameHour())));
}

// Lords whom he has joined wait for whoever looks at his formation.
void TeamNpcView::openFormation() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.formations);
    ahead_->openFormation(this);
}

// Only those in front know whom they will meet.
void TeamNpcView::showPlace() {
    if (behind_) behind_->setVisible(!ahead_->getBattle());
}

// Whoever lacks men finds the way to them beside Formation.
void TeamNpcView::countMen() {
    // With men missing, the two buttons stand side by side, slightly smaller, at 177 - 74 = 103
    // and 177 + 74 = 251. Otherwise the formation button goes back to the middle at full size.
    // Both cases set scale and place in full, so this can run any number of times.
    const bool areMissing = gameWorld()->getModelFormation()->countMissingMen() > 0;
    call_->setVisible(areMissing);
    formation_->setScale(areMissing ? kBesideCall : 1);
    formation_->setPosition(areMissing ? kFormation - kAside : kFormation);
}

void TeamNpcView::callMen() {
    ActiveOption::openOver("MissingMenView", SceneOrder::OverWindows);
}

// --- the teams

void TeamNpcView::hearOfTeams() {
    // From now on an empty list means that there are no teams. Before the first answer it only
    // means that nothing is known, and showTeams leaves the space blank.
    hasHeard_ = true;
    showOwnSide();
}

void TeamNpcView::showTeams() {
    constexpr float kGap = 10;
    // The list gets what the lower part leaves, so ownSide_ must have its new size before this
    // runs. Above the choices that is 556 - 24 - 300 - 10 = 222, just three rows of 74.
    const float room = kTop - kBottom - ownSide_->getContentSize().height - kGap,
                height = kRow.height * std::floor(room / kRow.height); // whole rows
    // Read from the old list before it is replaced. The position is corrected by the change in
    // height: when the view grows from 148 to 222, it moves by 74. The first time there is no old
    // list and it starts at zero.
    const Point place =                                                // the same rows stay at the top
        teams_ ? teams_->getRollPosition() + Point{0, height - teams_->getContentSize().height} : Point();
    if (teams_) teams_->removeFromParent();
    teams_ = add(box_.get(), SFRoll::rollWithViewSize({kRow.width, height}),
                 {.at = {kLeft, kTop - height}, .anchor = DownLeft});
    teams_->setCellSize(kRow);
    for (const ModelTeamInfo& team : raid()->getTeamList()) teams_->addNode(teamRow(team));
    noteMoves(shownTeams_, raid()->getTeamList() | std::views::transform(&ModelTeamInfo::getId), teams_);
    teams_->setRollPosition(place);
    if (hasHeard_ && raid()->getTeamList().empty())
        add(teams_.get(), nobodyHere("TeamNpcView_NoTeams", 440), {.from = Centre, .anchor = Centre});
}

Node* TeamNpcView::teamRow(const ModelTeamInfo& team) {
    constexpr float kMiddle = kRow.height / 2, kUpper = kMiddle + 13, kLower = kMiddle - 15;
    const auto& members = raid()->getMemberList();
    // The id alone is not enough, since it may still be that of a team the player is no longer in;
    // he must have members around him too.
    const bool isOwn = team.getId() == raid()->getTeamId() && !members.empty();
    const bool isOpen = !team.getLimitType() && !team.getLimitLevel();
    // For his own team the member list is used, so that the count agrees with the lords shown
    // below even when the list of teams is older.
    const int count = isOwn ? int(members.size()) : team.getJoinerMemberNum();
    const std::string lords =
        text("TeamNpcView_NumPeopleS") + formatString(" %d/%d", count, raidRow().getTeamMemberMaxNum());
    Node* const line = Node::create();
    line->setContentSize(kRow);
    add(line, {{rowGround({kRow.width, kRow.height - 4}, 0, isOwn), {.from = Centre}},
               {faceOf(team.getPortraitsItem(0), 62), {{42, kMiddle}}},
               {fitWidth(label(team.getFounderName(), {.colour = "gold"}), 136), startingAt(84, kUpper)},
               {fitWidth(label(isOpen ? text("TeamNpcView_Unlimited") : team.getLimitDes(), kSmall), 136),
                startingAt(84, kLower)},
               {label(lords, kSmall), startingAt(230, kUpper + 2)},
               {crowd(team.getPortraits()), startingAt(230, kLower + 1)}});
    std::vector<Node*> news;
    // A negative number means there is no forecast for this team, and the line is left out. While
    // places are free and the team is not marked complete, the wording says that the wins hold
    // once it is full.
    if (const int won = team.getVictories(); won >= 0)
        news.push_back(label(text(count < raidRow().getTeamMemberMaxNum() && !team.getIsComplete()
                                      ? "TeamNpcView_WinsOnceFull"
                                      : "TeamNpcView_Wins",
                                  won),
                             {.size = "size2", .colour = chancesColour(won)}));
    if (team.getIsFirstAttack())
        news.push_back(label("TeamNpcView_FirstAttack", {.size = "size2", .colour = "green"}));
    add(line, fitWidth(column(news, 2), 94), {.at = {372, kMiddle}, .anchor = MiddleLeft});
    // Joining is offered only to a player without a team. Since that changes when he founds, joins
    // or leaves one, showOwnSide rebuilds these rows too.
    if (members.empty())
        add(line, button(kRedButton, "TeamNpcView_Join", {this, &TeamNpcView::join, team.getId()}),
            {.at = {-58, 0}, .from = MiddleRight})
            ->setScale(0.72f);
    return line;
}

void TeamNpcView::showOwnSide() {
    constexpr float kChoices = 300; // without any lords
    const bool isAlone = raid()->getMemberList().empty();
    const Size size = isAlone ? Size{kRow.width, kChoices} : RaidLords::getSize();
    if (!ownSide_) ownSide_ = add(box_.get(), Node::create(), {.at = {kLeft, kBottom}, .anchor = DownLeft});
    // When he was alone before and still is, only the list is renewed, as it is after each look at
    // the teams. The level box still having a parent shows that the choices are on screen; after a
    // time in a team it has none, and they are built afresh.
    if (level_ && level_->getParent() && isAlone) return showTeams(); // whom he would take stays chosen
    // Takes lords_ out as well, but the member keeps the node alive, so the same one is added
    // again below.
    ownSide_->removeAllChildren();
    ownSide_->setContentSize(size);
    add(ownSide_.get(), panel("bg1.webp", size), {.anchor = DownLeft});
    add(ownSide_.get(), lords_.get(), {.anchor = DownLeft});
    lords_->show();
    if (isAlone)
        showFounding();
    else
        addOrders();
    showTeams(); // which may be joined now, or not any more
}

void TeamNpcView::addOrders() {
    if (!isFounder()) // far from where the battle has its button when it begins
        return void(add(ownSide_.get(), button(kRedButton, "TeamNpcView_Quit", {this, &TeamNpcView::quit}),
                        {.at = {200, 32}}));
    add(ownSide_.get(),
        {{button(kBlueButton, "TeamNpcView_Disband", {this, &TeamNpcView::askToDisband}), {{200, 32}}},
         {button(kRedButton, "TeamNpcView_Invite", {this, &TeamNpcView::invite}), {{350, 32}}},
         {button(kRedButton, "TeamNpcView_Attack", {this, &TeamNpcView::attack}), {{500, 32}}}});
}

void TeamNpcView::showFounding() {
    level_ = SFDropDownBox::getSFDropDownBox({110, 40});
    level_->setCol(3);
    // Eleven entries from 0 to 100. What is sent later is worked out from the index, not from the
    // text, so the entries must stay evenly spaced and start at zero.
    for (int level = 0; level <= 100; level += kLevelStep) level_->boxAddItem(convertToString(level));
    restriction_ = SFRadio::create();
    // The position in this list is what found() sends and what showWhomHeMayTake compares with
    // raids::ForAll, OwnKingdom and OwnLegion. A new or moved entry has to keep to their order.
    for (const char* whom : {"TeamNpcView_Unlimited", "TeamNpcView_Ours", "TeamNpcView_TheLegion"})
        restriction_->radioAddMessage(whom);
    showWhomHeMayTake();
    add(ownSide_.get(),
        {{label("TeamNpcView_LevelLimit", kCaption), startingAt(20, 262)},
         {level_.get(), startingAt(210, 262)},
         {label("TeamNpcView_XLevelUp", kValue), startingAt(330, 262)},
         {label("TeamNpcView_OtherRestrictions", kCaption), startingAt(20, 192)},
         {restriction_.get(), {.at = {210, 224}, .anchor = UpLeft}},
         {button(kRedButton, "TeamNpcView_Create", {this, &TeamNpcView::found}), {{500, 48}}}});
}

void TeamNpcView::showWhomHeMayTake() {
    // The observers on kingdom and legion are set before the choices exist, and a player who is
    // already in a team may not have had them at all.
    if (!restriction_) return;
    // Indexed like the radio entries. Kingdoms count from 0, so only a negative one means none;
    // for a legion 0 already means none.
    const bool isOfNobody[] = {false, player()->getKindomId() < 0, player()->getLegionId() < 1};
    for (const int whom : {raids::OwnKingdom, raids::OwnLegion})
        restriction_->radioDisable(whom, isOfNobody[whom]);
    // If he loses his kingdom or legion while that entry is chosen, the choice falls back to
    // everybody, so that found() cannot send a restriction he no longer qualifies for.
    if (isOfNobody[restriction_->getRadioSelectIndex()]) restriction_->setRadioSelectIndex(raids::ForAll);
}

// --- what the player does

void TeamNpcView::found() {
    const int corps = raid()->getCropId();
    request(messages.foundTeam, mapOf(corps), corps, level_->getIndex() * kLevelStep,
            restriction_->getRadioSelectIndex(), true);
}

void TeamNpcView::join(int team) {
    request(messages.joinTeam, team, true);
}

void TeamNpcView::askToDisband() {
    DialogueView::ask(this, "TeamNpcView_DeterminedDissolve", &TeamNpcView::disband);
}

void TeamNpcView::disband() {
    request(messages.disbandTeam, raid()->getTeamId());
}

void TeamNpcView::quit() {
    // The window stays open here, unlike in leave(). What he sees changes when the reply arrives
    // in receiveReply or the new team in receiveTeam.
    request(messages.leaveTeam, raid()->getTeamId());
}

void TeamNpcView::attack() {
    request(messages.attackAsTeam, raid()->getTeamId());
}

void TeamNpcView::invite() {
    constexpr int kCall = chat::kRaidCall + chat::kWorld;
    static std::optional<double> last; // whatever window it was
    if (isFull()) return FlyWordView::showFlyWord("TeamNpcView_YouAreFull");
    // A monotonic clock does not jump when the device's time is set. With a pause of 30, a call at
    // 100 blocks another at 120 and lets one at 130 through.
    const double now = engine::clock::monotonic();
    if (last && now - *last < chat::getPause(kCall, player()->getLevel(), player()->getVipLevel()))
        return FlyWordView::showFlyWord("TeamNpcView_YouInviteTooFast");
    const ModelTeamInfo* const team = ownTeam();
    if (!team) return FlyWordView::showFlyWord("TeamNpcView_YouInviteTooFast"); // the list is under way
    // Set only after all the checks, so a refused attempt does not start the pause anew.
    last = now;
    const int corps = raid()->getCropId(); // the server knows whom the team takes, and tells them
    // The corps and the map travel along as "corps,map", the same two values in the same order
    // that follow() takes.
    request(messages.speak, kCall, "", invitation(*team), formatString("%d,%d", corps, mapOf(corps)),
            player()->getPlayerId());
}

std::string TeamNpcView::invitation(const ModelTeamInfo& team) const {
    constexpr const char* kKingdoms[] = {"ChatNodeView_LimitWei", "ChatNodeView_LimitShu",
                                         "ChatNodeView_LimitWu"};
    const int kingdom = player()->getKindomId();
    const int limit = team.getLimitType(), leastLevel = team.getLimitLevel();
    std::string whom, level;
    // Kingdoms 0 and 1 pick their own names, and whatever else the number is picks the third, so
    // the index cannot leave the array.
    if (limit == raids::OwnKingdom) whom = text(kKingdoms[kingdom == 0 || kingdom == 1 ? kingdom : 2]);
    if (limit == raids::OwnLegion) whom = text("ChatNodeView_LimitLegion", player()->getLegionName());
    // The level has two wordings, one for standing alone and one for following a kingdom or
    // legion. A least level of 0 adds nothing, and whom and level may both be empty in the
    // sentence below.
    if (leastLevel)
        level =
            text(limit == raids::ForAll ? "ChatNodeView_LimitLevelUp" : "ChatNodeView_LevelUp", leastLevel);
    return text(team.getIsFirstAttack() ? "ChatNodeView_FirstAttack" : "ChatNodeView_WarOpenGroup",
                map().getName(), int(raid()->getMemberList().size()), whom, level) +
           text("TeamNpcView_go");
}

// --- what the server says

void TeamNpcView::weigh() {
    const int corps = raid()->getCropId();
    ahead_->ask(messages.raidTeams, mapOf(corps), corps, corps);
}

void TeamNpcView::receiveTeam() {
    // Those who left are told of before showOwnSide has the lords shown anew. The forecast is
    // asked for again at the end, because another team has other chances.
    lords_->tellWhoLeft();
    showOwnSide();
    weigh();
}

void TeamNpcView::receiveInvitation(SFActionEvent* event) {
    const int number = event->getStatus();
    // Calls of other players arrive here too, so the success is confirmed only if the form is that
    // of a raid call and the fifth argument is the player's own id.
    if (chat::getForm(number) == chat::kRaidCall && event->getArgument(5) == player()->getPlayerId())
        FlyWordView::showFlyWord("TeamNpcView_Invited");
    if (number == chat::kImpossible) FlyWordView::showFlyWord("TipMgr_IllegalOpt");
}

void TeamNpcView::receiveReply(SFActionEvent* event) {
    const ReplyId reply = event->getSourceMsgId();
    const bool isDone = event->getStatus() == 0;
    // A reply with a tip of its own shows that, whether it succeeded or failed. A failure without
    // one gets the general refusal, and a success without one passes in silence.
    if (!TipMgr::getTip(reply, event->getArguments()).empty())
        FlyWordView::showFlyWord(event);
    else if (!isDone)
        FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    // A refused request has changed nothing, so the window stays as it is.
    if (!isDone) return;
    if (reply == messages.placeInTeam) touches().surprise(); // somebody else stands under the finger
    if (reply == messages.foundTeam || reply == messages.joinTeam) {
        // An invitation tells of the team as it stands in the list. Nothing is pressed before that, also not
        // the back key: who is in the team has then been told, and it can be left.
        request(messages.raidTeams, mapOf(raid()->getCropId()), raid()->getCropId());
    }
    showOwnSide();
}

void TeamNpcView::makeWay(SFActionEvent* event) {                               // the battle comes by itself
    if (!json::text(event->getArgument(1)).starts_with(reports::kHost)) return; // not the raid's
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, true); // the campaign's map has changed
    // Removed directly rather than through leave(), which would send a request to disband or quit
    // the team.
    removeFromParent();
}
