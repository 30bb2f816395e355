#include "Classes/quests/ComonTag.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/NextSteps.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"

namespace {

void openBuilding(int building) { // the castle hears of it when it is there
    if (scenes()->getCurrentScene()->getContext() != "castleScene") ActiveOption::openCastleView();
    SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, building);
}

void openCampaign(int map) { // from 1 on; 0 for the one that he saw last
    if (map) return ActiveOption::openMap(map - 1);
    ActiveOption::openBattleView();
}

// Lords give to the city in which they live. From the villages they move to the capital first.
void openInvestment() {
    const bool isVillager = realm::isVillage(gameWorld()->getModelPlayerInfo()->getCityId());
    ComonTag::shared()->openCapital(isVillager ? TutorOrder::OpenCapital : TutorOrder::InvestInCapital);
}

void openRaid() { // on a lord whom he can beat
    ActiveOption::openWorldView();
    ActiveOption::openOver("FoeSeeker");
}

void openLegion() { // a member is asked for silver, which he gives to the arts
    ActiveOption::openOver("LegionArtsView", SceneOrder::Windows, WindowTag::Legion);
}

void openSmiths() { // for somebody who wears what they can strengthen
    hooks::WarpathStrongView::follow(Remedy::Smiths, 0);
}

void openDrill() { // of the hero who has learned most
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    const auto best = std::ranges::max_element(heroes, {}, &ModelHero::getHeroLv);
    hooks::WarpathStrongView::follow(Remedy::Levels, best == heroes.end() ? 0 : best->getRid());
}

struct Way {
    void (*go)() = nullptr;
    int level = 0, step = 0; // of the player, from which on it is open
};
constexpr Way kWays[] = {
    {}, // which building, the table says
    {}, // which map, too
    {[] { hooks::ArmyView::switchTableViewRecruit(); }, 0, opening::kTavern},
    {[] { hooks::ArmyView::switchTableViewScience(); }, 0, opening::kSciences},
    {ActiveOption::openWorldView, 0, opening::kWorld},
    {openInvestment, 0, opening::kWorld},
    {[] { ComonTag::shared()->openCapital(TutorOrder::OpenCapital); }, 0, opening::kWorld},
    {ActiveOption::openOfficialView, opening::kOffices},
    {openLegion, opening::kLegions},
    {ActiveOption::openArenaView, opening::kArena},
    {[] { ActiveOption::openInForm("EducateHeroView", "ArmyView_Culture"); }},
    {openRaid, 0, opening::kWorld},
    {openSmiths},
    {ActiveOption::openFoodMarketView, opening::kFoodMarket},
    {[] { hooks::EnhanceView::switchViewAppoint(); }, opening::kMerchants},
    {ActiveOption::openWorkShopView, opening::kWorkshop},
    {ActiveOption::openBrrackView}, // where soldiers are called up
    {openDrill, 0, opening::kSciences},
};

int stepFor(int openType, int openId) {
    return openType == ComonTag::Building && openId == buildings::Academy ? opening::kSciences
                                                                          : kWays[openType].step;
}

} // namespace

ComonTag::First ComonTag::findWhatComesFirst(int openType, int openId) {
    if (openType < 0 || openType >= int(std::size(kWays))) return {};
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    if (player->getGameStep() < stepFor(openType, openId)) return {.isCampaign = true};
    if (openType == Legion && player->getLegionId() > 0) return {}; // however young he is
    int hall = kWays[openType].level;
    if (openType == Building && openId == buildings::FarmLand) {
        hall = opening::kFields;
    } else if (openType == Building && openId == buildings::SilverMine) {
        hall = opening::kMines;
    } else if (openType == Building && !gameWorld()->getModelMainCastle()->isBuildingExist(openId)) {
        const auto* const ground =
            std::ranges::find(opening::kGrounds, openId, [](const auto& ground) { return ground.building; });
        hall = ground == std::end(opening::kGrounds) ? player->getLevel() + 1 : ground->hall;
    }
    return {.hall = player->getLevel() < hall ? hall : 0};
}

// Whoever is led elsewhere than he asked reads why.
void ComonTag::doEventById(int openType, int openId) {
    if (openType < 0 || openType >= int(std::size(kWays))) return;
    const First first = findWhatComesFirst(openType, openId);
    if (first.isCampaign) {
        const int step = gameWorld()->getModelPlayerInfo()->getGameStep();
        openCampaign(ModelWarpath::getMapByGameStep(step) + 1);
        return FlyWordView::showFlyWord(
            text("ComonTag_CampaignFirst",
                 gameWorld()->getModelWarpath()->getKeeperOf(stepFor(openType, openId))));
    }
    if (first.hall) {
        openBuilding(buildings::Hall);
        return FlyWordView::showFlyWord(text("ComonTag_HallFirst", first.hall));
    }
    if (openType == Building && openId == buildings::FarmLand) return ActiveOption::goToFarms();
    if (openType == Building && openId == buildings::SilverMine) return ActiveOption::goToMines();
    if (openType == Building) return openBuilding(openId);
    if (openType == Campaign) return openCampaign(openId);
    kWays[openType].go();
}

// The map's forms reckon with what its cities are like now.
void ComonTag::openCapital(int order) {
    order_ = order;
    ActiveOption::openWorldView();
    cities_.ask({}, messages.world);
}

void ComonTag::arrive() {
    SFGameSimulator::sendLocal(LocalMessage::Tutor, order_);
}
