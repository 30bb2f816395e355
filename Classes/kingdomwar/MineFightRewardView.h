// How the battle of the mines has ended: what each kingdom has dug, the best lords with what they get, and
// below them the player himself. Names lead to profiles.
#pragma once

#include "Classes/models/ModelMineFightRewardRank.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/RankingRow.h"
#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFGrideTableView.h"

class MineFightRankingListCell : public RankingRow {
public:
    bool init(const ModelMineFightRankingPlayer& player, const Look& look, const engine::Callback& profile);
};

class MineFightRewardView : public engine::Node {
public:
    static MineFightRewardView* create() { return engine::make<MineFightRewardView>(); }
    bool init() override;
    void setCloseCallBack(const engine::Callback& close) { form_->setCloseCallBack(close); }

private:
    void initRankListInfo();
    void initKingResultInfo();
    void clickRankPlayerNameButton(size_t player);

    const ModelMineFightRewardRank* const results_ = gameWorld()->getModelMineFightRewardRank();
    std::vector<ModelMineFightRankingPlayer> rows_; // as they are shown
    SFForm* form_ = nullptr;                        // a child
    ProfileLink profile_{ProfileLink::Chat};
};
