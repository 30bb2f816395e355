/*
 * Lists the goods the player owns and sees the use of one through. The button leads to a question,
 * a yes to use(), and the server's answer to the result or to a second question. used_ carries the
 * item from the request to its answer, which doesn't name it. replaces is false the first time and
 * true only after the second question.
 */
#include "Classes/shop/MyProductList.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Treasure.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

const std::string& nameOf(int item) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(item).getName();
}

} // namespace

bool MyProductList::init() {
    notify_.addObserver(messages.useGood, this, &MyProductList::receiveBuyShopItemResponse);
    return GoodsPage::init(Chests, [this](SFGrideTableView* list, int index, const Good& good) {
        return MyProductCell::myProductCell(list, index, good,
                                            {this, &MyProductList::buymenuItemCallBack, good.item});
    });
}

Good MyProductList::read(const ModelShopItemRawData& row) const {
    // The number is how many he owns, which MyProductCell writes above the button.
    return {row.getEquipmentId(), row.getNumbers()};
}

void MyProductList::buymenuItemCallBack(int item) {
    if (isOrdered()) return tellOrdered();
    DialogueView::ask(this, text("Myproduct_ApplyDialogTips", nameOf(item)), &MyProductList::use, item,
                      false);
}

void MyProductList::use(int item, bool replaces) {
    // used_ changes only if the request was accepted; otherwise it would no longer fit the answer
    // still to come.
    if (!uses_.ask({this, &MyProductList::request}, messages.useGood, item, int(replaces))) return;
    used_ = item;
    tellOrderedSoon();
}

// A chest has its contents, all else its effect.
void MyProductList::showUse(const Json::Value& contents) {
    if (contents.isObject())
        Treasure::show(formatString("chest_open_%d.webp", used_), rewardsOf(contents));
    else
        FlyWordView::showFlyWord("Myproduct_ApplySuccess");
}

void MyProductList::receiveBuyShopItemResponse(SFActionEvent* event) {
    using enum answers::UseGood;
    switch (event->getAnswer(messages.useGood)) {
    case Done:
        showUse(event->getArgument(1));
        // Using a good changes both what he owns and what works for him, so both are asked for
        // anew.
        request();
        return SFGameSimulator::shared()->sendActionRequest(messages.effects);
    case OtherWorks:
    case SameWorks:
        // A yes sends the same item once more, now with 1 as the last argument.
        DialogueView::ask(this, text("Myproduct_ApplyDialogTips01", nameOf(used_)), &MyProductList::use,
                          used_, true);
        return;
    // These leave the switch for the word of failure below; the other cases return before it.
    case NoRoom:
    case Illegal: break;
    }
    FlyWordView::showFlyWord("Myproduct_ApplyDialogFailure");
}
