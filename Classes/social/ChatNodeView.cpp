#include "Classes/social/ChatNodeView.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/social/ChatCell.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/social/GotyeapiDelegate.h"
#include "Classes/social/ModelChatMessage.h"
#include "Classes/ui/FieldBars.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/Words.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"

#include <ranges>

using namespace engine;
using namespace ui;

namespace {

constexpr int kTag = 6;

const auto added = hooks::ChatNodeView::addChatNode.answer(ChatNodeView::addChatNode);
const auto addedByLayer = hooks::ChatNodeView::addChatNodeByLayer.answer(ChatNodeView::addChatNodeByLayer);
const auto returned = hooks::ChatNodeView::returnToItsLayer.answer(ChatNodeView::returnToItsLayer);
const auto removed = hooks::ChatNodeView::removeChatNode.answer(ChatNodeView::removeChatNode);
const auto touched = hooks::ChatNodeView::setIsTouchPriority.answer(ChatNodeView::setIsTouchPriority);

bool isCity() { // its bar has a button for the chat
    return scenes()->isAt("castleScene");
}

ModelChatMessage* model() {
    return gameWorld()->getModelChatMessage();
}

ChatMsgMgr& lines() {
    return model()->getChatMsgMgr();
}

// With all its words, in the room of those lines.
Node* tellWhisper(const ChatMessage& line, Size room) {
    constexpr Colour kPink{247, 179, 193}; // as in the chat room
    Label* const words =
        label(line.senderNickName + ": " + line.content, {.size = "size8", .box = {room.width, 0}});
    words->setColor(kPink);
    return fitHeight(words, room.height);
}

} // namespace

// --- for other screens

ChatNodeView* ChatNodeView::getShared_() {
    const Node* const scene = scenes()->getCurrentScene();
    return scene ? scene->getChildByTag<ChatNodeView>(kTag) : nullptr;
}

void ChatNodeView::addChatNode() {
    if (!getShared_()) {
        scenes()->getCurrentScene()->addChild(create(), SceneOrder::Windows, kTag);
        returnToItsLayer();
    }
    getShared_()->setVisible(true);
}

// Three rows of armies gather in the corner below it.
void ChatNodeView::addChatNodeByLayer(int z) {
    constexpr float kArmies = 186;
    addChatNode();
    getShared_()->moveTo(z, kArmies * adapterGetScaleY());
}

void ChatNodeView::returnToItsLayer() {
    if (ChatNodeView* const strip = getShared_()) strip->moveTo(SceneOrder::Windows, 0);
}

void ChatNodeView::moveTo(int z, float height) {
    height_ = height;
    setZOrder(z);
    setPosition(adapterGetdScnVisibleOrigin() + Point{0, height});
    update(0);
}

void ChatNodeView::removeChatNode() {
    ChatNodeView* const strip = getShared_();
    if (!strip) return;
    strip->setVisible(false);
    strip->removeChatContent();
}

void ChatNodeView::setIsTouchPriority(int priority) {
    GlobalData::shared()->setChatNodeViewTouchPriority(priority);
    if (ChatNodeView* const strip = getShared_()) strip->button_->setTouchPriority(priority);
}

bool ChatNodeView::isSpeaking() {
    const ChatNodeView* const strip = getShared_();
    return strip && strip->preview_->isShown();
}

// --- what it shows

bool ChatNodeView::init() {
    const Callback open(this, &ChatNodeView::buttonCallBack);
    corner_ = add(this, Node::create());
    button_ = add(corner_.get(), button({"liaotian.webp"}, open), {{40, 40}});
    mark_ = add(button_.get(), picture("mai_num_bg1.png"), {.at = {-10, -10}, .from = UpRight});
    preview_ = add(corner_.get(), MenuItemSprite::create(nullptr, nullptr, open), {.anchor = DownLeft});
    lines_ = add(preview_.get(), Node::create());
    preview_->setVisible(false);
    button_->setTouchPriority(GlobalData::shared()->getChatNodeViewTouchPriority());
    scheduleUpdate();
    notify_.addObserver(messages.speak, this, &ChatNodeView::receiveLine,            //
                        LocalMessage::ChatChanged, this, &ChatNodeView::receiveLine, //
                        LocalMessage::VoiceArrived, this, &ChatNodeView::receiveVoice);
    return true;
}

// The windows of a map lie below it, and nobody wants it there, nor the button while somebody speaks or asks
// above them.
void ChatNodeView::update(float dt) {
    const Node* const window = touches().getUppermostWindow();
    const bool isOver = isUncovered();
    corner_->setVisible(!isOver || !dynamic_cast<const SFForm*>(window));
    button_->setVisible(isOver && !hasBar());
    mark_->setVisible(attention::isWhispered);
    if (whisper_) keepWhisper(dt);
    if (isWhisperDue()) showToTwoChatContent();
}

bool ChatNodeView::isUncovered() const {
    const Node* const window = touches().getUppermostWindow();
    return !window || window->isBehind(this);
}

