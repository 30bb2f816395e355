/*
 * Shows the player's boosts, soldiers, defences and waiting times, and asks the server for more
 * boosts. The code around it feeds in counts and end times; the clocks turn these into seconds and
 * call a TimeUp method when they run out. A tap on a boost button passes canInspire and
 * canPayBoost before the request goes out, and the counts rise only when
 * receiver_mineFight_inspire_resp gets the answer. boosts_ feeds the labels, the limit on boosts
 * and the limit on defences, so a change to it has to reach all of these.
 */
#include "Classes/kingdomwar/MineFightPanel.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/BoostBox.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFFontManager.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "rules/MineRules.h"

using namespace engine;
using namespace ui;

namespace {

// These values index boosts_, effects_, kEffects, kKeys and kWords, and the server answers with
// the same numbers; a new order would have to change everywhere.
enum Boost { Attack, Defence, Endurance };
constexpr float kLeft = 14;
constexpr Style kRow{.size = "size18px", .colour = "color1"};

void paint(Label* words, const char* colour) {
    words->setColor(SFFontManager::shared()->getFontColor(colour));
}

CountDownNode* timer(int seconds, const char* colour, const Callback& timeUp) {
    return CountDownNode::countDownNode(seconds, {.size = kRow.size, .colour = colour}, timeUp,
                                        CountDownNode::Minutes);
}

} // namespace

bool MineFightPanel::init() {
    constexpr int kHelp = 1009;
    setContentSize(kSize);
    MenuItem* const ground =
        add(this, MenuItem::create({}), {.anchor = DownLeft}); // no tap goes through it to the map
    ground->setContentSize(kSize);
    add(ground, panel("minefight_operation_bg.png", kSize), {.anchor = DownLeft});
    initBoosts();
    initRows();
    slide_ = button({"warn_l2r_normal.png"}, {this, &MineFightPanel::toggle});
    // Mirrored to agree with isShown_, which starts as true; toggle uses the same rule.
    slide_->setScaleX(-1);
    giveName(slide_, "aside");
    SFMenuItemImage* const help = helpButton(kHelp);
    help->setScale(0.7f);
    add(this, {{slide_, {.at = {18, -38}, .from = UpRight}}, {help, {.at = {-22, -22}, .from = UpRight}}});
    notify_.addObserver(messages.boostMiners, this, &MineFightPanel::receiver_mineFight_inspire_resp);
    // Redraws the soldiers when either their number or its maximum changes in the player's data.
    notify_.attention(".playerInfo.sn", this, &MineFightPanel::updateSoldiers, //
                      ".playerInfo.snm", this, &MineFightPanel::updateSoldiers);
    return true;
}

void MineFightPanel::initBoosts() {
    constexpr struct {
        const char *icon, *caption, *colour;
    } kEffects[] = {{"seige_at_icon.png", "ATK ", "color4"},
                    {"seige_df_icon.png", "DEF ", "gold"},
                    {"seige_sl_icon.png", "WIN ", "color5"}};
    for (size_t i = 0; i < std::size(kEffects); ++i) {
        Sprite* const icon = picture(kEffects[i].icon);
        icon->setScale(0.6f);
        Label* const caption = label(std::string(kEffects[i].caption), {.size = "size10px"});
        caption->setColor({255, 251, 204});
        caption->setOutline({122, 55, 6}, 1.5f);
        effects_[i] = label(0, {.size = "size10px", .colour = kEffects[i].colour});
        // The three columns start 98 apart, at 10, 108 and 206.
        add(this, line({icon, caption, effects_[i]}, 2), {{10 + 98 * float(i), 244}});
    }

    const auto offer = [this](float x, const char* coin, int price, const char* colour,
                              const ButtonLook& look, bool byGold) {
        Node* const icon = picture(coin);
        SFMenuItemImage* const item = button(look, "MineFight_Boost", {this, &MineFightPanel::boost, byGold},
                                             {.size = "size8", .colour = "white_yellow"});
        // Brings coins of any size to a height of 20: one 40 high gets 0.5. The lower bound of 1
        // prevents a division by zero for a picture without height.
        icon->setScale(20 / std::max(1.0f, icon->getContentSize().height));
        item->setScale(0.6f);
        add(this, line({icon, label(price, {.size = "size18px", .colour = colour}), item}, 4), {{x, 204}});
        return item;
    };
    SFMenuItemImage* const forGold =
        offer(kLeft, "jin.webp", encouragement::kGold, "gold_2", {"btn_2_n.png", "btn_2_d.png"}, true);
    giveName(forGold, "encourage");
    // The price in merit depends on the player's level and is worked out once, here; a level
    // gained later does not change this label.
    offer(168, "tip_merit.png", encouragement::getMerit(player()->getLevel()), "color4",
          {"btn_3_n.png", "btn_3_d.png"}, false);
    const Style odds{.size = "size10px", .colour = "yellow_2"};
    add(this, {{label("SeigeTeamView_AlwaysHelps", odds), startingAt(kLeft, 178)},
               {label(text("SeigeTeamView_OftenHelps", encouragement::kByMerit / 10), odds),
                startingAt(168, 178)}});
    boostClock_ = timer(0, "color11", {this, &MineFightPanel::boostTimeUp});
    add(this, boostClock_, {.at = {kSize.width / 2, 160}, .anchor = Centre});
}

