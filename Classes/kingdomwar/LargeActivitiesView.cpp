/*
 * Shows the war events as a list of cards and keeps it in step with the clock and the server.
 * updateLargeActivityView() sends its requests and draws at once from what is known; the answers
 * about the siege and the legion lead to updateScollRightList() again. That builds new cards only
 * when the result of getWarCards() differs from shown_, and otherwise just renews their words.
 * shown_ always has to match the cards in the grid, because clicks, scrolling and the siege's news
 * look up their card there.
 */
#include "Classes/kingdomwar/LargeActivitiesView.h"

#include "Classes/kingdomwar/LargeActivitiesCell.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Evening.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/MoreBelow.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {
constexpr Size kCard{880, 258};
} // namespace

bool LargeActivitiesView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_war.webp"));
    frames().loadSheet("fire.plist");
    // Two cards high, 2 * 258 = 516; the others are reached by scrolling.
    grid_ = SFGrideTableView::gridViewWithGrids({kCard.width, 2 * kCard.height},
                                                {.cell = kCard, .topLine = false, .bottomLine = false});
    add(this, grid_, {.at = {40, 560}, .anchor = UpLeft});
    add(this, MoreBelow::create(grid_->getScrollArea(), kCard.height), {{480, 28}});

    notify_.addObserver(LocalMessage::EventsChange, this, &LargeActivitiesView::lookAgain,     //
                        LocalMessage::ShowWarEvent, this, &LargeActivitiesView::showEvent,     //
                        messages.siege, this, &LargeActivitiesView::onSeigeCityInfoUpdateResp, //
                        messages.legion, this, &LargeActivitiesView::updateScollRightList,     //
                        messages.arena, this, &LargeActivitiesView::showEvening);
    gameWorld()->getModelLegion()->requesetModelData();
    // Asked for only once, on opening, unlike the requests in updateLargeActivityView(), which go
    // out again at each change of events.
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.arena); // for the evening
    updateLargeActivityView();
    return true;
}

// --- there are more cards than one sees

// --- what is on

// Also what is no war, so that nobody finds nothing to do.
void LargeActivitiesView::showEvening() {
    constexpr float kLeft = 172, kWidth = 690, kHighest = 38; // beside the tab
    // Until the evening is known, an earlier text stays as it is. Both the answer about the arena
    // and the one about the siege lead here, so either may be the one that completes it.
    if (!isEveningKnown()) return;
    if (evening_) evening_->removeFromParent();
    evening_ = label(tellEvening(), {.size = "size8", .colour = "yellow_2", .box = {kWidth, 0}});
    add(this, fitHeight(evening_.get(), kHighest), {.at = {kLeft, 616}, .anchor = MiddleLeft});
}

void LargeActivitiesView::lookAgain() { // once, also when hours have passed in a moment
    scheduleOnce({this, &LargeActivitiesView::updateLargeActivityView}, 0);
}

void LargeActivitiesView::updateLargeActivityView() {
    constexpr int kOwnCity = -1;
    gameWorld()->getModelKingCompetition()->requestModelCompetitionInfo();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.warKing);
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.siege, kOwnCity);
    updateScollRightList();
}

void LargeActivitiesView::onSeigeCityInfoUpdateResp(SFActionEvent* event) {
    // A failed answer also takes back what was known before, so that getSituation() and
    // tellOfSiege() stop reading the city.
    knowsSiege_ = event->getStatus() == 0;
    showEvening();
    updateScollRightList();
    // Has to come after the update above, which may still scroll to the wanted card. From now on
    // the player is left where he has scrolled to, even when the cards are built anew.
    wanted_ = 0;
}

void LargeActivitiesView::showEvent(SFActionEvent* event) {
    // The local message carries the id of the event as its status. It is kept, because the cards
    // may change their order before the siege is known, and the list then has to scroll again.
    wanted_ = event->getStatus();
    scrollToWanted();
}

// Answers change the order of the cards.
void LargeActivitiesView::scrollToWanted() {
    const auto card = std::ranges::find(shown_, wanted_, &WarCard::id);
    // An event without a card leaves the list where it is.
    if (card == shown_.end()) return;
    grid_->getScrollArea()->srollToCell(int(card - shown_.begin()), kCard.height);
    grid_->getScrollArea()->settle(); // the last one has none below it
}

