// The legion from within: who may join it, who does what in it, and what it learns.
#include "Classes/models/ModelLegion.h"
#include "rules/Messages.h"
#include "tests/players/traveller.h"

using namespace engine;

namespace {

// He has founded a legion some days ago. Lords serve in it, and others have applied.
struct Member : Traveller {
    // The server keeps the legion under number 13, and office 0 is the leader's. The transfer test
    // relies on that 0 when it looks at the heir.
    static constexpr int kLegion = 13, kLeader = 0;

    // Writes the legion straight into the server's document, waits until the device knows of it,
    // and opens the legion's window. The player himself counts among the members: 4 gives him the
    // lords 1 to 3, and 60 gives him the lords 1 to 59.
    explicit Member(Size shape = kShapes[0], int office = kLeader, int members = 4) : Traveller(shape) {
        const Json::Int64 now = server.now();
        server.edit([=](Json::Value& document) {
            Json::Value& legions = document["realm"]["legions"];
            legions["next"] = kLegion + 1;
            Json::Value& legion = legions["records"][std::to_string(kLegion)];
            // This assignment replaces the whole record, so the time, the lords and the applicants
            // have to be added after it. The second entries of lv and cv, 5 and 44000, belong to
            // the Tax Office, whose numbers are checked further down.
            legion = json::parse(R"({"na": "Geese", "ki": 0, "ll": 1, "dc": "We honk.", "fn": "Zhao",
                                     "lv": [12, 5, 4, 3, 10, 2, 1, 1, 0, 0], "cv": [900, 44000, 0, 7, 0, 0, 0, 0, 0, 0]})");
            legion["ft"] = now - 86400 * 9;
            for (int lord = 1; lord < members; ++lord) {
                Json::Value& member = legion["lords"][std::to_string(lord)];
                member["since"] = now;
                // No two gifts are equal, which leaves no ties: the lords have 2999, 2998 and so
                // on. Even the 59th has 2941, more than the player's 1500, so the player comes
                // last.
                member["given"] = 3000 - lord;
            }
            for (int lord = 101; lord < 105; ++lord) {
                Json::Value& applicant = legion["applicants"][std::to_string(lord)];
                // Here too the times differ. Lord 104 applied first, three seconds before lord
                // 101.
                applicant["at"] = now - lord;
                applicant["lw"] = "I cook, and I fight.";
            }
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["legionId"] = kLegion;
            player["legion"]["si"]["lo"] = office;
            player["legion"]["si"]["co"] = 1500;
        });
        // The edit has changed nothing but the server. The window may open only when the device
        // has heard of the legion, because the tests read the player's own record through the
        // model.
        EXPECT_TRUE(patiently([] { return model().getMyMemberInfo() != nullptr; }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        ActiveOption::openLegion();
        rest();
    }
    static const ModelLegion& model() { return *gameWorld()->getModelLegion(); }
    // Waits until the page has settled and old toasts have gone. One left over from an earlier
    // step could otherwise satisfy the next sees().
    void open(const char* tab) {
        press(tab);
        rest();
        pass(3); // toasts are gone
    }
    // The argument is a place in the list, beginning with 0, and not the number of a lord.
    std::string nameOf(int member) { return model().getLegionMemberVec().get(member).getName(); }
    void choose(const std::string& member) { // beside his name, which leads to his profile
        EXPECT_TRUE(reads(member));
        rest();
        // The column's heading gives the x and the member's name gives the y, so the tap lands in
        // his row at every screen shape. His place is looked up after rest(), when the list stands
        // still.
        host.stage.tap(
            Point{place("legion_memberLevel").x, host.stage.find(member)->getWorldBox().centre().y});
    }
    // The text has to be on the stage already: what find() returns is used without a check.
    Point place(const char* key) { return host.stage.find(text(key))->getWorldBox().centre(); }
    bool shows(const char* key) { return host.stage.sees(text(key)); }
    int count() { return int(model().getLegionMemberVec().size()); }
};

} // namespace

TEST(SocialLegionMembers, areTakenInHeardAndExpelled) {
    for (const Size shape : kShapes) {
        Member player(shape);
        player.open("legion_legionApplyInfo");
        // Stops here if the applicants are missing, because at(0) on the next line needs one.
        ASSERT_EQ(player.model().getLegionApplicantVec().size(), 4u);
        const std::string first = player.model().getLegionApplicantVec().at(0).getName();
        EXPECT_TRUE(player.reads(first));
        player.look("legion_applicants");
        player.press("legion_legionApplyAgree");
        EXPECT_TRUE(player.sees("LegionApplicantListNode_PassApply"));
        player.press("legion_legionApplyUnAgree");
        EXPECT_TRUE(player.sees("LegionApplicantListNode_RefusedRequest"));
        player.rest();
        // Of the four applicants one was taken in and one refused, which leaves two.
        EXPECT_EQ(player.model().getLegionApplicantVec().size(), 2u);

        player.open("legion_legionMember");
        // The player, his three lords and the one just taken in make five. Expelling that same
        // lord below brings the count back to four.
        EXPECT_EQ(player.count(), 5);
        player.look("legion_members");
        player.choose(first);
        player.press("legion_memberKick");
        EXPECT_TRUE(player.reads(text("LegionMemberListNode_KickTip", first)));
        player.save("legion_expel");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("LegionMemberListNode_KickedOutCorps"));
        player.rest();
        EXPECT_EQ(player.count(), 4);
        EXPECT_FALSE(player.host.stage.sees(first));

        player.choose("Zhao");
        player.press("legion_memberModifyLW");
        player.save("legion_leave_word");
        // One more than the forty characters that are allowed, so the word is turned down and the
        // window stays open for another try.
        player.write({480, 314}, std::string(41, 'x'));
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("LegionLeaveWordLayer_MgMaxLen40"));
        player.write({480, 314}, "");
        // Exactly forty characters, the longest word that still passes.
        player.write({480, 314}, "WhoeverReadsThisLongWordMustBePatient...");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("LegionMemberListNode_ModifiedSuccess"));
        // It is enough to find the beginning: forty characters without a space may be cut or
        // broken somewhere in the row.
        EXPECT_TRUE(player.reads("WhoeverReads"));
        player.pass(3);
        player.look("legion_long_word");

        // The server's reply is fixed by hand here: -1 makes the sending fail, and 0 further down
        // lets it succeed. In between, the words of the failed mail must survive until the mail is
        // opened again.
        player.server.answer(messages.writeToLegion, json::parse("[-1]"));
        player.press("legion_memberMailToAll");
        player.save("legion_mail");
        player.write({480, 314}, "Tonight we storm Luoyang.");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("Common_IllegalOperate"));
        player.server.answer(messages.writeToLegion, json::parse("[0]"));
        player.press("legion_memberMailToAll");
        EXPECT_TRUE(player.reads("Tonight we storm Luoyang.")) << "he needn't write it again";
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("LegionMemberListNode_MailSentSuccess"));
    }
}

