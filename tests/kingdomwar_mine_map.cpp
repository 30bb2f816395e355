// The map of the silver mines: who may do what there, and what a tap on it asks for.
#include "Classes/CommonFunction.h"
#include "Classes/kingdomwar/MineFightLayer.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Tests the silver mines on two levels. Small hand-made mines::Field objects are asked directly
// what a lord may do between two spots and how endangered a spot is. Miner puts the real map on a
// stage, gives it owners, a position, an alliance or a token, then taps spots and reads the
// request that goes out. The replies sent here are all [-1], so he stands where a test has put
// him. A request has to be answered before the next tap counts.
enum Kingdom { Free = -1, Wei, Shu, Wu };

// A lord of Wei on a busy evening, and the server that he asks. Around his mine, from the top clockwise, lie
// 7, 11 (Wei), 18 (free), 21, 17 (Shu) and 10 (Wei).
class Miner : public Host {
public:
    // requests_ is built before the body runs and so hears what the body causes; that request is
    // taken out, or a test would read it as its own first one. The array holds 37 owners by spot
    // number: 17 is Shu's (1), 18 is free (-1).
    explicit Miner(Size shape = kShapes[0], int kingdom = Wei) : Host(shape), requests_(*this) {
        gameWorld()->getModelPlayerInfo();
        receiveArguments(messages.player, formatString(R"([{"pi": 1, "kid": %d, "lv": 40}])", kingdom));
        map = MineFightLayer::node();
        scene()->addChild(map);
        map->updateStatus(json::parse(R"([0,
            0, 0, 0, 0, 2, 0, 0, 2, 2, 0, 0, 2, 1, 0, 2, 2, 1, -1, 2, 1, 1,
            2, 2, 1, 1, 2, 1, 1, 2, 2, 1, 1, 2, 1, -1, -1])"));
        getRequest(); // the model's, which nobody answers
        LoadingMgr::shared()->reset();
    }
    void standAt(int spot) {
        map->updatePlayerId(spot);
        stage.step(1);
    }
    // The spots are children with tags from 20 on, so spot 14 has tag 34. The child is used
    // unchecked: the spot must exist.
    Point placeOf(int spot) const { return map->getChildByTag(20 + spot)->getWorldBox().centre(); }
    int now() const { return int(gameWorld()->getModelGameInfo()->getCurrentServerTime()); }
    std::string getRequest() { return requests_.get(1); }
    // A refusal moves nobody, but it ends the waiting, so that the map takes the next tap.
    void answer(ReplyId reply) {
        receiveArguments(reply, "[-1]");
        LoadingMgr::shared()->reset(); // hears only of what comes from the socket
        stage.frame();
    }
    Ref<MineFightLayer> map;

private:
    Requests requests_;
};

constexpr int kHere = 14;

} // namespace

TEST(MineMap, tellsWhoMayDoWhatWhere) {
    // 0, a camp, borders on all others, which form a line.
    mines::Field field;
    field.spots = {
        {0, {1, 2, 3, 4}, Wei}, {2, {0, 2}, Wei}, {3, {0, 1, 3}, Free}, {2, {0, 2, 4}, Shu}, {1, {0, 3}, Wu}};
    constexpr mines::Alliance kNone{}, kWeiAndShu{true, true, false};
    // Without a token he reaches only neighbours: he raids an enemy's mine and moves into others.
    // Raid and Move reach further, as from 1 to 4 and from 4 to 1, but Raid needs an enemy there
    // and Move is refused on an enemy's mine. Disturb needs an enemy next door: 2 to 3 works, 1 to
    // 3 does not.
    constexpr struct {
        int from, to;
        mines::Deed token, deed;
        mines::Alliance alliance = kNone;
    } kCases[] = {
        {0, 1, mines::Nothing, mines::Move},
        {0, 2, mines::Nothing, mines::Move},
        {0, 3, mines::Nothing, mines::Raid},
        {0, 3, mines::Nothing, mines::Move, kWeiAndShu},
        {0, 4, mines::Nothing, mines::Raid, kWeiAndShu},
        {1, 4, mines::Nothing, mines::Nothing},
        {1, 0, mines::Nothing, mines::Nothing}, // a camp
        {1, 0, mines::Move, mines::Nothing},
        {1, 4, mines::Raid, mines::Raid},
        {1, 2, mines::Raid, mines::Nothing}, // nobody's
        {1, 3, mines::Raid, mines::Nothing, kWeiAndShu},
        {4, 1, mines::Move, mines::Move},
        {1, 4, mines::Move, mines::Nothing},
        {1, 1, mines::Move, mines::Nothing},
        {2, 3, mines::Disturb, mines::Disturb},
        {1, 3, mines::Disturb, mines::Nothing},
        {2, 1, mines::Disturb, mines::Nothing},
        {-1, 1, mines::Move, mines::Nothing},
        {0, 99, mines::Move, mines::Nothing},
    };
    for (const auto& [from, to, token, deed, alliance] : kCases) {
        // One field serves all cases, so the alliance is set anew each time, even to none.
        field.alliance = alliance;
        EXPECT_EQ(field.getDeed(Wei, from, to, token), deed) << from << " to " << to << " with " << token;
    }
}

