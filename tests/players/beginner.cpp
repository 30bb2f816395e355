/*
 * Plays the game as a newcomer would, on the server's own clock, and keeps a diary of how he
 * fares. Replies reach hear(), which stores them by part in known_ and books what was earned or
 * spent; the deeds read that state through part() and own(). play() tries the deeds in a fixed
 * order, and the first that returns something other than 0 ends the round with the seconds it
 * took, which pass() lets go by on the server. Orders go through does() or ask(), which hold back
 * what isn't open to him yet. playDays() strings such sessions together over the days.
 */
#include "tests/players/beginner.h"

#include "practice/battles.h"
#include "practice/messages.h"
#include "practice/parts.h"
#include "rules/ChatLines.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/TradeRules.h"
#include "tests/players/beginner_ways.h"

#include <algorithm>
#include <cstdio>
#include <utility>

using namespace practice;

namespace {

constexpr int kMinute = 60;

// Two newcomers who were watched took twice his time for the first map, with its lessons, films and much to
// read, and two thirds of it for the second.
int atPeoplesPace(int seconds, int map) {
    // 30 seconds become 60 on map 0 and 20 on map 1, and stay 30 later. The lower bound matters
    // for a single second, which integer division would turn into 0.
    return map == 0 ? 2 * seconds : map == 1 ? std::max(1, 2 * seconds / 3) : seconds;
}

std::string joined(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : ", ") + word;
    return text;
}

} // namespace

// Returns a reference into the list, valid as long as the list is, or the null value when no entry
// matches. Callers rely on that: a member read from null is null again, and asInt() makes it 0.
const Json::Value& Beginner::entryOf(const Json::Value& list, const char* key, int id) {
    for (const Json::Value& entry : list) {
        if (entry[key] == id) return entry;
    }
    return Json::Value::nullSingleton();
}

Beginner::Beginner(Server& server, const std::string& name, Manner manner)
    : server_(server), manner_(manner), start_(server.now()), client_(server) {
    client_.listener = [this](ReplyId message, const Json::Value& msg) { hear(message, msg); };
    // hear() books into diary_.back(), so a page must exist before the first message arrives. The
    // listener is set before play() for the same reason: what comes with the login is heard too.
    turnPage();
    account_ = client_.play(name);
    arrive();
    // The comparison gives 0 or 1, and with 1 playDays() starts with the usual hours instead of
    // the long first day.
    days_ = level() > 1; // he knows the game already
}

void Beginner::arrive() {
    team_ = {};
    // The hour comes first, since isOpen() counts the days from clock_["ost"] and is asked for
    // each part below.
    clock_ = ask(messages.hour)[0];
    for (const Part& part : parts()) {
        if (isOpen(part.request)) ask(part.request);
    }
    ask(messages.campaignMap, "[0]");
    lookRound();
}

// --- what he is told

const Json::Value& Beginner::part(const std::string& name) const {
    const auto known = known_.find(name);
    return known == known_.end() ? Json::Value::nullSingleton() : known->second;
}

