#include "practice/legions.h"

#include "practice/deeds.h"
#include "practice/mails.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/WritingRules.h"

#include <cmath>
#include <optional>
#include <ranges>
#include <set>

namespace practice {

using writing::countCharacters;

namespace {

constexpr int kLordJoins = 21; // from this level on
constexpr int kAlone = 10;     // days that a lord is his own master after players' legions
constexpr size_t kTeam = 50;   // that can stand before a city

constexpr struct {
    int kingdom;
    const char *name, *declaration;
} kLegions[] = {
    {0, "Frost Gate", "Cold hands, warm hearts."},
    {0, "Bronze Sparrows", "Small birds, all at once."},
    {0, "North Wind", "We were here before you woke."},
    {0, "Seven Steps", "Think seven steps, then walk one."},
    {1, "Peach Garden", "Nobody fights alone."},
    {1, "Wooden Oxen", "Supplies first, glory second."},
    {1, "Sword Gate", "One can hold it. We are many."},
    {1, "Brocade Sails", "You hear our bells too late."},
    {2, "Red Cliff Oars", "We bring our own fire."},
    {2, "Tiger Harbour", "Ships, tigers, and good soup."},
    {2, "River Bells", "The river is our wall."},
    {2, "Eastern Torch", "Somebody must light the way."},
};
constexpr int kOld = Legions::kOfLords, kOfAKingdom = kOld / 3;
static_assert(std::size(kLegions) == kOld);

enum Luck { Strength = 800, Term, Fashion, Gifts, Study, Words, Choice = 900 };

double shareOf(int who, int what) {
    return luckOf(who, what) / 4294967296.0;
}

int64_t daysAt(const World& world, int64_t day) { // since the server opened
    return std::max<int64_t>(0, day - world.clock.day(world.document["opened"].asInt64()));
}

// --- the lords' own legions, as they follow from the day

struct Stay {
    int legion;
    int64_t since; // the day, counted from the server's first one
};

// A lord serves for some weeks, is his own master for some days, and chooses again. Most like the legion of
// which everybody speaks just then, so that legions grow and shrink.
Stay stayOf(const Lord& lord, int64_t days) {
    const uint32_t luck = luckOf(lord.id, Term);
    const int64_t term = 40 + luck % 50, late = luck / 50 % term;
    const int64_t count = (days + late) / term, begin = std::max<int64_t>(0, count * term - late);
    const int64_t end = count * term - late + term * 4 / 5;
    if (days >= end) return {0, end};
    const uint32_t choice = luckOf(lord.id, Choice + int(count));
    const auto legionAt = [&](uint32_t place) {
        return 1 + kOfAKingdom * lord.kingdom + int(place % kOfAKingdom);
    };
    const auto fame = [&](int legion) { return luckOf(legion, Fashion + 1000 * int(begin / 30)); };
    const int one = legionAt(choice), other = legionAt(choice / 4);
    return {choice / 16 % 2 && fame(other) > fame(one) ? other : one, begin};
}

// How far a legion of lords has come in a technology: its level, and the way to the next one.
double progressOf(int legion, size_t technology, int comeout, int64_t days) {
    const double hall = 12 + 4 * shareOf(legion, Strength) + 1.4 * std::sqrt(double(days));
    if (technology == legion::kHall) return hall;
    const double behind = comeout / 2.0 + 4 * shareOf(legion, Study + 100 * int(technology));
    return hall < comeout ? 0 : std::clamp(hall - behind, 1.0, std::floor(hall));
}

// Its level in a technology. What players have no part in follows from the day.
double levelOf(World& world, int legion, size_t technology, int64_t days) {
    const Json::Value& record =
        std::as_const(world.document)["realm"]["legions"]["records"][std::to_string(legion)];
    const Json::ArrayIndex place = Json::ArrayIndex(technology);
    return record.isNull()
               ? progressOf(legion, technology, world.table("lg_sc")[place]["comeoutLevel"].asInt(), days)
               : record["lv"][place].asInt();
}

std::string founderOf(const std::vector<Lord>& lords, int legion) { // the best were the first
    int place = (legion - 1) % kOfAKingdom;
    for (const int id : lordsByZeal()) {
        const Lord& lord = lords[size_t(id) - 1];
        if (lord.kingdom == kLegions[legion - 1].kingdom && place-- == 0) return lord.name;
    }
    return "";
}

// What a lord gives in a day, in silver.
int giftOf(const Lord& lord) {
    return int(legion::getMostGiven(lord.level) * (0.2 + 0.5 * shareOf(lord.id, Gifts)));
}

// By their ids; null when there is none.
auto* find(auto& all, int id) {
    const auto found = std::ranges::find_if(all, [id](const auto& one) { return one.id == id; });
    return found == all.end() ? nullptr : &*found;
}

// The lords' own ones, as long as no player has a part in them.
Legion untouched(World& world, int id, const std::vector<Lord>& lords, int64_t days) {
    const auto& [kingdom, name, declaration] = kLegions[id - 1];
    return {.id = id,
            .name = name,
            .kingdom = kingdom,
            .level = int(progressOf(id, legion::kHall, 0, days)),
            .emblem = 1,
            .declaration = declaration,
            .founder = founderOf(lords, id),
            .founded = world.document["opened"].asInt64()};
}

Legion read(const Json::Value& record, int id) {
    return {.id = id,
            .name = record["na"].asString(),
            .kingdom = record["ki"].asInt(),
            .level = record["lv"][Json::ArrayIndex(legion::kHall)].asInt(),
            .emblem = record["ll"].asInt(),
            .declaration = record["dc"].asString(),
            .founder = record["fn"].asString(),
            .founded = record["ft"].asInt64()};
}

int64_t forceOf(World& world, const Legion& legion, const std::vector<Lord>& lords, int64_t days) {
    std::vector<int> levels;
    for (const int id : legion.members) levels.push_back(lords[size_t(id) - 1].level);
    for (const Json::Value& player : std::as_const(world.document)["players"]) {
        if (player["playerInfo"]["legionId"] == legion.id)
            levels.push_back(player["playerInfo"]["lv"].asInt());
    }
    std::ranges::sort(levels, std::greater());
    int64_t squares = 0;
    for (const int level : levels | std::views::take(kTeam)) squares += level * level;
    const auto more = [&](legion::Art art, double atEveryLevel) {
        return 1 + atEveryLevel * std::floor(levelOf(world, legion.id, art, days));
    };
    return int64_t(double(squares) * more(legion::kSteel, legion::kMoreDamage) *
                   more(legion::kShields, legion::kLessDamage));
}

// --- technologies of a legion in which players have a part: {"lv": [levels], "cv": [silver]}

int64_t priceOf(World& world, const Json::Value& levels, Json::ArrayIndex technology) {
    const Json::Value& row = world.table("lg_sc")[technology];
    const Json::Value& bases = world.table("lg_up_par");
    return legion::getPrice(row["levelUpPar"].asInt(), bases[levels[technology].asUInt()].asInt(),
                            levels[Json::ArrayIndex(legion::kBuilders)].asInt());
}

bool canRise(const Json::Value& levels, Json::ArrayIndex technology) {
    const int level = levels[technology].asInt();
    return level > 0 && level < legion::kHighest &&
           (technology == legion::kHall || level < levels[Json::ArrayIndex(legion::kHall)].asInt());
}

// Whatever the legion is old enough for begins at level 1: nobody could give to what isn't listed.
void discover(World& world, Json::Value& levels) {
    const Json::Value& rows = world.table("lg_sc");
    for (Json::ArrayIndex i = 0; i < rows.size(); ++i) {
        if (levels[i].asInt() < 1 && levels[Json::ArrayIndex(legion::kHall)] >= rows[i]["comeoutLevel"])
            levels[i] = 1;
    }
}

void invest(World& world, Json::Value& record, Json::ArrayIndex technology, int64_t silver) {
    Json::Value &levels = record["lv"], &given = record["cv"][technology];
    given = Json::Int64(given.asInt64() + silver);
    while (canRise(levels, technology) && given.asInt64() >= priceOf(world, levels, technology)) {
        given = Json::Int64(given.asInt64() - priceOf(world, levels, technology));
        levels[technology] = levels[technology].asInt() + 1;
        discover(world, levels);
    }
}

// Lords want a great hall, and the rest half as good.
void investWisely(World& world, Json::Value& record, int64_t silver) {
    while (silver > 0) {
        const Json::Value& levels = record["lv"];
        Json::ArrayIndex wanted = legion::kHall;
        for (Json::ArrayIndex i = 1; i < levels.size(); ++i) {
            if (canRise(levels, i) && 2 * levels[i].asInt() < levels[Json::ArrayIndex(legion::kHall)].asInt())
                wanted = i;
        }
        if (!canRise(levels, wanted)) return;
        const int64_t left = priceOf(world, levels, wanted) - record["cv"][wanted].asInt64();
        const int64_t part = std::clamp<int64_t>(left, 1, silver);
        invest(world, record, wanted, part);
        silver -= part;
    }
}

int officeOf(const Json::Value& player) {
    return player["legion"]["si"].get("lo", legion::kPrivate).asInt();
}

// A lord who leads doesn't keep players waiting: who has applied, and when he is answered.
std::vector<std::pair<int, int64_t>> findAnswersDue(World& world) {
    constexpr int kSoonest = 60, kLatest = 240; // seconds
    std::vector<std::pair<int, int64_t>> due;
    for (const Json::Value& player : std::as_const(world.document)["players"]) {
        const Json::Value& application = player["application"];
        if (!application.isObject() || !world.realm.find(Legions(world).leaderOf(application["to"].asInt())))
            continue;
        const int who = player["playerInfo"]["pi"].asInt();
        const int64_t asked = application["at"].asInt64();
        const int64_t time = asked + kSoonest + luckOf(who, int(asked)) % (kLatest - kSoonest);
        if (time <= world.now()) due.emplace_back(who, time);
    }
    return due;
}

} // namespace

std::vector<Legion> gatherLegions(World& world, std::vector<Lord>& lords, int64_t day) {
    const int64_t days = daysAt(world, day);
    const Json::Value& saved = std::as_const(world.document)["realm"]["legions"];
    std::vector<Legion> legions;
    for (int id = 1; id <= kOld; ++id) legions.push_back(untouched(world, id, lords, days));
    for (Lord& lord : lords) { // as he chooses himself
        const bool isAway = saved["away"][std::to_string(lord.id)].asInt64() >= day;
        lord.legion = isAway || lord.level < kLordJoins ? 0 : stayOf(lord, days).legion;
    }

    for (const int id : numbersIn(saved["records"])) { // what players have made of them, and founded
        const Json::Value& record = saved["records"][std::to_string(id)];
        Legion* const known = find(legions, id);
        (known ? *known : legions.emplace_back()) = read(record, id);
        for (const int taken : numbersIn(record["lords"])) {
            if (Lord* const lord = find(lords, taken)) lord->legion = id;
        }
    }

    for (const Lord& lord : lords) {
        if (Legion* const legion = find(legions, lord.legion)) legion->members.push_back(lord.id);
    }
    for (Legion& legion : legions) {
        const auto levelOf = [&](int id) { return lords[size_t(id) - 1].level; };
        std::ranges::stable_sort(legion.members, std::greater(), levelOf);
        legion.force = forceOf(world, legion, lords, days);
    }
    return legions;
}

// --- what is

const Json::Value& Legions::saved(int legion) const {
    return std::as_const(world_.document)["realm"]["legions"]["records"][std::to_string(legion)];
}

// From now on it lives by what its members do.
Json::Value& Legions::changed(int id) {
    Json::Value& record = world_.document["realm"]["legions"]["records"][std::to_string(id)];
    if (!record.isNull()) return record;
    const Legion& legion = *world_.realm.findLegion(id);
    Json::Value begun;
    begun["na"] = legion.name;
    begun["ki"] = legion.kingdom;
    begun["ll"] = legion.emblem;
    begun["dc"] = legion.declaration;
    begun["fn"] = legion.founder;
    begun["ft"] = Json::Int64(legion.founded);
    for (const Technology& technology : technologiesOf(id)) {
        begun["lv"].append(technology.level);
        begun["cv"].append(Json::Int64(technology.silver));
    }
    return record = begun;
}

std::vector<Technology> Legions::technologiesOf(int legion) {
    std::vector<Technology> technologies;
    const Json::Value& record = saved(legion);
    const int64_t days = daysAt(world_, world_.clock.day(world_.now()));
    Json::Value levels;
    std::vector<double> progress;
    for (Json::ArrayIndex i = 0; i < world_.table("lg_sc").size(); ++i) {
        progress.push_back(levelOf(world_, legion, i, days));
        levels.append(int(progress.back()));
    }
    for (Json::ArrayIndex i = 0; i < levels.size(); ++i) {
        const double way = progress[i] - std::floor(progress[i]);
        technologies.push_back({levels[i].asInt(), record.isNull()
                                                       ? int64_t(way * double(priceOf(world_, levels, i)))
                                                       : record["cv"][i].asInt64()});
    }
    return technologies;
}

std::vector<Member> Legions::membersOf(int id) {
    std::vector<Member> members;
    const Legion* const legion = world_.realm.findLegion(id);
    if (!legion) return members;
    const int64_t opened = world_.document["opened"].asInt64(), first = world_.clock.day(opened),
                  days = daysAt(world_, world_.clock.day(world_.now()));
    for (const int lord : legion->members) {
        const Json::Value& taken = saved(id)["lords"][std::to_string(lord)];
        if (!taken.isNull()) {
            members.push_back({lord, legion::kPrivate, taken["since"].asInt64(), taken["given"].asInt(), 0});
            continue;
        }
        const Lord& record = *world_.realm.find(lord);
        const int64_t since =
            std::max<int64_t>(stayOf(record, days).since, world_.realm.whenReached(lord, kLordJoins).day);
        const int64_t given = (days - since) * giftOf(record) / legion::kSilverAPoint;
        members.push_back({lord, legion::kPrivate, std::max(opened, world_.clock.dawn(first + since)),
                           int(std::max<int64_t>(0, given)), 0});
    }
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        if (player["playerInfo"]["legionId"] != id) continue;
        const Json::Value& member = player["legion"]["si"];
        members.push_back({player["playerInfo"]["pi"].asInt(), officeOf(player),
                           player["legionSince"].asInt64(), member["co"].asInt(), 0});
    }

