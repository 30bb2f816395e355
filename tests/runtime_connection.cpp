// The game connection, against a real socket.
#include "Classes/runtime/Answer.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/ClickEffect.h"
#include "engine/application.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"
#include "tests/host.h"
#include "tests/server.h"

#include <gtest/gtest.h>

#include <chrono>
#include <fstream>
#include <thread>

using namespace engine;

namespace {

// Notes what arrives.
class Listener : public Node {
public:
    static Listener* create() { return make<Listener>(); }
    void listen(std::initializer_list<ReplyId> ids) {
        for (const ReplyId id : ids) notify_.addObserver(id, this, &Listener::receive);
    }
    void showTruth() { ++truths; }
    // receive() fills both lists, so the same index means the same message, until a test clears
    // only one of them.
    std::vector<ReplyId> ids;
    std::vector<std::string> bodies;
    int truths = 0;

private:
    void receive(SFActionEvent* event) {
        ids.push_back(event->getSourceMsgId());
        bodies.push_back(event->getSourceMsg().getBody());
    }
    ViewNotify notify_;
};

// Opening the descriptor through /proc gives a reader of its own that begins at the start. That
// works only while stderr goes to a file; a pipe can't be read again.
bool hasLogged(const std::string& words) { // in this test
    std::ifstream log("/proc/self/fd/2");
    return std::string(std::istreambuf_iterator(log), {}).find(words) != std::string::npos;
}

class RuntimeConnection : public testing::Test {
protected:
    // Else the game goes back to the start screen.
    static void endGameWhenLost() {
        DebugOption::shared()->load(json::parse(R"({"isTestReconnect": false})"));
    }

    static TcpConnector* connector() { return TcpConnector::shared(); }
    static SFGameSimulator* simulator() { return SFGameSimulator::shared(); }

    // connectServer() goes by the state set here: 2 lets the player in, while 0 and 3 turn him
    // away with a notice.
    static void setServerState(int state) {
        Json::Value entry;
        entry["state"] = state;
        ServerData server;
        server.load(entry);
        connector()->setServerData(server);
    }

    void startConnecting(int port) {
        setServerState(2);
        ASSERT_EQ(connector()->connectServer("127.0.0.1", port), 0);
    }

    static bool isBusy() { return simulator()->getSceneMgr()->getScene("LoadingView")->isShown(); }

    // Returns when the login is answered and nothing is waited for. The server has then received
    // one message, the login, which tests that count messages must include. A failed ASSERT leaves
    // only this function, and the test goes on.
    void connect() {
        startConnecting(server.getPort());
        ASSERT_TRUE(stage.until([&] { return server.accept(); }));
        ASSERT_TRUE(stage.until([&] { return server.find(messages.logIn); }));
        server.send(Server::reply(messages.logIn, Json::arrayValue));
        ASSERT_TRUE(stage.until([&] { return !LoadingMgr::shared()->isWaiting(); }));
    }

    // Members are destroyed from the last to the first: the listener's reference goes, then the
    // server, and the host with the game at the end. stage refers into host and must stay behind
    // it.
    Host host;
    Stage& stage = host.stage;
    Server server;
    Ref<Listener> listener = Listener::create();
};

} // namespace

TEST_F(RuntimeConnection, logsInFirst) {
    Json::Value account;
    account["openid"] = "o1";
    account["key"] = "k1";
    account["timestamp"] = "t1";
    ServerConfigInfo::loginInfo.load(account);
    startConnecting(server.getPort());
    simulator()->sendActionRequest(messages.player); // too early: nobody is logged in
    ASSERT_TRUE(stage.until([&] { return server.accept(); }));
    ASSERT_TRUE(stage.until([&] { return connector()->isConnected(); }));

    // A screen that registers and asks in the same frame gets its reply.
    simulator()->setPlayerId(70000);
    listener->listen({messages.findRole});
    simulator()->getRoleInfo();
    // The login and the role are all that may arrive. The request made too early would be a third
    // message, or stand in the place of one of them.
    ASSERT_TRUE(stage.until([&] { return server.getReceived().size() == 2; }));
    const Server::Message& login = server.getReceived()[0];
    EXPECT_EQ(login.id, messages.logIn);
    // The login names no player, though one is set by now; the request behind it does.
    EXPECT_EQ(login.playerId, 0);
    ASSERT_EQ(login.arguments.size(), 7u);
    EXPECT_EQ(login.arguments[1], "o1");
    EXPECT_EQ(login.arguments[2], "k1");
    EXPECT_EQ(login.arguments[3], "t1");
    EXPECT_EQ(server.getReceived()[1].id, messages.findRole);
    EXPECT_EQ(server.getReceived()[1].playerId, 70000);
    server.send(Server::reply(messages.findRole, Json::arrayValue));
    EXPECT_TRUE(stage.until([&] { return listener->ids == std::vector<ReplyId>{messages.findRole}; }));
}

