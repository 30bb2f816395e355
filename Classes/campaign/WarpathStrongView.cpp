/*
 * Shows what would make the player stronger, after a lost battle or before one, and leads him
 * there. Advice comes through init(), by message or, failing both, from hint(); show() turns it
 * into boxes or a row of steps, each a Way whose row in kRoutes has its button and what that
 * opens. go() remembers the chosen step and opens it; comeBack() strikes out what has been done,
 * then shows the rest or seeks anew. While isAwaiting_ is set the page tells of the search, until
 * show() ends that. steps_ and buttons_ share their indices.
 */
#include "Classes/campaign/WarpathStrongView.h"

#include "Classes/campaign/ArenaView.h"
#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/FoodSource.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/ChanceRing.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "engine/input/touches.h"
#include "rules/CampaignRules.h"
#include "rules/LearningRules.h"
#include "rules/OpeningRules.h"
#include "rules/battle/FightDuel.h"

#include <algorithm>
#include <utility>

using namespace engine;
using namespace ui;

namespace {

constexpr int kBeginner = 10; // the last level of one

// Of his page, where things stand side by side.
constexpr float kBoxes = 202, kHigh = 172, kButtons = 66; // their middle and height, and what is below them
constexpr float kEdge = 14, kLine = 22;                   // in each

bool canAnybodyLearn() {
    return std::ranges::any_of(gameWorld()->getModelGeneral()->getActiveList(),
                               [](const ModelHero& hero) { return canLearn(hero); });
}

// What most lords of his progress lack.
Counsel hint() {
    const int level = gameWorld()->getModelPlayerInfo()->getLevel(),
              step = gameWorld()->getModelPlayerInfo()->getGameStep();
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const int heroes = formation->getHeroNum();
    Counsel counsel;
    // Adds the one piece of advice and returns the counsel, so that each case below is a single
    // return and the first that fits wins.
    const auto say = [&](Remedy remedy, const char* words, int about = 0) {
        counsel.say({remedy, text(words), about});
        return counsel;
    };
    // The order matters: at step 1200 and level 8 the Hall is named even if a hero has no gear,
    // and only from level 11 on is gear looked at.
    if (step >= 1000 && level <= kBeginner) return say(Remedy::Hall, "WarpathStrongView_11UpgradeTechnology");
    if (step >= 250 && step < 2000 && formation->haveNakeHero())
        return say(Remedy::Gear, "WarpathStrongView_EquipmentEnhance");
    // So early there is nothing more to advise, and the counsel stays empty; show() then has only
    // the usual steps.
    if (step < 400) return counsel;
    if (heroes < 2) return say(Remedy::Recruit, "WarpathStrongView_ImproveEffectiveness");
    if (step >= 1000 && heroes == 2)
        return say(Remedy::Formation, "WarpathStrongView_UpgradeMatrix",
                   ModelFormation::REFERENCE_SCIENCE_ID[0]);
    return formation->haveLv1Hero() && canAnybodyLearn()
               ? say(Remedy::Levels, "WarpathStrongView_EnhanceLevel ")
               : counsel;
}

// --- the ways, each to whom or what it is about; 0 for nobody

void buyGear() {
    ActiveOption::openOver("GearMarket");
}

// The hero, and what he puts on; the shop, when nothing in the store would do one of them good.
void dress(int hero) {
    const GearMove next = findGearMoveFor(hero);
    if (!next) return buyGear();
    hooks::EnhanceView::open(hooks::EnhanceView::Slots, next.hero, next.piece);
}

// This piece; or what else somebody wears whom the smiths can help; or else they are dressed first.
void strengthen(int piece) {
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    const auto wearsIt = [=](const ModelHero& hero) { return hero.wears(piece); };
    // With piece 0 nobody is looked for by what he wears, and the search goes straight on to the
    // first hero who is dressed at all.
    auto hero = piece ? std::ranges::find_if(heroes, wearsIt) : heroes.end();
    if (hero == heroes.end()) hero = std::ranges::find_if(heroes, &ModelHero::isDressed);
    if (hero == heroes.end()) return dress(0);
    hooks::EnhanceView::open(hooks::EnhanceView::Strengthen, hero->getRid(), piece);
    pointing::pointAt("strengthen");
}

void callUp(int) {
    ActiveOption::openOver("MissingMenView", SceneOrder::OverWindows);
}

void train(int hero) {
    ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training", nullptr, hero);
    // A hero who is already in training has another button to press than one who is yet to begin.
    pointing::pointAt(gameWorld()->getModelTrain()->isTrainning(hero) ? "drill" : "train");
}

void recruit(int hero) {
    hooks::ArmyView::switchTableViewRecruit();
    // Without a certain hero the list of recruits is all there is to show.
    if (!hero) return;
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(hero);
    SFGameSimulator::sendLocal(LocalMessage::Tutor,
                               TutorOrder::ShowRecruits + int(getHeroKind(row.getHeroType())));
    // The button is pointed at only if his silver covers the price; otherwise he just sees the
    // hero.
    if (row.getRecruitCost() <= gameWorld()->getModelPlayerInfo()->getSilver())
        pointing::pointAt(formatString("recruit %d", hero));
}

void callFreely(int) {
    ActiveOption::openBrrackView();
    pointing::pointAt("yibing");
}

// Opens the panel first and then points at the button in it that raises the building.
void build(void (*openPanel)()) {
    openPanel();
    pointing::pointAt("shengji");
}

void openPanel(const char* building) { // as ActiveOption opens the others
    ActiveOption::openOver(building, SceneOrder::OverWindows);
}

// The market sells it, or a farm brings it. Who is too young for that has his free calls at the Barracks,
// which need none.
void findFood(int) {
    if (findFoodSource().kind == FoodSource::Farm) return ActiveOption::goToFarms();
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    if (level >= opening::kFoodMarket) return ActiveOption::openFoodMarketView();
    callFreely(0);
}

// The callback is empty when the way comes from kRoutes. The answer to follow passes Rider's
// attack, and go() passes that of its own window, so that he can fight from the formation.
void arrange(const Callback& attack = {}) {
    gameWorld()->getModelFormation()->faceVictors();
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup");
    BattleScreen::offer(attack);
}

void visit(int army) {
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, army);
}