TEST(SocialLegionMembers, changeTheirOffices) {
    Member player;
    player.open("legion_legionMember");
    const std::string heir = player.nameOf(2);
    player.choose(heir);
    player.press("legion_memberTransfer");
    EXPECT_TRUE(player.reads(text("LegionMemberListNode_SwitchLeaderTip", heir)));
    player.save("legion_transfer");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("LegionMemberListNode_TransferSuccess"));
    player.rest();
    // The list keeps its order after the transfer, so the heir still stands at place 2 but now
    // holds the leader's office.
    EXPECT_EQ(player.model().getLegionMemberVec().get(2).getOffice(), 0);
    EXPECT_FALSE(player.shows("legion_memberTransfer")) << "he is the deputy now";
    // Nobody else has been chosen since, so this aims at the heir, who leads the legion now. It is
    // turned down, and all four remain.
    player.press("legion_memberKick");
    EXPECT_TRUE(player.sees("Common_IllegalOperate"));
    EXPECT_EQ(player.count(), 4);

    // A private rises by what he has given.
    Member other(kShapes[0], 6);
    other.open("legion_legionMember");
    other.choose("Zhao");
    other.look("legion_private");
    // The bound is strict: with exactly 1000 he is refused, and with 1001 he rises.
    other.own("legion", "si", json::parse(R"({"lo": 6, "co": 1000})"));
    // own() changes the server's side. Until the model has caught up, the device still holds the
    // 1500 he began with, and the press would test the wrong number.
    EXPECT_TRUE(other.patiently([&] { return other.model().getMyMemberInfo()->getContribution() == 1000; }));
    other.press("legion_memberPromote");
    EXPECT_TRUE(other.sees("LegionMemberListNode_ContributionLT1000"));
    other.own("legion", "si", json::parse(R"({"lo": 6, "co": 1001})"));
    EXPECT_TRUE(other.patiently([&] { return other.model().getMyMemberInfo()->getContribution() == 1001; }));
    other.press("legion_memberPromote");
    EXPECT_TRUE(other.sees("LegionMemberListNode_PromotionSuccess"));
    EXPECT_TRUE(other.sees("LegionInfo_YingZhang")) << "the fourth of four";
    // He has risen by one office. For the next one his gifts no longer decide but his rank, and
    // the last of four is too low.
    other.press("legion_memberPromote");
    EXPECT_TRUE(other.sees("LegionMemberListNode_RankingInsufficient"));
    for (const char* tab : {"legion_legionApplyInfo"}) other.open(tab);
    EXPECT_FALSE(other.shows("legion_legionApplyAgree"));
}

