/*
 * Keeps account of awaited replies in three sets and shows or hides the overlay by them. pending_
 * holds those that the overlay stands for, unseen_ those awaited without it for the first 30
 * seconds, and late_ those that timeout() has marked and giveUp() will drop. recvRespond() takes a
 * reply out of whichever set it is in, and the overlay goes when pending_ runs empty. The view
 * only counts the time and hands control back to timeout().
 */
#include "Classes/runtime/LoadingMgr.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFSceneMgr.h"
#include "Classes/runtime/Silence.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"

using namespace engine;

namespace {

constexpr char kScene[] = "LoadingView";
constexpr float kSeconds = 30;

} // namespace

void LoadingMgr::waitRespond(RequestId request) {
    const MessageNumbers* const message = findMessage(request);
    if (!message || message->manner == MessageNumbers::Quietly) return;
    // What is awaited is the id of the reply, not that of the request, since recvRespond() is
    // given reply ids.
    message->manner == MessageNumbers::Unseen ? waitUnseen(message->reply) : wait(message->reply);
}

void LoadingMgr::waitUnseen(ReplyId reply) {
    // One timer serves the whole set: it starts with the first reply, and later ones join it
    // without starting it anew.
    if (unseen_.empty()) scheduler().once(kSeconds, {this, &LoadingMgr::showUnseen});
    unseen_.insert(reply);
}

void LoadingMgr::showUnseen() {
    for (const ReplyId reply : std::exchange(unseen_, {})) wait(reply);
    // They have had their 30 seconds unseen, so they count as late at once instead of after
    // another round of the overlay.
    timeout();
}

bool LoadingMgr::isShown() const {
    return scenes()->getScene(kScene)->getParent();
}

void LoadingMgr::wait(ReplyId reply) {
    const bool wasShown = isShown();
    if (!wasShown) pending_.clear(); // given up with the screen that they were awaited on
    pending_.insert(reply);
    // A reply that joins a shown overlay shares its running time; the view isn't built again.
    if (wasShown) return;

    SFGameScene* scene = scenes()->getScene(kScene);
    scene->removeAllChildren();
    LoadingView* view = LoadingView::create();
    scene->addChild(view);
    view->playLoading(kSeconds);
    view_ = view;
    scenes()->coverWith(kScene, SceneOrder::Busy);
}

void LoadingMgr::recvRespond(ReplyId reply) {
    // A reply that still comes between timeout() and giveUp() is no longer late, so giveUp() won't
    // count it as lost.
    late_.erase(reply);
    if (unseen_.erase(reply) && unseen_.empty()) scheduler().stop({this, &LoadingMgr::showUnseen});
    // Both conditions matter: a message that nobody awaited must not hide anything.
    if (pending_.erase(reply) && pending_.empty()) hide();
}

void LoadingMgr::waitAppStore(const std::string& words, const Callback& unanswered) {
    wait(kAppStore);
    view_->say(words);
    unanswered_ = unanswered;
    scheduler().once(kSeconds, unanswered);
}

void LoadingMgr::recvAppStore() {
    scheduler().stop(std::exchange(unanswered_, {}));
    // The words go separately, because the overlay stays if other replies are still pending.
    if (view_) view_->say("");
    recvRespond(kAppStore);
}

void LoadingMgr::timeout() {
    // A copy: the replies stay pending, and the overlay stays up, until giveUp() drops them.
    late_ = pending_;
    for (const ReplyId own : {kConnect, kHttp, kAppStore, kKeyring})
        late_.erase(own); // they count their own time
    if (late_.empty()) return;
    for (const ReplyId id : late_) log("no reply %d within %.0f s", int(id), kSeconds);
    if (late_.contains(messages.logIn)) return giveUp(); // nothing has been ordered: he may knock again
    Silence::shared()->whenOver({this, &LoadingMgr::giveUp});
}

void LoadingMgr::giveUp() {
    const size_t awaited = pending_.size();
    for (const ReplyId id : std::exchange(late_, {})) pending_.erase(id);
    // The player is told only if something was really dropped, and not while a new connection is
    // being tried. With three pending and two late, one remains and the overlay stays for it.
    if (pending_.size() < awaited && !TcpConnector::shared()->triesAgain())
        FlyWordView::showFlyWord("LoadingMgr_ObtainDataFail");
    if (pending_.empty()) hide();
}

void LoadingMgr::reset() {
    pending_.clear();
    unseen_.clear();
    scheduler().stop({this, &LoadingMgr::showUnseen});
    hide();
}

void LoadingMgr::hide() {
    late_.clear();
    scenes()->removeWith(kScene, true);
}

// --- the overlay

bool LoadingView::init() {
    setTouchEnabled(true);
    return Layer::init();
}

void LoadingView::registerWithTouchDispatcher() {
    touches().addCurtain(this, TouchPriority::BusyOverlay);
}

void LoadingView::playLoading(float seconds) {
    constexpr float kUnnoticed = 0.3f; // a quick answer would only make the screen flicker
    Node* shade = ColourLayer::create({0, 0, 0}, 128, adapterGetScreenSize());
    Sprite* picture = Sprite::create("waiting.png");
    picture->setPosition(adapterGetScreenCenter());
    shade->addChild(picture);
    // Only the shade is hidden at first; the layer that takes the touches is not.
    shade->setVisible(false);
    shade->runAction(act::sequence(act::wait(kUnnoticed), act::show()));
    addChild(shade);
    shade_ = shade;
    picture->runAction(act::forever(act::rotateBy(1, 360)));
    schedule({this, &LoadingView::callBack}, seconds);
}

void LoadingView::say(const std::string& words) {
    if (words_) words_->removeFromParent();
    if (words.empty()) return;
    Label* const line = ui::label(words, {.size = "size1"});
    const Size size = line->getContentSize();
    // The box leaves 20 on the left and right and 10 above and below: a line of 200 by 30 gets one
    // of 240 by 50.
    words_ = ui::add(shade_.get(), ColourLayer::create({0, 0, 0}, 180, {size.width + 40, size.height + 20}),
                     {.at = {0, -90}, .from = Centre, .anchor = Centre}); // what lies below may be texts, too
    ui::add(words_.get(), line, {.from = Centre, .anchor = Centre});
}

void LoadingView::callBack() {
    LoadingMgr::shared()->timeout();
}
