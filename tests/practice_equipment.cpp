// The practice server's armoury: what players wear, strengthen, store, buy and refine.
#include "practice/gear.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

std::string text(const Json::Value& value) {
    return writeJson(value);
}

// A lord in his armoury: one hero of level 30, and these pieces, with the ids from 101 on.
struct Armoury : PracticeLord {
    explicit Armoury(const std::vector<int>& rows = {}) {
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

    Json::Value item(int id) {
        const Json::Value items = state()["equip"]["el"];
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
    const int chance = armoury.state()["equip"]["mv"].asInt();
    const struct {
        const char* with; // a part of the player before it, merged in
        int request;
        std::string arguments;
        const char* answer;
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
        {"{}", 805, "[11, -1]", "[-1]"},
        {R"({"equip": {"stc": 7}})", 805, "[24, 101]", "[1]"},
        {R"({"equip": {"stc": 20}})", 503, "[[101]]", "[-1]"},
        {"{}", 503, "[[102, 102]]", "[-1]"},
        {"{}", 503, "[[102, 999]]", "[2]"},
        {"{}", 503, "[102]", "[-1]"},
        {"{}", 503, "[[]]", "[0,0]"},
        {R"({"playerInfo": {"sl": 99999999}})", 503, "[[102]]", "[1]"},
        {R"({"playerInfo": {"sl": 0}})", 503, "[[102]]", "[0,300]"},
        {"{}", 503, "[[102]]", "[2]"},
        {"{}", 513, "[]", "[0,1761]"}, // 103, 106 and 107
        {"{}", 506, "[104]", "[-1]"},
        {"{}", 502, "[101]", "[2]"},
        {"{}", 501, "[101, 200, false]", "[3]"},
        {R"({"playerInfo": {"sl": 100}})", 501, "[101, " + std::to_string(chance) + ", false]", "[1]"},
        {"{}", 501, "[101, " + std::to_string(chance) + ", true]", "[-1]"},
        {R"({"playerInfo": {"gl": 4}})", 505, "[]", "[1]"},
        {R"({"playerInfo": {"gl": 100}})", 505, "[]", "[0]"},
        {"{}", 508, "[1]", "[4]"},
        {"{}", 508, "[0]", "[1]"},
        {"{}", 509, "[0]", "[-1]"},
        {"{}", 514, "[0]", "[-1]"},
        {"{}", 514, "[2000000000]", "[-1]"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.request) + c.arguments + c.with);
        armoury.edit([&](Json::Value& p) { merge(p, parseJson(c.with)); });
        EXPECT_EQ(text(client.ask(c.request, c.arguments)), c.answer);
    }
}

TEST(PracticeEquipment, StrengthensAtTheShownChanceUpToTheArmourysLevel) {
    constexpr int kInARow = 18;
    Armoury armoury({13});
    PracticeClient& client = armoury.client;
    const int chance = client.ask(500)[0]["mv"].asInt();
    const std::string plain = "[101, " + std::to_string(chance) + ", false]";
    int level = 1, silver = 100000, tries = 0;
    for (; tries < 30 && level < 3; ++tries) {
        const int status = client.ask(501, plain)[0].asInt();
        ASSERT_TRUE(status == 0 || (status == 4 && tries > 0)) << status << ": the first one is a lesson";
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
        p["playerInfo"]["gl"] = (kInARow - tries) * (100 - chance);
        p["castle"]["bl"][2]["lv"] = 40;
    });
    const std::string certain = "[101, " + std::to_string(chance) + ", true]";
    for (; tries < kInARow; ++tries) EXPECT_EQ(client.ask(501, certain)[0], 7);
    EXPECT_EQ(client.ask(501, certain)[0], 5); // a quarter of an hour's work for the smiths
    EXPECT_EQ(armoury.state()["playerInfo"]["gl"], 0);
}

