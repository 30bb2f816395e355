/*
 * Reckons the server's time without asking for it again: the last time it told, plus the seconds
 * that the device has counted since. fetch notes when the question leaves, load uses that to
 * estimate which moment on the device belongs to the answer, and the getters add up from there.
 * The calendar functions then turn the distance from the server's opening into years and seasons.
 */
#include "Classes/models/ModelGameInfo.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CountDownNode.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"

#include <cmath>

namespace {

// The device's clock, whatever somebody sets it to meanwhile.
int64_t seconds() {
    return int64_t(std::floor(engine::clock::monotonic()));
}

int64_t yearOf(int64_t sinceOpening) {
    // Whole years only: five days after the opening are 5 / 4 = 1, so the year is 501. Division
    // rounds towards zero, so the last days before the opening still belong to the first year.
    return sinceOpening / calendar::kYear + calendar::kFirstYear;
}

std::string era(int64_t year, const char* after, const char* before) {
    return year < 0 ? convertToString(-year) + before : convertToString(year) + after;
}

std::string seasonName(int season) {
    constexpr const char* kKeys[] = {"ModelGameInfo_Spring", "ModelGameInfo_Summer", "ModelGameInfo_Fall",
                                     "ModelGameInfo_Winter"};
    return text(kKeys[season]);
}

std::string yearAndSeason(int64_t sinceOpening) {
    // A time before the opening gets the opening's season, as seasonName needs an index from 0 to
    // 3; the year does go back.
    return era(yearOf(sinceOpening), " A.D. ", " B.C. ") +
           seasonName(calendar::getSeason(std::max<int64_t>(0, sinceOpening)));
}

} // namespace

ModelGameInfo* SFGameWorld::getModelGameInfo() {
    return getModel<ModelGameInfo, "gameInfo">();
}

void ModelGameInfo::init() {
    // Until the first answer the reckoning runs from this moment.
    loginClientTime_ = seconds();
}

void ModelGameInfo::fetch() {
    // Noted before the request goes out, so that the whole round trip is measured.
    requestTime_ = seconds();
    request(messages.hour);
}

void ModelGameInfo::load(const Json::Value& source) {
    // Has to be read before loadFields replaces the time it rests on. It stays 0 while no time is
    // known, and then there is no jump to report.
    const int64_t reckoned = LoginServerTime_ ? getCurrentServerTime() : 0;
    loadFields(source);
    if (!json::member(source, "lst").isNull()) {
        // The server read its clock in the middle of the round trip; times that it sends unasked have none.
        const int64_t now = seconds(), trip = requestTime_ ? now - requestTime_ : 0;
        // Asked at 100 and answered at 104, the trip is 4 and the moment 104 - 2 - 1 = 101. If the
        // server said 5000, the time at 104 is 5003. For an unasked time the trip is 0, the moment
        // 103 and the time 5001.
        loginClientTime_ = now - trip / 2 - 1;
        // Otherwise the next unasked time would be taken for the answer to this request.
        requestTime_ = 0;
        if (reckoned) CountDownNode::skip(getCurrentServerTime() - reckoned);
    }
    SFGameSimulator::sendLocal(LocalMessage::ClockKnown); // the clock is known
    setModifty();
    AlarmClockMgr::shared()->setOk();
}

void ModelGameInfo::processActionEvent(SFActionEvent* event) {
    constexpr ReplyId kLast{11899}; // of what it may tell about the time
    const ReplyId id = event->getSourceMsgId();
    // Replies in this range all announce a changed clock, but only messages.hour brings values to
    // load; for it ClockKnown goes out first, from load.
    if (id < messages.hour || id > kLast) return;
    if (id == messages.hour) load(event->getArgument(0));
    SFGameSimulator::sendLocal(LocalMessage::ClockChanged); // the clock has changed
}

int64_t ModelGameInfo::getCurrentServerTime() const {
    return seconds() + getLoginServerTime() - loginClientTime_;
}

int64_t ModelGameInfo::getCurShowServerTime() const {
    // Uses the same device moment as the server time, so a new value has to come together with
    // "lst" to be right.
    return seconds() + getShowServerTime() - loginClientTime_;
}

engine::Date ModelGameInfo::getCurrentServerTm() const {
    return engine::clock::utc(getCurShowServerTime());
}

int ModelGameInfo::getOpenServerDates() const {
    // Begins at 0: the first 24 hours are day 0.
    return int((getCurrentServerTime() - getOpenServerTime()) / calendar::kDay);
}

int ModelGameInfo::getGameYear(int64_t time) const {
    return int(yearOf(time - getOpenServerTime()));
}

int ModelGameInfo::getGameSeason() const {
    return calendar::getSeason(getCurrentServerTime() - getOpenServerTime());
}

std::string ModelGameInfo::getGameSeasonName() const {
    return seasonName(getGameSeason());
}

std::string ModelGameInfo::getYearNameWithOutSeasion(int64_t time) const {
    return era(yearOf(Time::limit(time) - getOpenServerTime()), " A.D. ", " B.C. ");
}

std::string ModelGameInfo::getShortYearNameWithOutSeasion(int64_t time) const {
    return era(yearOf(Time::limit(time) - getOpenServerTime()), " A.D.", " B.C.");
}

std::string ModelGameInfo::getYearName(int64_t time) const {
    return yearAndSeason(Time::limit(time) - getOpenServerTime());
}

std::string ModelGameInfo::getYearNameWithOffset(int64_t time) const {
    return yearAndSeason(Time::limit(time) - getOpenServerOffsetTime());
}
