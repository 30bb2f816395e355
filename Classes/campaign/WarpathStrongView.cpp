#include "Classes/campaign/WarpathStrongView.h"

#include "Classes/campaign/ArenaView.h"
#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "rules/LearningRules.h"
#include "rules/OpeningRules.h"
#include "rules/battle/FightDuel.h"

#include <algorithm>
#include <utility>

using namespace engine;
using namespace ui;

namespace {

constexpr int kBeginner = 10; // the last level of one

const char* hint() {
    const int level = gameWorld()->getModelPlayerInfo()->getLevel(),
              step = gameWorld()->getModelPlayerInfo()->getGameStep();
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    const int heroes = formation->getHeroNum();
    if (step >= 1000 && level <= kBeginner) return "WarpathStrongView_11UpgradeTechnology";
    if (step >= 250 && step < 2000 && formation->haveNakeHero()) return "WarpathStrongView_EquipmentEnhance";
    if (step < 400) return "";
    if (heroes < 2) return "WarpathStrongView_ImproveEffectiveness";
    if (step >= 1000 && heroes == 2) return "WarpathStrongView_UpgradeMatrix";
    return formation->haveLv1Hero() ? "WarpathStrongView_EnhanceLevel " : "";
}

bool canAnybodyLearn() { // nobody rises above the main hall
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(ModelMainCastle::Hall).getLv();
    return std::ranges::any_of(gameWorld()->getModelGeneral()->getActiveList(), [=](const ModelHero& hero) {
        return hero.getHeroLv() < training::getHighestLevel(hall, hero.getRebornLv());
    });
}

// --- the ways, each to whom or what it is about; 0 for nobody

void buyGear() {
    ActiveOption::openShop();
    if (auto* const shelf = dynamic_cast<MenuItem*>(named("shelf 3"))) shelf->activate();
}

// The hero and what he wears; the shop, when there is nothing that one of them can put on.
void dress(int hero) {
    const auto canWear = [](const ModelEquipmentData& item) {
        return std::ranges::any_of(gameWorld()->getModelGeneral()->getActiveList(), [&](const auto& hero) {
            return hero.getHeroLv() >= item.getEquipmentRawData().getRequireLevel();
        });
    };
    const auto items = gameWorld()->getModelEquipment()->getEquipListCanUse();
    const HeroColumn::BeginWith chosen(hero);
    if (std::ranges::any_of(items, canWear))
        hooks::EnhanceView::switchWashView();
    else
        buyGear();
}

// This piece; or what else somebody wears whom the smiths can help; or else they are dressed first.
void strengthen(int piece) {
    const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
    const auto wearsIt = [=](const ModelHero& hero) {
        return std::ranges::count(hero.getEquip(), piece) > 0;
    };
    const auto wears = [](const ModelHero& hero) {
        return std::ranges::any_of(hero.getEquip(), [](int item) { return item >= 0; });
    };
    auto hero = piece ? std::ranges::find_if(heroes, wearsIt) : heroes.end();
    if (hero == heroes.end()) hero = std::ranges::find_if(heroes, wears);
    if (hero == heroes.end()) return dress(0);
    const HeroColumn::BeginWith chosen(hero->getRid(), piece);
    hooks::EnhanceView::switchViewStrengthen();
    pointing::pointAt("strengthen");
}

void callUp(int) {
    ActiveOption::openOver("ConscriptionView", SceneOrder::OverWindows);
}

void train(int hero) {
    const HeroColumn::BeginWith chosen(hero);
    ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training");
    pointing::pointAt(gameWorld()->getModelTrain()->isTrainning(hero) ? "drill" : "train");
}

// The tab on which it stands, as the tutorial shows it.
void turnTo(int firstOrder, int tab) {
    SFGameSimulator::sendLocal(LocalMessage::Tutor, firstOrder + tab);
}

void recruit(int hero) {
    hooks::ArmyView::switchTableViewRecruit();
    if (!hero) return;
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(hero);
    turnTo(TutorOrder::ShowRecruits, int(getHeroKind(row.getHeroType())));
    pointing::pointAt(formatString("recruit %d", hero));
}

void study(int science) {
    constexpr int kTabs = 3;
    hooks::ArmyView::switchTableViewScience();
    const int tab = gameWorld()->getModelScience()->getScienceRaw(science).getType();
    if (tab >= 0 && tab < kTabs) turnTo(TutorOrder::ShowScience, tab);
    pointing::pointAt(formatString("science %d", science));
}

void callFreely(int) {
    ActiveOption::openBrrackView();
    pointing::pointAt("yibing");
}

void build(void (*openPanel)()) {
    openPanel();
    pointing::pointAt("shengji");
}

void openPanel(const char* building) { // as ActiveOption opens the others
    constexpr int kPanel = 500;
    ActiveOption::openOver(building, SceneOrder::OverWindows, kPanel);
}

// The market sells it. Who is too young for that has his free calls at the Barracks, which need none.
void findFood(int) {
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    if (level >= opening::kFoodMarket) return ActiveOption::openFoodMarketView();
    callFreely(0);
}

void arrange(int) {
    gameWorld()->getModelFormation()->faceVictors();
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup");
}

void visit(int army) {
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, army);
}

