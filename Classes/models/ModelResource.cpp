/*
 * Takes the server's reply about farms and rebuilds from it the grids that farmGridInfoById and
 * mineGridInfoById search. Each list is replaced as a whole, and a list that the reply leaves out
 * stays as it was.
 */
#include "Classes/models/ModelResource.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

ModelResource* SFGameWorld::getModelResource() {
    return getModel<ModelResource, "resource">();
}

void ModelResource::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.farms) return;
    const Json::Value& first = event->getArgument(0); // a number instead when something went wrong
    load(first);
    if (!first.isObject()) return;
    if (first.isMember("sgl")) loadGrids(mines_, first["sgl"]);
    // A reply without farms ends here, so setModifty is called only after the farms have been
    // replaced.
    if (!first.isMember("fgl")) return;
    loadGrids(farms_, first["fgl"]);
    setModifty();
}

void ModelResource::loadGrids(Grids& grids, const Json::Value& rows) {
    // Clearing first makes grids that are no longer listed read as held by nobody.
    grids.clear();
    for (const Json::Value& row : rows) {
        if (row.isNull()) break;                   // it ends the list
        grids.upsert(*this, row, grids.idOf(row)); // each once
    }
}
