// The registry of what the server tells: each model under its name, made when it is first asked for, with those that
// it needs before it. Every event passes all living models first and then goes to the screens.
//
// A new model: derive it from Model<>, write its name and what it needs into the table in SFGameWorld.cpp, and its
// getter here.
#pragma once

#include "Classes/runtime/Singleton.h"

#include <map>
#include <memory>
#include <string>

class ModelDataBase;
class SFActionEvent;

#define MODELS(MODEL)                                                                                        \
    MODEL(ModelGameInfo, getModelGameInfo, "gameInfo")                                                       \
    MODEL(ModelPlayerInfo, getModelPlayerInfo, "playerInfo")                                                 \
    MODEL(ModelMailData, getModelMailData, "mailData")                                                       \
    MODEL(ModelAppoint, getModelAppoint, "appoint")                                                          \
    MODEL(ModelEquipmentModelData, getModelEquipment, "equip")                                               \
    MODEL(ModelCD, getModelCD, "cd")                                                                         \
    MODEL(ModelArena, getModelArena, "arena")                                                                \
    MODEL(ModelScience, getModelScience, "science")                                                          \
    MODEL(ModelMainCastle, getModelMainCastle, "castle")                                                     \
    MODEL(ModelGeneral, getModelGeneral, "general")                                                          \
    MODEL(ModelFormation, getModelFormation, "formation")                                                    \
    MODEL(ModelTrain, getModelTrain, "train")                                                                \
    MODEL(ModelBrightActiveMgr, getModelBrightActiveMgr, "ModelBrightActiveMgr")                             \
    MODEL(ModelKingCompetition, getModelKingCompetition, "kingCompetition")                                  \
    MODEL(ModelWarpath, getModelWarpath, "warpath")                                                          \
    MODEL(ModelLegion, getModelLegion, "legion")                                                             \
    MODEL(ModelTeam, getModelTeam, "team")                                                                   \
    MODEL(ModelCJ, getModelCJ, "ModelCJ")                                                                    \
    MODEL(ModelCJRule, getModelCJRule, "ModelCJRule")                                                        \
    MODEL(ModelConscription, getModelConscription, "conscription")                                           \
    MODEL(ModelDailyQuest, getModelDailyQuest, "dailyQuest")                                                 \
    MODEL(ModelFoodMarket, getModelFoodMarket, "foodmarket")                                                 \
    MODEL(ModelMainTarget, getModelMainTarget, "mainTarget")                                                 \
    MODEL(ModelMainQuest, getModelMainQuest, "mainQuest")                                                    \
    MODEL(ModelGiftBag, getModelGiftBag, "ModelGiftBag")                                                     \
    MODEL(ModelGuide, getModelGuide, "guide")                                                                \
    MODEL(KingDetailModelData, getKingDetailModelData, "KingDetailModelData")                                \
    MODEL(KingHistoryModelData, getKingHistoryModelData, "KingHistoryModelData")                             \
    MODEL(ModelWorld, getModelWorld, "world")                                                                \
    MODEL(ModelSeigeCity, getModelSeigeCity, "seigeCity")                                                    \
    MODEL(ModelLocal, getModelLocal, "local")                                                                \
    MODEL(ModelRankingList, getModelRankingList, "rankList")                                                 \
    MODEL(ModelMineFightRewardRank, getModelMineFightRewardRank, "ModelMineFightRewardRank")                 \
    MODEL(ModelShopModelData, getModelShopModelData, "shop")                                                 \
    MODEL(ModelOnlineRewardData, getModelOnlineRewardData, "onlineReward")                                   \
    MODEL(ModelResource, getModelResource, "resource")                                                       \
    MODEL(ModelSeigeBoost, getModelSeigeBoost, "seigeBoost")                                                 \
    MODEL(ModelSeigeTeamInfo, getModelSeigeTeamInfo, "seigeTeam")                                            \
    MODEL(ModelTax, getModelTax, "tax")                                                                      \
    MODEL(ModelWorkShop, getModelWorkShop, "workShop")

#define MODEL(Class, getter, name) class Class;
MODELS(MODEL)
#undef MODEL

class SFGameWorld : public Singleton<SFGameWorld> {
public:
    SFGameWorld();
    ~SFGameWorld() override;

#define MODEL(Class, getter, name) Class* getter();
    MODELS(MODEL)
#undef MODEL

    // Models that live in a screen's folder: made by the function, found by their name from then on.
    ModelDataBase* getModel(const std::string& name, ModelDataBase* (*make)());

    void receiveActionEvent(SFActionEvent* event);
    void modifyModelWith(SFActionEvent* event);

private:
    std::map<std::string, std::unique_ptr<ModelDataBase>> models_; // in the order in which they see events
};

inline SFGameWorld* gameWorld() {
    return SFGameWorld::shared();
}
