// The chat's room, the strip that leads there, and the button that is held to talk.
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/social/ChatNodeView.h"
#include "Classes/social/ChatRoomView.h"
#include "Classes/social/GotyeapiDelegate.h"
#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "tests/players/traveller.h"

#include <thread>

using namespace engine;

namespace {

// Tags by which tapOn finds a node of the open room. Of two nodes with the same tag it would tap
// the one that part() meets first.
constexpr int kSend = 9, kSelector = 2, kFaces = 4, kWhisper = 104, kAll = 10, kPrivate = 25;

// Builds a line as the server sends it: channel, speaker, addressee, words. The addressee stands
// third in the line but last among the parameters, so that it can be left out: said(5, "Guan",
// "Hi") becomes [5, "Guan", "", "Hi"]. hear() counts on the speaker being at index 1.
Json::Value said(int channel, const std::string& by, const std::string& words, const std::string& to = "") {
    Json::Value line(Json::arrayValue);
    for (const Json::Value& part :
         {Json::Value(channel), Json::Value(by), Json::Value(to), Json::Value(words)})
        line.append(part);
    return line;
}

// Somebody in the chat, whom the server answers with what he has said.
class Talker : public Player {
public:
    explicit Talker(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        server.jump(1); // the news of his coming
        rest();
    }
    ChatRoomView* enter() {
        ChatRoomView* const room = ChatRoomView::open();
        pass(0.5f);
        return room;
    }
    // Looks for the speaker's name and not for the words, since these may be long or hold a
    // picture code such as [smile]. A test that depends on the words pushes the line itself and
    // reads them.
    void hear(const Json::Value& line) {
        server.push(messages.speak, line);
        EXPECT_TRUE(reads(line[1].asString())) << line.toStyledString();
        pass(0.2f);
    }
    // Both ends are included. Two digits keep one number from being the beginning of another: "No.
    // 2" could be found within "No. 20", while "No. 02" can't.
    void hearMany(int first, int last) {
        for (int i = first; i <= last; ++i)
            server.push(messages.speak, said(5, "Guan", formatString("No. %02d", i)));
        pass(0.5f);
    }
    void say(const std::string& words) {
        field()->setString(words);
        tapOn(kSend);
    }
    // Rests first, so that the node is looked up in the tree as it stands at the tap. The room
    // must be open, because part() begins there.
    void tapOn(int tag) {
        rest();
        host.stage.tap(part([tag](Node* node) { return node->getTag() == tag; }));
        pass(0.3f);
    }
    // The cast holds because part() accepts nothing but an EditBox here. The field is sought anew
    // at each call, so no pointer is kept while the room changes.
    EditBox* field() const {
        return static_cast<EditBox*>(
            part([](Node* node) { return dynamic_cast<EditBox*>(node) != nullptr; }));
    }
    // Searches depth first, a parent before its children, and gives null when nothing fits. The
    // default start is worked out at each call, so it is the room that is open then. The start
    // must not be null.
    static Node* part(const std::function<bool(Node*)>& isIt, Node* of = ChatRoomView::getOpen()) {
        if (isIt(of)) return of;
        Node* found = nullptr;
        for (size_t i = 0; !found && i < of->getChildren().size(); ++i)
            found = part(isIt, of->getChildren()[i]);
        return found;
    }
    float placeOf(const std::string& words) const { return host.stage.find(words)->getWorldBox().bottom(); }
};

// A voice kit that works as a real one does, on a thread of its own, but hears nothing.
class Kit : public gotyeapi::GotyeAPI {
public:
    // Tests declare the kit before the Talker, so it is registered before the game starts and, as
    // locals are destroyed in reverse order, still there when the player goes.
    Kit() { setInstance(this); }
    ~Kit() override { setInstance(nullptr); }
    int startTalk(const gotyeapi::GotyeChatTarget& target, gotyeapi::GotyeWhineMode, bool,
                  unsigned) override {
        said_.receiver = target;
        return Started;
    }
    void stopTalk() override {
        // The listener decides: if it leaves cancels false, the voice counts as sent, to the id
        // that startTalk() was given. Entries end with a space, so two in a row read "dropped sent
        // to 50239 " and a voice too many shows in the comparison.
        notify([this](gotyeapi::GotyeDelegate& listener) {
            bool cancels = false;
            listener.onStopTalk(0, &said_, cancels);
            news += cancels ? "dropped " : formatString("sent to %d ", said_.receiver.id);
        });
    }
    void playMessage(const gotyeapi::GotyeMessage* message) override {
        news += formatString("played %d ", message->receiver.id);
    }
    void receive(int room) {
        gotyeapi::GotyeMessage message;
        message.sender.name = "Guan";
        message.receiver.id = room;
        notify([message](gotyeapi::GotyeDelegate& listener) {
            bool downloads = false;
            listener.onReceiveMessage(message, downloads);
            EXPECT_TRUE(downloads);
        });
    }
    // Hands over the news and empties it, so that one case doesn't see what another has left.
    std::string taken() { return std::exchange(news, ""); }
    std::string news;

private:
    void notify(const News& one) {
        // The listener is called away from the game's own thread, as with a real kit. Joining at
        // once means that the call is finished when notify() returns, which is why the captures by
        // reference hold and news needs no lock.
        std::thread([&] { tell(one); }).join();
    }
    gotyeapi::GotyeMessage said_;
};

} // namespace

