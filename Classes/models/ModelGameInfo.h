// The game's clock: the server's time, reckoned from the device's clock, and the game's own calendar. A
// season lasts one real day and a year four; the year was 500 when the server opened.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "engine/system/clock.h"

class ModelGameInfo : public Model<ModelGameInfo> {
public:
    // Seconds since 1970, by the server's clocks.
    FIELD(Time, LoginServerTime, "lst"); // when it answered
    FIELD(Time, OpenServerTime, "ost");  // when it opened
    FIELD(Time, ShowServerTime, "sst");  // when it answered, as players see it: its UTC fields are theirs
    FIELD(Time, OpenServerOffsetTime, "osot"); // from where the dates of mails count

    void init() override;
    void fetch() override;
    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;

    int64_t getLoginClientTime() const { return loginClientTime_; } // the device's, when the server answered
    int64_t getCurrentServerTime() const;
    int64_t getCurShowServerTime() const;
    engine::Date getCurrentServerTm() const; // as players see it

    int getOpenServerDates() const; // whole days since the server opened
    int getGameYear() const { return getGameYear(getCurrentServerTime()); }
    int getGameYear(int64_t time) const;
    int getGameSeason() const; // 0 spring, 1 summer, 2 autumn, 3 winter
    std::string getGameSeasonName() const;

    // "501 A.D. ", with the season "501 A.D. Summer"; of a server time, or of now.
    std::string getGameYearNew() const { return getYearNameWithOutSeasion(getCurrentServerTime()); }
    std::string getYearNameWithOutSeasion(int64_t time) const;
    std::string getShortYearNameWithOutSeasion(int64_t time) const; // "501 A.D."
    std::string getYearName(int64_t time) const;
    std::string getYearNameWithOffset(int64_t time) const;

private:
    int64_t loginClientTime_ = 0;
    int64_t requestTime_ = 0; // 0 when no answer is awaited
};
