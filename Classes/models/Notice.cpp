/*
 * Decides whether the notice board is shown, from the announced period, its url and what the
 * settings remember. isShow writes to the settings, so call it once per decision; isOutNoticeShow
 * leaves them alone and can be asked at will.
 */
#include "Classes/models/Notice.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"

bool Notice::isInTime() const {
    const int64_t now = engine::clock::seconds();
    // Both ends belong to the period.
    return now >= TarroShare::getStringToTime(getbeginDate()) &&
           now <= TarroShare::getStringToTime(getendDate());
}

bool Notice::isOutNoticeShow() const {
    return isInTime() && !geturl().empty();
}

bool Notice::isShow() const {
    if (!isInTime()) return false;
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    const std::string version = player->settingKey("tarroquin_notice_ver");
    const std::string day = player->settingKey("tarroquin_notice_time");
    const std::string today = TarroShare::getYearMonDay(engine::clock::seconds());
    const std::string current = convertToString(getver());
    engine::Settings& stored = engine::settings();
    // Version and day must both match to keep the notice back, so a new version shows again on the
    // same day. A call outside the period has returned by now and doesn't use up the day.
    if (stored.getString(version) == current && stored.getString(day) == today) return false;
    stored.setString(version, current);
    stored.setString(day, today);
    return !geturl().empty();
}
