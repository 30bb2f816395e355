/*
 * Reckons who the lords are and how far they have come from their numbers and the day, and answers
 * for lords and players through the same calls. Questions about lords go through wake, which
 * builds all of them at once and keeps them for the day. Its steps hang on one another: captains
 * come before retinues, and every lord must stand there before the best are settled and legions
 * gathered. A lord's traits are drawn from luckOf, so a changed constant or luck number makes
 * other people of them. Deeds, help, thinned ranks and castle places stand in the document.
 */
#include "practice/realm.h"

#include "practice/battles.h"
#include "practice/ladder.h"
#include "practice/lord_legions.h"
#include "practice/manners.h"
#include "rules/NameRules.h"

#include <cmath>
#include <numeric>
#include <ranges>
#include <set>
#include <utility>

namespace practice {

const char* kingdomName(int kingdom) {
    constexpr const char* kNames[] = {"Wei", "Shu", "Wu"};
    return kingdom >= 0 && kingdom < int(std::size(kNames)) ? kNames[kingdom] : "";
}

// Unsigned numbers wrap on overflow, so the result is the same on every platform. The rounds stir
// the bits so that neighbouring numbers don't get neighbouring luck. A new trait needs a what of
// its own, or it would go hand in hand with another trait of the same lord.
uint32_t luckOf(int who, int what) {
    uint32_t value = uint32_t(who) * 2654435761u ^ uint32_t(what) * 2246822519u;
    for (int i = 0; i < 3; ++i) value = (value ^ value >> 15) * 2246822519u + 374761393u;
    return value ^ value >> 16;
}

namespace {

// The last one is such that no kingdom's best are better trained than the others'.
enum Luck { Zeal, Kingdom, Names = 3, Retinue, Home, Discipline = 50 };

// From 0 to just below 1: the divisor is 2 to the 32nd, one more than the greatest luck.
double shareOf(int id, Luck what) {
    return luckOf(id, what) / 4294967296.0;
}

int64_t seatWonAt(const World& world, int prince) { // beside a throne; 0 for all others
    for (const Json::Value& throne : world.document["realm"]["thrones"]) {
        for (const Json::Value& seat : throne["seats"]) {
            if (seat["id"] == prince) return seat["since"].asInt64();
        }
    }
    return 0;
}

template <size_t N>
std::string pick(const char* const (&from)[N], uint32_t luck) {
    return from[luck % N];
}

// Some sign with a family's name, some with whatever they think themselves to be.
std::string inventName(int id, int attempt) {
    constexpr const char* kFamilies[] = {
        "Bai",  "Cao",   "Chen", "Cheng", "Cui", "Deng", "Ding", "Dong",  "Fan",  "Fang",  "Feng",  "Gao",
        "Gong", "Guan",  "Guo",  "Han",   "He",  "Hou",  "Hu",   "Huang", "Jia",  "Jiang", "Kong",  "Lei",
        "Li",   "Liang", "Lin",  "Liu",   "Lu",  "Luo",  "Ma",   "Meng",  "Pan",  "Pei",   "Qian",  "Qin",
        "Shen", "Shi",   "Song", "Su",    "Sun", "Tang", "Tao",  "Tian",  "Wang", "Wei",   "Wen",   "Wu",
        "Xia",  "Xie",   "Xu",   "Xue",   "Yan", "Yang", "Ye",   "Yu",    "Yuan", "Zhang", "Zheng", "Zhu"};
    constexpr const char* kGiven[] = {
        "An",   "Bin", "Bo",   "Chao", "Chun", "Da",   "Fei",  "Gang", "Guang", "Hai",  "Hao", "Heng",
        "Hong", "Hui", "Jian", "Jie",  "Jin",  "Jun",  "Kai",  "Kang", "Lan",   "Lang", "Lei", "Ling",
        "Long", "Man", "Mei",  "Min",  "Ming", "Ning", "Ping", "Qi",   "Qing",  "Rong", "Rui", "Shan",
        "Shuo", "Tai", "Tao",  "Tian", "Ting", "Wei",  "Xin",  "Xing", "Xiu",   "Yan",  "Yi",  "Ying",
        "Yong", "Yue", "Yun",  "Ze",   "Zhao", "Zhen", "Zhi",  "Zhong"};
    constexpr const char* kTempers[] = {"Silent", "Hungry", "Jade",  "Iron",  "Lazy",    "Golden", "Rainy",
                                        "Little", "Angry",  "Lucky", "Drunk", "Misty",   "Old",    "Swift",
                                        "Tired",  "Humble", "Bold",  "Salty", "Crimson", "Winter"};
    constexpr const char* kBeings[] = {
        "Crane", "Tiger",  "Carp",  "Bamboo", "Dumpling", "Monk",   "Wolf",   "Badger", "Fox",  "Lantern",
        "Ox",    "Turtle", "Comet", "Radish", "Sparrow",  "Dragon", "Teapot", "Magpie", "Boar", "Scholar"};
    // Attempts draw 3 and 53, then 103 and 153, which keeps them apart from the numbers of the
    // other traits. The last digit of first chooses the kind of name, the rest chooses the word.
    // Without the division by ten, only those of the 60 families would come up whose place ends in
    // 0 to 5.
    const uint32_t first = luckOf(id, Names + 100 * attempt), second = luckOf(id, Names + 100 * attempt + 50);
    return first % 10 < 6 ? pick(kFamilies, first / 10) + pick(kGiven, second)
                          : pick(kTempers, first / 10) + pick(kBeings, second);
}

// Some go far: on the first day the best are at the middle of the road, after two months at its end, and a
// player who comes each day is behind them all the time. Others like it in their village, so that beginners
// always have neighbours.
double progressOf(int id, int64_t days) {
    const double zeal = shareOf(id, Zeal);
    // Zeal 0.5 gives 17 on the first day and 38 after sixty, zeal 1 gives 60 and 164. The sum
    // never falls when days or zeal grow: whenReached needs the first for its search, lordsByZeal
    // the second. Days must not be negative, because of the root.
    return 3 + 57 * zeal * zeal + 13.5 * std::sqrt(double(days)) * std::pow(zeal, 2.3);
}

int levelOf(int id, int64_t days) {
    return int(std::min(double(kHighestLevel), progressOf(id, days)));
}

// No castle rises above the last level, but those who come near it have gathered men all the time, and go on
// learning. So a player who has come as far isn't the first of all yet, and never for good.
Army withVeterans(Army army, const Lord& lord) {
    constexpr int kFrom = 100, kMore = 2; // percent for each level above it
    constexpr int kLearnsFrom = 130;
    constexpr double kApart = 20; // percent: some drill their men, others hold feasts
    // Young lords lead better captains than other beginners, so they have fewer men.
    constexpr int kGrown = 30, kFewest = 80;
    // Levels 10 and 20 both have 80 percent of the men, level 25 has 90, levels 30 to 100 have
    // all, and level 150 has twice as many.
    const int percent = std::min(std::max(kFewest, 100 - 2 * (kGrown - lord.level)), 100) +
                        kMore * std::max(0, lord.level - kFrom);
    for (Troop& troop : army.troops) troop.soldiers = troop.mostSoldiers = troop.mostSoldiers * percent / 100;
    // Level 150 with mastery 5 is 25 above the start and has learned 50 percent. Mastery goes on
    // when the level can't, so this part keeps growing.
    const double learned = 2 * std::max(0.0, lord.level + lord.mastery - kLearnsFrom); // percent
    // The share from 0 to 1 becomes a range from 20 percent less to 20 percent more, which stays
    // with the lord for good.
    const double power = learned + kApart * (2 * shareOf(lord.id, Discipline) - 1);
    strengthen(army, power, power);
    return army;
}

struct City {
    int id, limit; // the highest level of those who move there
};

using Cities = std::array<std::vector<City>, kKingdoms>;

Cities readCities(World& world) {
    Cities cities;
    for (int kingdom = 0; kingdom < kKingdoms; ++kingdom) {
        // The first kingdom's cities are numbered from 101, the second's from 201. The first
        // number without a table ends the search, so there must be no gap.
        for (int id = 100 * kingdom + 101; !world.table("ct_" + std::to_string(id)).isNull(); ++id)
            cities[size_t(kingdom)].push_back(
                {id, world.table("ct_" + std::to_string(id))["levelLimit"].asInt()});
    }
    return cities;
}

// He lives where lords of his level settle; in the villages beginners of all kingdoms are neighbours.
int homeOf(int lord, int level, const std::vector<City>& cities) {
    constexpr int kVillager = 15;
    const uint32_t luck = luckOf(lord, Home);
    const int village = 1 + int(luck / 3 % 2);
    // Two of three beginners stay in a village. The remainder decides this and the quotient
    // decides the place, so that one choice doesn't sway the other.
    if (level <= kVillager && luck % 3) return village;
    std::vector<int> possible;
    int limit = 0;
    for (const City& city : cities) {
        // The first city that admits him sets the limit, and only cities with the same one join
        // it. With limits 30, 60, 60 and 90, level 45 may choose between the two with 60.
        if (city.limit < level || (limit && city.limit != limit)) continue;
        limit = city.limit;
        possible.push_back(city.id);
    }
    return possible.empty() ? village : possible[luck / 3 % possible.size()];
}

// No city is without lords, however few have come so far: the best who still may live in one do.
void settleBest(std::vector<Lord>& lords, int kingdom, const std::vector<City>& cities) {
    constexpr int kInEach = 3;
    std::vector<Lord*> best;
    for (Lord& lord : lords) {
        // These point into lords, which must not grow or move until the cities are filled.
        if (lord.kingdom == kingdom) best.push_back(&lord);
    }
    // Stable, so of equals the lower number goes first, and the same day settles them alike.
    std::ranges::stable_sort(best, std::greater(), &Lord::level);
    for (const City& city : cities | std::views::reverse) { // the greatest first
        for (int i = 0; i < kInEach; ++i) {
            // The list falls by level, so the first who fits is the highest admitted. With limits
            // 50 and 150 and levels 120, 90, 70 and 48, the greater city takes the first three and
            // the smaller one the last. Whoever is placed leaves the list, or a smaller city would
            // move him again.
            const auto lord =
                std::ranges::find_if(best, [&](const Lord* lord) { return lord->level <= city.limit; });
            if (lord == best.end()) break;
            (*lord)->city = city.id;
            best.erase(lord);
        }
    }
}

// What stands over his gate.
const char* greetingOf(int lord) {
    constexpr const char* kGreetings[] = {
        "Knock twice. The first time wakes the dog.", "Friends by the front gate, soup at the back.",
        "Mind the step. It has won battles.",         "The tea is free, the chairs are not.",
        "We buy horses, and tell nobody whose.",      "Beware of the cook.",
        "Peace to all who bring their own cup.",      "If the drum sounds, it is only practice.",
        "No hawkers, no poets after midnight.",       "This gate has been painted. Still.",
        "If you can read this, you're too close."};
    return kGreetings[size_t(lord) % std::size(kGreetings)];
}

// Neighbours in the arena and in the lists of the best never look alike: of the portraits each has his own
// before the first one comes again.
std::vector<int> portraitsOfLords(int portraits) {
    constexpr int kStep = 37, kNextRound = 11;
    std::vector<int> all(Realm::kLords + 1);
    // With 100 portraits, ranks 0, 1 and 2 get 1, 38 and 75, and rank 100 begins the next round at
    // 12. A round shows each portrait once unless their number is a multiple of 37. Without
    // portraits all stay 0, and nothing is divided by zero. Place 0 is unused, as lords count from
    // 1.
    for (int rank = 0; rank < Realm::kLords && portraits > 0; ++rank)
        all[size_t(lordsByZeal()[size_t(rank)])] =
            1 + (kStep * rank + kNextRound * (rank / portraits)) % portraits;
    return all;
}

} // namespace

bool hasNickname(int lord) {
    // Must keep to the split in inventName, whose first attempt draws the same number: 0 to 5 is a
    // family's name, 6 to 9 a nickname.
    return luckOf(lord, Names) % 10 >= 6;
}

size_t countHeroes(int level) {
    // One below level 6, two from there, and five from level 24 on.
    return size_t(std::min(5, 1 + level / 6));
}

const std::vector<int>& lordsByZeal() {
    // Sorted once, at the first call. Progress rises with zeal, so this order holds whatever the
    // day.
    static const std::vector<int> lords = [] {
        std::vector<int> all(Realm::kLords);
        std::iota(all.begin(), all.end(), 1);
        std::ranges::sort(all, std::greater(), [](int id) { return luckOf(id, Zeal); });
        return all;
    }();
    return lords;
}

int levelToBeat(const Json::Value& army) { // a quarter ahead, but for the last ones
    // An army of level 40 is beaten at 50. From 120 on the highest level is enough, or no lord
    // could ever do it.
    return std::min(kHighestLevel, army["lev"].asInt() * 5 / 4);
}

void Realm::wake() {
    const int64_t day = world_.clock.day(then_ ? then_ : world_.now());
    // The lords stay as they are until the day changes or forget sets day_ to -1.
    if (day_ == day) return;
    // A moment before the opening counts as the first day.
    const int64_t days = std::max<int64_t>(0, day - world_.clock.day(world_.document["opened"].asInt64()));

    // Must come before the loop: readCaptains also fills captains_, from which retinueOf chooses.
    const std::vector<int> faces = portraitsOfLords(readCaptains());
    const Cities cities = readCities(world_);
    std::vector<Lord> lords;
    std::set<std::string> taken;
    for (int id = 1; id <= kLords; ++id) {
        const int kingdom = int(luckOf(id, Kingdom) % kKingdoms), level = levelOf(id, days);
        Lord lord{.id = id,
                  .name = {},
                  .kingdom = kingdom,
                  .level = level,
                  .portrait = faces[size_t(id)],
                  .office = std::min(50, level / 3),
                  .legion = 0,
                  .city = homeOf(id, level, cities[size_t(kingdom)]),
                  .heroes = retinueOf(id, level),
                  .mastery = std::max(0.0, progressOf(id, days) - kHighestLevel)};
        // An empty name goes straight to the first attempt; after that, insert fails for a name
        // that is taken and the next attempt follows. Lower numbers choose first, and levels play
        // no part, so names don't change with the day.
        for (int attempt = 0; lord.name.empty() || !taken.insert(lord.name).second; ++attempt)
            lord.name = inventName(id, attempt);
        lords.push_back(std::move(lord));
    }
    for (int kingdom = 0; kingdom < kKingdoms; ++kingdom) settleBest(lords, kingdom, cities[size_t(kingdom)]);
    // The vector is handed over because lords() would begin wake anew from here, as day_ isn't set
    // yet.
    legions_ = gatherLegions(world_, lords, day);
    // A new roll takes the place of the old one. Whoever still holds a copy or a shared lord keeps
    // the old one alive.
    lords_ = std::move(lords);
    day_ = day; // last: what fails on the way is not taken for the day
}

// Heroes who came to the tables later serve players alone: no lord wakes up with another face.
int Realm::readCaptains() {
    constexpr int kFirstLater = 61, kFirstCaptain = 101, kLastCaptain = 251;
    int portraits = 0;
    // This runs again with each new day, and nobody may stand here twice. The order by number
    // matters, as retinueOf chooses by place.
    captains_.clear();
    for (int id = 1; id <= kLastCaptain; ++id) {
        const Json::Value& row = world_.table("gen_" + std::to_string(id));
        // One more captain or portrait would change the remainders by which the others are chosen.
        if (row.isNull() || (id >= kFirstLater && id < kFirstCaptain)) continue;
        captains_.push_back({id, row["Lever"].asInt(), row["soldierId"].asInt()});
        portraits += row["headId"] == id;
    }
    return portraits;
}

std::vector<int> Realm::retinueOf(int lord, int level) const {
    // Three stars below level 50, four from there, five from 75 and eight at 150.
    const int most = std::max(3, 2 + level / 25); // stars
    std::vector<int> retinue;
    for (const Lineup::Post& post : lineupOf(mannerOf(lord)).posts) {
        std::vector<int> possible;
        for (const Captain& captain : captains_) {
            if (captain.stars <= most && std::ranges::count(post.soldiers, captain.soldiers) &&
                !std::ranges::count(retinue, captain.id))
                possible.push_back(captain.id);
        }
        // Stops at the first post that can't be filled instead of passing over it: armyOf gives
        // hero i the place of post i, and a gap would shift all who follow.
        if (retinue.size() == countHeroes(level) || possible.empty()) break;
        // The luck number depends on how many he has already, from 4 for the first to 44 for the
        // fifth, so each choice is a new draw.
        retinue.push_back(possible[luckOf(lord, Retinue + 10 * int(retinue.size())) % possible.size()]);
    }
    return retinue;
}

Roll<Lord> Realm::lords() {
    wake();
    return lords_;
}

Roll<Legion> Realm::legions() {
    wake();
    return legions_;
}

std::shared_ptr<const Lord> Realm::find(int id) {
    // Checked first, so that a question about a player doesn't wake the lords.
    if (id < 1 || id > kLords) return nullptr;
    wake();
    // wake adds them by rising number, so lord 1 stands at place 0. That order must stay.
    return lords_.share(lords_.begin() + (id - 1));
}

std::shared_ptr<const Lord> Realm::findByName(const std::string& name) {
    wake();
    return lords_.share(std::ranges::find(lords_, name, &Lord::name));
}

std::shared_ptr<const Legion> Realm::findLegion(int id) {
    wake();
    return legions_.share(std::ranges::find(legions_, id, &Legion::id));
}

Realm::Reached Realm::whenReached(int lord, int level) {
    const int64_t opened = world_.clock.day(world_.document["opened"].asInt64());
    // Today is included, and at least the first day is there. Days are counted up to now, even in
    // a realm that shows another moment.
    const auto days =
        std::views::iota(0, int(std::max<int64_t>(0, world_.clock.day(world_.now()) - opened)) + 1);
    const auto levelThen = [lord](int day) { return levelOf(lord, day); };
    // Halving the days works because a level never falls. A lord who has 38 on day 3 and 42 on day
    // 4 reaches 40 on day 4, and 42 is returned with it.
    const auto day = std::ranges::lower_bound(days, level, {}, levelThen);
    return day == days.end() ? Reached{-1, 0} : Reached{*day, levelThen(*day)};
}

std::string Realm::nameOf(int id) {
    if (const auto lord = find(id)) return lord->name;
    // The constant document gives null for an unknown number. Without as_const an empty entry
    // would be added, and isPlayed would take it for a player.
    return Info(std::as_const(world_.document)["players"][std::to_string(id)]["playerInfo"]).name;
}

Json::Value Realm::show(int id) {
    Json::Value json;
    Info shown(json);
    if (const auto lord = find(id)) {
        shown.id = id;
        shown.name = lord->name;
        shown.banner = naming::getFirstLetter(lord->name);
        shown.level = lord->level;
        shown.office = lord->office;
        shown.portrait = lord->portrait;
        shown.kingdom = lord->kingdom;
        shown.city = lord->city;
        shown.step = 1000 * std::min(17, lord->level / 9);
        const auto legion = findLegion(lord->legion);
        shown.legionName = legion ? legion->name : "";
        shown.greeting = greetingOf(id);
        for (const char* number : {"lp", "lg", "rk", "en", "pc", "at", "bat"}) json[number] = 0;
        const Json::Value& deeds = std::as_const(world_.document)["realm"]["lords"][std::to_string(id)];
        // deeds may leave an entry with nothing in it, which is no object and is passed over. The
        // saved counts must be there before fame is added to them.
        if (deeds.isObject()) merge(json, deeds);

        // Beside what players have done to him stands what lords do to one another.
        const Chronicle::Fame fame = world_.chronicle.fameOf(id);
        shown.attacks += fame.attacks;
        shown.attacked += fame.attacked;
        shown.enmity += fame.enmity;
        shown.safeUntil = std::max<int64_t>(shown.safeUntil, fame.safeUntil);
        constexpr int64_t kStays = 300; // seconds, whoever has just said or won something
        const int64_t heard = std::max(world_.talk.lastWordOf(id), seatWonAt(world_, id)), now = world_.now();
        // Somebody heard at 1000 is here until 1299 and was last seen at 1000 from 1300 on. Zero
        // means never heard.
        const bool isHere = fame.seen > now || (heard && heard + kStays > now);
        shown.seen = isHere ? -1 : std::max(fame.seen, heard);
    } else if (const Json::Value& player = std::as_const(world_.document)["players"][std::to_string(id)];
               !player.isNull()) {
        // Only these are copied, as everybody may see the result; a new field stays hidden until
        // it is named here.
        for (const char* key : {"pi", "nn", "fl", "lv", "olv", "hi", "kid", "cid", "gs", "ln", "lw", "lp",
                                "lg", "rk", "en", "pc", "at", "bat"})
            json[key] = player["playerInfo"][key];
        const auto legion = findLegion(Info(player["playerInfo"]).legion);
        shown.legionName = legion ? legion->name : ""; // also when it was renamed while he was away
        shown.seen = world_.present.contains(id) ? -1 : player["seen"].asInt64();
    }
    // Still null when nobody has this number, and then no rank is asked for, as it would make
    // somebody of him.
    if (!json.isNull()) shown.rank = Ladder(world_).placeOf(id);
    return json;
}

Army Realm::armyOf(int id) {
    if (const auto lord = find(id)) {
        const Json::Value& level = std::as_const(world_.document)["realm"]["lords"][std::to_string(id)]["lv"];
        // With a saved level his heroes are chosen anew for it, and what withVeterans adds is left
        // out.
        if (level.isInt()) return armyOf(*lord, level.asInt(), retinueOf(id, level.asInt()));
        return withVeterans(armyOf(*lord, lord->level, lord->heroes), *lord);
    }
    if (!isPlayed(id)) return {};
    Player player(world_, id);
    return practice::armyOf(player, then_);
}

Army Realm::armyOf(int id, int level) {
    const auto lord = find(id);
    // The lord leads the heroes he has today, whatever level is asked for.
    return lord ? armyOf(*lord, level, lord->heroes) : armyOf(id);
}

Army Realm::armyOf(const Lord& lord, int level, const std::vector<int>& heroes) {
    const Manner manner = mannerOf(lord.id);
    const auto& [men, posts] = lineupOf(manner);
    Army army = practice::armyOf(world_, lord.name, level, heroes, men);
    army.lord = lord.id;
    army.portrait = lord.portrait;
    army.kingdom = lord.kingdom;
    army.manner = manner;
    // Heroes were chosen post by post, so troop i belongs to post i. There must not be more troops
    // than posts.
    for (size_t i = 0; i < army.troops.size(); ++i) army.troops[i].place = posts[i].place;
    return army;
}

Info<> Realm::deeds(int id) {
    // The entry is created when it is missing, so that what the caller writes is saved.
    return Info(find(id) ? world_.document["realm"]["lords"][std::to_string(id)]
                         : world_.player(id)["playerInfo"]);
}

int Realm::findAnybody(const std::string& name) {
    // An exact name wins, a lord's before a player's; only without one are capitals ignored.
    if (const auto lord = findByName(name)) return lord->id;
    if (const Json::Value* const player = world_.findPlayerByName(name))
        return Info((*player)["playerInfo"]).id;
    // In other capitals he is still meant, where nobody else can be.
    const auto small = [](std::string words) {
        // Only A to Z change; bytes of other letters stay as they are.
        for (char& letter : words) letter = char(letter >= 'A' && letter <= 'Z' ? letter + 32 : letter);
        return words;
    };
    std::vector<int> meant;
    for (const Lord& lord : lords()) {
        if (small(lord.name) == small(name)) meant.push_back(lord.id);
    }
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        const Info info(player["playerInfo"]);
        if (small(info.name) == small(name)) meant.push_back(info.id);
    }
    // When a lord is LiAn and a player LIAN, lian could mean either, and nobody is returned rather
    // than the wrong one.
    return meant.size() == 1 ? meant[0] : 0;
}

