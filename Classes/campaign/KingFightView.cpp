/*
 * Shows the contest for the throne: the fight for the two princes' seats, the bets, the duels, and
 * who is king, beside a list of victories. The model holds what the server last said, and this
 * view rebuilds its page from it whenever news arrives. stage_ is the stage on the page, which may
 * lag behind the model's while a duel is awaited, so that the outcome isn't given away. Requests
 * lead to an answer or to showAgain(), and either way the page is drawn anew, which also brings
 * back buttons that a click had disabled.
 */
#include "Classes/campaign/KingFightView.h"

#include "Classes/campaign/KingMainView.h"
#include "Classes/campaign/KingPage.h"
#include "Classes/campaign/KingResult.h"
#include "Classes/models/BaseValue.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scout.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/ThroneRules.h"

using namespace engine;
using namespace ui;

namespace {

using enum throne::Stage;

constexpr float kLookAgain = 20;                      // seconds until then, at who sits there
constexpr float kMiddle = 648, kSides[] = {472, 824}; // of the page, and of the princes
constexpr Size kCell{326, 146}, kBox{540, 300};

ModelKingCompetition* contest() {
    return gameWorld()->getModelKingCompetition();
}

const ModelKingStage& stage() {
    return contest()->getModelKingStage();
}

// Sides count from 1 as in the requests to the server, while the arrays here count from 0; hence
// side - 1 wherever one is looked up.
const ModelPlayer& prince(int side) { // 1 is the left one
    return side == 1 ? contest()->getprince1() : contest()->getprince2();
}

// 1 when he has seen to what the last contest brought him, until the next one begins.
std::string settledKey() {
    constexpr char kName[] = "kingcompettition";
    return player()->settingKey(
        kName, formatString("%s%d%d", kName, player()->getPlayerId(), ServerConfigInfo::serverData.get_id()));
}

// Early in autumn, before anybody has a seat, the fight for them can be seen too.
bool isAnnounced() {
    return prince(1).getName().empty() && prince(2).getName().empty() && settings().getInt(settledKey()) &&
           player()->getKindomId() != -1 && calendar::throne::kNotice.hold(getGameHour());
}

KingResult getResult(int shownStage) {
    return getKingResult({.me = player()->getNickName(),
                          .left = prince(1).getName(),
                          .right = prince(2).getName(),
                          .king = contest()->getking().getName(),
                          .stage = shownStage,
                          .betOn = stage().getBetPosition(),
                          .odds = stage().getMoneyPosition(),
                          .isPaid = stage().getIsReceive() == 1,
                          .now = getGameHour(),
                          .days = gameWorld()->getModelGameInfo()->getOpenServerDates()});
}

// What somebody has won with his victory.
std::string getDescription(const ModelReport& report) {
    constexpr const char* kDuels[] = {"KingFightView_FirstVictory", "KingFightView_SecondVictory",
                                      "KingFightView_ThirdVictory"};
    for (size_t i = 0; i < std::size(kDuels); ++i) {
        // A victory without a report is barred first, or its empty id could equal an empty entry
        // among the duels.
        if (!report.getBattleReportId().empty() &&
            report.getBattleReportId() == contest()->getDuelBattleReportItem(i))
            return text(kDuels[i], LegionInfo::kindomName(player()->getKindomId()));
    }
    // A report that belongs to no duel was a fight for a seat. Position 2 is the right one, and
    // any other number is told as the left.
    return text(report.getDefPosition() == 2 ? "KingFightView_BeRightCrownPrince"
                                             : "KingFightView_BeLeftCrownPrince");
}

std::string tellNextContest() {
    using calendar::throne::kContest;
    const calendar::Hour now = getGameHour();
    // While the contest is on, the next one is a whole year away, not the one that has already
    // begun.
    const int64_t until = kContest.hold(now) ? calendar::kYear : getSecondsUntil(kContest);
    // Adding the seconds of today that have passed makes this count midnights and not spans of 24
    // hours. At 20:00, with 8 hours to go, 72000 + 28800 = 100800 seconds make 1 day of 86400, so
    // it begins tomorrow.
    const int days = int((now.getSecondOfDay() + until) / calendar::kDay);
    const std::string begin = clockAt(kContest.begin);
    return days > 1 ? text("KingFightView_NextInDays", days, begin)
                    : text(days ? "KingFightView_NextTomorrow" : "KingFightView_NextToday", begin);
}

SFScale9Sprite* addBox(Node* page) { // over the princes
    return add(page, panel("bg1.webp", kBox), {.at = {kMiddle, 412}, .anchor = Centre});
}

void play(const std::string& report) {
    // An empty report is told in words, so the player isn't sent into a battle that can't be
    // shown.
    if (report.empty()) return FlyWordView::showFlyWord("KingFightView_NoBattleReport");
    hooks::FightMgr::play(report);
}

} // namespace

