// Whatever a lord orders, his game knows what has come of it: what the models hold then is what the server
// says when it is asked anew.
#include "Classes/models/ModelAppoint.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWorkShop.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "practice/parts.h"
#include "practice/world.h"
#include "rules/Messages.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

namespace {

// Starts as an empty array and not as null, so a list without rows compares equal to another one
// without rows and reads as [] in a failure.
template <class List>
Json::Value rows(const List& list) {
    Json::Value rows = Json::arrayValue;
    for (const auto& row : list) rows.append(row.getModelData());
    return rows;
}

// Attributes don't come from the server, so comparing his data alone would miss a hero who wasn't
// reckoned anew after his gear or a science changed.
Json::Value heroes(const ModelList<ModelHero>& list) { // with what is reckoned from his gear and the sciences
    Json::Value heroes = rows(list);
    Json::ArrayIndex i = 0;
    for (const ModelHero& hero : list) {
        // The index keeps step with the list because rows() keeps its order. The new member is
        // null at first and becomes an array with the first value appended.
        Json::Value& values = heroes[i++]["values"];
        for (const double value :
             {double(hero.getNormalDamage()), double(hero.getNormalDefence()), double(hero.getSkillDamage()),
              double(hero.getSkillDefence()), double(hero.getStratageAttack()),
              double(hero.getStratageDefence()), double(hero.getSoldierNumMaxByCaclulateAtts()),
              hero.getCriticalRate(), hero.getDodgeRate(), hero.getBlockRate(), hero.getCounterattackRate()})
            values.append(value);
    }
    return heroes;
}

// By the parts of a player's state. Screens ask for the others themselves.
const std::map<std::string, std::function<std::vector<Json::Value>()>> kHeld = {
    {"playerInfo", [] { return std::vector{gameWorld()->getModelPlayerInfo()->getModelData()}; }},
    {"equip",
     [] {
         // The first piece is the model's own data and the second an object by item id. Without
         // any gear the second stays null, both before and after asking.
         const auto* gear = gameWorld()->getModelEquipment();
         std::vector held = {gear->getModelData(), Json::Value()};
         for (const auto& item : gear->getEquipmentList()) // equal ones in any order
             held[1][std::to_string(item.getId())] = item.getModelData();
         return held;
     }},
    {"appoint", [] { return std::vector{gameWorld()->getModelAppoint()->getModelData()}; }},
    {"shop", [] { return std::vector{gameWorld()->getModelShopModelData()->getModelData()}; }},
    {"science", [] { return std::vector{gameWorld()->getModelScience()->getModelData()}; }},
    {"general",
     [] {
         // Both lists go through heroes(), so the reckoned attributes are compared for the
         // dismissed as well as for the active.
         const auto* general = gameWorld()->getModelGeneral();
         return std::vector{general->getModelData(), heroes(general->getActiveList()),
                            heroes(general->getRecruitedList())};
     }},
    {"formation", [] { return std::vector{gameWorld()->getModelFormation()->getModelData()}; }},
    {"train",
     [] {
         // Keyed by hero, since a task added by a change may stand elsewhere in the list than in a
         // full answer.
         const auto* train = gameWorld()->getModelTrain();
         std::vector held = {train->getModelData(), Json::Value()};
         for (const ModelTrainTask& task : train->getTaskList()) // in any order
             held[1][std::to_string(task.getHeroId())] = task.getModelData();
         return held;
     }},
    {"world",
     [] {
         const auto* world = gameWorld()->getModelWorld();
         return std::vector{world->getModelData(), rows(world->getVisibleCityList())};
     }},
    {"castle",
     [] {
         const auto* castle = gameWorld()->getModelMainCastle();
         return std::vector{castle->getModelData(), rows(castle->getBuildingList())};
     }},
    {"conscription", [] { return std::vector{gameWorld()->getModelConscription()->getModelData()}; }},
    {"foodmarket", [] { return std::vector{gameWorld()->getModelFoodMarket()->getModelData()}; }},
    {"tax", [] { return std::vector{gameWorld()->getModelTax()->getModelData()}; }},
    {"dailyQuest",
     [] {
         const auto* tasks = gameWorld()->getModelDailyQuest();
         return std::vector{tasks->getModelData(), rows(tasks->getCurrentCanChoiceQuestList())};
     }},
    {"legion",
     [] {
         // Both are null for a lord without a legion. That is written as a null value, so the
         // entry has two pieces in either case.
         const LegionInfo* const legion = gameWorld()->getModelLegion()->getMyLegionInfo();
         const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
         return std::vector{legion ? legion->getModelData() : Json::Value(),
                            member ? member->getModelData() : Json::Value()};
     }},
    {"cd",
     [] {
         // One piece for each cooldown, so the number of pieces can itself change with an order.
         // Only the id, the finish and the lock are taken, as the model gives them and not as they
         // were sent.
         std::vector<Json::Value> all;
         for (const auto& cooldown : gameWorld()->getModelCD()->getAllCDList()) {
             Json::Value& shown = all.emplace_back();
             shown.append(cooldown->getID());
             shown.append(cooldown->getFinishTime());
             shown.append(cooldown->getIsCDLocked());
         }
         return all;
     }},
    {"mainQuest", [] { return std::vector{rows(gameWorld()->getModelMainQuest()->getMainQuestList())}; }},
    {"workShop",
     [] {
         const auto* shop = gameWorld()->getModelWorkShop();
         return std::vector{shop->getModelData(), rows(shop->getWareList())};
     }},
    {"mainTarget", [] { return std::vector{gameWorld()->getModelMainTarget()->getModelData()}; }},
    {"throne",
     [] {
         // The contest, its stage, the king and the two princes are separate models, and each is a
         // piece of its own so that a failure shows which one is stale.
         const auto* contest = gameWorld()->getModelKingCompetition();
         return std::vector{contest->getModelData(),
                            contest->getModelKingStage().getModelData(),
                            contest->getking().getModelData(),
                            contest->getprince1().getModelData(),
                            contest->getprince2().getModelData(),
                            rows(contest->getreports())};
     }},
    {"arena",
     [] {
         // The field has to go from the copies, or looking at the enemies would itself make a
         // difference between two snapshots.
         const auto* arena = gameWorld()->getModelArena();
         Json::Value enemies = rows(arena->getEnemies());
         for (Json::Value& enemy : enemies) enemy.removeMember("vi"); // is reckoned when he looks
         return std::vector{arena->getModelData(), enemies, rows(arena->getRecords())};
     }},
};

// H stands for one of his heroes, I for one of his pieces of gear, and N for any number below ten.
constexpr std::pair<RequestId, const char*> kOrders[] = {
    {messages.levy, "[]"},
    {messages.forceLevy, "[]"},
    {messages.settleIncident, "[0]"},
    {messages.conscript, "[50]"},
    {messages.conscriptFreely, "[]"},
    {messages.riseInOffice, "[]"},
    {messages.drawSalary, "[]"},
    {messages.buyOrder, "[]"},
    {messages.raiseBuilding, "[N]"},
    {messages.endCooldown, "[N0]"},
    {messages.addBuilder, "[]"},
    {messages.produce, "[1, true, 0]"},
    {messages.putOn, "[H, I]"},
    {messages.takeOff, "[H, I]"},
    {messages.strengthen, "[I, 100, true]"},
    {messages.weaken, "[I]"},
    {messages.refine, "[I, 0, []]"},
    {messages.decideRefining, "[I, true]"},
    {messages.openAttribute, "[I]"},
    {messages.sellGear, "[[I]]"},
    {messages.buyStorePlace, "[]"},
    {messages.employMerchant, "[1N]"},
    {messages.callMerchant, "[0]"},
    {messages.buyGear, "[500N]"},
    {messages.recruitHero, "[N]"},
    {messages.recruitHero, "[1N]"},
    {messages.dismissHero, "[H]"},
    {messages.lineUp, "[0, [-1, H, -1, -1, -1, -1, -1, -1, -1]]"},
    {messages.chooseFormation, "[N]"},
    {messages.raiseScience, "[N]"},
    {messages.raiseScience, "[1N]"},
    {messages.raiseScience, "[2N]"},
    {messages.train, "[H, 0]"},
    {messages.changeTraining, "[H, 1]"},
    {messages.endTraining, "[H]"},
    {messages.drill, "[H, false]"},
    {messages.buyTrainingPlace, "[]"},
    {messages.rebirth, "[H]"},
    {messages.educate, "[H, 0]"},
    {messages.takeEducation, "[H]"},
    {messages.refuseEducation, "[H]"},
    {messages.inherit, "[H, H, 0, true]"},
    {messages.moveCastle, "[10N]"},
    {messages.invest, "[10N, 1]"},
    {messages.takeFarm, "[N, false]"},
    {messages.leaveFarm, "[N]"},
    {messages.attackArmy, "[5, 600N, false, false]"},
    {messages.acceptDailyQuest, "[0]"},
    {messages.finishDailyQuest, "[0]"},
    {messages.claimDailyQuest, "[0]"},
    {messages.changeDailyQuests, "[]"},
    {messages.claimTarget, "[14N]"},
    {messages.claimQuest, "[22N]"},
    {messages.foundLegion, "[\"Geese\", \"Honk\"]"},
    {messages.raiseEmblem, "[]"},
    {messages.donate, "[N, 5000]"},
    {messages.leaveLegion, "[]"},
    {messages.buyGood, "[5001]"},
    {messages.useGood, "[5001, 1]"},
    {messages.choosePortrait, "[N]"},
    {messages.claimVipBag, "[1, false]"},
};

// A player with means enough for most orders to be worth giving. The constructor brings him into
// the game and has every model in kHeld made, order() gives one order and waits for what follows,
// and ask() fetches the state anew for comparison.
class Commander : public Player {
public:
    explicit Commander(int level) {
        // Has to be set before start(), as it decides the level at which a new lord begins.
        server.setup([=](Json::Value& setup) { setup["newcomersLevel"] = level; });
        start();
        play("Zhao");
        // Only after play() is there a lord in the document to edit. The values are merged in,
        // which keeps the rest of his data, and the game learns of them from the ask() below.
        server.edit([](Json::Value& document) {
            practice::merge(*document["players"].begin(), json::parse(R"({"playerInfo":
                {"gl": 500000, "jg": 900000000, "ww": 900000, "jl": 500, "rg": 2000}})"));
        });
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // no screen needs to follow
        // The results are thrown away. A model that didn't exist yet would miss the changes after
        // an order and be made only by the later look, with fresh data, and so hide a mistake.
        for (const auto& [part, hold] : kHeld) hold(); // each model asks when it is made
        ask();
    }

