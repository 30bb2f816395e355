// The legion's window: its list, founding and leaving, and the player's own legion at a glance.
#include "Classes/models/ModelLegion.h"
#include "Classes/ui/ProfileLink.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/players/traveller.h"

using namespace engine;

namespace {

// A lord of Wei who can afford a legion.
struct Founder : Traveller {
    explicit Founder(Size shape = kShapes[0]) : Traveller(shape) {
        fill("jg", 1000);
        fill("gl", 1000);
    }
    void open() {
        ActiveOption::openLegion();
        rest();
    }
    // Drags the list on by 100 until the name is on the screen, 60 times at most, so that a
    // missing legion ends the loop instead of hanging the test. The second between two drags gives
    // a further page time to arrive.
    void goTo(const std::string& legion) { // down the list
        const Point middle = adapterGetScreenCenter();
        for (int i = 0; i < 60 && !host.stage.sees(legion); ++i) {
            host.stage.drag(middle, middle + Point{0, 100});
            pass(1);
        }
        rest();
    }
    // The place is taken once and then hammered, so later taps hit whatever has come there after
    // the first. The tests use this to show that the next button or question isn't set off by
    // them.
    void hammerOn(const char* key) {
        rest();
        hammer(host.stage.find(text(key))->getWorldBox().centre());
        rest();
    }
    // Judged by what the window offers to members, so the window has to be open. Like hasWord() it
    // looks once and doesn't wait, hence the until() around it where news from the server must
    // arrive first.
    bool isMember() { return host.stage.sees(text("legion_legionTechnology")); }
    bool hasWord(const char* key) { return host.stage.sees(text(key)); }
};

constexpr char kYes[] = "Common_Comfirm";

// Legions from one number to another, of so many.
Json::Value page(int first, int last, int total) {
    // Index 3 holds the total and index 4 the legions of this page, both ends included: page(51,
    // 100, 120) gives 50 legions of 120. append() returns the new element itself, so the fields
    // below are written straight into the message.
    Json::Value msg = json::parse("[0, 0, 0, 0, []]");
    msg[3] = total;
    for (int id = first; id <= last; ++id) {
        Json::Value& legion = msg[4].append(Json::objectValue);
        legion["id"] = id;
        legion["na"] = "Legion " + std::to_string(id);
        legion["dc"] = "We are " + std::to_string(id);
    }
    return msg;
}

} // namespace