// Worked out from the rest that is left at the moment of the call, so the question should ask for
// it afresh each time.
int KingFightView::getRequiredGoldForClearChallengeFinishTime() {
    return throne::getClearCdPrice(getSecondsUntil(stage().getCdFinishTime()));
}

std::string KingFightView::getScoreRate() {
    constexpr size_t kLatest = 3;
    const auto& reports = contest()->getreports();
    int wins[] = {0, 0};
    // Starts at the third report from the end. With five reports it looks at 2, 3 and 4, with two
    // at 0 and 1; without the min the unsigned difference would wrap round.
    for (size_t i = reports.size() - std::min(kLatest, reports.size()); i < reports.size(); ++i) {
        const ModelReport& report = reports.at(i);
        const auto& duels = contest()->getDuelBattleReport();
        // Fights for a seat stand in the same list, so a report counts only when its id is among
        // the duels.
        if (report.getBattleReportId().empty() || !std::ranges::count(duels, report.getBattleReportId()))
            continue;
        // The attacker of a report is its winner. The comparison adds 1 to the prince who bears
        // his name and 0 to the other.
        for (int side : {1, 2}) wins[side - 1] += report.getAtkName() == prince(side).getName();
    }
    return formatString("%d  :  %d", wins[0], wins[1]);
}

bool KingFightView::init() {
    if (!Layer::init()) return false;
    notify_.addObserver(messages.throne, this, &KingFightView::receiveContest,               //
                        messages.throneChanged, this, &KingFightView::receiveStageMsg,       //
                        messages.challengePrince, this, &KingFightView::receiveChallengeMsg, //
                        messages.betOnPrince, this, &KingFightView::receivceBetMsg,          //
                        messages.claimBet, this, &KingFightView::receivceRewardMsg,          //
                        messages.restForThrone, this, &KingFightView::receivceClearCDMsg);
    duel_ = add(this, KingDuel::create({this, &KingFightView::showAgain}));
    // All that depends on the stage hangs on this node, so that a new page can begin by emptying
    // it. The list, the timetable and the waiting duel stay outside.
    page_ = add(this, Node::create());
    initReportRoll();
    return true;
}

void KingFightView::onEnter() {
    Layer::onEnter();
    // A duel awaited from an earlier visit would make the refresh below return at once. What the
    // model knows is shown first, and the answer to the request then brings it up to date.
    duel_->forget();
    refreshFightView();
    requestStage();
}

void KingFightView::initReportRoll() {
    add(this, panel("bg1.webp", {340, 460}), {.at = {30, 108}, .anchor = DownLeft});
    reports_ = SFGrideTableView::gridViewWithGrids({kCell.width, 446},
                                                   {.cell = kCell, .topLine = false, .bottomLine = false});
    add(this, reports_, {.at = {37, 115}, .anchor = DownLeft});
    nothing_ = add(this, label("KingFightView_NoVictories"), {.at = {200, 530}});
    addTimetable();
    kingBgLayer* const links = add(this, kingBgLayer::initLayer(), {.at = {30, 22}});
    add(links,
        {{smallButton("KingFightView_ViewOfficial", {this, &KingFightView::clickOffcial}, 140), {{90, 40}}},
         {smallButton("KingOffcialView_ViewPreviousKing", {this, &KingFightView::clickHistory}, 140),
          {{250, 40}}}});
}

