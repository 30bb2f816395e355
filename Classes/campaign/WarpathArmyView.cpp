/*
 * Shows one army of a campaign map and lets the player attack it, open a raid against it, or look
 * for ways to do better. init subscribes to messages and makes the helpers; setInfo then names the
 * army and builds the parts. From then on server messages, the scout and the alarms lead back into
 * updateCondition, updateFire and updateHelp, which rewrite the texts and decide which buttons
 * burn or appear. The forecast lives in ahead_, and nearly every decision reads it. A host of type
 * kLegion takes its own branch throughout: it has no forecast, its attack button leads to a raid,
 * and its texts follow the hour.
 */
#include "Classes/campaign/WarpathArmyView.h"

#include "Classes/advice/FreeOrder.h"
#include "Classes/advice/KnownSteps.h"
#include "Classes/advice/TenMen.h"
#include "Classes/campaign/WarpathRaidersView.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/models/NextOrders.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/HopelessBattle.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/RecruitQuestion.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/TroopFigure.h"
#include "Classes/ui/WhyNot.h"
#include "engine/system/settings.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RaidRules.h"
#include "rules/RankGaps.h"
#include "rules/ScienceRules.h"
#include "rules/battle/FightTrials.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kForm{860, 560};
constexpr float kButtons = 76;  // their middle line
constexpr Size kWords{310, 38}; // two lines between them
// The help button and the training button share this place. updateHelp and offerTraining see to it
// that only one of them stands there at a time.
constexpr Point kBesideWords{612, 418};
constexpr int kWindows = 10; // z
constexpr int kWarning = 12; // a tag
constexpr int kHard = 8;     // won of ten: another order may bring more

// The formation in which studies open a place for one more hero for the least merit; -1 where he can't pay
// the first of them yet, or can soon do without.
int findPlaceToStudy() {
    // Walks over all formations and keeps the cheapest. One is passed over if it isn't offered,
    // has no further opening, would give no more places than the lord's own has now, gets the
    // level together with the hall, or can't be studied yet.
    const ModelFormation* const all = gameWorld()->getModelFormation();
    const int own = all->getDefaultId();
    std::pair<int64_t, bool> least;
    int best = -1;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        const auto next = formations::findNextOpening(formation);
        if (!all->isOffered(formation) || !next || next->places <= formations::countPlaces(own) ||
            formations::comesWithHall(formation, next->level) ||
            !canStudy(ModelFormation::REFERENCE_SCIENCE_ID[formation]))
            continue;
        // Pairs compare merit first and the flag second. At equal merit his own formation wins,
        // since (500, false) is less than (500, true); between two others at the same price the
        // one found first stays, because an equal price is skipped.
        const std::pair price(formations::getMeritFor(formation, next->level), formation != own);
        if (best >= 0 && price >= least) continue;
        best = formation;
        least = price;
    }
    return best;
}

std::string tellOfMerit(int amount) {
    return "+" + Reward{Reward::Merit, amount}.inWords();
}

} // namespace

// Only what doesn't depend on the army is made here. The labels and buttons come with setInfo, so
// a message that arrives in between finds condition_ empty, and the handlers must bear that.
bool WarpathArmyView::init() {
    if (!initWH(kForm.width, kForm.height)) return false;
    add(getContainer(), Scenery::create("place_war.webp"));
    frames().loadSheet("attack_animation.plist");
    frames().loadSheet("cjImage.plist");
    notify_.addObserver(messages.campaignMap, this, &WarpathArmyView::hearOfMap,   //
                        messages.armyRecords, this, &WarpathArmyView::showRecords, //
                        LocalMessage::Tutor, this, &WarpathArmyView::cmd_handder);
    notify_.attention(".playerInfo.jl", this, &WarpathArmyView::updateCondition);
    ahead_ = BattleAhead::create();
    ahead_->seekAdvice({this, &WarpathArmyView::hearScout});
    addChild(ahead_.get());
    dresser_ = GearDresser::create({this, &WarpathArmyView::lookAnew});
    addChild(dresser_.get());
    hooks::GuideMgr::triggerGuideEvent(lesson::ArmyOpened);
    return true;
}

// Looks the row up anew at each call, so it is right only once setInfo has stored map_ and army_.
// For an unknown army the row comes back with another id, which is how setInfo notices it.
const ModelWarpathArmyRaw& WarpathArmyView::getArmy() const {
    return gameWorld()->getModelWarpath()->getWarpathRaw(map_).getArmyRawList().get(army_);
}