TEST(SocialChatRoom, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Talker player(shape);
        player.server.push(messages.speak, said(3, "Zhang", "Who has seen my horse?"));
        player.server.push(messages.speak, said(5, "Liu", "Not me"));
        EXPECT_TRUE(player.reads("Zhang:"));
        player.save("chat_castle");
        player.enter();
        player.hear(said(15, "Guan", "The field by the river is ours now. [smile]", ""));
        player.hear(said(2, "Liu",
                         "A long story: we rode for three days and three nights through the hills, and when "
                         "we came to the ford nobody was there but an old man with his goat."));
        player.hear(said(1, "Cao", "Shall we speak alone?", "Zhao"));
        player.save("chat_room");
        player.tapOn(kSelector);
        player.save("chat_areas");
        player.tapOn(kWhisper);
        player.save("chat_name");
        player.host.stage.back();
        player.tapOn(kFaces);
        player.save("chat_faces_open");
        // Two steps back: the first closes the faces, the second the room.
        player.host.stage.back();
        player.host.stage.back();
        ActiveOption::openWorldView();
        player.rest();
        player.server.push(
            messages.speak,
            said(5, "Guan", "A very long speech about the state of the world and the price of rice"));
        EXPECT_TRUE(player.reads("A very long speech about the state"));
        EXPECT_FALSE(player.host.stage.sees("rice")) << "there is no room for that";
        player.save("chat_world");
    }
}

TEST(SocialChatRoom, refusesInTheListAndKeepsTheWords) {
    std::string longest;
    // 200 characters that take three bytes each in UTF-8, 600 in all, so a limit that counted
    // bytes would show. They are accepted further down, while one character more is refused,
    // whatever number the key of the notice bears.
    for (int i = 0; i < 200; ++i) longest += "\u5218";
    Talker player;
    player.enter();
    const struct {
        std::string words;
        const char* notice;
    } kCases[] = {
        {" \t ", "ChatRoomView_ChatMsg"},
        {longest + "!", "ChatRoomView_SpeakNoMoreThan50Words"},
    };
    for (const auto& [words, notice] : kCases) {
        player.field()->setString(words);
        player.tapOn(kSend);
        EXPECT_TRUE(player.sees(notice));
        // Compared with the words as they were set: a refusal leaves even the blanks alone.
        EXPECT_EQ(player.field()->getString(), words);
    }

    // In the kingdom one speaks every five seconds, and elsewhere meanwhile.
    player.press("ChatRoomView_Country");
    EXPECT_FALSE(player.host.stage.sees(text(kCases[1].notice))) << "notices go with the tab";
    player.server.answer(messages.speak, said(14, "Zhao", longest));
    // 203 characters with the blanks, 200 without: this passes only if the blanks are cut off
    // before the counting.
    player.field()->setString("  " + longest + " ");
    player.tapOn(kSend);
    EXPECT_TRUE(player.reads("Zhao:"));
    EXPECT_EQ(player.field()->getString(), "");
    player.say("Again");
    EXPECT_TRUE(player.sees("ChatRoomView_SpeakTooFast"));
    // However often he taps during the wait, the notice stands in the list a single time.
    player.hammer(player.host.stage.find(text("ChatRoomView_Btn_Send"))->getWorldBox().centre());
    EXPECT_EQ(std::ranges::count(player.host.stage.texts(), text("ChatRoomView_SpeakTooFast")), 1);
    EXPECT_EQ(player.field()->getString(), "Again");
    // The wait belongs to the area and not to the speaker: the same words, refused a moment ago in
    // the kingdom, go out to the world.
    player.press("ChatRoomView_World");
    player.server.answer(messages.speak, said(15, "Zhao", "Again"));
    player.tapOn(kSend);
    EXPECT_TRUE(player.host.stage.until([&] { return player.field()->getString().empty(); }));
    EXPECT_TRUE(player.reads("Again"));
}

