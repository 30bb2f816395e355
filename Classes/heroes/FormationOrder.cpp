#include "Classes/heroes/FormationOrder.h"

#include "Classes/heroes/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Singleton.h"
#include "rules/battle/FightDuel.h"

#include <utility>

using namespace engine;

namespace {

// What he has tried, and what help he has had against somebody, is still known when he comes back to the
// screen.
class OwnTries : public Singleton<OwnTries> {
public:
    struct Help {
        std::string foe;
        FormationOrder::Places places;
        FormationOrder::Help last = FormationOrder::None;
    };
    Help& getHelp() { return help_; }

    std::map<int, FormationOrder::Best>& getBest(int player) {
        if (player_ != player) best_.clear();
        player_ = player;
        return best_;
    }

private:
    Help help_;
    int player_ = 0;
    std::map<int, FormationOrder::Best> best_; // by formation
};

std::map<int, FormationOrder::Best>& knownBest() {
    return OwnTries::shared()->getBest(gameWorld()->getModelPlayerInfo()->getPlayerId());
}

bool areStillThere(const FormationOrder::Places& heroes) {
    return std::ranges::all_of(
        heroes, [](int hero) { return hero < 0 || gameWorld()->getModelGeneral()->isActiveHeroExist(hero); });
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
    std::erase_if(best_, [](const auto& best) { return !areStillThere(best.second.places); });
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

bool FormationOrder::isHisOwn(int formation) const {
    return formation == model()->getDefaultId() || arranged_.contains(formation);
}

void FormationOrder::propose(int formation, const Places& places) {
    if (std::exchange(proposedAgainst_, model()->getFoes()) != model()->getFoes()) proposed_.clear();
    proposed_[formation] = places;
}

// Another formation takes over who stands now, unless it has a line-up of its own that is as full, or
// somebody knows a better one.
std::vector<FormationOrder::Places> FormationOrder::getWaysInto(int formation) const {
    const Places own = getKnown(formation);
    std::vector<Places> ways = {formations::takeOver(getKnown(model()->getDefaultId()), formation)};
    const auto countIn = [=](const Places& places) { return formations::countHeroes(places, formation); };
    if (countIn(own) >= countIn(ways[0])) ways.push_back(own);
    const auto proposed = proposed_.find(formation);
    const bool isKnown = proposed != proposed_.end() && proposedAgainst_ == model()->getFoes();
    if (isKnown && countIn(proposed->second) >= countIn(ways[0])) ways.push_back(proposed->second);
    return ways;
}

FormationOrder::Places FormationOrder::getPlacesIn(int formation) const {
    return isHisOwn(formation) ? getKnown(formation) : getWaysInto(formation).back();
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
}

std::string FormationOrder::getWhoStaysAtHome() const {
    const Places now = getPlaces();
    std::string names;
    for (const int hero : getKnown(model()->getDefaultId())) {
        if (std::ranges::count(now, hero) || !gameWorld()->getModelGeneral()->isActiveHeroExist(hero))
            continue;
        names += (names.empty() ? "" : ", ") + gameWorld()->getModelGeneral()->getHeroRaw(hero).getName();
    }
    return names.empty() ? "" : text("ArmyFormationView_AtHome", names);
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
    if (std::exchange(foundAgainst_, nameOfFoe()) != nameOfFoe()) solved_.clear();
}

bool FormationOrder::isFound() const {
    const Prospect& best = hasStoodBetter() ? best_.at(getFormation()).prospect : prospect_;
    return isInUse() && foundAgainst_ == nameOfFoe() && foundFor_ == getPlaces() && found_.prospect > best &&
           areStillThere(found_.places);
}

bool FormationOrder::canBeHelped() const {
    return isFound() && getHelp() < Where && !hasLesson();
}

FormationOrder::Help FormationOrder::getHelp() const {
    const OwnTries::Help& help = OwnTries::shared()->getHelp();
    return help.foe == nameOfFoe() && help.places == getPlaces() ? help.last : None;
}

void FormationOrder::askForHelp() {
    if (!canBeHelped()) return;
    OwnTries::Help& help = OwnTries::shared()->getHelp();
    // What his move has changed he reads anyhow.
    const Help known = help.foe == nameOfFoe() ? std::max(getHelp(), Why) : None;
    help = {nameOfFoe(), getPlaces(), Help(known + 1)};
    changed_();
}

bool FormationOrder::hasSolved() const {
    return foundAgainst_ == nameOfFoe() && solvedIn_ == getFormation() && solved_ == getPlaces() &&
           !getHelp();
}

void FormationOrder::judge(const Outlook& outlook) {
    const ModelFormation::Line& foes = model()->getFoes();
    const int formation = getFormation();
    prospect_ = outlook.getProspect();
    const auto best = best_.find(formation);
    const bool isKnown = best != best_.end() && best->second.foes == foes;
    const bool isNew = !isKnown || prospect_ > best->second.prospect;
    isWorse_ = isKnown && best->second.prospect > prospect_;
    if (!isWorse_) knownBest()[formation] = best_[formation] = {foes, prospect_, getPlaces()};
    const bool isAlone =
        OwnTries::shared()->getHelp().foe != nameOfFoe() && !hasLesson() && arranged_.contains(formation);
    const bool isRiddle = foundAgainst_ == nameOfFoe() && foundFor_ != getPlaces();
    if (!isNew || !isAlone || !isRiddle || prospect_.won < found_.prospect.won) return;
    solved_ = getPlaces();
    solvedIn_ = formation;
}

bool FormationOrder::hasStoodBetter() const {
    return isWorse_ && best_.contains(getFormation()) && getBest() != getPlaces();
}

FormationOrder::Places FormationOrder::getBest() const {
    const auto best = best_.find(getFormation());
    return best == best_.end() ? Places() : best->second.places;
}

bool FormationOrder::hasLesson() const {
    const Places advised = model()->getAdvisedHere();
    const int formation = model()->getAdvisedFormation();
    const bool isShown = formation == getFormation(), isOther = formation != model()->getDefaultId();
    if (advised.empty() || !(isInUse() || isOther)) return false;
    return !isShown || !(advised == getPlaces() || (hasStoodBetter() && advised == getBest()));
}

bool FormationOrder::hasAdvice() const {
    return hasLesson() || (getHelp() == Where && isFound());
}

void FormationOrder::standAsBest() {
    if (!hasStoodBetter()) return;
    request(getBest());
    changed_();
}

void FormationOrder::standAsAdvised() {
    if (!hasAdvice()) return; // as it is now
    const bool isLesson = hasLesson();
    const Places advised = isLesson ? model()->getAdvisedHere() : found_.places;
    const int formation = isLesson ? model()->getAdvisedFormation() : found_.formation;
    if (formation >= 0 && formation != getFormation()) choose(formation);
    request(advised);
    if (!isInUse()) SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, getFormation());
    changed_();
}
