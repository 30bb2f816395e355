/*
 * Lets the player pick one of three kingdoms or leave it to fate, sends the choice to the server
 * and leads him on to the castle. The window is built once the server's clock is known; its three
 * pages and three buttons exist from then on, and show() decides which are visible. chosen_ holds
 * the picked kingdom or -1 for fate, and that also decides what follows the answer: a picked
 * kingdom closes the window at once, while fate first turns the emblems and then shows the details
 * page.
 */
#include "Classes/login/CountryChooseView.h"

#include "Classes/login/EnterGame.h"
#include "Classes/models/BaseValue.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/LivingPicture.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/TouchPriority.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"

using namespace engine;
using namespace ui;

namespace {

// The index is the kingdom's number, as the server tells it, as it is sent when joining and as it
// stands in the picture names. The rows can't be reordered for the sake of the layout;
// choicePage() has its own order for that.
constexpr struct {
    const char *name, *emblem, *about, *heroes;
} kKingdoms[] = {
    {"KingdomDefine_Wei", "orc.png", "CountryChooseView_Orc", "CountryChooseView_OnlyWei"},
    {"KingdomDefine_Shu", "hum.png", "CountryChooseView_Hum", "CountryChooseView_OnlyShu"},
    {"KingdomDefine_Wu", "ne.png", "CountryChooseView_Ne", "CountryChooseView_OnlyWu"},
};
constexpr char kFaceDown[] = "pai.png";
// The order in which they take turns, which isn't that of the kingdoms. Don't use a kingdom's
// number as an index here.
constexpr const char* kTurning[] = {"hum.png", "ne.png", "orc.png"};

constexpr Style kTitle{.font = "font1", .size = "size12", .colour = "color7"},
    kHint{.font = "font1", .size = "size12", .colour = "color5"},
    kText{.font = "font1", .size = "size12", .colour = "color1"};

constexpr float kLine = 174; // the rule above the buttons

// Its lord before his banner, over the picture of his land.
void showLord(Node* land, int kingdom) {
    constexpr float kSize = 0.55f;
    Node* const banner = Banner::create(formatString("plot_banner_%d.webp", kingdom).c_str());
    add(land, banner, {.at = {24, 8}, .anchor = DownLeft})->setScale(kSize);
    add(land, picture(formatString("country_lord_%d.webp", kingdom)), {.from = Centre});
}

int randomReward() {
    return realm::getKingdomGift(gameWorld()->getModelGameInfo()->getOpenServerDates());
}

std::string randomRewardText() {
    // The amount for one day times the number of days. The division is between integers, so a
    // remainder isn't shown.
    return formatString("+%s x%d", grouped(randomReward() / realm::kGiftDays), realm::kGiftDays);
}

std::string kingdomRewardText() {
    // For a picked kingdom the gift is multiplied by a factor from BaseValue and shown as one sum,
    // without days.
    return "+" + grouped(toInt(randomReward() * BaseValue::shared()->getchoose_country_param()));
}

// The caller makes the two labels so that it can keep them: detailsPage() does, because
// showJoined() changes both later.
Node* rewardLine(BitmapLabel* amount, Node* days) {
    Node* const gift = gainPicture("cj_2.png");
    gift->setScale(0.62f);
    amount->setScale(0.8f);
    return line({label("OfficialView_OfficialAwards", kText), gift, amount, days}, 16);
}

std::string fateText() { // what it does, and what the amount below means
    return text("CountryChooseView_Fate", grouped(randomReward() / realm::kGiftDays), realm::kGiftDays,
                grouped(randomReward()));
}

BitmapLabel* amountLabel(const std::string& amount) {
    return BitmapLabel::create(amount, "txt_8.fnt");
}

// The server has told the player's kingdom while the emblems turn; -1: it has not.
int joinedKingdom() {
    // Clamped to -1 to 2, so that a value from 0 up can be used as an index into kKingdoms: 5
    // becomes 2, and -7 becomes -1.
    return std::clamp(gameWorld()->getModelPlayerInfo()->getKindomId(), -1, int(std::size(kKingdoms)) - 1);
}

} // namespace

