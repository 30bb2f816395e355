/*
 * Lets rain or snow fall from the top centre of the screen when season, player and pause allow it.
 * begin is tried at creation, by a timer and on messages, and returns quietly if a condition
 * fails; fade ends a fall. The time of the last one lies in the settings, so the pause outlasts
 * this node.
 */
#include "Classes/city/Weather.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"

using namespace engine;

namespace {

constexpr int kSpring = 0, kWinter = 3;
constexpr float kDuration = 60;
constexpr int64_t kPause = 4 * 3600;

// Says yes once, and then not again before the pause is over, or the device's clock was set back further.
bool isDue() {
    const std::string last = gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_particle_time");
    const int64_t now = engine::clock::seconds();
    // The distance counts both ways: after a fall at 20000, the times 10000 and 30000 are refused,
    // and 34401 is accepted.
    if (std::abs(now - settings().getInt(last)) <= kPause) return false;
    settings().setInt(last, int(now));
    return true;
}

} // namespace

bool isCityAlive() {
    return settings().getBool(gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_isPlayAction"), true);
}

bool Weather::init() {
    notify_.addObserver(messages.hour, this, &Weather::begin, // the season is known
                        LocalMessage::ShowTownLife, this, &Weather::begin, LocalMessage::HideTownLife, this,
                        &Weather::fade);
    schedule({this, &Weather::begin}, kDuration);
    begin();
    return true;
}

void Weather::begin() {
    const ModelGameInfo* calendar = gameWorld()->getModelGameInfo();
    const int season = calendar->getGameSeason();
    const char* const file = season == kSpring ? "rain.plist" : season == kWinter ? "snow.plist" : nullptr;
    // isDue has to stay last: it stores the time when it agrees, and would use up the pause if a
    // later condition refused.
    if (drops_ || !file || !calendar->isModify() || !isCityAlive() || !isDue()) return;
    Particles* drops = Particles::create(file);
    if (!drops) return;
    drops->setBlend(Blend::Add);
    drops->setPosition(adapterGetScreenSize().width / 2, adapterGetScreenSize().height);
    addChild(drops);
    drops_ = drops;
    scheduleOnce({this, &Weather::fade}, kDuration);
}

void Weather::fade() {
    if (drops_) drops_->runAction(act::sequence(act::fadeOut(1), act::removeSelf()));
}