void gatherAgainst(int host) { // a team
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, host, true);
}

// Whoever has just beaten him, wherever that was. Elsewhere than on the campaign the screen hears of it.
void meetAgain(const hooks::News& elsewhere) {
    // Without a remembered defeat the campaign's rival is meant, as after a defeat on the campaign
    // itself.
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    if (lost && lost->type != FightDuel::Campaign) return elsewhere();
    const int rival = gameWorld()->getModelWarpath()->getRival();
    // On the battle screen the army can be shown as things stand; from elsewhere its map has to be
    // opened before the message is sent.
    if (!scenes()->isAt("battleScene")) ActiveOption::openMap(campaign::getMapOf(rival));
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, rival, true);
}

void attackAgain(int) { // on a march he sees them first
    meetAgain(hooks::ModelFormation::attackAgain);
}

void attackAtOnce() { // from Formation, where he has seen them
    meetAgain(hooks::ModelFormation::attackAtOnce);
}

// For whoever lines up his heroes at home, against the next army on the road.
class Rider : public Object, public Singleton<Rider> {
public:
    // A Callback is made here of an object and its member, and follow is answered without a window
    // of this kind. This one shared object stands in for it.
    void attack() { attackAtOnce(); }
};

// A defeat away from the campaign that was not for honour. stepFor() then offers a visit in place
// of an attack, as he sees such a foe before he fights him again.
bool hasMarched() {
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    return lost && lost->type != FightDuel::Campaign && !lost->isForHonour();
}

void challenge(int rival) {
    if (!ArenaView::offerDuel(rival)) ActiveOption::openArenaView();
}

bool isAgainst(Way way) { // somebody whose name stands below the button
    return way == Way::Visit || way == Way::AttackAgain || way == Way::VisitAgain || way == Way::Raid;
}

std::string foeOf(Way way, int about) { // whom these attack; nobody for all others
    if (way == Way::Challenge) {
        const auto& rivals = gameWorld()->getModelArena()->getEnemies();
        const auto rival = std::ranges::find(rivals, about, &ModelEnemy::getPlayerId);
        // The list of rivals may have changed since the advice was given; then the button has no
        // name below it.
        return rival == rivals.end() ? "" : rival->getEnemyName();
    }
    if (!isAgainst(way)) return "";
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    // Visit and Raid carry their army in about. The other two mean whoever won the last battle:
    // the second army of a lost battle outside the campaign, or else the campaign's rival.
    const bool isNamed = way == Way::Visit || way == Way::Raid;
    if (!isNamed && lost && lost->type != FightDuel::Campaign) return lost->armies[1].name;
    const int army = isNamed ? about : gameWorld()->getModelWarpath()->getRival();
    const auto& armies =
        gameWorld()->getModelWarpath()->getWarpathRaw(campaign::getMapOf(army)).getArmyRawList();
    return armies.get(army).getName();
}

