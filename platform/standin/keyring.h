// The desktop's Secret Service.
#pragma once

#include "engine/system/keyring.h"

namespace platform {

class SecretService : public engine::Keyring {
public:
    Answer load(const std::string& home, bool mayAsk, engine::Settings::Values& values) override;
    // An empty value removes the entry, and removing one that isn't there counts as success too.
    bool store(const std::string& home, const std::string& key, const std::string& value) override;
};

} // namespace platform
