/*
 * Keeps a box for each player and passes everything that enters it through deliver, which makes
 * room, numbers the mail and has the player told. Letters to lords are not stored: a private one
 * from a player only sets a time for an answer, which passMails later writes and delivers as a
 * letter. Numbers rise from mail to mail, and takeMails relies on that when it drops what a
 * connection has already carried from the front of the box.
 */
#include "practice/mails.h"

#include "engine/base/characters.h"
#include "practice/lists.h"
#include "rules/Messages.h"
#include "rules/WritingRules.h"

#include <algorithm>

namespace practice {

namespace {

// Tells news from letters in "tp", so no kind of Letter may have this number.
constexpr int kOfSystem = 1;

// {"in": mails as clients read them, the oldest first, "last": the latest one's number, "due": lords who are
// still writing, "from": who has written of late, "answers": how many lords have}.
Json::Value& boxOf(World& world, int player) {
    return world.player(player)["mails"];
}

// One push is enough for any number of mails, as long as it still waits in the list.
void tellOfMail(World& world, int player) {
    const auto isTold = [player](const World::Push& push) {
        return push.player == player && push.message == messages.newMail;
    };
    if (std::ranges::none_of(world.pushes, isTold))
        world.pushes.push_back({player, messages.newMail, Json::arrayValue});
}

// News make room for what comes later. Letters don't: whoever writes another one hears that nobody reads
// them, and half of the box is never theirs.
bool deliver(World& world, int to, Json::Value mail) {
    // With 60 letters and 140 news, another letter drops the oldest news and makes it 61 and 139.
    // At 100 letters the next one is refused, while news still replace news.
    constexpr int kMost = 200, kMostLetters = kMost / 2;
    Json::Value &box = boxOf(world, to), &mails = box["in"];
    const auto isNews = [](const Json::Value& one) { return one["tp"] == kOfSystem; };
    const int news = int(std::ranges::count_if(mails, isNews)), letters = int(mails.size()) - news;
    if (!isNews(mail) && letters >= kMostLetters) return false;
    if (news && news + letters >= kMost) {
        const auto oldest = std::ranges::find_if(mails, isNews);
        takeOut(mails, Json::ArrayIndex(oldest.index()));
    }
    // They follow the time, so that a server that begins anew gives no number out for a second time.
    box["last"] = std::max(box["last"].asInt() + 1, int(world.now() % 1'000'000'000));
    // Mails of the same second differ, too: if the last number and the time's remainder are both
    // 500, this one gets 501. The remainder fits an int, and when it starts over, the count just
    // goes on from the last number.
    mail["id"] = box["last"];
    mails.append(std::move(mail));
    tellOfMail(world, to);
    return true;
}

bool deliverLetter(World& world, int to, int from, int64_t time, const std::string& text, Letter kind) {
    constexpr Json::ArrayIndex kMostFriends = 20;
    Json::Value mail;
    mail["tp"] = int(kind);
    mail["st"] = Json::Int64(time);
    mail["si"] = from;
    // The name is kept as it was when the letter came.
    mail["sn"] = world.realm.nameOf(from);
    mail["ct"] = text;
    if (!deliver(world, to, std::move(mail))) return false;
    Json::Value& friends = boxOf(world, to)["from"];
    // Each sender stands here once, so the list grows by one at most and keepLatest needs to drop
    // only one: the twenty-first sender pushes out the first. A refused letter never gets this
    // far.
    if (!has(friends, from)) friends.append(from);
    keepLatest(friends, kMostFriends);
    return true;
}

// --- lords who answer

std::string answerOf(World& world, const Lord& lord, int player) {
    const auto nameOf = [&](const char* table, int row) {
        return world.table(table + std::to_string(row))["name"].asString();
    };
    // One text after the other, whoever it is: none comes again soon.
    Json::Value& turn = boxOf(world, player)["answers"];
    turn = turn.asInt() + 1;
    const Json::Value& letters = world.table("letters");
    // Thoughts are tried in their order, and the first one that has texts gives the answer. On
    // turn 7, five texts yield the one at index 2.
    for (const char* const about : thoughtsOf(world, lord, player)) {
        const Json::Value& texts = letters[about];
        if (texts.empty()) continue;
        const auto legion = world.realm.findLegion(lord.legion);
        return fillIn(texts[turn.asUInt() % texts.size()].asString(),
                      {{"{you}", world.realm.nameOf(player)},
                       {"{city}", nameOf("ct_", lord.city)},
                       {"{hero}", nameOf("gen_", lord.heroes.empty() ? lord.portrait : lord.heroes.front())},
                       {"{legion}", legion ? legion->name : ""}});
    }
    return "...";
}

void beginAnswer(World& world, int lord, int player) {
    constexpr int kSoonest = 180, kLatest = 3300; // seconds
    Json::Value& due = boxOf(world, player)["due"];
    // While a lord is still writing, further letters to him bring no second answer.
    if (std::ranges::any_of(due, [&](const Json::Value& mail) { return mail["si"] == lord; })) return;
    Json::Value& mail = due.append({});
    mail["si"] = lord;
    mail["st"] = Json::Int64(world.now() + world.random(kSoonest, kLatest));
}

} // namespace

bool sendMail(World& world, int to, int from, const std::string& text, Letter kind, int64_t time) {
    // The tidied text serves only for this test; what is delivered is the text as it was written.
    // Length counts characters, not bytes.
    if (tidy(text).empty() || engine::countCharacters(text) > writing::kLongestLetter) return false;
    if (world.realm.isPlayed(to))
        return deliverLetter(world, to, from, time ? time : world.now(), text, kind);
    if (!world.realm.find(to)) return false;
    if (kind == Letter::Private && world.realm.isPlayed(from)) beginAnswer(world, to, from);
    return true;
}

bool hasMailFrom(World& world, int player, int from) {
    return has(boxOf(world, player)["from"], from);
}

void sendNews(World& world, int to, int64_t time, News kind, const Facts& facts) {
    if (!world.realm.isPlayed(to)) return;
    Json::Value mail;
    mail["tp"] = kOfSystem;
    mail["tm"] = int(kind);
    mail["st"] = Json::Int64(time);
    mail["bid"] = -1; // castles are robbed, but never damaged
    // Facts come after the common fields and replace those of the same name.
    for (const auto& [name, value] : facts) mail[name] = value;
    // The report's name must be read before the mail is moved into the box.
    world.keepReport(mail["ba"].asString());
    deliver(world, to, std::move(mail));
}

void passMails(Player& p) {
    Json::Value& due = p.state["mails"]["due"];
    // Backwards, so that taking one out doesn't shift those still to be looked at. The answer
    // bears the time at which it was due, not that of this call.
    for (Json::ArrayIndex i = due.size(); i-- > 0;) {
        const int64_t time = due[i]["st"].asInt64();
        if (time > p.now) continue;
        if (const auto lord = p.world.realm.find(due[i]["si"].asInt()))
            deliverLetter(p.world, p.id, lord->id, time, answerOf(p.world, *lord, p.id), Letter::Private);
        // It goes even when the lord is gone or the box is full, so he can be asked again.
        takeOut(due, i);
    }
}

int countMails(World& world, int player, int taken) {
    return int(std::ranges::count_if(boxOf(world, player)["in"],
                                     [taken](const Json::Value& mail) { return mail["id"] > taken; }));
}

Json::Value takeMails(World& world, int player, int& taken) {
    constexpr size_t kRoom = 30'000; // bytes in a message
    Json::Value& mails = boxOf(world, player)["in"];
    while (!mails.empty() && mails[0]["id"] <= taken) takeOut(mails, 0);
    std::vector<Json::Value> page;
    size_t bytes = 0;
    // A copy, because the time is shifted for the client below. In the saved mail the shift would
    // add up each time the same one is fetched again.
    for (Json::Value mail : mails) {
        bytes += writeJson(mail).size() + 1;
        // Stops before taken moves on, so what doesn't fit stays for the next call. Of three mails
        // with 14,000 bytes each, two go out now; the next call removes them and sends the third.
        if (bytes > kRoom) break;
        taken = mail["id"].asInt();
        mail["st"] = Json::Int64(mail["st"].asInt64() + world.clock.zone()); // clients show it as it is
        page.push_back(std::move(mail));
    }
    Json::Value shown;
    // Counts the whole box, with the mails of this page and those that still wait.
    shown["cn"] = Json::UInt(mails.size());
    shown["ml"] = Json::arrayValue;
    for (auto mail = page.rbegin(); mail != page.rend(); ++mail)
        shown["ml"].append(*mail); // the latest first
    return shown;
}

} // namespace practice