struct Route {
    Way way;
    ButtonLook picture;
    const char* caption; // when the picture has none
    void (*open)(int about);
};
// Whatever Way may become a step needs a row here, since makeButton() and go() use the row without
// asking whether there is one. An empty caption means that the picture is used by itself. Ways
// that need no hero, piece or army drop the number in a small lambda.
const Route kRoutes[] = {
    {Way::Train, {"button_xunlian_n.webp", "button_xunlian_t.webp"}, "", train},
    {Way::Formation, {"button_buzheng_n.webp", "button_buzheng_t.webp"}, "", [](int) { arrange(); }},
    {Way::Strengthen, {"button_qianghua_n.webp", "button_qianghua_t.webp"}, "", strengthen},
    {Way::Dress, kRedButton, "ArmyView_Equipment", dress},
    {Way::Buy, kRedButton, "SuperMarket_Tab", [](int) { buyGear(); }},
    {Way::CallUp, {"button_zhengbing_n.webp", "button_zhengbing_t.webp"}, "", callUp},
    {Way::Barracks, kGreenButton, "WarpathStrongView_Barracks",
     [](int) { build(ActiveOption::openBrrackView); }},
    {Way::Hall, kGreenButton, "WarpathStrongView_Hall", [](int) { build([] { openPanel("HallView"); }); }},
    {Way::FreeCall, kRedButton, "WarpathStrongView_FreeCall", callFreely},
    {Way::Academy, kRedButton, "WarpathStrongView_Academy",
     [](int) { build(ActiveOption::openAcademyView); }},
    {Way::Armoury, kRedButton, "WarpathStrongView_Armoury",
     [](int) { build([] { openPanel("ArmouryView"); }); }},
    {Way::Recruit, kRedButton, "ArmyView_Recruit", recruit},
    {Way::Study, {"button_keji_n.webp", "button_keji_t.webp"}, "", openStudy},
    {Way::Orders, kRedButton, "SuperMarket_Buy",
     [](int) { SFGameSimulator::sendLocal(LocalMessage::OfferOrders); }},
    {Way::Food, kRedButton, "mcSubsystem_Food", findFood},
    {Way::Targets, kRedButton, "MissionView_MainlineTarget",
     [](int) { hooks::MissionView::switchToMainTargetView(); }},
    {Way::Levy,
     {"button_zhengshou_n.webp", "button_zhengshou_t.webp"},
     "",
     [](int) { ActiveOption::openTaxView(); }},
    {Way::Visit, kRedButton, "WarpathStrongView_Visit", visit},
    {Way::AttackAgain, {"button_gongji_n.webp", "button_gongji_t.webp"}, "", attackAgain},
    {Way::VisitAgain, kRedButton, "WarpathStrongView_Visit", attackAgain},
    {Way::Raid, {"button_gongji_n.webp", "button_gongji_t.webp"}, "", gatherAgainst},
    {Way::Duel, kRedButton, "WarpathStrongView_Arena", [](int) { ActiveOption::openArenaView(); }},
    {Way::Challenge, {"button_gongji_n.webp", "button_gongji_t.webp"}, "", challenge},
    {Way::Chest, kRedButton, "OnlineRewardDialogView_Title",
     [](int) { hooks::OnlineRewardIcon::clickIconCallBack(); }},
};

Node* strengthHelp() { // the chapter on it
    constexpr int kTopic = 1019;
    SFMenuItemImage* const item = helpButton(kTopic);
    setLook(item, {"button_strongs_n.webp"});
    item->setScale(0.62f);
    return item;
}

const Route* findRoute(Way way) { // null for Way::None
    const auto route = std::ranges::find(kRoutes, way, &Route::way);
    return route == std::end(kRoutes) ? nullptr : route;
}

// Lets other screens follow a remedy without opening this window. Formation is treated apart,
// because only here does it get an attack to offer; a remedy without a way does nothing.
const auto answered = hooks::WarpathStrongView::follow.answer([](Remedy remedy, int about) {
    const Way way = rowOf(remedy).way;
    if (way == Way::Formation) return arrange({Rider::shared(), &Rider::attack});
    if (const Route* const route = findRoute(way)) route->open(about);
});

// After a lost battle of many: what would have helped, as soon as it is known.
class TeamLessonView : public WarpathStrongView {
public:
    static TeamLessonView* create() { return make<TeamLessonView>(); }
    bool init() override {
        if (!WarpathStrongView::init({})) return false;
        // This has to follow init(), whose show() puts up a page of its own and ends any waiting.
        await();
        // Only advice sent for this purpose is taken; see receive().
        hearOf(AdviceFor::Duel);
        return true;
    }
};
REGISTER_SCREEN(TeamLessonView);

// After a lost duel, in the arena or in the world. When he comes back it is sought anew.
class DuelLessonView : public TeamLessonView {
public:
    static DuelLessonView* create() { return make<DuelLessonView>(); }
    bool init() override {
        if (!TeamLessonView::init()) return false;
        followHim("DuelAdviceAnew");
        return true;
    }
};
REGISTER_SCREEN(DuelLessonView);

// The same lesson under another title. It is set after create(), because init() writes the title
// of a defeat.
const bool registeredDrawn = screens::add("DrawnDuelView", [] {
    DuelLessonView* const view = DuelLessonView::create();
    view->getForm()->setTitle("WarpathStrongView_Drawn");
    return static_cast<Node*>(view);
});

