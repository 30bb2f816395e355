/*
 * Shows how a team battle ended: the winning side, the player's own outcome and spoils, a table of
 * the armies, an item that was found, and advice after a defeat. It reads everything from the
 * battle view it was opened on, through data(). The rewards are worked out here by the kind of
 * battle, and the outcome line and the table share spoilsOf, so both tell the same amounts. Advice
 * may still be in the making, so a scheduled check waits for it. Replay, back and following the
 * advice all hand control back to the battle view.
 */
#include "Classes/battle/MultiFightResultView.h"

#include "Classes/battle/FightMgr.h"
#include "Classes/battle/FightResult.h"
#include "Classes/battle/MultiFightView.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/MoreBelow.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Reward.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/TouchPriority.h"
#include "Classes/ui/WhyNot.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/RaidRules.h"
#include "rules/WarRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kPage = 1; // a tag: what is laid out for the window
constexpr Point kPrize{900, 592};
constexpr float kWidth = 920, kRow = 55, kIcon = 34;
constexpr float kLowest = 130;        // of the list, or of the advice below it
constexpr float kFollow = 236;        // the button that leads on
// The list gives up two rows of 55 to the advice, whose band is 102 high with a gap of 8.
constexpr int kRows = 6, kBeside = 4; // of the list: alone, and with advice

std::string sideName(const MultiFightData& battle, size_t side, const MultiFightArmyInfo& army) {
    // Here the sides are kingdoms, and each army shows its own; the id is clamped to the three
    // that have names. In other battles all armies of a side share the side's name, and dashes
    // stand in for an empty one.
    if (battle.background <= 0 || battle.background == TeamWar)
        return LegionInfo::kindomName(std::clamp(army.getKindomId(), 0, 2));
    return battle.names[side].empty() ? "-- --" : battle.names[side];
}

Node* rowOf(const std::vector<Node*>& cells, const SFGrideTableView* table, int index, bool isOwn) {
    constexpr float kGap = 24; // between two columns, and beside the last one
    Node* const row = Node::create();
    row->setContentSize({kWidth, kRow});
    add(row, rowGround({kWidth - 6, kRow - 4}, index, isOwn), {.from = Centre});
    // Each cell is fitted into its column less the gap, so a long name cannot run into the next
    // column. There must be no more cells than the table has columns.
    for (int column = 0; column < int(cells.size()); ++column)
        add(row, fitWidth(cells[size_t(column)], table->getColumnWidth(column) - kGap),
            {.at = table->getColumnPosByCol(column), .anchor = Centre});
    return row;
}

Node* iconOf(int kind, float height) {
    Node* const icon = picture(formatString("rwd_%d.png", kind));
    icon->setScale(height / icon->getContentSize().height);
    return icon;
}

// The flag of each army that he has beaten, as far as there is room.
Node* winsOf(const MultiFightArmyInfo& army, Cloth foes) {
    constexpr int kMost = 3;
    constexpr float kFlag = 30;
    const int wins = army.getWinNum();
    std::vector<Node*> cells = {
        label(wins, {.font = "font2", .size = "size12", .colour = wins ? "color_green1" : "yellow_2"})};
    // Five wins show the number 5 and three flags; the number stays exact where the flags stop.
    // The flags wear the cloth of the other side, which the caller passes in.
    for (int i = 0; i < std::min(wins, kMost); ++i) {
        cells.push_back(Sprite::createWithFrame(dyed("flagRed.png", foes)));
        cells.back()->setScale(kFlag / cells.back()->getContentSize().height);
    }
    return line(cells, 3);
}

Node* fateOf(const MultiFightArmyInfo& army) {
    const int most = army.getMaxWinNum(); // so a side can lose with armies that nobody has beaten
    // The order matters: a known victor counts more than the wins. After him comes whoever reached
    // his most wins and left, and the rest are unbeaten. A most of 0 means no limit is known, so
    // nobody goes home by it.
    if (!army.getVictor().empty()) return label(Text(army.getVictor()), {.colour = "red_1"});
    return label(most > 0 && army.getWinNum() >= most ? Text(text("MultiFightResultView_WentHome", most))
                                                      : Text("MultiFightResultView_Unbeaten"),
                 {.colour = "color_green1"});
}

int64_t cut(double reward) { // what falls short of a whole number by an error of the sum is whole
    // A sum that comes out as 6899.9999999 gives 6900, while 6899.5 still gives 6899.
    return int64_t(reward + 1e-6);
}

