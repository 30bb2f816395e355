// The account services. Each takes the fields of a form and answers with a document. Passwords, the
// answers to secret questions and login keys are kept as salted hashes.
#pragma once

#include "practice/world.h"

namespace practice {

using Form = std::function<std::string(const char* field)>;

std::string randomText(size_t length, std::string_view letters = "0123456789abcdef"); // nobody can guess it

// Whom the key lets in that his last login has given him, with its time stamp; also after a new start of the
// server. Null when it is an old one.
const Json::Value* findByKey(const World& world, const std::string& openId, const std::string& key);

struct FormService {
    const char* name;
    Json::Value (*answer)(World& world, const Form& form);
};

extern const std::vector<FormService> kAccountServices;

} // namespace practice
