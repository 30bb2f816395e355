// What the game advises after a defeat is tried here: a lord does it, and fights the same foe again, with
// other luck.
#include "Classes/CommonFunction.h"
#include "Classes/advice/FightAdvice.h"
#include "Classes/advice/FightReasons.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/OrderParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/StepSearch.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightResult.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Scout.h"
#include "practice/battles.h"
#include "practice/gear.h"
#include "practice/grown.h"
#include "practice/heroes.h"
#include "rules/battle/FightRanks.h"
#include "tests/battlefield.h"
#include "tests/models.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

constexpr int kLiaoHua = 2, kZhouCang = 15, kHuaTuo = 26;

// A lord of the practice server, of whom the game knows all that advice depends on.
class Loser {
public:
    Loser() : world_({.seed = 7}), lord_(join()) {}
    explicit Loser(const Json::Value& state) : world_({.seed = 7}), lord_(join(state)) {} // who has played
    practice::Player& get() { return lord_; }
    practice::Player* operator->() { return &lord_; }
    Stage& stage() { return field_.stage; }
    Json::Value& places() {
        Json::Value& formations = lord_.state["formation"];
        return formations["fl"][formations["df"].asInt()];
    }
    void command(int hero, int place, int level = 10) { // below 0: he sits at home
        Json::Value one = practice::newHero(world_, hero);
        one["glv"] = level;
        one["scn"] = 100'000;
        lord_.state["general"]["agl"].append(one);
        if (place >= 0) places()[place] = hero;
    }
    void meet(const std::vector<int>& heroes, int more = 0) { // as many as win most of the time, and more
        constexpr int kSeldom = 30;
        int percent = 5;
        const auto gather = [&] { foe_ = practice::armyOf(world_, "Gan Ning", 10, heroes, percent); };
        do percent += 5, gather();
        while (victories() > kSeldom);
        percent += percent * more / 100;
        gather();
    }

    void readsBefore(int ofTen) { ofTen_ = ofTen; } // how often he would win

    // Where an army that has won again and again is thinner than before.
    void holdOutOnTheWay() {
        isOnTheWay_ = true;
        for (practice::Troop& troop : foe_.troops) troop.soldiers = troop.soldiers * 82 / 100;
    }

    bool meetOnTheWay(int ahead) { // of the armies on the way; false when there are none on the first maps
        for (int map = 0; map < 3; ++map) {
            for (const Json::Value& army : lord_.table("wm_" + std::to_string(map))["armyDatas"]) {
                if (army["type"] == practice::kLegion || lord_.hasBeaten(army["id"].asInt())) continue;
                if (ahead--) continue;
                foe_ = practice::armyOnTheWay(world_, army);
                row_ = army;
                isOnTheWay_ = true;
                for (Json::Value& hero : lord_.state["general"]["agl"]) hero["scn"] = 100'000; // fresh troops
                return true;
            }
        }
        return false;
    }

    int getFeared() const { return row_["fears"].asInt(); } // by those on the way

    void meetMore(int seldom) { // until he wins no more often, in percent
        while (victories() > seldom) {
            for (practice::Troop& troop : foe_.troops)
                troop.mostSoldiers = troop.soldiers = troop.mostSoldiers * 5 / 4 + 1;
        }
    }

