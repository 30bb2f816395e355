// What floats over the screen: toasts, the texts of replies, rewards.
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/TipMgr.h"
#include "rules/Messages.h"
#include "tests/host.h"
#include "tests/message_names.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace std::literals;

namespace {

// Builds the event from an encoded message, not from ready values: the arguments are parsed, put
// under "msg", written out again and wrapped with the same id that the event carries.
SFActionEvent* reply(ReplyId id, const std::string& arguments) {
    Json::Value body;
    body["msg"] = json::parse(arguments);
    return SFActionEvent::actionEventWithActionMessageAndType("", int(id),
                                                              na::msg::msg_json(int(id), json::write(body)));
}

// The castle's screens, which sell what is missing.
class Shop : public Node {
public:
    static Shop* create() { return make<Shop>(); }
    bool init() override {
        // One call registers both messages, each followed by its own target and method.
        notify_.addObserver(LocalMessage::OfferGold, this, &Shop::offerGold, LocalMessage::OfferOrders, this,
                            &Shop::offerOrders);
        return true;
    }
    // How often each offer has been made. The handlers do nothing but count.
    int gold = 0, orders = 0;

private:
    void offerGold() { ++gold; }
    void offerOrders() { ++orders; }
    ViewNotify notify_;
};

} // namespace

TEST(UiNotices, aToastStaysAsLongAsItTakesToRead) {
    Host host;
    // Counts steps of 0.1 s until the words can't be found any more. The answer is therefore right
    // to within one step, which is why the expectations allow 0.11.
    const auto staysFor = [&](const std::string& words) {
        FlyWordView::showFlyWord(words);
        int frames = 0;
        for (host.stage.frame(); host.stage.find(words); host.stage.frame(0.1f)) ++frames;
        return frames * 0.1f;
    };
    EXPECT_NEAR(staysFor(std::string(12, 'i')), 2.5f, 0.11f) << "time to look there";
    EXPECT_NEAR(staysFor("Not enough silver. Levy some at the Main Hall."), 3.6f, 0.11f);
}

TEST(UiNotices, aToastTakesThePlaceOfTheLast) {
    for (const Size shape : kShapes) {
        Host host(shape);
        // A plain literal is the key of a text, which is why text() is asked for its words below;
        // a std::string, as in the next toast, is shown as it stands.
        FlyWordView::showFlyWord("Common_GoldNotEnough");
        host.stage.step(0.4f);
        FlyWordView::showFlyWord(
            "The gate of the inner city is broken. Your neighbours have gathered eleven armies before it "
            "and wait for the night."s);
        host.stage.step(0.4f);
        // The first toast is 0.8 s old here, well short of the 2.5 s that even a few words stay,
        // so it can have gone only because the second one came.
        EXPECT_FALSE(host.stage.sees(text("Common_GoldNotEnough")));
        host.look("toast");
    }
}

TEST(UiNotices, newsOutlastTheNextToast) {
    const std::string news = "Lu has beaten off your attack.\nMa has driven you back to the camp.",
                      refusal = "Your men are not ready yet.";
    for (const Size shape : kShapes) {
        Host host(shape);
        FlyWordView::showNews(news);
        host.stage.step(0.4f);
        FlyWordView::showFlyWord(refusal);
        host.stage.step(0.6f);
        const Node *const told = host.stage.find(news), *const refused = host.stage.find(refusal);
        ASSERT_TRUE(told && refused);
        // The lower edge of the news has to be above the upper edge of the toast: they stand one
        // over the other without touching.
        EXPECT_GT(told->getWorldBox().origin.y, refused->getWorldBox().top());
        host.look("toast_news");
        // This makes 0.4 + 0.6 + 4 = 5 s since the news appeared, by when it must have gone by
        // itself.
        host.stage.step(4);
        EXPECT_FALSE(host.stage.find(news));
    }
}

// Whichever comes first.
TEST(UiNotices, wordsDontLieOverTheRewardTheyTellOf) {
    // The one that comes second has to find room beside the first, so both orders are tried.
    for (const bool isToldFirst : {false, true}) {
        Host host;
        const auto tell = [] {
            FlyWordView::showFlyWord("Your target is reached, and the silver is yours."s);
        };
        if (isToldFirst) tell();
        FlyWordView::playScoreAnimation({{Reward::Silver, 1660}});
        if (!isToldFirst) tell();
        host.stage.step(0.5f);
        // The beginning of a text is enough to find it. The amount 1660 is shown with its sign and
        // a comma between the thousands.
        const Node *const words = host.stage.find("Your target"), *const reward = host.stage.find("+1,660");
        ASSERT_TRUE(words && reward);
        // What was found are the bare texts, so the boxes of their parents are compared.
        EXPECT_FALSE(words->getParent()->getWorldBox().meets(reward->getParent()->getWorldBox()));
        host.look(isToldFirst ? "toast_before_reward" : "toast_after_reward");
    }
}

