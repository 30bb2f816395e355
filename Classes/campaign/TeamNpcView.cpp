#include "Classes/campaign/TeamNpcView.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/TipMgr.h"
#include "engine/actions/action.h"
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
constexpr int kLevelStep = 10;
constexpr int kGreetings = 24; // of lords who join
constexpr Size kRow{586, 74};  // of a team: three have room above the choices
// Of somebody in his own: of who meets a foe at once, and of who steps in later.
constexpr Size kFirst{572, 62}, kLater{286, 50};
constexpr float kLeft = 350, kBottom = 24, kTop = 556;
constexpr Style kCaption{.colour = "yellow_1"}, kValue{.colour = "yellow_2"},
    kSmall{.size = "size2", .colour = "yellow_2"};

const auto answered = hooks::TeamNpcView::follow.answer(TeamNpcView::follow);

ModelTeam* raid() {
    return gameWorld()->getModelTeam();
}

const ModelTeamRaw& row() {
    return raid()->getTeamRaw(raid()->getCropId());
}

int mapOf(int corps) {
    return campaign::getMapOf(corps);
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

Sprite* face(int portrait, float size) {
    Sprite* const face = picture(TarroShare::getGeneralHeadImage(portrait));
    face->setScale(size / std::max(1.0f, face->getContentSize().width));
    return face;
}

// A finger on its way to a row means who stood there before.
void noteMoves(std::vector<int>& shown, const auto& ids, Node* rows) {
    if (std::ranges::mismatch(shown, ids).in1 != shown.end()) touches().surprise(rows);
    shown.assign(ids.begin(), ids.end());
}

Node* flag(int kingdom) {
    const std::string flag = TarroShare::getKingdomFlag(kingdom);
    return flag.empty() ? Node::create() : picture(flag);
}

// Those behind the founder, closer together the more they are.
Node* crowd(const std::vector<int>& portraits) {
    constexpr float kFace = 36, kWidth = 136;
    Node* const faces = Node::create();
    faces->setContentSize({kWidth, kFace});
    const size_t count = std::min(portraits.size(), size_t(row().getTeamMemberMaxNum()));
    const float step = std::min(kFace + 2, (kWidth - kFace) / std::max(1.0f, float(count) - 2));
    for (size_t i = 1; i < count; ++i)
        add(faces, face(portraits[i], kFace), {{kFace / 2 + step * float(i - 1), kFace / 2}});
    return faces;
}

// Each team hears others, in another order, and nothing twice.
int greetingAt(int place) {
    constexpr int kSteps[] = {5, 7, 11, 13, 17, 19}; // share no factor with their number
    const int team = raid()->getTeamId();
    return 1 + (team + place * kSteps[team / kGreetings % int(std::size(kSteps))]) % kGreetings;
}

const ModelTeamInfo* ownTeam() { // nothing until the list has told of it
    return raid()->getTeamList().find(raid()->getTeamId());
}

int chanceOf(int lord, int place) { // of ten duels; -1: unknown
    const ModelTeamInfo* const team = ownTeam();
    const ModelTeamDuel& duel = team ? team->getDuelsItem(size_t(place)) : emptyRow<ModelTeamDuel>();
    return duel.getPlayerId() == lord ? duel.getVictories() : -1; // else they have just changed places
}

Size sizeOf(int place) {
    return place < raids::kLines ? kFirst : kLater;
}

Size cardOf(int place) { // in it
    return {sizeOf(place).width - 4, sizeOf(place).height - 4};
}

Node* freePlace(int place) {
    Node* const line = Node::create();
    line->setContentSize(sizeOf(place));
    SFScale9Sprite* const ground = panel("bg1.webp", cardOf(place));
    ground->setOpacity(110);
    const float portrait = sizeOf(place).height - 14;
    Sprite* const nobody = picture("kindomfight_singlebattle_left.png");
    nobody->setScale(portrait / nobody->getContentSize().height);
    nobody->setOpacity(120);
    add(line, {{ground, {.from = Centre}}, {nobody, {.at = {portrait / 2 + 6, 0}, .from = MiddleLeft}}});
    return line;
}

int getLeast() { // lords for an attack
    return campaign::getLeastLords(row().getArmyNum(), row().getContinuousWinMaxNum());
}

bool isFounder() {
    const auto& members = raid()->getMemberList();
    if (members.empty()) return false;
    if (const ModelTeamInfo* const team = ownTeam()) return team->getFounderName() == player()->getNickName();
    return members.at(0).getPlayerId() == player()->getPlayerId(); // until the list has come
}

template <class... Arguments>
void request(RequestId id, const Arguments&... arguments) {
    SFGameSimulator::shared()->sendActionRequest(id, arguments...);
}

} // namespace