// --- the emblems

bool CCRotationView::init() {
    // The first one lies above the other two, which slide beneath it in move2Icon().
    for (size_t i = 0; i < 3; ++i) icons_[i] = add(this, picture(kTurning[i]), {.z = i == 0});
    stop();
    return true;
}

void CCRotationView::play() {
    schedule({this, &CCRotationView::playAction});
}

void CCRotationView::playAction() {
    constexpr float kStep = 20, kHalfTurn = 180;
    // Nine calls make half a turn: 20, 40 and so on to 160, and the ninth reaches 180, goes back
    // to 0 and brings the next picture. From 100 to 160 the back would show, so the picture is
    // mirrored there.
    const float turn = icons_[0]->getTurn() + kStep;
    icons_[0]->setTurn(turn < kHalfTurn ? turn : 0);
    icons_[0]->setFlipX(turn > kHalfTurn / 2 && turn < kHalfTurn); // its back can be read, too
    if (turn < kHalfTurn) return;
    next_ = (next_ + 1) % std::size(kTurning);
    setSelect(kTurning[next_]);
}

// Puts the emblems back to their start, whatever was running. Ending the actions matters: a
// turnFaceDown() still waiting would otherwise replace a picture set later. The outer two return
// to their sides, but whether they are visible is left to move2Icon().
void CCRotationView::stop() {
    unschedule({this, &CCRotationView::playAction});
    next_ = 0;
    icons_[0]->setTurn(0);
    icons_[0]->setFlipX(false);
    icons_[0]->stopAllActions();
    setSelect(kTurning[0]);
    for (int i : {1, 2}) {
        icons_[i]->stopAllActions();
        icons_[i]->setPosition(i == 1 ? -300 : 300, 0);
    }
}

void CCRotationView::turnFaceDown() { // none of them is chosen yet
    setSelect(kFaceDown);
}

void CCRotationView::move2Icon() {
    for (int i : {1, 2}) {
        // An earlier run has ended with both faded out and hidden, so they must be brought back
        // before they move again.
        icons_[i]->setVisible(true);
        icons_[i]->setOpacity(255);
        icons_[i]->runAction(act::sequence(act::moveTo(1, {0, 0}), act::fadeOut(0.5f), act::hide()));
    }
    // Waits as long as the others need to reach the middle, so the card turns over when they meet.
    icons_[0]->runAction(act::sequence(act::wait(1), act::call({this, &CCRotationView::turnFaceDown})));
}

// --- the window

bool CountryChooseView::init() {
    if (!Layer::init()) return false;
    frames().loadSheet("cjImage.plist");
    notify_.addObserver(messages.joinKingdom, this, &CountryChooseView::receiver_world_select_msg, //
                        LocalMessage::ClockKnown, this, &CountryChooseView::initMainView);
    setModal(TouchPriority::Buttons);
    // If the clock is known already, there may be no message to wait for, so the window is built
    // at once. Otherwise ClockKnown does it.
    if (gameWorld()->getModelGameInfo()->isModify()) initMainView();
    return true;
}

// Nothing beneath is touched. While there is nothing to choose from yet, the server is asked again.
bool CountryChooseView::ccTouchBegan(Touch*) {
    if (!window_) SFGameSimulator::shared()->sendActionRequest(messages.hour);
    return true;
}

