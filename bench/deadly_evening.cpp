// A lord lives through an evening in his castle, by taps, and a hundred times somebody dies in the midst of
// what he does: his game, the line, or the server, which begins again with what it has saved. Each time he
// comes back, looks at what is so, and gives only those orders again that were not carried out. What he was
// told must be so, and his account that of an evening in which nobody died: each order was paid once, each
// gift and each letter came once.
// Says PASSED or FAILED. Other moments of death: --gtest_random_seed=7
#include "bench/evening_deeds.h"
#include "bench/famous.h"
#include "bench/line.h"
#include "practice/messages.h"
#include "practice/store.h"
#include "rules/Messages.h"
#include "tests/companion.h"
#include "tests/players/practice_client.h"

#include <gtest/gtest.h>

#include <csignal>
#include <map>
#include <set>

namespace {

// The first three name a save file and two roles, and the test's own process begins this program
// again under a role. The last two are the names by which the players are found in the server's
// document.
constexpr char kSave[] = "practice.json", kLordRole[] = "--evening-lord", kServerRole[] = "--evening-server",
               kLord[] = "Zhao", kFriend[] = "Liuyan";
// Game messages are told apart from requests over the web by their first character: an id begins
// with a digit, "guestBind" doesn't. Peace and reckonUp depend on this.
const std::string kReading = idOf(messages.mails), kWriting = idOf(messages.writeMail),
                  kSecuring = "guestBind", kQuests = idOf(messages.claimQuest),
                  kTargets = idOf(messages.claimTarget); // requests
constexpr int64_t kMinute = 60;

// --- the game's process: its folder, the address of the server, "new" or not

int playGame(char** words) {
    // The words come in the order in which beginGame gives them, after the program's own name: 1
    // is the role, 2 the folder, 3 the address, 4 whether he is new. Comparing with a std::string
    // compares the text, not the pointers.
    const bool isNew = words[4] == std::string("new");
    EveningLord lord(kShapes[0], words[3], isNew ? Player::NewDevice : Player::KnownDevice);
    lord.start();
    // An order is an array with its name first and its arguments after it. Each handler returns
    // one value, because the other process waits for one answer to each order. An unknown name
    // throws at at().
    const std::map<std::string, std::function<Json::Value(const Json::Value& order)>> kOrders = {
        {"enters", [&](const Json::Value& order) { return lord.enters(order[1].asString()); }},
        {"purse", [&](const Json::Value&) { return lord.purse(); }},
        {"does",
         [&](const Json::Value& order) {
             Json::Value heard;
             lord.goHome();
             // The purse is read within the same order as the deed, so that it shows what he saw
             // when he was told, before anything else can happen. reckonUp compares it with a
             // later one.
             heard["isTold"] = deeds()[order[1].asUInt()].act(lord, order[2].asString());
             heard["purse"] = lord.purse();
             return heard;
         }},
        {"letters", [&](const Json::Value&) { return lord.letters(); }},
        {"pauses",
         [&](const Json::Value& order) { return engine::clock::advance(order[1].asDouble()), true; }},
        {"save", [&](const Json::Value& order) { return lord.host.stage.save(order[1].asString()), true; }},
    };
    Json::Value order;
    for (;;) {
        // Between orders the game must run on, or it would neither take the server's answers nor
        // come to its next picture.
        if (!Companion::isAsked(20)) {
            lord.host.stage.frame(0.02f);
            continue;
        }
        if (!Companion::hear(order)) return 0;
        Companion::say(kOrders.at(order[0].asString())(order));
    }
}

// --- the server's process: its folder, and the ports that lead to it

// Whatever the game is told to call leads over the line.
void redirect(Json::Value& setup, const std::string& web, int game) {
    if (setup.isString() && setup.asString().starts_with("$WEB")) setup = web + setup.asString().substr(4);
    // Strings and numbers end the descent here. The test for an object must also come before
    // isMember below, which may not be asked of an array.
    if (!setup.isArray() && !setup.isObject()) return;
    if (setup.isObject() && setup.isMember("port")) setup["port"] = game;
    for (Json::Value& part : setup) redirect(part, web, game);
}

// He can do all that the evening may bring, and stands before the end of the campaign's second map.
void prepare(Json::Value& player, int64_t now) {
    // With these numbers the armies 2001 to 2026 are beaten on the second map, which is place 1 in
    // the campaign.
    constexpr int kSword = 10001, kFirstArmy = 2001, kBeaten = 26;
    makeFamous(player);
    practice::merge(player, json::parse(R"({
        "playerInfo": {"gs": 1999, "gl": 20000, "sl": 300000, "fd": 20000, "sn": 10000, "jg": 50000, "rg": 100000},
        "goods": {"5201": 50}, "deeds": {"today": [5, 5, 10, 5]}, "activities": {"thanked": true},
        "train": {"tl": [{"gi": 1, "tt": 0}]}})"));
    // These refer to places within the player, so what is set through them is set in the document
    // itself.
    Json::Value &hero = player["general"]["agl"][0], &training = player["train"]["tl"][0];
    hero["glv"] = 20;
    training["last"] = Json::Int64(now);
    training["ft"] = Json::Int64(now + calendar::kDay);

    hero["ee"][0] = kSword;
    // A copy, unlike the references above: the first piece of gear lends its other fields to the
    // sword and stays as it is. The id given here must be the one that the hero's first place
    // names, or he would point to a piece that isn't there.
    Json::Value sword = player["equip"]["el"][0];
    sword["id"] = kSword;
    sword["rid"] = 1;
    player["equip"]["el"].append(sword);

    for (const int id : {buildings::Treasury, buildings::Granary, buildings::Academy}) {
        Json::Value& house = player["castle"]["bl"].append({});
        house["rid"] = id;
        house["lv"] = 40;
    }
    player["castle"]["bl"][1]["lv"] = 20;                 // the barracks
    constexpr int kFirstMap[] = {1001, 1003, 1009, 1020}; // whom his targets name
    // Whatever campaign he had is dropped first, so that no army is entered twice. Indexing the
    // empty array then makes the road of each map when its first army is added.
    player["campaign"] = Json::arrayValue;
    const auto beat = [&](int map, int army) {
        Json::Value& road = player["campaign"][map];
        road["mid"] = map;
        Json::Value& beaten = road["dai"].append({});
        beaten["id"] = army;
        beaten["sl"] = 3;
    };
    for (const int army : kFirstMap) beat(0, army);
    for (int i = 0; i < kBeaten; ++i) beat(1, kFirstArmy + i);
}

// The server says its ports before it hears any order, and beginServer relies on that: it takes
// the first thing said as the ports.
int playServer(char** words) {
    practice::Server server({.save = kSave});
    welcome(server);
    Json::Value ports;
    server.setup([&](Json::Value& setup) {
        const std::string own = server.url("");
        ports.append(std::stoi(own.substr(own.rfind(':') + 1)));
        ports.append(setup["settings"]["serverList"][0]["list"][0]["port"]);
        redirect(setup, "http://127.0.0.1:" + std::string(words[3]), std::stoi(words[4]));
    });
    Companion::say(ports);

    // He lives no longer than this process. After a new beginning he is a client who hasn't logged
    // in, which is why "write" brings his account along and enters with it each time.
    PracticeClient friendOfHis(server);
    const std::map<std::string, std::function<Json::Value(const Json::Value& order)>> kOrders = {
        {"now", [&](const Json::Value&) { return Json::Int64(server.now()); }},
        {"jump", [&](const Json::Value& order) { return server.jump(order[1].asDouble()), true; }},
        {"players",
         [&](const Json::Value&) {
             // As the copy is const, a part that doesn't exist reads as null and isn't added. The
             // test gets a snapshot that later changes on the server don't touch.
             const Json::Value document = server.document();
             Json::Value known;
             for (const char* const part : {"opened", "players", "orders", "accounts", "realm"})
                 known[part] = document[part];
             return known;
         }},
        {"befriend", [&](const Json::Value&) { return friendOfHis.play(kFriend); }},
        {"prepare",
         [&](const Json::Value&) {
             const int64_t now = server.now();
             server.edit([now](Json::Value& document) {
                 for (Json::Value& player : document["players"]) prepare(player, now);
             });
             return true;
         }},
        {"write", // his friend does
         [&](const Json::Value& order) {
             const std::string who = "username=" + order[1]["username"].asString() +
                                     "&password=" + order[1]["password"].asString();
             friendOfHis.enter(friendOfHis.account("accountLogin", who));
             friendOfHis.ask(messages.findRole, R"([""])");
             Json::Value letter;
             letter.append(kLord);
             letter.append(order[2]);
             const int status = friendOfHis.status(messages.writeMail, practice::writeJson(letter));
             friendOfHis.leave();
             return status;
         }},
    };
    Json::Value order;
    while (Companion::hear(order)) Companion::say(kOrders.at(order[0].asString())(order));
    return 0;
}

const Companion::Role kRoles[] = {{kLordRole, playGame}, {kServerRole, playServer}};

// --- the account

// What an order costs and brings, without what only time changes.
Json::Value accountOf(const Json::Value& player, bool hasFight) {
    // Both sides of a comparison must be made with the same hasFight, or "sn" alone would make
    // them differ. Fields that the player lacks become null on both sides and so count as equal.
    Json::Value account;
    for (const char* const good : {"gl", "sl", "fd", "sn", "jg", "ww", "jl", "rg", "ids"})
        account[good] = player["playerInfo"][good];
    if (hasFight) account.removeMember("sn");
    account["houses"] = player["castle"]["bl"];
    // Taken by value, since a field is removed from it and the player must stay whole.
    for (Json::Value piece : player["equip"]["el"]) {
        piece.removeMember("rf"); // luck has many values
        account["gear"].append(piece);
    }
    account["levies"] = player["tax"]["rt"];
    account["forced"] = player["forcedLevies"];
    account["time"] = player["online"]["next"];
    account["day"] = player["activeness"]["rw"];
    account["quests"] = player["drawnQuests"];
    account["target"] = player["mainTarget"];
    account["goods"] = player["goods"];
    account["duels"] = player["arena"]["cn"];
    return account;
}

// Empty if all is equal, else for instance "sl: 300000 -> 299000; ". It goes by the names in
// before, so both values should come from the same function.
std::string differenceOf(const Json::Value& before, const Json::Value& now) {
    std::string difference;
    for (const std::string& name : before.getMemberNames()) {
        if (before[name] != now[name])
            difference += name + ": " + practice::writeJson(before[name]) + " -> " +
                          practice::writeJson(now[name]) + "; ";
    }
    return difference;
}

// The same order on a server on which nobody dies.
class Peace {
public:
    Peace() { world_.setup["store"]["goldAtLevel100"] = 0; } // as where he lives
    // Whether this is what becomes of him there, with some luck.
    bool leadsTo(const Json::Value& account, const Json::Value& before, int64_t now, const Deed& deed,
                 const Json::Value& arguments) {
        // Without a fight up to 300 runs are made. If the first 152 all end alike, luck has no
        // part and the rest are spared: what comes once in twenty times is missed by 150 runs with
        // a chance of 0.95 to the 150th, about 0.05 per cent. With a fight the limit of 30 comes
        // first.
        const int most = deed.hasFight ? 30 : 300;
        constexpr int kRarest = 150; // what comes once in twenty times has come by then
        std::set<Json::Value> seen;
        for (int i = 0; i < most; ++i) {
            const Json::Value one = outcomeOf(before, now, deed, arguments, i);
            if (one == account) return true;
            seen.insert(one);
            if (i > kRarest && seen.size() == 1) break; // it takes no luck
        }
        // The least in the set's order, not the latest tried. It is there for the message of a
        // failure, and the set can't be empty after at least one run.
        last = *seen.begin();
        return false;
    }
    Json::Value last; // one that it could have been

private:
    Json::Value outcomeOf(const Json::Value& before, int64_t now, const Deed& deed,
                          const Json::Value& arguments, int trial) {
        // Each trial starts from the same players and the same moment. The jump is the difference
        // to the world's present time, so it also leads back if an earlier trial ended later.
        // Nothing here resets the luck, so trials can differ.
        world_.document["opened"] = before["opened"];
        world_.document["players"] = before["players"];
        world_.document["realm"] = before["realm"];
        world_.clock.jump(double(now - world_.now()));
        world_.realm.forget();
        const std::string id = (*world_.findPlayerByName(kLord))["playerInfo"]["pi"].asString();
        const auto settle = [&] { practice::Player(world_, std::stoi(id)).settle(); };
        if (std::isdigit(deed.request[0])) {
            practice::Client client{world_, 1};
            client.player = std::stoi(id);
            // He collects all of them by one tap, and the last claims may have been lost on their way. Of all
            // else only what he has asked last counts.
            const bool isForAll = deed.request == kQuests || deed.request == kTargets;
            // With three claims sent, trials 0, 1, 2 carry out 3, 2, 1 of them from the first on,
            // and trial 3 begins with 3 again. For other requests the loop runs once, for the last
            // arguments. With none noted, sent is 1 and the handler gets null.
            const int sent = std::max(1, int(arguments.size())),
                      heard = isForAll ? sent - trial % sent : sent;
            const auto& handle = *messages_.find(std::stoi(deed.request));
            for (int i = isForAll ? 0 : sent - 1; i < heard; ++i) {
                handle(client, arguments.get(Json::ArrayIndex(i), {}));
                settle(); // the next one comes
            }
        } else {
            buy(id);
        }
        settle();
        return accountOf(world_.document["players"][id], deed.hasFight);
    }
    void buy(const std::string& player) {
        // The services answer in turn and share these fields. A receipt from one reply is handed
        // to the services after it, so their order in the list matters.
        std::map<std::string, std::string> fields = {
            {"player", player}, {"server", "1"}, {"product", "gold_1"}};
        for (const practice::FormService& service : practice::kStoreServices) {
            const Json::Value reply =
                service.answer(world_, [&](const char* field) { return fields[field]; });
            if (reply.isMember("receipt")) fields["receipt"] = reply["receipt"].asString();
        }
    }

