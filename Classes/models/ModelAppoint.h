// The merchants who offer equipment: which of them are at the player's, and their table.
#pragma once

#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

class ModelAppoint : public Model<ModelAppoint> {
public:
    VALUES(Id, MerchantIdList, "mil"); // present now
    FIELD(Time, CdFinishTime, "cd");
    FIELD(bool, isCdLocked, "cl");

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;
};

class ModelAppointMerchantRaw : public Row<ModelAppointMerchantRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, Cost, "cost"); // silver
    VALUES(int, CanComeMerchantId, "canComeMerchantId");
    VALUES(double, CanComeMerchantRate, "canComeMerchantRate");
    VALUES(int, CanGetEquipmentRawIds, "canGetEquipmentRawIds");
    VALUES(double, CanGetEquipmentRates, "canGetEquipmentRates");
    FIELD(bool, IsPermanent, "isPermanent");
};

class ModelAppointMerchantRawMgr : public Singleton<ModelAppointMerchantRawMgr> {
public:
    // Merchants have the ids 0 to 3 and 10 to 13; 4 to 7 mean the latter as well, all others merchant 0.
    const ModelAppointMerchantRaw& getMerchantRawData(int id);

private:
    RawCache<ModelAppointMerchantRaw> rows_{"mc_%d.json"};
};
