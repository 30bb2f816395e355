// The great evenings, as the beginner spends them: the sieges, the war of the kingdoms and the silver mines.
#include "practice/player.h"
#include "rules/EncouragementRules.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "tests/players/beginner.h"

#include <algorithm>

using namespace practice;
namespace war = calendar::war;

namespace {

constexpr int kFromLevel = events::kWar.level; // for the mines as well
constexpr int kLoudness = 5000;                // of cheers, as every client tells it
constexpr char kSiege[] = "the siege", kWar[] = "the war", kMines[] = "the mines", kThrone[] = "the throne";

} // namespace

int64_t Beginner::shownTime() const {
    return server_.now() + clock_["sst"].asInt64() - clock_["lst"].asInt64();
}

calendar::Hour Beginner::hour() const {
    return calendar::getHour(server_.now() - clock_["ost"].asInt64(), shownTime());
}

bool Beginner::hasPlansTonight() const {
    const int season = hour().season;
    return level() >= kFromLevel && (season == calendar::Summer || season == calendar::Autumn);
}

void Beginner::hearOfEvening(ReplyId message, const Json::Value& msg) {
    if (message == messages.mineFight && msg[0] == 0) map_ = msg;
    if (message == messages.attackedAtMine && msg[1].asBool()) spot_ = mines::kCamps[size_t(own("kid"))];
}

int Beginner::spend(int seconds, const std::string& deed) {
    ++diary_.back().income[at_].deeds;
    if (!deed.empty()) note(deed);
    return seconds;
}

int Beginner::await(const std::string& what) {
    constexpr int kPatience = 15;
    diary_.back().waits[what] += kPatience;
    return kPatience;
}

// --- the sieges: he stands by his legion, before a city or on its walls, and has a share of its silver

int Beginner::goToSiege() {
    constexpr int kLate = 4; // minutes before a battle: nothing happens until then
    if (own("legionId") <= 0) return 0;
    const calendar::Hour now = hour();
    const int battle = calendar::find(calendar::siege::kGatherings, now);
    if (battle < 0) {
        if (at_ == kSiege) { // he has watched it
            diary_.back().fights[kSiege] += '?';
            const int taken = spend(30, "");
            at_ = "";
            return taken;
        }
        if (refused_["tribute"] > server_.now() || calendar::siege::kEvening.hold(now)) return 0;
        refused_["tribute"] = server_.now() + kDay / 4;
        const Json::Value city = ask(messages.siege, "[-1]")[1];
        return city["tn"] == 1 && does(messages.levyCity, list(city["rid"]))
               ? note("levies his legion's city"),
               20 : 0;
    }
    if (at_ == kSiege) {
        constexpr int kBoosts = 2;
        const bool isEager = diary_.back().income[at_].deeds <= kBoosts;
        if (isEager && own(kMerit) >= encouragement::getMerit(level()) &&
            does(messages.boostSiege, list(city_, false)))
            return spend(5, "");
        return await("the siege");
    }
    if (now.getMinuteOfDay() < calendar::siege::kGatherings[battle].end - kLate) return 0;
    if (refused_["siege"] > server_.now()) return 0;
    refused_["siege"] = server_.now() + kLate * 60;
    const Json::Value city = ask(messages.siege, "[-1]")[1];
    const Json::ArrayIndex turn = Json::ArrayIndex(battle);
    city_ = city["rid"].asInt();
    if (!legion::fights(part("playerInfo")["ln"].asString(), city["ol"].asString(),
                        city["an"][turn].asString(), city["al"][turn].asInt()) ||
        !does(messages.joinSiege, list(city_)))
        return 0;
    at_ = kSiege;
    return spend(20, "stands by his legion");
}

// --- the war: he signs up through the day, meets a champion, encourages his men and takes what is his

int Beginner::goToWar() {
    const war::Phase phase = war::getPhase(hour());
    if (level() < kFromLevel || phase == war::Ready) return 0;
    if (phase == war::SignUp) {
        if (refused_["war"] > server_.now()) return 0;
        refused_["war"] = server_.now() + kDay / 2;
        note(does(messages.signUpForWar, list(own("kid"))) ? "signs up for the war"
                                                           : "finds no place in the war");
        return 15;
    }
    if (phase == war::Peace && at_ != kWar) return 0;
    at_ = kWar;
    const Json::Value crown = ask(messages.warKing)[1];
    if (phase == war::Peace) {
        if (crown["re"] == 0 && does(messages.claimWarReward)) return spend(10, "is thanked by the king");
        if (does(messages.claimCheer)) return spend(5, "is paid for his cheers");
        diary_.back().fights[kWar] += '?';
        return at_ = "", 0;
    }
    if (phase == war::Truce) return await("the next battle");
    const int kingdom = own("kid"), rival = crown["aki"].asInt();
    const bool isOurs = crown["aki"] == kingdom || crown["dki"] == kingdom;
    if (crown["il"] != 1 || !isOurs) {
        if (does(messages.watchWar) && does(messages.cheer, list(isOurs ? kingdom : rival, kLoudness)))
            return spend(10, "cheers");
        return await("the battle");
    }
    if (!does(messages.joinWar)) return await("the battle");
    constexpr int kUsual = 4; // encouragements
    const Json::Value camp = ask(messages.warTeams)[1];
    const Json::Value& name = part("playerInfo")["nn"];
    const bool isNext = camp["apn"] == name || camp["dpn"] == name;
    if (camp["sbn"].asInt() >= 0 && camp["dsb"] == 0 && !isNext && does(messages.volunteer))
        return spend(15, "stands up for a duel");
    const int boosts = camp["aa"].asInt() + camp["da"].asInt() + camp["wa"].asInt();
    if (boosts < kUsual && own(kMerit) >= encouragement::getMerit(level())) {
        ask(messages.boostWar, "[1]"); // it may fail
        return spend(5, "");
    }
    return await("the battle");
}