bool Realm::isTaken(const std::string& name) {
    const std::u32string look = naming::getLook(name);
    const auto isAlike = [&](const std::string& other) { return naming::getLook(other) == look; };
    // Maps are numbered from 0, and the first one missing ends the search.
    for (int map = 0; !world_.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& army : world_.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (isAlike(army["nam"].asString()))
                return true; // a battle's report tells the sides by their names
        }
    }
    return std::ranges::any_of(lords(), isAlike, &Lord::name) ||
           std::ranges::any_of(std::as_const(world_.document)["players"], [&](const Json::Value& player) {
               return isAlike(Info(player["playerInfo"]).name);
           });
}

bool Realm::hasBeaten(int id, const Json::Value& army) {
    // For a lord, a high enough level counts as a victory; the note of his help matters only while
    // he is below it.
    if (const auto lord = find(id))
        return lord->level >= levelToBeat(army) ||
               std::as_const(world_.document)["realm"]["helped"][army["id"].asString()][std::to_string(id)]
                   .asBool();
    return isPlayed(id) && Player(world_, id).hasBeaten(army["id"].asInt());
}

void Realm::noteHelp(int id, const Json::Value& host) {
    if (find(id)) world_.document["realm"]["helped"][host["id"].asString()][std::to_string(id)] = true;
}

