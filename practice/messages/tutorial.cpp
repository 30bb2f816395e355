// What a player has learned and heard, and the gifts of the tutorial. 404 says that a step has closed which
// brings one, 405 opens its box.
//
//     state["guide"]: ids of steps ("guide"), of stories of the maps ("juqing") and of talks ("zhaomu")
//     state["tutorialGifts"]: those that he has had
#include "practice/beginnings.h"
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/lists.h"
#include "practice/messages.h"
#include "rules/Messages.h"

namespace practice {

namespace {

constexpr int kArmour = 27; // the first gift: nobody claims it, it comes with 404

bool hasGift(const Player& p, int gift) {
    return has(p.state["tutorialGifts"], gift);
}

bool isReached(Player& p, int gift) {
    return std::ranges::any_of(p.table("guide_ios")["guideData"], [&](const Json::Value& step) {
        return step["Novice"] == gift && step["GameStep"] <= p.info.step;
    });
}

Json::Value giftOf(const Json::Value& row) {
    constexpr size_t kGear = 0;
    constexpr const char* kKinds[] = {"", kSilver, kFood, kPrestige, kGold};
    Json::Value gift = Json::objectValue;
    for (const Json::Value& entry : row["GuideRewardData"]) {
        const size_t kind = entry["rewardType"].asUInt();
        for (const Json::Value& argument : entry["arg"]) {
            if (kind == kGear)
                putInto(gift, argument);
            else if (kind < std::size(kKinds))
                gift[kKinds[kind]] = argument;
        }
    }
    return gift;
}

// The elders keep it under the number by which the tutorial puts it on.
void giveArmour(Player& p) {
    const Json::Value& kept = p.state["keptArmour"];
    if (!findItem(p, kept["id"].asInt())) p.state["equip"]["el"].append(kept);
}

// Progress is the last gift before the first one that he still lacks.
void remember(Player& p, int gift) {
    p.state["tutorialGifts"].append(gift);
    for (const Json::Value& row : p.table("guide_reward")) {
        if (!hasGift(p, row["Progress"].asInt())) break;
        p.info.lessons = row["Progress"].asInt();
    }
}

ReplyTo<LessonGift> claim(Player& p, int gift, bool isOpened) {
    using enum LessonGift;
    const Json::Value& rows = p.table("guide_reward");
    const auto row = std::ranges::find(rows, gift, [](const Json::Value& row) { return row["Progress"]; });
    if (row == rows.end() || !isReached(p, gift)) return Illegal;
    if (hasGift(p, gift)) return Had;
    if (gift == kArmour) {
        giveArmour(p);
    } else {
        if (!isOpened) return Done;
        if (!hasRoomFor(p, giftOf(*row))) return NoRoom;
        give(p, giftOf(*row));
    }
    remember(p, gift);
    return Done;
}

// --- what he knows

constexpr const char *kSteps = "guide", *kStories = "juqing", *kTalks = "zhaomu";

std::set<std::string> everythingIn(const Player& p, std::string_view part) {
    std::set<std::string> ids;
    if (part == kTalks) {
        for (const std::string& talk : p.table("story").getMemberNames()) ids.insert(talk);
    } else if (part == kStories) {
        for (int map = 0; map < int(p.table("historyTxt").size()); ++map) ids.insert(std::to_string(map));
    } else {
        for (const Json::Value& step : p.table("guide_ios")["guideData"]) ids.insert(step["ID"].asString());
    }
    return ids;
}

Reply finish(Player& p, const std::string& id, int kind) {
    const char* const part = kind == 1 ? kSteps : kind == 2 ? kStories : kTalks;
    Json::Value& done = p.state["guide"][part];
    p.world.occupied[p.id] = p.now;
    if (!has(done, id) && everythingIn(p, part).contains(id)) done.append(id);
    return Reply::none();
}

} // namespace

void skipTutorial(Player& p) {
    for (const char* const part : {kSteps, kStories, kTalks}) {
        for (const std::string& id : everythingIn(p, part)) p.state["guide"][part].append(id);
    }
    giveArmour(p); // the other gifts are for newcomers
    for (const Json::Value& row : p.table("guide_reward")) remember(p, row["Progress"].asInt());
}

void awaitStories(Player& p) {
    constexpr std::string_view kTalk = "defeated ";
    constexpr int kStepsOfAMap = 1000;
    Json::Value stories = Json::arrayValue, talks = Json::arrayValue;
    for (const Json::Value& map : p.state["guide"][kStories]) {
        if (kStepsOfAMap * std::stoi(map.asString()) <= p.info.step) stories.append(map);
    }
    for (const Json::Value& talk : p.state["guide"][kTalks]) {
        if (p.hasBeaten(std::stoi(talk.asString().substr(kTalk.size())))) talks.append(talk);
    }
    p.state["guide"][kStories] = stories;
    p.state["guide"][kTalks] = talks;
}

void addTutorial(Messages& m) {
    m.on(messages.earnLessonGift, [](Player& p, int gift) { return claim(p, gift, false); });
    m.on(messages.openLessonGift, [](Player& p, int gift) { return claim(p, gift, true); });
    m.on(messages.finishLesson, finish);
}

} // namespace practice