TEST(SocialLegion, isAppliedToFoundedChangedAndLeft) {
    for (const Size shape : kShapes) {
        Founder player(shape);
        player.open();
        EXPECT_TRUE(player.reads("Eastern Torch"));
        EXPECT_FALSE(player.isMember());
        player.save("legion_list");

        player.tap("Eastern Torch"); // of Wu, below those of his own kingdom
        EXPECT_TRUE(player.reads("Somebody must light the way."));
        player.press("legion_legionApplyIn");
        EXPECT_TRUE(player.sees("LegionListNode_ApplyLegionInSaveCountry"));
        player.tap("Frost Gate");
        player.press("legion_legionApplyIn");
        player.save("legion_apply");
        // One character more than the 40 that are allowed. The dialog stays open after the
        // refusal, and the next words go into the same field.
        player.write({480, 294}, std::string(41, 'x'));
        player.press(kYes);
        EXPECT_TRUE(player.sees("LegionApplyInLayer_DeclarationCanNotMT40"));
        player.write({480, 294}, "I bring my own spear");
        player.server.answer(messages.applyToLegion, json::parse("[4]"));
        player.press(kYes);
        EXPECT_TRUE(player.sees("TipMgr_legion_apply_resp41"));
        player.server.answer(messages.applyToLegion, Json::nullValue);
        player.press("legion_legionApplyIn"); // with the same words
        player.press(kYes);
        EXPECT_TRUE(player.sees("LegionListNode_WaitForAudit"));
        EXPECT_FALSE(player.host.stage.sees(text("legion_legionFound")));
        EXPECT_TRUE(player.reads(text("LegionListNode_Waiting", "Frost Gate")));
        EXPECT_TRUE(player.reads("Cold hands, warm hearts.")) << "mottos can be read meanwhile";
        player.save("legion_applied");
        player.hammerOn("legion_legionApplyCancel");
        EXPECT_TRUE(player.sees("LegionListNode_CancelSuccess"));
        EXPECT_FALSE(player.hasWord(kYes)) << "the button that has come to its place is another one";

        player.hammerOn("legion_legionFound");
        player.save("legion_found");
        player.write({455, 364}, "Geese");
        player.write({455, 294}, "We honk.");
        player.hammerOn(kYes);
        EXPECT_TRUE(player.sees("LegionListNode_BuildSuccessful"));
        // 1000 less 500: however often he tapped, he has paid for one founding.
        EXPECT_EQ(player.number("jg"), 500);
        player.save("legion_founded");

        player.press("legion_legionInfo");
        EXPECT_TRUE(player.reads("We honk."));
        EXPECT_TRUE(player.reads("Geese"));
        // The legion's page is already open when this comes, and has to tell of the city without
        // being opened again.
        player.server.push(messages.siege, json::parse(R"([0, {"rid": 2, "ol": "Geese"}])"));
        EXPECT_TRUE(player.reads("holds Xiapi"));
        player.save("legion_info");
        player.press("legion_legionModifyDE");
        player.save("legion_declare");
        player.write({480, 320}, "We honk louder.");
        player.press(kYes);
        EXPECT_TRUE(player.sees("LegionDetailInfoNode_ModfySuccess"));
        EXPECT_TRUE(player.reads("We honk louder."));
        player.press("legion_legionModifyName");
        player.save("legion_rename");
        player.write({480, 330}, "Swans");
        // Hammering brings up the question but mustn't answer it as well. The second Yes is a tap
        // of its own.
        player.hammerOn(kYes);
        EXPECT_TRUE(player.sees("LegionDetailInfoNode_ComfirmModfyName"));
        player.press(kYes);
        EXPECT_TRUE(player.sees("LegionDetailInfoNode_ModfyLegionNameSuccess"));
        player.press("legion_legionUpdate");
        EXPECT_TRUE(player.reads(text("LegionUpdateLayer_ComfirmUpgrade", "2", "100")));
        player.press(kYes);
        EXPECT_TRUE(player.sees("LegionDetailInfoNode_UpgradeSuccess"));
        player.save("legion_raised");

        player.press("legion_legionList");
        player.goTo("Swans"); // the youngest one stands last
        player.tap("Swans");
        player.press("legion_legionExit");
        // For him who founded it, leaving means dismissing the legion. The question says so, and
        // afterwards the name has to be gone from the list.
        EXPECT_TRUE(player.sees("LegionListNode_ComfirmDismissLegion"));
        player.press(kYes);
        EXPECT_TRUE(player.sees("LegionListNode_ExitSuccess"));
        EXPECT_FALSE(player.isMember());
        player.rest();
        EXPECT_FALSE(player.host.stage.sees("Swans"));
    }
}

// A quest asks for that.
TEST(SocialLegion, threeGiftsFitIntoADay) {
    Founder player;
    player.open();
    player.press("legion_legionFound");
    player.write({455, 364}, "Geese");
    player.write({455, 294}, "We honk.");
    player.press(kYes);
    player.press("legion_legionTechnology");
    constexpr Point kGiveToHall{865, 489}; // no other art can grow beyond it
    // Read from the model and not from the screen. Each gift is compared with the sum just before
    // it, so a tap without effect is reported with the number of its gift.
    const auto given = [] { return gameWorld()->getModelLegion()->getTechnologyData().getTodayDonation(); };
    for (int gift = 1; gift <= 3; ++gift) {
        const int before = given();
        player.tapAt(kGiveToHall);
        player.save("legion_gift");
        player.press(kYes);
        EXPECT_TRUE(player.patiently([&] { return given() > before; })) << gift;
    }
}

TEST(SocialLegion, followsWhatOthersDecide) {
    std::string lord;
    int opener = 0;
    // Takes the place of the profile window and notes who was asked for and from where. Both
    // variables are declared earlier, so they outlive the function that refers to them.
    const Answering profile(hooks::PlayerDetailInfoView::open, [&](const Json::Value& who, int from) {
        lord = who["nn"].asString();
        opener = from;
    });
    Founder player;
    player.open();
    player.tap("WinterScholar");
    player.rest();
    EXPECT_EQ(lord, "WinterScholar");
    EXPECT_EQ(opener, ProfileLink::Legion);

    player.server.push(messages.legion, json::parse(R"([{"ai": 7}])"));
    // The window stays open and has to change by itself when the news comes, in both directions:
    // he is taken in here and expelled by the two nulls below.
    player.server.push(messages.legion,
                       json::parse(R"([{"ai": -1, "ji": {"id": 7, "na": "Geese", "ki": 0, "ll": 10},
                                         "si": {"pi": 1001, "lo": 6}}])"));
    EXPECT_TRUE(player.host.stage.until([&] { return player.isMember(); })) << "taken in";
    EXPECT_TRUE(player.reads(text("ModelLegion_Accepted", "Geese"))) << "wherever he is";
    player.press("legion_legionInfo");
    EXPECT_FALSE(player.hasWord("legion_legionUpdate")) << "nothing finer than the tenth";
    EXPECT_FALSE(player.hasWord("legion_legionModifyName")) << "he isn't the leader";
    player.server.push(messages.legion, json::parse(R"([{"ai": -1, "ji": null, "si": null}])"));
    EXPECT_TRUE(player.host.stage.until([&] { return !player.isMember(); })) << "expelled";
    EXPECT_TRUE(player.sees("legion_legionFound"));
}

