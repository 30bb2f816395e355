/*
 * Shows the lines that the chat's message manager holds and sends what the player types. Two
 * choices run side by side: crtChannel_, the channel that is read, and area_, where his words go.
 * chooseTab() sets the first and mostly the second too; the list of areas sets only the second,
 * through updateChatArea(). Words go out in filterChatContent() and stay in the field until
 * receiveLine() hears them come back, which then has showLines() bring the list up to date. The
 * list, tabs and input row must be built before either choice is made, as both write to them.
 */
#include "Classes/social/ChatRoomView.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/social/ChatCell.h"
#include "Classes/social/ChatNodeView.h"
#include "Classes/social/FaceView.h"
#include "Classes/social/GotyeapiDelegate.h"
#include "Classes/social/ModelChatMessage.h"
#include "Classes/social/QuestionTab.h"
#include "Classes/social/TalkButtonView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/ChatLines.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

#include <ranges>

using namespace engine;
using namespace ui;

namespace {

REGISTER_SCREEN(ChatRoomView);

constexpr float kRow = 74, kTabs = 86; // the rows below and above the lines
constexpr Size kEntry{90, 60};         // of the list of channels
constexpr float kLeft = 9;             // where that stands
constexpr ButtonLook kTab{"chat_area_normal.png", "chat_area_down.png"},
    kChosenTab{"chat_area_down.png", "chat_area_down.png"};

// Where the player's words go.
enum Area { World, Country, Region, Legion, Whisper, HelpDesk, Unchanged };
// The rows stand in the order of Area, which is the index into them. Unchanged has no row, so it
// must not reach updateChatArea(); chooseTab() checks for it.
constexpr struct {
    const char* name;
    Colour colour;
    int channel;
    const char* heard; // by whom
} kAreas[] = {
    {"ChatDef_World ", {0, 255, 191}, chat::kWorld, "ChatRoomView_ToWorld"},
    {"ChatDef_Country ", {255, 184, 39}, chat::kCountry, "ChatRoomView_ToCountry"},
    {"ChatDef_Region ", {122, 243, 61}, chat::kRegion, "ChatRoomView_ToRegion"},
    {"ChatDef_Legion ", {242, 106, 40}, chat::kLegion, "ChatRoomView_ToLegion"},
    {"ChatDef_Whisper ", {247, 179, 193}, chat::kWhisper, "ChatRoomView_ToOne"},
    {"ChatDef_CustomerService ", {240, 120, 200}, 0, ""},
};

// chooseTab() gets the index of a row here, not its tag. The first row must stay the one for all
// channels, as init() opens the room with tab 0.
constexpr struct {
    int tag; // the voice chat knows it, too
    const char* name;
    int channel;
    Area area;
} kChannels[] = {
    {10, "ChatRoomView_All", -1, Unchanged},
    {13, "ChatRoomView_World", chat::kWorld, World},
    {16, "ChatRoomView_Country", chat::kCountry, Country},
    {19, "ChatRoomView_Zone", chat::kRegion, Region},
    {22, "ChatRoomView_Legion", chat::kLegion, Legion},
    {25, "ChatRoomView_Private", chat::kWhisper, Whisper}, // what is written there is not for the world
};

// When the player has last spoken where, by the server's clock. Closing the room doesn't make him forget.
struct LastWords : Singleton<LastWords> {
    // One entry for each area from World to Whisper, with HelpDesk serving as their count. That is
    // enough because area_ never becomes HelpDesk: areaCallBack() leaves before it would be set.
    int64_t at[HelpDesk] = {};
};

const auto whispers = hooks::ChatRoomView::initLayer.answer([](const std::string& nickname) {
    ChatRoomView* const room = ChatRoomView::getOpen();
    (room ? room : ChatRoomView::open())->slChat_(nickname);
});
// The caller's value stays as it was when no room is open, and also in the tab of all channels,
// where the room's own channel is -1.
const auto tells = hooks::ChatRoomView::getCrtChannel.answer([](int& channel) {
    const ChatRoomView* const room = ChatRoomView::getOpen();
    if (room && room->getCrtChannel() >= 0) channel = room->getCrtChannel();
});

ModelChatMessage* model() {
    return gameWorld()->getModelChatMessage();
}

} // namespace

ChatRoomView* ChatRoomView::getOpen() {
    for (const Ref<Node>& child : scenes()->getCurrentScene()->getChildren()) {
        if (auto* const room = dynamic_cast<ChatRoomView*>(child.get())) return room;
    }
    return nullptr;
}