// Compares each message with what was known before and only then overwrites it, since bills and
// income are the differences between the two.
void Beginner::hear(ReplyId message, const Json::Value& msg) {
    if (!msg.isArray()) return;
    if (isAboutGold(message)) heard_[message] = msg;
    hearOfEvening(message, msg);
    if (message == messages.campaignMap && msg.size() > 1) {
        for (const Json::Value& army : msg[1]["dai"]) beaten_[msg[0].asInt()].insert(army["id"].asInt());
    }
    if (message == messages.battleReport) report_ = msg[1].asString();
    if (message == messages.raidTeam && msg[0] == 0) team_ = msg;
    // latest_ is how attack() and raid() learn of a victory: they set it to 0, give the order and
    // look whether the army's id has appeared here.
    if (message == messages.armyBeaten) beaten_[msg[0].asInt()].insert(latest_ = msg[1].asInt());
    if (message == messages.chooseFormation && msg[0] == 0) known_["formation"]["df"] = msg[1];
    if (message == messages.moreGear) { // more of what he owns
        for (const Json::Value& item : msg[0]) known_["equip"]["el"].append(item);
    }
    // A part is renewed in one of two ways: by the reply to its own request, merged member by
    // member, or by a message that sets or removes a single entry of its list.
    for (const Part& part : parts()) {
        Json::Value& known = known_[part.name];
        if (message == replyTo(part.request)) {
            // Parts with a status carry it at place 0, and their content follows at 1.
            const Json::Value& told = msg[part.status ? 1 : 0];
            if (!told.isObject()) continue;
            for (const std::string& member : told.getMemberNames()) {
                if (std::find(std::begin(kSpent), std::end(kSpent), member) != std::end(kSpent)) {
                    // A fall from 500 to 380 is a bill of 120 under the order asked last; a rise
                    // counts as nothing paid.
                    const int paid = std::max(0, known[member].asInt() - told[member].asInt());
                    diary_.back().spent[member] += paid;
                    if (paid) diary_.back().bills[member][asked_] += paid;
                }
                // Gold is booked with its sign, so what comes in and what goes out under one
                // purpose are set against each other.
                if (member == kGold && known.isMember(kGold) && known[kGold] != told[kGold])
                    diary_.back().gold[purpose_] += told[kGold].asInt() - known[kGold].asInt();
                if (known.isMember(member) && (member == kSilver || member == kMerit)) {
                    Hour::Income& income = diary_.back().income[at_];
                    const int earned = std::max(0, told[member].asInt() - known[member].asInt());
                    (member == kSilver ? income.silver : income.merit) += earned;
                    if (member == kSilver && earned) diary_.back().silver[asked_] += earned;
                }
                if (member == kFood && known.isMember(member) && told[member] > known[member])
                    diary_.back().food[asked_] += told[member].asInt() - known[member].asInt();
                // Has to stay behind the comparisons above, which need the old value.
                known[member] = told[member];
            }
        } else if (part.list && (message == part.message || message == part.gone)) {
            // Named entries come as name and entry; others come alone and carry their name under
            // part.key. A removal has just the name, at place 0.
            const bool isNamed = part.told == Part::NamedEntries;
            const Json::Value& entry = msg[isNamed ? 1 : 0];
            const Json::Value name = isNamed || message == part.gone ? msg[0] : entry[part.key];
            Json::Value& entries = known[part.list];
            // Without a key the name is itself the index. With one, a search that finds nothing
            // ends at entries.size(), so a new entry is appended and a removal changes nothing.
            Json::ArrayIndex place = part.key ? 0 : name.asUInt();
            while (part.key && place < entries.size() && entries[place][part.key] != name) ++place;
            if (message == part.gone) {
                Json::Value removed;
                entries.removeIndex(place, &removed);
            } else {
                entries[place] = entry;
            }
        }
    }
}

int Beginner::building(int id) const {
    return entryOf(part("castle")["bl"], "rid", id)["lv"].asInt();
}

const Json::Value& Beginner::hero(int id) const {
    return entryOf(part("general")["agl"], "rid", id);
}

// A cooldown binds only while its flag is set and its end lies ahead; one the server hasn't listed
// counts as free.
bool Beginner::isResting(cooldowns::Id cooldown) const {
    const Json::Value& entry = entryOf(part("cd")["cl"], "id", cooldown);
    return entry["lc"].asBool() && entry["ft"].asInt64() > server_.now();
}

// --- what he says

bool Beginner::isOpen(RequestId request) const {
    // A request without a way in the table is closed to him at any level or hour.
    const Way* const way = findWay(request);
    const int64_t days = (server_.now() - clock_["ost"].asInt64()) / kDay;
    return way && way->opening.isFor({{own("kid"), level(), days}, own("gs"), hour()});
}

Json::Value Beginner::ask(RequestId request, const std::string& arguments) {
    if (!isOpen(request)) {
        // The order isn't sent. The null returned here is no array, so does() takes it for a
        // refusal.
        wonder("no button gives the order " + nameOf(request) + arguments);
        return {};
    }
    // Set before the order goes out, because hear() books the answer's costs and gains under these
    // two.
    purpose_ = purposeOf(request, arguments);
    asked_ = nameOf(request);
    return client_.ask(request, arguments);
}

