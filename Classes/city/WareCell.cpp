/*
 * Builds the card of one ware and looks up what the tables say about wares: name, picture,
 * production price and experience. init lays out empty labels once; updateWareCell then fills them
 * and keeps the ware's id and the silver its stock brings, for the owner of the card to read back.
 * Both getPrice overloads end in the same trade rule, so a card and a sale's total are reckoned
 * alike.
 */
#include "Classes/city/WareCell.h"

#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "rules/TradeRules.h"

using namespace engine;
using namespace ui;

std::string WorkShopConstant::getWaresNameByWaresId(int id) {
    constexpr const char* kNames[] = {"WorkShopConstant_Silk", "WorkShopConstant_Porcelain",
                                      "WorkShopConstant_Tea", "WorkShopConstant_Rouge"};
    return isWare(id) ? text(kNames[id]) : "";
}

// Files count from 1 and ids from 0: id 2 gives sys_btn_wares3_normal.png.
std::string WorkShopConstant::getResourceFileByWaresId(int id) {
    return formatString("sys_btn_wares%d_normal.png", id + 1);
}

// The number already paid for is the index of the next price, so 0 reads the first row. A count
// outside the table costs kDearestProduction.
int WorkShopConstant::getWaresGoldByUseGoldNum(int paid) {
    const auto& prices = gold_.getRows();
    return paid >= 0 && size_t(paid) < prices.size() ? prices[size_t(paid)] : trade::kDearestProduction;
}

int WorkShopConstant::getExperience(int level) {
    return level < 0 ? 0 : experience_.at(size_t(level));
}

bool WareCell::init(const Callback& clicked) {
    // Ware 0 holds the place until updateWareCell sets the right picture.
    const std::string picture = WorkShopConstant::getResourceFileByWaresId(0);
    const Style caption{.font = "font2", .colour = "yellow_1"};
    image_ = button({picture.c_str()}, clicked);
    giveName(image_, "ware");
    level_ = label("", {.size = "size2", .colour = "gold"});
    bar_ = ProgressBar::create(ui::picture("pbar_1_p.png"));
    experience_ = label("", {.size = "size1", .colour = "white_1", .outline = "color_black"});
    stock_ = label(0);
    price_ = label(0);
    each_ = label(0);

    setContentSize({170, 260});
    add(this, {
                  {panel("gride_cell_bg1.png", {206, 316}), {.at = {0, 136}, .from = DownCentre}},
                  {image_, {.at = {0, -50}, .from = UpCentre}},
                  {level_, {.at = {0, 131}, .from = DownCentre}},
                  {ui::picture("pbar_1_b.png"), {.at = {0, 106}, .from = DownCentre}},
                  {bar_, {.at = {0, 106}, .from = DownCentre, .anchor = Centre}},
                  {experience_, {.at = {0, 106}, .from = DownCentre}},
                  {line({label("WareCell_Quantity", caption), stock_}, 8), {0, 72}},
                  {line({label("WareCell_SellingPrice", caption), price_}, 8), {0, 42}},
                  {line({label("WareCell_Each", caption), each_}, 8), {0, 12}},
              });
    return true;
}

void WareCell::updateWareCell(const ModelWare& ware) {
    const std::string picture = WorkShopConstant::getResourceFileByWaresId(ware.getId());
    ware_ = ware.getId();
    image_->setNormal(ui::picture(picture));
    image_->setSelected(ui::picture(picture));
    level_->setString(text("WareCell_Article", ware.getWareLevel()));

    // A need of 0 means no further level: the bar is full, and the experience serves as its own
    // limit. Otherwise 30 of 120 fills 25 percent.
    const int need = WorkShopConstant::shared()->getExperience(ware.getWareLevel());
    bar_->setPercentage(need > 0 ? 100 * float(ware.getCurrentExp()) / float(need) : 100);
    experience_->setString(
        TarroShare::getNumberAndNumberLimit(ware.getCurrentExp(), need > 0 ? need : ware.getCurrentExp()));

    sell_ = getPrice(ware, gameWorld()->getModelWorkShop()->getPriceLevel());
    stock_->setString(grouped(ware.getRepertoryNum()));
    price_->setString(grouped(sell_));
    each_->setString(grouped(getPrice(ware, 1, gameWorld()->getModelWorkShop()->getPriceLevel())));
}

int WareCell::getPrice(const ModelWare& ware, double priceLevel) {
    return getPrice(ware, ware.getRepertoryNum(), priceLevel);
}

// The hot ware and the account grade are read from the shop at the call, so a card shows old
// prices until updateWareCell runs again.
int WareCell::getPrice(const ModelWare& ware, int pieces, double priceLevel) {
    const ModelWorkShop* shop = gameWorld()->getModelWorkShop();
    return toInt(trade::getWarePrice(ware.getWareLevel(), pieces, shop->getAccountGradeLevel(),
                                     ware.getId() == shop->getHotId(), priceLevel));
}
