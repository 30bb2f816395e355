/*
 * Plays the whole game as a person would, against a practice server: he starts it, logs in, taps
 * what he reads and waits for what comes. Nearly all of it leans on rest and hearOut, which let
 * loading end and the server's answers arrive before the next step, as a tap made too early would
 * hit a screen that is about to change. The stage calls back into watch, which notices when the
 * game has begun anew and gives it the server's address. Tests may also change the server's
 * record, and then wait until the game has learned of it.
 */
#include "tests/players/player.h"

#include "Classes/heroes/HeroEntrance.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/StoryView.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/ClickEffect.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "engine/input/touches.h"
#include "engine/scene/editbox.h"
#include "engine/system/files.h"
#include "engine/system/settings.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <thread>

using namespace engine;

namespace {

constexpr char kHome[] = "player_home";
constexpr int kEcho = 9999;

// Milliseconds, for what must come: on a busy machine connections and answers take many seconds.
constexpr int kSurely = 60'000;

// Hears what the server says back after all that it was asked before.
class Echo : public Object {
public:
    static Ref<Echo> ask() {
        // Answers bear the number of the request plus 10000, so this one comes as 19999.
        constexpr ReplyId kAnswer{10000 + kEcho};
        Echo* const echo = make<Echo>();
        // Listens before it asks, so that no answer can slip by. Whoever asks has to hold the Ref
        // until then, as the observer belongs to the echo.
        echo->notify_.addObserver(kAnswer, echo, &Echo::hear);
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(RequestId(kEcho));
        return echo;
    }
    bool init() { return true; }
    bool isHeard = false;

private:
    void hear(SFActionEvent*) { isHeard = true; }
    ViewNotify notify_;
};

} // namespace

void welcome(practice::Server& server) {
    // The server gives an empty list for the echo; without this, hearOut would have no answer to
    // wait for.
    server.answer(std::to_string(kEcho), Json::arrayValue);
    server.setup([](Json::Value& setup) {
        setup["skipsTutorial"] = true;
        setup["store"]["goldAtLevel100"] = 0; // it sells to beginners, too
        const char* const prices[] = {"0.99", "4.99", "9.99", "19.99", "49.99", "99.99"}; // as on a phone
        for (int i = 0; i < int(std::size(prices)); ++i)
            setup["channels"][i]["about"] = std::string("Gold_") + prices[i];
    });
}

// With an address he plays on that server, but has, own, edit and the faults still concern the one
// that he holds himself. A new device loses its folder, a known one keeps what an earlier game has
// stored there.
Player::Player(Size shape, const std::string& address, Device device)
    : host(shape), address_(address.empty() ? server.url("") : address) {
    if (device == NewDevice) std::filesystem::remove_all(kHome);
    std::filesystem::create_directories(kHome);
    settings().clear();
    secrets().clear();
    files().setPrivateFolder(kHome);
    game_ = SFGameSimulator::shared();
    host.stage.look = [this] { hearOut(); };
    host.stage.watch = [this] { watch(); };
    welcome(server);
}

// Has to come after the constructor, which has told the server to skip the tutorial, and before he
// begins to play.
void Player::beTaught() {
    server.setup([](Json::Value& setup) { setup["skipsTutorial"] = false; });
}

Player::~Player() {
    settings().clear();
}

void Player::start() {
    GameFramework::shared()->clearupAll();
    GameFramework::shared()->gameStart();
    pass(1.2f);
}

// Whatever has made the game begin anew, it looks for his server.
void Player::watch() {
    // Another simulator object means another game. It is counted in games_, and arrive copies the
    // count to entered_, so the two differ from the moment a game begins anew until he is home
    // again.
    SFGameSimulator* const game = SFGameSimulator::shared();
    if (game_.get() == game) return;
    game_ = game;
    ++games_;
    tellAddress();
}

void Player::tellAddress() {
    // Offline he is sent to a port of this machine where normally nobody listens. The backup
    // address has the same host, so it is cut off as well.
    const std::string address = isOffline_ ? "http://127.0.0.1:1" : address_;
    Json::Value addresses;
    addresses["Login_Setting_Url"] = address + "/settings.json";
    addresses["Backup_Login_Setting_Url"] = address + "/backup/settings.json";
    DataConfig::shared()->load(addresses);
}

// After a change of account the account window opens by itself, and over it a question to guests.
bool Player::logsIn(const std::string& account) {
    const bool isIn = host.stage.until([&] { return host.stage.sees("Account: " + account); }, kSurely);
    // The windows may open a little after the account is shown, so he rests before he looks for
    // them; then he goes back until the question is gone.
    rest();
    while (host.stage.sees(text("AccountViewMgr_RegisterNewAccount"))) host.stage.back();
    return isIn;
}