// Nobody need lose a duel for it.
class DuelHelpView : public DuelLessonView {
public:
    static DuelHelpView* create() { return make<DuelHelpView>(); }
    bool init() override {
        if (!DuelLessonView::init()) return false;
        // Unlike the lessons it builds upon, this one starts a search itself instead of only
        // waiting for advice from elsewhere.
        lookAhead();
        seek();
        return true;
    }
};
REGISTER_SCREEN(DuelHelpView);

// Nor a battle on the campaign's road.
class HelpAheadView : public WarpathStrongView {
public:
    static HelpAheadView* create() { return make<HelpAheadView>(); }
    bool init() override {
        if (!WarpathStrongView::init({})) return false;
        lookAhead();
        followHim("AdviceAhead");
        // The message is listened for before the search begins, so that even an answer given at
        // once is heard.
        hearOf(AdviceFor::BattleAhead);
        seek();
        return true;
    }
};
REGISTER_SCREEN(HelpAheadView);

} // namespace

bool WarpathStrongView::init(const Counsel& counsel) {
    if (!DialogueBaseView::init()) return false;
    getForm()->setTitle("WarpathStrongView_CampaignFailure");
    // The dresser reports here when it has finished, and the page is then renewed or closed like
    // after any other step.
    dresser_ = GearDresser::create({this, &WarpathStrongView::seeWhatItHasBrought});
    addChild(dresser_.get());
    show(counsel);
    return true;
}

// What is said, and nothing of what stood there before.
Node* WarpathStrongView::turnPage(const std::string& words, bool hasBoxes) {
    // Boxes take the lower part of the form, so the words above them have 66 of height around 357;
    // alone they may have 170 around 290.
    const float highest = hasBoxes ? 66 : 170, middle = hasBoxes ? 357 : 290;
    const Size form = getContainer()->getContentSize();
    // Everything shown hangs on this one node, boxes and buttons included, so removing it clears
    // the whole page at once.
    if (page_) page_->removeFromParent();
    page_ = add(getContainer(), Node::create());
    // Several lines without boxes read as a list and are set to the left; a single sentence is
    // centred.
    const bool isList = !hasBoxes && words.find('\n') != words.npos;
    Label* const advice = label(
        words, {.font = "font3", .box = {form.width - 80, 0}, .align = isList ? Align::Left : Align::Centre});
    add(page_, fitHeight(advice, highest), {{form.width / 2, middle}});
    return page_;
}

Node* WarpathStrongView::addBox(size_t number, size_t all, float width, float gap) {
    // Counts from the middle of the row: three boxes stand at -1, 0 and 1, two at -0.5 and 0.5.
    // Two of width 270 with a gap of 18 are thus centred 144 to either side.
    const float fromMiddle = float(number) - 0.5f * float(all - 1),
                x = getContainer()->getContentSize().width / 2 + (width + gap) * fromMiddle;
    return add(page_, panel("scale2.png", {width, kHigh}), {{x, kBoxes}});
}

void WarpathStrongView::await() {
    isAwaiting_ = true;
    readSoFar();
}

void WarpathStrongView::seek() {
    constexpr float kBeat = 0.5f; // seconds
    Node* const search = screens::create(search_);
    // If there is no search to be had, the page stays as it is, with its buttons.
    if (!search) return;
    addChild(search);
    await(); // the old buttons would change under his finger
    seeker_ = dynamic_cast<AdviceSeeker*>(search);
    // A search that is no AdviceSeeker can't be asked how far it is. It still runs, and the page
    // waits for its message without being redrawn.
    if (!seeker_) return;
    seeker_->onNews({this, &WarpathStrongView::readSoFar});
    // The beat redraws the page even without news, which keeps the dots moving.
    schedule({this, &WarpathStrongView::readSoFar}, kBeat);
    // await() has drawn the page before seeker_ was set; only now can it show findings and
    // progress.
    readSoFar();
}

void WarpathStrongView::hearOf(AdviceFor purpose) {
    purpose_ = purpose;
    notify_.addObserver(LocalMessage::AdviceFound, this, &WarpathStrongView::receive);
}

void WarpathStrongView::lookAhead() {
    isAhead_ = true;
    getForm()->setTitle("WarpathStrongView_Ahead");
}

void WarpathStrongView::receive(SFActionEvent* event) {
    // The second argument says what the search was for. Advice meant for another kind of window is
    // left alone.
    if (AdviceFor(json::integer(event->getArgument(1))) == purpose_)
        hear(Counsel::read(event->getArgument(0)));
}

