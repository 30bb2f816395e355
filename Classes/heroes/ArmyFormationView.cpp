/*
 * Joins the parts of the formation screen and passes on to the others what changes in one.
 * Touches, news of the model and a new outlook lead to updateHeroInfo() or updateFormationHero(),
 * which draw the order in sight again. On that way updateOutlook() compares the order with the
 * last settled one, and a changed order starts the search for a better one. The answers come in
 * through hearOutlook() and hearBetterOrder(). A carried hero changes just the order in sight; the
 * order itself is moved when the finger ends. Outlook and seeker may be absent, and the screen
 * then does without forecast and hints.
 */
#include "Classes/heroes/ArmyFormationView.h"

#include "Classes/heroes/FormationButtons.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GearDresser.h"
#include "Classes/ui/TroopWords.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"

#include <utility>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ArmyFormationView);

namespace {

constexpr float kHeads = 24, kNews = 274, kFormations = 692, kBottom = 21;
constexpr Point kLand{248, 8}, kForecast{400, 506};
constexpr Point kHelp{916, 550}, kHelpInBar{846, 614}; // before a battle all the room is needed

ModelFormation* model() {
    return gameWorld()->getModelFormation();
}

// How it will end nobody can tell him before he has tried it.
bool isVeiled() {
    return model()->getBattle() && model()->getBattle()->veil;
}

// A vacant place becomes -1 and isn't skipped, so that an index still means the same place as in
// getFoes().
ModelFormation::Places theirHeroes() {
    ModelFormation::Places heroes;
    for (const ModelFormation::Foe& foe : model()->getFoes()) heroes.push_back(foe.isThere() ? foe.hero : -1);
    return heroes;
}

} // namespace

bool ArmyFormationView::init() {
    if (!Layer::init()) return false;
    // The order comes first, as the choice of formations and the attack are built around it; the
    // attack takes the outlook, too.
    order_ = FormationOrder::create({this, &ArmyFormationView::updateModel});
    outlook_ = Outlook::create();
    heads_ = ArmyHeadList::create({this, &ArmyFormationView::lookAtHero});
    news_ = FormationNews::create();
    choice_ = FormationChoice::create(order_);
    land_ = Sprite::create();
    grid_ = FormationGrid::create();
    foes_ = FormationFoes::create({this, &ArmyFormationView::updateHeroInfo});
    blows_ = FormationBlows::create();
    attack_ = FormationAttack::create(order_, outlook_);
    help_ = helpButton(1013);
    carrier_ = Carrier::create();
    // Without this the fading in ccTouchMoved() would stop at the carrier and not reach the figure
    // in it.
    carrier_->setCascadeOpacity(true);
    add(this, {
                  {land_, {.at = kLand, .anchor = DownLeft}},
                  {heads_, {{kHeads, kBottom}}},
                  {panel("vr_line.png", {4, 560}), {.at = {270, 20}, .anchor = DownCentre}},
                  {grid_},
                  {foes_},
                  {blows_},
                  {news_, {{kNews, kBottom}}},
                  {choice_, {{kFormations, kBottom}}},
                  {carrier_, {.z = 1}},
                  {attack_, {placeOf(FormationButton::Attack)}},
                  {help_, {kHelp}},
              });
    if (outlook_) {
        outlook_->onTold({this, &ArmyFormationView::hearOutlook});
        add(this, outlook_.get(), {kForecast});
    }
    seeker_ = OrderSeeker::create();
    if (seeker_) add(this, seeker_.get());

    notify_.addObserver(ModelGeneral::kNews, this, &ArmyFormationView::updateModel);
    notify_.addObserver({messages.formations, messages.sciences, messages.buildingChanged}, this,
                        &ArmyFormationView::updateModel);
    notify_.addObserver(messages.lineUp, this, &ArmyFormationView::receiveFormation);
    notify_.addObserver(messages.chooseFormation, this, &ArmyFormationView::receiveDefault);
    notify_.addObserver(messages.formationChanged, this, &ArmyFormationView::formation_update);
    notify_.addObserver(LocalMessage::Tutor, this, &ArmyFormationView::cmd_handder);
    notify_.attention(".playerInfo.sn", this, &ArmyFormationView::updateModel); // who fill the ranks
    notify_.attention(ModelFormation::kAdvised, this, &ArmyFormationView::updateModel);
    notify_.attention(ModelFormation::kFoes, this, &ArmyFormationView::showTheirLine);
    setTouchEnabled(true);
    return true;
}

