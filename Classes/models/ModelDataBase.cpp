/*
 * Gives models their key paths, publishes values under them, loads nested parts and sends
 * requests. A path must be set before loading, because post drops what a model without one brings.
 */
#include "Classes/models/ModelDataBase.h"

#include "Classes/runtime/Duzor.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/SFGameSimulator.h"

void ModelDataBase::setKeySelf(std::string_view name) {
    if (path_.empty()) path_.append(1, '.').append(name);
}

void ModelDataBase::setKeyIn(const ModelDataBase& owner, std::string_view list) {
    // An owner without a path clears the part's too, so both stay silent.
    path_ = owner.path_;
    if (!path_.empty()) path_ += list;
}

void ModelDataBase::initWithFile(std::string_view file) {
    load(FileHelper::loadJson(file));
}

void ModelDataBase::post(std::string_view key, const Json::Value& value) const {
    if (path_.empty()) return;
    std::string name = path_;
    name += '.';
    name += key;
    Duzor::shared()->post(name, value);
}

void ModelDataBase::loadPart(const char* key, ModelDataBase& part, const Json::Value& source) {
    const Json::Value& value = json::member(source, key);
    if (value.isNull()) return;
    // The path comes first, since load already publishes the part's fields under it.
    part.setKeyIn(*this, key);
    part.load(value);
    post(key, value);
}

void ModelDataBase::learn(const Json::Value& all) {
    load(all);
    if (all.isObject()) setModifty();
}

namespace {
bool isQuiet = false;
}

void ModelDataBase::fetchQuietly() {
    // The flag is read in send, so it covers the requests made while fetch runs.
    isQuiet = true;
    fetch();
    isQuiet = false;
}

void ModelDataBase::send(na::msg::msg_json message) {
    SFGameSimulator::shared()->sendActionRequest(std::move(message), !isQuiet);
}