void WarpathStrongView::readSoFar() {
    // show() only clears the flag; the beat ends itself here the next time it comes.
    if (!isAwaiting_) return unschedule({this, &WarpathStrongView::readSoFar});
    turnPage(done_ + text("FightView_Tip_Thinking"), true);
    // Without a seeker both cards stay unknown and no progress is told.
    const bool isSeeking = bool(seeker_); // else somebody else does, and tells at the end
    showFinding(0, "WarpathStrongView_AsYouAre", isSeeking ? seeker_->getPresent() : std::nullopt);
    showFinding(1, "WarpathStrongView_SoFar", isSeeking ? seeker_->getFirst() : std::nullopt);
    constexpr float kBeforeMiddle = 76; // it begins at the same place, however long it is
    if (isSeeking)
        add(page_, label(tellOfProgress()),
            startingAt(getContainer()->getContentSize().width / 2 - kBeforeMiddle, kButtons));
}

// His chances, and why or by what.
void WarpathStrongView::showFinding(size_t box, const char* title,
                                    const std::optional<AdviceSeeker::Finding>& finding) {
    constexpr float kWide = 270, kGap = 18, kRing = 60, kBeside = 112, kMiddle = 74;
    Node* const card = addBox(box, 2, kWide, kGap);
    // No finding is not the same as no chance: the ring stays empty and is marked as unknown
    // rather than showing 0.
    Node* const ring = finding ? chanceRing(finding->won) : emptyChanceRing(0);
    if (!finding)
        add(ring,
            label("FightOutlook_Unknown", {.font = "font2", .size = "size12", .colour = "color_yellow1"}),
            {.anchor = Centre});
    ring->setScale(0.85f);
    Label* const words =
        label(finding ? finding->words : "", {.size = "size8", .box = {kWide - kBeside - kEdge, 0}});
    // The words have what the ring leaves: 270 - 112 - 14 = 144 in width and 172 - 44 - 14 = 114
    // in height, and are fitted to that.
    add(card, {{label(title, {.colour = "gold"}), {.at = {0, -kLine}, .from = UpCentre}},
               {ring, {{kRing, kMiddle}}},
               {fitHeight(words, kHigh - 2 * kLine - kEdge), startingAt(kBeside, kMiddle)}});
}

// Its dots move, however long the next idea takes.
std::string WarpathStrongView::tellOfProgress() {
    const auto [tried, all] = seeker_->getProgress();
    // Before the number of ideas is known there is nothing to count, so the line stays empty.
    if (!all) return "";
    // Runs 1, 2, 3 and again 1, which is the number of dots.
    beat_ = beat_ % 3 + 1;
    return text("WarpathStrongView_Tried", int(tried)) + std::string(size_t(beat_), '.');
}

// Buttons that he sees stay where they are until he comes back the next time.
void WarpathStrongView::hear(const Counsel& counsel) {
    // Advice that comes when nobody waits for it is dropped, as he may already be using the
    // buttons on the page.
    if (!isAwaiting_) return;
    // A search that found nothing brings back the counsel he had before. It is handed over as a
    // copy, because show() writes to counsel_.
    show(counsel.isEmpty() ? Counsel(counsel_) : counsel);
    touches().surprise(this);
}

void WarpathStrongView::show(const Counsel& counsel) {
    isAwaiting_ = false;
    // The counsel is kept as it was given, even when it is empty. The hint is only for this page,
    // so that comeBack() never strikes remedies out of general advice as if a search had found
    // them.
    counsel_ = counsel;
    Counsel shown = counsel.isEmpty() ? hint() : counsel;
    const float middle = getContainer()->getContentSize().width / 2,
                lift = shown.isEmpty() ? 60 : 0; // without advice the rest stands alone
    const bool isReady = shown.getFirst() == Remedy::Ready;
    if (isReady) getForm()->setTitle("WarpathStrongView_Ahead");
    // The boxes are taken from the local copy; counsel_ still has its cards when go() asks for
    // them.
    const std::vector<Counsel::Part> boxes = shown.takeBoxes();
    const bool hasBoxes = !boxes.empty();
    const float heading = hasBoxes ? 306 : 176 + lift;
    Node* const page = turnPage(done_ + shown.inWords(), hasBoxes);
    add(page,
        label(isReady || isAhead_ ? "WarpathStrongView_NextStep" : "WarpathStrongView_EnhanceStrength",
              {.font = "font3", .colour = "yellow_1"}),
        {{middle, heading}});
    if (gameWorld()->getModelPlayerInfo()->getLevel() > kBeginner)
        add(page, strengthHelp(), {{2 * middle - 70, heading + 6}}); // off the boxes
    steps_.clear();
    // Boxes bring their own buttons, one below each, and leave no room for the usual steps.
    if (hasBoxes) return offer(boxes);
    // The order counts: advised steps take their places first, the usual ones fill what is left,
    // and only the full list can be put back into its former order. Buttons come last, since each
    // keeps its index in steps_.
    takeAdvisedSteps(shown);
    addUsualSteps();
    keepPlaces();
    add(page, fitWidth(makeButtons(), getContainer()->getContentSize().width - 60),
        {.at = {middle, 96 + lift}, .anchor = Centre});
}