// What comes when, and what the crown brings. It gives way to the second victory.
void KingFightView::addTimetable() {
    using namespace calendar::throne;
    constexpr std::pair<int, const char*> kHours[] = {{kChallenges.begin, "KingFightView_HourOfSeats"},
                                                      {kBets.begin, "KingFightView_HourOfBets"},
                                                      {kDuels[0], "KingFightView_HourOfDuels"},
                                                      {kCourt.begin, "KingFightView_HourOfCourt"}};
    constexpr float kWide = 300;
    std::vector<std::vector<Node*>> rows;
    for (const auto& [begin, what] : kHours)
        rows.push_back({label(clockAt(begin), {.colour = "gold"}), label(what)});
    const BaseValue* const silver = BaseValue::shared();
    const bool isYoung = throne::isYoung(gameWorld()->getModelGameInfo()->getOpenServerDates());
    // The crown brings another sum while the server is young, which is judged by the days since it
    // opened.
    const int crown = isYoung ? silver->getnewbie_king_win_reward() : silver->getking_win_reward();
    timetable_ = add(this,
                     column({panel("hr_line.png", {kWide, 2}),
                             label("KingFightView_Timetable", {.font = "font2", .colour = "yellow_1"}),
                             table({.columns = {0, 64}, .row = 30}, rows),
                             label(text("KingFightView_Crown", grouped(crown), throne::getSalaries(0)),
                                   {.colour = "green", .box = {kWide, 0}})},
                            8),
                     {.at = {50, 392}});
}

// --- the stages

// What the server says comes at any time, but nobody wants to read who has won before he has seen the duel.
void KingFightView::refreshFightView() {
    // Whoever ends the waiting must therefore forget the duel before he calls this, as KingDuel
    // does before its callback.
    if (duel_->isAwaited()) return;
    stage_ = stage().getStageId();
    // Any stage but the last belongs to a running contest, so the mark of the former one is taken
    // back here. Otherwise the next reward would look as if it had been collected.
    if (stage_ != Over) settings().setInt(settledKey(), 0);
    showStage();
    updateReportInfo();
}

void KingFightView::showStage() {
    // The old page may have asked again every 2 or every 20 seconds. The new one sets its own
    // pace, or none.
    unschedule({this, &KingFightView::requestStage});
    page_->removeAllChildren();
    // Outside the challenges the seats are shown only for the announcement; then the page has
    // neither a clock nor repeated questions.
    if (stage_ == Challenge || (stage_ == Over && isAnnounced()))
        initFightView();
    else
        initFightStaseTwoView();
}

void KingFightView::initFightView() {
    addKing();
    add(page_.get(), picture("kingcompetition_arrow.png"), {.at = {kMiddle, 196}})->setScale(0.7f);
    add(page_.get(), picture("kingcompetition_fight.png"), {.at = {kMiddle, 142}})->setScale(0.8f);
    add(page_.get(), button(kRedButton, "KingFightView_Refresh", {this, &KingFightView::requestStage}),
        {{464, 532}});
    constexpr const char* kCaptions[] = {"KingFightView_ClickRivalryLeftCrownPrince",
                                         "KingFightView_ClickRivalryRightCrownPrince"};
    for (const int side : {1, 2}) {
        MenuItem* const slot = MenuItem::create({this, &KingFightView::clickChallengeBtn, side});
        slot->setContentSize({190, 200}); // with its caption
        const float x = kSides[side - 1];
        add(page_.get(), slot, {.at = {x, 180}, .anchor = Centre, .tag = 100 + side});
        addPrince(side, 230);
        const bool isMine = prince(side).getName() == player()->getNickName();
        // Below zero the server has told no chance, and none is shown.
        if (const int won = prince(side).getVictories(); won >= 0)
            add(page_.get(),
                label(text("FightOutlook_OfTen", won), {.size = "size2", .colour = chancesColour(won)}),
                {.at = {x, 140}});
        add(page_.get(),
            label(isMine ? "KingFightView_YourSeat" : kCaptions[side - 1],
                  {.colour = "white_1", .box = {140, 0}, .align = Align::Centre}),
            {.at = {x, 102}});
    }

    if (stage_ == Challenge) {
        const Point place{kMiddle, 66};
        // When the clock runs out it refreshes the page. No seconds are left then, so the other
        // branch is taken and the page keeps asking until the next stage has come.
        if (const int seconds = getSecondsUntil(stage().getDuelFirstRound())) {
            constexpr Style kClock{.colour = "red_1", .outline = "red_3", .outlineWidth = 0.8f};
            add(page_.get(),
                {{label("KingFightView_SeatsOpen"), {place + Point{0, 26}}},
                 {CountDownNode::countDownNode(seconds, kClock, {this, &KingFightView::refreshFightView}),
                  {.at = place, .anchor = Centre}}});
            // Somebody else may take a seat at any time, so the page asks again even while nothing
            // is clicked.
            schedule({this, &KingFightView::requestStage}, kLookAgain);
        } else {
            waitForStage(place);
        }
    }
    updatePersonalCD();
}

