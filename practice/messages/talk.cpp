// What players say in the chat. Who somebody is and what he shows is known here, whatever a client claims.
#include "engine/base/characters.h"
#include "practice/gear.h"
#include "practice/messages.h"
#include "practice/raids.h"
#include "rules/CampaignRules.h"
#include "rules/ChatLines.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"

#include <charconv>

namespace practice {

namespace {

Reply refusal(int channel) { // nobody hears him there
    return {chat::kNews, chat::Unheard, channel};
}

bool mayBeSaid(const std::string& words) {
    return !words.empty() && engine::countCharacters(words) <= chat::kLongest;
}

bool isTooFast(const Player& p, int number) {
    constexpr int kOnTheWay = 2; // seconds that one line may have taken longer than the next
    const int pause = chat::getPause(number, p.level(), p.vipLevel());
    const int64_t last = p.state["spoke"].get(Json::ArrayIndex(number), 0).asInt64();
    return pause < 0 || chat::isTooFast(pause - kOnTheWay, last, p.now);
}

// He hears it as the answer.
Reply carry(Player& p, int number, std::vector<int> hearers, const Json::Value& line) {
    p.state["spoke"][number] = Json::Int64(p.now);
    std::erase(hearers, p.id);
    p.world.talk.tell(hearers, line);
    Reply own;
    own.msg = line;
    return own;
}

Reply whisper(Player& p, const std::string& name, const std::string& words) {
    const int listener = p.world.realm.findAnybody(name);
    const bool isLord = p.world.realm.find(listener) != nullptr;
    if (!listener) return refusal(chat::kWhisper);
    if (!isLord && !p.world.present.contains(listener)) return chat::kNotThere;
    if (isTooFast(p, chat::kWhisper)) return chat::kGagged;
    p.state["said"]["whispered"] = words;
    if (isLord) p.world.talk.answer(listener, p.id);
    return carry(p, chat::kWhisper, {listener},
                 p.world.talk.lineOf(p.id, chat::kWhisper, p.world.realm.nameOf(listener), words));
}

// What he shows comes from his own store and from the heroes' table. Null: there is no such thing.
Json::Value shown(Player& p, int form, int channel, const std::string& what) {
    if (form == chat::kItem) {
        const Json::Value claimed = json::parse(what);
        const bool isNamed = claimed.isObject() && claimed["id"].isInt();
        const auto item = isNamed ? findItem(p, claimed["id"].asInt()) : std::nullopt;
        return item ? Reply(form + channel, "", p.info.name, writeJson(item->json)).msg : Json::Value();
    }
    int hero = 0;
    std::from_chars(what.data(), what.data() + what.size(), hero);
    const Json::Value& row = p.table("gen_" + std::to_string(hero));
    return row.isNull() ? Json::Value()
                        : Reply(form + channel, "", p.info.name, std::to_string(hero), row["name"]).msg;
}

Json::Value raidCall(Player& p, int& channel, const std::string& words) {
    const int host = mayBeSaid(words) ? callToRaid(p, channel) : 0;
    if (!host) return {};
    const std::string place =
        std::to_string(host) + "," + std::to_string(campaign::getMapOf(host)); // and its map
    return Reply(chat::kRaidCall + channel, p.info.name, "", words, place, p.id).msg;
}

// The name is the listener's in a whisper; else it says who speaks, which is known.
Reply speak(Player& p, int number, std::optional<std::string> name, std::optional<std::string> what) {
    Talk& talk = p.world.talk;
    int channel = number % 10;
    const int form = chat::getForm(number);
    const std::string words = tidy(what.value_or(""));
    if (p.state["gagged"].asBool()) return chat::kGagged; // by the operator
    if (channel == chat::kLegion && p.info.legion <= 0) return refusal(channel);
    if (channel == chat::kCountry && p.info.kingdom < 0) return refusal(channel);
    if (channel != chat::kWhisper && isTooFast(p, number)) return chat::kGagged;

    Json::Value line;
    if (form == chat::kWords && channel >= chat::kWhisper && channel <= chat::kTeam) {
        if (!mayBeSaid(words)) return chat::kImpossible;
        if (channel == chat::kWhisper) return whisper(p, name.value_or(""), words);
        line = talk.lineOf(p.id, channel, "", words);
        p.state["said"]["words"] = words;
        p.state["said"]["channel"] = channel; // lords answer there
    } else if ((form == chat::kItem || form == chat::kHero) && channel >= chat::kWhisper &&
               channel <= chat::kWorld) {
        if (channel == chat::kWhisper) return refusal(channel); // it names nobody
        line = shown(p, form, channel, what.value_or(""));
    } else if (form == chat::kRaidCall && channel >= chat::kRegion && channel <= chat::kWorld) {
        line = raidCall(p, channel, words);
    }
    if (line.isNull()) return chat::kImpossible;
    const std::vector<int> hearers = talk.hearersOf(p.id, channel); // he is one of them, but for a team's
    return hearers.empty() ? chat::kImpossible : carry(p, number, hearers, line);
}

} // namespace

void addTalk(Messages& m) {
    m.on(messages.speak, speak);
}

} // namespace practice
