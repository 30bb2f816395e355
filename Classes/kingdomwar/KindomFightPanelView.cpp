/*
 * Shows the king and the phase of the war, and offers the buttons that fit both. init builds the
 * nodes, notes the phase and asks for the king; each answer runs showKing, which fills in the head
 * and sets refresh going. refresh works out the phase from the game hour, asks for the king again
 * when it has changed, and redraws texts and buttons from phase_ and the king's model. Joining and
 * watching first ask the server, and both end in enterBattle, where the panel gives way to the
 * battle.
 */
#include "Classes/kingdomwar/KindomFightPanelView.h"

#include "Classes/kingdomwar/KindomFightApplyListView.h"
#include "Classes/kingdomwar/WarEvents.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/FormationQuestion.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"

using namespace engine;
using namespace ui;
using namespace calendar::war;

REGISTER_SCREEN(KindomFightPanelView);

namespace {

constexpr Style kCaption{.font = "font2", .size = "size18px", .colour = "yellow_1"},
    kValue{.size = "size18px"};
constexpr float kMiddle = kWindowWidth / 2, kWidth = 900;

// Under the armies on the picture behind everything.
std::string tellNextWar() {
    // The hour is when the first gathering begins. The days choose the sentence: 0 is today, 1 is
    // tomorrow, and for 3 the text gets both the number and the hour.
    const int days = getDaysUntil(getWarEvent(WarCard::kKingdomWar));
    const std::string hour = clockAt(kGatherings[0].begin);
    return days == 0   ? text("KindomFight_NextToday", hour)
           : days == 1 ? text("KindomFight_NextTomorrow", hour)
                       : text("KindomFight_NextInDays", days, hour);
}

// What is told of each phase in two lines. Some name two kingdoms; what is on now is red, with the time left.
struct Line {
    // Both are keys of texts. An empty caption stays blank on the screen, and words takes two
    // kingdoms and a time unless kingdoms is Nobody.
    const char *caption, *words;
    enum Kingdoms { Nobody, Rivals, FirstResult } kingdoms = Nobody;
    bool isOn = false;
};
constexpr Line kSignUpLine{"KindomFight_tvFirstLabel", "KindomFight_tvFirstDescription"},
    kBattlesLine{"KindomFight_tvSecondLabel", "KindomFight_tvSecondDescription"},
    kResultLine{"KindomFight_tvFirstLabel2", "KindomFight_tvFirstDescription4", Line::FirstResult},
    kNextLine{"", "KindomFight_tvSecondDescription2"};
// Indexed by Phase, so the rows must keep the order of that enum. Each row has one entry for each
// of the two lines in told_.
constexpr Line kLines[][2] = {
    /* Peace */ {kSignUpLine, kBattlesLine},
    /* SignUp */ {kSignUpLine, kBattlesLine},
    /* Ready */ {{"KindomFight_tvFirstLabel2", "KindomFight_tvFirstDescription2", Line::Rivals}, kNextLine},
    /* FirstBattle */
    {{"KindomFight_tvFirstLabel2", "KindomFight_tvFirstDescription3", Line::Rivals, true}, kNextLine},
    /* Truce */ {kResultLine, kNextLine},
    /* SecondBattle */ {kResultLine, {"", "KindomFight_tvSecondDescription4", Line::Rivals, true}},
};

const KingDetailModelData& king() {
    return *gameWorld()->getKingDetailModelData();
}

// Fills in the kingdoms that the line asks for: Rivals names attacker and defender, FirstResult
// the winner and the loser of the first battle. In the truce, for example, the upper line names
// winner and loser, while the lower one is Nobody and returns its plain text. The time left is
// passed along with the names.
std::string wordsOf(const Line& line, int secondsLeft) {
    if (line.kingdoms == Line::Nobody) return text(line.words);
    const bool isResult = line.kingdoms == Line::FirstResult;
    const std::string first = TarroShare::getKingdomName(isResult ? king().getWinKindomId()
                                                                  : king().getAtkKindomId()),
                      second = TarroShare::getKingdomName(isResult ? king().getFailKindomId()
                                                                   : king().getDefKindomId());
    if (first.empty() || second.empty()) return ""; // the server hasn't said yet
    return text(line.words, first, second, TarroShare::getStandardTime(secondsLeft));
}

// Belonging to one of the two kingdoms isn't enough, isListed() has to hold as well. The answer
// decides between the buttons for joining and for watching.
bool isFighter() {
    const int own = gameWorld()->getModelPlayerInfo()->getKindomId();
    return king().isListed() && (own == king().getAtkKindomId() || own == king().getDefKindomId());
}

} // namespace