// Only maps that he has won are open, and whoever has a team keeps it.
void TeamNpcView::follow(int corps, int map) {
    constexpr int kWindows = 10; // z
    const bool isAtWar =
        scenes()->isSceneNodeExist("seigeTeamView") || scenes()->isSceneNodeExist("mineFightView");
    if (isAtWar || !raid()->getTeamRaw(corps).getId()) return;
    if (map < 0 || player()->getGameStep() < campaign::getStepBefore(map))
        return FlyWordView::showFlyWord("TipMgr_team_join_resp100");
    const auto campaign = [] {
        return scenes()->getScene("battleScene")->getChildByTag(WindowTag::Campaign);
    };
    const bool isOnCampaign = campaign();
    Node* const open = isOnCampaign ? campaign()->getChildByTag(WindowTag::Raid) : nullptr;
    if (open && !raid()->getMemberList().empty()) return FlyWordView::showFlyWord("TipMgr_team_join_resp20");

    raid()->setCropId(corps);
    raid()->setTeamId(-1);
    SFGameSimulator::sendLocal(LocalMessage::CloseChat);
    if (open) open->removeFromParent(); // it may be of another host
    ActiveOption::openMap(map);
    Node* const window = make<TeamNpcView>(isOnCampaign);
    if (window && campaign()) campaign()->addChild(window, kWindows, WindowTag::Raid);
}

bool TeamNpcView::init(bool isRising) {
    if (!CCWinForm::init() || !host().getId() || !row().getId()) return false;
    SFForm* form = SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight, {.anim = isRising});
    form->setTitle(host().getName());
    form->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(form);
    box_ = form->getContainer();
    ahead_ = add(this, BattleAhead::create());
    showRaid();

    notify_.addObserver(messages.raidTeams, this, &TeamNpcView::hearOfTeams, //
                        messages.raidTeam, this, &TeamNpcView::receiveTeam,  //
                        messages.battleReport, this, &TeamNpcView::makeWay);
    notify_.addObserver({messages.foundTeam, messages.disbandTeam, messages.joinTeam, messages.leaveTeam,
                         messages.expelFromTeam, messages.placeInTeam, messages.attackAsTeam},
                        this, &TeamNpcView::receiveReply);
    notify_.addObserver(messages.speak, this, &TeamNpcView::receiveInvitation);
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
    if (raid()->getMemberList().size() < 2) return leave();
    DialogueView::ask(this, isFounder() ? "TeamNpcView_DeterminedDissolve" : "TeamNpcView_DeterminedLeave",
                      &TeamNpcView::leave);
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
    const Text strong = formatString("%s\nLv. %d", host().getName(), host().getLevel());
    const int leader = row().getCaptainsItem(0).empty() ? 0 : row().getCaptainsItem(0).front();
    const int portrait = gameWorld()->getModelGeneral()->getHeroRaw(leader).getHeadId();
    const TableLook look{.columns = {0, 168}, .row = 28}, gains{.columns = {0, 116}, .row = 28};
    add(box_.get(),
        {{panel("bg1.webp", {310, 530}), {.at = {22, 24}, .anchor = DownLeft}},
         {face(portrait, 78), {{82, 506}}},
         {fitHeight(label(strong, {.colour = "gold", .box = {180, 0}}), 78), startingAt(136, 506)},
         {table(look, {pair("TeamNpcView_NumberUnits", armies), pair("TeamNpcView_BiggestWinning", streak),
                       pair("TeamNpcView_NumberMinimumWar", getLeast())}),
          {42, 460}},
         {rule(), {.at = {177, 372}}},
         {label("TeamNpcView_LegionAwards", {.colour = "gold"}), {.at = {177, 354}}},
         {table(gains, {pair("TeamNpcView_MilitaryMedals", host().getRewardJunGong()),
                        pair("TeamNpcView_Equipment", row().getDropRateDes())}),
          {42, 338}},
         {button(kGreenButton, "ArmyView_Lineup", {this, &TeamNpcView::openFormation}), {{177, 56}}}});
    if (Node* const forecast = ahead_->createForecast())
        add(box_.get(), forecast, {{177, 168}}); // of his own duel
    if (!item.getId()) return;
    for (const std::string& part : {std::string("bg.png"), TarroShare::getEquipmentImageFile(item.getId())})
        add(box_.get(), picture(part), {.at = {294, 310}})->setScale(0.5f);
    Label* const name = label(item.getName(), {.size = "size8"});
    name->setColor(item.getEquipmentColor());
    add(box_.get(), fitWidth(name, 270), startingAt(42, 264));
}