ChatRoomView* ChatRoomView::open() {
    ChatNodeView::removeChatNode();
    return static_cast<ChatRoomView*>(ActiveOption::openOver("ChatRoomView", SceneOrder::OverWindows));
}

bool ChatRoomView::init() {
    constexpr uint8_t kDim = 242;
    constexpr int kWorldLevel = 30;
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Buttons);
    // Read before the music stops, since the destructor needs the name to start it again.
    music_ = AudioManager::shared()->getMusic();
    AudioManager::shared()->stopMusic(); // voices are to be heard
    GotyeapiDelegate::shared()->enter_room(GotyeapiDelegate::World);

    add(this, ColourLayer::create({0, 0, 0}, kDim, adapterGetScreenSize()));
    Node* const frame = add(this, Node::create(), {.at = adapterGetdScnVisibleOrigin()});
    frame->setContentSize(adapterGetVisibleSize());
    const Size seen = adapterGetVisibleSize();
    list_ = SFRoll::rollWithViewSize({seen.width - 20, seen.height - kRow - kTabs});
    list_->setFormBottomToTop(true);
    list_->setReachBottom({this, &ChatRoomView::reachBottom});
    add(frame, list_.get(), {.at = {10, kRow}, .anchor = DownLeft});
    addTabs(frame);
    addInput(frame);
    talk_ = add(this, TalkButtonView::create());
    // A player at level 12 without VIP starts in Region; with VIP level 1, or from level 30 on, he
    // starts in World. The tab chosen next is Unchanged and leaves this alone.
    updateChatArea(player()->getLevel() >= kWorldLevel || player()->getVipLevel() > 0 ? World : Region);
    chooseTab(0);
    model()->hearWhispers();

    notify_.addObserver(messages.speak, this, &ChatRoomView::receiveLine,            //
                        LocalMessage::ChatChanged, this, &ChatRoomView::updateModel, //
                        LocalMessage::CloseChat, this, &ChatRoomView::closeCCWinForm);
    return true;
}

ChatRoomView::~ChatRoomView() {
    AudioManager* const audio = AudioManager::shared();
    // Music that something else has started meanwhile is left playing.
    if (!music_.empty() && audio->getMusic().empty()) audio->playMusic(music_, true);
}

void ChatRoomView::closeCCWinForm() {
    removeFromParent();
    ChatNodeView::addChatNode();
}

bool ChatRoomView::keyBackClicked() {
    // The children of areas_ are the only record of whether the list of areas is open; turnAreas()
    // asks in the same way.
    if (areas_->getChildren().empty()) return CCWinForm::keyBackClicked();
    showArea(false);
    return true;
}

// --- the channel that is read

void ChatRoomView::addTabs(Node* frame) {
    constexpr float kFirst = 80, kStep = 142, kMiddle = 40;
    constexpr Style kCaption{.font = "font2", .size = "size2", .colour = "color4"};
    for (const auto& channel : kChannels) {
        // The size is read before the new tab is in, so it is that tab's own index; afterwards the
        // index is size minus one. The third tab passes 2 to chooseTab() and stands at 80 + 142 *
        // 2 = 364.
        tabs_.emplace_back(
            button(kTab, channel.name, {this, &ChatRoomView::chooseTab, tabs_.size()}, kCaption));
        add(frame, tabs_.back().get(),
            {.at = {kFirst + kStep * float(tabs_.size() - 1), -kMiddle}, .from = UpLeft, .tag = channel.tag});
    }
    add(frame, button(kCloseButton, {static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm}),
        {.at = {-40, -kMiddle}, .from = UpRight});
}

