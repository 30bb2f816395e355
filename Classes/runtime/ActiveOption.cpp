/*
 * Takes the player from one screen of the game to another. Some functions change the scene node
 * and tell the tutorial what is now shown; others create a window by its registered name and lay
 * it over the current scene, after one of the same class has been taken away. Where a certain map
 * or field is wanted, a local message follows the opening, so that a view which was just created
 * hears it too. The button at the end leads back to the castle by the same functions.
 */
#include "Classes/runtime/ActiveOption.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/OpenWindows.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/HeroScreen.h"
#include "Classes/ui/SFForm.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/OpeningRules.h"

#include <algorithm>
#include <typeinfo>

using namespace engine;

namespace {

void guide(int event) {
    hooks::GuideMgr::triggerGuideEvent(event);
}

// The chat bar goes along to the new screen.
void switchTo(const char* node, const char* screen, int tag = Node::kNoTag) {
    // Windows are closed here only if the wanted scene node is already the current one. That is so
    // between farms and silver mines, which both live in "resView".
    if (scenes()->getCurrentScene() == scenes()->getScene(node)) windows::closeAll();
    if (scenes()->open(node, screen, tag)) hooks::ChatNodeView::addChatNode();
}

// One of each kind: an earlier one makes way, whether it is a window by itself or stands in a form.
void makeRoom(Node& over, const Node& content) {
    // typeid compares the exact classes of the two objects: a derived class is another kind, while
    // two registered names that create the same class count as one.
    const auto isLike = [&](const Ref<Node>& node) { return typeid(*node) == typeid(content); };
    // A copy, because removeFromParent() changes the list of children while the loop still runs
    // over it. The references also keep each window alive until the end.
    const std::vector<Ref<Node>> windows = over.getChildren();
    for (const Ref<Node>& window : windows) {
        // Forms all look alike from outside, so what counts is the content in their container.
        // Only its direct children are compared.
        const auto* const form = dynamic_cast<const SFSubForm*>(window.get());
        if (isLike(window) || (form && std::ranges::any_of(form->getContainer()->getChildren(), isLike)))
            window->removeFromParent();
    }
}

// The alarm sounds once for each player who is new on a server, but the town burns until the rebels are
// beaten.
void welcomeBeginner() {
    constexpr int kLastLevel = 5;
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    // Level 5 still counts as a beginner, level 6 doesn't.
    if (player->getLevel() > kLastLevel) return;
    if (player->getGameStep() > 0)
        return hooks::GuideMgr::doEventById(lesson::StopAlarm); // the rebels are beaten
    const std::string seen = player->settingKey("red_") + "_id_100000";
    // While the game step is 0, the first visit sounds the alarm and stores the mark, and later
    // visits find the mark and show only the fires. Once the step is above 0 the mark isn't read
    // any more.
    if (settings().getBool(seen)) return hooks::GuideMgr::doEventById(lesson::ShowFires);
    hooks::GuideMgr::doEventById(lesson::SoundAlarm);
    settings().setBool(seen, true);
}

} // namespace

void ActiveOption::openCastleView() {
    // If open() returns false, neither the lesson nor the beginner's events are set off.
    if (!scenes()->open("castleScene", "CastleView")) return;
    guide(lesson::CastleShown);
    hooks::GuideReward::bringBack();
    welcomeBeginner();
}

void ActiveOption::openWorldView() {
    switchTo("worldScene", "WorldView");
    // This is told whether or not switchTo() has opened anything, unlike in openCastleView().
    guide(lesson::WorldShown);
}

void ActiveOption::openBattleView() {
    switchTo("battleScene", "WarpathView", WindowTag::Campaign);
    guide(lesson::CampaignShown);
}

void ActiveOption::openMap(int map) {
    // Map 3 is looked up as "WarpathView 3".
    const std::string campaign = "WarpathView " + convertToString(map); // registered for each map
    switchTo("battleScene", campaign.c_str(), WindowTag::Campaign);
    guide(lesson::CampaignShown);
    SFGameSimulator::sendLocal(LocalMessage::TurnToMap, map); // which may have been open, with another one
}

void ActiveOption::openFarmView() {
    switchTo("resView", "FarmView");
    guide(lesson::FarmsShown);
}

void ActiveOption::openSilverView() {
    switchTo("resView", "SilverView");
}

void ActiveOption::goToFarms() {
    openFarmView();
    // Sent after the opening, as the view must be there to hear it. The number chooses the face: 0
    // the farms here, 1 the silver mines in goToMines().
    SFGameSimulator::sendLocal(LocalMessage::TurnToFields, 0);
}

void ActiveOption::goToMines() {
    openSilverView();
    SFGameSimulator::sendLocal(LocalMessage::TurnToFields, 1);
}

void ActiveOption::openTaxView() {
    hooks::mcSubsystem::open(hooks::mcSubsystem::Levy);
}