// True when the server has carried the order out. A refusal is remembered under name and arguments
// together, so the same order with other arguments can still be tried. Other methods use refused_
// as a timer too, under keys such as "raid" or "mine".
bool Beginner::does(RequestId request, const std::string& arguments) {
    constexpr int kPatience = 900, kForgotten = 120;
    const std::string whole = nameOf(request) + arguments;
    if (refused_[whole] > server_.now()) return false;
    ++thoughts_[request];
    if (isForgotten(request)) return refused_[whole] = server_.now() + kForgotten, false;
    const Json::Value answer = ask(request, arguments);
    // A failed attempt still counts as done; otherwise he would leave the smiths alone for the 900
    // seconds that follow a refusal.
    const bool isBadLuck = request == messages.strengthen &&
                           answer[0] == int(answers::Strengthen::Failed); // the smiths have tried
    const bool isDone = answer.isArray() && (answer[0] == 0 || isBadLuck);
    if (isDone)
        order_ = request;
    else
        refused_[whole] = server_.now() + kPatience;
    return isDone;
}

// All time in a session goes by here. It is booked before the clock jumps, so a span that crosses
// the hour belongs to the page on which it began.
void Beginner::pass(int seconds) {
    if (isMeasured_) seconds = atPeoplesPace(seconds, own("gs") / 1000);
    Hour& hour = diary_.back();
    hour.seconds += seconds;
    if (!road_.empty() && !road_.back().isBeaten) road_.back().played += seconds;
    server_.jump(double(seconds));
    ask(messages.countMails); // nothing else is answered as this is, so he has heard what time has brought
    // In a session's last five minutes no new page is opened, so its tail stays with the hour
    // before.
    if (end_ - server_.now() > 300) turnPage();
}

// --- what he does

int Beginner::collect() {
    const Json::Value& tax = part("tax");
    if (tax["ii"].asInt() > 0 && does(messages.settleIncident, "[0]")) return 10;
    if (own("olv") && !part("playerInfo")["ids"].asBool() && does(messages.drawSalary)) return 10;
    const Json::Value& next = table("office").get(Json::ArrayIndex(own("olv") + 1), {});
    if (isOpen(messages.riseInOffice) && own("ww") >= next["requireWeiWang"].asInt() &&
        does(messages.riseInOffice)) {
        note(next["name"].asString());
        return 20;
    }
    // Silver beyond the store's limit would be lost to him: with 900 of 1000 in store, a levy of
    // 200 has to wait.
    if (own("sl") + levy() > own("slm")) return 0;
    return tax["rt"].asInt() > 0 && !isResting(cooldowns::Levy) && does(messages.levy) ? 4 : 0;
}

// Replaces what land_ holds of this kind and leaves the other kind alone. The whole list is
// returned, other lords' holdings included, since settle() looks for a grid to take.
Json::Value Beginner::seeLand(bool isMine) {
    const Json::Value held =
        ask(isMine ? messages.mines : messages.farms, isMine ? "[0]" : "[]")[0][isMine ? "sgl" : "fgl"];
    std::erase_if(land_, [isMine](const Land& own) { return own.isMine == isMine; });
    for (const Json::Value& grid : held) {
        if (grid["pi"]["pi"] == own("pi"))
            land_.push_back({isMine, grid["id"].asInt(), grid["ft"].asInt64()});
    }
    return held;
}

