// Sieges, played by taps: a legion signs up, gathers, is encouraged, fights, and levies what it has won.
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelSeigeCity.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

using namespace engine;

namespace {

// Tags by which pressButton() finds the form's two buttons; the table of refusals below also
// chooses between them with these.
constexpr int kLevy = 80, kAttack = 81; // buttons

// He leads one of the realm's legions.
class Leader : public Traveller {
public:
    // The purse must cover what is spent later: 10 gold and 220 merit for encouragement.
    explicit Leader(Size shape = kShapes[0], int office = 0) : Traveller(shape, 40) {
        join(kLegion, office);
        own("playerInfo", "gl", 100);
        own("playerInfo", "jg", 5000);
    }
    // Changes the first player in the server's document, not the client's model, so the news has
    // to travel before a test can build on it.
    void join(int legion, int office) {
        server.edit([=](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["legionId"] = legion;
            player["legion"]["si"]["lo"] = office;
        });
        // Waits until the client agrees: a name for a legion above 0, an empty name for 0. If only
        // the office changes, the name already fits and this returns at once.
        EXPECT_TRUE(patiently([this, legion] { return (legion > 0) == !name().empty(); }));
    }
    std::string name() const { return gameWorld()->getModelPlayerInfo()->getLegionName(); }
    void pressButton(int tag) {
        rest();
        host.stage.tap(host.stage.find(tag));
        rest();
    }
    // Finds the price by its text and taps 50 below the middle of that label: a label centred at
    // (200, 300) is tapped at (200, 250).
    void encourage(const std::string& price) { // its button lies below
        rest();
        host.stage.tap(host.stage.find(price)->getWorldBox().centre() - Point{0, 50});
        rest();
    }
    // The sum of the three kinds, so a caller need not know which of them an encouragement has
    // raised.
    int boosts() const {
        const ModelSeigeBoost* own = gameWorld()->getModelSeigeBoost();
        return own->getAttackAddNum() + own->getDefendAddNuM() + own->getLianShengAddNum();
    }
    // Asked of the world anew at each call, so a test reads the model as it stands then.
    const ModelSeigeCity& siege() const { return *gameWorld()->getModelSeigeCity(); }

    // kCity is a number here but a key in the server's document, hence std::to_string() wherever a
    // siege is looked up: 0 becomes "0".
    static constexpr int kLegion = 3, kCity = 0;
};

} // namespace