void ActiveOption::openOfficialView() {
    // A lord of exactly this level gets in; below it he only reads which level he needs.
    if (gameWorld()->getModelPlayerInfo()->getLevel() < opening::kOffices)
        return FlyWordView::showFlyWord(text("ActiveOption_OfficesLater", opening::kOffices));
    hooks::mcSubsystem::open(hooks::mcSubsystem::Promotion);
}

void ActiveOption::openWorkShopView() {
    hooks::mcSubsystem::open(hooks::mcSubsystem::Produce);
}

void ActiveOption::openFoodMarketView() {
    hooks::mcSubsystem::open(hooks::mcSubsystem::Food);
}

void ActiveOption::openBrrackView() {
    openOver("BrrackView", SceneOrder::OverWindows);
}

void ActiveOption::openAcademyView() {
    openOver("AcademyView", SceneOrder::OverWindows);
}

void ActiveOption::openArenaView() {
    openOver("ArenaView", SceneOrder::Windows, WindowTag::Arena);
    guide(lesson::ArenaOpened);
}

void ActiveOption::openInherit() {
    openInForm("InheritView", "InheritView_Inherit");
}

void ActiveOption::openLegion() {
    openOver("LegionView", SceneOrder::Windows, WindowTag::Legion);
}

void ActiveOption::openShop() {
    openOver("SuperMaketPage");
}

// The result is null if the registry creates nothing, and the scene is then left as it was.
Node* ActiveOption::openOver(std::string_view screen, int z, int tag) {
    Node* window = screens::create(screen);
    if (window) openOver(window, z, tag);
    return window;
}

void ActiveOption::openOver(Node* window, int z, int tag) {
    Node* const scene = scenes()->getCurrentScene();
    // Room is made before the new window is added. The other way round makeRoom() would find the
    // new one among the children and remove it as well.
    makeRoom(*scene, *window);
    scene->addChild(window, windows::getHeight(z), tag);
}

void ActiveOption::openInForm(const char* screen, const char* title, Node* over, int hero) {
    Node* content = screens::create(screen);
    // Left before any form is made, so that no empty frame appears.
    if (!content) return;
    if (auto* const heroes = dynamic_cast<HeroScreen*>(content)) heroes->beginWith(hero);
    over = over ? CCWinForm::around(over) : scenes()->getCurrentScene();
    // The content is compared, not the form: by the form's class, any two screens in an SFSubForm
    // would drive each other out.
    makeRoom(*over, *content);
    // Looked up after makeRoom(), so that a form which has just made way isn't taken for the one
    // behind, and before the new form exists. If a form other than the main screen's lies there,
    // the new one gets a back button.
    const CCWinForm* const behind = CCWinForm::uppermost();
    const bool leadsBack = behind && !behind->getisMainScrene();
    SFSubForm* form = SFSubForm::initLayer(title, leadsBack ? FormLook::BackButton : FormLook::Window);
    form->getContainer()->addChild(content);
    over->addChild(form, windows::getHeight(SceneOrder::Windows));
    form->becomeWindow();
}

void ActiveOption::openPageByIndex(int index) {
    // The position in this table is the index that callers pass, so an entry put in between would
    // shift the meaning of those after it. Some pages stand twice because two indexes lead there:
    // 0 and 1 both open the levy.
    static constexpr void (*kPages[])() = {
        openTaxView,
        openTaxView,
        openBattleView,
        [] { hooks::EnhanceView::switchViewStrengthen(); },
        [] { openInForm("EducateHeroView", "ArmyView_Culture"); },
        openFarmView,
        openFoodMarketView,
        openBrrackView,
        [] { hooks::EnhanceView::switchViewAppoint(); },
        openArenaView,
        openWorldView,
        openSilverView,
        openOfficialView,
        [] { openOver("FoeSeeker"); }, // a lord whom he can beat
        openWorkShopView,
        openWorkShopView,
        [] { hooks::MissionView::switchToDailyView(); },
        [] { hooks::OnlineRewardIcon::clickIconCallBack(); },
        openLegion,
        openLegion,
        [] { hooks::ArmyView::switchTableViewScience(); },
    };
    // Valid are 0 to 20; for -1 or 21 nothing happens.
    if (index >= 0 && size_t(index) < std::size(kPages)) kPages[index]();
}

// --- the way back

bool BackCastleUserControl::init() {
    // As large as what can be seen, so that the button stands in its corner.
    setPosition(adapterGetdScnVisibleOrigin());
    setContentSize(adapterGetVisibleSize());
    ui::add(this, ui::button({"btn_back.webp", "btn_back2.webp"}, {this, &BackCastleUserControl::goBack}),
            {.from = DownRight, .anchor = DownRight});
    notify_.addObserver(LocalMessage::HideWayBack, this, &BackCastleUserControl::showOrHide);
    // The town has the way to the world there: who taps more than once, however slowly the world comes,
    // doesn't mean to go back.
    constexpr double kHasty = 1;
    touches().surprise(kHasty);
    return true;
}

// The argument 1 hides the button, and any other number shows it again.
void BackCastleUserControl::showOrHide(SFActionEvent* event) {
    setVisible(json::integer(event->getArgument(0)) != 1); // a battle of the kingdom lies over the map
}
