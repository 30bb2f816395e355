#include "Classes/kingdomwar/LargeActivitiesView.h"

#include "Classes/kingdomwar/LargeActivitiesCell.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "rules/LegionRules.h"

using namespace engine;
using namespace ui;

bool LargeActivitiesView::init() {
    if (!Layer::init()) return false;
    frames().loadSheet("fire.plist");
    constexpr Size kCard{880, 258};
    grid_ = SFGrideTableView::gridViewWithGrids({kCard.width, 2 * kCard.height},
                                                {.cell = kCard, .topLine = false, .bottomLine = false});
    add(this, grid_, {.at = {40, 560}, .anchor = UpLeft});

    // They must be there to hear the answers.
    gameWorld()->getModelSeigeCity();
    gameWorld()->getKingDetailModelData();
    gameWorld()->getModelFormation();
    notify_.addObserver(LocalMessage::EventsChange, this, &LargeActivitiesView::lookAgain,     //
                        messages.siege, this, &LargeActivitiesView::onSeigeCityInfoUpdateResp, //
                        messages.legion, this, &LargeActivitiesView::updateScollRightList);
    gameWorld()->getModelLegion()->requesetModelData();
    updateLargeActivityView();
    return true;
}

// --- what is on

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
    knowsSiege_ = event->getStatus() == 0;
    updateScollRightList();
}

WarSituation LargeActivitiesView::getSituation() const {
    WarSituation situation{.now = getGameHour(), .lord = getLord()};
    const MemberInfo* const member = gameWorld()->getModelLegion()->getMyMemberInfo();
    situation.leadsLegion = member && member->getOffice() <= legion::kDeputy;
    if (!knowsSiege_) return situation;
    const ModelSeigeCity* const city = gameWorld()->getModelSeigeCity();
    const std::string& legion = gameWorld()->getModelPlayerInfo()->getLegionName();
    for (const int battle : {0, 1}) situation.fights[battle] = city->isFoughtBy(legion, battle);
    situation.canLevy = city->hasLevies();
    return situation;
}

void LargeActivitiesView::updateScollRightList() {
    const std::array<WarEvent, 4> events = getWarEvents(getSituation());
    if (events == shown_) return; // nothing moves under the player's fingers
    shown_ = events;
    touches().surprise();
    SFGrideTableView::Grids cards;
    const Callback clicked(this, &LargeActivitiesView::clickCard);
    for (const auto& [id, offer, isOn] : events) {
        auto* const card = LargeActivitiesCell::largeActivitiesCell(grid_, int(cards.size()), id);
        card->setTarget(clicked, offer);
        if (isOn) {
            card->playNowAnimation();
            card->setTargetCCSprite(clicked);
        }
        cards.push_back(card);
    }
    grid_->removeAll();
    grid_->addGrids(cards);
}

// --- what the player does

void LargeActivitiesView::clickCard(Node* button) { // or its picture
    const int id = WarEvent::LegionWar + (button->getTag() - WarEvent::LegionWar) % 1000;
    switch (std::ranges::find(shown_, id, &WarEvent::id)->offer) {
    case WarEvent::Nothing: return;
    case WarEvent::Enter: return enter(id);
    case WarEvent::SignUp: return signUp(id);
    case WarEvent::Levy: return siege_.levy();
    }
}

void LargeActivitiesView::enter(int event) {
    constexpr int kPanel = 7005;
    switch (event) {
    case WarEvent::LegionWar: return siege_.enter(this);
    case WarEvent::ThroneContest:
        if (!isLetIn(events::kThrone)) return;
        hooks::QunYingHuiView::switchTOKingFightView();
        return SFGameSimulator::sendLocal(calendar::throne::kCourt.hold(getGameHour())
                                              ? LocalMessage::ShowCourt
                                              : LocalMessage::ShowThrone);
    case WarEvent::KingdomWar:
        if (isLetIn(events::kWar) &&
            ActiveOption::openOver("KindomFightPanelView", ActiveOption::kOver, kPanel))
            SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 1);
        return;
    case WarEvent::SilverMines: return mines_.enter(this);
    }
}

void LargeActivitiesView::signUp(int event) {
    constexpr int kList = 7006;
    if (event == WarEvent::LegionWar && isLetIn(events::kSiege)) ActiveOption::openWorldView();
    if (event == WarEvent::KingdomWar && isLetIn(events::kWar))
        ActiveOption::openOver("KindomFightApplyListView", ActiveOption::kOver, kList);
}

void LargeActivitiesView::close() {
    SFGameSimulator::sendLocal(LocalMessage::CloseTabs);
}
