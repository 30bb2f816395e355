/*
 * Wraps a message for the models and screens that receive it, and parses its body only when
 * somebody asks for the arguments. The result is kept, even the null value of a body that is no
 * object, so later questions cost nothing.
 */
#include "Classes/runtime/SFActionEvent.h"

SFActionEvent* SFActionEvent::actionEventWithActionMessageAndType(const char* name, int id,
                                                                  const na::msg::msg_json& message) {
    SFActionEvent* event = new SFActionEvent;
    event->autorelease();
    event->initWithActionMessageAndType(name, id, message);
    return event;
}

bool SFActionEvent::initWithActionMessageAndType(const char* name, int id, const na::msg::msg_json& message) {
    name_ = name;
    id_ = id;
    message_ = message;
    parsed_ = false;
    return true;
}

const Json::Value& SFActionEvent::getArguments() const {
    if (!parsed_) {
        Json::Value body = json::parse(message_.getBody());
        arguments_ = body.isObject() ? std::move(body["msg"]) : Json::Value(); // moved: some are large
        parsed_ = true;
    }
    return arguments_;
}

int SFActionEvent::getStatus(size_t index) const {
    return readStatus(getArgument(index));
}

const char* SFActionEventTypeDefine::getName(int id) {
    const auto [entry, isNew] = names_.try_emplace(id);
    if (isNew) entry->second = std::to_string(id);
    // The pointer stays good while other ids are added, since a map doesn't move its entries.
    return entry->second.c_str();
}

int readStatus(const Json::Value& status) {
    // A text "0" is no success: it reads as -1, too.
    return status.isInt() ? status.asInt() : -1;
}
