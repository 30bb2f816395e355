/*
 * Each of the two forms takes one text from the player and hands it to an order passed in by its
 * caller. The shared init sets up dialog, field and draft; the derived classes add size, limits
 * and wording, and their confirm gives the order the request that fits. The order is held weakly,
 * so a form neither owns it nor keeps it alive.
 */
#include "Classes/social/LegionMemberDialogs.h"

#include "Classes/ui/Draft.h"
#include "rules/LegionRules.h"

using namespace engine;
using namespace ui;

bool LegionWordsLayer::init(LegionOrder* order, Size size, const char* title, const Field& field) {
    if (!LegionDialog::init(size, title)) return false;
    order_ = order;
    words_ = addField(field, {0, 20});
    // The draft goes by the name the order has for it, so that LegionOrder::receive can forget the
    // text on status 0; after a refusal it is kept.
    Draft::keep(words_, order->getDraft());
    return true;
}

bool LegionMailToAllLayer::init(LegionOrder* mail) {
    return LegionWordsLayer::init(mail, {560, 340}, "LegionMailToAllLayer_InputQuFaEmailcontent",
                                  {.size = {440, 130},
                                   .typed = 300,
                                   .most = legion::kLongestMail,
                                   .tooLong = "LegionMailToAllLayer_EmailContentLT140",
                                   .prompt = text("LegionMailToAllLayer_InputEmailContentLT140")});
}

bool LegionMailToAllLayer::confirm() {
    return order_->give(&ModelLegion::requestMailAll, text("LegionMailToAllLayer_LegionQuFaEmail"),
                        getWords());
}

bool LegionLeaveWordLayer::init(LegionOrder* change) {
    return LegionWordsLayer::init(change, {440, 310}, "LegionLeaveWordLayer_ModfyMsg",
                                  {.size = {380, 100},
                                   .typed = 100,
                                   .most = legion::kLongestWords,
                                   .tooLong = "LegionLeaveWordLayer_MgMaxLen40",
                                   .prompt = text("LegionLeaveWordLayer_InputLegionMsg")});
}

bool LegionLeaveWordLayer::confirm() {
    return order_->give(&ModelLegion::requestModifyLeaveWord, getWords());
}
