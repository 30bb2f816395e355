// The practice server's armoury: what players wear, strengthen, store, buy and refine.
#include "practice/gear.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <set>

using namespace practice;

namespace {

// Keeps the whole answer, so a case can check what follows the status as well, as in "[0,300]".
std::string text(const Json::Value& value) {
    return writeJson(value);
}

// A lord in his armoury: one hero of level 30, and these pieces, with the ids from 101 on.
struct Armoury : PracticeLord {
    // The first hero becomes 24, and a copy of him with the same level is appended as 11. The rows
    // replace whatever the store house held and get their ids in order: {13, 7} gives 101 of row
    // 13 and 102 of row 7. Without rows it is empty.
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
                // A new piece is of level 1, with no wearer and no hidden attributes. A ddl of 0
                // means that it has its place; one that still waits for a place carries the time
                // until which it waits.
                Json::Value item = json::parse(R"({"lv": 1, "pn": 0, "ddl": 0, "egn": "", "rf": []})");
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
        // An unknown id gives a null value and no failure. Its members read as null and as the
        // number 0, so a wrong id is noticed at most by what the test expects of the piece.
        return {};
    }
};

} // namespace

TEST(PracticeEquipment, AnswersByItsRules) {
    Armoury armoury({13, 7, 8, 1013, 5001, 14, 1, 19});
    PracticeClient& client = armoury.client;
    // Read from the player and not written down, because a request to strengthen must name the
    // chance that is in force: 200 is answered with Changed.
    const int chance = armoury.state()["equip"]["mv"].asInt();
    // The cases run in order on one lord, and each finds what the earlier ones left. Hero 24 puts
    // on 101 in the first, so 11 can't have it and it can't be sold. The other seven pieces then
    // fill 7 places, which leaves no room to take 101 off. 102 is sold for 300 silver and is Gone
    // in the next case. A case moved or put in between can change the answers after it.
    const struct {
        // What is merged in isn't taken back afterwards: the 20 places given before the first sale
        // still count for the cases that follow. "{}" adds nothing.
        const char* with; // a part of the player before it, merged in
        RequestId request;
        std::string arguments;
        Heard answer;
    } cases[] = {
        {"{}", messages.putOn, "[24, 101]", Done},
        {"{}", messages.putOn, "[24, 101]", Done}, // a second tap
        {"{}", messages.putOn, "[11, 101]", PutOn::IsWorn},
        {"{}", messages.putOn, "[24, 104]", PutOn::LevelTooLow}, // for level 83
        {"{}", messages.putOn, "[24, 105]", Illegal},            // a banner
        {"{}", messages.putOn, "[24, 999]", PutOn::Gone},
        {"{}", messages.putOn, "[99, 102]", Illegal},
        {"{}", messages.putOn, "[24, \"102\"]", Illegal},
        {"{}", messages.takeOff, "[11, 101]", Illegal},
        {"{}", messages.takeOff, "[11, -1]", Illegal},
        {R"({"equip": {"stc": 7}})", messages.takeOff, "[24, 101]", Stow::NoRoom},
        {R"({"equip": {"stc": 20}})", messages.sellGear, "[[101]]", Illegal},
        {"{}", messages.sellGear, "[[102, 102]]", Illegal},
        {"{}", messages.sellGear, "[[102, 999]]", SellGear::Gone},
        {"{}", messages.sellGear, "[102]", Illegal},
        {"{}", messages.sellGear, "[[]]", "[0,0]"},
        {R"({"playerInfo": {"sl": 99999999}})", messages.sellGear, "[[102]]", SellGear::NoRoom},
        {R"({"playerInfo": {"sl": 0}})", messages.sellGear, "[[102]]", "[0,300]"},
        {"{}", messages.sellGear, "[[102]]", SellGear::Gone},
        {"{}", messages.sellPlainGear, "[]", "[0,1761]"}, // 103, 106 and 107
        {"{}", messages.collectGear, "[104]", Illegal},
        {"{}", messages.weaken, "[101]", Weaken::IsLowest},
        {"{}", messages.strengthen, "[101, 200, false]", Strengthen::Changed},
        {R"({"playerInfo": {"sl": 100}})", messages.strengthen,
         "[101, " + std::to_string(chance) + ", false]", Strengthen::NoSilver},
        {"{}", messages.strengthen, "[101, " + std::to_string(chance) + ", true]", Illegal},
        {R"({"playerInfo": {"gl": 4}})", messages.buyStorePlace, "[]", Pay::NoGold},
        {R"({"playerInfo": {"gl": 100}})", messages.buyStorePlace, "[]", Done},
        {"{}", messages.employMerchant, "[1]", Employ::Gone},
        {"{}", messages.employMerchant, "[0]", Employ::NoSilver},
        {"{}", messages.employFiveTimes, "[0]", Illegal},
        {"{}", messages.callMerchant, "[0]", Illegal},
        {"{}", messages.callMerchant, "[2000000000]", Illegal},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(nameOf(c.request) + c.arguments + c.with);
        armoury.edit([&](Json::Value& p) { merge(p, json::parse(c.with)); });
        EXPECT_EQ(text(client.ask(c.request, c.arguments)), c.answer);
    }
}