// A field and a mine for each that his office allows.
int Beginner::settle() {
    // respect_ is keyed by army id elsewhere, so grids get negative keys of their own: field 3 is
    // -10003 and mine 3 is -10023. With 16 grids and a step of 20 the two kinds don't overlap.
    constexpr int kLastVillage = 2, kFields = -10000;
    if (!isFull()) return 0;
    for (const bool isMine : {false, true}) {
        const std::string what = isMine ? "mine" : "field";
        if (!isOpen(isMine ? messages.takeMine : messages.takeFarm) || own(kOrders) < 2 ||
            isResting(cooldowns::Campaign))
            continue;
        if ((isMine && own("cid") <= kLastVillage) || refused_[what] > server_.now()) continue;
        const Json::Value held = seeLand(isMine);
        const auto isOwn = [this](const Json::Value& grid) { return grid["pi"]["pi"] == own("pi"); };
        const auto count = std::count_if(held.begin(), held.end(), isOwn);
        const Json::Value& office = table("office")[own("olv")];
        // Set in advance, so each way out without a battle leaves him an hour's rest from this
        // kind; after a battle it is cleared again below.
        refused_[what] = server_.now() + kHour;
        if (count >= office[isMine ? "canOccupySilverMineNum" : "canOccupyFarmlandNum"].asInt()) continue;
        for (int grid = 0; grid < 16; ++grid) {
            const Json::Value& holding = entryOf(held, "id", grid);
            // A free grid is open to him, a held one if its lord is at least three levels below:
            // at level 20 he tries a lord of 17, not of 18.
            if (!holding.isNull() && holding["pi"]["lv"].asInt() + 3 > level()) continue;
            // After a defeat at strength 1000 he comes back with 1040. A grid he hasn't lost at
            // reads as 0 and passes.
            if (respect_[kFields - grid - 20 * isMine] * 104 > strength() * 100) continue;
            if (!does(isMine ? messages.takeMine : messages.takeFarm,
                      isMine ? list(0, grid, true) : list(grid, true)))
                return 0;
            pass(45);
            // Whether he won is read from the land itself, asked for anew after the battle.
            const bool isWon = isOwn(entryOf(seeLand(isMine), "id", grid));
            fought(isWon);
            if (isWon)
                note("takes a " + what);
            else
                respect_[kFields - grid - 20 * isMine] = strength();
            refused_[what] = 0;
            return 1;
        }
    }
    return 0;
}

int Beginner::trade() {
    const Json::Value& market = part("foodmarket");
    const int needed = 3 * level() * own("snm") / 1000; // for as many soldiers as the barracks hold
    const int left = market["tv"].asInt(), spare = std::min(own("fd") - needed, left);
    // Rounds down to whole trading units; when nothing is left, no order is given and the deed
    // counts as not done.
    const auto deal = [&](RequestId request, int food) {
        food -= food % trade::kFoodUnit;
        return food && does(request, list(food, market["pr"])) ? 15 : 0;
    };
    if (isOpen(messages.buyFood) && own("fd") < needed / 4 &&
        own("sl") > 2 * needed) // dear, when the day's share is gone
        return deal(left < needed / 2 ? messages.buyFoodSecretly : messages.buyFood,
                    std::min(needed / 2, own("fdm") - own("fd")));
    // He sells only what exceeds his soldiers' need and fits the day's remaining volume, at a
    // price above 1 and while his silver store has room.
    if (isOpen(messages.sellFood) && spare > needed / 2 && market["pr"].asDouble() > 1 &&
        own("sl") < own("slm"))
        return deal(messages.sellFood, spare);
    const Json::Value& shop = part("workShop");
    if (!isOpen(messages.produce) || !shop["wlv"].asInt()) return 0;
    int stock = 0;
    for (const Json::Value& ware : shop["wl"]) stock += ware["rn"].asInt();
    const int hot = shop["hid"].asInt();
    // He produces until the stock reaches twice the workshop's level, and sells only while the
    // price factor is above 1.
    if (stock < 2 * shop["wlv"].asInt() && shop["ft"].asInt() > 0 &&
        does(messages.produce, list(hot, false, hot)))
        return 6;
    if (stock > 0 && shop["pl"].asDouble() > 1 && does(messages.sellWares, list(hot, shop["pl"], false)))
        return 10;
    return 0;
}

