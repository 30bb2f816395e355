// The windows that a lord opens in a usual hour, and those of the year's great evenings, as pictures: one
// looks at them side by side. In the end it tells which texts are too small to read, the worst first.
//
//     gallery 24 960 640           # his level and the window's size, to be found in pictures/ of the build
//     gallery 24 960 640 formation # only the ways with that word
#include "rules/Calendar.h"
#include "rules/EventRules.h"
#include "tests/players/beginner_ways.h"
#include "tests/players/player.h"
#include "tests/steps.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>

namespace {

constexpr float kReadable = 18; // a line's height in a window of 640 pixels; badges may have less

// As in tests/players/beginner_ways.cpp.
constexpr const char* kWays[] = {
    "house 0 > zhengshou",
    "house 2 > zhengbing",
    "house 6",
    "house 10 > liangshi",
    "house 19 > shengchan",
    "tavern",
    "tavern > ArmyView_ScienceTechnology",
    "heroes",
    "heroes > ArmyView_Training",
    "heroes > ArmyView_Culture",
    "heroes > InheritView_Inherit",
    "gear",
    "gear > ArmyView_Equipment",
    "gear > storeHouseView_titleName",
    "gear > appointView_appoint",
    "gear > appointView_appoint > EmployView_Quikly_Cloak",
    "quests > MissionView_MainlineTarget",
    "quests > MissionView_DailyTasks",
    "quests > MissionView_ActiveDaily",
    "shop",
    "shop > Myproduct_Tab",
    "arena",
    "arena > rival",
    "arena > ArenaView_ViewArmory",
    "legion",
    "legion > legion_legionInfo",
    "legion > legion_legionMember",
    "legion > legion_legionTechnology",
    "legion > legion_legionApplyInfo",
    "events",
    "MailViewTab",
    "CardView",
    "EveryDayRewardList",
    "ChouJiangView",
    "BrightActiveView",
    "Vip_Bag_NewView",
    "options",
    "office",
    "campaign > army > formation",
    "campaign > last map > host > attack",
    "campaign > last map > host > attack > TeamNpcView_Create",
    "world > siege 5",
    "world > city 103",
    "world > city 103 > give",
    "world > city 201 > enter",
    "world > city 201 > enter > foe",
    "house 20",
    "house 20 > field 0",
    "house 21",
    "house 21 > field 0",
    "cooldowns",
};

// What happens once a year, or in the evening.
constexpr struct {
    calendar::Season season;
    int minute; // of the day
    const char* way;
} kEvents[] = {
    {calendar::Spring, calendar::at(14, 1), "arena > KingFightView_Throne"},
    {calendar::Spring, calendar::at(20, 1), "events > event 1001"},
    {calendar::Spring, calendar::at(20, 1), "legion > legion_legionInfo"},
    {calendar::Spring, calendar::at(20, 1), "world"},
    {calendar::Spring, calendar::at(21, 1), "arena > KingFightView_Throne"},
    {calendar::Spring, calendar::at(21, 51), "arena > KingFightView_Throne"},
    {calendar::Summer, calendar::at(12), "events > event 1003"},
    {calendar::Summer, calendar::at(21, 1), "events > event 1003 > watch"},
    {calendar::Autumn, calendar::at(12), "events > event 1003"}, // between two wars
    {calendar::Autumn, calendar::at(12), "events > event 1003 > kinghistory"},
    {calendar::Autumn, calendar::at(12), "events > event 1003 > kinghistory > KindomFightKingView_Wars"},
    {calendar::Autumn, calendar::at(12), "events > event 1003 > reward"},
    {calendar::Autumn, calendar::at(21, 1), "events > event 1004"},
};

class Visitor : public Player {
public:
    using Player::Player;

    void save(std::string name) {
        std::ranges::replace(name, ' ', '_');
        pass(1);
        const std::string picture = formatString("%02d_%s", pictures_++, name);
        host.stage.save(prefix + "_" + picture);
        noteSmall(host.stage.getScene(), picture);
    }
    void tellSmall() const {
        std::vector<std::pair<float, std::string>> worst;
        for (const auto& [words, found] : small_) worst.push_back({found.size, found.picture + ": " + words});
        std::ranges::sort(worst);
        for (const auto& [size, words] : worst) std::printf("%4.1f  %s\n", size, words.c_str());
    }
    void go(const char* way) { // from the castle on; the last window is shown
        goHome(*this);
        const std::vector<std::string> steps = Way{.taps = way}.getSteps();
        for (const std::string& step : steps) {
            if (!patiently([&] { return findStep(host.stage, step); })) {
                std::printf("Nobody sees \"%s\" of \"%s\".\n", step.c_str(), way);
                break;
            }
            pass(0.5f); // what has just changed ignores a finger
            host.stage.tap(findStep(host.stage, step)->getWorldBox().centre());
            rest();
        }
        save(steps.back());
    }
    void wait(calendar::Season season, int minute) {
        const int64_t passed = (server.now() - server.document()["opened"].asInt64()) % calendar::kYear,
                      wanted = season * calendar::kDay + 60 * minute;
        server.jump(double((wanted - passed + calendar::kYear) % calendar::kYear));
        comeBack();
    }

    std::string prefix;

private:
    void noteSmall(const engine::Node* node, const std::string& picture) {
        if (node->isHidden()) return;
        const auto* label = dynamic_cast<const engine::Label*>(node);
        const float size = label ? label->getLineHeight() * std::abs(node->getWorldTransform().d) : kReadable;
        if (size < kReadable && label->getString().size() > 3) // a text is told of where it is seen first
            small_.try_emplace(label->getString(), Small{size, picture});
        for (const auto& child : node->getChildren()) noteSmall(child, picture);
    }

    struct Small {
        float size;
        std::string picture;
    };
    std::map<std::string, Small> small_;
    int pictures_ = 0;
};

} // namespace

int main(int count, char** words) {
    const auto number = [=](int word, int otherwise) {
        return word < count ? std::atoi(words[word]) : otherwise;
    };
    const int level = number(1, 24), width = number(2, 960), height = number(3, 640);
    const std::string name = formatString("gallery_%d_%d", level, width);
    Stage::prepare(name); // several may work at once
    Visitor player({float(width), float(height)});
    player.prefix = name;
    player.server.setup([=](Json::Value& setup) { setup["newcomersLevel"] = level; });
    player.start();
    player.logsIn();
    player.save("start");
    player.press("SelectGameServerView_ServerList");
    player.reads("Willow Ford");
    player.save("servers");
    player.tapNamed("close");
    player.play("Zhao");
    player.own("playerInfo", "legionId", 3); // of his kingdom
    player.save("castle");
    const char* const wanted = count > 4 ? words[4] : "";
    for (const char* const way : kWays) {
        if (std::strstr(way, wanted)) player.go(way);
    }

    player.server.jump(events::kThrone.days * calendar::kDay);
    for (const auto& [season, minute, way] : kEvents) {
        if (!std::strstr(way, wanted)) continue;
        player.wait(season, minute);
        player.go(way);
    }
    player.tellSmall();
}