// Of cards he takes the one that he likes: none of them shines, but for what costs nothing and comes first.
void WarpathStrongView::offer(const std::vector<Counsel::Part>& boxes) {
    constexpr float kMargin = 22, kWidest = 270;
    // The form of the first box decides for all of them; cards are the forms from Counsel::First
    // on.
    const bool areCards = boxes.front().form >= Counsel::First;
    // Plain boxes share the room up to 270 each. In a container 800 wide, three get (800 - 44 -
    // 24) / 3 = 244, while two would get 372 and stop at 270. Cards have fixed widths, 208 for up
    // to two and 168 for more.
    const float all = float(boxes.size()), gap = areCards ? 44 : 12, // a word stands between cards
        room = (getContainer()->getContentSize().width - 2 * kMargin - gap * (all - 1)) / all,
                width = !areCards          ? std::min(room, kWidest)
                        : boxes.size() < 3 ? 208
                                           : 168;
    buttons_.clear();
    for (size_t i = 0; i < boxes.size(); ++i) {
        const Advice& advice = boxes[i].advice;
        Node* const box = addBox(i, boxes.size(), width, gap);
        const Point middle = box->getPosition();
        if (areCards) {
            writeCard(box, advice);
        } else {
            const Style style{.size = "size8", .box = {width - 2 * kEdge, 0}, .align = Align::Centre};
            add(box, fitHeight(label(advice.words, style), kHigh - 2 * kEdge),
                {.from = Centre, .anchor = Centre});
        }
        // The word belongs in the middle of the gap to the left: with cards of 208 and a gap of 44
        // that is 126 from this card's centre. The card before it decides between "and then" and
        // "or".
        if (areCards && i > 0)
            add(page_,
                fitWidth(label(boxes[i - 1].form == Counsel::First ? "NextSteps_AndThen" : "NextSteps_Or"),
                         gap - 6),
                {middle - Point{(width + gap) / 2, 0}});
        // The step must be in the list before its button is made, because makeButton() reads it by
        // this index.
        steps_.push_back(stepFor(advice));
        add(page_, makeButton(i), {{middle.x, kButtons}});
    }
    // Plain boxes are in order of use, so the first shines and the others shrink. Cards are a free
    // choice and keep their size.
    if (!areCards)
        putFirst(0);
    else if (boxes.front().form == Counsel::First)
        buttons_.front()->showBtnEffect(SFMenuItemImage::Light);
    giveName(buttons_.front(), "next step");
}

// What it is, his chances after it, and what it takes.
void WarpathStrongView::writeCard(Node* card, const Advice& advice) {
    // The first line of the words is the name; the rest, which tells what it takes, goes to the
    // foot of the card.
    const size_t name = advice.words.find('\n');
    const auto write = [&](const std::string& words, const Style& style, const Place& place) {
        add(card, fitWidth(label(words, style), card->getContentSize().width - 2 * kEdge), place);
    };
    write(advice.words.substr(0, name), {.colour = "gold"}, {.at = {0, -kLine}, .from = UpCentre});
    Node* const ring = add(card, chanceRing(advice.won), {.at = {0, 8}, .from = Centre});
    ring->setScale(0.75f);
    write(advice.words.substr(name + 1), {.size = "size8", .align = Align::Centre},
          {.at = {0, kEdge}, .from = DownCentre, .anchor = DownCentre});
}

// The remedy stays with the step: findAdvised() tells advised steps from usual ones by it, and
// comeBack() strikes it out of the counsel.
WarpathStrongView::Step WarpathStrongView::stepFor(const Advice& advice) {
    const Way way = rowOf(advice.remedy).way;
    return {way == Way::AttackAgain && hasMarched() ? Way::VisitAgain : way, advice.about, advice.remedy,
            advice.goods};
}

bool WarpathStrongView::leadsTo(Way way) const {
    return std::ranges::count(steps_, way, &Step::way) > 0;
}

void WarpathStrongView::takeAdvisedSteps(const Counsel& counsel) {
    constexpr size_t kMost = 4;
    for (const auto& [advice, form] : counsel.getParts()) {
        const Way way = rowOf(advice.remedy).way;
        // Each way gets one button, for the first advice that leads there. Advice without a way
        // stays in the words alone.
        if (way == Way::None || leadsTo(way) || steps_.size() == kMost) continue;
        steps_.push_back(stepFor(advice));
    }
}

