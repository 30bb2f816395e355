/*
 * Builds the channel's code from two numbers padded to at least four digits, and passes on the
 * device's id.
 */
#include "Classes/runtime/DataConfig.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/GameFramework.h"

std::string DataConfig::getQd_code() const {
    return formatString("01%04d%04d", parseInt(getQdCode1()), parseInt(getQdCode2()));
}

std::string DataConfig::getimeStr() const {
    return GameFramework::shared()->getDeviceId();
}
