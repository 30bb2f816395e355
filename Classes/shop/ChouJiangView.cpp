/*
 * Runs the lottery window: a page with the machine, a page with the rules, and a question for
 * buying draws. A pulled lever sends the request; startChoujiang() queues the prize in drawn_,
 * spin() starts the reels for the front one, each reel reports to moveOver(), and after the last a
 * win is played or a verdict shown. finish() then drops the front and spins for the next, if one
 * waits. isBusy() covers this whole way. The counts of draws live in the model, where answers from
 * the server and the window's own steps change them.
 */
#include "Classes/shop/ChouJiangView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/ChoujiangAction.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/SFScollArea.h"
#include "Classes/ui/SFSlider.h"
#include "engine/actions/action.h"
#include "engine/system/settings.h"
#include "rules/LotteryRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ChouJiangView);

namespace {

constexpr ButtonLook kPageButton{"choujiang_btn-A.webp", "choujiang_btn-B.webp"},
    kMoreButton{"choujiang_Add-A.webp", "choujiang_Add-B.webp"};
constexpr Style kPageCaption{.size = "size12", .colour = "cj_color"};
constexpr Point kTitle{480, 588}, kReelsMiddle{570, 300};
constexpr float kReelsApart = 118;

ModelCJ* model() {
    return gameWorld()->getModelCJ();
}

// The words for a number of draws and their cost, which is kPrice times the number. When nothing
// is left for sale today a note is added that says so.
std::string priceOf(int draws) {
    const std::string price = text("ChouJiangView_Confirm", lottery::kPrice * draws, draws);
    return model()->getcj_RemainTime() ? price : price + text("ChouJiangView_CanNotBuy");
}

} // namespace

bool ChouJiangView::init() {
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Buttons);
    // The hall fills the screen, whatever shape that has.
    Sprite* const hall = add(this, picture("choujiang_bg.webp"), {.from = Centre});
    hall->setScale(adapterGetCoverScale());
    hall->setCovering(true);
    // Both pages must exist before the two init calls below fill them.
    main_ = page();
    rules_ = page();
    initMainView();
    initIntroduceView();
    // On a page of its own, so it stays in view whichever of the other two is shown. It calls
    // closeWin() directly, while closeCCWinForm() would first lead back from the rules.
    close_ = add(page(), button(kCloseButton, {this, &ChouJiangView::closeWin}),
                 {.at = {-40, -44}, .from = UpRight});
    giveName(close_, "close");
    showMainView();

    notify_.addObserver(messages.drawLottery, this, &ChouJiangView::startChoujiang, //
                        messages.lottery, this, &ChouJiangView::updateState,        //
                        messages.drawsLeft, this, &ChouJiangView::lottery_update_response);
    // Must be read before the lottery's own music starts, or the destructor would have nothing
    // else to go back to.
    music_ = AudioManager::shared()->getMusic();
    AudioManager::shared()->playMusic(sound::kLotteryMusic, true);
    return true;
}

ChouJiangView::~ChouJiangView() {
    AudioManager* const audio = AudioManager::shared();
    // Only if one of the lottery's two pieces is still set; music that someone else has started
    // since is left alone. The second piece counts because the window may go while the reels turn.
    if (audio->getMusic() == sound::kLotteryMusic || audio->getMusic() == sound::kLotteryStart) {
        if (music_.empty())
            audio->stopMusic();
        else
            audio->playMusic(music_, true);
    }
}

void ChouJiangView::onEnter() {
    askState();
    CCWinForm::onEnter();
}

// --- what stands where

Node* ChouJiangView::page() {
    Node* const page = add(this, Node::create(), {.from = Centre, .anchor = Centre});
    // The size of the window, so that places counted from a corner or an edge of the page match
    // those of the window.
    page->setContentSize(adapterGetWindowSize());
    return page;
}

