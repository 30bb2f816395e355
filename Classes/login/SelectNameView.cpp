/*
 * Takes a new player from the name field into the game by a chain of requests, in which each good
 * answer starts the next step. goNextStep checks the name here and asks the game server; if that
 * agrees, the name service is asked over HTTP, then the role is made, and its data goes to
 * enterGame. The later steps send name_, the cleaned name, and not what the field holds by then. A
 * refusal ends the chain, and the player starts it again by confirming a name.
 */
#include "Classes/login/SelectNameView.h"

#include "Classes/login/Account.h"
#include "Classes/login/EnterGame.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(SelectNameView);

namespace {

constexpr int kRoom = 14; // letters: whoever writes too many reads so
constexpr char kRules[] = "color2";

SFGameSimulator* simulator() {
    return SFGameSimulator::shared();
}

// The names that guests and social networks have for an account are no names for a lord.
std::string defaultName() {
    const Account account = Account::stored();
    return account.isGuest() || account.isSocial() ? "" : account.name;
}

} // namespace

bool SelectNameView::init() {
    if (!Layer::init()) return false;
    AudioManager::shared()->playMusic(sound::kCity, true);
    notify_.addObserver(messages.checkName, this, &SelectNameView::creatRoleCheckNameResponse, //
                        messages.createRole, this, &SelectNameView::receiveCreateRoleResponse, //
                        messages.findRole, this, &SelectNameView::receiveRoleInfoResponse);
    addChild(loginGround());
    showForm();
    return true;
}

void SelectNameView::onEnter() {
    Layer::onEnter();
    field_->startTyping();
}

void SelectNameView::showForm() {
    constexpr Style kTitle{.size = "size3", .colour = "color7"},
        kHint{.font = "font1", .size = "size6", .colour = kRules},
        kBegin{.font = "font1", .size = "size3", .colour = "color1"};

    Node* box = SFscalBoxNode::create({546, 322});
    field_ = field({360, 56}, {.size = "size3", .ground = "role_etname.png", .maxLength = kRoom});
    field_->setConfirmed({this, &SelectNameView::goNextStep});
    name_ = defaultName();
    // validata reads name_, so the default has to be stored there first. One that fails, such as
    // the empty name of a guest, leaves the field blank.
    if (!validata()) field_->setString(name_);
    rules_ = label("SelectNameView_NameTips", kHint);
    add(box, {
                 {label("selectNameView_title", kTitle), {.at = {0, -60}, .from = UpCentre}},
                 {field_, {.at = {0, 24}, .from = Centre}},
                 {rules_.get(), {.at = {0, -26}, .from = Centre}},
                 {button(kGreenButton, "Select_role_startBtn", {this, &SelectNameView::goNextStep}, kBegin),
                  {.at = {0, 70}, .from = DownCentre}},
             });

    const Point place = adapterGetScreenCenter() - Point{0, 40}; // below the game's name
    add(this, box, {place - Point{180, 0}});
    box->setOpacity(0);
    box->runAction(act::together(act::moveTo(0.3f, place), act::fadeIn(0.3f)));
    scheduleUpdate();
}

// The first check that fails decides the words. Emptiness is asked about before the length, or an
// empty name would be called too short; the forbidden names are loaded last, only for a name that
// has passed the other checks.
const char* SelectNameView::validata() const {
    const int length = TarroShare::getChineseLength(name_);
    if (name_.empty()) return "selectNameView_invalidNull";
    if (length > naming::kLongest) return "selectNameView_invalidOverMax";
    if (length < naming::kShortest) return "selectNameView_invalidOverMin";
    if (!TarroShare::validateLettersInASCIIToChinese(name_)) return "selectNameView_invalidChar";
    const auto forbidden = json::list<std::string>(FileHelper::loadJson("name_sensitive.json"));
    return naming::isForbidden(name_, forbidden) ? "SelectNameView_IllegalNameReEnter" : nullptr;
}

void SelectNameView::showRules(const char* colour) {
    rules_->setColor(SFFontManager::shared()->getFontColor(colour));
}

void SelectNameView::update(float) {
    // goNextStep stores name_ cleaned, so the field is cleaned too before the two are compared.
    // Otherwise a text that clean alters would lose its red rules at the next frame, though nobody
    // had typed.
    if (rules_ && naming::clean(field_->getString()) != name_) showRules(kRules);
}

void SelectNameView::goNextStep() {
    name_ = naming::clean(field_->getString());
    // He reads for a moment what is wrong; the rules stay red as long as that name stands there.
    if (const char* const wrong = validata()) {
        showRules("red_1");
        field_->startTyping();
        return FlyWordView::showFlyWord(wrong);
    }
    field_->stopTyping();
    // Set before the request goes out, so that the answer finds it however soon it comes.
    isAsked_ = true;
    simulator()->sendActionRequest(messages.checkName, name_);
}

void SelectNameView::creatRoleCheckNameResponse(SFActionEvent* event) {
    using enum answers::CheckName;
    // The flag is read and cleared in one step, so a question takes one answer. After two quick
    // taps the first answer is dealt with and the second is dropped.
    if (!isRunning() || !std::exchange(isAsked_, false)) return;
    switch (event->getAnswer(messages.checkName)) {
    case Done:
        return HttpAsynchronousMgr::shared()->getData(Setting::shared()->getCustomUrl() +
                                                          "/check_username.cgi?username=" + name_,
                                                      {this, &SelectNameView::getDataResult});
    case NameTaken: field_->startTyping(); return FlyWordView::showFlyWord("selectNameView_invalidSameName");
    case NameForbidden: return FlyWordView::showFlyWord("selectNameView_invalidChar");
    default: FlyWordView::showFlyWord("selectNameView_invalidOp");
    }
}

void SelectNameView::getDataResult() {
    constexpr int kNewRole = 399; // the same for every role
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    if (http->getHttpCode() != 200) return; // the player has been told
    // The body is compared as text: exactly "0" lets the name through, and anything else, an empty
    // body too, counts as taken.
    if (http->getResult() != "0") return FlyWordView::showFlyWord("selectNameView_invalidSameName");
    simulator()->sendActionRequest(messages.createRole, name_, kNewRole);
}

void SelectNameView::receiveCreateRoleResponse(SFActionEvent* event) {
    if (answers::CreateRole(event->getStatus(1)) != answers::CreateRole::Done)
        return FlyWordView::showFlyWord("selectNameView_invalidOp");
    simulator()->getRoleInfo();
}

void SelectNameView::receiveRoleInfoResponse(SFActionEvent* event) {
    const Json::Value& role = event->getArgument(0);
    // Without "pi" there is no role to enter with, and the player stays on this screen.
    if (json::member(role, "pi").isNull()) return FlyWordView::showFlyWord("selectNameView_invalidOp");
    enterGame(role);
}
