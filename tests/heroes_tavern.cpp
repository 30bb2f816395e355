// The tavern and a hero's card, played by taps.
#include "Classes/heroes/ArmyView.h"
#include "Classes/heroes/HeroEntrance.h"
#include "Classes/heroes/RecuitViewList.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TipMgr.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

// On his card, counted from a hero's name.
constexpr Point kPortrait{0, 45}, kButton{0, -66};

// A player who already stands in the tavern with 5000 silver and the heroes 14 and 26 on offer.
// Purse, story and offers are set before the tavern opens, so it is built from them, and the tests
// can begin with a tap.
class Guest : public Player {
public:
    explicit Guest(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        own("playerInfo", "sl", 5000);
        fill("gs", opening::kTavern);
        own("general", "crl", json::parse("[14, 26]"));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        ArmyView::open(ArmyView::Recruit);
        rest();
    }

    // The tabs stand below each other, 130 apart, in the order of the enumerators: the kind with
    // the value 0 at 480, the next at 350. A change of that order would send the taps to the wrong
    // tab.
    void choose(HeroKind kind) { tapAt({110, 480 - 130 * float(kind)}); }
    // Counts every selected button on the screen, not only tabs. The number means something only
    // when compared with one taken before.
    int countChosen() {
        return int(
            std::ranges::count_if(buttons(), [](const MenuItem* button) { return button->isSelected(); }));
    }
    // Waits for the name, then rests, since a list that still moves would carry the button away
    // from under the tap. The place is counted from the middle of the name, so it holds wherever
    // he is listed.
    void tapHero(const std::string& hero, Point place) {
        EXPECT_TRUE(reads(hero)) << hero;
        rest();
        host.stage.tap(host.stage.find(hero)->getWorldBox().centre() + place);
        pass(0.3f);
    }
    int count(const char* list) { return int(has("general", list).size()); }
};

// Only the uppermost window is looked at. If it is of another kind, or there is none, the cast
// gives null and so false.
bool isGreeted() { // by a hero who has just joined him
    return dynamic_cast<const HeroEntrance*>(CCWinForm::uppermost());
}

} // namespace

// Whoever looks after his formation before meets nobody there of whom the story has yet to tell.
TEST(HeroesTavern, opensInItsTime) {
    // Two steps of the story: at 0 the tab of the tavern is missing, from opening::kTavern on it
    // is there. The formation itself opens in both.
    for (const int step : {0, opening::kTavern}) {
        Host host;
        gameWorld()->getModelPlayerInfo();
        receiveArguments(messages.player, formatString(R"([{"gs": %d}])", step));
        ArmyView::open(ArmyView::Formation);
        host.stage.step(0.3f);
        EXPECT_TRUE(host.stage.sees(text("ArmyFormationView_InUse")));
        EXPECT_EQ(host.stage.sees(text("ArmyView_Recruit")), step > 0);
    }
}

TEST(HeroesTavern, saysBeforeHePaysThatNoPlaceIsFree) {
    Guest player;
    // All nine places are taken, so a newcomer could only fight in somebody's stead, and the
    // question has to say so while he can still cancel.
    receiveArguments(messages.formations, R"([{"df": 0, "fl": [[1, 1, 1, 1, 1, 1, 1, 1, 1]]}])");
    player.tapHero("Gongsun Zan", kButton);
    EXPECT_TRUE(player.reads(text("ArmyRecruitView_MustReplace")));
    player.save("heroes_tavern_replaces");
}