// Nobody becomes weaker by a better piece, and nobody makes silver by changing clothes.
TEST(PracticeEquipment, ABetterPieceTakesOverTheSmithsWork) {
    // In each case next is put on in place of worn. isTakenOver says whether the levels of both
    // pieces must change by that; where it is false, both must stay.
    constexpr struct {
        int worn, wornLevel, next, nextLevel;
        bool isTakenOver;
    } kCases[] = {
        {25, 102, 31, 1, true},                            // red, purple
        {1, 60, 31, 1, true},                              // from the poorest to the finest
        {3, 12, 9, 5, true},    {31, 100, 1019, 99, true}, // of the same quality
        {25, 60, 25, 1, true},                             // only its hidden attributes differ
        {31, 60, 25, 1, false},                            // a worse one
        {1, 20, 31, 19, false},                            // more has been done for the new one
    };
    World world({});
    Armoury armoury({1, 1});
    // Adds up what it costs to bring a piece to its level. The price at a level pays for the step
    // to the next, so level 5 counts the prices of 1 to 4, and level 1 counts nothing.
    const auto silverIn = [&](const Json::Value& item) {
        const Json::Value& row = world.table("eq_" + item["rid"].asString());
        int64_t silver = 0;
        for (int level = 1; level < item["lv"].asInt(); ++level)
            silver += ModelEquipmentDefine::getPrice(row["color"].asInt(), row["type"].asInt(), level);
        return silver;
    };
    const auto valueOf = [&](const Json::Value& item) {
        const auto piece = pieceOf(world.table("eq_" + item["rid"].asString()), item["lv"].asInt());
        return ModelEquipmentDefine::getMainAttributeValue(piece.color, piece.type, piece.initial,
                                                           piece.level);
    };
    for (const auto& c : kCases) {
        SCOPED_TRACE(std::to_string(c.worn) + " gives way to " + std::to_string(c.next));
        // Sets both pieces and the hero anew, so that no case depends on the exchange before it.
        // At level 150 he isn't refused for being too low.
        armoury.edit([&](Json::Value& p) {
            Json::Value& items = p["equip"]["el"];
            items[0]["rid"] = c.worn, items[0]["lv"] = c.wornLevel;
            items[1]["rid"] = c.next, items[1]["lv"] = c.nextLevel;
            p["general"]["agl"][0]["glv"] = 150;
            p["general"]["agl"][0]["ee"] = json::parse("[-1, -1, -1, -1, -1, -1]");
            // The old piece must lie in the place where the new one goes, or nothing would give
            // way: the third for row 3, the first for the others.
            p["general"]["agl"][0]["ee"][c.worn == 3 ? 2 : 0] = 101;
        });
        const Json::Value worn = armoury.item(101), next = armoury.item(102);
        EXPECT_EQ(armoury.client.ask(messages.putOn, "[24, 102]")[0], Done);
        const Json::Value before = armoury.item(101), now = armoury.item(102);
        EXPECT_EQ(now["lv"] != c.nextLevel, c.isTakenOver);
        EXPECT_EQ(before["lv"] != c.wornLevel, c.isTakenOver);
        // Both pieces are summed together, because the work may move from one to the other. Less
        // silver than before is accepted, more is not.
        EXPECT_LE(silverIn(before) + silverIn(now), silverIn(worn) + silverIn(next));
        // Compares strength only where the worn piece is above level 100, which is the first case
        // with its 102. The others pass by the first condition.
        EXPECT_TRUE(c.wornLevel <= 100 || valueOf(now) > valueOf(worn));
    }
}

