// What is told: the opening story, the stories of the campaign's maps, and the talks round its battles.
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/quests/StoryView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"
#include "tests/answering.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Fixed points rather than looked-up nodes: each means something only while its screen is up.
// kAttack needs the army's window to be open already, and kSkip lies where a tap during a battle
// can go astray.
constexpr Point kAttack{802, 116}; // in an army's window
constexpr Point kSkip{480, 32};    // on the battlefield

// Expected words are read from the named table by key, so rewording a story needs no change in the
// tests that use this.
std::vector<std::string> lines(const char* table, const std::string& key) {
    return json::list<std::string>(FileHelper::loadJson(table)[key]);
}

// Reads what writes itself.
class Reader : public Player {
public:
    using Player::Player;

    // Compares whole texts, so a line that is still being written doesn't count yet. A label may
    // break its words over several lines, therefore each shown text is copied and its line breaks
    // become spaces before the comparison.
    bool says(const std::string& words) const { // all of them
        return std::ranges::any_of(host.stage.texts(), [&](std::string shown) {
            std::ranges::replace(shown, '\n', ' ');
            return shown == words;
        });
    }
    // Use this for a line that takes time to appear. says() looks at the present moment only,
    // which is what the checks right after a tap need.
    bool hears(const std::string& words) {
        return patiently([&] { return says(words); });
    }
};

// Stands before the first map of the campaign, and has been told nothing yet.
class Listener : public Reader {
public:
    // Ends on the open map with its story still untouched. A test that is about something else has
    // to dismiss that story first, as the battle tests do with back().
    explicit Listener(Size shape = kShapes[0]) : Reader(shape) {
        beTaught();
        start();
        play("Zhao");
        own("playerInfo", "sn", 5000);
        open();
    }
    // Waits for the map in the model as well as for the screen. It may be called again after
    // leaving for the castle, which is how the story of a map is met a second time.
    void open() {
        ActiveOption::openBattleView();
        EXPECT_TRUE(patiently([] { return gameWorld()->getModelWarpath()->isMapExist(0); }));
        rest();
    }
    // The first tap opens the window of the army, the second hits the button in it. Without the
    // rest between them the second would land before the window is there.
    void attack(int army) {
        host.stage.tap(host.stage.find(army));
        rest();
        tapAt(kAttack);
    }
    // Ids are compared as JSON strings: "0" matches the string in the list and not the number 0.
    bool knows(const char* part, const char* id) const { // as the server remembers it
        const Json::Value known = has("guide", part);
        return std::ranges::count(known, Json::Value(id)) > 0;
    }
};

} // namespace

TEST(QuestsStories, beginBeforeANewPlayerHasAName) {
    for (const Size shape : kShapes) {
        Reader player(shape);
        player.start();
        EXPECT_TRUE(player.logsIn());
        player.tapAt(kAnywhere);
        player.pass(1.5f);
        player.save("opening_picture");
        for (int page = 1; page <= 4; ++page) {
            for (const std::string& line : lines("plot.json", std::to_string(page))) {
                EXPECT_TRUE(player.hears(line)) << line;
                // The fourth page is never tapped. The break leaves the inner loop after its first
                // line, and since page is 4 the outer loop ends as well, so the form for the name
                // has to come without the player's help.
                if (page == 4) break;
                player.save("opening_" + std::to_string(page));
                player.tapAt(kAnywhere);
            }
        }
        player.host.stage.save("opening_gate_" + std::to_string(int(shape.width)));
        EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("selectNameView_title")); }))
            << "by itself";
    }
}

TEST(QuestsStories, keepALineForWhoeverTapsAsItEnds) {
    Reader player;
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    const std::string line = lines("plot.json", "1")[0];
    EXPECT_TRUE(player.hears(line)); // by itself
    // This tap comes just as the line has finished by itself. It was probably meant to finish it,
    // so the line has to be there still 0.2 seconds later.
    player.host.stage.tap(adapterGetScreenCenter());
    player.pass(0.2f);
    EXPECT_TRUE(player.says(line));
    player.pass(0.6f);
    // By now 0.2 + 0.6 = 0.8 seconds have gone by since the first tap, and a tap counts again: the
    // line gives way.
    player.host.stage.tap(adapterGetScreenCenter());
    player.pass(0.2f);
    EXPECT_FALSE(player.says(line));
}