void KingFightView::updatePersonalCD() {
    const int seconds = getSecondsUntil(stage().getCdFinishTime());
    // The clock's end refreshes the page, which comes here again and leaves the line out.
    if (seconds < 1) return;
    CountDownNode* const clock = CountDownNode::countDownNode(
        seconds, {.colour = "red_1"}, {this, &KingFightView::refreshFightView}, CountDownNode::Minutes);
    add(page_.get(),
        line({label("KingFightView_AwayFromNextElection"), clock,
              button(kHourglass, {this, &KingFightView::clickClearCD})},
             10),
        {.at = {kMiddle, 42}, .anchor = Centre});
}

void KingFightView::initFightStaseTwoView() {
    // Goes by the stage on the page, not the model's, so that during the wait for a duel the
    // result fits what he has seen.
    const KingResult result = getResult(stage_);
    // A result, where there is one, takes the place of the betting form and of the king. With
    // none, the stages between bets and end leave this space empty.
    if (!result.isEmpty()) {
        updatebetNode(result);
    } else if (stage_ == Bets) {
        initBetNode();
    } else if (stage_ == Over) {
        addKing();
    }

    add(page_.get(), picture("kingcompetition_pk.png"), {.at = {kMiddle, 166}})->setScale(0.8f);
    add(page_.get(), label(getScoreRate(), {.size = "size3", .colour = "color_blue1"}),
        {.at = {kMiddle, 110}});
    constexpr const char* kCaptions[] = {"KingFightView_LeftCrownPrince", "KingFightView_RightCrownPrince"};
    for (const int side : {1, 2}) {
        const float x = kSides[side - 1];
        add(page_.get(), label(kCaptions[side - 1]), {.at = {x, 232}});
        addPrince(side, 166);
        // A free seat has neither a level nor a report, and a prince may have no report yet; the
        // rest of the column is then skipped.
        if (prince(side).getName().empty()) continue;
        add(page_.get(), label(text("KingFightView_XLevel", prince(side).getLevel())), {.at = {x, 74}});
        if (prince(side).getBattleReportId().empty()) continue;
        add(page_.get(),
            smallButton("KingFightView_PlayingBattlefieldReport",
                        {this, &KingFightView::clickLastReport, side}),
            {.at = {x, 40}});
    }

    const int seconds = getSecondsUntil(stage().getDuelFirstRound());
    constexpr Style kRed{.colour = "red_1"};
    // The awaited duel is looked at first, because requestFinght() redraws this page right after
    // the waiting has begun. Otherwise a clock or the loading line would stand here.
    if (duel_->isAwaited()) {
        add(page_.get(),
            label("KingFightView_GettingBattlefieldReport",
                  {.colour = "red_1", .box = {170, 0}, .align = Align::Centre}),
            {.at = {kMiddle, 60}});
    } else if (stage_ != Over && seconds > 0) {
        // At its end the duel is due, so this clock begins the wait for the report instead of
        // refreshing the page.
        CountDownNode* const clock = CountDownNode::countDownNode(
            seconds, kRed, {this, &KingFightView::requestFinght}, CountDownNode::Minutes);
        add(page_.get(), {{label("KingFightView_AfterFightingBegan", kRed), {{kMiddle, 74}}},
                          {clock, {.at = {kMiddle, 46}, .anchor = Centre}}});
    } else if (stage_ != Over) {
        waitForStage({kMiddle, 60});
    } else {
        add(page_.get(),
            label(tellNextContest(), {.colour = "gold", .box = {190, 0}, .align = Align::Centre}),
            {.at = {kMiddle, 58}});
    }
}

