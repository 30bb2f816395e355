// Somebody who plays for the first time and decides sensibly: he levies, builds what he can pay, fills his
// formation, strengthens what helps and fights what he can beat. He speaks to the practice server as a client
// does, knows only what a client is told, and orders only what has a button that is open to him
// (beginner_ways.h). Whatever he does takes him seconds, and he writes a diary.
//
//     Beginner zhao(server, "Zhao");
//     zhao.playDays(7);
//     for (const Beginner::Hour& hour : zhao.diary()) std::puts(hour.text().c_str());
//     for (const std::string& fault : zhao.faults()) ...
//
// Another one is half as diligent: he follows his targets and the advice after a defeat, gives half of the
// other orders, buys nothing and doesn't look at the clock.
#pragma once

#include "practice/heroes.h"
#include "practice/messages.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "rules/MineRules.h"
#include "rules/battle/FightDuel.h"
#include "tests/players/practice_client.h"

#include <map>
#include <set>

class FightTrials;

class Beginner {
public:
    enum class Manner { Diligent, HalfDiligent };
    // His server's time must stand still but for jumps: practice::Options::clock.
    Beginner(practice::Server& server, const std::string& name, Manner manner = Manner::Diligent);

    void play(int minutes);         // a session at the screen
    void stayAway(int64_t seconds); // without a look at the game
    void playDays(int days);        // his first one full of curiosity, then mornings, noons and evenings

    struct Hour { // of play, as it ended
        int day = 0, hour = 0, level = 0;
        int map = 0, armies = 0;          // the furthest map, and how many armies he has beaten on it
        std::map<std::string, int> goods; // that he has
        std::map<std::string, int64_t> spent;
        std::map<std::string, std::map<std::string, int64_t>> bills; // the same, by the orders
        std::map<std::string, int> gold; // by where it came from and what it went for
        int64_t strength = 0;
        int levy = 0; // its silver
        int office = 0;
        double heroes = 0;           // their level, on average
        int learned = 0;             // levels that they gained
        std::set<std::string> lacks; // goods of which he wished that he had more
        int won = 0, lost = 0, seconds = 0;
        std::map<std::string, int> waits; // seconds without anything to do, by what he waited for
        std::vector<std::string> news;    // what he will tell his friends
        std::set<std::string> riddles;    // what he can't make sense of
        int raids = 0, raidsWon = 0;
        int firsts = 0; // armies that he has beaten, and buildings, offices and heroes that he has had
        // At each event: 'w' for a fight that he won, 'l' for one that he lost, '?' for what others decide.
        std::map<std::string, std::string> fights;
        std::string target; // that he is after in the end
        struct Income {
            int64_t silver = 0, merit = 0;
            int deeds = 0;
            void operator+=(const Income& other) {
                silver += other.silver;
                merit += other.merit;
                deeds += other.deeds;
            }
        };
        std::map<std::string, Income> income; // by the event at which he was, "" at home
        // That he earned, by the orders; time brings the harvests.
        std::map<std::string, int64_t> silver, food;

        int waited() const;
        std::string text() const;
    };
    const std::vector<Hour>& diary() const { return diary_; }

    struct Goal { // a main target or a quest, and when he has had it before him and behind him
        std::string title;
        bool isTarget;
        int64_t since, reached = 0;
        int levels[2] = {}; // his own at both times
        double levies = 0;  // that its reward was worth
    };
    std::vector<Goal> goals() const; // in the order in which they came

    struct Meeting { // with an army on the road that he hadn't beaten before
        int map, army;
        std::string name;
        bool isPeak;       // picked men, or a commander
        int minute, level; // when he first stood before it
        double chance = 0; // to win, then
        double cost = 0;   // the part of his men that a victory takes then
        int fights = 0;
        int64_t lost = 0; // soldiers, in all of them
        int minutes = 0;  // until he had beaten it
        int played = 0;   // seconds of that, at the screen
        bool isBeaten = false;
        std::vector<std::string> advice = {}; // after each defeat
        Json::Value own = {};                 // his army, as it first fought there
        // Of his chance, had he stood better then, and had he taken the steps that the game advises. Measured
        // at the peaks of the road, and wherever he wasn't sure to win.
        double arranged = 0, advised = 0;
    };
    const std::vector<Meeting>& road() const { return road_; }
    void measureRoad() { isMeasured_ = true; } // chances and advice, too: that takes him a second for an army
    Json::Value army();                        // as he would lead it now
    std::string choices();                     // what he could do now, and what rests
    struct Uses {
        bool silver, merit, battle;
    };
    Uses uses(); // that his means have now, for whoever can't wait