// The order matters: getArmy needs map_ and army_, and updateCondition needs condition_ from
// addField, stars_ from addReward, and attack_ and fire_ from addButtons. Whoever adds a part that
// updateCondition touches must create it before that call.
void WarpathArmyView::setInfo(int map, int army) {
    constexpr const char* kTypes[] = {"WarpathArmyView_Ordinary", "WarpathArmyView_Elite",
                                      "WarpathArmyView_ChiefCommander", "WarpathArmyView_Legion"};
    map_ = map;
    army_ = army;
    const ModelWarpathArmyRaw& row = getArmy();
    if (row.getId() != army) return closeCCWinForm(); // no map has it
    // The type is held between 0 and kLegion, so that a type beyond the table takes the nearest
    // name instead of reading outside it.
    getForm()->setTitle(formatString("%s (%s)", row.getName(),
                                     text(kTypes[std::clamp(row.getType(), 0, int(campaign::kLegion))])));

    const int kingdom = std::clamp(player()->getKindomId(), 0, 2);
    add(getContainer(), picture(formatString("guide_head_%d.png", kingdom)), {{100, 418}});
    add(getContainer(), panel("scale1.png", {500, 120}), {{430, 418}});
    addCommander();
    showWords("");
    addField();
    addReward();
    addButtons();
    updateCondition();
    // No question is asked about a legion. For the others the question is handed to ahead_ with
    // the id copied into it, so it doesn't lean on this window's fields.
    if (row.getType() == campaign::kLegion) return;
    ahead_->askBy([=] { ModelWarpath::askAbout(army); });
}

// Face to face with the adviser, on the other side of his words.
void WarpathArmyView::addCommander() {
    constexpr float kSide = 100, kName = 24;
    const ModelWarpathArmyRaw& army = getArmy();
    // Commanders and higher types show their leader; a lesser army shows its first captain. The
    // test for an empty list also guards the front() below, so an army without captains falls back
    // to its leader.
    const bool isNamed = army.getType() >= campaign::kCommander || army.getCaptains().empty();
    const ModelHeroRaw& leader = gameWorld()->getModelGeneral()->getHeroRaw(
        isNamed ? army.getLeaderGeneralRawId() : army.getCaptains().front());
    Node* const portrait = picture(TarroShare::getGeneralHeadImage(leader.getHeadId()));
    portrait->setScale(kSide / portrait->getContentSize().width);
    // The name's middle lies at 430 - (100 + 24) / 2 = 368, so its plate, 24 high, touches the
    // lower edge of a square portrait. The level stands 24 higher, at 392, over the foot of the
    // picture.
    const Point face{758, 430}, name = face - Point{0, (kSide + kName) / 2}, level = name + Point{0, kName};
    const Style kLevel{.size = "size8", .colour = "white_1", .outline = "color_black"};
    add(getContainer(),
        {{portrait, {face}},
         {label(TarroShare::getLevelName(army.getLevel()), kLevel), {.at = level, .anchor = Centre}},
         {panel("choujiang_scale.webp", {124, kName}), {name}},
         {fitWidth(label(leader.getName(), {.size = "size16px", .colour = "yellow_2"}), 116), {name}}});
}

// His chances, and beside them whom he would meet there.
void WarpathArmyView::addField() {
    // Makes condition_ and ranks_ for both kinds of army but places them differently. A legion
    // gets a board of text on the left and four figures on its land; the others get the forecast
    // on the left and the two lines between the buttons.
    constexpr Size kLand{512, 158};
    constexpr Point kLeft{170, 273}, kRight{564, 273};
    constexpr float kEdge = 5;
    const ModelWarpathArmyRaw& army = getArmy();
    FoeKinds* const foes = FoeKinds::create({kLand.width - 2 * kEdge, kLand.height - 2 * kEdge});
    ahead_->showIn(foes);
    add(getContainer(), {{panel("scale2.png", kLand), {kRight}}, {foes, {.at = kRight, .anchor = Centre}}});
    condition_ = label("", {.colour = "gold"});
    ranks_ = label("");
    if (army.getType() == campaign::kLegion) { // nobody has counted them
        constexpr Point kOneToNext{62, 10};
        const Cloth cloth = clothOfChapter(map_);
        foes->showLand(campaign::getBattlefield(army_));
        // The four stand on a slanting line around the middle of the land: the first at 564 + 1.5
        // * 62 = 657 and 273 + 15 = 288, the last at 471 and 258.
        for (const float place : {1.5f, 0.5f, -0.5f, -1.5f})
            add(getContainer(), TroopFigure::create(army.getLeaderGeneralRawId(), TroopFigure::Foe, cloth),
                {kRight + kOneToNext * place});
        condition_->setBox({Outlook::kBoard.width - 30, 0});
        add(getContainer(),
            {{panel("scale2.png", Outlook::kBoard), {kLeft}}, {condition_, {.at = kLeft, .anchor = Centre}}});
        return;
    }
    const Size room{kWords.width + 20, 2 * kWords.height + 12};
    const Point middle{510, kButtons - 4};
    add(getContainer(), {{panel("choujiang_scale.webp", room), {middle}},
                         {column({condition_, ranks_}), {.at = middle, .anchor = Centre}}});
    // An item without a picture that lies over the two lines and makes them a button. It stays
    // hidden until showRanks finds something that a tap could mend.
    calls_ = MenuItem::create({this, &WarpathArmyView::callMen});
    calls_->setContentSize(room);
    calls_->setVisible(false);
    add(getContainer(), calls_.get(), {.at = middle, .anchor = Centre});
    giveName(calls_, "call men");
    ahead_->onTold({this, &WarpathArmyView::updateFire});
    // There may be no forecast to show, and then the left side stays empty.
    if (Node* const forecast = ahead_->createForecast()) add(getContainer(), forecast, {kLeft});
}