// One day from sign-up at 14:00 through gathering at 20:05 and battle at 20:15 to the city's fate
// at 20:37, once for each screen shape with a new player. Each step needs the one before: the room
// opens in the evening because the legion signed up in the afternoon.
TEST(WorldSiege, isSignedUpFoughtWatchedAndLevied) {
    for (const Size shape : kShapes) {
        Leader player(shape);
        const std::string legion = player.name();
        player.wait(14, 0);
        player.tapSiege(player.kCity);
        EXPECT_TRUE(player.sees("SeigeCityForm_SiegeCondition"));
        player.save("siege_day");
        player.pressButton(kAttack);
        player.save("siege_sign_up");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("SeigeCityForm_SuccessRegistration"));
        EXPECT_TRUE(player.reads(legion));
        player.save("siege_signed_up");
        player.host.stage.back();

        player.wait(20, 5);
        // Keeps the first sign-up and drops the rest. In the first shape the city also has no
        // holder (0), so the player's legion must end up with it; in the others legion 11 holds it
        // and the outcome stays open.
        player.server.edit([&](Json::Value& document) { // nobody comes after them
            Json::Value& siege = document["realm"]["sieges"][std::to_string(player.kCity)];
            siege["tonight"]["by"].resize(1);
            siege["ol"] = shape == kShapes[0] ? 0 : 11;
        });
        player.tapSiege(player.kCity);
        player.save("siege_evening");
        player.pressButton(kAttack);
        EXPECT_TRUE(player.sees("SeigeTeamView_Quit"));
        player.save("siege_room");
        const int gold = player.number("gl"), merit = player.number("jg");
        player.encourage("10 Gold");
        EXPECT_TRUE(player.patiently([&] { return player.boosts() > 0; }));
        // Compared without waiting: by the time the boosts show, the price must be gone too, so
        // 100 gold has become 90.
        EXPECT_EQ(player.number("gl"), gold - 10);
        player.host.stage.save("siege_cheer");
        player.encourage("220 Merit");
        // Only the payment is checked here, 5000 merit becoming 4780, not whether the boosts rose
        // again.
        EXPECT_TRUE(player.patiently([&] { return player.number("jg") == merit - 220; }));
        player.save("siege_encouraged");

        // Noted before the invented messages below, which reach the client alone. Entering the
        // room again must bring back this number.
        const int boosts = player.boosts();
        receiveArguments(messages.boostSiege, "[0, 2147483647]"); // a server that talks nonsense
        EXPECT_TRUE(player.sees("TipMgr_IllegalOpt"));
        // Boosts this high must make the client refuse the next encouragement and say so.
        receiveArguments(messages.siegeBoosts,
                         R"([0, {"aa": 1000000000, "da": 1000000000, "wa": 1000000000}])");
        player.encourage("10 Gold");
        EXPECT_TRUE(player.sees("SeigeTeamView_InspiredHighestState"));

        player.rest();
        player.host.stage.back(); // leaves the room, but not the map, however often he presses
        EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees(text("SeigeTeamView_Quit")); }));
        // A second press, now with the room closed. That the city can be tapped on the next line
        // shows the map is still there.
        director().keyBack();
        player.tapSiege(player.kCity);
        player.pressButton(kAttack);
        EXPECT_TRUE(player.sees("SeigeTeamView_Quit"));
        player.rest();
        EXPECT_EQ(player.boosts(), boosts);
        player.wait(20, 14);
        player.pass(16); // until it looks again who has come
        player.save("siege_gathered");

        player.wait(20, 15);
        EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("MultiFightView_Result")); }));
        player.pass(4);
        player.save("siege_battle");
        player.press("MultiFightView_Result");
        player.save("siege_result");
        player.press("FightView_Btn_Back");
        player.pass(2);

        const std::string tonight = text("Evening_Tonight");
        EXPECT_TRUE(player.reads(tonight));
        player.wait(20, 37);
        player.pass(60); // until it looks again
        EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees(tonight); }));
        player.save("siege_map");
        player.tapSiege(player.kCity);
        player.save("siege_after");
        if (shape != kShapes[0]) continue; // those legions may hold what they have
        EXPECT_EQ(player.siege().getOccuppyingLegionName(), legion);
        // Noted before the levy. The count of levies falls to 0 first, and then the silver must
        // have grown; a second press finds nothing left and is told so.
        const int silver = player.number("sl");
        player.pressButton(kLevy);
        EXPECT_TRUE(player.patiently([&] { return player.siege().getTaxNum() == 0; }));
        EXPECT_GT(player.number("sl"), silver);
        player.save("siege_levied");
        player.pressButton(kLevy);
        EXPECT_TRUE(player.sees("SeigeCityForm_TodayTaxedRunOut"));
    }
}

// The first battle ends while he looks at the city's form: it names the new holder, not the old one until the
// next.
TEST(WorldSiege, hearsTheTruthAtTheStroke) {
    constexpr int kStrong = 2;
    Leader player;
    player.wait(20, 14);
    // No holder, and another legion in the first place, so the name before the battle is empty and
    // the name after it can only come from the fight.
    player.server.edit([&](Json::Value& document) {
        Json::Value& siege = document["realm"]["sieges"][std::to_string(player.kCity)];
        siege["ol"] = 0;
        siege["tonight"]["by"][0] = kStrong;
    });
    player.tapSiege(player.kCity);
    EXPECT_EQ(player.siege().getOccuppyingLegionName(), "");
    // Seconds: 20:14 and 65 of them make 20:15:05, just past the stroke. The form stays open and
    // is not tapped again.
    player.pass(65);
    player.rest();
    EXPECT_EQ(player.siege().getOccuppyingLegionName(), "Bronze Sparrows");
}

// The day turns at 5:00 here: 4:58 and 130 seconds make 5:00:10. The levy used up before must be
// back without the form being opened again.
TEST(WorldSiege, leviesAnewWhenTheDayBegins) {
    Leader player;
    player.wait(4, 58);
    player.server.edit([&](Json::Value& document) {
        document["realm"]["sieges"][std::to_string(player.kCity)]["ol"] = player.kLegion;
        (*document["players"].begin())["siegeLevied"] = true;
    });
    player.tapSiege(player.kCity);
    EXPECT_EQ(player.siege().getTaxNum(), 0);
    player.pass(130);
    player.rest();
    EXPECT_EQ(player.siege().getTaxNum(), 1);
}

