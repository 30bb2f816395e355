#include "Classes/social/RankListView.h"

#include "Classes/models/ArenaRewardRawDataMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Screens.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(RankListView);

namespace {

constexpr Size kRow{910, 54};
constexpr float kLevel = 440;
constexpr struct {
    const char* title;
    float middle;
} kColumns[] = {{"RankView_Ranking", RankingRow::kMiddles[0]},
                {"RankView_Players", RankingRow::kMiddles[1]},
                {"RankView_Country", RankingRow::kMiddles[2]},
                {"Common_Level2", kLevel},
                {"Common_Award", 700}};
constexpr float kRewards[] = {510, 660, 770}; // where each begins
constexpr float kLines[] = {100, 300, 400, 485, 645, 755};

} // namespace

bool RankListCell::init(const ModelRankingPlayer& player, const Look& look, const Callback& profile) {
    constexpr float kMiddle = kRow.height / 2;
    const Style plain{.size = "size2", .colour = look.colour};
    if (!RankingRow::init(kRow, player.getRankingId(), player.getPlayerName(), player.getKindomId(), look,
                          profile))
        return false;
    add(this, label(player.getPlayerLevel(), plain), {.at = {kLevel, kMiddle}, .anchor = Centre});
    add(this, panel("legion_wline.png", {kRow.width, 3}), {.from = DownCentre});
    for (const float x : kLines) add(this, picture("legion_hline.png"), {.at = {x, 0}, .from = MiddleLeft});

    const std::vector<Reward> reward = ArenaRewardRawDataMgr::shared()->getReward(player.getRankingId());
    const std::pair<int, const char*> shown[] = {{reward[1].amount, "Common_SilverCoin"},
                                                 {reward[0].amount, "Common_GoldCoin"},
                                                 {reward[2].amount, "Common_Prestige"}};
    for (size_t i = 0; i < std::size(shown); ++i) {
        const auto& [amount, unit] = shown[i];
        if (amount > 0)
            add(this, label(convertToString(amount) + text(unit), plain), startingAt(kRewards[i], kMiddle));
    }
    return true;
}

bool RankListView::init() {
    constexpr float kLeft = 25, kTitles = 552;
    if (!initWH(kWindowWidth, kWindowHeight)) return false;
    getForm()->setTitle("ArenaView_ViewArmory");
    for (const auto& [title, middle] : kColumns)
        add(getContainer(), label(title, {.font = "font2", .size = "size2", .colour = "yellow_1"}),
            {.at = {kLeft + middle, kTitles}, .anchor = Centre});
    list_ = SFGrideTableView::gridViewWithGrids({kRow.width, 8 * kRow.height}, {.cell = kRow});
    own_ = Node::create();
    add(getContainer(), {{list_, {.at = {kLeft, 96}, .anchor = DownLeft}}, {own_, {.at = {kLeft, 26}}}});

    gameWorld()->getModelRankingList(); // must be there to hear the answer
    notify_.addObserver(messages.arenaRanks, this, &RankListView::updateRankListInfo);
    SFGameSimulator::shared()->sendActionRequest(messages.arenaRanks);
    return true;
}

void RankListView::closeCCWinForm() {
    SFGameSimulator::shared()->getSceneMgr()->removeWith(ActiveOption::kRankings, true);
}

void RankListView::updateRankListInfo() {
    const ModelRankingList* const ranking = gameWorld()->getModelRankingList();
    const ModelRankingPlayer& own = ranking->getPlayer();
    const auto& list = ranking->getPlayers();
    players_.assign(list.begin(), list.end());
    SFGridBase::Grids rows;
    for (size_t i = 0; i < players_.size(); ++i) {
        const bool isOwn = players_[i].getPlayerId() == own.getPlayerId();
        const RankListCell::Look look{i % 2 ? "gride_cell_bg1.png" : "gride_cell_bg0.png",
                                      isOwn ? "green" : "yellow_2"};
        rows.push_back(make<RankListCell>(players_[i], look,
                                          Callback(this, &RankListView::clickRankPlayerNameButton, i)));
    }
    list_->removeAll();
    list_->addGrids(rows);
    own_->removeAllChildren();
    if (own.getRankingId() > 0) // else he has none yet
        own_->addChild(make<RankListCell>(own, RankListCell::Look{"bg1.webp", "color5"}, Callback()));
}

void RankListView::clickRankPlayerNameButton(size_t player) {
    profile_.open(players_[player].getPlayerName());
}