void ChouJiangView::initMainView() {
    // First, since the reels load the sheet with the cj pictures that createBestPrizes() uses
    // further down.
    initMachine(); // loads the pictures
    constexpr Size kTips{250, 490};
    Node* const tips = panel("choujiang_scale.webp", kTips);
    constexpr Style kWords{.size = "size8", .colour = "color4", .box = {kTips.width - 40, 0}};
    add(tips,
        {
            {label("ChouJiangView_TipsTitle"), {.at = {0, -30}, .from = UpCentre}},
            {column({label("ChouJiangView_Tips", kWords), createBestPrizes(),
                     label(text("ChouJiangView_Draws", lottery::kPrice), kWords)},
                    14),
             {.at = {20, -54}, .from = UpLeft, .anchor = UpLeft}},
            {button(kPageButton, "ChouJiangView_rule", {this, &ChouJiangView::showIntorduce}, kPageCaption),
             {.at = {0, 50}, .from = DownCentre}},
        });
    add(main_, {{picture("DAILYLOTTERY.png"), {kTitle}}, {tips, {.at = {40, 40}, .anchor = DownLeft}}});

    more_ = button(kMoreButton, {this, &ChouJiangView::addLotery});
    giveName(more_, "more draws");
    draws_ = label("", {.colour = "color4"});
    Node* const number = panel("choujiang_scale.webp", {80, 36});
    add(number, draws_, {.from = Centre});
    Node* const sign = add(main_, picture("choujiang_zhuangshi.png"), {{kReelsMiddle.x, 96}});
    add(sign, line({label("ChouJiangView_Times", {.colour = "color7"}), number, more_}, 12),
        {.from = Centre, .anchor = Centre});
    // Needs draws_, which showDraws() writes to.
    showDraws(model()->getcj_time());
    showHint();
}

// What three equal pictures pay at best.
Node* ChouJiangView::createBestPrizes() {
    constexpr int kBest[] = {4, 2, 3}; // pictures
    std::vector<Node*> prizes;
    for (const ModelCJRuleItem& rule : gameWorld()->getModelCJRule()->getListByNum(kReels)) {
        // Picks three pictures out of the rules for three equal ones; their order on the panel is
        // that of the rule list, not of kBest.
        if (!std::ranges::count(kBest, rule.getId())) continue;
        Sprite* const image = picture(formatString("cj_%d.png", rule.getId()));
        image->setScale(0.55f);
        prizes.push_back(line({image, label(rule.getRewardStr(), {.size = "size2", .colour = "gold"})}, 8));
    }
    return column(prizes, 6);
}

void ChouJiangView::initMachine() {
    add(main_, picture("choujiang_area.webp"), {kReelsMiddle + Point{0, 12}});
    for (int i = 0; i < kReels; ++i) {
        constexpr int kFirst[kReels] = {4, 2, 3};
        // The reels stand at 452, 570 and 688, with the lamps at a height of 406.
        const float x = kReelsMiddle.x + kReelsApart * float(i - 1), lamp = kReelsMiddle.y + 106;
        // The index is bound to the callback, so that moveOver() knows whose lamp to light.
        reels_[i] = add(main_, ChoujiangAction::create(kFirst[i], {this, &ChouJiangView::moveOver, i}),
                        {.at = {x, kReelsMiddle.y}, .anchor = Centre});
        add(main_, picture("choujiang_dengzuo.png"), {{x, lamp}});
        lamps_[i] = add(main_, picture("choujiang_deng.png"), {{x, lamp}});
        lamps_[i]->setVisible(false);
    }
    winning_ = Animation::create("cj_effect%d.webp", 1, 11, 0.1f);
    win_ = picture("cj_effect1.webp");
    win_->setVisible(false);
    lever_ = SFSlider_V::sliderFromFiles("slider_bg.webp", "slider_bg.webp", "choujiang_yaogan.webp");
    lever_->setMinimumValue(0);
    // The lever rests at its maximum, which is up; pulling it down lowers the value, and
    // createAction() judges by that.
    lever_->setValue(lever_->getMaximumValue());
    lever_->seTouchEndCallBack({this, &ChouJiangView::createAction});
    giveName(lever_, "lever");
    add(main_, {{picture("choujiang_kuang.png"), {kReelsMiddle}},
                {win_, {kReelsMiddle}},
                {lever_, {.at = {816, kReelsMiddle.y}, .anchor = MiddleLeft}}});
    verdict_ =
        add(main_, label("ChouJiangView_NoPrize"), {.at = kReelsMiddle - Point{0, 106}, .anchor = Centre});
    verdict_->setVisible(false);
}

