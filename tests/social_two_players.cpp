// Two players on one server, each with his own game: whatever one does, the other sees.
#include "practice/world.h"
#include "tests/players/neighbour.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Point kChat{60, 20}, kWords{406, 36}, kLetters{346, 562};

// Both of them have come some way, and live round the same city.
void letGrow(practice::Server& server) {
    server.edit([](Json::Value& document) {
        for (Json::Value& player : document["players"]) {
            player["castle"]["bl"][0]["lv"] = 35;
            Json::Value& info = player["playerInfo"];
            info["gs"] = 8000;
            info["cid"] = 102;
            info["jg"] = 1000;
            info["sl"] = 100000;
        }
    });
}

class Zhao : public Player {
public:
    Zhao() {
        start();
        play("Zhao");
    }
    void back() {
        rest();
        host.stage.back();
    }
};

// By the places of the tabs: their names stand in the lines, too.
enum Tab { All, World, Kingdom, City, Legion, Whisper };
constexpr Point placeOf(int tab) {
    return {80 + 142 * float(tab), 600};
}

template <class Who>
void say(Who& who, Tab tab, const std::string& words) {
    who.tapAt(placeOf(tab));
    who.write(kWords, words);
    who.press("ChatRoomView_Btn_Send");
    EXPECT_TRUE(who.reads(words));
    who.tapAt(placeOf(All));
}

} // namespace

TEST(SocialTwoPlayers, speakWriteAndServeInOneLegion) {
    Zhao zhao;
    Neighbour liu(zhao.server, "Liuyan");
    letGrow(zhao.server);
    zhao.rest();

    // One founds a legion, and the other joins it.
    zhao.tapNamed("legion");
    zhao.press("legion_legionFound");
    zhao.write({455, 364}, "Otters");
    zhao.press("Common_Comfirm");
    ASSERT_TRUE(zhao.sees("LegionListNode_BuildSuccessful"));
    liu.pass(3);
    liu.tapNamed("legion");
    liu.save("two_players_legions");
    for (int i = 0; i < 3 && !liu.reads("Otters"); ++i) liu.drag({480, 200}, {480, 500});
    liu.tap("Otters");
    liu.press("legion_legionApplyIn");
    liu.write({480, 294}, "I can swim");
    liu.press("Common_Comfirm");
    ASSERT_TRUE(liu.sees("LegionListNode_WaitForAudit"));
    zhao.press("legion_legionApplyInfo");
    EXPECT_TRUE(zhao.reads("I can swim"));
    zhao.press("legion_legionApplyAgree");
    EXPECT_TRUE(zhao.sees("LegionApplicantListNode_PassApply"));
    ASSERT_TRUE(liu.sees("legion_legionTechnology")) << "he is one of them";
    zhao.back();
    liu.back();

    // They hear each other in every channel.
    zhao.tapAt(kChat);
    liu.tapAt(kChat);
    constexpr std::pair<Tab, const char*> kSpeeches[] = {
        {World, "All under heaven"}, {Kingdom, "Men of Wei"}, {City, "Neighbours"}, {Legion, "Otters all"}};
    for (const auto& [tab, words] : kSpeeches) {
        say(zhao, tab, words);
        ASSERT_TRUE(liu.reads(words));
        const std::string answer = words + std::string("? Here I am");
        say(liu, tab, answer);
        EXPECT_TRUE(zhao.reads(answer));
    }

    // A name leads to its profile, and from there to a whisper that is answered.
    zhao.tap("Liuyan:");
    EXPECT_TRUE(zhao.reads("Otters")) << "his legion";
    zhao.save("two_players_profile");
    zhao.press("PlayerDetailInfoView_Whisper");
    zhao.write(kWords, "Between us");
    zhao.press("ChatRoomView_Btn_Send");
    EXPECT_TRUE(liu.reads("Between us"));
    say(liu, Whisper, "Nobody else hears it");
    EXPECT_TRUE(zhao.reads("Nobody else hears it"));
    zhao.save("two_players_chat");
    zhao.back();
    liu.back();

    // Letters arrive, whoever is busy with something else.
    liu.tapAt(kLetters);
    liu.press("MailView_WriteLetter");
    liu.write({670, 484}, "Zhao");
    liu.write({689, 274}, "Meet me at the ford.");
    liu.press("Common_Send");
    EXPECT_TRUE(liu.sees("MailView_SendSuccess"));
    zhao.tapAt(kLetters);
    zhao.tap("Meet me at the ford");
    zhao.save("two_players_mail");
    zhao.press("MailView_Reply");
    zhao.write({689, 274}, "Which one?");
    zhao.press("Common_Send");
    EXPECT_TRUE(zhao.sees("MailView_SendSuccess"));
    liu.back();
    liu.tapAt(kLetters);
    EXPECT_TRUE(liu.reads("Which one?"));
    liu.save("two_players_answer");
    liu.back();

    // Each is somebody in the other's world.
    zhao.server.edit([](Json::Value& document) { document["realm"]["ladder"]["places"]["2"] = 1001; });
    liu.tapNamed("arena");
    liu.press("ArenaView_ViewArmory");
    EXPECT_TRUE(liu.reads("Zhao")) << "one of the best";
    liu.save("two_players_ranking");
    zhao.tap("Liuyan"); // who has written
    zhao.tap("district");
    EXPECT_TRUE(zhao.reads("Liuyan")) << "his castle";
    zhao.save("two_players_castle");
}