TEST(PracticeEquipment, StrengthensAtTheShownChanceUpToTheArmourysLevel) {
    constexpr int kInARow = 12;
    Armoury armoury({13});
    PracticeClient& client = armoury.client;
    const int chance = client.ask(messages.gear)[0]["mv"].asInt();
    const std::string plain = "[101, " + std::to_string(chance) + ", false]";
    int level = 1, silver = 100000, tries = 0;
    // Ends at level 3, where the armoury's building allows no more, or after 30 tries. failed
    // counts the failures in a row, and a success sets it back to 0, which also brings back the
    // first chance.
    for (int failed = 0; tries < 30 && level < 3; ++tries) {
        const int likelier = client.ask(messages.gear)[0]["mv"].asInt();
        // Each failure in a row adds 15, up to 100: a chance of 60 would go to 75, 90 and then
        // 100.
        ASSERT_EQ(likelier, std::min(100, chance + 15 * failed)) << "whoever has failed has better chances";
        const std::string now = "[101, " + std::to_string(likelier) + ", false]";
        const int status = client.ask(messages.strengthen, now)[0].asInt();
        failed = status == 4 ? failed + 1 : 0;
        ASSERT_TRUE(status == 0 || (status == 4 && tries > 0)) << status << ": the first one is a lesson";
        // The price belongs to the level before the try, so it has to be taken off before level is
        // counted up below.
        silver -= ModelEquipmentDefine::getPrice(2, 0, level);
        EXPECT_EQ(client.pushed[messages.player][0]["sl"], silver); // lost also when it fails
        if (status == 0) {
            EXPECT_EQ(client.pushed[messages.gearChanged][1]["lv"], ++level);
        }
    }
    EXPECT_EQ(client.ask(messages.strengthen, plain)[0], Strengthen::BuildingTooLow);

    armoury.edit([&](Json::Value& p) {
        p["playerInfo"]["rg"] = 1000; // VIP 3
        p["playerInfo"]["sl"] = 9000000;
        // Each certain try costs one gold for every point that the chance lacks. After 3 tries at
        // a chance of 60, the other 9 would need 9 * 40 = 360. With the exact sum, the 0 expected
        // below also shows that the refused try cost nothing.
        p["playerInfo"]["gl"] = (kInARow - tries) * (100 - chance);
        p["castle"]["bl"][2]["lv"] = 20;
    });
    const std::string certain = "[101, " + std::to_string(chance) + ", true]";
    for (; tries < kInARow; ++tries)
        EXPECT_EQ(client.ask(messages.strengthen, certain)[0], Strengthen::DoneForGold);
    EXPECT_EQ(client.ask(messages.strengthen, certain)[0],
              Strengthen::Cooling); // ten minutes' work for the smiths
    EXPECT_EQ(armoury.state()["playerInfo"]["gl"], 0);

    armoury.edit([&](Json::Value& p) {
        p["playerInfo"]["gl"] = 10000;
        p["castle"]["bl"][2]["lv"] = 50;
        // Ends the wait that the twelve tries have brought, or the next one would be answered with
        // Cooling again.
        for (Json::Value& cooldown : p["cd"]["cl"]) cooldown["ft"] = 0;
    });
    // The bound of 60 ends the loop if the smiths never tire. Gold can't end it sooner: 60 tries
    // at no more than 100 each take at most 6000 of the 10000.
    int inARow = 0;
    while (inARow < 60 && client.ask(messages.strengthen, certain)[0] == 7) ++inARow;
    EXPECT_EQ(inARow, 30) << "a great armoury has more smiths";
}

