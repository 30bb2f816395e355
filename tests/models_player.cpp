// The models of the player, his heroes and his castle: what the server says, and what follows from it.
#include "Classes/CommonFunction.h"
#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelAppoint.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/models/ModelWorkShop.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"
#include "tests/host.h"
#include "tests/models.h"

#include <gtest/gtest.h>

#include <climits>

using namespace engine;

namespace {

// Active heroes come first as id:level, then the dismissed ones, then how many ids count as
// recruited. The order shows how the list is kept: when hero 1 leaves 1, 2, 3, the last one takes
// his place and the list reads 3, 2. A body of null takes a hero out just as a missing body does,
// and a change for the unknown hero 4 adds him under the id in front of the body.
std::string heroes() {
    const auto name = [](const ModelHero& hero) {
        return formatString("%d:%d", hero.getRid(), hero.getHeroLv());
    };
    ModelGeneral* general = gameWorld()->getModelGeneral();
    return join(general->getActiveList(), name) + " / " + join(general->getRecruitedList(), name) +
           formatString(" / %d recruited", general->getRecruitedRawList().size());
}

// The second figure is 1 when strengthening costs something. Items 1 and 3 share a raw id and rank
// alike once 3 is no longer worn, whatever their levels: 3 stands before 1 until item 4 is gone,
// then behind it. An empty wearer's name counts as not worn. Only fields of items already held are
// announced, so of the items 5 and 1 that come together just the new level of 1 is heard.
std::string items() {
    return join(gameWorld()->getModelEquipment()->getEquipmentList(), [](const ModelEquipmentData& item) {
        return formatString("%d:%d", item.getId(), item.getUpgradeCost() > 0);
    });
}

// Counts the heroes of the formation in use, where -1 is an empty place: [3, -1, 2] makes two. The
// other two figures are yes or no. Heroes 5, 7 and 9 raise the number to three without counting as
// naked or new. A change without a list, or one for formation 2 or -1, leaves formation 1 as it
// was.
std::string formation() {
    ModelFormation* formation = gameWorld()->getModelFormation();
    return formatString("%d heroes, naked %d, new %d", formation->getHeroNum(), formation->haveNakeHero(),
                        formation->haveLv1Hero());
}

// Prints id:finish, with an exclamation mark for a locked one. Fractions of a second are cut off,
// so 1000.9 reads 1000. A row without "lc" is locked even if it was open before, as 21 shows after
// its change. Cooldown 50 is sent but not shown, while 90 is shown without being sent and goes
// when 22 arrives.
std::string shownCooldowns() {
    return join(gameWorld()->getModelCD()->getShowCdList(), [](const Ref<CDinfo>& cd) {
        return formatString("%d:%d%s", cd->getID(), cd->getFinishTime(), cd->getIsCDLocked() ? "!" : "");
    });
}

// Each script has a name, the keys it listens to, a function that prints the model, and its steps.
// A step is a message with its arguments, the changes to be announced, and the print expected
// afterwards. Steps build on one another, so the order matters. Announcements follow the order of
// the keys, not that of the message: lv comes before gl for the player. Several steps send a body
// that must have no effect, such as the answer to a levy, which leaves the tax at 4.
const Script kScripts[] = {
    {"clock",
     {".gameInfo.ost"},
     [] {
         // Opening at 0 and 345600 seconds make four days, and a year has four, so it is spring of
         // 501. The hour is 2 because "sst" adds 7200 seconds to the midnight that "lst" stands
         // for.
         ModelGameInfo* info = gameWorld()->getModelGameInfo();
         return info->getGameYearNew() + info->getYearName(info->getLoginServerTime()) +
                formatString("%d", info->getCurrentServerTm().hour);
     },
     {{messages.hour, R"([{"lst": 345600, "ost": 0, "sst": 7200, "osot": 9}])", ".gameInfo.ost=0",
       "501 A.D. 501 A.D. Spring2"}}},
    {"player",
     {".playerInfo.lv", ".playerInfo.gl"},
     [] {
         // A null keeps the old value and announces nothing, so level 30 survives the second step,
         // while a gold of 0 is a real value and is taken. The answer to buyOrder carries gold
         // too, but it must not reach the player's data.
         ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
         return formatString("%s %d, gold %d, vip %d%s", player->getNickName(), player->getLevel(),
                             player->getGold(), player->getVipLevel(), player->gethasGift() ? ", gift" : "");
     },
     {{messages.player, R"([{"nn": "Lu", "gl": 120, "lv": 30}])", ".playerInfo.lv=30 .playerInfo.gl=120",
       "Lu 30, gold 120, vip 0"},
      {messages.player, R"([{"gl": 0, "lv": null}])", ".playerInfo.gl=0", "Lu 30, gold 0, vip 0"},
      {messages.buyOrder, R"([{"gl": 7}])", "", "Lu 30, gold 0, vip 0"},
      {messages.vipBagWaits, "[]", "", "Lu 30, gold 0, vip 0, gift"}}},
    {"general",
     {".general.agl", ".generalagl.glv"},
     heroes,
     {{messages.heroes,
       R"([{"gm": 5, "agl": [{"rid": 1, "glv": 4}, {"rid": 2, "glv": 5}, {"rid": 3, "glv": 6}], "rdl": [], "rgl": [1]}])",
       R"(.general.agl=[{"glv":4,"rid":1},{"glv":5,"rid":2},{"glv":6,"rid":3}])",
       "1:4 2:5 3:6 /  / 1 recruited"},
      {messages.heroChanged, R"([2, {"glv": 9, "ee": [-1, 77]}])", ".generalagl.glv=9",
       "1:4 2:9 3:6 /  / 1 recruited"},
      {messages.heroMoved, "[1]", "", "3:6 2:9 /  / 1 recruited"},
      {messages.heroMoved, R"([7, {"rid": 7, "glv": 1}])", "", "3:6 2:9 7:1 /  / 1 recruited"},
      {messages.dismissedHeroChanged, R"([8, {"rid": 8, "glv": 2}])", "", "3:6 2:9 7:1 / 8:2 / 1 recruited"},
      {messages.heroRecruited, "[8]", "", "3:6 2:9 7:1 / 8:2 / 2 recruited"},
      {messages.heroMoved, "[7, null]", "", "3:6 2:9 / 8:2 / 2 recruited"},
      {messages.heroChanged, R"([4, {"glv": 2}])", "", "3:6 2:9 4:2 / 8:2 / 2 recruited"}}},
    {"formation",
     {".formation.df"},
     formation,
     {{messages.formations, R"([{"df": 1, "fl": [[-1], [3, -1, 2]]}])", ".formation.df=1",
       "2 heroes, naked 1, new 0"},
      {messages.heroChanged, R"([3, {"ee": [-1, 5], "glv": 1}])", "", "2 heroes, naked 0, new 1"},
      {messages.formationChanged, "[1, [5, -1, 7, 9]]", "", "3 heroes, naked 0, new 0"},
      {messages.formationChanged, "[1]", "", "3 heroes, naked 0, new 0"},
      {messages.formationChanged, "[2, [5]]", "", "3 heroes, naked 0, new 0"},
      {messages.formationChanged, "[-1, [5]]", "", "3 heroes, naked 0, new 0"}}},
    {"science",
     {".science.scl"},
     [] {
         // The list is indexed by science id, so science 1 has level 4. Id 30 lies past the end of
         // a list of two and reads as level 0.
         ModelScience* science = gameWorld()->getModelScience();
         return formatString("%d %d", science->getScienceLevelListItem(1),
                             science->getScienceLevelListItem(30));
     },
     {{messages.sciences, R"([{"scl": [3, 4]}])", ".science.scl=[3,4]", "4 0"}}},
    {"train",
     {},
     [] {
         // Hero 2 is asked for in each step: his type is 0 while he has no task and 5 once the
         // change adds one. A task is taken out both by an id alone and by an id with null, and
         // the number of places stays 3 throughout.
         ModelTrain* train = gameWorld()->getModelTrain();
         return join(train->getTaskList(),
                     [](const ModelTrainTask& task) { return formatString("%d", task.getHeroId()); }) +
                formatString(" of %d, %d", train->getPositonNum(), train->getTrainHero(2).getTrainType());
     },
     {{messages.trainings, R"([{"pn": 3, "tl": [{"gi": 1, "tt": 4}]}])", "", "1 of 3, 0"},
      {messages.trainingChanged, R"([2, {"gi": 2, "tt": 5}])", "", "1 2 of 3, 5"},
      {messages.training, "[1]", "", "2 of 3, 5"},
      {messages.training, "[2, null]", "", " of 3, 0"}}},
    {"equipment",
     {".equip.mv", ".equipel.lv"},
     items,
     // Purple before white, then who is worn, then by type.
     {{messages.gear,
       R"([{"mv": 60, "el": [{"id": 1, "rid": 5, "lv": 1}, {"id": 2, "rid": 1, "lv": 1, "egn": ""},
                  {"id": 3, "rid": 5, "lv": 1, "egn": "Lu"}, {"id": 4, "rid": 1019, "lv": 1}]}])",
       ".equip.mv=60", "4:1 3:1 2:1 1:1"},
      {messages.gearChanged, R"([3, {"lv": 8, "egn": ""}])", ".equipel.lv=8", "4:1 2:1 3:1 1:1"},
      {messages.moreGear, R"([[{"id": 5, "rid": 1, "lv": 2, "egn": "Lu"}, {"id": 1, "lv": 3}]])",
       ".equipel.lv=3", "4:1 5:1 2:1 3:1 1:1"},
      {messages.moreGear, "[[]]", "", "4:1 5:1 2:1 3:1 1:1"},
      {messages.gearGone, "[4]", "", "5:1 2:1 1:1 3:1"}}},
    {"merchants",
     {".appoint.mil"},
     [] { return formatString("%d", gameWorld()->getModelAppoint()->getMerchantIdListItem(1)); },
     {{messages.merchants, R"([{"mil": [0, 12]}])", ".appoint.mil=[0,12]", "12"},
      {messages.gearChanged, R"([{"mil": []}])", "", "12"}}},
    {"castle",
     {".castle.bl", ".castlebl.lv"},
     [] {
         // Building 9 is looked up by id besides being listed, so a missing one must read as level
         // 0. The change adds it first and raises it afterwards, and only the raise is announced.
         // The answer to raiseBuilding must not be mistaken for a building, and a whole castle
         // with an empty list clears what was there.
         ModelMainCastle* castle = gameWorld()->getModelMainCastle();
         return join(castle->getBuildingList(),
                     [](const ModelBuild& build) {
                         // A question mark would betray a negative cost, which none of the
                         // expected prints contains.
                         return formatString("%d:%d%s", build.getRid(), build.getLv(),
                                             build.getCostSilver() < 0 ? "?" : "");
                     }) +
                formatString(", %d", castle->getBuilding(9).getLv());
     },
     {{messages.castle, R"([{"bl": [{"rid": 0, "lv": 5}, {"rid": 8, "lv": 2}]}])",
       R"(.castle.bl=[{"lv":5,"rid":0},{"lv":2,"rid":8}])", "0:5 8:2, 0"},
      {messages.buildingChanged, R"([9, {"rid": 9, "lv": 1}])", "", "0:5 8:2 9:1, 1"},
      {messages.buildingChanged, R"([9, {"rid": 9, "lv": 2}])", ".castlebl.lv=2", "0:5 8:2 9:2, 2"},
      {messages.raiseBuilding, R"([0, {"rid": 9, "lv": 7}])", "", "0:5 8:2 9:2, 2"},
      {messages.castle, R"([{"bl": []}])", ".castle.bl=[]", ", 0"}}},
    {"cooldowns",
     {},
     shownCooldowns,
     {{messages.cooldowns,
       R"([{"cl": [{"id": 20, "ft": 1000.9, "lc": false}, {"id": 0, "ft": 5, "lc": false}, {"id": 50},
                  {"id": 80}, {"id": 21, "ft": 7, "lc": false}]}])",
       "", "0:5 80:0! 20:1000 21:7 90:0!"},
      {messages.cooldownChanged, R"([{"id": 21, "ft": 2000}])", "", "0:5 80:0! 20:1000 21:2000! 90:0!"},
      {messages.cooldownChanged, R"([{"id": 22, "ft": 1, "lc": false}])", "",
       "0:5 80:0! 20:1000 21:2000! 22:1"}}},
    {"conscription",
     {".conscription.ft", ".conscription.cd"},
     [] {
         // The answer to the order carries "ft" as well, yet the model stays new with 0 times.
         // Only its own message fills it and ends its being new.
         ModelConscription* conscription = gameWorld()->getModelConscription();
         return formatString("%d, new %d", conscription->getfreeConscriptionTimes(), conscription->isNew());
     },
     {{messages.conscript, R"([{"ft": 9}])", "", "0, new 1"},
      {messages.conscription, R"([{"ft": 2}])", ".conscription.ft=2", "2, new 0"}}},
    {"food market",
     {".foodmarket.pr", ".foodmarket.pt"},
     [] { return formatString("%.2f", gameWorld()->getModelFoodMarket()->getcurrentPrice()); },
     {{messages.foodMarket, R"([{"pt": true, "pr": 1.25}])", ".foodmarket.pr=1.25 .foodmarket.pt=true",
       "1.25"}}},
    {"tax",
     {".tax.rt"},
     [] { return formatString("%d", gameWorld()->getModelTax()->getremainTimes()); },
     {{messages.taxes, R"([{"rt": 4}])", ".tax.rt=4", "4"}, {messages.levy, R"([{"rt": 0}])", "", "4"}}},
    {"workshop",
     {".workShop.wl", ".workShop.wlv"},
     [] {
         // Wares are listed by id, 3, 1, 2 becoming 1, 2, 3, while the announcement keeps the
         // order sent. A message with the level alone leaves the wares in place.
         return join(gameWorld()->getModelWorkShop()->getWareList(),
                     [](const ModelWare& ware) { return formatString("%d", ware.getId()); });
     },
     {{messages.workshop, R"([{"wlv": 3, "wl": [{"id": 3}, {"id": 1}, {"id": 2}]}])",
       R"(.workShop.wl=[{"id":3},{"id":1},{"id":2}] .workShop.wlv=3)", "1 2 3"},
      {messages.workshop, R"([{"wlv": 4}])", ".workShop.wlv=4", "1 2 3"}}},
};

} // namespace

