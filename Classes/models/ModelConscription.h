// The castle's economy, as the server last told it: conscription, the food market and the levy of taxes.
#pragma once

#include "Classes/models/RawCache.h"

class ModelConscription : public Model<ModelConscription> {
public:
    FIELD(Count, freeConscriptionTimes, "ft");       // left
    FIELD(Time, freeConscriptionCdFinishTime, "cd"); // when the next one is ready

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;
};

class ModelFoodMarket : public Model<ModelFoodMarket> {
public:
    FIELD(Rate, currentPrice, "pr");
    FIELD(bool, priceTrend, "pt"); // rising
    FIELD(Count, tradingVolume, "tv");
    FIELD(Count, tradingVolumeMax, "tvm");

    void fetch() override;
    void processActionEvent(SFActionEvent* event) override;
};

// What can come up during a levy: the player has two choices.
class TaxIncidentRaw : public Row<TaxIncidentRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(int, ComeoutLevel, "comeoutLevel");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(std::string, ChoiceDes1, "choiceDes1");
    VALUES(int, EffectTyptList1, "effectTyptList1");
    VALUES(int, EffectParameter1, "effectParameter1");
    FIELD(std::string, ChoiceDes2, "choiceDes2");
    VALUES(int, EffectTyptList2, "effectTyptList2");
    VALUES(int, EffectParameter2, "effectParameter2");
};

class ModelTax : public Model<ModelTax> {
public:
    FIELD(Count, remainTimes, "rt");
    FIELD(bool, isCdLocked, "cl");
    FIELD(Time, cdFinishTime, "cd");
    FIELD(Count, forceImposedTimes, "fi"); // they make the next one dearer
    FIELD(Id, incidentRawId, "ii");        // waits for a choice
    FIELD(Count, folkHouseLevelsum, "fl");
    FIELD(Count, prosperityValue, "pv");
    FIELD(Level, legionTaxScienceLevel, "ll");
    FIELD(Level, countingHouseLevel, "ch");
    FIELD(Balance, loyalty, "lo");
    FIELD(Count, silverNum, "sn"); // what a levy brings

    void processActionEvent(SFActionEvent* event) override;
    const TaxIncidentRaw& getTaxIncidentRaw(int id) { return incidents_.get(id); }

private:
    RawCache<TaxIncidentRaw> incidents_{"ti_%d.json"};
};