void gatherAgainst(int host) { // a team
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, host, true);
}

// Whoever has just beaten him, wherever that was. On a march he sees them first.
void attackAgain(int) {
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    if (lost && lost->type != FightDuel::Campaign) return hooks::ModelFormation::attackAgain();
    SFGameSimulator::sendLocal(LocalMessage::ShowArmy, gameWorld()->getModelWarpath()->getRival(), true);
}

bool hasMarched() {
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    const bool isAtHome = !lost || lost->type == FightDuel::Campaign;
    return !isAtHome && (lost->type != FightDuel::Lords || lost->loyalty);
}

void challenge(int rival) {
    if (!ArenaView::offerDuel(rival)) ActiveOption::openArenaView();
}

enum Way { // up to Study they make him stronger
    Train,
    Formation,
    Strengthen,
    Dress,
    Buy,
    CallUp,
    Build,
    BuildHall,
    FreeCall,
    BuildAcademy,
    BuildArmoury,
    Recruit,
    Study,
    Help,
    Orders,
    Food,
    Targets,
    Levy,
    Visit,
    AttackAgain,
    VisitAgain,
    Raid,
    Duel,
    Challenge,
    Chest
};
bool isAgainst(int way) { // somebody whose name stands below the button
    return way == Visit || way == AttackAgain || way == VisitAgain || way == Raid;
}

std::string foeOf(Way way, int about) { // whom these attack; nobody for all others
    if (way == Challenge) {
        const auto& rivals = gameWorld()->getModelArena()->getEnemies();
        const auto rival = std::ranges::find(rivals, about, &ModelEnemy::getPlayerId);
        return rival == rivals.end() ? "" : rival->getEnemyName();
    }
    if (!isAgainst(way)) return "";
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    const bool isNamed = way == Visit || way == Raid;
    if (!isNamed && lost && lost->type != FightDuel::Campaign) return lost->armies[1].name;
    const int army = isNamed ? about : gameWorld()->getModelWarpath()->getRival();
    const auto& armies = gameWorld()->getModelWarpath()->getWarpathRaw(army / 1000 - 1).getArmyRawList();
    return armies.get(army).getName();
}

