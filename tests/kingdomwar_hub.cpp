// The window of the war events: what it offers at each hour of the game's four days, and where it leads.
#include "Classes/kingdomwar/WarEvents.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/GlobalData.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

using namespace engine;
using namespace calendar;

namespace {

// The numbers run on from 1001 to 1004. toWords and the table of days below use the distance from
// Siege as an index, so the order must match theirs.
enum Event { Siege = 1001, Throne, War, Mines };

// "siege:sign!": the siege is on, and the player can sign up.
std::string toWords(const WarSituation& situation) {
    // Turns the cards into one line in their given order, so comparing lines also checks which
    // card stands first. The offer is used as an index and has to lie between 0 and 3.
    constexpr const char *kEvents[] = {"siege", "throne", "war", "mines"},
                         *kOffers[] = {"", ":enter", ":sign", ":levy"};
    return join(getWarCards(situation), [&](const WarCard& card) {
        // An id below Siege wraps round to a huge number in the unsigned type, so the one
        // comparison with the size catches ids on both sides of the range.
        const size_t event = size_t(card.id - Siege);
        return (event < std::size(kEvents) ? kEvents[event] : "unknown") + std::string(kOffers[card.offer]) +
               (card.isOn ? "!" : "");
    });
}

// He leads one of the realm's legions, in the window of the war events.
class Warlord : public Traveller {
public:
    // The defaults are chosen so that nothing is refused: level 40 lies above the 30 that the
    // events ask for, and 12 days are just enough for the throne, which is still shut after 11.
    // The server's document is changed before the castle is opened.
    explicit Warlord(Size shape = kShapes[0], int level = 40, int days = 12) : Traveller(shape, level) {
        server.edit([](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["legionId"] = kLegion;
            player["legion"]["si"]["lo"] = 0;
        });
        server.jump(double(days * kDay));
        ActiveOption::openCastleView();
        rest();
    }
    void open(Season season, int hour, int minute = 0) { // anew
        wait(season, hour, minute);
        // A window left open would have been built for an earlier hour, so it is closed after the
        // wait and a new one opened.
        if (GlobalData::shared()->getopenSFtableView()) host.stage.back();
        rest();
        ActiveOption::openOver("LargeActivityPage");
        rest();
    }
    void setSiege(const char* role, const Json::Value& legion) {
        server.edit([&](Json::Value& document) {
            Json::Value& siege = document["realm"]["sieges"][std::to_string(kCity)];
            // The role serves as a key only when it is "ol"; any other one, such as "by", sets the
            // first place of tonight's fights. It is compared as a std::string because comparing
            // two char pointers would compare addresses.
            role == std::string("ol") ? siege[role] = legion : siege["tonight"]["by"][0] = legion;
        });
    }
    // A card's button is found by the event's number plus 1000, so Siege has 2001. The result is
    // null when there is no such button, and tests use that to see whether an event can be
    // entered.
    const Node* button(int event) const { return host.stage.find(1000 + event); }
    void press(int event) { // scrolls to it first
        rest();
        // Looks the button up anew at each check, so it holds no pointer to a node that a rebuilt
        // list has replaced. The bottom must lie above 50 to count as in sight.
        const auto isInSight = [&] { return button(event) && button(event)->getWorldBox().bottom() > 50; };
        for (int i = 0; i < 3 && !isInSight(); ++i) {
            host.stage.drag(adapterGetScreenCenter(), adapterGetScreenCenter() + Point{0, 200});
            pass(1);
        }
        EXPECT_TRUE(isInSight()) << event;
        host.stage.tap(button(event));
        rest();
    }

    static constexpr int kLegion = 3, kCity = 4;
};

} // namespace