// What makes most lords stronger, where there is room left, and it can be done now.
void WarpathStrongView::addUsualSteps() {
    constexpr size_t kUsual = 3;
    const int step = gameWorld()->getModelPlayerInfo()->getGameStep();
    // Nothing makes all heroes stronger for so little.
    const int science = findStudy(true);
    // The usual steps only fill up to three. If three or four were advised, none of them is added.
    if (science >= 0 && steps_.size() < kUsual && !leadsTo(Way::Study))
        steps_.push_back({Way::Study, science});
    const ModelBuild& hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall);
    // Formation is the last resort of both choices. If both end there, as at step 2500 with no
    // gear to improve, leadsTo() refuses the second and there is one button.
    const Way growth = step >= 2000        ? Way::Formation
                       : canAnybodyLearn() ? Way::Train
                       : canRise(hall)     ? Way::Hall
                                           : Way::Formation,
              gear = gameWorld()->getModelFormation()->haveNakeHero() || canDressBetter() ? Way::Dress
                     : canStrengthen()                                                    ? Way::Strengthen
                                                                                          : Way::Formation;
    for (const Way way : {growth, gear}) {
        if (steps_.size() < kUsual && !leadsTo(way)) steps_.push_back({way, 0});
    }
}

// Whoever comes back finds those that are left where they were.
void WarpathStrongView::keepPlaces() {
    // Goes through the places he saw and swaps each way that is still offered back to its place.
    // Train, Dress before and Dress, Formation now become Formation, Dress: Dress is second again,
    // and the new step takes the place left free.
    for (size_t place = 0; place < std::min(seen_.size(), steps_.size()); ++place) {
        const auto step = std::ranges::find(steps_, seen_[place].way, &Step::way);
        if (step != steps_.end()) std::swap(*step, steps_[place]);
    }
}

// Searches in a circle, so from may lie one past the end. Of three steps with the first and third
// advised, a search from 3 gives 0. If only one is advised, it is found from anywhere, even from
// just behind itself; if none is, the result is the number of steps.
size_t WarpathStrongView::findAdvised(size_t from) const {
    for (size_t i = 0; i < steps_.size(); ++i) {
        const size_t step = (from + i) % steps_.size();
        if (steps_[step].remedy != Remedy::None) return step;
    }
    return steps_.size();
}

// Adds the button to the end of buttons_, so it must be called in the order of steps_, after
// buttons_ has been cleared.
SFMenuItemImage* WarpathStrongView::makeButton(size_t number) {
    const Step& step = steps_[number];
    const Route& route = *findRoute(step.way);
    const Callback go(this, &WarpathStrongView::go, int(number));
    SFMenuItemImage* const item =
        *route.caption ? button(route.picture, route.caption, go) : button(route.picture, go);
    const std::string foe = foeOf(step.way, step.about);
    // Only ways against somebody have a name to show below the button.
    if (!foe.empty())
        add(item, fitWidth(label(foe, {.size = "size16px"}), 150),
            {.at = {0, -16}, .from = DownCentre, .anchor = Centre});
    buttons_.emplace_back(item);
    return item;
}

Node* WarpathStrongView::makeButtons() {
    std::vector<Node*> buttons;
    buttons_.clear();
    for (size_t i = 0; i < steps_.size(); ++i) buttons.push_back(makeButton(i));
    // Without an advised step no button is put before the others, and all keep their full size.
    if (const size_t first = findAdvised(0); first < steps_.size()) {
        putFirst(first);
        giveName(buttons_[first], "next step");
    }
    return line(buttons, 30);
}

// One of them is the thing to do; the others step back.
void WarpathStrongView::putFirst(size_t button) {
    constexpr float kAside = 0.8f;
    for (size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i]->setScale(i == button ? 1 : kAside);
        if (i == button)
            buttons_[i]->showBtnEffect(SFMenuItemImage::Light);
        else
            buttons_[i]->removeBtnEffect();
    }
}

// The other steps have been tried with full ranks. So whoever has filled them needn't wait for a new search.
bool WarpathStrongView::isRestKnown() {
    // Holds only after a call for men that has left no place empty; with gaps remaining, the other
    // findings don't apply yet.
    if (!isCall(taken_) || gameWorld()->getModelFormation()->countMissingMen()) return false;
    if (counsel_.getFirst() == Remedy::None) return false;
    // An opening part without a remedy describes his chances before the call and is out of date.
    // Removing it changes counsel_, so this should be asked only when the result is going to be
    // shown, as comeBack() does.
    if (!counsel_.getParts().front().advice) counsel_.take(Remedy::None); // how he stood until now
    return true;
}