TEST(MineMap, tellsWhichMinesAreInDanger) {
    // Indexed by the number of enemies around the mine: 3 threaten it, 4 or 5 surround it, 6
    // besiege it.
    constexpr mines::Danger kDangers[] = {mines::Safe,       mines::Safe,       mines::Safe,
                                          mines::Threatened, mines::Surrounded, mines::Surrounded,
                                          mines::Besieged,   mines::Safe};
    for (int enemies = 0; enemies < int(std::size(kDangers)); ++enemies) {
        mines::Field field;
        // The -1 is a neighbour that does not exist and must not count.
        field.spots = {{3, {-1}, Wei}};
        for (int i = 0; i < enemies; ++i) {
            // The size before the push is the number that the new spot will get, so this line has
            // to come first. The first enemy becomes spot 1.
            field.spots[0].neighbours.push_back(int(field.spots.size()));
            field.spots.push_back({2, {0}, i % 2 ? Shu : Wu});
        }
        EXPECT_EQ(field.getDanger(0), kDangers[enemies]) << enemies;
        // Without enemies there is no spot 1, and this asks beyond the end. Otherwise it is Wu's,
        // with a single enemy beside it.
        EXPECT_EQ(field.getDanger(1), mines::Safe);
        field.alliance = {true, true, false};
        // Wu and Shu alternate, beginning with Wu. Of 3 enemies 2 are Wu's, (3 + 1) / 2, so the
        // alliance turns Threatened into Safe.
        EXPECT_EQ(field.getDanger(0), kDangers[(enemies + 1) / 2]) << enemies << ", half of them allies";
    }
}

TEST(MineMap, showsWhereHeStandsAndWhatHeCanDo) {
    for (const Size shape : kShapes) {
        Miner lord(shape);
        EXPECT_FALSE(lord.stage.sees(text("MineFight_Surrounded"))) << "before he is there";
        EXPECT_EQ(lord.map->initPlayerId(), 0);
        lord.look("mine_map_camp");
        EXPECT_TRUE(lord.stage.sees("!"));
        EXPECT_FALSE(lord.stage.sees(text("MineFight_Surrounded"))) << "a word for others' mines";
        // Takes the server time at which the wait ends, not its length; passing the present time,
        // as below, ends it.
        lord.map->updateMoveCD(lord.now() + 75);
        lord.map->showDouble(18);
        lord.standAt(kHere);
        lord.look("mine_map_moved");
        lord.map->updateMoveCD(lord.now());
        lord.map->showNumberFromDetect(json::parse("[12, 0, 48, 3, 25, 7]"));
        lord.look("mine_map_counted");
        lord.map->hiddenNumberFromDetect();
        for (const int token : {mines::Raid, mines::Move, mines::Disturb}) {
            EXPECT_TRUE(lord.map->showTokenFromId(token));
            lord.look(formatString("mine_map_token_%d", token));
        }
        lord.map->hiddenTokenFromId(mines::Disturb);
        lord.map->updateAlliance(json::parse("[1, 1, 0]"));
        lord.look("mine_map_alliance");

        Json::Value owners; // everybody is besieged
        for (int spot = 0; spot < 37; ++spot) owners.append(spot % 3);
        lord.map->updateAlliance({});
        lord.map->updateStatus(owners);
        lord.standAt(18);
        lord.map->showNumberFromDetect(json::parse("[64, 64, 64, 64, 64, 64]"));
        for (int i = 0; i < 3; ++i) lord.stage.pinch(300, 50); // as far as it goes
        lord.look("mine_map_far");
        for (int i = 0; i < 3; ++i) lord.stage.pinch(50, 300);
        // Brings the view back to his spot, since the enlarged map may show another part.
        lord.map->requestFocusFromPlayerView();
        lord.stage.save(formatString("mine_map_near_%d", int(shape.width)));
    }
}