TEST(KingdomwarHub, offersWhatIsPossibleNow) {
    // Bits, so that a case can combine them: Leads | Holds is 9, a leader whose legion holds the
    // city. Young, Low and NoKingdom take something away from a player who otherwise meets each
    // condition.
    enum { Leads = 1, First = 2, Second = 4, Holds = 8, NoKingdom = 16, Young = 32, Low = 64 };
    // Most cases come in pairs around an edge. The throne is on at 21:49 and off at 21:50, and the
    // siege's first fight is on at 20:15 and off at 20:16. The order is part of the result: events
    // that are on come first, then a levy, then what can merely be entered, then those without an
    // offer, as in "throne:enter! siege:levy war:enter mines".
    constexpr struct {
        int season, hour, minute, who;
        const char* events;
    } kCases[] = {
        {Spring, 11, 59, Leads, "throne:enter war:enter siege mines"},
        {Spring, 11, 59, Leads | Holds, "siege:levy throne:enter war:enter mines"},
        {Spring, 12, 0, Leads | Holds, "siege:sign! throne:enter war:enter mines"},
        {Spring, 12, 0, Holds, "throne:enter war:enter siege mines"},
        {Spring, 12, 0, Leads | Holds | NoKingdom, "siege:levy throne:enter war:enter mines"},
        {Spring, 14, 0, Leads, "siege:sign! throne:enter! war:enter mines"},
        {Spring, 14, 0, Young, "throne:enter war:enter siege mines"},
        {Spring, 14, 0, Low, "throne:enter war:enter siege mines"},
        {Spring, 20, 0, First, "siege:enter! throne:enter! war:enter mines"},
        {Spring, 20, 0, Second | Holds, "throne:enter! siege:levy war:enter mines"},
        {Spring, 20, 15, First, "siege:enter! throne:enter! war:enter mines"},
        {Spring, 20, 16, First, "throne:enter! war:enter siege mines"},
        {Spring, 20, 20, Second, "siege:enter! throne:enter! war:enter mines"},
        {Spring, 20, 35, Second, "siege:enter! throne:enter! war:enter mines"},
        {Spring, 20, 36, Second, "throne:enter! war:enter siege mines"},
        {Spring, 21, 49, 0, "throne:enter! war:enter siege mines"},
        {Spring, 21, 50, 0, "throne:enter war:enter siege mines"},
        {Summer, 8, 59, 0, "throne:enter war:enter siege mines"},
        {Summer, 9, 0, 0, "war:sign! throne:enter siege mines"},
        {Summer, 20, 49, Low, "war:sign! throne:enter siege mines"},
        {Summer, 20, 50, 0, "throne:enter war:enter siege mines"},
        {Summer, 21, 0, 0, "war:enter! throne:enter siege mines"},
        {Summer, 21, 15, 0, "throne:enter war:enter siege mines"},
        {Summer, 21, 20, 0, "war:enter! throne:enter siege mines"},
        {Summer, 21, 35, 0, "throne:enter war:enter siege mines"},
        {Autumn, 20, 59, 0, "throne:enter war:enter siege mines"},
        {Autumn, 21, 0, 0, "mines:enter! throne:enter war:enter siege"},
        {Autumn, 21, 0, Young, "throne:enter war:enter mines:enter siege"},
        {Autumn, 21, 29, NoKingdom, "throne:enter war:enter siege mines"},
        {Autumn, 21, 30, 0, "throne:enter war:enter siege mines"},
        {Winter, 12, 0, Leads | Holds, "siege:levy throne:enter war:enter mines"},
        {Winter, 20, 0, First, "throne:enter war:enter siege mines"},
    };
    for (const auto& [season, hour, minute, who, events] : kCases) {
        // Without the Low flag the level is 30, the least that will do, and with it 29. A set
        // NoKingdom bit gives -1 as the kingdom, otherwise it is 0.
        EXPECT_EQ(toWords({.now = {season, hour, minute},
                           .lord = {who & NoKingdom ? -1 : 0, who & Low ? 29 : 30, who & Young ? 9 : 12},
                           .leadsLegion = bool(who & Leads),
                           .fights = {bool(who & First), bool(who & Second)},
                           .canLevy = bool(who & Holds)}),
                  events)
            << season << ", " << hour << ":" << minute << ", " << who;
    }
}