TEST(PracticeEquipment, WashesAndDecides) {
    Armoury armoury({1013});
    PracticeClient& client = armoury.client;
    EXPECT_EQ(client.ask(515, "[101, 0]")[0], -1); // nothing to wash yet
    armoury.edit([](Json::Value& p) {
        p["playerInfo"]["rg"] = 20000;
        p["playerInfo"]["gl"] = 890;
    });
    for (int i = 0; i < 4; ++i) EXPECT_EQ(client.ask(517, "[101]")[0], i < 3 ? 0 : 2) << i;
    EXPECT_EQ(client.ask(515, "[101, 1, [true, true, true]]")[0], -1);
    const auto pair = [](const Json::Value& values, Json::ArrayIndex from) {
        return values[from].asString() + " " + values[from + 1].asString();
    };
    const Json::Value before = armoury.item(101)["rf"];
    for (const char* const isTaken : {"false", "true"}) {
        EXPECT_EQ(client.ask(515, "[101, 1, [true, false, true]]")[0], 0);
        const Json::Value found = client.pushed["10507"][1]["rf"];
        EXPECT_EQ(client.ask(515, "[101, 0]")[0], -1); // decide first
        EXPECT_EQ(client.ask(516, "[101, " + std::string(isTaken) + "]")[0], 0);
        const Json::Value after = client.pushed["10507"][1]["rf"];
        for (const Json::ArrayIndex i : {0, 1, 2}) {
            const std::string old = pair(before[i], 0), rolled = pair(found[i], 2);
            EXPECT_EQ(old == rolled, i != 1); // the others are locked
            EXPECT_EQ(pair(after[i], 0), isTaken[0] == 't' ? rolled : old);
            EXPECT_EQ(pair(after[i], 2), "-1 -1");
        }
    }
}

TEST(PracticeEquipment, ComesFromMerchantsAndWaitsForAPlace) {
    Armoury armoury({3, 3});
    PracticeClient& client = armoury.client;
    armoury.edit([](Json::Value& p) {
        p["playerInfo"]["rg"] = 2000; // VIP 4
        p["playerInfo"]["sl"] = 9000000;
        p["playerInfo"]["gl"] = 100;
        p["equip"]["stc"] = 3;
    });
    // Whoever was sent for leaves after his visit.
    EXPECT_EQ(client.ask(514, "[0]")[0], 0);
    EXPECT_EQ(text(client.pushed["10509"][0]["mil"]), "[0,2,10]");
    EXPECT_EQ(client.ask(514, "[0]")[0], -1);
    const Json::Value found = client.ask(508, "[2]");
    EXPECT_EQ(client.pushed["10507"][0], found[1]);
    EXPECT_EQ(client.pushed["10507"][1]["ddl"], 0);
    EXPECT_EQ(client.ask(508, "[2]")[0], 4);

    // Five at once, and no place is left: they wait for a day.
    const Json::Value five = client.ask(509, "[10]")[1];
    ASSERT_EQ(five.size(), 5);
    const std::string first = "[" + five[0].asString() + "]";
    EXPECT_EQ(client.ask(804, "[24, " + five[0].asString() + "]")[0], 3);
    EXPECT_EQ(client.ask(506, first)[0], 1);
    armoury.edit([](Json::Value& p) { p["playerInfo"]["sl"] = 0; }); // or no room would be left for more
    EXPECT_EQ(client.ask(503, "[[101]]")[0], 0);
    EXPECT_EQ(client.pushed["10508"], parseJson("[101]"));
    EXPECT_EQ(client.ask(506, first)[0], 0);
    int64_t worth = 0;
    for (const Json::Value& id : five) {
        const Json::Value item = armoury.item(id.asInt());
        if (id == five[0]) continue;
        EXPECT_GT(item["ddl"].asInt64(), armoury.server.now());
        worth += World({}).table("eq_" + item["rid"].asString())["sellPrice"].asInt();
    }
    const int64_t silver = armoury.state()["playerInfo"]["sl"].asInt64();
    armoury.server.jump(double(kDay));
    ASSERT_TRUE(client.hears(10508));
    const Json::Value player = armoury.state();
    EXPECT_EQ(player["equip"]["el"].size(), 3);
    EXPECT_EQ(player["playerInfo"]["sl"], silver + worth);
}

