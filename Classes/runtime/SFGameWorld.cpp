/*
 * Makes one model for each registered name and leads events and repeated fetches through that map.
 */
#include "Classes/runtime/SFGameWorld.h"

#include "Classes/runtime/SFActionEvent.h"
#include "engine/system/notices.h"

// Registrations run during static initialization, in no fixed order across files, so the map is
// made on first use.
SFGameWorld::ByName<SFGameWorld::Make>& SFGameWorld::known() {
    static ByName<Make> known;
    return known;
}

// getModel() looks up its entry unchecked, so a model's init() mustn't ask for one whose name
// sorts later.
void SFGameWorld::initInstance() {
    for (const auto& [name, make] : known()) {
        ModelDataBase& model = *(models_[name].model = make());
        model.init();
        model.setKeySelf(name);
    }
}

void SFGameWorld::fetchMissing() {
    for (const auto& [name, entry] : models_) {
        if (entry.isWanted && entry.model->isNew()) entry.model->fetchQuietly();
    }
}

void SFGameWorld::receiveActionEvent(SFActionEvent* event) {
    modifyModelWith(event);
    engine::notices().post(event->getType(), event);
}

void SFGameWorld::modifyModelWith(SFActionEvent* event) {
    for (const auto& [name, entry] : models_) entry.model->processActionEvent(event);
}