    // What spoils the game: walls, hours without anything to do, goods that pile up.
    std::vector<std::string> faults() const;

private:
    static constexpr char kRaid[] = "a raid";
    static constexpr const char* kSpent[] = {practice::kSilver, practice::kGold,     practice::kMerit,
                                             practice::kFood,   practice::kSoldiers, practice::kOrders};

    template <class... T>
    static std::string list(const T&... values) { // a request's arguments
        Json::Value list(Json::arrayValue);
        (list.append(values), ...);
        return practice::writeJson(list);
    }
    static const Json::Value& entryOf(const Json::Value& list, const char* key, int id); // null for none

    // What he knows.
    const Json::Value& part(const std::string& name) const;
    int own(const char* number) const { return part("playerInfo")[number].asInt(); }
    int level() const { return own("lv"); }
    int gold() const { return own("gl"); }
    int building(int id) const;
    const Json::Value& table(const std::string& name) { return book_.table(name); }
    const Json::Value& hero(int id) const;
    const Json::Value& row(const char* table, int id) {
        return book_.table(std::string(table) + "_" + std::to_string(id));
    }
    bool isResting(cooldowns::Id cooldown) const; // locked until it is over
    int levy() const { return std::max(1, part("tax")["sn"].asInt()); }

    // What he does, each with the seconds that it took him: 0 when there is nothing to do.
    int collect();
    int travel();
    int settle();
    Json::Value seeLand(bool isMine);
    int trade();
    int duel();
    int raid();
    int rob();
    int fight();
    bool dares(int foe);
    int attack(int map, const Json::Value& army);

    // His heroes: beginner_army.cpp.
    practice::Attributes valuesOf(const Json::Value& hero); // from sciences and gear
    int64_t strength();                                     // of those who stand in his formation
    std::vector<int> best(size_t count);
    std::vector<int> formed() const;
    int mostSoldiers(const Json::Value& hero);
    int valueAt(const Json::Value& item, int level);
    bool isUseful(int attribute, int hero); // neither sword nor horse helps a scholar, nor books others
    int callSoldiers();
    bool isFull();
    int dress();
    int formUp();
    int train();
    int passOn();
    int rebear();

    // What he pays for: beginner_wishes.cpp.
    struct Wish {     // something that costs silver, merit or gold
        double worth; // of its price: the cheapest for its worth comes first
        int price;
        std::string name;
        RequestId request;
        std::string arguments;
        int seconds = 15;
        bool isNews = false;
    };

    int spendSilver();
    int spendMerit();
    int buy(std::vector<Wish> wishes, const char* good);
    void wishForHeroes(std::vector<Wish>& wishes);
    void wishForBuildings(std::vector<Wish>& wishes);
    void wishForGear(std::vector<Wish>& wishes, bool isPatient = true); // until luck is better
    void wishForLessons(std::vector<Wish>& wishes);
    int priceOfStep(int building, int level); // from there to the next one

    // Gifts and gold: beginner_gold.cpp.
    struct Land { // that he holds
        bool isMine;
        int grid;
        int64_t until;
    };
    static bool isAboutGold(ReplyId message);
    void lookRound();
    int takeGifts();
    double need(const char* good) const;
    double worthOf(const Json::Value& chest);
    double harvestOf(const Json::Value& good);
    double gainOf(int gear);
    int priceOf(int good);
    bool use(int good); // one that he has, or buys
    bool isAtWork(const Json::Value& good);
    bool rally(int foe);
    int spendGold();
    std::string purposeOf(RequestId request, const std::string& arguments);

    // The road and the advice: beginner_road.cpp.
    struct Idea {
        std::string name;
        std::vector<std::pair<RequestId, std::string>> orders;
        std::string good = {}; // that it takes
        int price = 0;
        Json::Value state = {}; // his, then
    };
    bool isForgotten(RequestId request) const;
    bool listensFor(int army) const; // to the advice after a defeat
    practice::Player himself();      // as far as he knows, to try things on
    void remember(int map, const Json::Value& army, bool isWon);
    struct Plan {
        std::vector<Idea> steps;
        std::string words;
        double chance = 0; // in the end
        FightArmy army = {};
    };
    enum class Means { All, Places };
    Plan findPlan(FightDuel duel, Means means = Means::All);
    void seekAdvice(const Json::Value& report, Meeting& meeting);
    std::vector<Idea> findIdeas(const Json::Value& now, const std::vector<Idea>& done, FightTrials& trials,
                                Means means);
    int followAdvice();

