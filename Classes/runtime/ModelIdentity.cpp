/*
 * Gathers what the client says of itself, reading the device's id and the version from
 * version.json at each init().
 */
#include "Classes/runtime/ModelIdentity.h"

#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/GameFramework.h"
#include "engine/base/json.h"

ModelIdentity* ModelIdentity::Identity() {
    return engine::make<ModelIdentity>();
}

bool ModelIdentity::init() {
    imei_ = GameFramework::shared()->getDeviceId();
    version_ = json::text(FileHelper::loadJson("version.json"), "version");
    return true;
}
