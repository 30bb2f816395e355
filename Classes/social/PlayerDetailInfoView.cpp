/*
 * Shows a player's profile as a card and leads from there to a whisper, a letter or his place on
 * the map. open replaces a card that is already up; init loads the JSON into player_ and hangs
 * head, facts and links on card_. player_ is the one looked at, while viewer() is the one who
 * looks, and it is mostly the viewer's own state that decides which links work. whisper and write
 * go through makeWay, which clears the windows that the card was opened from.
 */
#include "Classes/social/PlayerDetailInfoView.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/GameStepDefine.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/touches.h"
#include "rules/WritingRules.h"

using namespace engine;
using namespace ui;

namespace {

// Values have 452 - 160 = 292 to fill, and longer ones are fitted to that width.
constexpr Size kCard{480, 500};
constexpr float kLeft = 28, kValues = 160, kRight = 452; // what stands on it
constexpr Style kValue{.colour = "yellow_2"};

// Lets other code open the card through the hook, without knowing this class.
const auto answered = hooks::PlayerDetailInfoView::open.answer(PlayerDetailInfoView::open);

const ModelPlayerInfo* viewer() {
    return gameWorld()->getModelPlayerInfo();
}

std::string officeOf(const ModelPlayerInfo& player) { // nothing for one that doesn't exist
    const ModelOfficialRaw& row = OfficialDataManager::shared()->getOfficialData(player.getOfficeLevel());
    return row.getName().empty() ? "" : row.getName() + " (" + TarroShare::getLevelName(row.getLevel()) + ")";
}

// login is in seconds, but from here on the reckoning is in hours: kDay is 24 and kLongAgo 2160.
std::string timeSince(int64_t login) {
    constexpr int64_t kHour = 3600, kDay = 24, kLongAgo = 90 * kDay;
    const int64_t hours = (gameWorld()->getModelGameInfo()->getCurrentServerTime() - login) / kHour;
    // A login an hour or more ahead of the server's clock gives a negative number and reads as
    // long ago. If it is ahead by less, the division cuts it to 0 and it reads as within the hour.
    if (hours < 0 || hours >= kLongAgo) return text("PlayerDetailInfoView_Days90ago");
    if (hours == 0) return text("PlayerDetailInfoView_WithinOneHour");
    // 23 hours are told as hours; 50 hours become 2 days, as the rest is dropped.
    return hours < kDay ? text("RecordCell_HourAgo", hours) : text("RecordCell_DaysAgo", hours / kDay);
}

std::string stateOf(const ModelPlayerInfo& player) {
    // A login time below 0 stands for a player who is online now, so timeSince never gets one.
    return player.getLoginTime() < 0
               ? text("PlayerDetailInfoView_NowOnline")
               : text("PlayerDetailInfoView_FinallyOnline") + " " + timeSince(player.getLoginTime());
}

std::string homeOf(const ModelPlayerInfo& player) {
    const std::string& city = gameWorld()->getModelWorld()->getCityRaw(player.getCityId()).getName();
    // Pages count from 0 and are shown from 1: page 4 reads as 5. A city without a name leaves the
    // place empty.
    return city.empty() ? "" : text("PlayerDetailInfoView_AreaN", city, player.getLocatePage() + 1);
}

// All three conditions concern the viewer and not the player on the card: he is in no team, his
// own city isn't number 1, and the world scene isn't there.
bool mayVisit() { // not from the world map itself
    constexpr int kFirstVillage = 1;
    return gameWorld()->getModelTeam()->getMemberList().empty() && viewer()->getCityId() != kFirstVillage &&
           !scenes()->isSceneNodeExist("worldScene");
}

bool mayWrite() {
    return writing::mayWriteLetters(viewer()->getLevel());
}

} // namespace

