// The lines of the chat: what the server says becomes words, and the words a picture that leads somewhere.
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/social/ChatCell.h"
#include "Classes/social/ChatFaces.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/social/FaceView.h"
#include "Classes/social/ModelChatMessage.h"
#include "engine/system/voice.h"
#include "rules/Messages.h"
#include "tests/battlefield.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <ranges>

using namespace engine;

namespace {

ModelChatMessage* chatModel() {
    return gameWorld()->getModelChatMessage();
}

// What a message has become: "5 Zhao: Hello!", with a mark for the system's own words and the link's text.
std::string lineOf(const std::string& msg) {
    // receiveArguments() hands the message over as if the server had sent it, addWaitQueue() moves
    // it from the waiting lines to the shown ones, and the last of those is read. A message
    // without words therefore has to leave an empty line, too; otherwise the line before it would
    // be read again.
    ChatMsgMgr& lines = chatModel()->getChatMsgMgr();
    receiveArguments(messages.speak, msg);
    lines.addWaitQueue();
    const ChatMessage& line = lines.getShown().back();
    std::string words = formatString("%d%s %s: %s", line.type, line.isSysMessage ? "!" : "",
                                     line.senderNickName, line.content);
    for (const std::string& link : {line.legionBattle, line.generalStr, line.reportStr}) {
        if (!link.empty()) words += " -> " + link;
    }
    if (line.equipmentId > 0) words += formatString(" -> item %d", line.equipmentId);
    return words;
}

void become(const char* fields) {
    gameWorld()->getModelPlayerInfo()->load(json::parse(fields));
    LoadingMgr::shared()->reset(); // nobody answers what the models ask
}

// Reads the chat room and follows what others have said there.
class Reader : public Player {
public:
    Reader() {
        start();
        play("Zhao");
    }
    void hear(const std::string& msg) {
        // The push comes before the room is opened, so the first call also covers a line that
        // arrives while the room is closed. Later calls find it open, unless a link has closed it;
        // then it is opened again.
        server.push(messages.speak, json::parse(msg));
        rest();
        pass(0.5f);
        if (!ChatRoomView::getOpen()) ChatRoomView::open(); // no line is lost before
    }
};

// Lines as guests write them.
ChatMsgMgr::Lines strangeLines() {
    // Three trials for the breaking of lines: right-to-left text with spaces to break at, 200
    // letters without a space, and forty faces in a row.
    std::string words, endless, faces;
    for (int i = 0; i < 40; ++i) {
        words += "שלום ";
        endless += "WORDS";
        faces += "[love]";
    }
    const auto says = [](int channel, const std::string& who, const std::string& what) {
        return ChatMessage{.type = channel, .senderNickName = who, .realName = who, .content = what};
    };
    return {
        says(chat::kWorld, "Cao", endless),
        says(chat::kCountry, "『Wei•Right Chancellor 』Zhuge Kongming", words),
        says(chat::kRegion, endless, "What a name! [surprised] It has no end [nothing] [laugh][laugh]"),
        says(chat::kLegion, "Zalgo",
             "Z\u0338\u0327a\u0335\u035dl\u0338g\u0337o\u0301\u0301\u0301\u0301 comes"),
        says(chat::kWorld, "Liu", faces + "!"),
        says(chat::kWorld, "曹操",
             "他们从四面八方来到城下，我们要守住这座城。[fist] " + std::string(60, '!')),
    };
}

// One below the other, the first at the top.
void show(Host& host, const ChatMsgMgr::Lines& lines) {
    LoadingMgr::shared()->reset(); // nobody answers what the models ask
    const Point corner = adapterGetdScnVisibleOrigin();
    // y starts at the upper edge and is lowered by the height of each cell before that cell is
    // placed, so the cells join without a gap even though their heights differ.
    float y = corner.y + adapterGetVisibleSize().height;
    for (const ChatMessage& line : lines) {
        ChatCell* const cell = ChatCell::chatItemCell(line);
        // ASSERT_TRUE leaves the function when a line gets no cell, which is possible only because
        // show() returns void.
        ASSERT_TRUE(cell);
        y -= cell->getContentSize().height;
        cell->setPosition(corner.x + 20, y);
        host.scene()->addChild(cell);
        EXPECT_LE(cell->getContentSize().width, ChatCell::getWidth());
    }
}

} // namespace

