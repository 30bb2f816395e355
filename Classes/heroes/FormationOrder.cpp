/*
 * Works out who stands where in a formation and sends the player's changes to the server. Reading
 * goes from getPlaces through getPlacesIn to getKnown, which puts an order still awaiting its
 * answer before the model's list. Writing goes through request, whether he moves a hero himself or
 * takes over a better order. judge feeds the tried orders and the riddle with the forecast, and
 * keeps the best order for each foe and formation in a singleton, so it outlives this object.
 * Which order is offered, hinted at or counted as his own is then decided from these.
 */
#include "Classes/heroes/FormationOrder.h"

#include "Classes/advice/NamedHeroes.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Singleton.h"
#include "engine/system/settings.h"
#include "rules/battle/FightDuel.h"

#include <map>
#include <utility>

using namespace engine;

namespace {

// What he has tried, and what help he has had against somebody, is still known when he comes back to the
// screen.
class OwnTries : public Singleton<OwnTries> {
public:
    OrderHints& getHints() { return hints_; }

    using Known = std::map<std::pair<std::string, int>, FormationOrder::Best>; // by foe and formation
    // Drops what is kept as soon as another player's id asks, so one player's finds are not shown
    // to the next.
    Known& getBest(int player) {
        if (player_ != player) best_.clear();
        player_ = player;
        return best_;
    }

private:
    OrderHints hints_;
    int player_ = 0;
    Known best_;
};

OwnTries::Known& knownBest() {
    return OwnTries::shared()->getBest(gameWorld()->getModelPlayerInfo()->getPlayerId());
}

// Some of their men may have fallen meanwhile.
bool areTheSame(const ModelFormation::Line& foes, const ModelFormation::Line& others) {
    // Compares the heroes in their sequence and nothing else about them; lines of different length
    // are not the same.
    return std::ranges::equal(foes, others, {}, &ModelFormation::Foe::hero, &ModelFormation::Foe::hero);
}

bool areStillThere(const FormationOrder::Places& heroes) {
    // Negative entries are free places and pass. An empty list passes too, so callers for whom
    // that matters check it themselves.
    return std::ranges::all_of(
        heroes, [](int hero) { return hero < 0 || gameWorld()->getModelGeneral()->isActiveHeroExist(hero); });
}

ModelFormation* model() {
    return gameWorld()->getModelFormation();
}

// Of his formations, a bit for each: he doesn't lose such an order because others fight in the one in use.
std::string keyOfHandmade() {
    return player()->settingKey("FORMATIONS_BY_HAND_");
}

bool isMadeByHand(int formation) {
    // The shift binds tighter than the &. With 5 stored (binary 101), formations 0 and 2 are made
    // by hand: for formation 1, 5 >> 1 is 2, and its lowest bit is 0.
    return settings().getInt(keyOfHandmade(), 0) >> formation & 1;
}

void rememberMaker(int formation, bool isByHand) {
    // Changes one bit and leaves the other formations alone. With 5 stored, formation 1 by hand
    // gives 5 | 2 = 7, and formation 2 no longer by hand gives 5 & ~4 = 1.
    const int all = settings().getInt(keyOfHandmade(), 0), own = 1 << formation;
    settings().setInt(keyOfHandmade(), isByHand ? all | own : all & ~own);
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
    // As long as chosen_ is negative this follows the model, so it changes when the army's
    // formation does. The clamp keeps it usable as an index and as a bit number, whatever the
    // model holds.
    return std::clamp(chosen_ >= 0 ? chosen_ : model()->getDefaultId(), 0, ModelFormation::COUNT - 1);
}

bool FormationOrder::isInUse() const {
    return getFormation() == model()->getDefaultId();
}

FormationOrder::Places FormationOrder::getKnown(int formation) const {
    const auto& all = model()->getFormationList();
    // The awaited order counts for its own formation only. A negative number becomes a huge size_t
    // and so fails the range check like one that is too high.
    Places places = answer_.isAwaited() && asked_.formation == formation ? asked_.places
                    : size_t(formation) < all.size()                     ? all[size_t(formation)]
                                                                         : Places();
    // Brings each list to the same length, so that place numbers below PLACES can be used as
    // indexes: {12, 7} becomes {12, 7, -1, ...}.
    places.resize(ModelFormation::PLACES, -1);
    return places;
}

bool FormationOrder::isHisOwn(int formation) const {
    // For these getPlacesIn shows exactly what is known, with no best order or take-over put in
    // its place.
    return formation == model()->getDefaultId() || ordered_.contains(formation);
}

// Another formation takes over who stands now, unless he has put them there himself. It may also have a
// line-up of others, if that is as full: while nobody stands opposite, or when he has made it by hand.
FormationOrder::Places FormationOrder::getPlacesIn(int formation) const {
    // Goes from the surest source to the weakest: his own order, the one a hint has laid open, the
    // best he has tried here, and last a choice between the known line-up and the heroes who fight
    // now.
    const Places own = getKnown(formation);
    if (isHisOwn(formation)) return own;
    // A hint may have named the formation without its places; then they are empty and the search
    // goes on.
    if (formation == named_.formation && !named_.places.empty() &&
        areTheSame(namedAgainst_, model()->getFoes()) && areStillThere(named_.places))
        return named_.places;
    if (const Best* const best = findBest(formation)) return best->places;
    const Places taken = formations::takeOver(getPlacesInUse(), formation);
    const auto countIn = [=](const Places& places) { return formations::countHeroes(places, formation); };
    const auto standsInOwn = [&](int hero) { return hero < 0 || std::ranges::count(own, hero); };
    const bool mayBeOthers = !model()->hasFoes() || isMadeByHand(formation);
    // If others may stand here, the known line-up stays when it has at least as many heroes: 4
    // against 4 keeps it, 3 against 4 doesn't. Otherwise it stays only if it holds everyone taken
    // over: own {5, 8, -1} against taken {5, -1, 9} lacks 9, so the taken one is shown.
    const bool isMeant =
        mayBeOthers ? countIn(own) >= countIn(taken) : std::ranges::all_of(taken, standsInOwn);
    return isMeant ? own : taken;
}

FormationOrder::Places FormationOrder::getPlacesInUse() const {
    return getKnown(model()->getDefaultId());
}

FormationOrder::Places FormationOrder::getPlaces() const {
    return getPlacesIn(getFormation());
}

FormationOrder::Places FormationOrder::getPlacesAfter(int from, int hero, int to) const {
    // Changes only a copy, so it also serves to ask what a move would do. From {5, 8, -1}, moving
    // 5 from place 0 to 2 gives {-1, 8, 5}; bringing 9 from the list to place 1 gives {5, 9, -1},
    // and 8 is out.
    Places places = getPlaces();
    // Without this the wrong man would be moved. He is then looked up by his id, or, if he was to
    // leave, nothing changes.
    if (from >= 0 && places[size_t(from)] != hero) from = -1; // somebody else has moved him meanwhile
    if (from < 0 && to < 0) return places;
    const auto stands = std::ranges::find(places, hero); // also when he comes from the list
    // Who already stands changes places instead of being put in twice: with {5, 8, -1}, hero 8
    // dragged from the list to place 0 gives {8, 5, -1}.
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
    // If this very order has been judged, it need not be held as his own any longer: when he
    // returns, getPlacesIn can show the best he has found there. An order not yet judged stays as
    // he left it.
    if (formation != getFormation() && tried_.getJudged().places == getPlaces())
        ordered_.erase(getFormation()); // see findBest
    tried_.turnElsewhere();
    // Set after the check above, since getFormation and getPlaces must still speak of the
    // formation he is leaving.
    chosen_ = formation;
    changed_();
}

std::string FormationOrder::tellOfHome() const {
    const Places now = getPlaces();
    std::string names;
    // Goes through those who would fight now and names whoever has no place in the shown line-up,
    // leaving out heroes who are no longer active.
    for (const int hero : getPlacesInUse()) {
        if (std::ranges::count(now, hero) || !gameWorld()->getModelGeneral()->isActiveHeroExist(hero))
            continue;
        names += (names.empty() ? "" : ", ") + gameWorld()->getModelGeneral()->getHeroRaw(hero).getName();
    }
    // Those left out come first; a free place is mentioned only if nobody is.
    if (!names.empty()) return text("ArmyFormationView_AtHome", names);
    const ModelHero* const best = findForFreePlace(now);
    return best ? text("ArmyFormationView_FreePlace", best->getHeroRaw().getName()) : "";
}

const ModelHero* FormationOrder::findForFreePlace(const Places& places) const {
    // A full formation gives null, even if a better hero is at home.
    const bool isFull =
        formations::countHeroes(places, getFormation()) >= formations::countPlaces(getFormation());
    return isFull ? nullptr : formations::findBestAtHome(places);
}

void FormationOrder::use() {
    const int formation = getFormation();
    const Places places = getPlaces();
    // What is shown may be taken over or found by trying, and the server's list doesn't hold it
    // yet. So the line-up goes out before the choice of the formation. It doesn't count as made by
    // hand.
    if (places != getKnown(formation)) request(places, false);
    SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, formation);
}