TEST(SocialLegion, showsAListOfAnyLength) {
    Founder player;
    player.server.answer(messages.legions, page(1, 50, 120));
    player.open();
    player.tap("Legion 2");
    // Laid ready before goTo(), because scrolling to the end is what asks for the next 50.
    player.server.answer(messages.legions, page(51, 100, 120));
    player.goTo("Legion 50");
    EXPECT_TRUE(player.reads("We are 2")) << "who was chosen stays chosen";
    player.server.answer(messages.legions, page(101, 120, 120));
    player.goTo("Legion 100");
    player.goTo("Legion 120");
    player.tap("Legion 119");
    EXPECT_TRUE(player.reads("We are 119"));
}

TEST(SocialLegion, keepsStrangersWordsInTheirPlace) {
    Json::Value list = page(1, 4, 4);
    // Among these are a word with no place to break it, line breaks, and percent signs, which
    // would be taken for directives if the text were used as a printf format.
    const char* const kWords[] = {
        "Wwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwww",
        "\xd9\x83\xd8\xaa\xd9\x8a\xd8\xa8\xd8\xa9 \xd8\xa7\xd9\x84\xd9\x86\xd8\xb3\xd9\x88\xd8\xb1 "
        "\xe2\x80\xae gnirts",
        "Line\nbreaks\n\nand more", "Z\xcc\xb7\xcc\x9b\xcc\x80\xcc\x81\xcc\x82 %s %d %n"};
    // The same words go into three fields of a legion. Index 4 is the list that page() has filled,
    // and its four entries match the four texts.
    for (Json::ArrayIndex i = 0; i < 4; ++i)
        list[4][i]["na"] = list[4][i]["ln"] = list[4][i]["dc"] = kWords[i];
    for (const Size shape : kShapes) {
        Founder player(shape);
        player.server.answer(messages.legions, list);
        player.open();
        for (int row = 0; row < 4; ++row) {
            // The rows lie 70 apart: 489, 419, 349 and 279.
            player.tapAt({300, 489 - 70 * float(row)});
            player.save("legion_strangers" + std::to_string(row));
        }
    }
}

TEST(SocialLegion, asksForANameUntilOneIsFree) {
    Founder player;
    player.open();
    // The pause matters because the same notice is expected twice. Without it the second check
    // could be met by what is left of the first.
    const auto found = [&] {
        player.pass(3); // what was said before has gone
        player.press(kYes);
        player.rest();
    };
    player.press("legion_legionFound");
    // Founding takes two steps: the name is asked about first, then the legion is founded. Trouble
    // in the first leaves the dialog open for another try, while the refusal in the second closes
    // it.
    player.server.fail("guildName", practice::Fault::Failing);
    found();
    EXPECT_TRUE(player.reads(text("HttpAsynchronousMgr_HttpError", 500)));
    player.server.fail("guildName", practice::Fault::None);
    player.server.answer("guildName", 1);
    found();
    EXPECT_TRUE(player.sees("LegionListNode_LegioNameDuplication"));
    player.server.answer("guildName", Json::nullValue);
    player.server.answer(messages.foundLegion, json::parse("[2]"));
    found();
    EXPECT_TRUE(player.sees("LegionListNode_LegioNameDuplication")) << "taken meanwhile";
    EXPECT_FALSE(player.hasWord(kYes));
    EXPECT_FALSE(player.isMember());

    // The bounds are tried one short: 2999 lacks a step, 499 lacks merit, and the middle case
    // lacks both. Reaching 3000 or 500 exactly is enough, which is why the three cases have three
    // different answers.
    constexpr struct {
        int step, merit;
        const char* answer;
    } kCases[] = {{2999, 500, "LegionFoundLayer_GpToCampaign"},
                  {2999, 499, "LegionFoundLayer_Consumes500BeatZan"},
                  {3000, 499, "LegionFoundLayer_CreateLegionLimit"}};
    for (const auto& [step, merit, answer] : kCases) {
        player.fill("gs", step);
        player.fill("jg", merit);
        player.press("legion_legionFound");
        EXPECT_TRUE(player.reads(text(answer, legion::kFoundingMerit)));
        EXPECT_FALSE(player.hasWord(kYes)) << "nobody thinks of a name in vain";
    }
}
