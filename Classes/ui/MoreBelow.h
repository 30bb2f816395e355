// An arrow at the lower end of a list that goes on there. A tap moves the list by a row.
//
//     add(this, MoreBelow::create(table->getScrollArea(), kRow), {{480, 28}});
#pragma once

#include "Classes/ui/SFMenuItemImage.h"
#include "Classes/ui/SFScollArea.h"

class MoreBelow : public engine::Node {
public:
    static MoreBelow* create(SFScollArea* list, float row) { return engine::make<MoreBelow>(list, row); }
    bool init(SFScollArea* list, float row);

private:
    void update(float dt) override;
    void goOn();

    engine::Weak<SFScollArea> list_;
    engine::Ref<SFMenuItemImage> arrow_;
    float row_ = 0;
};
