// A list of the shop's goods. While it is empty, a note stands there.
//
//     list_ = GoodsList::create({880, 500}, [this](SFGrideTableView* list, int index, const Good& good) {
//         return BuffCell::buffCell(list, index, good, {this, &BuffListView::show});
//     });
//     ...
//     list_->show(effects, GoodsList::wayToMarket());
#pragma once

#include "Classes/shop/ProductCell.h"

#include <functional>

class GoodsList : public SFGrideTableView {
public:
    using CreateRow = std::function<GoodsCell*(SFGrideTableView* list, int index, const Good&)>;
    static GoodsList* create(Size view, const CreateRow& createRow) {
        return engine::make<GoodsList>(view, createRow);
    }
    bool init(Size view, const CreateRow& createRow);

    // Without a note nothing is known yet. Rows that stay the same are left alone: a finger may be on one.
    void show(const std::vector<Good>& goods, engine::Node* note);
    const Good* find(int item) const;

    static engine::Node* wayToMarket(); // the note of those that can be filled there

private:
    CreateRow createRow_;
    std::vector<Good> goods_;
    engine::Ref<engine::Node> note_;
};
