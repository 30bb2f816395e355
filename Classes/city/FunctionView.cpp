/*
 * Builds the bar at the bottom of the screen: a row of buttons, the chat, and two large buttons in
 * the corner. The table kFunctions tells how a button looks, what it opens, from when the player
 * has it and what its badge means. showFunctionButtons compares that table with the player's
 * progress and adds or removes cells in cells_, and showBadges then asks the entries for their
 * news. init must make the frame before the row, because the row locks world_. Messages, changes
 * of the player and alarms of the calendar lead back to these two methods and to showFlame.
 */
#include "Classes/city/FunctionView.h"

#include "Classes/models/BetterGear.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelDailyQuest.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/BarButton.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Padlock.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr Size kCell{85, 88};                    // the widest place in the row of buttons
constexpr float kRowLeft = 232, kRowRight = 192; // beside it the chat and the two large buttons
// Marks both the badge in its cell and the number in the badge. It must differ from the tags in
// kFunctions, since the opener sits in the same cell under such a tag.
constexpr int kBadge = 20;                       // a tag

// --- what waits behind a button

int runningEvents() {
    // find gives a place in the list, so 0 is a hit as well; the comparison makes of it the 0 or 1
    // that a plain badge needs.
    return calendar::find(calendar::kCalls, getGameHour()) >= 0;
}

int applicants() {
    return int(gameWorld()->getModelLegion()->getLegionApplicantVec().size());
}

int pupils() {
    const ModelTrain* const school = gameWorld()->getModelTrain();
    return int(std::ranges::count_if(gameWorld()->getModelGeneral()->getActiveList(),
                                     [=](const ModelHero& hero) { return school->isWaitingFor(hero); }));
}

int betterGear() { // in the store house
    return int(std::ranges::count_if(gameWorld()->getModelGeneral()->getActiveList(), hasBetterGear));
}

int lostRanks() { // that he can win back
    return gameWorld()->getModelArena()->findVictor() != nullptr;
}

int finishedQuests() {
    SFGameWorld* const world = gameWorld();
    return world->getModelMainTarget()->countRewards() + world->getModelMainQuest()->countRewards() +
           world->getModelDailyQuest()->countRewards() + getActiveness()->countRewards();
}

// --- the buttons

void openContests() { // the arena, or the throne while lords contend for it
    ActiveOption::openOver("QunYingHuiView", SceneOrder::Windows, WindowTag::Arena);
    hooks::GuideMgr::triggerGuideEvent(lesson::ArenaOpened);
}

void openWorld() {
    // The thousands of a game step name the map: a step of 5000 would give 5 and the text
    // GameStepDefine_Force5.
    constexpr int kMap = opening::kWorld / 1000; // of the campaign, must have been won
    // The button stays in its corner while it is locked, so the condition is tested again here and
    // the player is told what is missing. It must match the one for setLocked in
    // showFunctionButtons.
    if (gameWorld()->getModelPlayerInfo()->getGameStep() < opening::kWorld)
        return FlyWordView::showFlyWord(
            text("Lv_LessThan_GotoWorld", text(formatString("GameStepDefine_Force%d", kMap))));
    ActiveOption::openWorldView();
}

// Its mark means the hero who can dress better. Without one the window opens where it was last.
void openGear() {
    const GearMove next = findGearMove();
    if (!next) return void(ActiveOption::openOver("EnhanceView"));
    hooks::EnhanceView::open(hooks::EnhanceView::Slots, next.hero, next.piece);
}

void openTavern() {
    hooks::ArmyView::switchTableViewRecruit();
}

// One entry of the bar. Without level or step a button is there from the start, and without news
// it gets no badge. A corner of {0, 0} means the row, so a corner button needs some other offset.
struct Function {
    int tag;
    const char* name;
    ButtonLook look;
    void (*open)();
    int level = 0, step = 0; // of the player, from which on he has it
    int (*news)() = nullptr;
    bool isCounted = false; // the badge says how many
    Point corner = {};      // its place, when it stands in the bar's corner and not in the row
};