bool Realm::isPlayed(int id) const {
    return world_.document["players"].isMember(std::to_string(id));
}

Army Realm::callUp(int id, int64_t then) {
    if (!isPlayed(id)) return armyOf(id);
    Player player(world_, id);
    // Before the army is read, or the gaps would still be in it.
    fillTroops(player);
    return practice::armyOf(player, then ? then : then_);
}

void Realm::keepSoldiers(int id, const Army& army) {
    if (!isPlayed(id)) return;
    Player player(world_, id);
    practice::keepSoldiers(player, army);
}

constexpr int kRecruiting = 3600; // seconds that a lord needs for a whole army

double Realm::ranksOf(int lord) {
    const Json::Value& fullAgainAt = std::as_const(world_.document)["realm"]["thin"][std::to_string(lord)];
    const int64_t left = fullAgainAt.asInt64() - (then_ ? then_ : world_.now());
    // With 900 seconds left his ranks are 0.75 full. A lord without an entry has time 0, which is
    // long past, and so is full.
    return 1 - double(std::clamp<int64_t>(left, 0, kRecruiting)) / kRecruiting;
}

void Realm::keepFallen(int lord, double part) {
    Json::Value& thin = world_.document["realm"]["thin"];
    // New losses come on top of those not yet replaced: at 0.75, losing 0.4 leaves 0.45, and he is
    // full again in about 1980 seconds.
    const double left = ranksOf(lord) * (1 - part);
    // The names are a copy, so entries may be removed on the way. Those whose time is over mean
    // the same as none.
    for (const std::string& other : thin.getMemberNames()) {
        if (thin[other].asInt64() <= world_.now()) thin.removeMember(other);
    }
    thin[std::to_string(lord)] = Json::Int64(world_.now() + int64_t((1 - left) * kRecruiting));
}