struct Look {
    ButtonLook picture;
    const char* caption; // when the picture has none
    void (*open)(int about);
};
const Look kLooks[] = {
    {{"button_xunlian_n.webp", "button_xunlian_t.webp"}, "", train},
    {{"button_buzheng_n.webp", "button_buzheng_t.webp"}, "", arrange},
    {{"button_qianghua_n.webp", "button_qianghua_t.webp"}, "", strengthen},
    {kRedButton, "ArmyView_Equipment", dress},
    {kRedButton, "SuperMarket_Tab", [](int) { buyGear(); }},
    {{"button_zhengbing_n.webp", "button_zhengbing_t.webp"}, "", callUp},
    {kGreenButton, "WarpathStrongView_Barracks", [](int) { build(ActiveOption::openBrrackView); }},
    {kGreenButton, "WarpathStrongView_Hall", [](int) { build([] { openPanel("HallView"); }); }},
    {kRedButton, "WarpathStrongView_FreeCall", callFreely},
    {kRedButton, "WarpathStrongView_Academy", [](int) { build(ActiveOption::openAcademyView); }},
    {kRedButton, "WarpathStrongView_Armoury", [](int) { build([] { openPanel("ArmouryView"); }); }},
    {kRedButton, "ArmyView_Recruit", recruit},
    {{"button_keji_n.webp", "button_keji_t.webp"}, "", study},
    {{"button_strongs_n.webp"}, "", [](int) { hooks::PlayerInfoView::callHelpView(1019); }},
    {kRedButton, "SuperMarket_Buy", [](int) { SFGameSimulator::sendLocal(LocalMessage::OfferOrders); }},
    {kRedButton, "mcSubsystem_Food", findFood},
    {kRedButton, "MissionView_MainlineTarget", [](int) { hooks::MissionView::switchToMainTargetView(); }},
    {{"button_zhengshou_n.webp", "button_zhengshou_t.webp"}, "", [](int) { ActiveOption::openTaxView(); }},
    {kRedButton, "WarpathStrongView_Visit", visit},
    {{"button_gongji_n.webp", "button_gongji_t.webp"}, "", attackAgain},
    {kRedButton, "WarpathStrongView_Visit", attackAgain},
    {{"button_gongji_n.webp", "button_gongji_t.webp"}, "", gatherAgainst},
    {kRedButton, "WarpathStrongView_Arena", [](int) { ActiveOption::openArenaView(); }},
    {{"button_gongji_n.webp", "button_gongji_t.webp"}, "", challenge},
    {kRedButton, "OnlineRewardDialogView_Title", [](int) { hooks::OnlineRewardIcon::clickIconCallBack(); }},
};

constexpr struct {
    std::string_view advice;
    Way way;
    int about = 0; // when the advice itself doesn't say it
} kWays[] = {
    {"FightView_Tip_Soldiers", CallUp},
    {"FightView_Tip_Reserve", Formation},
    {"FightView_Tip_Gear", Dress},
    {"FightView_Tip_Levels", Train},
    {"FightView_Tip_Shop", Buy},
    {"FightView_Tip_Heroes", Recruit},
    {"FightView_Tip_Places", Formation},
    {"FightView_Tip_StoodBetter", Formation},
    {"FightView_Tip_Shape", Formation},
    {"FightView_Tip_Barracks", Build},
    {"FightView_Tip_Hall", BuildHall},
    {"FightView_Tip_Smiths", Strengthen},
    {"FightView_Tip_Science", Study},
    {"FightView_Tip_Formation", Study},
    {"FightView_Tip_Targets", Targets},
    {"FightView_Lack_Order", Orders},
    {"FightView_Lack_Soldiers", CallUp},
    {"FightView_Lack_Call", FreeCall},
    {"NextOrders_Chest", Chest},
    {"FightView_Lack_Market", Food},
    {"FightView_Lack_Food", Food},
    {"FightView_Tip_Academy", BuildAcademy},
    {"NextSteps_Armoury", BuildArmoury},
    {"FightView_Tip_FearedArmoury", BuildArmoury},
    {"FightView_Tip_FearedAcademy", BuildAcademy},
    {"FightView_Else_Levy", Levy},
    {"FightView_Else_Army", Visit},
    {"FightView_Tip_Luck", AttackAgain},
    {"FightView_Tip_Ready", AttackAgain},
    {"FightView_Tip_Comrades", Raid},
    {"FightView_Else_Duel", Duel},
    {"FightView_Else_Rival", Challenge},
    {"WarpathStrongView_EquipmentEnhance", Dress},
    {"WarpathStrongView_ImproveEffectiveness", Recruit},
    {"WarpathStrongView_UpgradeMatrix", Study, ModelFormation::REFERENCE_SCIENCE_ID[0]},
    {"WarpathStrongView_EnhanceLevel ", Train},
};

