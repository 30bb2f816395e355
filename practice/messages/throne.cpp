// The contest for the three thrones, on the first day of each year. From two o'clock on lords and players
// fight for the two princes' seats. At nine all others may bet on one of the princes, and at half past they
// meet: whoever is the first to win two battles is king until the next contest, and gives out the offices of
// his court.
#include "practice/battles.h"
#include "practice/court.h"
#include "practice/foes.h"
#include "practice/goods.h"
#include "practice/lists.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/ThroneRules.h"

#include <climits>
#include <tuple>

namespace practice {

namespace {

constexpr int64_t kMinute = 60, kYear = calendar::kYear, kRest = 10 * kMinute;
constexpr int kLords = 6, kDuels = std::size(calendar::throne::kDuels);
using throne::kOffices;

// A year's contest, step by step. How many have passed since the server opened is saved, so that it never
// matters who looks or when.
enum Step { kOpening, kFirstLord, kBets = kFirstLord + kLords, kFirstDuel, kSteps = kFirstDuel + kDuels };

using enum throne::Stage; // what players see of it

int64_t timeOf(const World& world, int64_t step) {
    const int64_t year = step / kSteps, day = world.firstDay() + 4 * year;
    const int place = int(step % kSteps);
    if (place == kOpening) return world.timeOf(day, calendar::throne::kChallenges.begin);
    if (place == kBets) return world.timeOf(day, calendar::throne::kBets.begin);
    if (place >= kFirstDuel) return world.timeOf(day, calendar::throne::kDuels[place - kFirstDuel]);
    const int late = 10 + 64 * (place - kFirstLord) + int(luckOf(int(year), place) % 55); // minutes
    return world.timeOf(day, calendar::throne::kChallenges.begin + late);
}

int64_t stepsOf(const World& world) {
    return world.document["realm"]["throneSteps"].asInt64();
}

int64_t yearOf(const World& world) { // of the latest contest; -1 before the first one
    return (stepsOf(world) + kSteps - 1) / kSteps - 1;
}

// A kingdom's {"seats": [the princes, null where nobody sits], "rs": victories, "dbr": the duels' reports,
// "kings": all there have been, the present one last, "court": who holds the offices, 0 for nobody}.
const Json::Value& throneOf(const World& world, int kingdom) {
    return world.document["realm"]["thrones"][std::to_string(kingdom)];
}

Json::Value& changedThrone(World& world, int kingdom) {
    return world.document["realm"]["thrones"][std::to_string(kingdom)];
}

const Json::Value& kingOf(const Json::Value& throne) {
    const Json::Value& kings = throne["kings"];
    return kings.empty() ? Json::Value::nullSingleton() : kings[kings.size() - 1];
}

int sideOf(const Json::Value& throne, int id) { // the seat that he holds, -1 for none; a free one is 0's
    const Json::Value& seats = throne["seats"];
    for (int side = 0; side < int(seats.size()); ++side) {
        if (seats[side]["id"].asInt() == id) return side;
    }
    return -1;
}

throne::Stage stageOf(const World& world, int kingdom) {
    const int done = int(stepsOf(world) % kSteps);
    if (!done || throneOf(world, kingdom)["isDecided"].asBool()) return Over;
    return done <= kBets ? Challenge : throne::Stage(Bets + done - kFirstDuel);
}

// --- what happens, seen or not

// As all of them are on the day of the contest: at a step, or when a player challenges a prince before it.
struct Day {
    World& world;
    int64_t step;
    const std::optional<int64_t> before;
    Realm realm;

