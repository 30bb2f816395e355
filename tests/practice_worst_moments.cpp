// Somebody loses his connection when what he has asked for is done, and before he hears so. It is done once,
// and all who look find the same.
#include "rules/Messages.h"
#include "tests/practice_evenings.h"

#include <gtest/gtest.h>

#include <set>

using enum answers::Plain;

namespace {
std::set<Json::Value> legionsSeenBy(Warrior& who) { // his own comes first
    const Json::Value rows = who.ask(messages.legions, "[0, 1, 50]")[4];
    EXPECT_FALSE(rows.empty());
    return {rows.begin(), rows.end()};
}
} // namespace

TEST(PracticeWorstMoments, leaveNothingHalfDone) {
    EventDay day(13);
    Warrior zhao(day.server, "Zhao", Wei), liu(day.server, "Liuyan", Wei);
    Warrior* const both[] = {&zhao, &liu};
    for (Warrior* const one : both) {
        one->edit([](Json::Value& player) {
            practice::merge(
                player, json::parse(R"({"playerInfo": {"gs": 8000, "jg": 1000, "sl": 9000, "gl": 200}})"));
        });
    }
    const std::string numberOfZhao = "[" + std::to_string(zhao.id()) + "]",
                      numberOfLiu = "[" + std::to_string(liu.id()) + "]";
    const struct {
        Warrior& who;
        RequestId request;
        std::string arguments;
        int again; // what he hears when he tries once more
    } story[] = {
        {zhao, messages.foundLegion, R"(["Otters", "We swim."])", -1}, // founds a legion
        {liu, messages.applyToLegion, R"([13, "I can swim"])", 4},     // applies
        {zhao, messages.acceptApplicant, numberOfLiu, 2},              // takes him in
        {zhao, messages.handOverLegion, numberOfLiu, -1},              // hands it over
        {liu, messages.expelMember, numberOfZhao, 1},                  // expels him
        {zhao, messages.signUpForWar, "[0]", 0},                       // signs up for the war
    };
    for (const auto& [who, request, arguments, again] : story) {
        SCOPED_TRACE(nameOf(request) + arguments);
        day.server.fail(request, practice::Fault::Unheard);
        EXPECT_TRUE(who.ask(request, arguments).isNull());
        day.server.fail(request, practice::Fault::None);
        who.comeBack();
        const Json::Value before = who.state()["playerInfo"];
        EXPECT_EQ(who.status(request, arguments), again);
        EXPECT_EQ(who.state()["playerInfo"], before) << "nothing is paid twice";
        EXPECT_EQ(legionsSeenBy(zhao), legionsSeenBy(liu));
        EXPECT_EQ(zhao.ask(messages.warList, "[0, 0, 50]"), liu.ask(messages.warList, "[0, 0, 50]"));
    }
    EXPECT_EQ(zhao.has("jg"), 500);
}

// Who leads a legion sees at once who stands at its door, and that he has gone.
TEST(PracticeWorstMoments, ApplicantsAreTold) {
    EventDay day(13);
    Warrior zhao(day.server, "Zhao", Wei), liu(day.server, "Liuyan", Wei);
    zhao.edit([](Json::Value& player) {
        player["playerInfo"]["gs"] = 8000;
        player["playerInfo"]["jg"] = 1000;
    });
    EXPECT_EQ(zhao.status(messages.foundLegion, R"(["Otters", "We swim."])"), Done);
    for (const char* const words : {"I can swim", "I can dive"}) {
        EXPECT_EQ(liu.status(messages.applyToLegion, "[13, \"" + std::string(words) + "\"]"), Done);
        ASSERT_TRUE(zhao.hears(messages.legionApplicants));
        EXPECT_EQ(zhao.pushed[messages.legionApplicants][4][0]["lw"], words);
        EXPECT_EQ(liu.status(messages.withdrawApplication), Done);
        ASSERT_TRUE(zhao.hears(messages.legionApplicants));
        EXPECT_EQ(zhao.pushed[messages.legionApplicants][4].size(), 0u);
    }
}