    std::unique_ptr<FightAdvice> lose(const std::function<void()>& whileSought = {}) {
        tellGame();
        for (uint32_t fate = 1; fate < 500; ++fate) {
            practice::Battle battle = fight(fate);
            battle.report["tp"] = isOnTheWay_ ? 0 : 1;
            FightDuel duel;
            if (battle.grade > 0 || !duel.init(battle.report, fightTables())) continue;
            duel = getNextTry(duel);
            for (practice::Troop& troop : foe_.troops)
                troop.soldiers = duel.armies[1].troops[size_t(troop.place)].soldiers;
            duel.init(battle.report, fightTables());
            if (ofTen_) {
                KnownBattles::Tried tried{duel.armies[0], {.fights = 10, .won = ofTen_}};
                KnownBattles::shared()->keep(KnownBattles::numbersOf(duel), "Gan Ning", tried);
            }
            std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
            advice->update();
            if (whileSought) whileSought();
            for (int i = 0; i < 1000 && !advice->isReady(); ++i) advice->update();
            EXPECT_TRUE(advice->isReady());
            return advice;
        }
        ADD_FAILURE() << "he always wins";
        return nullptr;
    }
    std::string thinkAgain() { // what he reads when he comes back from a step of it
        tellGame();
        FightDuel next;
        Json::Value report = fight(1).report;
        report["tp"] = 0;
        EXPECT_TRUE(next.init(report, fightTables()));
        FightAdvice advice(next, 0, FightAdvice::SecondThought);
        for (int i = 0; i < 2000 && !advice.isReady(); ++i) advice.update();
        EXPECT_TRUE(advice.isReady());
        return advice.getWords();
    }
    FightDuel lookAhead() {
        tellGame();
        FightDuel next;
        EXPECT_TRUE(next.init(fight(1).report, fightTables()));
        next.armies[0] = fightideas::lineUp(next, gameWorld()->getModelFormation()->getDefaultFormation());
        return next;
    }
    bool isForeseen() { // in the very numbers by which the server decides
        tellGame();
        FightDuel next;
        EXPECT_TRUE(next.init(fight(1).report, fightTables()));
        return KnownBattles::numbersOf(next) == KnownBattles::numbersOf(lookAhead());
    }
    void emptyStore() { // of what nobody wears
        Json::Value worn = Json::arrayValue;
        for (const Json::Value& item : lord_.state["equip"]["el"]) {
            for (const Json::Value& hero : lord_.state["general"]["agl"]) {
                if (std::ranges::count(hero["ee"], item["id"])) worn.append(item);
            }
        }
        lord_.state["equip"]["el"] = worn;
    }
    void standBadly() {             // the last of his heroes have come, and in the order of the list
        constexpr int kSeldom = 10; // victories of a hundred
        lord_.info["sl"] = 1'000'000;
        emptyStore();
        std::vector<int> all;
        for (const Json::Value& hero : lord_.state["general"]["agl"]) all.push_back(hero["rid"].asInt());
        ASSERT_TRUE(meetOnTheWay(2));
        for (Json::Value& place : places()) {
            if (place.asInt() < 0) continue;
            place = all.back();
            all.pop_back();
        }
        meetMore(kSeldom);
    }
    StepSearch choose() { // a single step, before he fights
        StepSearch search(lookAhead());
        while (search.goOn()) {
        }
        return search;
    }
    // Does what it says, as somebody who reads it: no more, and nothing that it only means.
    void follow(const FightAdvice& advice) {
        const auto isWhole = [](const Advice& step) {
            return step.words.find("stand so: ") != std::string::npos;
        };
        const bool isWholeOrder = std::ranges::any_of(advice.getSteps(), isWhole);
        for (const Advice& step : advice.getSteps()) {
            if (isWholeOrder && (isWhole(step) || step.remedy == Remedy::Reserve)) continue;
            follow(step);
            tellGame();
        }
        if (isWholeOrder) standAsAdvised(advice);
    }
    void standAsAdvised(const FightAdvice& advice) { // a tap under Formation
        if (const int other = advice.getBetterFormation(); other >= 0) lord_.state["formation"]["df"] = other;
        standAs(advice.getBetterArmy());
    }
    void standAs(const FightArmy& army) {
        for (const FightTroop& troop : army.troops)
            places()[Json::ArrayIndex(&troop - army.troops.data())] = troop.fid < 0 ? -1 : troop.gid;
        for (Json::Value& hero : lord_.state["general"]["agl"]) hero["scn"] = 100'000;
        tellGame();
    }
    void follow(const Advice& step) {
        const Remedy remedy = step.remedy;
        words_ = step.words;
        Json::Value& heroes = lord_.state["general"]["agl"];
        std::vector<Json::ArrayIndex> stand, free, home; // places, and heroes
        for (Json::ArrayIndex place = 0; place < places().size(); ++place) {
            if (places()[place] >= 0 && speaksOf("gen_", places()[place].asInt())) stand.push_back(place);
            constexpr const char* kRanks[] = {"in front, ", "in the middle, ", "at the back, "};
            const bool isMeant = remedy != Remedy::Places || words_.find(kRanks[place / 3]) != words_.npos;
            if (isMeant && gameWorld()->getModelFormation()->isFree(int(place))) free.push_back(place);
        }
        for (Json::ArrayIndex i = 0; i < heroes.size(); ++i) {
            const Json::Value& id = heroes[i]["rid"];
            if (!std::ranges::count(places(), id) && speaksOf("gen_", id.asInt())) home.push_back(i);
        }
        if (remedy == Remedy::Places) {
            ASSERT_TRUE(stand.size() == 2 || (stand.size() == 1 && !free.empty())) << words_;
            std::swap(places()[stand[0]], places()[stand.size() > 1 ? stand[1] : free[0]]);
        } else if (remedy == Remedy::Reserve) {
            places()[stand.empty() ? free.at(0) : stand[0]] = heroes[home.at(0)]["rid"];
        } else if (remedy == Remedy::Recruit) {
            command(recruit(), free.empty() ? -1 : int(free[0]), 1);
        } else if (remedy == Remedy::Formation || remedy == Remedy::Academy) {
            if (remedy == Remedy::Academy)
                lord_.findBuilding(buildings::Academy)->operator[]("lv") = readLevel();
            if (words_.find("Study") == words_.npos) return; // the drills come next
            words_ = words_.substr(words_.find("Study"));
            lord_.state["science"]["scl"][1] = readLevel();
            const int hero = home.empty() ? recruit() : heroes[home[0]]["rid"].asInt();
            if (home.empty()) command(hero, -1, 1);
            for (int place = 0; place < ModelFormationDefine::PLACES; ++place) {
                if (places()[place] < 0 && ModelFormationDefine::isOpen(0, place, readLevel()))
                    places()[place] = hero;
            }
        } else if (remedy == Remedy::Gear) {
            if (words_.starts_with("Your heroes")) return dress();
            for (Json::Value& hero : heroes) {
                if (speaksOf("gen_", hero["rid"].asInt())) dress(hero["rid"].asInt());
            }
        } else if (remedy == Remedy::Shop) {
            buy();
            dress(hero()["rid"].asInt());
        } else if (remedy == Remedy::Levels) {
            for (Json::Value& hero : heroes) {
                const size_t name = words_.find(nameOf(hero["rid"].asInt()));
                if (name != words_.npos) hero["glv"] = readLevel(name);
            }
        } else if (remedy == Remedy::Smiths) {
            for (Json::Value& item : lord_.state["equip"]["el"]) {
                const bool isMeant =
                    words_.find("all that") != words_.npos || speaksOf("eq_", item["rid"].asInt());
                if (isMeant && std::ranges::count(hero()["ee"], item["id"]))
                    item["lv"] = std::max(item["lv"].asInt(), readLevel());
            }
        } else if (remedy == Remedy::Science) {
            for (int id = 0; id < 31; ++id) {
                if (speaksOf("sc_", id)) lord_.state["science"]["scl"][id] = readLevel();
            }
        } else if (remedy == Remedy::Barracks) {
            lord_.findBuilding(buildings::Barracks)->operator[]("lv") = readLevel();
        } else if (remedy == Remedy::FearedArmoury || remedy == Remedy::FearedAcademy) {
            lord_.findBuilding(getFeared())->operator[]("lv") = readLevel();
        }
        for (Json::Value& hero : heroes) hero["scn"] = 100'000; // from the barracks
    }
    double chance() { // with dice that nobody has seen
        constexpr int kFights = 150;
        practice::settleHeroes(lord_);
        int won = 0;
        for (int i = 0; i < kFights; ++i) won += fight(0).grade > 0;
        return double(won) / kFights;
    }
    int victories() { // of a hundred
        practice::settleHeroes(lord_);
        int won = 0;
        for (uint32_t fate = 1001; fate <= 1100; ++fate) won += fight(fate).grade > 0;
        return won;
    }

private:
    practice::Player join(Json::Value state) {
        constexpr int kId = 1001;
        state["playerInfo"]["nn"] = "Zhang Liao";
        world_.document["players"][std::to_string(kId)] = state;
        return {world_, kId};
    }
    bool speaksOf(const char* table, int id) {
        const std::string name = world_.table(table + std::to_string(id))["name"].asString();
        return !name.empty() && words_.find(name) != words_.npos;
    }
    std::string nameOf(int hero) { return world_.table("gen_" + std::to_string(hero))["name"].asString(); }
    int readLevel(size_t from = 0) { return std::atoi(words_.c_str() + words_.find("level ", from) + 6); }
    Json::Value& hero() { // of whom it speaks
        Json::Value& heroes = lord_.state["general"]["agl"];
        for (Json::Value& hero : heroes) {
            if (speaksOf("gen_", hero["rid"].asInt())) return hero;
        }
        return heroes[0];
    }
    int recruit() {
        for (const Json::Value& id : lord_.state["general"]["crl"]) {
            if (speaksOf("gen_", id.asInt())) return id.asInt();
        }
        ADD_FAILURE() << words_;
        return -1;
    }
    void buy() {
        int pieces = 0, gold = 0;
        if (const size_t from = words_.find("sells "); from != words_.npos)
            std::sscanf(words_.c_str() + from, "sells %d pieces that fit, at %d gold", &pieces, &gold);
        for (int slot = 0; pieces > 0 && slot < ModelEquipmentDefine::TYPE_COUNT; ++slot) {
            if (!hero()["ee"][slot].isNull() && hero()["ee"][slot].asInt() >= 0) continue;
            const ModelEquipmentRawData* best = nullptr;
            for (const ModelShopItemData& good : gameWorld()->getModelShopModelData()->getVisibleShopItemList(
                     gameWorld()->getModelPlayerInfo()->getLevel())) {
                const ModelEquipmentRawData& row = good.getShopItemRawData().getEquipmentRawData();
                if (row.getType() != slot || row.getBuyPrice() > gold ||
                    row.getRequireLevel() > hero()["glv"].asInt())
                    continue;
                if (!best || row.getInitialAttributeValue() > best->getInitialAttributeValue()) best = &row;
            }
            if (!best) continue;
            --pieces;
            gold -= best->getBuyPrice();
            lord_.state["equip"]["el"].append(
                json::parse(formatString(R"({"id": %d, "rid": %d, "lv": 1})", 990 + slot, best->getId())));
        }
        for (int id = 1; id < 30; ++id) {
            if (speaksOf("eq_", id))
                lord_.state["equip"]["el"].append(
                    json::parse(formatString(R"({"id": 999, "rid": %d, "lv": 1})", id)));
        }
    }
    void dress(int only = 0) { // one of his heroes or all, as one tap does
        for (;;) {
            tellGame();
            const GearMove move = findGearMove(only);
            if (!move) return;
            const auto& gear = gameWorld()->getModelEquipment()->getEquipmentList();
            const ModelEquipmentData& piece = gear.get(move.piece);
            for (Json::Value& hero : lord_.state["general"]["agl"]) {
                if (hero["rid"].asInt() != move.hero) continue;
                Json::Value& slot = hero["ee"][piece.getEquipmentRawData().getType()];
                if (const ModelEquipmentData* const worn = gear.find(slot.asInt())) {
                    const auto asPiece = [](const ModelEquipmentData& item) {
                        const ModelEquipmentRawData& row = item.getEquipmentRawData();
                        return ModelEquipmentDefine::Piece{row.getColor(), row.getType(),
                                                           row.getInitialAttributeValue(), item.getLevel()};
                    };
                    ModelEquipmentDefine::Piece before = asPiece(*worn), next = asPiece(piece);
                    ModelEquipmentDefine::exchangeLevels(before, next);
                    practice::findItem(lord_, worn->getId())->level = before.level;
                    practice::findItem(lord_, piece.getId())->level = next.level;
                }
                for (Json::Value& item : lord_.state["equip"]["el"]) { // whose they are now
                    if (item["id"] == slot) item["egn"] = "";
                    if (item["id"] == move.piece) item["egn"] = nameOf(move.hero);
                }
                slot = move.piece;
            }
        }
    }
    practice::Player join() {
        Json::Value state = practice::newPlayer(world_, 1001, "Zhang Liao");
        state["general"]["agl"] = state["general"]["crl"] = Json::arrayValue;
        state["castle"]["bl"] =
            json::parse(R"([{"rid": 0, "lv": 10}, {"rid": 2, "lv": 10}, {"rid": 6, "lv": 10}])");
        state["science"]["scl"][1] = 2; // three places
        state["equip"]["el"] = Json::arrayValue;
        state["playerInfo"]["gl"] = 0;
        return join(state);
    }
    practice::Battle fight(uint32_t fate) {
        const practice::Army own = practice::armyAgainst(lord_, practice::armyOf(lord_), row_);
        return practice::fight(world_, own, foe_, false, fate);
    }
    void tellGame() {
        const Json::Value& all = lord_.state;
        gameWorld()->getModelPlayerInfo()->load(lord_.info.json);
        gameWorld()->getModelMainCastle()->load(all["castle"]);
        gameWorld()->getModelScience()->load(all["science"]);
        gameWorld()->getModelEquipment()->load(all["equip"]);
        gameWorld()->getModelGeneral()->load(all["general"]);
        gameWorld()->getModelFormation()->load(all["formation"]);
        gameWorld()->getModelTrain()->load(all["train"]);
        gameWorld()->getModelTrain()->setModifty();
    }

