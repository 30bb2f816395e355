// The player's own record: who he is, where he lives, what he owns. Also holds another player's public
// record, in an object of its own that no registry knows: such a one publishes nothing.
#pragma once

#include "Classes/models/RawCache.h"

class ModelPlayerInfo : public Model<ModelPlayerInfo> {
public:
    FIELD(int64_t, Create_Time, "ct");
    FIELD(int, PlayerId, "pi");
    FIELD(std::string, NickName, "nn");
    FIELD(std::string, Flag, "fl"); // the text on the banner
    FIELD(int, Level, "lv");
    FIELD(int, OfficeLevel, "olv");
    FIELD(int, CityId, "cid"); // the world city in which he lives,
    FIELD(std::string, LegionName, "ln");
    FIELD(int, LocatePage, "lp"); // the page of its map
    FIELD(int, LocateGrid, "lg"); // and the place on it
    FIELD(int, Rank, "rk");
    FIELD(int64_t, LoginTime, "lt");
    FIELD(int, HeadId, "hi");
    FIELD(std::string, LeaveWord, "lw");
    FIELD(int, KindomId, "kid"); // below 0 until he has chosen one
    FIELD(int, Enmity, "en");
    FIELD(int64_t, ProtectCD, "pc");
    FIELD(int, AttackTimes, "at");
    FIELD(int, BeAttackTimes, "bat");
    FIELD(int, Gold, "gl");
    FIELD(int, Silver, "sl");
    FIELD(int, RechargeGold, "rg"); // all that he ever bought: it makes the VIP level
    FIELD(int, SilverMax, "slm");
    FIELD(int, Food, "fd");
    FIELD(int, FoodMax, "fdm");
    FIELD(int, Soldier, "sn");
    FIELD(int, SoldierMax, "snm");
    FIELD(int, JunGond, "jg");     // military merit
    FIELD(int, WieWang, "ww");     // prestige
    FIELD(int, JunLing, "jl");     // military orders, spent by battles of the campaign
    FIELD(int, ZhanLing, "zl");    // battle orders
    FIELD(int, TianLing, "tl");    // farm orders
    FIELD(int, KuangLing, "kl");   // mine orders
    FIELD(int, GongJiLing, "gjl"); // attack orders
    FIELD(int64_t, JunLingCD, "jlcd");
    FIELD(bool, IsCDLock, "icdl");
    FIELD(int64_t, MigrateCD, "mcd");
    FIELD(bool, IsDrawedSalary, "ids");
    FIELD(int, GameStep, "gs");
    FIELD(int64_t, LastUpdate, "lastUpdate");
    FIELD(int, LegionId, "legionId");
    FIELD(int, noviceProgress, "np");
    FIELD(int, TodayBuyJunling, "tjbn");

    bool init() override;
    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
    std::string keyJunLing() const { return keyAll() + ".jl"; }

    // The name of a setting that is stored for each player on each server.
    std::string settingKey(std::string_view name) const;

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