// --- the throne: he claims the seat of the weaker prince, and again when he is stronger than who has beaten
// him

int Beginner::goToThrone() {
    enum Stage { Over, Challenge };
    constexpr int64_t kPause = 5 * 60;
    constexpr int kThroughTheDay = kDay / 8;
    if (hour().season != calendar::Spring || !isOpen(messages.throne) || refused_["throne"] > server_.now())
        return 0;
    const Json::Value contest = ask(messages.throne, list(own("kid")))[0], &name = part("playerInfo")["nn"];
    refused_["throne"] = server_.now() + (contest["stid"] == Challenge ? kPause : kThroughTheDay / 8);
    const bool isPrince = contest["p1"]["na"] == name || contest["p2"]["na"] == name;
    if (contest["stid"] == Over && isPrince && contest["igr"] == 0 && does(messages.claimBet)) {
        note(contest["k"]["na"] == name ? "is king" : "is paid for his claim to the throne");
        return 10;
    }
    if (contest["stid"] != Challenge || isPrince || !isOpen(messages.challengePrince)) return 0;
    const int seat = contest["p1"]["lv"].asInt() <= contest["p2"]["lv"].asInt() ? 1 : 2;
    const std::string prince = contest[seat == 1 ? "p1" : "p2"]["na"].asString();
    if (prince == prince_ && !prince.empty()) return 0;
    const Json::Value answer = ask(messages.challengePrince, list(seat));
    if (answer[0] == 3) return note("finds a prince's seat free"), 10;
    if (answer[0] != 0) return 0;
    pass(45);
    const Json::Value now = ask(messages.throne, list(own("kid")))[0];
    const bool isWon = now[seat == 1 ? "p1" : "p2"]["na"] == name;
    fought(isWon, kThrone);
    if (isWon)
        note("takes the prince's seat from " + prince);
    else
        prince_ = prince;
    return 10;
}

// --- the mines: he digs, and goes to a richer one whenever he can

int Beginner::goToMines() {
    if (!calendar::mines::kFight.hold(hour())) {
        if (at_ == kMines) at_ = "";
        spot_ = -1;
        return 0;
    }
    if (!isOpen(messages.knockAtMineFight) || refused_["mines"] > server_.now()) return 0;
    if (spot_ < 0) {
        const Json::Value gate =
            does(messages.knockAtMineFight) ? ask(messages.enterMineFight) : Json::Value();
        if (gate[0] != 0) {
            refused_["mines"] = server_.now() + 120;
            return 0;
        }
        at_ = kMines;
        spot_ = mines::kCamps[size_t(own("kid"))];
        rest_ = gate[1];
        lostAt_.clear();
        ask(messages.mineFight);
        return spend(10, "goes to the mines");
    }
    const auto isReady = [this](const char* cooldown) { return rest_[cooldown].asInt64() <= server_.now(); };
    const mines::Field field = readMines();
    if (field.hasSilver(spot_) && isReady("mic")) {
        const Json::Value dug = ask(messages.dig);
        if (dug[0] == 0) return rest_ = dug[1], spend(5, "");
    }
    const int next = richerThan(spot_, field);
    if (next < 0 || !isReady("mvc")) return await("silver in his mine");

    const bool isRaid = field.getDeed(own("kid"), spot_, next) == mines::Raid;
    const Json::Value went = ask(isRaid ? messages.attackMine : messages.moveToMine, list(next));
    if (went[0] != 0) return await("his way through the mines");
    rest_ = went[1];
    spot_ = isRaid ? went[2].asInt() : next;
    if (!isRaid) return spend(5, "");
    const bool isWon = went[5] == 1;
    fought(isWon, kMines);
    if (!isWon) ++lostAt_[next];
    return spend(20, "");
}

mines::Field Beginner::readMines() { // as the map shows them
    mines::Field field;
    for (const Json::Value& row : table("mineFightInfo")) {
        mines::Spot& spot = field.spots.emplace_back(row["level"].asInt());
        for (const Json::Value& neighbour : row["relationship"]) spot.neighbours.push_back(neighbour.asInt());
        spot.owner = map_[1][Json::ArrayIndex(field.spots.size() - 1)].asInt();
    }
    for (size_t i = 0; i < field.alliance.size(); ++i) field.alliance[i] = map_[2][Json::ArrayIndex(i)] == 1;
    return field;
}

// A mine beside his, unless he has been thrown out of it twice; -1 for none.
int Beginner::richerThan(int spot, const mines::Field& field) {
    int richest = spot;
    for (const int next : field.spots[size_t(spot)].neighbours) {
        const bool isHard = field.isEnemy(own("kid"), next) && lostAt_[next] >= 2;
        if (field.hasSilver(next) && !isHard &&
            field.spots[size_t(next)].level > field.spots[size_t(richest)].level)
            richest = next;
    }
    return richest == spot ? -1 : richest;
}
