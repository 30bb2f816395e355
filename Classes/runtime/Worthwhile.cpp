/*
 * Looks through the models for what the player could do next, and returns it as a list of entries,
 * each with a title, a gain and a function that opens the right screen. askWhatIsWorthwhile
 * requests the figures without waiting for them, so findWorthwhile judges by what has arrived
 * until then; models that are still new mostly count as having nothing to offer. Search collects
 * the entries in the order of its steps, with the help of choosers that return -1, null or 0 for
 * nothing. The functions of the entries run later and therefore keep numbers, not pointers into
 * the models.
 */
#include "Classes/runtime/Worthwhile.h"

#include "Classes/models/BaseValue.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelResource.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/models/OwnOffice.h"
#include "Classes/models/RefineConstant.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Answer.h"
#include "Classes/runtime/FoodSource.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/Refusal.h"
#include "rules/CampaignRules.h"
#include "rules/EquipmentRules.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"

#include <algorithm>
#include <limits>

namespace {

std::string silver(int64_t amount) {
    return Reward{Reward::Silver, toInt(double(amount))}.inWords();
}

// Rises with the armoury, so a piece that is at its limit today can be strengthened again after
// the next building work.
int getHighestGear() {
    return equipment::getHighestLevel(
        gameWorld()->getModelMainCastle()->getBuilding(buildings::Armoury).getLv());
}

// Of those that can be raised at once the main hall, which makes room for all others, or else the cheapest;
// -1 for none.
int findBuilding() {
    if (canRise(gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall))) return buildings::Hall;
    // Starts at all his silver and sinks with each find. Only dearer buildings are skipped, so of
    // two at the same price the later one in the list is taken.
    int best = -1, least = player()->getSilver();
    for (const ModelBuild& building : gameWorld()->getModelMainCastle()->getBuildingList()) {
        if (!canRise(building) || building.getCostSilver() > least) continue;
        least = building.getCostSilver();
        best = building.getRid();
    }
    return best;
}

// Nobody spends anything on those who sit at home.
bool isInArmy(const ModelHero& hero) {
    // Without a default formation everybody counts as a member, or there would be no advice on any
    // hero until one is set.
    const ModelFormation* const army = gameWorld()->getModelFormation();
    return army->getDefaultFormation().empty() || army->doesFight(hero.getRid());
}

const ModelHero* findPoorlyDressed() { // for whom better gear lies in the store
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    // Takes the first such hero in the list, not the one who would gain most.
    const auto found = std::ranges::find_if(
        heroes, [](const ModelHero& hero) { return isInArmy(hero) && hasBetterGear(hero); });
    return found == heroes.end() ? nullptr : &*found;
}

constexpr double kNone = std::numeric_limits<double>::infinity(); // the value of what doesn't count

// Of all that his army wears, the piece with the lowest value.
struct Gear {
    // Both are set or neither is, so testing the piece is enough. They point into the models' data
    // and are meant for use at once, not for keeping.
    const ModelHero* hero = nullptr;
    const ModelEquipmentData* piece = nullptr;
    double value = kNone;
};
template <class Value>
Gear findWeakest(const Value& valueOf) {
    Gear weakest;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (!isInArmy(hero)) continue;
        for (const ModelEquipmentData* const piece : hero.getAllWorn()) {
            const double value = valueOf(hero, *piece);
            // The comparison is strict: a piece worth kNone can't displace the initial kNone, so
            // the result stays empty when nothing counts, and of equal pieces the first one found
            // stays.
            if (value < weakest.value) weakest = {&hero, piece, value};
        }
    }
    return weakest;
}

// The lowest level, measured by how much the next one would help whoever wears it.
Gear findGearToStrengthen() {
    // As long as the smiths rest or better gear lies in the store, no piece is named at all.
    // canStrengthen is false then too, however much silver there is.
    if (CDInfoUtil::isResting(ModelCD::Enhance) || findPoorlyDressed()) return {}; // that is free
    return findWeakest([](const ModelHero& wearer, const ModelEquipmentData& piece) {
        const double help = getWorthOfNextLevel(wearer, piece, piece.getLevel());
        const bool isPossible =
            piece.getLevel() < getHighestGear() && piece.getUpgradeCost() <= player()->getSilver();
        // Low levels and great help both make the value small. A piece of level 9 with a help of 2
        // has 10 / 2 = 5, one of level 19 with a help of 5 has 20 / 5 = 4, so the second is
        // chosen. The test for help above 0 also keeps the division sound.
        return isPossible && help > 0 ? (piece.getLevel() + 1) / help : kNone;
    });
}

