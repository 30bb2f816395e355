/*
 * Builds one line of the chat as a node. init() sets the channel, the name and the words side by
 * side, or long words below the name, and sizes the cell by what it measures. Faces are taken out
 * of the words and laid as pictures over blanks, and a preview is shortened until it fits its
 * width. With a room given, the cell also gets a ground and links, whose taps read the stored copy
 * of the line to decide whom to look up or where to lead.
 */
#include "Classes/social/ChatCell.h"

#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/social/ChatFaces.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/system/voice.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr Style kStyle{.font = "font4", .size = "size2"};
constexpr float kGap = 6, kAround = 24; // between what stands in a line, and above and below its words
constexpr float kMargin = 14;           // in the room each line has a ground of its own
constexpr float kBelowName = 2;

struct Channel {
    const char* name;
    Colour colour;
};
// Indexed by the line's type, so the order has to follow the channel numbers in chat::; a type
// past the end gets no cell.
constexpr Channel kChannels[] = {
    {"ChatCell_System", {255, 255, 0}},   {"ChatCell_Whisper", {247, 179, 193}},
    {"ChatCell_Legion", {242, 106, 40}},  {"ChatCell_Region", {122, 243, 61}},
    {"ChatCell_Country", {255, 184, 39}}, {"ChatCell_World", {0, 255, 191}},
    {"ChatCell_Team", {0, 255, 191}},
};

Label* coloured(const std::string& words, Colour colour, Size box = {}) {
    Style style = kStyle;
    style.box = box;
    Label* const made = label(words, style);
    made->setColor(colour);
    return made;
}

// A whisper that the player sent himself bears his own name in realName; the name shown and looked
// up is then the receiver's.
bool isOwnWhisper(const ChatMessage& line) {
    return line.type == chat::kWhisper && line.realName == player()->getNickName();
}

std::string speaker(const ChatMessage& line) {
    if (isOwnWhisper(line)) return text("ChatCell_SpeakTo", line.receiverNickName);
    if (line.type == chat::kWhisper && !line.isSysMessage)
        return text("ChatCell_SpeakToYou", line.senderNickName);
    return line.senderNickName.empty() ? "" : line.senderNickName + ":";
}

Colour colourOf(const ChatMessage& line, const Channel& channel) {
    constexpr Colour kWhite{255, 255, 255}, kFirstAttack{134, 170, 176};
    if (!line.isSysMessage && line.type != chat::kSystem) return kWhite;
    // What the game itself tells of raids differs from its other news.
    const auto has = [&line](const char* words) {
        // The phrase is looked up in the text table first, so it is found only where the content
        // has that very wording.
        return line.content.find(text(words)) != std::string::npos;
    };
    if (has("ChatCell_TheFirstAttack")) return kFirstAttack;
    return has("ChatCell_TheWarOpenGroupAlready") ? kWhite : channel.colour;
}

bool isOfThing(const ChatMessage& line) { // an item or a hero
    return !line.equipmentStr.empty() || !line.generalStr.empty() || line.equipmentId > 0;
}

bool leadsSomewhere(const ChatMessage& line) {
    return isOfThing(line) || line.gotyemessage || !line.legionBattle.empty() || !line.reportStr.empty();
}

// A face stands over a Chinese blank, where a line may break, and others that stay behind it.
Label* withFaces(std::string_view words, Colour colour, Size box) {
    constexpr char kRoom[] = "　  ";
    constexpr float kSize = 28;
    struct Place {
        size_t byte;
        const ChatFaces::Face* face;
    };
    std::vector<Place> places;
    std::string shown;
    // Where no face begins, a single byte is copied, so longer characters pass through piece by
    // piece. A place is counted in shown, not in words, because the label holds shown: in
    // "a[smile]b" the face stands at byte 1. The loop ends because ChatFaces keeps no empty code.
    while (!words.empty()) {
        const ChatFaces::Face* const face = ChatFaces::shared()->startOf(words);
        if (face) places.push_back({shown.size(), face});
        shown += face ? std::string_view(kRoom) : words.substr(0, 1);
        words.remove_prefix(face ? face->code.size() : 1);
    }
    Label* const made = coloured(shown, colour, box);
    for (const Place& place : places) {
        const Point middle = made->placeOf(place.byte) + Point{kSize, made->getLineHeight()} * 0.5f;
        Sprite* const face = add(made, picture(place.face->picture), {middle});
        face->setScale(kSize / face->getContentSize().width);
    }
    return made;
}

// In one line, and no longer than that.
Label* inOneLine(std::string words, Colour colour, float width) {
    std::ranges::replace(words, '\n', ' ');
    // The bytes are cut in proportion to what sticks out: 100 bytes that measure 400 for a width
    // of 300 go down to 75 and are measured again. Taking at least 1 keeps the loop moving, and at
    // 0 bytes the label is returned even if it is still too wide.
    for (int bytes = int(words.size());;) {
        Label* const made = withFaces(ChatFaces::shared()->cut(words, bytes), colour, {});
        const float all = made->getContentSize().width, surplus = all - width;
        if (surplus <= 0 || bytes <= 0) return made;
        bytes -= std::max(1, int(float(bytes) * surplus / all));
    }
}

} // namespace

float ChatCell::getWidth() {
    constexpr float kTalkButton = 170; // and the margins: the room has it on the right
    return adapterGetVisibleSize().width - kTalkButton;
}