TEST(HeroesTavern, recruitsAndDismisses) {
    for (const Size shape : kShapes) {
        Guest player(shape);
        player.look("heroes_tavern"); // at the tab where somebody waits
        EXPECT_TRUE(player.reads("1,390 Silver"));
        player.tapHero("Gongsun Zan", kButton);
        EXPECT_TRUE(player.reads(text("ArmyRecruitView_CanTrain", 2)));
        player.save("heroes_tavern_question");
        // Cancelling must leave everything as it was, so that the same tap below can ask again.
        player.press("Common_Cancle");
        player.tapHero("Gongsun Zan", kButton);
        player.rest();
        // The place is kept and not the button, which is gone after the first tap. The later taps
        // then fall on whatever has come to lie there.
        const Point confirm = player.host.stage.find(text("Common_Comfirm"))->getWorldBox().centre();
        for (int i = 0; i < 3; ++i) player.host.stage.tap(confirm); // he pays once
        EXPECT_TRUE(player.sees("ArmyRecruitView_SuccessRecruit"));
        player.pass(20);
        // Even after twenty seconds the greeting still waits for him: it ends by a tap, not by
        // time. The two needless taps above came too early to count.
        EXPECT_TRUE(isGreeted()) << "he stands there, and no hasty tap has sent him away";
        player.host.stage.save("heroes_entrance_" + std::to_string(int(shape.width)));
        player.host.stage.tap(confirm);
        player.pass(0.1f);
        EXPECT_FALSE(isGreeted());
        EXPECT_TRUE(player.reads("2/7"));
        // Only 3610 are left if he has paid once; a second payment would show here.
        EXPECT_EQ(player.has("playerInfo", "sl"), 5000 - 1390);
        player.pass(3);

        player.choose(HeroKind::Skill);
        // The number itself doesn't matter. A second tap on the open tab must neither release it
        // nor select another beside it.
        const int chosen = player.countChosen(); // of the tabs
        player.choose(HeroKind::Skill);
        EXPECT_EQ(player.countChosen(), chosen);
        player.look("heroes_tavern_empty");
        player.choose(HeroKind::Support);
        player.tapHero("Hua Tuo", kButton);
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("3/7"));
        // Hua Tuo is put in training straight in the player's data, with an end far beyond the
        // test.
        player.own("train", "tl", json::parse(R"([{"gi": 26, "ft": 9e9, "tt": 1}])"));
        // The question can only warn of the lost training once the model knows of it, so the test
        // waits for that.
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelTrain()->isTrainning(26); }));
        player.tapHero("Hua Tuo", kButton);
        EXPECT_TRUE(player.sees("ArmyRecruitView_TrainingLost"));
        player.save("heroes_tavern_dismissal");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("2/7"));
        EXPECT_TRUE(player.sees("RecuitViewList_ChongYong"));
        // Who is dismissed moves to the reserve and isn't lost, which is why he can be asked back
        // further down.
        EXPECT_EQ(player.count("rdl"), 1);
        player.pass(3);
        player.look("heroes_tavern_dismissed");

        player.choose(HeroKind::Physical);
        player.tapHero("Gongsun Zan", kButton);
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("1/7"));
        player.pass(3);
        // With one hero left the refusal comes at once as a tip, and no window with a button to
        // confirm may open.
        player.tapHero("Yue Jin", kButton); // the last one isn't asked about
        EXPECT_TRUE(player.sees("TipMgr_hero_unlist_resp31"));
        EXPECT_FALSE(player.host.stage.sees(text("Common_Comfirm")));
        player.pass(3);
        player.choose(HeroKind::Support);

        // Asking a dismissed hero back costs silver too, and with an empty purse he reads what he
        // lacks.
        player.fill("sl", 0);
        player.tapHero("Hua Tuo", kButton);
        EXPECT_TRUE(player.reads("You still lack "));
        player.press("Common_Comfirm");
        player.fill("sl", 5000);
        // The limit is lowered to one hero, so the single one in service fills it: "1/1".
        player.own("general", "gm", 1);
        EXPECT_TRUE(player.reads("1/1"));
        // The purse is full again, so only the missing place can be the reason for what he reads
        // now.
        player.tapHero("Hua Tuo", kButton); // nobody asks him first
        EXPECT_TRUE(player.sees("ArmyRecruitView_IncreaseUpperLimit"));
        EXPECT_TRUE(player.sees("Recruiter_OrDismiss"));
        player.save("heroes_tavern_full");
        player.press("mcSubsystem_Promotion"); // the way to an office that lets him
        EXPECT_TRUE(player.reads(text("ActiveOption_OfficesLater", opening::kOffices)));
        // None of the refusals above may have let anybody in.
        EXPECT_EQ(player.count("agl"), 1);
    }
}

TEST(HeroesTavern, saysForWhomTheTreasuryIsTooSmall) {
    Guest player;
    // Lu Bu is the only one on offer, and his price is more than the treasury can hold now.
    player.own("general", "crl", json::parse("[60]"));
    player.choose(HeroKind::Skill);
    player.tapHero("Lu Bu", kButton);
    EXPECT_TRUE(player.reads("it holds enough"));
    player.save("heroes_treasury");
    player.press("Common_Comfirm");
    // Confirming the notice buys nothing: the 5000 are untouched.
    EXPECT_EQ(player.purse("sl"), 5000);
}

