/*
 * Draws the hall of the player's legion and offers what can be changed there. init builds each
 * node once; updateInfo then fills them from the models, and runs again on messages.legion and
 * messages.siege, so no other method has to refresh the page. The siege line and the men are the
 * exceptions: they are removed and built anew each time. Changes go out through three orders,
 * which the dialogs or a confirmed question give, and those orders have lookAgain as their
 * callback to request the legion's data again.
 */
#include "Classes/social/LegionDetailInfoNode.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/Evening.h"
#include "Classes/social/LegionDialogs.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kBanner = 250; // the middle of what hangs and stands below the legion's name

// Clamped to 1..kFinestEmblem, and 1 without a legion, so that emblem - 1 can serve as an index
// into legion::kEmblems wherever this file reads a price.
int getEmblem() { // of the player's legion
    const LegionInfo* const own = legions()->getMyLegionInfo();
    return own ? std::clamp(own->getEmblemLevel(), 1, legion::kFinestEmblem) : 1;
}

// The siege model is asked by the legion's name, not its id. Only when the legion holds the city
// is the city's raw id looked up for its name; otherwise the kingdom stands alone.
std::string getHome(const LegionInfo& legion) { // its kingdom, and the city that it holds there
    const std::string kingdom = LegionInfo::kindomName(legion.getKingdom());
    const ModelSeigeCity* const city = gameWorld()->getModelSeigeCity();
    if (!city->isHeldBy(legion.getName())) return kingdom;
    return text("LegionDetailInfoNode_Holds", kingdom,
                ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(city->getRawId()).getName());
}

} // namespace

bool LegionDetailInfoNode::init() {
    if (!Layer::init()) return false;
    constexpr Style kCaption{.colour = "yellow_1"}, kAmount{.size = "size4", .colour = "gold"};
    constexpr Point kFacts{500, 110};
    constexpr Size kRoom{424, 328};
    constexpr float kLeft = 60, kRow = 44, kButtons = 840;
    // Same order as the enum Value in the header and the array of values in updateInfo. The three
    // are joined by index alone, so a new fact has to go into all of them at the same place.
    constexpr const char* kCaptions[kValues] = {
        "legion_legionFounder", "legion_legionLeader", "legion_legionFoundDate", "legion_legionMemberCount",
        "legion_legionLevel",   "legion_logoLevel",    "legion_kindom",
    };
    declaration_ = SFLabel::labelWithString("", {.box = {kRoom.width - 32, 76}});
    name_ =
        label("", {.font = "font3", .size = "size35px", .colour = "gold", .outline = "form_title_stroke"});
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
        line({button(kRedButton, "legion_legionModifyDE", {this, &LegionDetailInfoNode::changeDeclaration}),
              button(kRedButton, "legion_legionModifyName", {this, &LegionDetailInfoNode::changeName})},
             10);
    flag_ = Sprite::create();
    men_ = Node::create();
    add(this, {{Scenery::create("place_legion.webp")},
               {flag_},
               {men_, {{kBanner, 138}}},
               {listGround({400, 44}), {{kBanner, 552}}},
               {name_, {.at = {kBanner, 552}, .anchor = Centre}},
               {leaderButtons_, {.at = {kBanner, 244}, .anchor = Centre}},
               {listGround({kRoom.width, 122}), {.at = {kFacts.x, 452}, .anchor = DownLeft}},
               {label(text("legion_legionDeclaration") + ":", kCaption),
                {.at = {kFacts.x + 16, 566}, .anchor = UpLeft}},
               {declaration_, {{kFacts.x + kRoom.width / 2, 496}}},
               {listGround(kRoom), {.at = kFacts, .anchor = DownLeft}},
               {listGround({690, 56}), {.at = {kLeft, 60}, .anchor = MiddleLeft}},
               {upgradeLine_, {.at = {kLeft + 16, 60}}},
               {upgradeButton_, {.at = {kButtons, 60}}}});
    // The middle of the first row: 110 + 328 - 10 - 22 = 406. Each row lies 44 lower, so the
    // seventh is at 142. The step is taken before the rule is drawn, which puts the first rule at
    // 362 + 22 = 384, halfway between two rows; the last row gets none.
    Point at = kFacts + Point{16, kRoom.height - 10 - kRow / 2};
    for (int i = 0; i < kValues; ++i) {
        add(this, {{label(kCaptions[i], kCaption), startingAt(at.x, at.y)},
                   {values_[i] = label(""), startingAt(at.x + 180, at.y)}});
        at.y -= kRow;
        if (i + 1 < kValues)
            add(this, panel("hr_line.png", {kRoom.width - 32, 2}),
                {kFacts.x + kRoom.width / 2, at.y + kRow / 2});
    }
    // The siege matters here as well, since the city that is held and the siege line both come
    // from it.
    notify_.addObserver(messages.legion, this, &LegionDetailInfoNode::updateInfo, //
                        messages.siege, this, &LegionDetailInfoNode::updateInfo);
    updateInfo();
    return true;
}