// What the battle has brought one of them: merit, and in a war also silver.
std::vector<Reward> spoilsOf(const MultiFightData& battle, int side, const MultiFightArmyInfo& army) {
    // Merit comes first in every case, and a war adds silver as second; outcomeOf and rewardOf
    // read the entries by these places, so the order has to stay.
    const int64_t level = army.getLevel();
    const int wins = army.getWinNum();
    // True for the attackers when they have won, and for side 1 when they have not.
    const bool hasWon = battle.isAttackerWin() == (side == 0);
    if (battle.background == TeamSiege) {
        // Merit doubles for attackers who have won, not for defenders. At level 60 that is 110 *
        // 100 = 11000, or 22000 doubled, before the bonus for the streak is multiplied in.
        const int twice = hasWon && side == 0 ? 2 : 1;
        const double merit = double((level + 50) * 100 * twice) * (1 + campaign::getStreakBonus(wins));
        return {{Reward::Merit, int(cut(merit))}};
    }
    if (battle.background == TeamWar) {
        const kingdomwar::Reward reward = kingdomwar::getReward(level, wins, hasWon);
        return {{Reward::Merit, int(reward.merit)}, {Reward::Silver, int(reward.silver)}};
    }
    // In the other battles the server's own number is shown as it came.
    return {{Reward::Merit, army.getRewardNum()}};
}

// How it went for the player, and what he brings home.
Node* outcomeOf(const MultiFightData& battle, int side, const MultiFightArmyInfo& own) {
    const bool hasWon = battle.isAttackerWin() == (side == 0);
    const Style style{.colour = hasWon ? "gold" : "red_1"};
    std::vector<Node*> words{label(hasWon ? "MultiFightResultView_Won" : "MultiFightResultView_Lost", style)};
    const std::vector<Reward> spoils = spoilsOf(battle, side, own);
    // Without merit the line ends after two labels, and a war's silver is not looked at either.
    if (spoils[0].amount <= 0) {
        words.push_back(label("MultiFightResultView_NoSpoils"));
        return line(words, 8);
    }
    words.push_back(label(text("MultiFightResultView_Spoils", own.getWinNum())));
    for (const Reward& reward : spoils) {
        words.push_back(iconOf(reward.kind, kIcon));
        words.push_back(label(reward.inWords(), {.colour = "gold"}));
    }
    return line(words, 8);
}

// Who has beaten the most; of several the player, if he is one of them.
Node* bestOf(const MultiFightData& battle) {
    const std::string& player = gameWorld()->getModelPlayerInfo()->getNickName();
    const MultiFightArmyInfo* best = nullptr;
    int equals = 0;
    for (const Roster& roster : battle.rosters) {
        for (const MultiFightArmyInfo& army : roster) {
            // With wins of 2, 3, 3 and 1, the first 3 starts the count anew and the second makes
            // it 2, so equals is 2. The first of them stays best, unless a later equal one is the
            // player.
            const int more = army.getWinNum() - (best ? best->getWinNum() : 0);
            if (more > 0) equals = 0;
            if (more > 0 || (more == 0 && best && army.getName() == player)) best = &army;
            equals += more >= 0;
        }
    }
    // Nobody has won a duel: best is set by a win above zero, so armies with none leave it null,
    // and a plain 0 is shown.
    if (!best) return label(0);
    const bool isOwn = best->getName() == player;
    const std::string who = isOwn ? text("MultiFightResultView_You") : best->getName();
    const Style style{.colour = isOwn ? "gold" : "yellow_2"};
    if (equals == 1) return label(text("MultiFightResultView_Best", who, best->getWinNum()), style);
    // The one who is named is not counted among the others who share his number.
    return label(text("MultiFightResultView_BestOfMany", who, equals - 1, best->getWinNum()), style);
}

} // namespace

std::string MultiFightResultView::rewardOf(const MultiFightData& battle, int side,
                                           const MultiFightArmyInfo& army) {
    const std::vector<Reward> spoils = spoilsOf(battle, side, army);
    const int64_t merit = spoils[0].amount;
    if (battle.background == TeamSiege) return grouped(merit);
    if (battle.background == TeamWar) return formatString("%'d+%'d", merit, spoils[1].amount);
    // The two parts always add up to the merit: if 1200 is worth 1000 without the streak, the cell
    // reads 1,000+200. In a war the second number is the silver instead.
    const int base = raids::getWithoutStreak(int(merit), army.getWinNum());
    return formatString("%'d+%'d", base, merit - base);
}

