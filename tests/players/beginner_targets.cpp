// What the beginner is asked to do, and what he has of it.
#include "practice/player.h"
#include "rules/DailyQuestRules.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "tests/players/beginner.h"

#include <algorithm>

using namespace practice;

void Beginner::lookAtGoals() {
    const auto look = [this](const Json::Value& goal, const Json::Value& row, bool isTarget, bool isReached) {
        // Targets and quests share one map, so quests get negative keys: target 12 is kept under
        // 12 and quest 12 under -12.
        const int id = goal["id"].asInt() * (isTarget ? 1 : -1);
        // An entry that exists is left untouched, so the title, the time and the first level are
        // those from when he first saw the goal.
        const auto [known, isNew] = goals_.try_emplace(
            id, Goal{row[isTarget ? "title" : "name"].asString(), isTarget, server_.now()});
        if (isNew) known->second.levels[0] = level();
        if (!isReached || known->second.reached) return;
        known->second.reached = server_.now();
        known->second.levels[1] = level();
        // The reward is measured in levies as they are at the moment the goal is reached, so goals
        // of low and high levels can be compared.
        known->second.levies = row["rewardSilver"].asDouble() / levy();
    };
    const Json::Value& target = part("mainTarget");
    const Json::Value& row = entryOf(table("main_target"), "id", target["id"].asInt());
    // Emptied once the target is reached, so that eagerness no longer favours its condition while
    // the reward is waiting.
    target_ = target["ts"] == 0 ? row["condition"].asString() : "";
    look(target, row, true, target["ts"] == 1);
    for (const Json::Value& quest : part("mainQuest")["al"])
        look(quest, entryOf(table("mainQuest"), "id", quest["id"].asInt()), false, quest["ic"] == 1);
    diary_.back().target = row["title"].asString();
}

// He doesn't let a reward wait.
int Beginner::takeRewards() {
    // Must come before the claims, since a claimed goal may be gone from the next answer and its
    // time would never be noted.
    lookAtGoals();
    const Json::Value& target = part("mainTarget");
    // One reward is taken per call. A refused claim falls through to the next reward instead of
    // ending the search.
    if (target["ts"] == 1 && does(messages.claimTarget, list(target["id"]))) return 5;
    for (const Json::Value& quest : part("mainQuest")["al"]) {
        if (quest["ic"] == 1 && does(messages.claimQuest, list(quest["id"]))) return 5;
    }
    const Json::Value &chests = table("activeReward"), &tasks = table("active"), &day = part("activeness");
    int points = 0;
    // Each task gives its count times its points, but nothing while his level is below the
    // required one: 3 times at 5 points make 15, or 0 if the task isn't open to him.
    for (Json::ArrayIndex i = 0; i < day["ms"].size(); ++i)
        points += (level() >= tasks[i]["requireLevel"].asInt()) * day["ms"][i].asInt() *
                  tasks[i]["perActive"].asInt();
    for (Json::ArrayIndex i = 0; i < chests.size(); ++i) {
        if (points >= chests[i]["requireActive"].asInt() && day["rw"][i] == 0 &&
            does(messages.openDayChest, list(int(i))))
            return 5;
    }
    return 0;
}

// He chooses tasks for his day: the best paid of what he does anyway.
int Beginner::chooseTask() {
    constexpr int kUsual[] = {daily::Levy, daily::Strengthen, daily::Campaign, daily::TakeFarm,
                              daily::AttackLord};
    const Json::Value &tasks = part("dailyQuest"), &list = tasks["cl"];
    if (!isOpen(messages.acceptDailyQuest) || list.empty()) return 0;
    // A negative index means that no task is chosen. While one is, no other is accepted, and he
    // gets nothing here until it is finished and claimed.
    if (const int chosen = tasks["ai"].asInt(); chosen >= 0) {
        const Json::Value& task = list[chosen];
        const bool isDone = task["ft"].asInt() >= daily::getRequireFinishTimes(task["lv"].asInt());
        if (!isDone || !does(messages.claimDailyQuest, this->list(chosen))) return 0;
        note("finishes a task");
        return 5;
    }
    const auto worth = [&](int place) {
        const int kind = list[place]["tp"].asInt();
        return std::ranges::count(kUsual, kind) ? daily::getMerit(kind, list[place]["lv"].asInt()) : 0;
    };
    int best = 0;
    for (int place = 0; place < int(list.size()); ++place) {
        // Only a strictly better task replaces the best, so among equals the first stays. If no
        // task is of a usual kind, worth is 0 and none is accepted.
        if (worth(place) > worth(best)) best = place;
    }
    return worth(best) && tasks["cn"].asInt() < daily::kLimit &&
                   does(messages.acceptDailyQuest, this->list(best))
               ? 5
               : 0;
}

