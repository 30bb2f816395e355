/*
 * Draws a bar of the VIP levels, marked with the gold that each one needs, and moves a fill, a
 * marker and the player's own gold along it. init() builds the fixed parts and ends with
 * updateProgress(), which reads gold and level from the player's model and can be called again
 * after either has changed. Fill and marker share one fraction of the bar's width, so they stay
 * together.
 */
#include "Classes/shop/VipBagProgressCell.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Listing.h"
#include "rules/StoreRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kLevels = store::kVipLevels;

int neededFor(int level) { // gold; 0 where the table has no such level
    const std::vector<int>& needed = gameWorld()->getModelPlayerInfo()->getVIPGoldListData();
    return level > 0 && size_t(level) <= needed.size() ? needed[size_t(level) - 1] : 0;
}

int progressOf(int level, int gold) {
    if (level >= kLevels) return 10 * kLevels;
    const int64_t low = neededFor(level), high = neededFor(level + 1);
    // With thresholds of 1000 and 3000 around level 2, 1500 gold gives 500 * 10 / 2000 = 2, so 22
    // in all. The clamp stops at 9: the next ten is reached when the level itself rises, not when
    // the gold suffices. A missing or equal upper threshold adds 0 and avoids a division by zero.
    return 10 * level + (high > low ? int(std::clamp<int64_t>((gold - low) * 10 / (high - low), 0, 9)) : 0);
}

} // namespace

bool VipBagProgressCell::init() {
    constexpr Style kNumber{.colour = "gold"};
    Sprite* const ground = picture("vip_progress_bg_new.png");
    const Size size = ground->getContentSize();
    setContentSize(size);
    setAnchor(0.5f, 0.5f);
    add(this, ground, {.from = Centre});
    fill_ = add(this, picture("vip_progress_new.png"), {.from = MiddleLeft, .anchor = MiddleLeft});
    add(this, picture("vip_progress_duan.png"), {.from = Centre});
    marker_ = add(this, picture("vip_progress_current.png"));
    gold_ = add(this, label("", {.colour = "green"}));
    next_ = add(this, label("", {.size = "size2", .colour = "white_1"}),
                {.at = {size.width / 2, 104}, .anchor = Centre});
    for (int level = 0; level <= kLevels; ++level) {
        const float x = size.width * float(level) / kLevels;
        add(this, label(formatString("VIP%d", level), kNumber), {.at = {x, 66}, .anchor = Centre});
        add(this, fitWidth(label(grouped(neededFor(level)), kNumber), 62), {.at = {x, 40}, .anchor = Centre});
    }
    updateProgress();
    return true;
}

void VipBagProgressCell::updateProgress() {
    ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const int gold = player->getRechargeGold();
    progress_ = progressOf(player->getVipLevel(), gold);
    const float part = float(progress_) / (10 * kLevels), x = part * getContentSize().width;
    const int next = player->getVipLevel() + 1, needed = neededFor(next);
    // Past the end of the table neededFor() gives 0, so the line is emptied at the last level.
    next_->setString(needed > gold ? text("VipBagView_NextLevel", needed - gold, next) : "");
    fill_->setScaleX(part);
    marker_->setPosition(x, -16);
    gold_->setVisible(gold > 0);
    gold_->setString(grouped(gold));
    gold_->setPosition(x, -40);
    gold_->setAnchor(0.5f, 0.5f);
}
