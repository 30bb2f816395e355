// What the player owns of equipment.
#pragma once

#include "Classes/models/ModelEquipmentRawData.h"
#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"

// An attribute that an item has besides its main one, and what a wash would make of it.
struct RefineAtt {
    int attribute, value;       // -1 for an unused place
    int newAttribute, newValue; // -1 when there is nothing to decide
};

class ModelEquipmentData : public Model<ModelEquipmentData> {
public:
    ID(Id, "id");          // of this very item
    FIELD(Id, Rid, "rid"); // its row
    FIELD(Level, Level, "lv");
    FIELD(Count, PieceNum, "pn");           // scraps, while it is in pieces; 0 for a whole item
    FIELD(double, DrawDeadLine, "ddl");     // until when it waits to be claimed; 0 once it is held
    FIELD(Line, EquipedGeneralName, "egn"); // who wears it
    FIELD(std::vector<std::vector<int>>, Refined, "rf");

    void load(const Json::Value& source) override;

    const ModelEquipmentRawData& getEquipmentRawData() const;
    bool isInStore() const { return getEquipedGeneralName().empty(); }
    bool isHeld() const { return getDrawDeadLine() == 0; }

    std::vector<RefineAtt> getAllRefineAtts() const;
    int getRefineAtt(int attribute) const; // its value, 0 without it
    int getRefineAttNum() const;           // the places in use
    bool hasRefineAtt() const { return getRefineAttNum() > 0; }
    bool hasAttForChange() const { return hasRefineAtt() && getAllRefineAtts()[0].newAttribute != -1; }

    // All that it gives to whoever wears it, by the attributes' numbers.
    using Attributes = std::array<double, ModelEquipmentDefine::REFINE_ATT_COUNT>;
    Attributes getAttributes() const { return getAttributes(getLevel()); }
    Attributes getAttributes(int level) const;
    // Its level once it is worn in that one's place: it takes over the smiths' work, if it is the better one.
    int getLevelInsteadOf(const ModelEquipmentData& worn) const;

    int getMainAttributeValue(int level) const { return getEquipmentRawData().getMainAttributeValue(level); }
    int getSubAttributeValue(int level) const { return toInt(4.0 * level); } // soldiers
    int getPrice(int level) const { return getEquipmentRawData().getPrice(level); }
    int getUpgradeCost() const { return getPrice(getLevel()); }
    int getDegradeObtain() const { return ModelEquipmentDefine::getDegradeObtain(getPrice(getLevel() - 1)); }

    std::string getLevelName() const;
    std::string getEquipmentName() const { return getName(""); } // with its scraps, or with who wears it
    std::string getBtnName() const { return getName("\n"); }     // the wearer in a line of his own

private:
    std::string getName(const char* beforeWearer) const;
};

class ModelEquipmentModelData : public Model<ModelEquipmentModelData> {
public:
    FIELD(Count, StoreCapacity, "stc");
    FIELD(Count, MagicValue, "mv");                // per cent of the strengthenings that succeed
    LIST(ModelEquipmentData, EquipmentList, "el"); // the best first, and of equal ones those that are worn
    FIELD(Time, CdFinishTime, "cd");
    FIELD(bool, IsCdLocked, "cl");
    FIELD(bool, MagicTrend, "mt"); // the success rate is rising

    void init() override;
    void fetch() override;
    void load(const Json::Value& source) override;
    void processActionEvent(SFActionEvent* event) override;

    static const std::initializer_list<ReplyId> kNews;

    const ModelEquipmentRawData& getEquipmentRaw(int id) { return rows_.get(id); }
    const ModelEquipmentData& getEquipment(int id) const { return getEquipmentList().get(id); }
    bool isEquipmentExist(int id) const { return getEquipmentList().has(id); }

    // Copies, to be kept while the list changes. An item is held, or waits to be claimed.
    using Items = std::vector<ModelEquipmentData>;
    Items getEquipListOwned() const { return {getEquipmentList().begin(), getEquipmentList().end()}; }
    Items getEquipListValid() const;  // held
    Items getEquipListStore() const;  // not worn
    Items getEquipListCanUse() const; // held and not worn: what fills the store house
    int getEquipListStoreSize() const;
    bool isStoreFull() const { return getEquipListStoreSize() >= getStoreCapacity(); }
    int getEquipListDeadSize() const; // of those that wait

private:
    int64_t getScore(const ModelEquipmentData& item);
    void sortEquipmentList();

    RawCache<ModelEquipmentRawData> rows_{"eq_%d.json"};
};