// While the people rest, masters or smiths are there for a lord. Those who have just tired are not: he was
// told when they would rest.
TEST(PracticeEquipment, TiredSmithsRestAndTheMastersComeBack) {
    Armoury armoury({13});
    // Somebody rests only if lc is set and the time in ft still lies ahead. With lc false, seconds
    // may be left and more work is still taken.
    const auto isResting = [&](cooldowns::Id id) {
        const Json::Value all = armoury.state()["cd"]["cl"];
        return std::ranges::any_of(all, [&](const Json::Value& one) {
            return one["id"] == int(id) && one["lc"].asBool() && one["ft"].asInt64() > armoury.server.now();
        });
    };
    const int64_t now = armoury.server.now();
    armoury.edit([&](Json::Value& p) {
        Json::Value& all = p["cd"]["cl"] = Json::arrayValue;
        const auto wait = [&](cooldowns::Id id, int seconds, bool isResting) {
            Json::Value& one = all.append({});
            one["id"] = int(id);
            one["ft"] = Json::Int64(now + seconds);
            one["lc"] = isResting;
        };
        wait(cooldowns::Levy, 900, true);
        wait(cooldowns::HardTrain, 900, true);
        // 580 seconds are just short of the ten minutes after which the smiths rest, so a single
        // try tires them, whether it succeeds or fails.
        wait(cooldowns::Enhance, 580, false); // one more piece
    });
    const std::string chance = std::to_string(armoury.state()["equip"]["mv"].asInt());
    armoury.client.ask(messages.strengthen, "[101, " + chance + ", false]");
    EXPECT_TRUE(isResting(cooldowns::Enhance));
    // They had 900 seconds to wait and the test hasn't moved the clock, so it is the server that
    // has let them go.
    EXPECT_FALSE(isResting(cooldowns::HardTrain));
    EXPECT_NE(writeJson(armoury.state()["mails"]["in"]).find("your drill masters got up"), std::string::npos)
        << "he hears why";
}

