#include "Classes/campaign/WarpathStrongView.h"

using namespace ui;

bool WarpathStrongView::init() {
    if (!DialogueBaseView::init()) return false;
    getForm()->setTitle("WarpathStrongView_CampaignFailure");
    return true;
}
