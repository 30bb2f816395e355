#include "Classes/heroes/FormationOrder.h"

#include "Classes/heroes/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/battle/FightDuel.h"

using namespace engine;

namespace {

// What he has tried, and whether he has asked for help against somebody, is still known when he comes back to
// the screen.
class OwnTries : public Singleton<OwnTries> {
public:
    bool wantsHelpAgainst(const std::string& foe) const { return !foe.empty() && foe == foe_; }
    void askAgainst(const std::string& foe) { foe_ = foe; }

    std::map<int, FormationOrder::Best>& getBest(int player) {
        if (player_ != player) best_.clear();
        player_ = player;
        return best_;
    }

private:
    std::string foe_;
    int player_ = 0;
    std::map<int, FormationOrder::Best> best_; // by formation
};

std::map<int, FormationOrder::Best>& knownBest() {
    return OwnTries::shared()->getBest(gameWorld()->getModelPlayerInfo()->getPlayerId());
}

bool isStillThere(const FormationOrder::Best& best) {
    return std::ranges::all_of(best.places, [](int hero) {
        return hero < 0 || gameWorld()->getModelGeneral()->isActiveHeroExist(hero);
    });
}

ModelFormation* model() {
    return gameWorld()->getModelFormation();
}

std::string nameOfFoe() {
    return model()->getBattle() ? model()->getBattle()->armies[1].name : "";
}

} // namespace

bool FormationOrder::init(const Callback& changed) {
    changed_ = changed;
    best_ = knownBest();
    std::erase_if(best_, [](const auto& best) { return !isStillThere(best.second); });
    return true;
}

int FormationOrder::getFormation() const {
    return std::clamp(chosen_ >= 0 ? chosen_ : model()->getDefaultId(), 0, ModelFormation::COUNT - 1);
}

bool FormationOrder::isInUse() const {
    return getFormation() == model()->getDefaultId();
}

FormationOrder::Places FormationOrder::getKnown(int formation) const {
    const auto& all = model()->getFormationList();
    Places places = answer_.isAwaited() && asked_.formation == formation ? asked_.places
                    : size_t(formation) < all.size()                     ? all[size_t(formation)]
                                                                         : Places();
    places.resize(ModelFormation::PLACES, -1);
    return places;
}

// Another formation takes over who stands now, unless it has a line-up of its own that is as full.
FormationOrder::Places FormationOrder::getPlacesIn(int formation) const {
    const Places own = getKnown(formation);
    if (formation == model()->getDefaultId() || arranged_.contains(formation)) return own;
    const Places taken = formations::takeOver(getKnown(model()->getDefaultId()), formation);
    return formations::countHeroes(taken, formation) > formations::countHeroes(own, formation) ? taken : own;
}

FormationOrder::Places FormationOrder::getPlaces() const {
    return getPlacesIn(getFormation());
}

FormationOrder::Places FormationOrder::getPlacesAfter(int from, int hero, int to) const {
    Places places = getPlaces();
    if (from >= 0 && places[size_t(from)] != hero) from = -1; // somebody else has moved him meanwhile
    if (from < 0 && to < 0) return places;
    const auto stands = std::ranges::find(places, hero); // also when he comes from the list
    if (from < 0 && stands != places.end()) from = int(stands - places.begin());
    if (from < 0) {
        places[size_t(to)] = hero;
    } else if (to < 0) {
        places[size_t(from)] = -1;
    } else {
        std::swap(places[size_t(from)], places[size_t(to)]);
    }
    return places;
}

void FormationOrder::choose(int formation) {
    isWorse_ = false; // until it has been judged there
    chosen_ = formation;
    changed_();
    tellWhoStaysAtHome();
}

