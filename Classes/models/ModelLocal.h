// The players' castles around a world city, a page at a time.
#pragma once

#include "Classes/models/ModelList.h"

class SimplePlayerInfo : public Model<SimplePlayerInfo> {
public:
    FIELD(int, PlayerId, "pi", -1);
    FIELD(std::string, NickName, "nn");
    FIELD(std::string, Flag, "fl"); // the text on the banner
    FIELD(int, Level, "lv");
    FIELD(int, OfficialLevel, "olv");
    FIELD(int, CurrentCityRawId, "cid");
    FIELD(std::string, LegionName, "ln");
    FIELD(int, LocatePage, "lp");
    FIELD(int, LocateGrid, "lg"); // the place on the page, 0 to 15
};

class LocalPlayerInfo : public Model<LocalPlayerInfo, SimplePlayerInfo> {
public:
    FIELD(std::string, LeaveWord, "lw");
    FIELD(int, KindomId, "kid", -1);
    FIELD(int, Enmity, "en");
    FIELD(int64_t, ProtectCd, "pc"); // nobody can attack him until then
    FIELD(int, AttackTimes, "at");
    FIELD(int, BeAttackedTimes, "bat");
};

class ModelLocal : public Model<ModelLocal> {
public:
    LIST(LocalPlayerInfo, PlayerVector, "lpl", "pi");

    void processActionEvent(SFActionEvent* event) override;

    int getCityId() const { return cityId_; }
    int getPageNum() const { return pageNum_; } // how many pages the city has

    void requestLocalCity(int cityId, int page) { request(1100, cityId, page); }

private:
    int cityId_ = 0, pageNum_ = 0;
};