    Day(World& world, int64_t step, std::optional<int64_t> before = {})
        : world(world), step(step), before(before), realm(world, time()) {}
    int64_t year() const { return step / kSteps; }
    int64_t time() const { return before ? *before : timeOf(world, step); }
    uint32_t luck(int kingdom) const { return luckOf(int(step), 900 + kingdom); }
};

Json::Value princeOf(Day& day, int id) {
    const Record record = day.realm.record(id);
    Json::Value prince;
    prince["id"] = id;
    prince["na"] = record.name;
    prince["hi"] = record.portrait;
    prince["lv"] = record.level;
    prince["bri"] = "";
    prince["dwn"] = 0;
    prince["since"] = Json::Int64(day.time());
    return prince;
}

// Whether the attacker wins. They fight for honour: nobody loses soldiers in it. Clients can show it until
// the next contest.
bool isBeaten(Day& day, int attacker, int defender, uint32_t luck, std::string& report) {
    Battle battle = fight(day.world, day.realm.callUp(attacker), day.realm.callUp(defender), false, luck | 1);
    battle.report["tp"] = FightDuel::Lords;
    setHonour(battle.report);
    if (day.world.now() < day.time() + kYear) {
        report = day.world.publish(reports::kLords, battle.report);
        day.world.keepReport(report);
    }
    return battle.grade > 0;
}

void tell(Json::Value& throne, const std::string& winner, const std::string& loser, int side,
          const std::string& report) {
    constexpr Json::ArrayIndex kMost = 30;
    Json::Value& victory = throne["rs"].append({});
    victory["atkn"] = winner;
    victory["defn"] = loser;
    victory["defp"] = side + 1;
    victory["pp"] = 0;
    victory["bri"] = report;
    keepLatest(throne["rs"], kMost);
}

// For a prince's seat, which may be free. The report, when there was a battle.
std::string challenge(Day& day, int kingdom, int side, int id, uint32_t luck) {
    Json::Value& throne = changedThrone(day.world, kingdom);
    Json::Value& seat = throne["seats"][side];
    std::string report;
    if (seat.isNull()) {
        seat = princeOf(day, id);
        day.world.talk.cry(day.time(), {Talk::FirstPrince, seat["na"], kingdom, side + 1});
    } else if (isBeaten(day, id, seat["id"].asInt(), luck, report)) {
        const std::string loser = seat["na"].asString();
        seat = princeOf(day, id);
        tell(throne, seat["na"].asString(), loser, side, report);
        day.world.talk.cry(day.time(), {Talk::NewPrince, seat["na"], loser, side + 1, report});
    }
    seat["bri"] = report;
    return report;
}

// The kingdom's best lords, each year in another order. The first ones try it, one after the other: so the
// way to the crown is easier in one year than in another.
std::vector<int> bestOf(Day& day, int kingdom) {
    constexpr size_t kBest = 24;
    const auto luck = [&](int id) { return luckOf(id, int(day.year())); };
    std::vector<std::tuple<int, uint32_t, int>> ranks;
    for (const Lord& lord : day.realm.lords()) {
        if (lord.kingdom == kingdom && lord.level >= events::kThrone.level)
            ranks.emplace_back(lord.level, luck(lord.id), lord.id);
    }
    std::ranges::sort(ranks, std::greater());
    ranks.resize(std::min(ranks.size(), kBest));
    std::vector<int> lords;
    for (const auto& rank : ranks) lords.push_back(std::get<2>(rank));
    std::ranges::sort(lords, {}, luck);
    return lords;
}

Reply courtOf(World& world, int kingdom) {
    Json::Value shown;
    shown["ol"] = Json::arrayValue;
    for (const Json::Value& id : throneOf(world, kingdom)["court"]) {
        Json::Value& office = shown["ol"].append({});
        office["player_id"] = id;
        office["on"] = world.realm.nameOf(id.asInt());
        if (id != 0) office["hi"] = world.realm.record(id.asInt()).portrait;
    }
    return {Done, shown};
}

// To all of the kingdom who play: they see the court, and what each of them draws there.
void tellCourt(World& world, int kingdom) {
    const Reply court = courtOf(world, kingdom);
    const int king = throneOf(world, kingdom)["court"][0].asInt();
    for (const int player : world.talk.hearersOf(king, chat::kCountry))
        world.pushes.push_back({player, messages.court, court.msg});
}

void crown(Day& day, Json::Value& throne, int kingdom, const Json::Value& winner) {
    Json::Value& kings = throne["kings"];
    if (!kings.empty()) kings[kings.size() - 1]["ey"] = Json::Int64(day.time());
    Json::Value& king = kings.append({});
    king["id"] = winner["id"];
    king["kn"] = winner["na"];
    king["lv"] = winner["lv"];
    king["hi"] = winner["hi"];
    king["sy"] = Json::Int64(day.time());
    throne["isDecided"] = true;

    // Players choose their court themselves. Lords honour their rival first, then others who are strong.
    Json::Value& court = throne["court"] = Json::arrayValue;
    court.append(winner["id"]);
    if (!day.realm.isPlayed(winner["id"].asInt())) {
        for (const Json::Value& prince : throne["seats"]) {
            if (!prince.isNull() && prince["id"] != winner["id"]) court.append(prince["id"]);
        }
        for (const int lord : bestOf(day, kingdom)) {
            if (court.size() < kOffices && std::ranges::find(court, lord) == court.end()) court.append(lord);
        }
    }
    for (int office = 1; office < int(court.size()); ++office)
        sendNews(day.world, court[office].asInt(), day.time(), News::Appointment,
                 {{"kn", winner["na"]}, {"op", office}});
    while (court.size() < kOffices) court.append(0);
    tellCourt(day.world, kingdom);
}

void duel(Day& day, Json::Value& throne, int kingdom, int round) {
    constexpr int kToWin = 2;
    Json::Value& seats = throne["seats"];
    if (throne["isDecided"].asBool()) return;
    for (Json::ArrayIndex side = 0; side < 2; ++side) { // nobody to fight
        if (!seats[1 - side].isNull() || seats[side].isNull()) continue;
        day.world.talk.cry(day.time(), {Talk::LoneKing, seats[side]["na"], kingdom});
        return crown(day, throne, kingdom, seats[side]);
    }
    if (seats[0].isNull()) return;

    // One attacks first, then the other; luck decides who does in the last battle.
    const uint32_t luck = day.luck(kingdom);
    const int attacker = round < 2 ? round : int(luck >> 8 & 1);
    std::string report;
    const bool isWon =
        isBeaten(day, seats[attacker]["id"].asInt(), seats[1 - attacker]["id"].asInt(), luck, report);
    const int winner = isWon ? attacker : 1 - attacker;
    tell(throne, seats[winner]["na"].asString(), seats[1 - winner]["na"].asString(), 1 - winner, report);
    throne["dbr"].append(report);
    for (Json::Value& prince : seats) prince["bri"] = report;
    Json::Value &wins = seats[winner]["dwn"], &lost = seats[1 - winner]["dwn"];
    wins = wins.asInt() + 1;
    const Json::Value &name = seats[winner]["na"], &loser = seats[1 - winner]["na"];
    if (wins != kToWin) {
        const chat::News news = lost == 0 ? Talk::DuelWon : Talk::DuelEven;
        return day.world.talk.cry(day.time(), {news, name, loser, kingdom, report});
    }
    day.world.talk.cry(day.time(),
                       {Talk::NewKing, name, loser, wins.asString(), lost.asString(), kingdom, report});
    crown(day, throne, kingdom, seats[winner]);
}

// What the contest has brought a player, at the time when it is paid: the game shows it by the day, and the
// crown brings less while the server is young.
int64_t rewardOf(const Player& p, const Json::Value& throne, int64_t time) {
    const Json::Value& king = kingOf(throne)["id"];
    const int64_t age = (time - p.world.document["opened"].asInt64()) / kDay;
    if (const int side = p.contest.prince; side > 0)
        return throne["seats"][side - 1]["id"] == king ? throne::getBet(p.contest.bet).winnings : 0;
    if (sideOf(throne, p.id) < 0) return 0;
    const std::string name = king == p.id ? "king_win_reward" : "king_lose_reward";
    return p.table("baseValue")[(throne::isYoung(age) ? "newbie_" : "") + name].asInt();
}

// Before the seats are free again: what nobody has fetched since the last contest.
void payRewards(Day& day, int kingdom) {
    World& world = day.world;
    for (Json::Value& state : world.document["players"]) {
        Contest part{state};
        const Info info(state["playerInfo"]);
        if (info.kingdom != kingdom || part.hasReward) continue;
        const int id = info.id;
        const int64_t silver = rewardOf(Player(world, id), throneOf(world, kingdom), day.time());
        part.hasReward = 1;
        if (!silver) continue;
        Json::Value gift;
        gift[kSilver] = Json::Int64(silver);
        sendGift(world, id, day.time(), "Your prize from the last contest for the throne was still waiting.",
                 gift);
    }
}

// A player can't stand guard all day: one lord tries him, then they leave him alone and fight for the other
// seat.
int findSeat(Day& day, const Json::Value& throne, int side) {
    const auto isOpen = [&](int side) {
        const Json::Value& id = throne["seats"][side]["id"];
        return !day.realm.isPlayed(id.asInt()) || !std::ranges::count(throne["tried"], id);
    };
    return isOpen(side) ? side : isOpen(1 - side) ? 1 - side : -1;
}

void pass(Day& day, int kingdom) {
    Json::Value& throne = changedThrone(day.world, kingdom);
    const int place = int(day.step % kSteps);
    if (place == kOpening) {
        payRewards(day, kingdom);
        throne["seats"] = throne["rs"] = throne["dbr"] = throne["tried"] = Json::arrayValue;
        throne["seats"].resize(2);
        throne["isDecided"] = false;
        if (!kingdom) day.world.talk.cry(day.time(), {Talk::ThroneContest});
        if (const Json::Value& king = kingOf(throne); !king.isNull() && day.world.talk.isNews(day.time()))
            day.world.talk.cryFrom(king["id"].asInt(), chat::kCountry,
                                   {Talk::ThroneOpen, kingdom, king["kn"]});
    } else if (place < kBets) {
        const std::vector<int> lords = bestOf(day, kingdom);
        const size_t turn = size_t(place - kFirstLord);
        const int side = findSeat(day, throne, int(turn % 2));
        if (turn >= lords.size() || side < 0) return;
        if (const Json::Value& prince = throne["seats"][side]; day.realm.isPlayed(prince["id"].asInt()))
            throne["tried"].append(prince["id"]);
        challenge(day, kingdom, side, lords[turn], day.luck(kingdom));
    } else if (place == kBets) {
        if (!kingdom) day.world.talk.cry(day.time(), {Talk::ThroneBets});
    } else {
        duel(day, throne, kingdom, place - kFirstDuel);
    }
}

// --- what clients ask

void beginYear(Contest& part, int64_t year) {
    part.year = year;
    part.prince = -1;
    part.bet = 1;
    part.hasReward = 0;
    part.restsUntil = 0;
}

Contest& partOf(Player& p) { // as it is now
    passThrones(p.world);
    settleThrone(p);
    return p.contest;
}

// How often he would beat each of the princes, while they can be challenged.
void weighPrinces(Player& p, Json::Value& shown) {
    const Army own = fullArmyOf(p);
    if (shown["stid"] != Challenge || own.troops.empty() || !p.mayEnter(events::kThrone)) return;
    for (const char* seat : {"p1", "p2"}) {
        Json::Value& prince = shown[seat];
        const int id = prince["id"].asInt();
        if (id && id != p.id) prince["vi"] = foretell(p.world, own, garrisonOf(p.world, id));
    }
}

// Whoever names one of the princes hears of the duel that he would fight with him now.
Reply showContest(Player& p, std::optional<int>, std::optional<int> rival) {
    Json::Value nobody, shown = partOf(p).json;
    nobody["na"] = nobody["bri"] = "";
    nobody["id"] = nobody["hi"] = nobody["lv"] = nobody["dwn"] = 0;
    const Json::Value& throne = throneOf(p.world, p.info.kingdom);
    shown["k"] = shown["p1"] = shown["p2"] = nobody;
    if (const Json::Value& king = kingOf(throne); !king.isNull()) {
        for (const auto& [shownAs, name] : {std::pair("na", "kn"), {"hi", "hi"}, {"lv", "lv"}})
            shown["k"][shownAs] = king[name];
    }
    for (Json::ArrayIndex side = 0; side < throne["seats"].size(); ++side) {
        if (!throne["seats"][side].isNull()) shown[side ? "p2" : "p1"] = throne["seats"][side];
    }
    shown["rs"] = shown["dbr"] = Json::arrayValue;
    if (!throne.isNull()) {
        shown["rs"] = throne["rs"];
        shown["dbr"] = throne["dbr"];
    }
    weighPrinces(p, shown);
    Reply contest(shown);
    if (rival && sideOf(throne, *rival) >= 0) {
        Json::Value duel;
        duel["battle"] = battleAhead(p, garrisonOf(p.world, *rival), FightDuel::Lords, *rival);
        setHonour(duel["battle"]);
        contest.msg.append(duel);
    }
    return contest;
}

// He may say whom he has seen there, 0 for nobody, and then fights nobody else.
ReplyTo<ChallengePrince> challengePrince(Player& p, int seat, std::optional<int> seen) {
    using enum ChallengePrince;
    Contest& part = partOf(p);
    if (seat < 1 || seat > 2 || !p.mayEnter(events::kThrone)) return Illegal;
    if (armyOf(p).troops.empty()) return NoHeroes;
    if (part.stage != Challenge) return TooLate;
    const Json::Value& throne = throneOf(p.world, p.info.kingdom);
    if (sideOf(throne, p.id) >= 0) return IsPrince;
    if (part.restsUntil > p.now) return Cooling;
    const int holder = throne["seats"][seat - 1]["id"].asInt();
    if (seen && holder && holder != *seen) return Taken;
    Day today(p.world, stepsOf(p.world), p.now);
    const std::string report =
        challenge(today, p.info.kingdom, seat - 1, p.id, uint32_t(p.world.random(1, INT_MAX)));
    if (report.empty()) return SeatWasFree;
    part.restsUntil = p.now + kRest;
    announce(p, report, FightDuel::Lords);
    return Done;
}

ReplyTo<BetOnPrince> betOnPrince(Player& p, int side, int option) {
    Contest& part = partOf(p);
    const Json::Value& throne = throneOf(p.world, p.info.kingdom);
    if (side < 1 || side > 2 || option < 1 || option > 2 || !p.mayEnter(events::kThrone) ||
        part.stage != Bets || part.prince != -1 || sideOf(throne, p.id) >= 0 || sideOf(throne, 0) >= 0)
        return Illegal;
    if (!p.pay(kSilver, throne::getBet(option).stake)) return BetOnPrince::NoSilver;
    part.prince = side;
    part.bet = option;
    return Done;
}

ReplyTo<Once> claimBet(Player& p) { // what it has brought
    Contest& part = partOf(p);
    if (part.hasReward) return Once::Had;
    const int64_t reward = part.stage == Over ? rewardOf(p, throneOf(p.world, p.info.kingdom), p.now) : 0;
    if (!reward) return Illegal;
    part.hasReward = 1;
    p.gain(kSilver, reward);
    return Done;
}

Reply showCourt(Player& p) {
    passThrones(p.world);
    return courtOf(p.world, p.info.kingdom);
}

Reply showPastKings(Player& p, int, int first) { // a page of them
    constexpr int kPage = 6;
    passThrones(p.world);
    const Json::Value& kings = throneOf(p.world, p.info.kingdom)["kings"];
    const int count = std::max(0, int(kings.size()) - 1);
    first = std::clamp(first, 0, count);
    const int end = std::min(first + kPage, count);
    Json::Value page;
    page["history_kinglist"] = Json::arrayValue;
    for (int i = first; i < end; ++i) page["history_kinglist"].append(kings[i]);
    page["si"] = first;
    page["ei"] = std::max(first, end - 1);
    page["kls"] = count;
    return {Done, page};
}

ReplyTo<Pay> restForThrone(Player& p) { // only the minutes are paid
    Contest& part = partOf(p);
    const int64_t left = part.restsUntil - p.now;
    if (left <= 0) return Done;
    if (!p.pay(kGold, throne::getClearCdPrice(left))) return Pay::NoGold;
    part.restsUntil = 0;
    return Done;
}

ReplyTo<Appoint> appoint(Player& p, int office, std::string name) { // by the king
    using enum Appoint;
    World& world = p.world;
    if (office < 1 || office >= kOffices || partOf(p).stage != Over ||
        kingOf(throneOf(world, p.info.kingdom))["id"] != p.id)
        return Illegal;
    const int id = world.realm.findAnybody(name);
    if (!id) return Unknown;
    if (id == p.id) return IsHimself;
    if (world.realm.record(id).kingdom != p.info.kingdom) return IsStranger;
    Json::Value& court = changedThrone(world, p.info.kingdom)["court"];
    if (court[office] != 0) return OfficeTaken;
    if (has(court, id)) return HasOffice;
    court[office] = id;
    sendNews(world, id, p.now, News::Appointment, {{"kn", p.info.name}, {"op", office}});
    tellCourt(world, p.info.kingdom);
    return Done;
}

ReplyTo<Claim> showThroneDuel(Player& p, int, int round) { // once it has been fought
    const bool isOver = partOf(p).stage == Over;
    const Json::Value& reports = throneOf(p.world, p.info.kingdom)["dbr"];
    if (round < 0 || round >= kDuels) return Illegal;
    if (round < int(reports.size())) return {Done, reports[round]};
    if (isOver) return {Done, ""}; // it was not needed
    return Claim::NotYet;
}

} // namespace

void passThrones(World& world) {
    constexpr int64_t kYears = 25; // that anybody remembers
    int64_t next = stepsOf(world);
    if (timeOf(world, next) > world.now()) return;
    const int64_t year = (world.now() - timeOf(world, 0)) / kYear;
    next = std::max(next, (year - kYears) * kSteps);
    while (timeOf(world, next) <= world.now()) {
        Day day(world, next);
        do {
            world.document["realm"]["throneSteps"] = Json::Int64(next + 1);
            for (int kingdom = 0; kingdom < kKingdoms; ++kingdom) pass(day, kingdom);
            next = ++day.step;
        } while (next % kSteps && day.time() <= world.now());
    }
}

// His own part in the latest contest, and how far that has come.
void settleThrone(Player& p) {
    const int64_t year = yearOf(p.world);
    if (p.contest.year != year) beginYear(p.contest, year);
    const throne::Stage stage = stageOf(p.world, p.info.kingdom);
    p.contest.stage = stage;
    const int next = stage == Challenge ? kBets : kFirstDuel + int(stage) - Bets;
    p.contest.nextStage = stage == Over ? 0 : timeOf(p.world, year * kSteps + next);
}

int officeAtCourt(const World& world, int who) {
    for (int kingdom = 0; kingdom < kKingdoms; ++kingdom) {
        const Json::Value& court = throneOf(world, kingdom)["court"];
        const auto office = std::ranges::find(court, Json::Value(who));
        if (office != court.end()) return int(office - court.begin());
    }
    return -1;
}

int salariesOf(Player& p) {
    const int office = officeAtCourt(p.world, p.id);
    return office < 0 ? 1 : throne::getSalaries(office);
}

// Clients say of which kingdom they speak. It is always their own.
void addThrones(Messages& m) {
    m.on(messages.throne, showContest);
    m.on(messages.challengePrince, challengePrince);
    m.on(messages.betOnPrince, betOnPrince);
    m.on(messages.claimBet, claimBet);
    m.on(messages.court, showCourt);
    m.on(messages.pastKings, showPastKings);
    m.on(messages.restForThrone, restForThrone);
    m.on(messages.appoint, appoint);
    m.on(messages.throneDuel, showThroneDuel);
}

} // namespace practice