// Something that can hardly become worse.
Gear findGearToRefine() {
    if (player()->getGameStep() < opening::kWashing) return {};
    return findWeakest([](const ModelHero&, const ModelEquipmentData& piece) {
        const int color = piece.getEquipmentRawData().getColor();
        // An attribute is poor when its value has index 0 for this color.
        const auto isPoor = [=](const RefineAtt& att) {
            return RefineConstant::getRefineIndex(color, att.attribute, att.value) == 0;
        };
        // hasRefineAtt is needed because all_of is true for an empty list: a piece without any
        // attributes would otherwise pass as one whose attributes are all poor. Pieces with
        // hasAttForChange are passed over.
        const bool isPossible =
            color >= equipment::Yellow && !piece.hasAttForChange() && piece.hasRefineAtt() &&
            equipment::canRefineFor(RefineConstant::getRefineSilverFormEquipmentId(piece.getId()),
                                    player()->getSilver());
        // There are no degrees here, only 0 or kNone, so the first piece that qualifies is the
        // result.
        return isPossible && std::ranges::all_of(piece.getAllRefineAtts(), isPoor) ? 0 : kNone;
    });
}

int countGifts() { // that his city still takes from him today, and he can pay; 0 as long as nobody has told
    const int city = player()->getCityId();
    // Comes before the city is looked up, as a village takes no gifts.
    if (realm::isVillage(city)) return 0;
    const ModelWorld* const world = gameWorld()->getModelWorld();
    const int given = world->getInvestedToday();
    // The price of a single gift, which depends on the city's prosperity. It must be above 0,
    // since the silver is divided by it below.
    const int64_t price = realm::getInvestment(1, world->getVisibleCityList().get(city).getprosperityValue());
    if (given < 0) return 0;
    // The smaller of what he can pay and what is left for today: 2,500 silver at a price of 1,000
    // make 2 gifts even if 3 are left, while 5,000 silver make 3. The inner max matters because
    // clamp demands an upper bound that isn't below the lower one.
    return int(
        std::clamp<int64_t>(player()->getSilver() / price, 0, std::max(0, realm::kInvestedADay - given)));
}

int lastMapWon() { // -1: none
    // The furthest map itself counts as not yet won.
    return ModelWarpath::getFurthestMap() - 1;
}

// The one that waits at the end of it for a team, as long as he has never beaten it.
std::pair<int, const ModelWarpathArmyRaw*> findHost() {
    // The caller must test the army and not the map, since 0 is a valid map and also what an empty
    // result holds. The map's data has to be there already; askWhatIsWorthwhile requests it with
    // wantMap.
    ModelWarpath* const roads = gameWorld()->getModelWarpath();
    const int map = lastMapWon();
    if (map < 0 || !roads->isMapExist(map)) return {};
    for (const ModelWarpathArmyRaw& army : roads->getWarpathRaw(map).getArmyRawList()) {
        if (army.getType() == campaign::kLegion && !roads->getMapById(map).isDefeated(army.getId()))
            return {map, &army};
    }
    return {};
}

// Of those who wait in the tavern, the one with most stars whom he can pay; or else whom he can nearly pay.
// Only somebody with more of them than one of his best five is worth so much. In a full house others make
// room for him: the tavern says how.
const ModelHeroRaw* findGreatHero() {
    constexpr size_t kArmy = 5;
    constexpr int kNearly = 4; // no more than one part in so many is missing
    ModelGeneral* const roster = gameWorld()->getModelGeneral();
    std::vector<int> stars;
    // Sorted from the highest down below, so that stars[kArmy - 1] is the weakest of his best
    // five. The test for fewer than five heroes also keeps that index within the list.
    for (const ModelHero& hero : roster->getActiveList()) stars.push_back(hero.getHeroRaw().getLever());
    if (stars.size() < kArmy) return nullptr; // his targets bring him the first ones
    std::ranges::sort(stars, std::greater());
    const ModelHeroRaw* best = nullptr;
    std::pair<bool, int> highest;
    for (const int id : roster->getCanRecruiteRawList()) {
        const ModelHeroRaw& hero = roster->getHeroRaw(id);
        // Negative or 0 when he can pay. At a price of 1,000 a quarter, 250, may be missing: with
        // 800 silver the hero is still considered, with 700 no longer.
        const int price = hero.getRecruitCost(), missing = price - player()->getSilver();
        // Pairs compare their first part first, and true is above false. So a hero of 4 stars whom
        // he can pay goes before one of 5 whom he can nearly pay; the stars decide only among
        // equals in that. Of the same rank the first one stays.
        const std::pair rank(missing <= 0, hero.getLever());
        if (roster->findHero(id) || hero.getLever() <= stars[kArmy - 1] || missing > price / kNearly ||
            !ModelMainCastle::canHold(price) || (best && rank <= highest))
            continue;
        best = &hero;
        highest = rank;
    }
    return best;
}

