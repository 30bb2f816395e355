#include "Classes/heroes/FormationOrder.h"

#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/battle/FightDuel.h"

#include <map>
#include <utility>

using namespace engine;

namespace {

// What he has tried, and what help he has had against somebody, is still known when he comes back to the
// screen.
class OwnTries : public Object, public Singleton<OwnTries> {
public:
    struct Help {
        std::string foe;
        FormationOrder::Places places;
        FormationOrder::Help last = FormationOrder::None;
    };
    Help& getHelp() { return help_; }

    using Known = std::map<std::pair<std::string, int>, FormationOrder::Best>; // by foe and formation
    Known& getBest(int player) {
        if (player_ != player) best_.clear();
        player_ = player;
        return best_;
    }

    void standAgain(int formation, const FormationOrder::Places& places) { // he has left the screen
        restored_.askAgain(messages.lineUp, formation, json::make(places));
    }

private:
    void tellOfIt(SFActionEvent* event) {
        if (event->getStatus() == 0) FlyWordView::showFlyWord("ArmyFormationView_StandsAgain");
    }

    Answer restored_{messages.lineUp, {this, &OwnTries::tellOfIt}};
    Help help_;
    int player_ = 0;
    Known best_;
};

OwnTries::Known& knownBest() {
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
    return formation == model()->getDefaultId() || ordered_.contains(formation);
}

// Another formation takes over who stands now, unless he has put them there himself. While nobody stands
// opposite it may also have a line-up of others, if that is as full.
FormationOrder::Places FormationOrder::getPlacesIn(int formation) const {
    const Places own = getKnown(formation);
    if (isHisOwn(formation)) return own;
    if (const Best* const best = findBest(formation)) return best->places;
    const Places taken = formations::takeOver(getKnown(model()->getDefaultId()), formation);
    const auto countIn = [=](const Places& places) { return formations::countHeroes(places, formation); };
    const bool isMeant =
        model()->hasFoes() ? std::ranges::is_permutation(own, taken) : countIn(own) >= countIn(taken);
    return isMeant ? own : taken;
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
    if (formation != getFormation() && judged_ == getPlaces()) ordered_.erase(getFormation()); // see findBest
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
    moved_ = places;
    request(places);
}

void FormationOrder::request(const Places& places) {
    const int formation = getFormation();
    ordered_.insert(formation);
    hasMoved_ |= isInUse();
    // Not awaited behind the busy overlay: it would darken the screen at every move, and take the finger that
    // is already on its way to the next hero.
    answer_.askOn(changed_, messages.lineUp, formation, json::make(places));
    asked_ = {formation, places};
}

// --- better orders

void FormationOrder::offer(const Better& better) {
    found_ = better;
    foundFor_ = getPlaces();
    if (std::exchange(foundAgainst_, model()->getFoes()) != model()->getFoes()) solved_.clear();
}

bool FormationOrder::isFound() const {
    const Prospect& best = hasStoodBetter() ? best_.prospect : prospect_;
    return isInUse() && foundAgainst_ == model()->getFoes() && foundFor_ == getPlaces() &&
           found_.prospect.isWorthAWord(best) && areStillThere(found_.places);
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
    return foundAgainst_ == model()->getFoes() && solvedIn_ == getFormation() && solved_ == getPlaces() &&
           !getHelp() && !isFound();
}

void FormationOrder::judge(const Outlook& outlook) {
    const Places places = getPlaces();
    const Best* const here = findBest(getFormation());
    prospect_ = outlook.getProspect();
    judged_ = places;
    const InAnyFormation known = findBestOfAll(outlook);
    const bool isElsewhere = known.formation != getFormation();
    isWorse_ = known.places != places &&
               (isElsewhere ? known.prospect.isSeenAbove(prospect_) : known.prospect > prospect_);
    best_ = isWorse_ ? known : InAnyFormation{getFormation(), places, prospect_};
    if (!here || here->places == places || here->prospect <= prospect_)
        knownBest()[{nameOfFoe(), getFormation()}] = {model()->getFoes(), prospect_, places,
                                                      getKnown(model()->getDefaultId())};
    // Only a move can solve it, and neither more men nor an order that somebody else has found.
    const bool isHisMove = std::exchange(moved_, {}) == places;
    const bool isAlone = OwnTries::shared()->getHelp().foe != nameOfFoe() && !hasLesson();
    const bool isRiddle = foundAgainst_ == model()->getFoes() && foundFor_ != places;
    const bool isAsGood = prospect_.won >= found_.prospect.won && !found_.prospect.isWorthAWord(prospect_);
    if (!prospect_.isSeenAbove(known.prospect) || !isHisMove || !isAlone || !isRiddle || !isAsGood) return;
    solved_ = places;
    solvedIn_ = getFormation();
}

// What he has tried elsewhere counts as long as nothing else has changed since.
FormationOrder::InAnyFormation FormationOrder::findBestOfAll(const Outlook& outlook) const {
    InAnyFormation best;
    if (const Best* const here = findBest(getFormation()))
        best = {getFormation(), here->places, here->prospect};
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        const auto prospect = formation == getFormation() ? std::nullopt : recallBest(formation, outlook);
        if (prospect && prospect->isSeenAbove(best.prospect))
            best = {formation, findBest(formation)->places, *prospect};
    }
    return best;
}

