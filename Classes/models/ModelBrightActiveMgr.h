// Activities for a limited time, and the rewards for logging in on seven days and for recharging. What they
// are comes from the web service, what the player has of them from the game server.
#pragma once

#include "Classes/models/ModelList.h"

class ModelBrightActive : public Row<ModelBrightActive> {
public:
    ID(id, "id");
    FIELD(std::string, title, "title");
    FIELD(std::string, titleSub, "titleSub");
    FIELD(Json::Value, isNew, "isNew");
    FIELD(std::string, description, "description");
    FIELD(std::string, reward, "reward");
    FIELD(std::string, time, "time");
    FIELD(std::string, condition, "condition");
    FIELD(std::string, place, "place"); // in this game, where it goes on; "" elsewhere
};

class ModelBrightLoginReward : public Row<ModelBrightLoginReward> {
public:
    ID(id, "Id");               // the day, from 1
    FIELD(Count, gem, "Gem");   // gold
    FIELD(Count, gold, "Gold"); // silver
    FIELD(Count, medals, "Medals");
    FIELD(Count, bugle, "Bugle"); // military orders
    FIELD(Count, food, "Food");
    FIELD(Count, honer, "Honer"); // prestige
};

class ModelBrightRecharge : public Row<ModelBrightRecharge> {
public:
    FIELD(Count, price, "Price"); // the recharged gold that it takes
    FIELD(Count, gem, "Gem");
    FIELD(Count, gold, "Gold");
    FIELD(Count, medals, "Meadls");
    FIELD(Count, bugle, "Bugle");
    FIELD(Count, food, "Food");
    FIELD(Count, honer, "Honer");
    FIELD(Id, equip, "Equip"); // 0 for none
};

class ModelBrightActiveMgr : public Model<ModelBrightActiveMgr> {
public:
    LIST(ModelBrightActive, activeDatas, "activeDatas");

    void processActionEvent(SFActionEvent* event) override;

    // The documents. Whoever has fetched all of them marks the model as modified.
    void loadBrightData(const Json::Value& document);
    void loadRewardData(const Json::Value& days);
    void loadRechargeData(const Json::Value& tiers);
    const ModelList<ModelBrightLoginReward>& getLoginRewards() const { return loginRewards_; }
    const ModelList<ModelBrightRecharge>& getRecharges() const { return recharges_; }

    int getLoginDays() const { return loginDays_; }
    bool isDayClaimed(int day) const { return day >= 0 && day < 7 && claimedDays_ >> day & 1; }
    bool isDayWaiting() const;                   // with a reward that he can have
    bool checkEsixts(int list, int price) const; // a tier in list 0, claimed, or 1, to be claimed
    bool isTierWaiting() const { return !openTiers_.empty(); }

private:
    ModelList<ModelBrightLoginReward> loginRewards_{"loginRewards"};
    ModelList<ModelBrightRecharge> recharges_{"recharges"};
    int loginDays_ = 0, claimedDays_ = 0; // a bit for each day
    std::vector<int> claimedTiers_, openTiers_;
};

// What the bag of a VIP level holds.
class ModelChargeGiftItem : public ModelDataBase {
public:
    void load(const Json::Value& source) override { itemId_ = json::integer(source, 0u); }
    int getitemId() const { return itemId_; } // a row of the equipment

private:
    int itemId_ = 0;
};

class ModelChargeGift : public Row<ModelChargeGift> {
public:
    FIELD(int, sl, "sl"); // silver
    FIELD(int, gl, "gl"); // gold
    FIELD(int, ww, "ww"); // prestige
    FIELD(int, jg, "jg"); // military merit
    FIELD(int, jl, "jl"); // military orders
    LIST(ModelChargeGiftItem, eq, "eq");
};