// The levy button is never pressed: the form itself must give the reason as soon as it opens, and
// change it when the reason passes.
TEST(WorldSiege, tellsWhyNobodyLeviesBeforeHeTries) {
    Leader player;
    // Gives his legion the city, clears tonight's sign-ups so that no battle interferes, and sets
    // since when he belongs to the legion.
    const auto edit = [&](int64_t since) {
        player.server.edit([&](Json::Value& document) {
            Json::Value& siege = document["realm"]["sieges"][std::to_string(player.kCity)];
            siege["ol"] = player.kLegion;
            siege["tonight"]["by"] = Json::arrayValue;
            (*document["players"].begin())["legionSince"] = Json::Int64(since);
        });
    };
    player.wait(20, 34);
    edit(0);
    player.tapSiege(player.kCity);
    EXPECT_TRUE(player.reads(text("SeigeCityForm_CorpsCannotTaxed", "20:36")));
    player.save("siege_no_levy");
    // From 20:34 this leads to 20:36:10, past the time the form has just named.
    player.pass(130);
    EXPECT_TRUE(player.reads(text("SeigeCityForm_RemainingTaxingTimes", "1"))) << "it follows the clock";
    // The answer is about city 1 while the form shows city 0, so its holder must not appear.
    receiveArguments(messages.siege, R"([0, {"rid": 1, "ol": "Tigers"}])"); // another window has asked
    EXPECT_FALSE(player.host.stage.sees("Tigers"));
    player.host.stage.back();
    // A large value makes him a newcomer. The shift needs the 64-bit type, as 2^40 does not fit
    // into 32 bits. The form was closed first, so that it opens on the new state.
    edit(int64_t(1) << 40);
    player.tapSiege(player.kCity);
    EXPECT_TRUE(player.sees("SeigeCityForm_YouJoinArmyNotYet6"));
}

// Each row prepares one obstacle, opens the city, presses a button and expects the words for it.
// Rows build on what earlier ones left behind, such as legion, office and campaign, so their order
// matters.
TEST(WorldSiege, tellsWhyItIsNotTheTimeOrThePlace) {
    Leader player;
    // This and the next three return a closure for the table, which runs only when its row's turn
    // comes. They copy their arguments, since the outer call is long over by then.
    const auto legion = [&](int id, int office) {
        return [&player, id, office] { player.join(id, office); };
    };
    const auto level = [&](int level) {
        return [&player, level] {
            Json::Value answer = json::parse(R"([{"ai": -1, "ji": {"id": 3}, "si": {"lo": 0}}])");
            answer[0]["ji"]["lv"] = level;
            player.server.answer(messages.legion, level ? answer : Json::Value());
        };
    };
    const auto campaign = [&](int step) { return [&player, step] { player.own("playerInfo", "gs", step); }; };
    // Keeps bare pointers, so the strings behind them must outlive the loop; own and storming do.
    const auto attackers = [&](const char* names, const char* holder = "") {
        return [&player, names, holder] {
            Json::Value answer = json::parse(R"([0, {"al": [12, 11]}])");
            answer[1]["rid"] = player.kCity;
            answer[1]["an"] = json::parse(names);
            answer[1]["ol"] = holder;
            player.server.answer(messages.siege, answer);
        };
    };
    // Taken before the first row removes him from his legion, after which name() would be empty.
    const std::string own = player.name(), storming = "[\"" + own + "\", \"\"]";
    const struct {
        const char* what;
        int hour, minute, button;
        std::function<void()> prepare;
        const char *says, *whom = "";
    } cases[] = {
        {"no legion", 13, 0, kAttack, legion(0, 6), "SeigeCityForm_OnlyArmyChiefWarlordAttack"},
        {"no legion's city", 13, 0, kLevy, legion(0, 6), "SeigeCityForm_CityCapturedCanntTaxed"},
        {"no leader", 13, 5, kAttack, legion(player.kLegion, 2), "SeigeCityForm_OnlyArmyChiefWarlordAttack"},
        {"somebody else's city", 13, 5, kLevy, legion(player.kLegion, 0),
         "SeigeCityForm_CityCapturedCanntTaxed"},
        {"a small legion", 13, 10, kAttack, level(9), "SeigeCityForm_MoreThan10"},
        {"not so far yet", 13, 15, kAttack, [&] { level(0)(), campaign(2000)(); },
         "SeigeCityForm_PleaseDefeatedXX", "Li Jue"},
        {"two others before him", 13, 20, kAttack,
         [&] { campaign(8000)(), attackers(R"(["Wolves", "Cranes"])")(); },
         "SeigeCityForm_LaunchedAttack2ChangeCity"},
        {"signed up before", 13, 25, kAttack, attackers(storming.c_str()),
         "SeigeCityForm_LaunchedAttacksXCity"},
        {"his own", 13, 30, kAttack, attackers(R"(["", ""])", own.c_str()), "SeigeCityForm_CapturedCity"},
        {"late", 20, 40, kAttack, [] {}, "SeigeCityForm_SpringAutumnAttack"},
        {"early", 11, 50, kAttack, [] {}, "SeigeCityForm_SpringAutumnAttack"},
        {"winter", 15, 0, kAttack, [&] { player.server.jump(2 * 86400); },
         "SeigeCityForm_SpringAutumnAttack"},
        {"no legion in winter", 15, 5, kAttack, legion(0, 6), "SeigeCityForm_OnlyArmyChiefWarlordAttack"},
    };
    for (const auto& [what, hour, minute, button, prepare, says, whom] : cases) {
        SCOPED_TRACE(what);
        prepare();
        player.wait(hour, minute);
        player.pass(3); // earlier words are gone
        player.tapSiege(player.kCity);
        const std::string words = text(says);
        // Cuts a text at its first placeholder and adds the name: "Defeat %s first" with "Li Jue"
        // gives "Defeat Li Jue". Without a placeholder find() returns npos and the whole text
        // remains.
        const std::string beginning = words.substr(0, words.find('%')) + whom;
        // The words must be absent before the press, or finding them afterwards would prove
        // nothing.
        EXPECT_FALSE(player.host.stage.sees(beginning));
        // Nor may the form invite him to sign up when the press is going to refuse him.
        EXPECT_FALSE(button == kAttack && player.host.stage.sees(text("SeigeCityForm_MaySignUp")));
        player.pressButton(button);
        EXPECT_TRUE(player.reads(beginning));
        player.host.stage.back();
    }
}