// Lords whom he has joined wait for whoever looks at his formation.
void TeamNpcView::openFormation() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.formations);
    ahead_->openFormation(this);
}

// --- the teams

void TeamNpcView::hearOfTeams() {
    hasHeard_ = true;
    showOwnSide();
}

void TeamNpcView::showTeams() {
    constexpr float kGap = 10;
    const float room = kTop - kBottom - ownSide_->getContentSize().height - kGap,
                height = kRow.height * std::floor(room / kRow.height); // whole rows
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
    constexpr float kMiddle = kRow.height / 2, kUpper = kMiddle + 16, kLower = kMiddle - 16;
    const auto& members = raid()->getMemberList();
    const bool isOwn = team.getId() == raid()->getTeamId() && !members.empty();
    const bool isOpen = !team.getLimitType() && !team.getLimitLevel();
    const int count = isOwn ? int(members.size()) : team.getJoinerMemberNum();
    const std::string lords =
        text("TeamNpcView_NumPeopleS") + formatString(" %d/%d", count, row().getTeamMemberMaxNum());
    Node* const line = Node::create();
    line->setContentSize(kRow);
    add(line, {{rowGround({kRow.width, kRow.height - 4}, 0, isOwn), {.from = Centre}},
               {face(team.getPortraitsItem(0), 62), {{42, kMiddle}}},
               {fitWidth(label(team.getFounderName(), {.colour = "gold"}), 136), startingAt(84, kUpper)},
               {fitWidth(label(isOpen ? text("TeamNpcView_Unlimited") : team.getLimitDes(), kSmall), 136),
                startingAt(84, kLower)},
               {label(lords, kSmall), startingAt(230, kUpper + 2)},
               {crowd(team.getPortraits()), startingAt(230, kLower + 5)}});
    std::vector<Node*> news;
    if (const int won = team.getVictories(); won >= 0)
        news.push_back(label(text("TeamNpcView_Wins", won), {.size = "size2", .colour = chancesColour(won)}));
    if (team.getIsFirstAttack())
        news.push_back(label("TeamNpcView_FirstAttack", {.size = "size2", .colour = "green"}));
    add(line, fitWidth(column(news, 4), 92), {.at = {374, kMiddle}, .anchor = MiddleLeft});
    if (members.empty())
        add(line, button(kRedButton, "TeamNpcView_Join", {this, &TeamNpcView::join, team.getId()}),
            {.at = {-58, 0}, .from = MiddleRight})
            ->setScale(0.72f);
    return line;
}

