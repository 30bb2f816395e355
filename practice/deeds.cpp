/*
 * Counts what players do, and moves on the task that one has accepted for the day. A report
 * through did() goes to that task first and is then added to two counts in the player's saved
 * state, "today" and "ever", which timesToday() and timesEver() read back. Both counts are indexed
 * by the number of the Deed, so they depend on the order of that enum.
 */
#include "practice/deeds.h"

#include "rules/DailyQuestRules.h"

#include <algorithm>

namespace practice {

namespace {

// Deed::Wash and Deed::SpendGold have no word here, so findDeed() never returns them.
constexpr std::pair<std::string_view, Deed> kWords[] = {
    {"levy", Deed::Levy},           {"force", Deed::ForcedLevy},
    {"win", Deed::CampaignVictory}, {"forge", Deed::Strengthen},
    {"educate", Deed::Educate},     {"farm", Deed::TakeFarm},
    {"trade", Deed::TradeFood},     {"soldiers", Deed::Conscript},
    {"employ", Deed::Employ},       {"duel", Deed::ArenaFight},
    {"invest", Deed::Invest},       {"mine", Deed::TakeMine},
    {"salary", Deed::DrawSalary},   {"attack", Deed::AttackLord},
    {"produce", Deed::Produce},     {"wares", Deed::SellWares},
    {"daily", Deed::DailyQuest},    {"gift", Deed::OnlineGift},
    {"donate", Deed::Donate},       {"beside", Deed::FightBesideLegion},
    {"study", Deed::RaiseScience},
};

int times(const Player& player, const char* when, Deed deed) {
    return player.state["deeds"][when].get(Json::ArrayIndex(deed), 0).asInt();
}

// The task that he has accepted for today, when it asks for this.
void advanceTask(Player& player, Deed deed) {
    // Indexed by the kind of the task: the order here must stay that of the kinds.
    constexpr Deed kAsked[daily::kKinds] = {Deed::Levy,     Deed::TradeFood, Deed::Strengthen,
                                            Deed::Wash,     Deed::SpendGold, Deed::CampaignVictory,
                                            Deed::TakeFarm, Deed::TakeMine,  Deed::AttackLord};
    Tasks& tasks = player.tasks;
    // A negative number means that he has accepted none.
    if (tasks.accepted < 0 || tasks.offered.empty()) return;
    Task task{tasks.offered[int(tasks.accepted)]};
    const auto kind = size_t(task.kind);
    // For the task a forced levy is as good as a levy. This changes the local copy alone, so did()
    // still counts the two apart.
    if (deed == Deed::ForcedLevy) deed = Deed::Levy;
    // A negative kind becomes a huge size_t and fails the first test, before the array is read.
    if (kind < std::size(kAsked) && kAsked[kind] == deed)
        task.timesDone = std::min(task.timesDone + 1, daily::getRequireFinishTimes(task.stars));
}

} // namespace

const Deed* findDeed(std::string_view word) {
    const auto deed = std::ranges::find(kWords, word, &std::pair<std::string_view, Deed>::first);
    return deed == std::end(kWords) ? nullptr : &deed->second;
}

// The task moves by one for each report, while the counts grow by times: trading food with times 5
// is one step of the task, but 5 more in "today" and in "ever".
void did(Player& player, Deed deed, int times) {
    advanceTask(player, deed);
    for (const char* when : {"today", "ever"}) {
        Json::Value& count = player.state["deeds"][when][Json::ArrayIndex(deed)];
        // A deed that was never counted is null here, which reads as 0.
        count = count.asInt() + times;
    }
}

void did(World& world, int who, Deed deed) {
    if (!world.realm.isPlayed(who)) return;
    Player player(world, who);
    did(player, deed);
}

int timesToday(const Player& player, Deed deed) {
    return times(player, "today", deed);
}

int timesEver(const Player& player, Deed deed) {
    return times(player, "ever", deed);
}

} // namespace practice
