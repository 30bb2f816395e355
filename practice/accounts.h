// The account services. Each takes the fields of a form and answers with a document. Passwords and the
// answers to secret questions are kept as salted hashes.
#pragma once

#include "practice/world.h"

namespace practice {

using Form = std::function<std::string(const char* field)>;

std::string randomText(size_t length, std::string_view letters = "0123456789abcdef"); // nobody can guess it

struct FormService {
    const char* name;
    Json::Value (*answer)(World& world, const Form& form);
};

extern const std::vector<FormService> kAccountServices;

} // namespace practice