void PlayerDetailInfoView::open(const Json::Value& player, int opener) {
    Node* const scene = scenes()->getCurrentScene();
    // Taken away before the new card is added, because a search by the tag afterwards could find
    // the wrong one.
    scene->removeChildByTag(WindowTag::Profile);
    scene->addChild(make<PlayerDetailInfoView>(player, opener), SceneOrder::OverWindows, WindowTag::Profile);
}

bool PlayerDetailInfoView::init(const Json::Value& player, int opener) {
    if (!CCWinForm::init()) return false;
    player_.load(player);
    opener_ = opener;
    setModal(TouchPriority::Buttons);
    // Has to come before the three calls below, as they hang their parts on card_.
    card_ = add(this, SFscalBoxNode::create(kCard), {.at = adapterGetScreenCenter()});
    addHead();
    addFacts();
    addLinks();
    return true;
}

void PlayerDetailInfoView::addHead() {
    constexpr float kBeside = 140, kFlag = 380;
    const int kingdom = player_.getKindomId();
    // The name gets 380 - 50 - 140 = 190 in width, so that a long one stops short of the flag.
    Label* const name = label(player_.getNickName(), {.size = "size3", .colour = "white_1"});
    add(card_.get(),
        {{picture(TarroShare::getGeneralHeadImage(player_.getHeadId())),
          {.at = {76, -74}, .from = UpLeft, .anchor = Centre}},
         {fitWidth(name, kFlag - 50 - kBeside), {.at = {kBeside, -54}, .from = UpLeft, .anchor = MiddleLeft}},
         {label(TarroShare::getLevelName(player_.getLevel()), kValue),
          {.at = {kBeside, -92}, .from = UpLeft, .anchor = MiddleLeft}}});
    // There are flags for kingdoms 0 to 2; for any other number the corner stays empty, and no
    // picture is asked for.
    if (kingdom >= 0 && kingdom <= 2)
        add(card_.get(), picture(formatString("flag_large_%d.png", kingdom)),
            {.at = {kFlag, -74}, .from = UpLeft, .anchor = Centre})
            ->setScale(0.6f);
}

void PlayerDetailInfoView::addFacts() {
    const std::string legion = player_.getLegionName(), none = text("Common_Null");
    const int rank = player_.getRank(), kingdom = player_.getKindomId();
    // The order counts: below, the first row is coloured as the kingdom and the last is turned
    // into a button as the place. A new fact belongs between them.
    const std::pair<const char*, std::string> facts[] = {
        {"RankView_Country", TarroShare::getKingdomName(kingdom)},
        {"PlayerDetailInfoView_Official", officeOf(player_)},
        {"PlayerDetailInfoView_Corps", legion.empty() ? none : legion},
        {"PlayerDetailInfoView_Campaign", GameStepDefine::getCompletedMapName(player_.getGameStep())},
        {"PlayerDetailInfoView_Rank", rank > 0 ? convertToString(rank) : none},
        {"PlayerDetailInfoView_Status", stateOf(player_)},
        {"PlayerDetailInfoView_Region", homeOf(player_)},
    };
    std::vector<std::vector<Node*>> rows;
    for (const auto& [caption, value] : facts)
        rows.push_back({label(text(caption) + " :", {.font = "font3", .colour = "yellow_1"}),
                        fitWidth(label(value, kValue), kRight - kValues)});
    rows.front()[1]->setColor(LegionInfo::getColorByKindomId(kingdom));
    // The label in the last row gives way to a button with the same words if the viewer may go
    // there.
    if (mayVisit()) rows.back()[1] = smallButton(homeOf(player_), {this, &PlayerDetailInfoView::goThere});
    constexpr float kTop = -136, kRow = 38, kWidth = kRight - kLeft;
    // Seven rows of 38 make it 266 high, from 136 to 402 below the card's upper edge. The height
    // follows the number of facts.
    add(card_.get(), listGround({kWidth, kRow * float(rows.size())}),
        {.at = {kLeft, kTop}, .from = UpLeft, .anchor = UpLeft});
    // From 1 on, so that lines stand only between rows: six for seven rows, the first one at -136
    // - 38 = -174.
    for (size_t i = 1; i < rows.size(); ++i)
        add(card_.get(), panel("hr_line.png", {kWidth - 24, 2}),
            {.at = {kLeft + kWidth / 2, kTop - kRow * float(i)}, .from = UpLeft});
    // Columns are measured from the table's own left edge, so the second stands at 160 - 28 = 132
    // and the values begin at 160 on the card.
    add(card_.get(), table({.columns = {14, kValues - kLeft}, .row = kRow}, rows),
        {.at = {kLeft, kTop}, .from = UpLeft});
}

