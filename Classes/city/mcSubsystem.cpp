/*
 * Builds the management window from a table of tabs and opens it in a scene of its own. open
 * empties that scene, covers what lies below and adds a new window, whose init creates the views
 * that the player's level allows. Hidden tabs leave no gap, so a tab's position has to be counted
 * with getTabPosition.
 */
#include "Classes/city/mcSubsystem.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/OpenWindows.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "rules/OpeningRules.h"

using namespace engine;

namespace {

constexpr char kScene[] = "mcSubsytem";

// Tab is the index into these rows, so both must keep the same order. The comparison is strict:
// with kWorkshop - 1 here, the tab appears at level kWorkshop itself.
struct TabInfo {
    const char *caption, *view;
    int aboveLevel; // of the player
};
constexpr TabInfo kTabs[] = {
    {"mcSubsystem_Levy", "TaxView", 0},
    {"mcSubsystem_Promotion", "OfficialView", opening::kOffices - 1},
    {"mcSubsystem_Produce", "WorkShopView", opening::kWorkshop - 1},
    {"mcSubsystem_Food", "FoodMarketView", opening::kFoodMarket - 1},
};

const auto answered = hooks::mcSubsystem::open.answer(mcSubsystem::open); // for callers on the ground floor

} // namespace

bool mcSubsystem::init(Tab first) {
    if (!Layer::init()) return false;
    SFTableView* tabs = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs->setCloseCallBack({this, &mcSubsystem::closeCCWinForm});
    addChild(tabs);
    for (const Tab tab : {Levy, Promotion, Produce, Food}) {
        Node* view = isTabShown(tab) ? screens::create(kTabs[tab].view) : nullptr;
        if (view) tabs->addTab(kTabs[tab].caption, view);
    }
    tabs->setSelect(getTabPosition(first));
    return true;
}

void mcSubsystem::closeCCWinForm() {
    SFGameSimulator::shared()->getSceneMgr()->removeWith(kScene, true);
}

void mcSubsystem::open(Tab tab) {
    scenes()->getScene(kScene)->removeAllChildren(); // open on another tab
    // First: its tabs ask the server, with the busy overlay.
    scenes()->coverWith(kScene, windows::getHeight(SceneOrder::Windows));
    scenes()->getScene(kScene)->addChild(make<mcSubsystem>(tab));
}

// Levy is named apart, so it shows even at level 0, which is not above its 0.
bool mcSubsystem::isTabShown(Tab tab) {
    return tab == Levy || gameWorld()->getModelPlayerInfo()->getLevel() > kTabs[tab].aboveLevel;
}

int mcSubsystem::getTabPosition(Tab tab) {
    if (!isTabShown(tab)) return 0;
    int position = 0;
    // Counts the visible tabs before this one: while Promotion is hidden, Produce stands at 1,
    // right after Levy.
    for (int before = Levy; before < tab; ++before) position += isTabShown(Tab(before));
    return position;
}
