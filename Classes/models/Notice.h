// What the operators announce: from when to when, and where its notice board is.
#pragma once

#include "Classes/models/ModelDataBase.h"

class Notice : public Row<Notice> {
public:
    FIELD(std::string, beginDate, "beginDate"); // "2014-05-01 08:00:00", by the device's clock
    FIELD(std::string, endDate, "endDate");
    FIELD(std::string, url, "url");
    FIELD(Count, ver, "ver");

    bool isOutNoticeShow() const; // in its time, and with a board

    // The same, but once a day for each version; asking counts as showing it.
    bool isShow() const;

private:
    bool isInTime() const;
};