// The row from its left end on, then the corner.
const Function kFunctions[] = {
    {.tag = BarButton::Heroes,
     .name = "heroes",
     .look = {"btn_troop_n.webp", "btn_troop_n2.webp"},
     .open = [] { ActiveOption::openOver("HeroNewView"); },
     .news = pupils},
    {.tag = BarButton::Gear,
     .name = "gear",
     .look = {"btn_strong_n.webp", "btn_strong_n2.webp"},
     .open = openGear,
     .news = betterGear},
    {.tag = BarButton::Tavern,
     .name = "tavern",
     .look = {"btn_recruit_a.webp", "btn_recruit_b.webp"},
     .open = openTavern,
     .step = opening::kTavern},
    {.tag = BarButton::Shop,
     .name = "shop",
     .look = {"btn_item_a.webp", "btn_item_b.webp"},
     .open = ActiveOption::openShop},
    {.tag = BarButton::Quests,
     .name = "quests",
     .look = {"btn_quest_n.webp", "btn_quest_n2.webp"},
     .open = [] { ActiveOption::openOver("MissionView"); },
     .news = finishedQuests,
     .isCounted = true},
    {.tag = BarButton::Arena,
     .name = "arena",
     .look = {"btn_qunyh_n.webp", "btn_qunyh_n2.webp"},
     .open = openContests,
     .level = opening::kArena,
     .news = lostRanks},
    {.tag = BarButton::Events,
     .name = "events",
     .look = {"btn_activity_a.webp", "btn_activity_b.webp"},
     .open = [] { ActiveOption::openOver("LargeActivityPage"); },
     .level = opening::kWarEvents,
     .news = runningEvents},
    {.tag = BarButton::Legion,
     .name = "legion",
     .look = {"btn_corps_n.webp", "btn_corps_n2.webp"},
     .open = ActiveOption::openLegion,
     .level = opening::kLegions,
     .news = applicants,
     .isCounted = true},
    {.tag = BarButton::Options,
     .name = "options",
     .look = {"btn_setting_a.webp", "btn_setting_b.webp"},
     .open = [] { ActiveOption::openOver("QuestionTab", SceneOrder::OverWindows); }},
    {.tag = BarButton::Campaign,
     .name = "campaign",
     .look = {"btn_campaign_n.webp", "btn_campaign_n2.webp"},
     .open = ActiveOption::openBattleView,
     .corner = {-92, 2}},
    {.tag = BarButton::World,
     .name = "world",
     .look = {"btn_world_n.webp", "btn_world_n2.webp"},
     .open = openWorld,
     .corner = {-3, 5}},
};

// A member keeps the legion's button below the level for it; leaving the legion there takes it
// away again, because the change of legionId runs showFunctionButtons.
bool isInRow(const Function& function) {
    const ModelPlayerInfo* player = gameWorld()->getModelPlayerInfo();
    const bool isMember = function.tag == BarButton::Legion && player->getLegionId() > 0;
    return function.corner == Point() && (player->getLevel() >= function.level || isMember) &&
           player->getGameStep() >= function.step;
}

// The result is used without a test for the end of the table, so node must carry a tag from
// kFunctions, as the cells do.
const Function& functionOf(const Node* node) {
    return *std::ranges::find(kFunctions, node->getTag(), &Function::tag);
}

Node* cellOf(const Function& function, float width, const Callback& callback) {
    Node* cell = Node::create();
    cell->setContentSize({width, kCell.height});
    cell->setTag(function.tag);
    SFMenuItemImage* const opener = button(function.look, callback);
    const Size drawn = opener->getContentSize();
    const float reach = std::min(width, drawn.width); // fingers beside it mean its neighbour
    // The pictures move left by half of what was cut, so they stay centred over the narrower
    // opener: 90 wide in a cell of 70 leaves a reach of 70 and a shift of 10.
    for (const Ref<Node>& look : opener->getChildren())
        look->setPosition(look->getPosition() - Point{(drawn.width - reach) / 2, 0});
    opener->setContentSize({reach, drawn.height});
    giveName(add(cell, opener, {.at = {0, 42}, .from = DownCentre, .tag = function.tag}), function.name);
    if (!function.news) return cell;
    Node* badge = add(cell, picture(function.isCounted ? "mai_num_bg.png" : "mai_num_bg1.png"),
                      {.at = {26, -20}, .from = UpCentre, .tag = kBadge, .z = 1});
    if (function.isCounted)
        add(badge, label("", {.size = "size8", .colour = "color_white"}), {.from = Centre, .tag = kBadge});
    return cell;
}

} // namespace

FunctionView::FunctionView() = default;
FunctionView::~FunctionView() = default;