    practice::World world_{{}};
    const practice::Messages messages_;
};

// --- the evening

enum Victim { Game, Wire, Server };
// Indexed by Victim and Line::Moment, so the order here must be theirs, and arm draws from three
// and four.
constexpr const char *kVictims[] = {"the game", "the line", "the server"},
                     *kMoments[] = {"as he asks", "while it is done", "before he hears", "once he has heard"};

// The test's own process directs two others, the game and the server, which speak to each other
// through line_. Because the line and its ports outlast both, a game that lives on finds a new
// server at the old address. One round in live lets time pass, notes the state, arms the line, has
// the deed done, brings back whoever died and then reckons up.
class DeadlyEvening : public testing::Test {
protected:
    DeadlyEvening() : luck_(uint32_t(GTEST_FLAG_GET(random_seed))) {
        for (Json::UInt i = 0; i < deeds().size(); ++i) possible_.push_back(i);
        // The server must come first, since the game enters through it at once. After prepare it
        // is ended and begun again, so that the evening starts from what was saved. The time is
        // set last, four hours after noon.
        beginServer();
        beginGame("new");
        EXPECT_TRUE(game_.asks({"enters", kLord}).asBool());
        friend_ = server_.asks({"befriend"});
        server_.asks({"prepare"});
        server_.end(); // in peace: all this is saved
        beginServer();
        EXPECT_TRUE(game_.asks({"enters", ""}).asBool());
        jumpTo(practice::kNoon + 4 * 60 * kMinute);
    }