bool MultiFightResultView::init(MultiFightView* battle) {
    if (!Layer::init()) return false;
    // Set before anything is built, since data() reads through it.
    battle_ = battle;
    setModal(TouchPriority::Results);
    notify_.addObserver(messages.claimCheer, this, &MultiFightResultView::getCheerRewardResp);
    Node* page = Node::create();
    page->setContentSize(adapterGetWindowSize());
    page->setPosition(adapterGetLeftBottomOffset());
    initBg();
    // The page has to hang here under its tag before the methods below, which look it up with
    // getChildByTag and add to it.
    addChild(page, 1, kPage);
    initButtons();
    setDetailContent();
    setDropItemInfo();
    // Asks in every frame until the advice is ready.
    schedule({this, &MultiFightResultView::awaitAdvice}, 0);
    return true;
}

const MultiFightData& MultiFightResultView::data() const {
    return battle_->getData();
}

void MultiFightResultView::initBg() {
    const Size seen = adapterGetVisibleSize();
    Sprite* const ground = Sprite::create(data().getLand(), "battle_sys_bg00.webp");
    const Size own = ground->getContentSize();
    // Width and height are scaled apart, so the land fills the window whatever its shape.
    ground->setScale(seen.width / own.width, seen.height / own.height);
    const char* const title = data().isAttackerWin() ? "battle_sys_text_av.webp" : "battle_sys_text_dv.webp";
    add(this, {
                  {ground, {.from = Centre}},
                  {panel("sbox_gray.png", {seen.width - 10, seen.height - 10}), {.from = Centre}},
                  {panel("sbox_form.png", seen), {.from = Centre}},
                  {picture(title), {.at = {0, kWindowHeight / 2 - 12}, .from = Centre, .anchor = UpCentre}},
              });
    const std::string& player = gameWorld()->getModelPlayerInfo()->getNickName();
    for (const int side : {0, 1}) {
        const Roster& armies = data().rosters[size_t(side)];
        const auto own = std::ranges::find(armies, player, &MultiFightArmyInfo::getName);
        // A player who was in neither roster, as when he reads somebody else's report, gets no
        // line of his own.
        if (own == armies.end()) continue;
        add(this, outcomeOf(data(), side, *own),
            {.at = {0, kWindowHeight / 2 - 98}, .from = Centre, .anchor = Centre});
    }
}

void MultiFightResultView::initButtons() {
    const bool isWar = data().isWar();
    Node* page = getChildByTag(kPage);
    const auto place = [page](SFMenuItemImage* button, float x) { add(page, button, {x, 74}); };
    if (isWar) {
        // Made in a war and nowhere else, which is why getCheerRewardResp checks cheer_ before it
        // uses it.
        cheer_ = button(kBlueButton, "FightView_Btn_InspireReward",
                        {this, &MultiFightResultView::askForCheerReward});
        sayWhyNot(cheer_,
                  gameWorld()->getKingDetailModelData()->isListed() ? "KindomFight_NoCherrReward" : "");
        place(cheer_, 490);
    }
    place(button(kBlueButton, "FightView_Btn_Replay", {this, &MultiFightResultView::replay}), 674);
    place(button(kRedButton, "FightView_Btn_Back", {this, &MultiFightResultView::back}), 858);
}

void MultiFightResultView::setDetailContent() {
    constexpr float kBestWide = 270; // up to the buttons
    const auto& [attackers, defenders] = data().rosters;
    const auto people = [](size_t count) { return label(text("MultiFightResultView_Xpeople", int(count))); };
    const auto beaten = [](const Roster& army, const Roster& foes) { // each of them by one victory
        size_t wins = 0;
        for (const MultiFightArmyInfo& foe : foes) wins += size_t(foe.getWinNum());
        // Each victory of a foe has beaten one army, but the number is capped at those who took
        // part: 12 wins against 10 armies show 10.
        return label(text("MultiFightResultView_Beaten", int(std::min(wins, army.size()))),
                     {.colour = "red_1"});
    };
    add(getChildByTag(kPage),
        table(
            {.columns = {0, 108, 142}, .row = 25},
            {{label("MultiFightResultView_JoinWar"), people(attackers.size() + defenders.size())},
             {label("MultiFightResultView_AttackingSide"), people(attackers.size()),
              beaten(attackers, defenders)},
             {label("MultiFightResultView_AntiSide"), people(defenders.size()), beaten(defenders, attackers)},
             {label("MultiFightResultView_MostWins"), fitWidth(bestOf(data()), kBestWide)}}),
        {30, 118});
    listArmies();
}