// One host serves the whole table, and the scripts run in the order in which they are listed.
TEST(ModelsPlayer, messages) {
    const Host host;
    for (const Script& script : kScripts) play(script);
}

// Takes the same scripts as the test above, so a script added to the table is tried with broken
// messages too.
TEST(ModelsPlayer, brokenMessages) {
    const Host host;
    for (const Script& script : kScripts) spoil(script);
}

// What the models ask for when they are made, each after those that it needs.
TEST(ModelsPlayer, requests) {
    // Not const, unlike in most tests here, because Requests takes it to listen to what is sent.
    Host host;
    Requests requests(host);
    SFGameWorld* world = gameWorld();
    // This first call already causes four requests, for sciences, gear and heroes before the
    // trainings themselves. Moving it down would change the expected order, since a model asks
    // when it is first made, even if another model is what needed it.
    world->getModelTrain();
    world->getModelFormation();
    world->getModelPlayerInfo();
    world->getModelMainCastle();
    world->getModelAppoint();
    world->getModelCD();
    world->getModelConscription();
    world->getModelFoodMarket();
    world->getModelTax();
    world->getModelWorkShop();
    // Each request goes out once and without arguments. Cooldowns, taxes and the workshop are made
    // as well but are not among these ten.
    EXPECT_EQ(requests.get(10), "sciences [] gear [] heroes [] trainings [] formations [] hour [] castle [] "
                                "merchants [] conscription [] foodMarket []");
}