    // From 0 to below - 1, so below must be more than 0. All chance on this side comes from luck_,
    // so a seed fixes the order of the draws.
    int random(int below) { return int(luck_() % unsigned(below)); }

    void beginServer() {
        server_.begin({kServerRole, std::filesystem::absolute("server"), std::to_string(line_.getWebPort()),
                       std::to_string(line_.getGamePort())});
        const Json::Value ports = server_.hears();
        line_.leadTo(ports[0].asInt(), ports[1].asInt());
        // A server begun again doesn't know how far the evening has gone, so it is led back to the
        // time last set. At the very first beginning time_ is 0 and its own clock stands.
        if (time_) jumpTo(time_);
    }
    void beginGame(const char* how) {
        game_.begin({kLordRole, std::filesystem::absolute("game"),
                     "http://127.0.0.1:" + std::to_string(line_.getWebPort()), how});
    }
    void jumpTo(int64_t time) {
        time_ = time;
        // The server's jump is relative: if it stands at 1000 and time is 1500, it is told 500.
        server_.asks({"jump", Json::Int64(time - server_.asks({"now"}).asInt64())});
    }
    // To the next five minutes: within them nothing comes by itself.
    void passTime() {
        constexpr int64_t kStep = 5 * kMinute, kLater = 10;
        game_.asks({"pauses", kStep}); // one that is lost again within a minute waits for his tap
        // From 1000 it goes to 1210, from 1210 to 1510: the next full step and ten seconds more,
        // so that what falls due on the step is already past when the deed begins.
        jumpTo((time_ / kStep + 1) * kStep + kLater);
        catchUp();
    }
    void catchUp() { // until the time has brought him what was due
        EXPECT_TRUE(awaits([&] { return lord(server_.asks({"players"}))["seen"].asInt64() >= time_; }));
        game_.asks({"purse"});
    }
    // Gives up after 1000 tries with 10 ms between them, ten seconds and whatever isSo itself
    // takes.
    static bool awaits(const std::function<bool()>& isSo) {
        for (int i = 0; i < 1000; ++i) {
            if (isSo()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return false;
    }

    // The result points into the document, which must outlive it. A temporary document does for a
    // use within the same expression. An unknown name gives null, whose fields read as null in
    // turn.
    static const Json::Value& playerOf(const Json::Value& document, const char* name) {
        for (const Json::Value& player : document["players"]) {
            if (player["playerInfo"]["nn"] == name) return player;
        }
        return Json::Value::nullSingleton();
    }
    static const Json::Value& lord(const Json::Value& document) { return playerOf(document, kLord); }

    // Must come just before what is to be struck, and callOff must follow it. Three times in four
    // the blow falls within 3 ms of the moment, else within 100 ms, so that both quick and slow
    // steps are hit.
    void arm(const std::string& request) {
        victim_ = Victim(random(3));
        moment_ = Line::Moment(random(4));
        const int microseconds = random(4) ? random(3000) : random(100'000);
        // Noted now and handed over by value, so that the blow meets the process that lives at
        // this time. SIGKILL can't be caught, so the victim gets no chance to save or to say
        // goodbye.
        const int process = victim_ == Game ? game_.getProcess() : server_.getProcess();
        line_.await({request, moment_, microseconds, [this, process] {
                         if (victim_ == Wire)
                             line_.cut();
                         else
                             kill(process, SIGKILL);
                     }});
    }
    // Whoever has died begins again. He may be struck on his way back, too.
    void recover() {
        const std::string kOnTheWay[] = {"accountLogin",        idOf(messages.logIn), idOf(messages.findRole),
                                         idOf(messages.player), idOf(messages.mails), idOf(messages.target)};
        bool isIn = false;
        // Each pass stands for one death. The victim must be begun again before arm, which may
        // choose another one. If callOff tells that this one was struck too, the loop goes round
        // again. A cut line needs no new process, he merely enters again.
        do {
            ++deaths_;
            if (victim_ == Server) server_.end(), beginServer();
            if (victim_ == Game) game_.end(), beginGame("again");
            if (random(5) == 0) arm(kOnTheWay[random(std::size(kOnTheWay))]);
            isIn = game_.asks({"enters", ""}).asBool();
        } while (line_.callOff());
        // An ASSERT leaves this method but not its caller, so live asks for HasFatalFailure after
        // it.
        ASSERT_TRUE(isIn || game_.asks({"enters", ""}).asBool()) << "he doesn't get back into his castle";
        catchUp();
    }

    // How often something has been done that no purse shows.
    int countDone(const Deed& deed, const std::string& words) {
        // Letters are told apart by their text, which carries the number of the round, so a count
        // of 2 means that one was delivered twice. Securing the account gives 0 or 1.
        const Json::Value document = server_.asks({"players"});
        if (deed.request == kSecuring) return int(document["accounts"].isMember("zhao.yun"));
        const Json::Value& letters = playerOf(document, kFriend)["mails"]["in"];
        return int(std::ranges::count_if(letters, [&](const auto& letter) { return letter["ct"] == words; }));
    }

    void live(int number) {
        const auto choice = possible_.begin() + random(int(possible_.size()));
        const Json::UInt place = *choice;
        const Deed& deed = deeds()[place];
        const std::string words = "This is letter number " + std::to_string(number);
        passTime();
        // There must be a letter to read, so his friend writes one first. Whether it came exactly
        // once is checked at the end, in liveUntil.
        if (deed.request == kReading) {
            EXPECT_EQ(server_.asks({"write", friend_, words}).asInt(), 0);
            received_.push_back(words);
        }

        // Taken after time has passed and the letter has come, since Peace starts from exactly
        // this state and moment. Anything that changed the player between here and the deed would
        // look like a part of it.
        const Json::Value before = server_.asks({"players"});
        const int64_t now = server_.asks({"now"}).asInt64();
        arm(deed.request);
        const std::string moment = std::to_string(number) + ": he " + deed.name + ", and " +
                                   kVictims[victim_] + " dies " + kMoments[moment_];
        SCOPED_TRACE(moment);
        std::puts(moment.c_str());
        std::fflush(stdout);
        const Json::Value heard = game_.asks({"does", place, words});
        const bool isDead = line_.callOff();
        if (isDead) {
            known_.insert(place);
            recover();
            if (HasFatalFailure()) return;
        } else {
            // It isn't drawn again. That is accepted only if the deed has been struck in an
            // earlier round, otherwise a deed that never reaches the server would pass unnoticed.
            // The iterator still holds, as possible_ hasn't changed since it was drawn.
            possible_.erase(choice);
            EXPECT_TRUE(known_.contains(place)) << "the server has never been asked for it";
            std::puts("   It was not possible, or comes once an evening: nobody died.");
            game_.asks({"save", std::string("evening ") + deed.name});
        }

        // He looks at what is so, and gives the order again if it isn't done.
        const bool isTold = heard["isTold"].asBool();
        // Called when the server shows no trace of the deed. If he had been told of success, that
        // is the failure looked for: something confirmed was lost.
        const auto doAgain = [&] {
            EXPECT_FALSE(isTold) << "he was told that it is done";
            game_.asks({"does", place, words});
        };
        if (deed.request == kWriting || deed.request == kSecuring) {
            if (!countDone(deed, words)) doAgain();
            EXPECT_EQ(countDone(deed, words), 1);
        } else if (deed.request != kReading) {
            // Without a confirmation null is passed, and the purse is then compared with itself,
            // which can't fail.
            reckonUp(deed, before, now, isTold ? heard["purse"] : Json::Value(), isDead, doAgain);
        }
    }

    void reckonUp(const Deed& deed, const Json::Value& before, int64_t now, const Json::Value& told,
                  bool isDead, const std::function<void()>& doAgain) {
        const auto isPaidOut = [&] { return server_.asks({"players"})["orders"].empty(); };
        // Gold is brought after the payment, so for requests over the web the open orders must
        // first be gone. Game messages are through when they are answered and skip the wait.
        EXPECT_TRUE(std::isdigit(deed.request[0]) || awaits(isPaidOut)) << "he has paid for gold in vain";
        const Json::Value purse = game_.asks({"purse"});
        EXPECT_EQ(differenceOf(told.isNull() ? purse : told, purse), "") << "he was told otherwise";

        const auto account = [&] { return accountOf(lord(server_.asks({"players"})), deed.hasFight); };
        const Json::Value had = accountOf(lord(before), deed.hasFight);
        // Nothing has changed, so the order wasn't carried out. If nobody died it was simply not
        // possible. If somebody did, he gives it again, and the account is read anew below.
        if (account() == had) {
            if (!isDead) return;
            doAgain();
        }
        const Json::Value has = account();
        // This one check finds both kinds of harm. If an order that costs 100 was done twice, 200
        // are missing, and if it was paid but brought nothing, the gain is missing: a single run
        // in peace gives neither.
        if (!peace_.leadsTo(has, before, now, deed, line_.argumentsOf(deed.request)))
            ADD_FAILURE() << "it became " << differenceOf(had, has) << "\nin peace it would have been "
                          << differenceOf(had, peace_.last);
    }

    void liveUntil(int deaths) {
        // The limit keeps the loop from going on if too few die: for 100 deaths at most 199
        // rounds, for 2 at most 3. One round may bring several deaths, so the count can go beyond
        // what was asked.
        for (int number = 1; deaths_ < deaths && number < 2 * deaths && !HasFatalFailure(); ++number)
            live(number);
        EXPECT_GE(deaths_, deaths);
        std::map<std::string, int> letters;
        for (const Json::Value& letter : game_.asks({"letters"})) ++letters[letter.asString()];
        // A lost letter counts 0, a doubled one 2, and either fails.
        for (const std::string& letter : received_) EXPECT_EQ(letters[letter], 1) << letter;
    }

    std::mt19937 luck_;
    Line line_;
    Companion server_, game_;
    // The evening's time as last set by jumpTo, in seconds. It is kept here because each new
    // server has to be told it.
    int64_t time_ = 0;
    Json::Value friend_;
    std::vector<std::string> received_;
    std::vector<Json::UInt> possible_; // deeds, by their places
    std::set<Json::UInt> known_;       // in the midst of which somebody has died
    Peace peace_;
    Victim victim_ = Game;
    Line::Moment moment_ = Line::Asking;
    int deaths_ = 0;
};

} // namespace

TEST_F(DeadlyEvening, LosesAndDoublesNothing) {
    liveUntil(100);
}

// For ./test.
TEST_F(DeadlyEvening, BeginsWell) {
    liveUntil(2);
}