const auto* findWay(std::string_view advice) {
    return std::ranges::find(kWays, advice, [](const auto& row) { return row.advice; });
}

const auto answered = hooks::WarpathStrongView::follow.answer([](const std::string& advice, int about) {
    if (const auto* const row = findWay(advice); row != std::end(kWays)) kLooks[row->way].open(about);
});

// After a lost battle of many: what would have helped, as soon as it is known.
class TeamLessonView : public WarpathStrongView {
public:
    static TeamLessonView* create() { return make<TeamLessonView>(); }
    bool init() override {
        if (!WarpathStrongView::init("", "")) return false;
        await();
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
        if (!WarpathStrongView::init("", "")) return false;
        lookAhead();
        followHim("AdviceAhead");
        hearOf(AdviceFor::BattleAhead);
        seek();
        return true;
    }
};
REGISTER_SCREEN(HelpAheadView);

} // namespace

bool WarpathStrongView::init(const std::string& known, const std::string& words) {
    if (!DialogueBaseView::init()) return false;
    getForm()->setTitle("WarpathStrongView_CampaignFailure");
    show(known, words);
    return true;
}

// What is said, and nothing of what stood there before.
Node* WarpathStrongView::turnPage(const std::string& words, float lift) {
    constexpr float kHighest = 170;
    const Size form = getContainer()->getContentSize();
    if (page_) page_->removeFromParent();
    page_ = add(getContainer(), Node::create());
    const Align align = words.find('\n') == words.npos ? Align::Centre : Align::Left; // several steps: a list
    Label* const advice = label(words, {.font = "font3", .box = {form.width - 80, 0}, .align = align});
    add(page_, fitHeight(advice, kHighest), {{form.width / 2, 290 + lift}});
    return page_;
}

void WarpathStrongView::await() {
    isAwaiting_ = true;
    turnPage(text("FightView_Tip_Thinking"));
}

void WarpathStrongView::seek() {
    Node* const search = screens::create(search_);
    if (!search) return;
    addChild(search);
    await(); // the old buttons would change under his finger
    seeker_ = dynamic_cast<AdviceSeeker*>(search);
    if (!seeker_) return;
    seeker_->onNews({this, &WarpathStrongView::readSoFar});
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
    if (AdviceFor(json::integer(event->getArgument(2))) == purpose_)
        hear(json::text(event->getArgument(0)), json::text(event->getArgument(1)));
}

void WarpathStrongView::readSoFar() {
    if (isAwaiting_ && !seeker_->getSoFar().empty())
        turnPage(text("FightView_Tip_Thinking") + "\n" + seeker_->getSoFar());
}

// Buttons that he sees stay where they are until he comes back the next time.
void WarpathStrongView::hear(const std::string& known, const std::string& words) {
    if (!isAwaiting_) return;
    const bool isNews = !known.empty() || !words.empty();
    show(isNews ? known : known_, isNews ? words : words_);
    touches().surprise(this);
}

void WarpathStrongView::show(std::string known, std::string words) {
    isAwaiting_ = false;
    known_ = known;
    words_ = words;
    const std::string advice = known.empty() ? hint() : known;
    const float middle = getContainer()->getContentSize().width / 2,
                lift = advice.empty() ? 60 : 0; // without advice the rest stands alone
    const bool isReady = known.starts_with("FightView_Tip_Ready");
    if (isReady) getForm()->setTitle("WarpathStrongView_Ahead");
    Node* const page = turnPage(!known.empty() ? words : advice.empty() ? "" : text(advice));
    add(page,
        label(isReady || isAhead_ ? "WarpathStrongView_NextStep" : "WarpathStrongView_EnhanceStrength",
              {.font = "font3", .colour = "yellow_1"}),
        {{middle, 176 + lift}});
    takeAdvisedSteps(known.empty() ? std::vector{advice} : TarroShare::splitEx(advice, " "));
    addUsualSteps();
    add(page, fitWidth(makeButtons(), getContainer()->getContentSize().width - 60),
        {.at = {middle, 96 + lift}, .anchor = Centre});
}

