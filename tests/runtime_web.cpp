// Web requests, against a real server.
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "engine/system/clock.h"
#include "tests/host.h"
#include "tests/server.h"
#include "tests/webserver.h"

#include <gtest/gtest.h>

#include <curl/curl.h>

using namespace engine;

namespace {

// Port 1 is expected to have no listener, so connecting fails at once instead of running into a
// time limit.
constexpr char kRefused[] = "http://127.0.0.1:1/";

// Notes what its requests come to.
class Reader : public Node {
public:
    static Reader* create() { return make<Reader>(); }
    Callback noting() { return {this, &Reader::note}; }
    std::vector<std::string> notes;

private:
    // Reads the answer from the manager, which holds it only while the callback runs. A note is
    // made of user data, HTTP code and result, so a request without user data leaves a note that
    // starts with a space.
    void note() {
        const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
        notes.push_back(format("%s %d %s", http->getUserData(), http->getHttpCode(), http->getResult()));
    }
};

class RuntimeWeb : public testing::Test {
protected:
    static HttpAsynchronousMgr* http() { return HttpAsynchronousMgr::shared(); }
    // The loading view stands for waiting: it is shown while an answer is awaited that the player
    // has to wait for.
    static bool isBusy() {
        return SFGameSimulator::shared()->getSceneMgr()->getScene("LoadingView")->isShown();
    }

    // Members are destroyed in reverse order, so the server outlasts the host and the reader.
    WebServer server;
    Host host;
    Ref<Reader> reader = Reader::create();
};

} // namespace

// Runs transfers directly, without the manager or a game around them. The curl code tells whether
// the transfer itself worked; an HTTP error such as 500 still counts as a transfer that worked and
// keeps its text.
TEST(RuntimeWebTransfer, endsEachWayOnce) {
    WebServer server;
    server.set("/ok", {"hello"});
    server.set("/broken", {"sorry", 500});
    server.set("/moved", {"", 302, "Location: /ok\r\n"});
    // A redirect may not lead to a local file, just as a file address may not be asked for
    // directly.
    server.set("/file", {"", 302, "Location: file:///etc/hostname\r\n"});
    // 33 MiB is more than a transfer accepts. Curl reports a write error when the receiving
    // function takes less than it was offered.
    server.set("/huge", {std::string(33 << 20, 'x')});
    server.set("/silent", {.comes = false});

    const struct {
        std::string url;
        // Without a value the request is a GET. With one it is a POST, and a redirect is then not
        // followed but handed back as 302.
        std::optional<std::string> form;
        int curlCode, httpCode;
        std::string result;
    } cases[] = {
        {server.url("/ok"), {}, CURLE_OK, 200, "hello"},
        {server.url("/broken"), {}, CURLE_OK, 500, "sorry"},
        {server.url("/moved"), {}, CURLE_OK, 200, "hello"},
        {server.url("/moved"), "a=1", CURLE_OK, 302, ""},
        {server.url("/file"), {}, CURLE_UNSUPPORTED_PROTOCOL, 0, ""},
        {"file:///etc/hostname", {}, CURLE_UNSUPPORTED_PROTOCOL, 0, ""},
        {server.url("/huge"), {}, CURLE_WRITE_ERROR, 0, ""},
        {server.url("/silent"), {}, CURLE_OPERATION_TIMEDOUT, 0, ""},
        {kRefused, {}, CURLE_COULDNT_CONNECT, 0, ""},
    };
    for (const auto& [url, form, curlCode, httpCode, result] : cases) {
        WebTransfer transfer;
        transfer.url = url;
        transfer.form = form;
        // Only the silent address has to use up its time, so it gets one second.
        transfer.seconds = curlCode == CURLE_OPERATION_TIMEDOUT ? 1 : 30;
        transfer.run();
        EXPECT_EQ(transfer.curlCode, curlCode) << url;
        // A failed transfer reports code 0 and no text, even if a redirect or part of the body had
        // already come.
        EXPECT_EQ(transfer.httpCode, httpCode) << url;
        EXPECT_EQ(transfer.result, result) << url;
    }
}

TEST_F(RuntimeWeb, keepsTheOrderOfEachService) {
    server.set("/a", {"A"});
    server.set("/post", {"P"});
    http()->getData(server.url("/a"), reader->noting(), "first");
    // Nothing holds this reader, so its callback has no target when the reply comes. The request
    // is sent all the same: the server counts four, the notes only three.
    http()->getData(server.url("/a"), Reader::create()->noting()); // gone before its reply
    http()->getData(server.url("/missing"), reader->noting(), "second");
    GetHttp* request = GetHttp::getHttpWithUrl(server.url("/post"));
    request->addParams("name", "Lü & Co.");
    // A parameter without a name is left out of the body.
    request->addParams("", "nothing");
    // The line break goes out as a plus sign, like a space, and the tilde as %7E.
    request->addParams("text", "a\nb~1");
    request->postWeb(reader->noting());
    host.stage.frame();
    EXPECT_TRUE(isBusy());

    // The two notes are the first and the failed one. The posted request is still out, so the
    // loading view has to stay.
    ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() == 2; }));
    EXPECT_TRUE(isBusy());
    EXPECT_TRUE(host.stage.sees("404"));
    ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() == 3; }));
    EXPECT_FALSE(isBusy());
    EXPECT_EQ(reader->notes, (std::vector<std::string>{"first 200 A", "second 404 Not Found", " 200 P"}));
    EXPECT_EQ(http()->getHttpCode(), 0) << "an answer is only for whoever has asked for it";
    EXPECT_EQ(server.getRequests().size(), 4u);
    EXPECT_EQ(server.getRequests().back().body, "name=L%C3%BC+%26+Co%2E&text=a+b%7E1");
}

