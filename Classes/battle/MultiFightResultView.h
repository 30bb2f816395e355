// How a team battle has ended: who won, and what each army did and got.
#pragma once

#include "Classes/battle/MultiFightData.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/Layout.h"
#include "engine/scene/layer.h"
#include "rules/Messages.h"

// Covers a stopped battle as a child of its MultiFightView, which adds no second one while the
// first is up and passes it the back key.
class MultiFightView;
class SFActionEvent;

class MultiFightResultView : public engine::Layer {
public:
    static MultiFightResultView* create(MultiFightView* battle) {
        return engine::make<MultiFightResultView>(battle);
    }
    bool init(MultiFightView* battle);

    void back();

    static std::string rewardOf(const MultiFightData& battle, int side, const MultiFightArmyInfo& army);

private:
    void initBg();
    void initButtons();
    void setDetailContent();
    void listArmies();
    void setDropItemInfo();
    void showPrize(int item);
    // The battle's getAdvice() is null until all awaited duels have come, and even then the advice
    // may need more frames to be ready.
    void awaitAdvice();
    void showAdvice(const std::string& words);
    bool isOwnDefeat() const;
    const MultiFightData& data() const;

    void replay();
    void followAdvice();
    void askForCheerReward();
    void getCheerRewardResp(SFActionEvent* event);

    // Weak, since the battle holds this layer as its child: a strong reference back would keep
    // both alive.
    engine::Weak<MultiFightView> battle_;
    engine::Ref<SFMenuItemImage> cheer_;
    engine::Weak<engine::Node> words_;
    Answer claimed_{messages.claimCheer};
    ViewNotify notify_;
};