TEST(HeroesTavern, aCardRecruitsAndDismissesToo) {
    Guest player;
    int continued = 0;
    // Counts the event 6, by which the tutorial goes on. It has to come once in the whole test,
    // though two heroes are recruited.
    const Answering tutorial(hooks::GuideMgr::triggerGuideEvent, [&](int event) { continued += event == 6; });
    player.choose(HeroKind::Physical);
    player.tapHero("Gongsun Zan", kPortrait);
    player.press("ArmyRecruitView_Recruitment");
    player.press("Common_Comfirm");
    // The same card has changed from a stranger's into that of an own hero, without being opened
    // again.
    EXPECT_TRUE(player.sees("ArmyRecruitView_Dismissal"));
    player.pass(3);
    player.save("heroes_card_own");
    EXPECT_EQ(continued, 0); // what comes next lies behind the card
    player.pass(3);
    // Closing the card clears the view of the tavern, and only from here on may the tutorial
    // continue.
    player.host.stage.back();

    // The tavern closes with a card over it, and the next one works as ever.
    player.tapHero("Gongsun Zan", kPortrait);
    // Takes away the tavern and the card at once, without either being closed in the usual way.
    // What they leave behind must not disturb the recruiting below.
    player.host.scene()->removeAllChildren();
    ArmyView::open(ArmyView::Recruit);
    player.choose(HeroKind::Support);
    player.tapHero("Hua Tuo", kButton);
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("ArmyRecruitView_SuccessRecruit"));
    EXPECT_TRUE(player.reads("3/7"));
    EXPECT_EQ(continued, 1);
}

TEST(HeroesTavern, listsThoseInServiceFirstAndTheLatestOfferBeforeOlderOnes) {
    Host host;
    gameWorld()->getModelGeneral();
    // The lists overlap on purpose: 14 is both in service and in reserve, 20 both in reserve and
    // on offer. There are no heroes 9999 and 0, and they must not get an entry.
    receiveArguments(messages.heroes, R"([{"gm": 9, "agl": [{"rid": 38}, {"rid": 42}, {"rid": 14}],
        "rdl": [{"rid": 20}, {"rid": 14}], "crl": [36, 20, 48, 21, 9999, 0]}])");
    host.add(RecuitViewList::create());
    LoadingMgr::shared()->reset();
    // Tapped on the stage itself, so the offset of the visible corner has to be added by hand. It
    // is the second tab, as in Guest::choose.
    host.stage.tap(Point{110, 350} + adapterGetLeftBottomOffset());
    host.stage.step();
    std::string heroes;
    for (const std::string& words : host.stage.texts()) {
        // Picks the names of heroes out of all texts and keeps the order in which they are drawn.
        // A hero who is listed twice would appear twice.
        for (int id = 1; id <= 60; ++id) {
            if (gameWorld()->getModelGeneral()->getHeroRaw(id).getName() == words) heroes += words + ", ";
        }
    }
    // First those in service, then Xiahou Yuan from the reserve, then the offers from back to
    // front, with Dian Wei last because he heads the list of offers. Gongsun Zan and Xiahou Yuan
    // are in two lists each, but the better standing counts and they appear once.
    EXPECT_EQ(heroes, "Zhou Tai, Gongsun Zan, Xiahou Yuan, Huang Zhong, Hua Xiong, Dian Wei, ");
    // Counts all three in service, whichever tab is open.
    EXPECT_TRUE(host.stage.sees("3/9"));

    EXPECT_FALSE(ui::named("newcomer"));
    // Only the offers are sent, and the one who is added at the end is new since the last look.
    // Those seen before aren't marked, as the check above has shown.
    receiveArguments(messages.heroes, R"([{"crl": [36, 20, 48, 21, 10]}])");
    host.add(RecuitViewList::create());
    host.stage.step(0.1f);
    EXPECT_TRUE(ui::named("newcomer")) << "his tab is open, and he is marked";
    EXPECT_TRUE(host.stage.sees("Xu Huang"));

    host.add(RecuitViewList::create()); // the tutorial leads every tavern to a kind
    SFGameSimulator::sendLocal(LocalMessage::Tutor, 31);
    host.stage.step(0.1f);
    // All three taverns still lie on the stage and each hears the message, so not one of them may
    // still show the earlier tab.
    EXPECT_FALSE(host.stage.sees("Zhou Tai"));
}

// --- the card