// The castle's bar and an open window look again at the hours that the calendar lists for them.
TEST(KingdomwarHub, missesNoHourOfTheYear) {
    // Goes through the 5760 minutes of the four days and compares each minute's cards with those
    // of the minute before. The player leads, fights and may levy, so that no change is hidden by
    // something he lacks.
    std::vector<WarCard> before;
    for (int time = 0; time < 4 * 24 * 60; ++time) {
        const int minute = time % at(24);
        // The division gives the day and the remainder the minute within it: 2100 is day 1 and
        // minute 660, which is 11:00 in summer.
        const Hour now{time / at(24), minute / 60, minute % 60};
        const std::vector<WarCard> cards = getWarCards(
            {.now = now, .lord = {0, 30, 12}, .leadsLegion = true, .fights = {true, true}, .canLevy = true});
        const auto isListed = [=](const Hours& hours) {
            return hours.begin == minute || hours.end == minute;
        };
        // Cards may change only at midnight or where a listed span begins or ends, since the
        // window does not look again at other times. The first turn compares with an empty list
        // and passes because its minute is 0.
        EXPECT_TRUE(cards == before || !minute || std::ranges::any_of(kEvents, isListed))
            << now.hour << ":" << now.minute;
        // Whenever some event is on, the calendar of calls must have an entry for that moment as
        // well.
        EXPECT_TRUE(std::ranges::none_of(cards, &WarCard::isOn) || find(kCalls, now) >= 0)
            << now.hour << ":" << now.minute;
        before = cards;
    }
}

TEST(KingdomwarHub, showsTheFourDays) {
    constexpr struct {
        Season season;
        int hour;
        const char* picture;
    } kDays[] = {{Spring, 14, "hub_spring"},
                 {Summer, 10, "hub_summer"},
                 {Autumn, 21, "hub_autumn"},
                 {Winter, 12, "hub_winter"}};
    for (const Size shape : kShapes) {
        Warlord player(shape);
        for (const auto& [season, hour, picture] : kDays) {
            player.open(season, hour, 2);
            player.save(picture);
            const Point middle = adapterGetScreenCenter();
            // Drags the list up by 300 to bring the lower cards into the second picture.
            player.host.stage.drag(middle - Point{0, 100}, middle + Point{0, 200});
            player.pass(1);
            player.save(std::string(picture) + "_below");
        }
    }
}

// Also on a server whose seasons begin at noon.
TEST(KingdomwarHub, saysWhenEachComesNext) {
    // The days stand in the order siege, throne, war, mines. At 22:00 in spring the throne has
    // closed and comes back after a whole year of four days, while the war is due tomorrow and the
    // mines the day after.
    constexpr struct {
        Season season;
        int hour;
        bool opensAtNoon;
        int days[4];
    } kCases[] = {{Spring, 19, false, {0, 0, 1, 2}},
                  {Spring, 22, false, {1, 4, 1, 2}},
                  {Winter, 12, false, {1, 1, 2, 3}},
                  {Winter, 10, true, {0, 0, 1, 2}}};
    Warlord player;
    for (const auto& [season, hour, opensAtNoon, days] : kCases) {
        player.wait(season, hour);
        player.server.edit([=](Json::Value& document) {
            // Opening half a day earlier moves the start of each season to noon. At 10:00 in
            // winter, spring is then two hours away, so siege and throne come today and not
            // tomorrow. The change stays in the server's document, and its case comes last.
            document["opened"] = Json::Int64(document["opened"].asInt64() - (opensAtNoon ? kDay / 2 : 0));
        });
        // The server's document has changed without the game knowing, so the game has to ask for
        // the hour again before the days are counted.
        SFGameSimulator::shared()->sendActionRequest(messages.hour);
        player.rest();
        for (int event = Siege; event <= Mines; ++event) {
            EXPECT_EQ(getDaysUntil(getWarEvent(event)), days[event - Siege])
                << event << " at " << hour << ":00 in season " << season;
        }
    }
}