void TeamNpcView::showOwnSide() {
    constexpr float kOrders = 98, kChoices = 300; // below the lords, and without any
    const int later = row().getTeamMemberMaxNum() - raids::kLines;
    const Size size{kRow.width, raid()->getMemberList().empty()
                                    ? kChoices
                                    : kOrders + kFirst.height * float(raids::kLines) +
                                          kLater.height * float((std::max(0, later) + 1) / 2)};
    if (!ownSide_) ownSide_ = add(box_.get(), Node::create(), {.at = {kLeft, kBottom}, .anchor = DownLeft});
    if (level_ && level_->getParent() && raid()->getMemberList().empty())
        return showTeams(); // whom he would take stays chosen
    ownSide_->removeAllChildren();
    ownSide_->setContentSize(size);
    add(ownSide_.get(), panel("bg1.webp", size), {.anchor = DownLeft});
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
    level_->setCol(3);
    for (int level = 0; level <= 100; level += kLevelStep) level_->boxAddItem(convertToString(level));
    restriction_ = SFRadio::create();
    for (const char* whom : {"TeamNpcView_Unlimited", "TeamNpcView_Ours", "TeamNpcView_TheLegion"})
        restriction_->radioAddMessage(whom);
    if (player()->getKindomId() < 0) restriction_->radioDisable(raids::OwnKingdom);
    if (player()->getLegionId() < 1) restriction_->radioDisable(raids::OwnLegion);
    add(ownSide_.get(),
        {{label("TeamNpcView_LevelLimit", kCaption), startingAt(20, 262)},
         {level_.get(), startingAt(210, 262)},
         {label("TeamNpcView_XLevelUp", kValue), startingAt(330, 262)},
         {label("TeamNpcView_OtherRestrictions", kCaption), startingAt(20, 192)},
         {restriction_.get(), {.at = {210, 224}, .anchor = UpLeft}},
         {button(kRedButton, "TeamNpcView_Create", {this, &TeamNpcView::found}), {{500, 48}}}});
}

void TeamNpcView::showMembers() {
    const auto& members = raid()->getMemberList();
    noteMoves(shownLords_, members | std::views::transform(&ModelTeamMember::getPlayerId), ownSide_);
    const int room = std::max(int(members.size()), row().getTeamMemberMaxNum());
    Point corner{7, ownSide_->getContentSize().height - 6};
    for (int place = 0; place < room; ++place) { // in the order of march
        const Size size = sizeOf(place);
        Node* const lord =
            place < int(members.size()) ? memberRow(members.at(size_t(place)), place) : freePlace(place);
        add(ownSide_.get(), lord, {.at = corner, .anchor = UpLeft});
        const bool isLeft = size.width < kFirst.width && (place - raids::kLines) % 2 == 0;
        corner = isLeft ? corner + Point{size.width, 0} : Point{7, corner.y - size.height};
    }
    const std::string lords = formatString(" %d/%d", int(members.size()), row().getTeamMemberMaxNum());
    add(ownSide_.get(), label(text("TeamNpcView_NumPeople") + lords, kCaption), startingAt(16, 32));
    float width = kRow.width - 32;
    if (const int won = ownTeam() ? ownTeam()->getVictories() : -1; won >= 0) {
        const int beaten = ownTeam()->getBeaten(); // how near they are
        const std::string words = isHard(won) && beaten
                                      ? text("TeamNpcView_TeamBeats", beaten, row().getArmyNum())
                                      : text("TeamNpcView_TeamWins", won);
        Label* const wins = label(words, {.colour = chancesColour(won)});
        add(ownSide_.get(), wins, {.at = {kRow.width - 16, 74}, .anchor = MiddleRight});
        width -= wins->getContentSize().width + 20;
    }
    const std::string danger = warning();
    const Style words{
        .size = "size8", .colour = danger.empty() ? "yellow_1" : "gold", .box = {width, 0}}; // two lines
    if (Node* const march = danger.empty() ? createMarch() : nullptr)
        add(ownSide_.get(), fitWidth(march, width), startingAt(16, 76));
    else
        add(ownSide_.get(), fitHeight(label(danger.empty() ? prospect() : danger, words), 40),
            startingAt(16, 76));
    if (!isFounder()) { // far from where the battle has its button when it begins
        add(ownSide_.get(), button(kBlueButton, "TeamNpcView_Quit", {this, &TeamNpcView::quit}),
            {.at = {200, 32}});
        return showWhyTheyMayLose();
    }
    add(ownSide_.get(),
        {{button(kBlueButton, "TeamNpcView_Disband", {this, &TeamNpcView::askToDisband}), {{200, 32}}},
         {button(kRedButton, "TeamNpcView_Invite", {this, &TeamNpcView::invite}), {{350, 32}}},
         {button(kRedButton, "TeamNpcView_Attack", {this, &TeamNpcView::attack}), {{500, 32}}}});
}

