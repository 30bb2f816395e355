// The war of the three kingdoms, as clients ask about it. Those who look at it hear of each duel and battle
// until they leave or their connection ends; who has signed up fights wherever he is.
#include "practice/war.h"

#include "engine/base/characters.h"
#include "practice/battles.h"
#include "practice/court.h"
#include "practice/messages.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"

namespace practice {

namespace {

using namespace calendar::war;

// A kingdom below 0 means none: a player may have none yet, and a battle may lack a side.
bool isKingdom(int kingdom) {
    return kingdom >= 0 && kingdom < kKingdoms;
}

// A page of a list from `first` to before `end`, as far as there is one.
struct Page {
    // However long a stretch a client asks for, one reply carries at most this many entries.
    static constexpr int kLongest = 50;
    int first, end;
    // The order of the fields matters: end is clamped against this->first, which must be set by
    // then. Of a list of 120, a request from 30 to 200 gives 30 to 80; one from 130 gives 120 to
    // 120, an empty page. As first is at most size, the lower bound of the second clamp can't
    // exceed its upper one.
    Page(int first, int end, size_t size)
        : first(std::clamp(first, 0, int(size))),
          end(std::clamp(end, this->first, std::min(int(size), this->first + kLongest))) {}
};

// The minute counts from midnight, so 1230 is half past eight in the evening, 73800 seconds into
// the day.
int64_t timeOf(const calendar::Hour& now, int minute) { // of today, as players' clocks show it
    return now.day * kDay + 60 * minute;
}

// Reports go one by one, the oldest first: a battle's duels before its own.
bool isThere(const World& world, const std::string& id) {
    // As the oldest go first, the report of the first duel stands for all: if it is still kept, so
    // are the later ones. A battle without duels counts as gone, which also keeps duels[0] within
    // bounds.
    const Json::Value duels = json::parse(world.findReport(id))["ri"];
    return !duels.empty() && !world.findReport(duels[0]["dd"].asString()).empty();
}

// Of a battle: who has come, how their spirits are, and who fights the next duel.
void showSides(Json::Value& shown, World& world, War& war, int battle) {
    // Row 0 has the attacker's keys and row 1 the defender's, in the order in which kingdomsOf,
    // championsOf and campOf count the sides.
    constexpr struct {
        const char *kingdom, *names, *boosts, *levels, *portraits, *morale, *anger, *score, *portrait,
            *champion;
    } kSides[] = {{"aki", "an", "ab", "alv", "ahi", "aaf", "aef", "as", "aph", "apn"},
                  {"dki", "dn", "db", "dlv", "dhi", "daf", "def", "ds", "dph", "dpn"}};
    // Between duels there are no champions. An id of 0 stands for nobody, and is shown with
    // portrait 0.
    const std::array<int, 2> kingdoms = war.kingdomsOf(battle),
                             champions = war.duelOf(battle) < 0 ? std::array{0, 0} : war.championsOf(battle);
    for (const int side : {0, 1}) {
        const auto& name = kSides[side];
        const int kingdom = kingdoms[size_t(side)], champion = champions[size_t(side)];
        // A side without a kingdom gets an empty camp, and campOf isn't asked about it.
        const War::Camp camp = isKingdom(kingdom) ? war.campOf(battle, side) : War::Camp();
        shown[name.kingdom] = kingdom;
        // Set before the loop, so that a camp without armies is shown as empty lists and not as
        // missing keys.
        for (const char* list : {name.names, name.boosts, name.levels, name.portraits})
            shown[list] = Json::arrayValue;
        // The four lists run side by side: the same place in each belongs to the same fighter.
        for (const Fighter& one : camp.armies) {
            const Record lord = world.realm.record(one.id);
            shown[name.levels].append(lord.level);
            shown[name.portraits].append(lord.portrait);
            shown[name.names].append(one.name);
            shown[name.boosts].append(one.countBoosts());
        }
        shown[name.morale] = camp.spirit.morale;
        shown[name.anger] = camp.spirit.anger;
        shown[name.score] = camp.victories;
        shown[name.portrait] = champion ? int(world.realm.record(champion).portrait) : 0;
        shown[name.champion] = world.realm.nameOf(champion);
    }
}

// The war must catch up before the War is made, so that handlers judge by the present battle and
// not by the one of the last request.
War warOf(Player& p) {
    passWar(p.world); // it may have gone on since he was told
    return War(p.world);
}

bool isInWar(Player& p) { // from the first sign-up to the last battle
    return getPhase(p.world.hour()) != Peace;
}

// --- what clients ask

ReplyTo<SignUpForWar> signUpForWar(Player& p, int kingdom) {
    War war = warOf(p);
    // The first test alone would let a player without a kingdom sign up for kingdom -1.
    if (kingdom != p.info.kingdom || !isKingdom(kingdom) || getPhase(p.world.hour()) != SignUp)
        return Illegal;
    return war.signUp(p.id) ? SignUpForWar::Done : SignUpForWar::Full;
}

Reply showWarList(Player& p, int kingdom, int first, int end) {
    War war = warOf(p);
    if (!isKingdom(kingdom)) return Illegal;
    const std::vector<int> list = war.listOf(kingdom);
    const Page page(first, end, list.size());
    Json::Value shown;
    shown["lsi"] = int(list.size());
    shown["si"] = page.first;
    shown["ei"] = page.end;
    shown["al"] = Json::arrayValue;
    for (int i = page.first; i < page.end; ++i) {
        const int id = list[size_t(i)];
        const Record record = p.world.realm.record(id);
        Json::Value& entry = shown["al"].append({});
        entry["hi"] = record.portrait;
        entry["na"] = record.name;
        entry["rn"] = officeAtCourt(p.world, id);
        entry["rk"] = record.rank == 0 ? -1 : int(record.rank);
    }
    return {Done, shown};
}

Reply joinWar(Player& p) {
    War war = warOf(p);
    if (war.sideOf(p.id, war.awaited()) < 0 || !p.mayEnter(events::kWar) || armyOf(p).troops.empty())
        return Illegal;
    // An entry in atWar marks somebody who looks on, and its value tells whether he has a side in
    // the battle. leaveWar takes the entry away, and showWarTeams renews the value.
    p.world.atWar[p.id] = true;
    return Done;
}

Reply watchWar(Player& p) {
    const War war = warOf(p);
    if (war.awaited() < 0 || !p.mayEnter(events::kWar)) return Illegal;
    // Unlike joinWar, this asks for neither troops nor a side: a stranger to the battle is entered
    // with false.
    p.world.atWar[p.id] = war.sideOf(p.id, war.awaited()) >= 0;
    return Done;
}

Reply leaveWar(Player& p) { // he sees no more of it, but his army stays
    p.world.atWar.erase(p.id);
    return Done;
}

ReplyTo<Volunteer> volunteer(Player& p) { // fight the next duel
    War war = warOf(p);
    if (armyOf(p).troops.empty()) return Illegal;
    return war.volunteer(p.id) ? Volunteer::Done : Volunteer::TooLate;
}

Reply showWarKings(Player& p, int first, int end) {
    const War war = warOf(p);
    const Json::Value& kings = war.kings();
    // The last of the kings is left out of the count and so of the pages: of three, two are shown.
    // The empty list needs its own case, as size() is unsigned and 0 - 1 would wrap round to a
    // huge number.
    const size_t count = kings.empty() ? 0 : kings.size() - 1;
    const Page page(first, end, count);
    Json::Value shown;
    shown["ksi"] = int(count);
    shown["si"] = page.first;
    shown["ei"] = page.end;
    shown["kl"] = Json::arrayValue;
    for (int i = page.first; i < page.end; ++i) {
        // append copies the king, so that the key added below doesn't get into the war's own list.
        Json::Value& king = shown["kl"].append(kings[i]);
        king["htg"] = 0;
    }
    return {Done, shown};
}

ReplyTo<NameReign> nameReign(Player& p, std::string title) {
    using enum NameReign;
    War war = warOf(p);
    if (isInWar(p)) return Illegal;
    if (war.king()["id"] != p.id) return IsNoKing;
    // The bytes must be unsigned: as signed chars, those of letters beyond ASCII would be
    // negative, less than a space, and refused. The test looks at the title as it was sent, before
    // clean replaces it.
    const bool isLine = std::ranges::none_of(title, [](unsigned char c) { return c < ' ' || c == 0x7f; });
    title = naming::clean(title);
    // Length is measured after cleaning and in characters, not bytes, so that titles in other
    // scripts have the same room.
    if (!isLine || title.empty() || engine::countCharacters(title) > kingdomwar::kLongestTitle)
        return NameForbidden;
    war.setTitle(title);
    return Done;
}

ReplyTo<BoostWar> boostWar(Player& p, int byMerit) { // encourage his men
    using enum BoostWar;
    War war = warOf(p);
    const int battle = war.awaited();
    if (byMerit < 0 || byMerit > 1 || war.sideOf(p.id, battle) < 0) return Illegal;
    Muster muster = war.musterOf(battle);
    if (muster.countBoosts(p.id) >= encouragement::kMost) return HasMost;
    // The flag is true for gold and false for merit. No value means that he couldn't pay, a
    // negative one that he tried and failed.
    const std::optional<int> kind = muster.encourage(p, !byMerit);
    if (!kind) return byMerit ? NoMerit : NoGold;
    return *kind < 0 ? Failed : Done;
}

ReplyTo<Once> cheer(Player& p, int kingdom, int) { // for his own side, where it fights
    War war = warOf(p);
    const int battle = war.awaited(), own = p.info.kingdom;
    const std::array<int, 2> kingdoms = war.kingdomsOf(battle);
    // With kingdoms 0 and 2 in the field, a man of 2 may cheer for 2 alone, and a man of 1 for
    // either, but not for 1. Whoever has a side in the battle himself may not cheer at all.
    const auto fights = [&](int one) { return std::ranges::count(kingdoms, one) > 0; };
    if (battle < 0 || !p.mayEnter(events::kWar) || war.sideOf(p.id, battle) >= 0 || !fights(kingdom) ||
        (fights(own) && kingdom != own))
        return Illegal;
    return war.musterOf(battle).cheer(p.id, kingdom) ? Once::Done : Once::Had;
}

ReplyTo<ClaimWarReward> claimWarReward(Player& p) { // the king's reward
    using enum ClaimWarReward;
    War war = warOf(p);
    switch (war.spoilsOf(p.id)) {
    case War::None: return IsStranger;
    case War::Taken: return Had;
    // This is the one state that reaches claimSpoils, so a reward already taken isn't handed out
    // again.
    case War::Waiting: return {Done, war.claimSpoils(p.id)};
    }
    return Illegal;
}

Reply showWarKing(Player& p) {
    const War war = warOf(p);
    const Json::Value& king = war.king();
    Json::Value shown;
    // Without a king the reply still has all its keys: portrait 0, empty name and title, kingdom
    // -1.
    shown["kh"] = king.isNull() ? 0 : king["hi"];
    shown["kn"] = king["na"].asString();
    shown["kt"] = king["ti"].asString();
    shown["ki"] = king.isNull() ? -1 : king["ki"];
    shown["ot"] = war.yearsOfReign();
    shown["il"] = int(war.isListed(p.id));
    shown["ik"] = int(king["id"] == p.id);
    shown["htg"] = 0; // there is no other way to this crown
    // The state goes out as its bare number, so the order of the values in War's enum is part of
    // what clients read.
    shown["re"] = int(war.spoilsOf(p.id));
    // Outside the war this is -1, and kingdomsOf has to cope with that.
    const int battle = isInWar(p) ? war.shown() : -1;
    const auto [attacker, defender] = war.kingdomsOf(battle);
    shown["aki"] = attacker;
    shown["dki"] = defender;
    // A victor is told once a later battle is shown, for then battle 0 is over. He is a side, not
    // a kingdom: if 2 attacked 0 and side 1 won, wki is 0 and fki is 2.
    const int victor = battle > 0 ? war.victorOf(0) : -1;
    const std::array<int, 2> first = war.kingdomsOf(0);
    shown["wki"] = victor < 0 ? -1 : first[size_t(victor)];
    shown["fki"] = victor < 0 ? -1 : first[size_t(1 - victor)];
    return {Done, shown};
}

Reply showPastWars(Player& p) { // the latest first
    const War war = warOf(p);
    Json::Value shown;
    shown["bh"] = Json::arrayValue;
    // The index is unsigned, so it is tested before it is lowered: the loop ends after 0, and
    // doesn't start if there are no wars.
    for (Json::ArrayIndex i = war.wars().size(); i-- > 0;) {
        Json::Value& past = shown["bh"].append(war.wars()[i]);
        for (const char* const report : {"fb", "sb"}) {
            // Blanked in the reply's copy, so that clients aren't offered a report that can't be
            // opened.
            if (!isThere(p.world, past[report].asString())) past[report] = "";
        }
    }
    return {Done, shown};
}

Reply withdrawFromWar(Player& p) { // off the list
    War war = warOf(p);
    if (getPhase(p.world.hour()) != SignUp || !war.isListed(p.id)) return Illegal;
    war.withdraw(p.id);
    return Done;
}

Reply showWarTeams(Player& p) {
    War war = warOf(p);
    const calendar::Hour now = p.world.hour();
    const int battle = war.shown(), duel = war.duelOf(battle);
    // A lookup with find, as operator[] would enter somebody who isn't looking on.
    if (const auto there = p.world.atWar.find(p.id); there != p.world.atWar.end())
        there->second = war.sideOf(p.id, battle) >= 0; // he stayed, and now his kingdom fights
    // With no battle to show, battle is -1, and the muster of battle 0 stands in.
    const Muster muster = war.musterOf(std::max(0, battle));
    Json::Value shown = muster.boostsOf(p.id);
    showSides(shown, p.world, war, battle);
    shown["hc"] = int(muster.hasCheered(p.id));
    shown["sbn"] = duel;
    // The test for -1 must come first, or kGatherings would be read before its start.
    const int64_t end = battle < 0 ? 0 : timeOf(now, kGatherings[battle].end);
    shown["mbt"] = Json::Int64(end);
    // Without a duel to wait for, the clock runs to the end of the battle, or is 0 if there is no
    // battle either.
    shown["sbt"] = Json::Int64(duel < 0 ? end : timeOf(now, getDuel(battle, duel)));
    shown["dsb"] = int(war.hasFoughtDuel(p.id, battle));
    return {Done, shown};
}

} // namespace

void addWar(Messages& m) {
    m.on(messages.signUpForWar, signUpForWar);
    m.on(messages.warList, showWarList);
    m.on(messages.joinWar, joinWar);
    m.on(messages.watchWar, watchWar);
    m.on(messages.leaveWar, leaveWar);
    m.on(messages.volunteer, volunteer);
    m.on(messages.warKings, showWarKings);
    m.on(messages.nameReign, nameReign);
    m.on(messages.boostWar, boostWar);
    m.on(messages.cheer, cheer);
    m.on(messages.claimWarReward, claimWarReward);
    m.on(messages.warKing, showWarKing);
    m.on(messages.pastWars, showPastWars);
    m.on(messages.claimCheer,
         [](Player& p) -> ReplyTo<Once> { return warOf(p).claimCheer(p.id) ? Once::Done : Once::Had; });
    m.on(messages.withdrawFromWar, withdrawFromWar);
    m.on(messages.warTeams, showWarTeams);
}

} // namespace practice
