// Gold for money, played by taps: the gold shop and the monthly card, with a store that confirms, refuses,
// says nothing, or comes late and twice.
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "battle/StoreRules.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;
using practice::Fault;

namespace {

constexpr Point kUpper{480, 406}, kLower{480, 306}; // the fields of the account window

// Somebody in his castle who has no gold left.
class Buyer : public Player {
public:
    explicit Buyer(Size shape = kShapes[0], bool isGuest = false) : Player(shape) {
        start();
        play("Zhao");
        fill("gl", 0);
        if (!isGuest) ServerConfigInfo::loginInfo.setGuest("0");
    }
    void setStore(const char* answer, double lateSeconds = 0) {
        server.setup([=](Json::Value& setup) {
            setup["store"]["answer"] = answer;
            setup["store"]["lateSeconds"] = lateSeconds;
        });
    }
    void openShop() {
        SFGameSimulator::sendLocal(LocalMessage::OpenGoldShop);
        EXPECT_TRUE(reads("99.99"));
        rest();
    }
    Point placeOf(const char* price) { // its heap lies below
        return host.stage.find(price)->getWorldBox().centre() - Point{0, 80};
    }
    bool gets(int gold) {
        return patiently([=] { return gameWorld()->getModelPlayerInfo()->getGold() == gold; });
    }
};

} // namespace

TEST(GoldShop, bringsBackToWhereTheGoldWasLacking) {
    for (const Size shape : kShapes) {
        Buyer player(shape, true);
        ActiveOption::openTaxView();
        player.press("TaxView_ForcedLevy");
        EXPECT_TRUE(player.sees("RechargeView_NeedBindAccound"));
        player.look("shop_gold_guest");
        player.press("RechargeView_BindingNow");
        player.look("shop_gold_account");
        player.press("AccountViewMgr_BindAccount");
        player.write(kUpper, "zhao.yun");
        player.write(kLower, "spear1");
        player.press("AccountViewMgr_Btn_Bind");
        player.look("shop_gold_bound");
        player.press("Common_Comfirm");

        player.press("TaxView_ForcedLevy");
        EXPECT_TRUE(player.reads("0.99"));
        player.pass(1);
        player.look("shop_gold");
        player.host.stage.tap(player.placeOf("0.99"));
        EXPECT_TRUE(player.reads("you receive 700 gold"));
        player.look("shop_gold_paid");
        player.press("Common_Comfirm");
        EXPECT_FALSE(player.host.stage.sees("0.99"));
        EXPECT_TRUE(player.gets(700));
        player.press("TaxView_ForcedLevy");
        EXPECT_TRUE(player.gets(698));
        player.look("shop_gold_goes_on");
    }
}
