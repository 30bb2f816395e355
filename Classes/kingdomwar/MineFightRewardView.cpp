/*
 * Builds a form with two parts out of the results that the game world holds: on the left a ranked
 * list of players with the player's own row under it, on the right up to three kingdoms with their
 * totals. init makes the form first, because both parts hang in its container. A tap on a name
 * brings back the index of its row, which is looked up in rows_, a copy filled in the order of the
 * list.
 */
#include "Classes/kingdomwar/MineFightRewardView.h"

#include "Classes/runtime/TarroShare.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kRow{660, 70};
constexpr float kLeft = 22, kSilver = 430, kSecondPart = 706;
constexpr Style kTitle{.size = "size14", .colour = "gold"};

} // namespace

bool MineFightRankingListCell::init(const ModelMineFightRankingPlayer& player, const Look& look,
                                    const Callback& profile) {
    if (!RankingRow::init(kRow, player.getRankingId() + 1, player.getPlayerName(), player.getKindomId(), look,
                          profile))
        return false;
    // Without silver the place of the award stays empty rather than showing a zero.
    if (player.getSilver() > 0)
        add(this,
            label(grouped(player.getSilver()) + text("Common_SilverCoin"),
                  {.size = "size2", .colour = "gold"}),
            startingAt(kSilver, kRow.height / 2));
    return true;
}

bool MineFightRewardView::init() {
    form_ = add(this, SFForm::formWithWidthAndHeight(kWindowWidth, kWindowHeight));
    form_->becomeWindow();
    initRankListInfo();
    initKingResultInfo();
    return true;
}

void MineFightRewardView::initRankListInfo() {
    constexpr const char* kColumns[] = {"RankView_Ranking", "RankView_Players", "RankView_Country"};
    constexpr float kCaptions = 552;
    Node* const box = form_->getContainer();
    form_->setTitle("MineFightRewardView_KingResultTitle");
    std::vector<Heading> titles;
    for (size_t i = 0; i < std::size(kColumns); ++i) titles.push_back({kColumns[i], RankingRow::kMiddles[i]});
    titles.push_back({"Common_Award", kSilver, MiddleLeft});
    add(box, headings(kRow.width, titles), {.at = {kLeft, kCaptions}, .anchor = MiddleLeft});

    const ModelMineFightRankingPlayer& own = results_->getPlayer();
    const auto& players = results_->getPlayers();
    rows_.assign(players.begin(), players.end());
    SFGridBase::Grids rows;
    for (const ModelMineFightRankingPlayer& player : rows_) {
        // The size before the push is the index of the new row, 0 for the first. The callback gets
        // the same number, so the list and rows_ must keep one order.
        const RankingRow::Look look{int(rows.size()), player.getPlayerId() == own.getPlayerId()};
        rows.push_back(make<MineFightRankingListCell>(
            player, look, Callback(this, &MineFightRewardView::clickRankPlayerNameButton, rows.size())));
    }
    // Six rows of 70 make 420, so the list reaches from 108 up to 528, just under the captions at
    // 552.
    SFGrideTableView* const list =
        SFGrideTableView::gridViewWithGrids({kRow.width, 6 * kRow.height}, {.cell = kRow});
    list->addGrids(rows);
    add(box, list, {.at = {kLeft, 108}, .anchor = DownLeft});
    add(box, make<MineFightRankingListCell>(own, RankingRow::Look{0, true}, Callback()), {{kLeft, 26}});
}

void MineFightRewardView::initKingResultInfo() {
    const auto& kingdoms = results_->getKingResult();
    Node* const box = form_->getContainer();
    std::vector<Node*> lines = {label("MineFightRewardView_KingResult", kTitle)};
    for (size_t i = 0; i < 3; ++i) {
        Label* const line = label("Common_Award", {.size = "size3"});
        if (i < kingdoms.size())
            line->setString(formatString("%s: %'d", TarroShare::getKingdomName(kingdoms.at(i).getKindomId()),
                                         kingdoms.at(i).getTotal()));
        lines.push_back(line);
    }
    // The rows end at 22 + 660 = 682, so the line at 694 stands midway between them and the second
    // part at 706.
    add(box, panel("vr_line.png", {2, 420}), {.at = {kSecondPart - 12, 108}, .anchor = DownLeft});
    add(box, column(lines, 20), {{kSecondPart, 564}});
}

void MineFightRewardView::clickRankPlayerNameButton(size_t player) {
    profile_.open(rows_[player].getPlayerName());
}
