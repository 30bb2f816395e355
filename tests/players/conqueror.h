// A lord who has beaten all armies before a map of the campaign, and some of it. He looks at the map.
//
//     Conqueror player(1, 3);
//     EXPECT_EQ(player.map(), 1);
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameWorld.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

class Conqueror : public Player {
public:
    explicit Conqueror(int map = 0, int armies = 0, engine::Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        win(map, armies);
        open();
    }
    void win(int map, int armies) {
        server.edit([=](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["gs"] = 1000 * map;
            player["campaign"] = Json::arrayValue;
            for (int i = 0; i <= map; ++i) {
                const auto& road = rowOf(i).getArmyRawList();
                Json::Value& known = player["campaign"][i];
                known["mid"] = i;
                known["dai"] = Json::arrayValue;
                for (size_t k = 0; k < (i < map ? road.size() : size_t(armies)); ++k) {
                    Json::Value& beaten = known["dai"][int(k)];
                    beaten["id"] = road.at(k).getId();
                    beaten["sl"] = 1 + int(k) % 5;
                }
            }
        });
        EXPECT_TRUE(
            patiently([=] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 1000 * map; }));
    }
    void open() {
        ActiveOption::openBattleView();
        rest();
        const int furthest = gameWorld()->getModelPlayerInfo()->getGameStep() / 1000;
        EXPECT_TRUE(patiently([&] { // the server has told of all maps that are there
            return map() >= 0 && !armies(map()).empty() && (map() == 0 || !armies(map() - 1).empty()) &&
                   (map() >= std::min(16, furthest) || !armies(map() + 1).empty());
        }));
    }
    static const ModelWarpathMapRaw& rowOf(int map) {
        return gameWorld()->getModelWarpath()->getWarpathRaw(map);
    }

    // The map that he sees, by the name above it.
    int map() const {
        for (int i = 0; i <= 16; ++i) {
            if (host.stage.sees(text(formatString("GameStepDefine_Force%d", i + 1)))) return i;
        }
        return -1;
    }
    engine::Node* page(int map) const { return host.stage.find(100 + map); }
    const std::vector<engine::Ref<engine::Node>>& onRoad(int map) const { // over the picture
        return page(map)->getChildren().back()->getChildren();
    }
    std::vector<int> armies(int map) const {
        std::vector<int> ids;
        if (!page(map)) return ids; // the neighbours come a moment later
        for (const engine::Ref<engine::Node>& army : onRoad(map)) ids.push_back(army->getTag());
        std::ranges::sort(ids); // the next one lies above its neighbours
        return ids;
    }
    void drag(engine::Point way) {
        rest();
        const engine::Point from = adapterGetScreenCenter() - way * 0.5f;
        host.stage.drag(from, from + way);
        pass(0.7f);
    }
};