TEST(SocialChatRoom, saysWhenLegionsOpen) {
    Talker player;
    player.enter();
    player.press("ChatRoomView_Legion");
    EXPECT_TRUE(player.reads(text("ChatRoomView_LegionsLater", opening::kLegions)));
    player.save("chat_no_legion");
}

TEST(SocialChatRoom, aHastyHandSpeaksOnce) {
    Talker player;
    player.enter();
    player.server.answer(messages.speak, said(3, "Zhao", "Hello"));
    player.field()->setString("Hello");
    // The first tap sends and the field is emptied. Those after it could complain of missing words
    // or of too short a pause, and neither notice may appear.
    player.hammer(player.host.stage.find(text("ChatRoomView_Btn_Send"))->getWorldBox().centre());
    const std::vector<std::string> seen = player.host.stage.texts();
    EXPECT_EQ(std::ranges::count(seen, "Hello"), 1);
    EXPECT_FALSE(std::ranges::count(seen, text("ChatRoomView_ChatMsg")));
    EXPECT_FALSE(std::ranges::count(seen, text("ChatRoomView_SpeakTooFast")));
}

TEST(SocialChatRoom, losesNoWordsWithoutAnAnswer) {
    Talker player;
    player.enter();
    player.server.fail(messages.speak, practice::Fault::Hanging);
    player.say("Is anybody there?");
    // This comes as the same message that an answer would. It has to be shown without ending the
    // wait or emptying the field.
    player.server.push(messages.speak, said(5, "Guan", "Good morning")); // which answers nobody
    player.pass(1);
    EXPECT_TRUE(player.reads("Good morning"));
    EXPECT_TRUE(player.isBusy());
    EXPECT_EQ(player.field()->getString(), "Is anybody there?");
    // With the second before and the 0.3 in tapOn, at least 10.8 seconds have gone by since the
    // tap, and by then the wait has been given up.
    player.pass(9.5f);
    EXPECT_TRUE(player.sees("LoadingMgr_ObtainDataFail"));
    EXPECT_EQ(player.field()->getString(), "Is anybody there?");

    // Nobody hears a whisper to somebody who is away either.
    player.server.fail(messages.speak, practice::Fault::None);
    // The words of the failed attempt are still in the field, so tapOn alone sends them again. The
    // answer [-3] says that the partner isn't online, and the words stay a second time.
    player.server.answer(messages.speak, json::parse("[-3]"));
    hooks::ChatRoomView::initLayer("Guan");
    EXPECT_TRUE(player.reads("Guan"));
    player.tapOn(kSend);
    EXPECT_TRUE(player.sees("ModelChatMessage_NoOnline"));
    EXPECT_EQ(player.field()->getString(), "Is anybody there?");
}