bool KindomFightPanelView::init() {
    if (!SFForm::init(adapterGetWindowSize(), {})) return false;
    becomeWindow();
    setTitle("KindomFight_City");
    add(getContainer(), Scenery::create("place_war.webp"));
    initHead();
    initDescription();
    initButtons();
    // Observe before requestKing below, so that no answer can come before there is someone to
    // receive it.
    notify_.addObserver(messages.warKing, this, &KindomFightPanelView::showKing,    //
                        messages.joinWar, this, &KindomFightPanelView::receiveJoin, //
                        messages.watchWar, this, &KindomFightPanelView::receiveWatch);
    // Set before the first refresh. Had phase_ kept its initial Peace while sign-up is on, refresh
    // would take that for a change and ask for the king a second time.
    phase_ = getPhase(getGameHour());
    requestKing();
    return true;
}

void KindomFightPanelView::initHead() {
    constexpr int kTopic = 1010;
    // Made before the table below, which lays them out. The words for a land without a king stand
    // here until showKing has an answer to show.
    crown_ = {label("KindomFight_KingDefault", kValue), label("", kValue),
              label("KindomFight_KindomNameDefault", kValue), label("", kValue)};
    SFScale9Sprite* const head =
        add(getContainer(), panel("kindom_bg.webp", {kWidth, 200}), {.at = {kMiddle, 465}, .anchor = Centre});
    // The portrait and the flag are made empty in the middle of this list and kept in their
    // members, since showKing gives them their pictures later.
    add(head,
        {{table({.columns = {0, 150}}, {{label("KindomFight_King", kCaption), crown_.name},
                                        {label("KindomFight_KingTitle", kCaption), crown_.title},
                                        {label("KindomFight_KindomName", kCaption), crown_.kindom},
                                        {label("KindomFight_OccupyTimeLabel", kCaption), crown_.reign}}),
          {220, 180}},
         {picture("bg.png"), {{130, 100}}},
         {portrait_ = Sprite::create(), {{130, 100}}},
         {flag_ = Sprite::create(), {{660, 100}}},
         {helpButton(kTopic), {.at = {-90, -80}, .from = UpRight}}});
}

void KindomFightPanelView::initDescription() {
    constexpr Size kBox{kWidth, 120};
    next_ = add(getContainer(), panel("seige_box.png", {500, 44}), {.at = {kMiddle, 168}, .anchor = Centre});
    nextWords_ =
        add(next_.get(), label("", {.font = "font1", .colour = "gold"}), {.from = Centre, .anchor = Centre});
    foot_ = add(getContainer(), panel("bg1.webp", kBox), {.at = {kMiddle, 78}, .anchor = Centre});
    // The two lines stand 44 apart, at 82 and then at 82 - 44 = 38, inside a box 120 high. Their
    // labels start empty and are filled by showPhase.
    float y = 82;
    for (Told& told : told_) {
        told = {label("", kCaption), label("", kValue)};
        add(foot_.get(), line({told.caption, told.words}, 5), startingAt(30, y));
        y -= 44;
    }
}