// Lords of the other kingdoms, who are weaker than he is.
int Beginner::rob() {
    constexpr int kFromLevel = 21, kOpenCity = 2;
    // While he lacks merit he robs only when his orders are a multiple of three, which leaves the
    // others for armies that bring it.
    if (!isOpen(messages.attackCastle) || level() < kFromLevel || own(kOrders) < 3 ||
        isResting(cooldowns::Campaign) || !isFull() || refused_["robbery"] > server_.now() ||
        (lacks_.contains(kMerit) && own(kOrders) % 3))
        return 0;
    for (int kingdom = 0; kingdom < 3; ++kingdom) {
        const int city = realm::capitalOf(kingdom);
        if (kingdom == own("kid") || entryOf(part("world")["vcl"], "rid", city)["opa"] != kOpenCity) continue;
        for (int page = 0, pages = 3; page < pages; ++page) {
            const Json::Value castles = ask(messages.castlesOfCity, list(city, page));
            pages = std::min(pages, castles[1].asInt());
            for (const Json::Value& lord : castles[2]["lpl"]) {
                const int lv = lord["lv"].asInt();
                // Passed over are lords without a kingdom or of his own, those still protected,
                // and those too strong or too far below. At level 30 with a margin of 4 that
                // leaves levels 15 to 26.
                if (lord["kid"].asInt() < 0 || lord["kid"] == own("kid") ||
                    lord["pc"].asInt64() > server_.now() || lv + margin_ > level() || lv + 15 < level())
                    continue;
                const int prestige = own("ww");
                if (!does(messages.attackCastle, list(lord["pi"], true))) continue;
                pass(45);
                // A rise in prestige is the sign of victory; each defeat widens margin_, so later
                // victims are weaker.
                const bool isWon = own("ww") > prestige;
                fought(isWon);
                if (isWon)
                    note("robs " + lord["nn"].asString());
                else
                    ++margin_;
                return 1;
            }
        }
    }
    refused_["robbery"] = server_.now() + kHour;
    return 0;
}

// The arena costs him nothing but time: he challenges the highest whom he probably beats.
int Beginner::duel() {
    const Json::Value& arena = part("arena");
    if (!isOpen(messages.fightInArena) || (manner_ == Manner::HalfDiligent && !target_.starts_with("arena")))
        return 0;
    if (arena["lr"].asInt() > 0 && arena["igr"] == 0 && does(messages.claimArenaPrize))
        return note("a prize in the arena"), 10;
    if (arena["cn"].asInt() < 1 || arena["ncd"].asInt64() > server_.now()) return 0;
    constexpr int kLikely = 5; // of ten duels
    // arena refers into known_, so the answer to this renews the place and the rivals read below.
    ask(messages.arena);
    const int place = arena["cr"].asInt();
    bool isUseful = false;
    for (const Json::Value& rival : arena["es"]) {
        const int id = rival["pid"].asInt();
        // A smaller number is a higher place, so only rivals with a smaller one than his can bring
        // him forward.
        if (rival["er"].asInt() >= place) continue;
        isUseful = true;
        if (rival["vi"].asInt() < kLikely) continue;
        if (!does(messages.fightInArena, list(id, rival["er"].asInt(), place))) return 0;
        pass(45);
        const bool isWon = part("arena")["cr"].asInt() < place;
        fought(isWon);
        return 1;
    }
    if (!isUseful && !arena["es"].empty()) wonder("a duel in the arena can't bring him anything");
    return 0;
}

// Against the host of a map that he has finished he founds a team. It is gone with its window, so he stays
// there and calls until enough lords have come.
int Beginner::raid() {
    constexpr int kPause = kHour / 2, kMostCalls = 8; // for two minutes
    // The last map he has finished: a gs of 3005 gives map 2. Below 1000 there is none, and the
    // result is -1.
    const int map = std::min(16, own("gs") / 1000) - 1;
    if (map < 0 || !own(kOrders) || refused_["raid"] > server_.now()) return 0;
    const Json::Value& armies = row("wm", map)["armyDatas"];
    const int corps = armies[armies.size() - 1]["id"].asInt();
    refused_["raid"] = server_.now() + kPause;
    if (!does(messages.foundTeam, list(map, corps, 0, 0, true))) return 0;
    pass(15);
    const std::string place = std::to_string(corps) + "," + std::to_string(map);
    const Json::ArrayIndex lords = row("tm", corps)["teamMemberMaxNum"].asUInt();
    // team_ is refilled by hear() as lords join, so its size can change with each wait; after
    // eight calls he stops calling.
    for (int calls = 0; team_[3].size() < lords && calls < kMostCalls; ++calls) {
        ask(messages.speak, list(chat::kRaidCall + chat::kWorld, "", "Who comes with me?", place, own("pi")));
        pass(await("lords for a raid"));
    }
    const int merit = own(kMerit);
    latest_ = 0;
    if (!does(messages.attackAsTeam, list(team_[1]))) {
        wonder("he waits in vain for lords who come with him");
        return does(messages.disbandTeam, list(team_[1])), 5;
    }
    pass(45);
    const bool isWon = latest_ == corps;
    fought(isWon, kRaid);
    ++diary_.back().raids;
    diary_.back().raidsWon += isWon;
    if (isWon) note("wins a raid for " + std::to_string(own(kMerit) - merit) + " merit");
    return 1;
}

