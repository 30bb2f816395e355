// Who this client is to the servers: its version, device and sales channel.
#pragma once

#include "engine/base/object.h"

#include <string>

class ModelIdentity : public engine::Object {
public:
    static ModelIdentity* Identity(); // a fresh one
    bool init();

    const std::string& getOpenId() const { return openId_; }
    const std::string& getVersion() const { return version_; }
    const std::string& getIMEI() const { return imei_; } // the device's id
    const std::string& getQD() const { return qd_; }
    const std::string& getType() const { return type_; }
    const std::string& getSC() const { return sc_; }

private:
    std::string openId_, version_, imei_, qd_ = "0000010000", type_ = "0", sc_ = "0";
};
