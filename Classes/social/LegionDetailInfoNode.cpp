#include "Classes/social/LegionDetailInfoNode.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/social/LegionDialogs.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

int getEmblem() { // of the player's legion
    const LegionInfo* const own = legions()->getMyLegionInfo();
    return own ? std::clamp(own->getEmblemLevel(), 1, legion::kFinestEmblem) : 1;
}

} // namespace

bool LegionDetailInfoNode::init() {
    if (!Layer::init()) return false;
    constexpr Style kCaption{.font = "font2", .colour = "yellow_1"},
        kAmount{.size = "size4", .colour = "gold"};
    constexpr float kLeft = 60, kButtons = 840;
    constexpr const char* kCaptions[kValues] = {
        "legion_legionName",        "legion_legionFounder", "legion_legionLeader", "legion_legionFoundDate",
        "legion_legionMemberCount", "legion_legionLevel",   "legion_logoLevel",    "legion_kindom",
    };
    std::vector<std::vector<Node*>> rows;
    for (int i = 0; i < kValues; ++i) rows.push_back({label(kCaptions[i], kCaption), values_[i] = label("")});
    declaration_ = SFLabel::labelWithString("", {.box = {430, 76}});
    nextEmblem_ = label("", kAmount);
    price_ = label("", kAmount);
    room_ = label("", kAmount);
    upgradeLine_ =
        line({label("LegionDetailInfoNode_EmblemUpgradeTo"), nextEmblem_, label("LegionDetailInfoNode_Need"),
              price_, label("LegionDetailInfoNode_GoldAndIncreasedMaxNum"), room_,
              label("LegionDetailInfoNode_People")},
             8);
    upgradeLine_->setScale(0.92f); // there is room for the dearest one, too
    upgradeButton_ = button(kRedButton, "legion_legionUpdate", {this, &LegionDetailInfoNode::askForUpgrade});
    leaderButtons_ =
        column({button(kRedButton, "legion_legionModifyDE", {this, &LegionDetailInfoNode::changeDeclaration}),
                button(kRedButton, "legion_legionModifyName", {this, &LegionDetailInfoNode::changeName})},
               10);
    add(this, Scenery::create("place_legion.webp"));
    add(this, panel("name_ribbon.png", {660, 74}), {.at = {kLeft, 494}, .anchor = DownLeft});
    add(this, panel("name_ribbon.png", {690, 56}), {.at = {kLeft, 60}, .anchor = MiddleLeft});
    add(this, listGround({676, 380}), {.at = {kLeft - 8, 108}, .anchor = DownLeft});
    flag_ = add(this, Sprite::create(), {{kButtons, 296}});
    add(this, {{label(text("legion_legionDeclaration") + ":", kCaption),
                {.at = {kLeft + 20, 560}, .anchor = UpLeft}},
               {declaration_, {{kLeft + 435, 522}}},
               {table({.columns = {20, 220}, .row = 46, .ground = 660}, rows), {.at = {kLeft, 482}}},
               {leaderButtons_, {.at = {kButtons, 560}, .anchor = UpCentre}},
               {upgradeLine_, {.at = {kLeft + 16, 60}}},
               {upgradeButton_, {.at = {kButtons, 60}}}});
    notify_.addObserver(messages.legion, this, &LegionDetailInfoNode::updateInfo);
    updateInfo();
    return true;
}

void LegionDetailInfoNode::updateInfo() {
    const LegionInfo* const own = legions()->getMyLegionInfo();
    if (!own) return; // the window is about to take this page away
    const int emblem = getEmblem();
    declaration_->setString(own->getDeclaration());
    flag_->setPicture(formatString("flag_large_%d.png", std::clamp(own->getKingdom(), 0, 2)));
    const Text values[kValues] = {
        own->getName(),
        own->getFounder(),
        own->getLeader(),
        gameWorld()->getModelGameInfo()->getYearName(own->getFoundingTime()),
        formatString("%d/%d", own->getMemberCount(), legion::getMostMembers(own->getLevel(), emblem)),
        own->getLevel(),
        own->getEmblemLevel(),
        LegionInfo::kindomName(own->getKingdom()),
    };
    for (int i = 0; i < kValues; ++i) {
        values_[i]->setString(values[i].shown);
        fitWidth(values_[i], 420);
    }
    const auto& [price, members] = legion::kEmblems[emblem - 1];
    nextEmblem_->setString(grouped(emblem + 1));
    price_->setString(grouped(price));
    room_->setString(grouped(members));
    upgradeLine_->setVisible(emblem < legion::kFinestEmblem);
    upgradeButton_->setVisible(emblem < legion::kFinestEmblem);

    const MemberInfo* const player = legions()->getMyMemberInfo();
    leaderButtons_->setVisible(player && player->getOffice() == legion::kLeader);
}

void LegionDetailInfoNode::changeName() {
    add(this, LegionChangeNameLayer::create(&rename_), {.z = LegionDialog::kOverPage});
}

void LegionDetailInfoNode::changeDeclaration() {
    add(this, LegionDecChangeLayer::create(&declare_), {.z = LegionDialog::kOverPage});
}

void LegionDetailInfoNode::askForUpgrade() {
    const int emblem = getEmblem();
    DialogueView::ask(this,
                      text("LegionUpdateLayer_ComfirmUpgrade", convertToString(emblem + 1),
                           grouped(legion::kEmblems[emblem - 1].price)),
                      &LegionDetailInfoNode::upgrade, emblem);
}

void LegionDetailInfoNode::upgrade(int emblem) { // another member may have been faster
    if (isStill(legion::kEmblems[emblem - 1].price, legion::kEmblems[getEmblem() - 1].price))
        upgrade_.give(&ModelLegion::requestLegionUpadte);
}