void Realm::thinOut(Army& army) {
    const double ranks = ranksOf(army.lord);
    // Rounded down, but one man always stays in each troop: 0.75 of 201 are 150. Calling this
    // twice thins the army twice.
    for (Troop& troop : army.troops) troop.soldiers = std::max(1, int(ranks * troop.soldiers));
}

double Realm::getDeaths(int id) {
    const auto lord = find(id);
    if (!lord && !isPlayed(id)) return 1;
    const std::string city = std::to_string(lord ? lord->city : deeds(id).city);
    return world_.table("ct_" + city)["pvpSoldierLostRate"].asDouble();
}

void Realm::keepDefenders(const Army& before, Army after) {
    const int id = before.lord;
    const double lost = getDeaths(id);
    if (find(id)) {
        // Of 1000 men 600 are left, and half of the fallen are dead: the part lost is 0.5 * 0.4 =
        // 0.2. An army without men never gets to the division.
        const double men = double(countSoldiers(before)), left = double(countSoldiers(after));
        if (left < men) keepFallen(id, lost * (1 - left / men));
        return;
    }
    for (size_t i = 0; i < before.troops.size(); ++i) {
        const int full = before.troops[i].soldiers;
        int& left = after.troops[i].soldiers;
        // Of 100 men 40 are left, and a quarter of the fallen are dead: 15 are lost and 85 remain.
        // Both armies must have their troops in the same order.
        left = full - int(lost * (full - left));
    }
    keepSoldiers(id, after);
}

