/*
 * Closing a full-screen map opens the castle view through ActiveOption.
 */
#include "Classes/world/MapScreen.h"

#include "Classes/runtime/ActiveOption.h"

void MapScreen::closeCCWinForm() {
    ActiveOption::openCastleView();
}