// In the other formations it counts as long as he leads the same heroes: with new ones he may do better.
const FormationOrder::Best* FormationOrder::findBest(int formation) const {
    const auto known = knownBest().find({nameOfFoe(), formation});
    if (known == knownBest().end()) return nullptr;
    const Best& best = known->second;
    const bool isMeant =
        isHisOwn(formation) || std::ranges::is_permutation(best.army, getKnown(model()->getDefaultId()));
    return isMeant && best.foes == model()->getFoes() && areStillThere(best.places) ? &best : nullptr;
}

std::optional<Prospect> FormationOrder::recallBest(int formation, const Outlook& outlook) const {
    const Best* const best = findBest(formation);
    return best ? outlook.recall(model()->getBattle(), best->places) : std::nullopt;
}

bool FormationOrder::hasStoodBetter() const {
    return isWorse_ && best_.places != getPlaces() && areStillThere(best_.places);
}

bool FormationOrder::hasLesson() const {
    const Places advised = model()->getAdvisedHere();
    const int formation = model()->getAdvisedFormation();
    const bool isShown = formation == getFormation(), isOther = formation != model()->getDefaultId();
    if (advised.empty() || !(isInUse() || isOther)) return false;
    return !isShown || !(advised == getPlaces() || (hasStoodBetter() && advised == best_.places));
}

bool FormationOrder::hasAdvice() const {
    return hasLesson() || (getHelp() == Where && isFound());
}

void FormationOrder::standAsBest() {
    if (!hasStoodBetter()) return;
    const InAnyFormation best = best_; // each change is judged anew
    standIn(best.formation, best.places, isInUse());
}

// Trying is free: whoever goes back after a move finds his army in the best order that he knows.
void FormationOrder::leave(const Outlook& outlook) const {
    const int formation = model()->getDefaultId();
    const Best* const best = hasMoved_ ? findBest(formation) : nullptr;
    if (!best) return;
    const auto now = outlook.recall(model()->getBattle(), getPlacesIn(formation)),
               then = recallBest(formation, outlook);
    if (now && then && *then > *now) OwnTries::shared()->standAgain(formation, best->places);
}

void FormationOrder::standAsAdvised() {
    if (!hasAdvice()) return; // as it is now
    const bool isLesson = hasLesson();
    const Places advised = isLesson ? model()->getAdvisedHere() : found_.places;
    const int formation = isLesson ? model()->getAdvisedFormation() : found_.formation;
    standIn(formation, advised, true);
}

void FormationOrder::standIn(int formation, const Places& places, bool isForBattle) {
    if (formation >= 0 && formation != getFormation()) choose(formation);
    request(places);
    if (isForBattle && !isInUse())
        SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, getFormation());
    changed_();
}