// --- what the scout has seen

void WarpathArmyView::hearOfMap(SFActionEvent* event) {
    // Comes before the check of the map, and before the waiting attack below, because it settles
    // whether attack_ is enabled.
    updateCondition();
    if (json::integer(event->getArgument(0)) != map_) return;
    // Makes up for an attack that was ordered while the button was still disabled. The exchange
    // clears the wish at the first news of this map, so it is tried once and can't go off again
    // with later news.
    if (std::exchange(isEager_, false) && attack_) attack_->activate();
    const Json::Value &known = event->getArgument(1), &battle = json::member(known, "battle");
    if (!condition_ || !known.isObject()) return;
    if (!known.isMember("battle")) { // nobody here tells more
        // Without a battle there is no chance to judge by, so the fire may burn regardless of it,
        // as long as the button is enabled and he has orders left.
        isAdvisable_ = true;
        updateFire();
        return showWords("");
    }
    // News of a battle with another army of the same map is dropped here, or its chances would
    // appear under this army's name.
    if (json::integer(battle, "about") != army_) return;
    // ahead_ must hear the battle first: the condition reads the men left from it, the ranks read
    // the veil, and the words take its advice.
    ahead_->hear(battle);
    updateCondition();
    showRanks(json::member(json::member(battle, "aad"), "trd"));
    showWords(ahead_->getAdvice());
}

void WarpathArmyView::findRoom() {
    constexpr int kMostPlaces = 5; // of any formation
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const int heroes = int(gameWorld()->getModelGeneral()->getActiveList().size());
    room_ = None;
    // Nothing is to be gained when all heroes already march or the formation holds five. With 3
    // heroes, 3 in their places are enough; with 7 heroes and 4 placed the search goes on.
    if (formation->getHeroNum() >= std::min(heroes, kMostPlaces)) return;
    roomy_ = formations::findRoomiest();
    // A roomier formation that he already has comes before one to study. roomy_ means something
    // only while room_ isn't None; a search without success leaves -1 in it.
    if (roomy_ != formation->getDefaultId())
        room_ = Open;
    else if ((roomy_ = findPlaceToStudy()) >= 0)
        room_ = AfterStudy;
}

// May only be asked while room_ is Open or AfterStudy. The next opening is read without a check
// because findPlaceToStudy picks only formations that have one.
std::string WarpathArmyView::tellOfRoom() const {
    const std::string& name = formations::scienceOf(roomy_).getName();
    return room_ == Open
               ? text("WarpathArmyView_OtherFormation", name, formations::countPlaces(roomy_))
               : text("WarpathArmyView_PlaceToStudy", name, formations::findNextOpening(roomy_)->level);
}

void WarpathArmyView::showRanks(const Json::Value& troops) {
    RankGaps gaps;
    int64_t most = 0, waiting = player()->getSoldier();
    for (const auto& troop : json::list<Json::Value>(troops)) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->findHero(json::integer(troop, "gid"));
        most += json::integer(troop, "smn");
        gaps.add(json::integer(troop, "scn"), json::integer(troop, "smn"));
        // Takes from the waiting men what each troop would have in the battle beyond what its hero
        // holds now. With 1000 waiting, a troop of 300 whose hero holds 200 leaves 900. A hero who
        // isn't found counts as holding none.
        waiting -= json::integer(troop, "scn") - (hero ? hero->getSoldierNum() : 0);
    }
    waiting = std::max<int64_t>(waiting, 0);
    constexpr int kFew = 4; // a part of the army: so many fall soon
    const int missing = gameWorld()->getModelFormation()->countMissingHeroes();
    // Thin also means that fewer men wait than a quarter of what the troops can hold: if they can
    // hold 2000, then 499 waiting is thin and 500 is not.
    const bool areGaps = missing || gaps.count(), isThin = areGaps || waiting < most / kFew;
    findRoom();
    const bool isVeiled = ahead_->getBattle() && ahead_->getBattle()->veil; // else his chances tell
    const std::string gear = areGaps || !isVeiled ? "" : GearDresser::tellWhoLacks();
    lacksGear_ = !gear.empty();
    // Only the first reason that applies is told, the most pressing first: missing heroes, gaps in
    // the ranks, gear, room for another hero, and last the few who wait. callMen follows the same
    // order, so keep the two in step.
    setWords(ranks_,
             missing        ? text("WarpathArmyView_Missing", missing)
             : gaps.count() ? text("WarpathArmyView_Gaps", gaps.count())
             : lacksGear_   ? gear
             : room_        ? tellOfRoom()
             : !isThin      ? "" // all is well
             : waiting      ? text("WarpathArmyView_FewWait", waiting)
                            : text("WarpathArmyView_NoneWait"),
             kWords);
    if (areGaps) room_ = None; // a tap leads to what he reads
    // While heroes are missing the lines can't be tapped: room_ has just been cleared, and gear
    // isn't looked at when there are gaps.
    calls_->setVisible((isThin && !missing) || room_ || lacksGear_);
    ranks_->setColor(SFFontManager::shared()->getFontColor(areGaps ? "red_2" : "yellow_2"));
}