TEST(PracticeEquipment, WashesAndDecides) {
    Armoury armoury({1013});
    PracticeClient& client = armoury.client;
    EXPECT_EQ(client.ask(messages.refine, "[101, 0]")[0], Illegal); // nothing to wash yet
    armoury.edit([](Json::Value& p) {
        p["playerInfo"]["rg"] = 20000;
        p["playerInfo"]["gl"] = 890;
    });
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(client.ask(messages.openAttribute, "[101]")[0],
                  i < 3 ? OpenAttribute::Done : OpenAttribute::Illegal)
            << i;
    EXPECT_EQ(client.ask(messages.refine, "[101, 1, [true, true, true]]")[0], Illegal);
    // A hidden attribute holds two pairs: the one from 0 counts, the one from 2 has just been
    // rolled and waits for a decision. It is "-1 -1" when there is nothing to decide.
    const auto pair = [](const Json::Value& values, Json::ArrayIndex from) {
        return values[from].asString() + " " + values[from + 1].asString();
    };
    // Serves both rounds, because the first one declines its roll and leaves the attributes as
    // they were. If "true" came first, the second round would need a newer copy.
    const Json::Value before = armoury.item(101)["rf"];
    for (const char* const isTaken : {"false", "true"}) {
        EXPECT_EQ(client.ask(messages.refine, "[101, 1, [true, false, true]]")[0], Done);
        const Json::Value found = client.pushed[messages.gearChanged][1]["rf"];
        EXPECT_EQ(client.ask(messages.refine, "[101, 0]")[0], Illegal); // decide first
        EXPECT_EQ(client.ask(messages.decideRefining, "[101, " + std::string(isTaken) + "]")[0], Done);
        const Json::Value after = client.pushed[messages.gearChanged][1]["rf"];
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
        // Two pieces are there already, so one place is free. The first purchase takes it, and the
        // five after it find none.
        p["equip"]["stc"] = 3;
    });
    // Whoever was sent for leaves after his visit.
    EXPECT_EQ(client.ask(messages.callMerchant, "[0]")[0], Done);
    EXPECT_EQ(text(client.pushed[messages.merchants][0]["mil"]), "[0,2,10]");
    EXPECT_EQ(client.ask(messages.callMerchant, "[0]")[0], Illegal);
    const Json::Value found = client.ask(messages.employMerchant, "[2]");
    EXPECT_EQ(client.pushed[messages.gearChanged][0], found[1]);
    EXPECT_EQ(client.pushed[messages.gearChanged][1]["ddl"], 0);
    EXPECT_EQ(client.ask(messages.employMerchant, "[2]")[0], Employ::Gone);

    // Five at once, and no place is left: they wait for a day.
    const Json::Value five = client.ask(messages.employFiveTimes, "[10]")[1];
    ASSERT_EQ(five.size(), 5);
    const std::string first = "[" + five[0].asString() + "]";
    EXPECT_EQ(client.ask(messages.putOn, "[24, " + five[0].asString() + "]")[0], PutOn::Gone);
    EXPECT_EQ(client.ask(messages.collectGear, first)[0], Stow::NoRoom);
    armoury.edit([](Json::Value& p) { p["playerInfo"]["sl"] = 0; }); // or no room would be left for more
    // Frees one place, which the first of the five then takes. The other four go on waiting, and
    // their prices make up worth.
    EXPECT_EQ(client.ask(messages.sellGear, "[[101]]")[0], Done);
    EXPECT_EQ(client.pushed[messages.gearGone], json::parse("[101]"));
    EXPECT_EQ(client.ask(messages.collectGear, first)[0], Done);
    int64_t worth = 0;
    for (const Json::Value& id : five) {
        const Json::Value item = armoury.item(id.asInt());
        if (id == five[0]) continue;
        EXPECT_GT(item["ddl"].asInt64(), armoury.server.now());
        worth += World({}).table("eq_" + item["rid"].asString())["sellPrice"].asInt();
    }
    const int64_t silver = armoury.state()["playerInfo"]["sl"].asInt64();
    // Lets the day run out. The four that wait are sold, and three pieces stay: 102, the one from
    // merchant 2 and the one collected.
    armoury.server.jump(double(kDay));
    ASSERT_TRUE(client.hears(messages.gearGone));
    const Json::Value player = armoury.state();
    EXPECT_EQ(player["equip"]["el"].size(), 3);
    EXPECT_EQ(player["playerInfo"]["sl"], silver + worth);
}

// One message holds less than a full store house and what ten heroes wear.
TEST(PracticeEquipment, IsToldInPiecesWhenThereIsMuch) {
    Armoury armoury(std::vector<int>(400, 13));
    EXPECT_EQ(armoury.client.ask(messages.gear)[0]["el"].size(), 150);
    std::set<int> ids;
    for (const int more : {150, 100}) {
        ASSERT_TRUE(armoury.client.hears(messages.moreGear));
        const Json::Value told = armoury.client.pushed[messages.moreGear];
        EXPECT_EQ(told[0].size(), more);
        EXPECT_EQ(told[1], true);
        for (const Json::Value& item : told[0]) ids.insert(item["id"].asInt());
    }
    // The set drops repeats, so 250 ids mean that no piece was told twice. The ids end at 500;
    // with 251 as the lowest, these are exactly the pieces after the first 150.
    EXPECT_EQ(ids.size(), 250);
    EXPECT_EQ(*ids.begin(), 251);
}