TEST(KingdomwarHub, leadsToEachEvent) {
    Warlord player;
    player.open(Spring, 14, 2);
    player.press(Throne);
    EXPECT_TRUE(player.sees("KingFightView_Throne"));
    player.host.stage.back();
    player.press(Siege);
    EXPECT_TRUE(player.isAt("worldScene"));
    // The siege has led out to the world, so the way back to the castle comes before the next
    // window.
    ActiveOption::openCastleView();

    // The same button leads to different windows: to the list for signing up at 10:00, and to the
    // coming battle once the war is on at 21:00.
    player.open(Summer, 10);
    player.press(War);
    EXPECT_TRUE(player.sees("KindomFightApplyListView_Tips"));
    player.host.stage.back();
    player.open(Summer, 21, 2);
    player.press(War);
    EXPECT_TRUE(player.reads("The battle begins in"));
    player.save("hub_war");
    player.host.stage.back();

    player.own("playerInfo", "legionId", 0); // the siege is for legions
    player.open(Summer, 22);
    // Asks the open window to show the siege's card, which is not among the first at this hour.
    SFGameSimulator::sendLocal(LocalMessage::ShowWarEvent, int(Siege));
    player.rest();
    player.tap(text("SeigeCityForm_Legions"));
    EXPECT_TRUE(player.sees("legion_legionFound"));
    player.host.stage.back();

    player.open(Autumn, 21, 2);
    // A fixed answer stands in for the server's own: 1 turns the player away for want of a
    // general, and 0 further down lets him in.
    player.server.answer(messages.knockAtMineFight, json::parse("[1]"));
    player.press(Mines);
    EXPECT_TRUE(player.sees("MineFight_NoGeneral"));
    EXPECT_TRUE(player.sees("ArmyView_Lineup")) << "there he is";
    player.host.stage.back();
    player.server.answer(messages.knockAtMineFight, json::parse("[0]"));
    player.press(Mines);
    // Entering changes the scene only after the server's answer, so the test waits for it.
    EXPECT_TRUE(player.patiently([&] { return player.isAt("mineFightView"); }));
}

TEST(KingdomwarHub, showsTheEventForWhichOneComes) {
    Warlord lord;
    lord.open(Summer, 21, 0); // the war stands first
    // The mines' title must be out of sight at first, or seeing it after the message would prove
    // nothing.
    EXPECT_FALSE(lord.host.stage.sees(text("LargeActivitiesView_YinKuang_titile")));
    SFGameSimulator::sendLocal(LocalMessage::ShowWarEvent, int(Mines));
    lord.rest();
    EXPECT_TRUE(lord.sees("LargeActivitiesView_YinKuang_titile"));
    lord.host.stage.save("war_events_last");
}

TEST(KingdomwarHub, leadsIntoTheSiegeAndLeviesOnce) {
    Warlord player;
    player.wait(Spring, 20, 2);
    // The server is changed before the window is opened, so the window is built from a siege in
    // which his legion already fights.
    player.setSiege("by", player.kLegion);
    player.open(Spring, 20, 3);
    // The game has picked the city in which his legion fights, without the player choosing it.
    EXPECT_EQ(gameWorld()->getModelSeigeCity()->getRawId(), player.kCity);
    player.press(Siege);
    EXPECT_TRUE(player.sees("SeigeTeamView_Quit"));
    EXPECT_FALSE(player.button(Throne)) << "it has closed";
    player.host.stage.back();
    player.rest(); // he has left before the battle

    player.wait(Spring, 22);
    player.setSiege("ol", player.kLegion);
    player.open(Spring, 22, 1);
    // Starts the count at 0, so that the sum at the end is what the levy brought and nothing else.
    player.fill("sl", 0);
    const Node* const levy = player.button(Siege);
    // An ASSERT and not an EXPECT, since the next line dereferences the button.
    ASSERT_TRUE(levy);
    // Taps the same spot again and again. The point is worked out once beforehand, so it stays
    // valid even if the button goes away after the first levy.
    player.hammer(levy->getWorldBox().centre());
    // Waits until no levy is left before comparing. Had a second tap counted, the sum would be
    // twice the city's output.
    EXPECT_TRUE(player.patiently([&] { return gameWorld()->getModelSeigeCity()->getTaxNum() == 0; }));
    EXPECT_EQ(player.number("sl"),
              ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(player.kCity).getOutput());
}