void ChouJiangView::initIntroduceView() {
    const Rect kArea({70, 100}, {830, 430});
    // The left column takes 350 of the 830, and the right one what remains after a gap of 10, so
    // 470.
    constexpr float kPairs = 350, kRow = 89;
    SFScollArea* const area = SFScollArea::scrollAreaWithRect(kArea);
    area->setLockHorizontal(true);
    add(rules_,
        {
            {picture("RULES.png"), {kTitle}},
            {panel("choujiang_scale.webp", {kPairs, kArea.size.height + 10}),
             {.at = kArea.origin - Point{0, 5}, .anchor = DownLeft}},
            {panel("choujiang_scale.webp", {kArea.size.width - kPairs - 10, kArea.size.height + 10}),
             {.at = kArea.origin + Point{kPairs + 10, -5}, .anchor = DownLeft}},
            {area, {kArea.origin}},
            {button(kPageButton, "ChouJiangView_Back", {this, &ChouJiangView::showMainView}, kPageCaption),
             {{800, 50}}},
        });
    const std::vector<ModelCJRuleItem> pairs = gameWorld()->getModelCJRule()->getListByNum(2),
                                       triples = gameWorld()->getModelCJRule()->getListByNum(3);
    Node* const list = Node::create();
    list->setContentSize({kArea.size.width, kRow * float(pairs.size())});
    list->setAnchor(0, 1);
    // Pairs and triples share rows of 89, so the first row has its middle 44.5 below the top of
    // the list and the second 133.5. Where there are fewer triples than pairs, the right side of
    // the row stays empty.
    for (size_t i = 0; i < pairs.size(); ++i) {
        const float y = -kRow * (float(i) + 0.5f);
        addRule(list, pairs[i], {16, y});
        if (i < triples.size()) addRule(list, triples[i], {kPairs + 26, y});
    }
    // The list is anchored at its upper left corner, so this height sets its top edge at the top
    // of the area.
    area->addControl(list, {0, kArea.size.height});
}

// Its pictures, and beside them what they pay.
void ChouJiangView::addRule(Node* list, const ModelCJRuleItem& rule, Point place) {
    std::vector<Node*> things;
    for (int i = 0; i < rule.getNum(); ++i) {
        things.push_back(picture(formatString("cj_%d.png", rule.getId())));
        things.back()->setScale(0.8f);
    }
    things.push_back(label(rule.getRewardStr(), {.colour = "color7"}));
    add(list, line(things, 4), {.at = place, .from = UpLeft});
}

void ChouJiangView::showIntorduce() {
    main_->setVisible(false);
    rules_->setVisible(true);
}

void ChouJiangView::showMainView() {
    main_->setVisible(true);
    rules_->setVisible(false);
}

void ChouJiangView::closeCCWinForm() {
    if (main_->isVisible())
        closeWin();
    else
        showMainView();
}

void ChouJiangView::closeWin() {
    // Ignored while a draw is awaited or shown, since the reels and the win effect call back into
    // this window.
    if (!isBusy()) removeFromParent();
}

void ChouJiangView::showHint() {
    constexpr int kShown = -1;
    // The key comes from the player's own settings, so a second player on the same device gets the
    // hint as well. It is marked as shown before it appears.
    const std::string key = gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_IsShowChoujiangView");
    if (settings().getInt(key) == kShown) return;
    settings().setInt(key, kShown);
    showHowToPull();
}

void ChouJiangView::showHowToPull() {
    // Takes an earlier hint away, so that repeated taps on the lever don't pile them up.
    removeHint();
    frames().loadSheet("choujiangld.plist");
    Animation* const pulling = Animation::create("choujiangld_%d.png", 1, 20, 1.0f / 24);
    Sprite* const hint = add(main_, picture("choujiangld_1.png"), {.at = {853, kReelsMiddle.y}, .z = 200});
    // 20 pictures at 24 a second, repeated 20 times, last about 17 seconds; then the hint removes
    // itself. hint_ is weak for that reason, and removeHint() tests it.
    hint->runAction(act::sequence(act::repeat(act::animate(pulling), 20), act::removeSelf()));
    hint_ = hint;
}

void ChouJiangView::removeHint() {
    if (hint_) hint_->removeFromParent();
}

// --- a draw

void ChouJiangView::enableControlMgr() {
    lever_->setIsEnabled(!isBusy());
    for (const auto& [button, rests] :
         {std::pair{close_.get(), isBusy()}, std::pair{more_.get(), purchase_.isAwaited()}}) {
        button->setEnabled(!rests);
        button->setOpacity(rests ? 100 : 255);
    }
}

void ChouJiangView::createAction() {
    removeHint();
    constexpr float kEnd = 10; // for the eye: so far the slot reaches
    const bool isPulled = lever_->getValue() < kEnd;
    // Before any of the returns below, so that the lever springs back up whatever comes of the
    // pull. The value has to be read first.
    lever_->setValue(lever_->getMaximumValue());
    if (isBusy()) return;
    if (!isPulled) return showHowToPull(); // it was only tapped, or he thinks better of it
    if (model()->getcj_time() < 1) return FlyWordView::showFlyWord("ChouJiangView_Tips_Notime");
    // From here on isBusy() holds, and the call below makes it visible. Passing askState() lets
    // the count be fetched again and the controls be freed if no answer comes.
    draw_.ask({this, &ChouJiangView::askState}, messages.drawLottery);
    enableControlMgr();
}