void MultiFightResultView::listArmies() {
    const MultiFightData& battle = data();
    const std::string& player = gameWorld()->getModelPlayerInfo()->getNickName();
    GridTableViewMargin margin{.cell = {kWidth, kRow}};
    margin.titles = {battle.isWar() ? "MultiFightResultView_Country" : "MultiFightResultView_Legion",
                     "MultiFightResultView_Name", "MultiFightResultView_Grade",
                     "MultiFightResultView_WinningStreak",
                     battle.isWar()             ? "MultiFightResultView_MilitaryMedalsSliver"
                     : battle.type == TeamSiege ? "MultiFightResultView_Legion_MilMedalsWinStreak"
                                                : "MultiFightResultView_MilitaryMedalsWinningStreak"};
    const bool areVictorsKnown = std::ranges::any_of(battle.rosters, [](const Roster& roster) {
        return std::ranges::any_of(roster, [](const auto& army) { return !army.getVictor().empty(); });
    });
    // The extra column stands before the last one. The cells below are pushed in the same order
    // under the same condition; if one changes without the other, cells end up under the wrong
    // title.
    if (areVictorsKnown) margin.titles.insert(margin.titles.end() - 1, "MultiFightResultView_BeatenBy");
    const int shown = isOwnDefeat() ? kBeside : kRows;
    SFGrideTableView* const table =
        SFGrideTableView::gridViewWithGrids({kWidth, float(shown) * kRow}, margin);
    const std::array<Cloth, 2> cloths = battle.getCloths();
    SFGridBase::Grids rows;
    int own = -1;
    for (const int side : {0, 1}) {
        // Battles whose kind comes no later than TeamSiege list the attackers alone.
        if (side == 1 && battle.background <= TeamSiege) break;
        for (const MultiFightArmyInfo& army : battle.rosters[size_t(side)]) {
            const bool isOwn = army.getName() == player;
            // The number of rows so far is the index of the one about to be added.
            if (isOwn) own = int(rows.size());
            const Style style{.colour = isOwn ? "gold" : "yellow_2"};
            std::vector<Node*> cells = {label(sideName(battle, size_t(side), army), style),
                                        label(army.getName(), style),
                                        label(text("MultiFightResultView_XLevel", army.getLevel()), style),
                                        winsOf(army, cloths[size_t(1 - side)])};
            if (areVictorsKnown) cells.push_back(fateOf(army));
            cells.push_back(
                line({iconOf(Reward::Merit, kIcon), label(rewardOf(battle, side, army), style)}, 6));
            rows.push_back(rowOf(cells, table, int(rows.size()), isOwn));
        }
    }
    table->addGrids(rows);
    // Own row 7 passes 8, the number of rows down to and including his. If he is not listed, own
    // is -1 and 0 is passed.
    table->getScrollArea()->scrollToBottomCell(own + 1, kRow); // what he has won himself comes first
    // The upper edge stays where it is: six rows stand on 130 and four on 240, and both reach up
    // to 460. The space set free below is for the advice.
    const float lowest = kLowest + float(kRows - shown) * kRow;
    add(getChildByTag(kPage), {{table, {.at = {20, lowest}, .anchor = DownLeft}},
                               {MoreBelow::create(table->getScrollArea(), kRow), {{480, lowest}}}});
}

// One of the attackers has found something. For the player it may be the best moment of his evening.
void MultiFightResultView::setDropItemInfo() {
    for (const MultiFightArmyInfo& army : data().rosters[0]) {
        // The first attacker with an item is shown, with his first item, and the loop ends there;
        // a second finder would be drawn over the same place.
        if (army.getReWardItemIds().empty()) continue;
        const ModelEquipmentRawData& item =
            gameWorld()->getModelEquipment()->getEquipmentRaw(army.getReWardItemIdsItem(0));
        const bool isOwn = army.getName() == gameWorld()->getModelPlayerInfo()->getNickName();
        const Text who = isOwn ? Text("MultiFightResultView_YouGet")
                               : Text(text("MultiFightResultView_Obtained", army.getName()));
        Label* name = label(item.getName());
        name->setColor(item.getEquipmentColor());
        Node* page = getChildByTag(kPage);
        showPrize(army.getReWardItemIdsItem(0));
        add(page, label(who), startingAt(712, 612));
        // The name has 148 of width, so that it ends before the picture of the prize.
        add(page, fitWidth(name, kPrize.x - 712 - 40), startingAt(712, 584));
        if (isOwn) praisePrize(item.getId());
        return;
    }
}

void MultiFightResultView::showPrize(int item) {
    // Added before the prize, so that it shines from behind it.
    Sprite* const rays = add(getChildByTag(kPage), picture("victory_rays.webp"), {.at = kPrize});
    rays->setScale(0.4f);
    rays->setBlend(Blend::Add);
    rays->runAction(act::scenery(act::forever(act::rotateBy(20, 360))));
    CCSpriteTips* const prize = CCSpriteTips::getCCSpriteTips(TarroShare::getEquipmentImageFile(item));
    prize->setType(CCSpriteTips::Item, item);
    prize->setScale(0.62f);
    add(getChildByTag(kPage), prize, {.at = kPrize});
}