    Battlefield field_;
    practice::World world_;
    practice::Player lord_;
    practice::Army foe_;
    Json::Value row_ = Json::objectValue; // of the army on the way
    bool isOnTheWay_ = false;
    int ofTen_ = 0;
    std::string words_; // of the advice that he follows
};

Json::Value grownTo(int level) { // a lord who has come so far
    constexpr int kId = 1001;
    practice::World world({.seed = 7});
    world.document["players"][std::to_string(kId)] = practice::newPlayer(world, kId, "Zhang Liao");
    practice::Player lord(world, kId);
    practice::grow(lord, level);
    return lord.state;
}

// Reads how a battle would go. While he hears how some of the trials went, or all, men join him.
class Reader : public Node {
public:
    bool init(const FightDuel& duel, bool isAtTheEnd) {
        battle_ = std::make_shared<const FightDuel>(duel);
        isAtTheEnd_ = isAtTheEnd;
        addChild(outlook.get());
        outlook->onTold({this, &Reader::hear});
        show();
        return true;
    }
    std::optional<Prospect> recall() const { return outlook->recall(battle_, places_); }
    const Ref<Outlook> outlook = Outlook::create();

private:
    void show() { outlook->show(battle_, places_, {kZhouCang, -1, -1, -1, kLiaoHua}); }
    void hear() {
        if (hasMen_ || outlook->isExact() != isAtTheEnd_) return;
        hasMen_ = true;
        gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"sn": 100000})"));
        show();
    }
    ModelFormation::Battle battle_;
    const ModelFormation::Places places_ = gameWorld()->getModelFormation()->getDefaultFormation();
    bool isAtTheEnd_ = false, hasMen_ = false;
};

} // namespace

// And what can't be done just then isn't advised.
TEST(BattleAdvice, RaisesTheChance) {
    const auto standAlone = [](Loser& lord, int level = 10) {
        lord.command(kLiaoHua, 1, level);
        lord.meet({11});
    };
    const auto study = [](Loser& lord) {
        lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 10})"));
        lord->info["gs"] = 1000;
        lord->info["jg"] = 2000;
    };
    const auto leaveTwoPlaces = [](Loser& lord) {
        for (const auto& [science, level] : {std::pair(1, 1), {3, 0}, {14, 0}}) // no other formation either
            lord->state["science"]["scl"][science] = level;
    };
    const struct {
        Remedy remedy;
        std::function<void(Loser&)> stand, prevent = {};
    } cases[] = {
        {Remedy::Places,
         [](Loser& lord) {
             lord.command(kHuaTuo, 1);
             lord.command(kLiaoHua, 4);
             lord.command(kZhouCang, 3);
             lord.meet({11, 2, 15});
         }},
        {Remedy::Reserve,
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord.command(kZhouCang, -1);
             lord.meet({11, 2});
         },
         [](Loser& lord) { lord->state["general"]["agl"].resize(1); }},
        {Remedy::Recruit,
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["general"]["crl"].append(kZhouCang);
             lord->info["gs"] = 1000;
             lord->info["sl"] = 30'000;
             lord.meet({11, 2});
         },
         [](Loser& lord) { lord->info["sl"] = 20'000; }},
        {Remedy::Soldiers,
         [](Loser& lord) {
             lord.command(kLiaoHua, 1);
             lord->state["general"]["agl"][0]["scn"] = 150;
             lord.meet({11});
         },
         [](Loser& lord) { lord->info["sn"] = lord->info["fd"] = 0; }},
        {Remedy::Gear,
         [&](Loser& lord) {
             lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 10, "rf": []}])");
             standAlone(lord);
         },
         [](Loser& lord) { lord->state["equip"]["el"][0]["rid"] = 1013; }}, // a master's sword
        {Remedy::Shop,
         [&](Loser& lord) {
             lord->info["gl"] = 30;
             standAlone(lord);
         },
         [](Loser& lord) { lord->info["gl"] = 3; }},
        {Remedy::Smiths,
         [&](Loser& lord) {
             lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 1, "rf": []}])");
             lord->info["sl"] = 100'000;
             lord->state["castle"]["bl"][1]["lv"] = 10;
             lord.command(kLiaoHua, 1);
             lord->state["general"]["agl"][0]["ee"][0] = 5;
             lord.meet({11});
         },
         [](Loser& lord) { lord->info["sl"] = 10; }},
        {Remedy::Levels,
         [&](Loser& lord) {
             lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 5})"));
             lord->info["jg"] = 1000;
             standAlone(lord, 2);
         },
         [](Loser& lord) { lord->state["train"]["pn"] = 0; }},
        {Remedy::Academy, // the drills that follow are worth more then
         [&](Loser& lord) {
             lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 1})"));
             lord->info["gs"] = 1000;
             lord->info["jg"] = 200;
             lord->info["sl"] = 20'000;
             standAlone(lord, 2);
         },
         [](Loser& lord) { lord->info["sl"] = 0; }},
        {Remedy::Science,
         [&](Loser& lord) {
             study(lord);
             standAlone(lord);
         },
         [](Loser& lord) { lord->info["jg"] = 5; }},
        {Remedy::Formation,
         [&](Loser& lord) {
             study(lord);
             lord->info["jg"] = 60;
             leaveTwoPlaces(lord);
             lord.command(kZhouCang, 1);
             lord.command(kLiaoHua, 3);
             lord.command(kHuaTuo, -1);
             lord.meet({11, 2, 15});
         },
         [](Loser& lord) { lord->info["jg"] = 5; }},
        {Remedy::Academy,
         [&](Loser& lord) {
             study(lord);
             lord->state["castle"]["bl"][3]["lv"] = 1;
             lord->info["jg"] = 60;
             lord->info["sl"] = 1'000'000;
             leaveTwoPlaces(lord);
             lord->state["castle"]["bl"][1]["lv"] = 10;
             lord.command(kZhouCang, 1);
             lord.command(kLiaoHua, 3);
             lord.command(kHuaTuo, -1);
             lord.meet({11, 2, 15});
         },
         [](Loser& lord) { lord->info["sl"] = 10; }},
        {Remedy::Barracks,
         [&](Loser& lord) {
             lord->state["castle"]["bl"][1]["lv"] = 1;
             lord->info["sl"] = 10'000'000;
             standAlone(lord);
         },
         [](Loser& lord) { lord->info["sl"] = 0; }},
    };
    for (const auto& [remedy, stand, prevent] : cases) {
        SCOPED_TRACE(rowOf(remedy).name);
        Loser lord;
        stand(lord);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const int before = lord.victories();
        lord.follow(*advice);
        const int after = lord.victories();
        ASSERT_FALSE(advice->getSteps().empty());
        EXPECT_EQ(advice->getSteps()[0].remedy, remedy) << advice->getWords();
        EXPECT_GT(after, before + 10) << advice->getWords();

        if (!prevent) continue;
        Loser other;
        stand(other);
        prevent(other);
        EXPECT_FALSE(other.lose()->getCounsel().names(remedy));
    }
}