// Without an academy there is none, and no other building stands in for it.
TEST(ModelsPlayer, whatIsUnknownIsNothing) {
    const Host host;
    SFGameWorld* const world = gameWorld();
    // The models have to exist before the messages below arrive, or there would be nobody to take
    // them in. The heroes and the gear come along with getModelTrain.
    ModelWarpath* const campaign = world->getModelWarpath();
    world->getModelTrain();
    world->getModelMainCastle();
    receiveArguments(messages.campaignMap, R"([3, {"mid": 3, "dai": [{"id": 3001}]}])");
    // Hero 3 stands in both lists, so that the lookups among the active and the dismissed heroes
    // each have one to find.
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 3, "glv": 7}], "rdl": [{"rid": 3, "glv": 7}]}])");
    receiveArguments(messages.gear, R"([{"el": [{"id": 3, "lv": 7}]}])");
    receiveArguments(messages.trainings, R"([{"tl": [{"gi": 3, "tt": 7}]}])");
    receiveArguments(messages.castle, R"([{"bl": [{"rid": 3, "lv": 7}]}])");
    // Six lookups by the same id, one for each kind of row: defeated armies on a map, active hero,
    // dismissed hero, gear, training and building. A lookup that fell back on some other row would
    // show a 1 or a 7.
    const auto level = [&](int id) {
        return formatString("%d %d %d %d %d %d", campaign->getMapById(id).getDefeatedArmy().size(),
                            world->getModelGeneral()->getActiveHero(id).getHeroLv(),
                            world->getModelGeneral()->getRecruiteHero(id).getHeroLv(),
                            world->getModelEquipment()->getEquipment(id).getLevel(),
                            world->getModelTrain()->getTrainHero(id).getTrainType(),
                            world->getModelMainCastle()->getBuilding(id).getLv());
    };
    EXPECT_EQ(level(3), "1 7 7 7 7 7");
    // 8 is the academy's id. The negative ids and the two extremes must end in an empty row as
    // well, not in an index out of range.
    for (const int id : {0, -1, 8, INT_MAX, INT_MIN}) EXPECT_EQ(level(id), "0 0 0 0 0 0") << id;

    // Hero 3 does have a table, so of the two sent he alone is left among the rows.
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 3}, {"rid": 987654}]}])"); // no table has him
    EXPECT_EQ(getActiveHeroRows().size(), 1u);
}