// He follows the campaign from village to capital and on to richer cities.
int Beginner::travel() {
    if (!isOpen(messages.moveCastle) || part("playerInfo")["mcd"].asInt64() > server_.now()) return 0;
    // Before that step the only goal is city 2; afterwards it is the highest id among the open
    // cities of his kingdom that still admit his level. For kid 1 those ids begin at 201.
    const bool mayChoose = own("gs") >= opening::kWorld; // to the second village the game moves him by itself
    int next = mayChoose ? 0 : 2;
    for (const Json::Value& city : part("world")["vcl"]) {
        const int id = city["rid"].asInt();
        if (mayChoose && id / 100 == own("kid") + 1 && city["opa"] == 2 &&
            row("ct", id)["levelLimit"].asInt() >= level() && id % 100 <= 7)
            next = std::max(next, id);
    }
    if (next <= own("cid") || !does(messages.moveCastle, list(next))) return 0;
    note("moves to " + row("ct", next)["name"].asString());
    return 60;
}

// The next army on the road, as soon as he dares; else a lesser one, when he can use its merit.
int Beginner::fight() {
    constexpr int kReserve = 2; // orders, in case he dares after all
    if (isResting(cooldowns::Campaign)) return 0;
    saved_ = 0;
    const int furthest = std::min(16, own("gs") / 1000);
    for (const Json::Value& army : row("wm", furthest)["armyDatas"]) {
        const int id = army["id"].asInt();
        if (army["type"] == kLegion || beaten_[furthest].contains(id)) continue;
        // Kept for the diary: if no deed comes of this round, play() books the idle time under
        // these words.
        waitsFor_ = own(kOrders) ? "strength for " + army["nam"].asString() : "orders";
        if (own(kOrders) && (dares(id) || rally(id))) return attack(furthest, army);
        // Only the first unbeaten army counts; he doesn't skip one to try the next.
        break;
    }
    if (own(kOrders) <= kReserve || !lacks_.contains(kMerit)) return 0;
    for (int map = furthest; map >= 0; --map) {
        const Json::Value* richest = nullptr;
        // An army worth 100 merit whose drop has a gain of 0.5 and a rate of 0.2 counts as 100 *
        // (1 + 4 * 0.5 * 0.2) = 140.
        const auto worth =
            [this](const Json::Value& army) { // in merit, and in gear that they may leave behind
                const int drop = army["dropItemId"].asInt();
                return army["rewardJunGong"].asInt() *
                       (1 + (drop ? 4 * gainOf(drop) * army["dropRate"].asDouble() : 0));
            };
        for (const Json::Value& army : row("wm", map)["armyDatas"]) {
            const int id = army["id"].asInt();
            if (army["type"] == kLegion || !beaten_[map].contains(id) || !dares(id)) continue;
            if (!richest || worth(army) > worth(*richest)) richest = &army;
        }
        // The nearest map with an army he dares decides, even if an earlier map has a richer one.
        if (richest) return attack(map, *richest);
    }
    return 0;
}

// Once beaten, he comes back stronger, or with an advice that promises more.
bool Beginner::dares(int foe) {
    const auto lost = respect_.find(foe);
    // With advice for this foe he needn't be stronger, only wait until the "army" timer has run
    // out. Otherwise a defeat at 500 asks for 520.
    if (listensFor(foe) && !isTooStrong_ && lost != respect_.end()) return refused_["army"] <= server_.now();
    return lost == respect_.end() || strength() * 100 >= lost->second * 104;
}

