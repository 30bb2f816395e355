/*
 * Turns what happens in the world into chat: news, remarks by lords, and their answers to players.
 * Talk::pass drives it: it sends the queued lines that are due, hears what players have said, and
 * once a minute goes through the chronicle's new events. Each event may become news by report and
 * a remark by think. Proposed remarks compete for the single place in best_, and the winner is
 * spoken after a pause. Lines wait in lines_ until due; heard_ marks how far events have been
 * told, and told_ holds those that tellNow has reported early.
 */
#include "practice/talk.h"

#include "practice/contender.h"
#include "practice/court.h"
#include "practice/messages.h"
#include "practice/raids.h"
#include "practice/records.h"
#include "practice/sieges.h"
#include "rules/ChatLines.h"
#include "rules/ChatRules.h"
#include "rules/EventRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"

#include <ranges>

namespace practice {

namespace {

constexpr int64_t kMinute = 60;
constexpr int64_t kFresh = 10 * kMinute; // older events are no news

// The order counts: propose lets a heavier remark displace a lighter one, and from kOwn on pass
// waits only the shortest pause. They start at 1 because a weight of 0 means that best_ is empty.
enum Weight { kGossip = 1, kNeighbours, kFamous, kOwn, kVisit }; // of a remark

// Where a lord or player belongs, by which a channel reaches him.
struct Seat {
    int kingdom, legion, city, page;
};

// Lords are looked up in the realm, everybody else in the players' records. A lord's page isn't
// stored but follows from his place among his city's castles: the first kCastlesAPage of them are
// page 0, the next ones page 1.
Seat seatOf(World& world, int who) {
    if (const auto lord = world.realm.find(who)) {
        const std::vector<int> castles = world.realm.castles(lord->city);
        const auto place = std::ranges::find(castles, who) - castles.begin();
        return {lord->kingdom, lord->legion, lord->city, int(place) / Realm::kCastlesAPage};
    }
    // Read as const, because on a Json::Value that isn't const the operator [] would add an empty
    // entry for an unknown player.
    const Info info(std::as_const(world.document)["players"][std::to_string(who)]["playerInfo"]);
    return {info.kingdom, info.legion, info.city, info.page};
}

// Gives one column of the city's row as text, or an empty text when the table has no such city.
std::string siegeCity(World& world, int city, const char* part) {
    for (const Json::Value& row : world.table("seige")) {
        if (row["id"] == city) return row[part].asString();
    }
    return "";
}

// An empty name stands for no such legion; answer relies on that before it looks for the name in
// what a player said.
std::string legionName(World& world, int id) {
    const auto legion = world.realm.findLegion(id);
    return legion ? legion->name : "";
}

std::vector<int> membersOf(World& world, int id) { // lords, the best first
    const auto legion = world.realm.findLegion(id);
    return legion ? legion->members : std::vector<int>();
}

// The counterpart of hearersOf: that one finds the players who are present, this one those who
// could reply to a player. Channels other than legion, region, country and world give an empty
// list, so that nobody answers there.
std::vector<int> lordsWhoHear(World& world, int player, int channel) {
    const Seat seat = seatOf(world, player);
    if (channel == chat::kLegion) return membersOf(world, seat.legion);
    if (channel == chat::kRegion) {
        const std::vector<int> castles = world.realm.castles(seat.city);
        // A page beyond the last castle gives an empty list, and the last page may be shorter than
        // the others.
        const auto page = castles | std::views::drop(seat.page * Realm::kCastlesAPage) |
                          std::views::take(Realm::kCastlesAPage);
        return {page.begin(), page.end()};
    }
    std::vector<int> lords;
    for (const Lord& lord : world.realm.lords()) {
        if (channel == chat::kWorld || (channel == chat::kCountry && lord.kingdom == seat.kingdom))
            lords.push_back(lord.id);
    }
    return lords;
}

// The hours in which a lord of each kingdom calls its players to the great battles of the year.
constexpr struct {
    // callUp speaks once, when these hours begin, and not all the while they last.
    calendar::Hours hours;
    const events::Entry& event;
    const char* about;
} kCalls[] = {{{calendar::InSummer, calendar::at(20), calendar::at(20, 40)}, events::kWar, "lists open"},
              {calendar::war::kPhases[calendar::war::Ready - 1], events::kWar, "war tonight"},
              {{calendar::InAutumn, calendar::at(20, 50), calendar::mines::kFight.begin},
               events::kMines,
               "mines tonight"}};

// A constant of its own, because answer and hear compare topics with it by address, not by
// letters. A topic about hosts must use this very array in the table, or no team is looked for.
constexpr char kAboutHosts[] = "asked about hosts";

// What lords can talk about, by the word in a player's line that asks for it. The first one found counts.
constexpr struct {
    // Has to be written as wordsOf leaves it: small letters, and without the last s if the word
    // has more than three letters. So "marches" is found as "marche".
    std::string_view word;
    const char* about;
} kTopics[] = {{"tower", "asked about towers"},
               {"siege", "asked about sieges"},
               {"storm", "asked about sieges"},
               {"host", kAboutHosts},
               {"raid", kAboutHosts},
               {"arena", "asked about the arena"},
               {"duel", "asked about the arena"},
               {"trade", "asked about trade"},
               {"market", "asked about trade"},
               {"merchant", "asked about trade"},
               {"throne", "asked about the throne"},
               {"king", "asked about the throne"},
               {"war", "asked about the war"},
               {"legion", "asked about legions"},
               {"friend", "asked for friendship"},
               {"hero", "asked about heroes"},
               {"heroe", "asked about heroes"}, // several
               {"silver", "asked about silver"},
               {"order", "asked about orders"},
               {"help", "asked for help"},
               {"march", kAboutHosts},
               {"marche", kAboutHosts},
               {"team", kAboutHosts},
               {"city", "asked about sieges"},
               {"food", "asked about trade"},
               {"soup", "asked about soup"}, // what they offer, and complain of
               {"tea", "asked about tea"},
               {"goose", "asked about the goose"},
               {"geese", "asked about the goose"},
               {"horse", "asked about horses"},
               {"ladder", "asked about ladders"},
               {"boot", "asked about the boot"},
               {"cook", "asked about the cook"},
               {"hello", "greeted"},
               {"hi", "greeted"},
               {"hey", "greeted"},
               {"greeting", "greeted"},
               {"morning", "greeted"},
               {"evening", "greeted"},
               {"thank", "thanked"}};

// The order of the table decides, not that of the player's words: "Hello, any tower?" is about
// towers, because "tower" stands before "hello" in the table.
const char* topicOf(const std::string& said) { // null: none of these
    const std::vector<std::string> words = wordsOf(said);
    for (const auto& [word, about] : kTopics) {
        if (std::ranges::count(words, word)) return about;
    }
    return nullptr;
}

// The whole name must occur as consecutive whole words, whatever their case: "Old Bear" is found
// in "old bear, wake up", but not in "old, bear", where the comma and the space leave an empty
// word between them.
bool isNamed(const std::string& name, const std::string& said) {
    const std::vector<std::string> named = wordsOf(name), words = wordsOf(said);
    // wordsOf gives at least one word, so front() exists. It is empty when the name doesn't begin
    // with a Latin letter; such a name could otherwise match the empty words that punctuation
    // leaves in a line.
    return !named.front().empty() && !std::ranges::search(words, named).empty();
}

Json::Value newsLine(int channel, std::initializer_list<Json::Value> news) {
    Json::Value msg;
    msg.append(chat::kNews + channel);
    for (const Json::Value& value : news) msg.append(value);
    return msg;
}

// Without a legion in whom the city was held by its garrison, whose name is in the city's row.
std::string holderOf(World& world, const Event& siege) { // before it
    return siege.whom ? legionName(world, siege.whom) : siegeCity(world, siege.at[0], "npcCropsName");
}

// What a lord still has on his mind after a fight with a player.
const char* memoryOf(const Event& fight, bool hasWon) {
    // In a fight for a place the victor speaks from above and the beaten from below; the other
    // kinds are told apart further down, fields by what at[1] says was fought for.
    if (fight.kind == Event::Rank) return hasWon ? "answer from above" : "answer from below";
    if (fight.kind != Event::Field) return hasWon ? "answer of the victor" : "answer of the beaten";
    if (fight.at[1] == kFarm) return hasWon ? "answer from his field" : "answer after a lost field";
    return hasWon ? "answer from his mine" : "answer after a lost mine";
}

} // namespace

// Everything that is true between this lord and this player, the most telling first, since answer
// takes the first thought or sometimes the second. The list is never empty: the last two
// conditions are opposites, so one of them holds.
std::vector<const char*> thoughtsOf(World& world, const Lord& lord, int player) {
    constexpr int kMighty = 15; // levels between them
    const Seat other = seatOf(world, player);
    const Event last = world.chronicle.lastFight(lord.id, player);
    // isWon is told from the side of who, so it is turned round when the lord was the other one.
    // If the player began and lost, both sides of the comparison are false, and the lord has won.
    // Without a fight the time is 0 and the thought is left out below.
    const bool hasWon = last.isWon == (last.who == lord.id);
    // 0 is the king, a greater number another office at court, a negative one no office.
    const int office = officeAtCourt(world, lord.id);
    // Positive when the lord is the stronger: a lord of level 60 is 15 ahead of a player of level
    // 45, just enough for the answer of the mighty.
    const int level = world.realm.deeds(player).level, ahead = world.realm.record(lord.id).level - level;
    const calendar::Hour now = world.hour();
    // The lower level of the two is asked about, so a lord of level 50 doesn't speak of an event
    // to a player of level 30 who is too weak for it.
    const events::Lord both{other.kingdom, std::min(level, lord.level), world.age()}; // can take part
    const bool isBeforeWar =
        events::kWar.admits(both) && calendar::war::getPhase(now) == calendar::war::SignUp;
    const bool isBeforeMines = events::kMines.admits(both) && now.season == calendar::Autumn &&
                               now.getMinuteOfDay() < calendar::mines::kFight.begin;
    const std::pair<bool, const char*> kThoughts[] = {
        {last.time, memoryOf(last, hasWon)},
        {office == 0, "answer of the king"},
        {office > 0, "answer of the court"},
        {lord.legion > 0 && lord.legion == other.legion, "answer of a comrade"},
        {lord.city == other.city, "answer of a neighbour"},
        {isBeforeWar, "answer before the war"},
        {isBeforeMines, "answer before the mines"},
        {ahead >= kMighty, "answer of the mighty"},
        {ahead <= -kMighty, "answer of the small"},
        {lord.kingdom != other.kingdom, "answer of a stranger"},
        {lord.kingdom == other.kingdom, "answer of a friend"}};
    std::vector<const char*> thoughts;
    for (const auto& [isTrue, about] : kThoughts) {
        if (isTrue) thoughts.push_back(about);
    }
    return thoughts;
}

// Every character that isn't a Latin letter ends a word, so two in a row leave an empty one:
// "Hosts, heroes?" becomes "host", "", "heroe", "". There is always at least one word, even for an
// empty line.
std::vector<std::string> wordsOf(const std::string& said) {
    std::vector<std::string> words(1);
    for (const char letter : said) {
        // Setting this bit makes a capital small and leaves small letters as they are. Digits,
        // punctuation and the bytes of other scripts don't fall between a and z and so separate
        // words.
        if (const char small = char(letter | 0x20); small >= 'a' && small <= 'z')
            words.back() += small;
        else
            words.emplace_back();
    }
    for (std::string& word : words) {
        // Short words keep their s, so that "his" or "yes" isn't cut.
        if (word.size() > 3 && word.ends_with('s')) word.pop_back();
    }
    return words;
}

// Goes through the words once and goes on behind each name put in, so that a brace inside a
// player's or legion's name is never taken for a mark. Braces that begin no known mark stay as
// they are.
std::string fillIn(std::string words, const std::vector<std::pair<std::string_view, std::string>>& names) {
    for (size_t at = 0; (at = words.find('{', at)) != words.npos; ++at) {
        for (const auto& [mark, name] : names) {
            if (!std::string_view(words).substr(at).starts_with(mark)) continue;
            words.replace(at, mark.size(), name);
            // Stops at the last letter of the name, and the loop's ++at steps past it. For an
            // empty name the unsigned sum wraps to one before at, and ++at brings it back to the
            // same place.
            at += name.size() - 1; // which may be empty
            break;
        }
    }
    return words;
}

// With luck of its own, so that talk changes no battle and no prize.
Talk::Talk(World& world)
    : world_(world), luck_(world.options.seed ? world.options.seed : std::random_device()()) {}

// Both ends can come up: random(0, 2) is 0 once in three times. low must not exceed high, which is
// why callers make sure that a list isn't empty before they draw up to its size less one.
int Talk::random(int low, int high) {
    return std::uniform_int_distribution(low, high)(luck_);
}

// --- who hears what

Json::Value Talk::lineOf(int speaker, int channel, const std::string& listener, const std::string& words) {
    const Record record = world_.realm.record(speaker);
    const int office = officeAtCourt(world_, speaker);
    // Only holders of an office, and only on channels up to kWorld, get the officials' kind of
    // line, which also carries kingdom and office.
    if (office < 0 || channel > chat::kWorld) return Reply(channel, record.name, listener, words).msg;
    return Reply(chat::kOfficials + channel, record.name, listener, words, record.kingdom, office).msg;
}

// Players who are present and reached by this speaker on this channel. A whisper finds nobody
// here; speak gives its one listener directly.
std::vector<int> Talk::hearersOf(int speaker, int channel) {
    const Seat own = seatOf(world_, speaker);
    const auto inTeam = [&](int player) {
        return std::ranges::any_of(world_.raids, [&](const World::RaidTeam& team) {
            return std::ranges::count(team.members, speaker) && std::ranges::count(team.members, player);
        });
    };
    std::vector<int> hearers;
    for (const int player : world_.present) {
        const Seat seat = seatOf(world_, player);
        // A legion must be greater than 0, or all who have none would hear each other as comrades.
        const bool hears = channel == chat::kWorld     ? true
                           : channel == chat::kCountry ? seat.kingdom == own.kingdom
                           : channel == chat::kRegion  ? seat.city == own.city && seat.page == own.page
                           : channel == chat::kLegion  ? seat.legion > 0 && seat.legion == own.legion
                                                       : channel == chat::kTeam && inTeam(player);
        if (hears) hearers.push_back(player);
    }
    return hearers;
}

void Talk::tell(const std::vector<int>& players, const Json::Value& line) {
    for (const int player : players) world_.pushes.push_back({player, messages.speak, line});
}

// --- news

bool Talk::isNews(int64_t time) const {
    // An event of exactly ten minutes ago is already too old. While nobody is present nothing is
    // news.
    return !world_.present.empty() && time + kFresh > world_.now();
}

void Talk::tellNews(const std::vector<int>& players, int channel, std::initializer_list<Json::Value> news) {
    tell(players, newsLine(channel, news));
}

// Unlike cry this goes out at once, without waiting its turn. Those in besides are left out, such
// as the two who fought.
void Talk::cryFrom(int who, int channel, std::initializer_list<Json::Value> news,
                   const std::vector<int>& besides) {
    std::vector<int> hearers = hearersOf(who, channel);
    std::erase_if(hearers, [&](int hearer) { return std::ranges::count(besides, hearer) > 0; });
    tellNews(hearers, channel, news);
}

// One after the other, so that each can be read. When too many wait, further ones are left out.
void Talk::cry(int64_t time, std::initializer_list<Json::Value> news, int channel) {
    // Twelve seconds for each line, and no new one while the last is more than 120 seconds ahead.
    constexpr int64_t kToRead = 12, kMostAhead = 10 * kToRead;
    if (!isNews(time) || criedAt_ > world_.now() + kMostAhead) return;
    // Not before the last one could be read, nor before now, nor before the event itself. If the
    // last was due at 995 and it is 1000, an event of 990 is cried at 1007.
    criedAt_ = std::max({criedAt_ + kToRead, world_.now(), time});
    lines_.push_back({criedAt_, 0, {world_.present.begin(), world_.present.end()}, newsLine(channel, news)});
}

// Only news, in fixed forms; what lords say about the same event comes from think. Kinds without a
// case here give no news.
void Talk::report(const Event& event) {
    constexpr int kFirstPlaces = 5;
    const auto isPlayers = [&] {
        return world_.realm.isPlayed(event.who) || world_.realm.isPlayed(event.whom);
    };
    switch (event.kind) {
    case Event::Attack: // his neighbours have seen it
        if (event.isWon && isPlayers())
            cryFrom(event.whom, chat::kRegion,
                    {CastleBeaten, world_.realm.nameOf(event.who), world_.realm.nameOf(event.whom)},
                    {event.who, event.whom});
        return;
    case Event::Rank: {
        if (event.at[0] > kFirstPlaces) return;
        std::string battle = event.report;
        // A fight between lords may have left no report, so it is fought again to have one that
        // players can open. If that yields nothing, there is no news of it.
        if (battle.empty()) { // among lords
            const int level = world_.realm.record(event.who).level;
            Json::Value report = fightAgain(world_, event.who, level, world_.realm.armyOf(event.whom), 1);
            if (report.isNull()) return;
            report["tp"] = FightDuel::Lords;
            battle = world_.publish(reports::kLords, report);
        }
        return cry(event.time, {ArenaPlace, event.at[0], world_.realm.nameOf(event.who),
                                world_.realm.nameOf(event.whom), battle});
    }
    case Event::City:
        if (event.isWon && !event.report.empty())
            cry(event.time, {CityTaken, legionName(world_, event.who), holderOf(world_, event), true,
                             event.at[0], event.report});
        return;
    case Event::Joined:
    case Event::Left: {
        std::vector<int> members;
        for (const int player : world_.present) {
            if (seatOf(world_, player).legion == event.at[0]) members.push_back(player);
        }
        const bool isNew = event.kind == Event::Joined;
        tellNews(members, chat::kLegion, {isNew ? Joined : Left, world_.realm.nameOf(event.who)});
        // Only lords are greeted here. A player who joins is greeted by welcome, which would
        // otherwise make it twice.
        if (isNew && !members.empty() && world_.realm.find(event.who))
            greet(event.who, membersOf(world_, event.at[0]), chat::kLegion, "newcomer");
        return;
    }
    default: return;
    }
}

// For events that shouldn't wait for the minute to be over. pass meets the same event again in the
// chronicle; through told_ it then skips the news but still lets the lords think about it.
void Talk::tellNow(const Event& event) {
    if (!isNews(event.time)) return;
    report(event);
    told_.push_back(event);
}

// Tells which lord or player was the first to finish a map.
void Talk::reportFirsts(int64_t after, int64_t until) {
    for (int map = 0; map < chat::kMapsInNews; ++map) {
        const Json::Value& row = world_.table("wm_" + std::to_string(map));
        const Json::Value& armies = row["armyDatas"];
        // The map counts as finished with the victory over its key army; a map whose key army
        // isn't in the list is passed over.
        const auto last = std::find_if(armies.begin(), armies.end(), [&](const Json::Value& army) {
            return army["id"] == row["completeKeyArmyId"];
        });
        if (last == armies.end()) continue;
        const Json::Value first = recordsOf(world_, *last)["fd"];
        const int64_t time = first["dt"].asInt64();
        if (!time) return; // nobody has finished this map, nor a later one
        // After the one and up to the other, so that an event on the border between two calls is
        // told once.
        if (time <= after || time > until) continue;
        const std::string name = std::to_string(map) + (*last)["id"].asString() + "fd";
        const Json::Value battle = json::parse(findRecord(world_, name));
        cry(time,
            {FirstVictory, first["nn"], map, (*last)["id"], world_.publish(reports::kCampaign, battle)});
    }
}

// --- what lords say

// None is said again before all others about the same thing. Each world has its own order.
std::string Talk::wordsFor(const char* about, const std::string& other, const std::string& place) {
    std::vector<std::string> lines;
    for (const Json::Value& line : world_.table("lords_say")[about]) lines.push_back(line.asString());
    if (lines.empty()) return "";
    // The generator is made anew with the same seed each time, so the order stays the same from
    // call to call. Drawing from luck_ would mix the lines afresh and let one return too early.
    std::ranges::shuffle(lines, std::mt19937(uint32_t(world_.document["opened"].asInt64())));
    // Kept in the document. With three lines the counts 0, 1, 2, 3 choose the first, second, third
    // and again the first of the mixed order.
    Json::Value& said = world_.document["realm"]["said"][about]; // so many of them
    const std::string& words = lines[said.asUInt() % lines.size()];
    said = said.asUInt() + 1;
    return fillIn(words, {{"{other}", other}, {"{place}", place}});
}

// The words and the hearers are settled now, not when the line is due: whoever arrives in between
// doesn't hear it. Even with 0 seconds it goes out only with a later pass, since pass sends due
// lines first.
void Talk::speak(const Remark& remark, int64_t seconds) {
    const std::string words = wordsFor(remark.about, remark.other, remark.place);
    if (words.empty()) return;
    const std::string listener = remark.listener ? world_.realm.nameOf(remark.listener) : "";
    lines_.push_back(
        {world_.now() + seconds, remark.speaker,
         remark.listener ? std::vector{remark.listener} : hearersOf(remark.speaker, remark.channel),
         lineOf(remark.speaker, remark.channel, listener, words)});
}

// Keeps only the best remark so far. Among equal weights the earlier one stays, except that a
// lord's later word to the same player replaces his earlier one whatever its weight. Speakers must
// be lords of the realm, and somebody must be there to hear.
void Talk::propose(const Remark& remark) {
    const bool isSequel = // a lord speaks to the player of how it has ended
        remark.listener && remark.listener == best_.listener && remark.speaker == best_.speaker;
    if ((remark.weight <= best_.weight && !isSequel) || !world_.realm.find(remark.speaker)) return;
    if (remark.listener ? !world_.present.contains(remark.listener)
                        : hearersOf(remark.speaker, remark.channel).empty())
        return;
    best_ = remark;
}

// If the player began, the lord replies with kOwn; if the lord came to him, it weighs more, as
// kVisit.
void Talk::proposeToPlayer(const Event& event, const char* whenHeBegan, const char* whenHeDidNot) {
    const bool hasBegun = world_.realm.isPlayed(event.who);
    const int player = hasBegun ? event.who : event.whom, lord = hasBegun ? event.whom : event.who;
    propose({hasBegun ? kOwn : kVisit, lord, chat::kWhisper, player, hasBegun ? whenHeBegan : whenHeDidNot,
             "", ""});
}

void Talk::proposeToAll(const Event& event, int weight, int channel, const char* about,
                        const char* othersWords, const std::string& place) {
    const Remark remarks[] = {
        {weight, event.who, channel, 0, about, world_.realm.nameOf(event.whom), place},
        {weight, event.whom, channel, 0, othersWords, world_.realm.nameOf(event.who), place}};
    const bool first = random(0, 1); // who speaks, when both are heard
    // Both weigh the same, so the second counts only if the first wasn't accepted, for instance
    // because nobody present would hear it.
    propose(remarks[first]);
    propose(remarks[!first]);
}

// One of the legion's best lords speaks to his comrades, when a player is among them. Sieges concern the
// whole kingdom.
void Talk::proposeToLegion(int legion, const char* about, const std::string& other, const std::string& city) {
    constexpr size_t kBest = 10;
    const std::vector<int> members = membersOf(world_, legion);
    if (members.empty()) return;
    // Members come best first, so this draws from the top ten, or from all when there are fewer.
    const int speaker = members[size_t(random(0, int(std::min(kBest, members.size())) - 1))];
    propose({kOwn, speaker, chat::kLegion, 0, about, other, city});
    // It weighs less than the remark to the legion, so it gets its chance when that one found no
    // hearers. Without a city, as in a farewell, the matter stays within the legion.
    if (!city.empty()) propose({kFamous, speaker, chat::kCountry, 0, about, other, city});
}

// What the lords of an event could say about it. A lord who has met a player whispers to him; about one
// another they complain and boast before everybody.
void Talk::think(const Event& event) {
    // Each case only proposes; whether a remark is spoken depends on its weight and on who is
    // present.
    Realm& realm = world_.realm;
    const bool isPlayers = realm.isPlayed(event.who) || realm.isPlayed(event.whom);
    switch (event.kind) {
    case Event::Attack:
        if (isPlayers)
            return proposeToPlayer(event, event.isWon ? "you beat me" : "you lost to me",
                                   event.isWon ? "I beat you" : "I lost to you");
        return proposeToAll(event, kGossip, chat::kCountry, event.isWon ? "attack won" : "attack lost",
                            event.isWon ? "castle lost" : "castle held");
    case Event::Field:
        // An attempt on a field that failed is not worth a word.
        if (!event.isWon) return;
        if (isPlayers && event.at[1] != kFarm)
            return proposeToPlayer(event, "you took my mine", "I took your mine");
        if (isPlayers) return proposeToPlayer(event, "you took my field", "I took your field");
        return propose({kNeighbours, event.who, chat::kRegion, 0,
                        event.at[1] != kFarm ? "mine taken"
                        : event.whom         ? "field taken"
                                             : "free field",
                        realm.nameOf(event.whom), ""});
    case Event::Rank:
        if (contenderOf(world_, event.who) == event.whom || contenderOf(world_, event.whom) == event.who)
            return; // a contender has words of his own for it
        if (isPlayers) return proposeToPlayer(event, "you took my place", "I took your place");
        // Lords talk about the first ten places, while report makes news of only the first five.
        if (event.at[0] <= 10)
            proposeToAll(event, kFamous, chat::kWorld, "place won", "place lost",
                         std::to_string(event.at[0]));
        return;
    case Event::City: {
        const std::string city = siegeCity(world_, event.at[0], "name");
        proposeToLegion(event.who, event.isWon ? "city won" : "city lost", holderOf(world_, event), city);
        return proposeToLegion(event.whom, event.isWon ? "our city lost" : "our city held",
                               legionName(world_, event.who), city);
    }
    case Event::War: {
        const auto [victors, beaten, battle] = event.at;
        const std::string leader = realm.nameOf(event.who);
        // The leader is named in the words, so somebody else has to say them. The beaten speak
        // with the same weight and so are heard only when this remark wasn't accepted.
        propose({kOwn, warriorOf(victors, event.who), chat::kCountry, 0, battle ? "crown won" : "war won",
                 leader, kingdomName(beaten)});
        return propose({kOwn, warriorOf(beaten, event.who), chat::kCountry, 0,
                        battle ? "crown lost" : "war lost", leader, kingdomName(victors)});
    }
    // No check for players is needed: between two lords the listener isn't among those present,
    // and propose drops the remark.
    case Event::Mine:
        return proposeToPlayer(event,
                               event.isWon ? "you beat me at the mines" : "you lost to me at the mines",
                               event.isWon ? "I beat you at the mines" : "I lost to you at the mines");
    case Event::Joined: return; // greeted at once
    case Event::Left: return proposeToLegion(event.at[0], "farewell", realm.nameOf(event.who));
    }
}

// For the lords' thoughts alone, without any news and without a note in told_.
void Talk::discuss(const Event& event) {
    if (isNews(event.time)) think(event);
}

void Talk::comment(int lord, int channel, int player, const char* about, int64_t seconds,
                   const std::string& place) {
    speak({kOwn, lord, channel, channel == chat::kWhisper ? player : 0, about, world_.realm.nameOf(player),
           place},
          seconds + random(0, 20));
}

void Talk::callUp(int64_t until) {
    for (const auto& [hours, event, about] : kCalls) {
        // The hours must hold at the end of this stretch but not at heard_, so the call comes
        // once, as they begin. For this pass may move heard_ on only after callUp.
        if (!hours.hold(world_.hourAt(until)) || hours.hold(world_.hourAt(heard_))) continue;
        if (world_.age() < event.days) continue;
        for (const int kingdom : {0, 1, 2}) {
            const int lord = warriorOf(kingdom);
            // Asked beforehand because speak would use up one of the lines even if nobody heard
            // it.
            if (lord && !hearersOf(lord, chat::kCountry).empty())
                speak({kFamous, lord, chat::kCountry, 0, about, "", ""}, random(5, 120));
        }
    }
}

int Talk::warriorOf(int kingdom, int besides) { // a lord who can fight in the kingdoms' war; 0 for nobody
    std::vector<int> lords;
    for (const Lord& lord : world_.realm.lords()) {
        if (lord.kingdom == kingdom && lord.level >= events::kWar.level && lord.id != besides)
            lords.push_back(lord.id);
    }
    return lords.empty() ? 0 : lords[size_t(random(0, int(lords.size()) - 1))];
}

// Takes its own copy of the others, from which it strikes the newcomer and all who aren't lords of
// the realm. If nobody is left, nothing is said.
void Talk::greet(int newcomer, std::vector<int> others, int channel, const char* about) {
    std::erase_if(others, [&](int other) { return other == newcomer || !world_.realm.find(other); });
    if (others.empty()) return;
    const int lord = others[size_t(random(0, int(others.size()) - 1))];
    speak({kOwn, lord, channel, 0, about, world_.realm.nameOf(newcomer), ""}, random(5, 30));
}

// Players who are new in a legion or a neighbourhood, also when they were accepted while they were away.
void Talk::welcome() {
    for (const int id : world_.present) {
        const Seat seat = seatOf(world_, id);
        Json::Value& known = world_.player(id)["welcomedIn"];
        // Noted even when nobody can greet him, so the greeting isn't made up for later. Leaving
        // is noted too, so that one who returns to his old legion is greeted again.
        if (known["legion"] != seat.legion) {
            known["legion"] = seat.legion;
            greet(id, membersOf(world_, seat.legion), chat::kLegion, "newcomer");
        }
        // Until he has a kingdom his city isn't noted, and the greeting waits for that.
        if (known["city"] != seat.city && seat.kingdom >= 0) {
            known["city"] = seat.city;
            greet(id, lordsWhoHear(world_, id, chat::kRegion), chat::kRegion, "new neighbour");
        }
    }
}

// When a line of this lord was last delivered, not when it was thought of; 0 if none has been.
int64_t Talk::lastWordOf(int lord) const {
    const auto last = heardFrom_.find(lord);
    return last == heardFrom_.end() ? 0 : last->second;
}

// id must be a lord of the realm, since he is looked up without a check. The answer is about a
// legion named by the player, else about a topic in his words, else about one of the lord's own
// thoughts.
void Talk::answer(int id, int player) {
    const auto isFromHim = [&](const Line& line) {
        return line.speaker == id && line.players == std::vector{player};
    };
    if (std::ranges::any_of(lines_, isFromHim)) return; // one answer for all that the player asks at once
    const Lord lord = *world_.realm.find(id);
    // The lord says the first thing that he thinks of, or now and then the second.
    const std::vector<const char*> thoughts = thoughtsOf(world_, lord, player);
    const std::string said = world_.player(player)["said"]["whispered"].asString();
    const std::string legion = legionName(world_, lord.legion);
    // The lord's legion must be named and be another than the player's own. It goes before the
    // table, where the word "legion" or a word within the name could lead elsewhere.
    const bool isAboutLegion =
        !legion.empty() && lord.legion != seatOf(world_, player).legion && isNamed(legion, said);
    const char* const topic = isAboutLegion ? "asked about his legion" : topicOf(said);
    const std::string team = topic == kAboutHosts ? findTeamFor(world_, player) : "";
    // A team that can be joined is worth more than talk about hosts. Without a topic the second
    // thought comes up once in three times, if there is one.
    const char* const about = !team.empty() ? "knows a team"
                              : topic       ? topic
                                            : thoughts[thoughts.size() > 1 && !random(0, 2)];
    const std::string place = !team.empty() ? team
                              : isAboutLegion
                                  ? legion
                                  : world_.table("ct_" + std::to_string(lord.city))["name"].asString();
    speak({kOwn, id, chat::kWhisper, player, about, world_.realm.nameOf(player), place}, random(5, 40));
}

// The player has said something aloud, and one of the lords who heard it answers.
void Talk::hear(int player) {
    // Read as const so that a player who has said nothing gets no empty entries in his record.
    const Json::Value& said = std::as_const(world_.document)["players"][std::to_string(player)]["said"];
    const int channel = said["channel"].asInt();
    if (!channel) return;
    const std::string words = said["words"].asString();
    // Marks it as heard, or he would be answered again with each pass. The words were copied
    // before.
    world_.player(player)["said"]["channel"] = 0;
    std::vector<int> hearers = lordsWhoHear(world_, player, channel);
    const auto called =
        std::ranges::find_if(hearers, [&](int lord) { return isNamed(world_.realm.nameOf(lord), words); });
    if (called != hearers.end()) hearers = {*called}; // nobody else answers for him
    const char* const topic = topicOf(words);
    const std::string team = topic == kAboutHosts && !hearers.empty() ? findTeamFor(world_, player) : "";
    if (!team.empty()) {
        const int lord = hearers[size_t(random(0, int(hearers.size()) - 1))];
        return comment(lord, channel, player, "knows a team", 5, team);
    }
    // With no known topic a question mark still tells a question from a mere remark.
    const bool isQuestion = words.find('?') != words.npos;
    greet(player, hearers, channel, topic ? topic : isQuestion ? "asked" : "overheard");
}

// While somebody plays. Once a minute lords speak of what has happened, but not of what
// happened while nobody played.
void Talk::pass() {
    constexpr int64_t kShortest = 3 * kMinute; // between two remarks, when the second one is to a player
    const int64_t now = world_.now();
    // What is overdue by ten minutes or more, as after a time without players, is dropped unsaid
    // and doesn't count as a word of the lord.
    std::erase_if(lines_, [&](const Line& line) {
        if (line.due > now) return false;
        if (line.due + kFresh > now) {
            tell(line.players, line.msg);
            heardFrom_[line.speaker] = line.due;
        }
        return true;
    });
    // After such a gap everything starts from now: events of the meantime are neither told nor
    // discussed, and a remark left over from before is forgotten.
    if (now >= heard_ + kFresh) {
        heard_ = spokeAt_ = now;
        pause_ = kShortest;
        best_ = {};
        told_.clear();
    }
    // Before the wait for the full minute, so that players are heard with each pass.
    for (const int player : world_.present) hear(player);
    const int64_t until = now - 1; // this second isn't over
    // With heard_ at 1000 the next round comes at 1061, when the second 1060 is over.
    if (until < heard_ + kMinute) return;
    for (const Event& event : world_.chronicle.tell(heard_, until)) {
        // erase gives the number removed: 0 means that tellNow hasn't told it yet.
        if (!std::erase(told_, event)) report(event);
        think(event);
    }
    reportFirsts(heard_, until);
    callUp(until);
    callToSieges(world_, heard_, until);
    welcome();
    // Only now, because the calls above need the old value as the beginning of their stretch.
    heard_ = until;
    // A remark that comes too early stays in best_ and can still be displaced by a better one in
    // the next minutes.
    if (!best_.weight || now < spokeAt_ + (best_.weight >= kOwn ? kShortest : pause_)) return;
    speak(best_, 0);
    // Emptied, or its weight would keep out later remarks that are no heavier.
    best_ = {};
    spokeAt_ = now;
    pause_ = kMinute * random(2, 6);
}

} // namespace practice
