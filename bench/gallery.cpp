// The windows that a lord opens in a usual hour, as pictures: one looks at them side by side.
//
//     gallery 24 960 640    # his level and the window's size, to be found in pictures/ of the build
#include "tests/beginner_ways.h"
#include "tests/player.h"
#include "tests/steps.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace {

// From the castle on, as in tests/beginner_ways.cpp; the last window is shown.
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
    "quests > MissionView_MainlineTarget",
    "quests > MissionView_DailyTasks",
    "quests > MissionView_ActiveDaily",
    "shop",
    "shop > Myproduct_Tab",
    "arena",
    "arena > rival",
    "legion",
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
    "world > city 103",
    "world > city 201 > enter > foe",
    "cooldowns",
};

} // namespace

int main(int count, char** words) {
    const auto number = [=](int word, int otherwise) {
        return word < count ? std::atoi(words[word]) : otherwise;
    };
    const int level = number(1, 24), width = number(2, 960), height = number(3, 640);
    Stage::prepare();
    Player player({float(width), float(height)});
    player.server.setup([=](Json::Value& setup) { setup["newcomersLevel"] = level; });
    player.start();
    player.play("Zhao");
    int pictures = 0;
    const auto save = [&](std::string name) {
        std::ranges::replace(name, ' ', '_');
        player.pass(1);
        player.host.stage.save(formatString("gallery_%d_%d_%02d_%s", level, width, pictures++, name));
    };
    save("castle");
    for (const char* const way : kWays) {
        goHome(player);
        const std::vector<std::string> steps = Way{.taps = way}.getSteps();
        for (const std::string& step : steps) {
            if (!player.patiently([&] { return findStep(player.host.stage, step); })) {
                std::printf("Nobody sees \"%s\" of \"%s\".\n", step.c_str(), way);
                break;
            }
            player.pass(0.5f); // what has just changed ignores a finger
            player.host.stage.tap(findStep(player.host.stage, step)->getWorldBox().centre());
            player.rest();
        }
        save(steps.back());
    }
}
