#include "Classes/quests/GuideActions.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/GuideAnimationView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFSwallowsTouchesLayer.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

using Action = std::function<void()>;

constexpr int kOffices = 24, kInvest = 32, kStopAlarm = 107, kGoHomeToRise = 110, kRaiseHall = 200,
              kRaiseAcademy = 205, kClaimTarget = 208, kPutOnArmour = 209, kTakeSpear = 210,
              kStrengthen = 211, kTrain = 218, kMigrate = 224, kRaiseScience = 228, kRecruitRider = 234,
              kRecruitPhysician = 235, kPlaceRider = 236, kPlacePhysician = 237, kOpenPlace = 242;
constexpr int kRider = GuideAnimationView::kSecondHero, kPhysician = 26;

// --- what most of them do

template <class... Arguments>
Action tell(int message, Arguments... arguments) {
    return [=] { SFGameSimulator::sendLocal(message, arguments...); };
}

template <class... Arguments>
Action order(Arguments... arguments) {
    return tell(LocalMessage::Tutor, int(arguments)...);
}

Action openPanel(int building) {
    return tell(LocalMessage::OpenLevyHall, building);
}

Action open(const char* screen, int z = SceneOrder::Windows) {
    return [=] { ActiveOption::openOver(screen, z); };
}

Action openForm(const char* screen, const char* title) {
    return [=] { ActiveOption::openInForm(screen, title); };
}

// False when the player doesn't see it.
bool press(const std::string& name) {
    auto* const button = dynamic_cast<MenuItem*>(ui::named(name));
    if (button) button->activate();
    return button;
}

// --- the others

Action raise(int building) { // where its panel has closed, the player finds the button himself
    return [=] {
        if (!press("shengji")) openPanel(building)();
    };
}

Action recruit(int hero) {
    return [=] {
        if (gameWorld()->getModelGeneral()->isActiveHeroExist(hero)) // he goes on with him
            return hooks::GuideMgr::triggerGuideEvent(lesson::Recruited);
        press(formatString("recruit %d", hero));
    };
}

Action showDrag(int animation) {
    return [=] {
        GuideAnimationView* const view = GuideAnimationView::create();
        scenes()->getCurrentScene()->addChild(view, SceneOrder::Shows);
        view->showAnimWithId(animation);
    };
}

constexpr int kSpear = 1; // with which everybody begins

void takeSpear() {
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    if (!heroes.empty())
        SFGameSimulator::shared()->sendActionRequest(messages.putOn, heroes.at(0).getRid(), kSpear);
}

void leaveCampaign() {
    if (!press("back")) ActiveOption::openCastleView();
}

void openCampaign() {
    if (scenes()->isSceneNodeExist("fightView")) scenes()->removeWith("fightView", true);
    ActiveOption::openBattleView();
}

// As its own button would. The screens that windows lie over stay.
void closeWindow() {
    CCWinForm* const window = CCWinForm::uppermost();
    const auto& screens = scenes()->getCurrentScene()->getChildren();
    if (window && !screens.empty() && window != screens.front()) window->keyBackClicked();
}

// A battle that nobody fights, to show what one looks like.
void playScriptedBattle() {
    constexpr int kTag = 199;
    constexpr float kSeconds = 1;
    bool isBusy = false;
    hooks::FightMgr::isBusy(isBusy);
    if (isBusy) return;
    AdMgr::flurryLogEvent("FUNNEL_29_1V5");
    MaskLayer* const mask = MaskLayer::create(); // until the curtain is there
    mask->runAction(act::sequence(act::wait(kSeconds), act::removeSelf()));
    scenes()->getCurrentScene()->addChild(mask, SceneOrder::Shows, kTag);
    hooks::FightMgr::playTutorial();
}

constexpr int kAlarm = 10; // a tag

void stopAlarm() {
    scenes()->getCurrentScene()->removeChildByTag(kAlarm);
    SFGameSimulator::sendLocal(LocalMessage::RemoveFires);
}