int Beginner::attack(int map, const Json::Value& army) {
    const int id = army["id"].asInt(), step = own("gs");
    // Must be read before the order: hear() adds the army to beaten_ as soon as the victory is
    // reported.
    const bool isNew = !beaten_[map].contains(id);
    if (!isFull()) return waitsFor_ = "soldiers", 0;
    latest_ = 0;
    if (!does(messages.attackArmy, list(map, id, false, true))) return 0;
    pass(isNew ? 40 : 25); // he watches it, or doesn't
    const bool isWon = latest_ == id;
    fought(isWon);
    if (isNew) remember(map, army, isWon);
    if (isWon) {
        respect_.erase(id);
        hasAdvanced_ |= isNew;
    } else {
        respect_[id] = strength();
        ++tries_[id];
    }
    if (isWon && isNew && army["type"] == kCommander) note("beats " + army["nam"].asString());
    // The thousands of gs count the maps, so a step from 3012 to 4001 means that map 3 is
    // finished.
    if (own("gs") / 1000 > step / 1000) {
        const std::string next = row("wm", map + 1)["name"].asString();
        note(next.empty() ? "stands at the end of the road" : "the road to " + next + " is open");
        if (map) does(messages.claimMap, list(own("pi"), map)); // the first map's box comes by itself
    }
    return 1;
}

void Beginner::play(int minutes) {
    end_ = server_.now() + minutes * kMinute;
    turnPage();
    int idle = 0;
    while (server_.now() < end_) {
        waitsFor_ = "time";
        const RequestId before = order_;
        int taken = 0;
        // The order is his priority. The first deed that returns something other than 0 ends the
        // round, so a battle comes last, when nothing else is to be done. Deeds that have already
        // passed their own time return 1.
        for (const auto deed : {&Beginner::goToSiege,  &Beginner::goToWar,      &Beginner::goToMines,
                                &Beginner::goToThrone, &Beginner::followAdvice, &Beginner::takeRewards,
                                &Beginner::chooseTask, &Beginner::takeGifts,    &Beginner::collect,
                                &Beginner::travel,     &Beginner::settle,       &Beginner::joinLegion,
                                &Beginner::trade,      &Beginner::passOn,       &Beginner::callSoldiers,
                                &Beginner::dress,      &Beginner::formUp,       &Beginner::train,
                                &Beginner::spendGold,  &Beginner::spendSilver,  &Beginner::spendMerit,
                                &Beginner::duel,       &Beginner::raid,         &Beginner::rob,
                                &Beginner::fight}) {
            if ((taken = (this->*deed)())) break;
        }
        // Rounds up, so 10 seconds become 4 and 1 stays 1: a deed done is not mistaken for
        // idleness below.
        if (order_ == before)
            taken = (taken + 2) / 3; // the window is still open, and he has thought about it
        idle = taken ? 0 : idle + 30;
        // Each idle round adds 30 seconds and any deed starts the count again, so the eleventh in
        // a row ends the session.
        if (idle > 300) break; // he'll look in again later
        if (!taken) {
            taken = 30;
            diary_.back().waits[waitsFor_] += taken;
        }
        pass(taken);
        keepBooks();
    }
}

void Beginner::stayAway(int64_t seconds) {
    client_.leave();
    server_.jump(double(seconds));
    // Comes before he enters again, so that what the login brings is booked in the new hour.
    turnPage();
    isTooStrong_ = false; // he'll see whether it goes better now
    client_.enter(account_);
    client_.ask(messages.findRole, list(""));
    arrive();
}

void Beginner::playDays(int days) {
    struct Session {
        int hour, minutes; // at most
    };
    const std::vector<Session> curious = {{10, 60}, {12, 60}, {14, 60}, {16, 60},
                                          {18, 60}, {20, 60}, {22, 60}},
                               usual = {{7, 20}, {12, 40}, {17, 30}, {20, 55}, {21, 50}, {22, 60}};
    for (; days > 0; --days) {
        // A defeat at 1000 is remembered as 970 the next day, so dares() is content with 1008.8
        // instead of 1040, and after a second night with less than he had.
        for (auto& [foe, own] : respect_) own = own * 97 / 100; // after a night's sleep he tries again
        tries_.clear();
        hasAdvanced_ = false;
        for (const auto& [hour, minutes] : days_++ ? usual : curious) {
            if (hour == 21 && !hasPlansTonight()) continue;
            // The time until that hour next comes round: at 22:30, the session at 7 is 8.5 hours
            // away.
            stayAway((hour * kHour - shownTime() % kDay + kDay) % kDay);
            play(minutes);
        }
    }
}

