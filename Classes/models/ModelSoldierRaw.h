// The tables of a battle: troops, skills and the pictures that play them.
#pragma once

#include "Classes/models/ModelDataBase.h"

class ModelSoldierRaw : public Row<ModelSoldierRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(int, SoldierAnimId, "soldierAnimId");
    FIELD(int, ActionEffectAnimId, "actionEffectAnimId");       // played when the troop has acted
    FIELD(int, ActionEffectRangeType, "actionEffectRangeType"); // whom the action reaches
    FIELD(int, ActionEffectType, "actionEffectType");           // 0 an attack, else a stratagem
    FIELD(int, SoldierFormatType, "soldierFormatType");
    FIELD(int, SoldierClass, "soldierClass");
    FIELD(int, SoldierType, "soldierType"); // 0 can have morale
    FIELD(double, ActDamageIndicial, "actDamageIndicial");
    FIELD(double, PhysicalDamageIndicial, "physicalDamageIndicial");
    FIELD(double, StratagemDamageIndicial, "stratagemDamageIndicial");
    FIELD(double, DodgeRate, "dodgeRate"); // the four rates are fractions
    FIELD(double, BlockRate, "blockRate");
    FIELD(double, CriticalRate, "criticalRate");
    FIELD(double, CounterattackRate, "counterattackRate");
    FIELD(double, DamageIncreaseType, "damageIncreaseType"); // the class that it is strong against
    FIELD(Json::Value, DamageReduceType, "damageReduceType");
};

class ModelSkillRaw : public Row<ModelSkillRaw> {
public:
    FIELD(int, Id, "id");
    FIELD(int, ModelId, "modelid"); // a row of ModelSkillModel
    FIELD(std::string, Name, "name");
    FIELD(std::string, Description, "description");
    FIELD(double, DamageCoefficient, "damageCoefficient");
    FIELD(int, ExtraEffect, "extraEffect"); // bits
    FIELD(int, EffectRangeType, "effectRangeType");
    VALUES(int, ActFrames, "actFrames");
    FIELD(float, speed, "speed"); // seconds a frame
};

class ModelSkillModel : public Row<ModelSkillModel> {
public:
    FIELD(int, Id, "id");
    FIELD(int, offsetx, "offsetx"); // mirrored on the other side
    FIELD(int, offsety, "offsety");
    FIELD(int, isCopy, "isCopy");
    FIELD(int, isMove, "isMove");
};

// The effect that plays where an action hits.
class ActionEffectAniRaw : public Row<ActionEffectAniRaw> {
public:
    FIELD(float, FrameHeight, "frameH");
    FIELD(float, MidPosX, "moX");
    FIELD(float, MidPosY, "moY");
    FIELD(int, DfFrameId, "dfFrameId"); // shown while nothing plays
    VALUES(int, FrameSeq, "frameSeq");

    void loadData(int id); // "ae_<id>.json"
};
