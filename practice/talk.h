// Who hears what is said on the server, what lords say, and the news for all who play. Lords speak of what
// has just happened to them, and seldom: some lines in an hour. A player who whispers to a lord has his
// answer within a minute. The lords' lines stand in lords_say.json.
#pragma once

#include "rules/ChatLines.h"
#include "rules/ChatRules.h"

#include <json/value.h>

#include <map>
#include <random>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace practice {

struct Event;
struct Lord;
class World;

// What a lord thinks of when a player speaks or writes to him, the nearest first: by the names of what he
// then says, in lords_say.json and letters.json.
std::vector<const char*> thoughtsOf(World& world, const Lord& lord, int player);

std::vector<std::string> wordsOf(const std::string& said); // in small letters, each as if there were one

// Words with names in place of their marks: {{"{other}", "Zhang"}, ...}.
std::string fillIn(std::string words, const std::vector<std::pair<std::string_view, std::string>>& names);

class Talk {
public:
    explicit Talk(World& world);

    // A line as clients read it: with the speaker's office, when he has one at his king's court.
    Json::Value lineOf(int speaker, int channel, const std::string& listener, const std::string& words);
    // Players in the game whom a chat::Channel carries it to; the speaker may be among them.
    std::vector<int> hearersOf(int speaker, int channel);
    void tell(const std::vector<int>& players, const Json::Value& line);

    using enum chat::News;
    // News for all who play: their kind and its values, as clients read them. Old ones are left out, and
    // those of a later time wait for it.
    void cry(int64_t time, std::initializer_list<Json::Value> news, int channel = chat::kWorld);
    bool isNews(int64_t time) const; // and somebody is there to hear them
    void tellNews(const std::vector<int>& players, int channel, std::initializer_list<Json::Value> news);
    // At once, and only for those whom the words of "who" would reach in that channel. "besides" don't hear
    // them: they took part, and see it for themselves when they have watched the battle.
    void cryFrom(int who, int channel, std::initializer_list<Json::Value> news,
                 const std::vector<int>& besides = {});

    void tellNow(const Event& event);  // at once; else the chronicle has it told within a minute
    void answer(int lord, int player); // the player has whispered to him
    void discuss(const Event& event);  // for events that the chronicle doesn't tell of
    // A lord says something to a player, so that others in the channel may hear it, after so many seconds.
    void comment(int lord, int channel, int player, const char* about, int64_t seconds,
                 const std::string& place = {});
    void pass();                        // all that is to be said by now
    int64_t lastWordOf(int lord) const; // when a player has last heard him, since the server began; else 0

private:
    // What a lord could say about an event, in a channel or to a player alone.
    struct Remark {
        int weight = 0; // the heaviest one is said; 0: there is nothing to say
        int speaker, channel, listener;
        const char* about;
        std::string other, place;
    };
    struct Line {
        int64_t due;
        int speaker; // 0 for news
        std::vector<int> players;
        Json::Value msg;
    };

    void propose(const Remark& remark);
    void proposeToPlayer(const Event& event, const char* whenHeBegan, const char* whenHeDidNot);
    void proposeToAll(const Event& event, int weight, int channel, const char* about, const char* othersWords,
                      const std::string& place = {});
    void proposeToLegion(int legion, const char* about, const std::string& other,
                         const std::string& city = {});
    void think(const Event& event);
    void callUp(int64_t until); // for what begins soon
    int warriorOf(int kingdom, int besides = 0);
    void hear(int player);
    void report(const Event& event);
    void reportFirsts(int64_t after, int64_t until);
    void greet(int newcomer, std::vector<int> others, int channel, const char* about);
    void welcome();
    void speak(const Remark& remark, int64_t seconds); // from now
    std::string wordsFor(const char* about, const std::string& other, const std::string& place);

    int random(int low, int high);

    World& world_;
    std::mt19937 luck_;
    std::vector<Line> lines_; // still to be said
    std::map<int, int64_t> heardFrom_;
    std::vector<Event> told_; // by tellNow(): the chronicle will name them again
    Remark best_;
    int64_t heard_ = 0; // all that happened until then
    int64_t spokeAt_ = 0, pause_ = 0, criedAt_ = 0;
};

} // namespace practice
