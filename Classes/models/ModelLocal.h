// The players' castles around a world city, a page at a time.
#pragma once

#include "Classes/models/ModelList.h"
#include "rules/Messages.h"

class SimplePlayerInfo : public Model<SimplePlayerInfo> {
public:
    ID(PlayerId, "pi", -1);
    FIELD(Line, NickName, "nn");
    FIELD(Line, Flag, "fl"); // the text on the banner
    FIELD(Level, Level, "lv");
    FIELD(Level, OfficialLevel, "olv");
    FIELD(Id, CurrentCityRawId, "cid");
    FIELD(Line, LegionName, "ln");
    FIELD(Id, LocatePage, "lp");
    FIELD(Id, LocateGrid, "lg"); // the place on the page, 0 to 15
};

class LocalPlayerInfo : public Model<LocalPlayerInfo, SimplePlayerInfo> {
public:
    FIELD(Line, LeaveWord, "lw");
    FIELD(Id, KindomId, "kid", -1);
    FIELD(Balance, Enmity, "en");
    FIELD(Time, ProtectCd, "pc"); // nobody can attack him until then
    FIELD(Count, AttackTimes, "at");
    FIELD(Count, BeAttackedTimes, "bat");
    using OfTen = json::Within<-1, 10>;
    FIELD(OfTen, Victories, "vi", -1); // of ten attacks on him; -1: nobody has reckoned
    FIELD(Count, Loot, "ls");          // silver that the next victory there brings; 0: nobody has reckoned

    bool canBeAttacked() const; // by the player now, when they serve other kingdoms
};

class ModelLocal : public Model<ModelLocal> {
public:
    LIST(LocalPlayerInfo, PlayerVector, "lpl");

    void processActionEvent(SFActionEvent* event) override;

    int getCityId() const { return cityId_; }
    int getPageNum() const { return pageNum_; } // how many pages the city has

    void requestLocalCity(int cityId, int page) { request(messages.castlesOfCity, cityId, page); }

private:
    int cityId_ = 0, pageNum_ = 0;
};
