/*
 * Carries out the steps of the tutorial and judges which of them still make sense. An event from
 * the hook reaches guide::perform(), which finds the action in table() and runs it: it opens a
 * window, presses a named button, or sends a local message that the screen concerned acts on.
 * guide::isPossible() changes nothing and reads the models alone, so that a lesson can be left out
 * when the player can't follow it or has learned it by himself. guide::isToCome() searches the
 * steps that aren't finished yet, on which the alarm's fires depend.
 */
#include "Classes/quests/GuideActions.h"

#include "Classes/models/BetterGear.h"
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
#include "Classes/ui/HeroColumn.h"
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

using enum lesson::Action;

// Heroes' ids. The rider is the same one that the drag animation shows, so recruiting him and
// placing him can't drift apart.
constexpr int kRider = GuideAnimationView::kSecondHero, kPhysician = 26;

// --- what most of them do

template <class... Arguments>
Action tell(int message, Arguments... arguments) {
    // Everything is captured by value, because the action runs long after this function has
    // returned.
    return [=] { SFGameSimulator::sendLocal(message, arguments...); };
}

// All orders travel as one message, told apart by their first number. order(Order::RaiseScience,
// 1) sends Tutor with that order and a 1 behind it; the cast lets enums and sums such as
// ShowScience + 1 pass alike.
template <class... Arguments>
Action order(Arguments... arguments) {
    return tell(LocalMessage::Tutor, int(arguments)...);
}

Action openPanel(int building) {
    // Whatever its name says, the message carries the building and is used here for each of them.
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
    // The cast gives null both when nothing bears the name and when what bears it is no button;
    // either way nothing is pressed.
    auto* const button = dynamic_cast<MenuItem*>(ui::named(name));
    if (button) button->activate();
    return button;
}

// --- the others

Action raise(int building) { // where its panel has closed, the player finds the button himself
    return [=] {
        // openPanel() just makes an action; the second pair of brackets runs it.
        if (!press("shengji")) openPanel(building)();
    };
}