void LegionDetailInfoNode::onEnter() {
    constexpr int kOwnCity = -1;
    Layer::onEnter();
    // Asked for at each entry, not once in init. The page is already drawn with what the models
    // hold, and the observer of messages.siege redraws it when news comes.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.siege, kOwnCity);
}

// Builds the siege line anew, or leaves it out when tellSiege has nothing to say. The flag makes
// way for it: alone it hangs at 402 in scale 1.4, below the line at 374 in scale 1.1. Clearing
// siege_ before the early return keeps a removed node from being taken for a present one.
void LegionDetailInfoNode::showSiege() {
    if (siege_) siege_->removeFromParent();
    siege_ = nullptr;
    const std::string words = tellSiege();
    flag_->setScale(words.empty() ? 1.4f : 1.1f);
    flag_->setPosition(kBanner, words.empty() ? 402 : 374);
    if (words.empty()) return;
    siege_ = add(this, listGround({400, 52}), {{kBanner, 500}});
    add(siege_.get(),
        label(words, {.size = "size2", .colour = "gold", .box = {380, 0}, .align = Align::Centre}),
        {.from = Centre, .anchor = Centre});
}

// One for each member, as far as there is room below their banner.
void LegionDetailInfoNode::lineUp(int members, Cloth cloth) {
    constexpr int kInRow = 10, kKinds = 5;
    constexpr float kStep = 38, kBehind = 26;
    men_->removeAllChildren();
    // At least one man and at most twenty stand here; an odd one goes to the front. Seven members
    // give front = 4: men 0 to 2 stand behind at x -38, 0 and 38, and men 3 to 6 in front at -57,
    // -19, 19 and 57. Those behind are added first, so that the front row covers them.
    const int men = std::clamp(members, 1, 2 * kInRow), front = (men + 1) / 2;
    for (int i = 0; i < men; ++i) {
        const bool isInFront = i >= men - front;
        const int place = isInFront ? i - (men - front) : i, row = isInFront ? front : men - front;
        Sprite* const man =
            Sprite::createWithFrame(dyed(formatString("sentry_%d.png", 1 + i % kKinds), cloth));
        add(men_, man, {kStep * (float(place) - float(row - 1) / 2), isInFront ? 0 : kBehind});
        // The left half of each row is mirrored, so the two halves face opposite ways. In a row of
        // three, 3 / 2 = 1 turns only the first man and the middle one stays as drawn.
        man->setFlipX(place < row / 2);
    }
}

void LegionDetailInfoNode::updateInfo() {
    const LegionInfo* const own = legions()->getMyLegionInfo();
    if (!own) return; // the window is about to take this page away
    showSiege();
    const int emblem = getEmblem();
    declaration_->setString(own->getDeclaration());
    flag_->setPicture(formatString("flag_large_%d.png", std::clamp(own->getKingdom(), 0, 2)));
    // In the order of the enum Value. Text takes numbers as well as words, which lets names and
    // levels share one array.
    const Text values[kValues] = {
        own->getFounder(),
        own->getLeader(),
        gameWorld()->getModelGameInfo()->getYearName(own->getFoundingTime()),
        formatString("%d/%d", own->getMemberCount(), legion::getMostMembers(own->getLevel(), emblem)),
        own->getLevel(),
        own->getEmblemLevel(),
        getHome(*own),
    };
    for (int i = 0; i < kValues; ++i) {
        values_[i]->setString(values[i].shown);
        // Values start at x 516 + 180 = 696, so a width of 220 ends at 916, just inside the
        // ground's right edge at 924.
        fitWidth(values_[i], 220);
    }
    name_->setString(own->getName());
    fitWidth(name_, 380, 0.9f);
    lineUp(own->getMemberCount(), Cloth(std::clamp(own->getKingdom(), 0, 2)));
    // An entry holds the step up from its emblem: with emblem 3, entry 2 gives the price of emblem
    // 4 and the members it makes room for. The entry is read even at the finest emblem, where the
    // line and its button are hidden, so the table needs kFinestEmblem entries.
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

// The emblem of this moment goes along with the question, so that upgrade can tell what price the
// player was shown.
void LegionDetailInfoNode::askForUpgrade() {
    const int emblem = getEmblem();
    DialogueView::ask(this,
                      text("LegionUpdateLayer_ComfirmUpgrade", convertToString(emblem + 1),
                           grouped(legion::kEmblems[emblem - 1].price)),
                      &LegionDetailInfoNode::upgrade, emblem);
}

void LegionDetailInfoNode::upgrade(int emblem) { // another member may have been faster
    // Compares the price agreed to with the price now. If the question was asked at emblem 3 and
    // the legion has reached 4 since, entry 2 is held against entry 3, and the order is given only
    // if isStill accepts the pair.
    if (isStill(legion::kEmblems[emblem - 1].price, legion::kEmblems[getEmblem() - 1].price))
        upgrade_.give(&ModelLegion::requestLegionUpadte);
}