// Does what the line under the finger speaks of. For gear it first tries to dress all, and offers
// an exchange only if that did nothing; if neither helps, the tap goes on to the next way. The
// marching men are the last resort.
void WarpathArmyView::callMen() {
    if (lacksGear_ && (dresser_->dressAll() || dresser_->offerExchange())) return;
    if (room_ == Open) return openFormation();
    if (room_ == AfterStudy)
        return hooks::WarpathStrongView::follow(Remedy::Formation,
                                                ModelFormation::REFERENCE_SCIENCE_ID[roomy_]);
    ActiveOption::openOver("MarchingMenView", SceneOrder::OverWindows);
}

void WarpathArmyView::lookAnew() {
    ModelWarpath::askAbout(army_);
}

// The training is offered last, because updateFire may set or remove the help button, which has
// the first claim to the place. It is called here as well since updateHelp often returns before it
// gets that far.
void WarpathArmyView::hearScout() {
    showWords(ahead_->getAdvice());
    updateFire();
    offerTraining();
}

// What he would get for the silver of its next level.
std::string WarpathArmyView::tellOfFear() const {
    const int feared = getArmy().getFears(), foes = getArmy().getLevel();
    ModelMainCastle* const castle = gameWorld()->getModelMainCastle();
    const int level = castle->getBuilding(feared).getLv();
    const auto gainAt = [=](int level) {
        const auto [damage, reduction, skill] = Fear{feared, level, foes}.getGain();
        return damage + reduction + skill;
    };
    // Looks for the first level, up to the army's own, at which the gain changes. At level 10
    // against 15, if 11 gives the same as 10 but 12 doesn't, next is 12 and the text says from
    // where it counts. If nothing changes up to 15, or his building is already that high, next
    // passes 15 and a general sentence is used.
    int next = level + 1;
    while (next <= foes && gainAt(next) == gainAt(level)) ++next; // a poor one doesn't tell yet
    if (next > foes) return text("WarpathArmyView_Fears", castle->getBuildingRaw(feared).getName());
    const char* const words = feared == buildings::Barracks  ? "WarpathArmyView_FearsBarracks"
                              : feared == buildings::Armoury ? "WarpathArmyView_FearsArmoury"
                                                             : "WarpathArmyView_FearsAcademy";
    // The figure is the step from one level below the army's to the army's own, in hundredths: a
    // sum that rises from 0.30 to 0.32 gives 2.
    return text(words, next > level + 1 ? text("WarpathArmyView_FearsFrom", next) : "", foes,
                100 * (gainAt(foes) - gainAt(foes - 1)));
}

// Keeps the advice, so that the words can be laid out again without it being passed in, as when a
// button appears beside them.
void WarpathArmyView::showWords(const std::string& advice) {
    advice_ = advice;
    showWords();
}

void WarpathArmyView::showWords() {
    constexpr float kMiddle = 418, kHighest = 108, kWide = 464, kHelp = 124; // beside them
    std::string words = getArmy().getWords();
    const std::string all = grouped(getArmy().getMen());
    // The army's text names its full strength. Once the men who are really there are known, their
    // number takes its place, but only where the text holds the full number written just as
    // grouped writes it.
    if (const size_t at = words.find(all); ahead_->getMen() && at != words.npos)
        words.replace(at, all.size(), grouped(ahead_->getMen()));
    if (getArmy().getFears()) words += " " + tellOfFear();
    if (!advice_.empty()) words += " " + advice_;
    if (words_) words_->removeFromParent();
    // A button beside the words takes 124 of their width, leaving 340 of 464. That is why whoever
    // adds or removes help_ or training_ calls showWords afterwards.
    const Size room{help_ || training_ ? kWide - kHelp : kWide, 0};
    words_ = add(getContainer(),
                 fitHeight(label(words, {.size = "size12", .colour = "color4", .box = room}), kHighest),
                 startingAt(200, kMiddle));
}

