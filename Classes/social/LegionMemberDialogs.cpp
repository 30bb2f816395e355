#include "Classes/social/LegionMemberDialogs.h"

#include "Classes/ui/Draft.h"
#include "battle/LegionRules.h"

using namespace engine;
using namespace ui;

bool LegionWordsLayer::init(LegionOrder* order, Size size, const char* heading, const Field& field) {
    if (!LegionDialog::init(size)) return false;
    order_ = order;
    add(getBox(), label(heading, {.font = "font1"}), {.at = {0, -78}, .from = UpCentre, .anchor = Centre});
    words_ = addField(field, {0, -6});
    Draft::keep(words_, order->getDraft());
    return true;
}

bool LegionMailToAllLayer::init(LegionOrder* mail) {
    return LegionWordsLayer::init(mail, {560, 360}, "LegionMailToAllLayer_InputQuFaEmailcontent",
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
    return LegionWordsLayer::init(change, {440, 340}, "LegionLeaveWordLayer_ModfyMsg",
                                  {.size = {380, 100},
                                   .typed = 100,
                                   .most = legion::kLongestWords,
                                   .tooLong = "LegionLeaveWordLayer_MgMaxLen40",
                                   .prompt = text("LegionLeaveWordLayer_InputLegionMsg")});
}

bool LegionLeaveWordLayer::confirm() {
    return order_->give(&ModelLegion::requestModifyLeaveWord, getWords());
}