// The rewards depend on the server's clock, so this waits for it.
void CountryChooseView::initMainView() {
    // ClockKnown may arrive more than once, and a second window would lie over the first.
    if (window_) return;
    add(this, ColourLayer::create({0, 0, 0}, 160));
    window_ = add(this, Node::create(), {adapterGetLeftBottomOffset()});
    window_->setContentSize(adapterGetWindowSize());
    add(window_, {
                     {panel("fight_result_panel.webp", {940, 620}), {.from = Centre}},
                     {label("CountryChooseView_FormTitile", kTitle), {.at = {0, -50}, .from = UpCentre}},
                     {picture("cha_line.png"), {.at = {0, kLine}, .from = DownCentre}},
                     {choice_ = choicePage()},
                     {details_ = detailsPage()},
                     {random_ = randomPage()},
                 });
    // The two confirming buttons look alike but do different things: join_ sends the choice,
    // enter_ goes on to the castle. They aren't shown together, so enter_ can stand in the middle.
    const auto addButton = [this](const ButtonLook& look, const char* caption,
                                  void (CountryChooseView::*pressed)(), float x) {
        Node* item = button(look, caption, {this, pressed});
        add(window_, item, {.at = {x, 70}, .from = DownCentre});
        return item;
    };
    cancel_ = addButton(kRedButton, "Common_Cancle", &CountryChooseView::showSelectView, 200);
    join_ = addButton(kBlueButton, "Common_Comfirm", &CountryChooseView::btnChoose, -200);
    enter_ = addButton(kBlueButton, "Common_Comfirm", &CountryChooseView::comfirmCallback, 0);
    showSelectView();

    // Its final place is noted first; then the window is lifted by its full height and drops back
    // to it.
    const Point place = window_->getPosition();
    window_->setPosition(place + Point{0, kWindowHeight});
    window_->runAction(act::elasticOut(act::moveTo(2, place)));
}

Node* CountryChooseView::choicePage() {
    Node* page = Node::create();
    constexpr float kStep = 284;
    const int fromLeft[] = {0, 2, 1};
    for (int i = 0; i < 3; ++i) {
        // From left to right stand the kingdoms 0, 2 and 1, at 196, 480 and 764. The button passes
        // on the kingdom, not its place.
        const int kingdom = fromLeft[i];
        const float x = 196 + kStep * float(i);
        showLord(add(page,
                     button({formatString("country_%d.webp", kingdom).c_str()},
                            {this, &CountryChooseView::itemOnclick, kingdom}),
                     {x, 388}),
                 kingdom);
        add(page, fitWidth(label(kKingdoms[kingdom].heroes, {.colour = "color1"}), kStep - 16),
            {.at = {x, 195}, .anchor = Centre});
    }
    add(page, button({"Random_A.png", "Random_B.png"}, {this, &CountryChooseView::showRandomView}),
        {480, 126});
    add(page, label("CountryChooseView_Random_TipsLab", kHint), {.at = {480, 66}});
    return page;
}

Node* CountryChooseView::detailsPage() {
    Node* page = Node::create();
    picture_ = add(page, picture("country_1.webp"), {270, 374});
    add(page, panel("scale2.png", {420, 350}), {630, 374});
    about_ = add(page, label("", {.font = "font1", .size = "size3", .colour = "color1", .box = {370, 0}}),
                 {630, 374});
    reward_ = amountLabel(kingdomRewardText());
    days_ = label("CountryChooseView_Days", kText);
    // Hidden while a kingdom is being picked, as that reward is a single sum; showJoined() brings
    // it out for the daily one.
    days_->setVisible(false);
    add(page, rewardLine(reward_, days_), {.at = {480, 138}, .anchor = Centre});
    return page;
}

Node* CountryChooseView::randomPage() {
    Node* page = Node::create();
    emblems_ = add(page, CCRotationView::create(), {480, 400});
    add(page,
        label(fateText(), {.font = "font1", .size = "size3", .colour = "color1", .align = Align::Centre}),
        {.at = {480, 234}, .anchor = Centre});
    add(page, rewardLine(amountLabel(randomRewardText()), label("CountryChooseView_Days", kText)),
        {.at = {480, 138}, .anchor = Centre});
    return page;
}

void CountryChooseView::show(Node* page, std::initializer_list<Node*> buttons) {
    // Pages and buttons that aren't named are hidden, so callers needn't know what was on show
    // before.
    for (Node* one : {choice_, details_, random_}) one->setVisible(one == page);
    for (Node* one : {cancel_, join_, enter_})
        one->setVisible(std::ranges::find(buttons, one) != buttons.end());
}

// --- choosing

void CountryChooseView::showSelectView() {
    emblems_->stop();
    show(choice_, {});
}

