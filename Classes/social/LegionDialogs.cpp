/*
 * Holds the forms that send a text for a legion: an application, a new legion, another name,
 * another declaration. Applying and declaring give their order straight from confirm, whose result
 * closes the form. A name takes a longer way: confirm returns false to keep the form open, getData
 * asks the name service, and getDataResult calls take and closes the form only if the name is
 * free. Each form is handed its order by the page and keeps a weak reference to it.
 */
#include "Classes/social/LegionDialogs.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Draft.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "engine/system/clock.h"
#include "rules/LegionRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"};

std::string orElse(const std::string& words, const std::string& usual) {
    return words.empty() ? usual : words;
}

std::string randomLegionName(int kingdom) {
    constexpr const char* kKingdoms[] = {"Common_Wei", "Common_Shu", "Common_Wu"};
    // The clamp keeps the index inside the table even for a player without a kingdom: -1 becomes 0
    // and yields the first name, followed by a number from 1 to 9999.
    return text(kKingdoms[std::clamp(kingdom, 0, 2)]) + convertToString(randomBetween(1, 9999));
}

} // namespace

// --- applying

bool LegionApplyInLayer::init(LegionOrder* apply, const LegionInfo& legion) {
    const std::string title = text("LegionApplyInLayer_ApplyJoinLegion") + legion.getName();
    if (!LegionDialog::init({480, 320}, title)) return false;
    apply_ = apply;
    // The id is enough for the order, so the form does not hold on to the LegionInfo, which
    // belongs to the caller.
    legion_ = legion.getId();
    add(getBox(), label("LegionApplyInLayer_LeagueDeclaration", kCaption),
        {.at = {30, 66}, .from = MiddleLeft, .anchor = MiddleLeft});
    // Typing may go on to 100, while kLongestWords is what may be sent; the counter under the
    // field shows the difference and btnOkClicked enforces it.
    words_ = addField({.size = {420, 80},
                       .typed = 100,
                       .most = legion::kLongestWords,
                       .tooLong = "LegionApplyInLayer_DeclarationCanNotMT40",
                       .prompt = text("LegionApplyInLayer_LeagueDeclarationMax40")},
                      {0, 0});
    return true;
}

// An empty field sends the default text. The result of give decides whether the form closes.
bool LegionApplyInLayer::confirm() {
    return apply_->give(&ModelLegion::requestLegionApplyIn, legion_,
                        orElse(words_->getString(), text("LegionApplyInLayer_DefaultDeclaration")));
}

// --- names

void LegionNameDialog::getData(const std::string& name) {
    // Kept because the reply comes later, to a callback without arguments, and take needs the very
    // name that was asked about.
    name_ = name;
    GetHttp* const request =
        GetHttp::getHttpWithUrl(Setting::shared()->getCustomUrl() + "/check_guildname.cgi");
    request->addParams("username", name);
    request->getWeb({this, &LegionNameDialog::getDataResult});
}

void LegionNameDialog::getDataResult() {
    const HttpAsynchronousMgr* const http = HttpAsynchronousMgr::shared();
    if (http->getHttpCode() != 200) return; // the player has been told
    // Only the answer "0" means that the name is free. With any other the form stays open for
    // another try.
    if (http->getResult() != "0") return FlyWordView::showFlyWord("LegionListNode_LegioNameDuplication");
    // The order is given before the form goes, since take still reads the form's members.
    take(name_);
    removeFromParent();
}

// --- founding