// Whoever has left the battle may change his army before the generals have found out anything.
TEST(BattleAdvice, IsSilentWhenTheArmyIsAnotherOneMeanwhile) {
    Loser lord;
    lord.command(kHuaTuo, 1);
    lord.command(kLiaoHua, 4);
    lord.command(kZhouCang, 3);
    lord.meet({11, 2, 15});
    const std::unique_ptr<FightAdvice> advice = lord.lose([] {
        gameWorld()->getModelFormation()->load(
            json::parse(R"({"df": 0, "fl": [[-1, 2, -1, 15, 26, -1, -1, -1, -1]]})"));
    });
    EXPECT_TRUE(advice->getWords().empty()) << advice->getWords();
    EXPECT_TRUE(advice->getSteps().empty());
}

// The stronger the foe, the more has to be done. Where that isn't enough, nobody is sent to his defeat.
TEST(BattleAdvice, LeadsToVictoryOrElsewhere) {
    size_t most = 0;
    int sentElsewhere = 0;
    std::string story;
    for (const int more : {0, 25, 50, 80, 120, 400}) {
        Loser lord;
        lord->state["castle"]["bl"] = json::parse(
            R"([{"rid": 0, "lv": 10}, {"rid": 2, "lv": 6}, {"rid": 6, "lv": 10}, {"rid": 8, "lv": 5}])");
        lord->state["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 10, "rf": []}])");
        lord->info["sl"] = 20'000;
        lord->info["jg"] = 400;
        lord->info["gs"] = 1000;
        lord.command(kLiaoHua, 1, 3);
        lord.command(kHuaTuo, 4, 3);
        lord.meet({11, 2, 15}, more);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const std::string& words = advice->getWords();
        story += formatString("%d: %s\n", more, words);
        const size_t promise = words.find("Then you win ");
        if (promise == words.npos) {
            ++sentElsewhere;
            continue;
        }
        const int said = std::atoi(words.c_str() + promise + 13);
        EXPECT_GE(said, 6) << words;
        lord.follow(*advice);
        EXPECT_GT(lord.victories(), 10 * said - 20) << words;
        most = std::max(most, advice->getSteps().size());
    }
    EXPECT_GE(most, 2) << story;
    EXPECT_GE(sentElsewhere, 1) << story;
}

// None can rise above his lord, so one of them can't use all lessons.
TEST(BattleAdvice, DrillsAllWhoFight) {
    Loser lord;
    lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 60})"));
    lord->info["jg"] = 100'000;
    lord.command(kLiaoHua, 1, 4);
    lord.command(kZhouCang, 3, 4);
    lord.meet({11}, 20);
    const std::unique_ptr<FightAdvice> advice = lord.lose();
    const auto isMeant = [](const Advice& step) {
        return step.words.starts_with("Train them all, and drill them: Liao Hua up to level ");
    };
    EXPECT_TRUE(std::ranges::any_of(advice->getSteps(), isMeant)) << advice->getWords();
}

TEST(BattleAdvice, NamesTheFreePlaceBeforeAllOtherCauses) {
    Loser lord;
    lord.command(kLiaoHua, 1);
    lord.command(kZhouCang, -1);
    lord.meet({11, 2});
    EXPECT_EQ(lord.lose()->getCause(), "Zhou Cang sits at home, though your formation has a free place.");
    lord->state["general"]["agl"].resize(1);
    EXPECT_EQ(lord.lose()->getCause().find("at home"), std::string::npos);
}

TEST(BattleAdvice, IsForWhoeverHasLost) {
    const struct {
        const char *what, *attacker, *defender;
        bool isWon, isAdvised;
    } cases[] = {{"he has won", "Zhang Liao", "Gan Ning", true, false},
                 {"he has lost", "Zhang Liao", "Gan Ning", false, true},
                 {"others have fought", "Xu Huang", "Gan Ning", false, false},
                 {"he has held his castle", "Gan Ning", "Zhang Liao", false, false},
                 {"he has not", "Gan Ning", "Zhang Liao", true, true}};
    Battlefield field;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao", "lv": 5})"));
    Json::Value report = reportOf({.attackers = {1}, .defenders = {1}});
    FightDuel duel;
    for (const auto& [what, attacker, defender, isWon, isAdvised] : cases) {
        report["aad"]["nam"] = attacker;
        report["dad"]["nam"] = defender;
        report["al"] = isWon ? 0 : 1'000'000;
        report["dl"] = isWon ? 1'000'000 : 0;
        ASSERT_TRUE(duel.init(report, fightTables()));
        EXPECT_EQ(FightAdvice::create(duel) != nullptr, isAdvised) << what;
    }

    // The same army wins every other time; a smaller one never does, and hears what helps most at his level,
    // in battles of that kind.
    const auto advise = [&](int percent, int type) {
        for (Json::Value& troop : report["dad"]["trd"]) troop["scn"] = troop["smn"].asInt() * percent / 100;
        report["tp"] = type;
        EXPECT_TRUE(duel.init(report, fightTables()));
        const std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
        while (!advice->isReady()) advice->update();
        return fightTips(duel, *advice);
    };
    report["aad"]["trd"][0]["scn"] = report["aad"]["trd"][0]["smn"].asInt() / 2;
    EXPECT_EQ(advise(100, 0), "Bad luck."); // whoever is attacked can't try again
    EXPECT_NE(advise(5, 0).find("Armoury"), std::string::npos);
    EXPECT_NE(advise(5, 5).find("Armoury"), std::string::npos);
    EXPECT_EQ(advise(5, 2), "");
}

TEST(BattleAdvice, NamesAWeakerRival) {
    Host host;
    const struct {
        const char* victor;
        std::string words;
    } kCases[] = {{"Gan Ning", text("FightView_Else_Rival", "Xu Huang", 9)},
                  {"Xu Huang", ""}, // nobody there is
                  {"Lu Meng", text("FightView_Else_Lord", "Man Chong", 8)},
                  {"Zhang Jiao", ""}}; // is neither in the arena nor around his castle
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao"})"));
    gameWorld()->getModelArena()->load(json::parse(R"({"cn": 1, "es": [{"pid": 1, "en": "Zhang Liao"},
        {"pid": 2, "en": "Gan Ning", "vi": 5}, {"pid": 3, "en": "Xu Huang", "vi": 9}]})"));
    gameWorld()->getModelLocal()->load(json::parse(
        R"({"lpl": [{"pi": 4, "nn": "Lu Meng", "vi": 1}, {"pi": 5, "nn": "Man Chong", "vi": 8},
            {"pi": 6, "nn": "Under protection", "vi": 10, "pc": 2147483647}]})"));
    for (const auto& [victor, words] : kCases) {
        FightArmy army;
        army.name = victor;
        EXPECT_EQ(findRival(army).words, words) << victor;
    }
}

