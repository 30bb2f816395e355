// The practice server's armoury: what players wear, strengthen, store, buy and refine.
#include "practice/battles.h"
#include "practice/gear.h"
#include "tests/practice_client.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

std::string text(const Json::Value& value) {
    return writeJson(value);
}

Json::Value& only(Json::Value& document) {
    return *document["players"].begin();
}

// A lord in his armoury: one hero of level 30, and these pieces, with the ids from 101 on.
struct Armoury {
    Server server{Options{.clock = [] { return int64_t(1'800'000'000); }, .seed = 3}};
    PracticeClient client{server};

    explicit Armoury(const std::vector<int>& rows = {}) {
        client.play("Huang");
        edit([&](Json::Value& p) {
            Json::Value& hero = p["general"]["agl"][0];
            hero["rid"] = 24;
            hero["glv"] = 30;
            Json::Value second = hero;
            second["rid"] = 11;
            p["general"]["agl"].append(second);
            p["equip"]["el"] = Json::arrayValue;
            p["playerInfo"]["sl"] = 100000;
            int id = 101;
            for (const int row : rows) {
                Json::Value item = parseJson(R"({"lv": 1, "pn": 0, "ddl": 0, "egn": "", "rf": []})");
                item["id"] = id++;
                item["rid"] = row;
                p["equip"]["el"].append(item);
            }
        });
    }

    void edit(const std::function<void(Json::Value&)>& change) {
        server.edit([&](Json::Value& document) { change(only(document)); });
        client.ask(1800); // what it has changed is told with this one
    }
    Json::Value player() {
        Json::Value document = server.document();
        return only(document);
    }
    Json::Value item(int id) {
        const Json::Value items = player()["equip"]["el"];
        for (const Json::Value& item : items) {
            if (item["id"] == id) return item;
        }
        return {};
    }
};

} // namespace

TEST(PracticeEquipment, AnswersByItsRules) {
    Armoury armoury({13, 7, 8, 1013, 5001, 14, 1, 19});
    PracticeClient& client = armoury.client;
    const int chance = armoury.player()["equip"]["mv"].asInt();
    const struct {
        const char* with; // a part of the player before it, merged in
        int request;
        std::string arguments;
        const char* answer;
        int reply = 0;
    } cases[] = {
        {"{}", 804, "[24, 101]", "[0]"},
        {"{}", 804, "[24, 101]", "[0]"}, // a second tap
        {"{}", 804, "[11, 101]", "[4]"},
        {"{}", 804, "[24, 104]", "[1]"},  // for level 90
        {"{}", 804, "[24, 105]", "[-1]"}, // a banner
        {"{}", 804, "[24, 999]", "[3]"},
        {"{}", 804, "[99, 102]", "[-1]"},
        {"{}", 804, "[24, \"102\"]", "[-1]"},
        {"{}", 805, "[11, 101]", "[-1]"},
        {R"({"equip": {"stc": 7}})", 805, "[24, 101]", "[1]"},
        {R"({"equip": {"stc": 20}})", 503, "[[101]]", "[-1]"},
        {"{}", 503, "[[102, 102]]", "[-1]"},
        {"{}", 503, "[[102, 999]]", "[2]"},
        {"{}", 503, "[102]", "[-1]"},
        {"{}", 503, "[[]]", "[0,0]"},
        {R"({"playerInfo": {"sl": 99999999}})", 503, "[[102]]", "[1]"},
        {R"({"playerInfo": {"sl": 0}})", 503, "[[102]]", "[0,300]"},
        {"{}", 503, "[[102]]", "[2]"},
        {"{}", 513, "[]", "[0,1761]", 10515}, // 103, 106 and 107
        {"{}", 506, "[104]", "[-1]"},
        {"{}", 502, "[101]", "[2]"},
        {"{}", 501, "[101, 200, false]", "[3]"},
        {R"({"playerInfo": {"sl": 100}})", 501, "[101, " + std::to_string(chance) + ", false]", "[1]"},
        {"{}", 501, "[101, " + std::to_string(chance) + ", true]", "[-1]"},
        {R"({"playerInfo": {"gl": 4}})", 505, "[]", "[1]"},
        {R"({"playerInfo": {"gl": 100}})", 505, "[]", "[0]"},
        {"{}", 508, "[1]", "[4]", 10510},
        {"{}", 508, "[0]", "[1]", 10510},
        {"{}", 509, "[0]", "[-1]", 10511},
        {"{}", 514, "[0]", "[-1]", 10516},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.request) + c.arguments + c.with);
        armoury.edit([&](Json::Value& p) { merge(p, parseJson(c.with)); });
        EXPECT_EQ(text(client.ask(c.request, c.arguments, c.reply)), c.answer);
    }
}

TEST(PracticeEquipment, StrengthensAtTheShownChanceUpToTheArmourysLevel) {
    Armoury armoury({13});
    PracticeClient& client = armoury.client;
    const int chance = client.ask(500)[0]["mv"].asInt();
    const std::string plain = "[101, " + std::to_string(chance) + ", false]";
    int level = 1, silver = 100000, tries = 0;
    for (; tries < 30 && level < 3; ++tries) {
        const int status = client.ask(501, plain)[0].asInt();
        ASSERT_TRUE(status == 0 || status == 4) << status;
        silver -= ModelEquipmentDefine::getPrice(2, 0, level);
        EXPECT_EQ(client.pushed["10400"][0]["sl"], silver); // lost also when it fails
        if (status == 0) {
            EXPECT_EQ(client.pushed["10507"][1]["lv"], ++level);
        }
    }
    EXPECT_EQ(client.ask(501, plain)[0], 2);

    armoury.edit([&](Json::Value& p) {
        p["playerInfo"]["rg"] = 1000; // VIP 3
        p["playerInfo"]["sl"] = 9000000;
        p["playerInfo"]["gl"] = (30 - tries) * (100 - chance);
        p["castle"]["bl"][2]["lv"] = 40;
    });
    const std::string certain = "[101, " + std::to_string(chance) + ", true]";
    for (; tries < 30; ++tries) EXPECT_EQ(client.ask(501, certain)[0], 7);
    EXPECT_EQ(client.ask(501, certain)[0], 5); // half an hour's work for the smiths
    EXPECT_EQ(armoury.player()["playerInfo"]["gl"], 0);
}

TEST(PracticeEquipment, WashesAndDecides) {
    Armoury armoury({1013});
    PracticeClient& client = armoury.client;
    EXPECT_EQ(client.ask(515, "[101, 0]", 10517)[0], -1); // nothing to wash yet
    armoury.edit([](Json::Value& p) {
        p["playerInfo"]["rg"] = 20000;
        p["playerInfo"]["gl"] = 890;
    });
    for (int i = 0; i < 4; ++i) EXPECT_EQ(client.ask(517, "[101]", 10519)[0], i < 3 ? 0 : 2) << i;
    EXPECT_EQ(client.ask(515, "[101, 1, [true, true, true]]", 10517)[0], -1);
    const Json::Value before = armoury.item(101)["rf"];
    for (const char* const isTaken : {"false", "true"}) {
        EXPECT_EQ(client.ask(515, "[101, 1, [true, false, true]]", 10517)[0], 0);
        const Json::Value found = client.pushed["10507"][1]["rf"];
        EXPECT_EQ(client.ask(515, "[101, 0]", 10517)[0], -1); // decide first
        EXPECT_EQ(client.ask(516, "[101, " + std::string(isTaken) + "]", 10518)[0], 0);
        const Json::Value after = client.pushed["10507"][1]["rf"];
        for (const Json::ArrayIndex i : {0, 1, 2}) {
            const bool isNew = i == 1 && isTaken[0] == 't';
            for (const Json::ArrayIndex j : {0, 1}) {
                EXPECT_EQ(found[i][2 + j] == before[i][j], i != 1);
                EXPECT_EQ(after[i][j], isNew ? found[i][2 + j] : before[i][j]);
                EXPECT_EQ(after[i][2 + j], -1);
            }
        }
    }
}
