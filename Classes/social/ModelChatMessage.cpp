/*
 * Turns the server's messages into chat lines and puts them into lines_. processActionEvent is the
 * way in: what is spoken goes through read(), which sorts by the number in field 0 into news,
 * refusals, shown items or heroes and plain talk, while mails and the end of a battle go to
 * tellOfVisits. What people say is also kept in the settings as the raw message, so that fetch can
 * send it through the same read() when the game starts again.
 */
#include "Classes/social/ModelChatMessage.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/MailStore.h"
#include "Classes/models/MailText.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/social/ChatDef.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/ChatLines.h"
#include "rules/Messages.h"

#include <algorithm>
#include <ranges>

using engine::settings;

namespace {

const auto answered = hooks::SFGameWorld::getNoticeReceive.answer([] { gameWorld()->getModelChatMessage(); });

// Titles run from 0 to 11. Anything else gives an empty text, which withOffice takes to mean that
// the name stays bare.
std::string getTitleById(int id) {
    return id >= 0 && id < 12 ? text(formatString("ModelChatMessage_Title%d", id)) : "";
}

std::string withOffice(const std::string& name, int kingdom, int title) {
    if (getTitleById(title).empty()) return name;
    return "『" + TarroShare::getKingdomName(kingdom) + "•" + getTitleById(title) + " 』" + name;
}

std::string itemName(int row) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(row).getName();
}

// Somebody shows an item or a hero of his. Their names are the tables', whatever he has sent.
ChatMessage show(int channel, int form, const Json::Value& msg) {
    ChatMessage line{.type = channel, .isSysMessage = true};
    // The name stands in field 2 here; in plain talk the sender is in field 1.
    line.senderNickName = line.realName = json::line(msg, 2);
    if (form == chat::kItem) {
        line.equipmentStr = json::text(msg, 3);
        line.content = text("ModelChatMessage_ShowEquip") +
                       itemName(json::integer(json::parse(line.equipmentStr), "rid"));
    } else {
        const std::string row = json::text(msg, 3);
        const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(parseInt(row));
        if (!hero.getName().empty()) line.generalStr = row; // else there is nobody to be seen
        line.content = text("showHero_ShowHero", hero.getName());
    }
    return line;
}

std::string keyOfLast() {
    return gameWorld()->getModelPlayerInfo()->settingKey("CHAT_LINES");
}

// A found item in the channels from kRegion to kWorld gets a line that carries the item's row; all
// other news take their words from ChatDef. Both are marked as system messages, which keeps them
// out of what remember stores.
ChatMessage tellNews(int channel, const Json::Value& msg) {
    const int kind = json::integer(msg, 1);
    const int item =
        kind == chat::ItemFound ? json::integer(msg, 3) : 0; // below 0: pieces of it, for which words do
    // An item of 57 becomes a line with equipmentId 57. With -57, or in another channel, the code
    // goes on to getBroadCastContent.
    if (item > 0 && channel >= chat::kRegion && channel <= chat::kWorld)
        return {.type = channel,
                .isSysMessage = true,
                .senderNickName = json::line(msg, 2),
                .realName = json::line(msg, 2),
                .content = text("ModelChatMessage_ShowEquip") + itemName(item),
                .equipmentId = item};
    // Sent while the message is being read, so read() does more than build a line. Loading the old
    // lines doesn't repeat it, because news are not stored.
    if (kind == chat::MinesOpen) SFGameSimulator::sendLocal(LocalMessage::RefreshFunctions);
    const std::string words = ChatDef::getBroadCastContent(kind, msg);
    // An Unheard message names its own channel in field 2. A report goes along only if there are
    // words to show with it.
    return {.type = kind == chat::Unheard ? json::integer(msg, 2) : channel,
            .isSysMessage = true,
            .content = words,
            .reportStr = words.empty() ? "" : ChatDef::getReport(kind, msg)};
}

} // namespace

ModelChatMessage* SFGameWorld::getModelChatMessage() {
    return getModel<ModelChatMessage, "chat">();
}

ModelChatMessage::ModelChatMessage() : filter_(FileHelper::loadJson("filter.json")) {}

void ModelChatMessage::fetch() {
    setModifty();
    attention::setWhispered(false); // that was another player
    for (const Json::Value& msg : json::list<Json::Value>(json::parse(settings().getString(keyOfLast())))) {
        const ChatMessage line = read(msg);
        // Filled directly and not through remember, which would write the settings again for each
        // line. The stored order, oldest first, is kept.
        last_.emplace_back(line.type, msg);
        lines_.addMessage(line);
    }
    lines_.addWaitQueue();
}

void ModelChatMessage::processActionEvent(SFActionEvent* event) {
    if (isNew()) return;
    if (event->getSourceMsgId() == messages.mails) tellOfVisits(event->getArgument(0));
    // untold_ is emptied before the call, because tellOfVisits puts mails back into it if a battle
    // is still going on.
    if (event->getSourceMsgId() == ReplyId(LocalMessage::BattleLeft))
        tellOfVisits(std::exchange(untold_, Json::Value()));
    if (event->getSourceMsgId() != messages.speak) return;
    const ChatMessage line = read(event->getArguments());
    lines_.addMessage(line);
    // A whisper under the player's own name is his own, so it is shown as a line but raises no
    // mark.
    if (line.type == chat::kWhisper && !line.isSysMessage &&
        line.realName != gameWorld()->getModelPlayerInfo()->getNickName()) {
        whisper_ = line;
        attention::setWhispered(true);
    }
    // What people have said. The news were for then, and a call to a team is of no use later.
    const bool isForLater = !line.isSysMessage && line.legionBattle.empty();
    if (isForLater && gameWorld()->getModelPlayerInfo()->getPlayerId() > 0)
        remember(event->getArguments(), line.type);
}

