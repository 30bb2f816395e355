#include "Classes/runtime/LoadingMgr.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFSceneMgr.h"
#include "Classes/runtime/Silence.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;

namespace {

constexpr char kScene[] = "LoadingView";
constexpr int kZOrder = 1000;
constexpr float kSeconds = 30;

// Requests from first to last; the first one's reply, from which the others go on.
constexpr struct {
    int first, last, reply;
} kAwaited[] = {
    {12, 12, 112},       {201, 205, 10201},   {300, 300, 10300},   {400, 400, 10400},   {403, 403, 10401},
    {405, 406, 10402},   {407, 407, 10403},   {450, 457, 10450},   {500, 506, 10500},   {507, 508, 10509},
    {510, 511, 10512},   {512, 512, 10500},   {513, 517, 10515},   {600, 601, 10600},   {602, 602, 10603},
    {603, 603, 10605},   {700, 700, 10701},   {800, 806, 10800},   {807, 811, 10811},   {812, 816, 10817},
    {817, 822, 10824},   {900, 900, 10900},   {901, 903, 10902},   {1000, 1000, 11000}, {1001, 1003, 11003},
    {1100, 1103, 11100}, {1200, 1203, 11200}, {1204, 1204, 11200}, {1205, 1207, 11204}, {1300, 1312, 11300},
    {1400, 1405, 11400}, {1500, 1505, 11500}, {1600, 1602, 11600}, {1700, 1720, 11700}, {1800, 1800, 11800},
    {1900, 1900, 11900}, {1901, 1902, 11902}, {2000, 2008, 12000}, {2100, 2101, 12100}, {2200, 2202, 12200},
    {2300, 2301, 12300}, {2400, 2400, 12400}, {2500, 2501, 12500}, {2600, 2605, 12600}, {2700, 2701, 12700},
    {2800, 2806, 12800}, {3100, 3110, 13100}, {3300, 3310, 13300}, {3312, 3313, 13312}, {3315, 3315, 13316},
};

SFSceneMgr* scenes() {
    return SFGameSimulator::shared()->getSceneMgr();
}

} // namespace

int LoadingMgr::getAwaitedReply(int request) {
    if (request == kConnect || request == kHttp || request == kAppStore) return request;
    for (const auto& [first, last, reply] : kAwaited) {
        if (request >= first && request <= last) return reply + request - first;
    }
    return 0;
}

void LoadingMgr::waitRespond(int id) {
    const int reply = getAwaitedReply(id);
    if (!reply) return;
    SFGameScene* scene = scenes()->getScene(kScene);
    const bool isShown = scene->getParent();
    if (!isShown) pending_.clear(); // given up with the screen that they were awaited on
    pending_.insert(reply);
    if (isShown) return;

    scene->removeAllChildren();
    LoadingView* view = LoadingView::create();
    scene->addChild(view);
    view->playLoading(kSeconds);
    view_ = view;
    scenes()->coverWith(kScene, kZOrder);
}

void LoadingMgr::recvRespond(int id) {
    late_.erase(id);
    if (pending_.erase(id) && pending_.empty()) reset();
}

void LoadingMgr::waitAppStore(const std::string& words, const Callback& unanswered) {
    waitRespond(kAppStore);
    view_->say(words);
    unanswered_ = unanswered;
    scheduler().once(kSeconds, unanswered);
}

void LoadingMgr::recvAppStore() {
    scheduler().stop(std::exchange(unanswered_, {}));
    if (view_) view_->say("");
    recvRespond(kAppStore);
}

void LoadingMgr::timeout() {
    late_ = pending_;
    for (const int own : {kConnect, kHttp, kAppStore}) late_.erase(own); // they count their own time
    if (late_.empty()) return;
    for (const int id : late_) log("no reply %d within %.0f s", id, kSeconds);
    giveUp();
}

void LoadingMgr::giveUp() {
    constexpr int kLoginReply = 112; // nothing is ordered before it: he may knock again
    if (!late_.contains(kLoginReply) && !Silence::shared()->isOver({this, &LoadingMgr::giveUp})) return;
    const size_t awaited = pending_.size();
    for (const int id : std::exchange(late_, {})) pending_.erase(id);
    if (pending_.size() < awaited) FlyWordView::showFlyWord("LoadingMgr_ObtainDataFail");
    if (pending_.empty()) reset();
}

void LoadingMgr::reset() {
    pending_.clear();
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
    words_ = ui::add(shade_.get(), ColourLayer::create({0, 0, 0}, 180, {size.width + 40, size.height + 20}),
                     {.at = {0, -90}, .from = Centre, .anchor = Centre}); // what lies below may be texts, too
    ui::add(words_.get(), line, {.from = Centre, .anchor = Centre});
}

void LoadingView::callBack() {
    LoadingMgr::shared()->timeout();
}