// Whoever opens the tab answers what he reads there.
TEST(SocialChatRoom, whispersToTheLastPartnerAndNamesHim) {
    Talker player;
    player.enter();
    // Counts the exact text. Speakers stand in the list with a colon, as "Guan:", so they don't
    // add to it.
    const auto names = [&](const char* partner) {
        return player.host.stage.until(
            [&] { return std::ranges::count(player.host.stage.texts(), partner) == 1; });
    };
    const auto speaksTo = [&](const char* area) { // its tab has the same name
        // One is the tab and the other the area he speaks to, so two mean that this area is
        // chosen.
        return std::ranges::count(player.host.stage.texts(), text(area)) == 2;
    };
    EXPECT_TRUE(speaksTo("ChatDef_Region "));
    player.tapOn(kPrivate);
    EXPECT_FALSE(player.host.stage.sees(text("ChatRoomView_InputNickName"))) << "he only reads";
    EXPECT_TRUE(speaksTo("ChatDef_Whisper ")) << "what he writes there isn't for all";
    player.tapOn(kAll);
    EXPECT_TRUE(speaksTo("ChatDef_Region ")) << "he speaks on where he spoke";
    // Opening the tab asked for no name, but sending without a partner does. After the question is
    // cancelled the words are still in the field, and they keep the whisper chosen when he goes
    // back to all. With an empty field, as before, the region came back.
    player.tapOn(kPrivate);
    player.say("Between us");
    EXPECT_TRUE(player.sees("ChatRoomView_InputNickName"));
    player.press("Common_Cancle");
    player.tapOn(kAll);
    EXPECT_TRUE(speaksTo("ChatDef_Whisper ")) << "no word of it goes to others";
    // Emptied so that unsent words don't hold the addressee in the loop below.
    player.field()->setString("");

    // The later whisper replaces the partner of the earlier one, and a name with blanks has to
    // stay whole. He goes to the other tab first, so that the private one is opened anew.
    for (const char* partner : {"Liu", "Lu Zhonglang Su"}) {
        player.tapOn(kAll);
        player.hear(said(1, partner, "Where do we meet?", "Zhao"));
        player.tapOn(kPrivate);
        EXPECT_TRUE(names(partner)) << partner;
    }
    player.save("chat_whisper");
    player.field()->setString("At the");
    // Liu is now the last to have whispered, yet the words begun for the other keep their
    // addressee.
    player.server.push(messages.speak, said(1, "Liu", "I wait.", "Zhao"));
    EXPECT_TRUE(player.reads("I wait."));
    player.tapOn(kPrivate);
    EXPECT_TRUE(names("Lu Zhonglang Su")) << "nobody else while he writes";
    // A name given this way outweighs both the last whisper and the words in the field.
    hooks::ChatRoomView::initLayer("Guan");
    player.tapOn(kPrivate);
    EXPECT_TRUE(names("Guan")) << "whom he has named himself";
}

TEST(SocialChatRoom, staysWhereOneReads) {
    Talker player;
    player.enter();
    player.hearMany(1, 20);
    EXPECT_TRUE(player.reads("No. 20"));
    // The finger goes 100 down and brings older lines into view, so the list no longer stands at
    // its end. From here on new lines must not move what he reads.
    player.host.stage.drag({300, 400}, {300, 300}, 0.5f);
    const float place = player.placeOf("No. 13");
    player.hearMany(21, 22);
    EXPECT_FALSE(player.host.stage.sees("No. 22"));
    EXPECT_NEAR(player.placeOf("No. 13"), place, 1);
    player.save("chat_waits");
    player.hearMany(23, 40); // too many to wait
    EXPECT_NEAR(player.placeOf("No. 13"), place, 1);
    player.save("chat_full");
    // Four times 350 upwards, 1400 in all, to come to the end of the list.
    for (int i = 0; i < 4; ++i) player.host.stage.drag({300, 150}, {300, 500}, 0.5f);
    player.pass(0.2f);
    EXPECT_TRUE(player.host.stage.sees("No. 40"));
}