// The first in the list for whom the school is waiting. Until the school's data has arrived there
// is nobody.
const ModelHero* findPupil() {
    const ModelTrain* const school = gameWorld()->getModelTrain();
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (!school->isNew() && school->isWaitingFor(hero)) return &hero;
    }
    return nullptr;
}

// In the army, with the most room to grow, and the masters have time and room for him. Nobody is sent home
// for him, or the next one would soon stand before the door.
const ModelHero* findWeakestPupil() {
    constexpr int kBehind = 3; // levels
    const int lord = player()->getLevel();
    const ModelTrain* const school = gameWorld()->getModelTrain();
    const ModelHero* weakest = nullptr;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        // Stricter than canDrill, which is content with hasPlace: whoever isn't at the school yet
        // needs a free place here.
        const bool hasPlace = school->isTrainning(hero.getRid()) || school->hasFreePlace();
        // A hero must be at least three levels behind the lord: under a lord of level 20 those up
        // to 17 qualify. Of equal levels the first one stays.
        if (isInArmy(hero) && hero.getHeroLv() + kBehind <= lord && hasPlace && canDrill(hero) &&
            (!weakest || hero.getHeroLv() < weakest->getHeroLv()))
            weakest = &hero;
    }
    return weakest;
}

// Pays what needs no screen of its own.
class Cashier : public engine::Object, public Singleton<Cashier> {
public:
    void openChest(int index) { chest_.ask({}, messages.openOnlineChest, index); } // its icon tells the rest
    void drawSalary() {
        countSalaries(); // asks who holds the realm's offices: that is answered first
        // Only this request has a receiver here. The salary shown on success is worked out when
        // its answer comes, by which time the offices asked for just before are known.
        salary_.ask({}, messages.drawSalary);
    }

private:
    void receiveSalary(SFActionEvent* event) {
        using enum answers::DrawSalary;
        const auto answer = event->getAnswer(messages.drawSalary);
        // Only one refusal has a text of its own here; showRefusal is given the answer for the
        // others as well.
        if (answer != Done) return showRefusal(answer, {{Had, "OfficialView_TodayAlreadyReceiving"}});
        FlyWordView::playScoreAnimation({{Reward::Silver, getSalary()}});
    }

    Answer chest_{messages.openOnlineChest};
    Answer salary_{messages.drawSalary, {this, &Cashier::receiveSalary}};
};

void openGifts() {
    ActiveOption::openWorldView();
    SFGameSimulator::sendLocal(LocalMessage::InvestAtHome);
}

void openTraining(int hero) {
    ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training", nullptr, hero);
}

} // namespace

// The highest level is tested first, so a finished building never names the hall or the campaign
// as its obstacle. The hall depends on the campaign, the others on the hall: with a hall of level
// 12 a building of level 11 may rise, while one of level 12 has to wait for it.
Limit getLimit(const ModelBuild& building) {
    const int level = building.getLv();
    if (level >= building.getBuildRaw().getLevelMax()) return Limit::Highest;
    if (building.getRid() == buildings::Hall)
        return player()->getGameStep() < opening::getStepAbove(level) ? Limit::Campaign : Limit::None;
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    return level < hall ? Limit::None : Limit::Hall;
}

bool canRise(const ModelBuild& building) {
    // An empty list means that the server hasn't told about the builders yet. That counts as no,
    // not as builders who are free.
    const bool areBuildersKnown = !gameWorld()->getModelCD()->getCdListByType(ModelCD::Build).empty();
    return getLimit(building) == Limit::None && building.getCostSilver() <= player()->getSilver() &&
           areBuildersKnown && !CDInfoUtil::isResting(ModelCD::Build);
}

