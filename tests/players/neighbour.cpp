/*
 * Steers a second game in a process of its own. Neighbour packs a call into a JSON array, the name
 * of the order first and its arguments after it; over there, play looks the name up in kOrders,
 * does it with a Player and says one value back. Before the first order, play says whether the
 * game has reached the castle without a failed expectation, and live waits for that word. Between
 * orders the game goes on drawing frames, so that it hears what others do on the server.
 */
#include "tests/players/neighbour.h"

#include "Classes/models/MailStore.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "engine/input/touches.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <map>

using namespace engine;

namespace {

constexpr char kRole[] = "--neighbour"; // then his folder, the server's address, his name, and whether he
                                        // is "new" or there "again"

Point pointOf(const Json::Value& order, int place = 1) {
    return {order[place].asFloat(), order[place + 1].asFloat()};
}

// Rests first, so that answers still under way are in the books before they are copied.
Json::Value booksOf(Player& p) {
    p.rest();
    Json::Value books;
    books["info"] = gameWorld()->getModelPlayerInfo()->getModelData();
    books["goods"] = books["mails"] = Json::arrayValue;
    for (const ModelEquipmentData& item : gameWorld()->getModelEquipment()->getEquipmentList())
        books["goods"].append(item.getModelData());
    const MailStore& mails = gameWorld()->getModelMailData()->getStore();
    for (const int id : mails.selectTypeWithTeamEmail(MailStore::Inbox, MailStore::Every))
        books["mails"].append(mails.getMail(id).getModelData());
    return books;
}

// Collects words from the top of the tree down, a parent before its children. A hidden node hides
// all below it. Clocks are known by their colon, so other text with a colon is left out, too.
Json::Value readWindow(Player& p) {
    p.rest();
    Json::Value words = Json::arrayValue;
    const std::function<void(const Node*)> read = [&](const Node* node) {
        if (node->isHidden()) return;
        const auto* const text = dynamic_cast<const TextNode*>(node);
        if (text && !text->getString().empty() && text->getString().find(':') == std::string::npos)
            words.append(text->getString());
        for (const Ref<Node>& child : node->getChildren()) read(child.get());
    };
    if (const Node* const window = touches().getUppermostWindow()) read(window);
    return words;
}

// Each order has to give back a value, since play says exactly one for each that it hears. Those
// with nothing to tell do their work before the comma and answer true.
const std::map<std::string, std::function<Json::Value(Player&, const Json::Value&)>> kOrders = {
    {"reads", [](Player& p, const Json::Value& order) { return p.reads(order[1].asString()); }},
    {"sees", [](Player& p, const Json::Value& order) { return p.sees(order[1].asCString()); }},
    {"tap", [](Player& p, const Json::Value& order) { return p.tap(order[1].asString()), true; }},
    {"press", [](Player& p, const Json::Value& order) { return p.press(order[1].asCString()), true; }},
    {"tapAt", [](Player& p, const Json::Value& order) { return p.tapAt(pointOf(order)), true; }},
    {"write",
     [](Player& p, const Json::Value& order) { return p.write(pointOf(order), order[3].asString()), true; }},
    {"named", [](Player& p, const Json::Value& order) { return p.tapNamed(order[1].asString()), true; }},
    {"drag",
     [](Player& p, const Json::Value& order) {
         return p.rest(), p.host.stage.drag(pointOf(order), pointOf(order, 3)), true;
     }},
    {"back", [](Player& p, const Json::Value&) { return p.rest(), p.host.stage.back(), true; }},
    {"tag",
     [](Player& p, const Json::Value& order) {
         const int tag = order[1].asInt();
         // The node is looked for again after the rest, because the screen may have been built
         // anew meanwhile and the first pointer would be stale.
         const bool isThere = p.patiently([&] { return p.host.stage.find(tag) != nullptr; });
         EXPECT_TRUE(isThere) << tag;
         return p.rest(), isThere && p.host.stage.tap(p.host.stage.find(tag));
     }},
    {"beside",
     [](Player& p, const Json::Value& order) {
         const std::string words = order[1].asString();
         EXPECT_TRUE(p.reads(words)) << words;
         p.rest();
         const Node* const name = p.host.stage.find(words);
         // The way is counted from the middle of the words: {"beside", words, 100, -20} taps 100
         // to the right of it and 20 below.
         return name && p.host.stage.tap(name->getWorldBox().centre() + pointOf(order, 2));
     }},
    {"awaits",
     [](Player& p, const Json::Value& order) {
         // A miss is no failure here, other than with a tag: the answer is false, and the test
         // decides what it means.
         return p.patiently([&] { return p.host.stage.sees(order[1].asString()); });
     }},
    {"hangUp", [](Player& p, const Json::Value&) { return p.hangUp(), true; }},
    {"comeBack",
     [](Player& p, const Json::Value&) {
         // First he must be thrown out, or returns might take the old castle for the new one. Then
         // he needs the true address back, as after hangUp a new game is sent where nobody
         // answers.
         EXPECT_TRUE(p.patiently([&] { return p.isThrownOut(); }));
         p.findLine();
         EXPECT_TRUE(p.returns());
         return true;
     }},
    {"fields", [](Player& p, const Json::Value&) { return ActiveOption::openFarmView(), p.rest(), true; }},
    {"raid",
     [](Player& p, const Json::Value& order) {
         gameWorld()->getModelTeam()->setCropId(order[1].asInt());
         gameWorld()->getModelTeam()->setTeamId(-1);
         ActiveOption::openOver("TeamNpcView");
         return p.rest(), true;
     }},
    {"buyGold",
     [](Player& p, const Json::Value& order) {
         ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "0"})")); // they buy none
         SFGameSimulator::sendLocal(LocalMessage::OpenGoldShop);
         EXPECT_TRUE(p.reads(order[1].asString()));
         p.pass(1);
         return p.host.stage.tap(p.heapOf(order[1].asCString()));
     }},
    {"endBattle", [](Player& p, const Json::Value&) { return p.leaveBattle(), true; }},
    {"knows", [](Player& p, const Json::Value&) { return booksOf(p); }},
    {"shows", [](Player& p, const Json::Value&) { return readWindow(p); }},
    {"pass",
     [](Player& p, const Json::Value& order) { return p.hearOut(), p.pass(order[1].asFloat()), true; }},
    {"save", [](Player& p, const Json::Value& order) { return p.save(order[1].asString()), true; }},
};

