// The player's own record: who he is, where he lives, what he owns. Also holds another player's public
// record, in an object of its own that no registry knows: such a one publishes nothing.
#pragma once

#include "Classes/models/RawCache.h"

class ModelPlayerInfo : public Model<ModelPlayerInfo> {
public:
    FIELD(Time, Create_Time, "ct");
    FIELD(Id, PlayerId, "pi");
    FIELD(Line, NickName, "nn");
    FIELD(Line, Flag, "fl"); // the text on the banner
    FIELD(Level, Level, "lv");
    FIELD(Level, OfficeLevel, "olv");
    FIELD(Id, CityId, "cid"); // the world city in which he lives,
    FIELD(Line, LegionName, "ln");
    FIELD(Id, LocatePage, "lp"); // the page of its map
    FIELD(Id, LocateGrid, "lg"); // and the place on it
    FIELD(Id, Rank, "rk");
    FIELD(Time, LoginTime, "lt");
    FIELD(Id, HeadId, "hi");
    FIELD(Line, LeaveWord, "lw");
    FIELD(Id, KindomId, "kid"); // below 0 until he has chosen one
    FIELD(Balance, Enmity, "en");
    FIELD(Time, ProtectCD, "pc");
    FIELD(Count, AttackTimes, "at");
    FIELD(Count, BeAttackTimes, "bat");
    FIELD(Count, Gold, "gl");
    FIELD(Count, Silver, "sl");
    FIELD(Count, RechargeGold, "rg"); // all that he ever bought: it makes the VIP level
    FIELD(Count, SilverMax, "slm");
    FIELD(Count, Food, "fd");
    FIELD(Count, FoodMax, "fdm");
    FIELD(Count, Soldier, "sn");
    FIELD(Count, SoldierMax, "snm");
    FIELD(Count, JunGond, "jg");     // military merit
    FIELD(Count, WieWang, "ww");     // prestige
    FIELD(Count, JunLing, "jl");     // military orders, spent by battles of the campaign
    FIELD(Count, ZhanLing, "zl");    // battle orders
    FIELD(Count, TianLing, "tl");    // farm orders
    FIELD(Count, KuangLing, "kl");   // mine orders
    FIELD(Count, GongJiLing, "gjl"); // attack orders
    FIELD(Time, JunLingCD, "jlcd");
    FIELD(bool, IsCDLock, "icdl");
    FIELD(Time, MigrateCD, "mcd");
    FIELD(bool, IsDrawedSalary, "ids");
    FIELD(Count, GameStep, "gs");
    FIELD(Time, LastUpdate, "lastUpdate");
    FIELD(Id, LegionId, "legionId");
    FIELD(Count, noviceProgress, "np");
    FIELD(Count, TodayBuyJunling, "tjbn");

    void init() override;
    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
    std::string keyJunLing() const { return keyAll() + ".jl"; }

    // The name of a setting that is stored for each player on each server. What lies under its former name,
    // where the numbers of two players could read alike, becomes his who asks first.
    std::string settingKey(std::string_view name) const;
    std::string settingKey(std::string_view name, const std::string& former) const;
    bool isFirst(std::string_view event) const; // of its kind; asking counts

    int getVipLevel();
    int getNextVipGold(); // what the next VIP level takes, 0 at the highest
    const std::vector<int>& getVIPGoldListData() { return vipGold_.getRows(); }

    bool getFlag_() const { return isIncomplete_; } // the full record is still to be asked for
    void setFlag_(bool flag) { isIncomplete_ = flag; }
    bool gethasGift() const { return hasGift_; } // the server has announced a gift for a recharge
    void sethasGift(bool has) { hasGift_ = has; }
    int getShareFlag() const { return shareFlag_; } // 1 while sharing is rewarded, -1 when nobody knows
    void setShareFlag(int flag);

private:
    RawTable<int> vipGold_{"vipconv.json"};
    bool isIncomplete_ = true, hasGift_ = false;
    int shareFlag_ = -1;
};
