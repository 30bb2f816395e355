// The registry of what the server tells: each model under its name. All of them live from the start of the
// game on, and every event passes them before it goes to the screens, so no answer is lost, whoever has asked
// for it. They see it in the order of their names, whatever they need: what another one may not have learnt
// from it yet, a model reads from the event.
//
// What a model tells it fetches when it is first asked for, and again as long as nothing has come. A screen
// that calls a getter and leaves the result wants it fetched early.
//
// A new model: derive it from Model<>, declare its getter here, and write the getter into the model's .cpp:
//
//     ModelGeneral* SFGameWorld::getModelGeneral() {
//         return getModel<ModelGeneral, "general">(&SFGameWorld::getModelScience);
//     }
//
// Models that live in a screen's folder need no getter here: getModel() does for them.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/Singleton.h"

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string_view>
#include <utility>

class SFActionEvent;

// A name as an argument of a template.
struct ModelName {
    template <size_t Size>
    consteval ModelName(const char (&name)[Size]) {
        std::ranges::copy(name, text);
    }
    char text[32]{};
};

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

    // That this function is called somewhere is what makes the model known. On its first call the model
    // fetches what it tells, after those that the getters in "needs" give.
    template <class T, ModelName Name, class... Getters>
    T* getModel(Getters... needs) {
        (void)isKnown<T, Name>;
        Entry& entry = models_.find(Name.text)->second;
        if (!std::exchange(entry.isWanted, true)) {
            (std::invoke(needs, this), ...);
            entry.model->fetch();
        }
        return static_cast<T*>(entry.model.get());
    }

    void receiveActionEvent(SFActionEvent* event);
    void modifyModelWith(SFActionEvent* event);
    void fetchMissing(); // what somebody wants to know, and has not come
    void initInstance() override;

private:
    template <class T> // by name, whose order is the one in which they see events
    using ByName = std::map<std::string_view, T>;
    using Make = std::unique_ptr<ModelDataBase> (*)();

    static ByName<Make>& known();
    template <class T>
    static std::unique_ptr<ModelDataBase> make() {
        return std::make_unique<T>();
    }
    template <class T, ModelName Name>
    inline static const bool isKnown = known().emplace(Name.text, make<T>).second;

    struct Entry {
        std::unique_ptr<ModelDataBase> model;
        bool isWanted = false;
    };
    ByName<Entry> models_;
};

inline SFGameWorld* gameWorld() {
    return SFGameWorld::shared();
}

inline ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}
