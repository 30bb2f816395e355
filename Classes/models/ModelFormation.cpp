/*
 * Holds which hero stands where in each formation and works out what follows from it: how many men
 * would march, which places are open or free, and who is missing. Messages replace the whole model
 * or the places of one formation; nearly everything else is computed on each call from the heroes,
 * soldiers and sciences of the other models, so it needs no refreshing. Beside this it keeps
 * advice on a better line-up and the foes he is facing. Both are published when they are set, and
 * the advice is checked anew each time it is read.
 */
#include "Classes/models/ModelFormation.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"
#include "rules/RankGaps.h"
#include "rules/battle/FightDuel.h"

namespace {

// One of these heroes is active, and the test holds for him.
template <class Test>
bool anyHero(const ModelFormation::Places& heroes, Test test) {
    ModelList<ModelHero>& active = gameWorld()->getModelGeneral()->getActiveList();
    return std::any_of(heroes.begin(), heroes.end(), [&](int rid) {
        const ModelHero* hero = active.find(rid);
        // Free places and heroes who are no longer active are not found, and the test must not run
        // for them.
        return hero && test(*hero);
    });
}

} // namespace

ModelFormation* SFGameWorld::getModelFormation() {
    return getModel<ModelFormation, "formation">(&SFGameWorld::getModelGeneral);
}

void ModelFormation::fetch() {
    request(messages.formations);
}

void ModelFormation::processActionEvent(SFActionEvent* event) {
    switch (event->getSourceMsgId()) {
    case messages.formations:
        // The server also sends it bare.
        learn(event->getArguments().isNull() ? json::parse(event->getSourceMsg().getBody())
                                             : event->getArgument(0));
        break;
    case messages.formationChanged: {
        // A negative number becomes huge in the cast and fails the range check below. A formation
        // that the list does not have yet is ignored, not added.
        const size_t changed = size_t(json::integer(event->getArgument(0)));
        const Json::Value& places = event->getArgument(1);
        if (changed < FormationList_.size() && places.isArray()) {
            FormationList_[changed] = json::list<int>(places);
        }
        break;
    }
    }
}

const ModelFormation::Places& ModelFormation::getDefaultFormation() const {
    // Stands in when the default id has no formation, so that a reference can be returned in
    // either case.
    static const Places none;
    return size_t(getDefaultId()) < FormationList_.size() ? FormationList_[size_t(getDefaultId())] : none;
}

bool ModelFormation::doesFight(int hero) const {
    return std::ranges::count(getDefaultFormation(), hero) > 0;
}

int ModelFormation::getHeroNum() const {
    const Places& heroes = getDefaultFormation();
    return int(std::count_if(heroes.begin(), heroes.end(), [](int rid) { return rid >= 0; }));
}

void ModelFormation::advise(const Places& places, const std::string& against, int formation) {
    advised_ = places;
    advisedAgainst_ = against;
    advisedFormation_ = formation < 0 ? getDefaultId() : formation;
    // Remembers the formation in use now, since getAdvised needs it to tell whether he has
    // switched since. All four fields are set before the post, so listeners read complete advice.
    advisedIn_ = getDefaultId();
    post("advised", true);
}

ModelFormation::Places ModelFormation::getAdvised() const {
    const auto isTaken = [](int hero) { return hero >= 0; };
    const bool isInUse = advisedFormation_ == getDefaultId();
    // Advice for another formation lasts while he stays in the one he had then, or once he
    // switches to the advised one. Given in 2 for 5, it holds in 2 and in 5, but not in 3.
    if (!isInUse && advisedIn_ != getDefaultId()) return {};
    // In the formation in use the advice is done with once he stands that way, and outdated if it
    // seats fewer heroes than stand there now.
    if (isInUse &&
        (advised_ == getDefaultFormation() || std::ranges::count_if(advised_, isTaken) < getHeroNum()))
        return {};
    for (size_t place = 0; place < advised_.size(); ++place) {
        const int hero = advised_[place];
        // One hero who has left or one closed place voids the whole advice, so it is never handed
        // out in part.
        if (hero >= 0 && !(isOpenIn(advisedFormation_, int(place)) &&
                           gameWorld()->getModelGeneral()->getActiveList().has(hero)))
            return {};
    }
    return advised_;
}

