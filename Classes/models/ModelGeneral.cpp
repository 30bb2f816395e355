#include "Classes/models/ModelGeneral.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"

ModelGeneral* SFGameWorld::getModelGeneral() {
    return getModel<ModelGeneral>("general", &SFGameWorld::getModelScience, &SFGameWorld::getModelEquipment);
}

bool ModelGeneral::init() {
    request(800);
    return true;
}

void ModelGeneral::load(const Json::Value& source) {
    loadFields(source);
    setModifty();
}

void ModelGeneral::processActionEvent(SFActionEvent* event) {
    const Json::Value &first = event->getArgument(0), &hero = event->getArgument(1);
    const int rid = json::as<Id>(first);
    switch (event->getSourceMsgId()) {
    case 10800: load(first); break;
    case 10806: getRecruitedList().upsert(*this, hero, rid); break;
    case 10807: getActiveList().upsert(*this, hero, rid); break;
    case 10808:
        if (hero.isNull())
            getActiveList().remove(rid);
        else
            getActiveList().upsert(*this, hero, rid);
        break;
    case 10809: RecruitedRawList_.push_back(rid); break;
    case 10810: CanRecruiteRawList_.push_back(rid); break;
    }
}