// Serves as test and amount in one: 0 while the taxes are unknown, used up or resting.
int getLevyDue() {
    const ModelTax* const taxes = gameWorld()->getModelTax();
    const bool isDue =
        !taxes->isNew() && taxes->getremainTimes() > 0 && !CDInfoUtil::isResting(ModelCD::Levy);
    return isDue ? taxes->getsilverNum() : 0;
}

// The time of the next duel is compared with the server's clock, not with that of the device,
// which the player may have set differently.
bool canDuel() {
    const ModelArena* const arena = gameWorld()->getModelArena();
    return player()->getLevel() >= opening::kArena && !arena->isNew() && arena->getChallengeNumber() > 0 &&
           arena->getNextChallengeData() <= gameWorld()->getModelGameInfo()->getCurrentServerTime();
}

int countFreeMen() {
    const ModelConscription* const calls = gameWorld()->getModelConscription();
    const bool isReady =
        !calls->isNew() && calls->getfreeConscriptionTimes() > 0 &&
        calls->getfreeConscriptionCdFinishTime() <= gameWorld()->getModelGameInfo()->getCurrentServerTime();
    // The number of men is limited by the room in the camp: with 900 of 1,000 soldiers and 300
    // offered, 100 come. The max keeps a camp above its limit from giving a negative number. A
    // full one gives 0, and so findFood doesn't hold back for it.
    const int room = std::max(0, player()->getSoldierMax() - player()->getSoldier());
    return isReady ? std::min(room,
                              gameWorld()->getModelMainCastle()->onLine("free_soldiers", buildings::Barracks))
                   : 0;
}

// Needs an academy, a place, room to grow, rested masters and enough merit, all at once. Being at
// the school already counts as having a place.
bool canDrill(const ModelHero& hero) {
    const ModelTrain* const school = gameWorld()->getModelTrain();
    return gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy).getLv() > 0 &&
           (school->isTrainning(hero.getRid()) || school->hasPlace()) && ModelTrain::getRoom(hero) > 0 &&
           !CDInfoUtil::isResting(ModelCD::HardTrain) && ModelTrain::getCost() <= player()->getJunGond();
}

// Beginning a training has no test for merit, unlike a drill. So a hero can pass here although the
// player couldn't pay for drilling him.
bool canLearn(const ModelHero& hero) {
    const ModelTrain* const school = gameWorld()->getModelTrain();
    const bool canBegin = !school->isTrainning(hero.getRid()) && school->hasFreePlace();
    return (canBegin && ModelTrain::getRoom(hero) > 0) || canDrill(hero);
}

namespace {

// The academy has to satisfy two levels: the one at which the science appears, and the one that
// its next step demands. The science's number is also its index in the list of levels.
bool isStudyOpen(int science) { // for whoever has the merit
    ModelScience* const sciences = gameWorld()->getModelScience();
    const int academy = gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy).getLv(),
              level = sciences->getScienceLevelListItem(size_t(science));
    const ModelScienceRaw& row = sciences->getScienceRaw(science);
    return player()->getGameStep() >= opening::kSciences && academy >= row.getComeOutLevel() &&
           academy >= sciences->getUpgradeNeedJjcLevel(science, level) && level < row.getMaxLevel();
}

// What the step from the present level to the next one costs, so it changes with each study.
int getStudyPrice(int science) {
    ModelScience* const sciences = gameWorld()->getModelScience();
    return sciences->getUpgradeNeedJunGong(science, sciences->getScienceLevelListItem(size_t(science)));
}

// The limit sinks to the price of each find, which makes the last find the cheapest. With a limit
// of 500 and prices of 300, 400 and 300, the 400 is skipped and the second 300 replaces the first,
// since only dearer ones are left out.
int findCheapestStudy(bool isForBattle, int most) { // merit that it may cost
    constexpr int kOfBattle = 0;                    // their type
    int best = -1;
    for (const int science : ModelScience::getScienceList()) {
        const int type = gameWorld()->getModelScience()->getScienceRaw(science).getType();
        if ((isForBattle && type != kOfBattle) || getStudyPrice(science) > most || !isStudyOpen(science))
            continue;
        best = science;
        most = getStudyPrice(science);
    }
    return best;
}

} // namespace

bool canStudy(int science) {
    return isStudyOpen(science) && getStudyPrice(science) <= player()->getJunGond();
}