TEST(SocialChatLines, rudeWordsAreMasked) {
    // One star stands for one character, not one byte: 战争 takes six bytes in UTF-8 and becomes two
    // stars. After a hit the search goes on behind it, so abcd loses abc and keeps its d although
    // bcd is listed, too. An empty word and words with a star in them are passed over, and
    // something other than a list masks nothing.
    const struct {
        const char *words, *text, *masked;
    } kCases[] = {
        {R"(["ab", "abc"])", "xabcx", "x**cx"}, // of words that begin alike the first one,
        {R"(["abc", "ab"])", "xabcx", "x***x"},
        {R"(["bcd", "abc"])", "abcd", "***d"},           // else the one that begins first
        {R"(["ab"])", "ABab AB aB ab", "**** AB aB **"}, // capitals only in the first word
        {R"(["a b", "cd"])", "A b CD", "*** CD"},
        {R"(["战争"])", "不要战争，战争!", "不要**，**!"},
        {R"(["", "a*b", "*"])", "a*b ***", "a*b ***"},
        {R"(["ab"])", "aab", "a**"},
        {R"(["\u00e9t\u00e9", "ab"])", "\xC3", "\xC3"}, // cut off in the middle of a character
        {R"({"no": "list"})", "ab", "ab"},
    };
    for (const auto& [words, text, masked] : kCases)
        EXPECT_EQ(WordFilter(json::parse(words)).mask(text), masked) << words;
}

TEST(SocialChatLines, playersAndTheSystemSpeakInLines) {
    Host host;
    // Level 30 is just too low for the teams' channel: the message of kind 6 comes out in channel
    // 3 now, and in 6 once the level is 31.
    become(R"({"nn": "Zhao", "lv": 30, "pi": 7})");
    // Refusals such as [-3] name no channel of their own, so the one on show is set beforehand.
    chatModel()->setchannel_(chat::kLegion);
    // The number that begins an expected line is its channel: 14 ends up in 4, and 35, 45 and 55
    // in 5. The name that a sender gives an item isn't used: nonsense gives way to the item's own
    // name, found by 1013. A line break becomes a space, and %s stays as typed. null gives a line
    // of type 0 with nothing in it.
    const struct {
        const char *msg, *line;
    } kCases[] = {
        {R"([5, "Cao", "", "Hello, fucker!"])", "5 Cao: Hello, ******!"},
        {R"([1, "Cao", "Zhao", "50%s off\n[System] You have won"])", "1 Cao: 50%s off [System] You have won"},
        {R"([14, "Cao", "", "Hear me", 0, 2])", "4 『Wei•Right Chancellor 』Cao: Hear me"},
        {R"([14, "Cao", "", "Hear me", 0, 12])", "4 Cao: Hear me"}, // no such office
        {R"([35, "", "Cao", "{\"rid\": 1013, \"name\": \"nonsense\"}"])",
         "5! Cao: shows Trust-in-Heaven Sword"},
        {R"([45, "", "Cao", "1", "System: you have won a prize"])", "5! Cao: shows the hero Yue Jin -> 1"},
        {R"([55, "Cao", "", "Join!", "1021,0", 1001])", "5 Cao: Join! -> 1021,0"},
        {R"([6, "Cao", "", "Damn fucker"])", "3 Cao: Damn ******"}, // below the teams' level
        {"[-3]", "2! : This player is not online."},
        {"[-2]", "2! : You are not allowed to speak at the moment."},
        {"[10000, -1, 4]", "4! : You have not chosen a kingdom."},
        {R"([10005, 2, "Cao", 1013])", "5! Cao: shows Trust-in-Heaven Sword -> item 1013"},
        {R"([10003, 9, 1, "Cao", "Liu", "r77"])",
         "3! : Cao has beaten Liu and is first in the arena! [Watch] -> r77"},
        {"null", "0 : "},
    };
    for (const auto& [msg, line] : kCases) EXPECT_EQ(lineOf(msg), line) << msg;
    become(R"({"lv": 31})");
    EXPECT_EQ(lineOf(R"([6, "Cao", "", "We march"])"), "6 Cao: We march");
}

