// The window behind the castle's settings button: questions to the help desk and what it answers.
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/social/QuestionTab.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

constexpr Point kField{520, 270};
constexpr char kLetter[] =
    "The sword of my second hero is gone since this morning, and nobody can tell me where "
    "it went. It was a good sword!";

// Somebody who has opened the window from his castle.
class Asker : public Player {
public:
    // The settings button is found by its tag, not its text. Where several shown nodes have the
    // tag, Stage::find() gives the one drawn last.
    explicit Asker(Size shape = kShapes[0]) : Player(shape) {
        constexpr int kSettings = 4;
        start();
        play("Zhao");
        rest();
        host.stage.tap(host.stage.find(kSettings));
        rest();
    }
    void ask(const char* type, const std::string& question) {
        press(type);
        write(kField, question);
        press("QuestionPost_Submit");
    }
    // Replaces whatever questions the first player in the server's document has. Two digits keep
    // the texts apart, as Stage::find() is content with a part: "No. 1" would also be found in
    // "No. 11".
    void keepsQuestions(int count) { // one a day
        const Json::Int64 now = server.now();
        server.edit([=](Json::Value& document) {
            Json::Value& questions = (*document["players"].begin())["questions"] = Json::arrayValue;
            for (int i = 1; i <= count; ++i) {
                Json::Value question;
                question["text"] = formatString("No. %02d", i);
                question["type"] = 0;
                // The highest number is the newest: with a count of 11, "No. 01" is eleven days
                // old and "No. 11" one day, so none of them is from today.
                question["time"] = now - 86400 * (count - i + 1);
                questions.append(question);
            }
        });
    }
};

} // namespace

TEST(SocialQuestions, standInEveryShape) {
    for (const Size shape : kShapes) {
        Asker player(shape);
        player.save("questions_settings");
        player.press("QuestionTab_CommitQuest");
        player.save("questions_post");
        // Eleven old questions and the one asked next make twelve, more than the ten that a page
        // holds, so the button for more stands at the end of the list.
        player.keepsQuestions(11);
        player.ask("QuestionPost_Bug", kLetter);
        EXPECT_TRUE(player.sees("QuestionPost_SubmitSuccess"));
        player.server.jump(600);
        player.pass(5);
        player.press("QuestionTab_LookQuest");
        player.save("questions_list");
        // The point belongs to the window, and toWorld() turns it into one of the scene, so that
        // the drag meets the list in every shape.
        const Point list = player.host.window()->toWorld({200, 300});
        player.host.stage.drag(list, list + Point{0, 300});
        player.pass(1);
        player.save("questions_end");
        player.press("QuestionList_LookMore");
        player.save("questions_more");
    }
}

// Each question is sent three times: the first attempt fails, the second arrives without the
// player hearing of it, and the third is confirmed. Then the list is read before and after the
// help desk has had its time.
TEST(SocialQuestions, areAnsweredAfterAWhile) {
    // The number is what the server keeps as the type; state is the key of a text in the list, and
    // answer a part of the reply.
    const struct {
        const char *type, *question;
        int number;
        const char *state, *answer;
    } kCases[] = {
        {"QuestionPost_Recommend", "More horses?", 2, "QuestionListCell_NotReply", ""}, // only read
        {"QuestionPost_Other", "R&D = 100% + \u5218\u5907?", 3, "QuestionListCell_Reply", "found nothing"},
        {"QuestionPost_Other", "Who has my orders?", 3, "QuestionListCell_Reply", "every twenty minutes"},
    };
    for (const auto& [type, question, number, state, answer] : kCases) {
        // Every case needs a new player, since the server's list is expected to hold exactly one
        // question at the end.
        Asker player;
        player.press("QuestionTab_CommitQuest");
        player.server.fail("questionPost", practice::Fault::Failing);
        player.ask(type, question);
        EXPECT_TRUE(player.sees("QuestionList_NetError"));
        player.server.fail("questionPost", practice::Fault::None);
        player.comeBack(); // and what he has written is still there
        QuestionTab::switchHelpDesk();
        EXPECT_TRUE(player.reads(question));
        // Only the text is expected to be there again, so the type is chosen anew before sending.
        player.press(type);
        player.server.fail("questionPost", practice::Fault::Unheard); // it comes, but he doesn't hear so
        player.press("QuestionPost_Submit");
        EXPECT_TRUE(player.sees("QuestionList_NetError"));
        player.server.fail("questionPost", practice::Fault::None);
        player.rest();
        player.press("QuestionPost_Submit");
        EXPECT_TRUE(player.sees("QuestionPost_SubmitSuccess"));
        // The field is emptied only by a success; after the first failure the text had to stay.
        EXPECT_FALSE(player.host.stage.sees(question));
        const Json::Value questions = (*player.server.document()["players"].begin())["questions"];
        // The unheard attempt had already reached the server, so sending the same question again
        // must not add a second one.
        EXPECT_EQ(questions.size(), 1u);
        const Json::Value kept = questions[0];
        // The signs &, =, % and + have a meaning of their own in form data, and two letters of one
        // question are not ASCII; all must arrive unchanged.
        EXPECT_EQ(kept["text"], question);
        EXPECT_EQ(kept["type"], number);

        player.press("QuestionTab_LookQuest");
        EXPECT_TRUE(player.sees("QuestionListCell_NotReply"));
        EXPECT_TRUE(player.sees("QuestionList_WaitMoment"));
        player.server.jump(600);
        player.press("QuestionTab_CommitQuest");
        player.press("QuestionTab_LookQuest");
        EXPECT_TRUE(player.sees(state)) << question;
        EXPECT_TRUE(player.reads(answer)) << question;
        EXPECT_TRUE(player.reads(question));
    }
}