bool FunctionView::init() {
    if (!Layer::init()) return false;
    setPosition(adapterGetdScnVisibleOrigin());
    setContentSize(adapterGetVisibleSize());
    addFrame();
    if (DebugOption::shared()->getIsShowTestView()) addDebugMenu();
    showFunctionButtons();

    notify_.attention(".playerInfo.lv", this, &FunctionView::showFunctionButtons,       //
                      ".playerInfo.gs", this, &FunctionView::showFunctionButtons,       //
                      ".playerInfo.legionId", this, &FunctionView::showFunctionButtons, //
                      ".playerInfo.jl", this, &FunctionView::showFlame);
    attention::lessonChanged.observe({this, &FunctionView::showFlame});
    attention::stepChanged.observe({this, &FunctionView::showFlame});
    notify_.addObserver(LocalMessage::RefreshFunctions, this, &FunctionView::updateLargeActivity, //
                        LocalMessage::ClockChanged, this, &FunctionView::showBadges,              //
                        LocalMessage::AskForQuests, this, &FunctionView::updateQuestState,        //
                        LocalMessage::Tutor, this, &FunctionView::cmd_handder);
    for (const auto& news : {ModelGeneral::kNews, ModelTrain::kNews, ModelEquipmentModelData::kNews})
        notify_.addObserver(news, this, &FunctionView::showBadges);
    notify_.addObserver({messages.legionApplicants, messages.target, messages.quests, messages.dailyQuests,
                         messages.activeness, messages.arena},
                        this, &FunctionView::showBadges);
    // An alarm at both ends of an event's hours lets the badge come and go on time. The alarms
    // count in seconds, so minute 720 is set as 43200.
    for (const calendar::Hours& hours : calendar::kEvents) {
        for (const int minute : {hours.begin, hours.end})
            alarms_.addAlarm(60 * minute, this, &FunctionView::updateLargeActivity);
    }
    for (const calendar::war::Phase battle : {calendar::war::FirstBattle, calendar::war::SecondBattle})
        alarms_.addAlarm(60 * calendar::war::kPhases[battle - 1].end, this, &FunctionView::kindomDataUpdate);

    constexpr int kPage = 50;
    // Emptied first, so that the badge, which counts this list, doesn't show applicants from
    // before until the answer comes.
    gameWorld()->getModelLegion()->clearLegionApplicantList();
    gameWorld()->getModelLegion()->requestApplicantList(kPage);
    updateQuestState();
    return true;
}

void FunctionView::addFrame() {
    frames().loadSheet("War.plist");
    add(this, picture("lang_bottom_left.webp"), {.anchor = DownLeft});
    add(this, picture("lang_bottom_right.png"), {.from = DownRight, .anchor = DownRight, .z = 1});
    Node* const chat =
        add(this, button({"liaotian_bar_n.webp", "liaotian_bar_t.webp"}, {this, &FunctionView::openChat}),
            {.at = {0, 1}, .anchor = DownLeft, .tag = 16, .z = 1});
    whisper_ = add(chat, picture("mai_num_bg1.png"), {.at = {-12, -12}, .from = UpRight});
    // Set by hand once, for a whisper that came before this bar was made; later changes come
    // through the observer.
    showWhisper();
    attention::whisperChanged.observe({this, &FunctionView::showWhisper});
    war_ = add(this, picture("War-1.png"), {.at = {-136, 56}, .from = DownRight, .z = 1}); // of the campaign
    // These are made once and kept out of cells_, so neither level nor step removes them and
    // showBadges passes them by.
    for (const Function& function : kFunctions) {
        if (function.corner == Point()) continue;
        Node* const opener =
            add(this, button(function.look, {this, &FunctionView::menuMainFuncCallBack, function.open}),
                {.at = function.corner, .from = DownRight, .anchor = DownRight, .tag = function.tag, .z = 1});
        giveName(opener, function.name);
        if (function.tag == BarButton::World) world_ = opener;
    }
}

void FunctionView::addDebugMenu() {
    const ButtonLook look{"btn_3_n.png"};
    add(this, button(look, std::string("test"), {this, &FunctionView::openTestView}),
        {.at = {80, 90}, .z = 1});
    add(this, button(look, "FunctionView_FarmLand", {this, &FunctionView::openFarmView}),
        {.at = {80, 152}, .z = 1});
}

// Off the stage all that moves stands still and ends, so it begins anew. The arrow that leads home from the
// world lies over the way back there: one tap too many means neither.
void FunctionView::onEnter() {
    constexpr double kMoment = 1.5;
    Layer::onEnter();
    // Entering again would otherwise start a second endless animation on top of the first.
    war_->stopAllActions();
    // Twenty pictures at 24 a second take about 0.83 seconds; with the wait of 2 a round lasts
    // about 2.8 seconds.
    Animation* const call = Animation::create("War-%d.png", 1, 20, 1.0f / 24);
    war_->runAction(act::scenery(act::forever(act::sequence(act::animate(call), act::wait(2)))));
    showFlame();
    touches().surprise(world_, kMoment);
}

// Nobody marches without orders, or where something else comes first. In a lesson only that shines of which
// it speaks.
void FunctionView::showFlame() {
    // Orders alone aren't enough: while a step or a lesson is on, the mark hides, and the
    // observers set in init bring it back once those flags change.
    war_->setVisible(gameWorld()->getModelPlayerInfo()->getJunLing() > 0 && !attention::hasStep &&
                     !attention::isOnLesson);
}