// Somebody who levies again and again doesn't fill his screen with them.
TEST(UiNotices, aRewardTakesThePlaceOfTheLast) {
    Host host;
    // Measures the place half a second after the reward appears. As each is measured at the same
    // age, its own movement doesn't spoil the comparison. The amounts must stay below 1000,
    // because std::to_string() puts no comma into what is searched for.
    const auto receive = [&](int silver) {
        FlyWordView::playScoreAnimation({{Reward::Silver, silver}});
        host.stage.step(0.5f);
        return host.stage.find("+" + std::to_string(silver))->getWorldBox().centre();
    };
    const Point first = receive(100);
    // Equal places mean that the rewards don't pile up, though they come half a second apart.
    EXPECT_EQ(receive(200), first);
    EXPECT_EQ(receive(300), first);
    host.stage.save("rewards_in_a_row");
    // Now "+200" is 2 s old and "+300" 1.5 s. The older one must have gone, while the last is
    // still to be read.
    host.stage.step(1);
    EXPECT_FALSE(host.stage.sees("+200"));
    EXPECT_TRUE(host.stage.sees("+300"));
}

TEST(UiNotices, aToastLiesOverNoQuestion) {
    for (const Size shape : kShapes) {
        for (const bool isAskedFirst : {false, true}) {
            Host host(shape);
            // Hands back the dialogue, whose form is needed later to measure what it covers.
            const auto ask = [&] {
                DialogueView* const question = host.add(DialogueView::create());
                question->addMessage("Buy one military order for 40 gold?"s);
                question->addButtons({});
                return question;
            };
            // The dialogue is made either here or right after the toast, so from there on the
            // pointer is never null.
            DialogueView* question = isAskedFirst ? ask() : nullptr;
            FlyWordView::showFlyWord("WarpathArmyView_NotEnough");
            if (!question) question = ask();
            host.stage.step(0.4f);
            host.look(isAskedFirst ? "toast_after_question" : "toast_before_question");
            const Node* const words = host.stage.find(text("WarpathArmyView_NotEnough"));
            ASSERT_TRUE(words);
            // The toast has to keep off the whole container of the dialogue, not just off its
            // words and buttons.
            EXPECT_FALSE(words->getWorldBox().meets(question->getForm()->getContainer()->getWorldBox()));
        }
    }
}

// They find a free place near the middle, and go with the window.
TEST(UiNotices, wordsDontHideThoseOfTheWindowBelow) {
    for (const Size shape : kShapes) {
        Host host(shape);
        SFForm* const window = host.add(SFForm::formWithWidthAndHeight(800, 560));
        window->becomeWindow();
        const std::string read = "Your kingdom decides where you live.";
        // The text stands in the very middle of the window, so a toast that simply took the middle
        // would cover it.
        ui::add(window->getContainer(), ui::label(read), {.from = Centre, .anchor = Centre});
        FlyWordView::showFlyWord("You serve the kingdom of Shu now!"s);
        host.stage.step(0.4f);
        const Node *const toast = host.stage.find("You serve"), *const below = host.stage.find(read);
        ASSERT_TRUE(toast && below);
        EXPECT_FALSE(toast->getParent()->getWorldBox().meets(below->getWorldBox()));
        // At 1.4 s the toast still has time left, as even a few words stay 2.5 s. If it is gone
        // half a second after the window, it is the window that took it along.
        host.stage.step(1);
        window->removeFromParent();
        host.stage.step(0.5f);
        EXPECT_FALSE(host.stage.find("You serve"));
    }
}