TEST(QuestsStories, areSkippedOnceHoweverOftenOneTaps) {
    Reader player;
    // Can be called in the middle of a story: it starts the game anew and ends where the skip
    // button is to be seen.
    const auto begin = [&] {
        player.start();
        EXPECT_TRUE(player.logsIn());
        player.tapAt(kAnywhere);
        EXPECT_TRUE(player.sees("PageView_Sikp"));
    };
    // Counts what lies in the scene of the name form. A story that ended twice would put a second
    // form there, so anything but 1 means that a surplus tap got through.
    const auto countForms = [&] {
        player.rest();
        return SFGameSimulator::shared()->getSceneMgr()->getScene("selectNameView")->getChildren().size();
    };
    begin(); // and closes the game in the middle
    begin();
    // The centre is worked out once, before the first tap. The later ones thus hit the same spot
    // even when the button has gone.
    player.hammer(player.host.stage.find(text("PageView_Sikp"))->getWorldBox().centre());
    EXPECT_EQ(countForms(), 1u);
    begin();
    // The other way out: hasty taps on the pages themselves, and the back key on top. Together
    // they may open no more than one form either.
    for (int i = 0; i < 3; ++i) player.hammer(adapterGetScreenCenter());
    player.host.stage.back();
    EXPECT_EQ(countForms(), 1u);
}

TEST(QuestsStories, ofAMapAreReadOnceAndOpenedAgain) {
    for (const Size shape : kShapes) {
        std::vector<int> events;
        // Keeps event 40 and drops the others. It stands before the player, so it also catches
        // what is raised while he is set up, and it outlives him.
        const Answering guide(hooks::GuideMgr::triggerGuideEvent, [&](int event) {
            if (event == 40) events.push_back(event);
        });
        Listener player(shape);
        const std::vector<std::string> story = lines("historyTxt.json", "1");
        // Leaving in the middle must not count as reading: after the return the loop below expects
        // the story from its first line.
        ActiveOption::openCastleView(); // without having read it
        player.rest();
        player.open();
        for (const std::string& line : story) {
            // Two taps for each line: this one completes it, so says() can look without waiting,
            // and the one at the end of the loop turns to the next. The server must not know the
            // story before the last line has been left.
            player.tapAt(kAnywhere); // the rest of it at once
            EXPECT_TRUE(player.says(line)) << line;
            // The line is a reference into the vector, so its address less the start of the data
            // is its index: the second line is saved as "history_1".
            player.save("history_" + std::to_string(&line - story.data()));
            EXPECT_FALSE(player.knows("juqing", "0"));
            player.tapAt(kAnywhere);
        }
        EXPECT_TRUE(player.patiently([&] { return player.knows("juqing", "0"); }));
        EXPECT_EQ(events.size(), 1u);

        player.tapNamed("history");
        EXPECT_TRUE(player.sees("HistortContentView_ToStory"));
        // Long enough for the first line to write itself, should the story be running behind the
        // rules.
        player.pass(8);
        EXPECT_FALSE(player.says(story[0])) << "he reads the rules first";
        player.save("history_rules");
        // The same button opens the rules and closes them. The third use further down opens them
        // once more, and from there a tap leads into the story.
        player.tapNamed("history");
        player.rest();
        EXPECT_FALSE(player.host.stage.sees(text("HistortContentView_ToStory")));
        player.tapNamed("history");
        player.tapAt(kAnywhere);
        EXPECT_TRUE(player.hears(story[0]));
        // One press of the back key closes the story alone. The map below stays, which the button
        // named "history" proves.
        player.host.stage.back();
        player.rest();
        EXPECT_FALSE(player.says(story[0]));
        EXPECT_TRUE(ui::named("history")) << "he is still on the map";
    }
}