void Player::play(const std::string& name) {
    const auto hears = [this](const std::string& answer) {
        // The long wait comes first; reads then finds the words at once and hears the server out.
        return host.stage.until([&] { return host.stage.sees(answer); }, kSurely) && reads(answer);
    };
    EXPECT_TRUE(logsIn());
    tapAt(kAnywhere);
    skipStory();
    write(kName, name);
    press("Select_role_startBtn");
    EXPECT_TRUE(hears(text("CountryChooseView_FormTitile")));
    pass(2); // it comes down from above
    tapAt(kWei);
    press("Common_Comfirm");
    EXPECT_TRUE(hears(text("CountryChooseView_JoinSuccessTips", text("KingdomDefine_Wei"))));
    arrive();
}

void Player::skipStory() {
    press("PageView_Sikp");
    EXPECT_TRUE(sees("selectNameView_title"));
}

void Player::arrive() {
    SFSceneMgr* scenes = SFGameSimulator::shared()->getSceneMgr();
    const auto isHome = [=] { return scenes->isSceneNodeExist("castleScene"); };
    // First patiently, which lets much game time go by in little real time; if the server is
    // slower than that, up to a minute more.
    EXPECT_TRUE(patiently(isHome) || host.stage.until(isHome, kSurely));
    entered_ = games_;
    rest();
}

void Player::comeBack() {
    start();
    EXPECT_TRUE(logsIn());
    tapAt(kAnywhere);
    arrive();
}

// Tries for about as many rounds as there are seconds, one second each at the longest. In a round
// he agrees to a message if there is one; otherwise he taps the login screen, but not while the
// game is loading or tries to connect again by itself, since that tap would come between. False if
// he isn't in the castle by then or is thrown out again.
bool Player::returns(int seconds) {
    const auto isHome = [this] {
        hearOut(); // or his old game hasn't noticed yet
        return TcpConnector::shared()->isConnected() && scenes()->isSceneNodeExist("castleScene");
    };
    const auto waitsForHim = [this] {
        return isThrownOut() && !isBusy() && !TcpConnector::shared()->triesAgain();
    };
    for (int i = 0; i < seconds && !isHome(); ++i) {
        const bool reads =
            host.stage.tap(text("SFGameSimulator_OK")) || host.stage.tap(text("Common_Comfirm"));
        if (!reads && waitsForHim()) host.stage.tap(kAnywhere + adapterGetLeftBottomOffset());
        host.stage.until(isHome, 1000);
    }
    if (!isHome()) return false;
    arrive();
    return !isThrownOut();
}

void Player::hangUp() {
    // Set before the line breaks: if the game begins anew because of it, watch must already find
    // him offline and pass on the dead address.
    isOffline_ = true;
    TcpConnector::shared()->breakConnect();
}

void Player::findLine() {
    isOffline_ = false;
    // A game that has already begun anew was given the dead address, and watch won't tell it
    // again, so it is told here.
    tellAddress();
}

bool Player::reads(const std::string& words) {
    const bool isRead = host.stage.until([&] { return host.stage.sees(words); });
    hearOut(); // what a screen asks when it opens
    return isRead;
}

// Gives the key of the first complaint in this order that is on the screen, or an empty string if
// there is none. The last one is looked for by its words instead of its key.
std::string Player::complaint() const {
    for (const char* key :
         {"SFGameSimulator_DisconnectedReLanding", "Reconnector_ConnError", "SFGameSimulator_ConnFail",
          "LoadingMgr_ObtainDataFail", "RegisterView_ConnError", "SelectGameServerView_Error",
          "selectNameView_invalidOp", "selectNameView_invalidSameName", "TipMgr_IllegalOpt"}) {
        if (host.stage.sees(text(key))) return key;
    }
    return host.stage.sees("The service did not answer") ? "HttpAsynchronousMgr_HttpError" : "";
}

void Player::tap(const std::string& words) {
    EXPECT_TRUE(reads(words)) << words;
    // What he has read may still move or be replaced while answers come in; so he rests, and the
    // tap looks for the words afresh.
    rest();
    EXPECT_TRUE(host.stage.tap(words)) << words;
}

// The price has to be on the screen already, so read it first, as buyGold does.
Point Player::heapOf(const char* price) const { // it lies below
    return host.stage.find(price)->getWorldBox().centre() - Point{0, 190};
}

