// The ways between the game's main screens, for whoever sends the player somewhere else. Each screen is found
// in the registry by its class; a class with several faces is registered once for each: "FarmView" and
// "SilverView" are the two resource views, "BrrackView" and "AcademyView" are the city panels of these
// buildings, and "ArenaView" is "QunYingHuiView" with the arena in front at any hour.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SceneOrder.h"
#include "Classes/ui/WindowTags.h"
#include "engine/scene/node.h"

class SFActionEvent;

class ActiveOption {
public:
    // These take the place of the present screen.
    static void openCastleView();
    static void openWorldView();
    static void openBattleView(); // the campaign
    static void openMap(int map); // of the campaign
    static void openFarmView();
    static void openSilverView();
    static void goToFarms(); // also from the silver mines, which share a place with them, and stay
    static void goToMines();

    // These open over it. Nothing happens while there is no such screen.
    static constexpr char kRankings[] = "rankView"; // lies over the arena in a scene node of its own
    static engine::Node* openOver(std::string_view screen, int z = SceneOrder::Windows,
                                  int tag = engine::Node::kNoTag);
    static void openOver(engine::Node* window, int z = SceneOrder::Windows, int tag = engine::Node::kNoTag);
    static void openTaxView();
    static void openOfficialView();
    static void openWorkShopView();
    static void openFoodMarketView();
    static void openBrrackView();
    static void openAcademyView();
    static void openArenaView();
    static void openInherit();
    static void openLegion();
    static void openShop();
    // One that is no window by itself. What it lies over takes it along when it closes. If heroes are chosen
    // there, it begins with this one.
    static void openInForm(const char* screen, const char* title, engine::Node* over = nullptr, int hero = 0);

    static void openPageByIndex(int index); // where a task of the activeness list is done
};

// The button that leads from the world back to the castle.
class BackCastleUserControl : public engine::Node {
public:
    static BackCastleUserControl* backCastleUserControl() { return engine::make<BackCastleUserControl>(); }
    bool init() override;

private:
    void goBack() { ActiveOption::openCastleView(); }
    void showOrHide(SFActionEvent* event);

    ViewNotify notify_;
};