// --- figures worked out by hand

// Their numbers read alike one after the other, and once they were stored so.
TEST(ModelsPlayer, eachHasHisOwnSettings) {
    Host host;
    // Becomes another player on another server and reads his chat lines. The key has to be built
    // after both loads, as it depends on the server's id and the player's.
    const auto linesOf = [](int server, int id) {
        ServerConfigInfo::serverData.load(json::parse(formatString(R"({"id": %d})", server)));
        ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
        player->load(json::parse(formatString(R"({"pi": %d})", id)));
        return settings().getString(player->settingKey("CHAT_LINES"));
    };
    // The old kind of key, with both numbers run together: 1 and 11001 give 111001, and so do 11
    // and 1001.
    settings().setString("CHAT_LINES111001", "Hello");
    // The order of these three matters. The first to ask gets the old lines, the second finds
    // nothing though the old key would fit him too, and the first still has his when he comes
    // back.
    EXPECT_EQ(linesOf(1, 11001), "Hello");
    EXPECT_EQ(linesOf(11, 1001), "");
    EXPECT_EQ(linesOf(1, 11001), "Hello");
    // The settings are shared, so nothing may be left for the tests that follow.
    settings().clear();
}

TEST(ModelsPlayer, heroAttributes) {
    const Host host;
    ModelGeneral* general = gameWorld()->getModelGeneral(); // and all that it needs
    Tables tables;
    // These rows stand in for the game's own files, which keeps the sums below independent of its
    // balance.
    tables.add("gen_1.json", R"({"soldierId": 2, "initalSoliderNum": 300, "growth": 20})");
    tables.add("soldier_2.json", R"({"dodgeRate": 0.05, "criticalRate": 0.1})");
    tables.add("eq_10.json", R"({"color": 5, "type": 5, "initialAttributeValue": 100})"); // a tally
    tables.add("eq_11.json", R"({"color": 0, "type": 0, "initialAttributeValue": 40})");  // a weapon

    // The seven places name worn gear by id, with -1 for an empty one. Item 99 doesn't exist and
    // adds nothing, and item 7 is named twice but counts once: twice would add another 60 to the
    // damage.
    const auto load = [general] {
        receiveArguments(messages.heroes,
                         R"([{"agl": [{"rid": 1, "glv": 11, "ee": [7, -1, 99, -1, -1, 8, 7]}]}])");
    };
    load();
    // Points into the list of active heroes, which the next load fills anew. That is why it is
    // fetched again before the second round of checks.
    const ModelHero* hero = &general->getActiveHero(1);
    EXPECT_EQ(hero->getSoldierNumMaxByCaclulateAtts(), 500); // 300 and ten levels of 20
    EXPECT_EQ(hero->getNormalDamage(), 0);
    EXPECT_DOUBLE_EQ(hero->getDodgeRate(), 0.05);

    // Indexed by science id: level 1 for science 0, 2 for 2, 3 for 6, 4 for 11, 5 for 13 and 6 for
    // 22. The levels differ so that each sum shows which of them went into it.
    receiveArguments(messages.sciences,
                     R"([{"scl": [1, 0, 2, 0, 0, 0, 3, 0, 0, 0, 0, 4, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 6]}])");
    receiveArguments(
        messages.gear,
        R"([{"el": [{"id": 7, "rid": 11, "lv": 3, "rf": [[8, 200, -1, 0], [-1, 5], [11, 9], [3, 17]]},
                                        {"id": 8, "rid": 10, "lv": 11}]}])");
    // Attributes are reckoned while a hero is loaded, from the gear and sciences known at that
    // moment. Neither message above reaches back to him.
    EXPECT_EQ(hero->getNormalDamage(), 0); // until he is loaded again
    load();
    hero = &general->getActiveHero(1);
    EXPECT_EQ(hero->getNormalDamage(), 130);                  // 40 + 2 x 10, sciences (1 + 6) x 10
    EXPECT_EQ(hero->getNormalDefence(), 21);                  // 3 x 7
    EXPECT_EQ(hero->getSkillDefence(), 17);                   // washed
    EXPECT_EQ(hero->getStratageDefence(), 40);                // 4 x 10, nothing of the tally
    // 500 + 770 + 120. The tally at level 11 has risen ten times by 67, while the white weapon
    // rises by 10 a level.
    EXPECT_EQ(hero->getSoldierNumMaxByCaclulateAtts(), 1390); // 500, tally 100 + 10 x 67, sciences 20 + 100
    EXPECT_DOUBLE_EQ(hero->getDodgeRate(), 0.07);
    EXPECT_DOUBLE_EQ(hero->getCriticalRate(), 0.1);
}