TEST_F(RuntimeConnection, readsMessagesInPiecesAndInBulk) {
    connect();
    listener->listen({messages.operatorsNews, messages.broadcastChanged, ReplyId(10303)});
    // The length in front of a message counts 12 bytes besides the body, so 32755 characters make
    // 32767, the greatest length that is accepted.
    const std::string longest(32767 - 12, 'x');
    const std::string all = Server::message(messages.operatorsNews, "") +
                            Server::message(messages.broadcastChanged, "{\"msg\":[1]}") +
                            Server::message(ReplyId(10303), longest) +
                            Server::message(messages.operatorsNews, "end");
    const std::vector<std::string> bodies = {"", "{\"msg\":[1]}", longest, "end"};
    // Five bytes cut through the head of a message, 20000 cut the long body, and the last size
    // brings all four messages at once.
    for (const size_t piece : {size_t(5), size_t(20000), all.size()}) {
        listener->bodies.clear();
        for (size_t at = 0; at < all.size(); at += piece) {
            server.send(all.substr(at, piece));
            // Frames between the pieces make the client see unfinished messages. Only the first
            // 100 bytes get them, 20 frames for pieces of five; the whole would take more than
            // 6500.
            if (at < 100) stage.frame();
        }
        EXPECT_TRUE(stage.until([&] { return listener->bodies.size() == 4; }));
        // Compared here and not by EXPECT_EQ, which would print the long body on failure.
        EXPECT_TRUE(listener->bodies == bodies) << "in pieces of " << piece;
    }
}

TEST_F(RuntimeConnection, endsWithWhatIsNoMessage) {
    endGameWhenLost(); // which the listener outlives
    // The neighbours of the accepted range from 12 to 32767, and the extremes of two bytes. Read
    // as signed numbers, the last two would be -32768 and -1.
    for (const int length : {0, 11, 32768, 65535}) {
        connect();
        const std::string good = Server::message(messages.operatorsNews, "good");
        std::string bad = good + Server::message(messages.operatorsNews, "bad");
        // The bad message begins right behind the good one, and its length comes first, low byte
        // before high: 32768 becomes 0x00, 0x80.
        bad[good.size()] = char(length & 0xff);
        bad[good.size() + 1] = char(length >> 8);
        listener->ids.clear();
        listener->listen({messages.operatorsNews});
        stage.frame();
        server.send(bad);
        EXPECT_TRUE(stage.until([&] { return connector()->getState() == kReported; })) << length;
        EXPECT_EQ(listener->ids.size(), 1u) << "what came before it is still delivered";
    }
}

TEST_F(RuntimeConnection, noticesThatTheServerClosed) {
    endGameWhenLost();
    connect();
    listener->listen({messages.operatorsNews});
    stage.frame();
    server.send(Server::message(messages.operatorsNews, "farewell"));
    server.close();
    // No frame is drawn between this and the look at the bodies, so the farewell must be delivered
    // before the loss is reported.
    EXPECT_TRUE(stage.until([&] { return connector()->getState() == kReported; }));
    EXPECT_EQ(listener->bodies, std::vector<std::string>{"farewell"});
    stage.step(0.5f);
    EXPECT_TRUE(stage.sees(text("SFGameSimulator_DisconnectedReLanding")));
    stage.save("disconnected");
    // There is no way back into a game that hears nothing any more.
    host.scene()->addChild(ClickEffect::create());
    // The statement runs in a child process, which is the one that ends; the test itself goes on.
    // The words are looked for in the child's stderr.
    EXPECT_EXIT(stage.back(), testing::ExitedWithCode(1), "ended the program");
}

TEST_F(RuntimeConnection, beginsAnewWhenItIsLost) {
    connect();
    server.close();
    EXPECT_TRUE(stage.until([&] { return stage.sees(text("Reconnector_ConnError")); }));
    EXPECT_TRUE(simulator()->getSceneMgr()->getScene("SelectGameServerView")->isShown());
}

