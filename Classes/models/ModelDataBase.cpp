#include "Classes/models/ModelDataBase.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/Duzor.h"

std::string ModelDataBase::keyAll() const {
    return (parent_ ? parent_->keyAll() : ".") + key_;
}

void ModelDataBase::setKeySelf(std::string_view key) {
    if (key_.empty()) key_ = key;
}

void ModelDataBase::initWithFile(std::string_view file) {
    load(FileHelper::loadJson(file));
}

void ModelDataBase::post(std::string_view key, const Json::Value& value) const {
    std::string name = keyAll();
    name += '.';
    name += key;
    Duzor::shared()->post(name, value);
}

bool ModelDataBase::fits(const Json::Value& match) const {
    for (auto member = match.begin(); member != match.end(); ++member) {
        if (getReference(member.name()) != *member) return false;
    }
    return true;
}

void ModelDataBase::setField(const char* key, const Json::Value& source, bool publishes) {
    setValue(key, json::member(source, key), publishes);
}

void ModelDataBase::setValue(const char* key, const Json::Value& value, bool publishes) {
    if (value.isNull()) return;
    if (!data_.isObject()) data_ = Json::objectValue;
    data_[key] = value;
    if (publishes) post(key, value);
}