// A chest may open over it before he has read it: then it comes once more.
void ChatNodeView::keepWhisper(float dt) {
    constexpr float kEnough = 3;
    read_ += dt;
    if ((isUncovered() && corner_->isShown()) || read_ > kEnough) return;
    if (attention::isWhispered && !model()->hasWhisper()) model()->giveBack(*whisper_);
    removeChatContent();
}

// It waits until nothing lies over the strip.
bool ChatNodeView::isWhisperDue() const {
    return attention::isWhispered && corner_->isShown() && !touches().isCurtainDown() && isUncovered() &&
           model()->hasWhisper();
}

bool ChatNodeView::hasBar() const {
    return isCity() && height_ == 0; // a battlefield hides it
}

void ChatNodeView::buttonCallBack() {
    ChatRoomView::open();
}

// Many may come at once: they are shown together. While the strip is hidden the lines wait for the chat room.
void ChatNodeView::receiveLine() {
    if (isShown()) scheduleOnce({this, &ChatNodeView::showToTwoChatContent}, 0);
}

void ChatNodeView::receiveVoice(SFActionEvent* event) {
    const gotyeapi::GotyeMessage* const message =
        GotyeapiDelegate::shared()->getMessage(json::integer(event->getArgument(2)));
    if (!message || getShared_() != this) return;
    ChatMessage line{.type = json::integer(event->getArgument(3))};
    line.senderNickName = json::text(event->getArgument(1));
    line.content = json::text(event->getArgument(0));
    line.gotyemessage = message;
    lines().addMessage(line);
    SFGameSimulator::sendLocal(LocalMessage::ChatChanged);
}

ChatNodeView::Room ChatNodeView::getRoom() const {
    constexpr Point kBesideButton{76, 0}, kBesideRaid{236, 0}, kAboveBar{0, 76};
    if (height_ > 0) return {{360, kOrdersBar + 4 - height_}, 380, 1}; // between the armies of a field
    if (isCity()) return {kAboveBar, 560, 2};
    if (scenes()->isAt("resView")) // over the fields, beside what their colours mean
        return {{124, adapterGetVisibleSize().height - 84}, 560, 2};
    if (scenes()->isAt("battleScene")) return {kBesideButton, 560, 1}; // below the campaign's lowest armies
    if (scenes()->isAt("worldScene")) return {kBesideRaid, 560, 2};
    return {kBesideButton, scenes()->isAt("mineFightView") ? 310.0f : 560.0f, 2}; // up to the buttons there
}

void ChatNodeView::showToTwoChatContent() {
    constexpr float kSeconds = 3.5f, kForWhisper = 7, kRow = 32, kLeast = 300; // with its margins
    constexpr float kPatience = 0.5f;
    constexpr Point kFirst{20, 8};
    Room room = getRoom();
    if (isToldAt(
            {corner_->toWorld(room.at), {room.longest, kRow}})) // it would have to rise over other things
        return scheduleOnce({this, &ChatNodeView::showToTwoChatContent}, kPatience);
    float width = kLeast;
    lines().addWaitQueue();
    const std::optional<ChatMessage> whisper = isWhisperDue() ? model()->takeWhisper() : std::nullopt;
    if (!whisper && (whisper_ || model()->hasWhisper())) return; // nor is it told in part before
    whisper_ = whisper;
    read_ = 0;
    if (whisper) room.lines = std::max<size_t>(2, room.lines); // all its words can be read
    lines_->removeAllChildren();
    const ChatMsgMgr::Lines newest = whisper ? ChatMsgMgr::Lines{*whisper} : lines().getShown();
    for (const ChatMessage& line : newest | std::views::reverse) {
        const size_t count = lines_->getChildren().size();
        if (count == room.lines) break;
        if (line.temporary) continue;
        const Size all{room.longest - 2 * kFirst.x, kRow * float(room.lines) - kFirst.y};
        Node* const cell = whisper ? tellWhisper(line, all) : ChatCell::chatItemCell(line, all.width);
        if (!cell) continue;
        add(lines_.get(), cell, {.at = kFirst + Point{0, kRow * float(count)}, .anchor = DownLeft});
        width = std::max(width, cell->getScale() * cell->getContentSize().width + 2 * kFirst.x);
    }
    if (lines_->getChildren().empty()) return removeChatContent();
    lines_->setScale(std::min(1.0f, room.longest / width)); // for a very long name
    const float height = kRow * float(room.lines) + kFirst.y;
    const Size size{std::min(width, room.longest), height};
    preview_->setNormal(panel("chat_footback.9.png", size));
    preview_->setPosition(room.at);
    if (isCity()) // the town's signs can still be read
        preview_->setPosition(room.at + Point{0, findRise({corner_->toWorld(room.at), size},
                                                          wordsIn(scenes()->getCurrentScene(), this))});
    preview_->setVisible(true);
    scheduleOnce({this, &ChatNodeView::removeChatContent}, whisper_ ? kForWhisper : kSeconds);
}

void ChatNodeView::removeChatContent() {
    whisper_.reset();
    lines_->removeAllChildren();
    preview_->setVisible(false);
}