void ArmyFormationView::onEnter() {
    Layer::onEnter();
    FlyWordView::turnPage(); // words would lie over the places
    // Shows everything anew, which makes up for the news that updateModel() has passed over while
    // the layer wasn't running.
    showTheirLine();
    hooks::GuideMgr::triggerGuideEvent(lesson::FormationOpened);
}

void ArmyFormationView::onExit() {
    // Draws the field once more from the model's battle and foes, so it comes before turnAway().
    letGo();
    if (seeker_) seeker_->forget(); // he may come back to another foe
    model()->turnAway();
    Layer::onExit();
}

// --- what it shows

void ArmyFormationView::showTheirLine() {
    const ModelFormation::Battle& battle = model()->getBattle();
    const std::string land = formatString("lineup_%d.webp", battle ? battle->background : 0);
    const Ref<Sprite> shown = Sprite::create(land, "lineup_0.webp");
    // The land is changed just when its picture differs. The new sprite is added after the grid
    // and the foes, so it needs z -1 to lie beneath them.
    if (shown->getTexture() != land_->getTexture()) {
        land_->removeFromParent();
        land_ = shown;
        add(this, land_.get(), {.at = kLand, .anchor = DownLeft, .z = -1});
    }
    // Compared before faced_ is overwritten: news of the same line doesn't begin the account of
    // changes anew.
    if (faced_ != model()->getFoes()) change_.begin();
    faced_ = model()->getFoes();
    foes_->show(faced_);
    help_->setPosition(model()->hasFoes() ? kHelpInBar : kHelp);
    updateModel();
    // updateOutlook() seeks when the order has changed. Against other foes the same order needs a
    // new search as well, so it is started here.
    seekBetterOrder();
}

void ArmyFormationView::updateModel() {
    if (!isRunning()) return;
    heads_->updateHeadList();
    // Comes before updateHeroInfo(), as it may clear hasAsked_ and choose another hero, on which
    // the words depend.
    hearHint();
    updateHeroInfo();
}

void ArmyFormationView::choose(int heroId) {
    heads_->setCrtHeroId(heroId);
    updateHeroInfo();
}

void ArmyFormationView::lookAtHero() {
    foes_->forget();
    hasAsked_ = true;
    updateHeroInfo();
}

// A hint counts for the very order for which it was sought: once a move has changed settled_,
// hints_.places no longer equals it, and the hint is silent until a search answers for the new
// order.
bool ArmyFormationView::isHinted() const {
    const bool isOfUse = order_->hasAdvice() || order_->canBeHelped(); // he may know something as good by now
    return !carrier_->isInTheAir() && order_->getHelp() && isOfUse && hints_.places == settled_;
}

// What decides the battle, or the last hint for which he has asked.
const Reason& ArmyFormationView::getReason() const {
    // Help is counted from 1 and the reasons from 0: with getHelp() at 2 he reads reasons[1].
    // isHinted() rules out 0. Otherwise outlook_ is read, so whoever calls this must know that
    // there is one.
    return isHinted() ? hints_.reasons[size_t(order_->getHelp() - 1)] : outlook_->getReason();
}

std::string ArmyFormationView::tellAboutBattle() const {
    const bool isProud = !carrier_->isInTheAir() && order_->hasSolved(), isBeyond = isBeyondOrders();
    const std::string home = isBeyond ? "" : order_->tellOfHome(), // who stands there would be no help
        name = order_->isInUse() || isHinted()
                   ? ""
                   : formations::scienceOf(order_->getFormation()).getName() + ": ";
    std::string praise;
    if (isProud) praise = text("ArmyFormationView_Solved") + " ";
    if (isProud && order_->hasSolvedAtOnce()) praise += text("ArmyFormationView_SolvedAtOnce") + " ";
    return note_ + name + home + (home.empty() ? "" : " ") + praise + getReason().words +
           (isBeyond ? " " + text("ArmyFormationView_NotTheOrder") : "");
}

// Where a battle would go badly, and no hint is to be had. Missing men he reads of below.
bool ArmyFormationView::isBeyondOrders() const {
    constexpr int kFair = 3; // stars
    // unrivalled_ is set to settled_ when a search comes back without a better order, and cleared
    // when the next one is due, so this verdict waits for the answer.
    const bool isSought = order_->isInUse() && !carrier_->isInTheAir() && unrivalled_ == settled_;
    return isSought && !order_->hasStoodBetter() && !order_->hasAdvice() && !outlook_->countMissing() &&
           outlook_->getProspect().stars <= kFair;
}