TEST(ModelsPlayer, calendar) {
    const Host host;
    // The clock stands still from here on and moves only when told, so the time the answer takes
    // is exact.
    clock::stopAt(1000);
    ModelGameInfo* info = gameWorld()->getModelGameInfo();
    const int64_t asked = info->getLoginClientTime();
    clock::advance(4);
    // The answer comes 4 seconds after the asking. Half of that is 2, less one second makes 1, and
    // server time 50000 belongs to that moment.
    receiveArguments(messages.hour, R"([{"lst": 50000, "ost": 50000, "sst": 86400}])");
    EXPECT_EQ(info->getLoginClientTime(), asked + 1); // the middle of the way there and back, less a second
    clock::advance(97);
    // 101 seconds after the asking, 100 of them since the moment that stands for 50000.
    EXPECT_EQ(info->getCurrentServerTime(), 50100);
    clock::stopAt(9000); // somebody has set the device's clock
    // The time since the answer is not measured by the device's clock, so setting that changes
    // nothing.
    EXPECT_EQ(info->getCurrentServerTime(), 50100);
    // 50100 seconds fall on the first of the month, and the 86400 of "sst" move it to the second.
    EXPECT_EQ(info->getCurrentServerTm().day, 2);
    receiveArguments(messages.hour, R"([{"lst": 50200}])"); // unasked: it has come no way that we know
    // Without a way to halve, only the one second is left: 50200 + 1.
    EXPECT_EQ(info->getCurrentServerTime(), 50201);

    const auto dayFromOpening = [](int days) { return 50000 + days * 86400ll; };
    // A day is a season and four days are a year, counted from 500: day 5 is one year and one
    // season on. The day before the opening has season 3 but still the year 500. -2000 days are
    // 500 years back, the year 0, and -2016 are four more, written as 4 B.C.
    constexpr struct {
        int days, year, season;
        const char* era;
    } kDates[] = {{0, 500, 0, "500 A.D. "},
                  {5, 501, 1, "501 A.D. "},
                  {-1, 500, 3, "500 A.D. "},
                  {-2000, 0, 0, "0 A.D. "},
                  {-2016, -4, 0, "4 B.C. "}};
    for (const auto& [days, year, season, era] : kDates) {
        constexpr int64_t kNow = 1'000'000'000;
        // One second less, because an unasked hour adds one. The server's time is then exactly
        // kNow, a whole number of days from the opening.
        receiveArguments(messages.hour,
                         formatString(R"([{"lst": %d, "ost": %d}])", kNow - 1, kNow - days * 86400));
        EXPECT_EQ(info->getOpenServerDates(), days);
        EXPECT_EQ(info->getGameYear(), year);
        EXPECT_EQ(info->getGameSeason(), season);
        EXPECT_EQ(info->getGameYearNew(), era);
    }
    receiveArguments(messages.hour, R"([{"ost": 50000}])");
    EXPECT_EQ(info->getYearName(dayFromOpening(5)), "501 A.D. " + text("ModelGameInfo_Summer"));
    // The name for the day before the opening says spring, though getGameSeason gives 3 for that
    // day.
    EXPECT_EQ(info->getYearName(dayFromOpening(-1)), "500 A.D. " + text("ModelGameInfo_Spring"));
}