// Each may win his duel, and all of them lose. The founder reads it in his warning.
void TeamNpcView::showWhyTheyMayLose() {
    constexpr float kLeftOfIt = 296;
    const int won = ownTeam() ? ownTeam()->getVictories() : -1;
    if (won < 0 || isLikely(won) || !warning().empty()) return;
    const std::string words = text("TeamNpcView_SoMany", row().getArmyNum(), row().getContinuousWinMaxNum());
    const Style style{.size = "size8", .colour = "yellow_2", .box = {kRow.width - kLeftOfIt - 16, 0}};
    add(ownSide_.get(), fitHeight(label(words, style), 44), startingAt(kLeftOfIt, 32));
}

Node* TeamNpcView::memberRow(const ModelTeamMember& member, int place) {
    const int id = member.getPlayerId();
    const Size size = sizeOf(place);
    const bool isFirst = place < raids::kLines;
    const float middle = size.height / 2, apart = isFirst ? 12 : 9, upper = middle + apart,
                lower = middle - apart, portrait = size.height - 14, left = portrait + 16,
                wide = isFirst ? 190 : 160;
    const int won = chanceOf(id, place);
    const Style name{.size = isFirst ? "size3" : "size8", .colour = "gold"},
        small{.size = isFirst ? kSmall.size : "size16px", .colour = kSmall.colour};
    Node* const line = Node::create();
    line->setContentSize(size);
    Node* const banner = flag(member.getKindomId());
    banner->setScale(0.44f);
    Label* const about = label(text("TeamNpcView_XLevels", member.getLevel()) +
                                   (place == 0 ? text("TeamNpcView_Leads")
                                    : isFirst  ? ""
                                    : won < 0  ? text("TeamNpcView_Waits")
                                               : ", " + text("TeamNpcView_Duels", won)),
                               small);
    add(line, {{rowGround(cardOf(place), 0, id == player()->getPlayerId()), {.from = Centre}},
               {face(member.getPortrait(), portrait), {{portrait / 2 + 6, middle}}},
               {banner, {{portrait + 2, 15}}},
               {fitWidth(label(member.getName(), name), wide), startingAt(left, upper)},
               {fitWidth(about, wide), startingAt(left, lower)}});
    if (isFirst) add(line, foesOf(place, won), startingAt(262, middle));
    if (const float seconds = greetingOf(id); seconds > 0) {
        Label* const words = label(formatString("TeamNpcView_Says%d", greetingAt(place)).c_str(), kSmall);
        add(line, fitWidth(words, wide), startingAt(left, lower));
        words->runAction(act::sequence(act::wait(seconds), act::removeSelf()));
        about->setVisible(false);
        about->runAction(act::sequence(act::wait(seconds), act::show()));
    }
    if (isFounder()) addOrders(line, id, place);
    return line;
}