    // Lords take the offices that their gifts open, players ask for them.
    std::ranges::stable_sort(members, std::greater(), &Member::given);
    const int leader = leaderOf(id);
    for (size_t i = 0; i < members.size(); ++i) {
        Member& member = members[i];
        if (member.given > 0) member.place = int(i) + 1;
        if (member.given > legion::kLeastGiven && world_.realm.find(member.id))
            member.office = legion::getOfficeAt(member.place);
        if (member.id == leader) member.office = legion::kLeader;
    }
    return members;
}

std::string Legions::wordsOf(int member) {
    constexpr const char* kWords[] = {"",
                                      "Whoever wakes first feeds the horses.",
                                      "Looking for a partner to play go.",
                                      "",
                                      "Back after the harvest.",
                                      "Who has seen my left boot?",
                                      "",
                                      "I stand by the gate, as always.",
                                      "Ask me about siege towers."};
    if (world_.realm.find(member)) return kWords[luckOf(member, Words) % std::size(kWords)];
    const Json::Value& players = std::as_const(world_.document)["players"];
    return players[std::to_string(member)]["legion"]["si"]["lw"].asString();
}

int Legions::countMembers(int id) {
    const Legion* const legion = world_.realm.findLegion(id);
    const Json::Value& players = std::as_const(world_.document)["players"];
    return int(legion ? legion->members.size() : 0) +
           int(std::count_if(players.begin(), players.end(), [id](const Json::Value& player) {
               return player["playerInfo"]["legionId"] == id;
           }));
}