// Only for whom the tutorial will end it: not for those who know the game.
void startAlarm() {
    const auto endsIt = [](const ModelGuideItem& step) {
        return std::ranges::count(step.getFunction(), kStopAlarm) > 0;
    };
    if (!guide::isToCome(endsIt)) return;
    stopAlarm();
    const Size screen = adapterGetScreenSize();
    Node* const light = ui::panel("red_bg.png", {screen.width * 1.05f, screen.height * 1.02f});
    light->runAction(act::scenery(
        act::forever(act::sequence(act::fadeTo(0.5f, 100), act::wait(0.6f), act::fadeTo(0.5f, 255)))));
    ui::add(scenes()->getCurrentScene(), light,
            {.at = adapterGetScreenCenter(), .tag = kAlarm, .z = SceneOrder::Alarm});
    SFGameSimulator::sendLocal(LocalMessage::ShowFires);
}

// --- all of them

const std::map<int, Action>& table() {
    using enum ModelMainCastle::Building;
    using Order = TutorOrder;
    static const std::map<int, Action> actions{
        // windows
        {0, openPanel(Hall)},
        {1, openPanel(Barracks)},
        {2, openPanel(Armoury)},
        {3, openPanel(Granary)},
        {4, openPanel(Workshop)},
        {5, openPanel(Academy)},
        {6, open("HeroNewView")},
        {7, openForm("ArmyTrainningView", "ArmyView_Training")},
        {8, openForm("EducateHeroView", "ArmyView_Culture")},
        {9, openForm("InheritView", "InheritView_Inherit")},
        {10, openForm("ArmyEquipmentView", "ArmyView_Equipment")},
        {11, [] { hooks::EnhanceView::switchViewStrengthen(); }},
        {12, [] { hooks::EnhanceView::switchViewStore(); }},
        {13, [] { hooks::EnhanceView::switchWashView(); }},
        {14, [] { hooks::EnhanceView::switchViewAppoint(); }},
        {15, [] { hooks::ArmyView::switchTableViewRecruit(); }},
        {16, [] { hooks::ArmyView::switchTableViewFormation(); }},
        {17, [] { hooks::ArmyView::switchTableViewScience(); }},
        {18, [] { hooks::MissionView::switchToMainTargetView(); }},
        {19, [] { hooks::MissionView::switchToMainQuestView(); }},
        {20, [] { hooks::MissionView::switchToDailyView(); }},
        {21, [] { hooks::MissionView::switchToActiveView(); }},
        {22, ActiveOption::openArenaView},
        {23, ActiveOption::openTaxView},
        {24, ActiveOption::openOfficialView},
        {25, ActiveOption::openWorkShopView},
        {26, ActiveOption::openFoodMarketView},
        {27, open("ConscriptionView", 135)},
        {28, order(Order::OpenSeventhArmy)},
        {29, ActiveOption::openLegion},
        {30, ActiveOption::openShop},
        {31, order(Order::OpenCapital)},
        {kInvest, order(Order::InvestInCapital)},
        {33, order(Order::OpenNextArmy)},
        {34, order(Order::LeaveBattle)},
        {35, open("LargeActivityPage")},

        // screens
        {100, leaveCampaign},
        {101, ActiveOption::openFarmView},
        {102, ActiveOption::openSilverView},
        {103, openCampaign},
        {104, ActiveOption::openWorldView},
        {105, playScriptedBattle},
        {106, startAlarm},
        {kStopAlarm, stopAlarm},
        {108, [] { ComonTag::shared()->doEventById(ComonTag::Invest, 0); }},
        {109, [] { ComonTag::shared()->doEventById(ComonTag::Building, ModelMainCastle::Academy); }},
        {kGoHomeToRise, leaveCampaign},

        // what is done in them
        {kRaiseHall, raise(Hall)},
        {201, raise(Barracks)},
        {202, raise(Armoury)},
        {203, raise(Granary)},
        {204, raise(Workshop)},
        {kRaiseAcademy, raise(Academy)},
        {206, order(Order::AttackArmy)},
        {207, order(Order::ShowTroop)},
        {kClaimTarget, order(Order::ClaimTarget)},
        {kPutOnArmour, showDrag(GuideAnimationView::Armour)},
        {kTakeSpear, takeSpear},
        {kStrengthen, order(Order::Strengthen)},
        {217, order(Order::Educate)},
        {kTrain, order(Order::StartTraining)},
        {219, order(Order::Drill)},
        {220, order(Order::ChooseTraining)},
        {221, order(Order::DrawSalary)},
        {222, order(Order::RiseInOffice)},
        {kMigrate, order(Order::Migrate)},
        {225, order(Order::ShowScience)},
        {226, order(Order::ShowScience + 1)},
        {227, order(Order::ShowScience + 2)},
        {kRaiseScience, order(Order::RaiseScience, 0)},
        {229, order(Order::RaiseScience, 1)},
        {230, order(Order::ShowRecruits)},
        {231, order(Order::ShowRecruits + 1)},
        {232, order(Order::ShowRecruits + 2)},
        {233, order(Order::ShowRecruits + 3)},
        {kRecruitRider, recruit(kRider)},
        {kRecruitPhysician, recruit(kPhysician)},
        {kPlaceRider, showDrag(GuideAnimationView::SecondHero)},
        {kPlacePhysician,
         [] {
             constexpr int kFormation = 1;
             SFGameSimulator::sendLocal(LocalMessage::SelectArmyTab, kFormation);
             order(Order::ShowHero)();
         }},
        {238, closeWindow},
        {239, order(Order::ChooseFirstHero)},
        {240, order(Order::BuyTrainingPlace)},
        {241, order(Order::ChooseSecondHero)},
        {kOpenPlace,
         [] {
             constexpr int kFormations = 2; // the tab
             hooks::ArmyView::switchTableViewScience();
             order(Order::ShowScience + kFormations)();
         }},
    };
    return actions;
}

