/*
 * Runs the operators' line over the screen at intervals and lets the player's own news go first.
 * Hooks pass in the document, the news and the tick; loading chooses the text and its period, and
 * the tick decides whether the next run is due. ScrollBroadcastView does the drawing.
 */
#include "Classes/social/ScrollBroadcast.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/social/ScrollBroadcastView.h"
#include "engine/system/clock.h"

namespace {

const auto answeredTick = hooks::BroadcastMgr::tick.answer([] { BroadcastMgr::shared()->tick(); });
const auto answeredLoad = hooks::ScrollBroadcast::loadData.answer(
    [](const Json::Value& document) { BroadcastMgr::shared()->loadData(document); });
const auto answeredSay =
    hooks::ScrollBroadcast::say.answer([](const std::string& words) { BroadcastMgr::shared()->say(words); });

// "08:30:00" gives 30600. Parts that are missing stay 0, so "08:30" gives the same.
int64_t secondOfDay(const std::string& time) {
    int hour = 0, minute = 0, second = 0;
    std::sscanf(time.c_str(), "%d:%d:%d", &hour, &minute, &second);
    return int64_t(hour) * 3600 + int64_t(minute) * 60 + second;
}

} // namespace

void ScrollItemData::load(const Json::Value& season) {
    gettipsByTime().clear();
    loadFields(season);
}

// The seconds of the current time are left out: 08:30:45 counts as 30600 and still falls within a
// time that ends at 08:30:00. Of overlapping times the first in the list wins.
const std::string& ScrollItemData::getTextOfNow() const {
    const engine::Date date = gameWorld()->getModelGameInfo()->getCurrentServerTm();
    const int64_t now = date.hour * 3600 + date.minute * 60;
    for (const ScrollItem& item : gettipsByTime()) {
        if (secondOfDay(item.getbginTime()) <= now && now <= secondOfDay(item.getendTime()))
            return item.gettxt();
    }
    return getcontent();
}

void ScrollBroadcast::loadData(const Json::Value& document) {
    begin_ = TarroShare::getStringToTime(json::text(document, "beginDate"));
    end_ = TarroShare::getStringToTime(json::text(document, "endDate"));
    intervalSecond_ = std::max(0, json::integer(document, "intervalSecond"));
    const int season = gameWorld()->getModelGameInfo()->getGameSeason();
    ScrollItemData::shared()->load(json::member(document, formatString("txt%d", season)));
    txt_ = ScrollItemData::shared()->getTextOfNow();
}

bool ScrollBroadcast::showScrollBroadcast() const {
    const int64_t now = engine::clock::seconds();
    if (txt_.empty() || now < begin_ || now > end_) return false;
    ScrollBroadcastView::shared()->setString(txt_);
    return true;
}

void BroadcastMgr::say(const std::string& words) {
    ScrollBroadcastView::shared()->setString(words);
    speaks_ = true;
    // Lets the operators' line start as soon as the news have run out, whatever is left of its
    // interval.
    lastStart_ = kNever;
}

void BroadcastMgr::tick() {
    speaks_ = speaks_ && ScrollBroadcastView::shared()->isRunning();
    if (speaks_) return;
    const double now = engine::clock::monotonic();
    // lastStart_ is when a run began, so its length is added: with an interval of 30 and a run of
    // 10, the next is due 40 seconds after the last began. When nothing could be shown it stays as
    // it is, and the next tick tries again.
    if (now < lastStart_ + broadcast_.getIntervalSecond() + ScrollBroadcastView::kScrollTime) return;
    if (broadcast_.showScrollBroadcast()) lastStart_ = now;
}