int Legions::leaderOf(int id) {
    const Legion* const legion = world_.realm.findLegion(id);
    if (!legion) return 0;
    int first = 0, highest = legion::kPrivate + 1; // of the players
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        if (player["playerInfo"]["legionId"] != id || officeOf(player) >= highest) continue;
        first = player["playerInfo"]["pi"].asInt();
        highest = officeOf(player);
    }
    if (highest == legion::kLeader) return first;
    const int named = saved(id)["leader"].asInt(); // by a player who led it before
    if (std::ranges::count(legion->members, named)) return named;
    return legion->members.empty() ? first : legion->members.front();
}

std::vector<Applicant> Legions::applicantsOf(int legion) {
    std::vector<Applicant> applicants;
    const Json::Value& lords = saved(legion)["applicants"];
    for (const int id : numbersIn(lords)) {
        const Json::Value& lord = lords[std::to_string(id)];
        applicants.push_back({id, lord["at"].asInt64(), lord["lw"].asString()});
    }
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        const Json::Value& application = player["application"];
        if (application["to"] == legion)
            applicants.push_back({player["playerInfo"]["pi"].asInt(), application["at"].asInt64(),
                                  application["lw"].asString()});
    }
    std::ranges::stable_sort(applicants, {}, &Applicant::time);
    return applicants;
}