const auto answered = hooks::GuideMgr::doEventById.answer(guide::perform);

// --- whether he can do it, and hasn't found out by himself. What the server hasn't told yet hinders nobody.

bool hasSilver(int price) {
    return gameWorld()->getModelPlayerInfo()->getSilver() >= price;
}

bool isResting(const Ref<CDinfo>& cooldown) {
    return CDInfoUtil::getCDStateByCDInfo(cooldown) == enCDState::Locked;
}

bool canBuild(const ModelBuild& building) {
    const auto builders = gameWorld()->getModelCD()->getCdListByType(ModelCD::Build);
    return hasSilver(building.getCostSilver()) &&
           (builders.empty() || !std::ranges::all_of(builders, isResting));
}

const ModelBuild* find(ModelMainCastle::Building building) {
    return gameWorld()->getModelMainCastle()->getBuildingList().find(building);
}

constexpr int kRuin = 1; // the hall's level

// Out of the ruin that the first lesson speaks of: wherever he has left her, he doesn't hear of it again.
bool canRaiseHall() {
    const ModelBuild* const hall = find(ModelMainCastle::Hall);
    return !hall ||
           (hall->getLv() <= kRuin &&
            gameWorld()->getModelPlayerInfo()->getGameStep() >= opening::getStepAbove(hall->getLv()) &&
            canBuild(*hall));
}

// Drills are worth less than they could be, and he hasn't raised it by himself.
bool canRaiseAcademy() {
    constexpr int kNew = 1; // level
    const ModelBuild* const hall = find(ModelMainCastle::Hall);
    const ModelBuild* const academy = find(ModelMainCastle::Academy);
    return !hall || !academy ||
           (academy->getLv() <= kNew && academy->getLv() < hall->getLv() && canBuild(*academy));
}

// No hero rises above the main hall.
bool canHeroesRise() {
    const ModelBuild* const hall = find(ModelMainCastle::Hall);
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    return !hall || heroes.empty() || std::ranges::any_of(heroes, [=](const ModelHero& hero) {
        return hero.getHeroLv() < hall->getLv();
    });
}

// The first armour comes with the hall's new roof.
bool hasArmour() {
    const ModelBuild* const hall = find(ModelMainCastle::Hall);
    return !hall || hall->getLv() > kRuin;
}

bool canStrengthen() {
    const auto& items = gameWorld()->getModelEquipment()->getEquipmentList();
    const auto isPaid = [](const auto& item) {
        return !item.isInStore() && hasSilver(item.getUpgradeCost());
    };
    const auto isStrengthened = [](const auto& item) { return item.getLevel() > 1; };
    return std::ranges::none_of(items, isStrengthened) &&
           std::ranges::none_of(gameWorld()->getModelCD()->getCdListByType(ModelCD::Enhance), isResting) &&
           (gameWorld()->getModelEquipment()->isNew() ? hasArmour() : std::ranges::any_of(items, isPaid));
}

