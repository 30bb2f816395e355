// Gifts: the bags that wait in the strip beside the player's bar, the cards that they are described on, and
// the chests for time spent online.
#pragma once

#include "Classes/models/ModelList.h"

class ModelGiftBagItem : public Row<ModelGiftBagItem> {
public:
    ID(Id, "id");
    FIELD(Json::Value, Type, "type");
    FIELD(std::string, Txt, "txt");
};

class ModelGiftBag : public Model<ModelGiftBag> {
public:
    LIST(ModelGiftBagItem, items, "items");

    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;
    void delFromLst(int id) { getitems().removeInOrder(id); }
};

class ModelGiftItem : public Row<ModelGiftItem> {
public:
    FIELD(int, itemId, "id"); // a row of the equipment
    FIELD(int, num, "num");
};

// A card, a row of "gift.json".
class ModelGift : public Row<ModelGift> {
public:
    FIELD(std::string, cardName, "cardName");
    FIELD(int, Silver, "sl");
    FIELD(int, Gold, "gl");
    FIELD(int, WeiWang, "ww");
    FIELD(int, JunGong, "jg");
    FIELD(int, JunLing, "jl");
    LIST(ModelGiftItem, items, "items");
    FIELD(int, number, "number");
};

class ModelOnlineRewardRawData : public Row<ModelOnlineRewardRawData> {
public:
    FIELD(std::string, Type, "type"); // "sl" silver, "jg" merit, "jl" orders, "gl" gold
    FIELD(int, Time, "time");         // minutes
    VALUES(int, Number, "number");    // by the player's stage of levels
};

// The next chest.
class ModelOnlineRewardData : public ModelDataBase {
public:
    void processActionEvent(SFActionEvent* event) override;

    int getIndex() const { return index_; }                 // its row
    int64_t getTimestamp() const { return timestamp_; }     // when it can be opened, by the server's clock
    int getSecondsLeft() const;                             // until then; 0 for one that is ready
    bool isThere() const { return isModify() && !isOver_; } // else today's have all been opened

private:
    bool isOver_ = false;
    int index_ = 0;
    int64_t timestamp_ = 0;
};
