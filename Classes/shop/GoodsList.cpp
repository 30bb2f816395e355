/*
 * Shows a list of goods in rows that createRow_ makes, or a note in the middle while there are
 * none. show() compares the new goods with the copy in goods_ and builds rows only if they differ.
 * WayToMarket is a ready note whose button opens the market.
 */
#include "Classes/shop/GoodsList.h"

#include "Classes/shop/SuperMaketPage.h"
#include "Classes/ui/Listing.h"

using namespace engine;
using namespace ui;

namespace {

class WayToMarket : public Node {
public:
    bool init() {
        setContentSize({0, 240});
        add(this, listGround({460, 300}),
            {.from = Centre, .anchor = Centre}); // over what the shop shows there
        add(this, {{nobodyHere("MyBuffListView_NullTips"), {.from = UpCentre, .anchor = UpCentre}},
                   {smallButton("MyBuffListView_Go_Shop", {this, &WayToMarket::clickGotoShopView}),
                    {.from = DownCentre, .anchor = DownCentre}}});
        return true;
    }

private:
    void clickGotoShopView() { SuperMaketPage::openMarket(); }
};

} // namespace

bool GoodsList::init(Size view, const CreateRow& createRow) {
    createRow_ = createRow;
    // In a view 500 high, four rows take 416 and the fifth shows 84 of its 104.
    constexpr float kRow = 104; // the last one in sight is cut: there may be more
    return SFGrideTableView::init(view, {.cell = {view.width, kRow}});
}

void GoodsList::show(const std::vector<Good>& goods, Node* note) {
    if (note_) note_->removeFromParent();
    note_ = goods.empty() ? note : nullptr;
    if (note_) add(this, note_.get(), {.from = Centre, .anchor = Centre});
    // The note is exchanged before this test, because an empty list may stay empty while its note
    // changes.
    if (goods == goods_) return;
    goods_ = goods;
    removeAll();
    Grids rows;
    for (const Good& good : goods_) rows.push_back(createRow_(this, int(rows.size()), good));
    addGrids(rows);
}

// The pointer leads into goods_ and holds only until show() brings other goods; an unknown item
// gives null.
const Good* GoodsList::find(int item) const {
    const auto good = std::ranges::find(goods_, item, &Good::item);
    return good == goods_.end() ? nullptr : &*good;
}

Node* GoodsList::wayToMarket() {
    return make<WayToMarket>();
}
