#include "Classes/campaign/WarpathArmyView.h"

void WarpathArmyView::setInfo(int map, int army) {
    map_ = map;
    army_ = army;
}

void WarpathArmyView::showChanllageConfirmView() {}