    // The requests go out one after another without waiting, and hearOut() then takes in the
    // answers together. Nothing may be compared before that.
    void ask() { // all parts anew
        for (const practice::Part& part : practice::parts())
            SFGameSimulator::shared()->sendActionRequestWithoutWaiting(part.request);
        hearOut();
    }

    // Works on its own copy of the arguments and returns them filled in, behind the number of the
    // order, so that a failure names exactly what was sent.
    std::string order(RequestId order, std::string arguments) { // what he has said
        const auto replace = [&](char letter, const std::function<int()>& value) {
            for (size_t at; (at = arguments.find(letter)) != arguments.npos;)
                arguments.replace(at, 1, std::to_string(value()));
        };
        // The list must not be empty, as the remainder by its size is taken.
        const auto any = [this](const Json::Value& list) {
            return list[Json::ArrayIndex(luck_() % list.size())];
        };
        replace('H', [&] { return any(has("general", "agl"))["rid"].asInt(); });
        replace('I', [&] { return any(has("equip", "el"))["id"].asInt(); });
        // One digit, which also completes longer ids: 600N becomes 6000 to 6009.
        replace('N', [&] { return int(luck_() % 10); });
        SFGameSimulator::shared()->sendActionRequest(
            make_protocol_msg::fromArguments(int(order), json::parse(arguments)), false);
        // The answer and the changes that come with it have to be in before the caller looks at
        // the models.
        hearOut();
        return std::to_string(int(order)) + arguments;
    }

private:
    // A fixed seed gives the same draws on each run, so a failing order can be repeated.
    std::mt19937 luck_{7};
};

} // namespace

