/*
 * Joins the progress bar, the slider of bag pages and the buttons, and keeps the server's list of
 * waiting bags. A refresh asks for that list and goes to the player's own level; the reply fills
 * waiting_, from which the receive button and the castle's VIP button are set. Claiming sends the
 * level on show, and a good answer marks that bag as taken and tells what it held. showPage()
 * brings the controls into line with the page, whether it was turned or the window refreshed.
 */
#include "Classes/shop/Vip_Bag_NewView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/TouchPriority.h"
#include "Classes/ui/WhyNot.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(Vip_Bag_NewView);

namespace {

constexpr int kFirstTopic = 1020; // of the help: VIP 1

// "50 Gold, 12000 Silver, Ferghana Steed."
std::string listOf(const std::vector<VipGift>& bag) {
    std::string list;
    for (const VipGift& gift : bag) list += (list.empty() ? "" : ", ") + gift.words;
    return list.empty() ? "" : list + ".";
}

} // namespace

bool Vip_Bag_NewView::init() {
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Buttons);
    addGround();
    addButtons();
    // Needs the bar, the pages and the buttons, so it comes after both builders.
    refreshShow_VipView();

    // The server credits a payment before it tells how much gold was bought.
    notify_.attention(".playerInfo.rg", this, &Vip_Bag_NewView::refreshShow_VipView);
    notify_.addObserver(LocalMessage::PaymentCredited, this, &Vip_Bag_NewView::refreshShow_VipView, //
                        messages.vipBags, this, &Vip_Bag_NewView::vipinfoResp,                      //
                        messages.claimVipBag, this, &Vip_Bag_NewView::getchargegiftResp);
    return true;
}

void Vip_Bag_NewView::addGround() {
    Sprite* const ground = add(this, picture("vip_paper_bg.jpg"), {.from = Centre});
    ground->setScale(adapterGetScaleX(), adapterGetScaleY()); // with its whole frame
    ground->setCovering(true);
    progress_ = add(this, VipBagProgressCell::getVipBagProgressCell(), {.at = {0, 172}, .from = Centre});
    pages_ = add(this, VipSliderView::create({this, &Vip_Bag_NewView::showPage}),
                 {.at = {0, -26}, .from = Centre});
    invitation_ = add(this, picture("vip_none_tips.png"), {.at = {0, -60}, .from = Centre});
}

void Vip_Bag_NewView::addButtons() {
    constexpr float kArrow = VipRewardPage::kSize.width / 2 + 44;
    constexpr ButtonLook kReceive{"btn_green_t.png", "btn_green_n.png", "btn_2_n_disable.png"};
    Node* const screen = add(this, Node::create(), {.at = adapterGetdScnVisibleOrigin()});
    screen->setContentSize(adapterGetVisibleSize());
    add(screen, button(kCloseButton, {this, &CCWinForm::closeCCWinForm}),
        {.at = {-10, -10}, .from = UpRight, .anchor = UpRight});
    help_ = add(screen, helpButton(kFirstTopic), {.at = {30, -30}, .from = UpLeft, .anchor = UpLeft});
    previous_ =
        add(this,
            button({"giftbag_prenormal_n.png", "giftbag_prenormal_t.png"}, {this, &Vip_Bag_NewView::PreVip}),
            {.at = {-kArrow, -60}, .from = Centre});
    next_ = add(
        this,
        button({"giftbag_nextnormal_n.png", "giftbag_nextnormal_t.png"}, {this, &Vip_Bag_NewView::NextVip}),
        {.at = {kArrow, -60}, .from = Centre});
    receive_ =
        add(this, button(kReceive, "DailyTaskView_ReceiveAwards", {this, &Vip_Bag_NewView::receveGift}),
            {.at = {0, -200}, .from = Centre});
    announce_ = add(this, SFCheckBox::checkBox("VipBagView_GongGao"),
                    {.at = {-100, -200}, .from = Centre, .anchor = MiddleRight});
    recharge_ = add(this, button({"btn_buy_n.png", "btn_buy_t.png"}, {this, &Vip_Bag_NewView::gotoRecharge}));
    // These two get their places in refreshShow_VipView(), since they depend on whether the player
    // has a VIP level.
    moreGold_ = add(this, button({"btn_lab_n.png"}, {this, &Vip_Bag_NewView::gotoRecharge}));
}

// --- the pages

void Vip_Bag_NewView::showPage() {
    const int page = pages_->getcurrStep();
    previous_->setVisible(page > VipSliderView::getFirst());
    next_->setVisible(page < VipSliderView::kLast);
    invitation_->setVisible(page == 0);
    help_->setVisible(page > 0);
    // VIP 1 has topic 1020, VIP 3 has 1022. Page 0 would give 1019, but there the button is
    // hidden.
    help_->setTag(kFirstTopic + page - 1);
    showReceveBtn();
}