bool MultiFightResultView::isOwnDefeat() const {
    // The losers are the defenders, at index 1, when the attackers have won. A battle without
    // duels counts as no defeat, since there was nothing the player could have fought better.
    const Roster& losers = data().rosters[data().isAttackerWin() ? 1 : 0];
    return !data().duels.empty() &&
           std::ranges::count(losers, gameWorld()->getModelPlayerInfo()->getNickName(),
                              &MultiFightArmyInfo::getName) > 0;
}

// For whoever has lost with his team. Nobody is led away from a lesson, or by an old battle.
void MultiFightResultView::awaitAdvice() {
    const TeamAdvice* const advice = battle_->getAdvice();
    // The check stays scheduled here, because the battle view may have its advice later.
    if (!advice || !isOwnDefeat()) return;
    if (!advice->isReady()) {
        // The waiting text is put up once; words_ tells the following frames that it is there.
        if (!words_) showAdvice(text("FightView_Tip_Thinking"));
        return;
    }
    // From here on the text is final, so the check ends before the band is built anew.
    unschedule({this, &MultiFightResultView::awaitAdvice});
    showAdvice(text("FightView_TipXXX", advice->getHeadline())); // he reads all when he follows it
    bool hasLesson = false;
    attention::hasLesson(hasLesson);
    // The text is shown in any case; the button needs fresh news, no lesson under way and a
    // counsel that names a remedy.
    if (!battle_->isNews() || hasLesson || advice->getCounsel().getFirst() == Remedy::None) return;
    SFMenuItemImage* const follow = button({"btn_next_n.png", "btn_next_t.png"}, "FightView_Follow",
                                           {this, &MultiFightResultView::followAdvice});
    follow->showBtnEffect(SFMenuItemImage::Light);
    follow->setScale(kFollow / follow->getContentSize().width);
    add(words_.get(), follow, {.at = {-kFollow / 2 - 16, 0}, .from = MiddleRight, .anchor = Centre});
    giveName(follow, "follow advice");
}

// Between the list and the buttons, as large as after any battle.
void MultiFightResultView::showAdvice(const std::string& words) {
    constexpr Size kBand{kWidth, float(kRows - kBeside) * kRow - 8};
    constexpr float kMargin = 16;
    // The waiting text and the advice use the same band in turn. Without this the second would lie
    // on top of the first.
    if (words_) words_->removeFromParent();
    Node* const band =
        add(getChildByTag(kPage), panel("bg1.webp", kBand), {.at = {20, kLowest}, .anchor = DownLeft});
    words_ = band;
    add(band,
        fitHeight(label(words, {.size = "size12",
                                .colour = "gold_1",
                                .box = {kBand.width - kFollow - 4 * kMargin, 0},
                                .outline = "color_black"}),
                  kBand.height - kMargin),
        {.at = {kMargin, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
}

// --- what the player does

void MultiFightResultView::replay() {
    battle_->replay(); // takes this one away
}

// It opens on the screen from which he fought.
void MultiFightResultView::followAdvice() {
    // The counsel is copied and the formation prepared before back(), as battle_ and this view may
    // not be used after it. What follows works with the local copy alone.
    const Json::Value counsel = battle_->getAdvice()->getCounsel().toJson();
    battle_->getAdvice()->prepareFormation();
    back(); // takes this one away
    ActiveOption::openOver("TeamLessonView");
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, counsel, int(AdviceFor::Duel));
}

void MultiFightResultView::back() {
    // The war is left while this view still exists; nothing of it may be touched after the battle
    // view has gone back.
    FightMgr::shared()->leaveWar();
    battle_->back();
}

void MultiFightResultView::askForCheerReward() {
    // The answer comes later, to getCheerRewardResp, which init made an observer of this message.
    claimed_.ask({}, messages.claimCheer);
}

void MultiFightResultView::getCheerRewardResp(SFActionEvent* event) {
    // On any status but 0 the button keeps its state and a word tells that there is no reward.
    if (event->getStatus() != 0) return FlyWordView::showFlyWord("KindomFight_NoCherrReward");
    // Once paid, the button gets a reason why it cannot be used again. The silver shown is worked
    // out here from the player's level, not read from the answer.
    if (cheer_) sayWhyNot(cheer_, "KindomFightRewardView_Tips1");
    FlyWordView::playScoreAnimation(
        {{Reward::Silver, kingdomwar::getCheerReward(gameWorld()->getModelPlayerInfo()->getLevel())}});
}