// Short ones stand in the window's bar; a long one finds a place beside what it tells of.
TEST(UiNotices, wordsKeepClearOfWhatTheyAreAbout) {
    for (const Size shape : kShapes) {
        Host host(shape);
        Node* const map = host.add(Node::create()); // its words lie behind the window
        // Words that a window covers are no obstacle. These lie high on the screen, and the short
        // toast has to stand in the bar all the same.
        for (const float x : {350.0f, 550.0f, 750.0f})
            ui::add(map, ui::label("Luoyang"s), {.at = {x, 612}, .anchor = Centre});
        SFForm* const window = SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight);
        map->addChild(window);
        window->becomeWindow();
        window->setTitle("Gear"s);
        const std::vector<std::string> gear = {"Lamellar Vest", "Steppe Pony", "Bronze Tally"};
        std::string sum;
        for (const std::string& piece : gear) {
            // The distance of the piece from the start of the vector is its index, which gives the
            // heights 380, 330 and 280. This holds only while the loop goes by reference: a copy
            // would lie elsewhere.
            ui::add(window->getContainer(), ui::label(piece),
                    {.at = {480, 380 - 50 * float(&piece - gear.data())}, .anchor = Centre});
            // One line for each piece makes this toast three lines high, too much for the bar.
            sum += piece + ": Lv. 3 to Lv. 8\n";
        }
        host.stage.step(0.4f);
        FlyWordView::showFlyWord("Strengthened!"s);
        host.stage.step(0.4f);
        const Rect bar = host.stage.find("Strengthened!")->getParent()->getWorldBox();
        // Being in the bar means that the lower edge lies less than 56 units below the top of the
        // container, and the title must stay readable beside it.
        EXPECT_GT(bar.bottom(), window->getContainer()->getWorldBox().top() - 56);
        EXPECT_FALSE(bar.meets(host.stage.find("Gear")->getWorldBox()));

        FlyWordView::showFlyWord(sum);
        host.stage.step(0.4f);
        const Rect toast = host.stage.find(sum)->getParent()->getWorldBox();
        // The long toast names these pieces, so the labels it speaks of must stay in sight.
        for (const std::string& piece : gear)
            EXPECT_FALSE(toast.meets(host.stage.find(piece)->getWorldBox())) << piece;
        host.look("toast_about");
    }
}

// The bar has room for one: who draws his salary and then asks for a higher office reads why not.
TEST(UiNotices, theNewestStandsInTheBar) {
    Host host;
    SFForm* const window = host.add(SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight));
    window->becomeWindow();
    window->setTitle("Offices"s);
    host.stage.step(0.4f);
    FlyWordView::playScoreAnimation({{Reward::Silver, 4860}});
    host.stage.step(0.6f);
    // The height is taken while the reward is still there, as the place that the next notice has
    // to take over.
    const float high = host.stage.find("+4,860")->getWorldBox().centre().y;
    FlyWordView::showFlyWord("You lack prestige."s);
    host.stage.step(0.4f);
    // Within 10 units counts as the same height, since the two differ in size.
    EXPECT_NEAR(host.stage.find("You lack")->getWorldBox().centre().y, high, 10);
    host.look("toast_after_reward_in_bar");
}

// Beside a page full of words there is often no room for large letters.
TEST(UiNotices, wordsMakeThemselvesSmall) {
    // The free place reaches from (560, 564) to (960, 640), the upper right corner of the screen.
    const Rect kFree(560, 564, 400, 76);
    Host host;
    for (float y = 0; y < 640; y += 24) {
        for (float x = 50; x < 960; x += 100) {
            // Leaves a hole in the grid of words. The rows at 576, 600 and 624 lose their words at
            // 650, 750, 850 and 950, twelve in all; the one at 550 stays, as it is left of the
            // hole.
            if (!kFree.contains({x, y}))
                ui::add(host.add(Node::create()), ui::label("armies"s), {.at = {x, y}, .anchor = Centre});
        }
    }
    const std::string changes = "Zhang Jiao: Lamellar Vest\nFa Zheng: Recruit's Armour";
    FlyWordView::showFlyWord(changes);
    host.stage.step(0.4f);
    host.stage.save("toast_small");
    const Rect toast = host.stage.find(changes)->getParent()->getWorldBox();
    // The free place ends at the edges of the screen, so the lower left corner of the toast is
    // enough to tell whether it went there.
    EXPECT_TRUE(kFree.contains(toast.origin));
}

// Not every screen is a window: a kingdom's description, a talk, a lesson. They come while something floats.
TEST(UiNotices, nothingLiesOverWhatHasJustCome) {
    for (const Size shape : kShapes) {
        Host host(shape);
        const std::string said = "When in doubt, look here. The list always knows what comes next.";
        FlyWordView::playScoreAnimation({{Reward::Silver, 1660}});
        FlyWordView::showNews("You serve the kingdom of Shu now!"s);
        host.stage.step(0.6f);
        // A plain node, which never calls becomeWindow(): what floats has to notice the words
        // themselves. It is added after the notices have found their places, so they must move.
        Node* const talk = host.add(Node::create());
        // Three lines around the middle. The offset keeps them in place on screens of other
        // shapes.
        for (const float y : {260.0f, 320.0f, 380.0f})
            ui::add(talk, ui::label(said),
                    {.at = Point{480, y} + adapterGetLeftBottomOffset(), .anchor = Centre});
        host.stage.step(0.5f);
        host.look("toast_talk");
        // Both notices must still be there: getting out of the way by vanishing doesn't count.
        for (const char* const floating : {"+1,660", "You serve"}) {
            const Node* const thing = host.stage.find(floating);
            ASSERT_TRUE(thing) << floating;
            for (const Ref<Node>& line : talk->getChildren())
                EXPECT_FALSE(thing->getParent()->getWorldBox().meets(line->getWorldBox())) << floating;
        }
    }
}