bool hasStudied() {
    constexpr int kFormations = 2; // everybody knows a little of some of them
    ModelScience* const sciences = gameWorld()->getModelScience();
    return std::ranges::any_of(ModelScience::getScienceList(), [=](int science) {
        return sciences->getScienceRaw(science).getType() != kFormations &&
               sciences->getScienceLevelListItem(size_t(science)) > 0;
    });
}

bool canRaiseScience() {
    constexpr int kFirst = 0;
    ModelScience* const sciences = gameWorld()->getModelScience();
    if (hasStudied()) return false;
    const ModelBuild* const academy = find(ModelMainCastle::Academy);
    const int level = sciences->getScienceLevelListItem(kFirst);
    return sciences->isNew() || !academy ||
           (academy->getLv() >= sciences->getUpgradeNeedJjcLevel(kFirst, level) &&
            gameWorld()->getModelPlayerInfo()->getJunGond() >=
                sciences->getUpgradeNeedJunGong(kFirst, level));
}

// The first one: whoever has had its silver knows where the next lies.
bool canClaimTarget() {
    constexpr int kFirst = 101, kReached = 1;
    const ModelMainTarget* const target = gameWorld()->getModelMainTarget();
    return target->getTargetState() == kReached && target->getId() <= kFirst;
}

bool serves(int hero) {
    return gameWorld()->getModelGeneral()->isActiveHeroExist(hero);
}

bool canRecruit(int hero) {
    return !serves(hero) && hasSilver(gameWorld()->getModelGeneral()->getHeroRaw(hero).getRecruitCost());
}

bool canPlace(int hero) {
    const ModelFormation* const army = gameWorld()->getModelFormation(); // asked for before the lesson is due
    return serves(hero) && !std::ranges::count(army->getDefaultFormation(), hero);
}

bool hasFreePlace() {
    const ModelFormation* const army = gameWorld()->getModelFormation();
    if (army->isNew()) return true;
    for (int place = 0; place < ModelFormation::PLACES; ++place) {
        if (army->isFree(place)) return true;
    }
    return false;
}

} // namespace

void guide::perform(int action) {
    const auto known = table().find(action);
    if (known == table().end()) return log("the tutorial doesn't know how to do %d", action);
    known->second();
}

bool guide::isPossible(int action) {
    const auto isInStore = [](int item) {
        const auto* const gear = gameWorld()->getModelEquipment();
        const ModelEquipmentData* const found = gear->getEquipmentList().find(item);
        return found ? found->isInStore() : gear->isNew();
    };
    const auto isAtCourt = [] { return realm::isCapital(gameWorld()->getModelPlayerInfo()->getCityId()); };
    switch (action) {
    case kOffices: return gameWorld()->getModelPlayerInfo()->getOfficeLevel() == 0; // else he has been there
    case kGoHomeToRise: return !canHeroesRise();
    case kRaiseHall: return canRaiseHall();
    case kRaiseAcademy: return canRaiseAcademy();
    case kStrengthen: return canStrengthen();
    case kTrain: return gameWorld()->getModelTrain()->getTaskList().empty() && canHeroesRise();
    case kRaiseScience: return canRaiseScience();
    case kInvest: return isAtCourt();
    case kClaimTarget: return canClaimTarget();
    case kPutOnArmour: return isInStore(GuideAnimationView::kArmour);
    case kTakeSpear: return isInStore(kSpear);
    case kMigrate: return !isAtCourt();
    case kRecruitRider: return canRecruit(kRider);
    case kRecruitPhysician: return canRecruit(kPhysician);
    case kPlaceRider: return canPlace(kRider);
    case kPlacePhysician: return canPlace(kPhysician) && hasFreePlace();
    case kOpenPlace: return canPlace(kPhysician) && !hasFreePlace();
    }
    return true;
}

bool guide::isDemonstration(int action) {
    return action == kPutOnArmour || action == kPlaceRider;
}

bool guide::isToCome(const std::function<bool(const ModelGuideItem&)>& isMeant) {
    return std::ranges::any_of(gameWorld()->getModelGuide()->getGuideData(), [&](const ModelGuideItem& step) {
        const std::string id = convertToString(step.getid_());
        return isMeant(step) && !GuideProgressMgr::shared()->getIsFinish(id, GuideProgressMgr::Step);
    });
}