// Three taps on one place without a full rest between them, for buttons that must bear being
// tapped again as soon as the answer is there.
void Player::hammer(Point place) {
    for (int i = 0; i < 3; ++i) {
        host.stage.press(place);
        host.stage.release(place);
        EXPECT_TRUE(host.stage.until([&] { return !isBusy(); }));
        hearOut();
        // A condition that never holds makes this last its full 160 milliseconds.
        host.stage.until([] { return false; }, 160); // what the answer changes may follow it
    }
}

void Player::tapNamed(const std::string& name) {
    EXPECT_TRUE(patiently([&] { return ui::named(name) != nullptr; })) << name;
    rest();
    EXPECT_TRUE(host.stage.tap(ui::named(name))) << name;
}

void Player::tapAt(Point window) {
    rest();
    // Places are given as in the game's own layout; the offset moves them to where that lies on a
    // screen of another shape.
    host.stage.tap(window + adapterGetLeftBottomOffset());
}

void Player::write(Point field, const std::string& words) {
    tapAt(field);
    // The tap may have put the caret anywhere, so it erases to both sides, up to 40 characters
    // each way.
    for (int i = 0; i < 40; ++i) EditBox::eraseNext(), EditBox::erase();
    host.stage.type(words);
}

// What a finger could reach now: shown, enabled, with its middle on the screen and not behind the
// uppermost window. The pointers are borrowed from the scene, so use them before the next frame
// can remove a node.
std::vector<const MenuItem*> Player::buttons() const {
    const Rect screen(director().getVisibleOrigin(), director().getVisibleSize());
    const Node* const window = touches().getUppermostWindow();
    std::vector<const MenuItem*> found;
    const std::function<void(const Node*, Rect)> collect = [&](const Node* node, Rect seen) {
        if (node->isHidden()) return;
        const Rect box = node->getWorldBox();
        // Each clipping parent narrows what is seen of its children. In a list that shows heights
        // 0 to 100, a button with its middle at 120 is left out. The box is passed by value, so
        // siblings aren't narrowed by it.
        if (node->isClipping()) seen = seen.intersect(box);
        const auto* const button = dynamic_cast<const MenuItem*>(node);
        if (button && button->isEnabled() && seen.contains(box.centre()) &&
            !(window && button->isBehind(window)))
            found.push_back(button);
        for (const Ref<Node>& child : node->getChildren()) collect(child, seen);
    };
    collect(host.stage.getScene(), screen);
    return found;
}

// Tells whether a tap here would end the game or the account's stay in it. The caption of the
// confirming button counts only while the exit question is uppermost, as other windows may use the
// same word.
bool Player::leavesAt(Point place) const {
    const bool isAsked = dynamic_cast<const ExitView*>(touches().getUppermostWindow());
    return std::ranges::any_of(buttons(), [&](const MenuItem* button) {
        const auto* const item = dynamic_cast<const SFMenuItemImage*>(button);
        if (!item || !item->getCaption() || !button->getWorldBox().contains(place)) return false;
        const std::string& caption = item->getCaption()->getString();
        return (isAsked && caption == text("PayChannelViewWithOC_Comfirm")) ||
               caption == text("AccountViewMgr_ChangeAccount");
    });
}

void Player::endBattle() {
    // The words are a label inside the button, so it climbs to the menu item that holds them. It
    // goes on waiting while there is none or it is disabled.
    EXPECT_TRUE(patiently([&] { // after a talk it is pale for a moment
        const Node* button = host.stage.find(text("FightView_Result"));
        while (button && !dynamic_cast<const MenuItem*>(button)) button = button->getParent();
        return button && static_cast<const MenuItem*>(button)->isEnabled();
    }));
    pass(3); // the armies march in
    press("FightView_Result");
    pass(2);
}

// Taps the button whenever it is there, with a second of game time after each look, for 60 looks
// at most. The condition is checked before the tap, so nothing is tapped once it holds.
void Player::skipUntil(const char* button, const std::function<bool()>& isSo) {
    for (int seconds = 0; seconds < 60 && !isSo(); ++seconds) {
        if (host.stage.sees(text(button))) host.stage.tap(text(button));
        pass(1);
    }
    EXPECT_TRUE(isSo()) << button;
}

void Player::leaveBattle() {
    endBattle();
    press("FightView_Btn_Back");
    pass(2);
    if (!dynamic_cast<StoryView*>(touches().getUppermostWindow())) return;
    host.stage.back(); // somebody's last word
    rest();            // and he may come along
}

void Player::hearNotice() {
    const auto isAsked = [] { return !GlobalData::shared()->getIsShowGameNotice(); };
    EXPECT_TRUE(host.stage.until(isAsked, kSurely));
    HttpAsynchronousMgr::shared()->getData(ServerInfoItem::getNoticeGame(), {}); // and comes before this
    rest();
}