TEST(PracticeEquipment, WinsABattleThatWasLost) {
    Armoury armoury({13, 14, 15, 16, 17, 18, 13, 14, 15, 16, 17, 18});
    PracticeClient& client = armoury.client;
    armoury.edit([](Json::Value& p) {
        for (Json::Value& item : p["equip"]["el"]) item["lv"] = 10;
        p["formation"]["fl"][0] = json::parse("[11, 24, -1, -1, -1, -1, -1, -1, -1]");
        p["playerInfo"]["gs"] = 1000;
        p["playerInfo"]["sn"] = 9000;
        p["campaign"] = json::parse(R"([{"mid": 1, "dai": [{"id": 2009, "sl": 1}]}])");
    });
    // The attack is answered with Done whether it is won or lost, so the outcome is read from
    // armyBeaten, once the report has come.
    const auto wins = [&] {
        EXPECT_EQ(client.ask(messages.attackArmy, "[1, 2010, false, false]")[0], Done);
        EXPECT_TRUE(client.hears(messages.battleReport));
        return client.pushed.contains(messages.armyBeaten);
    };
    EXPECT_FALSE(wins());
    for (int id = 101; id <= 112; ++id) {
        const int hero = id < 107 ? 11 : 24;
        EXPECT_EQ(client.ask(messages.putOn, "[" + std::to_string(hero) + ", " + std::to_string(id) + "]")[0],
                  0);
        EXPECT_EQ(client.pushed[messages.gearChanged][1]["egn"], hero == 11 ? "Ma Dai" : "Ma Chao");
        // Rows 13 to 18 fill the places 0 to 5 in order. Piece 109, of row 15, goes to (109 - 101)
        // % 6 = 2.
        EXPECT_EQ(client.pushed[messages.heroChanged][1]["ee"][(id - 101) % 6], id);
    }
    EXPECT_TRUE(wins());
}

TEST(PracticeEquipment, LiesOnTheBattlefieldNowAndThen) {
    Armoury armoury;
    PracticeClient& client = armoury.client;
    Json::Value report;
    // The report is null at first, which reads as 0, so the loop begins. At one chance in seven,
    // sixty battles without a find come about once in ten thousand series.
    for (int battle = 0; battle < 60 && report["di"].asInt() < 1; ++battle) {
        // Puts the lord back before each battle, so that army 1004 can be fought again and no wait
        // or want of supplies stops him.
        armoury.edit([](Json::Value& p) {
            p["formation"]["fl"][0][1] = 24;
            p["general"]["agl"][0]["glv"] = 150;
            p["playerInfo"]["jl"] = 9;
            p["playerInfo"]["sn"] = 9000;
            p["cd"]["cl"] = Json::arrayValue;
            p["campaign"] = json::parse(R"([{"mid": 0, "dai": [{"id": 1003, "sl": 1}]}])");
        });
        ASSERT_EQ(client.ask(messages.attackArmy, "[0, 1004, false, false]")[0], Done);
        ASSERT_TRUE(client.hears(messages.battleReport));
        client.get(
            armoury.server.url("/reports/br_temp/" + client.pushed[messages.battleReport][1].asString()));
        report = client.json();
        // The loop ends with the first find, so there is one piece if this report names one, and
        // none before.
        EXPECT_EQ(armoury.state()["equip"]["el"].size(), report["di"].asInt() > 0);
    }
    EXPECT_EQ(client.ask(messages.gear)[0]["el"][0]["rid"], report["di"]); // one in seven leaves it
}