void TeamNpcView::addOrders(Node* row, int lord, int place) {
    const Size size = sizeOf(place);
    if (place > 1) { // after the founder
        SFMenuItemImage* const forward =
            add(row, button({"kingcompetition_arrow.png"}, {this, &TeamNpcView::moveUp, lord}),
                {{size.width - 50, size.height / 2}});
        constexpr float kSize = 0.36f, kLarger = 0.5f;
        forward->setScale(kSize);
        giveName(forward, "forward");
        if (ownTeam() && ownTeam()->getForward() == lord) // the move that helps most
            forward->runAction(
                act::forever(act::sequence(act::scaleTo(0.4f, kLarger), act::scaleTo(0.4f, kSize))));
    }
    if (lord != player()->getPlayerId())
        add(row,
            button({"btn_closebyteam_n.png", "btn_closebyteam_t.png"}, {this, &TeamNpcView::askToKick, lord}),
            {.at = {size.width - 22, size.height / 2}, .tag = lord});
}

// Whom he meets first, and how often he beats them.
Node* TeamNpcView::foesOf(int place, int won) const {
    constexpr float kFace = 36, kRoom = 244;
    std::vector<Node*> things;
    if (won >= 0)
        things.push_back(
            label(text("TeamNpcView_Duels", won), {.size = "size2", .colour = chancesColour(won)}));
    things.push_back(label("TeamNpcView_Against", kSmall));
    for (const int captain : row().getCaptainsItem(size_t(place)))
        things.push_back(face(gameWorld()->getModelGeneral()->getHeroRaw(captain).getHeadId(), kFace));
    return fitWidth(ui::line(things, 5), kRoom);
}

// How long he still speaks who has just come. Those whom the player finds there have done so.
float TeamNpcView::greetingOf(int lord) {
    constexpr double kSeconds = 2.5;
    const double now = engine::clock::monotonic();
    const auto [known, isNew] = arrivals_.try_emplace(lord, now, raid()->getMemberList().get(lord).getName());
    double& since = known->second.at;
    if (isNew && (isFirstLook_ || lord == player()->getPlayerId())) since = now - kSeconds;
    return float(since + kSeconds - now);
}

void TeamNpcView::tellWhoLeft() { // but for whom he has sent away himself
    if (raid()->getMemberList().empty()) return;
    std::erase_if(arrivals_, [this](const auto& arrival) {
        const auto& [lord, one] = arrival;
        if (raid()->getMemberList().has(lord)) return false;
        if (lord == kicked_)
            kicked_ = 0;
        else
            FlyWordView::showFlyWord(text("TeamNpcView_HasLeft", one.name));
        return true;
    });
}

std::string TeamNpcView::prospect() const {
    const auto& members = raid()->getMemberList();
    const int count = int(members.size());
    const int missing = getLeast() - count;
    const bool isFull = count >= row().getTeamMemberMaxNum();
    const ModelTeamInfo* const team = ownTeam();
    if (missing > 0 && team && team->getIsComplete()) return text("TeamNpcView_NobodyComes");
    if (isFounder())
        return missing > 0 ? text("TeamNpcView_YouNeedMore", missing)
                           : text(isFull ? "TeamNpcView_YouAreFull" : "TeamNpcView_YouMayAttack");
    const std::string& founder = team ? team->getFounderName() : members.at(0).getName();
    return missing > 0 ? text("TeamNpcView_HeNeedsMore", founder, missing)
                       : text(isFull ? "TeamNpcView_HeIsFull" : "TeamNpcView_HeMayAttack", founder);
}

Node* TeamNpcView::createMarch() {
    const ModelTeamInfo* const team = ownTeam();
    const int seconds = team ? getSecondsUntil(team->getMarch()) : 0,
              count = int(raid()->getMemberList().size());
    if (isFounder() || seconds <= 0 || count < getLeast()) return nullptr;
    const bool isFull = count >= row().getTeamMemberMaxNum();
    const Style words{.size = "size8", .colour = "yellow_1"};
    return line(
        {label(text(isFull ? "TeamNpcView_HeMarches" : "TeamNpcView_HeWaits", team->getFounderName()), words),
         CountDownNode::countDownNode(seconds, {.size = "size8", .colour = "color_green1"},
                                      {this, &TeamNpcView::showOwnSide})},
        8);
}