void FormationOrder::move(int from, int hero, int to) {
    const Places places = getPlacesAfter(from, hero, to), before = getPlaces();
    // Dropping a hero where he stood, or outside when he came from the list, sends nothing.
    if (places == before) return;
    const ModelHero* const named = findForFreePlace(before); // he has read of him
    // He follows the screen's own advice only if that hero really fills a gap: free places fall
    // from 2 to 1, say. Putting him in another's place leaves their number as it was and counts as
    // his own idea.
    const bool isTold =
        named && named->getRid() == hero && std::ranges::count(places, -1) < std::ranges::count(before, -1);
    const bool isNamed = !std::ranges::count(before, hero) && NamedHeroes::shared()->has(hero, nameOfFoe());
    // The riddle hears only of moves that nobody has suggested to him; the order is sent either
    // way.
    if (!isTold && !isNamed) riddle_.move(places);
    request(places, true);
}

void FormationOrder::request(const Places& places, bool isByHand) {
    // The order is for the formation that is shown, so whoever means another one must choose it
    // first, as standIn does.
    const int formation = getFormation();
    rememberMaker(formation, isByHand);
    ordered_.insert(formation);
    // Not awaited behind the busy overlay: it would darken the screen at every move, and take the finger that
    // is already on its way to the next hero.
    answer_.askOn(changed_, messages.lineUp, formation, json::make(places));
    // From now on getKnown gives these places for this formation, until the answer is no longer
    // awaited.
    asked_ = {formation, places};
}