// One dead service holds up nobody else, not even on the same host, and is given up in the end.
TEST_F(RuntimeWeb, waitsForNoOtherService) {
    const std::string dead = server.url("/dead/1");
    server.set("/dead/1", {.comes = false});
    server.set("/", {"alive"});
    // News is fetched without the loading view, but it occupies the dead address like the requests
    // after it.
    http()->getNews(dead, reader->noting());
    EXPECT_FALSE(isBusy()) << "nobody has asked for it";
    http()->getData(dead, reader->noting(), "dead");
    http()->getData(dead, reader->noting(), "behind it");
    http()->getData(server.url(), reader->noting(), "other");
    ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() == 1; }));
    EXPECT_EQ(reader->notes[0], "other 200 alive");
    EXPECT_TRUE(isBusy());

    // The first three requests have waited 30.5 seconds after both steps and are given up,
    // including the one that only stood in the queue. The late one has waited 10.5 seconds by
    // then, and the last step takes it to 30.5 too.
    host.stage.step(20);
    http()->getData(dead, reader->noting(), "late");
    host.stage.step(10.5f);
    EXPECT_EQ(reader->notes, (std::vector<std::string>{"other 200 alive", " 0 ", "dead 0 ", "behind it 0 "}));
    EXPECT_TRUE(host.stage.sees(text("LoadingMgr_ObtainDataFail")));
    EXPECT_TRUE(isBusy()) << "the last one is still awaited";
    host.stage.step(20);
    EXPECT_EQ(reader->notes.size(), 5u);
    EXPECT_FALSE(isBusy());
}

// The duels of a war are asked for at once, and come one after the other.
TEST_F(RuntimeWeb, waitsAsLongAsAnswersCome) {
    server.set("/duels/1", {"fought"});
    for (int i = 0; i < 4; ++i) http()->getQuietly(server.url("/duels/1"), reader->noting());
    for (size_t i = 1; i <= 4; ++i) {
        ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() == i; }));
        // The fourth answer comes 60 seconds after its request, longer than the dead service was
        // given. The wait must therefore start anew with an answer, not run from the time of
        // asking.
        clock::advance(20);
    }
    EXPECT_EQ(reader->notes, std::vector<std::string>(4, " 200 fought"));
}

TEST_F(RuntimeWeb, tellsThatNothingCouldBeReached) {
    // In the game it is an error like any other.
    Server game;
    ServerData open;
    open.load(json::parse("{\"state\": 2}"));
    TcpConnector::shared()->setServerData(open);
    TcpConnector::shared()->connectServer("127.0.0.1", game.getPort());
    ASSERT_TRUE(host.stage.until([] { return TcpConnector::shared()->isConnected(); }));
    // While the game is connected, a refused address is told to the reader and leaves the
    // connection alone.
    http()->getData(kRefused, reader->noting(), "in the game");
    ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() == 1; }));
    EXPECT_TRUE(TcpConnector::shared()->isConnected());

    // Before it, only who knows another address hears of it.
    TcpConnector::shared()->disConnection();
    http()->getDataAnyway(kRefused, reader->noting());
    ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() == 2; }));
    EXPECT_EQ(TcpConnector::shared()->getState(), kIdle);

    DebugOption::shared()->load(json::parse(R"({"isTestReconnect": false})"));
    // Outside the game a plain request that reaches nothing goes to the connector as a report, and
    // its reader hears nothing. The one queued behind it is dropped too, while the request made
    // with getDataAnyway still gets its note.
    http()->getData(kRefused, reader->noting());
    http()->getData(kRefused, reader->noting()); // waits behind it
    http()->getDataAnyway(kRefused, reader->noting(), "anyway");
    ASSERT_TRUE(host.stage.until([] { return TcpConnector::shared()->getState() == kReported; }));
    EXPECT_FALSE(isBusy());
    EXPECT_EQ(http()->getCURLcode(), 0) << "there is no answer any more";
    ASSERT_TRUE(host.stage.until([&] { return reader->notes.size() > 2; }));
    EXPECT_EQ(reader->notes, (std::vector<std::string>{"in the game 0 ", " 0 ", "anyway 0 "}));
}

TEST_F(RuntimeWeb, outlivesTheGameThatAsked) {
    {
        WebServer late;
        late.set("/", {.comes = false});
        http()->getData(late.url(), reader->noting());
        // The restart must find a worker that is really waiting, so the request has to have
        // reached the server first.
        ASSERT_TRUE(host.stage.until([&] { return late.getRequests().size() == 1; }));
        GameFramework::shared()->gameRestart();
        host.stage.frame();
    } // now the first worker ends

    server.set("/", {"new"});
    http()->getData(server.url(), reader->noting());
    EXPECT_TRUE(host.stage.until([&] { return reader->notes.size() == 1; }));
    // The reader is still alive, so only the restart can have kept the old request from leaving a
    // note.
    EXPECT_EQ(reader->notes, (std::vector<std::string>{" 200 new"}));
}