// What can be done for a team that might lose: the move that helps, or something about who falls first.
// Where each wins his duel, they run out before the host does.
std::string TeamNpcView::warning() const {
    const auto& members = raid()->getMemberList();
    const ModelTeamInfo* const team = ownTeam();
    if (!team || team->getVictories() < 0 || isLikely(team->getVictories()) ||
        int(members.size()) < getLeast())
        return {};
    const bool isFull = int(members.size()) >= row().getTeamMemberMaxNum();
    if (isFull && !isFounder()) return {}; // he hears that they are about to march
    if (const ModelTeamMember* const forward = members.find(team->getForward()); forward && isFounder())
        return text("TeamNpcView_Forward", forward->getName(), team->getThenWins());
    const ModelTeamMember* weakest = nullptr;
    int least = 10;
    for (int place = 0; place < int(members.size()); ++place) {
        const ModelTeamMember& member = members.at(size_t(place));
        const int won = chanceOf(member.getPlayerId(), place);
        if (won < 0 || won >= least) continue;
        least = won;
        weakest = &member;
    }
    const bool isOwn = weakest && weakest->getPlayerId() == player()->getPlayerId();
    if (weakest && !isLikely(least) && (isOwn || isFounder()))
        return isOwn ? text("TeamNpcView_YouWouldLose") : text("TeamNpcView_HeWouldLose", weakest->getName());
    return text(isFull ? "TeamNpcView_NobodyMayFall" : "TeamNpcView_TooFew", row().getContinuousWinMaxNum(),
                row().getArmyNum());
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

void TeamNpcView::moveUp(int member) {
    const auto& members = raid()->getMemberList();
    const int place =
        int(std::ranges::find(members, member, &ModelTeamMember::getPlayerId) - members.begin());
    request(messages.placeInTeam, raid()->getTeamId(), member, place - 1);
}

void TeamNpcView::askToKick(int member) {
    const std::string& name = raid()->getMemberList().get(member).getName();
    DialogueView::ask(this, text("TeamNpcView_SureKick", name), &TeamNpcView::kick, member);
}

void TeamNpcView::kick(int member) {
    kicked_ = member;
    request(messages.expelFromTeam, raid()->getTeamId(), member);
}

void TeamNpcView::askToDisband() {
    DialogueView::ask(this, "TeamNpcView_DeterminedDissolve", &TeamNpcView::disband);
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
    const ModelTeamInfo* const team = ownTeam();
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
    const int limit = team.getLimitType(), leastLevel = team.getLimitLevel();
    std::string whom, level;
    if (limit == raids::OwnKingdom) whom = text(kKingdoms[kingdom == 0 || kingdom == 1 ? kingdom : 2]);
    if (limit == raids::OwnLegion) whom = text("ChatNodeView_LimitLegion", player()->getLegionName());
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
    tellWhoLeft();
    showOwnSide();
    weigh();
}

void TeamNpcView::receiveInvitation(SFActionEvent* event) {
    const int number = event->getStatus();
    if (chat::getForm(number) == chat::kRaidCall && event->getArgument(5) == player()->getPlayerId())
        FlyWordView::showFlyWord("TeamNpcView_Invited");
    if (number == chat::kImpossible) FlyWordView::showFlyWord("TipMgr_IllegalOpt");
}

void TeamNpcView::receiveReply(SFActionEvent* event) {
    const ReplyId reply = event->getSourceMsgId();
    const bool isDone = event->getStatus() == 0;
    if (!TipMgr::getTip(reply, event->getArguments()).empty())
        FlyWordView::showFlyWord(event);
    else if (!isDone)
        FlyWordView::showFlyWord("TipMgr_IllegalOpt");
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
    removeFromParent();
}