void openStudy(int science) {
    const int tab = gameWorld()->getModelScience()->getScienceRaw(science).getType();
    hooks::ArmyView::switchTableViewScience();
    // The tab is added to the order, so the orders that follow ShowScience must run in the
    // sequence of the types.
    SFGameSimulator::sendLocal(LocalMessage::Tutor, TutorOrder::ShowScience + tab, science);
    // The finger points only at a study that he can pay for now; otherwise the science is just
    // shown.
    if (canStudy(science)) pointing::pointAt(formatString("science %d", science));
}

bool canDressBetter() {
    return findPoorlyDressed();
}

bool canStrengthen() {
    return findGearToStrengthen().piece;
}

int findStudy(bool isForBattle) {
    return findCheapestStudy(isForBattle, player()->getJunGond());
}

// The merit already includes what was gained. At a price of 500, 450 merit tells what is still
// ahead. With 520 after a gain of 50 he had 470 before, so the study has just been reached and is
// announced. After a gain of only 10 he had 510 and knew already, so the text is empty.
std::string tellNextStudy(int gained) {
    // No limit on the price, because a study that is still too dear is to be named as well.
    const int science = findCheapestStudy(true, std::numeric_limits<int>::max());
    if (science < 0) return "";
    const int merit = player()->getJunGond(), price = getStudyPrice(science),
              level = gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science)) + 1;
    const std::string& name = gameWorld()->getModelScience()->getScienceRaw(science).getName();
    if (merit < price) return text("Worthwhile_StudyAhead", merit, price, name, level);
    return merit - gained < price ? text("Worthwhile_StudyReached", name, level) : "";
}

void askWhatIsWorthwhile() {
    // The results of these three calls are dropped on purpose: reaching for the model is what
    // makes it fetch.
    gameWorld()->getModelTrain(); // each fetches what it tells
    gameWorld()->getModelConscription();
    gameWorld()->getModelFoodMarket();
    if (player()->getLevel() >= opening::kFields)
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.farms);
    if (player()->getGameStep() >= opening::kWorld && !gameWorld()->getModelWorld()->isNew())
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.world); // a day may have begun
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.taxes);
    // For findHost, which can't name the army at the end of a map whose data hasn't come.
    if (const int map = lastMapWon(); map >= 0) gameWorld()->getModelWarpath()->wantMap(map);
    if (player()->getLevel() >= opening::kArena)
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.arena);
    if (player()->getLevel() >= opening::kLegions && player()->getLegionId() < 1) // or he waits for an answer
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.legion);
}

namespace {

// Good for one run: the list is moved out at the end. What a step finds depends on the models, but
// whether its entry is kept also depends on the steps before it, because of the titles.
class Search {
public:
    std::vector<Worthwhile> run() {
        // The sequence is that of the finished list, and it also decides which of two entries with
        // the same title survives. Moving a step can therefore change the gain shown and not only
        // the place.
        findPlace();
        findFood();
        findPay();
        findRise();
        findLessons();
        findIdle();
        findFights();
        findGrowth();
        findCompany();
        findRest();
        findBattle();
        return std::move(all_);
    }

private:
    void findPlace();
    void findFood();
    void findPay();
    void findRise();
    void findLessons();
    void findIdle();
    void findFights();
    void findGrowth();
    void findCompany();
    void findRest();
    void findBattle();
    void addStudy(Worthwhile::Means means, int science, const std::string& gain);
    void addGear(Worthwhile::Means means, const Gear& gear, const std::string& gain);

    void addFor(Worthwhile::Means means, const std::string& title, const std::string& gain,
                const std::function<void()>& open) {
        // The title is the key. Gifts, for example, can be found by findRise with an office as
        // their gain and again by findGrowth with their number; the second is dropped, and the
        // player sees the office.
        if (!std::ranges::count(all_, title, &Worthwhile::title)) all_.push_back({means, title, gain, open});
    }
    void add(const std::string& title, const std::string& gain, const std::function<void()>& open) {
        addFor(Worthwhile::Nothing, title, gain, open);
    }