void KindomFightPanelView::initButtons() {
    constexpr struct {
        Tag tag;
        const char *picture, *caption;
        void (KindomFightPanelView::*clicked)();
    } kButtons[] = {
        // One of the first four at a time.
        {List, "applylist", "KindomFightApplyListView_BaoMing", &KindomFightPanelView::clickList},
        {Watch, "watch", "RecordCell_WarReport", &KindomFightPanelView::clickWatch},
        {Join, "join", "TeamNpcView_Join", &KindomFightPanelView::clickJoin},
        {Reward, "reward", "Common_Award", &KindomFightPanelView::clickReward},
        {History, "kinghistory", "KindomFightKingView_ChaoDaiJi", &KindomFightPanelView::clickHistory},
        {Title, "kingtitle", "KindomFightKingHistoryItemView_GuoHao", &KindomFightPanelView::clickTitle},
    };
    std::vector<Node*> ways;
    // The picture's name makes up both file names: "join" gives btn_kindomfight_join_normal.png
    // and btn_kindomfight_join_down.png. It also serves as the name of the button.
    for (const auto& [tag, picture, caption, clicked] : kButtons) {
        const std::string normal = formatString("btn_kindomfight_%s_normal.png", picture),
                          pressed = formatString("btn_kindomfight_%s_down.png", picture);
        SFMenuItemImage* const way = button({normal.c_str(), pressed.c_str()}, {this, clicked});
        way->setTag(tag);
        giveName(way, picture);
        add(way, label(caption, kValue), {.at = {0, -14}, .from = DownCentre, .anchor = Centre});
        // The way to the past kings is open in every phase, and showButtons never touches it. The
        // others stay hidden until the king is known, and for Join and Watch this start matters:
        // in a truce showButtons reads from them whether the player already had a way in.
        way->setVisible(tag == History);
        ways.push_back(way);
    }
    // showButtons finds the buttons by tag among the children of this row, so they have to remain
    // its direct children.
    buttons_ =
        add(foot_.get(), line(ways, 36), {.at = {-34, 10}, .from = MiddleRight, .anchor = MiddleRight});
}

void KindomFightPanelView::closeCCWinForm() {
    // Sent only when the window is closed this way. enterBattle removes the panel without coming
    // through here.
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 0);
    if (GuideProgressMgr::shared()->getIsFinish("200121", GuideProgressMgr::Step))
        hooks::GuideMgr::triggerGuideEvent(lesson::Invested);
    removeFromParent();
}

// --- what is true now

void KindomFightPanelView::requestKing() {
    king_.askOn({this, &KindomFightPanelView::requestKing}, messages.warKing);
}

void KindomFightPanelView::showKing() {
    constexpr float kRoom = 210;
    // A portrait or a name is enough to make a king. One with a name but no portrait still gets
    // his texts, and only the picture stays hidden.
    const bool isReigning = king().getKingHeadId() > 0 || !king().getKingName().empty();
    crown_.name->setString(isReigning ? king().getKingName() : text("KindomFight_KingDefault"));
    crown_.title->setString(isReigning ? king().getKingTitle() : text("KindomFight_KindomNameDefault"));
    crown_.kindom->setString(isReigning ? TarroShare::getKingdomName(king().getOccupyKindomId())
                                        : text("KindomFight_KindomNameDefault"));
    crown_.reign->setString(isReigning ? text("KindomFight_OccupyTime", king().getOccupyTime()) : "");
    portrait_->setVisible(king().getKingHeadId() > 0);
    if (portrait_->isVisible())
        portrait_->setPicture(TarroShare::getGeneralHeadImage(king().getKingHeadId()));
    const int kingdom = king().getOccupyKindomId();
    // The number becomes part of a file name, so it must be one of the kingdoms: 1 asks for
    // flag_large_1.png, while -1 or anything from kKingdoms up hides the flag.
    flag_->setVisible(isReigning && kingdom >= 0 && kingdom < realm::kKingdoms);
    if (flag_->isVisible()) flag_->setPicture(formatString("flag_large_%d.png", kingdom));
    // Fitted after the new words are set, since names and titles differ in length and the column
    // has room for 210.
    fitWidth(crown_.name, kRoom);
    fitWidth(crown_.title, kRoom);
    // Draw once now instead of waiting for the first tick. The ticking starts here and not in init
    // because lines and buttons depend on the king's data.
    refresh();
    schedule({this, &KindomFightPanelView::refresh});
}

void KindomFightPanelView::refresh() {
    const calendar::Hour now = getGameHour();
    const Phase phase = getPhase(now);
    // The exchange stores the new phase and compares the old one, so the request goes out once for
    // each change and not at every tick. It also has to come before the two calls below, which
    // read phase_.
    if (std::exchange(phase_, phase) != phase) requestKing(); // others fight each other now
    showPhase(now);
    showButtons();
}