// Whoever asks for one wants to read it, whatever he has looked at.
void ArmyFormationView::hearHint() {
    // helped_ takes the new count in either case. From 0 to 1 is a new hint and goes on; a fall
    // back to 0 is just noted, so that the next 1 is new again.
    if (std::exchange(helped_, order_->getHelp()) >= order_->getHelp()) return;
    hasAsked_ = false;
    foes_->forget();
    chooseWhoDecides();
}

// Of both sides he reads the same: who it is and whom he strikes, and how he will fare where that is known.
std::string ArmyFormationView::tellAbout(int heroId) const {
    const Places places = getPlacesInSight();
    // For a hero who isn't in the order this is places.size(), and he gets the words about himself
    // without any about the battle.
    const auto place = size_t(std::ranges::find(places, heroId) - places.begin());
    const std::string words = troops::tell(heroId, countMen(heroId));
    return place < places.size() ? words + tellOfBattle(Outlook::Own, int(place),
                                                        troops::tellOfBlow(heroId, int(place), theirHeroes()))
                                 : words;
}

std::string ArmyFormationView::tellAboutFoe(int place) const {
    const ModelFormation::Foe& foe = model()->getFoes()[size_t(place)];
    return troops::tell(foe.hero, foe.soldiers) +
           tellOfBattle(Outlook::Foes, place, troops::tellOfBlow(foe.hero, place, getPlacesInSight(), false));
}

std::string ArmyFormationView::tellOfBattle(Outlook::Side side, int place, const std::string& blow) const {
    const bool isKnown = outlook_ && outlook_->isKnown();
    // The blow is worked out by the callers from the places alone, and serves as long as the
    // outlook isn't known.
    const std::string words = isKnown ? outlook_->getStory(side, place) : blow;
    return words.empty() ? "" : " " + words;
}

// Whom he would lead there. To a duel for honour all come with full ranks; and of who stays at home the list
// says how many he could lead, too.
int ArmyFormationView::countMen(int heroId) const {
    const Places places = getPlacesInSight();
    const auto place = size_t(std::ranges::find(places, heroId) - places.begin());
    return place < places.size() && !comesInFullRanks()
               ? model()->getMen(places)[place]
               : gameWorld()->getModelGeneral()->getActiveHero(heroId).getSoldierNumMaxByCaclulateAtts();
}

bool ArmyFormationView::comesInFullRanks() const {
    // False while the outlook isn't known; countMen() then goes by the men that the model gives
    // for the order.
    return outlook_ && outlook_->isKnown() && !outlook_->countMissing();
}

void ArmyFormationView::updateHeroInfo() {
    // Goes first, since it renews the outlook and may clear note_, from which the words below are
    // made. Then a chosen foe goes before the battle, the battle before the rival's words, and the
    // hero comes last; hasAsked_ passes over the two in the middle.
    updateFormationHero();
    const int foe = foes_->getChosen(), chosen = heads_->getCrtHeroId();
    const bool isKnown = outlook_ && outlook_->isKnown();
    if (foe >= 0) {
        news_->showFoe(tellAboutFoe(foe));
    } else if (isKnown && !hasAsked_) {
        const bool isAdvice = isHinted(); // he would take what he has changed for what it brings
        news_->showBattle(isAdvice ? FormationChange::News() : change_.tell(getPlacesInSight(), *outlook_),
                          tellAboutBattle(),
                          order_->isInUse() ? outlook_->countMissing() : 0); // whom a call would fill up
    } else if (!hasAsked_ && isVeiled()) {
        news_->showFoe(gameWorld()->getModelWarpath()->getRivalRaw().getWords() + " " +
                       GearDresser::tellWhoLacks()); // all to go by
    } else {
        news_->showHero(chosen, model()->hasFoes() && chosen >= 0 ? tellAbout(chosen) : "");
    }
}

ArmyFormationView::Places ArmyFormationView::getPlacesInSight() const {
    // With from_ at 2 and landing_ at 5 the order is shown as if he had been dropped on 5, while
    // order_ keeps him on 2. With landing_ below 0 the order is shown as it stands.
    return carrier_->isInTheAir() && landing_ >= 0
               ? order_->getPlacesAfter(from_, carrier_->getThing(), landing_)
               : order_->getPlaces();
}

