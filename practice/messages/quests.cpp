// Main targets, one after the other, and main quests, several at a time. What is asked for, and from when on,
// stands in their tables: tools/tables/make_quests.py. Whoever has reached it once keeps that, even when he
// leaves his legion or sells his sword before he claims the reward.
#include "practice/beginnings.h"
#include "practice/deeds.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/FormationRules.h"
#include "rules/Messages.h"
#include "rules/ModelScienceDefine.h"
#include "rules/RealmRules.h"

#include <algorithm>
#include <charconv>

namespace practice {

namespace {

enum State { Open, Reached, Finished }; // Finished: there is no other target

// "building 2 10": what is asked for, and how much of it.
struct Condition {
    std::string_view what;
    int first = 0, second = 0;

    explicit Condition(const Json::Value& text) {
        const char *begin = nullptr, *end = nullptr;
        if (!text.getString(&begin, &end)) return;
        const char* const blank = std::find(begin, end, ' ');
        what = {begin, blank};
        const char* rest = blank;
        for (int* const number : {&first, &second}) {
            if (rest != end) rest = std::from_chars(rest + 1, end, *number).ptr;
        }
    }
};

// What a new lord's men know already, or have been drilled in by the main hall, nobody has studied.
bool hasStudied(const Player& p, int level) {
    const Json::Value &now = p.state["science"]["scl"], &first = p.table("new_player")["science"]["scl"];
    const int drilled =
        p.building(buildings::Hall) < formations::kDrillingHall ? 0 : formations::kDrilledLevel;
    for (Json::ArrayIndex id = 0; id < now.size(); ++id) {
        const bool isFormation = std::ranges::count(ModelFormationDefine::REFERENCE_SCIENCE_ID, int(id)) > 0;
        const int known = std::max(first.get(id, 0).asInt(), isFormation ? drilled : 0);
        if (now[id] >= level && now[id] > known) return true;
    }
    return false;
}

bool fulfils(const Player& p, const Json::Value& condition) {
    const Condition asked(condition);
    const auto& [what, first, second] = asked;
    const auto hasOne = [first = first](const Json::Value& list, const char* level) { // that has come so far
        return std::ranges::any_of(list, [&](const Json::Value& entry) { return entry[level] >= first; });
    };
    if (what.empty()) return true;
    if (what == "level") return p.level() >= first;
    if (what == "step") return p.info.step >= first;
    if (what == "building") return p.building(first) >= second;
    if (what == "office") return p.info.office >= first;
    if (what == "arena") return p.arena.best && p.arena.best <= first;
    if (what == "heroes") return int(p.heroes().size()) >= first;
    if (what == "hero") return hasOne(p.state["general"]["agl"], "glv");
    if (what == "science") return hasStudied(p, first);
    if (what == "strengthen") return hasOne(p.state["equip"]["el"], "lv");
    if (what == "army") return p.hasBeaten(first);
    if (what == "capital") return !realm::isVillage(p.info.city); // or a city beyond it
    if (what == "legion") return p.info.legion > 0;
    const Deed* const deed = findDeed(what);
    return deed && timesEver(p, *deed) >= first;
}

// How often he has done what a quest asks for several times; -1 for others.
int countDone(const Player& p, const Json::Value& condition) {
    const Condition asked(condition);
    const Deed* const deed = findDeed(asked.what);
    return deed && asked.first >= 2 ? std::min(asked.first, timesEver(p, *deed)) : -1;
}

// The present target's row, or the first that follows when it is no longer there; null after the last.
const Json::Value& targetFrom(const Player& p, int id) {
    for (const Json::Value& row : p.table("main_target")) {
        if (row["id"] >= id) return row;
    }
    return Json::Value::nullSingleton();
}

ReplyTo<Claim> claimTarget(Player& p, int id) {
    if (p.target.id != id || p.target.state == Finished) return Illegal; // he has it already
    if (p.target.state != Reached) return Claim::NotYet;
    const int silver = p.gain(kSilver, targetFrom(p, id)["rewardSilver"].asInt());
    p.target.state = Finished;
    return {Done, silver};
}

const Json::Value& questRow(const Player& p, int id) { // of one that he has
    return *std::ranges::find(p.table("mainQuest"), Json::Value(id), [](auto& row) { return row["id"]; });
}

ReplyTo<Claim> drawQuest(Player& p, int id) {
    for (const Quest& quest : listOf<Quest>(p.quests.open)) {
        if (quest.id != id || !quest.isReached) continue;
        const Json::Value& row = questRow(p, id);
        p.gain(kSilver, row["rewardSilver"].asInt());
        p.gain(kGold, row["rewardGlod"].asInt());
        p.quests.drawn.append(id);
        judgeQuests(p); // what is drawn is gone at once
        return {Done, id};
    }
    return {Claim::NotYet, id};
}

} // namespace

void judgeQuests(Player& p) {
    Target& target = p.target;
    const bool isFinished = target.state == Finished; // the next one comes, as soon as there is one
    const Json::Value& row = targetFrom(p, target.id + isFinished);
    if (row.isNull()) {
        target.state = Finished;
    } else if (row["id"] != target.id || target.state != Reached) {
        target.id = row["id"].asInt();
        target.state = fulfils(p, row["condition"]) ? Reached : Open;
    }

    std::set<int> drawn, reached;
    for (const Json::Value& id : p.quests.drawn) drawn.insert(id.asInt());
    for (const Quest& quest : listOf<Quest>(p.quests.open)) {
        if (quest.isReached) reached.insert(quest.id);
    }
    Json::Value open = Json::arrayValue;
    for (const Json::Value& row : p.table("mainQuest")) {
        const int id = row["id"].asInt(), before = row["precondition"].asInt();
        const bool isReached = reached.contains(id);
        if (drawn.contains(id) || (before && !drawn.contains(before))) continue;
        if (!isReached && !fulfils(p, row["condition2"])) continue; // not yet for him
        Quest quest{open.append({})};
        quest.id = id;
        quest.isReached = isReached || fulfils(p, row["condition1"]);
        quest.timesDone = countDone(p, row["condition1"]);
    }
    p.quests.open = open;
}

void skipQuests(Player& p) {
    // Who is so grown has levied, traded and fought more often than any quest asks for.
    constexpr int kVeteran = 35;
    const auto isBehind = [&](const Quest& quest) {
        const Condition asked(questRow(p, quest.id)["condition1"]);
        const bool isPassed = asked.what == "army" && asked.first / 1000 <= p.info.step / 1000;
        return p.level() >= kVeteran && (findDeed(asked.what) || isPassed);
    };
    // A legion he finds by himself, and his main hall may still be too low.
    const auto isAhead = [&](const Json::Value& condition) {
        return condition == "legion" ? p.level() < kVeteran
                                     : Condition(condition).what == "level" && !fulfils(p, condition);
    };
    Target& target = p.target;
    int open = 0;
    for (const Json::Value& row : p.table("main_target")) { // the others lay on the way to his last victory
        if (!open && isAhead(row["condition"])) open = row["id"].asInt();
        if (!row["condition"].asString().starts_with("army") || !fulfils(p, row["condition"])) continue;
        target.id = open ? open : row["id"].asInt();
        target.state = open ? Open : Finished;
    }
    const auto takeRewards = [&] {
        judgeQuests(p);
        const bool isReached = target.state == Reached;
        if (isReached) target.state = Finished;
        Json::Value& drawn = p.quests.drawn;
        const size_t before = drawn.size();
        for (const Quest& quest : listOf<Quest>(p.quests.open)) {
            if (quest.isReached || isBehind(quest)) drawn.append(quest.id);
        }
        return isReached || drawn.size() > before;
    };
    while (takeRewards()) { // one leads to the next
    }
}

void addQuests(Messages& m) {
    m.on(messages.claimTarget, claimTarget);
    m.on(messages.claimQuest, drawQuest);
}

} // namespace practice
