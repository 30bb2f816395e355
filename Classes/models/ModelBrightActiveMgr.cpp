/*
 * Gathers activities and rewards from two sources: the load methods take the documents, while
 * processActionEvent takes what the player has reached and claimed. The methods at the end answer
 * from the latter whether a reward is waiting.
 */
#include "Classes/models/ModelBrightActiveMgr.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/ActivityRules.h"
#include "rules/Messages.h"

ModelBrightActiveMgr* SFGameWorld::getModelBrightActiveMgr() {
    return getModel<ModelBrightActiveMgr, "ModelBrightActiveMgr">();
}

void ModelBrightActiveMgr::processActionEvent(SFActionEvent* event) {
    switch (event->getSourceMsgId()) {
    case messages.loginDays:
        if (event->getStatus() != 0) break;
        loginDays_ = json::as<Count>(event->getArgument(1));
        claimedDays_ = json::integer(event->getArgument(2));
        break;
    case messages.recharges:
        claimedTiers_ = json::list<Count>(event->getArgument(0));
        openTiers_ = json::list<Count>(event->getArgument(1));
        break;
    }
}

void ModelBrightActiveMgr::loadBrightData(const Json::Value& document) {
    // The old activities go first, so a document without any leaves none.
    getactiveDatas().clear();
    load(document);
}

void ModelBrightActiveMgr::loadRewardData(const Json::Value& days) {
    loginRewards_.loadRows(*this, days);
}

void ModelBrightActiveMgr::loadRechargeData(const Json::Value& tiers) {
    recharges_.loadRows(*this, tiers);
}

// Days count from 0 here. With 3 login days and claimed bits 101, day 1 is still waiting. Days
// beyond kLoginDays bring nothing more.
bool ModelBrightActiveMgr::isDayWaiting() const {
    for (int day = 0; day < std::min(loginDays_, activity::kLoginDays); ++day) {
        if (!isDayClaimed(day)) return true;
    }
    return false;
}

bool ModelBrightActiveMgr::checkEsixts(int list, int price) const {
    const auto isIn = [price](const std::vector<int>& tiers) {
        return std::find(tiers.begin(), tiers.end(), price) != tiers.end();
    };
    // A list other than 0 or 1 holds no tier, so the answer is false.
    return list == 0 ? isIn(claimedTiers_) : list == 1 && isIn(openTiers_);
}