// --- better orders

OrderRiddle::Stand FormationOrder::getStand() const {
    return {model()->getFoes(), getFormation(), getPlaces()};
}

bool FormationOrder::isFound() const {
    // The riddle must beat the best he could return to, not just how he stands now. getBetter may
    // be null, and hasStoodBetter has ruled that out before it is read.
    const Prospect& best = hasStoodBetter() ? tried_.getBetter()->prospect : tried_.getJudged().prospect;
    return riddle_.isOpen(getStand(), best) && areStillThere(riddle_.getSolution().places);
}

bool FormationOrder::canBeHelped() const {
    // Where is the last hint, with nothing left to tell after it. While a lesson from a defeat is
    // on offer, hints are held back.
    return isFound() && getHelp() < OrderHints::Where && !hasLesson();
}

OrderHints::Hint FormationOrder::getHelp() const {
    return OwnTries::shared()->getHints().getLast(nameOfFoe(), getPlaces());
}

void FormationOrder::askForHelp() {
    if (!canBeHelped()) return;
    // The hint must be given before nameFormation, which asks getHelp how much may be told.
    OwnTries::shared()->getHints().giveNext(nameOfFoe(), getPlaces(), knowsWhy_);
    nameFormation();
    changed_();
}

void FormationOrder::offer(const KnownOrder& better, bool knowsWhy) {
    knowsWhy_ = knowsWhy;
    // nameFormation reads the solution, so the riddle is posed first. Hints from an earlier visit
    // are still in OwnTries and may name the formation at once.
    riddle_.pose(better, getStand());
    nameFormation(); // also when he comes back
}

void FormationOrder::nameFormation() {
    const KnownOrder& better = riddle_.getSolution();
    // Below Whom nothing of the formation is told, and one that is already on the screen needs no
    // naming.
    if (getHelp() < OrderHints::Whom || better.formation == getFormation()) return;
    named_ = better;
    // getPlacesIn would lay these places out as soon as he looks at the formation, and so give the
    // answer away.
    if (getHelp() < OrderHints::Where) named_.places.clear(); // who stands where is his riddle still
    namedAgainst_ = model()->getFoes();
}

bool FormationOrder::hasSolved() const {
    return riddle_.isSolved(getStand()) && !getHelp() && !isFound();
}

void FormationOrder::judge(const Outlook& outlook) {
    // The outlook must belong to the line-up that is shown, as its prospect is stored together
    // with these places.
    const KnownOrder now{getFormation(), getPlaces(), outlook.getProspect()};
    if (now.formation == named_.formation) named_ = {}; // from now on it is one that he has tried
    // Comes before the map is written below, so that progress is measured against what he had
    // found until now.
    const bool isProgress = tried_.judge(now, findBestOfEach(outlook));
    const Best* const here = findBest(now.formation);
    const auto then = recallBest(now.formation, outlook);
    // Writes when no kept order counts any more, when the same one has a fresh prospect, or when
    // this one beats the kept one as recalled today. If that can't be recalled, it stays until
    // reckonAnew has had it tried.
    if (!here || here->places == now.places || (then && now.prospect.isBetterThan(*then)))
        knownBest()[{nameOfFoe(), now.formation}] = {model()->getFoes(), now.prospect, now.places};
    const bool isAlone = !OwnTries::shared()->getHints().hasHelped(nameOfFoe()) && !hasLesson() &&
                         model()->getAdvisedAgainst() != nameOfFoe(); // he has read it after his defeat
    riddle_.judge(getStand(), now.prospect, isProgress && isAlone);

    // The foe may have changed since, or his own gear.
    const Places advised = model()->getAdvisedHere();
    const auto lesson = advised.empty() ? std::nullopt : outlook.recall(model()->getBattle(), advised);
    // Noted by the foes, so that hasLesson drops it when others stand opposite. An empty line
    // means that the lesson isn't known or that he already stands better.
    taughtAgainst_ =
        lesson && !now.prospect.isSeenAbove(*lesson) ? model()->getFoes() : ModelFormation::Line();
}

