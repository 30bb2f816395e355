// What makes playing dull: hours without anything to do, goods that lie still, offices and heroes that don't
// rise, events without an open end.
#include "practice/player.h"
#include "tests/players/beginner.h"

#include <algorithm>

using namespace practice;

namespace {

constexpr int kMinute = 60;

// Whether one couldn't know who would win: by his latest fights there, the last one last.
bool isUncertain(const std::string& fights) {
    constexpr size_t kFew = 4;
    return fights.size() < kFew || fights.find('?') != fights.npos ||
           (fights.find('w') != fights.npos && fights.find('l') != fights.npos);
}

} // namespace

std::vector<std::string> Beginner::faults() const {
    constexpr int kShortest = 3;    // minutes
    constexpr int kDaysOfStock = 2; // who has more, and saves for nothing, has no use for it
    constexpr int kLeastDeeds = 2;  // of a great evening,
    constexpr int kLeastMerit = 2;  // and percent of the day's
    std::vector<std::string> faults;
    const auto say = [&](const Hour& hour, const std::string& what) {
        faults.push_back("day " + std::to_string(hour.day - diary_[0].day + 1) + ", " +
                         std::to_string(hour.hour) + ":00: " + what);
    };
    std::vector<std::map<std::string, int64_t>> spent(kDaysOfStock); // the latest day last
    int firsts = 0;                                                  // until the day before
    int found = 0;                                                   // gold, today
    std::map<std::string, Hour::Income> income;                      // today
    for (size_t i = 0; i < diary_.size(); ++i) {
        const Hour& hour = diary_[i];
        const int busy = (hour.seconds - hour.waited()) / kMinute;
        const bool isGreat = std::ranges::any_of( // whether that is dull, findDullEvents tells
            hour.income, [](const auto& income) { return !income.first.empty() && income.second.deeds; });
        if (hour.day == diary_[0].day && busy < kShortest && !isGreat)
            say(hour, "nothing more to do after " + std::to_string(busy) + " minutes");
        for (const auto& [good, amount] : hour.spent) spent.back()[good] += amount;
        for (const auto& [purpose, gold] : hour.gold) found += std::max(0, gold);
        for (const auto& [event, earned] : hour.income) income[event] += earned;
        for (const std::string& riddle : hour.riddles) say(hour, riddle);
        if (i + 1 < diary_.size() && diary_[i + 1].day == hour.day) continue;

        // In the evening he looks back.
        if (std::exchange(firsts, hour.firsts) == hour.firsts)
            say(hour, "a day without a new victory, building, office or hero");
        if (!std::exchange(found, 0)) say(hour, "a day without a piece of gold");
        const Hour::Income usual = std::exchange(income[""], {});
        for (const auto& [event, earned] : income) {
            if (!earned.deeds) continue;
            // Whoever is beaten there has at least some honour of it.
            if (earned.silver < hour.levy && 100 * earned.merit < kLeastMerit * usual.merit)
                say(hour, event + " brought him next to nothing");
            if (earned.deeds < kLeastDeeds) say(hour, "hardly anything to do at " + event);
            if (earned.silver > usual.silver || earned.merit > usual.merit)
                say(hour, event + " brought him more than all the rest of the day");
        }
        income.clear();
        for (const char* good : kSpent) {
            int64_t lately = 0;
            for (auto& day : spent) lately += day[good];
            const bool isNew = hour.day - diary_[0].day + 1 < kDaysOfStock;
            if (!isNew && !hour.lacks.contains(good) && hour.goods.at(good) > lately)
                say(hour, std::to_string(hour.goods.at(good)) + " of " + good + " lie unused");
        }
        spent.erase(spent.begin());
        spent.emplace_back();
    }
    findIdleFaults(faults);
    findDullEvents(faults);
    findGoalFaults(faults);
    return faults;
}

// Each evening has an event for him, and each event is one that he may win or lose.
void Beginner::findDullEvents(std::vector<std::string>& faults) const {
    constexpr int kEvening = 19;      // its first hour
    constexpr size_t kRemembered = 8; // fights at an event
    std::map<std::string, std::string> latest;
    std::set<std::string> certain;
    bool isThrilling = false; // tonight
    for (size_t i = 0; i < diary_.size(); ++i) {
        const Hour& hour = diary_[i];
        const std::string day = "day " + std::to_string(hour.day - diary_[0].day + 1) + ", evening: ";
        for (const auto& [event, fights] : hour.fights) {
            std::string& all = latest[event] += fights;
            all.erase(0, all.size() - std::min(all.size(), kRemembered));
            isThrilling |= hour.hour >= kEvening && isUncertain(all);
            const bool isCertain = all.size() == kRemembered && !isUncertain(all) && event != kRaid;
            if (isCertain && certain.insert(event).second) // of raids he tells when he wins none
                faults.push_back(day + event + " can't be " + (all[0] == 'w' ? "lost" : "won"));
        }
        if (i + 1 < diary_.size() && diary_[i + 1].day == hour.day) continue;
        if (!std::exchange(isThrilling, false) && hour.map)
            faults.push_back(day + "no event with an open end");
    }
}

void Beginner::findIdleFaults(std::vector<std::string>& faults) const {
    constexpr int kEvening = 19;   // its first hour
    constexpr int kFewLevies = 10; // of silver: a moment's work, which may wait for the morning
    constexpr int kNight = 25;     // orders that come until then; with more than as many left some don't
    constexpr int kNewOffice = 3;  // days: all that prestige is for
    constexpr int kLessons = 2;    // days in which each of an army's five heroes should gain a level
    constexpr int kArmy = 5, kFromLevel = 21;
    constexpr int kNoRaid = 3; // days without a victory
    int promoted = 0, office = 0, today = 0, raided = 0;
    int64_t spent = 0, most = 0; // silver, this evening
    std::vector<int> learned;    // by days
    for (size_t i = 0; i < diary_.size(); ++i) {
        const Hour& hour = diary_[i];
        const int day = hour.day - diary_[0].day + 1;
        if (hour.hour >= kEvening) {
            const auto paid = hour.spent.find(kSilver);
            spent += paid == hour.spent.end() ? 0 : paid->second;
            most = std::max<int64_t>(most, hour.goods.at(kSilver));
        }
        today += hour.learned;
        if (hour.raidsWon || !hour.map) raided = day;
        if (office != hour.office || hour.level < kFromLevel) promoted = day;
        office = hour.office;
        if (i + 1 < diary_.size() && diary_[i + 1].day == hour.day) continue;

        const auto say = [&](const std::string& what) {
            faults.push_back("day " + std::to_string(day) + ", evening: " + what);
        };
        if (!hour.lacks.contains(kSilver) && most > int64_t(kFewLevies) * hour.levy && spent < most / 10)
            say("nothing to buy for " + std::to_string(most) + " silver");
        if (hour.goods.at(kOrders) > kNight) say(std::to_string(hour.goods.at(kOrders)) + " orders are left");
        if (day - promoted >= kNewOffice)
            say("prestige has brought no office for " + std::to_string(day - promoted) + " days");
        if (day - raided >= kNoRaid) say("no raid won for " + std::to_string(day - raided) + " days");
        learned.push_back(std::exchange(today, 0));
        if (day >= kLessons && learned.back() + learned[learned.size() - kLessons] < kArmy)
            say("his heroes have hardly learned anything for " + std::to_string(kLessons) + " days");
        spent = most = 0;
    }
}