void KindomFightPanelView::showPhase(const calendar::Hour& now) {
    next_->setVisible(phase_ == Peace || phase_ == SignUp);
    nextWords_->setString(tellNextWar());
    // kPhases has no entry for Peace, so its index is one behind the enum: SignUp is 1 and reads
    // kPhases[0]. Peace is 0 and would read index -1, hence the case of its own.
    const int secondsLeft = phase_ == Peace ? 0 : kPhases[phase_ - 1].getSecondsLeft(now);
    for (size_t i = 0; i < std::size(told_); ++i) {
        const Line& line = kLines[phase_][i];
        told_[i].caption->setString(*line.caption ? text(line.caption) : "");
        told_[i].words->setString(wordsOf(line, secondsLeft));
        // The same two labels serve all phases, so the colour is set each time. Otherwise a line
        // would stay red after its battle is over.
        told_[i].words->setColor(SFFontManager::shared()->getFontColor(line.isOn ? "red_1" : kValue.colour));
    }
}

void KindomFightPanelView::showButtons() {
    const auto button = [this](Tag tag) { return buttons_->getChildByTag(tag); };
    // Between the battles the way in stays open for whoever has it before him.
    const bool isOpen = phase_ == FirstBattle || phase_ == SecondBattle ||
                        (phase_ == Truce && (button(Join)->isVisible() || button(Watch)->isVisible()));
    // isOpen had to be worked out before these lines change what is visible. A panel open since
    // the first battle shows Join or Watch, so isOpen holds at each refresh through the truce. One
    // opened during the truce starts with both hidden, and they stay hidden until the second
    // battle.
    button(List)->setVisible(phase_ == SignUp);
    button(Join)->setVisible(isOpen && isFighter());
    button(Watch)->setVisible(isOpen && !isFighter());
    // Offered in peace only, and only when the king has a portrait number. Whether this player may
    // collect is left to the reward's own window.
    button(Reward)->setVisible(phase_ == Peace && king().getKingHeadId() != 0);
    button(Title)->setVisible(phase_ == Peace && king().getIsKing() == 1 && king().getHowToGet() == 0);
}

// --- what the player does

void KindomFightPanelView::clickList() {
    addChild(KindomFightApplyListView::create(), 20, 29);
}

void KindomFightPanelView::clickWatch() {
    watch_.ask({}, messages.watchWar);
}

void KindomFightPanelView::clickJoin() {
    // The question about the formation comes first, and unless it says yes nothing is sent.
    if (isFormationReady(this)) join_.ask({}, messages.joinWar);
}

void KindomFightPanelView::clickReward() {
    // Screens are opened by the name they were registered under, so this panel needs no header of
    // theirs.
    ActiveOption::openOver("KindomFightRewardView");
}

void KindomFightPanelView::clickHistory() {
    ActiveOption::openOver("KindomFightKingView", SceneOrder::OverWindows);
}

void KindomFightPanelView::clickTitle() {
    ActiveOption::openOver("KindomFightTitleView");
}

// Only status 0 leads into the battle. After a refusal the panel stays as it is, and the player
// can press again.
void KindomFightPanelView::receiveJoin(SFActionEvent* event) {
    if (event->getStatus() == 0)
        enterBattle();
    else
        FlyWordView::showFlyWord("TipMgr_IllegalOpt");
}

void KindomFightPanelView::receiveWatch(SFActionEvent* event) {
    if (event->getStatus() == 0)
        enterBattle();
    else
        FlyWordView::showFlyWord("KindomFight_NoWatchTips");
}

// Fighters and watchers both come in here. The panel goes only if the battle really opened, so a
// failure leaves the player where he was. It is removed directly because closeCCWinForm would send
// the message about the map's way back and might trigger the guide.
void KindomFightPanelView::enterBattle() {
    // The battle brings the map's way back when it is left.
    if (scenes()->openOver("kindomFightView", "KindomFightView", SceneOrder::WarField)) removeFromParent();
}