// Something that he can do may bring a greater victory. Another order is the scout's, who comes first.
bool WarpathArmyView::mayWinMore() const {
    // The battle is tested first because the later terms read through it. The outlook is read
    // without a test; updateHelp, the caller, has already returned if there was none.
    const Prospect best{.won = 10, .stars = campaign::kAllStars};
    const ModelFormation::Battle battle = ahead_->getBattle();
    return battle && best.isSeenAbove(ahead_->getOutlook()->getProspect()) && FreeOrder::isKnown(*battle) &&
           !KnownSteps::shared()->isNothingLeft(*battle);
}

// The same list that he would read after a defeat there. It stays while anything may bring a greater victory;
// who trains a beginner for that needs no list. Where another order is enough, that is the thing to do.
void WarpathArmyView::updateHelp() {
    constexpr int kUnsure = 6, kSure = 10; // of ten
    const Outlook* const outlook = ahead_->getOutlook();
    if (!outlook || !outlook->isExact()) return;
    const bool mayAttack = outlook->isKnown() && attack_->isEnabled();
    // If he can't attack, or the chance isn't known, it counts as ten of ten. Then nothing is
    // needed, there is no riddle, and a help button that is still there goes away.
    const int chance = mayAttack ? outlook->getChance() : kSure;
    // Six of ten or less calls for help. Eight or less is a riddle if a better order alone is
    // enough, so 7 may be a riddle without help being needed, and 9 is neither.
    const bool isNeeded = chance <= kUnsure, isRiddle = chance <= kHard && ahead_->isOrderEnough();
    const bool mayBeFree = ahead_->isScoutSeeking(); // what he finds costs nothing
    const bool isOfUse = isNeeded || (mayAttack && mayWinMore() && !ahead_->getBeginner());
    // This also ends a circle: updateCondition at the foot calls updateFire, which calls this
    // method again. The second pass must find everything as the first left it, so the fields and
    // help_ are set before that call.
    const bool isSame = isOfUse == bool(help_) && isNeeded == isHelpNeeded_ && isRiddle == isRiddle_;
    if (isSame || (isNeeded && mayBeFree)) return;
    isHelpNeeded_ = isNeeded;
    isRiddle_ = isRiddle;
    // Only one thing is lit at a time: the formation in a riddle, otherwise the help button, and
    // that only when help is needed.
    isRiddle ? formation_->showBtnEffect(SFMenuItemImage::Light) : formation_->removeBtnEffect();
    if (help_ && !isOfUse) {
        help_->removeFromParent();
        help_ = {};
    } else if (isOfUse && !help_) { // it stays under a finger
        help_ = add(getContainer(),
                    button(kGreenButton, "WarpathArmyView_Help", {this, &WarpathArmyView::openHelp}),
                    {kBesideWords});
        help_->setScale(0.75f);
        giveName(help_.get(), "help");
    }
    if (help_) // the attack doesn't burn
        isRiddle || !isNeeded ? help_->removeBtnEffect() : help_->showBtnEffect(SFMenuItemImage::Light);
    offerTraining();
    showWords();
    updateCondition();
}

// Where the scout speaks of it.
void WarpathArmyView::offerTraining() {
    // The help button shuts out the training, so the beginner then counts as 0, which stands for
    // nobody. When the answer is the same as before nothing is rebuilt; otherwise the old button
    // goes first.
    const int beginner = help_ ? 0 : ahead_->getBeginner();
    if (beginner == beginner_) return;
    beginner_ = beginner;
    if (training_) training_->removeFromParent();
    training_ = {};
    if (beginner) {
        Node* const training =
            button(kGreenButton, "ArmyView_Training", {this, &WarpathArmyView::openTraining});
        training->setScale(0.75f);
        giveName(training, "train beginner");
        training_ = add(getContainer(), training, {kBesideWords});
    }
    showWords();
}

// --- what it brings

int WarpathArmyView::meritFor(int lordLevel, int chronicle, const ModelWarpathArmyRaw& army) {
    if (army.getType() == campaign::kLegion) return army.getRewardJunGong(); // the same for everybody
    // The merit depends on how far the lord stands above the army: level 30 against 25 passes 5,
    // and a lord below it passes a negative number.
    return campaign::getMerit(army.getRewardJunGong(), lordLevel - army.getLevel(), chronicle);
}

int WarpathArmyView::getMerit() const {
    const int chronicle = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kChronicle);
    return meritFor(player()->getLevel(), chronicle, getArmy());
}

std::string WarpathArmyView::tellOfStars(const ModelWarpathDefeated* best) const {
    const int stars = best ? best->getStar() : 0;
    // Once all stars are won, or against a legion, no further merit is promised: he reads his
    // stars, or nothing if he has never beaten it. Otherwise the text names what another star is
    // worth, with other words before the first victory.
    if (getArmy().getType() == campaign::kLegion || stars >= campaign::kAllStars)
        return best ? text("WarpathArmyView_Stars", stars) : "";
    const int more = campaign::getMeritForStar(getMerit());
    return text(best ? "WarpathArmyView_MoreStars" : "WarpathArmyView_FirstStars", more);
}

