#include "Classes/runtime/SFGameWorld.h"

#include "Classes/runtime/SFActionEvent.h"
#include "engine/system/notices.h"

ModelDataBase* SFGameWorld::find(std::string_view name) const {
    const auto found = models_.find(name);
    return found == models_.end() ? nullptr : found->second.get();
}

ModelDataBase* SFGameWorld::add(std::string_view name, std::unique_ptr<ModelDataBase> model) {
    if (!model->init()) return nullptr;
    ModelDataBase* const added = model.get();
    models_.emplace(name, std::move(model));
    added->setKeySelf(name);
    return added;
}

void SFGameWorld::receiveActionEvent(SFActionEvent* event) {
    modifyModelWith(event);
    engine::notices().post(event->getType(), event);
}

void SFGameWorld::modifyModelWith(SFActionEvent* event) {
    // A model may ask for a new one meanwhile; the map's iterators stand that.
    for (const auto& [name, model] : models_) model->processActionEvent(event);
}