void ModelChatMessage::hearWhispers() {
    whisper_.reset();
    attention::setWhispered(false);
}

// Whoever has just come to his castle, his fields or his place in the arena, and a raid's team that hasn't
// waited for him: he needn't look for it among his letters. In the middle of a battle he has other worries.
void ModelChatMessage::tellOfVisits(const Json::Value& mails) {
    constexpr int64_t kFresh = 600; // seconds; what is older he has missed, and his letters tell it
    const int64_t now = gameWorld()->getModelGameInfo()->getCurShowServerTime();
    const auto latestFirst = json::list<Json::Value>(json::member(mails, "ml"));
    // Oldest first, because toldUntil_ only moves forward. With mails of 100 and 200, both are
    // told this way; the other way round, 200 would be told first and 100 would then count as told
    // already.
    for (const Json::Value& fields : latestFirst | std::views::reverse) {
        ModelMail mail;
        mail.load(fields);
        const MailText news(mail);
        const int64_t time = mail.getsendTime();
        const bool isOfSiege = !mail.getlegionName().empty();                        // which he has seen
        const bool isOfTeam = news.type == MailStore::Attack && news.report.empty(); // there was no battle
        // Two kinds get through: an attack without a report, and a defence that has a report and
        // names no legion.
        if (!isOfTeam && (news.type != MailStore::Defence || news.report.empty() || isOfSiege)) continue;
        // With the clock at 10000, a mail of 9400 still passes and one of 9399 doesn't; abs
        // applies the same limit to times ahead of the clock. Of two mails with the same second,
        // the first one told shuts out the other.
        if (time <= toldUntil_ || std::abs(now - time) > kFresh) continue;
        bool isFighting = false;
        hooks::FightMgr::isBusy(isFighting);
        if (isFighting) {
            // Put in front while walking from old to new, so untold_ ends up latest first under
            // "ml", just as the server sends it. toldUntil_ stays as it is, or the mail would be
            // skipped after the battle. The test of age is made again then, so a long battle can
            // outlast the news.
            untold_["ml"].insert(0, fields);
            continue;
        }
        toldUntil_ = time;
        lines_.addMessage({.isSysMessage = true,
                           .content = news.content + (isOfTeam ? "" : text("ChatDef_BattleReport")),
                           .reportStr = news.report});
        FlyWordView::showNews(news.content);
        SFGameSimulator::sendLocal(LocalMessage::ChatChanged);
    }
}

// Keeps the raw message and not the finished line, since fetch reads it anew. The whole list is
// written to the settings each time.
void ModelChatMessage::remember(const Json::Value& msg, int channel) {
    constexpr int kOfAChannel = 6;
    const auto isThere = [channel](const auto& line) { return line.first == channel; };
    last_.emplace_back(channel, msg);
    // The seventh line of a channel pushes out that channel's first, which is its oldest; lines of
    // other channels keep their places.
    if (std::ranges::count_if(last_, isThere) > kOfAChannel)
        last_.erase(std::ranges::find_if(last_, isThere));
    Json::Value all = Json::arrayValue;
    for (const auto& line : last_) all.append(line.second);
    settings().setString(keyOfLast(), json::write(all));
}

ChatMessage ModelChatMessage::read(const Json::Value& msg) const {
    // The last digit is the channel: 23 would give channel 3. News don't use it, as their channel
    // is what remains after kNews is taken off.
    const int first = json::integer(msg, 0), channel = first % 10;
    if (first >= chat::kNews) return tellNews(first - chat::kNews, msg);
    // A refusal carries no channel of its own, so it goes to the one that the chat room shows, and
    // is marked as temporary.
    if (first == chat::kGagged || first == chat::kNotThere)
        return {.type = channel_,
                .isSysMessage = true,
                .temporary = true,
                .content =
                    text(first == chat::kGagged ? "ModelChatMessage_Gag" : "ModelChatMessage_NoOnline")};

    const int form = channel >= chat::kWhisper && channel <= chat::kWorld ? chat::getForm(first) : 0;
    if (form == chat::kItem || form == chat::kHero) return show(channel, form, msg);

    // For officials and raid calls the number holds the form as well as the channel, so the bare
    // channel is taken as the type; otherwise the number itself is the type.
    ChatMessage line{.type = form == chat::kOfficials || form == chat::kRaidCall ? channel : first,
                     .senderNickName = json::line(msg, 1),
                     .realName = json::line(msg, 1),
                     .receiverNickName = json::line(msg, 2),
                     .content = filter_.mask(json::line(msg, 3))};
    // Only the shown name gets the office. realName stays bare, and it is what processActionEvent
    // compares with the player's own name.
    if (form == chat::kOfficials)
        line.senderNickName = withOffice(line.realName, json::integer(msg, 4), json::integer(msg, 5));
    if (form == chat::kRaidCall) {
        line.legionBattle = json::text(msg, 4);
        line.uid = json::integer(msg, 5);
    }
    constexpr int kTeamsFrom = 31; // below, raids are talked about in the city
    // At level 30 a team line is moved to the region's channel; from 31 on it keeps its own.
    if (first == chat::kTeam && gameWorld()->getModelPlayerInfo()->getLevel() < kTeamsFrom)
        line.type = chat::kRegion;
    return line;
}