TEST(ModelsPlayer, costs) {
    const Host host;
    ModelMainCastle* castle = gameWorld()->getModelMainCastle();
    ModelScience* science = gameWorld()->getModelScience();
    ModelEquipmentModelData* equipment = gameWorld()->getModelEquipment();
    ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    // Only two of the lines are replaced. The others must stay, since the file is replaced as a
    // whole.
    Json::Value parameters = FileHelper::loadJson("buildPar.json"); // with the game's own lines
    parameters["upgrade_silver_par"] = json::parse("[1, 2, 5]");
    parameters["upgrade_time_par"] = json::parse("[1, 2, 3]");
    Tables tables;
    tables.add("buildPar.json", json::write(parameters));

    tables.add("eq_1.json", R"({"name": "Spear", "color": 0, "type": 0})");
    // Level and factor. The price is the factor times 80 for this white weapon, so level 10 costs
    // 960.
    constexpr int kStrengthening[][2] = {{0, 0},    {1, 1},    {10, 12},   {25, 34},  {30, 71},
                                         {40, 123}, {90, 483}, {100, 630}, {120, 971}};
    for (const auto& [level, factor] : kStrengthening) {
        EXPECT_EQ(equipment->getEquipmentRaw(1).getPrice(level), 80 * factor) << level;
    }

    // The multiplicand equals the science's id here, so the id alone picks the rule in the rows
    // below.
    for (const char* kind : {"0", "1", "2", "7"}) {
        tables.add(std::string("sc_") + kind + ".json",
                   std::string(R"({"upgradeCostJunGongBase": 10, "requireLevelMultiplicand": )") + kind +
                       "}");
    }
    // The academy needed is the next level times 1, 2 or 5 for multiplicands 0, 1 and 2: level 4
    // asks for 5, 10 or 25. Merit stops rising at 48800. Multiplicand 7 has no rule for merit and
    // gives minus the base, and a level of -9 costs the base itself.
    constexpr int kSciences[][4] = {// science, level, merit, academy
                                    {0, 0, 10, 1},   {0, 20, 320, 21}, {0, 300, 48800, 301},
                                    {1, 4, 100, 10}, {2, 4, 380, 25},  {2, 50, 48800, 255},
                                    {7, 4, -10, 25}, {0, -9, 10, -8}};
    for (const auto& [id, level, merit, academy] : kSciences) {
        EXPECT_EQ(science->getUpgradeNeedJunGong(id, level), merit) << id << " " << level;
        EXPECT_EQ(science->getUpgradeNeedJjcLevel(id, level), academy) << id << " " << level;
    }

    // The first two rows set the buildings apart. The cost follows the castle, 30 x 2.5 = 75 and 9
    // x 2.5 cut down to 22, and the experience follows the academy, 10 x 60 and 15 x 60. Higher
    // levels earn and cost more per level.
    constexpr int kTraining[][4] = {// castle, academy, cost, experience
                                    {30, 10, 75, 600},      {9, 15, 22, 900},       {16, 16, 40, 1100},
                                    {42, 42, 173, 3840},    {62, 62, 302, 6300},    {82, 82, 469, 9120},
                                    {100, 100, 640, 12000}, {101, 101, 649, 12160}, {150, 150, 1115, 20000}};
    for (const auto& [hall, academy, cost, exp] : kTraining) {
        receiveArguments(
            messages.castle,
            formatString(R"([{"bl": [{"rid": 0, "lv": %d}, {"rid": 8, "lv": %d}]}])", hall, academy));
        EXPECT_EQ(ModelTrain::getCost(), cost) << academy;
        EXPECT_EQ(ModelTrain::getAddExp(), exp) << academy;
    }

    tables.add("build_0.json",
               R"({"upgradeCostSilverBase": 200, "upgradeCostTimeBase": 60, "posX1": 4, "posY1": 5})");
    // The parameters are read at level minus one: level 3 takes the third, 200 x 5 and 60 x 3.
    // Level 0 lies before the first and level 4 past the last, and both cost nothing.
    constexpr int kBuilding[][3] = {{0, 0, 0}, {1, 200, 60}, {3, 1000, 180}, {4, 0, 0}};
    for (const auto& [level, silver, time] : kBuilding) {
        // The body has no id, so the number in front of it decides which building changes.
        receiveArguments(messages.buildingChanged, formatString(R"([0, {"lv": %d}])", level));
        EXPECT_EQ(castle->getBuilding(0).getCostSilver(), silver) << level;
        EXPECT_EQ(castle->getBuilding(0).getCostTime(), time) << level;
    }
    // Kingdom 1 picks the pair of coordinates that ends in 1.
    receiveArguments(messages.player, R"([{"kid": 1}])");
    EXPECT_EQ(castle->getPosition(buildings::Hall), Point(4, 5));

    tables.add("vipconv.json", "[10, 100, 500]");
    // The level is the number of steps reached, and reaching one exactly is enough: 10 is level 1,
    // 499 still level 2. At the top there is no next step, which reads as 0.
    constexpr int kVip[][3] = {
        {0, 0, 10}, {10, 1, 100}, {499, 2, 500}, {500, 3, 0}}; // recharged, level, next
    for (const auto& [gold, level, next] : kVip) {
        receiveArguments(messages.player, formatString(R"([{"rg": %d}])", gold));
        EXPECT_EQ(player->getVipLevel(), level);
        EXPECT_EQ(player->getNextVipGold(), next);
    }
    // The last step reached decides, not the first one missed: 80 misses 100 but reaches 70 in
    // third place, hence 3.
    constexpr int kInNoOrder[] = {50, 100, 70};
    EXPECT_EQ(store::getVipLevel(kInNoOrder, 80), 3);
    EXPECT_EQ(LimitDefine::getVipLevelBuyBuild(0), 3);
    EXPECT_EQ(LimitDefine::getVipLevelBuyBuild(12), 9);
}