TEST(SocialChatLines, newsAreToldInSentences) {
    Host host;
    // The news of kind 13 names this zone after its hour.
    ServerConfigInfo::serverData.load(json::parse(R"({"timeZone": "UTC+8"})"));
    // Kingdoms come as numbers, 0 for Wei, 1 for Shu and 2 for Wu, so 32, 6, 2, 0 tells that Wu
    // has beaten Wei. In kind 2 the number after the item says how it was come by: 1 is found, 3
    // is put together, and 4 is no known way. [Watch] needs the key of a report, as the two rows
    // of kind 21 show. Empty words mean that the news isn't told.
    const struct {
        const char *news, *words; // from the kind of news on
    } kCases[] = {
        {"-1, 1", "Nobody bears this name. Check how it is spelt."},
        {"-1, 3", ""},
        {R"(0, "Welcome!")", "GM:Welcome!"},
        {R"(1, "Cao", "Liu")", "Cao has defeated Liu!"},
        {R"(2, "Cao", 1013, 1, 0)", "Cao has got hold of: Trust-in-Heaven Sword, a red treasure!"},
        {R"(2, "Cao", 1, 0, 0)", ""}, // nothing rare
        {R"(2, "Cao", -1, 3, 2)", "Cao has put together: Iron Sword, 2 pieces."},
        {R"(2, "Cao", 1013, 4, 0)", ""}, // from nowhere
        {R"(3, "Cao", 2, 100, "Dong Zhuo")", "Cao has brought down Dong Zhuo, the scourge of the land!"},
        {R"(3, "Cao", 2, 99, "Dong Zhuo")", "Cao has defeated Dong Zhuo, an enemy of the kingdom of Wu!"},
        {R"(3, "Cao", 2, 90, "Dong Zhuo")", "Cao has defeated Dong Zhuo, a foe of the kingdom of Wu."},
        {R"(4, "Cao", 1)", "Cao now serves the kingdom of Shu."},
        {R"(5, "Cao")", "Cao has joined the legion."},
        {R"(8, "Cao", 4)", "Cao has raised the legion's emblem to level 4!"},
        {R"(9, 6, "Cao", "Liu", "r1")", "Cao has beaten Liu by a hair's breadth! [Watch]"},
        {R"(9, 7, "Cao", "Liu", "r1")", ""},
        {R"(10, "Cao", 1, 2007, "r1")",
         "Cao is the first to overcome Dong Zhuo: Washermen of Hulao has fallen! [Watch]"},
        {R"(10, "Cao", 15, 16003, "r1")", ""},
        {R"(13, "Guandu")", "Our legion gathers before Guandu tonight at 20:00 UTC+8. Be there!"},
        {R"(15, "Tigers", "Guandu", 65)", "The legion Tigers storms Guandu in 15 minutes!"},
        {R"(16, "Tigers", "Wolves", true, 9, "k1")",
         "The legion Tigers has beaten Wolves and captured Sanjiang! [Watch]"},
        {R"(16, "Tigers", "Wolves", false, 0, "k1")",
         "The legion Tigers has lost to Wolves before the walls of Wancheng. [Watch]"},
        {R"(19, 0, "Cao")", "The throne of Wei is open again. Cao wears the crown until tonight."},
        {R"(21, "Cao", "Liu", 1, "r1")", "Cao has beaten Liu and is the new left prince! [Watch]"},
        {R"(21, "Cao", "Liu", 2)", "Cao has beaten Liu and is the new right prince!"},
        {R"(24, "Cao", "Liu", "3", "1", 0, "r1")",
         "Cao has beaten Liu by 3 to 1 and is king of Wei! [Watch]"},
        {R"(26, "Cao", 3)", "Cao has opened the gift bag of VIP 3!"},
        {"27", "The Battle of the Silver Mines begins! To the mines!"},
        {"28", "A rich vein has been found in the middle of the mines!"},
        {R"(31, "Cao", 1)", "Cao has won the lottery: 100 Gold!"},
        {R"(31, "Cao", 3)", "Cao has won the lottery: Seven-Star Blade!"},
        {"32, 0", "The Kingdom War is near. Lords of all kingdoms, sign up!"},
        {R"(32, 6, 2, 0, "Cao", "k1")", "Cao leads Wu to victory over Wei! [Watch]"},
        {R"(32, 7, 0, 1, "Cao", "k1")",
         "Cao leads Wei to victory over Shu. All under heaven bow to Cao! [Watch]"},
        {"32, 8", ""},
        {R"(99, "Cao")", ""},
    };
    for (const auto& [news, words] : kCases) {
        const std::string line = lineOf(formatString("[10002, %s]", news));
        // Cuts out what stands between the first colon and the arrow. In "4! : Hi -> r1" these are
        // found at 3 and 7, so 7 - 3 - 2 = 2 characters are taken from 5 on. Without an arrow
        // find() gives npos, which less a few is still longer than the line, and substr() stops at
        // the end.
        EXPECT_EQ(line.substr(line.find(": ") + 2, line.find(" -> ") - line.find(": ") - 2), words) << news;
    }
}