TEST(UiNotices, repliesSayWhatWentWrong) {
    Stage stage;
    struct Case {
        ReplyId id;
        const char* arguments;
        const char* key; // none: nothing to tell
    };
    // The same status means different things under different ids: a leading 0 has nothing to tell
    // for raiseBuilding but has a text for levy. Even the bare id 12345 gets a text for -1.
    // Arguments that hold a string, form an object or are empty must give an empty tip and not
    // fail.
    const Case kCases[] = {
        {messages.raiseBuilding, "[2]", "TipMgr_mainCastle_upgrade_resp21"},
        {messages.raiseBuilding, "[0]", nullptr},
        {messages.levy, "[0, 7]", "TipMgr_tax_impose_resp02"},
        {messages.joinTeam, "[4]", "TipMgr_team_join_resp40"},
        {messages.acceptApplicant, "[2]", "TipMgr_legion_acceptApply_resp21"},
        {ReplyId(12345), "[-1]", "TipMgr_IllegalOpt"},
        {messages.raiseBuilding, "[\"2\"]", nullptr},
        {messages.raiseBuilding, "{\"a\": 2}", nullptr},
        {messages.raiseBuilding, "[]", nullptr},
    };
    for (const auto& [id, arguments, key] : kCases) {
        EXPECT_EQ(TipMgr::getTip(id, json::parse(arguments)), key ? text(key) : "")
            << id << ": " << arguments;
    }
    // Here the status is passed as a number by itself, not in an array. Its minus sign doesn't
    // appear in the key.
    EXPECT_EQ(TipMgr::getTip(messages.takeFarm, -1001), text("TipMgr_resource_farmland_attack_resp_10011"));
    LangBundleMgr::shared()->destory();
}

TEST(UiNotices, whoLacksGoldIsOfferedSome) {
    Host host;
    // The shop is not put into the scene. The reference keeps it alive, and the offers reach it as
    // local messages.
    const Ref<Shop> shop = Shop::create();
    host.stage.step();
    // Status 1 and status 2 both come twice, under different ids. If the number alone decided,
    // offers would come in pairs, but one of each kind is expected. The first pair spells out its
    // type, as the type of the list can't be deduced from bare braces.
    for (const auto& [id, status] : {std::pair<ReplyId, int>(messages.drill, 1),
                                     {messages.drill, 2},
                                     {messages.joinTeam, 1},
                                     {messages.foundTeam, 2},
                                     {messages.train, 0}}) {
        FlyWordView::showFlyWord(reply(id, "[" + std::to_string(status) + "]"));
    }
    // Arguments that are a bare number, not an array, must pass without a further offer.
    FlyWordView::showFlyWord(reply(messages.drill, "7"));
    host.stage.step(0.1f);
    EXPECT_EQ(shop->gold, 1);
    EXPECT_EQ(shop->orders, 1);
}

TEST(UiNotices, rewardsFloatAway) {
    for (const Size shape : kShapes) {
        Host host(shape);
        // A loss keeps its minus sign, and an amount of 0 is left out. The item has 0 in the same
        // place, yet it is shown, by its name.
        FlyWordView::playScoreAnimation({{Reward::Gold, 12},
                                         {Reward::Food, -3400},
                                         {Reward::Silver, 0},
                                         {Reward::Orders, 5},
                                         {Reward::Merit, 100},
                                         {Reward::Item, 0, 1, "Iron Sword"}});
        host.stage.step(0.2f);
        host.look("rewards_large");
        EXPECT_TRUE(host.stage.sees("-3,400"));
        EXPECT_TRUE(host.stage.sees("Iron Sword"));
        EXPECT_FALSE(host.stage.sees("+0"));
        // 70 steps of 0.1 s are 7 s, enough for the whole list to have gone.
        for (int i = 0; i < 70; ++i) host.stage.frame(0.1f);
        EXPECT_FALSE(host.stage.sees("+12"));

        // These amounts come one after another, unlike the rewards above, of which several are
        // seen at once: the second is still missing after 0.1 s and has its turn 2.5 s later.
        FlyWordView::playStringAnimation({{Reward::Silver, 300}, {Reward::Food, -20}});
        host.stage.step(0.1f);
        host.look("amounts");
        EXPECT_TRUE(host.stage.sees("+300"));
        EXPECT_FALSE(host.stage.sees("-20"));
        for (int i = 0; i < 25; ++i) host.stage.frame(0.1f);
        EXPECT_TRUE(host.stage.sees("-20"));
    }
}
