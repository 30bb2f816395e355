/*
 * Asks the server for the merchants, learns them from the answer, and finds a merchant's row by
 * id.
 */
#include "Classes/models/ModelAppoint.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelAppoint* SFGameWorld::getModelAppoint() {
    return getModel<ModelAppoint, "appoint">();
}

void ModelAppoint::fetch() {
    request(messages.merchants);
}

void ModelAppoint::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.merchants) learn(event->getArgument(0));
}

const ModelAppointMerchantRaw& ModelAppointMerchantRawMgr::getMerchantRawData(int id) {
    // This must come before the check: 5 becomes 11 and passes, while 8 or -1 falls back to 0.
    if (id >= 4 && id <= 7) id += 6;
    return rows_.get((id >= 0 && id <= 3) || (id >= 10 && id <= 13) ? id : 0);
}