// One that has room, the best first. Each day he gives it what he may, for what helps him most.
int Beginner::joinLegion() {
    constexpr int kRoom = 50;
    if (!isOpen(messages.legions) || own("kid") < 0 || refused_["legion"] > server_.now()) return 0;
    if (own("legionId") > 0) {
        // He gives only while he holds at least twice the highest gift: with a limit of 5000 he
        // needs 10000 silver.
        if (own(kSilver) < 2 * legion::getMostGiven(level())) return 0;
        const int gift = legion::getMostGiven(level()) - ask(messages.legionArts)[0]["td"].asInt();
        // Set before the gift is checked, so he also waits half a day when there is nothing left
        // to give.
        refused_["legion"] = server_.now() + kDay / 2;
        if (gift <= 0) return 0;
        // The order is his preference; the next art is tried only if the one before refuses the
        // gift.
        for (const int art : {legion::kDrillMasters, legion::kTaxOffice, legion::kHall}) {
            if (does(messages.donate, list(art, gift))) return 15;
        }
        return 0;
    }
    // The pause holds whatever comes of it, so the list of legions is asked for at most once in
    // half a day.
    refused_["legion"] = server_.now() + kDay / 2;
    if (part("legion")["ai"].asInt() > 0) return 0; // they are still thinking about it
    const Json::Value legions = ask(messages.legions, list(0, 1, 50))[4];
    for (const Json::Value& legion : legions) {
        if (legion["ki"] == own("kid") && legion["mn"].asInt() < kRoom &&
            does(messages.applyToLegion, list(legion["id"], "I bring my own spear.")))
            return note("applies to " + legion["na"].asString()), 30;
    }
    return 0;
}

// His next target comes before what he would like otherwise.
double Beginner::eagerness(const std::string& condition) const {
    // The condition only has to be the beginning of the target's text; a match weighs four times
    // as much as any other wish.
    return target_.starts_with(condition) ? 4 : 1;
}

std::vector<Beginner::Goal> Beginner::goals() const {
    std::vector<Goal> goals;
    for (const auto& [id, goal] : goals_) goals.push_back(goal);
    // Sorted by when he first saw them; goals seen at the same moment keep their order from
    // goals_.
    std::ranges::stable_sort(goals, {}, &Goal::since);
    return goals;
}

void Beginner::findGoalFaults(std::vector<std::string>& faults) const {
    constexpr int64_t kPatience = 2 * kDay, kForQuests = 5 * kDay;
    constexpr double kLeast = 0.5, kMost = 25; // levies
    for (const Goal& goal : goals()) {
        // An open goal is measured up to now, so one he never reaches is reported as well once its
        // patience has run out, 2 days for a target and 5 for a quest.
        const int64_t end = goal.reached ? goal.reached : server_.now();
        const std::string name = (goal.isTarget ? "target \"" : "quest \"") + goal.title + "\" at level " +
                                 std::to_string(goal.levels[0]);
        if (end - goal.since > (goal.isTarget ? kPatience : kForQuests))
            faults.push_back(name + " takes days");
        // Whoever comes back to it days later has outgrown it.
        if (goal.reached && goal.reached - goal.since < kDay && goal.levies < kLeast)
            faults.push_back(name + " pays next to nothing");
        if (goal.reached && goal.levies > kMost) faults.push_back(name + " pays too much");
    }
}