// What he has tried elsewhere counts as long as nothing else has changed since.
std::vector<KnownOrder> FormationOrder::findBestOfEach(const Outlook& outlook) const {
    std::vector<KnownOrder> all;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        const Best* const best = findBest(formation);
        if (!best) continue;
        const auto prospect = recallBest(formation, outlook);
        // The shown formation always counts if it has a best order, with the stored prospect if
        // need be. Others count only if the outlook still recalls them, so that old numbers aren't
        // set against new ones.
        if (prospect || formation == getFormation())
            all.push_back({formation, best->places, prospect.value_or(best->prospect)});
    }
    return all;
}

// It counts whoever fights in the one in use now: he comes back to what he has found.
const FormationOrder::Best* FormationOrder::findBest(int formation) const {
    const auto known = knownBest().find({nameOfFoe(), formation});
    if (known == knownBest().end()) return nullptr;
    const Best& best = known->second;
    // Points into the kept map: judge overwrites the same entry in place, and a change of player
    // clears it. So don't hold it beyond either.
    return areTheSame(best.foes, model()->getFoes()) && areStillThere(best.places) ? &best : nullptr;
}

std::optional<Prospect> FormationOrder::recallBest(int formation, const Outlook& outlook) const {
    const Best* const best = findBest(formation);
    return best ? outlook.recall(model()->getBattle(), best->places) : std::nullopt;
}

void FormationOrder::reckonAnew(Outlook& outlook) const {
    // Starts one trial at most in a call: first the advised order, then the first formation whose
    // best has no recalled prospect. If none is lacking, nothing happens.
    if (const Places advised = model()->getAdvisedHere();
        !advised.empty() && !outlook.recall(model()->getBattle(), advised))
        return outlook.tryBesides(model()->getBattle(), advised);
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        const Best* const best = findBest(formation);
        if (best && !recallBest(formation, outlook))
            return outlook.tryBesides(model()->getBattle(), best->places);
    }
}

bool FormationOrder::hasStoodBetter() const {
    const KnownOrder* const better = tried_.getBetter();
    return better && better->places != getPlaces() && areStillThere(better->places);
}

bool FormationOrder::hasLesson() const {
    const Places advised = model()->getAdvisedHere();
    const int formation = model()->getAdvisedFormation();
    // While he looks at a formation that isn't in use, a lesson for the one in use isn't offered.
    // With 0 in use and 2 shown, advice for 0 gives false, and advice for 2 goes on to the
    // comparison of places.
    const bool isShown = formation == getFormation(), isOther = formation != model()->getDefaultId();
    const bool isTried = !model()->getBattle() || taughtAgainst_ == model()->getFoes();
    if (advised.empty() || !isTried || !(isInUse() || isOther)) return false;
    // In the shown formation it is a lesson only if it differs from how he stands, and from the
    // better order that standAsBest would bring back anyway.
    return !isShown ||
           !(advised == getPlaces() || (hasStoodBetter() && advised == tried_.getBetter()->places));
}

bool FormationOrder::hasAdvice() const {
    return hasLesson() || (getHelp() == OrderHints::Where && isFound());
}

void FormationOrder::standAsBest() {
    if (!hasStoodBetter()) return;
    const KnownOrder best = *tried_.getBetter(); // each change is judged anew
    // isInUse is asked before standIn changes the formation: if he was arranging the army's own
    // one, the army changes with it, else it stays a trial.
    standIn(best.formation, best.places, isInUse());
}

void FormationOrder::standAsAdvised() {
    if (!hasAdvice()) return; // as it is now
    const bool isLesson = hasLesson();
    const KnownOrder& found = riddle_.getSolution();
    // Copied before standIn, whose callbacks may lead to a new judgement. A lesson goes before the
    // riddle's solution.
    const Places advised = isLesson ? model()->getAdvisedHere() : found.places;
    const int formation = isLesson ? model()->getAdvisedFormation() : found.formation;
    standIn(formation, advised, true);
}

void FormationOrder::standIn(int formation, const Places& places, bool isForBattle) {
    // Must come before request, which sends the places for whichever formation is shown.
    if (formation >= 0 && formation != getFormation()) choose(formation);
    request(places, false);
    if (isForBattle && !isInUse())
        SFGameSimulator::shared()->sendActionRequest(messages.chooseFormation, getFormation());
    changed_();
}