void ChatRoomView::chooseTab(size_t tab) {
    const auto& channel = kChannels[tab];
    const bool leavesWhispers = crtChannel_ == chat::kWhisper && channel.area == Unchanged;
    // Must come before updateChatArea() overwrites area_. A second tap on the tab of whispers
    // doesn't count as entering it, or Whisper itself would be remembered as the place he came
    // from.
    if (channel.area == Whisper && crtChannel_ != chat::kWhisper) before_ = {area_, field_->getString()};
    for (size_t i = 0; i < tabs_.size(); ++i) setLook(tabs_[i], i == tab ? kChosenTab : kTab);
    model()->getChatMsgMgr().clearSystemMessage();
    crtChannel_ = channel.channel;
    model()->setchannel_(crtChannel_);
    // The partner is looked up first, because updateChatArea() writes his name on the selector and
    // into the field's placeholder.
    if (channel.area == Whisper) takeLastPartner();
    if (channel.area != Unchanged) updateChatArea(channel.area);
    // Whoever has only read there, or said it, speaks where he spoke before; a whisper begun there stays one.
    const std::string words = field_->getString();
    // Only the tab of all channels needs this, as the others bring their own area. Someone who
    // spoke in Country, looked at his whispers and goes on to that tab with an empty field speaks
    // in Country again; with new words in the field he stays in Whisper.
    if (leavesWhispers && area_ == Whisper && (words.empty() || words == before_.words))
        updateChatArea(before_.area);
    talk_->setVisible(crtChannel_ != chat::kWhisper);
    // The tab of all channels gets the present voice room back, and the tab of whispers gets
    // Unchanged, which enter_room() ignores. So neither of them moves the player's voice
    // elsewhere.
    GotyeapiDelegate::shared()->enter_room(GotyeapiDelegate::shared()->getRoomByType(channel.tag));
    // Comes before showLines(), which asks whether the list is at its end and otherwise would
    // leave waiting lines out.
    scrollToNewest();
    showLines();
    if (channel.area == Legion && player()->getLegionId() < 1)
        systemChatContent(player()->getLevel() < opening::kLegions
                              ? text("ChatRoomView_LegionsLater", opening::kLegions)
                              : text("ChatRoomView_FindLegion"));
}

// Whom he has named himself stays until a whisper comes or goes, and whoever is written to until the words
// are gone.
void ChatRoomView::takeLastPartner() {
    ChatMsgMgr& lines = model()->getChatMsgMgr();
    lines.addWaitQueue(); // he is about to read it
    const bool isWriting = area_ == Whisper && !whisperName_.empty() && !field_->getString().empty();
    if (!isNamed_ && !isWriting) {
        // Each line overwrites the one before, so the last line with a partner decides. For the
        // player's own whisper that is the receiver, for another's the sender. If no line names
        // one, the old name stays.
        for (const ChatMessage& line : lines.getChatContentByType(chat::kWhisper)) {
            const std::string& partner =
                line.realName == player()->getNickName() ? line.receiverNickName : line.realName;
            if (!partner.empty()) whisperName_ = partner;
        }
    }
}

void ChatRoomView::scrollToNewest() {
    list_->rollToBottom();
}

void ChatRoomView::reachBottom() {
    if (model()->getChatMsgMgr().addWaitQueue()) updateModel();
}

void ChatRoomView::updateModel() { // many lines may come at once
    scheduleOnce({this, &ChatRoomView::showLines}, 0);
}

// Whoever reads older lines is not disturbed: new ones wait below, and what he reads stays where it is.
void ChatRoomView::showLines() {
    ChatMsgMgr& lines = model()->getChatMsgMgr();
    const bool isAtEnd = list_->isReachBottom();
    if (isAtEnd) lines.addWaitQueue();
    const ChatMsgMgr::Lines now = lines.getChatContentByType(crtChannel_);
    // Finds how many lines have dropped off the front since the last call. With A B C shown and B
    // C D now, dropping one leaves B C on both sides: one cell goes and only D is built. When
    // nothing matches, as after a change of channel, all are dropped, both sides are empty and the
    // loop ends.
    size_t gone = 0;
    while (!std::ranges::equal(shown_ | std::views::drop(gone), now | std::views::take(shown_.size() - gone)))
        ++gone;
    cells_.erase(cells_.begin(), cells_.begin() + int(gone));

    float added = 0;
    // Starts behind the cells that were kept, so cells_[i] must belong to now[i]. That is why a
    // line without a cell still takes an empty place in cells_.
    for (size_t i = cells_.size(); i < now.size(); ++i) {
        cells_.emplace_back(ChatCell::chatItemCell(now[i], 0, this));
        if (cells_.back()) added += cells_.back()->getContentSize().height;
    }
    shown_ = now;

    Node* const page = Node::create();
    Size size{list_->getContentSize().width, 0};
    // Heights are counted from the bottom, so the newest line comes first, at 0, and the older
    // ones are stacked above it.
    for (const Ref<Node>& cell : cells_ | std::views::reverse) {
        if (!cell) continue;
        add(page, cell.get(), {.at = {0, size.height}, .anchor = DownLeft});
        size.height += cell->getContentSize().height;
    }
    page->setContentSize(size);
    const Point place = list_->getRollPosition();
    list_->removeNodes();
    list_->setCellSize(size);
    list_->addNode(page);
    // New lines push the older ones up by their own height. If 90 were added, the position goes
    // down by 90 and the same lines stay in view. Lines dropped at the top need no correction,
    // since they lie above everything else.
    list_->setRollPosition(isAtEnd ? place : place - Point{0, added});
}