TEST(QuestsStories, standRoundTheFirstBattle) {
    for (const Size shape : kShapes) {
        Listener player(shape);
        const std::vector<std::string> talk = lines("story.json", "defeated 1001");
        const auto words = [&](size_t line) { return StoryLine(talk[line]).words; };
        player.host.stage.back(); // the map's story
        player.attack(1001);
        EXPECT_TRUE(player.hears(words(0)));
        EXPECT_TRUE(player.says("Zhou Cang"));
        player.save("talk_right");
        player.pass(10);
        EXPECT_FALSE(player.host.stage.sees(text("FightView_Btn_Back"))) << "the battle waits";
        player.tapAt(kAnywhere);
        EXPECT_TRUE(player.hears(words(1)));
        EXPECT_TRUE(player.says("Zhao"));
        player.save("talk_left");
        // Six hasty taps and two slow ones are more than the talk needs. The surplus falls on the
        // battlefield and must not end the battle, so its back button may not be there afterwards.
        for (const float pause : {0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 2.0f, 2.0f}) { // beyond the last word
            player.host.stage.tap(kSkip);
            player.pass(pause);
        }
        EXPECT_FALSE(player.host.stage.sees(text("FightView_Btn_Back"))) << "he shall see his battle";
        EXPECT_TRUE(player.sees("FightView_Result"));
        player.pass(3); // it is pale until he has calmed down
        // Used for the battle and again for its replay, which has to pass without the talk.
        const auto skip = [&] {
            player.press("FightView_Result");
            player.pass(2);
        };
        skip();
        player.press("FightView_Btn_Replay");
        player.pass(1.5f);
        EXPECT_FALSE(player.says("Zhou Cang")) << "only once";
        skip();
        player.press("FightView_Btn_Back");
        EXPECT_TRUE(player.hears(words(2)));
        EXPECT_TRUE(player.says("Zhou Cang"));
        player.save("talk_closing");
        player.host.stage.back();
        EXPECT_TRUE(player.reads("About your shoes")) << "he comes along";
        player.rest();
        EXPECT_FALSE(player.says(words(2)));
        // The server keeps the talk under the key that it has in story.json.
        EXPECT_TRUE(player.knows("zhaomu", "defeated 1001"));
    }
}

TEST(QuestsStories, areSkippedWithTheirBattle) {
    Listener player;
    player.host.stage.back(); // the map's story
    player.attack(1001);
    // Asserted and not merely expected, since the tap below needs this button.
    ASSERT_TRUE(player.patiently([&] { return player.host.stage.sees(text("FightView_Result")); }));
    player.host.stage.step(0.7f); // until the curtain parts
    player.host.stage.tap(text("FightView_Result"));
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("FightView_Btn_Back")); }));
    EXPECT_FALSE(player.says("Zhou Cang"));
    player.press("FightView_Btn_Back");
    player.rest();
    player.host.stage.back(); // the closing word
    player.rest();            // he comes along
    // The second attack on the same army shows that a talk cut short by skipping counts as heard.
    player.attack(1001);
    player.pass(3);
    EXPECT_FALSE(player.says("Zhou Cang")) << "they have met";
}

// Only the army that has accepted the challenge speaks, and only before its own battle.
TEST(QuestsStories, waitForTheirOwnBattle) {
    Listener player;
    // Counts how often a battle is asked to wait. Nothing else about a talk is looked at here, so
    // no real fight is needed.
    struct Ear : Object {
        bool init() { return true; }
        void hear() { ++held; }
        int held = 0;
    };
    const Ref<Ear> ear = make<Ear>();
    hooks::FightView::hold.observe({ear.get(), &Ear::hear});
    const struct {
        const char* what;
        int army;
        std::vector<int> answers; // of the server to the challenge
        int type;                 // of the next battle
        const char* attacker;
        bool isHeard;
    } kCases[] = {
        {"refused", 1020, {2}, 0, "Zhao", false},
        {"unanswered", 1020, {}, 0, "Zhao", false},
        {"the arena's", 1020, {0}, 1, "Zhao", false},
        {"somebody else's", 1020, {0}, 0, "Li", false},
        {"with gaps", 1020, {7, 0}, 0, "Zhao", true},
        {"known", 1020, {0}, 0, "Zhao", false},
        {"has nothing to say", 1002, {0}, 0, "Zhao", false},
        {"another one", 2010, {0}, 0, "Zhao", true},
    };
    for (const auto& one : kCases) {
        ear->held = 0;
        // Announces the challenge. Each answer follows as a list of one, so {7, 0} reaches the
        // game as "[7]" and then "[0]".
        hooks::StoryMgr::defeated(one.army, "fightView");
        for (const int answer : one.answers) {
            player.server.push(messages.attackArmy, json::parse("[" + std::to_string(answer) + "]"));
            player.rest();
        }
        FightDuel battle;
        battle.type = one.type;
        battle.armies[0].name = one.attacker;
        hooks::StoryMgr::sceneFightView(battle);
        // The count is compared with a bool, that is with 0 or 1, so a battle held twice fails as
        // well.
        EXPECT_EQ(ear->held, one.isHeard) << one.what;
        // Dismisses the talk, or the next row would begin with it still on the screen.
        if (ear->held) player.host.stage.back();
        player.rest();
    }
}