    // Targets, quests and the chests of activeness: beginner_targets.cpp.
    void lookAtGoals();
    int takeRewards();
    int chooseTask();
    int joinLegion();
    double eagerness(const std::string& condition) const; // more for what a target asks for
    void findGoalFaults(std::vector<std::string>& faults) const;

    void findIdleFaults(std::vector<std::string>& faults) const; // beginner_faults.cpp
    void findDullEvents(std::vector<std::string>& faults) const;

    // Great evenings: beginner_evenings.cpp. Meanwhile he does nothing else.
    int64_t shownTime() const; // as his own clock shows it
    calendar::Hour hour() const;
    bool hasPlansTonight() const;
    void hearOfEvening(ReplyId message, const Json::Value& msg);
    int goToSiege();
    int goToWar();
    int goToMines();
    int goToThrone();
    mines::Field readMines();
    int richerThan(int spot, const mines::Field& field);
    int spend(int seconds, const std::string& deed);
    int await(const std::string& what);

    // Whether there is a button for it now. An order without one is not given, and he can't make sense of it.
    bool isOpen(RequestId request) const;
    void arrive();
    void hear(ReplyId message, const Json::Value& msg);
    Json::Value ask(RequestId request, const std::string& arguments = "[]");
    bool does(RequestId request, const std::string& arguments = "[]"); // whether he is allowed to
    void pass(int seconds);
    void note(const std::string& news) { diary_.back().news.push_back(news); }
    void wonder(const std::string& riddle) { diary_.back().riddles.insert(riddle); }
    void fought(bool isWon, const std::string& event = "");
    void turnPage(); // of the diary, when the hour has struck
    void keepBooks();

    practice::Server& server_;
    const Manner manner_;
    bool isMeasured_ = false;
    int64_t start_ = 0;
    std::vector<Meeting> road_;
    std::string report_;                                     // of his latest battle
    std::vector<std::pair<RequestId, std::string>> advised_; // orders that he hasn't given yet
    std::map<RequestId, int> thoughts_;                      // by request: how often he came upon it
    PracticeClient client_;
    practice::World book_{{}};                 // the game's tables
    std::map<std::string, Json::Value> known_; // the parts of his state, as the server tells them
    std::map<int, std::set<int>> beaten_;      // armies by map
    int latest_ = 0;                           // of them
    std::map<int, int64_t> respect_;           // for armies that have beaten him: his own strength then
    bool isTooStrong_ = false;                 // the latest of them, says the advice
    std::map<std::string, int64_t> refused_;   // until when he doesn't ask again
    std::map<int, int> learned_;               // the levels of his heroes
    std::set<std::string> lacks_;              // goods of which he wishes that he had more
    Json::Value team_;                         // for a raid: [0, its number, the host's, its members]
    Json::Value account_;
    std::map<ReplyId, Json::Value> heard_; // the latest of each message about gifts and goods
    std::string purpose_;                  // of what he asks for
    std::string asked_;                    // the order itself
    RequestId order_ = {};                 // his latest that was carried out
    std::vector<Land> land_;
    bool hasRead_ = false;      // the notice board
    std::map<int, Goal> goals_; // by the ids of targets and, below zero, of quests
    std::string target_;        // the condition of the present one
    std::map<int, int> tries_;  // today, at armies that have beaten him
    bool hasAdvanced_ = false;  // on the road, today
    int saved_ = 0;             // gold, for what will help against the next one
    std::string waitsFor_;
    Json::Value clock_;         // as the server has told it
    std::string at_;            // an event
    Json::Value map_, rest_;    // of the mines, and until when he can't move and dig there
    int spot_ = -1;             // where he stands in them
    int city_ = -1;             // at whose siege he is
    std::map<int, int> lostAt_; // duels, by spot
    std::string prince_;        // who has beaten him in the contest for the throne
    int days_ = 0;              // that he has played
    int margin_ = 4;            // levels: so much weaker must a lord be whom he attacks
    int64_t end_ = 0;           // of this session
    std::vector<Hour> diary_;
};