// When he comes back from what makes him stronger he finds here what is left to do, or his new chances.
void WarpathStrongView::go(int button) {
    // While the dresser is at work another step would interfere with what it is about to report.
    if (dresser_->isBusy()) return;
    // A copy, because a return to this page builds steps_ anew.
    const Step step = steps_[size_t(button)];
    const bool leavesForBattle = isAgainst(step.way) || step.way == Way::Duel || step.way == Way::Challenge,
               isAdvised = step.remedy != Remedy::None, isChoice = !counsel_.getCards().empty();
    const size_t next = findAdvised(size_t(button) + 1);
    // findAdvised() comes back to the same button when no other is advised; that doesn't count as
    // something left to do.
    const bool hasOthers = isAdvised && next != size_t(button);
    // Both are set before anything is opened, since comeBack() needs them even when the step is
    // done at once without leaving the page.
    taken_ = step.remedy;
    followed_ = Followed(step.way);
    if (doAtOnce(step)) return;
    // The window stays only if there is something to return to: a new search or further advice.
    // Before a battle it always closes.
    if (!leavesForBattle && (search_ || hasOthers)) {
        // The light moves on to the next advised step already now. Among cards there is no such
        // order.
        if (isAdvised && !isChoice) putFirst(next);
        schedule({this, &WarpathStrongView::awaitReturn}, 0);
    } else {
        closeCCWinForm();
    }
    const bool hasFoe = search_ && gameWorld()->getModelFormation()->getLost();
    // With a lost battle to repeat, the formation gets this window's attack, so that he can fight
    // from there without coming back first.
    if (step.way == Way::Formation && hasFoe) return arrange({this, &WarpathStrongView::attack});
    findRoute(step.way)->open(step.about);
}

// Neither a free call nor gear needs a way to another window: who lacks it wears it, and where that costs
// gold he is asked before.
bool WarpathStrongView::doAtOnce(const Step& step) {
    // If this fails, go() carries on and opens the window of the way as usual.
    if (step.way == Way::FreeCall && countFreeMen()) {
        callFreely();
        return true;
    }
    // An exchange is offered only when there was nothing he could simply put on.
    if (step.way == Way::Dress && (dresser_->dressAll(step.about) || dresser_->offerExchange())) return true;
    // Without certain goods there is nothing to ask about, and the market is opened instead.
    if (step.way != Way::Buy || step.goods.empty()) return false;
    std::string names;
    int price = 0;
    for (const int row : step.goods) {
        const ModelEquipmentRawData& good = gameWorld()->getModelEquipment()->getEquipmentRaw(row);
        // Two pieces at 300 and 450 are asked about in one question, with both names and a price
        // of 750.
        names += (names.empty() ? "" : ", ") + good.getName();
        price += good.getBuyPrice();
    }
    DialogueView::ask(this,
                      text("WarpathStrongView_BuyAndWear", names, price,
                           gameWorld()->getModelGeneral()->getHeroRaw(step.about).getName()),
                      &WarpathStrongView::buy, step.about, step.goods);
    return true;
}

void WarpathStrongView::callFreely() {
    called_.ask({this, &WarpathStrongView::comeBack}, messages.conscriptFreely);
}

void WarpathStrongView::hearOfCall(SFActionEvent* event) {
    const bool isDone = event->getAnswer(messages.conscriptFreely) == answers::ConscriptFreely::Done;
    // The free function of the same name opens the Barracks; the method would only ask once more.
    isDone ? seeWhatItHasBrought() : ::callFreely(0); // the Barracks say why not
}

// The window of the battle ahead has his new chances.
void WarpathStrongView::seeWhatItHasBrought() {
    // An answer may come when the window is no longer on the stage; then there is no page to
    // renew.
    if (isRunning()) isAhead_ ? closeCCWinForm() : comeBack();
}

void WarpathStrongView::buy(int hero, std::vector<int> goods) {
    dresser_->buyFor(hero, goods);
}

void WarpathStrongView::attack() {
    // Taken out first, because closing may end this window and its members with it. If no attack
    // was given, the last foe is met again.
    const Callback attack = attack_;
    closeCCWinForm();
    attack ? attack() : attackAtOnce();
}

void WarpathStrongView::awaitReturn() {
    // Climbs from the uppermost window to its parents. If it reaches this one, nothing lies above
    // it.
    const Node* window = touches().getUppermostWindow();
    while (window && window != this) window = window->getParent(); // his form is a part of it
    const bool isHere = window;
    if (!isHere) isAway_ = true;
    // Being uppermost is not enough, because it still is just after the button was pressed. Only
    // once another window has been above it does this count as a return, and the flag is cleared
    // for the next time.
    if (!isHere || !std::exchange(isAway_, false)) return;
    // Stopped before comeBack(), so that one journey is answered once.
    unschedule({this, &WarpathStrongView::awaitReturn});
    FlyWordView::turnPage();
    comeBack();
}

void WarpathStrongView::comeBack() {
    const bool isDone = followed_.isDone();
    // Kept before a new page replaces steps_, for keepPlaces() to restore the order.
    seen_ = steps_;
    if (isDone) done_ = followed_.inWords() + "\n";
    if (isDone && taken_ != Remedy::None) counsel_.take(taken_);
    // isRestKnown() is asked only when the step was really done, as it may alter counsel_. After a
    // call that filled all ranks the remaining advice is shown at once; any other return starts
    // the search again where there is one.
    if (search_ && !(isDone && isRestKnown())) return seek();
    // Nothing was done and nothing can be sought: the page stays as he left it.
    if (!isDone) return;
    show(Counsel(counsel_));
    touches().surprise(this);
}