TEST(HeroCardView, sellsItsPortrait) {
    Guest player;
    const int before = player.has("playerInfo", "hi").asInt();
    // One gold too few for a price of 50; the second half of the test has just enough. The two
    // together pin the price.
    player.fill("gl", 49);
    player.choose(HeroKind::Physical);
    player.tapHero("Gongsun Zan", kPortrait);
    player.press("ArmyRecruitView_SetAvatar");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("DailyTaskView_GoldNotEnough"));
    EXPECT_TRUE(player.sees("RechargeView_NeedBindAccound")); // the way to the shop
    player.press("RechargeView_BindingLater");
    // Nothing may have changed after the refusal.
    EXPECT_EQ(player.has("playerInfo", "hi"), before);

    player.fill("gl", 50);
    player.press("ArmyRecruitView_SetAvatar");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.reads(TipMgr::getTip(messages.choosePortrait, 0)));
    // The portrait is kept as the id of the hero.
    EXPECT_EQ(player.has("playerInfo", "hi"), 14);
    // The button goes as soon as the portrait is his, so he can't pay for it twice.
    EXPECT_FALSE(player.host.stage.sees(text("ArmyRecruitView_SetAvatar")));
}

TEST(HeroCardView, showsHimInTheChatOnceAMinute) {
    Host host;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhao"})"));
    gameWorld()->getModelGeneral();
    for (const ReplyId known : {messages.hour, messages.castle, messages.sciences, messages.gear,
                                messages.formations, messages.trainings})
        receiveArguments(known, "[{}]"); // else they are asked for again
    receiveArguments(messages.heroes, R"([{"agl": [], "rdl": [], "crl": [14]}])");
    host.scene()->addChild(showHeroView::getHeroInfoView(heroCard(14)));
    // Begins to listen after the card is there, so that what is counted are the requests of the
    // presses.
    Requests requests(host);
    LoadingMgr::shared()->reset();
    const std::string success = text("WashView_ShowEquipSuccess", "Gongsun Zan"),
                      failure = text("WashView_ShowEquipFailure"),
                      wait = text("WashView_ShowAndWaitting", "");
    // Each time is counted from the press before. The failure at 0 starts no wait, so one second
    // later he may ask again. 25 seconds after the success he has to wait, and that press starts
    // the minute anew: 40 later, 65 after the success, is still too early. Only 61 seconds after
    // that the request goes out.
    const struct {
        float later;
        const char* answer; // nothing is asked without one
        // A reference to one of the three texts above, which outlive the table.
        const std::string& told;
    } kPresses[] = {
        {0, "[-1]", failure},
        {1, R"([45, "", "Zhao", "14", "Gongsun Zan"])", success},
        {25, nullptr, wait},
        {40, nullptr, wait}, // one too early begins the wait anew
        {61, R"([45, "", "Zhao", "14", "Gongsun Zan"])", success},
    };
    for (const auto& [later, answer, told] : kPresses) {
        host.stage.frame(later);
        host.stage.tap(text("ShowGeneralView_ShowHero_BTN"));
        // The number of requests expected is the bool itself, 1 or 0, so a press during the wait
        // must send nothing at all.
        EXPECT_EQ(requests.get(answer != nullptr), answer ? R"(speak [45,"Zhao","14","Gongsun Zan"])" : "");
        // Success may be told only once the server has answered.
        EXPECT_FALSE(host.stage.sees(success));
        if (answer) receiveArguments(messages.speak, answer);
        EXPECT_TRUE(host.stage.until([&] { return host.stage.sees(told); })) << later;
        LoadingMgr::shared()->reset();
    }
}

TEST(HeroCardView, staysUntilTheServerHasDismissedHim) {
    Host host;
    gameWorld()->getModelGeneral();
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14}, {"rid": 60}], "rdl": [], "crl": []}])");
    host.scene()->addChild(showHeroView::getHeroInfoView(heroCard(14)));
    Requests requests(host);
    LoadingMgr::shared()->reset();
    host.stage.tap(text("ArmyRecruitView_Dismissal"));
    host.stage.tap(text("Common_Comfirm"));
    // He has confirmed, but the answer is still to come, and exactly one request is out.
    EXPECT_EQ(requests.get(1), "dismissHero [14]");
    // Going back while the request is open must not close the card.
    host.stage.back();
    EXPECT_TRUE(host.stage.sees("Gongsun Zan"));
    // With the answer the wait ends, and the same step back now works.
    LoadingMgr::shared()->recvRespond(messages.dismissHero);
    host.stage.back();
    EXPECT_FALSE(host.stage.sees("Gongsun Zan"));
}

