// What the operators tell everybody who is in the game: a line that runs over every screen again and again,
// for some days. It can be another one in each season of the game's year, and at certain times of the day.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/runtime/Singleton.h"

class ScrollItem : public Row<ScrollItem> { // for a time of the day
public:
    FIELD(std::string, txt, "txt");
    FIELD(std::string, bginTime, "bginTime"); // "08:30:00", as players see the time
    FIELD(std::string, endTime, "endTime");
};

// The texts of a season.
class ScrollItemData : public Row<ScrollItemData>, public Singleton<ScrollItemData> {
public:
    FIELD(std::string, content, "content"); // stays when a later season has none
    LIST(ScrollItem, tipsByTime, "tipsByTime");

    void load(const Json::Value& season) override;
    const std::string& getTextOfNow() const;
};

class ScrollBroadcast {
public:
    void loadData(const Json::Value& document); // chooses the text, which stays until the next document
    bool showScrollBroadcast() const;           // false when it is not its time, or there is nothing to say
    int getIntervalSecond() const { return intervalSecond_; }

private:
    int64_t begin_ = 0, end_ = 0; // by the device's clock
    int intervalSecond_ = 0;      // from the end of a run to the next one
    std::string txt_;
};

class BroadcastMgr : public Singleton<BroadcastMgr> {
public:
    void tick(); // every frame
    void loadData(const Json::Value& document) { broadcast_.loadData(document); }
    void say(const std::string& words); // the player's own news, at once; the operators begin again after it

private:
    ScrollBroadcast broadcast_;
    bool speaks_ = false; // the player's own news run
    static constexpr double kNever = -1e9;
    double lastStart_ = kNever; // by the steady clock
};