// The answer was lost, or the server couldn't tell. He needn't begin anew for it.
TEST(ModelsTruth, comesLaterWhenTheFirstAnswerDoesNot) {
    // A server that doesn't answer and one that answers with a failure must both be survived, each
    // by a fresh player.
    for (const practice::Fault fault : {practice::Fault::Hanging, practice::Fault::Failing}) {
        Player player;
        player.start();
        player.play("Zhao");
        // The first call makes the model, which sends the request. Later calls only look.
        const auto merchants = [] { return gameWorld()->getModelAppoint()->getMerchantIdList().size(); };
        // Set before the model is made, or the first request would already succeed.
        player.server.fail(messages.merchants, fault);
        merchants();
        player.pass(1);
        EXPECT_TRUE(player.patiently([&] { return !player.isBusy(); }));
        // The wait is over and nothing has come, so the list is empty and the game goes on.
        EXPECT_EQ(merchants(), 0u);
        player.server.fail(messages.merchants, practice::Fault::None);
        // Nobody logs in again or makes the model anew. Looking again and again has to be enough
        // for the merchants to arrive.
        EXPECT_TRUE(player.patiently([&] { return merchants() > 0; }));
    }
}

TEST(ModelsTruth, holdsAfterEachOrder) {
    // The orders are given in their listed order, so later ones can build on earlier ones, such as
    // a legion that is founded, donated to and left. Further rounds meet a changed state and draw
    // other numbers.
    constexpr int kRounds = 3;
    Commander lord(60);
    // Copies everything by value, so a snapshot stays as it is while the models move on.
    const auto holdAll = [] {
        std::map<std::string, std::vector<Json::Value>> held;
        for (const auto& [part, hold] : kHeld) held[part] = hold();
        return held;
    };
    int changes = 0;
    for (int i = 0; i < kRounds * int(std::size(kOrders)); ++i) {
        const auto& [order, arguments] = kOrders[size_t(i) % std::size(kOrders)];
        const auto before = holdAll();
        const std::string given = lord.order(order, arguments);
        // What the models made of the answer alone. It must be taken before ask(), which would
        // overwrite any mistake.
        const auto held = holdAll();
        // Adds one if the order changed anything at all.
        changes += held != before;
        lord.ask();
        for (const auto& [part, now] : holdAll()) {
            const std::vector<Json::Value>& known = held.at(part);
            // Stops the test here, since the loop below uses the same index for both lists. A
            // cooldown known to one side only would end it this way.
            ASSERT_EQ(known.size(), now.size()) << part << " after " << given;
            for (size_t piece = 0; piece < now.size(); ++piece) {
                // Compared as text, so a failure prints both states to read side by side.
                EXPECT_EQ(practice::writeJson(known[piece]), practice::writeJson(now[piece]))
                    << part << " after " << given;
            }
        }
    }
    // A refused order changes nothing and passes the comparison without proving anything. More
    // than 60 of them must have had an effect.
    EXPECT_GT(changes, 60) << "too many orders are refused";
}
