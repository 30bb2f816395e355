/*
 * Turns two kinds of server message into dialogs, flying words or a farewell. init subscribes to
 * both. Operators' news are settled at once by their kind; a payment's result leads either to a
 * message of thanks or to FailedPayment, and whichever dialog was made is put above the windows of
 * the current scene. Successful payments add up in paid_ for as long as the dialog in thanks_ is
 * still open.
 */
#include "Classes/social/NoticeReceiveView.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/social/QuestionTab.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"

using namespace engine;

REGISTER_SCREEN(NoticeReceiveView);

namespace {

SFGameScene* currentScene() {
    return scenes()->getCurrentScene();
}

// Leads to the help desk, where the order's number stands in the form already.
class FailedPayment : public DialogueView {
public:
    bool init(const std::string& message, const std::string& question) {
        if (!DialogueView::init()) return false;
        question_ = question;
        addMessage(message);
        addButtonClose();
        addButtonCancel({this, &FailedPayment::contactUs}, "NoticeReceiveview_ContactCustomerService");
        addButtonConfirm({}, "NoticeReceiveview_CopyOrder");
        return true;
    }

private:
    void contactUs() {
        constexpr int kOverAll = 237; // above the chat, too
        // The shop needn't be open: a payment's result can come on any screen.
        if (Node* const shop = ui::named("goldShop")) shop->removeFromParent();
        QuestionTab::switchHelpDesk(question_, kOverAll);
        // Last, since removal may destroy this dialog and question_ with it.
        removeFromParent();
    }

    std::string question_;
};

} // namespace

bool NoticeReceiveView::init() {
    notify_.addObserver(messages.operatorsNews, this, &NoticeReceiveView::receiveMsgWithSystem, //
                        messages.paid, this, &NoticeReceiveView::receiveMsgWithPay);
    return true;
}

void NoticeReceiveView::receiveMsgWithSystem(SFActionEvent* event) {
    using enum answers::OperatorsNews;
    // Field 0 is the kind. A kind that has no case here passes without a word.
    switch (answers::OperatorsNews(json::integer(event->getArgument(0)))) {
    case Gagged:
        // Field 1 tells the two apart: true means that he may speak again.
        DialogueView::showDialog(json::boolean(event->getArgument(1)) ? "NoticeReceiveview_IsDischargedGag"
                                                                      : "NoticeReceiveview_Gap");
        break;
    case LoggedOut: SFGameSimulator::shared()->sayFarewell("NoticeReceiveview_ForceOffline"); break;
    }
}

// Whoever comes back to many payments reads of them all at once: a message that is still open adds up.
DialogueView* NoticeReceiveView::thank(const Json::Value& message) {
    // While the last message is still open it is replaced and the sums go on; once it has been
    // closed they start from nothing. Payments of 5 and 10 read as two payments of 15 in the first
    // case, and as 10 alone in the second.
    if (thanks_ && thanks_->getParent())
        thanks_->removeFromParent();
    else
        paid_ = {};
    ++paid_.count;
    paid_.amount += json::real(message, 4);
    paid_.gold += json::integer(message, 2);
    const std::string remark = json::text(message, 5), order = json::text(message, 1);
    // A remark that already occurs in the text is not repeated. An empty one is found in any text,
    // so it doesn't leave a blank line.
    if (paid_.remarks.find(remark) == std::string::npos) paid_.remarks += "\n" + remark;

    const std::string amount = formatString("%.2f", paid_.amount), gold = ui::grouped(paid_.gold);
    // Amount, gold and remarks are sums, but the order's number is that of the latest payment.
    thanks_ = DialogueView::getOrderDialog(
        paid_.count == 1
            ? text("NoticeReceiveview_RechargeSuccess", amount, gold, paid_.remarks, order)
            : text("NoticeReceiveview_RechargeSuccesses", paid_.count, amount, gold, paid_.remarks, order));
    return thanks_.get();
}

void NoticeReceiveView::receiveMsgWithPay(SFActionEvent* event) {
    const Json::Value& message = event->getArguments();
    const std::string order = json::text(message, 1);
    DialogueView* dialog;
    // 0 in field 0 means success; anything else is treated as a failed payment.
    if (json::integer(message, 0) == 0) {
        SFGameSimulator::sendLocal(LocalMessage::PaymentCredited);
        // Nothing was paid, so there is no dialog: gold that came with it is told in flying words,
        // and without gold nothing is shown. PaymentCredited has gone out by then in either case.
        if (json::real(message, 4) == 0) {
            if (const int gold = json::integer(message, 2))
                FlyWordView::showNews(text("NoticeReceiveview_Free", ui::grouped(gold)));
            return;
        }
        dialog = thank(message);
    } else {
        // Field 5 is there only in messages of more than five fields, so the size decides between
        // the two texts. The third text is the question that will stand in the help desk's form.
        dialog = make<FailedPayment>(
            message.size() > 5 ? text("NoticeReceiveview_RechargeFailTip1", json::text(message, 5), order)
                               : text("NoticeReceiveview_RechargeFailTip2", order),
            text("NoticeReceiveview__RechargeFailTip3", order));
    }
    currentScene()->addChild(dialog, SceneOrder::OverWindows);
}
