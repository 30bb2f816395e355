/*
 * Holds the one instance; a reset replaces every value but the device type.
 */
#include "Classes/runtime/GlobalData.h"

GlobalData* GlobalData::shared() {
    static GlobalData* const data = new GlobalData;
    return data;
}

void GlobalData::reset() {
    const DeviceType device = DeviceType_;
    *this = GlobalData();
    DeviceType_ = device;
}