void ChouJiangView::startChoujiang(SFActionEvent* event) {
    using enum answers::DrawLottery;
    const auto answer = event->getAnswer(messages.drawLottery);
    if (answer == Done) {
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(
            messages.player); // he has the prize by now
        // The draw is taken off here at once, so 3 becomes 2 before the reels turn; a later answer
        // to messages.lottery sets the count anew.
        showDraws(model()->getcj_time() - 1);
        const ModelCJItem& prize = model()->getListByID(json::integer(event->getArgument(1)));
        if (prize.getId()) drawn_.push_back(prize); // else there is nothing that the reels could show
        // Spins only if this prize is the sole one. If the reels are still busy with an earlier
        // prize, it waits in the queue and finish() starts it; spinning now would cut the running
        // draw short.
        if (prize.getId() && drawn_.size() == 1) spin();
    } else if (answer == LevelTooLow) {
        FlyWordView::showFlyWord(text("ChouJiangView_level_Tips", lottery::kLevel));
    } else {
        FlyWordView::showFlyWord("ChouJiangView_Tips_Notime");
    }
    enableControlMgr();
}

// Expects a prize at the front of drawn_ and leaves it there, because checkPlayAction() and
// playActionEnd() read it again. Clears the count, the lamps and the verdict of the draw before.
void ChouJiangView::spin() {
    const ModelCJItem& prize = drawn_.front();
    const int slots[kReels] = {prize.getSlot1(), prize.getSlot2(), prize.getSlot3()};
    stopped_ = 0;
    verdict_->setVisible(false);
    for (int i = 0; i < kReels; ++i) {
        lamps_[i]->setVisible(false);
        // The rounds are 2, 3 and 4 from left to right, so each reel has a longer way than the one
        // before it.
        reels_[i]->startMove(slots[i], i + 2); // so they stop one after the other
    }
    AudioManager::shared()->playMusic(sound::kLotteryStart, true);
}

void ChouJiangView::moveOver(int reel) {
    AudioManager::shared()->playEffect(sound::kLotteryLamps);
    lamps_[reel]->setVisible(true);
    // The first two reels return here; only the third goes on to the outcome. spin() has to set
    // the count back to 0, or the next draw would be judged at its first reel.
    if (++stopped_ < kReels) return;
    AudioManager::shared()->playMusic(sound::kLotteryMusic, true);
    if (checkPlayAction()) return playAction();
    showVerdict(text("ChouJiangView_NoPrize"));
    finish();
}

// Two equal pictures are enough, wherever they stand: 4, 2, 4 is played as a win, 4, 2, 3 is not.
bool ChouJiangView::checkPlayAction() const {
    const ModelCJItem& prize = drawn_.front();
    return prize.getSlot1() == prize.getSlot2() || prize.getSlot1() == prize.getSlot3() ||
           prize.getSlot2() == prize.getSlot3();
}

// finish() is left to playActionEnd(), so the prize stays at the front and the window stays busy
// during the effect.
void ChouJiangView::playAction() {
    win_->setVisible(true);
    win_->runAction(act::sequence(act::animate(winning_), act::call({this, &ChouJiangView::playActionEnd})));
}

void ChouJiangView::playActionEnd() {
    const ModelCJItem& prize = drawn_.front();
    win_->setVisible(false);
    // A copy, as an item may be added to it. The item goes in as a reward of its own, since it
    // comes from the prize's getEquID() and not from its goods.
    std::vector<Reward> rewards = prize.getGoods();
    if (prize.getEquID())
        rewards.push_back({.kind = Reward::Item, .item = prize.getEquID(), .name = prize.getRewardStr()});
    constexpr Point kAboveReels{90, 170}; // which show why he has won
    FlyWordView::playScoreAnimation(rewards, adapterGetScreenCenter() + kAboveReels);
    showVerdict(text("ChouJiangView_Won", prize.getRewardStr()));
    // Must come last: it pops the front of the queue, and with it the object that prize refers to.
    finish();
}

void ChouJiangView::showVerdict(const std::string& words) { // until the next draw
    verdict_->setString(words);
    // 354 wide at most, three times the distance between the reels. Fitted after the words are
    // set, as their length decides.
    fitWidth(verdict_.get(), 3 * kReelsApart);
    verdict_->setVisible(true);
}