// Beside a stranger stands whose place he would take: somebody of the army, or else the least, but only one
// who fights as he does.
TEST(HeroCardView, comparesAStrangerWithOneOfHisKind) {
    constexpr int kGongsunZan = 14, kXiahouYuan = 20, kDianWei = 36;
    Host host;
    ModelGeneral* const roster = gameWorld()->getModelGeneral();
    gameWorld()->getModelFormation();
    // The tables have to bear out what is expected below: Gongsun Zan fights as Dian Wei does and
    // is lesser than Xiahou Yuan. If they change, the test stops here instead of failing for a
    // reason that is hard to find.
    ASSERT_EQ(roster->getHeroRaw(kGongsunZan).getHeroType(), roster->getHeroRaw(kDianWei).getHeroType());
    ASSERT_LT(roster->getHeroRaw(kGongsunZan).getLever(), roster->getHeroRaw(kXiahouYuan).getLever());
    // Puts one hero in the army, opens Dian Wei's card and returns the names of those who stand
    // beside him as "Your ...". Empty means nobody, and two names in a row would show that there
    // was one too many.
    const auto compare = [&](int army) {
        receiveArguments(messages.formations, formatString(R"([{"df": 0, "fl": [[-1, %d]]}])", army));
        Node* const card = showHeroView::getHeroInfoView(heroCard(kDianWei));
        host.scene()->addChild(card);
        LoadingMgr::shared()->reset();
        host.stage.step(0.3f);
        host.stage.save(formatString("heroes_card_beside_%d", army));
        std::string seen;
        for (const int hero : {kGongsunZan, kXiahouYuan, 26}) {
            const std::string& name = roster->getHeroRaw(hero).getName();
            if (host.stage.sees("Your " + name)) seen += name;
        }
        // The card has to go before the next call, or its texts would be counted there again.
        card->removeFromParent();
        return seen;
    };
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 26}], "crl": [36]}])");
    // Hua Tuo is in the army, but of another kind, so nobody is compared.
    EXPECT_EQ(compare(26), "");
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 20}, {"rid": 14}, {"rid": 26}], "crl": [36]}])");
    // The army still has nobody of his kind, so the least of those in service who is takes the
    // place: Gongsun Zan rather than Xiahou Yuan.
    EXPECT_EQ(compare(26), "Gongsun Zan");
    // Being in the army goes before being the least.
    EXPECT_EQ(compare(kXiahouYuan), "Xiahou Yuan");
}

TEST(HeroCardView, ofSomebodyElseHasNoButtons) {
    for (const Size shape : kShapes) {
        Host host(shape);
        gameWorld()->getModelGeneral();
        Json::Value card = heroCard(60);
        LoadingMgr::shared()->reset();
        // The name is changed in the card alone, which proves that the window shows what it is
        // given and not what the roster knows.
        card["HN"] = "Somebody";
        hooks::showHeroView::open(card);
        host.look("heroes_card");
        EXPECT_TRUE(host.stage.sees("Somebody"));
        for (const char* action :
             {"ArmyRecruitView_SetAvatar", "ShowGeneralView_ShowHero_BTN", "ArmyRecruitView_Recruitment"})
            EXPECT_FALSE(host.stage.sees(text(action))) << action;
        // A tap beside the card closes it, where there is room beside it.
        const bool hasRoom = shape != kShapes[0];
        host.stage.tap(hasRoom ? adapterGetdScnVisibleOrigin() + Point{2, 2} : Point{893, 573});
        host.stage.step();
        EXPECT_FALSE(host.stage.sees("Somebody"));
    }
}

TEST(HeroCardView, tellsRatesAsTheyAre) {
    Host host;
    gameWorld()->getModelGeneral();
    Json::Value card = heroCard(60);
    LoadingMgr::shared()->reset();
    // One rate is a number and the other a text, and both are taken as per cent already: 0.04 has
    // to read 0.04%, neither 4% nor rounded to 0%.
    card["DG"] = 0.04;
    card["CA"] = "1.25";
    hooks::showHeroView::open(card);
    host.stage.step();
    for (const char* const rate : {"0.04%", "1.25%"}) EXPECT_TRUE(host.stage.sees(rate)) << rate;
}
