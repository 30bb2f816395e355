// A player in front of his gear: one hero who wears some of it, one who wears nothing, and the rest in the
// store house.
//
//     GearOwner player({{1, 3}}, {{13}, {5001}}); // rows of the table, with levels
//     player.open(hooks::EnhanceView::switchViewStore);
#pragma once

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

struct Piece {
    int row, level = 1;
    int waits = 0; // seconds, until it is sold; 0: it has its place
};

class GearOwner : public Player {
public:
    static constexpr int kFirstId = 10001; // of what is worn, the rest follows

    GearOwner(const std::vector<Piece>& worn, const std::vector<Piece>& stored,
              engine::Size shape = kShapes[0])
        : Player(shape) {
        start();
        play("Zhao");
        edit([&, now = server.now()](Json::Value& me) {
            Json::Value& items = me["equip"]["el"] = Json::arrayValue;
            Json::Value wearer = json::parse(
                R"({"rid": 14, "glv": 30, "slv": 1, "scn": 10, "rnl": 0, "aa": [0, 0, 0, -1, -1, -1],
                    "exp": 0, "ihi": false, "ihia": false, "ee": [-1, -1, -1, -1, -1, -1]})");
            Json::Value other = wearer;
            other["rid"] = 26;
            const auto add = [&](const Piece& piece) {
                Json::Value item = json::parse(R"({"pn": 0, "egn": "", "rf": []})");
                item["id"] = kFirstId + int(items.size());
                item["rid"] = piece.row;
                item["lv"] = piece.level;
                item["ddl"] = Json::Int64(piece.waits ? now + piece.waits : 0);
                items.append(item);
                return item["id"];
            };
            for (Json::ArrayIndex slot = 0; slot < worn.size(); ++slot) wearer["ee"][slot] = add(worn[slot]);
            for (const Piece& piece : stored) add(piece);
            me["general"]["agl"] = Json::arrayValue;
            me["general"]["agl"].append(wearer);
            me["general"]["agl"].append(other);
        });
        const int last = kFirstId + int(worn.size() + stored.size()) - 1;
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelEquipment()->isEquipmentExist(last); }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        rest();
    }

    void open(const hooks::Hook<void()>& tab) {
        tab();
        rest();
    }

    Json::Value item(int id) const { // nothing once it is gone
        for (const Json::Value& item : has("equip", "el")) {
            if (item["id"] == id) return item;
        }
        return {};
    }
    int level(int id) const { return item(id)["lv"].asInt(); }
    int count() const { return int(has("equip", "el").size()); }
};
