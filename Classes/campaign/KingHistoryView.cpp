/*
 * Shows past kings page by page from ModelKingHistory. Nothing is drawn when a page is asked for:
 * init and the page buttons send a request for a range of kings, and the answer, heard as
 * messages.pastKings, makes receiveHistory rebuild the cells and tell the page bar what range is
 * now shown. All cells hang under page_, so they can be thrown away together while the bar and the
 * back button stay.
 */
#include "Classes/campaign/KingHistoryView.h"

#include "Classes/campaign/KingPage.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Listing.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kPage = 6;
constexpr PagesWords kWords{"KingHistoryView_PreviousPage", "KingHistoryView_NextPage",
                            "KingHistoryView_FirstPage", "KingHistoryView_LastPage", "%d / %d"};

const ModelKingHistory& history() {
    return gameWorld()->getModelKingCompetition()->getModelKingHistory();
}

void request(int first, int last) {
    gameWorld()->getModelKingCompetition()->requestModelKingHistory(
        gameWorld()->getModelPlayerInfo()->getKindomId(), first, last);
}

} // namespace

std::string KingHistoryView::getSequenceOfNum(int number) {
    if (number < 1) return "";
    const int digit = number % 10;
    return convertToString(number) + (digit == 1 ? "st" : digit == 2 ? "nd" : digit == 3 ? "rd" : "th");
}

bool KingHistoryView::init() {
    if (!Layer::init()) return false;
    page_ = add(this, Node::create());
    pages_ = add(this, Pages::create(kPage, {this, &KingHistoryView::requestPage}, kWords), {{480, 56}});
    add(this, button(kBlueButton, "KingHistoryView_BtnBack", {this, &KingHistoryView::clickBack}),
        {{840, 56}});
    // Listen before asking, so that the answer to the first request finds its observer.
    notify_.addObserver(messages.pastKings, this, &KingHistoryView::receiveHistory);
    request(0, 0);
    return true;
}

void KingHistoryView::onEnter() {
    Layer::onEnter();
}

// This list's last index is that of the last king on the page.
void KingHistoryView::requestPage(Pages* pages) {
    // getEnd() lies one past the last king, so a page that runs from 6 to an end of 12 is asked
    // for as 6 and 11.
    request(pages->getFirst(), pages->getEnd() - 1);
}

void KingHistoryView::receiveHistory() {
    updateView();
    // The reverse step: the model's end index is that of the last king, the bar wants one past it.
    // Kings 6 to 11 are passed on as 6 and 12.
    pages_->show(history().getStartIndex(), history().getEndIndex() + 1, history().getKingListSize());
}

void KingHistoryView::updateView() {
    page_->removeAllChildren();
    // The grid has room for kPage cells, so a longer list is cut to fit; an empty one draws the
    // notice instead.
    const int count = int(std::min<size_t>(kPage, history().getKingList().size()));
    for (int i = 0; i < count; ++i) addItemNode(i);
    if (!count)
        add(page_.get(), nobodyHere("KingHistoryView_NullTips"), {.at = {480, 330}, .anchor = Centre});
}

void KingHistoryView::addItemNode(int index) {
    const ModelKing& king = history().getKingListItem(size_t(index));
    const ModelGameInfo* game = gameWorld()->getModelGameInfo();
    constexpr Size kCell{290, 220};
    // Three cells to a row, filled from the left and then downwards: index 4 is column 1, row 1,
    // so its centre is at 480, 218.
    Node* const cell =
        add(page_.get(), panel("bg1.webp", kCell),
            {.at = {180 + 300 * float(index % 3), 448 - 230 * float(index / 3)}, .anchor = Centre});
    const std::string reign = formatString("%s- %s", game->getYearNameWithOutSeasion(king.getStartYear()),
                                           game->getYearNameWithOutSeasion(king.getEndYear()));
    // The number counts from the first king of all, not of the page: with a start index of 6, cell
    // 1 is 6 + 1 + 1, the "8th".
    add(cell, {{picture(TarroShare::getGeneralHeadImage(king.getHeadId())), {{66, 110}}},
               {label(text("KingHistoryView_XKing", getSequenceOfNum(history().getStartIndex() + index + 1)),
                      kTitleOfKing),
                {{145, 192}}},
               {nameButton(king.getKingName(), {this, &KingHistoryView::clickName, size_t(index)}, 150),
                startingAt(126, 136)},
               {label(text("KingHistoryView_XLevel", king.getLevel())), startingAt(126, 104)},
               {label("KingHistoryView_Reign", {.colour = "yellow_1"}), startingAt(20, 34)},
               {label(reign, {.size = "size2"}), startingAt(90, 34)}});
}

// The index is the place on the page, looked up when clicked. It fits the list because the cells
// are rebuilt with each answer.
void KingHistoryView::clickName(size_t king) {
    profile_.open(history().getKingListItem(king).getKingName());
}