void ChouJiangView::finish() {
    drawn_.pop_front();
    // If another prize waits, drawn_ isn't empty and the call below keeps the lever locked;
    // otherwise it is freed here.
    if (!drawn_.empty()) spin();
    enableControlMgr();
}

// --- how many are left

void ChouJiangView::askState() { // also when an answer hasn't come
    SFGameSimulator::shared()->sendActionRequest(messages.lottery);
    enableControlMgr();
}

void ChouJiangView::updateState() { // the model has heard of it
    showDraws(model()->getcj_time());
    // slider_ is weak and set only by addLotery(), so without an open question there is nothing to
    // renew.
    if (slider_) showForSale();
}

void ChouJiangView::lottery_update_response(SFActionEvent* event) {
    // A missing number becomes -1 and leaves the count as it is, whereas 0 is a real count and is
    // shown.
    const int draws = json::integer(event->getArgument(0), -1);
    if (draws >= 0) showDraws(draws);
    askState(); // a new day also has more for sale
}

void ChouJiangView::showDraws(int draws) {
    // The model and the label are set together here, and a count below 0 is stored as 0, so the
    // two can't differ after a call.
    model()->setcj_time(std::max(0, draws));
    draws_->setString(convertToString(model()->getcj_time()));
}

// --- more draws, for gold

void ChouJiangView::addLotery() {
    constexpr float kLength = 240;
    DialogueView* const question = DialogueView::create();
    Node* const box = question->getForm()->getContainer();
    SFSlider* const slider =
        SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
    slider->setContentSize({kLength, 50});
    price_ = question->addMessage(priceOf(1));
    mostForSale_ = add(box, label(""), {.at = {kLength / 2 + 20, 10}, .from = Centre, .anchor = MiddleLeft});
    // Moved up by 40 to make room for the slider under it.
    price_->setPosition(price_->getPosition() + Point{0, 40});
    slider_ = add(box, slider, {.at = {0, 10}, .from = Centre, .anchor = Centre, .tag = 15});
    slider->addTargetWithActionForControlEvents({this, &ChouJiangView::sliderChangeListeren},
                                                SFControl::ValueChanged);
    // Only now, as it uses price_, mostForSale_ and slider_, which must all be set.
    showForSale();
    question->addButtons({this, &ChouJiangView::confirmBuy});
    addChild(question, 1);
}

// As many as can still be bought today. It may become known while the question is open.
void ChouJiangView::showForSale() {
    const int most = model()->getcj_RemainTime();
    // At least 1, so that the slider keeps a valid range when nothing is for sale. The number
    // beside it still says 0, and both texts turn red.
    slider_->setMaximumValue(float(std::max(1, most)));
    mostForSale_->setString(convertToString(most));
    const Colour colour = SFFontManager::shared()->getFontColor(most ? "yellow_2" : "red_1");
    for (Label* words : {price_.get(), mostForSale_.get()}) words->setColor(colour);
}

void ChouJiangView::sliderChangeListeren(SFSlider* slider) {
    // Cut down to whole draws: at 3.7 the player wants 3 and sees the price of 3.
    wanted_ = int(slider->getValue());
    price_->setString(priceOf(wanted_));
}

void ChouJiangView::confirmBuy() {
    purchase_.ask({this, &ChouJiangView::askState}, messages.buyDraws, wanted_);
    enableControlMgr();
}

// Handed to purchase_ in the header, which is why init() adds no observer for messages.buyDraws.
void ChouJiangView::buyLoteryResponse(SFActionEvent* event) {
    using enum answers::BuyDraws;
    enableControlMgr();
    switch (event->getAnswer(messages.buyDraws)) {
    case Done:
        // The new counts are worked out here from wanted_: with 5 for sale, 2 in hand and 3
        // bought, 2 stay for sale and 5 are in hand. So wanted_ must still be the number that was
        // sent; the button for more draws rests until the answer is there.
        model()->setcj_RemainTime(std::max(0, model()->getcj_RemainTime() - wanted_));
        return showDraws(model()->getcj_time() + wanted_);
    case NoGold: return refuseForGold("ChouJiangView_Tips_Nogold");
    case LevelTooLow: return FlyWordView::showFlyWord(text("ChouJiangView_level_Tips", lottery::kLevel));
    case TooMany:
        // The number shown comes with the answer, not from the model, whose count may be out of
        // date.
        return FlyWordView::showFlyWord(
            text("ChouJiangView_Tips_CanBuyTimes", json::integer(event->getArgument(1))));
    default: FlyWordView::showFlyWord("ChouJiangView_Tips_Time_limit");
    }
}
