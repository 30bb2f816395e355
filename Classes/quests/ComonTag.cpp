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
    if (!scenes()->isAt("castleScene")) ActiveOption::openCastleView();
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

void openTavern(int hero) { // on the shelf of the one who is named, while he waits there
    const ModelGeneral* const roster = gameWorld()->getModelGeneral();
    const bool isWaiting =
        std::ranges::count(roster->getCanRecruiteRawList(), hero) > 0 && !roster->findHero(hero);
    if (isWaiting) return hooks::WarpathStrongView::follow(Remedy::Recruit, hero);
    hooks::ArmyView::switchTableViewRecruit();
}

void showCapital() { // on the map
    ActiveOption::openWorldView();
    SFGameSimulator::sendLocal(LocalMessage::ShowCapital);
}

void openRaid() { // on a lord whom he can beat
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
    const char* sign;
    void (*go)() = nullptr;
    int level = 0, step = 0; // of the player, from which on it is open
};
constexpr Way kWays[] = {
    {"warn_build.png"}, // which building, the table says
    {"warn_war.png"},   // which map, too
    {.sign = "sign_tavern.png", .step = opening::kTavern}, // for whom, too
    {"art_9.png", [] { hooks::ArmyView::switchTableViewScience(); }, 0, opening::kSciences},
    {"art_6.png", showCapital, 0, opening::kWorld},
    {"art_1.png", openInvestment, 0, opening::kWorld},
    {"art_0.png", [] { ComonTag::shared()->openCapital(TutorOrder::OpenCapital); }, 0, opening::kWorld},
    {"sign_office.png", ActiveOption::openOfficialView, opening::kOffices},
    {"art_6.png", openLegion, opening::kLegions},
    {"warn_war.png", ActiveOption::openArenaView, opening::kArena},
    {"art_9.png", [] { ActiveOption::openInForm("EducateHeroView", "ArmyView_Culture"); }},
    {"warn_war.png", openRaid, 0, opening::kWorld},
    {"warn_better.png", openSmiths},
    {"art_2.png", ActiveOption::openFoodMarketView, opening::kFoodMarket},
    {"warn_appoint.png", [] { hooks::EnhanceView::switchViewAppoint(); }, opening::kMerchants},
    {"art_4.png", ActiveOption::openWorkShopView, opening::kWorkshop},
    {"warn_train.png", ActiveOption::openBrrackView}, // where soldiers are called up
    {"warn_upgrade.png", openDrill, 0, opening::kSciences},
};

constexpr struct {
    int building;
    const char* sign;
} kBuildingSigns[] = {
    {buildings::Hall, "art_0.png"},          {buildings::Barracks, "warn_train.png"},
    {buildings::Armoury, "warn_better.png"}, {buildings::Academy, "art_9.png"},
    {buildings::Granary, "art_2.png"},       {buildings::CountingHouse, "warn_levy.png"},
    {buildings::Workshop, "art_4.png"},      {buildings::FarmLand, "art_2.png"},
    {buildings::SilverMine, "art_3.png"},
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

std::string ComonTag::getSign(int openType, int openId) {
    if (openType < 0 || openType >= int(std::size(kWays))) return "";
    const auto* const building =
        std::ranges::find(kBuildingSigns, openId, [](const auto& row) { return row.building; });
    const bool isKnown = openType == Building && building != std::end(kBuildingSigns);
    return isKnown ? building->sign : kWays[openType].sign;
}

// Whoever is led elsewhere than he asked reads why.
void ComonTag::doEventById(int openType, int openId) {
    if (openType < 0 || openType >= int(std::size(kWays))) return;
    if (openType == Building && (openId < buildings::Hall || openId > buildings::SilverMine)) return;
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
    if (openType == Tavern) return openTavern(openId);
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