// --- the channel that is spoken in

void ChatRoomView::addInput(Node* frame) {
    constexpr float kMiddle = 36;
    selector_ = add(
        frame,
        MenuItemSprite::create(panel("chat_area_bg.png", kEntry), nullptr, {this, &ChatRoomView::turnAreas}),
        {.at = {kLeft, kMiddle}, .anchor = MiddleLeft, .tag = 2});
    areaName_ = add(selector_.get(), label("", {.size = "size3"}), {.from = Centre, .anchor = Centre});
    areas_ = add(frame, Node::create(), {.at = {kLeft, kMiddle - kEntry.height / 2}, .z = 10});

    field_ = add(frame, field(kEntry, {.ground = "chat_input.png", .maxLength = chat::kLongest}),
                 {{0, kMiddle}}); // see updateChatArea()
    field_->setConfirmed({this, &ChatRoomView::filterChatContent});
    add(frame, button({"face_01.png"}, {this, &ChatRoomView::openFaces}),
        {.at = {-210, kMiddle}, .from = DownRight, .tag = 4});
    add(frame, button(kRedButton, "ChatRoomView_Btn_Send", {this, &ChatRoomView::filterChatContent}),
        {.at = {-90, kMiddle}, .from = DownRight, .tag = 9});
}

// All of them, over the row where he writes: he still sees who is speaking. A tap beside them changes
// nothing.
void ChatRoomView::showArea(bool shows) {
    constexpr Size kArea{104, kEntry.height};
    areas_->removeAllChildren();
    if (!shows) return;
    // Lies under the entries and catches the taps beside them. areas_ stands at 9, 6 in the frame,
    // so an offset of -9, -6 brings this item back to the frame's corner, from where it covers the
    // whole visible size.
    MenuItem* const beside = MenuItem::create({this, &ChatRoomView::turnAreas});
    beside->setContentSize(adapterGetVisibleSize());
    add(areas_.get(), {{beside, {.at = Point() - areas_->getPosition(), .anchor = DownLeft}},
                       {panel("chat_area_bg.png", {kArea.width * float(std::size(kAreas)), kArea.height}),
                        {.anchor = DownLeft}}});
    for (int area = World; area <= HelpDesk; ++area) {
        MenuItem* const entry = MenuItem::create({this, &ChatRoomView::areaCallBack, area});
        entry->setContentSize(kArea);
        Label* const name = fitWidth(label(kAreas[area].name), kArea.width - 12);
        name->setColor(kAreas[area].colour);
        add(entry, name, {.from = Centre, .anchor = Centre});
        add(areas_.get(), entry,
            {.at = {kArea.width * float(area), 0}, .anchor = DownLeft, .tag = 100 + area});
    }
}

void ChatRoomView::areaCallBack(int area) {
    showArea(false);
    if (area == HelpDesk) {
        QuestionTab::switchHelpDesk();
        return closeCCWinForm();
    }
    updateChatArea(area);
    if (area == Whisper) askForPartner();
}

void ChatRoomView::askForPartner() {
    nameDialog_ = DialogueView::getChatDialogWitheTextInput("ChatRoomView_InputNickName",
                                                            {this, &ChatRoomView::setNickName});
    addChild(nameDialog_, 100);
}

void ChatRoomView::setNickName() {
    // The text must be read before the dialogue is removed. An empty name leaves the partner as he
    // was.
    const std::string name = TarroShare::Trim(nameDialog_->getTextFieldString());
    nameDialog_->removeFromParent();
    if (!name.empty()) slChat_(name);
}

// isNamed_ keeps takeLastPartner() from replacing this name with that of an older whisper.
// receiveLine() lifts it with the next whisper. The name must be set before updateChatArea(),
// which shows it.
void ChatRoomView::slChat_(const std::string& nickname) {
    whisperName_ = nickname;
    isNamed_ = true;
    updateChatArea(Whisper);
    field_->startTyping();
}