void KingFightView::waitForStage(Point place) {
    constexpr float kEvery = 2; // seconds
    add(page_.get(), label("KingFightView_Loading", {.colour = "red_2", .outline = "red_3"}), {place});
    // Each answer draws the page anew and comes back here as long as the time is up and the stage
    // hasn't changed. A later stage ends the asking, because showStage() stops the timer.
    schedule({this, &KingFightView::requestStage}, kEvery);
}

// Until the first contest the throne is empty.
void KingFightView::addKing() {
    const ModelPlayer& king = contest()->getking();
    add(page_.get(), picture("kingcompetition_kingimage.webp"), {.at = {kMiddle, 408}})->setScale(0.9f);
    // The cast drops the node that add gives back, so that this method, which returns nothing, can
    // leave in one line.
    if (king.getName().empty())
        return void(add(page_.get(), label("KingFightView_Throne", kTitleOfKing), {.at = {kMiddle, 236}}));
    const Point face{kMiddle, 416};
    const bool isPrince = prince(1).getName() == king.getName() || prince(2).getName() == king.getName();
    // A king who fights again during the contest already has his portrait on a prince's seat; here
    // only his name and the empty throne remain.
    if (stage_ == Over || !isPrince) { // else he has left it to fight for it again
        add(page_.get(), panel("kingcompetition_bg.9.png", {112, 112}), {.at = face, .anchor = Centre});
        add(page_.get(), picture(TarroShare::getGeneralHeadImage(king.getHeadId())), {.at = face});
    }
    // The princes' frames are 96 wide around 472 and 824, which leaves 520 to 776 free. A line of
    // 230 around 648 reaches from 533 to 763 and keeps 13 clear on either side.
    constexpr float kBetweenPrinces = 230;
    add(page_.get(),
        fitWidth(line({label(getOffcialTitle(0), kTitleOfKing),
                       underlined(king.getName(), {this, &KingFightView::clickKing}, {.colour = "white_1"})},
                      8),
                 kBetweenPrinces),
        {.at = {kMiddle, 236}, .anchor = Centre});
}

void KingFightView::addPrince(int side, float y) {
    const float x = kSides[side - 1];
    add(page_.get(), panel("kingcompetition_bg.9.png", {96, 96}), {.at = {x, y}, .anchor = Centre});
    // A seat without a name is free and gets a picture of its side in the frame, with no link, as
    // there is nobody to look up.
    if (prince(side).getName().empty()) {
        constexpr const char* kFree[] = {"kindomfight_singlebattle_left.png",
                                         "kindomfight_singlebattle_right.png"};
        return add(page_.get(), picture(kFree[side - 1]), {{x, y}})->setScale(1.15f);
    }
    add(page_.get(), picture(TarroShare::getGeneralHeadImage(prince(side).getHeadId())), {.at = {x, y}})
        ->setScale(0.88f);
    add(page_.get(),
        underlined(prince(side).getName(), {this, &KingFightView::clickPrince, side}, {.colour = "white_1"}),
        {.at = {x, y - 64}});
}

// --- bets and rewards