void ArmyFormationView::updateFormationHero() {
    const int formation = order_->getFormation();
    heads_->showWhoStands(getPlacesInSight(), comesInFullRanks());
    // A chosen foe takes the mark from the hero, so one of them has it at a time. The grid is
    // filled before updateOutlook(), which hands it to change_.settle(); fates and blows follow,
    // as they read the renewed outlook.
    grid_->show({.formation = formation,
                 .level = formations::levelOf(formation),
                 .places = getPlacesInSight(),
                 .isFacing = model()->hasFoes(),
                 .chosen = foes_->getChosen() < 0 ? heads_->getCrtHeroId() : -1,
                 .lifted = carrier_->isInTheAir() ? carrier_->getThing() : -1});
    updateOutlook();
    showFates();
    showBlows();
    attack_->update();
    choice_->show(getRule(), outlook_.get());
}

// What he reads below a formation while nobody stands opposite.
std::string ArmyFormationView::getRule() const {
    if (const std::string home = order_->tellOfHome(); !home.empty()) return home;
    const int asked = hasAsked_ ? heads_->getCrtHeroId() : -1;
    if (asked >= 0) return troops::tell(asked, countMen(asked));
    const std::string gear = GearDresser::tellWhoLacks();
    return gear.empty() ? text("ArmyFormationView_Rule") : gear;
}

// --- how it would go

void ArmyFormationView::updateOutlook() {
    if (!outlook_) return;
    const Places places = order_->getPlaces();
    const bool isInTheAir = carrier_->isInTheAir();
    // formation_ takes the new value within the comparison. It starts at -1, so the first call
    // counts as another formation.
    const bool isOther = std::exchange(formation_, order_->getFormation()) != order_->getFormation();
    if (isOther || places != settled_) note_.clear();
    if (!isInTheAir && (isOther || places != settled_)) {
        // If A was settled and he makes it B, settled_ becomes B and before_ A. Later calls find B
        // equal to settled_ and leave A where it is. In the air nothing shifts, as the order
        // itself hasn't been moved yet.
        before_ = std::exchange(settled_, places);
        if (isOther) { // he only looks at it, and has moved nobody
            before_.clear();
            hints_ = {};
        }
        seekBetterOrder();
    }
    // In the air the order in sight goes with the one that still stands, otherwise with the one
    // before the last move.
    outlook_->show(model()->getBattle(), getPlacesInSight(), isInTheAir ? places : before_);
    // An order that is in the air, unknown or inexact isn't judged, so a place that the finger
    // merely passes over leaves no trace in order_ or change_.
    if (isInTheAir || !outlook_->isKnown() || !outlook_->isExact()) return;
    order_->judge(*outlook_);
    order_->reckonAnew(*outlook_);
    change_.settle(settled_, *outlook_, *grid_, *foes_);
}

void ArmyFormationView::hearOutlook() {
    // The hero is chosen first, so that the marks and arrows drawn next are his.
    chooseWhoDecides();
    updateHeroInfo();
}

void ArmyFormationView::showFates() {
    const auto fatesOf = [this](Outlook::Side side) -> std::function<Fate(int)> {
        // An empty function stands for fates that aren't known. The other one reads outlook_ when
        // it is called and holds no copy of the fates.
        if (!outlook_ || !outlook_->isKnown()) return {};
        return [this, side](int place) { return outlook_->getFate(side, place); };
    };
    grid_->showFates(fatesOf(Outlook::Own));
    foes_->showFates(fatesOf(Outlook::Foes));
}

void ArmyFormationView::showBlows() {
    const Places places = getPlacesInSight();
    const int foe = foes_->getChosen();
    const auto stands = std::ranges::find(places, heads_->getCrtHeroId());
    // A free place holds a number below 0, so without the first test a chosen id below 0 could be
    // found there.
    const bool isAny = heads_->getCrtHeroId() >= 0 && stands != places.end();
    const int place = foe >= 0 ? foe : isAny ? int(stands - places.begin()) : -1;
    const bool isNamed = outlook_ && place >= 0;
    blows_->show({.own = places,
                  .foes = model()->getFoes(),
                  .side = foe < 0 ? FormationTroop::Own : FormationTroop::Foe,
                  .place = place,
                  .named = isNamed ? outlook_->getOpponents(foe < 0 ? Outlook::Own : Outlook::Foes, place)
                                   : std::vector<int>()});
}