// Nobody has to close and open it.
TEST(KingdomwarHub, looksAgainWhenSomethingBegins) {
    Warlord player;
    player.open(Autumn, 20, 58);
    // Searches for the button at each call, because the window may replace its nodes between two
    // looks.
    const auto canDig = [&] { return player.button(Mines) != nullptr; };
    EXPECT_FALSE(canDig());
    // 130 seconds after 20:58 it is 21:00:10, just past the beginning. The window stays open all
    // the while and has to notice by itself.
    player.server.jump(130);
    EXPECT_TRUE(player.patiently(canDig));
    // The mines close at 21:30, so a minute later the button must be gone again.
    player.wait(Autumn, 21, 31);
    EXPECT_TRUE(player.patiently([&] { return !canDig(); }));
}

// What was for tomorrow is for today, though nothing else has changed.
TEST(KingdomwarHub, countsTheDaysAnewAtMidnight) {
    Warlord player;
    player.open(Winter, 23, 58);
    const std::string throne = text("LargeActivitiesView_GuoWangZhan_time") + " ";
    EXPECT_TRUE(player.reads(throne + text("LargeActivitiesView_Tomorrow")));
    // From 23:58 this leads to ten seconds past midnight, from winter into spring, the throne's
    // day. Its card has to change from tomorrow to today.
    player.server.jump(130);
    EXPECT_TRUE(
        player.patiently([&] { return player.host.stage.sees(throne + text("LargeActivitiesView_Today")); }));
}

TEST(KingdomwarHub, tellsWhyItIsNotForHim) {
    // Level 29 is one short of what the events ask for.
    Warlord player(kShapes[0], 29);
    player.open(Spring, 14, 2);
    for (const int event : {Siege, Throne, War}) {
        // Each event answers with the same words, so without the pause the words of one press
        // could pass for the answer to the next.
        player.pass(4); // earlier words are gone
        player.press(event);
        EXPECT_TRUE(player.sees("LargeActivitiesView_Tips_LevyLow")) << event;
    }
    // Signing up does not ask for the level, but going into the battle at 21:02 does. The table
    // above has the same case: Low still gets "war:sign!".
    player.open(Summer, 10);
    player.save("hub_low");
    player.press(War); // his men can go without him
    player.tap(text("KindomFightApplyListView_BaoMing"));
    EXPECT_TRUE(player.sees("KindomFightApplyListView_BaoMingSuccess"));
    player.host.stage.back();
    player.open(Summer, 21, 2);
    player.press(War);
    EXPECT_TRUE(player.sees("LargeActivitiesView_Tips_LevyLow"));
}

TEST(KingdomwarHub,
     opensNoThroneOnAYoungServer) { // the arena's window has none to show before the twelfth day
    // After 11 days one is left until the twelfth, hence the 1 in the expected text.
    Warlord player(kShapes[0], 40, 11);
    player.open(Winter, 12);
    player.press(Throne);
    EXPECT_TRUE(player.reads(text("LargeActivitiesView_TIPS_NOT_OPEN", 1)));
    EXPECT_TRUE(player.button(Throne)) << "he is still in this window";
}

TEST(KingdomwarHub, knowsNoLegionWithoutAName) {
    const Host host;
    // A reference taken before the reply arrives. The checks below read the model after it has
    // been filled.
    const ModelSeigeCity& city = *gameWorld()->getModelSeigeCity();
    receiveArguments(messages.siege, R"([0, {"ol": "", "an": ["", "Tigers"], "al": [30, 30]}])");
    EXPECT_FALSE(city.isHeldBy(""));
    EXPECT_FALSE(city.isFoughtBy("", 0));
    // The number is the place in the reply's list: the Tigers stand second, so they are found at 1
    // and not at 0. A place without a name belongs to nobody, not even to a player who has no
    // legion's name himself.
    EXPECT_TRUE(city.isFoughtBy("Tigers", 1));
    EXPECT_FALSE(city.isFoughtBy("Tigers", 0));
}