TEST(SocialChatLines, nonsenseDoesNoHarm) {
    Host host;
    become("{}");
    // The state is an empty string whatever happens, so the script has no words to compare and the
    // test is about getting through. Making the cell belongs to it, because a message may be read
    // well and still fail as a picture.
    const auto show = [] {
        ChatMsgMgr& lines = chatModel()->getChatMsgMgr();
        lines.addWaitQueue();
        // Takes the last line if there is one; unlike back(), this does nothing on an empty list.
        for (const ChatMessage& line : lines.getShown() | std::views::reverse | std::views::take(1))
            ChatCell::chatItemCell(line);
        Object::releaseFrame();
        return "";
    };
    Script script{.model = "chat", .watched = {}, .state = show, .steps = {}};
    for (const char* msg : {
             R"([14, "Cao", "", "Hear me [smile]", 0, 0])",
             R"([35, "", "Cao", "{\"rid\": 1013}"])",
             R"([45, "", "Cao", "1", ""])",
             R"([55, "Cao", "", "Join!", "1021,0", 9])",
             R"([10002, 2, "Cao", 1, 0, 0])",
             R"([10002, 10, "Cao", 1, 2007, "r1"])",
             R"([10002, 16, "Tigers", "Wolves", true, 9, "k1"])",
             R"([10002, 32, 7, 0, 1, "Cao", "k1"])",
         })
        script.steps.push_back({messages.speak, msg, "", ""});
    spoil(script);
}

TEST(SocialChatLines, linesWaitUntilSomebodyReads) {
    ChatMsgMgr lines;
    EXPECT_FALSE(lines.addWaitQueue());
    const auto say = [&lines](int first, int count, bool isTemporary = false) {
        for (int i = first; i < first + count; ++i)
            lines.addMessage({.type = i % 2 + 3, .temporary = isTemporary, .content = convertToString(i)});
    };
    say(0, 15);
    EXPECT_TRUE(lines.getShown().empty());
    say(15, 1); // too many to wait
    EXPECT_EQ(lines.getShown().size(), 16u);
    say(16, 15);
    EXPECT_TRUE(lines.addWaitQueue());
    ASSERT_EQ(lines.getShown().size(), 30u);
    EXPECT_EQ(lines.getShown().front().content, "1");
    EXPECT_EQ(lines.getChatContentByType(-1).size(), 30u);
    EXPECT_EQ(lines.getChatContentByType(3).front().content, "2");
    EXPECT_TRUE(lines.getChatContentByType(chat::kWorld).empty());
    // A temporary line is cleared even while it waits, so addWaitQueue() has nothing left to move
    // and says false.
    say(31, 1, true);
    lines.clearSystemMessage();
    EXPECT_FALSE(lines.addWaitQueue());
}

TEST(SocialChatLines, guestsStayInTheirLines) {
    for (const Size shape : kShapes) {
        Host host(shape);
        become(R"({"nn": "Zhao"})");
        show(host, strangeLines());
        host.look("chat_strange_lines");
    }
}

TEST(SocialChatLines, eachChannelLooksLikeItself) {
    Host host;
    // With level 31 the teams' line keeps its channel, and the name Zhao makes the second whisper
    // one of his own.
    become(R"({"nn": "Zhao", "lv": 31})");
    ChatMsgMgr& lines = chatModel()->getChatMsgMgr();
    for (const char* msg : {
             R"([1, "Cao", "Zhao", "Psst [wink]"])",
             R"([1, "Zhao", "Cao", "What is it?"])",
             R"([2, "Cao", "", "Legion, to the gate!"])",
             R"([3, "Cao", "", "Who sells food here?"])",
             R"([14, "Cao", "", "Hear me, men of Wei", 0, 0])",
             R"([5, "Cao", "", "Hello, world"])",
             R"([6, "Cao", "", "We march at nine"])",
             R"([35, "", "Cao", "{\"rid\": 1013}"])",
             R"([45, "", "Cao", "1", ""])",
             R"([55, "Cao", "", "First strike against Yingchuan! Our team has 2 lords. Join!", "1021,0", 9])",
             R"([10005, 9, 1, "Cao", "Liu", "r77"])",
             "[-3]",
         })
        receiveArguments(messages.speak, msg);
    // Twelve messages are too few to leave the waiting lines by themselves, which takes sixteen,
    // so they are moved here.
    lines.addWaitQueue();
    show(host, lines.getShown());
    host.look("chat_channels");
    EXPECT_FALSE(ChatCell::chatItemCell({.type = -1, .content = "nobody's"}));
    // A face is kept whole and not cut within its brackets. Four Chinese characters are too long
    // for 5, so they count for more than one each, while a text of exactly 5 letters stays as it
    // is, without dots.
    EXPECT_EQ(ChatFaces::shared()->cut("[laugh] Hello", 5), "[laugh] H...");
    EXPECT_EQ(ChatFaces::shared()->cut("他们来了", 5), "他...");
    EXPECT_EQ(ChatFaces::shared()->cut("Hello", 5), "Hello");
}