// Where nothing that he can do beats his rival he needs another one, and no dear building. Without one he
// reads what it costs and brings.
TEST(BattleAdvice, SendsWhoeverLosesInTheArenaToAnotherRival) {
    constexpr int kMuch = 400; // percent more of them
    for (const int chances : {7, 0}) {
        Loser lord;
        lord->state["castle"]["bl"][1]["lv"] = 9; // the hall is at 10 already
        lord->info["sl"] = 1'000'000;
        lord.command(kLiaoHua, 1);
        lord.meet({11}, kMuch);
        gameWorld()->getModelArena()->load(
            json::parse(formatString(R"({"cn": 5, "es": [{"pid": 2, "en": "Gan Ning", "vi": 0},
                             {"pid": 3, "en": "Xu Huang", "vi": %d}]})",
                                     chances)));
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const std::string words = advice->getWords();
        const std::vector<Counsel::Part>& parts = advice->getCounsel().getParts();
        const auto isRival = [](const Counsel::Part& part) {
            return part.advice.remedy == Remedy::Rival && part.advice.about == 3;
        };
        EXPECT_EQ(std::ranges::any_of(parts, isRival), chances > 0) << words;
        EXPECT_EQ(words.find("silver for troops that fight 1% better") != words.npos, !chances) << words;
        EXPECT_FALSE(advice->getCounsel().names(Remedy::Duel)) << "he is there";
    }
}

// A duel in the arena costs nothing, also against a neighbour.
TEST(BattleAdvice, AsksForNoOrderWhereNoneIsNeeded) {
    constexpr int kLoyal = 72; // his people, after a march
    const struct {
        const char* foe;
        int loyalty;
        bool isFree;
    } kCases[] = {{"Gan Ning", 0, true},      // of the arena
                  {"Lu Meng", 0, true},       // there, and on the map
                  {"Lu Meng", kLoyal, false}, // at his castle
                  {"Man Chong", 0, false},    // only has a castle
                  {"Zhang Jiao", 0, true}};   // nobody knows where
    Host host;
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"jl": 0})"));
    gameWorld()->getModelArena()->load(json::parse(R"({"es": [{"en": "Gan Ning"}, {"en": "Lu Meng"}]})"));
    gameWorld()->getModelLocal()->load(
        json::parse(R"({"lpl": [{"pi": 4, "nn": "Lu Meng"}, {"pi": 5, "nn": "Man Chong"}]})"));
    for (const auto& [foe, loyalty, isFree] : kCases) {
        FightDuel next;
        next.type = FightDuel::Lords;
        next.loyalty = loyalty;
        next.armies[1].name = foe;
        EXPECT_EQ(!findObstacle(next, next.armies[0]), isFree) << foe << loyalty;
    }
}

// It has won twice, but is thinner now. The next one comes with all its men.
TEST(BattleAdvice, HelpsAgainstTheNextArmyToo) {
    constexpr int kFewer = -52; // percent
    Loser lord;
    lord.command(kLiaoHua, 1);
    lord->state["playerInfo"]["gl"] = 999;
    lord.meet({11, 2, 15}, kFewer);
    lord.holdOutOnTheWay();
    const std::unique_ptr<FightAdvice> advice = lord.lose();
    EXPECT_TRUE(advice->getWords().starts_with("They have lost many men, too")) << advice->getWords();
    EXPECT_TRUE(advice->getCounsel().names(Remedy::Shop)) << advice->getWords();
}

// Not only bad luck: what costs nothing would have won two more battles of ten.
TEST(BattleAdvice, SaysThatHeCouldHaveStoodBetter) {
    constexpr int kFewer = -45, kUpper = 3;
    for (const bool hasStoodSo : {false, true}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15}, kFewer);
        lord.holdOutOnTheWay();
        FightArmy before;
        before.troops[kUpper].fid = kUpper;
        before.troops[kUpper].gid = kLiaoHua;
        if (hasStoodSo) KnownBattles::shared()->keep({}, "Gan Ning", {before, {}});
        const std::string words = lord.lose()->getWords();
        EXPECT_TRUE(words.starts_with("It was bad luck: you win 7 of 10")) << words;
        EXPECT_NE(words.find("could stand better"), words.npos) << "where is his own riddle: " << words;
        EXPECT_NE(words.find("Then you win 9 of 10"), words.npos) << words;
    }
}

// Who has read before that he would lose had no bad luck: next time some of the foes are missing.
TEST(BattleAdvice, SaysWhyHisChancesHaveChanged) {
    for (const int before : {4, 8}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15}, -45);
        lord.holdOutOnTheWay();
        lord.readsBefore(before);
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        const std::string& words = advice->getWords();
        EXPECT_EQ(advice->getCause() == "Bad luck.", before == 8) << advice->getCause();
        EXPECT_EQ(words.starts_with("It was bad luck"), before == 8) << words;
        EXPECT_EQ(words.starts_with("Next time "), before == 4) << words;
    }
}

// Else nobody would know after the battle how often he should have won it.
TEST(BattleAdvice, ReckonsWithTheNumbersOfTheServer) {
    Loser lord(grownTo(18));
    for (Json::Value& item : lord->state["equip"]["el"])
        item["rf"] = json::parse("[[7, 21], [9, 58]]"); // of 10000
    ASSERT_TRUE(lord.meetOnTheWay(0));
    EXPECT_TRUE(lord.isForeseen());
}

TEST(BattleAdvice, HasAWordForAHeroFarBelowHisLord) {
    for (const int level : {3, 8}) {
        Loser lord;
        lord->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 5})"));
        lord->info["jg"] = 0; // no drills
        lord->info["lv"] = 10;
        lord.command(kLiaoHua, 1, level);
        lord.meet({11, 2});
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        EXPECT_EQ(advice->getCounsel().names(Remedy::Levels), level == 3) << advice->getWords();
    }
}

// Nobody whom one change helps, and who has silver for his smiths: a patient lord finds out under Formation
// that he needs none.
TEST(BattleAdvice, TriesAllHeroesAndFormationsBeforeHePays) {
    constexpr int kWanted = 60; // victories of a hundred
    Loser lord(grownTo(18));
    lord.standBadly();
    const std::unique_ptr<FightAdvice> advice = lord.lose();
    EXPECT_TRUE(Advice{advice->getCounsel().getFirst()}.isOrder()) << advice->getWords();
    lord.follow(*advice);
    EXPECT_GE(lord.victories(), kWanted) << advice->getWords();
}

// What he can only pay with the silver of a levy begins with that levy, also when it won't beat them yet.
// The hall waits until his barracks have caught up with it.
TEST(BattleAdvice, SendsHimToTheLevyFirstWhereHeNeedsIt) {
    constexpr int kMuch = 400; // percent more of them
    const struct {
        int barracks;
        const char* says;
    } cases[] = {{1, "2. Raise your Barracks to level 10"},
                 {10, "2. Raise your Main Hall, and after it your Barracks"}};
    for (const auto& [level, says] : cases) {
        Loser lord;
        lord->state["castle"]["bl"][1]["lv"] = level;
        lord->info["sl"] = 0;
        lord.command(kLiaoHua, 1);
        lord.meet({11}, kMuch);
        gameWorld()->getModelTax()->load(json::parse(R"({"rt": 5, "sn": 100000})"));
        gameWorld()->getModelTax()->setModifty();
        const std::string words = lord.lose()->getWords();
        const size_t levy = words.find("1. Levy taxes first"), buildings = words.find(says);
        EXPECT_TRUE(levy != words.npos && buildings != words.npos) << words;
        EXPECT_EQ(words.find("A levy is due"), words.npos) << words;
    }
}