// --- his diary

void Beginner::fought(bool isWon, const std::string& event) {
    ++(isWon ? diary_.back().won : diary_.back().lost);
    // Keeps the results of an event in their order, such as "wwl" for two victories and a defeat.
    if (!event.empty()) diary_.back().fights[event] += isWon ? 'w' : 'l';
}

void Beginner::turnPage() {
    const int64_t hour = shownTime() / kHour;
    if (!diary_.empty() && diary_.back().day * 24 + diary_.back().hour == hour) return;
    // A page on which no time was played is dropped, so hours he was away leave no trace.
    if (!diary_.empty() && !diary_.back().seconds) diary_.pop_back();
    Hour fresh;
    fresh.day = int(hour / 24);
    fresh.hour = int(hour % 24);
    diary_.push_back(fresh);
}

// Most values are overwritten at each call, so a finished page shows how the hour ended;
// page.learned alone adds up.
void Beginner::keepBooks() {
    Hour& page = diary_.back();
    page.level = level();
    page.map = std::min(16, own("gs") / 1000);
    page.armies = int(beaten_[page.map].size());
    for (const char* good : {kSilver, kGold, kMerit, kPrestige, kFood, kSoldiers, kOrders})
        page.goods[good] = own(good);
    // Replaces the plain value that the loop has just stored for gold.
    page.goods[kGold] = gold();
    page.strength = strength();
    page.levy = levy();
    page.office = own("olv");
    page.firsts = page.office + int(part("castle")["bl"].size() + part("general")["rgl"].size());
    for (const auto& [map, armies] : beaten_) page.firsts += int(armies.size());
    page.lacks = lacks_;
    for (const Json::Value& hero : part("general")["agl"]) {
        int& level = learned_[hero["rid"].asInt()];
        const int now = hero["glv"].asInt(), before = std::exchange(level, now);
        // A hero seen for the first time has 0 before, and the level he comes with isn't counted
        // as learned.
        if (before) page.learned += std::max(0, now - before);
    }
    const std::vector<int> army = formed();
    page.heroes = 0;
    // The mean level of the heroes in formation: levels 10 and 20 add 5 and 10. An empty formation
    // leaves it at 0 without a division.
    for (const int id : army) page.heroes += double(hero(id)["glv"].asInt()) / double(army.size());
}

int Beginner::Hour::waited() const {
    int sum = 0;
    for (const auto& [what, seconds] : waits) sum += seconds;
    return sum;
}

std::string Beginner::Hour::text() const {
    // at() throws for a good that isn't on the page, so keepBooks() has to have filled it first.
    const auto good = [this](const char* name) { return goods.at(name); };
    char line[400];
    std::snprintf(line, sizeof line,
                  "%02d:00 %3d min  level %2d  heroes %4.1f  map %d-%02d  strength %5d  silver %6d  merit "
                  "%5d  gold %3d  "
                  "prestige %5d  food %5d  soldiers %5d  orders %2d  won %2d lost %2d",
                  hour, seconds / 60, level, heroes, map + 1, armies, int(strength), good(kSilver),
                  good(kMerit), good(kGold), good(kPrestige), good(kFood), good(kSoldiers), good(kOrders),
                  won, lost);
    std::string text = line;
    for (const auto& [what, seconds] : waits) {
        // Waits under a minute are left out and the rest cut to whole minutes: 150 seconds print
        // as 2.
        if (seconds >= 60) text += "\n        waits " + std::to_string(seconds / 60) + " min: " + what;
    }
    for (const auto& [purpose, amount] : gold) {
        text += (purpose == gold.begin()->first ? "\n        gold: " : ", ");
        text += (amount > 0 ? "+" : "") + std::to_string(amount) + " " + purpose;
    }
    for (const auto& [event, earned] : income) {
        if (!event.empty())
            text += "\n        " + event + ": " + std::to_string(earned.silver) + " silver, " +
                    std::to_string(earned.merit) + " merit, " + std::to_string(earned.deeds) + " deeds";
    }
    if (!news.empty()) text += "\n        " + joined(news);
    if (!target.empty()) text += "\n        is after: " + target;
    return text;
}