TEST(SocialChatRoom, closesStepByStep) {
    Talker player;
    player.pass(1);
    // Noted before the room silences the music, because the same piece has to return when it
    // closes.
    const std::string music = AudioManager::shared()->getMusic();
    ChatRoomView* const room = player.enter();
    EXPECT_EQ(AudioManager::shared()->getMusic(), "") << "voices are to be heard";
    const auto isOpen = [&] { return ChatRoomView::getOpen() == room; };
    player.tapOn(kSelector);
    player.tapOn(kWhisper);
    EXPECT_TRUE(player.host.stage.sees(text("ChatRoomView_InputNickName")));
    player.host.stage.back();
    EXPECT_FALSE(player.host.stage.sees(text("ChatRoomView_InputNickName")));
    player.tapOn(kFaces);
    player.host.stage.back();
    player.hear(said(5, "Guan", "Is anybody there?"));
    player.tapOn(kSelector);
    EXPECT_TRUE(player.host.stage.sees(text("ChatDef_CustomerService ")));
    player.save("chat_areas_open");
    // World coordinates grow upwards, so the upper edge of the entry has to lie below the lower
    // edge of the line.
    EXPECT_LT(player.host.stage.find(text("ChatDef_CustomerService "))->getWorldBox().top(),
              player.placeOf("Is anybody there?"))
        << "he sees who speaks";
    player.pass(1);
    // The tap beside the list closes the list alone, and so does the step back further down. The
    // room has to outlast both.
    player.host.stage.tap(adapterGetScreenCenter());
    EXPECT_FALSE(player.host.stage.sees(text("ChatDef_CustomerService "))) << "a tap beside it";
    player.pass(1);
    player.tapOn(kSelector);
    player.pass(1);
    player.host.stage.back();
    EXPECT_FALSE(player.host.stage.sees(text("ChatDef_CustomerService ")));
    EXPECT_TRUE(isOpen());
    player.pass(1);
    player.host.stage.back();
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(AudioManager::shared()->getMusic(), music);

    player.enter();
    player.tapOn(kSelector);
    player.press("ChatDef_CustomerService ");
    EXPECT_TRUE(player.sees("QuestionPost_Submit"));
    EXPECT_FALSE(ChatRoomView::getOpen());
}

TEST(SocialChatRoom, showsTheFieldAboveAKeyboard) {
    Talker player;
    player.enter();
    player.host.stage.tap(player.field());
    keyboardCovers(300);
    player.pass(0.5f);
    EXPECT_LE(player.field()->getFrameArea().top(), 340);
    // The keyboard is set by a free function and not through the player, so the test takes it away
    // itself.
    keyboardCovers(0);
}

TEST(SocialChatRoom, isEnteredFromTheStrip) {
    Talker player;
    const auto sees = [&](const char* words) {
        player.pass(0.3f);
        return player.host.stage.sees(words);
    };
    player.server.push(messages.speak, said(5, "Guan", "Good morning"));
    EXPECT_TRUE(player.reads("Good morning"));
    player.pass(4);
    EXPECT_FALSE(player.host.stage.sees("Guan:"));
    player.host.stage.tap(Point{60, 20});
    EXPECT_TRUE(sees("Good morning"));
    player.host.stage.back();

    ActiveOption::openWorldView();
    player.rest();
    player.server.push(messages.speak, said(5, "Zhang", "Good evening to all"));
    EXPECT_TRUE(player.reads("Good evening to all"));
    player.host.stage.tap(Point{200, 40});
    EXPECT_TRUE(sees("Good evening to all"));
    // It comes while the room is open and counts as read there, so the strip doesn't bring it
    // again when the room is closed.
    player.server.push(messages.speak, said(5, "Liu", "Good night to all"));
    EXPECT_TRUE(player.reads("Good night to all"));
    player.host.stage.back();
    EXPECT_FALSE(sees("Good"));
    player.host.stage.tap(Point{40, 40});
    EXPECT_TRUE(sees("Good night to all"));
}