bool LegionFoundLayer::init(LegionOrder* found) {
    if (!LegionDialog::init({560, 360},
                            text("LegionFoundLayer_CreateLegion500Military", legion::kFoundingMerit)))
        return false;
    found_ = found;
    // Drawn once and kept: the player sees it as the field's prompt, and confirm must send the
    // same name if he leaves the field empty.
    proposal_ = randomLegionName(gameWorld()->getModelPlayerInfo()->getKindomId());
    const auto before = [](float y) {
        return Place{.at = {30, y}, .from = MiddleLeft, .anchor = MiddleLeft};
    };
    const auto after = [](float y) {
        return Place{.at = {390, y}, .from = MiddleLeft, .anchor = MiddleLeft};
    };
    add(getBox(), {{label(text("legion_legionName") + ":", kCaption), before(44)},
                   {label("legion_legionNameRestrict"), after(44)},
                   {label(text("legion_legionDeclaration") + ":", kCaption), before(-26)},
                   {label("legion_legionDeclarationRestrict"), after(-26)}});
    // Without typed, no more than kLongestName can be entered, so there is no counter. In a box
    // 560 wide the field spans 130 to 380, between the caption at 30 and the hint at 390.
    name_ = addField({.size = {250, 44},
                      .most = legion::kLongestName,
                      .tooLong = "LegionFoundLayer_LegionNameMaxLen6",
                      .prompt = proposal_},
                     {-25, 44});
    declaration_ = addField({.size = {250, 84},
                             .typed = 150,
                             .most = legion::kLongestWords,
                             .tooLong = "LegionFoundLayer_LegionDeclarationMaxLen40",
                             .prompt = text("LegionFoundLayer_Declaration")},
                            {-25, -26});
    return true;
}

// Both conditions must hold, and the message names what is lacking. With enough merit but too
// early a step he reads only of the campaign; with neither, of both; with the step alone, of the
// merit.
bool LegionFoundLayer::isAllowed() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const bool hasMerit = player->getJunGond() >= legion::kFoundingMerit;
    if (player->getGameStep() < legion::kFoundingStep) {
        FlyWordView::showFlyWord(
            text(hasMerit ? "LegionFoundLayer_GpToCampaign" : "LegionFoundLayer_Consumes500BeatZan",
                 legion::kFoundingMerit));
        return false;
    }
    if (!hasMerit)
        FlyWordView::showFlyWord(text("LegionFoundLayer_CreateLegionLimit", legion::kFoundingMerit));
    return hasMerit;
}

// False keeps the form open until the name service has answered; getDataResult closes it.
bool LegionFoundLayer::confirm() {
    getData(orElse(name_->getString(), proposal_));
    return false;
}

void LegionFoundLayer::take(const std::string& name) {
    found_->give(&ModelLegion::requestLegionFound, name,
                 orElse(declaration_->getString(), text("LegionFoundLayer_Declaration")));
}

// --- another name, another declaration

bool LegionChangeNameLayer::init(LegionOrder* rename) {
    if (!LegionDialog::init({440, 250}, "LegionChangeNameLayer_Des")) return false;
    rename_ = rename;
    const LegionInfo* const own = legions()->getMyLegionInfo();
    // Starts with the present name, or empty if the player has no legion at this moment.
    name_ = addField({.size = {300, 44},
                      .most = legion::kLongestName,
                      .tooLong = "LegionFoundLayer_LegionNameMaxLen6",
                      .prompt = text("LegionFoundLayer_LegionNameMaxLen6"),
                      .words = own ? own->getName() : ""},
                     {0, 20});
    return true;
}

// The name is bound to the question, so the one confirmed is the one that is checked. From there
// the way is requestChangeName, getData and, if the name is free, take.
bool LegionChangeNameLayer::confirm() {
    DialogueView::ask(this, "LegionDetailInfoNode_ComfirmModfyName",
                      &LegionChangeNameLayer::requestChangeName, name_->getString());
    return false;
}

void LegionChangeNameLayer::take(const std::string& name) {
    rename_->give(&ModelLegion::requestChangeName, name);
}

bool LegionDecChangeLayer::init(LegionOrder* declare) {
    if (!LegionDialog::init({440, 310}, "LegionDecChangeLayer_ModifyLegionDeclaration")) return false;
    declare_ = declare;
    const LegionInfo* const own = legions()->getMyLegionInfo();
    declaration_ = addField({.size = {380, 100},
                             .typed = 150,
                             .most = legion::kLongestWords,
                             .tooLong = "LegionFoundLayer_LegionDeclarationMaxLen40",
                             .prompt = text("LegionDecChangeLayer_InputLegionDeclarationLT40"),
                             .words = own ? own->getDeclaration() : ""},
                            {0, 20});
    // The draft belongs to the order, which the page holds, so it is not tied to the life of this
    // form.
    Draft::keep(declaration_, declare->getDraft());
    return true;
}

bool LegionDecChangeLayer::confirm() {
    // An empty declaration is sent as it is; there is no default text here, unlike in applying and
    // founding.
    return declare_->give(&ModelLegion::requestChangeDelcaration, declaration_->getString());
}