bool WarpathStrongView::leadsTo(int way) const {
    return std::ranges::count(steps_, way, &Step::way) > 0;
}

void WarpathStrongView::takeAdvisedSteps(const std::vector<std::string>& advice) {
    constexpr size_t kMost = 4;
    steps_.clear();
    for (const std::string& kind : advice) {
        const std::string key = kind.substr(0, kind.find(':'));
        const auto* const row = findWay(key);
        if (row == std::end(kWays) || leadsTo(row->way) || steps_.size() == kMost) continue;
        const Way way = row->way == AttackAgain && hasMarched() ? VisitAgain : row->way;
        steps_.push_back({way, key == kind ? row->about : parseInt(kind.substr(key.size() + 1))});
    }
    advised_ = steps_.size();
}

// What makes most lords stronger, where there is room left.
void WarpathStrongView::addUsualSteps() {
    constexpr size_t kUsual = 3;
    const int level = gameWorld()->getModelPlayerInfo()->getLevel(),
              step = gameWorld()->getModelPlayerInfo()->getGameStep();
    // Nothing makes all heroes stronger for so little.
    const int science = step >= opening::kSciences ? findStudy(true) : -1;
    if (science >= 0 && steps_.size() < kUsual && !leadsTo(Study)) steps_.push_back({Study, science});
    const Way growth = canAnybodyLearn() ? Train : BuildHall;
    for (const Way way : {step < 2000 ? growth : Formation,
                          gameWorld()->getModelFormation()->haveNakeHero() ? Dress : Strengthen, Help}) {
        const bool isOpen = way != Help || level > kBeginner;
        if (isOpen && steps_.size() < kUsual && !leadsTo(way)) steps_.push_back({way, 0});
    }
}

Node* WarpathStrongView::makeButtons() {
    std::vector<Node*> buttons;
    buttons_.clear();
    for (const Step& step : steps_) {
        const Look& look = kLooks[step.way];
        const Callback go(this, &WarpathStrongView::go, int(buttons.size()));
        SFMenuItemImage* const item =
            *look.caption ? button(look.picture, look.caption, go) : button(look.picture, go);
        const std::string foe = foeOf(Way(step.way), step.about);
        if (!foe.empty())
            add(item, fitWidth(label(foe, {.size = "size16px"}), 150),
                {.at = {0, -16}, .from = DownCentre, .anchor = Centre});
        buttons.push_back(item);
        buttons_.emplace_back(item);
    }
    if (advised_) {
        putFirst(0);
        giveName(buttons_.front(), "next step");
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

// When he comes back from what makes him stronger he finds here what is left to do, or his new chances.
void WarpathStrongView::go(int button) {
    const Step step = steps_[size_t(button)];
    const bool leavesForBattle = isAgainst(step.way) || step.way == Duel || step.way == Challenge,
               hasOthers = size_t(button) < advised_ && advised_ > 1;
    if (!leavesForBattle && (search_ || hasOthers)) {
        if (size_t(button) < advised_) putFirst((size_t(button) + 1) % advised_);
        if (search_) schedule({this, &WarpathStrongView::awaitReturn}, 0);
    } else {
        closeCCWinForm();
    }
    kLooks[step.way].open(step.about);
}

void WarpathStrongView::awaitReturn() {
    const Node* window = touches().getUppermostWindow();
    while (window && window != this) window = window->getParent(); // his form is a part of it
    const bool isHere = window;
    if (!isHere) isAway_ = true;
    if (!isHere || !std::exchange(isAway_, false)) return;
    unschedule({this, &WarpathStrongView::awaitReturn});
    FlyWordView::turnPage();
    seek();
}