// The narrowest screen has the least room for words.
TEST(QuestsStories, fitIntoTheirBoxes) {
    constexpr float kRoom = 130;
    Host host;
    // Both models are called up before the reset, so that the waiting caused by their questions is
    // cleared once and doesn't lie over the boxes.
    gameWorld()->getModelGeneral();
    gameWorld()->getModelPlayerInfo();
    LoadingMgr::shared()->reset(); // nobody answers what they ask
    const Json::Value talks = FileHelper::loadJson("story.json");
    std::string longest;
    for (const std::string& talk : talks.getMemberNames()) {
        for (const std::string& written : json::list<std::string>(talks[talk])) {
            // Each line is measured twice, at its own place and at that of a closing word.
            for (const bool isClosing : {false, true}) {
                StoryLine line(written);
                if (isClosing) line.place = StoryLine::Closing;
                StoryView* const view = host.add(StoryView::create());
                view->tell({line});
                host.stage.step(0.5f);
                host.stage.tap(adapterGetScreenCenter());
                host.stage.step();
                // The label may have broken the words into lines, so a short beginning is looked
                // for and not the whole sentence.
                const Node* const words = host.stage.find(line.words.substr(0, 12));
                ASSERT_TRUE(words) << written;
                EXPECT_LE(words->getContentSize().height, kRoom) << written;
                if (written.size() > longest.size()) {
                    longest = written;
                    host.stage.save("talk_longest");
                }
                // Takes the box away before the next one comes, so that the search can't find the
                // words of the one before.
                view->removeFromParent();
            }
        }
    }
}

TEST(QuestsStories, surviveLinesThatNobodyCanRead) {
    // Two spaces become one. Marks count only before "say:", so "look:" within the words stays
    // there. An unknown mood leaves him calm, a hero that is no number gives -1, and an empty line
    // stands on the right without words.
    const struct {
        const char* written;
        StoryLine::Place place;
        int hero;
        const char* words;
        // Rows that name no mood expect a calm speaker.
        Speaker::Mood mood = Speaker::Calm;
    } kCases[] = {
        {"right hero:14 say:Will you  watch?", StoryLine::Right, 14, "Will you watch?"},
        {"right hero:14 look:sad say:Oh, look: mud", StoryLine::Right, 14, "Oh, look: mud", Speaker::Sad},
        {"right hero:14 look:green say:Oh", StoryLine::Right, 14, "Oh"},
        {"left hero:-1 say:\u2019Tis I", StoryLine::Left, -1, "\u2019Tis I"},
        {"left hero:x ab", StoryLine::Left, -1, ""},
        {"right", StoryLine::Right, -1, ""},
        {"", StoryLine::Right, -1, ""},
    };
    for (const auto& one : kCases) {
        const StoryLine line(one.written);
        EXPECT_EQ(line.place, one.place) << one.written;
        EXPECT_EQ(line.hero, one.hero) << one.written;
        EXPECT_EQ(line.words, one.words) << one.written;
        EXPECT_EQ(line.mood, one.mood) << one.written;
    }
}
