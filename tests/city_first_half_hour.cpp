// The first half hour in the game, by taps alone: what a new player does in his castle from the moment in
// which he arrives until his silver is gone, and what he comes back for once his hall has grown.
#include "Classes/models/ModelMainCastle.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

using enum buildings::Building;
using House = buildings::Building;

// The places of a building's panel: its upgrade, what else can be done in it, and the way out. The last is
// that of the large windows.
constexpr Point kUpgrade{698, 241}, kFirst{267, 148}, kSecond{431, 148}, kClose{762, 520}, kLeave{926, 612};

class Beginner : public Player {
public:
    explicit Beginner(Size shape) : Player(shape) {
        start();
        play("Zhao");
        pass(3);
    }

    void upgrade(House house);
    void levy();
    void clearCooldown();
    void conscript();
    void spendAllSilver();
    void grow();
    void buyFood();
    void earnOffice();

private:
    void visit(House house);
    bool gains(const char* good, int before) {
        return host.stage.until([&] { return purse(good) > before; });
    }
};

// Pulls the map along until the house is in the middle, and taps it.
void Beginner::visit(House house) {
    constexpr int kHouses = 300;
    const Point middle = Rect(director().getVisibleOrigin(), director().getVisibleSize()).centre();
    ASSERT_TRUE(host.stage.until([&] { return host.stage.find(kHouses + house); })) << house;
    rest();
    const Point way = middle - host.stage.find(kHouses + house)->getWorldBox().centre();
    host.stage.drag(middle, middle + way);
    EXPECT_TRUE(host.stage.tap(host.stage.find(kHouses + house)));
    rest();
}

void Beginner::upgrade(House house) {
    const int silver = purse("sl");
    visit(house);
    tapAt(kUpgrade);
    EXPECT_TRUE(reads(text("CityView_XXLevel", 2)));
    rest();
    EXPECT_LT(purse("sl"), silver) << house;
    tapAt(kClose);
}

void Beginner::levy() {
    const int silver = purse("sl");
    visit(Hall);
    tapAt(kFirst);
    press("TaxView_Levy");
    EXPECT_TRUE(gains("sl", silver));
    tapAt(kLeave);
}

void Beginner::clearCooldown() {
    const int gold = purse("gl");
    server.edit([](Json::Value& document) { // the people have had enough
        for (Json::Value& cooldown : (*document["players"].begin())["cd"]["cl"]) {
            if (cooldown["id"] == 0) cooldown["lc"] = true;
        }
    });
    const Point edge{adapterGetdScnVisibleOrigin().x, adapterGetScreenSize().height / 2};
    host.stage.tap(edge + Point{18, 0});
    rest();
    const Node* levy = host.stage.find(text("CDInfoUtil_Levy"));
    ASSERT_TRUE(levy);
    host.stage.tap(Point{edge.x + 336, levy->getWorldBox().centre().y});
    save("half_hour_clears");
    press("Common_Comfirm");
    EXPECT_TRUE(patiently([&] { return host.stage.sees(text("CDInfoUtil_MayLevy")); }));
    EXPECT_LT(purse("gl"), gold);
    tapAt({700, 500}); // beside the list: it closes
}

void Beginner::conscript() {
    const int soldiers = purse("sn");
    visit(Barracks);
    tapAt(kFirst);
    press("ConscriptionView_Recruit");
    EXPECT_TRUE(sees("ConscriptionResult_ConscriptTroops"));
    EXPECT_GT(purse("sn"), soldiers);
    tapAt({480, 100});
}

void Beginner::spendAllSilver() {
    fill("sl", 3000); // his kingdom's gift would keep the builders busy for longer
    visit(Hall);
    for (int upgrades = 0; !host.stage.sees(text("CityPanelView_CoinShortageHere")); ++upgrades) {
        ASSERT_LT(upgrades, 7);
        tapAt(kUpgrade);
        rest();
    }
    save("half_hour_poor");
    tapAt(kClose);
}

// Weeks pass. What campaign and quests bring a player in them, the operator gives him.
void Beginner::grow() {
    server.edit([](Json::Value& document) {
        Json::Value& lord = *document["players"].begin();
        lord["castle"]["bl"][0]["lv"] = 22;
        lord["castle"]["bl"].append(json::parse(R"({"rid": 10, "lv": 1})"));
        lord["playerInfo"]["ww"] = 160;
        lord["playerInfo"]["sl"] = 5000;
    });
}

void Beginner::buyFood() {
    const int food = purse("fd");
    visit(Granary);
    tapAt(kFirst);
    press("FoodMarketView_BuyForage");
    EXPECT_TRUE(gains("fd", food));
    tapAt(kLeave);
}

void Beginner::earnOffice() {
    visit(Hall);
    tapAt(kSecond);
    press("OfficialView_Promotion");
    EXPECT_TRUE(reads(text("OfficialView_Receive")));
    EXPECT_EQ(purse("olv"), 1);
    save("half_hour_promoted");
    tapAt(kLeave);
}

} // namespace

TEST(CityFirstHalfHour, isPlayedByTaps) {
    for (const Size shape : kShapes) {
        Beginner player(shape);
        for (const House house : {Hall, Barracks, Armoury}) player.upgrade(house);
        player.save("half_hour_built");
        player.levy();
        player.clearCooldown();
        player.conscript();
        player.spendAllSilver();
        player.grow();
        player.buyFood();
        player.earnOffice();
        EXPECT_TRUE(player.reads(text("CityView_XXLevel", 22))); // the town again
        EXPECT_EQ(player.complaint(), "");
    }
}