// He has done a part of it. What is left stays as long as he can do it.
TEST(BattleAdvice, KeepsNamingWhatIsLeftToDo) {
    constexpr int kFewer = -60, kMuch = 400; // percent more of them
    for (const int left : {100'000, 100}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11}, kFewer);
        ASSERT_GT(lord.victories(), 80);
        lord->state["general"]["agl"][0]["scn"] = left;
        practice::settleHeroes(lord.get());
        lord->info["sn"] = lord->info["fd"] = 0;
        const std::string words = lord.thinkAgain();
        const bool isThin = left == 100;
        EXPECT_EQ(words.find("soldiers are missing, and food for them") != words.npos, isThin) << words;
        EXPECT_EQ(words.find("Then you win ") != words.npos, isThin) << words;
        EXPECT_EQ(words.starts_with("Now you win "), !isThin) << words;
    }
    Loser lord;
    lord->state["castle"]["bl"][1]["lv"] = 9; // the hall is at 10 already
    lord->info["sl"] = 0;
    lord.command(kLiaoHua, 1);
    lord.meet({11}, kMuch);
    EXPECT_EQ(lord.thinkAgain(), text("FightView_Tip_TooStrong")); // he can't pay for his barracks
    lord->info["sl"] = 1'000'000;
    EXPECT_NE(lord.thinkAgain().find("Raise your Barracks to level 10"), std::string::npos);
}

// A hero of his own, and a sword that he has, come before all that he would pay for.
TEST(BattleAdvice, BeginsWithWhatHeHas) {
    constexpr int kMore = 40, kMany = 120; // percent
    Loser lord;
    lord->state["general"]["crl"].append(11);
    lord->info["gs"] = 1000;
    lord->info["sl"] = 1'000'000;
    lord.command(kLiaoHua, 1);
    lord.command(kZhouCang, -1);
    lord.command(kHuaTuo, -1);
    lord.meet({11, 2, 15}, kMany);
    const std::unique_ptr<FightAdvice> heroes = lord.lose();
    EXPECT_EQ(std::ranges::count(heroes->getSteps(), Remedy::Reserve, &Advice::remedy), 2)
        << heroes->getWords();
    EXPECT_EQ(heroes->getWords().find("tavern"), std::string::npos) << heroes->getWords();

    Loser other;
    other->state["equip"]["el"] =
        json::parse(R"([{"id": 5, "rid": 1, "lv": 1, "rf": []}, {"id": 6, "rid": 2, "lv": 1, "rf": []}])");
    other->state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 10})"));
    other->info["gs"] = 1000;
    other->info["jg"] = 2000;
    other.command(kLiaoHua, 1);
    other.meet({11}, kMore);
    const std::unique_ptr<FightAdvice> gear = other.lose();
    ASSERT_GE(gear->getSteps().size(), 2u) << gear->getWords();
    EXPECT_EQ(gear->getSteps()[0].remedy, Remedy::Gear) << gear->getWords();
}

TEST(BattleAdvice, RemindsOfSilverThatWaitsWhenNothingElseIsEnough) {
    for (const int state : {0, 1}) {
        Loser lord;
        lord.command(kLiaoHua, 1);
        lord.meet({11, 2, 15});
        gameWorld()->getModelMainTarget()->load(json::parse(formatString(R"({"id": 3, "ts": %d})", state)));
        const std::unique_ptr<FightAdvice> advice = lord.lose();
        EXPECT_EQ(advice->getWords().find("collect its silver") != std::string::npos, state == 1)
            << advice->getWords();
    }
}

TEST(BattleAdvice, NamesWhatIsMissingForAnotherTry) {
    const struct {
        const char *lord, *says;
    } cases[] = {
        {R"({"jl": 1, "sn": 9999})", "Bad luck. Try again."},
        {R"({"jl": 0, "sn": 9999, "gl": 40})",
         "need an order. One comes back every twenty minutes. Or buy one"},
        {R"({"jl": 0, "sn": 9999, "gl": 39})", "One comes back every twenty minutes."},
        {R"({"jl": 1, "sn": 9, "fd": 9999})", "Call up soldiers at the Barracks: "},
        {R"({"jl": 1, "sn": 9, "fd": 0, "lv": 5})", "More comes by the hour."},
        {R"({"jl": 1, "sn": 9, "fd": 0, "lv": 20, "sl": 99999})", "The market sells it for "},
    };
    Battlefield field;
    Json::Value report = reportOf({.attackers = {1}, .defenders = {1}});
    report["aad"]["nam"] = "Zhang Liao";
    report["dad"]["trd"][0]["scn"] = report["dad"]["trd"][0]["smn"].asInt() / 2;
    report["al"] = 1'000'000;
    report["dl"] = 0;
    FightDuel duel;
    ASSERT_TRUE(duel.init(report, fightTables()));
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"nn": "Zhang Liao", "lv": 5})"));
    for (const auto& [lord, says] : cases) {
        gameWorld()->getModelPlayerInfo()->load(json::parse(lord));
        const std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
        while (!advice->isReady()) advice->update();
        EXPECT_NE(advice->getWords().find(says), std::string::npos) << advice->getWords();
    }

    // Nobody pays for what a chest brings in a moment.
    constexpr int kWithOrders = 3, kMoment = 30;
    gameWorld()->getModelOnlineRewardData();
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    receiveArguments(messages.onlineChest, formatString("[0, %d, %d]", kWithOrders, int(now) + kMoment));
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"jl": 0, "sn": 9999, "gl": 40})"));
    const std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
    while (!advice->isReady()) advice->update();
    EXPECT_NE(advice->getWords().find("In 1 min the chest above your castle brings"), std::string::npos)
        << advice->getWords();
    EXPECT_EQ(advice->getWords().find("gold"), std::string::npos) << advice->getWords();
}

// An army that he has beaten while it was thin has all its men again. What the game reckons of it is right.
TEST(BattleAdvice, KnowsHowStrongBeatenArmiesAre) {
    constexpr int kMap = 2, kGameStep = 2500, kStars = 3, kKnown = 9;
    Battlefield field;
    practice::World world({.seed = 7});
    gameWorld()->getModelPlayerInfo()->load(json::parse(formatString(R"({"gs": %d, "lv": 22})", kGameStep)));
    const Json::Value road = world.table("wm_2")["armyDatas"];
    Json::Value map;
    map["mid"] = kMap;
    for (Json::ArrayIndex i = 0; i < kKnown; ++i) {
        map["dai"][i]["id"] = road[i]["id"];
        map["dai"][i]["sl"] = kStars;
    }
    gameWorld()->getModelWarpath();
    receiveArguments(messages.campaignMap, formatString("[%d, %s]", kMap, practice::writeJson(map)));
    const auto armyOf = [](const Json::Value& army) {
        FightArmy known;
        known.init(army, fightTables());
        return known;
    };
    const std::vector<Beaten> beaten = findBeaten(armyOf(practice::armyOnTheWay(world, road[kKnown])));
    ASSERT_GE(beaten.size(), 3u);
    double reckoned = 0, real = 0;
    int tried = 0;
    for (const auto& [advice, army] : beaten) {
        const auto row = std::ranges::find(road, Json::Value(advice.about),
                                           [](const Json::Value& row) { return row["id"]; });
        const FightArmy foe = armyOf(practice::armyOnTheWay(world, *row));
        for (const int percent : {8, 12, 18, 30}) {
            FightDuel duel;
            const auto chance = [&](const FightArmy& other) {
                duel.armies = {armyOf(practice::armyOf(world, "Zhang Liao", 22, {1, 10, 13, 26}, percent)),
                               other};
                FightTrials trials(fightTables(), duel, 0);
                while (trials.fight()) {
                }
                return trials.getRecord(0).getChance();
            };
            reckoned += chance(army);
            real += chance(foe);
            ++tried;
        }
    }
    EXPECT_NEAR(reckoned / tried, real / tried, 0.1);
    EXPECT_GT(real / tried, 0.1) << "else it proves nothing";
    EXPECT_LT(real / tried, 0.9);
}

