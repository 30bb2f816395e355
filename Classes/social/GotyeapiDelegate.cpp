/*
 * Connects the voice kit with the game's chat. The kit is driven by tick() in each frame and
 * reports back through the listener's methods. Voice messages, received or recorded, go through
 * keep(), which stores them and sends their number in a local event; getMessage() turns that
 * number back into the message. room_ is where the player speaks, and it is entered again at
 * login.
 */
#include "Classes/social/GotyeapiDelegate.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "engine/scene/scheduler.h"
#include "rules/ChatRules.h"

#include <algorithm>

using namespace gotyeapi;

namespace {

constexpr struct {
    int tab, room, channel;
} kRooms[] = {
    {13, GotyeapiDelegate::World, chat::kWorld},
    {16, GotyeapiDelegate::Country, chat::kCountry},
    {19, GotyeapiDelegate::Region, chat::kRegion},
    {22, GotyeapiDelegate::Legion, chat::kLegion},
};

const auto initialised = hooks::GotyeapiDelegate::init.answer([] {
    constexpr char kEdition[] = "com.velmoran.rnvt.android.chs.qz"; // the service knows the game by it
    GotyeAPI::getInstance()->init(DataConfig::shared()->getVoice_App_Key(), kEdition);
});
const auto loggedIn = hooks::GotyeapiDelegate::login.answer([](const std::string& name) {
    // Asked for first so that the listener is in place before the login it is to hear of.
    GotyeapiDelegate::shared();
    GotyeAPI::getInstance()->login(name);
});
const auto loggedOut = hooks::GotyeapiDelegate::logout.answer([] { GotyeAPI::getInstance()->logout(); });

} // namespace

void GotyeapiDelegate::initInstance() {
    GotyeAPI::getInstance()->addListener(this);
    engine::scheduler().everyFrame({this, &GotyeapiDelegate::tick});
}

GotyeapiDelegate::~GotyeapiDelegate() {
    GotyeAPI::getInstance()->removeListener(this);
}

void GotyeapiDelegate::tick() {
    GotyeAPI::getInstance()->tick();
}

// --- rooms

void GotyeapiDelegate::enter_room(int room) {
    if (room == Unchanged) return;
    room_ = room;
    const GotyeRoom entered(room);
    if (!GotyeAPI::getInstance()->isInRoom(entered)) GotyeAPI::getInstance()->enterRoom(entered);
}

// Tab 10 gives the present room and tab 16 gives Country. A tab without a row, such as 25, gives
// Unchanged, which enter_room() passes over.
int GotyeapiDelegate::getRoomByType(int tab) const {
    constexpr int kAll = 10;
    if (tab == kAll) return room_;
    const auto* const row = std::ranges::find(kRooms, tab, [](const auto& one) { return one.tab; });
    return row == std::end(kRooms) ? Unchanged : row->room;
}

int GotyeapiDelegate::getTypeByRoom(int room) {
    const auto* const row = std::ranges::find(kRooms, room, [](const auto& one) { return one.room; });
    // An id that is none of the four rooms counts as a whisper.
    return row == std::end(kRooms) ? int(chat::kWhisper) : row->channel;
}

void GotyeapiDelegate::onLogin(int) {
    for (const int room : {room_, int(Country), int(Region), int(Legion)}) {
        GotyeAPI::getInstance()->enterRoom(GotyeRoom(room));
    }
}

// --- messages

GotyeMessage* GotyeapiDelegate::getMessage(int number) {
    return number >= 1 && size_t(number) <= messages_.size() ? &messages_[size_t(number) - 1] : nullptr;
}

void GotyeapiDelegate::keep(const GotyeMessage& message, const std::string& sender, int room) {
    // The number sent is the size after adding, so the first message is 1 and lies at index 0. A
    // deque keeps its elements in place when it grows at the end, so pointers from getMessage()
    // stay valid.
    messages_.push_back(message);
    SFGameSimulator::sendLocal(LocalMessage::VoiceArrived, ::text("GotyeapiDelegate_Voice"), sender,
                               int(messages_.size()), getTypeByRoom(room));
}

void GotyeapiDelegate::onReceiveMessage(const GotyeMessage& message, bool& downloads) {
    if (message.kind == GotyeMessage::Voice) keep(message, message.sender.name, message.receiver.id);
    downloads = true;
}

void GotyeapiDelegate::onStopTalk(int, const GotyeMessage* message, bool& cancels) {
    cancels = GlobalData::shared()->getcancleTalk();
    // Past this line, a message that isn't cancelled is there to be kept. A cancelled one is not
    // kept, but its recording is still reported as ended.
    if (!cancels && !message) return;
    if (!cancels) keep(*message, gameWorld()->getModelPlayerInfo()->getNickName(), room_);
    SFGameSimulator::sendLocal(LocalMessage::RecordingEnded);
}
