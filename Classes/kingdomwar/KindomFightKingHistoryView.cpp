/*
 * Pages through the past kings, six at a time in two columns of three. The page control calls
 * requestPage, which asks the server for the range of the page that is open. The warKings message
 * then brings receivePage, which throws away the old rows and builds new ones from the world's
 * history model. The view itself keeps nothing of the kings but their nodes, so each page is drawn
 * afresh from that model.
 */
#include "Classes/kingdomwar/KindomFightKingHistoryView.h"

#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

// The ground is as wide as two rows, 2 * 470 = 940. Three rows of 150 under a margin of 20 leave
// 545 - 470 = 75 at the bottom, where the page control stands. Change one of these sizes and the
// others have to follow.
constexpr int kPage = 6, kRows = 3;
constexpr Size kGround{940, 545}, kKing{470, 150};
constexpr float kFoot = 26;       // where the pages stand
constexpr Point kWords{132, 140}; // beside his portrait

Node* kingRow(const KingHistoryItem& king) {
    const ModelGameInfo* const game = gameWorld()->getModelGameInfo();
    const auto year = [=](int64_t time) { return game->getShortYearNameWithOutSeasion(time); };
    const int64_t start = king.getstartYear(), end = king.getendYear();
    // Both the first and the last year count: a reign from game year 3 to game year 5 lasted 5 - 3
    // + 1 = 3 years, and one that ended in the year it began lasted 1.
    const int years = game->getGameYear(end) - game->getGameYear(start) + 1;
    const char* const way = king.gethowToGet() == 0 ? "KindomFightKingHistoryItemView_GetFromSanGuo"
                                                    : "KindomFightKingHistoryItemView_GetFromKingWar";
    const auto told = [](const char* caption, const std::string& value) {
        return line({label(text(caption) + ":", {.font = "font2", .colour = "yellow_1"}), label(value)}, 8);
    };
    const auto tale = [](const std::string& words) {
        return fitWidth(label(words, {.size = "size2"}), kKing.width - kWords.x - 20);
    };
    Node* const row = Node::create();
    add(row, {{rowGround({kKing.width - 12, kKing.height - 8}, 0), {{kKing.width / 2, kKing.height / 2}}},
              {picture(TarroShare::getGeneralHeadImage(king.getheadId())), {{70, 75}}},
              {column({told("KindomFightKingHistoryItemView_KingName", king.getname()),
                       told("KindomFightKingHistoryItemView_GuoHao", king.gettitle()),
                       told("RankView_Country", TarroShare::getKingdomName(king.getkindomId())),
                       tale(text(way, year(start))),
                       tale(text("KindomFightKingHistoryItemView_LianRen", year(start), year(end), years))},
                      4),
               {kWords}}});
    return row;
}

} // namespace

bool KindomFightKingHistoryView::init() {
    if (!Layer::init()) return false;
    Node* const ground = add(this, panel("bg1.webp", kGround), {.at = {10, 26}, .anchor = DownLeft});
    kings_ = add(ground, Node::create());
    nothing_ = add(ground, nobodyHere("KingHistoryView_NullTips"), {.from = Centre, .anchor = Centre});
    nothing_->setVisible(false);
    pages_ = add(ground, Pages::create(kPage, {this, &KindomFightKingHistoryView::requestPage}),
                 {{kGround.width / 2, kFoot}});
    // Observe before the pages open, so that the answer to a first request finds its receiver.
    notify_.addObserver(messages.warKings, this, &KindomFightKingHistoryView::receivePage);
    pages_->open();
    return true;
}

void KindomFightKingHistoryView::requestPage(Pages* pages) {
    SFGameSimulator::shared()->sendActionRequest(messages.warKings, pages->getFirst(), pages->getEnd());
}

void KindomFightKingHistoryView::receivePage() {
    const KingHistoryModelData& history = *gameWorld()->getKingHistoryModelData();
    // The model may hold fewer kings than a page or none, and whatever goes beyond six would have
    // no place on the ground.
    const int count = int(std::min<size_t>(kPage, history.getKingHistoryItems().size()));
    kings_->removeAllChildren();
    // Columns fill from the top down, and i / kRows must stay a division of integers. King 4 goes
    // to column 1, row 1, so x = 470 and y = 545 - 20 - 150 * 2 = 225.
    for (int i = 0; i < count; ++i)
        add(kings_.get(), kingRow(history.getKingHistoryItemsItem(size_t(i))),
            {{kKing.width * float(i / kRows), kGround.height - 20 - kKing.height * float(i % kRows + 1)}});
    nothing_->setVisible(count == 0);
    pages_->setVisible(count > 0);
    pages_->show(history.getstartIndex(), history.getendIndex(), history.getkingHistoryListSize());
}