bool ChatCell::init(const ChatMessage& line, float width, ChatRoomView* room) {
    // A notice for this player alone goes under the system channel, whatever type it was given.
    const int type = line.temporary ? int(chat::kSystem) : line.type;
    if (type < 0 || type >= int(std::size(kChannels))) return false;
    const Channel& channel = kChannels[type];
    line_ = line;
    room_ = room;

    constexpr int kMostOfName = 72; // bytes, an office included
    constexpr float kLongestName = 330;
    constexpr Colour kName{255, 251, 181};
    Label* const area = coloured("[" + text(channel.name) + "]", channel.colour);
    Label* const name =
        fitWidth(coloured(ChatFaces::shared()->cut(speaker(line), kMostOfName), kName), kLongestName);
    const float areaAt = room ? kMargin : 0, nameAt = areaAt + area->getContentSize().width + kGap;
    const float nameWidth = name->getBoundingBox().size.width;
    const float wordsAt = nameAt + (nameWidth > 0 ? nameWidth + kGap : 0);
    // A width above 0 asks for the one-line preview. In the room, an item or a hero is written
    // with a box width of 0 instead of the room left beside the name, and underlined.
    const bool isShort = width > 0, isThing = !isShort && isOfThing(line);
    const auto write = [&](float wide) {
        return withFaces(line.content, colourOf(line, channel), {wide, 0});
    };
    Label* words = isShort ? inOneLine(line.content, colourOf(line, channel), width - wordsAt)
                           : write(isThing ? 0 : getWidth() - wordsAt - kAround);
    if (isThing) setUnderline(words);

    // Long ones begin below the name, so that they have the whole width.
    const float line1 = area->getContentSize().height;
    // More than one and a half lines means that the words have wrapped beside the name; they are
    // then written again with the wider box.
    const bool isLong =
        !isShort && !isThing && nameWidth > 0 && words->getContentSize().height > 1.5f * line1;
    if (isLong) words = write(getWidth() - areaAt - kAround);
    const float left = isLong ? areaAt : wordsAt, below = isLong ? line1 + kBelowName : 0;
    const Size size = words->getContentSize();
    // In the room half of kAround lies above and half below: with a line of 30 and long words of
    // 60 the height is 30 + 2 + 60 + 24 = 116, the top is at 104, and the words reach from 72 down
    // to 12.
    setContentSize({std::max(wordsAt, left + size.width),
                    std::max(line1, below + size.height) + (isShort ? 0 : kAround)});
    const float top = getContentSize().height - (isShort ? 0 : kAround / 2), middle = top - line1 / 2;
    add(this, {{area, startingAt(areaAt, middle)},
               {name, startingAt(nameAt, middle)},
               {words, {.at = {left, top - below}, .anchor = UpLeft}}});
    if (!room) return true;
    constexpr uint8_t kFaint = 110;
    const bool isOwn = !line.realName.empty() && line.realName == player()->getNickName();
    SFScale9Sprite* const ground = panel(isOwn ? "row_own.png" : "chat_footback.9.png",
                                         {getContentSize().width + kMargin, getContentSize().height - 6});
    if (isOwn) ground->setOpacity(kFaint);
    add(this, ground, {.at = {0, 3}, .anchor = DownLeft, .z = -1});
    // In a long cell the two links lie one above the other and must not overlap, so they meet at
    // split, in the middle of the gap; otherwise they stand side by side at full height.
    const float split = isLong ? top - below + kBelowName / 2 : 0; // between the name and what lies below it
    if (!line.realName.empty())
        addLink({{nameAt, split}, {nameWidth, getContentSize().height - split}},
                {this, &ChatCell::requestPlayerInfo});
    if (line.gotyemessage)
        add(this, button({"btn_playSound_1.png", "btn_playSound_2.png"}, {this, &ChatCell::batterReport}),
            startingAt(left + words->placeOf(words->getString().size()).x + kGap, middle - below));
    if (leadsSomewhere(line))
        addLink({{left, 0}, {size.width, isLong ? split : getContentSize().height}},
                {this, &ChatCell::batterReport});
    return true;
}

// As high as its line with the air round it, so that a finger finds it.
void ChatCell::addLink(Rect where, const Callback& callback) {
    MenuItem* const link = MenuItem::create(callback);
    link->setContentSize(where.size);
    add(this, link, {.at = where.origin, .anchor = DownLeft});
}

void ChatCell::requestPlayerInfo() {
    // The room is held weakly: once it is gone, a tap does nothing.
    if (room_) room_->requestPlayerInfo(isOwnWhisper(line_) ? line_.receiverNickName : line_.realName);
}

// --- where the words lead

void ChatCell::batterReport() {
    // The first target that is set wins. The report comes last without a check of its own, because
    // a link exists only where leadsSomewhere() found a target; a new kind has to be added in
    // both.
    if (line_.gotyemessage) return gotyeapi::GotyeAPI::getInstance()->playMessage(line_.gotyemessage);
    if (!line_.legionBattle.empty()) return joinRaid();
    if (!line_.equipmentStr.empty()) return hooks::showEquipmentView::open(json::parse(line_.equipmentStr));
    if (!line_.generalStr.empty()) return hooks::showHeroView::open(heroCard(parseInt(line_.generalStr)));
    if (line_.equipmentId > 0) return hooks::showEquipmentView::open(line_.equipmentId);
    SFGameSimulator::sendLocal(LocalMessage::CloseChat);
    hooks::FightMgr::play(line_.reportStr);
}

void ChatCell::joinRaid() {
    const TarroShare::Texts raid = TarroShare::splitEx(line_.legionBattle, ",");
    // Both numbers are needed: "12,3" follows corps 12 on map 3. The inviter's own tap does
    // nothing.
    if (raid.size() == 2 && line_.uid != player()->getPlayerId())
        hooks::TeamNpcView::follow(parseInt(raid[0]), parseInt(raid[1]));
}