bool Realm::pay(int id, const char* good, int64_t amount) {
    // A lord can pay any price, and nothing is taken from him.
    return !isPlayed(id) || Player(world_, id).pay(good, amount);
}

int Realm::gain(int id, const char* good, int64_t amount) {
    return isPlayed(id) ? Player(world_, id).gain(good, amount) : int(amount);
}

void Realm::announce(int id, const std::string& report, int type) {
    if (!isPlayed(id)) return;
    Player player(world_, id);
    practice::announce(player, report, type);
}

std::vector<int> Realm::castles(int city) {
    std::set<int> living;
    for (const Lord& lord : lords()) {
        if (lord.city == city) living.insert(lord.id);
    }
    for (const Json::Value& player : world_.document["players"]) {
        if (const Info info(player["playerInfo"]); info.city == city) living.insert(info.id);
    }

    const std::string name = std::to_string(city);
    const Json::Value& saved = std::as_const(world_.document)["realm"]["castles"][name];
    std::vector<int> places;
    // Whoever still lives here keeps his place and leaves the set; a place whose owner has gone
    // becomes 0. What remains in the set are the newcomers.
    for (const Json::Value& id : saved) places.push_back(living.erase(id.asInt()) ? id.asInt() : 0);
    const auto isOffered = [&](size_t place, int id) {
        constexpr size_t kForPlayers[] = {5, 10}; // amid the lords, so that nobody begins alone
        if (place >= places.size()) places.resize(place + 1);
        // A place past the end has just been added as a free one, so the search below always ends.
        // Seven lords in an empty city take 0 to 4, 6 and 7, and the first player then gets 5.
        return !places[place] && (!find(id) || !std::ranges::count(kForPlayers, place % kCastlesAPage));
    };
    for (const int id : living) {
        size_t place = 0;
        while (!isOffered(place, id)) ++place;
        places[place] = id;
    }
    Json::Value now;
    for (const int id : places) now.append(id);
    // Most calls only look, and then the document isn't touched.
    if (now != saved) world_.document["realm"]["castles"][name] = now;
    return places;
}

} // namespace practice