void KingFightView::initBetNode() {
    SFScale9Sprite* const box = addBox(page_);
    add(box, label("KingFightView_ThroneQuiz", {.colour = "yellow_1"}), {.at = {kBox.width / 2, 276}});
    // Without both princes there is nothing to choose between, so the box keeps its title alone.
    if (prince(1).getName().empty() || prince(2).getName().empty()) return;

    const auto choice = [](Ref<SFRadioButtonGroup>& group, const Text& first, const Text& second) {
        // The page is rebuilt whenever the server speaks, so the choice is read from the old group
        // before that is replaced. The first time there is no group, and the first button is
        // chosen.
        const int chosen = group ? group->getSelectedIndex() : 0; // stays when the page is shown anew
        SFRadioButtonGroup::Buttons buttons;
        for (const Text& words : {first, second})
            buttons.push_back(SFRadioButton::radioButtonWithLabel(fitWidth(label(words), 310)));
        group = SFRadioButtonGroup::radionButtonGroupWith(buttons);
        group->setSelected(chosen);
        return group.get();
    };
    choice(sides_, prince(1).getName(), prince(2).getName())->alignItemsHorizontallyWithPadding(30);
    choice(amounts_, getOdds(1), getOdds(2))->alignItemsVerticallyWithPadding(4);
    add(box, {{sides_.get(), {{24, 224}}},
              {label("KingFightView_BettingAmount"), startingAt(24, 172)},
              {amounts_.get(), {{24, 150}}},
              {button(kRedButton, "KingFightView_Sure", {this, &KingFightView::clickBet}), {{450, 54}}}});
}

void KingFightView::updatebetNode(const KingResult& result) {
    SFScale9Sprite* const box = addBox(page_);
    std::vector<Node*> lines;
    // Empty lines are left out here, so they take no room in the column.
    for (const std::string& words : result.lines) {
        if (!words.empty()) lines.push_back(label(words, {.box = {350, 0}}));
    }
    add(box, column(lines, 10), {.at = {24, 250}});
    add(box, picture("kingcompetition_kingimage.webp"), {{456, 150}})->setScale(0.52f);
    if (!result.hasButton) return;
    SFMenuItemImage* const collect =
        add(box, button(kRedButton, "KingFightView_ReceiveAwards", {this, &KingFightView::clickRewardBtn}),
            {.at = {kBox.width / 2, 54}});
    // The local mark is needed beside the server's: after a successful claim the contest isn't
    // asked for anew, and the model may still say that nothing was received.
    const bool isPossible = result.canClaim && !stage().getIsReceive() && !settings().getInt(settledKey());
    setLook(collect, kRedButton, isPossible);
}

// Accepted or refused, the answer leads to requestStage(), and silence leads to showAgain(). Both
// draw a new page with a fresh button.
void KingFightView::clickBet(MenuItem* button) {
    button->setEnabled(false); // until the answer
    bet_.ask({this, &KingFightView::showAgain}, [&] {
        // The buttons count from 0 and the server's sides and amounts from 1: the right prince is
        // button 1 and is sent as 2.
        contest()->requestModelKingBet(sides_->getSelectedIndex() + 1, amounts_->getSelectedIndex() + 1);
    });
}

void KingFightView::clickRewardBtn(MenuItem* button) {
    // The button can be seen before the king is decided, so the stage is checked here, and the
    // claim isn't sent too early.
    if (stage_ != Over) return FlyWordView::showFlyWord("KingFightView_WaitDecideKing");
    if (stage().getIsReceive()) return FlyWordView::showFlyWord("KingFightView_Have2ReceiveReward");
    button->setEnabled(false);
    reward_.ask({this, &KingFightView::showAgain}, [] { contest()->requestModelReward(); });
}

void KingFightView::receivceBetMsg(SFActionEvent* event) {
    using enum answers::BetOnPrince;
    if (const auto answer = event->getAnswer(messages.betOnPrince); answer != Done)
        showRefusal(answer, {{NoSilver, "KingFightView_SilverShortage"}}, "TipMgr_IllegalOpt");
    // Asked for after a refusal too, since the page still has the disabled button and perhaps old
    // numbers.
    requestStage();
}

void KingFightView::receivceRewardMsg(SFActionEvent* event) {
    using enum answers::Once;
    if (const auto answer = event->getAnswer(messages.claimBet); answer != Done) {
        showRefusal(answer, {{Had, "KingFightView_AlreadyReceiving"}}, "TipMgr_IllegalOpt");
        // The refusal may mean that the page is out of date, so the contest is fetched and the
        // mark stays as it was.
        return requestStage();
    }
    FlyWordView::showFlyWord("KingFightView_ReceiveSuccess");
    settings().setInt(settledKey(), 1);
    // The answer may arrive when he has already left this view; then nothing more is opened.
    if (isRunning()) offcial_(this);
}

