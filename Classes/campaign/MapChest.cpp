/*
 * Draws the chest of one campaign map and opens a window about it when it is tapped. The state is
 * read from ModelWarpath each time; the chest itself remembers only the number of its map. show()
 * sets that number, and from then on the observed messages lead to the same refresh(), which
 * builds the children anew.
 */
#include "Classes/campaign/MapChest.h"

#include "Classes/campaign/BattleReward.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

bool MapChest::init() {
    if (!Node::init()) return false;
    notify_.addObserver({messages.campaignMap, messages.mapsChanged, messages.campaignChanged}, this,
                        &MapChest::refresh);
    notify_.addObserver(LocalMessage::BattleLeft, this, &MapChest::refresh);
    return true;
}

// May be called again for another map: refresh() clears what the former one left.
void MapChest::show(int map) {
    map_ = map;
    refresh();
}

void MapChest::refresh() {
    constexpr float kSize = 0.23f, kBeside = 27, kRoom = 58;
    removeAllChildren();
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    // The chest stays empty until then. A later message calls refresh() again, so nothing has to
    // wait or ask here.
    if (!campaign->isMapExist(map_)) return; // the server tells of it soon
    const ModelWarpathMap& known = campaign->getMapById(map_);
    const ModelWarpathMapRaw& row = campaign->getWarpathRaw(map_);
    const bool isOpen = known.isComplete();
    SFMenuItemImage* const chest =
        add(this, button({isOpen ? "guide_open_box.png" : "guide_close_box.png"}, {this, &MapChest::tell}));
    chest->setScale(kSize);
    giveName(chest, "chest");
    // An open chest needs no count: the map is complete.
    if (isOpen) return;
    int beaten = 0, all = 0;
    for (const ModelWarpathArmyRaw& army : row.getArmyRawList()) {
        // Hosts are left out of both numbers, or the count could stay short of its end for a
        // single lord. With ten armies, one of them a host, and four others beaten, it reads 4/9.
        if (army.getType() == campaign::kLegion) continue; // hosts keep nothing: they wait for many lords
        beaten += known.isDefeated(army.getId());
        ++all;
    }
    add(this,
        fitWidth(label(formatString("%d/%d", beaten, all),
                       {.font = "font5", .colour = "color4", .outline = "color_black"}),
                 kRoom),
        startingAt(kBeside, 0));
}

// Runs only from the button, which refresh() creates after it has found the map. That is why
// getMapById() is called here without asking isMapExist() first.
void MapChest::tell() {
    constexpr Size kWindow{700, 470};
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const ModelWarpathMapRaw& row = campaign->getWarpathRaw(map_);
    const ModelPassRewardItem& chest = campaign->getPassReward(size_t(map_));
    const bool isOpen = campaign->getMapById(map_).isComplete();
    // The army whose defeat completes the map, found by its id and not by its place in the list.
    // Its name appears only while the chest is closed.
    const std::string& keeper = row.getArmyRawList().get(row.getCompleteKeyArmyId()).getName();
    DialogueView* const window = make<DialogueView>(kWindow);
    Node* const page = window->getForm()->getContainer();
    add(page,
        label(isOpen ? text("MapChest_Opened") : text("MapChest_Kept", keeper),
              {.size = "size3", .colour = "gold"}),
        {.at = {0, -46}, .from = UpCentre, .anchor = Centre});
    // The chest's goods go through the same BattleReward::contentsOf() list that picturesOf()
    // draws, in the fixed order of its parameters.
    add(page,
        picturesOf(BattleReward::contentsOf(chest.getGold(), chest.getSilver(), chest.getWeiwang(),
                                            chest.getMeadls(), chest.getFood(), chest.getBugle(),
                                            chest.getEquip())),
        {.at = {0, 16}, .from = Centre})
        ->setScale(0.9f);
    window->addButtonConfirm();
    window->addButtonClose();
    // The window hangs on the scene, not on the chest: the next refresh() removes all children of
    // the chest and would take it along.
    scenes()->getCurrentScene()->addChild(window, SceneOrder::OverWindows);
}
