/*
 * Sets up lords who lose their fights, lets the game advise them, and carries the advice out so
 * that a test can see whether it helps. A lord lives in a practice world and meets a foe who is
 * made strong enough to beat him; the report of the battle goes to the advice, and the words of
 * each step are read back and turned into changes of the lord's state. Fights read that state
 * directly, but the advice reads the game's models, so tellGame has to run between a change and
 * the next question to the game.
 */
#include "tests/players/loser.h"

#include "Classes/CommonFunction.h"
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/SFGameWorld.h"
#include "practice/gear.h"
#include "practice/grown.h"
#include "practice/heroes.h"

#include <gtest/gtest.h>

using namespace engine;

// The seed is fixed, so luck doesn't differ between calls. The world ends with this function, and
// the state goes out as a copy that join can put into another one.
Json::Value grownTo(int level) {
    constexpr int kId = 1001;
    practice::World world({.seed = 7});
    world.document["players"][std::to_string(kId)] = practice::newPlayer(world, kId, "Zhang Liao");
    practice::Player lord(world, kId);
    lord.info.kingdom = 0;
    practice::grow(lord, level);
    return lord.state;
}

// Follows df on each call, so once df changes this means another formation. An entry is a hero's
// id, or negative when nobody stands there.
Json::Value& Loser::places() {
    Json::Value& formations = lord_.state["formation"];
    return formations["fl"][formations["df"].asInt()];
}

// A negative place leaves him at home. Whoever held the place before stays in the list of heroes
// and so goes home too.
void Loser::command(int hero, int place, int level) {
    Json::Value one = practice::newHero(world_, hero);
    one["glv"] = level;
    one["scn"] = 100'000;
    lord_.state["general"]["agl"].append(one);
    if (place >= 0) places()[place] = hero;
}

// The strength starts at 10 percent and grows by 5 until the lord wins at most 30 of 100 fights.
// more adds its share on top: 40 with a more of 25 becomes 50, and 0 leaves it at 40.
void Loser::meet(const std::vector<int>& heroes, int more) {
    constexpr int kSeldom = 30;
    int percent = 5;
    const auto gather = [&] { foe_ = practice::armyOf(world_, "Gan Ning", 10, heroes, percent); };
    do percent += 5, gather();
    while (victories() > kSeldom);
    percent += percent * more / 100;
    gather();
}

// Only the soldiers shrink, 100 to 82, while mostSoldiers stays, as if the foe had been hurt
// before. The flag makes lose() work out his losses.
void Loser::holdOutOnTheWay() {
    isOnTheWay_ = true;
    for (practice::Troop& troop : foe_.troops) troop.soldiers = troop.soldiers * 82 / 100;
}