// The list marks whom the words are about; a carried hero only until he has landed.
void ArmyFormationView::chooseWhoDecides() {
    // getReason() may read outlook_, so that is tested first. Just the mark in the list is set
    // here; the callers draw the rest afterwards.
    if (!outlook_ || hasAsked_ || carrier_->isHolding()) return;
    if (const int hero = getReason().hero; hero >= 0) heads_->setCrtHeroId(hero);
}

void ArmyFormationView::seekBetterOrder() {
    // Cleared even when no search follows, since the old verdict may belong to another order or to
    // other foes.
    unrivalled_.clear();
    if (seeker_ && !order_->hasAdvice())
        seeker_->seek(model()->getBattle(), order_->getPlacesInUse(),
                      {order_->getFormation(), order_->getPlaces()},
                      {this, &ArmyFormationView::hearBetterOrder});
}

void ArmyFormationView::hearBetterOrder() {
    if (!seeker_->hasFound()) {
        // To find nothing isn't enough: where the seeker's prospect is seen above the one shown,
        // the order isn't called unrivalled.
        if (!seeker_->getProspect().isSeenAbove(outlook_->getProspect())) unrivalled_ = settled_;
        return updateHeroInfo();
    }
    // The hints are kept with the order for which they were sought, as isHinted() compares it. The
    // last argument of offer() says whether the first hint would tell him just what he reads
    // already.
    hints_ = {settled_, seeker_->getHints()};
    order_->offer({seeker_->getFormation(), seeker_->getPlaces(), seeker_->getProspect()},
                  hints_.reasons[0].words == outlook_->getReason().words);
    updateHeroInfo();
}

// --- what others say

void ArmyFormationView::receiveFormation(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    updateModel();
}

void ArmyFormationView::receiveDefault(SFActionEvent* event) {
    FlyWordView::showFlyWord(event);
    const int formation = json::integer(event->getArgument(1));
    // Formations are numbered from 0 and their texts from 1: formation 0 takes
    // ArmyFormationView_Formation1. With another status than 0, or a number outside the range, no
    // such words are told.
    if (event->getStatus() == 0 && formation >= 0 && formation < ModelFormation::COUNT) {
        const std::string words = text(formatString("ArmyFormationView_Formation%d", formation + 1));
        if (model()->hasFoes())
            note_ = words + " "; // a toast would hide those who stand there
        else
            FlyWordView::showFlyWord(words);
    }
    updateModel();
}

void ArmyFormationView::formation_update() {
    constexpr int kHero = 14; // of the tutorial
    if (isRunning() && model()->doesFight(kHero)) hooks::GuideMgr::triggerGuideEvent(lesson::Placed);
    updateModel();
}

void ArmyFormationView::cmd_handder(SFActionEvent* event) {
    constexpr int kHero = 26;
    if (json::integer(event->getArgument(0)) == TutorOrder::ShowHero) choose(kHero);
}

// --- carrying heroes

void ArmyFormationView::registerWithTouchDispatcher() {
    touches().addList(this, kWidgetPriority, 3, false);
}

bool ArmyFormationView::ccTouchBegan(Touch* touch) {
    if (carrier_->getState() == Carrier::Carrying) return true; // a second finger does nothing meanwhile
    if (carrier_->isHolding() || model()->isNew()) return false;
    // Cleared before getLanding(), which falls back on from_: a place left from an earlier touch
    // would pass for the one under the finger. So what comes back here is an open place or -1.
    from_ = -1;
    from_ = getLanding(touch);
    const int hero = from_ >= 0 ? order_->getPlaces()[size_t(from_)] : heads_->getHeroUnder(touch);
    tapped_ = hero < 0 ? from_ : -1;
    if (tapped_ >= 0) return true;
    if (!carrier_->take(touch, hero)) return false;
    // Taking up a hero ends the bar on whoever was sent home, see sendTo().
    sentHome_ = -1;
    FlyWordView::turnPage();
    if (from_ >= 0) choose(hero);
    return true;
}