bool Legions::isNameFree(const std::string& name) {
    const std::u32string look = naming::getLook(name);
    return std::ranges::none_of(world_.realm.legions(),
                                [&](const Legion& legion) { return naming::getLook(legion.name) == look; });
}

int Legions::legionOf(int who) {
    if (const Lord* const lord = world_.realm.find(who)) return lord->legion;
    return std::as_const(world_.document)["players"][std::to_string(who)]["playerInfo"]["legionId"].asInt();
}

int Legions::ledBy(int who) {
    const int legion = legionOf(who);
    return leaderOf(legion) == who ? legion : 0;
}

int Legions::artOf(int who, legion::Art art) {
    const int legion = legionOf(who);
    return world_.realm.findLegion(legion) ? technologiesOf(legion)[art].level : 0;
}

void Legions::arm(Json::Value& army, int legion) {
    if (!world_.realm.findLegion(legion)) return;
    const std::vector<Technology> learned = technologiesOf(legion);
    army["dir"] = army["dir"].asDouble() + legion::kMoreDamage * learned[legion::kSteel].level;
    army["drr"] = army["drr"].asDouble() + legion::kLessDamage * learned[legion::kShields].level;
    army["healed"] = legion::kHealed * learned[legion::kHospital].level;
}

void Legions::tellMembers(int legion) {
    world_.realm.forget();
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        if (player["playerInfo"]["legionId"] == legion)
            world_.touched.insert(player["playerInfo"]["pi"].asInt());
    }
}

