/*
 * Shows the arena's ranking as a list and the player's own row below it. Opening draws the
 * headings and an empty list and requests the ranks; when their message arrives,
 * updateRankListInfo rebuilds both from the model. The view keeps its own copy of the players,
 * because a row's callback carries only an index into it, with which a pressed name opens the
 * profile.
 */
#include "Classes/social/RankListView.h"

#include "Classes/models/ArenaRewardRawDataMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Scenery.h"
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
constexpr float kRewards[] = {625, 730, 885}; // where each ends

} // namespace

bool RankListCell::init(const ModelRankingPlayer& player, const Look& look, const Callback& profile) {
    constexpr float kMiddle = kRow.height / 2;
    const Style plain{.size = "size2"};
    if (!RankingRow::init(kRow, player.getRankingId(), player.getPlayerName(), player.getKindomId(), look,
                          profile))
        return false;
    add(this, label(player.getPlayerLevel(), plain), {.at = {kLevel, kMiddle}, .anchor = Centre});

    // The rewards are shown in another order than they come: silver is at 1, gold at 0, prestige
    // at 2, so there must be at least three. Amounts of 5, 2000 and 0 give 2000 silver ending at
    // 625 and 5 gold at 730; the zero leaves its place empty and moves nothing.
    const std::vector<Reward> reward = ArenaRewardRawDataMgr::shared()->getReward(player.getRankingId());
    const std::pair<int, const char*> shown[] = {{reward[1].amount, "Common_SilverCoin"},
                                                 {reward[0].amount, "Common_GoldCoin"},
                                                 {reward[2].amount, "Common_Prestige"}};
    for (size_t i = 0; i < std::size(shown); ++i) {
        const auto& [amount, unit] = shown[i];
        if (amount > 0)
            add(this, label(grouped(amount) + text(unit), plain),
                {.at = {kRewards[i], kMiddle}, .anchor = MiddleRight});
    }
    return true;
}

bool RankListView::init() {
    constexpr float kLeft = 25, kTitles = 552;
    if (!initWH(kWindowWidth, kWindowHeight)) return false;
    getForm()->setTitle("ArenaView_ViewArmory");
    add(getContainer(), Scenery::create("place_offices.webp"));
    std::vector<Heading> titles;
    for (const auto& [title, middle] : kColumns) titles.push_back({title, middle});
    add(getContainer(), headings(kRow.width, titles), {.at = {kLeft, kTitles}, .anchor = MiddleLeft});
    // Eight rows of 54 make 432, so the list reaches from 96 to 528 and stays below the titles at
    // 552.
    list_ = SFGrideTableView::gridViewWithGrids({kRow.width, 8 * kRow.height}, {.cell = kRow});
    own_ = Node::create();
    add(getContainer(), {{list_, {.at = {kLeft, 96}, .anchor = DownLeft}}, {own_, {.at = {kLeft, 26}}}});

    // Observing comes before asking, so that no answer can be missed.
    notify_.addObserver(messages.arenaRanks, this, &RankListView::updateRankListInfo);
    SFGameSimulator::shared()->sendActionRequest(messages.arenaRanks);
    return true;
}

void RankListView::closeCCWinForm() {
    scenes()->removeWith(ActiveOption::kRankings, true);
}

void RankListView::updateRankListInfo() {
    const ModelRankingList* const ranking = gameWorld()->getModelRankingList();
    const ModelRankingPlayer& own = ranking->getPlayer();
    const auto& list = ranking->getPlayers();
    // The copy and the rows have to change together, or a name would open the profile of whoever
    // stands at that index now.
    players_.assign(list.begin(), list.end());
    SFGridBase::Grids rows;
    for (size_t i = 0; i < players_.size(); ++i) {
        const bool isOwn = players_[i].getPlayerId() == own.getPlayerId();
        rows.push_back(make<RankListCell>(players_[i], RankListCell::Look{int(i), isOwn},
                                          Callback(this, &RankListView::clickRankPlayerNameButton, i)));
    }
    list_->removeAll();
    list_->addGrids(rows);
    // Emptied in any case, so that an old row does not stay when he no longer has a place.
    own_->removeAllChildren();
    if (own.getRankingId() > 0) // else he has none yet
        own_->addChild(make<RankListCell>(own, RankListCell::Look{0, true}, Callback()));
}

void RankListView::clickRankPlayerNameButton(size_t player) {
    profile_.open(players_[player].getPlayerName());
}