void Vip_Bag_NewView::refreshShow_VipView() {
    getVipInfo();
    progress_->updateProgress();
    // Comes before the final showPage(), which reads the slider's step. The slider calls back only
    // if the page changes, so that last call covers the case where it stays.
    pages_->showOwnLevel();

    const bool isVip = player()->getVipLevel() > 0;
    receive_->setVisible(isVip);
    announce_->setVisible(isVip);
    // With a VIP level the recharge buttons move 300 to the right, leaving the middle to the
    // receive button; without one they stand in the middle themselves.
    const Point place = adapterGetScreenCenter() + Point{isVip ? 300.f : 0.f, -200};
    recharge_->setPosition(place);
    moreGold_->setPosition(place - Point{0, 60});
    showPage();
}

// --- the bags

void Vip_Bag_NewView::getVipInfo() {
    showReceveBtn(); // he may try again, whatever becomes of this
    SFGameSimulator::shared()->sendActionRequest(messages.vipBags);
}

void Vip_Bag_NewView::vipinfoResp(SFActionEvent* event) {
    // A refusal leaves the list as it was.
    if (!event->getArgument(1).isArray()) return; // refused
    waiting_ = json::list<std::string>(event->getArgument(1));
    markBags();
}

bool Vip_Bag_NewView::isWaiting(int level) const {
    // The list begins with VIP 1 at index 0. Level 0 and levels beyond the list's end count as not
    // waiting, so callers need no range check of their own.
    return level > 0 && size_t(level) <= waiting_.size() && waiting_[size_t(level) - 1] == "true";
}

void Vip_Bag_NewView::receveGift() {
    // The claim is for the page on show now. The player may turn it before the answer comes, so
    // getchargegiftResp() takes the level from the answer.
    bag_.ask({this, &Vip_Bag_NewView::getVipInfo}, messages.claimVipBag, pages_->getcurrStep(),
             announce_->getIsSelected());
    showReceveBtn();
}

void Vip_Bag_NewView::getchargegiftResp(SFActionEvent* event) {
    using enum answers::Stow;
    const auto answer = event->getAnswer(messages.claimVipBag);
    const int level = json::integer(event->getArgument(1));
    if (answer == NoRoom) FlyWordView::showFlyWord("StoreHouseView_WareHouseIsFull");
    // Unless the claim succeeded for a bag that was still listed, the list is asked for again
    // instead of being changed here. Passing this line also proves that the level is a valid index
    // for the next one.
    if (answer != Done || !isWaiting(level)) return getVipInfo();
    waiting_[size_t(level) - 1] = "false";
    markBags();

    DialogueView* const news = DialogueView::create();
    news->addMessage(text("VipBagView_Congratulation", level) + listOf(getVipBag(level)));
    news->addButtonClose();
    news->addButtonConfirm();
    addChild(news, 10);
}

void Vip_Bag_NewView::showReceveBtn() {
    const int level = pages_->getcurrStep();
    const bool isHis = player()->getVipLevel() >= level;
    const bool isUnknown = isHis && size_t(level) > waiting_.size(); // the server hasn't told of it yet
    // A bag that waits, or isn't known of yet, gets no reason. Otherwise a level within his reach
    // has been claimed, and a higher one names the level it needs. At VIP 3 with three entries, a
    // "false" for level 2 gives the first text, page 5 the second.
    sayWhyNot(receive_, isWaiting(level) || isUnknown ? ""
                        : isHis                       ? text("VipBagView_Had")
                                                      : text("VipBagView_From", level));
    // Must follow sayWhyNot(): an unknown bag was given no reason there, and a claim under way has
    // to block a second one.
    if (isUnknown || bag_.isAwaited()) receive_->setEnabled(false);
}

void Vip_Bag_NewView::markBags() { // here and on the castle's VIP button
    showReceveBtn();
    const bool isAny = std::ranges::find(waiting_, "true") != waiting_.end();
    // The model keeps the state for a VipIcon made later; the message below reaches one that
    // already exists, with 1 for a waiting bag and 0 for none.
    player()->sethasGift(isAny);
    SFGameSimulator::sendLocal(LocalMessage::ShowVipBag, int(isAny));
}

// --- gold

void Vip_Bag_NewView::gotoRecharge() { // the function bar opens the shop, or has a guest secure his account
    SFGameSimulator::sendLocal(LocalMessage::OpenGoldShop);
}