ModelFormation::Places ModelFormation::getAdvisedHere() const {
    // While he faces somebody, the battle must be known and its second army must bear the name
    // that the advice was given against.
    const bool isHere = !isFacing_ || (battle_ && battle_->armies[1].name == advisedAgainst_);
    return isHere ? getAdvised() : Places();
}

void ModelFormation::face(const Line& foes, const Battle& battle) {
    // Set before the comparison: after turnAway the stored line is empty, so facing foes who are
    // still unknown returns early and must count as facing all the same.
    isFacing_ = true;
    // Battles are compared by pointer, so a newly built one counts as a change even with the same
    // contents.
    if (foes == foes_ && battle == battle_) return;
    foes_ = foes;
    battle_ = battle;
    post("foes", true);
}

void ModelFormation::remember(const Line& victors, const Battle& battle) {
    victors_ = victors;
    lost_ = battle;
}

// The victors and the lost battle stay, so faceVictors can bring them back later.
void ModelFormation::turnAway() {
    foes_ = {};
    battle_ = {};
    isFacing_ = false;
}

std::vector<int> ModelFormation::getMen(const Places& places) const {
    // Only a local count goes down; no soldiers are moved. With 100 waiting, a hero with 50 of 120
    // takes 70, and the next with 10 of 80 gets the other 30, which gives 120 and 40.
    int waiting = gameWorld()->getModelPlayerInfo()->getSoldier();
    std::vector<int> men;
    for (const int id : places) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(id);
        const int most = hero ? hero->getSoldierNumMaxByCaclulateAtts() : 0,
                  own = hero ? std::min(hero->getSoldierNum(), most) : 0,
                  found = std::min(most - own, waiting);
        waiting -= found;
        // A place without an active hero still gets its 0, because countMissingMen reads the
        // result by place.
        men.push_back(own + found);
    }
    return men;
}

int ModelFormation::countMissingMen() const {
    const Places& places = getDefaultFormation();
    const std::vector<int> men = getMen(places);
    RankGaps gaps;
    for (size_t place = 0; place < places.size(); ++place) {
        if (const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(places[place]))
            gaps.add(men[place], hero->getSoldierNumMaxByCaclulateAtts());
    }
    return int(gaps.count());
}

bool ModelFormation::isFree(int place) const {
    const Places& heroes = getDefaultFormation();
    return size_t(place) < heroes.size() && heroes[size_t(place)] < 0 && isOpenNow(place);
}

int ModelFormation::countFree() const {
    int free = 0;
    for (int place = 0; place < PLACES; ++place) free += isFree(place);
    return free;
}

int ModelFormation::countMissingHeroes() const {
    const int heroes = int(gameWorld()->getModelGeneral()->getActiveList().size());
    // With 7 active heroes, 4 of them placed and 2 free places, 3 sit at home but only 2 could
    // join. The lower bound covers a formation that names more heroes than are active.
    return std::clamp(heroes - getHeroNum(), 0, countFree());
}

bool ModelFormation::isOpenIn(int formation, int place) const {
    // Must come before the lookup below; a negative formation becomes huge in the cast and is
    // refused too.
    if (size_t(formation) >= COUNT || place >= PLACES) return false;
    const int science = REFERENCE_SCIENCE_ID[formation];
    return isOpen(formation, place, gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science)));
}

bool ModelFormation::isOpenNow(int place) const {
    return isOpenIn(getDefaultId(), place);
}

bool ModelFormation::isOffered(int formation) const {
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    const int science = REFERENCE_SCIENCE_ID[formation];
    // The hall has to reach the level at which the formation's science appears; after that a
    // single open place is enough.
    if (hall < gameWorld()->getModelScience()->getScienceRaw(science).getComeOutLevel()) return false;
    for (int place = 0; place < PLACES; ++place) {
        if (isOpenIn(formation, place)) return true;
    }
    return false;
}

bool ModelFormation::haveNakeHero() const {
    return anyHero(getDefaultFormation(), [](const ModelHero& hero) { return !hero.isDressed(); });
}

bool ModelFormation::haveLv1Hero() const {
    return anyHero(getDefaultFormation(), [](const ModelHero& hero) { return hero.getHeroLv() < 2; });
}