// Where the other formation has no place for all of them.
void FormationOrder::tellWhoStaysAtHome() const {
    const Places now = getPlaces();
    std::string names;
    for (const int hero : getKnown(model()->getDefaultId())) {
        if (std::ranges::count(now, hero) || !gameWorld()->getModelGeneral()->isActiveHeroExist(hero))
            continue;
        names += (names.empty() ? "" : ", ") + gameWorld()->getModelGeneral()->getHeroRaw(hero).getName();
    }
    if (!names.empty()) FlyWordView::showFlyWord(text("ArmyFormationView_AtHome", names));
}

bool FormationOrder::hasTried(int formation) const {
    const auto best = best_.find(formation);
    return formation == getFormation() || (best != best_.end() && best->second.foes == model()->getFoes());
}

void FormationOrder::use() {
    const int formation = getFormation();
    const Places places = getPlaces();
    if (places != getKnown(formation)) request(places);
    SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, formation);
}

void FormationOrder::move(int from, int hero, int to) {
    const Places places = getPlacesAfter(from, hero, to);
    if (places == getPlaces()) return;
    arranged_.insert(getFormation());
    request(places);
}

void FormationOrder::request(const Places& places) {
    const int formation = getFormation();
    // Not awaited behind the busy overlay: it would darken the screen at every move, and take the finger that
    // is already on its way to the next hero.
    answer_.askOn(changed_, messages.lineUp, formation, json::make(places));
    asked_ = {formation, places};
}

// --- better orders

void FormationOrder::offer(const Better& better) {
    found_ = better;
    foundFor_ = getPlaces();
    if (wantsHelp()) model()->advise(found_.places, nameOfFoe(), found_.formation);
}

bool FormationOrder::canBeHelped() const {
    return !wantsHelp() && isInUse() && !found_.places.empty() && foundFor_ == getPlaces() && !hasAdvice();
}

bool FormationOrder::wantsHelp() const {
    return OwnTries::shared()->wantsHelpAgainst(nameOfFoe());
}

void FormationOrder::askForHelp() {
    if (!canBeHelped()) return;
    OwnTries::shared()->askAgainst(nameOfFoe());
    offer(found_);
    changed_();
}

void FormationOrder::judge(const Outlook& outlook) {
    const ModelFormation::Line& foes = model()->getFoes();
    const int formation = getFormation();
    prospect_ = outlook.getProspect();
    const auto best = best_.find(formation);
    isWorse_ = best != best_.end() && best->second.foes == foes && best->second.prospect > prospect_;
    if (!isWorse_) knownBest()[formation] = best_[formation] = {foes, prospect_, getPlaces()};
    // Who stands as well by himself needs no advice.
    const bool isFoundHere = !found_.places.empty() && model()->getAdvised() == found_.places;
    if (isFoundHere && prospect_ >= found_.prospect) model()->advise({});
}

bool FormationOrder::hasStoodBetter() const {
    return isWorse_ && best_.contains(getFormation()) && getBest() != getPlaces();
}

FormationOrder::Places FormationOrder::getBest() const {
    const auto best = best_.find(getFormation());
    return best == best_.end() ? Places() : best->second.places;
}

// What was found here for him must be better than all that he has tried; what a defeat has taught him always
// stands there.
bool FormationOrder::hasAdvice() const {
    const Places advised = model()->getAdvisedHere();
    const int formation = model()->getAdvisedFormation();
    const bool isShown = formation == getFormation(), isOther = formation != model()->getDefaultId();
    if (advised.empty() || !(isInUse() || isOther)) return false;
    if (isShown && (advised == getPlaces() || (hasStoodBetter() && advised == getBest()))) return false;
    return advised != found_.places ||
           found_.prospect > (hasStoodBetter() ? best_.at(getFormation()).prospect : prospect_);
}

void FormationOrder::standAsBest() {
    if (!hasStoodBetter()) return;
    request(getBest());
    changed_();
}

void FormationOrder::standAsAdvised() {
    if (!hasAdvice()) return; // as it is now
    const Places advised = model()->getAdvisedHere();
    if (const int formation = model()->getAdvisedFormation(); formation != getFormation()) choose(formation);
    request(advised);
    if (!isInUse()) SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, getFormation());
    changed_();
}