// He enters the room, then starts over and does not enter it again; the battle at 20:15 must find
// him all the same.
TEST(WorldSiege, reachesWhoeverHasBegunAnewMeanwhile) {
    Leader player;
    player.wait(20, 5);
    player.server.edit([&](Json::Value& document) {
        document["realm"]["sieges"][std::to_string(player.kCity)]["tonight"]["by"][0] = player.kLegion;
    });
    player.tapSiege(player.kCity);
    player.pressButton(kAttack);
    EXPECT_TRUE(player.sees("SeigeTeamView_Quit"));
    player.comeBack();
    player.wait(20, 15);
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("MultiFightView_Result")); }));
}

TEST(WorldSiege, needsHeroesAndStandsALostReport) {
    Leader player;
    player.wait(20, 5);
    // Kept before the places are emptied with -1, to be given back further down.
    const Json::Value formation = player.has("formation", "fl");
    player.server.edit([&](Json::Value& document) {
        document["realm"]["sieges"][std::to_string(player.kCity)]["tonight"]["by"][0] = player.kLegion;
        for (Json::Value& hero : (*document["players"].begin())["formation"]["fl"][0]) hero = -1;
    });
    player.tapSiege(player.kCity);
    player.pressButton(kAttack);
    EXPECT_TRUE(player.sees("SeigeCityForm_PleaseLineup"));
    player.save("siege_line_up");
    player.press("SeigeCityForm_Lineup");
    player.pass(1);
    player.save("siege_formation");
    player.host.stage.back();

    player.own("formation", "fl", formation);
    // The client must know of the heroes before the taps below, or they would meet the same
    // refusal again.
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelFormation()->getHeroNum() > 0; }));
    // Taps without the rests of pressButton(), so the second and third may come before the first
    // is answered.
    for (int i = 0; i < 3; ++i) player.host.stage.tap(player.host.stage.find(kAttack)); // in a hurry
    EXPECT_TRUE(player.sees("SeigeTeamView_Quit"));
    // Announces a report that cannot be had. The player must get a message and be taken out of the
    // room, not left waiting in it.
    player.server.push(messages.battleReport, json::parse(R"([7, "k404", 300])"));
    EXPECT_TRUE(player.sees("FightMgr_NullTips"));
    EXPECT_FALSE(player.host.stage.sees(text("SeigeTeamView_Quit")));
    player.tapSiege(player.kCity); // the map is there again
    EXPECT_TRUE(player.sees("SeigeCityForm_CorpsAttackTheCity"));
}