void WarpathArmyView::addReward() {
    constexpr float kMiddle = 152, kPicture = 0.66f;
    constexpr float kMerit = 238, kBooty = 560;
    const ModelWarpathArmyRaw& row = getArmy();
    Node* const medal = gainPicture("cj_6.png");
    medal->setScale(kPicture);
    merit_ = label(tellOfMerit(getMerit()));
    stars_ = label("");
    add(getContainer(),
        {
            {panel("scale2.png", {780, 68}), {{430, kMiddle}}},
            {fitWidth(label("WarpathArmyView_WinAward", {.font = "font2", .colour = "color1"}), 140),
             startingAt(60, kMiddle)},
            {medal, {{kMerit, kMiddle}}},
            {column({merit_, stars_}, 0), startingAt(kMerit + 40, kMiddle)},
        });
    // Without booty sure_ stays empty, which is why updateCondition tests it before use.
    if (row.getDropItemId() == 0) return;
    CCSpriteTips* booty =
        CCSpriteTips::getCCSpriteTips(TarroShare::getEquipmentImageFile(row.getDropItemId()));
    booty->setScale(kPicture);
    booty->setType(CCSpriteTips::Item, row.getDropItemId());
    // A rate of 0.3 still counts as small; only above that does the text speak of a high chance.
    const char* const chance =
        row.getDropRate() <= 0.3 ? "WarpathArmyView_SmallProbability" : "WarpathArmyView_HighProb";
    sure_ = label("WarpathArmyView_SureWithAllStars", {.colour = "gold"});
    add(getContainer(), {{booty, {{kBooty, kMiddle}}},
                         {column({label(chance), sure_}, 0), startingAt(kBooty + 40, kMiddle)}});
}

// --- whether and how it can be beaten

void WarpathArmyView::addButtons() {
    const bool isForTeams = getArmy().getType() == campaign::kLegion;
    fire_ = add(getContainer(), Sprite::create(), {{752, kButtons}});
    fire_->runAction(act::loop(Animation::create("attack_animation_%d.png", 1, 20, 1.0f / 24)));
    attack_ = add(getContainer(),
                  button({"button_gongji_n.webp", "button_gongji_t.webp", "button_gongji_d.webp"},
                         {this, isForTeams ? &WarpathArmyView::raid : &WarpathArmyView::chanllageConfirm}),
                  {{752, kButtons}});
    giveName(attack_, "attack");
    if (isForTeams) {
        alarms_.addAlarm(0, this, &WarpathArmyView::updateHours);
        // The hours are kept in minutes after midnight and the alarms are set in seconds: a
        // beginning at minute 720 rings at 43200. The alarm at 0 is for the new day, when the
        // first span comes next again.
        for (const calendar::Hours& hours : calendar::kEliteHours) {
            alarms_.addAlarm(60 * hours.begin, this, &WarpathArmyView::updateHours, //
                             60 * hours.end, this, &WarpathArmyView::updateHours);
        }
        // The alarms ring only when something changes, so the first text is written at once. A
        // legion gets neither the formation button nor the records.
        return updateHours();
    }
    ahead_->beginBy(attack_);
    formation_ =
        button({"button_buzheng_n.webp", "button_buzheng_t.webp"}, {this, &WarpathArmyView::openFormation});
    giveName(formation_, "formation");
    add(getContainer(),
        {{formation_, {{108, kButtons}}},
         {button({"button_gonglve_n.webp", "button_gonglve_t.webp"}, {this, &WarpathArmyView::askForRecords}),
          {{260, kButtons}}}});
}

// How large it is, and how many must come.
std::string WarpathArmyView::tellOfHost() const {
    // Goes by getCorps, as raid does, so that the numbers he reads belong to the host he would
    // meet.
    const ModelTeamRaw& host = gameWorld()->getModelTeam()->getTeamRaw(getCorps());
    const int armies = host.getArmyNum();
    return text("WarpathArmyView_MayRaid", armies,
                campaign::getLeastLords(armies, host.getContinuousWinMaxNum()));
}

