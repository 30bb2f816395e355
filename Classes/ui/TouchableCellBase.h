// The base of the rows and cells of lists: a tap on one is up inside (SFControl::UpInside), and its index
// says which.
#pragma once

#include "Classes/ui/SFControl.h"

class TouchableCellBase : public SFControl {
public:
    bool init() override;

    int getIndex() const { return index_; }
    void setIndex(int index) { index_ = index; } // of its item in the list

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;

private:
    int index_ = 0;
};