// Wherever he is: it waits until he can see it, and others don't talk it away.
TEST(SocialChatRoom, aWhisperIsNotMissed) {
    Talker player;
    const char* const words = "I have passed you, my lord. I see your back, but it will not stay there.";
    constexpr float kTwoLines = 34; // that can be read
    for (const auto open :
         {&ActiveOption::openCastleView, &ActiveOption::openWorldView, &ActiveOption::openBattleView}) {
        open();
        player.rest();
        Node* const scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
        // A modal form high above the scene makes a moment in which he can't read the strip. Once
        // it is removed it is done with, so the second cover needs a new form.
        const auto cover = [=] {
            SFForm* const question = SFForm::formWithWidthAndHeight(200, 120);
            question->setModal(TouchPriority::Buttons);
            scene->addChild(question, 500);
            return question;
        };
        SFForm* question = cover();
        player.server.push(messages.speak, said(1, "CrimsonLantern", words, "Zhao"));
        EXPECT_TRUE(player.patiently([] { return attention::isWhispered; }));
        // A whisper in plain sight is gone after eight seconds, as the end of this round shows.
        // Time under the cover must not count, so the words have to appear once it is lifted.
        player.pass(8);
        EXPECT_FALSE(player.host.stage.sees(words));
        question->removeFromParent();
        EXPECT_TRUE(player.reads(words));
        EXPECT_GT(player.host.stage.find(words)->getWorldBox().size.height, kTwoLines);
        player.save("chat_whispered");
        question = cover(); // before he has read it
        player.pass(8);
        EXPECT_FALSE(player.host.stage.sees(words));
        question->removeFromParent();
        EXPECT_TRUE(player.reads(words));
        // Guan's line has to wait: four seconds on the whisper still stands, and after eight it
        // has gone.
        player.server.push(messages.speak, said(5, "Guan", "Good morning"));
        player.pass(4);
        EXPECT_TRUE(player.host.stage.sees(words));
        player.pass(4);
        EXPECT_FALSE(player.host.stage.sees(words));
        // Having faded from the strip doesn't make it read. The flag falls when the room is
        // entered, so the next scene starts without it.
        EXPECT_TRUE(attention::isWhispered);
        player.enter();
        EXPECT_FALSE(attention::isWhispered);
        player.host.stage.back();
    }
}

TEST(SocialChatRoom, keepsItsButtonOffWindows) {
    constexpr int kStrip = 6, kBelow = 1, kAbove = 500;
    Talker player;
    ActiveOption::openWorldView();
    player.rest();
    Node* const scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
    // Gives the strip a moment to notice the forms, then looks at the first MenuItem beneath it.
    const auto hasButton = [&] {
        player.pass(0.1f);
        const auto isButton = [](Node* node) { return dynamic_cast<MenuItem*>(node) != nullptr; };
        return Talker::part(isButton, scene->getChildByTag(kStrip))->isShown();
    };
    EXPECT_TRUE(hasButton());
    SFForm* const window = SFForm::formWithWidthAndHeight(400, 240);
    scene->addChild(window, kBelow);
    EXPECT_FALSE(hasButton());
    SFForm* const question = SFForm::formWithWidthAndHeight(200, 120);
    // A form above mustn't bring back the button that the one below has hidden.
    scene->addChild(question, kAbove);
    EXPECT_FALSE(hasButton());
    question->removeFromParent();
    window->removeFromParent();
    EXPECT_TRUE(hasButton());
}

// Between farms and mines one leafs with the buttons at the lower edge.
TEST(SocialChatRoom, theStripCoversNoButton) {
    Traveller player;
    for (const auto& [open, button] : {std::pair{&ActiveOption::openFarmView, "ResourceView_GoSilver"},
                                       {&ActiveOption::openSilverView, "ResourceView_NextZone"}}) {
        open();
        player.rest();
        player.server.push(messages.speak, said(5, "Zhang", "Good evening to all"));
        EXPECT_TRUE(player.reads("Good evening to all"));
        player.save("chat_mines");
        const Node* const strip = player.host.stage.find("Good evening to all");
        const Node* const below = player.host.stage.find(text(button));
        ASSERT_TRUE(strip && below) << button;
        // The strip's lower edge has to lie above the button's upper edge. The tap proves the same
        // from the other side, for a strip lying over the button would open the chat.
        EXPECT_GT(strip->getWorldBox().bottom(), below->getWorldBox().top()) << button;
        player.host.stage.tap(below);
        player.pass(0.3f);
        EXPECT_FALSE(ChatRoomView::getOpen()) << button;
    }
}