TEST(MineMap, asksForWhatATapMeans) {
    constexpr struct {
        mines::Deed token;
        int spot;
        // Empty means that none is looked for in this case. The true in a request marks a raid or
        // move made with a token.
        const char *request, *words;
    } kCases[] = {
        {mines::Nothing, 7, "moveToMine [7]", ""},
        {mines::Nothing, 18, "moveToMine [18]", ""},
        {mines::Nothing, 17, "attackMine [17]", ""},
        {mines::Nothing, 33, "", ""},
        {mines::Nothing, 27, "", ""},
        {mines::Raid, 33, "attackMine [33,true]", ""},
        {mines::Raid, 35, "", "MineFight_AttackMine"},
        {mines::Move, 4, "moveToMine [4,true]", ""},
        {mines::Move, 33, "", "MineFight_MoveMine"},
        {mines::Disturb, 21, "disturbMine [21]", ""},
        {mines::Disturb, 7, "", "MineFight_DisturbEnemyOnly"},
        {mines::Disturb, 33, "", "MineFight_DisturbMine"},
    };
    Miner lord;
    lord.standAt(kHere);
    for (const auto& [token, spot, request, words] : kCases) {
        SCOPED_TRACE(formatString("%d with %d", spot, int(token)));
        // Puts away the token of the case before, so that Nothing really means none.
        lord.map->hiddenTokenFromId(lord.map->getMode());
        if (token) lord.map->showTokenFromId(token);
        lord.stage.tap(lord.placeOf(spot));
        if (*request) { // a request that came before would be found here
            EXPECT_EQ(lord.getRequest(), request);
            // All three kinds are answered, so the loop need not know which one was asked.
            for (const ReplyId reply : std::initializer_list<ReplyId>{
                     messages.moveToMine, messages.disturbMine, messages.attackMine})
                lord.answer(reply);
        }
        EXPECT_TRUE(!*words || lord.stage.sees(text(words)));
    }
}

TEST(MineMap, takesTheNearestMineAndOneAtATime) {
    Miner lord;
    lord.standAt(kHere);
    const Point there = lord.placeOf(18), here = lord.placeOf(kHere);
    // At 0.4 of the way from 18 to 14, the tap is still nearer to 18.
    lord.stage.tap(there + (here - there) * 0.4f); // lies in both of their boxes
    EXPECT_EQ(lord.getRequest(), "moveToMine [18]");
    // These taps must be neither sent nor kept for later: the next request read is the one for 10.
    for (const int other : {7, 17}) lord.stage.tap(lord.placeOf(other)); // before the answer
    lord.answer(messages.moveToMine);
    lord.stage.tap(lord.placeOf(10));
    EXPECT_EQ(lord.getRequest(), "moveToMine [10]");
    lord.answer(messages.moveToMine);

    lord.map->updateMoveCD(lord.now() + 3);
    lord.stage.tap(lord.placeOf(7));
    EXPECT_TRUE(lord.stage.sees(text("MineFight_ActionCoolingdown")));
    // Four seconds outlast the wait of three, so the next tap goes through.
    lord.stage.step(4);
    lord.stage.tap(lord.placeOf(11));
    EXPECT_EQ(lord.getRequest(), "moveToMine [11]");
}

TEST(MineMap, anAllysMineStaysHisAndAnAllianceEnds) {
    Miner lord;
    lord.standAt(kHere);
    lord.map->updateAlliance(json::parse("[1, 1, 0]"));
    lord.stage.tap(lord.placeOf(17));
    EXPECT_EQ(lord.getRequest(), "moveToMine [17]");
    lord.answer(messages.moveToMine);
    // He goes in and out again. Had his stay made the mine Wei's, the last tap would ask for a
    // move and not an attack.
    lord.standAt(17);
    lord.standAt(kHere);
    lord.map->updateAlliance(json::parse("[0, 0, 0]"));
    lord.stage.tap(lord.placeOf(17));
    EXPECT_EQ(lord.getRequest(), "attackMine [17]");
}

TEST(MineMap, standsWhateverItIsTold) {
    Miner lord(kShapes[0], Free); // who has no kingdom has no camp
    EXPECT_EQ(lord.map->initPlayerId(), -1);
    EXPECT_FALSE(lord.map->showTokenFromId(mines::Disturb));
    // The last array is shorter than the map, and its 1e300 fits no int.
    for (const char* nonsense : {"null", "[]", "7", "{}", "[null, {}, 7, -9, \"x\", 1e300]"}) {
        const Json::Value value = json::parse(nonsense);
        lord.map->updateStatus(value);
        lord.map->updateAlliance(value);
        lord.map->showNumberFromDetect(value);
        // Spots run from 0 to 36, so 37 is the first beyond the end, and adding 20 to the largest
        // int for a tag would overflow. The real one, 20, comes last and is where he must be
        // found.
        for (const int spot : {-1, 37, 2147483647, 20}) {
            lord.map->updatePlayerId(spot);
            lord.map->showDouble(spot);
        }
        lord.stage.frame();
    }
    EXPECT_EQ(lord.map->getPlayerAtMineId(), 20);
}
