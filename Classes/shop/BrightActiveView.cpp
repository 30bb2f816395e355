/*
 * Shows a list of activities on the left and the page of the chosen one in a scroll area on the
 * right. init registers observers and then lets ActivityWindow::init call initView, at once or
 * after the download. Selecting a cell stores the activity's id in chosen_, and initRightView
 * builds the page from that id, so the same method also serves to refresh it. Answers about
 * recharges update the marks in the list without rebuilding it.
 */
#include "Classes/shop/BrightActiveView.h"

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/BrightActiveRightCell.h"
#include "Classes/shop/RewardList.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/TouchableCellBase.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(BrightActiveView);

namespace {

const ModelList<ModelBrightActive>& activities() {
    return gameWorld()->getModelBrightActiveMgr()->getactiveDatas();
}

class BrightActiveLeftCell : public TouchableCellBase {
public:
    static constexpr Size kSize{220, 67};

    bool init(const ModelBrightActive& activity, int index) {
        if (!TouchableCellBase::init()) return false;
        setContentSize(kSize);
        // The index is the position in the list, the tag the activity's id. With ids 1, 3 and 7
        // the login days (3) are left out, and 7 gets index 1.
        setIndex(index);
        setTag(activity.getid());
        const Size ground{kSize.width - 10, kSize.height - 2};
        Label* title = label(activity.gettitle(), {.font = "font1", .colour = "color_content"});
        add(this, {
                      {panel("gride_cell_bg0.png", ground), {.from = Centre, .anchor = Centre}},
                      {fitWidth(title, ground.width - 20), {.from = Centre, .anchor = Centre}},
                  });
        return true;
    }
};

} // namespace

bool BrightActiveView::init() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.recharges);
    notify_.addObserver(messages.claimLoginDay, this, &BrightActiveView::receiveRewardResponse);
    notify_.attention(".playerInfo.rg", this, &BrightActiveView::updateRecharge);
    // Comes last because it can run initView before it returns.
    return ActivityWindow::init(kWindowWidth, "BrightActiveView_FormTitile");
}

void BrightActiveView::initView() {
    const Size page = BrightActiveRightCell::kSize;
    const GridTableViewMargin lines{.cell = BrightActiveLeftCell::kSize};
    list_ = SFGrideTableView::gridViewWithGrids({lines.cell.width, page.height}, lines);
    area_ = SFScollArea::scrollAreaWithRect({{246, 26}, page});
    area_->setLockHorizontal(true);
    add(getContainer(), Scenery::create("place_market.webp"));
    for (Node* const ground : {listGround(page), panel("name_ribbon.png", page)})
        add(getContainer(), ground, {.at = {246, 26}, .anchor = DownLeft});
    add(getContainer(), list_, {.at = {20, 26}, .anchor = DownLeft});
    add(getContainer(), area_, {area_->getPosition()});
    initLeftView();
}

void BrightActiveView::initLeftView() { // the login days have a window of their own
    SFGridBase::Grids cells;
    for (const ModelBrightActive& activity : activities()) {
        if (activity.getid() == BrightActiveRightCell::LoginDays) continue;
        auto* cell = make<BrightActiveLeftCell>(activity, int(cells.size()));
        cell->addTargetWithActionForControlEvents({this, &BrightActiveView::cellDidSelected},
                                                  SFControl::UpInside);
        cells.push_back(cell);
    }
    list_->addGrids(cells);
    // Observed from here on because markRewards walks list_, which initView creates; the call
    // below catches up on an answer that came earlier.
    notify_.addObserver(messages.recharges, this, &BrightActiveView::markRewards);
    markRewards();
    // Without cells nothing is selected: chosen_ stays 0 and the right side stays empty.
    if (!cells.empty()) cellDidSelected(static_cast<BrightActiveLeftCell*>(cells.front()));
}

// The castle's icon bears the same mark.
void BrightActiveView::markRewards() {
    constexpr int kMark = 1;
    for (const Ref<Node>& cell : list_->getGrids()) {
        if (cell->getTag() != BrightActiveRightCell::Recharges) continue;
        // Removed first, so that repeated answers don't stack marks, and a mark goes once no tier
        // is waiting.
        cell->removeChildByTag(kMark);
        if (gameWorld()->getModelBrightActiveMgr()->isTierWaiting())
            add(cell, picture("mai_num_bg1.png"), {.at = {-16, -16}, .from = UpRight, .tag = kMark, .z = 1});
    }
}

void BrightActiveView::cellDidSelected(TouchableCellBase* cell) {
    list_->cellDidSelected(cell->getIndex(), "gride_cell_bg_select.png");
    chosen_ = cell->getTag();
    initRightView();
}

void BrightActiveView::initRightView() {
    const ModelBrightActive& activity = activities().get(chosen_);
    const bool isOfRecharges = chosen_ == BrightActiveRightCell::Recharges;
    if (page_) page_->removeFromParent();
    // The recharge page is built once, and recharges_ keeps it alive while it has no parent; other
    // pages are made anew at each choice.
    if (isOfRecharges && !recharges_)
        recharges_ = RechargeRewardCell::getRechargeRewardCell(activity.gettitleSub());
    page_ = isOfRecharges ? recharges_.get() : BrightActiveRightCell::getBrightActiveRightCell(activity);
    // The other pages are exactly as high as the area, 540, so just the recharge page may scroll.
    area_->setLockVertical(!isOfRecharges);
    area_->addControl(page_, {0, area_->getContentSize().height});
    area_->scrollToTop();
}

// He has bought gold, perhaps in the shop that an activity has led him to.
void BrightActiveView::updateRecharge() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.recharges);
    // The first recharge's page changes with the purchase and is rebuilt. Before initView chosen_
    // is 0, so a change that early doesn't reach area_, which is still null.
    if (chosen_ == BrightActiveRightCell::FirstRecharge) initRightView();
}

// A login day's, whose window he has closed before the answer came.
void BrightActiveView::receiveRewardResponse(SFActionEvent* event) {
    FlyWordView::showFlyWord(event->getStatus() == 0 ? "KingFightView_ReceiveSuccess"
                                                     : "BrightActiveView_ReceiveFailed");
}
