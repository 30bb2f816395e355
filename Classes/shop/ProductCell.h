// The rows of the shop's lists: an item with its name and what it does. What stands at the right end tells
// the lists apart.
#pragma once

#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/TouchableCellBase.h"

struct Good {
    int item = 0;           // its row among the equipment
    int64_t number = 0;     // what it costs, how many there are, or until when it works
    bool isWanted = false;  // gear that one of his heroes would wear
    bool isSoldOut = false; // for today
    bool operator==(const Good&) const = default;
};

class GoodsCell : public TouchableCellBase {
protected:
    bool init(SFGrideTableView* list, int index, const Good& good, engine::Node* rightEnd);
};

// For sale: its price, and a button to buy it.
class ProductCell : public GoodsCell {
public:
    static ProductCell* productCell(SFGrideTableView* list, int index, const Good& good,
                                    const engine::Callback& buy) {
        return engine::make<ProductCell>(list, index, good, buy);
    }
    bool init(SFGrideTableView* list, int index, const Good& good, const engine::Callback& buy);
};

// The player's own: how many he has, and a button to use one.
class MyProductCell : public GoodsCell {
public:
    static MyProductCell* myProductCell(SFGrideTableView* list, int index, const Good& good,
                                        const engine::Callback& use) {
        return engine::make<MyProductCell>(list, index, good, use);
    }
    bool init(SFGrideTableView* list, int index, const Good& good, const engine::Callback& use);
};

// At work: how long still.
class BuffCell : public GoodsCell {
public:
    static BuffCell* buffCell(SFGrideTableView* list, int index, const Good& good,
                              const engine::Callback& timeUp) {
        return engine::make<BuffCell>(list, index, good, timeUp);
    }
    bool init(SFGrideTableView* list, int index, const Good& good, const engine::Callback& timeUp);

private:
    void select();

    engine::Weak<SFGrideTableView> list_;
};
