// The arena's ranking: the best lords with what their places bring them at the end of the year, and below
// them the player himself. Names lead to profiles.
#pragma once

#include "Classes/models/ModelArena.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/RankingRow.h"
#include "Classes/ui/SFGrideTableView.h"

class RankListCell : public RankingRow { // one of them
public:
    bool init(const ModelRankingPlayer& player, const Look& look, const engine::Callback& profile);
};

class RankListView : public DialogueBaseView {
public:
    static RankListView* create() { return engine::make<RankListView>(); }
    bool init() override;
    void closeCCWinForm() override; // with the scene node that it lies in

private:
    void updateRankListInfo();
    void clickRankPlayerNameButton(size_t player);

    std::vector<ModelRankingPlayer> players_; // as they are shown
    engine::Ref<SFGrideTableView> list_;
    engine::Ref<engine::Node> own_;
    ProfileLink profile_{ProfileLink::Rankings};
    ViewNotify notify_;
};