// --- the fight for the seats

// Where the server tells his chances he sees whom he would meet before he risks anything.
void KingFightView::clickChallengeBtn(int side) {
    if (stage_ == Over) return FlyWordView::showFlyWord("KingFightView_KingBattleHasEnded");
    const ModelPlayer& held = prince(side);
    if (held.getVictories() < 0) return challenge(side); // nobody fights for a free seat
    // The form knows only rivals as the arena has them, so the prince is put into the fields that
    // ModelEnemy loads.
    Json::Value known;
    known["pid"] = held.getPlayerId();
    known["en"] = held.getName();
    known["eh"] = held.getHeadId();
    known["el"] = held.getLevel();
    ModelEnemy rival;
    rival.load(known);
    RivalForm* const form = RivalForm::create(rival, {this, &KingFightView::acceptRival});
    rival_ = add(CCWinForm::around(this), form, {.z = 10});
}

// Goes by the lord's id and not by the seat that was tapped, because the seats may have changed
// while the form was open. If he holds neither any more, no challenge is sent.
void KingFightView::acceptRival(RivalForm* form) {
    for (const int side : {1, 2}) {
        if (prince(side).getPlayerId() == form->getId()) challenge(side);
    }
}

void KingFightView::challenge(int side) {
    // The id goes along with the side, so the request names the lord whom the player saw there and
    // not just a seat.
    challenge_.ask({this, &KingFightView::showAgain},
                   [&] { contest()->requestModelCompetitionChanllenge(side, prince(side).getPlayerId()); });
}

void KingFightView::receiveChallengeMsg(SFActionEvent* event) {
    using enum answers::ChallengePrince;
    const auto answer = event->getAnswer(messages.challengePrince);
    // Which seat he got isn't known yet. The flag waits for the contest that is requested below,
    // and receiveContest() then tells him.
    if (answer == SeatWasFree) hasFoundSeat_ = true; // the contest says which
    showRefusal(answer,
                {{Cooling, "KingFightView_CoolingTimeNotOver"},
                 {IsPrince, "KingFightView_NoFurtherWar"},
                 {TooLate, "KingFightView_CrownPrinceEnd"},
                 {NoHeroes, "KingFightView_NoHeroes"},
                 {Taken, "KingFightView_SeatTaken"},
                 {Illegal, "TipMgr_IllegalOpt"}},
                "");
    requestStage();
}

void KingFightView::clickClearCD() {
    // Nothing is paid before he confirms; clearCD() runs only from this question.
    DialogueView::ask(
        this, text("ArmyTrainningView_SureSpendClearCD", getRequiredGoldForClearChallengeFinishTime()),
        &KingFightView::clearCD);
}

void KingFightView::clearCD() {
    rest_.ask({this, &KingFightView::showAgain}, [] { contest()->requestModelClearPersionalCD(); });
}

void KingFightView::receivceClearCDMsg(SFActionEvent* event) {
    using enum answers::Pay;
    showRefusal(event->getAnswer(messages.restForThrone),
                {{NoGold, "KingFightView_GoldShortage"}, {Illegal, "TipMgr_IllegalOpt"}}, "");
    // Asked for after success and refusal alike: the new contest brings the finish time from which
    // the line with the clock is drawn or left out.
    requestStage();
}

// --- what the server says

void KingFightView::requestStage() {
    contest()->requestModelCompetitionInfo();
}

void KingFightView::showAgain() {
    // Drawing from what is known gives him usable buttons at once, even if the request after it
    // stays unanswered too.
    refreshFightView();
    requestStage();
}