void ChatRoomView::updateChatArea(int area) {
    area_ = area;
    const bool isNamed = area == Whisper && !whisperName_.empty();
    areaName_->setString(isNamed ? whisperName_ : text(kAreas[area].name));
    areaName_->setColor(kAreas[area].colour);
    field_->setPlaceholder(
        text("ChatRoomView_EnterTheWordsYouWant ", isNamed ? whisperName_ : text(kAreas[area].heard)));

    // A name is shown whole, and the field has the rest of the row.
    constexpr float kMargin = 8, kWidest = 240, kBesideField = 254;
    // A name 150 wide asks for 166 and gets it; one of 40 gets the least, 90; one of 300 is held
    // at 240 and shrunk to 224. With 166 the field begins at 9 + 166 + 7 = 182 and ends 254 before
    // the right edge. Its size is set before its position, which is counted from its middle.
    const float wanted = isNamed ? areaName_->getContentSize().width + 2 * kMargin : 0;
    const Size size{std::clamp(wanted, kEntry.width, kWidest), kEntry.height};
    selector_->setNormal(panel("chat_area_bg.png", size));
    fitWidth(areaName_, size.width - 2 * kMargin);
    areaName_->setPosition(size.width / 2, size.height / 2);
    const float left = kLeft + size.width + 7;
    field_->setContentSize({field_->getParent()->getContentSize().width - kBesideField - left, 60});
    field_->setPosition(left + field_->getContentSize().width / 2, field_->getPosition().y);
}

// --- what is said

void ChatRoomView::openFaces() {
    addChild(FaceView::_node(this), 200);
}

void ChatRoomView::setTextFieldString(const std::string& text) {
    field_->setString(field_->getString() + text);
}

void ChatRoomView::filterChatContent() {
    const std::string words = TarroShare::Trim(field_->getString());
    const int channel = kAreas[area_].channel;
    const int pause = chat::getPause(channel, player()->getLevel(), player()->getVipLevel());
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    // A reference, so that the assignment below is remembered for this area alone, even after the
    // room has closed.
    int64_t& last = LastWords::shared()->at[area_];
    // The send button and the field's confirmation both lead here; while an answer is awaited, a
    // second call does nothing.
    if (answer_.isAwaited()) return;
    if (words.empty()) return systemChatContent("ChatRoomView_ChatMsg");
    if (TarroShare::getStrLength(words) > chat::kLongest)
        return systemChatContent("ChatRoomView_SpeakNoMoreThan50Words");
    if (area_ == Whisper && whisperName_.empty() && crtChannel_ == chat::kWhisper) return askForPartner();
    if (pause < 0) return systemChatContent("ChatRoomView_Vip30worldSpeak");
    if (chat::isTooFast(pause, last, now)) return systemChatContent("ChatRoomView_SpeakTooFast");
    // Set only after every check has passed, so a refused attempt doesn't start the pause anew.
    last = now;
    sent_ = words;
    const bool isNamed = area_ == Whisper && !whisperName_.empty();
    answer_.ask({}, messages.speak, channel, isNamed ? Json::Value(whisperName_) : Json::Value(), words);
}

// In the tab that is open, whatever the words were for.
void ChatRoomView::systemChatContent(const Text& notice) {
    model()->getChatMsgMgr().addMessage(
        {.type = crtChannel_, .isSysMessage = true, .temporary = true, .content = notice.shown});
    scrollToNewest();
    showLines();
}

void ChatRoomView::receiveLine(SFActionEvent* event) {
    const int number = event->getStatus(); // of the line, or why there is none
    const bool isSaid = number >= 0 && number < chat::kNews;
    // The last digit of a line's number is compared with the channel. After a whisper,
    // takeLastPartner() may choose the partner again.
    if (isSaid && number % 10 == chat::kWhisper) isNamed_ = false;
    const bool isOwn = isSaid && json::text(event->getArgument(1)) == player()->getNickName();
    if (isOwn && !sent_.empty()) {
        // sent_ was trimmed, so the field is trimmed for the comparison. If he sent "hi" and has
        // since typed on to "hi there", the field keeps it all.
        if (TarroShare::Trim(field_->getString()) == sent_) field_->setString("");
        sent_.clear();
        scrollToNewest();
    }
    if (number == chat::kImpossible) FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    model()->hearWhispers();
    updateModel();
}