TEST(SocialLegionMembers, giveForWhatTheyLearn) {
    for (const Size shape : kShapes) {
        Member player(shape);
        player.open("legion_legionTechnology");
        EXPECT_TRUE(player.reads("Legion Hall"));
        EXPECT_FALSE(player.host.stage.sees("Field Hospital")) << "they are too young for it";
        EXPECT_TRUE(player.reads("44,000/49,400")) << "the builders save a twentieth of 52000";
        player.look("legion_arts");
        player.tap("Tax Office");
        EXPECT_TRUE(player.reads("silver from every levy"));

        // Opens the Tax Office's donation window and drags the slider to a part of its length, but
        // leaves the confirming to the caller. A part above 1 pulls the finger past the end.
        const auto give = [&](float part) { // of what he may
            const Rect row = player.host.stage.find("Tax Office")->getWorldBox();
            player.rest();
            player.host.stage.tap(Point{player.place("legion_legionTechnologyOp").x, row.centre().y});
            EXPECT_TRUE(player.sees("LegionDonateLayer_TodayDonations"));
            player.rest();
            const Point middle = player.place("LegionDonateLayer_CurrentDonations");
            const float left = adapterGetScreenCenter().x - 200;
            // The slider lies 54 below its caption, begins 200 left of the screen's centre and is
            // 400 long. A part of 1.1 therefore ends 40 beyond it, and the amount must still stop
            // at 6,000.
            player.host.stage.drag({left, middle.y - 54}, {left + 400 * part, middle.y - 54});
        };
        give(1.1f);
        EXPECT_TRUE(player.reads("6,000"));
        player.save("legion_donate");
        player.press("Common_Comfirm");
        // This 600 is what he receives, a tenth of his 6,000. It is not the 600 in the next line,
        // which the Tax Office has left over.
        EXPECT_TRUE(player.reads(text("LegionTechnologyListNode_DonateSuccessAndReceive", 600)));
        // 44,000 and the 6,000 given make 50,000. Level 6 costs 49,400, and the remaining 600
        // count towards the next level, whose price is 59,900 less a twentieth.
        EXPECT_TRUE(player.reads("600/56,905")) << "the sixth level is reached";
        EXPECT_TRUE(player.reads("Tax Office has reached level 6!"));
        player.look("legion_art_raised");
        give(1);
        EXPECT_TRUE(player.reads("6,000 / 6,000"));
        // His first gift has used up what he may give in a day. The window still opens, but this
        // second gift is turned down.
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("LegionDonateLayer_TodayDonatedFull"));
    }
}

// Tap after tap: whoever comes into another one's place waits until he is meant.
TEST(SocialLegionMembers, comeAndGoOneByOne) {
    Member player(kShapes[0], Member::kLeader, 60);
    player.open("legion_legionApplyInfo");
    // Many quick taps on one spot may refuse one applicant only, though the next moves up under
    // the finger: four become three.
    player.hammer(player.place("legion_legionApplyUnAgree"));
    player.rest();
    EXPECT_EQ(player.model().getLegionApplicantVec().size(), 3u);
    player.open("legion_legionMember");

    // The last ones can be reached, too. When one has gone, the buttons mean his neighbour.
    const Point middle = adapterGetScreenCenter();
    // The count is asked first, because place 59 exists only when all sixty have come.
    const auto isAtEnd = [&] { return player.count() == 60 && player.host.stage.sees(player.nameOf(59)); };
    // The bound of sixty drags ends the loop even if the last member never comes into sight. The
    // ASSERT after it then tells whether all have been loaded.
    for (int i = 0; i < 60 && !isAtEnd(); ++i) {
        player.host.stage.drag(middle, middle + Point{0, 150});
        player.pass(1);
        player.hearOut();
    }
    ASSERT_EQ(player.count(), 60);
    std::vector<std::string> names;
    // The names are copied now, because the places shift as soon as somebody is expelled.
    for (const MemberInfo& member : player.model().getLegionMemberVec()) names.push_back(member.getName());
    // With place 57 gone, names[58] moves up into it. Neither the hammering on the button nor that
    // on the question may reach him, so 59 remain.
    player.choose(names[57]);
    player.hammer(player.place("legion_memberKick"));
    EXPECT_TRUE(player.reads(text("LegionMemberListNode_KickTip", names[57])));
    player.hammer(player.place("Common_Comfirm"));
    player.rest();
    EXPECT_EQ(player.count(), 59);
    // After this pause the buttons accept the neighbour as the one who is meant, and a single
    // press asks about him.
    player.pass(2);
    player.press("legion_memberKick");
    EXPECT_TRUE(player.reads(text("LegionMemberListNode_KickTip", names[58])));
    player.save("legion_expel_next");
}