    std::vector<Worthwhile> all_;
};

// A science may have opened it, or a hero has just come.
void Search::findPlace() {
    const ModelFormation* const army = gameWorld()->getModelFormation();
    if (player()->getGameStep() < opening::kSciences || !army->countMissingHeroes()) return;
    // There may be a gap in the formation and still nobody at home to fill it, hence the test
    // below.
    const ModelHero* const hero = formations::findBestAtHome(army->getDefaultFormation());
    if (hero)
        addFor(Worthwhile::Place, text("Worthwhile_Place", hero->getHeroRaw().getName()),
               text("Worthwhile_PlaceGain"), [] { hooks::ArmyView::switchTableViewFormation(); });
}

// Without it there won't be another army.
void Search::findFood() {
    if (countFreeMen()) return; // that comes first
    const FoodSource source = findFoodSource();
    const std::string food = ui::grouped(source.food);
    switch (source.kind) {
    case FoodSource::None: return;
    case FoodSource::Farm:
        return addFor(Worthwhile::Hunger, text("Worthwhile_Farm"), text("Worthwhile_FarmGain", food),
                      ActiveOption::openFarmView);
    case FoodSource::Market:
        return addFor(Worthwhile::Hunger, text("Worthwhile_Food"), text("Worthwhile_FoodGain", food),
                      ActiveOption::openFoodMarketView);
    // Has the same title as the market, but its gain names no amount of food.
    case FoodSource::BlackMarket:
        return addFor(Worthwhile::Hunger, text("Worthwhile_Food"), text("Worthwhile_DearFood"),
                      ActiveOption::openFoodMarketView);
    }
}

void Search::findPay() {
    const ModelOnlineRewardData* const chest = gameWorld()->getModelOnlineRewardData();
    // The index is copied into the function, so a tap opens the chest that was offered, even if
    // the model has moved on to another one by then.
    if (chest->isThere() && chest->getSecondsLeft() == 0)
        add(text("Worthwhile_Chest"),
            "+" + OnlineRewardRawMgr::shared()->getReward(chest->getIndex()).inWords(),
            [index = chest->getIndex()] { Cashier::shared()->openChest(index); });
    if (const int levy = getLevyDue())
        add(text("Worthwhile_Levy"), "+" + silver(levy), ActiveOption::openTaxView);
    if (isSalaryDue())
        add(text("Worthwhile_Salary"), "+" + silver(getSalary()), [] { Cashier::shared()->drawSalary(); });
}

// An office that is his, or a single step away; and a hero who would change his army.
void Search::findRise() {
    if (const ModelOfficialRaw* const office = findPromotion())
        addFor(Worthwhile::Rise, text("Worthwhile_Office"), office->getName(),
               ActiveOption::openOfficialView);
    else if (const ModelOfficialRaw* const next = findNextOffice()) {
        // The prestige that he lacks for the next office. A duel is named when a single reward
        // closes the gap, and only otherwise gifts, if those he can give today, up to the limit
        // from kInvestments, are enough. If neither does, the office isn't mentioned.
        const int missing = next->getRequireWeiWang() - player()->getWieWang();
        const std::string gain = text("Worthwhile_NextOffice", next->getName());
        if (canDuel() && missing <= BaseValue::shared()->getarena_reward_ww())
            addFor(Worthwhile::Rise, text("Worthwhile_Duel"), gain, ActiveOption::openArenaView);
        else if (missing <=
                 realm::getPrestige(std::min(countGifts(), realm::kInvestments[2]), player()->getLevel()))
            addFor(Worthwhile::Rise, text("Worthwhile_Invest"), gain, openGifts);
    }
    if (const ModelHeroRaw* const hero = findGreatHero()) {
        // Above 0 for a hero whom he can only nearly pay. The gain then tells what is missing,
        // else the price with a minus.
        const int missing = hero->getRecruitCost() - player()->getSilver();
        addFor(Worthwhile::Rise, text("Worthwhile_Recruit", hero->getName()),
               missing > 0 ? text("Worthwhile_Missing", silver(missing))
                           : "-" + silver(hero->getRecruitCost()),
               [id = hero->getId()] { hooks::WarpathStrongView::follow(Remedy::Recruit, id); });
    }
}

// They are free, and he fights all the same.
void Search::findLessons() {
    if (const ModelHero* const pupil = findPupil())
        add(text("Worthwhile_Train", pupil->getHeroRaw().getName()), text("Worthwhile_TrainGain"),
            [id = pupil->getRid()] { openTraining(id); });
}

// He has enough for many times, and nothing in his town waits for it.
void Search::findIdle() {
    // Idle means enough for ten times: if a drill costs 200 merit, 2,000 are needed. kPoor is the
    // bound for getTimesWithAcademy, from which on no pupil is looked for and the merit is offered
    // to a science.
    constexpr int kMany = 10, kPoor = 3;
    const auto tell = [](Reward::Kind kind, int amount) {
        return text("Worthwhile_Idle", Reward{kind, amount}.inWords());
    };
    const int merit = player()->getJunGond();
    const bool paysToDrill = ModelTrain::getTimesWithAcademy() < kPoor;
    if (player()->getGameStep() >= opening::kSciences && merit >= kMany * ModelTrain::getCost()) {
        // Drilling goes before studying; a science is looked for only when there is no pupil. The
        // title depends on whether the hero is at the school already or has to be sent there
        // first.
        if (const ModelHero* const pupil = paysToDrill ? findWeakestPupil() : nullptr)
            addFor(Worthwhile::Idle,
                   text(gameWorld()->getModelTrain()->isTrainning(pupil->getRid()) ? "Worthwhile_Drill"
                                                                                   : "Worthwhile_Train",
                        pupil->getHeroRaw().getName()),
                   tell(Reward::Merit, merit), [id = pupil->getRid()] { openTraining(id); });
        else if (const int science = findStudy(); science >= 0)
            addStudy(Worthwhile::Idle, science, tell(Reward::Merit, merit));
    }
    // Silver isn't idle while a building can be raised with it, so gear is considered only when
    // there is none.
    const Gear gear = findBuilding() < 0 ? findGearToStrengthen() : Gear();
    // Widened before it is multiplied: ten times a price above some 214 million wouldn't fit into
    // an int.
    if (gear.piece && kMany * int64_t(gear.piece->getUpgradeCost()) <= player()->getSilver())
        addGear(Worthwhile::Idle, gear, tell(Reward::Silver, player()->getSilver()));
}

void Search::findFights() {
    // Revenge takes the place of the plain duel, so this step never adds both. The duel that
    // findRise offers for an office has another title than revenge and can stand beside it.
    if (const ModelEnemy* const victor = gameWorld()->getModelArena()->findVictor(); victor && canDuel())
        add(text("Worthwhile_Revenge"), text("Worthwhile_RevengeGain", victor->getEnemyName()),
            ActiveOption::openArenaView);
    else if (canDuel())
        add(text("Worthwhile_Duel"), text("Worthwhile_DuelGain"), ActiveOption::openArenaView);
    if (countFreeMen())
        add(text("Worthwhile_Call"), text("Worthwhile_CallGain"), ActiveOption::openBrrackView);
    // The pointer tells whether there is an army. The fight needs at least one order.
    if (const auto [map, host] = findHost(); host && player()->getJunLing() > 0)
        addFor(Worthwhile::Orders, host->getName(), text("Worthwhile_HostGain"),
               [map] { ActiveOption::openMap(map); });
}

void Search::findGrowth() {
    if (const ModelHero* const hero = findPoorlyDressed())
        add(text("Worthwhile_Dress", hero->getHeroRaw().getName()), text("Worthwhile_DressGain"),
            [id = hero->getRid()] {
                // The move is looked up when the entry is tapped, not when it is found. The better
                // piece may be gone by then, and a negative result becomes slot 0.
                hooks::EnhanceView::open(hooks::EnhanceView::Slots, id, std::max(0, findGearMove(id).piece));
            });
    if (const int building = findBuilding(); building >= 0) {
        const ModelBuild& known = gameWorld()->getModelMainCastle()->getBuilding(building);
        addFor(Worthwhile::Silver, text("Worthwhile_Build", known.getBuildRaw().getName(), known.getLv() + 1),
               "-" + silver(known.getCostSilver()),
               [=] { SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, building); });
    }
    if (const auto [hero, piece, value] = findGearToRefine(); piece)
        addFor(Worthwhile::Silver, text("Worthwhile_Refine", hero->getHeroRaw().getName()),
               "-" + silver(RefineConstant::getRefineSilverFormEquipmentId(piece->getId())),
               [hero = hero->getRid()] { hooks::EnhanceView::open(hooks::EnhanceView::Wash, hero, 0); });
    // Carries the same title as the entry of findIdle for the same hero, so it is dropped when
    // idle silver has already been offered for his gear.
    if (const Gear gear = findGearToStrengthen(); gear.piece)
        addGear(Worthwhile::Silver, gear,
                text("Worthwhile_GearGain", gear.piece->getLevel(), getHighestGear()));
    if (const int gifts = countGifts())
        addFor(Worthwhile::Silver, text("Worthwhile_Invest"), text("Worthwhile_InvestGain", gifts),
               openGifts);
    if (const int science = findStudy(); science >= 0)
        addStudy(Worthwhile::Merit, science, text("Worthwhile_Merit", getStudyPrice(science)));
}

