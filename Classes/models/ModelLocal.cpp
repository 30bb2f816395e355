/*
 * Takes in a page of castles from the server's answer, and brings the player's own entry on it up
 * to date when his banner or greeting changes.
 */
#include "Classes/models/ModelLocal.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"

ModelLocal* SFGameWorld::getModelLocal() {
    return getModel<ModelLocal, "local">();
}

bool LocalPlayerInfo::canBeAttacked() const {
    // Protection that runs until 1000 no longer counts at 1000. The kingdoms aren't compared here,
    // that is left to the caller.
    return realm::isWorthy(getLevel(), gameWorld()->getModelPlayerInfo()->getLevel()) &&
           getProtectCd() <= gameWorld()->getModelGameInfo()->getCurrentServerTime();
}

void ModelLocal::processActionEvent(SFActionEvent* event) {
    const ReplyId id = event->getSourceMsgId();
    if (id == messages.castlesOfCity && event->getArgument(2).isObject()) {
        cityId_ = json::as<Id>(event->getArgument(0));
        pageNum_ = json::as<Count>(event->getArgument(1));
        // A source without the list leaves the old one in place, so without this the last page's
        // castles could stay under the new city's id.
        getPlayerVector().clear();
        load(event->getArgument(2));
    }
    if (id == messages.changeBanner || id == messages.changeGreeting) { // his own, which are new
        const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
        LocalPlayerInfo* own = getPlayerVector().find(player->getPlayerId());
        // His own castle needn't be on this page.
        if (!own) return;
        if (id == messages.changeBanner)
            own->setFlag(player->getModelData());
        else
            own->setLeaveWord(player->getModelData());
    }
}