bool Legions::hasRoom(int id) {
    const int level = technologiesOf(id)[legion::kHall].level;
    return countMembers(id) < legion::getMostMembers(level, world_.realm.findLegion(id)->emblem);
}

bool Legions::mayDecide(const Player& p) const {
    return p["legionId"] > 0 && officeOf(p.state) <= legion::kDeputy;
}

// --- what players do

int Legions::found(Player& p, const std::string& givenName, const std::string& givenDeclaration) {
    const std::string name = naming::clean(givenName), declaration = tidy(givenDeclaration);
    if (p["legionId"] > 0 || p["kid"] < 0 || p["gs"] < legion::kFoundingStep) return -1;
    if (name.empty()) return 4;
    if (countCharacters(name) > legion::kLongestName) return 3;
    if (declaration.empty()) return 6;
    if (countCharacters(declaration) > legion::kLongestWords) return 5;
    if (!isNameFree(name)) return 2;
    if (!p.pay(kMerit, legion::kFoundingMerit)) return 1;

    Json::Value& all = world_.document["realm"]["legions"];
    const int id = all.get("next", kOld + 1).asInt();
    all["next"] = id + 1;
    Json::Value& record = all["records"][std::to_string(id)];
    record["na"] = name;
    record["ki"] = p["kid"];
    record["ll"] = 1;
    record["dc"] = declaration;
    record["fn"] = p.info["nn"];
    record["ft"] = Json::Int64(p.now);
    for (Json::ArrayIndex i = 0; i < world_.table("lg_sc").size(); ++i) {
        record["lv"].append(i == legion::kHall ? 1 : 0);
        record["cv"].append(0);
    }
    discover(world_, record["lv"]);
    join(p["pi"], id, p.now);
    p.state["legion"]["si"]["lo"] = legion::kLeader;
    return 0;
}

int Legions::apply(Player& p, int id, const std::string& given) {
    const std::string words = tidy(given);
    const Legion* const legion = world_.realm.findLegion(id);
    if (words.empty()) return 1;
    if (countCharacters(words) > legion::kLongestWords) return 2;
    if (!legion) return 3;
    if (p["legionId"] > 0 || legion->kingdom != p["kid"]) return -1;
    if (p.state["application"].isObject()) return 4;
    Json::Value& application = p.state["application"];
    application["to"] = id;
    application["at"] = Json::Int64(p.now);
    application["lw"] = words;
    tellMembers(id);
    return 0;
}

int Legions::withdraw(Player& p) {
    if (!p.state["application"].isObject()) return 1;
    const int id = p.state["application"]["to"].asInt();
    p.state.removeMember("application");
    tellMembers(id);
    return 0;
}

int Legions::leave(Player& p) {
    const int id = p["legionId"];
    if (!world_.realm.findLegion(id)) return 1;
    if (leaderOf(id) == p["pi"] && countMembers(id) > 1) return 2;
    leave(p["pi"], p.now);
    return 0;
}

int Legions::donate(Player& p, int technology, int silver) {
    const int id = p["legionId"];
    if (!world_.realm.findLegion(id)) return 5;
    const std::vector<Technology> technologies = technologiesOf(id);
    if (silver < 1 || technology < 0 || size_t(technology) >= technologies.size()) return -1;
    const int level = technologies[size_t(technology)].level;
    if (level < 1) return -1;
    if (level >= legion::kHighest) return 4;
    if (technology != int(legion::kHall) && level >= technologies[legion::kHall].level) return 3;
    Json::Value& today = p.state["givenToday"];
    if (silver > legion::getMostGiven(p.level()) - today.asInt()) return 2;
    if (!p.pay(kSilver, silver)) return 1;
    today = today.asInt() + silver;
    did(p, Deed::Donate);
    Json::Value& given = p.state["legion"]["si"]["co"];
    given = given.asInt() + silver / legion::kSilverAPoint;
    invest(world_, changed(id), Json::ArrayIndex(technology), silver);
    tellMembers(id);
    return 0;
}