// The one whom he means withdraws while his finger is on its way.
TEST(SocialLegionMembers, areNotRefusedInPlaceOfAnother) {
    Member player;
    player.open("legion_legionApplyInfo");
    const auto nameOf = [&](size_t place) {
        return player.model().getLegionApplicantVec().at(place).getName();
    };
    // Copies are needed, since the list behind them changes when the first applicant withdraws.
    const std::string first = nameOf(0), next = nameOf(1);
    const std::string id = std::to_string(player.model().getLegionApplicantVec().at(0).getPlayerId());
    EXPECT_TRUE(player.reads(first + ": I cook"));
    // The spot is taken while the button still belongs to the first applicant.
    const Point refuse = player.place("legion_legionApplyUnAgree");
    player.server.edit([&](Json::Value& document) {
        Json::Value& legions = document["realm"]["legions"]["records"];
        legions[std::to_string(Member::kLegion)]["applicants"].removeMember(id);
    });
    EXPECT_TRUE(player.host.stage.until([&] { return player.host.stage.sees(next + ": I cook"); }));
    // Tapped at once, without a rest, when the second has just moved up. The tap must do nothing:
    // four less the one who withdrew are three. After a rest the same button works again.
    player.host.stage.press(refuse);
    player.host.stage.release(refuse);
    player.rest();
    EXPECT_EQ(player.model().getLegionApplicantVec().size(), 3u);
    player.press("legion_legionApplyUnAgree");
    EXPECT_TRUE(player.sees("LegionApplicantListNode_RefusedRequest"));
}

// A server may say anything: pages show what makes sense, and strangers' words stay in their place.
TEST(SocialLegionMembers, standNonsense) {
    Member player;
    // Offices out of range, negative numbers, a long word without a space, line breaks, format
    // signs, and a third member with nothing but his number. The page has to show them all the
    // same.
    player.server.answer(messages.legionMembers, json::parse(R"([0, 1, 50, 3, [
        {"pi": 1, "na": "One", "lo": 77, "co": -5, "rk": -2, "lw": "WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW"},
        {"pi": 2, "na": "Two", "lo": -3, "lw": "a\nb\nc\nd\ne\nf\ng\nh\n%s%n"}, {"pi": 3}]])"));
    player.open("legion_legionMember");
    player.look("legion_strange_words");
    player.choose("Two");
    // The line breaks have become spaces, and the format signs are shown as they were written.
    EXPECT_TRUE(player.reads("g h %s%n"));
    // These lists are shorter than the ten entries of the fixture, and a level of 500 must read as
    // the top level.
    player.server.answer(messages.legionArts,
                         json::parse(R"([{"di": 3, "lv": [1, 500, 0, 100], "cv": [7]}])"));
    player.open("legion_legionTechnology");
    EXPECT_TRUE(player.sees("LegionInfo_TopLevel"));
    player.look("legion_strange_arts");
    player.server.answer(messages.legionArts, json::parse(R"([{"di": -1}])"));
    // Leaving for another page and coming back opens the technology page anew, this time with the
    // second answer.
    player.open("legion_legionMember");
    player.open("legion_legionTechnology");
    EXPECT_FALSE(player.host.stage.sees("Shared Mines"));
}

TEST(SocialLegionMembers, hearWhereverTheyAreThatTheyWereExpelled) {
    Member player;
    player.open("legion_legionMember");
    // The server sends this unasked, so the notice must come up over whatever page is open.
    player.server.push(messages.expelled, json::parse("[0]"));
    EXPECT_TRUE(player.sees("TipMgr_legion_beKicked_resp01"));
}
