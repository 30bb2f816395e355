// A lord of Wei who has come some way, before the world map.
//
//     Traveller player;
//     player.tapCity(104);
//     player.tapAt(player.kMigrate);
#pragma once

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

class Traveller : public Player {
public:
    explicit Traveller(engine::Size shape = kShapes[0], int level = 30) : Player(shape) {
        start();
        play("Zhao");
        edit([=](Json::Value& player) {
            player["castle"]["bl"][0]["lv"] = level;
            Json::Value& info = player["playerInfo"];
            info["gs"] = 8000;
            info["cid"] = kHome;
            info["sl"] = 200000;
            info["sn"] = 60000;
            info["olv"] = 10;
            // Five famous heroes in the diamond.
            constexpr int kHeroes[] = {43, 37, 42, 36}, kPlaces[] = {3, 4, 5, 7};
            Json::Value& heroes = player["general"]["agl"];
            heroes[0]["glv"] = heroes[0]["slv"] = level;
            for (int i = 0; i < 4; ++i) {
                Json::Value hero = heroes[0];
                hero["rid"] = kHeroes[i];
                heroes.append(hero);
                player["formation"]["fl"][0][kPlaces[i]] = kHeroes[i];
            }
            for (const int science : {0, 2, 4, 6, 7, 9, 11}) player["science"]["scl"][science] = level;
            player["science"]["scl"][1] = 10;
        });
        EXPECT_TRUE(patiently([] { return gameWorld()->getModelPlayerInfo()->getCityId() == kHome; }));
        ActiveOption::openWorldView();
        rest();
    }

    void tapCity(int id) { tapOnMap(kCity + id); }
    void tapSiege(int id) { tapOnMap(kSiege + id); }
    void tapOnMap(int tag) {
        tapOnMap([=, this] { return placeOf(tag); });
    }
    void tapOnMap(const std::function<engine::Point()>& place) { // pulls it into the middle first
        rest();
        const engine::Point middle = adapterGetScreenCenter();
        for (int i = 0; i < 4; ++i) {
            const engine::Point way = middle - place();
            host.stage.drag(middle, middle + engine::Point{std::clamp(way.x, -400.0f, 400.0f),
                                                           std::clamp(way.y, -250.0f, 250.0f)});
        }
        host.stage.tap(place());
        rest();
    }
    engine::Point placeOf(int tag) const { // on its picture, above its name
        constexpr int kNames = 10000;
        return host.stage.find(kNames + tag)->getWorldBox().centre() + engine::Point{0, 50};
    }
    // The weakest of the page who is no shame to attack; taps his castle.
    void tapFoe() {
        rest(); // their castles have just come
        int lowest = 1000;
        for (const LocalPlayerInfo& lord : gameWorld()->getModelLocal()->getPlayerVector()) {
            if (lord.getLevel() < 20 || lord.getLevel() >= lowest) continue;
            lowest = lord.getLevel();
            foe = lord.getNickName();
        }
        host.stage.tap(host.stage.find(foe)->getWorldBox().centre() + engine::Point{0, 45}); // above his name
        EXPECT_TRUE(reads(text("CityPanelView_Level") + convertToString(lowest)));
        rest();
    }
    std::string foe;

    // Until the next such time of a day, or of a year. He may be there already.
    void wait(int hour, int minute) { jumpTo(calendar::at(hour, minute), calendar::kDay); }
    void wait(calendar::Season season, int hour, int minute = 0) {
        jumpTo(season * calendar::at(24) + calendar::at(hour, minute), calendar::kYear);
    }
    bool isAt(const char* scene) const { return SFGameSimulator::shared()->getSceneMgr()->isAt(scene); }
    int number(const char* name) const { return has("playerInfo", name).asInt(); }

    static constexpr int kHome = 102;
    static constexpr int kSiege = 100, kCity = 300; // tags of what stands on the map, and its id
    // The buttons of a city's form, and of a castle's.
    static constexpr engine::Point kEnter{280, 170}, kMigrate{480, 170}, kInvest{680, 170};

private:
    void jumpTo(int minute, int64_t period) {
        constexpr int kHere = 2; // minutes
        const int64_t passed = (server.now() - server.document()["opened"].asInt64()) % period,
                      ahead = (60 * minute - passed + period) % period;
        if (ahead < period - 60 * kHere) server.jump(double(ahead));
        EXPECT_TRUE(patiently([=] {
            const calendar::Hour now = getGameHour();
            const int64_t late = (now.season * calendar::kDay + now.getSecondOfDay()) % period - 60 * minute;
            return late >= 0 && late <= 60 * kHere;
        })) << minute;
        rest();
    }
};