int Legions::promote(Player& p) {
    const std::vector<Member> members = membersOf(p["legionId"]);
    const auto own = std::ranges::find(members, p["pi"], &Member::id);
    if (own == members.end()) return 3;
    switch (legion::getPromotion(own->office, own->given, own->place)) {
    case legion::Promotion::Highest: return -1;
    case legion::Promotion::GivenTooLittle: return 1;
    case legion::Promotion::OthersGaveMore: return -2;
    case legion::Promotion::Possible: break;
    }
    p.state["legion"]["si"]["lo"] = legion::getOfficeAt(own->place);
    return 0;
}

int Legions::raiseEmblem(Player& p) {
    const Legion* const legion = world_.realm.findLegion(p["legionId"]);
    if (!legion || legion->emblem >= legion::kFinestEmblem) return -1;
    if (!p.pay(kGold, legion::kEmblems[legion->emblem - 1].price)) return 1;
    Json::Value& emblem = changed(legion->id)["ll"];
    emblem = emblem.asInt() + 1;
    tellMembers(p["legionId"]);
    world_.talk.cryFrom(p["pi"], chat::kLegion, {Talk::EmblemRaised, p.info["nn"], emblem});
    return 0;
}

int Legions::accept(Player& p, int applicant) {
    const int id = p["legionId"];
    if (!mayDecide(p)) return -1;
    if (!std::ranges::count(applicantsOf(id), applicant, &Applicant::id)) return 2;
    if (!hasRoom(id)) return 1;
    welcome(applicant, id, p.now);
    return 0;
}

int Legions::refuse(Player& p, int applicant) {
    const int id = p["legionId"];
    if (!mayDecide(p)) return -1;
    if (!std::ranges::count(applicantsOf(id), applicant, &Applicant::id)) return 1;
    if (world_.realm.find(applicant)) {
        changed(id)["applicants"].removeMember(std::to_string(applicant));
    } else {
        Player other(world_, applicant);
        withdraw(other);
        sendMail(world_, applicant, p["pi"], "We have no place for you.", Letter::ToLegion);
    }
    return 0;
}

int Legions::expel(Player& p, int who) {
    const std::vector<Member> members = membersOf(p["legionId"]);
    const auto member = std::ranges::find(members, who, &Member::id);
    if (!mayDecide(p) || who == p["pi"]) return -1;
    if (member == members.end()) return 1;
    if (!legion::mayExpel(officeOf(p.state), member->office)) return -1;
    leave(who, p.now);
    if (world_.realm.find(who)) return 0;
    p.push(who, messages.expelled, {0});
    sendMail(world_, who, p["pi"], "You are no longer one of us.", Letter::ToLegion);
    return 0;
}

int Legions::handOver(Player& p, int who) {
    const int id = p["legionId"];
    if (id <= 0 || leaderOf(id) != p["pi"] || who == p["pi"]) return -1;
    if (!std::ranges::count(membersOf(id), who, &Member::id)) return 1;
    p.state["legion"]["si"]["lo"] = legion::kDeputy;
    if (world_.realm.find(who)) {
        changed(id)["leader"] = who;
    } else {
        Player(world_, who).state["legion"]["si"]["lo"] = legion::kLeader;
    }
    tellMembers(id);
    world_.talk.cryFrom(who, chat::kLegion, {Talk::NewLeader, world_.realm.nameOf(who)});
    return 0;
}

int Legions::declare(Player& p, const std::string& given) {
    const std::string declaration = tidy(given);
    if (p["legionId"] <= 0 || leaderOf(p["legionId"]) != p["pi"]) return -1;
    if (declaration.empty()) return 1;
    if (countCharacters(declaration) > legion::kLongestWords) return 2;
    changed(p["legionId"])["dc"] = declaration;
    tellMembers(p["legionId"]);
    return 0;
}

int Legions::rename(Player& p, const std::string& given) {
    const std::string name = naming::clean(given);
    if (p["legionId"] <= 0 || leaderOf(p["legionId"]) != p["pi"] || name.empty() ||
        countCharacters(name) > legion::kLongestName || !isNameFree(name))
        return 1;
    changed(p["legionId"])["na"] = name;
    tellMembers(p["legionId"]);
    return 0;
}

int Legions::leaveWord(Player& p, const std::string& given) {
    const std::string words = tidy(given);
    if (p["legionId"] <= 0 || countCharacters(words) > legion::kLongestWords) return -1;
    p.state["legion"]["si"]["lw"] = words;
    return 0;
}

