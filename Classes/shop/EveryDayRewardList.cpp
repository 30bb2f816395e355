/*
 * Builds the window around one scrolling cell whose heading is the subtitle of activity 3. init()
 * sends the request for the login days without waiting for the answer and leaves the rest to
 * ActivityWindow::init().
 */
#include "Classes/shop/EveryDayRewardList.h"

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/RewardList.h"
#include "Classes/ui/SFScollArea.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(EveryDayRewardList);

bool EveryDayRewardList::init() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(
        messages.loginDays); // a new day may have begun
    return ActivityWindow::init(750, "EveryDayRewardList_Titile");
}

void EveryDayRewardList::initView() {
    constexpr int kActivity = 3;
    // The panel and the scroll area both take their place from this one rectangle, so that the
    // ground and the list stay on top of each other.
    const Rect room(24, 24, 700, 544);
    add(getContainer(), panel("bg1.webp", room.size), {.at = room.origin, .anchor = DownLeft});
    SFScollArea* area = add(getContainer(), SFScollArea::scrollAreaWithRect(room), {room.origin});
    area->setLockHorizontal(true);
    const std::string& heading =
        gameWorld()->getModelBrightActiveMgr()->getactiveDatas().get(kActivity).gettitleSub();
    area->addControl(EveryDayRewardCell::getEveryDayRewardCell(heading), {4, room.size.height});
}