void WarpathArmyView::updateCondition() {
    if (!condition_) return;
    const ModelWarpathMap& map = gameWorld()->getModelWarpath()->getMapById(map_);
    const auto& beaten = map.getDefeatedArmy();
    // The last entry of the beaten armies tells how far he has come. On a map where he has beaten
    // nobody, the step before that map stands in for it.
    const int last =
        beaten.empty() ? campaign::getStepBefore(map_) : beaten.at(beaten.size() - 1).getArmyId();
    // Ids are compared by size: if the key is army 12, having come to 12 or beyond opens this one,
    // and 11 doesn't.
    const bool isPossible = last >= getArmy().getAttackableKeyArmyId();
    const auto& armies = gameWorld()->getModelWarpath()->getWarpathRaw(map_);
    const bool isForTeams = getArmy().getType() == campaign::kLegion;
    const bool isThinner = map.getGaps().get(army_).getMissing() && ahead_->getMen(); // since his last battle
    const ModelWarpathDefeated* const best = beaten.find(army_);
    const bool mayHaveMore = !isForTeams && (!best || best->getStar() < campaign::kAllStars);
    stars_->setString(tellOfStars(best));
    if (sure_) sure_->setVisible(!isThinner && mayHaveMore);
    const bool hasNobody = gameWorld()->getModelFormation()->getHeroNum() == 0;
    // The first line that fits is shown, so the order is the order of importance. Lack of orders
    // is named only for an army that he could otherwise attack; before that he reads whom he must
    // beat first.
    const std::string words =
        isPossible && player()->getJunLing() <= 0
            ? text("FightView_Lack_Orders") + " " + findNextOrders().inWords()
        : !isPossible   ? text("WarpathArmyView_MayDefect2Attack",
                               armies.getArmyRawListItem(map.getNextPlace()).getName())
        : hasNobody     ? text("WarpathView_PleaseGoDivision")
        : isRiddle_     ? text("WarpathArmyView_Riddle")
        : isHelpNeeded_ ? text("WarpathArmyView_NotYet")
        : isThinner     ? text("WarpathArmyView_MayAttackThinner", getArmy().getMen() - ahead_->getMen())
        : isForTeams    ? tellOfHost()
                        : text("WarpathArmyView_MayAttack");
    isForTeams ? condition_->setString(words) : setWords(condition_, words, kWords);
    // Only an army that is still out of reach bars the button. The other hindrances are told in
    // the text and leave it enabled.
    sayWhyNot(attack_, isPossible ? "" : words); // without an order it offers one
    updateFire();
}

// It invites him, so it only burns where he may well win, and high where he can be sure of it.
void WarpathArmyView::updateFire() {
    constexpr int kGood = 8; // of ten
    constexpr uint8_t kHigh = 255, kLow = 120;
    const bool isForTeams = getArmy().getType() == campaign::kLegion;
    const bool mayBeRiddle = ahead_->isScoutSeeking() && ahead_->getChance() <= kHard;
    const bool isGood = ahead_->getChance() >= kWorthAnOrder && !isRiddle_ && !mayBeRiddle;
    const bool isAdvisable = isForTeams || isAdvisable_ || isGood;
    // Reads whether the button is enabled, so it must run after sayWhyNot, as it does in
    // updateCondition.
    fire_->setVisible(attack_->isEnabled() && player()->getJunLing() > 0 && isAdvisable);
    // From eight of ten the flame is at full strength and below that at less than half; a legion,
    // for which no chance is known, always has it full.
    fire_->setOpacity(!isForTeams && ahead_->getChance() < kGood ? kLow : kHigh);
    updateHelp();
}

void WarpathArmyView::updateHours() {
    constexpr int kHelp = 1018;
    constexpr float kBesideAttack = 610;
    const calendar::Hour now = getGameHour();
    // Until the first span ends it is the one shown, even while it runs; after that the second is
    // shown until the day turns. The other span goes into the text for the time when no raid is
    // on.
    const bool isEarly = now.getMinuteOfDay() < calendar::kEliteHours[0].end;
    const calendar::Hours &next = calendar::kEliteHours[isEarly ? 0 : 1],
                          &other = calendar::kEliteHours[isEarly ? 1 : 0];
    const bool isNow = next.hold(now);
    // The merit changes with the hour too, so the label from addReward is rewritten here with the
    // bounty of this moment.
    merit_->setString(tellOfMerit(getMerit() * raids::getBounty(now)));
    const std::string words =
        isNow ? text("WarpathArmyView_EliteNow")
              : text("WarpathArmyView_PlayEliteLegionMilitary", clockAt(other.begin), clockAt(other.end));
    const std::string hours = formatString("%d:00-%d:00 %s", next.begin / 60, next.end / 60,
                                           ServerConfigInfo::serverData.getTimeZone());
    if (hours_) hours_->removeFromParent();
    hours_ = add(getContainer(),
                 column({line({helpButton(kHelp), picture(isNow ? "isecsoftime.png" : "isnescoftime.png"),
                               label(hours, {.size = "size3"})},
                              10),
                         fitWidth(label(words), kBesideAttack)},
                        8),
                 {.at = {50, kButtons + 44}});
}

