// Raids on the hosts of the campaign, which are too large for one lord. A team gathers: lords of the server
// join the players', players join the lords', and those that nobody leads march by themselves after a while.
//
//     state["raid"]: the host against which a player gathers with others. When he leaves the game, or this
//                    server ends, it outlives his team until he reads of it.
#include "practice/raids.h"
#include "practice/battles.h"
#include "practice/campaign.h"
#include "practice/deeds.h"
#include "practice/foes.h"
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "practice/records.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/RaidRules.h"
#include "rules/battle/TeamKind.h"

#include <climits>

namespace practice {

namespace {

using RaidTeam = World::RaidTeam;

constexpr int kTeamsOfLords = 2; // that gather against a host at any time
constexpr int kLordsPause = 40;  // seconds until the next one comes to a lord's team,
constexpr int kGathered = 20;    // and, when a player waits with them, until all others are there
constexpr int kHaste = 2;        // seconds, when a player has called or come
constexpr int kLastWords = 3;    // seconds until a full team of lords marches,
constexpr int kLooksRound = 10;  // unless a player has just come and sees whom he meets
constexpr int kArranges = 45;    // more, whenever a player looks at his formation or changes it,
constexpr int kPatience = 150;   // but not more after he has come
constexpr int kIdle = 180;       // seconds until a lord leaves whoever could attack and does nothing
constexpr int kLikely = 7;       // victories of ten: nobody need change places for more
constexpr int kOfKingdoms = 99;  // hosts of higher levels threaten all three of them

const Json::Value& rowOf(World& world, int corps) {
    return world.table("tm_" + std::to_string(corps));
}

const Json::Value* hostOf(World& world, int corps) {
    for (const Json::Value& army :
         world.table("wm_" + std::to_string(campaign::getMapOf(corps)))["armyDatas"]) {
        if (army["id"] == corps && army["type"] == kLegion) return &army;
    }
    return nullptr;
}

size_t roomOf(World& world, const RaidTeam& team) {
    return rowOf(world, team.corps)["teamMemberMaxNum"].asUInt();
}

size_t leastOf(World& world, int corps) {
    const Json::Value& row = rowOf(world, corps);
    return size_t(campaign::getLeastLords(row["armyNum"].asInt(), row["continuousWinMaxNum"].asInt()));
}

RaidTeam* findTeam(World& world, int id) {
    const auto team = std::ranges::find(world.raids, id, &RaidTeam::id);
    return team == world.raids.end() ? nullptr : &*team;
}

RaidTeam* teamOf(World& world, int member) {
    const auto team = std::ranges::find_if(
        world.raids, [&](const RaidTeam& team) { return std::ranges::count(team.members, member) > 0; });
    return team == world.raids.end() ? nullptr : &*team;
}

// --- what players see

ReplyTo<InTeam> membersOf(World& world, const RaidTeam& team) {
    Json::Value members = Json::arrayValue;
    for (const int id : team.members) {
        const Record record = world.realm.record(id);
        Json::Value& shown = members.append({});
        shown["pi"] = id;
        shown["na"] = record.name;
        shown["lv"] = record.level;
        shown["kid"] = record.kingdom;
        shown["hi"] = record.portrait;
        shown["if"] = true;
    }
    return {Done, team.id, team.corps, members};
}

void noteRaid(World& world, int player, int corps) {
    if (world.realm.isPlayed(player)) world.player(player)["raid"] = corps;
}

void tellAll(World& world, const RaidTeam& team) {
    const Json::Value members = membersOf(world, team).msg;
    for (const int id : team.members) {
        noteRaid(world, id, team.corps);
        world.pushes.push_back({id, messages.raidTeam, members});
    }
}

void tellOfNone(World& world, int corps, int player) {
    noteRaid(world, player, 0);
    world.pushes.push_back(
        {player, messages.raidTeam, Reply(Done, -1, corps, Json::Value(Json::arrayValue)).msg});
}

Json::Value shownTo(World& world, const RaidTeam& team) {
    const Record founder = world.realm.record(team.members.front());
    const bool isOfLegion = team.legion > 0;
    Json::Value shown;
    shown["id"] = team.id;
    shown["fn"] = founder.name;
    shown["fl"] = founder.level;
    shown["jn"] = Json::UInt(team.members.size());
    shown["lt"] = isOfLegion ? raids::OwnLegion : team.kingdom >= 0 ? raids::OwnKingdom : raids::ForAll;
    shown["ld"] = isOfLegion ? std::string(founder.legionName) : std::to_string(team.kingdom);
    shown["ll"] = team.level;
    for (const int member : team.members) shown["hi"].append(world.realm.record(member).portrait);
    shown["ifa"] = !world.realm.hasBeaten(team.members.front(), *hostOf(world, team.corps));
    return shown;
}

// --- who comes and goes

int levelOf(World& world, int corps) {
    return std::min(kHighestLevel, (*hostOf(world, corps))["lev"].asInt());
}

bool isWanted(const RaidTeam& team, const Lord& lord) {
    return lord.level >= team.level && (team.kingdom < 0 || lord.kingdom == team.kingdom) &&
           (team.legion <= 0 || lord.legion == team.legion) && !std::ranges::count(team.unwanted, lord.id) &&
           !std::ranges::count(team.members, lord.id);
}

// Those whom the host doesn't frighten, the weakest of them first: they have most to win there.
std::vector<int> volunteers(World& world, const RaidTeam& team) {
    const int level = levelOf(world, team.corps) - 1;
    const Roll<Lord> lords = world.realm.lords();
    std::vector<int> willing;
    for (const Lord& lord : lords) {
        if (lord.level >= level && isWanted(team, lord) && !teamOf(world, lord.id))
            willing.push_back(lord.id);
    }
    std::ranges::stable_sort(willing, {}, [&](int id) { return lords[size_t(id) - 1].level; });
    return willing;
}

bool isPlayersToo(World& world, const RaidTeam& team) {
    return std::ranges::any_of(team.members, [&](int member) { return world.realm.isPlayed(member); });
}

int volunteer(World& world, const RaidTeam& team) { // 0 for nobody
    const std::vector<int> willing = volunteers(world, team);
    const size_t room = roomOf(world, team);
    if (willing.empty() || (team.march && !isPlayersToo(world, team) && willing.size() <= room))
        return 0; // a player may need the last ones
    const uint32_t luck = luckOf(team.id, int(team.members.size() + team.unwanted.size()));
    return willing[luck % std::min(willing.size(), 6 * room)];
}

int pauseOf(World& world, const RaidTeam& team) { // seconds until the next one comes
    return team.march && !isPlayersToo(world, team) ? kLordsPause : kGathered / int(roomOf(world, team));
}

int newId(const World& world) {
    int id = int((world.now() + world.clock.zone()) % 1'000'000'000);
    for (const RaidTeam& team : world.raids) id = std::max(id, team.id + 1);
    return id;
}

void gatherLords(World& world, int corps) {
    const auto isOfLords = [&](const RaidTeam& team) { return team.corps == corps && team.march > 0; };
    for (auto count = std::ranges::count_if(world.raids, isOfLords); count < kTeamsOfLords; ++count) {
        RaidTeam team{.id = newId(world),
                      .corps = corps,
                      .nextLord = world.now() + kLordsPause,
                      .march = world.now() + world.random(3, 8) * 60};
        for (int i = 0; i <= count; ++i) {
            if (const int lord = volunteer(world, team)) team.members.push_back(lord);
        }
        if (team.members.empty()) return;
        world.raids.push_back(std::move(team));
    }
}

void disband(World& world, int id, bool marches = false) {
    const RaidTeam team = *findTeam(world, id);
    std::erase_if(world.raids, [id](const RaidTeam& team) { return team.id == id; });
    for (const int member : team.members) {
        tellOfNone(world, team.corps, member);
        if (!marches && member != team.members.front())
            world.pushes.push_back({member, messages.disbandTeam, Reply(Done).msg});
    }
}

void dismiss(World& world, RaidTeam& team, int member) {
    std::erase(team.members, member);
    tellOfNone(world, team.corps, member);
    tellAll(world, team);
}

// He has done something for his team: nobody in it is bored.
void tend(World& world, RaidTeam& team) {
    if (!team.march) team.patience = world.now() + kIdle;
}

void loseBoredLord(World& world, RaidTeam& team) {
    if (team.march || world.now() < team.patience || team.members.size() < leastOf(world, team.corps)) return;
    tend(world, team);
    const auto bored = std::ranges::find_if(team.members.rbegin(), team.members.rend(),
                                            [&](int member) { return !world.realm.isPlayed(member); });
    if (bored == team.members.rend()) return;
    const int lord = *bored;
    team.unwanted.push_back(lord); // he has something better to do tonight
    dismiss(world, team, lord);
    world.talk.comment(lord, chat::kWhisper, team.members.front(), "left a team that waits", 0);
}

// --- the battle

// Lords who are further than the host send only as many men as still have something to win there. So it makes
// no difference on which day of the world one meets it, and its ranks alone decide how hard it is.
Army armyOfLord(World& world, int corps, int lord) {
    Army army = world.realm.armyOf(lord, levelOf(world, corps));
    army.level = world.realm.find(lord)->level; // by which everybody knows him
    return army;
}

// Each army goes by one of its captains. Some lead more than one of them.
std::string nameOfArmy(World& world, const Json::Value& armies, Json::ArrayIndex number) {
    constexpr const char* kOthers[] = {"", "'s Guard", "'s Reserve"};
    const auto leader = [&](Json::ArrayIndex army) {
        return armies[army][army > 0 && armies[army].size() > 1];
    };
    size_t before = 0;
    for (Json::ArrayIndex army = 0; army < number; ++army) before += leader(army) == leader(number);
    const std::string name = world.table("gen_" + leader(number).asString())["name"].asString();
    return name + (before < std::size(kOthers) ? kOthers[before] : " " + std::to_string(before + 1));
}

// The host's armies are such as lords of its level lead.
Army armyOfHost(World& world, const Json::Value& host, Json::ArrayIndex number) {
    const Json::Value& row = rowOf(world, host["id"].asInt());
    std::vector<int> captains;
    for (const Json::Value& captain : row["captains"][number]) captains.push_back(captain.asInt());
    Army army = armyOf(world, nameOfArmy(world, row["captains"], number), levelOf(world, host["id"].asInt()),
                       captains, row["ranks"].asInt());
    army.cloth = clothOfChapter(campaign::getMapOf(host["id"].asInt()));
    return army;
}

Team defendersOf(World& world, int corps) {
    const Json::Value& host = *hostOf(world, corps);
    const Json::ArrayIndex armies = rowOf(world, corps)["armyNum"].asUInt();
    Team defenders{host["nam"].asString(), {}, int(armies)};
    for (Json::ArrayIndex i = 0; i < armies; ++i) defenders.armies.push_back(armyOfHost(world, host, i));
    return defenders;
}

TeamBattle fightHost(World& world, int corps, const Team& attackers) {
    TeamBattle battle = teamFight(world, attackers, defendersOf(world, corps), raids::kLines, TeamRaid);
    battle.report["bid"] = campaign::getBattlefield(corps);
    return battle;
}

Team attackersOf(Player& p, const RaidTeam& team, const Army& own) {
    World& world = p.world;
    Team attackers{"", {}, rowOf(world, team.corps)["continuousWinMaxNum"].asInt()};
    for (const int member : team.members)
        attackers.armies.push_back(member == p.id                 ? own
                                   : world.realm.isPlayed(member) ? garrisonOf(world, member)
                                                                  : armyOfLord(world, team.corps, member));
    for (Army& army : attackers.armies) Legions(world).arm(army, team.legion);
    return attackers;
}

// Whom the founder had better let march one place further ahead, and what that would bring. Behind the first
// ones it makes little difference.
void findMove(World& world, const RaidTeam& team, Team attackers, const Team& defenders,
              Json::Value& chance) {
    constexpr int kWorthIt = 2; // victories of ten
    int best = chance["vi"].asInt() + kWorthIt;
    for (size_t place = 2; place < std::min<size_t>(team.members.size(), raids::kLines + 2); ++place) {
        std::swap(attackers.armies[place - 1], attackers.armies[place]);
        const int victories = chancesOf(world, attackers, defenders, raids::kLines).victories;
        std::swap(attackers.armies[place - 1], attackers.armies[place]);
        if (victories < best) continue;
        best = victories + 1;
        chance["up"] = team.members[place];
        chance["uv"] = victories;
    }
}

// How many of ten battles a team would win with this player in it, and with such lords as will still come;
// and how each of them would fare. Reckoned once for the same armies; nobody's number is kept once his team
// has gone.
void weighTeams(Player& p, int corps) {
    World& world = p.world;
    const Army own = fullArmyOf(p);
    const Json::Value known = std::as_const(p.state)["raidChances"];
    Json::Value now;
    now["own"] = own;
    for (RaidTeam team : world.raids) { // a copy, which fills
        if (team.corps != corps || own.troops.empty()) continue;
        const bool mayMove = team.members.front() == p.id && team.members.size() == roomOf(world, team);
        if (!std::ranges::count(team.members, p.id)) team.members.push_back(p.id);
        while (team.members.size() < roomOf(world, team)) {
            const int lord = volunteer(world, team);
            if (!lord) break;
            team.members.push_back(lord);
        }
        const std::string id = std::to_string(team.id);
        Json::Value members;
        for (const int member : team.members) members.append(member);
        Json::Value& chance = now[id];
        if (known["own"] == now["own"] && known[id]["who"] == members && known[id]["mayMove"] == mayMove) {
            chance = known[id];
            continue;
        }
        const Team attackers = attackersOf(p, team, own), defenders = defendersOf(world, corps);
        const TeamChances chances = chancesOf(world, attackers, defenders, raids::kLines);
        chance["who"] = members;
        chance["mayMove"] = mayMove;
        chance["vi"] = chances.victories;
        chance["bt"] = chances.beaten;
        for (size_t i = 0; i < team.members.size(); ++i) {
            Json::Value& duel = chance["du"].append({});
            duel["pi"] = team.members[i];
            duel["vi"] = chances.duels[i];
        }
        if (mayMove && chances.victories < kLikely) findMove(world, team, attackers, defenders, chance);
    }
    p.state["raidChances"] = now;
}

// One of those who have won beside a player has something to say about it: to the legion, when it has done it
// alone, else to him. By then both have seen the battle.
void praise(World& world, const RaidTeam& team, const std::vector<int>& marching) {
    constexpr int64_t kBattle = 60; // seconds
    std::vector<int> lords, players;
    for (const int member : marching) (world.realm.find(member) ? lords : players).push_back(member);
    if (lords.empty()) return;
    if (team.legion > 0) players.resize(std::min<size_t>(players.size(), 1)); // one word does for all
    for (const int player : players)
        world.talk.comment(lords[size_t(player) % lords.size()],
                           team.legion > 0 ? chat::kLegion : chat::kWhisper, player, "host beaten", kBattle);
}

// Those who have an army and an order for it. The others stay at home.
Team callUp(World& world, const RaidTeam& team, std::vector<int>& marching) {
    Realm& realm = world.realm;
    Team attackers{
        realm.nameOf(team.members.front()), {}, rowOf(world, team.corps)["continuousWinMaxNum"].asInt()};
    for (const int member : team.members) {
        Army army = realm.isPlayed(member) ? realm.callUp(member) : armyOfLord(world, team.corps, member);
        if (army.troops.empty() || !realm.pay(member, kOrders, 1)) continue;
        Legions(world).arm(army, team.legion); // of a raid that is only for them
        attackers.armies.push_back(army);
        marching.push_back(member);
    }
    return attackers;
}

// Merit by his victories: the whole of a beaten host's for whoever has beaten one of its armies, and half of
// it for having come. Only a beaten host leaves something behind, and lets him go on.
void reward(World& world, int corps, int member, bool isWon, Json::Value& entry) {
    const Json::Value &row = rowOf(world, corps), &host = *hostOf(world, corps);
    const int elite = raids::getBounty(world.hour()), all = host["rewardJunGong"].asInt() * elite,
              wins = entry["wn"].asInt(),
              merit = !isWon ? all * wins / std::max(1, row["armyNum"].asInt())
                      : wins ? all
                             : all / 2,
              chronicle = Legions(world).artOf(member, legion::kChronicle);
    entry["rd"] = world.realm.gain(member, kMerit, raids::addStreak(merit * (100 + chronicle) / 100, wins));
    if (!isWon) return;
    world.realm.noteHelp(member, host);
    if (!world.realm.isPlayed(member)) return;
    Player player(world, member);
    const int item = row["dropEquipmentRawIds"][0].asInt();
    if (world.random(1, 1000) <= row["dropRates"][0].asDouble() * 1000 * elite && addItem(player, item) >= 0)
        entry["rii"].append(item);
    conquer(player, campaign::getMapOf(corps), host, std::clamp(wins + 2, 1, 5));
}

void cryOut(World& world, const RaidTeam& team) { // that it has won
    const Json::Value& host = *hostOf(world, team.corps);
    const int founder = team.members.front(), level = host["lev"].asInt(),
              kingdom = world.realm.record(founder).kingdom;
    if (kingdom < 0) return;
    world.talk.cryFrom(founder, level > kOfKingdoms ? chat::kWorld : chat::kCountry,
                       {Talk::HostBeaten, world.realm.nameOf(founder), kingdom, level, host["nam"]},
                       team.members);
}

// By mail, for whoever doesn't see the battle.
void sendNewsOf(World& world, const RaidTeam& team, int member, bool isWon, const Json::Value& entry,
                const std::string& report) {
    const std::string host = (*hostOf(world, team.corps))["nam"].asString(),
                      merit = grouped(entry["rd"].asInt64());
    sendNews(world, member, world.now(), News::Raid,
             {{"iap", true},
              {"ct", "Your team has " + std::string(isWon ? "beaten the " : "lost to the ") + host +
                         ". You receive " + merit + " merit."},
              {"ba", report}});
    for (const Json::Value& item : entry["rii"])
        sendNews(world, member, world.now(), News::Goods, {{"ei", item}});
}

void march(World& world, int id) {
    const RaidTeam team = *findTeam(world, id);
    disband(world, id, true);
    if (!isPlayersToo(world, team)) return;

    std::vector<int> marching;
    const Team attackers = callUp(world, team, marching);
    TeamBattle battle = fightHost(world, team.corps, attackers);
    Json::Value& entries = battle.report["ai"][0]; // by those who march
    for (Json::ArrayIndex i = 0; i < marching.size(); ++i)
        reward(world, team.corps, marching[i], battle.isWon, entries[i]);
    if (battle.isWon) {
        cryOut(world, team);
        praise(world, team, marching);
    }
    const std::string report = world.publish(reports::kHost, battle.report);
    for (Json::ArrayIndex i = 0; i < marching.size(); ++i) {
        if (team.legion > 0) did(world, marching[i], Deed::FightBesideLegion);
        world.realm.announce(marching[i], report, reports::Host);
        sendNewsOf(world, team, marching[i], battle.isWon, entries[i], report);
    }
}

// Whether a player can be in a team against a host: founds one, or joins it.
template <class Answer>
Answer judge(Player& p, int corps) {
    if (p[kOrders] < 1) return Answer::NoOrders;
    const Army army = armyOf(p);
    if (army.troops.empty()) return Answer::NoHeroes;
    if (!countSoldiers(army) && !p[kSoldiers]) return Answer::NoSoldiers;
    return isOnTheWay(p, campaign::getMapOf(corps), *hostOf(p.world, corps)) ? Answer::Done : Answer::NotOpen;
}

// --- what clients ask

// Whoever names the host again also hears whom he would meet first, where he marches now.
Reply showRaidTeams(Player& p, int, int corps, std::optional<int> about) {
    if (!hostOf(p.world, corps) || rowOf(p.world, corps).isNull()) return Illegal;
    gatherLords(p.world, corps);
    weighTeams(p, corps);
    Json::Value teams = Json::arrayValue;
    for (const RaidTeam& team : p.world.raids) {
        if (team.corps != corps) continue;
        Json::Value& shown = teams.append(shownTo(p.world, team));
        const Json::Value& chance = std::as_const(p.state)["raidChances"][std::to_string(team.id)];
        const bool isOwn = std::ranges::count(team.members, p.id) > 0;
        for (const char* const key : {"vi", "bt", "du", "up", "uv"}) {
            if ((isOwn || key == std::string_view("vi")) && chance.isMember(key)) shown[key] = chance[key];
        }
        if (isOwn) shown["nc"] = volunteers(p.world, team).empty();
        if (isOwn && team.march) shown["mt"] = Json::Int64(std::max(team.march, team.arranged));
    }
    Reply shown{0, corps, teams};
    if (!about) return shown;
    const RaidTeam* const own = teamOf(p.world, p.id);
    const bool isIn = own && own->corps == corps;
    const auto place = size_t(isIn ? std::ranges::find(own->members, p.id) - own->members.begin() : 0);
    const std::vector<Army> foes = defendersOf(p.world, corps).armies;
    Json::Value duel;
    duel["battle"]["about"] = corps; // and nothing else for who marches later: he meets whoever is left
    if (place < std::min<size_t>(foes.size(), raids::kLines)) {
        Army army = fullArmyOf(p);
        if (isIn) Legions(p.world).arm(army, own->legion);
        duel["battle"] = battleAhead(p, foes[place], FightDuel::None, corps);
        duel["battle"]["aad"] = army;
        setHonour(duel["battle"]);
        setScene(duel["battle"], *hostOf(p.world, corps));
    }
    shown.msg.append(duel);
    return shown;
}

ReplyTo<InTeam> showRaidTeam(Player& p, int id) {
    const RaidTeam* const team = teamOf(p.world, p.id);
    if (!team || team->id != id) return InTeam::NotInTeam;
    return membersOf(p.world, *team);
}

ReplyTo<FoundTeam> foundTeam(Player& p, int, int corps, int level, int restriction, bool) {
    World& world = p.world;
    if (!hostOf(world, corps) || rowOf(world, corps).isNull()) return Illegal;
    using enum raids::Restriction;
    if (restriction < ForAll || restriction > OwnLegion || level < 0 || level > 100) return Illegal;
    if ((restriction == OwnKingdom && p.info.kingdom < 0) || (restriction == OwnLegion && p.info.legion <= 0))
        return Illegal;
    if (const auto answer = judge<FoundTeam>(p, corps); answer != FoundTeam::Done) return answer;
    leaveRaid(world, p.id); // one that his window has forgotten
    RaidTeam team{.id = newId(world),
                  .corps = corps,
                  .members = {p.id},
                  .level = level,
                  .kingdom = restriction == OwnKingdom ? p.info.kingdom : -1,
                  .legion = restriction == OwnLegion ? p.info.legion : 0,
                  .nextLord = world.now() + kHaste,
                  .patience = world.now() + kIdle};
    const size_t others = world.present.size() - world.present.count(p.id); // who may join him
    if (1 + volunteers(world, team).size() + others < leastOf(world, corps))
        return FoundTeam::NobodyComes; // no lord is strong enough yet
    world.raids.push_back(std::move(team));
    tellAll(world, world.raids.back());
    return Done;
}

ReplyTo<LeadTeam> disbandTeam(Player& p, int id) {
    const RaidTeam* const team = findTeam(p.world, id);
    if (!team || team->members.front() != p.id) return LeadTeam::IsNoFounder;
    disband(p.world, id);
    return Done;
}

ReplyTo<JoinTeam> joinTeam(Player& p, int id, bool) {
    using enum JoinTeam;
    if (const RaidTeam* const own = teamOf(p.world, p.id); own && own->id != id) leaveRaid(p.world, p.id);
    RaidTeam* const team = findTeam(p.world, id);
    if (!team) return Gone;
    if (std::ranges::count(team->members, p.id)) return IsInTeam;
    if (team->members.size() >= roomOf(p.world, *team)) return Full;
    if (p.level() < team->level) return LevelTooLow;
    if (team->kingdom >= 0 && team->kingdom != p.info.kingdom) return OtherKingdom;
    if (team->legion > 0 && team->legion != p.info.legion) return OtherLegion;
    if (std::ranges::count(team->unwanted, p.id)) return IsSentAway;
    if (const auto answer = judge<JoinTeam>(p, team->corps); answer != Done) return answer;
    team->members.push_back(p.id);
    team->nextLord = std::min(team->nextLord, p.now + kHaste);
    const int64_t soon = p.now + kHaste + kGathered + kLastWords;
    if (team->march) team->march = soon; // or earlier, when all are there
    team->arranged = std::max(team->arranged, p.now + kLooksRound);
    if (!team->patience) team->patience = p.now + kPatience;
    tellAll(p.world, *team);
    return Done;
}

ReplyTo<InTeam> leaveTeam(Player& p, int id) {
    const RaidTeam* const team = teamOf(p.world, p.id);
    if (!team || team->id != id) return InTeam::NotInTeam;
    leaveRaid(p.world, p.id);
    return Done;
}

ReplyTo<LeadTeam> expelFromTeam(Player& p, int id, int member) {
    RaidTeam* const team = findTeam(p.world, id);
    if (!team || team->members.front() != p.id) return LeadTeam::IsNoFounder;
    if (member == p.id || !std::ranges::count(team->members, member)) return Illegal;
    team->unwanted.push_back(member);
    tend(p.world, *team);
    dismiss(p.world, *team, member);
    p.push(member, messages.joinTeam, {int(JoinTeam::IsSentAway)});
    return Done;
}

// The founder leads; in which order the others follow him is his to say.
ReplyTo<LeadTeam> placeInTeam(Player& p, int id, int member, int place) {
    RaidTeam* const team = findTeam(p.world, id);
    if (!team || team->members.front() != p.id) return LeadTeam::IsNoFounder;
    const auto known = std::ranges::find(team->members, member);
    if (member == p.id || known == team->members.end() || place < 1 || size_t(place) >= team->members.size())
        return Illegal;
    team->members.erase(known);
    team->members.insert(team->members.begin() + place, member);
    tend(p.world, *team);
    tellAll(p.world, *team);
    return Done;
}

ReplyTo<AttackAsTeam> attackAsTeam(Player& p, int id) {
    const RaidTeam* const team = findTeam(p.world, id);
    if (!team || team->members.front() != p.id) return Illegal;
    if (team->members.size() < leastOf(p.world, team->corps)) return AttackAsTeam::TooFew;
    march(p.world, id);
    return Done;
}

} // namespace

void passRaids(World& world) {
    std::vector<int> ready;
    for (RaidTeam& team : world.raids) {
        if (team.march && world.now() >= std::max(team.march, team.arranged)) ready.push_back(team.id);
        const size_t before = team.members.size();
        for (; world.now() >= team.nextLord; team.nextLord += pauseOf(world, team)) {
            const int lord = team.members.size() < roomOf(world, team) ? volunteer(world, team) : 0;
            if (!lord) team.nextLord = world.now(); // he may find somebody later
            if (lord) team.members.push_back(lord);
        }
        if (team.members.size() > before) {
            tend(world, team);
            tellAll(world, team);
        }
        loseBoredLord(world, team);
        if (team.members.size() >= roomOf(world, team))
            team.march = std::min(team.march, world.now() + kLastWords); // 0: a player gives the order
    }
    for (const int id : ready) march(world, id);
}

void leaveRaid(World& world, int player) {
    RaidTeam* const team = player ? teamOf(world, player) : nullptr;
    if (!team) return;
    if (team->members.front() == player)
        disband(world, team->id);
    else
        dismiss(world, *team, player);
}

void missRaid(World& world, int player) {
    const RaidTeam* const team = player ? teamOf(world, player) : nullptr;
    if (!team) return;
    const int corps = team->corps;
    leaveRaid(world, player);
    noteRaid(world, player, corps);
}

void passRaid(Player& p) {
    const int corps = std::as_const(p.state)["raid"].asInt();
    const Json::Value* const host = corps ? hostOf(p.world, corps) : nullptr;
    if (!host || !p.world.present.contains(p.id) || teamOf(p.world, p.id)) return; // he hears it at once
    p.state["raid"] = 0;
    sendNews(p.world, p.id, p.now, News::Raid,
             {{"iap", true},
              {"ct", "Your team against the " + (*host)["nam"].asString() +
                         " did not wait while you were away. Create or join another one there."}});
}

void arrangeForRaid(Player& p) {
    RaidTeam* const team = teamOf(p.world, p.id);
    if (!team) return;
    tend(p.world, *team);
    team->arranged = std::max(team->arranged, std::min(p.now + kArranges, team->patience));
}

int lordsAgainst(World& world, int corps, bool& isWon) {
    RaidTeam team{.id = world.random(1, INT_MAX), .corps = corps};
    Team attackers{"", {}, rowOf(world, corps)["continuousWinMaxNum"].asInt()};
    while (team.members.size() < roomOf(world, team)) {
        const int lord = volunteer(world, team);
        if (!lord) break;
        team.members.push_back(lord);
        team.unwanted.push_back(lord);
        attackers.armies.push_back(armyOfLord(world, corps, lord));
    }
    isWon = !team.members.empty() && fightHost(world, corps, attackers).isWon;
    return int(team.members.size());
}

int callToRaid(Player& p, int& channel) {
    RaidTeam* const team = teamOf(p.world, p.id);
    if (!team) return 0;
    if (team->kingdom >= 0) channel = std::min<int>(channel, chat::kCountry);
    if (team->legion > 0) channel = chat::kLegion;
    team->nextLord = std::min(team->nextLord, p.now + kHaste);
    tend(p.world, *team);
    return team->corps;
}

std::string findTeamFor(World& world, int player) {
    Player p(world, player);
    const auto isForHim = [&](int corps) {
        const Json::Value* const host = hostOf(world, corps);
        return host && (*host)["lev"].asInt() <= p.level() && judge<JoinTeam>(p, corps) == JoinTeam::Done;
    };
    int corps = 0;
    for (int map = 0; map <= p.info.step / 1000; ++map) {
        for (const Json::Value& army : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (isForHim(army["id"].asInt())) corps = army["id"].asInt();
        }
    }
    if (!corps || teamOf(world, player)) return "";
    gatherLords(world, corps);
    const auto team = std::ranges::find_if(world.raids, [&](const RaidTeam& team) {
        return team.corps == corps && team.march && team.members.size() < roomOf(world, team);
    });
    if (team == world.raids.end()) return "";
    return world.realm.nameOf(team->members.front()) + " against the " +
           (*hostOf(world, corps))["nam"].asString();
}

void addRaids(Messages& m) {
    m.on(messages.raidTeams, showRaidTeams);
    m.on(messages.raidTeam, showRaidTeam);
    m.on(messages.foundTeam, foundTeam);
    m.on(messages.disbandTeam, disbandTeam);
    m.on(messages.joinTeam, joinTeam);
    m.on(messages.leaveTeam, leaveTeam);
    m.on(messages.expelFromTeam, expelFromTeam);
    m.on(messages.placeInTeam, placeInTeam);
    m.on(messages.attackAsTeam, attackAsTeam);
}

} // namespace practice