// Needs a gear that was found, as both pointers are followed without a test; the callers check the
// piece.
void Search::addGear(Worthwhile::Means means, const Gear& gear, const std::string& gain) {
    addFor(means, text("Worthwhile_Gear", gear.hero->getHeroRaw().getName()), gain,
           [hero = gear.hero->getRid(), piece = gear.piece->getId()] {
               hooks::EnhanceView::open(hooks::EnhanceView::Strengthen, hero, piece);
           });
}

// Shares its text with the buildings, so only the name tells them apart. The level shown is the
// one that the study leads to.
void Search::addStudy(Worthwhile::Means means, int science, const std::string& gain) {
    const int level = gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science));
    const ModelScienceRaw& row = gameWorld()->getModelScience()->getScienceRaw(science);
    addFor(means, text("Worthwhile_Build", row.getName(), level + 1), gain, [=] { openStudy(science); });
}

void Search::findCompany() {
    if (player()->getLevel() >= opening::kLegions && player()->getLegionId() < 1 &&
        gameWorld()->getModelLegion()->getLegionModelData() < 0) // he waits for no answer
        add(text("Worthwhile_Legion"), text("Worthwhile_LegionGain"), ActiveOption::openLegion);
    const bool isWorldOpen = player()->getGameStep() >= opening::kWorld;
    // A raid or the way into the world, never both. The second is also for a player above the
    // peaceful levels who has no orders left.
    if (isWorldOpen && player()->getLevel() > realm::kLastInPeace && player()->getJunLing() > 0)
        addFor(Worthwhile::Raid, text("Worthwhile_Raid"), text("Worthwhile_RaidGain"),
               [] { ActiveOption::openOver("FoeSeeker"); }); // whom he can beat
    else if (isWorldOpen)
        add(text("Worthwhile_World"), text("Worthwhile_WorldGain"),
            [] { hooks::GuideMgr::doEventById(lesson::GoAndInvest); });
}