// Where he would stand if he was let go there. Whoever sends him at a foe, beside a place of the battlefield
// or to one that isn't open doesn't mean to take him out.
int ArmyFormationView::getLanding(const Touch* touch) const {
    // For a hero from place 4, a closed place gives 4 and he stays, as does bare land when there
    // are foes; off the field gives -1, and he leaves. For one from the list from_ is -1, so the
    // same spots give -1 and he stays out.
    const int place = grid_->getPlaceUnder(touch);
    const bool isOnField = model()->hasFoes() && land_->getWorldBox().contains(touch->getLocation());
    if (place < 0 && isOnField) return from_;
    return place < 0 || formations::isOpen(order_->getFormation(), place) ? place : from_;
}

void ArmyFormationView::ccTouchMoved(Touch* touch) {
    if (carrier_->isPulledOut(touch, from_ < 0 ? heads_.get() : nullptr, heads_->isLong())) lift(touch);
    if (!carrier_->isHeldBy(touch) || !carrier_->isInTheAir()) return;
    carrier_->setPosition(toLocal(touch));
    const int place = getLanding(touch);
    // landing_ is set before the drawing, because getPlacesInSight() reads it; moves within one
    // place draw nothing anew. Words about the hero change at once, those about the battle when
    // hearOutlook() is called.
    if (std::exchange(landing_, place) != place) hasAsked_ ? updateHeroInfo() : updateFormationHero();
    grid_->setLanding(place);
    carrier_->setOpacity(place >= 0 || from_ < 0 ? 255 : 130); // he would leave the formation
}

void ArmyFormationView::lift(const Touch* touch) {
    const int hero = carrier_->getThing();
    // Without a figure in the grid or a head in the list he starts from under the finger.
    const Node* const source = from_ >= 0 ? grid_->getTroop(hero) : heads_->getHead(hero);
    const Point finger = toLocal(touch);
    if (model()->isFacing()) hasAsked_ = isVeiled(); // else the order is spoken of now
    carrier_->lift(hero, TroopFigure::create(hero, TroopFigure::Own),
                   source ? toLocal(source->getWorldBox().centre()) : finger, finger);
    // Comes after the lift, so that the grid already shows him as lifted.
    choose(hero);
}

// Whom he has chosen goes to the free place that he taps. But whoever taps on after he has taken a hero out
// doesn't want him back.
void ArmyFormationView::sendTo(int place) {
    const int hero = heads_->getCrtHeroId();
    // When hero 26 has been taken out he is still the chosen one, but sentHome_ is 26 too, and a
    // tap on a free place doesn't move him. Once a hero is taken up again, sentHome_ is -1 and the
    // tap works.
    if (hero >= 0 && hero != sentHome_) order_->move(-1, hero, place);
    updateFormationHero();
}

void ArmyFormationView::ccTouchEnded(Touch* touch) {
    if (const int place = std::exchange(tapped_, -1); place >= 0) {
        // With from_ at -1 getLanding() can't fall back on a place, so the tap counts just when
        // the finger ends on the place where it began.
        from_ = -1;
        return getLanding(touch) == place ? sendTo(place) : void();
    }
    if (!carrier_->isHeldBy(touch)) return;
    const int hero = carrier_->getThing();
    const Carrier::End end = carrier_->finish(touch);
    // A double tap is treated like a drop outside: with from_ at 3 it makes move(3, hero, -1), and
    // he is taken out.
    const int place = end == Carrier::TappedTwice ? -1 : getLanding(touch);
    if (end == Carrier::Dropped || end == Carrier::TappedTwice) {
        order_->move(from_, hero, place);
        if (place < 0 && from_ >= 0) sentHome_ = hero;
    }
    if (end == Carrier::Tapped && from_ >= 0) lookAtHero();
    letGo();
}

void ArmyFormationView::ccTouchCancelled(Touch* touch) {
    // No move() is made here, so a cancelled carry leaves the order as it was.
    if (carrier_->isHeldBy(touch)) letGo();
}

// He glides to where he stands now, or is gone.
void ArmyFormationView::letGo() {
    landing_ = -1;
    grid_->setLanding(-1);
    // The glide needs the carried hero and his position, so it starts before carrier_->letGo().
    // After that nobody is in the air, and updateFormationHero() can settle the new order and have
    // it judged.
    if (carrier_->isInTheAir())
        grid_->drop(carrier_->getThing(), grid_->toLocal(toWorld(carrier_->getPosition())), Carrier::kScale);
    carrier_->letGo();
    chooseWhoDecides();
    updateFormationHero();
}
