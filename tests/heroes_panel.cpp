// What all screens of heroes share: the column of heroes, the panel about one of them, and his card.
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/ArmyHeroInfo.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "tests/host.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Heroes 14 and 26 are in service, 1 is in reserve and 3 is only on offer. The lists under "aa"
// differ in length on purpose of the cases: six values, none and three. Only 26 has a level of
// rebirth, 60, which the panels show below.
constexpr char kRoster[] = R"([{"gm": 5, "crl": [3],
    "agl": [{"rid": 14, "glv": 12, "slv": 3, "scn": 200, "rnl": 0, "aa": [4, 0, 2, -1, -1, -1], "ee": []},
            {"rid": 26, "glv": 5, "slv": 1, "scn": 100, "rnl": 60, "aa": [], "ee": []}],
    "rdl": [{"rid": 1, "glv": 30, "slv": 9, "scn": 0, "rnl": 0, "aa": [0, 1, 0], "ee": []}]}])";

// Counts the calls of the two kinds. The test holds it by a Ref, since column and panel get only
// the bare pointer.
class Watcher : public Node {
public:
    void choose() { ++chosen; }
    void tell() { ++told; }
    int chosen = 0, told = 0;
};

} // namespace

TEST(HeroPanel, tellsAboutTheOneWhoIsChosenInTheColumn) {
    Host host;
    gameWorld()->getModelGeneral();
    gameWorld()->getModelFormation();
    receiveArguments(messages.heroes, kRoster);
    receiveArguments(messages.formations, R"([{"df": 0, "fl": [[14, -1, -1, -1, -1, -1, -1, -1, -1]]}])");
    Ref<Watcher> watcher = make<Watcher>();
    HeroColumn* heroes = HeroColumn::create({watcher.get(), &Watcher::choose});
    ui::add(host.window(), heroes, HeroColumn::kPlace);
    heroes->update();
    // All parts but the key of the attributes are asked for, with a bit taken out of the full
    // mask.
    ArmyHeroInfo* wide = ArmyHeroInfo::create(
        ArmyHeroInfo::Wide, ArmyHeroInfo::All & ~ArmyHeroInfo::AttributeKey, {watcher.get(), &Watcher::tell});
    ui::add(host.window(), wide, {.at = {256, 20}, .anchor = DownLeft});
    ArmyHeroInfo* narrow = ArmyHeroInfo::create(ArmyHeroInfo::Narrow);
    ui::add(host.window(), narrow, {.at = {680, 20}, .anchor = DownLeft});

    // It is never added to the window and still has to know the choice after update(), so the
    // choice is shared between columns and not kept in each.
    const Ref<HeroColumn> unseen = HeroColumn::create({watcher.get(), &Watcher::tell}); // of another screen
    EXPECT_EQ(heroes->getHero(), 14);
    LoadingMgr::shared()->reset(); // nobody will answer what the models ask
    host.stage.step();
    ASSERT_TRUE(ui::named("fights"));
    // The mark hangs on the hero's entry, whose tag is his id. Only 14 is in the formation that
    // was sent.
    EXPECT_EQ(ui::named("fights")->getParent()->getTag(), 14) << "the other one sits at home";
    host.stage.tap("Hua Tuo");
    host.stage.tap("Hua Tuo"); // again: he is chosen already
    EXPECT_EQ(heroes->getHero(), 26);
    // The second tap on the same hero must not call back again.
    EXPECT_EQ(watcher->chosen, 1);
    unseen->update();
    EXPECT_EQ(unseen->getHero(), 26);
    wide->updateHeroInfoById(heroes->getHero());
    // Hero 1 is in reserve, not in the column: a panel can tell about those who aren't in service,
    // too.
    narrow->updateHeroInfoById(1);
    // Both the unseen column and the wide panel were given tell, yet one call is all that may come
    // of their updates.
    EXPECT_EQ(watcher->told, 1);
    EXPECT_TRUE(host.stage.sees("Lv. 60"));
    EXPECT_TRUE(host.stage.sees("Lv. 51")); // who was never reborn
    host.look("hero_panel");

    receiveArguments(messages.heroMoved, "[26]"); // he leaves: the choice falls back to the first
    // The message alone isn't enough for this test: the column is asked to update before its
    // choice is read.
    heroes->update();
    EXPECT_EQ(heroes->getHero(), 14);
}

TEST(HeroCard, tellsOfOwnHeroesWhatTheyHaveBecomeAndOfOthersWhatTheirTableSays) {
    Host host;
    gameWorld()->getModelGeneral();
    receiveArguments(messages.heroes, kRoster);
    const Json::Value own = heroCard(14), reserve = heroCard(1), stranger = heroCard(3);
    EXPECT_EQ(own["LV"], 12);
    // The first value under "aa" in the roster, 4, is added to the 72 of the table. For hero 1
    // below it is the second value, 1, on top of 66.
    EXPECT_EQ(own["LS"], 72 + 4);
    EXPECT_EQ(reserve["LV"], 30);
    EXPECT_EQ(reserve["CR"], 66 + 1);
    EXPECT_NE(reserve["NA"], "");
    EXPECT_EQ(stranger["LV"], 1);
    // For a stranger there is no number of soldiers in the roster, so he is shown with full ranks.
    EXPECT_EQ(stranger["TC"], stranger["TM"]);
    EXPECT_EQ(stranger["NA"], "0");
    EXPECT_EQ(getHeroKind(own["HT"].asString()), HeroKind::Physical);
    // A word that isn't known falls back to Support instead of failing.
    EXPECT_EQ(getHeroKind("of another table"), HeroKind::Support);
}