void WarpathArmyView::chanllageConfirm() {
    // The model must know the rival before the chances are reckoned anew, and the question below
    // is judged by that fresh outlook.
    gameWorld()->getModelWarpath()->setRival(army_);
    ahead_->reckonAnew();
    if (Node* const question = askBeforeHopeless(ahead_->getOutlook(), {this, &WarpathArmyView::chanllage},
                                                 {this, &WarpathArmyView::seekHelp}))
        return addChild(question, kWindows, kWarning);
    constexpr int kOften = 2; // then he knows
    constexpr char kName[] = "tarroquin_warpath_tip_count_";
    const std::string key = player()->settingKey(kName, kName + convertToString(player()->getPlayerId()));
    const int asked = settings().getInt(key, 0);
    const bool isBeaten = gameWorld()->getModelWarpath()->getMapById(map_).isDefeated(army_);
    // The reminder that an attack costs an order comes only on the first map, against an army
    // already beaten, and at most twice for each player. In all other cases the attack goes out at
    // once.
    if (map_ != 0 || asked >= kOften || !isBeaten) return chanllage();
    // Counted before the question is shown, so closing it without an attack uses up one of the two
    // as well.
    settings().setInt(key, asked + 1);
    DialogueView* question = DialogueView::create();
    question->addMessage("WarpathArmyView_ConsumeOrderSureAttack");
    question->addButtonClose();
    question->addButtonCancel();
    question->addButtonConfirm({this, &WarpathArmyView::chanllage}, "WarpathArmyView_Attack");
    addChild(question, kWindows);
}

void WarpathArmyView::seekHelp() {
    // The warning has to go first, or it would still lie there under the same layer once the help
    // is closed.
    removeChildByTag(kWarning);
    openHelp();
}

void WarpathArmyView::chanllage() {
    const CDinfo* const rest = gameWorld()->getModelCD()->getCDInfo(ModelCD::Campaign, 0);
    if (CDInfoUtil::getCDStateByCDInfo(rest) == enCDState::Locked)
        FlyWordView::showFlyWord("WarpathArmyView_CDCooling");
    else
        SFGameSimulator::shared()->sendActionRequest(messages.attackArmy, map_, army_, false, true);
    hooks::StoryMgr::defeated(army_, "fightView");
}

void WarpathArmyView::showChanllageConfirmView() {
    addChild(RecruitQuestion::create({this, &WarpathArmyView::chanllageWithGaps}), kWindows);
}

void WarpathArmyView::chanllageWithGaps() {
    SFGameSimulator::shared()->sendActionRequest(messages.attackArmy, map_, army_, false, false);
}

int WarpathArmyView::getCorps() const {
    constexpr int kHostOfFirstMap = 1021;
    // The first map has a host of its own for raids; elsewhere the army is itself the host.
    return map_ == 0 ? kHostOfFirstMap : army_;
}

void WarpathArmyView::raid() {
    ModelTeam* const team = gameWorld()->getModelTeam();
    // The host is set, and the team cleared with -1, before the window is created, because the
    // raid window takes its host from the model and can't be made without a known one.
    team->setCropId(getCorps());
    team->setTeamId(-1);
    Node* const window = screens::create("TeamNpcView");
    if (!window) return;
    // The raid is hung on the parent, since this window closes right after and would take a child
    // of its own along. If no raid window could be made, this one stays open.
    getParent()->addChild(window, kWindows, WindowTag::Raid);
    closeCCWinForm();
}

// --- other ways

void WarpathArmyView::openFormation() {
    gameWorld()->getModelWarpath()->setRival(army_);
    ahead_->openFormation(this);
}

void WarpathArmyView::openHelp() {
    gameWorld()->getModelWarpath()->setRival(army_);
    // The rival and the battle are put down before the window is created, so that it finds them
    // when it starts.
    ahead_->remember();
    if (Node* const window = screens::create("HelpAheadView")) addChild(window, kWindows);
}

void WarpathArmyView::openTraining() {
    hooks::WarpathStrongView::follow(Remedy::Levels, beginner_);
}

void WarpathArmyView::askForRecords() {
    // The answer comes back as a message, and showRecords opens the list then.
    SFGameSimulator::shared()->sendActionRequest(messages.armyRecords, map_, army_);
}

void WarpathArmyView::showRecords() {
    constexpr int kRecords = 11;
    // An older list is removed first, so that asking twice doesn't lay two of them over each
    // other. The number serves both as layer and as tag.
    removeChildByTag(kRecords);
    WarpathRaidersView* const records = WarpathRaidersView::create();
    addChild(records, kRecords, kRecords);
    records->setInfo(map_, army_);
}

void WarpathArmyView::cmd_handder(SFActionEvent* event) {
    // Other orders of the tutor are passed over here.
    if (json::integer(event->getArgument(0)) == TutorOrder::AttackArmy) attack();
}

// Whoever comes from elsewhere may be here before the server has told of the map.
void WarpathArmyView::attack() {
    // Remembers the wish only if the button is there but disabled; hearOfMap then tries once more
    // when news of this map comes. Without a button nothing is remembered.
    isEager_ = attack_ && !attack_->isEnabled();
    if (attack_) attack_->activate();
}