void MineFightPanel::initRows() {
    // Until updateMoveCD brings the real end, the clock runs from 2600 seconds, so the panel does
    // not claim too early that he may move.
    constexpr int kUntilTheServerAnswers = 2600;
    SFMenuItemImage* const recruit =
        button({"button_zhengbing_n.webp", "button_zhengbing_t.webp"}, {this, &MineFightPanel::recruit});
    recruit->setScale(0.65f);
    soldiers_ = label("", kRow);
    defenceCount_ = label("", kRow);
    mineClock_ = timer(0, "green", {this, &MineFightPanel::mineTimeUp});
    moveClock_ = timer(kUntilTheServerAnswers, "color9", {this, &MineFightPanel::moveTimeUp});
    add(this, {{line({label("MineFight_MilitaryStrength", kRow), soldiers_}, 8), {{kLeft, 140}}},
               {recruit, {.at = {-56, 140}, .from = DownRight}},
               {line({label("MineFight_DefenceSucceeded", kRow), defenceCount_}, 8), {{kLeft, 104}}},
               {line({label("MineFight_MineCooldown", kRow), mineClock_}, 8), {{kLeft, 70}}},
               {line({label("MineFight_ActionCooldown", kRow), moveClock_}, 8), {{kLeft, 36}}}});
    // These two write into labels, so they come after the labels are made. The count of 0 stands
    // until the server's arrives.
    updateSoldiers();
    updateDefineContinuous(0);
}

// --- aside and back

void MineFightPanel::toggle() {
    constexpr float kSeconds = 0.7f;
    // The slide is relative to where the panel is. A second tap halfway would add another one and
    // leave the panel out of place, so the button rests until toggleEnd.
    slide_->setEnabled(false);
    slide_->setScaleX(isShown_ ? 1 : -1); // it points where the panel will go next
    // Still reads the old state, as does the arrow above: a shown panel goes 340 to the left, a
    // hidden one 340 back. isShown_ may only change after both.
    const float way = isShown_ ? -kSize.width : kSize.width;
    isShown_ = !isShown_;
    runAction(act::sequence(act::moveBy(kSeconds, {way, 0}), act::call({this, &MineFightPanel::toggleEnd})));
}

void MineFightPanel::recruit() {
    ActiveOption::openOver("ConscriptionView", SceneOrder::OverWindows);
}

// --- values

void MineFightPanel::updateSoldiers() {
    constexpr float kRoom = 130;
    soldiers_->setString(formatString("%'d/%'d", player()->getSoldier(), player()->getSoldierMax()));
    // The width depends on the digits, so the text has to be fitted again after each change.
    fitWidth(soldiers_, kRoom);
}

// Keeps the count, so that updateBoost can show it again with a new limit. The limit depends on
// the VIP level and on the endurance boost, so this has to be called after initBoost, which does
// not redraw it.
void MineFightPanel::updateDefineContinuous(int count) {
    defences_ = count;
    const int most = mines::getMostDefences(player()->getVipLevel(), boosts_[Endurance]);
    defenceCount_->setString(formatString("%d/%d", count, most));
}