// The war hides the city's bar, and the button there.
TEST(SocialChatRoom, isEnteredFromTheWar) {
    Talker player;
    SFGameSimulator::shared()->getSceneMgr()->openOver("kindomFightView", "KindomFightView", 125);
    player.rest();
    constexpr Point kAboveTheArmies{40, 226};
    // The second visit shows that closing the room leaves the way in usable.
    for (int visit = 0; visit < 2; ++visit) {
        player.host.stage.tap(kAboveTheArmies);
        player.pass(0.3f);
        EXPECT_TRUE(ChatRoomView::getOpen()) << visit;
        player.host.stage.back();
        player.pass(0.3f);
        EXPECT_FALSE(ChatRoomView::getOpen()) << visit;
    }
}

TEST(SocialChatVoice, speaksOnlyWhileTheFingerHolds) {
    constexpr Point kTalk{840, 520}, kBeside{700, 400};
    Kit kit;
    Talker player;
    player.enter();
    player.press("ChatRoomView_Country");
    player.press("ChatRoomView_All"); // stays in the last room
    Stage& stage = player.host.stage;
    // Each case is a row of steps and the news that the kit has at its end. One wait is 0.4
    // seconds: after a single one no voice has begun, after three, 1.2 seconds, one has. Leaving
    // the button before the voice begins gives the press up, even if the finger returns. Leaving
    // it later matters only if the finger is still off at the release. The order counts: closing
    // comes last because the other cases need the room.
    const struct {
        const char* does;
        const char* becomes;
    } kCases[] = {
        {"press wait release", ""},
        {"press wait wait wait release", "sent to 50239 "},
        {"press wait wait wait off release", "dropped "},
        {"press wait wait wait off on release", "sent to 50239 "},
        {"press off on wait wait wait release", ""},
        {"press wait wait wait cancel", "dropped "},
        {"press wait wait wait release", "sent to 50239 "}, // whatever was dropped before
        {"press wait wait wait close", "dropped "},
    };
    for (const auto& [does, becomes] : kCases) {
        // A word that is none of these steps is passed over in silence, so mind the spelling in a
        // new case.
        for (const std::string& step : TarroShare::splitEx(does, " ")) {
            if (step == "press") stage.press(kTalk);
            if (step == "wait") stage.step(0.4f);
            if (step == "off") stage.move(kBeside);
            if (step == "on") stage.move(kTalk);
            if (step == "release") stage.release(kTalk);
            if (step == "cancel") touches().cancelAll();
            if (step == "close") ChatRoomView::getOpen()->closeCCWinForm();
        }
        player.pass(1);
        EXPECT_EQ(kit.taken(), becomes) << does;
    }
}

TEST(SocialChatVoice, isHeardAsALine) {
    Kit kit;
    Talker player;
    // One voice comes before the room is opened and one while it is. They go to different rooms,
    // so the legion's tab shows a single "Guan:", and the tap plays the one that was sent there.
    kit.receive(GotyeapiDelegate::Region);
    player.pass(0.5f);
    player.enter();
    kit.receive(GotyeapiDelegate::Legion);
    player.pass(0.5f);
    player.save("chat_voice");
    player.press("ChatRoomView_Legion");
    EXPECT_EQ(std::ranges::count(player.host.stage.texts(), "Guan:"), 1);
    player.tap(text("GotyeapiDelegate_Voice"));
    EXPECT_EQ(kit.taken(), "played 50241 ");
}

TEST(SocialChatVoice, saysThatThereIsNone) {
    Talker player;
    player.enter();
    // There is no Kit in this test, so no voice can start. The notice has to come while the finger
    // still holds.
    player.host.stage.press({840, 520});
    player.pass(1.2f);
    EXPECT_TRUE(player.host.stage.sees(text("TalkButtonView_StartFail")));
    player.host.stage.release({840, 520});
}
