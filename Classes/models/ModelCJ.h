// The lottery: what each outcome shows on the three reels and pays, and the rules that the player reads.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/ui/Reward.h"

// What two or three equal pictures pay.
class ModelCJPrize : public Row<ModelCJPrize> {
public:
    FIELD(int, Gold, "Gold");
    FIELD(int, Silver, "Silver");
    FIELD(int, Jungong, "Jungong"); // military merit
    FIELD(int, Weiwang, "Weiwang"); // prestige
    FIELD(int, Junling, "Junling"); // military orders

    std::vector<Reward> getGoods() const; // all but an item

protected:
    std::string inWords(int item) const; // the first good, or the item's name
};

class ModelCJItem : public Model<ModelCJItem, ModelCJPrize> {
public:
    FIELD(int, Id, "ID"); // the server names an outcome by it
    FIELD(int, Slot1, "Slot1");
    FIELD(int, Slot2, "Slot2");
    FIELD(int, Slot3, "Slot3");
    FIELD(int, EquID, "EquID1"); // an item, 0 for none

    std::string getRewardStr() const { return inWords(getEquID()); }
};

class ModelCJRuleItem : public Model<ModelCJRuleItem, ModelCJPrize> {
public:
    FIELD(int, Id, "ID");   // the picture
    FIELD(int, Num, "Num"); // on how many reels
    FIELD(int, EquID, "EquID");

    std::string getRewardStr() const { return inWords(getEquID()); }
};

class ModelCJ : public ModelDataBase {
public:
    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;

    const ModelCJItem& getListByID(int id) const; // an empty one for an unknown id

    int getcj_time() const { return time_; } // draws left
    void setcj_time(int time) { time_ = time; }
    int getcj_RemainTime() const { return remainTime_; } // draws that can still be bought
    void setcj_RemainTime(int time) { remainTime_ = time; }

private:
    std::vector<ModelCJItem> items_;
    int time_ = 0, remainTime_ = 0;
};

class ModelCJRule : public ModelDataBase {
public:
    void fetch() override;
    std::vector<ModelCJRuleItem> getListByNum(int num) const;

private:
    std::vector<ModelCJRuleItem> rules_;
};