int Legions::writeToAll(Player& p, const std::string& words) {
    if (!mayDecide(p) || tidy(words).empty() || countCharacters(words) > legion::kLongestMail) return -1;
    bool isSent = false;
    for (const Member& member : membersOf(p["legionId"])) {
        if (world_.realm.isPlayed(member.id))
            isSent |= sendMail(world_, member.id, p["pi"], words, Letter::ToLegion);
    }
    return isSent ? 0 : -1;
}

// --- what happens by itself

void Legions::welcome(int applicant, int id, int64_t time) {
    join(applicant, id, time);
    if (world_.realm.isPlayed(applicant))
        sendMail(world_, applicant, leaderOf(id), "Welcome! You are one of us now.", Letter::ToLegion, time);
}

// Somebody, lord or player, serves there from now on.
void Legions::join(int who, int id, int64_t time) {
    const int led = ledBy(who);
    release(who, time);
    if (world_.realm.find(who)) {
        Json::Value& member = changed(id)["lords"][std::to_string(who)];
        member["since"] = Json::Int64(time);
        member["given"] = 0;
    } else {
        Player p(world_, who);
        p.info["legionId"] = id;
        Json::Value& member = p.state["legion"]["si"];
        member["lo"] = legion::kPrivate;
        member["co"] = 0;
    }
    tell({.kind = Event::Joined, .time = time, .who = who, .at = {id}}, led);
}

void Legions::leave(int who, int64_t time) {
    const int id = legionOf(who), led = ledBy(who);
    release(who, time);
    if (world_.realm.find(who)) {
        Json::Value& away = world_.document["realm"]["legions"]["away"];
        away[std::to_string(who)] = Json::Int64(world_.clock.day(time) + kAlone);
    }
    tell({.kind = Event::Left, .time = time, .who = who, .at = {id}}, led);
    if (id > kOld && !countMembers(id)) dissolve(id, time);
}

// He is on nobody's list any more, and waits at no door.
void Legions::release(int who, int64_t time) {
    if (world_.realm.find(who)) {
        for (Json::Value& record : world_.document["realm"]["legions"]["records"]) {
            record["applicants"].removeMember(std::to_string(who));
            record["lords"].removeMember(std::to_string(who));
        }
        return;
    }
    Player p(world_, who);
    p.info["legionId"] = 0;
    p.state["legionSince"] = Json::Int64(time);
    p.state["legion"]["si"] = Json::nullValue;
    p.state.removeMember("application");
}

// Of somebody who has come or gone, and of who leads the legion that he led.
void Legions::tell(const Event& change, int led) {
    world_.chronicle.note(change);
    tellMembers(change.at[0]);
    world_.talk.tellNow(change);
    const int next = leaderOf(led);
    if (next && world_.talk.isNews(change.time))
        world_.talk.cryFrom(next, chat::kLegion, {Talk::NewLeader, world_.realm.nameOf(next)});
}

// The last one has left.
void Legions::dissolve(int id, int64_t time) {
    Json::Value record;
    world_.document["realm"]["legions"]["records"].removeMember(std::to_string(id), &record);
    releaseApplicants(id, time, record["na"].asString());
    Json::Value& sieges = world_.document["realm"]["sieges"];
    for (const Json::Value& row : world_.table("seige")) {
        Json::Value& holder = sieges[row["id"].asString()]["ol"];
        if (holder != id) continue;
        holder = 0;
        world_.talk.cry(time, {Talk::CityGivenUp, record["na"], row["name"]});
    }
    world_.realm.forget();
}

// Whoever still waits at the door of a legion that is no more is free to go elsewhere.
void Legions::releaseApplicants(int id, int64_t time, const std::string& name) {
    for (const Applicant& applicant : applicantsOf(id)) {
        Player(world_, applicant.id).state.removeMember("application");
        sendNews(
            world_, applicant.id, time, News::Words,
            {{"ct", (name.empty() ? "The legion" : name) + " was dissolved before it could answer you. "
                                                           "You can apply elsewhere, or found your own."}});
    }
}