TEST(ModelsPlayer, names) {
    const Host host;
    const std::string step = text("ModelHeroRaw_Level");
    // Ten levels make a rank. Level 0 reads like level 1, level 11 begins the second rank, and
    // anything past the fifteenth rank stays at its tenth level.
    EXPECT_EQ(ModelHeroRaw::getLevelName(0), text("ModelHeroRaw_Level1") + "1" + step);
    EXPECT_EQ(ModelHeroRaw::getLevelName(10), text("ModelHeroRaw_Level1") + "10" + step);
    EXPECT_EQ(ModelHeroRaw::getLevelName(11), text("ModelHeroRaw_Level2") + "1" + step);
    EXPECT_EQ(ModelHeroRaw::getLevelName(999), text("ModelHeroRaw_Level15") + "10" + step);

    ModelEquipmentModelData* equipment = gameWorld()->getModelEquipment();
    Tables tables;
    tables.add("eq_1.json", R"({"name": "Spear", "color": 2})");
    // One plain item, one worn by somebody and one with a count of pieces. They share a table row,
    // so what differs in their names comes from the server's data.
    receiveArguments(
        messages.gear,
        R"([{"el": [{"id": 1, "rid": 1}, {"id": 2, "rid": 1, "egn": "Lu"}, {"id": 3, "rid": 1, "pn": 3}]}])");
    EXPECT_EQ(equipment->getEquipment(1).getEquipmentName(), "Spear");
    EXPECT_EQ(equipment->getEquipment(2).getEquipmentName(), "Spear(Lu)");
    EXPECT_EQ(equipment->getEquipment(2).getBtnName(), "Spear\n(Lu)");
    EXPECT_EQ(equipment->getEquipment(3).getEquipmentName(), "Spear" + text("Common_scrap") + "(3/2)");

    // Tables of their own, and ids without a row.
    tables.add("mc_0.json", R"({"name": "first"})");
    tables.add("mc_12.json", R"({"name": "third"})");
    // Several ids share a row: 6 reads the same one as 12, and both 14 and -1 read the first. Id 3
    // finds neither and has an empty name.
    for (const auto& [id, name] :
         {std::pair{12, "third"}, {6, "third"}, {14, "first"}, {-1, "first"}, {3, ""}}) {
        EXPECT_EQ(ModelAppointMerchantRawMgr::shared()->getMerchantRawData(id).getName(), name) << id;
    }
    // Asked before the table is given as well as after, so an early empty answer must not be kept
    // for good.
    EXPECT_TRUE(OfficialDataManager::shared()->getOfficialDataArray().empty());
    tables.add("office.json",
               R"([{"name": "Clerk"}, {"name": "Warden", "addCanRecruitGeneralName": ["A", "B"]}])");
    EXPECT_EQ(OfficialDataManager::shared()->getOfficialData(1).getAddCanRecruitGeneralNameItem(1), "B");
    // Index 2 is one past the last office and gives an empty one.
    EXPECT_EQ(OfficialDataManager::shared()->getOfficialData(2).getName(), "");
}