// The words are those of the command line: 1 is the role, 2 the folder, 3 the address, 4 the name
// and 5 "new" or "again". The inner block ends the Player before the result is read, so that a
// failure while he is being cleared away counts as well.
int play(char** words) {
    {
        const bool isNew = !std::strcmp(words[5], "new");
        Player player(kShapes[0], words[3], isNew ? Player::NewDevice : Player::KnownDevice);
        if (isNew)
            player.start(), player.play(words[4]);
        else
            player.comeBack();
        Companion::say(!testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed());
        for (;;) { // his game goes on between the orders
            if (!Companion::isAsked(20)) {
                player.host.stage.frame(0.02f);
                continue;
            }
            Json::Value order;
            // When there is nothing more to hear, the loop ends, and with it his game.
            if (!Companion::hear(order)) break;
            // An order that the table doesn't know throws here instead of being passed over.
            Companion::say(kOrders.at(order[0].asString())(player, order));
        }
    }
    return testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed();
}

const Companion::Role kNeighbour(kRole, play);

} // namespace

Neighbour::Neighbour(const practice::Server& server, const std::string& name)
    : address_(server.url("")), name_(name) {
    live("new");
}

Neighbour::~Neighbour() {
    // The other process ends with what play returns: 0 if no expectation has failed there.
    EXPECT_EQ(game_.end(), 0) << "see what his game has printed";
}

void Neighbour::live(const char* how) {
    // "new" and "again" get the same folder. It is made absolute to mean the same place from
    // whatever directory the other process works in.
    const std::string folder = std::filesystem::absolute(name_);
    game_.begin({kRole, folder, address_, name_, how});
    EXPECT_TRUE(game_.hears().asBool()) << name_ << " has not reached his castle";
}

void Neighbour::tapAt(Point window) {
    asks({"tapAt", window.x, window.y});
}

void Neighbour::drag(Point from, Point to) {
    asks({"drag", from.x, from.y, to.x, to.y});
}

void Neighbour::write(Point field, const std::string& words) {
    asks({"write", field.x, field.y, words});
}

void Neighbour::tapBeside(const std::string& words, Point way) {
    asks({"beside", words, way.x, way.y});
}
