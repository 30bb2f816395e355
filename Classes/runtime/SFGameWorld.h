// The registry of what the server tells: each model under its name, made when it is first asked for, with
// those that it needs before it. Every event passes all living models first and then goes to the screens.
// Models see it in the order of their names, whatever they need: what another one may not have learnt from it
// yet, a model reads from the event.
//
// A new model: derive it from Model<>, declare its getter here, and write the getter into the model's .cpp:
//
//     ModelGeneral* SFGameWorld::getModelGeneral() {
//         return getModel<ModelGeneral>("general", &SFGameWorld::getModelScience);
//     }
//
// Models that live in a screen's folder need no getter here: getModel() does for them.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/Singleton.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

class SFActionEvent;

class SFGameWorld : public Singleton<SFGameWorld> {
public:
    class ModelGameInfo* getModelGameInfo();
    class ModelPlayerInfo* getModelPlayerInfo();
    class ModelMailData* getModelMailData();
    class ModelChatMessage* getModelChatMessage();
    class ModelAppoint* getModelAppoint();
    class ModelEquipmentModelData* getModelEquipment();
    class ModelCD* getModelCD();
    class ModelArena* getModelArena();
    class ModelScience* getModelScience();
    class ModelMainCastle* getModelMainCastle();
    class ModelGeneral* getModelGeneral();
    class ModelFormation* getModelFormation();
    class ModelTrain* getModelTrain();
    class ModelBrightActiveMgr* getModelBrightActiveMgr();
    class ModelKingCompetition* getModelKingCompetition();
    class ModelWarpath* getModelWarpath();
    class ModelLegion* getModelLegion();
    class ModelTeam* getModelTeam();
    class ModelCJ* getModelCJ();
    class ModelCJRule* getModelCJRule();
    class ModelConscription* getModelConscription();
    class ModelDailyQuest* getModelDailyQuest();
    class ModelFoodMarket* getModelFoodMarket();
    class ModelMainTarget* getModelMainTarget();
    class ModelMainQuest* getModelMainQuest();
    class ModelGiftBag* getModelGiftBag();
    class ModelGuide* getModelGuide();
    class KingDetailModelData* getKingDetailModelData();
    class KingHistoryModelData* getKingHistoryModelData();
    class ApplyListModelData* getApplyListModelData();
    class KindomTeamInfoModelData* getKindomTeamInfoModelData();
    class ModelWorld* getModelWorld();
    class ModelSeigeCity* getModelSeigeCity();
    class ModelLocal* getModelLocal();
    class ModelRankingList* getModelRankingList();
    class ModelMineFightRewardRank* getModelMineFightRewardRank();
    class ModelShopModelData* getModelShopModelData();
    class ModelOnlineRewardData* getModelOnlineRewardData();
    class ModelResource* getModelResource();
    class ModelSeigeBoost* getModelSeigeBoost();
    class ModelSeigeTeamInfo* getModelSeigeTeamInfo();
    class ModelTax* getModelTax();
    class ModelWorkShop* getModelWorkShop();

    // Made on the first call, after those that the getters in "needs" give. Nothing when its init fails.
    template <class T, class... Getters>
    T* getModel(std::string_view name, Getters... needs) {
        if (ModelDataBase* known = find(name)) return static_cast<T*>(known);
        (std::invoke(needs, this), ...);
        return static_cast<T*>(add(name, std::make_unique<T>()));
    }

    void receiveActionEvent(SFActionEvent* event);
    void modifyModelWith(SFActionEvent* event);

private:
    ModelDataBase* find(std::string_view name) const;
    ModelDataBase* add(std::string_view name, std::unique_ptr<ModelDataBase> model);

    // Its order is the one in which they see events.
    std::map<std::string, std::unique_ptr<ModelDataBase>, std::less<>> models_;
};

inline SFGameWorld* gameWorld() {
    return SFGameWorld::shared();
}

inline ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}
