// The store for secrets that a desktop has for all its programs. Each call may take long, or ask the user.
#pragma once

#include "engine/system/settings.h"

namespace engine {

class Keyring {
public:
    virtual ~Keyring() = default;

    enum Answer { Open, Locked, Refuses };
    // What it holds for the game in this folder. A locked one may ask the user to open it.
    virtual Answer load(const std::string& home, bool mayAsk, Settings::Values& values) = 0;
    // An empty value removes the key.
    virtual bool store(const std::string& home, const std::string& key, const std::string& value) = 0;
};

} // namespace engine