void Legions::pass() {
    for (const auto& [who, time] : findAnswersDue(world_)) {
        const int id =
            std::as_const(world_.document)["players"][std::to_string(who)]["application"]["to"].asInt();
        if (hasRoom(id)) {
            welcome(who, id, time);
            continue;
        }
        std::string others; // that would take him
        for (const Legion& legion : world_.realm.legions()) {
            if (legion.kingdom == world_.realm.findLegion(id)->kingdom && hasRoom(legion.id))
                others += (others.empty() ? "" : ", ") + legion.name;
        }
        Player player(world_, who);
        withdraw(player);
        sendMail(
            world_, who, leaderOf(id),
            "Every seat at our table is taken, and two of us stand already. " +
                (others.empty() ? "Ask again when somebody has left." : "These have room: " + others + "."),
            Letter::ToLegion, time);
    }
    Json::Value& passed = world_.document["realm"]["legionHours"];
    const int64_t zone = world_.clock.zone(), now = (world_.now() + zone) / kHour,
                  last = passed.isNull() ? now : passed.asInt64();
    if (!passed.isNull() && last >= now) return;
    passed = Json::Int64(now);
    std::optional<Realm> then; // as all of them are on that day
    for (int64_t hour = last + 1; hour <= now; ++hour) {
        const int64_t time = hour * kHour - zone;
        const bool isDawn = world_.clock.day(time) != world_.clock.day(time - kHour);
        if (isDawn || !then) then.emplace(world_, time);
        const Json::Value& records = std::as_const(world_.document)["realm"]["legions"]["records"];
        for (const int id : numbersIn(records)) {
            if (isDawn) passDay(*then, id, time);
            if (id > kOld && records.isMember(std::to_string(id))) receive(*then, id, time);
        }
        answer(time);
    }
    if (then) world_.realm.forget(); // halls have risen
}

// Lords give what they can spare, and some say farewell.
void Legions::passDay(Realm& then, int id, int64_t time) {
    Json::Value& record = changed(id);
    int64_t silver = 0;
    std::vector<int> leaving;
    for (const int lord : then.findLegion(id)->members) {
        const int gift = giftOf(*then.find(lord));
        silver += gift;
        if (!record["lords"].isMember(std::to_string(lord))) continue; // he came without a player's word
        Json::Value& member = record["lords"][std::to_string(lord)];
        member["given"] = member["given"].asInt() + gift / legion::kSilverAPoint;
        const int64_t since = member["since"].asInt64();
        if (time - since > (30 + luckOf(lord, int(since)) % 90) * kDay) leaving.push_back(lord);
    }
    investWisely(world_, record, silver);
    for (const int lord : leaving) leave(lord, time);
    if (!leaving.empty()) then.forget();
}

// Lords without a legion come to those that players have founded, and wait for an answer some days.
void Legions::receive(Realm& then, int id, int64_t time) {
    constexpr int kADay = 3;
    constexpr int64_t kPatience = 3 * kDay;
    constexpr const char* kWords[] = {"My spear is yours.",       "I have heard good things of you.",
                                      "I cook, and I fight.",     "My heroes are bored.",
                                      "Together we are stronger", "I won't stay long, but I give much."};
    Json::Value& waiting = changed(id)["applicants"];
    for (const std::string& name : waiting.getMemberNames()) {
        if (waiting[name]["at"].asInt64() + kPatience <= time) waiting.removeMember(name);
    }
    const uint32_t luck = luckOf(id, int((time + world_.clock.zone()) / kHour));
    if (luck % 24 >= kADay) return;
    const int kingdom = then.findLegion(id)->kingdom;
    const auto& lords = then.lords();
    const Json::Value& away = std::as_const(world_.document)["realm"]["legions"]["away"];
    for (size_t i = 0; i < lords.size(); ++i) {
        const Lord& lord = lords[(luck / 24 + i) % lords.size()];
        if (lord.legion || lord.level < kLordJoins || lord.kingdom != kingdom) continue;
        const std::string name = std::to_string(lord.id);
        if (waiting.isMember(name) || away.isMember(name)) continue;
        waiting[name]["at"] = Json::Int64(time);
        waiting[name]["lw"] = kWords[luck / 24 % std::size(kWords)];
        return;
    }
}

// Where a lord leads, other lords who have asked hear within the hour.
void Legions::answer(int64_t time) {
    Json::Value& all = world_.document["realm"]["legions"];
    for (const std::string& lord : all["away"].getMemberNames()) {
        if (all["away"][lord].asInt64() < world_.clock.day(time)) all["away"].removeMember(lord);
    }
    std::set<int> asked = numbersIn(all["records"]);
    for (const Json::Value& player : std::as_const(world_.document)["players"])
        asked.insert(player["application"]["to"].asInt());
    for (const int legion : asked) {
        if (!world_.realm.findLegion(legion)) releaseApplicants(legion, time);
        if (!world_.realm.find(leaderOf(legion))) continue;
        for (const Applicant& applicant : applicantsOf(legion)) {
            if (applicant.time <= time && hasRoom(legion)) welcome(applicant.id, legion, time);
        }
    }
}

} // namespace practice