// ahead counts the unbeaten armies to pass over, legions aside: 2 takes the third. If the first
// three maps hold no such army, the foe stays as he was and the answer is false. row_ is kept
// because fight() needs it.
bool Loser::meetOnTheWay(int ahead) {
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

void Loser::meetMore(int seldom) {
    while (victories() > seldom) {
        // The + 1 lets the smallest troop grow too: 100 become 126, and 1 becomes 2 where 5 / 4
        // alone would leave it at 1. Earlier losses are filled up.
        for (practice::Troop& troop : foe_.troops)
            troop.mostSoldiers = troop.soldiers = troop.mostSoldiers * 5 / 4 + 1;
    }
}

// The loss is spread evenly: with a gap of 18 each troop keeps 82 of 100, whichever of them bled
// in this battle.
void Loser::thinOut(const practice::Battle& battle) {
    int64_t all = 0;
    for (const practice::Troop& troop : foe_.troops) all += troop.mostSoldiers;
    const int missing = campaign::getGapNextTime(all, countSoldiers(foe_), battle.report["dl"].asInt());
    for (practice::Troop& troop : foe_.troops) troop.soldiers = troop.mostSoldiers * (100 - missing) / 100;
}

std::unique_ptr<FightAdvice> Loser::lose(const std::function<void()>& whileSought) {
    tellGame();
    // Luck may let him win, so he tries one fate after another until a battle ends with grade 0.
    for (uint32_t fate = 1; fate < 500; ++fate) {
        practice::Battle battle = fight(fate);
        if (battle.grade > 0) continue;
        battle.report["tp"] = isOnTheWay_ ? 0 : 1;
        // The order counts: setNextTime is given the foe after his losses, and the duel is read
        // from the report only when both are done.
        if (isOnTheWay_) thinOut(battle);
        practice::setNextTime(battle.report, foe_);
        FightDuel duel;
        EXPECT_TRUE(duel.init(battle.report, fightTables()));
        if (ofTen_) {
            // Kept before the advice is created, so that it can find ten earlier fights against
            // this foe, ofTen_ of them won.
            KnownBattles::Tried tried{duel.armies[0], {.fights = 10, .won = ofTen_}};
            KnownBattles::shared()->keep(KnownBattles::numbersOf(duel), "Gan Ning", tried);
        }
        std::unique_ptr<FightAdvice> advice = FightAdvice::create(duel);
        advice->update();
        // Comes after the first update, so that a test can change things in the middle of the
        // search. The limit of 5000 updates makes an endless search fail and not hang.
        if (whileSought) whileSought();
        for (int i = 0; i < 5000 && !advice->isReady(); ++i) advice->update();
        EXPECT_TRUE(advice->isReady());
        return advice;
    }
    ADD_FAILURE() << "he always wins";
    return nullptr;
}

std::string Loser::thinkAgain() {
    tellGame();
    FightDuel next;
    Json::Value report = fight(1).report;
    report["tp"] = 0;
    EXPECT_TRUE(next.init(report, fightTables()));
    FightAdvice advice(next, 0, FightAdvice::SecondThought);
    for (int i = 0; i < 5000 && !advice.isReady(); ++i) advice.update();
    EXPECT_TRUE(advice.isReady());
    return advice.getWords();
}

FightDuel Loser::lookAhead() {
    return foresee(fight(1).report);
}

FightDuel Loser::foresee(const Json::Value& battle) {
    tellGame();
    FightDuel next;
    EXPECT_TRUE(next.init(battle, fightTables()));
    // The army in the report gives way to the one that stands in the game now, so an earlier
    // battle can be judged with today's heroes. tellGame has to come first for that.
    next.armies[0] = fightideas::lineUp(next, gameWorld()->getModelFormation()->getDefaultFormation());
    return next;
}

void Loser::emptyStore() {
    Json::Value worn = Json::arrayValue;
    for (const Json::Value& item : lord_.state["equip"]["el"]) {
        for (const Json::Value& hero : lord_.state["general"]["agl"]) {
            if (std::ranges::count(hero["ee"], item["id"])) worn.append(item);
        }
    }
    lord_.state["equip"]["el"] = worn;
}

void Loser::standBadly() {
    constexpr int kSeldom = 10; // victories of a hundred
    lord_.info["sl"] = 1'000'000;
    emptyStore();
    std::vector<int> all;
    for (const Json::Value& hero : lord_.state["general"]["agl"]) all.push_back(hero["rid"].asInt());
    ASSERT_TRUE(meetOnTheWay(2));
    // The filled places get heroes from the end of the list, each once: with 14, 26 and 30 and two
    // places, 30 and 26 stand and 14 stays at home.
    for (Json::Value& place : places()) {
        if (place.asInt() < 0) continue;
        place = all.back();
        all.pop_back();
    }
    // Comes last, because it measures victories with the heroes who stand now.
    meetMore(kSeldom);
}

StepSearch Loser::choose() {
    StepSearch search(lookAhead());
    while (search.goOn()) {
    }
    return search;
}

void Loser::follow(const FightAdvice& advice) {
    const auto isWhole = [](const Advice& step) {
        return step.words.find("stand so: ") != std::string::npos;
    };
    // A whole order sets all places at once. Its own step and those that bring in reserves are
    // skipped, and the line-up follows at the end, when levels and gear are done.
    const bool isWholeOrder = std::ranges::any_of(advice.getSteps(), isWhole);
    for (const Advice& step : advice.getSteps()) {
        if (isWholeOrder && (isWhole(step) || step.remedy == Remedy::Reserve)) continue;
        follow(step);
        tellGame();
    }
    if (isWholeOrder) standAsAdvised(advice);
}

void Loser::standAsAdvised(const FightAdvice& advice) {
    // df goes first, since standAs writes through places() and would otherwise fill the old
    // formation. A negative number keeps the present one.
    if (const int other = advice.getBetterFormation(); other >= 0) lord_.state["formation"]["df"] = other;
    standAs(advice.getBetterArmy());
}

void Loser::standAs(const FightArmy& army) {
    for (const FightTroop& troop : army.troops)
        places()[Json::ArrayIndex(&troop - army.troops.data())] = troop.fid < 0 ? -1 : troop.gid;
    for (Json::Value& hero : lord_.state["general"]["agl"]) hero["scn"] = 100'000;
    tellGame();
}

void Loser::follow(const Advice& step) {
    const Remedy remedy = step.remedy;
    words_ = step.words;
    Json::Value& heroes = lord_.state["general"]["agl"];
    std::vector<Json::ArrayIndex> stand, free, home; // places, and heroes
    for (Json::ArrayIndex place = 0; place < places().size(); ++place) {
        if (places()[place] >= 0 && speaksOf("gen_", places()[place].asInt())) stand.push_back(place);
        constexpr const char* kRanks[] = {"in front, ", "in the middle, ", "at the back, "};
        // Three places make a rank, so place 4 is in the middle: 4 / 3 = 1. Only advice about
        // places has to name the rank; for the rest any free place will do.
        const bool isMeant = remedy != Remedy::Places || words_.find(kRanks[place / 3]) != words_.npos;
        if (isMeant && gameWorld()->getModelFormation()->isFree(int(place))) free.push_back(place);
    }
    for (Json::ArrayIndex i = 0; i < heroes.size(); ++i) {
        const Json::Value& id = heroes[i]["rid"];
        if (!std::ranges::count(places(), id) && speaksOf("gen_", id.asInt())) home.push_back(i);
    }
    if (remedy == Remedy::Places) {
        ASSERT_TRUE(stand.size() == 2 || (stand.size() == 1 && !free.empty())) << words_;
        // Two named heroes change places. A single one moves to the first free place, and his old
        // place takes what that one held.
        std::swap(places()[stand[0]], places()[stand.size() > 1 ? stand[1] : free[0]]);
    } else if (remedy == Remedy::Reserve) {
        places()[stand.empty() ? free.at(0) : stand[0]] = heroes[home.at(0)]["rid"];
    } else if (remedy == Remedy::Recruit) {
        command(recruit(), free.empty() ? -1 : int(free[0]), 1);
    } else if (remedy == Remedy::Formation || remedy == Remedy::Academy) {
        if (remedy == Remedy::Academy) lord_.findBuilding(buildings::Academy)->operator[]("lv") = readLevel();
        if (words_.find("Study") == words_.npos) return; // the drills come next
        // The academy's level has been read by now. Cutting off what comes before Study keeps it
        // from being taken for the level of the science.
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
            // The level is read from his name on, so each hero in the words gets his own.
            const size_t name = words_.find(nameOf(hero["rid"].asInt()));
            if (name != words_.npos) hero["glv"] = readLevel(name);
        }
    } else if (remedy == Remedy::Smiths) {
        for (Json::Value& item : lord_.state["equip"]["el"]) {
            const bool isMeant =
                words_.find("all that") != words_.npos || speaksOf("eq_", item["rid"].asInt());
            // A piece counts only when the named hero wears it, and max keeps a level that is
            // higher already.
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

double Loser::chance() {
    constexpr int kFights = 150;
    practice::settleHeroes(lord_);
    int won = 0;
    for (int i = 0; i < kFights; ++i) won += fight(0).grade > 0;
    return double(won) / kFights;
}

// The same hundred fates each time, so two line-ups are compared under the same luck, and the
// count reads as a percentage. lose() stays below 500, so its fates are others.
int Loser::victories() {
    practice::settleHeroes(lord_);
    int won = 0;
    for (uint32_t fate = 1001; fate <= 1100; ++fate) won += fight(fate).grade > 0;
    return won;
}

practice::Player Loser::join(Json::Value state) {
    constexpr int kId = 1001;
    state["playerInfo"]["nn"] = "Zhang Liao";
    world_.document["players"][std::to_string(kId)] = state;
    return {world_, kId};
}

bool Loser::speaksOf(const char* table, int id) {
    const std::string name = world_.table(table + std::to_string(id))["name"].asString();
    // An empty name would be found in any words, so a row without one never counts as mentioned.
    return !name.empty() && words_.find(name) != words_.npos;
}

Json::Value& Loser::hero() {
    Json::Value& heroes = lord_.state["general"]["agl"];
    for (Json::Value& hero : heroes) {
        if (speaksOf("gen_", hero["rid"].asInt())) return hero;
    }
    return heroes[0];
}

int Loser::recruit() {
    for (const Json::Value& id : lord_.state["general"]["crl"]) {
        if (speaksOf("gen_", id.asInt())) return id.asInt();
    }
    ADD_FAILURE() << words_;
    return -1;
}

// The words give number and gold, as in "sells 2 pieces that fit, at 500 gold". An empty slot gets
// the strongest piece that the rest of the gold pays: after one for 300 the next may cost 200.
// Without such words pieces stays 0 and no slot is filled. Everything lands in the store, and
// dress() puts it on.
void Loser::buy() {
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

void Loser::dress(int only) {
    // Ends when the game finds no further move. Each round loads the game's models anew, so gear
    // and piece have to be fetched again after tellGame.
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
                // Works on copies of the two pieces, so both levels are written back to the lord's
                // items afterwards.
                ModelEquipmentDefine::exchangeLevels(before, next);
                practice::findItem(lord_, worn->getId())->level = before.level;
                practice::findItem(lord_, piece.getId())->level = next.level;
            }
            // slot still holds the old piece here. Were it set before this loop, the old piece
            // would keep its wearer's name.
            for (Json::Value& item : lord_.state["equip"]["el"]) { // whose they are now
                if (item["id"] == slot) item["egn"] = "";
                if (item["id"] == move.piece) item["egn"] = nameOf(move.hero);
            }
            slot = move.piece;
        }
    }
}

// A lord without heroes or gear, so that a test decides with command() who stands where.
practice::Player Loser::join() {
    Json::Value state = practice::newPlayer(world_, 1001, "Zhang Liao");
    state["general"]["agl"] = state["general"]["crl"] = Json::arrayValue;
    state["castle"]["bl"] =
        json::parse(R"([{"rid": 0, "lv": 10}, {"rid": 2, "lv": 10}, {"rid": 6, "lv": 10}])");
    state["science"]["scl"][1] = 2; // three places
    state["equip"]["el"] = Json::arrayValue;
    state["playerInfo"]["gl"] = 0;
    return join(state);
}

practice::Battle Loser::fight(uint32_t fate) {
    const practice::Army own = practice::armyAgainst(lord_, practice::armyOf(lord_), row_);
    return practice::fight(world_, own, foe_, false, fate);
}

void Loser::tellGame() {
    const Json::Value& all = lord_.state;
    gameWorld()->getModelPlayerInfo()->load(lord_.info.json);
    gameWorld()->getModelMainCastle()->load(all["castle"]);
    gameWorld()->getModelScience()->learn(all["science"]);
    gameWorld()->getModelEquipment()->load(all["equip"]);
    gameWorld()->getModelGeneral()->learn(all["general"]);
    gameWorld()->getModelFormation()->load(all["formation"]);
    gameWorld()->getModelTrain()->learn(all["train"]);
}