// One message holds less than a full store house and what ten heroes wear.
TEST(PracticeEquipment, IsToldInPiecesWhenThereIsMuch) {
    Armoury armoury(std::vector<int>(400, 13));
    EXPECT_EQ(armoury.client.ask(500)[0]["el"].size(), 150);
    std::set<int> ids;
    for (const int more : {150, 100}) {
        ASSERT_TRUE(armoury.client.hears(10514));
        const Json::Value told = armoury.client.pushed["10514"];
        EXPECT_EQ(told[0].size(), more);
        EXPECT_EQ(told[1], true);
        for (const Json::Value& item : told[0]) ids.insert(item["id"].asInt());
    }
    EXPECT_EQ(ids.size(), 250);
    EXPECT_EQ(*ids.begin(), 251);
}

TEST(PracticeEquipment, WinsABattleThatWasLost) {
    Armoury armoury({13, 14, 15, 16, 17, 18, 13, 14, 15, 16, 17, 18});
    PracticeClient& client = armoury.client;
    armoury.edit([](Json::Value& p) {
        for (Json::Value& item : p["equip"]["el"]) item["lv"] = 10;
        p["formation"]["fl"][0] = parseJson("[11, 24, -1, -1, -1, -1, -1, -1, -1]");
        p["playerInfo"]["gs"] = 1000;
        p["playerInfo"]["sn"] = 9000;
        p["campaign"] = parseJson(R"([{"mid": 1, "dai": [{"id": 2002, "sl": 1}]}])");
    });
    const auto wins = [&] {
        EXPECT_EQ(client.ask(601, "[1, 2003, false, false]")[0], 0);
        EXPECT_TRUE(client.hears(10701));
        return client.pushed.isMember("10604");
    };
    EXPECT_FALSE(wins());
    for (int id = 101; id <= 112; ++id) {
        const int hero = id < 107 ? 11 : 24;
        EXPECT_EQ(client.ask(804, "[" + std::to_string(hero) + ", " + std::to_string(id) + "]")[0], 0);
        EXPECT_EQ(client.pushed["10507"][1]["egn"], hero == 11 ? "Ma Dai" : "Ma Chao");
        EXPECT_EQ(client.pushed["10807"][1]["ee"][(id - 101) % 6], id);
    }
    EXPECT_TRUE(wins());
}

TEST(PracticeEquipment, LiesOnTheBattlefieldNowAndThen) {
    Armoury armoury;
    PracticeClient& client = armoury.client;
    Json::Value report;
    for (int battle = 0; battle < 60 && report["di"].asInt() < 1; ++battle) {
        armoury.edit([](Json::Value& p) {
            p["formation"]["fl"][0][1] = 24;
            p["general"]["agl"][0]["glv"] = 150;
            p["playerInfo"]["jl"] = 9;
            p["playerInfo"]["sn"] = 9000;
            p["cd"]["cl"] = Json::arrayValue;
            p["campaign"] = parseJson(R"([{"mid": 0, "dai": [{"id": 1003, "sl": 1}]}])");
        });
        ASSERT_EQ(client.ask(601, "[0, 1004, false, false]")[0], 0);
        ASSERT_TRUE(client.hears(10701));
        client.get(armoury.server.url("/reports/br_temp/" + client.pushed["10701"][1].asString()));
        report = client.json();
        EXPECT_EQ(armoury.state()["equip"]["el"].size(), report["di"].asInt() > 0);
    }
    EXPECT_EQ(client.ask(500)[0]["el"][0]["rid"], report["di"]); // one in seven leaves it
}