// What can't be done is pale, and a tap says why.
void PlayerDetailInfoView::addLinks() {
    const auto link = [&](const char* caption, bool isPossible, void (PlayerDetailInfoView::*action)()) {
        constexpr float kWidth = 140;
        MenuItem* const made = smallButton(caption, {this, action}, kWidth);
        // Paled but not disabled: the tap must still reach the action, which makes the same test
        // again and gives the reason.
        if (!isPossible) made->setOpacity(120);
        return made;
    };
    // Players are told apart by nickname, here and in whisper alike; the two tests have to agree,
    // or a link would look possible and then refuse.
    const bool isOther = player_.getNickName() != viewer()->getNickName();
    add(card_.get(),
        {{line({link("PlayerDetailInfoView_Whisper", isOther, &PlayerDetailInfoView::whisper),
                link("PlayerDetailInfoView_Mail", mayWrite(), &PlayerDetailInfoView::write)},
               30),
          {.at = {0, 66}, .from = DownCentre, .anchor = Centre}},
         {label("PlayerDetailInfoView_KhaoName", {.size = "size2", .colour = "color_questcomplete1"}),
          {.at = {0, 28}, .from = DownCentre, .anchor = Centre}}});
}

// --- what the player does

void PlayerDetailInfoView::ccTouchEnded(Touch* touch) {
    // A tap beside the card closes it. A drag doesn't, wherever it ends.
    if (!touch->isDragged() && !card_->holds(touch)) closeCCWinForm();
}

// The card goes, and with it what it was opened from. Arena and rankings are cleared together,
// whichever of the two it was; the legion's window goes alone, and for other openers nothing more
// is removed.
void PlayerDetailInfoView::makeWay() {
    removeFromParent();
    Node* const scene = scenes()->getCurrentScene();
    if (opener_ == ProfileLink::Arena || opener_ == ProfileLink::Rankings) {
        scene->removeChildByTag(WindowTag::Arena);
        scenes()->removeWith(ActiveOption::kRankings, true);
    }
    if (opener_ == ProfileLink::Legion) scene->removeChildByTag(WindowTag::Legion);
}

void PlayerDetailInfoView::whisper() {
    const std::string& name = player_.getNickName();
    // Tested before makeWay, so that after a refusal the card and the windows under it are still
    // there.
    if (name == viewer()->getNickName())
        return FlyWordView::showFlyWord("PlayerDetailInfoView_CanNotWhisperSelf");
    makeWay();
    hooks::ChatRoomView::initLayer(name);
}

void PlayerDetailInfoView::write() {
    if (!mayWrite()) return FlyWordView::showFlyWord("PlayerDetailInfoView_SendEmailLimit10");
    makeWay();
    // Comes before the letter is opened, because the mail window is put on whatever scene is
    // current at that moment.
    if (scenes()->isAt("battleScene")) ActiveOption::openCastleView();
    SFGameSimulator::sendLocal(LocalMessage::CloseChat); // it would lie over the letter
    hooks::MailViewTab::initMailLayer(player_.getNickName());
}

// Tests nothing itself: the button that leads here is made only when mayVisit holds.
void PlayerDetailInfoView::goThere() {
    ActiveOption::openWorldView();
    hooks::LocalMapView::open(player_.getCityId(), player_.getLocatePage());
}
