#include "Classes/world/FoeSeeker.h"

#include "Classes/models/ModelLocal.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorld.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Scout.h"
#include "Classes/world/Landmarks.h"
#include "Classes/world/LocalMapView.h"
#include "rules/RealmRules.h"

#include <algorithm>

REGISTER_SCREEN(FoeSeeker);

namespace {

int limitOf(int city) {
    return gameWorld()->getModelWorld()->getCityRaw(city).getLevelLimit();
}

// Open cities of the other kingdoms where somebody lives who is worth an attack, the best one last: those
// for lords of the player's level, then the next smaller ones.
std::vector<int> findCities() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const int level = player->getLevel();
    std::vector<int> cities;
    int own = 0; // the limit of those for his level
    for (const ModelCity& city : gameWorld()->getModelWorld()->getVisibleCityList()) {
        const int id = city.getRid(), limit = limitOf(id);
        if (limit >= level && (!own || limit < own)) own = limit;
        if (city.getoperable() == kOpenCity && realm::kingdomOf(id) != player->getKindomId() &&
            realm::isWorthy(limit, level))
            cities.push_back(id);
    }
    std::erase_if(cities, [=](int city) { return own && limitOf(city) > own; });
    std::ranges::stable_sort(cities, {}, limitOf);
    return cities;
}

} // namespace

void FoeSeeker::onEnter() {
    Node::onEnter();
    world_.ask({this, &FoeSeeker::giveUp}, messages.world);
}

void FoeSeeker::begin() {
    cities_ = findCities();
    askForPage();
}

void FoeSeeker::askForPage() {
    if (cities_.empty()) return finish();
    castles_.ask({this, &FoeSeeker::giveUp}, messages.castlesOfCity, cities_.back(), page_);
}

void FoeSeeker::receive() {
    const ModelLocal* const local = gameWorld()->getModelLocal();
    const int own = gameWorld()->getModelPlayerInfo()->getKindomId();
    for (const LocalPlayerInfo& lord : local->getPlayerVector()) {
        const Castle castle{cities_.back(),      page_,         lord.getPlayerId(), lord.getLevel(),
                            lord.getVictories(), lord.getLoot()};
        if (lord.getKindomId() != own && lord.canBeAttacked() && castle.isBetterThan(best_)) best_ = castle;
    }
    if (++page_ >= local->getPageNum()) {
        if (isLikely(best_.victories)) return finish();
        cities_.pop_back();
        page_ = 0;
    }
    askForPage();
}

// Of those whom he beats the richest, or else whom he beats most often.
bool FoeSeeker::Castle::isBetterThan(const Castle& other) const {
    if (isLikely(victories) && isLikely(other.victories) && loot != other.loot) return loot > other.loot;
    return victories > other.victories || (victories == other.victories && level < other.level);
}

// He can still look for himself.
void FoeSeeker::giveUp() {
    leave();
    ActiveOption::openWorldView();
}

void FoeSeeker::finish() {
    const Castle best = best_;
    leave(); // no member is there afterwards
    ActiveOption::openWorldView();
    if (best.lord)
        LocalMapView::open(best.city, best.page, best.lord);
    else
        FlyWordView::showFlyWord("WorldView_NoFoe");
}
