#include "Classes/social/ScrollBroadcastView.h"

#include "Classes/runtime/Attention.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/social/ChatNodeView.h"
#include "Classes/social/ScrollBroadcast.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Words.h"
#include "engine/draw/softedges.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ScrollBroadcastView);

namespace {

constexpr float kFading = 60; // of the ground, at both ends: what stands beside it is no part of the line

// Where they run: they come out of nothing and go into it.
class Road : public Node {
public:
    void visit() override {
        constexpr float kMist = 50;
        const SoftEdges mist(getWorldBox(), kMist);
        Node::visit();
    }
};

} // namespace

bool ScrollBroadcastView::init() {
    if (!Layer::init()) return false;
    Node* ground = picture("scroll_boradcast_bg.png");
    const Size size = ground->getContentSize();
    setContentSize(size);
    add(this, ground, {.from = Centre});
    line_ = make<Road>();
    line_->setContentSize({size.width - 2 * kFading, size.height});
    line_->setClipping(true);
    add(this, line_.get(), {{kFading, 0}});
    words_ = add(line_, label("", {.colour = "scroll"}), {.from = MiddleRight, .anchor = MiddleLeft});
    end();
    scheduleUpdate();
    notify_.addObserver(messages.broadcastChanged, this, &ScrollBroadcastView::expectNews);
    return true;
}

void ScrollBroadcastView::setString(const std::string& text) {
    const Size size = line_->getContentSize();
    hasLine_ = true;
    words_->stopAllActions();
    words_->setString(text);
    words_->setPosition(size.width, size.height / 2);
    words_->runAction(
        act::sequence(act::moveBy(kScrollTime, {-size.width - words_->getContentSize().width, 0}),
                      act::call({this, &ScrollBroadcastView::end})));
    update(0);
}

// Under the title; in the castle on the buttons below, since the town's signs stand higher, and beside the
// adviser's card. On the campaign's maps at the lower edge: under the title stand armies.
Point ScrollBroadcastView::getPlace() const {
    constexpr float kOverButtons = 90, kUnderTitle = 96, kCard = 270, kChat = 90, kEdge = 6, kMines = 344;
    const Size seen = adapterGetVisibleSize();
    const float room = seen.width - getContentSize().width, middle = room / 2;
    const bool isAtMines = scenes()->isSceneNodeExist("mineFightView");
    const float right = isAtMines ? std::min(std::max(middle, kMines), room) : middle;
    const Point place = scenes()->isAt("castleScene")   ? Point{std::min(middle, room - kCard), kOverButtons}
                        : scenes()->isAt("battleScene") ? Point{std::min(kChat, room), kEdge}
                                                        : Point{right, seen.height - kUnderTitle};
    return adapterGetdScnVisibleOrigin() + place;
}

// The town's signs can still be read.
float ScrollBroadcastView::findRise() const {
    const Node* const scene = scenes()->getCurrentScene();
    return scenes()->isAt("castleScene") ? ui::findRise({getPlace(), getContentSize()}, wordsIn(scene)) : 0;
}

// In the castle, on the campaign's maps and at the fields the chat speaks at the same place, and so does who
// teaches him. An answer to what he has just done may stand anywhere.
void ScrollBroadcastView::update(float) {
    const bool isBesideChat =
        scenes()->isAt("castleScene") || scenes()->isAt("battleScene") || scenes()->isAt("resView");
    const bool waits = !hasLine_ || touches().getUppermostWindow() || attention::isOnLesson ||
                       isToldAt({getPlace() + Point{0, rise_}, getContentSize()}) ||
                       (isBesideChat && ChatNodeView::isSpeaking());
    if (!waits && !isVisible()) rise_ = findRise();
    setVisible(!waits);
    if (!waits) setPosition(getPlace() + Point{0, rise_});
    if (waits)
        actions().pause(words_.get());
    else
        actions().resume(words_.get());
}

void ScrollBroadcastView::end() {
    hasLine_ = false;
    setVisible(false);
}

// Many may come at once, and the page tells of all of them.
void ScrollBroadcastView::expectNews() {
    constexpr float kSeconds = 1;
    const Callback fetch(this, &ScrollBroadcastView::sendShowScrollNoticeRequest);
    if (!scheduler().isScheduled(fetch)) scheduleOnce(fetch, kSeconds);
}

void ScrollBroadcastView::sendShowScrollNoticeRequest() {
    HttpAsynchronousMgr::shared()->getNews(ServerInfoItem::getNoticeScroll(),
                                           {this, &ScrollBroadcastView::receive});
}

void ScrollBroadcastView::receive() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    if (http->getHttpCode() == 200) BroadcastMgr::shared()->loadData(json::parse(http->getResult()));
}