// Who is back first, of those for whom he has work.
void Search::findRest() {
    // Candidates for waiting, each with the condition under which its return would be of use. A
    // plain function pointer is enough, as the lambdas capture nothing.
    const struct {
        bool isWanted;
        ModelCD::Type kind;
        const char* title;
        void (*open)();
    } kinds[] = {
        {gameWorld()->getModelTax()->getremainTimes() > 0, ModelCD::Levy, "Worthwhile_Levy",
         ActiveOption::openTaxView},
        {ModelTrain::getCost() <= player()->getJunGond(), ModelCD::HardTrain, "Worthwhile_Drills",
         [] { ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training"); }},
        {true, ModelCD::Enhance, "Worthwhile_Smiths", [] { hooks::EnhanceView::switchViewStrengthen(); }},
    };
    int seconds = std::numeric_limits<int>::max();
    Worthwhile first;
    for (const auto& [isWanted, kind, title, open] : kinds) {
        // 0 stands for both not wanted and not resting, and is skipped. With rests of 600, 300 and
        // 900 seconds the second is kept, and only one entry comes out of this step.
        const int rest = isWanted ? CDInfoUtil::getRest(kind) : 0;
        if (!rest || rest >= seconds) continue;
        seconds = rest;
        first = {Worthwhile::Time, text(title), text("Worthwhile_Rest", CDInfoUtil::inMinutes(rest)), open};
    }
    // Without anyone at rest the function is still empty, and nothing is added.
    if (first.open) all_.push_back(first);
}

void Search::findBattle() {
    // Comes last and asks for nothing but an order, so a player with orders left always finds
    // something in the list.
    if (const int orders = player()->getJunLing())
        addFor(Worthwhile::Orders, text("Worthwhile_Battle"), text("Worthwhile_BattleGain", orders),
               ActiveOption::openBattleView);
}

} // namespace

// Starts from an empty list each time, so nothing found earlier lingers after the models have
// changed.
std::vector<Worthwhile> findWorthwhile() {
    return Search().run();
}