// Back to the three, or on to the castle where that is all that is left.
bool CountryChooseView::keyBackClicked() {
    // False leaves the key to others while the three kingdoms are on show. While the emblems turn
    // neither button is visible, so the key is taken and does nothing.
    if (!window_ || choice_->isVisible()) return false;
    if (cancel_->isVisible()) showSelectView();
    if (enter_->isVisible()) comfirmCallback();
    return true;
}

void CountryChooseView::itemOnclick(int kingdom) {
    chosen_ = kingdom;
    showDetails(kingdom);
    show(details_, {cancel_, join_});
}

void CountryChooseView::showDetails(int kingdom) {
    about_->setString(text(kKingdoms[kingdom].about) + "\n\n" +
                      text("CountryChooseView_Difference", text(kKingdoms[kingdom].heroes)));
    picture_->setPicture(formatString("country_%d.webp", kingdom));
    // The last lord and his banner are children of this picture and would otherwise remain beneath
    // the new ones.
    picture_->removeAllChildren();
    showLord(picture_, kingdom);
}

void CountryChooseView::showRandomView() {
    chosen_ = -1;
    // Must come before move2Icon(): it puts the outer emblems back at their sides and ends an
    // earlier run.
    emblems_->stop();
    emblems_->move2Icon();
    show(random_, {cancel_, join_});
}

void CountryChooseView::btnChoose() {
    // The page stays as it is until the answer comes, so after a refusal the player can choose
    // again.
    SFGameSimulator::shared()->sendActionRequest(messages.joinKingdom, chosen_);
}

// --- joined

void CountryChooseView::receiver_world_select_msg(SFActionEvent* event) {
    using enum answers::JoinKingdom;
    const auto answer = event->getAnswer(messages.joinKingdom);
    const bool isJoined =
        answer == Done || answer == DoneByFate || joinedKingdom() >= 0; // an answer may have been lost
    if (!isJoined) return FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    if (chosen_ >= 0) {
        // Worked out before comfirmCallback() takes this view off its parent, so that afterwards
        // nothing is read from its members. The kingdom that the server has told goes before the
        // one picked here.
        const int kingdom = joinedKingdom() >= 0 ? joinedKingdom() : chosen_; // he may have been in one
        comfirmCallback();
        return FlyWordView::showFlyWord(
            text("CountryChooseView_JoinSuccessTips", text(kKingdoms[kingdom].name)));
    }
    show(random_, {});
    emblems_->play();
    // The emblems turn for 2.8 seconds, the result stands for half a second, and then the details
    // follow. joinedKingdom() is asked anew in both steps, as it may become known in the meantime.
    runAction(act::sequence(act::wait(2.8f), act::call({this, &CountryChooseView::showFate}), act::wait(0.5f),
                            act::call({this, &CountryChooseView::showJoined})));
}

void CountryChooseView::showFate() {
    const int kingdom = joinedKingdom();
    // stop() puts the first emblem back, so the right one has to be set after it.
    emblems_->stop();
    emblems_->setSelect(kingdom < 0 ? kFaceDown : kKingdoms[kingdom].emblem);
}

void CountryChooseView::showJoined() {
    const int kingdom = joinedKingdom();
    // Without a known kingdom there are no details to show, so he goes straight on to the castle.
    if (kingdom < 0) return comfirmCallback();
    FlyWordView::showFlyWord(text("CountryChooseView_JoinSuccessTips", text(kKingdoms[kingdom].name)));
    showDetails(kingdom);
    // This page was built with the reward for a picked kingdom; fate's is paid by the day, so both
    // the amount and the days are put right.
    reward_->setString(randomRewardText());
    days_->setVisible(true);
    show(details_, {enter_});
}

void CountryChooseView::comfirmCallback() {
    // The enter button, the back key and both ways of joining end here, so what must happen on
    // leaving belongs in this method.
    removeFromParent();
    hooks::GuideMgr::triggerGuideEvent(lesson::KingdomChosen);
    enterCastle();
}