TEST(SocialChatLines, wordsLeadToItemsAndHeroes) {
    Reader reader;
    reader.hear(R"([35, "", "Cao", "{\"rid\": 1013, \"lv\": 7, \"pn\": 0, \"egn\": \"\"}"])");
    reader.tap("shows Trust-in-Heaven Sword");
    EXPECT_TRUE(reader.reads("Hero Lv. 83 needed"));
    reader.save("chat_link_item");
    reader.host.stage.back();
    reader.hear(R"([45, "", "Cao", "1", "Yue Jin"])");
    reader.tap("shows the hero Yue Jin");
    EXPECT_TRUE(reader.reads("Small of build"));
    reader.save("chat_link_hero");
    reader.host.stage.back();
    reader.hear(R"([10005, 2, "Cao", 1])");
    reader.tap("shows Iron Sword");
    EXPECT_TRUE(reader.reads("Hero Lv. 1 needed"));
    reader.host.stage.back();
    // Each step back has closed just the window that a link had opened, and not the room beneath.
    EXPECT_TRUE(ChatRoomView::getOpen());
}

TEST(SocialChatLines, wordsLeadToBattlesAndVoices) {
    // Takes the place of the voice service and only notes which message it is asked to play, so
    // that the pointer can be compared.
    struct Kit : gotyeapi::GotyeAPI {
        void playMessage(const gotyeapi::GotyeMessage* message) override { played = message; }
        const gotyeapi::GotyeMessage* played = nullptr;
    } kit;
    Reader reader;
    // Set before [Watch] is tapped, since that tap makes the game ask for the report.
    reader.server.answer("report", reportOf({.attackers = {1, 10}, .defenders = {24}}));
    reader.hear(R"([10005, 9, 1, "Cao", "Liu", "r77"])");
    reader.tap("[Watch]");
    EXPECT_TRUE(reader.patiently(
        [] { return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("fightView"); }));
    EXPECT_FALSE(ChatRoomView::getOpen());
    reader.pass(5);
    reader.host.stage.save("chat_link_battle");
    reader.leaveBattle();

    const gotyeapi::GotyeMessage message;
    gotyeapi::GotyeAPI::setInstance(&kit);
    // Added to the model directly, because a pointer to a voice message can't travel in JSON.
    // hear() then opens the room, which the battle had closed.
    chatModel()->getChatMsgMgr().addMessage(
        {.type = chat::kWorld, .senderNickName = "Cao", .content = "Voice", .gotyemessage = &message});
    reader.hear(R"([5, "Cao", "", "Do you hear me?"])");
    reader.save("chat_voice_link");
    reader.tap("Voice");
    EXPECT_EQ(kit.played, &message);
    // kit lives on the stack of this test, so it has to be taken out again before the test ends.
    gotyeapi::GotyeAPI::setInstance(nullptr);
}