// Somebody else plays there now.
TEST_F(RuntimeConnection, doesNotComeBackWhenItWasSentAway) {
    connect();
    // Must come before the close. The same close without it leads to SelectGameServerView, as in
    // the test above.
    simulator()->sayFarewell("NoticeReceiveview_ForceOffline");
    server.close();
    EXPECT_TRUE(stage.until([&] { return connector()->getState() == kReported; }));
    EXPECT_TRUE(stage.sees(text("NoticeReceiveview_ForceOffline")));
}

// A server that never stops talking can neither fill the memory nor stop the game.
TEST_F(RuntimeConnection, standsAFlood) {
    connect();
    listener->listen({messages.operatorsNews});
    stage.frame();
    const std::string message = Server::message(messages.operatorsNews, std::string(500, 'x'));
    std::string many;
    for (int i = 0; i < 100; ++i) many += message;
    size_t sent = 0;
    // Goes on at the very byte where the last call stopped, as the socket may take only a part.
    // many consists of whole messages, so beginning it again after its end leaves the stream
    // unbroken.
    const auto pour = [&] {
        const size_t more = server.sendSome(many.substr(sent % many.size()));
        sent += more;
        return more > 0;
    };
    // Ends after 200 tries in a row that sent nothing, a millisecond apart: by then the buffers on
    // both sides are full. No frame is drawn here.
    for (int quiet = 0; quiet < 200; ++quiet) { // nobody delivers meanwhile
        if (pour()) quiet = 0;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // 20 MB. A client that went on reading without delivering would take more and more, and the
    // loop above would not end.
    EXPECT_LT(sent, 20u << 20);
    EXPECT_TRUE(stage.until([&] {
        // The flood has probably stopped inside a message, which could never be delivered. Its
        // rest is sent as room appears, so pour() may fail here and is tried again at the next
        // look. At the end of a message the bytes sent are exactly the messages heard times their
        // size.
        while (sent % message.size() != 0 && pour()) {
        }
        return listener->ids.size() * message.size() == sent;
    }));
    EXPECT_TRUE(connector()->isConnected());
}

TEST_F(RuntimeConnection, neverWaitsForADeadServer) {
    auto dead = std::make_unique<Server>(0); // takes nobody, and only one can stand in its queue
    startConnecting(dead->getPort());
    // The system completes this connection without an accept(), and it then takes the only place
    // in the queue. The next attempt therefore gets neither a yes nor a no.
    ASSERT_TRUE(stage.until([&] { return connector()->isConnected(); }));

    startConnecting(dead->getPort());
    stage.step(1);
    EXPECT_EQ(connector()->getState(), kConnecting) << "or the frames have waited for the end of it";

    // The next try has nothing to do with it, neither now nor when that one comes to its end.
    connect();
    // The port has to be read before the server goes. Once its socket is closed, the forgotten
    // attempt is refused when the system repeats it, which can take a while; hence the long limit.
    // Only the log tells that this has happened.
    const std::string end = "no connection to http://127.0.0.1:" + std::to_string(dead->getPort());
    dead = nullptr;
    EXPECT_TRUE(stage.until([&] { return hasLogged(end); }, 60'000));
    stage.frame();
    EXPECT_TRUE(connector()->isConnected());
}

TEST_F(RuntimeConnection, canTryAgainAfterARefusal) {
    const int port = Server().getPort(); // closed again
    startConnecting(port);
    EXPECT_TRUE(isBusy());
    // A refusal leads back to kIdle, not to kReported as the loss of a connection does, so
    // connect() can follow at once.
    EXPECT_TRUE(stage.until([&] { return connector()->getState() == kIdle; }));
    EXPECT_FALSE(isBusy());
    stage.step(0.5f);
    EXPECT_TRUE(stage.sees(text("SFGameSimulator_ConnFail")));
    EXPECT_TRUE(stage.tap(text("SFGameSimulator_OK")));
    EXPECT_FALSE(stage.sees(text("SFGameSimulator_ConnFail")));
    connect();
}

TEST_F(RuntimeConnection, staysIdleWhenTheServerTakesNobody) {
    for (const auto& [state, notice] :
         {std::pair{0, "TcpConnector_OnlineOverrepresented"}, std::pair{3, "TcpConnector_Maintenance"}}) {
        setServerState(state);
        EXPECT_EQ(connector()->connectServer("127.0.0.1", server.getPort()), -1);
        EXPECT_EQ(connector()->getState(), kIdle);
        EXPECT_FALSE(isBusy());
        stage.step(0.5f);
        EXPECT_TRUE(stage.sees(text(notice)));
    }
    // The server was listening all the time, so both attempts ended before they reached the
    // socket.
    EXPECT_FALSE(server.accept());
}

TEST_F(RuntimeConnection, refusesWhatIsTooLongToSend) {
    connect();
    simulator()->sendActionRequest(messages.createRole, std::string(8191, 'x'));
    // What isn't sent gets no reply, so waiting for one would keep the overlay up for good.
    EXPECT_FALSE(isBusy());
    simulator()->sendActionRequest(messages.findRole, "next");
    EXPECT_TRUE(isBusy());
    ASSERT_TRUE(stage.until([&] { return server.find(messages.findRole); }));
    // Messages arrive in the order they were sent. As the later one is here, the long one can't be
    // on its way any more.
    EXPECT_FALSE(server.find(messages.createRole));
}

// An order is given once at a time, and whoever waits hears how it ends. However slow the server is, nobody
// is told to give an order again that may still be done.
TEST_F(RuntimeConnection, givesUpOnlyWhatTheServerHasPassedOver) {
    connect();
    const Ref<Listener> screen = Listener::create();
    // ask() tells whether the order was given: it refuses while an earlier one is awaited.
    // showTruth() is called when the order is given up, not when it is answered.
    Answer answer(messages.employFiveTimes);
    const auto ask = [&] {
        return answer.ask({screen.get(), &Listener::showTruth}, messages.employFiveTimes, 3);
    };
    // Gives the order and lets the server be slow until the player is told so. The order is still
    // open afterwards, and each caller ends it in another way.
    const auto growImpatient = [&] {
        const size_t heard = server.getReceived().size();
        EXPECT_TRUE(ask());
        stage.frame();
        EXPECT_FALSE(ask());
        stage.step(11);
        // The order and, after the long wait, a count of mails behind it: with only the login
        // heard before, that makes three. The server answers in order, so a count that comes back
        // while the order is unanswered shows that the order was passed over.
        ASSERT_TRUE(stage.until([&] { return server.getReceived().size() == heard + 2; }));
        EXPECT_EQ(server.getReceived().back().id, messages.countMails);
        server.send(Server::reply(messages.sciences, Json::arrayValue)); // which is no answer
        stage.step(0.5f);
        EXPECT_TRUE(stage.sees(text("LoadingMgr_ServerIsSlow")));
        EXPECT_FALSE(stage.sees(text("LoadingMgr_ObtainDataFail")));
        EXPECT_FALSE(ask());
        EXPECT_TRUE(isBusy());
    };
    growImpatient();
    stage.save("slow_server");
    // Both replies come at once, the one to the order first. The count behind it must then give
    // nothing up.
    server.send(Server::reply(messages.employFiveTimes, 0) +
                Server::reply(messages.countMails, Json::arrayValue));
    ASSERT_TRUE(stage.until([&] { return !answer.isAwaited() && !isBusy(); }));
    stage.step(1);
    EXPECT_EQ(screen->truths, 0);
    EXPECT_FALSE(stage.sees(text("LoadingMgr_ObtainDataFail")));

    growImpatient();
    // Only the count comes back, so the order was passed over: the screen hears it once and the
    // player is told.
    server.send(Server::reply(messages.countMails, Json::arrayValue));
    ASSERT_TRUE(stage.until([&] { return !answer.isAwaited() && !isBusy(); }));
    stage.step(1);
    EXPECT_EQ(screen->truths, 1);
    EXPECT_TRUE(stage.sees(text("LoadingMgr_ObtainDataFail")));

    // The third way: neither is answered, and the connection itself counts as lost.
    growImpatient();
    stage.step(31); // it doesn't even count his mails
    EXPECT_TRUE(stage.sees(text("Reconnector_ConnError")));
    EXPECT_FALSE(ask());
}

// The same where only the busy overlay waits. What has been asked behind the first count of mails is not
// given up with it.
TEST_F(RuntimeConnection, staysBusyWhileAnOrderMayBeDone) {
    connect();
    simulator()->sendActionRequest(messages.countMails); // the game's own question, which is slow, too
    simulator()->sendActionRequest(messages.buyFood, 1);
    stage.step(31);
    // The login, the game's own count, the order for food, and a second count that the client asks
    // because the order takes so long.
    ASSERT_TRUE(stage.until([&] { return server.getReceived().size() == 4; })); // with the login
    // Answers the count asked before the order and says nothing about the order, so the overlay
    // has to stay.
    server.send(Server::reply(messages.countMails, Json::arrayValue));
    stage.step(0.5f);
    EXPECT_TRUE(isBusy());
    EXPECT_FALSE(stage.sees(text("LoadingMgr_ObtainDataFail")));
    // This one was asked behind the order, which is therefore passed over and may be given up.
    server.send(Server::reply(messages.countMails, Json::arrayValue));
    ASSERT_TRUE(stage.until([&] { return !isBusy(); }));
    stage.step(0.5f);
    EXPECT_TRUE(stage.sees(text("LoadingMgr_ObtainDataFail")));
}

TEST_F(RuntimeConnection, beatsAndGrowsOld) {
    connect();
    EXPECT_FALSE(server.find(messages.stillHere));
    clock::advance(121);
    ASSERT_TRUE(stage.until([&] { return server.find(messages.stillHere); }));
    EXPECT_EQ(server.find(messages.stillHere)->playerId, 0);
    EXPECT_EQ(server.find(messages.stillHere)->arguments, Json::Value(Json::arrayValue));

    // Six rounds of 121 seconds are 726, more than the 571 that end the connection below. It
    // survives them because it beats in each round.
    for (size_t minutes = 0; minutes < 12; minutes += 2) { // in the taskbar
        const size_t heard = server.getReceived().size();
        clock::advance(121);
        ASSERT_TRUE(stage.until([&] { return server.getReceived().size() > heard; }));
    }
    simulator()->enterForeground();
    stage.frame();
    EXPECT_TRUE(connector()->isConnected());
    clock::advance(571); // the device has slept
    simulator()->enterForeground();
    // The client hangs up by itself here; the server has closed nothing.
    EXPECT_TRUE(stage.until([&] { return server.isLeft(); }));
    EXPECT_TRUE(stage.until([&] { return stage.sees(text("Reconnector_ConnError")); }));
}

// However long the player has waited before: a connection counts its own time.
TEST_F(RuntimeConnection, outlivesAShortAbsence) {
    simulator(); // the game has begun
    // More than the absence that ends a connection in the test above. If the age were counted from
    // the start of the game, the new connection would be given up at once.
    clock::advance(600);
    startConnecting(server.getPort());
    clock::advance(3);
    simulator()->enterForeground();
    ASSERT_TRUE(stage.until([&] { return server.accept(); }));
    EXPECT_TRUE(stage.until([&] { return server.find(messages.logIn); }));
    EXPECT_TRUE(connector()->isConnected());
    // Nor is a beat due after three seconds, which the 600 before them would have called for.
    EXPECT_FALSE(server.find(messages.stillHere));
}

// What the client tells itself opens web pages and the shop: no server may say it.
TEST_F(RuntimeConnection, hearsNoMessageOfItsOwnFromOutside) {
    connect();
    // The one that may be heard stands last. Once it has arrived, the three before it have been
    // read too, and their absence means something.
    const std::initializer_list<ReplyId> all = {ReplyId(-961), ReplyId(-1), ReplyId(-10000),
                                                messages.operatorsNews};
    // The listener waits for the forbidden ones as well, or it could not notice them.
    listener->listen(all);
    stage.frame();
    for (const ReplyId id : all) server.send(Server::reply(id, "http://example.org/"));
    EXPECT_TRUE(stage.until([&] { return !listener->ids.empty(); }));
    EXPECT_EQ(listener->ids, std::vector<ReplyId>{messages.operatorsNews});
}

TEST_F(RuntimeConnection, logsAllButSecrets) {
    // Builds a message of player 7 and gives the line that the log would show for it.
    const auto log = [](int id, const std::string& argument) {
        return make_protocol_msg::makePorotocolMsg(id, 7, argument).toLog();
    };
    EXPECT_EQ(log(10301, "hello"), R"([10301] { "msg" : [ 7, "hello" ] } )");
    EXPECT_EQ(log(12, "secret"), "[12]");

    // Has to begin before connect(), which already sends the login and gets its reply.
    testing::internal::CaptureStderr();
    connect();
    stage.step(0.1f);
    const std::string lines = testing::internal::GetCapturedStderr();
    // The line break right behind the number shows that no arguments follow, while the reply below
    // is logged with its contents.
    EXPECT_NE(lines.find("send message [12]\n"), lines.npos) << lines;
    EXPECT_NE(lines.find("recv message [112] {"), lines.npos) << lines;
}