// The cases share one player and build on each other, so their order matters. Only the fifth uses
// up the single question of the day, which is why the sixth is refused; the failures before it
// must not count.
TEST(SocialQuestions, areRefusedWithAReason) {
    std::string longest;
    // Each of these letters takes three bytes in UTF-8. 500 of them, 1500 bytes, are accepted and
    // 501 letters are not, so the limit counts letters.
    for (int i = 0; i < 500; ++i) longest += "\u5218";
    const struct {
        std::string question;
        const char* says;
        practice::Fault fault = practice::Fault::None;
    } kCases[] = {
        {"", "QuestionPost_ContentNotNull"},
        {longest + "!", "QuestionPost_NumberLimit"},
        {longest, "QuestionList_NetError", practice::Fault::Failing},
        {longest, "QuestionPost_SubmitNotSuccess", practice::Fault::Nonsense},
        {longest, "QuestionPost_SubmitSuccess"},
        {"One more", "QuestionPost_MaxQuestionNum"},
    };
    Asker player;
    player.server.setup([](Json::Value& setup) { setup["helpDesk"]["questionsADay"] = 1; });
    for (const auto& [question, says, fault] : kCases) {
        // Cases that name no fault set None here, which also ends the fault of the case before.
        player.server.fail("questionPost", fault);
        QuestionTab* window = QuestionTab::questionTab(question); // as a notice opens it
        player.host.scene()->addChild(window, 237);
        window->selectTab(QuestionTab::Post);
        player.press("QuestionPost_Submit");
        EXPECT_TRUE(player.sees(says));
        player.rest();
        // Closes this window, so that the next case doesn't look at two of them.
        player.host.stage.back();
    }
}

TEST(SocialQuestions, comePageByPage) {
    Asker player;
    player.keepsQuestions(21);
    player.press("QuestionTab_LookQuest");
    player.rest();
    // Drags the list on until the text is seen, at most twenty times, and tells whether it was
    // found.
    const auto goesTo = [&](const char* last) {
        for (int i = 0; i < 20 && !player.host.stage.sees(last); ++i) {
            player.host.stage.drag({200, 200}, {200, 500}, 0.5f);
            player.pass(1);
        }
        return player.host.stage.sees(last);
    };
    const auto isChosen = [&](const char* question) { // it stands in the list and in full beside it
        return std::ranges::count(player.host.stage.texts(), question) == 2;
    };
    EXPECT_TRUE(isChosen("No. 21"));
    player.tap("No. 19");
    EXPECT_TRUE(isChosen("No. 19") && !isChosen("No. 21"));

    const std::string more = text("QuestionList_LookMore");
    // The first page holds ten, "No. 21" down to "No. 12", and the button for more follows below
    // them.
    EXPECT_TRUE(goesTo("No. 12") && goesTo(more.c_str()));

    // A page that cannot be read changes nothing, and can be asked for again.
    for (const auto fault : {practice::Fault::Nonsense, practice::Fault::Failing, practice::Fault::None}) {
        player.server.fail("questionList", fault);
        player.tap(more);
        player.rest();
        // A page that arrives has its first question chosen, here "No. 11". None has to be the
        // last fault in the row, because it is the one that brings the page.
        EXPECT_EQ(isChosen("No. 11"), fault == practice::Fault::None);
    }
    // The second page ends with "No. 02". One question is left, so the button must be there once
    // more, and be gone after the third page.
    EXPECT_TRUE(goesTo(more.c_str()));
    player.tap(more);
    EXPECT_TRUE(goesTo("No. 01"));
    EXPECT_FALSE(player.host.stage.sees(more));
}

TEST(SocialQuestions, areAskedFromElsewhereToo) {
    Asker player;
    player.host.stage.back();
    player.rest();
    // Makes sure that the window from the constructor is closed; otherwise the last check would
    // prove nothing about switchHelpDesk().
    EXPECT_FALSE(player.host.stage.sees(text("QuestionTab_CommitQuest")));
    QuestionTab::switchHelpDesk();
    EXPECT_TRUE(player.sees("QuestionPost_Submit"));
}