bool Player::isBusy() const {
    return LoadingMgr::shared()->isWaiting();
}

// Asks for an echo and waits until it is back. The server answers in order, so by then all that
// was asked earlier has been answered and heard. Without a connection or a player there is nothing
// to hear, and if the line breaks meanwhile, the wait ends without a failure.
void Player::hearOut() {
    const auto canHear = [] {
        return TcpConnector::shared()->isConnected() && SFGameSimulator::shared()->getPlayerId();
    };
    if (!canHear()) return;
    const Ref<Echo> echo = Echo::ask();
    EXPECT_TRUE(host.stage.until([&] { return echo->isHeard || !canHear(); }, kSurely))
        << "the server has fallen silent";
}

void Player::loseConnection() {
    const std::string echo = std::to_string(kEcho);
    // The server breaks down over the echo, so hearOut ends by losing the connection. The fault is
    // taken back afterwards, or the next hearOut would lose it again.
    server.fail(echo, practice::Fault::Stopped);
    hearOut();
    server.fail(echo, practice::Fault::None);
}

// Hears the server twice, because the half second of frames between may send new questions. The
// continue goes to the condition below, not to the top: with no new hero to look at, he is done as
// soon as nothing is loading. A failed assertion leaves only this method, and the caller goes on.
void Player::rest() {
    do {
        ASSERT_TRUE(host.stage.until([&] { return !isBusy(); }, kSurely));
        hearOut();
        pass(0.5f);
        hearOut();
        if (!dynamic_cast<const HeroEntrance*>(CCWinForm::uppermost())) continue;
        pass(1); // he looks at the new hero
        host.stage.back();
    } while (isBusy()); // an answer may lead to the next question
}

// Game time, in whole frames of a tenth: 0.25 makes three of them, and 0 none.
void Player::pass(float seconds) {
    for (float time = 0; time < seconds; time += 0.1f) host.stage.frame(0.1f);
}

// Up to 400 frames of 0.1 are 40 seconds of game time in little more than a real second. The short
// sleep gives the server and the network threads a chance to run between frames.
bool Player::patiently(const std::function<bool()>& isSo) {
    for (int i = 0; i < 400; ++i) {
        if (isSo()) return true;
        host.stage.frame(0.1f);
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    return host.stage.until(isSo); // on a busy machine an answer takes its time
}

Json::Value Player::has(const char* part, const char* field) const {
    // Reads the first player in the server's record, so one must have joined by now. The document
    // is a copy, and the field is copied out of it before it goes.
    const Json::Value players = server.document()["players"];
    return (*players.begin())[part][field];
}

void Player::own(const char* part, const char* field, const Json::Value& value) {
    edit([&](Json::Value& state) { state[part][field] = value; });
}

void Player::edit(const std::function<void(Json::Value& state)>& change) {
    server.edit([&](Json::Value& document) { change(*document["players"].begin()); });
}

void Player::fill(const char* coin, int amount) {
    own("playerInfo", coin, amount);
    // The server has the new amount at once, but the game must hear of it. It waits for exactly
    // this amount, so nothing else may earn or spend the coin meanwhile.
    EXPECT_TRUE(patiently([=] {
        const Json::Value known = gameWorld()->getModelPlayerInfo()->getModelData();
        return known[coin] == amount;
    }));
    rest();
}

void Player::grow(int hall, int step) {
    edit([=](Json::Value& state) {
        // The lord's level in the game follows the first building of his castle, which is why the
        // wait below compares getLevel with the hall.
        state["castle"]["bl"][0]["lv"] = hall;
        state["playerInfo"]["gs"] = step;
    });
    EXPECT_TRUE(patiently([=] {
        const ModelPlayerInfo* const known = gameWorld()->getModelPlayerInfo();
        return known->getLevel() == hall && known->getGameStep() == step;
    }));
    rest();
}

void Player::look(const char* picture) {
    constexpr int kNotice = -10010013,
                  kFlourish = -10010020; // may lie over anything until they have been read
    rest();
    // If one of them stays, the picture is taken all the same, with it in view.
    patiently(
        [this] { return !host.scene()->getChildByTag(kNotice) && !host.scene()->getChildByTag(kFlourish); });
    host.look(picture);
}

void Player::save(const std::string& picture) {
    rest();
    // The width of the screen ends the name, so that shapes of different width don't overwrite
    // each other: "castle" at 960 becomes "castle_960".
    host.stage.save(picture + "_" + convertToString(int(director().getFrameSize().width)));
}
