// Stands in for the Java side on a machine that has none: the same object with the same methods. It knows the
// device's id, opens web pages in the browser, buys from the practice store, and ignores what else a sales
// channel would be told.
#pragma once

#include "engine/system/java.h"
#include "platform/standin/keyring.h"
#include "platform/standin/store.h"

namespace platform {

class JavaStandIn : public engine::Java {
public:
    bool callVoid(const std::string& method, const std::string& signature, const std::string& text) override;
    bool callInt(const std::string& method, int& result) override;
    bool callText(const std::string& method, std::string& result) override;
    engine::Keyring* getKeyring() override;

private:
    Store::Customer customer_; // whoever plays now
    Store store_;
    SecretService keyring_;
};

} // namespace platform