void MineFightPanel::updateMoveCD(int64_t end) {
    // Painted before the clock is set: should the time be up already, the green of moveTimeUp is
    // not painted over.
    paint(moveClock_, "color9");
    moveClock_->setSecond(getSecondsUntil(end));
}

void MineFightPanel::moveTimeUp() {
    paint(moveClock_, "green");
    moveClock_->setString(text("MineFight_MovableOrAttackable"));
}

void MineFightPanel::updateMineCD(int64_t end) {
    paint(mineClock_, "red_1");
    mineClock_->setSecond(getSecondsUntil(end));
}

void MineFightPanel::mineTimeUp() {
    paint(mineClock_, "green");
    mineClock_->setString(text("MineFight_MovableOrAttackable"));
}

// --- encouragement

void MineFightPanel::initBoost(const Json::Value& boosts) {
    constexpr const char* kKeys[] = {"aa", "da", "wa"};
    for (int kind = Attack; kind <= Endurance; ++kind) {
        // Replaces the old count and does not add to it, so it can be called again with fresh
        // data. Counts are held to 0 to 1000.
        boosts_[kind] = json::as<json::Within<0, 1000>>(json::member(boosts, kKeys[kind]));
        showBoost(kind);
    }
}

// Of a win that it takes several for, he sees the part that he has paid.
void MineFightPanel::showBoost(int kind) {
    // Attack and defence show their count as a percentage, so 7 reads +7%. Endurance is divided as
    // a double, to keep the fraction: if a win took 4, a count of 6 would read +1.5.
    const int count = boosts_[kind];
    effects_[kind]->setString(kind == Endurance
                                  ? " +" + convertToString(double(count) / encouragement::kForAWin)
                                  : formatString(" +%d%%", count));
}

void MineFightPanel::updateBoostCD(int64_t end) {
    const int seconds = getSecondsUntil(end);
    // An end that has passed frees the boost, but one still ahead does not block it; that is left
    // to setCanBoost.
    if (seconds < 1) setCanBoost(true);
    boostClock_->setSecond(seconds);
}

void MineFightPanel::setCanBoost(bool can) {
    canBoost_ = can;
    paint(boostClock_, can ? "color11" : "color9");
}

void MineFightPanel::boostTimeUp() {
    setCanBoost(true);
    boostClock_->setString("");
}

// Checks the limit before the waiting time, so at the limit he does not read that waiting would
// help. The limit is on the sum of all three kinds, not on each. The clock blocks him only while
// canBoost_ is false: with the flag set he may go on even though seconds are still running.
bool MineFightPanel::canInspire() const {
    const char* const refusal =
        boosts_[Attack] + boosts_[Defence] + boosts_[Endurance] >= encouragement::kMost
            ? "SeigeTeamView_InspiredHighestState"
        : !canBoost_ && boostClock_->getSecond() > 0 ? "MineFight_InpsirationNotCooldown"
                                                     : nullptr;
    if (refusal) FlyWordView::showFlyWord(refusal);
    return !refusal;
}

void MineFightPanel::boost(bool byGold) {
    // The order spares him any question of payment when a boost is refused anyway. No count
    // changes here, since the server picks the kind.
    if (canInspire() && canPayBoost(byGold)) boost_.ask({}, messages.boostMiners, byGold);
}

void MineFightPanel::receiver_mineFight_inspire_resp(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    updateBoost(event->getStatus(1));
    updateBoostCD(json::as<ModelCD::Time>(event->getArgument(2)));
    // Comes after updateBoostCD, which may set the flag itself, so that the server's word is the
    // last.
    setCanBoost(json::boolean(event->getArgument(3)));
}

void MineFightPanel::updateBoost(int kind) {
    constexpr const char* kWords[] = {"MineFight_AttackTimes", "MineFight_DefenceTimes",
                                      "MineFight_WinTimes"};
    // A kind outside the three means that the attempt brought nothing. Leaving here also keeps it
    // from being used as an index; the waiting time is still updated by the caller.
    if (kind < Attack || kind > Endurance) return FlyWordView::showFlyWord("SeigeTeamView_EncouragedFailure");
    ++boosts_[kind];
    showBoost(kind);
    FlyWordView::showFlyWord(kWords[kind]);
    // More endurance can change how many defences are possible, so the old count is shown against
    // the new limit.
    updateDefineContinuous(defences_);
}