void KingFightView::receiveContest() {
    refreshFightView();
    // Reads the open form without a check, so it may be called only behind the test for rival_
    // below.
    const auto isPrince = [this](int side) { return prince(side).getPlayerId() == rival_->getId(); };
    // The form is taken away when its fight can't happen any more: the stage has moved on, or the
    // lord shown holds neither seat. The words say which of the two it was.
    if (rival_ && (stage_ != Challenge || (!isPrince(1) && !isPrince(2)))) {
        rival_->removeFromParent();
        FlyWordView::showFlyWord(stage_ == Challenge ? "KingFightView_LostSeat"
                                                     : "KingFightView_CrownPrinceEnd");
    }
    // Taken back as it is read, so the news of his free seat is told with one contest only, not
    // with each later one.
    if (!std::exchange(hasFoundSeat_, false)) return;
    const bool isLeft = prince(1).getName() == player()->getNickName();
    FlyWordView::showFlyWord(
        text("KingFightView_AutoUpper",
             text(isLeft ? "KingFightView_LeftCrownPrince" : "KingFightView_RightCrownPrince")));
}

void KingFightView::receiveStageMsg() {
    // The same stage means that only details have changed, and a refresh from the model is enough.
    if (stage().getStageId() == stage_) return refreshFightView();
    // On a page numbered above Challenge a new stage means that a duel has been fought, so its
    // report is fetched and shown before the result. From Challenge on downward there is none to
    // watch.
    if (stage_ > Challenge)
        requestFinght();
    else
        requestStage();
}

void KingFightView::requestFinght() {
    // Both the clock on the page and the server's message lead here. The second call must not
    // start the wait from the beginning.
    if (duel_->isAwaited()) return;
    // Rounds count from the bets: on that page it is round 0, on the page one stage later round 1.
    duel_->await(stage_ - Bets);
    // Called directly, because refreshFightView() does nothing while a duel is awaited. It puts up
    // the line about the report and stops the repeated questions.
    showStage();
}

// --- the victories

void KingFightView::updateReportInfo() {
    reports_->removeAll();
    SFGridBase::Grids cells;
    const auto& reports = contest()->getreports();
    // A signed counter, since an unsigned one would never fall below 0 and the loop wouldn't end.
    for (int i = int(reports.size()) - 1; i >= 0; --i) { // the latest first
        const ModelReport& report = reports.at(size_t(i));
        const Style name{.colour = "color4"};
        Node* const cell = Node::create();
        cell->setContentSize(kCell);
        const auto link = [&](const Text& words, void (KingFightView::*clicked)(size_t), const Style& style) {
            // The link carries the report's place in the model's list, not its row: of four
            // reports the top row has 3.
            return underlined(words, {this, clicked, size_t(i)}, style);
        };
        add(cell,
            column({line({link(report.getAtkName(), &KingFightView::clickAttacker, name),
                          label("KingFightView_Defeated")}),
                    link(report.getDefName(), &KingFightView::clickDefender, name),
                    label(getDescription(report), {.box = {kCell.width - 20, 0}}),
                    link("KingFightView_ViewBattlefieldReport", &KingFightView::clickReport,
                         {.colour = "gold_1"})},
                   2),
            {10, kCell.height - 8});
        cells.push_back(cell);
    }
    reports_->addGrids(cells);
    nothing_->setVisible(cells.empty());
    // The list's top is at 115 + 446 = 561 and a cell is 146 high, so one victory ends at 415,
    // above the timetable at 392. A second would reach down to 269 and cover it.
    timetable_->setVisible(cells.size() < 2);
}

void KingFightView::clickReport(size_t report) {
    play(contest()->getreportsItem(report).getBattleReportId());
}

void KingFightView::clickLastReport(int side) {
    // This is the report kept with the prince himself, so it needs no place in the list of
    // victories.
    play(prince(side).getBattleReportId());
}

void KingFightView::clickPrince(int side) {
    profile_.open(prince(side).getName());
}

void KingFightView::clickKing() {
    profile_.open(contest()->getking().getName());
}

void KingFightView::clickAttacker(size_t report) {
    profile_.open(contest()->getreportsItem(report).getAtkName());
}

void KingFightView::clickDefender(size_t report) {
    profile_.open(contest()->getreportsItem(report).getDefName());
}