// --- the buttons

// Each has its place from the first day on, also while others are still to come: fingers remember it.
void FunctionView::showFunctionButtons() {
    // Counts the whole row, also buttons the player doesn't have yet, so that the width stays the
    // same when one arrives. On a screen 1136 wide the nine entries share 1136 - 232 - 192 = 712,
    // which gives 79.1 each; at 1280 it would be 95.1, and kCell limits it to 85.
    const auto all = std::ranges::count(kFunctions, Point(), &Function::corner);
    const float room = getContentSize().width - kRowLeft - kRowRight;
    const float width = std::min(kCell.width, room / float(all));
    // Must be read before the loop, which fills cells_; read later, it would be false after the
    // first button, and the rest would jump at the start.
    const bool isFirstTime = cells_.empty();
    float left = kRowLeft;
    for (const Function& function : kFunctions) {
        if (function.corner != Point()) continue;
        // The search goes by tag, because cells_ is in order of arrival, not of the row: a tavern
        // that comes later stands behind the options.
        const auto shown = std::ranges::find(cells_, function.tag, &Node::getTag);
        if (isInRow(function) && shown == cells_.end()) {
            Node* const cell =
                cellOf(function, width, {this, &FunctionView::menuMainFuncCallBack, function.open});
            cells_.emplace_back(
                add(this, cell, {.at = {left + width / 2, kCell.height / 2}, .anchor = Centre}));
            if (!isFirstTime) // what is new jumps
                cell->runAction(act::repeat(
                    act::sequence(act::scaleTo(0.3f, 1.1f), act::scaleTo(0.2f, 1), act::wait(0.1f)), 2));
        } else if (!isInRow(function) && shown != cells_.end()) {
            (*shown)->removeFromParent();
            // The cell leaves the scene before its entry is erased, since shown can't be used
            // afterwards.
            cells_.erase(shown);
        }
        // Moves on for missing buttons too, which leaves their gap open.
        left += width;
    }
    setLocked(world_, gameWorld()->getModelPlayerInfo()->getGameStep() < opening::kWorld);
    showBadges();
}

void FunctionView::showBadges() {
    for (const Ref<Node>& cell : cells_) {
        Node* badge = cell->getChildByTag(kBadge);
        if (!badge) continue;
        // A badge exists only where cellOf found a news function, so the call needs no test here.
        const int news = functionOf(cell).news();
        badge->setVisible(news > 0);
        if (auto* number = badge->getChildByTag<Label>(kBadge)) number->setString(convertToString(news));
    }
}

void FunctionView::showWhisper() {
    whisper_->setVisible(attention::isWhispered);
}

void FunctionView::menuMainFuncCallBack(void (*open)()) {
    // Row and corner buttons come through here, so this flag blocks both and also silences the
    // click. The chat and the debug buttons have callbacks of their own and don't heed it.
    if (GlobalData::shared()->getopenSFtableView()) return;
    AudioManager::shared()->playEffect(sound::kClick);
    open();
}

void FunctionView::openChat() {
    if (ActiveOption::openOver("ChatRoomView", SceneOrder::OverWindows))
        hooks::ChatNodeView::removeChatNode();
}

void FunctionView::openTestView() {
    scenes()->openOver("testView", "TestView", SceneOrder::Windows);
}

void FunctionView::openFarmView() {
    ActiveOption::openFarmView();
}

void FunctionView::cmd_handder(SFActionEvent* event) {
    // Argument 0 is the order, argument 1 the tag of the wanted button. Only cells_ is searched,
    // so a button that isn't in the row yet gets no answer.
    if (json::integer(event->getArgument(0)) != TutorOrder::WhereIsButton) return;
    for (const Ref<Node>& cell : cells_) {
        if (cell->getTag() == json::integer(event->getArgument(1))) tellPlace(cell);
    }
}

// --- quests and war events

void FunctionView::updateQuestState() {
    for (const RequestId request :
         {messages.target, messages.quests, messages.dailyQuests, messages.activeness})
        SFGameSimulator::shared()->sendActionRequest(request);
}

void FunctionView::updateLargeActivity() {
    showBadges();
    SFGameSimulator::sendLocal(LocalMessage::EventsChange);
}

void FunctionView::kindomDataUpdate() {
    constexpr int kLevelBeforeWorld = 20;
    showBadges();
    // Asked only in summer and from level 21 on, since the comparison leaves out 20 itself. The
    // badges are renewed in any case.
    if (gameWorld()->getModelGameInfo()->getGameSeason() == calendar::Summer &&
        gameWorld()->getModelPlayerInfo()->getLevel() > kLevelBeforeWorld)
        SFGameSimulator::shared()->sendActionRequest(messages.warKing);
}