// Lords meet those who would beat them, do what they read, and win as often as it says. Whoever is too weak
// for that brings more men, so that it doesn't depend on how hard the road is.
TEST(BattleAdvice, KeepsItsWordOnTheRoad) {
    constexpr int kSeldom = 40, kAhead = 6, kFewPoints = 7;
    double before = 0, after = 0, said = 0, read = 0;
    int promises = 0;
    std::string story;
    for (const int level : {5, 7, 9, 11, 13, 15, 17, 20}) {
        const int known = promises;
        for (int ahead = 0; ahead < kAhead && promises == known; ++ahead) {
            Loser lord(grownTo(level));
            if (!lord.meetOnTheWay(ahead)) break;
            lord.meetMore(kSeldom);
            const std::unique_ptr<FightAdvice> advice = lord.lose();
            const std::string& words = advice->getWords();
            const size_t promise = words.find("Then you win ");
            if (words.empty() || words.starts_with("They are too strong")) break; // so are the next ones
            if (promise == words.npos) continue;
            const double chance = lord.chance(); // next time
            lord.follow(*advice);
            const double better = lord.chance(), promised = std::atoi(words.c_str() + promise + 13) / 10.0;
            ++promises;
            before += chance;
            after += better;
            said += promised;
            read += inTen(better) / 10.0; // before the next battle
            story += formatString("%d: %.2f, then %.2f: %s\n", level, chance, better, words);
        }
    }
    EXPECT_GE(promises, 5) << story;
    EXPECT_GT(after, before + 0.15 * promises) << story;
    EXPECT_NEAR(100 * read / promises, 100 * said / promises, kFewPoints) << story;
}

// Two who stand side by side are hit by one blow of whoever strikes a line: that is why the new order is
// worse, and nothing that was so before.
TEST(BattleReasons, NameWhatAMoveHasChanged) {
    constexpr int kFront = 1, kBehind = 4, kBeside = 0;
    Loser lord;
    int sweeper = 1;
    while (fightTables().hero(sweeper).soldier.actionEffectRangeType != ranks::kLine) ++sweeper;
    lord.command(kZhouCang, kFront);
    lord.command(kLiaoHua, kBehind);
    lord.meet({sweeper});
    FightDuel duel = lord.lookAhead();
    const FightArmy behind = duel.armies[0], beside = fightideas::afterMove(behind, kBehind, kBeside);
    const auto fight = [&](const FightArmy& army) {
        duel.armies[0] = army;
        FightTrials trials(fightTables(), duel, 0);
        while (trials.fight()) {
        }
        return trials.getRecord(0);
    };
    const FightTrials::Record one = fight(behind), other = fight(beside);
    const std::string worse = reasons::findChange({behind, one}, {beside, other}, duel.armies[1]).words,
                      better = reasons::findChange({beside, other}, {behind, one}, duel.armies[1]).words;
    EXPECT_TRUE(worse.starts_with("one blow of their ")) << worse;
    EXPECT_TRUE(worse.ends_with(" hits Liao Hua and Zhou Cang")) << worse;
    EXPECT_NE(better.find("Liao Hua"), better.npos) << better;
}

// Spearmen do strike whoever stands first, and bows the last: but that is no reason for the fall of somebody
// whom they have found in another way.
TEST(BattleReasons, NameAHabitOnlyWhereItIsTheCause) {
    constexpr int kFront = 1, kBehind = 4;
    Loser lord;
    lord.command(kZhouCang, kFront);
    lord.command(kLiaoHua, kBehind);
    std::set<std::string> arms; // one captain of each
    int told = 0;
    for (int captain = 1; captain < 60; ++captain) {
        const int kind = fightTables().hero(captain).soldier.actionEffectRangeType;
        if ((kind != ranks::kTarget && kind != ranks::kLastOfRow) || arms.size() == 8) continue;
        const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(captain).getarms();
        if (!arms.insert(name).second) continue;
        lord.meet({captain});
        const FightDuel duel = lord.lookAhead();
        FightTrials trials(fightTables(), duel, 0);
        while (trials.fight()) {
        }
        const Reason cause = reasons::findCause({duel.armies[0], trials.getRecord(0)}, duel.armies[1]);
        const bool isFirst = cause.words.find("first in a row") != cause.words.npos,
                   isLast = cause.words.find("last man of a row") != cause.words.npos;
        told += isFirst || isLast;
        EXPECT_FALSE(isFirst && cause.hero != kZhouCang) << cause.words;
        EXPECT_FALSE(isLast && cause.hero != kLiaoHua) << cause.words;
    }
    EXPECT_GT(told, 0);
}

TEST(BattleOutlook, CountsMenWhoArriveWhileItTells) {
    for (const bool isAtTheEnd : {false, true}) {
        SCOPED_TRACE(isAtTheEnd);
        Loser lord;
        lord.command(kZhouCang, 1);
        lord.command(kLiaoHua, 4);
        EXPECT_TRUE(lord.meetOnTheWay(1));
        for (Json::Value& hero : lord->state["general"]["agl"]) hero["scn"] = 50; // of hundreds
        lord->info["sn"] = 0;
        const FightDuel duel = lord.lookAhead();
        const Ref<Reader> reader = make<Reader>(duel, isAtTheEnd);
        scenes()->getCurrentScene()->addChild(reader.get());
        EXPECT_TRUE(lord.stage().until([&] { return reader->outlook->isExact() && reader->recall(); }));
        EXPECT_EQ(reader->outlook->getProspect(), reader->recall());
        EXPECT_EQ(reader->outlook->countMissing(), 0);
    }
}

// What the castle offers before a hard battle: whoever takes one of the steps wins as often as it says. What
// he has already comes first, and the others follow it.
TEST(BattleSteps, KeepTheirPromise) {
    constexpr int kSeldom = 30, kLuck = 15; // a hundred battles, and a number of ten
    int promises = 0;
    for (const int level : {13, 16, 20}) {
        Loser lord(grownTo(level));
        ASSERT_TRUE(lord.meetOnTheWay(0));
        lord.meetMore(kSeldom);
        Json::Value before = lord->state;
        const StepSearch search = lord.choose();
        for (const auto& [idea, prospect] : search.getSteps()) {
            SCOPED_TRACE(formatString("level %d, first %s", level, idea.first ? "another step" : "nothing"));
            if (idea.first) lord.follow(idea.first);
            const bool isWholeOrder = idea.advice.words.find("stand so: ") != std::string::npos;
            isWholeOrder ? lord.standAs(idea.army) : lord.follow(idea.advice);
            EXPECT_NEAR(lord.choose().getProspect().won, prospect.won, 1) << idea.advice.words;
            EXPECT_NEAR(lord.victories(), 10 * prospect.won, kLuck) << idea.advice.words;
            EXPECT_GT(prospect.won, search.getProspect().won);
            if (search.hasFirst() && &prospect == &search.getSteps()[0].prospect) before = lord->state;
            for (const std::string& part : before.getMemberNames()) lord->state[part] = before[part];
            ++promises;
        }
    }
    EXPECT_GE(promises, 3);
}

