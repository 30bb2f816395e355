// Where the tutorial points: at buttons that stand still, by its table, and at what moves, by asking.
#include "Classes/models/ModelGuide.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "tests/buttons.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Tutorial, pointsAtButtonsWhereTheyStand) {
    constexpr float kRounding = 1.5f; // half pixels
    constexpr char kRemedy[] = "; measure anew with bench/tutorial_places, then run tools/tables/make";
    std::vector<ModelGuideItem> steps;
    {
        const Host host;
        for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) steps.push_back(step);
    }
    for (const Size shape : kShapes) {
        std::map<std::string, Places> unknown = findButtons(shape);
        const std::map<std::string, Places> buttons = unknown;
        for (const ModelGuideItem& step : steps) {
            const std::string& name = step.getTitle();
            if (name.empty()) continue;
            unknown.erase(name);
            ASSERT_TRUE(buttons.contains(name)) << name;
            for (const int kingdom : {0, 1, 2}) {
                const Point way = step.getArrow(kingdom) - buttons.at(name)[size_t(step.getAlignment())];
                EXPECT_LE(way.length(), kRounding)
                    << shape.width << ": the button \"" << name << "\" of step " << step.getid_()
                    << " has moved" << kRemedy;
            }
        }
        for (const auto& [name, places] : unknown)
            ADD_FAILURE() << "no step knows \"" << name << "\"" << kRemedy;
    }
}

TEST(Tutorial, isToldWhereThingsAre) {
    for (const Size shape : kShapes) {
        Player player(shape);
        player.start();
        player.play("Zhao");
        player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 21}, {"rid": 8, "lv": 5}])"));
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelMainCastle()->isBuildingExist(8); }));
        const auto ask = [&](int order, int target) {
            const Pointer pointer;
            SFGameSimulator::sendLocal(LocalMessage::Tutor, order, target);
            player.pass(0.5f);
            return pointer.places;
        };
        using enum ModelMainCastle::Building;
        for (const int building : {Hall, Academy}) {
            const Point middle = adapterGetScreenCenter(), away{300, building == Hall ? 200.0f : -200.0f};
            player.host.stage.drag(middle - away, middle + away);
            const std::vector<Point> places = ask(TutorOrder::WhereIs, building);
            ASSERT_EQ(places.size(), 1u);
            player.host.stage.tap(places[0]);
            player.rest();
            EXPECT_TRUE(ui::named("shengji")) << building;
            player.host.stage.back();
            player.rest();
        }
        EXPECT_EQ(ask(TutorOrder::WhereIs, SilverMine).size(), 1u);
        EXPECT_TRUE(ask(TutorOrder::WhereIs, Workshop).empty()) << "it is not built";
        EXPECT_EQ(ask(TutorOrder::WhereIsButton, 12).size(), 1u);

        // The castle lives on behind the campaign, and is silent.
        ActiveOption::openBattleView();
        player.rest();
        EXPECT_TRUE(ask(TutorOrder::WhereIsButton, 12).empty());
        const std::vector<Point> armies = ask(TutorOrder::WhereIs, 0);
        ASSERT_EQ(armies.size(), 1u);
        player.host.stage.tap(armies[0]);
        player.rest();
        EXPECT_TRUE(ui::named("attack"));

        ActiveOption::openWorldView();
        player.rest();
        const std::vector<Point> capitals = ask(TutorOrder::WhereIs, 0);
        ASSERT_EQ(capitals.size(), 1u);
        player.host.stage.tap(capitals[0]);
        player.rest();
        EXPECT_TRUE(ui::named("move"));
    }
}