Action recruit(int hero) {
    return [=] {
        // With the hero already in service there is nothing to press, so the event that recruiting
        // would bring is raised here. Otherwise the lesson would wait for it in vain.
        if (gameWorld()->getModelGeneral()->isActiveHeroExist(hero)) // he goes on with him
            return hooks::GuideMgr::triggerGuideEvent(lesson::Recruited);
        // The button is found by the hero's id, for instance "recruit 26".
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

void leaveCampaign() {
    // The screen's own way back is preferred. Where it has no such button, the castle is opened
    // directly.
    if (!press("back")) ActiveOption::openCastleView();
}

void openCampaign() {
    // A battle still on the stage is taken away before the campaign opens.
    if (scenes()->isSceneNodeExist("fightView")) scenes()->removeWith("fightView", true);
    ActiveOption::openBattleView();
}

// As its own button would. The screens that windows lie over stay.
void closeWindow() {
    CCWinForm* const window = CCWinForm::uppermost();
    const auto& screens = scenes()->getCurrentScene()->getChildren();
    // The scene's first child is the screen beneath everything. Emptiness is tested before
    // front(), which has no defined result on an empty list.
    if (window && !screens.empty() && window != screens.front()) window->keyBackClicked();
}

// A battle that nobody fights, to show what one looks like.
void playScriptedBattle() {
    constexpr int kTag = 199;
    constexpr float kSeconds = 1;
    // The hook answers through this variable, so it needs a value beforehand; while a battle is
    // going on no second one is started.
    bool isBusy = false;
    hooks::FightMgr::isBusy(isBusy);
    if (isBusy) return;
    AdMgr::flurryLogEvent("FUNNEL_29_1V5");
    MaskLayer* const mask = MaskLayer::create(); // until the curtain is there
    // The mask takes itself away after a second, so nobody has to remember it.
    mask->runAction(act::sequence(act::wait(kSeconds), act::removeSelf()));
    scenes()->getCurrentScene()->addChild(mask, SceneOrder::Shows, kTag);
    hooks::FightMgr::playTutorial();
}

// startAlarm() puts the red light into the scene under this tag, and stopAlarm() finds it by the
// same one.
constexpr int kAlarm = 10; // a tag

void stopAlarm() {
    scenes()->getCurrentScene()->removeChildByTag(kAlarm);
    SFGameSimulator::sendLocal(LocalMessage::RemoveFires);
}

// Only for whom the tutorial will end them: not for those who know the game.
bool showFires() {
    const auto endsThem = [](const ModelGuideItem& step) {
        return std::ranges::count(step.getFunction(), StopAlarm) > 0;
    };
    // If no unfinished step contains StopAlarm, nobody would put the fires out, so they aren't
    // lit. startAlarm() goes by the result and then leaves out its light too.
    if (!guide::isToCome(endsThem)) return false;
    SFGameSimulator::sendLocal(LocalMessage::ShowFires);
    return true;
}

void startAlarm() {
    // An alarm that is sounded twice must not leave two lights, of which stopAlarm() would have to
    // find both.
    scenes()->getCurrentScene()->removeChildByTag(kAlarm);
    if (!showFires()) return;
    const Size screen = adapterGetScreenSize();
    // A little larger than the screen, so that its edges lie outside: 1000 by 500 becomes 1050 by
    // 510.
    Node* const light = ui::panel("red_bg.png", {screen.width * 1.05f, screen.height * 1.02f});
    light->runAction(act::scenery(
        act::forever(act::sequence(act::fadeTo(0.5f, 100), act::wait(0.6f), act::fadeTo(0.5f, 255)))));
    ui::add(scenes()->getCurrentScene(), light,
            {.at = adapterGetScreenCenter(), .tag = kAlarm, .z = SceneOrder::Alarm});
}

// --- all of them

const std::map<int, Action>& table() {
    using enum buildings::Building;
    using Order = TutorOrder;
    // Built once, at the first call. The entries hold what to do and not what is true now: heroes,
    // windows and buttons are looked up when an action runs.
    static const std::map<int, Action> actions{
        // windows
        {OpenHall, openPanel(Hall)},
        {OpenBarracks, openPanel(Barracks)},
        {OpenArmoury, openPanel(Armoury)},
        {OpenGranary, openPanel(Granary)},
        {OpenWorkshop, openPanel(Workshop)},
        {OpenAcademy, openPanel(Academy)},
        {OpenHeroes, open("HeroNewView")},
        {OpenTraining, openForm("ArmyTrainningView", "ArmyView_Training")},
        {OpenEducation, openForm("EducateHeroView", "ArmyView_Culture")},
        {OpenInheritance, openForm("InheritView", "InheritView_Inherit")},
        {OpenGearOfHero, openForm("ArmyEquipmentView", "ArmyView_Equipment")},
        {OpenSmiths, [] { hooks::EnhanceView::switchViewStrengthen(); }},
        {OpenStore, [] { hooks::EnhanceView::switchViewStore(); }},
        {OpenSlots, [] { hooks::EnhanceView::switchWashView(); }},
        {OpenMerchants, [] { hooks::EnhanceView::switchViewAppoint(); }},
        {OpenTavern, [] { hooks::ArmyView::switchTableViewRecruit(); }},
        {OpenFormation,
         [] { // against the army that he looks at
             if (!press("formation")) hooks::ArmyView::switchTableViewFormation();
         }},
        {OpenSciences, [] { hooks::ArmyView::switchTableViewScience(); }},
        {OpenTargets, [] { hooks::MissionView::switchToMainTargetView(); }},
        {OpenQuests, [] { hooks::MissionView::switchToMainQuestView(); }},
        {OpenDailyQuests, [] { hooks::MissionView::switchToDailyView(); }},
        {OpenActiveness, [] { hooks::MissionView::switchToActiveView(); }},
        {OpenArena, ActiveOption::openArenaView},
        {OpenLevy, ActiveOption::openTaxView},
        {OpenOffices, ActiveOption::openOfficialView},
        {OpenProduction, ActiveOption::openWorkShopView},
        {OpenFoodMarket, ActiveOption::openFoodMarketView},
        {OpenConscription, open("MissingMenView", 135)},
        {OpenSeventhArmy, order(Order::OpenSeventhArmy)},
        {OpenLegion, ActiveOption::openLegion},
        {OpenShop, ActiveOption::openShop},
        {OpenCapital, order(Order::OpenCapital)},
        {InvestInCapital, order(Order::InvestInCapital)},
        {OpenNextArmy, order(Order::OpenNextArmy)},
        {LeaveBattle, order(Order::LeaveBattle)},
        {OpenActivities, open("LargeActivityPage")},

        // screens
        {LeaveCampaign, leaveCampaign},
        {ShowFarms, ActiveOption::openFarmView},
        {ShowMines, ActiveOption::openSilverView},
        {ShowCampaign, openCampaign},
        {ShowWorld, ActiveOption::openWorldView},
        {PlayBattle, playScriptedBattle},
        {SoundAlarm, startAlarm},
        {StopAlarm, stopAlarm},
        {ShowFires, [] { showFires(); }},
        {GoAndInvest, [] { ComonTag::shared()->doEventById(ComonTag::Invest, 0); }},
        {GoToAcademy, [] { ComonTag::shared()->doEventById(ComonTag::Building, buildings::Academy); }},
        {GoHomeToRise, leaveCampaign},

        // what is done in them
        {RaiseHall, raise(Hall)},
        {RaiseBarracks, raise(Barracks)},
        {RaiseArmoury, raise(Armoury)},
        {RaiseGranary, raise(Granary)},
        {RaiseWorkshop, raise(Workshop)},
        {RaiseAcademy, raise(Academy)},
        {AttackArmy, order(Order::AttackArmy)},
        {ShowTroop, order(Order::ShowTroop)},
        {ClaimTarget, order(Order::ClaimTarget)},
        {PutOnArmour, showDrag(GuideAnimationView::Armour)},
        {TakeSpear, [] { guide::putOn(kSpear); }},
        {StrengthenPiece, order(Order::Strengthen)},
        {Educate, order(Order::Educate)},
        {Train, order(Order::StartTraining)},
        {Drill, order(Order::Drill)},
        {ChooseTraining, order(Order::ChooseTraining)},
        {DrawSalary, order(Order::DrawSalary)},
        {RiseInOffice, order(Order::RiseInOffice)},
        {Migrate, order(Order::Migrate)},
        {ShowFirstSciences, order(Order::ShowScience)},
        {ShowSecondSciences, order(Order::ShowScience + 1)},
        {ShowThirdSciences, order(Order::ShowScience + 2)},
        {RaiseFirstScience, order(Order::RaiseScience, 0)},
        {RaiseSecondScience, order(Order::RaiseScience, 1)},
        {ShowFirstRecruits, order(Order::ShowRecruits)},
        {ShowSecondRecruits, order(Order::ShowRecruits + 1)},
        {ShowThirdRecruits, order(Order::ShowRecruits + 2)},
        {ShowFourthRecruits, order(Order::ShowRecruits + 3)},
        {RecruitRider, recruit(kRider)},
        {RecruitPhysician, recruit(kPhysician)},
        {PlaceRider, showDrag(GuideAnimationView::SecondHero)},
        {PlacePhysician,
         [] {
             constexpr int kFormation = 1;
             // The tab is chosen before the order goes out, so that the formation is what he looks
             // at when the hero is pointed out.
             SFGameSimulator::sendLocal(LocalMessage::SelectArmyTab, kFormation);
             order(Order::ShowHero)();
         }},
        {CloseWindow, closeWindow},
        {ChooseFirstHero, order(Order::ChooseFirstHero)},
        {BuyTrainingPlace, order(Order::BuyTrainingPlace)},
        {ChooseSecondHero, order(Order::ChooseSecondHero)},
        {OpenPlace,
         [] { // somebody else's: merit would open a new one, but so does the main hall
             // The order is a local message, so the view it is meant for is opened first.
             hooks::ArmyView::switchTableViewFormation();
             order(Order::ShowHero)();
         }},
    };
    return actions;
}

// Set up as the program starts, so the hook is answered without a call from elsewhere. The table
// isn't touched until the first event arrives, and so doesn't depend on the order in which globals
// are made.
const auto answered =
    hooks::GuideMgr::doEventById.answer([](lesson::Action action) { guide::perform(action); });

// --- whether he can do it, and hasn't found out by himself. What the server hasn't told yet hinders nobody.

bool hasSilver(int price) {
    // Exactly the price is enough.
    return gameWorld()->getModelPlayerInfo()->getSilver() >= price;
}

bool canBuild(const ModelBuild& building) {
    // Silver alone won't do: while the builders' waiting time runs, he couldn't follow the lesson.
    return hasSilver(building.getCostSilver()) && !CDInfoUtil::isResting(ModelCD::Build);
}

// Null when the list doesn't hold the building. The callers below take that as not known yet and
// let the lesson through.
const ModelBuild* find(buildings::Building building) {
    return gameWorld()->getModelMainCastle()->getBuildingList().find(building);
}

constexpr int kRuin = 1; // the hall's level

// Out of the ruin that the first lesson speaks of: wherever he has left her, he doesn't hear of it again.
bool canRaiseHall() {
    const ModelBuild* const hall = find(buildings::Hall);
    // At level 1 it takes both the campaign's progress and the means to build; from level 2 on the
    // answer is no, however rich he is.
    return !hall ||
           (hall->getLv() <= kRuin &&
            gameWorld()->getModelPlayerInfo()->getGameStep() >= opening::getStepAbove(hall->getLv()) &&
            canBuild(*hall));
}

// Drills are worth less than they could be, and he hasn't raised it by himself.
bool canRaiseAcademy() {
    constexpr int kNew = 1; // level
    const ModelBuild* const hall = find(buildings::Hall);
    const ModelBuild* const academy = find(buildings::Academy);
    // With the academy at 1 and the hall at 2 he can, if he is able to pay. With both at 1 he
    // can't, as the academy must stay below the hall before it is raised, and an academy at 2
    // needs no lesson.
    return !hall || !academy ||
           (academy->getLv() <= kNew && academy->getLv() < hall->getLv() && canBuild(*academy));
}

// No hero rises above the main hall.
bool canHeroesRise() {
    const ModelBuild* const hall = find(buildings::Hall);
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    // One hero below the hall is enough: with the hall at 5, heroes at 5 and 4 give true, and two
    // at 5 give false.
    return !hall || heroes.empty() || std::ranges::any_of(heroes, [=](const ModelHero& hero) {
        return hero.getHeroLv() < hall->getLv();
    });
}

// It takes food, and is worth a lesson once his ranks are thin and the barracks can't fill them.
bool needsSoldiers() {
    // 99 missing men are too few, 100 are enough.
    constexpr int kMany = 100;
    return gameWorld()->getModelPlayerInfo()->getFood() > 0 &&
           gameWorld()->getModelFormation()->countMissingMen() >= kMany;
}

bool canStrengthen() {
    // One piece above level 1, worn or stored, shows that he knows how it is done. Otherwise a
    // worn piece must be affordable and the smiths not resting; while the equipment is still new,
    // findDressed() decides in place of the list.
    const auto& items = gameWorld()->getModelEquipment()->getEquipmentList();
    const auto isPaid = [](const auto& item) {
        return !item.isInStore() && hasSilver(item.getUpgradeCost());
    };
    const auto isStrengthened = [](const auto& item) { return item.getLevel() > 1; };
    return std::ranges::none_of(items, isStrengthened) && !CDInfoUtil::isResting(ModelCD::Enhance) &&
           (gameWorld()->getModelEquipment()->isNew() ? findDressed() > 0
                                                      : std::ranges::any_of(items, isPaid));
}

bool hasStudied() {
    constexpr int kFormations = 2; // everybody knows a little of some of them
    ModelScience* const sciences = gameWorld()->getModelScience();
    // Any other science above level 0 counts as studied, whichever it is.
    return std::ranges::any_of(ModelScience::getScienceList(), [=](int science) {
        return sciences->getScienceRaw(science).getType() != kFormations &&
               sciences->getScienceLevelListItem(size_t(science)) > 0;
    });
}

bool canRaiseScience() {
    constexpr int kFirst = 0;
    ModelScience* const sciences = gameWorld()->getModelScience();
    // Asked first: whoever has raised one by himself needs no lesson, whatever he could afford.
    if (hasStudied()) return false;
    const ModelBuild* const academy = find(buildings::Academy);
    const int level = sciences->getScienceLevelListItem(kFirst);
    // Both must suffice for the next level of the first science, the academy's level and the
    // player's merit. If either the sciences or the academy aren't known, the lesson may come.
    return sciences->isNew() || !academy ||
           (academy->getLv() >= sciences->getUpgradeNeedJjcLevel(kFirst, level) &&
            gameWorld()->getModelPlayerInfo()->getJunGond() >=
                sciences->getUpgradeNeedJunGong(kFirst, level));
}

// The first one: whoever has had its silver knows where the next lies.
bool canClaimTarget() {
    constexpr int kFirst = 101, kReached = 1;
    const ModelMainTarget* const target = gameWorld()->getModelMainTarget();
    // The target must be reached but not yet claimed, and be no later than the first: 101 in state
    // 1 gives true, 102 doesn't.
    return target->getTargetState() == kReached && target->getId() <= kFirst;
}

bool serves(int hero) {
    return gameWorld()->getModelGeneral()->isActiveHeroExist(hero);
}

bool canRecruit(int hero) {
    // A hero who serves already is ruled out before his price is looked at.
    return !serves(hero) && hasSilver(gameWorld()->getModelGeneral()->getHeroRaw(hero).getRecruitCost());
}

bool canPlace(int hero) {
    const ModelFormation* const army = gameWorld()->getModelFormation(); // asked for before the lesson is due
    // He must have been recruited, and must not stand in the formation yet.
    return serves(hero) && !army->doesFight(hero);
}

bool hasFreePlace() {
    const ModelFormation* const army = gameWorld()->getModelFormation();
    // An army that isn't known yet counts as having room, which makes PlacePhysician possible
    // rather than OpenPlace.
    if (army->isNew()) return true;
    for (int place = 0; place < ModelFormation::PLACES; ++place) {
        if (army->isFree(place)) return true;
    }
    return false;
}

} // namespace

void guide::putOn(int piece) {
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    // Nobody could wear it, and at(0) below needs at least one hero.
    if (heroes.empty()) return;
    // If the column of heroes is open, the piece goes to the one chosen there, so that he sees it
    // happen. Otherwise the first of the list gets it.
    const auto* const column = dynamic_cast<HeroColumn*>(ui::named("heroes to dress"));
    SFGameSimulator::shared()->sendActionRequest(messages.putOn,
                                                 column ? column->getHero() : heroes.at(0).getRid(), piece);
}

void guide::perform(int action) {
    const auto known = table().find(action);
    // The lessons are data and may name a number that has no entry; that is logged and nothing is
    // done.
    if (known == table().end()) return log("the tutorial doesn't know how to do %d", action);
    known->second();
}

bool guide::isPossible(int action) {
    const auto isInStore = [](int item) {
        const auto* const gear = gameWorld()->getModelEquipment();
        const ModelEquipmentData* const found = gear->getEquipmentList().find(item);
        // A piece that isn't in the list can be put on only as long as the list itself is new.
        // Once it is known, a missing piece means no.
        return found ? found->isInStore() : gear->isNew();
    };
    const auto isAtCourt = [] { return realm::isCapital(gameWorld()->getModelPlayerInfo()->getCityId()); };
    // Actions without a case are possible at any time, so a new one that depends on the player's
    // state needs its own case here.
    switch (action) {
    case OpenOffices:
        return gameWorld()->getModelPlayerInfo()->getOfficeLevel() == 0; // else he has been there
    // The reverse of what training needs: with the hall and all heroes at 5 he has to go home and
    // raise the hall. As long as hall or heroes are unknown, this step is left out.
    case GoHomeToRise: return !canHeroesRise();
    case RaiseHall: return canRaiseHall();
    case RaiseAcademy: return canRaiseAcademy();
    case StrengthenPiece: return canStrengthen();
    case OpenConscription: return needsSoldiers();
    case Train: return gameWorld()->getModelTrain()->getTaskList().empty() && canHeroesRise();
    case RaiseFirstScience: return canRaiseScience();
    // This and Migrate exclude each other: in a capital he can invest, elsewhere he has to move
    // first.
    case InvestInCapital: return isAtCourt();
    case ClaimTarget: return canClaimTarget();
    case PutOnArmour: return isInStore(GuideAnimationView::kArmour);
    case TakeSpear: return isInStore(kSpear);
    case Migrate: return !isAtCourt();
    case RecruitRider: return canRecruit(kRider);
    case RecruitPhysician: return canRecruit(kPhysician);
    case PlaceRider: return canPlace(kRider);
    // Of this and OpenPlace one at most holds: with room the physician is placed, without it a
    // place is opened.
    case PlacePhysician: return canPlace(kPhysician) && hasFreePlace();
    case OpenPlace: return canPlace(kPhysician) && !hasFreePlace();
    }
    return true;
}

bool guide::isDemonstration(int action) {
    // These are the two that table() gives to showDrag(), which plays an animation and changes
    // nothing in the army or its gear.
    return action == PutOnArmour || action == PlaceRider;
}

bool guide::isToCome(const std::function<bool(const ModelGuideItem&)>& isMeant) {
    return std::ranges::any_of(gameWorld()->getModelGuide()->getGuideData(), [&](const ModelGuideItem& step) {
        // Progress is kept under the id written as a string, and a step counts just when it is
        // both meant and unfinished. With no steps at all the answer is false.
        const std::string id = convertToString(step.getid_());
        return isMeant(step) && !GuideProgressMgr::shared()->getIsFinish(id, GuideProgressMgr::Step);
    });
}