// Whoever has neglected what they fear is sent there, and then his army is as it was foretold.
TEST(BattleSteps, RaiseTheBuildingThatTheyFear) {
    constexpr int kPoor = 10;
    for (const auto& [building, remedy] : {std::pair{buildings::Armoury, Remedy::FearedArmoury},
                                           {buildings::Academy, Remedy::FearedAcademy}}) {
        SCOPED_TRACE(building);
        Loser lord(grownTo(20));
        int ahead = 0;
        do ASSERT_TRUE(lord.meetOnTheWay(ahead++));
        while (lord.getFeared() != building);
        (*lord->findBuilding(building))["lv"] = kPoor;
        const FightArmy before = lord.lookAhead().armies[0];
        const auto ideas = fightideas::raiseFeared(before, {.silver = 10'000'000, .work = 1'000'000});
        ASSERT_EQ(ideas.size(), 1u);
        EXPECT_EQ(ideas[0].advice.remedy, remedy);
        lord.follow(ideas[0].advice);
        const FightArmy now = lord.lookAhead().armies[0];
        EXPECT_GT(now.damageRatio + now.skillRatio, before.damageRatio + before.skillRatio);
        EXPECT_DOUBLE_EQ(now.damageRatio, ideas[0].army.damageRatio);
        EXPECT_DOUBLE_EQ(now.skillRatio, ideas[0].army.skillRatio);
    }
}

// Where he loses in the formation that he has, the hall's next level may bring the right one.
TEST(BattleSteps, RaiseTheHallForAnotherFormation) {
    constexpr int kWoodcutters = 1014, kGooseLine = 1, kYueJin = 1, kGongsunZan = 14;
    Loser lord;
    lord.command(kZhouCang, 1);
    lord.command(kGongsunZan, 3);
    lord.command(kYueJin, 4);
    lord->state["castle"]["bl"] = json::parse(R"([{"rid": 0, "lv": 2}, {"rid": 2, "lv": 2}])");
    lord->state["science"]["scl"][3] = 2;
    lord->info["sl"] = 10'000;
    lord->info["jg"] = 0;
    for (const Json::Value& army : lord->table("wm_0")["armyDatas"]) {
        if (army["id"] < kWoodcutters) lord->state["campaign"][0]["dai"].append(army);
    }
    ASSERT_TRUE(lord.meetOnTheWay(0));
    const StepSearch search = lord.choose();
    ASSERT_EQ(search.getSteps().size(), 1u);
    const auto& [idea, prospect] = search.getSteps()[0];
    EXPECT_EQ(idea.advice.remedy, Remedy::Hall);
    EXPECT_LT(search.getProspect().won, 3);
    lord->state["castle"]["bl"][0]["lv"] = 3;
    lord->state["formation"]["df"] = kGooseLine;
    lord.standAs(idea.army);
    EXPECT_NEAR(lord.victories(), 10 * prospect.won, 15) << idea.advice.words;
}

// Better gear from his store is free, and no smith works on what he will put aside for it.
TEST(BattleAdvice, TakesGearFromTheStoreBeforeTheSmiths) {
    constexpr int kWeapon = 0;
    const Means rich{.silver = 1'000'000};
    Loser lord;
    lord.command(kLiaoHua, 1);
    lord->state["equip"] = json::parse(R"({"mv": 88, "stc": 20, "el": [
        {"id": 5, "rid": 1, "lv": 1, "pn": 0}, {"id": 6, "rid": 7, "lv": 1, "pn": 0}]})");
    lord.meet({11});
    Json::Value& weapon = lord->state["general"]["agl"][0]["ee"][kWeapon];
    weapon = 5;
    const FightArmy before = lord.lookAhead().armies[0];
    const auto gear = fightideas::wearWhatLiesInStore(before, rich);
    ASSERT_EQ(gear.size(), 1u);
    EXPECT_TRUE(fightideas::strengthenGear(before, rich).empty());
    weapon = 6;
    const FightArmy now = lord.lookAhead().armies[0];
    EXPECT_EQ(now.troops[1].attack, gear[0].army.troops[1].attack);
    EXPECT_GT(now.troops[1].attack, before.troops[1].attack);
    EXPECT_TRUE(fightideas::wearWhatLiesInStore(now, rich).empty());
    EXPECT_FALSE(fightideas::strengthenGear(now, rich).empty());
}

// Whoever reads that no line-up does better may try them all.
TEST(BattleSteps, KnowTheBestOrderOfAllFormations) {
    for (const int level : {13, 16, 20}) {
        SCOPED_TRACE(level);
        Loser lord(grownTo(level));
        ASSERT_TRUE(lord.meetOnTheWay(0));
        const FightDuel duel = lord.lookAhead();
        FreeOrder order(duel);
        while (order.seek()) {
        }
        FightTrials all(fightTables(), duel, 0);
        for (const int formation : orders::findFormations()) {
            Places places = formations::takeOver(placesOf(duel.armies[0]), formation), heroes = places;
            std::erase_if(heroes, [](int hero) { return hero < 0; });
            std::ranges::sort(heroes);
            do {
                auto next = heroes.begin();
                for (int& hero : places) hero = hero < 0 ? -1 : *next++;
                all.add(fightideas::lineUp(duel, places));
            } while (std::ranges::next_permutation(heroes).found);
        }
        while (all.fight()) {
        }
        const Prospect best = prospectOf(all.getRecord(all.getBest())), known = prospectOf(order.getRecord());
        EXPECT_FALSE(best.isWorthAWord(known)) << best.won << " not " << known.won;
    }
}

TEST(BattleSteps, BeginWithAnotherOrderWhereThatIsEnough) {
    Loser lord(grownTo(18));
    lord.standBadly();
    const StepSearch search = lord.choose();
    ASSERT_FALSE(search.getSteps().empty());
    const auto& [idea, prospect] = search.getSteps()[0];
    EXPECT_EQ(idea.price.silver + idea.price.merit, 0) << idea.advice.words;
    lord.standAs(idea.army);
    EXPECT_NEAR(lord.victories(), 10 * prospect.won, 15) << idea.advice.words;
}

// Also when somebody would come from home with hardly any men.
TEST(BattleSteps, PromiseTheNumberThatFormationShowsThen) {
    for (const bool hasMen : {true, false}) {
        SCOPED_TRACE(hasMen);
        std::optional<StepSearch::Step> found;
        for (int level = 14; level <= 26 && !found; ++level) { // whom another order would help
            Loser lord(grownTo(level));
            lord.standBadly();
            if (!hasMen) {
                lord->info["sn"] = 0;
                for (Json::Value& hero : lord->state["general"]["agl"])
                    if (!std::ranges::count(lord.places(), hero["rid"])) hero["scn"] = 10;
            }
            const FightDuel ahead = lord.lookAhead();
            const StepSearch search = lord.choose();
            for (const StepSearch::Step& step : search.getSteps())
                if (step.idea.advice.isOrder()) found = step;
            if (!found) continue;
            FightDuel then = ahead;
            then.armies[0] = fightideas::lineUp(ahead, placesOf(found->idea.army));
            FightTrials trials(fightTables(), then, 0);
            while (trials.fight()) {
            }
            EXPECT_EQ(inTen(trials.getRecord(0).getChance()), found->prospect.won)
                << found->idea.advice.words;
        }
        EXPECT_TRUE(found);
    }
}

// He may look for a better order, or pay for what does as well. Without the silver there is no choice.
TEST(BattleSteps, LeaveTheChoiceToHim) {
    for (const int silver : {10'000'000, 0}) {
        Loser lord;
        lord.command(kHuaTuo, 1); // who should stand behind them
        lord.command(kLiaoHua, 4);
        lord.command(kZhouCang, 3);
        lord.meet({11, 2, 15});
        lord->info["sl"] = silver;
        lord->state["castle"]["bl"][1]["lv"] = 5;
        const StepSearch search = lord.choose();
        ASSERT_EQ(search.getSteps().size(), silver ? 2u : 1u);
        EXPECT_TRUE(search.getSteps()[0].idea.advice.isOrder());
        EXPECT_EQ(search.getSteps().back().idea.price.silver > 0, silver > 0);
    }
}