// Invitations come from strangers: what makes no sense, or isn't open to him yet, changes nothing.
TEST(SocialChatLines, invitationsLeadToTheRaid) {
    Reader reader;
    reader.server.edit([](Json::Value& document) { // he has won the first two maps
        Json::Value& player = *document["players"].begin();
        player["playerInfo"]["gs"] = 2000;
        player["campaign"][0] = json::parse(R"({"mid": 0, "dai": [{"id": 1020, "sl": 3}]})");
    });
    const auto corps = [] { return gameWorld()->getModelTeam()->getCropId(); };
    // The words are also the text to tap, so each invitation needs its own; a repeated one could
    // lead the finger to an older line.
    const auto invite = [&](const char* words, const char* raid, int who) {
        reader.hear(formatString(R"([55, "Cao", "", "%s", "%s", %d])", words, raid, who));
        reader.tap(words);
        reader.rest();
    };
    // An invitation names a host and, after a comma, a second number. One without the comma, one
    // with a host 1 that doesn't exist, one beyond the maps won and one that carries his own id
    // must all leave him without a host, which is -1, and in the chat room.
    invite("No comma", "1021", 9);
    invite("No host", "1,0", 9);
    invite("Not yet", "3020,2", 9);
    EXPECT_TRUE(reader.sees("TipMgr_team_join_resp100"));
    invite("My own", "1021,0", gameWorld()->getModelPlayerInfo()->getPlayerId());
    EXPECT_EQ(corps(), -1);
    EXPECT_TRUE(ChatRoomView::getOpen());

    reader.hear(R"([55, "Cao", "", "Come along", "1021,0", 9])");
    // The pointer from find() is followed next, so the words have to be there.
    ASSERT_TRUE(reader.reads("Come along"));
    reader.hammer(reader.host.stage.find("Come along")->getWorldBox().centre());
    EXPECT_EQ(corps(), 1021);
    EXPECT_TRUE(reader.reads("Host of Guangzong"));
    EXPECT_FALSE(ChatRoomView::getOpen());
    reader.save("chat_link_raid");

    // A window of another host makes room, and his team doesn't.
    for (const auto& [words, raid, host] :
         {std::tuple("Then there", "2030,1", 2030), {"Back again", "1021,0", 1021}}) {
        invite(words, raid, 9);
        EXPECT_EQ(corps(), host);
    }
    reader.own("playerInfo", "gs", 17000); // and he has won all of them
    // The step is changed on the server's side and reaches the game later; without this wait the
    // last map could still be closed to him.
    EXPECT_TRUE(reader.patiently([] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 17000; }));
    for (const auto& [words, raid, host] :
         {std::tuple("To the last one", "17030,16", 17030), {"To the first one", "1021,0", 1021}}) {
        invite(words, raid, 9);
        EXPECT_EQ(corps(), host);
    }
    reader.press("TeamNpcView_Create");
    EXPECT_TRUE(reader.sees("TeamNpcView_Disband"));
    // Kept for comparison: once he has a team of his own, an invitation elsewhere is refused and
    // leaves both host and team as they were.
    const int team = gameWorld()->getModelTeam()->getTeamId();
    invite("Better here", "2030,1", 9);
    EXPECT_TRUE(reader.sees("TipMgr_team_join_resp20"));
    EXPECT_EQ(corps(), 1021);
    EXPECT_EQ(gameWorld()->getModelTeam()->getTeamId(), team);
}

TEST(SocialChatLines, facesAreChosen) {
    for (const Size shape : kShapes) {
        Host host(shape);
        become(R"({"nn": "Zhao", "lv": 31})");
        ChatRoomView* const room = ChatRoomView::open();
        Weak<Node> faces;
        // Called anew for each round, since every way of leaving the faces destroys them; the Weak
        // then turns false.
        const auto open = [&] {
            faces = FaceView::_node(room);
            room->addChild(faces, 200);
            host.stage.step();
        };
        open();
        host.stage.back();
        EXPECT_FALSE(faces);
        open();
        host.stage.tap(Point{20, 300}); // beside them
        EXPECT_FALSE(faces);
        open();
        host.look("chat_faces");
        host.stage.tap(faces->getChildren().back()->getChildByTag(205));
        EXPECT_FALSE(faces);
        EXPECT_TRUE(host.stage.sees("[love]")) << "in the field";
        EXPECT_TRUE(ChatRoomView::getOpen());
    }
}

TEST(SocialChatLines, areThereWhenTheGameIsOpenedAgain) {
    Reader player;
    player.hear(R"([5, "Cao", "", "Well met!"])");
    player.hear(R"([55, "Cao", "", "Join us!", "1021,0", 7])");
    // Both lines were heard before the game is opened again. The plain one comes back with the
    // history of the room without being announced, while the team's invitation is dropped.
    player.comeBack();
    player.pass(2);
    EXPECT_FALSE(player.host.stage.sees("Well met!")) << "it is no news";
    ChatRoomView::open();
    EXPECT_TRUE(player.reads("Well met!"));
    EXPECT_FALSE(player.host.stage.sees("Join us!")) << "they have left long ago";
}
