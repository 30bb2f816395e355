#include "Classes/shop/BrightActiveView.h"

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/BrightActiveRightCell.h"
#include "Classes/shop/RewardList.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/TouchableCellBase.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(BrightActiveView);

namespace {

constexpr int kRechargeState = 2505;

const ModelList<ModelBrightActive>& activities() {
    return gameWorld()->getModelBrightActiveMgr()->getactiveDatas();
}

class BrightActiveLeftCell : public TouchableCellBase {
public:
    static constexpr Size kSize{220, 67};

    bool init(const ModelBrightActive& activity, int index) {
        if (!TouchableCellBase::init()) return false;
        setContentSize(kSize);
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

// What a card holds, in words.
std::string contentOf(const ModelGift& card) {
    std::string words;
    const auto tell = [&words](int amount, const std::string& what) {
        if (amount) words += (words.empty() ? "" : "、") + what;
    };
    for (const Reward& good : std::initializer_list<Reward>{{Reward::Silver, card.getSilver()},
                                                            {Reward::Gold, card.getGold()},
                                                            {Reward::Prestige, card.getWeiWang()},
                                                            {Reward::Merit, card.getJunGong()},
                                                            {Reward::Orders, card.getJunLing()}})
        tell(good.amount, good.inWords());
    for (const ModelGiftItem& item : card.getitems())
        tell(item.getnum(),
             formatString("%d%s%s", item.getnum(), text("Common_Jian"),
                          gameWorld()->getModelEquipment()->getEquipmentRaw(item.getitemId()).getName()));
    return words;
}

} // namespace

bool BrightActiveView::init() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(kRechargeState);
    notify_.addObserver(12400, this, &BrightActiveView::receiveGiftRewardResponse);
    notify_.attention(".playerInfo.rg", this, &BrightActiveView::updateRecharge);
    return ActivityWindow::init(kWindowWidth, "BrightActiveView_FormTitile");
}

void BrightActiveView::initView() {
    const Size page = BrightActiveRightCell::kSize;
    const GridTableViewMargin lines{.cell = BrightActiveLeftCell::kSize};
    list_ = SFGrideTableView::gridViewWithGrids({lines.cell.width, page.height}, lines);
    area_ = SFScollArea::scrollAreaWithRect({{246, 26}, page});
    area_->setLockHorizontal(true);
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
    if (!cells.empty()) cellDidSelected(static_cast<BrightActiveLeftCell*>(cells.front()));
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
    if (isOfRecharges && !recharges_)
        recharges_ = RechargeRewardCell::getRechargeRewardCell(activity.gettitleSub());
    page_ = isOfRecharges ? recharges_.get() : BrightActiveRightCell::getBrightActiveRightCell(activity);
    area_->setLockVertical(!isOfRecharges);
    area_->addControl(page_, {0, area_->getContentSize().height});
    area_->scrollToTop();
}

// He has bought gold, perhaps in the shop that an activity has led him to.
void BrightActiveView::updateRecharge() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(kRechargeState);
    if (chosen_ == BrightActiveRightCell::FirstRecharge) initRightView();
}

void BrightActiveView::receiveGiftRewardResponse(SFActionEvent* event) {
    switch (event->getStatus()) {
    case 0: break;
    case 1: return FlyWordView::showFlyWord("PrizeView_HasUsedGift");
    case 2: return FlyWordView::showFlyWord("PrizeView_GiftNotExist");
    case 3: return FlyWordView::showFlyWord("PrizeView_HasReceivedGift");
    case -1: return FlyWordView::showFlyWord("Common_IllegalOperate");
    default: return;
    }
    RawTable<ModelGift> cards("gift.json");
    const int card = json::integer(event->getArgument(1));
    DialogueView* news = DialogueView::create();
    news->addMessage(text("prizeView_ReceiveSuccess") + contentOf(cards.at(size_t(card))));
    news->addButtonConfirm();
    add(this, news, {.z = 10});
}
