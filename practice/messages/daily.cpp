// The tasks that a player chooses for his day, and the chests that his everyday deeds open.
#include "practice/deeds.h"
#include "practice/goods.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/ActivenessRules.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

#include <climits>

namespace practice {

namespace {

// --- tasks

constexpr Json::ArrayIndex kOffered = 4;
constexpr int kNone = -1; // a kind of task that is still to be chosen

// A task must be one that he can do. Mines need an office that allows at least one; washing needs
// the game step and an item that has both attributes and a refining row.
bool isOpen(Player& p, int kind) {
    if (kind == daily::TakeMine)
        return p.table("office")[Json::ArrayIndex(p.info.office)]["canOccupySilverMineNum"].asInt() > 0;
    if (kind != daily::Wash) return true;
    return p.info.step >= opening::kWashing && std::ranges::any_of(itemsOf(p), [&](const Item<>& item) {
               return !item.attributes().empty() && !refining(p, item).isNull();
           });
}

// Another task, of a kind that the list doesn't have. The first place always leads on to more stars.
void offer(Player& p, Json::ArrayIndex place, std::mt19937& luck) {
    // Task is a view of the saved entry: what is set here is set in the list. Clearing the kind
    // first lets the old one be drawn again.
    Task offered{p.tasks.offered[place]};
    offered.kind = kNone;
    std::vector<int> kinds;
    for (int kind = 0; kind < daily::kKinds; ++kind) {
        const bool isThere = std::ranges::any_of(listOf<Task>(p.tasks.offered),
                                                 [=](const Task& task) { return task.kind == kind; });
        if (!isThere && isOpen(p, kind)) kinds.push_back(kind);
    }
    const int most = daily::getMostStars(p.tasks.mostStars);
    // kinds must not be empty, for the remainder would divide by zero. The other places take at
    // most three kinds, so four open ones are enough.
    offered.kind = kinds[luck() % kinds.size()];
    // With a most of 5, a draw of 7 gives 7 % 5 + 1 = 3 stars; place 0 gets the full 5 and uses no
    // draw.
    offered.stars = place ? int(luck() % unsigned(most)) + 1 : most;
    offered.timesDone = 0;
}

void offerAll(Player& p, unsigned seed) { // but for the one that he has accepted
    std::mt19937 luck(seed);
    // The places are cleared before the first is filled. In a single pass the old kinds of later
    // places would still count as taken, and place 0 could not get what place 3 just had. The
    // accepted task's kind stays barred.
    for (Json::ArrayIndex i = 0; i < kOffered; ++i) {
        if (int(i) != p.tasks.accepted) Task{p.tasks.offered[i]}.kind = kNone;
    }
    for (Json::ArrayIndex i = 0; i < kOffered; ++i) {
        if (int(i) != p.tasks.accepted) offer(p, i, luck);
    }
}

void finish(Player& p, int place) {
    const Task task{p.tasks.offered[place]};
    const int kind = task.kind, stars = task.stars;
    Json::Value gift;
    gift[kMerit] = daily::getMerit(kind, stars);
    if (const int item = daily::getEquipment(kind, stars)) putInto(gift, item);
    give(p, gift, ItemFrom::DailyTask);
    p.tasks.accepted = -1;
    p.tasks.finished += 1;
    // Raised before the new offer, which reads it for the stars of place 0.
    p.tasks.mostStars = std::max<int>(p.tasks.mostStars, stars);
    did(p, Deed::DailyQuest);
    std::mt19937 luck(unsigned(p.world.random(0, INT_MAX)));
    offer(p, Json::ArrayIndex(place), luck);
}

bool isAccepted(const Player& p, int place) {
    // accepted is -1 when there is no task, so a place of -1 from a client would match without the
    // first test.
    return place >= 0 && p.tasks.accepted == place;
}

bool isDone(const Player& p, int place) {
    const Task task{p.tasks.offered[place]};
    return task.timesDone >= daily::getRequireFinishTimes(task.stars);
}

bool isDayOver(const Player& p) {
    return p.tasks.finished >= daily::kLimit;
}

ReplyTo<AcceptDailyQuest> accept(Player& p, int place) {
    if (place < 0 || place >= int(p.tasks.offered.size()) || p.tasks.accepted >= 0) return Illegal;
    if (isDayOver(p)) return AcceptDailyQuest::NoneLeft;
    p.tasks.accepted = place;
    return Done;
}

Reply giveUp(Player& p, int place) {
    if (!isAccepted(p, place)) return Illegal;
    // The task stays in the list and can be accepted again, but counts from 0.
    Task{p.tasks.offered[place]}.timesDone = 0;
    p.tasks.accepted = -1;
    return Done;
}

ReplyTo<Claim> draw(Player& p, int place) {
    if (!isAccepted(p, place)) return Illegal;
    if (!isDone(p, place)) return Claim::NotYet;
    finish(p, place);
    return Done;
}

ReplyTo<Pay> offerOthers(Player& p) {
    if (p.vipLevel() < daily::kRefreshVip || p.tasks.offered.empty() || p.tasks.accepted >= 0 || isDayOver(p))
        return Illegal;
    if (!p.pay(kGold, daily::kPrice)) return Pay::NoGold;
    offerAll(p, unsigned(p.world.random(0, INT_MAX)));
    return Done;
}

ReplyTo<Pay> finishNow(Player& p, int place) {
    if (p.vipLevel() < daily::kFinishVip || !isAccepted(p, place)) return Illegal;
    // A task already done costs nothing, as pay is then not reached.
    if (!isDone(p, place) && !p.pay(kGold, daily::kPrice)) return Pay::NoGold;
    finish(p, place);
    return Done;
}

// --- activeness

int countToday(const Player& p, const Json::Value& task) { // as often as it counts
    const Deed* const deed = findDeed(task["deed"].asString());
    // Done 7 times with a maxComplete of 5, it counts as 5; a deed unknown to findDeed counts as
    // 0.
    return deed ? std::min(task["maxComplete"].asInt(), timesToday(p, *deed)) : 0;
}

int pointsOf(const Player& p) {
    int points = 0;
    for (const Json::Value& row : p.table("active")) {
        if (p.level() >= row["requireLevel"].asInt())
            points += activeness::getPoints(countToday(p, row), row["maxComplete"].asInt(),
                                            row["perActive"].asInt());
    }
    return points;
}

int countChests(const Player& p) {
    // The smaller of the two, so that a chest's number has a row in the table and stays within the
    // rules.
    return std::min(activeness::kChests, int(p.table("activeReward").size()));
}

bool isEarned(const Player& p, int chest) {
    return pointsOf(p) >= p.table("activeReward")[chest]["requireActive"].asInt();
}

activeness::Contents empty(Player& p, int chest) {
    const Json::Value& row = p.table("activeReward")[chest];
    // This only marks the chest and tells what is in it. The caller must have checked that it is
    // closed and earned, and must hand over the contents.
    p.activeness.opened[chest] = 1;
    return activeness::getContents(chest, row["rewardType"].asString(), row["rewardValue"], p.level(),
                                   p.activeness.worth);
}

ReplyTo<OpenDayChest> openChest(Player& p, int chest) {
    using enum OpenDayChest;
    if (chest < 0 || chest >= countChests(p)) return Illegal;
    if (p.activeness.opened[chest] == 1) return Had;
    if (!isEarned(p, chest)) return NotYet;
    const auto [good, amount] = empty(p, chest);
    Json::Value gift;
    gift[good] = amount;
    return {Done, good, give(p, gift)[good]};
}

} // namespace

void settleTasks(Player& p) {
    // The counts are built anew on each call, one per row in table order, even when the return
    // below leaves the tasks as they are.
    Json::Value& done = p.activeness.deeds = Json::arrayValue;
    for (const Json::Value& row : p.table("active")) done.append(countToday(p, row));

    const int64_t today = p.world.clock.day(p.now), before = p.tasks.day;
    if (p.level() < daily::kFirstLevel || today == before) return;
    // The week changes where day + 3 is divisible by 7: day 3 gives 0, day 4 gives 1. With day 0 a
    // Thursday, as in Unix time, day 4 is a Monday.
    const auto weekOf = [](int64_t day) { return (day + 3) / 7; }; // they begin on Mondays
    if (weekOf(today) != weekOf(before)) p.tasks.mostStars = 0;
    p.tasks.day = today;
    // The same player gets the same seed all day: player 7 on day 20000 has 27000, player 8 has
    // 28000.
    offerAll(p, unsigned(p.id) * 1000 + unsigned(today)); // other players' luck stays theirs
}

void emptyTaskChests(Player& p, Json::Value& gift) {
    for (int chest = 0; chest < countChests(p); ++chest) {
        if (p.activeness.opened[chest] == 1 || !isEarned(p, chest)) continue;
        const auto [good, amount] = empty(p, chest);
        // Two chests may hold the same good: 10 and then 20 make 30. A good not yet in the gift
        // starts from 0.
        gift[good] = gift[good].asInt() + amount;
    }
}

void addDaily(Messages& m) {
    m.on(messages.acceptDailyQuest, accept);
    m.on(messages.giveUpDailyQuest, giveUp);
    m.on(messages.claimDailyQuest, draw);
    m.on(messages.changeDailyQuests, offerOthers);
    m.on(messages.finishDailyQuest, finishNow);
    m.on(messages.openDayChest, openChest);
}

} // namespace practice
