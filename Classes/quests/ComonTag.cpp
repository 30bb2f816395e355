#include "Classes/quests/ComonTag.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"

namespace {

void openBuilding(int building) { // the castle hears of it when it is there
    if (SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->getContext() != "castleScene")
        ActiveOption::openCastleView();
    SFGameSimulator::sendLocal(LocalMessage::OpenBuilding, building);
}

void openCampaign(int map) { // from 1 on; 0 for the one that he saw last
    if (map)
        engine::settings().setInt(gameWorld()->getModelPlayerInfo()->settingKey("WARPATH_MAP_ID"), map - 1);
    ActiveOption::openBattleView();
}

// Whoever is led elsewhere than he asked reads why.
void openWhatComesFirst(int step) {
    if (gameWorld()->getModelPlayerInfo()->getGameStep() < step) {
        openCampaign(ModelWarpath::getMapByGameStep(gameWorld()->getModelPlayerInfo()->getGameStep()) + 1);
        return FlyWordView::showFlyWord("ComonTag_CampaignFirst");
    }
    openBuilding(ModelMainCastle::Hall);
    FlyWordView::showFlyWord("ComonTag_HallFirst");
}

// Lords give to the city in which they live. From the villages they move to the capital first.
void openInvestment() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const int home = player->getCityId(), capital = realm::capitalOf(player->getKindomId());
    if (!realm::isVillage(home) && home != capital) return ActiveOption::openWorldView(); // shows his own
    ComonTag::shared()->openCapital(home == capital ? TutorOrder::InvestInCapital : TutorOrder::OpenCapital);
}

enum Kind { Building, Campaign, Tavern, Science, World, Invest, Capital, Offices, Legion, Arena, School };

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
    {ActiveOption::openLegion, opening::kLegions},
    {ActiveOption::openArenaView, opening::kArena},
    {[] { ActiveOption::openInForm("EducateHeroView", "ArmyView_Culture"); }},
};

} // namespace

void ComonTag::doEventById(int openType, int openId) {
    using enum ModelMainCastle::Building;
    if (openType < 0 || openType >= int(std::size(kWays))) return;
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const Way& way = kWays[openType];
    const int step = openType == Building && openId == Academy ? opening::kSciences : way.step;
    const bool isBuilt = openType != Building || gameWorld()->getModelMainCastle()->isBuildingExist(openId);
    if (player->getGameStep() < step || player->getLevel() < way.level || !isBuilt)
        return openWhatComesFirst(step);
    if (openType == Building) return openBuilding(openId);
    if (openType == Campaign) return openCampaign(openId);
    way.go();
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