// Gathers what getWarCards() needs to choose and order the cards. While the siege isn't known, its
// fights and levies keep their initial values, and the cards are made without them.
WarSituation LargeActivitiesView::getSituation() const {
    WarSituation situation{.now = getGameHour(), .lord = getLord()};
    const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
    // There may be no member to ask. Offices up to and including kDeputy count as leading, so a
    // lower number is a higher rank.
    situation.leadsLegion = member && member->getOffice() <= legion::kDeputy;
    if (!knowsSiege_) return situation;
    const ModelSeigeCity* const city = gameWorld()->getModelSeigeCity();
    const std::string& legion = gameWorld()->getModelPlayerInfo()->getLegionName();
    for (const int battle : {0, 1}) situation.fights[battle] = city->isFoughtBy(legion, battle);
    situation.canLevy = city->hasLevies();
    return situation;
}

void LargeActivitiesView::updateScollRightList() {
    const std::vector<WarCard> cards = getWarCards(getSituation());
    // Only the list is compared, not the words on the cards: the day or the siege's news can
    // change without it, so showTimes() runs here too.
    if (cards == shown_) return showTimes(); // nothing moves under the player's fingers
    shown_ = cards;
    touches().surprise();
    SFGrideTableView::Grids cells;
    for (const auto& [id, offer, isOn] : cards) {
        auto* const cell = LargeActivitiesCell::largeActivitiesCell(grid_, int(cells.size()), id);
        const Callback clicked(this, &LargeActivitiesView::clickCard, id);
        // At a siege only whoever signs his legion up needs a level, at the war only whoever enters it.
        const bool signsUp = offer == WarEvent::SignUp;
        // For the sieges an offer other than SignUp is open to all, for the kingdom war only
        // SignUp is. With each other event isForAll is false, so that its entry decides for
        // whatever it offers.
        const bool isForAll = id == WarCard::kSieges ? !signsUp : id == WarCard::kKingdomWar && signsUp;
        const bool isClosed = !isForAll && !getWarEvent(id).entry.admits(getLord());
        cell->setTarget(clicked, offer, isClosed); // he reads why
        if (isOn) {
            cell->playNowAnimation();
            cell->setTargetCCSprite(clicked);
        }
        cells.push_back(cell);
    }
    // All cells are made before the old ones go. Scrolling and showTimes() must wait until the new
    // ones are in the grid, since both work with its present content.
    grid_->removeAll();
    grid_->addGrids(cells);
    scrollToWanted();
    showTimes();
}

void LargeActivitiesView::showTimes() {
    for (const auto& card : grid_->getGrids()) {
        // Holds because updateScollRightList() puts nothing but these cells into the grid.
        auto* const cell = static_cast<LargeActivitiesCell*>(card.get());
        // First, since it writes its condition into the line where the siege's news goes below.
        cell->showTime();
        if (cell->getTag() != WarCard::kSieges) continue;
        cell->setNews(tellOfSiege());
        // The way to the legions is open only to a player without one, and only while the card
        // offers nothing, as both buttons would stand in the same place. The search can't fail: a
        // card with this tag was built from an entry in shown_.
        cell->setWayToLegions(gameWorld()->getModelPlayerInfo()->getLegionName().empty() &&
                              std::ranges::find(shown_, WarCard::kSieges, &WarCard::id)->offer ==
                                  WarEvent::Nothing);
    }
}

// The order of the tests matters. Winter, or the end of the second gathering, silences everything;
// having no legion can be told without the server; all the rest needs its answer. Then tellSiege()
// goes first, before a fight already known for the legion, and last the question whether it can
// still sign up.
std::string LargeActivitiesView::tellOfSiege() const {
    using namespace calendar::siege;
    const calendar::Hour now = getGameHour();
    const std::string& legion = gameWorld()->getModelPlayerInfo()->getLegionName();
    const bool isToday = now.season != calendar::Winter && now.getMinuteOfDay() < kGatherings[1].end;
    if (!isToday) return "";
    if (legion.empty()) return text("LargeActivitiesView_Siege_NoLegion");
    if (!knowsSiege_) return "";
    if (const std::string words = tellSiege(); !words.empty()) return words;
    const ModelSeigeCity* const city = gameWorld()->getModelSeigeCity();
    // Either of the evening's two battles is enough.
    if (city->isFoughtBy(legion, 0) || city->isFoughtBy(legion, 1))
        return text("LargeActivitiesView_Siege_Fought");
    return text(kSignUp.areOver(now) ? "LargeActivitiesView_Tips_NoneLegion"
                                     : "LargeActivitiesView_Siege_NotYet");
}

// --- what the player does

void LargeActivitiesView::clickCard(int id) { // its button, or its picture
    // The offer is looked up at the click, so a card needs to carry only its id. An id that
    // reaches this point has its entry in shown_, from which the cards were built.
    getWarEvent(id).take(std::ranges::find(shown_, id, &WarCard::id)->offer, ways_);
}

void LargeActivitiesView::close() {
    SFGameSimulator::sendLocal(LocalMessage::CloseTabs);
}
