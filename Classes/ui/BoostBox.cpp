/*
 * Shows three effects at the left and two offers at the right, and hands each accepted press to
 * whoever made the box. A press for merit goes straight to his callback, one for gold first
 * through payGold, which holds back hasty ones. The box itself neither compares prices with what
 * the player owns nor takes anything: canPayBoost does the comparing for whoever calls it. show
 * and showFull change labels and buttons that init has made, so init has to come first.
 */
#include "Classes/ui/BoostBox.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Refusal.h"
#include "engine/input/timing.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "rules/EncouragementRules.h"

#include <utility>

using namespace engine;
using namespace ui;

// Owning exactly the price is enough. The price in merit follows the player's present level and is
// asked for at every call. On false the player has already been told why, so the caller has
// nothing to do but stop.
bool canPayBoost(bool byGold) {
    const bool canPay = byGold ? player()->getGold() >= encouragement::kGold
                               : player()->getJunGond() >= encouragement::getMerit(player()->getLevel());
    if (canPay) return true;
    if (byGold)
        refuseForGold("SeigeTeamView_GoldShortage");
    else
        FlyWordView::showFlyWord("SeigeTeamView_MilitaryMedalsInsufficient");
    return false;
}

bool BoostBox::init(const Callback& forGold, const Callback& forMerit) {
    constexpr Size kSize{540, 104};
    constexpr float kRow = 32, kFirstOffer = 300, kOffer = 150;
    constexpr const char *kIcons[] = {"seige_attack.png", "seige_defend.png", "seige_lian.png"},
                         *kEffects[] = {"SeigeTeamView_Attack0", "SeigeTeamView_Defense0",
                                        "SeigeTeamView_WinningStreak0"};
    setContentSize(kSize);
    forGold_ = forGold;
    for (size_t i = 0; i < std::size(kIcons); ++i) {
        // Half the height is 52, so the rows lie at 84, 52 and 20, the middle one in the middle of
        // the box.
        const float y = kSize.height / 2 + kRow * (1 - float(i));
        effects_[i] = label(kEffects[i], {.colour = "yellow_3"});
        add(this, picture(kIcons[i]), {{16, y}})->setScale(0.62f);
        add(this, effects_[i].get(), startingAt(38, y));
    }

    const int merit = encouragement::getMerit(player()->getLevel());
    // The order matters: the first offer becomes buttons_[0], for gold, the second buttons_[1],
    // for merit, and the fast press below goes by that index.
    const struct {
        Text price;
        const char* colour;
        ButtonLook look;
        const char* caption;
        Text chance;
        Callback callback;
    } offers[] = {
        {text("SeigeTeamView_10Gold", encouragement::kGold),
         "gold",
         kBlueButton,
         "SeigeTeamView_GoldEncouraged",
         "SeigeTeamView_AlwaysHelps",
         {this, &BoostBox::payGold}},
        {text("SeigeTeamView_XBundle", merit), "yellow_3", kRedButton,
         "SeigeTeamView_MilitaryMedalsEncouraged",
         text("SeigeTeamView_OftenHelps", encouragement::kByMerit / 10), forMerit},
    };
    for (size_t i = 0; i < std::size(offers); ++i) {
        const auto& [price, colour, face, caption, chance, callback] = offers[i];
        // The offers stand at 300 and 450; the chance below each may be 140 wide, which leaves a
        // gap of 10 between them.
        const float x = kFirstOffer + kOffer * float(i);
        buttons_[i] = button(face, caption, callback);
        buttons_[i]->setScale(0.8f);
        add(this, {{label(price, {.colour = colour}), {.at = {x, 90}, .anchor = Centre}},
                   {buttons_[i], {{x, 52}}},
                   {fitWidth(label(chance, {.size = "size2", .colour = "yellow_2"}), kOffer - 10),
                    {.at = {x, 14}, .anchor = Centre}}});
    }
    buttons_[1]->setPressedFast(true); // his men can hear it thirty times
    return true;
}

// Hasty taps in a row pay once: whoever wants to pay again looks first.
void BoostBox::payGold() {
    // The time of this tap is kept even when the tap is refused. What counts is therefore the
    // pause since the last tap, not since the last payment: someone who goes on tapping quickly
    // pays nothing more until he waits.
    const double now = touches().getTime(), before = std::exchange(tappedAt_, now);
    if (now - before < timing::kInARow)
        return FlyWordView::showFlyWord(text("BoostBox_EachCosts", encouragement::kGold));
    forGold_();
}

// Several of the third kind make one more victory: he sees the part that he has paid.
void BoostBox::show(int attack, int defence, int wins) {
    // The wins are divided as a double, so that half of kForAWin gives 0.5 and not 0.
    const std::string effects[] = {text("SeigeTeamView_Attack") + formatString(" +%d%%", attack),
                                   text("SeigeTeamView_Defense") + formatString(" +%d%%", defence),
                                   text("SeigeTeamView_WinningStreak") + " +" +
                                       convertToString(double(wins) / encouragement::kForAWin)};
    for (size_t i = 0; i < std::size(effects); ++i) setStringAndBlink(effects_[i], effects[i]);
}

// The callbacks stay as they were, so the owner still hears the presses and has to answer them.
void BoostBox::showFull() {
    for (const auto& item : buttons_) setLook(item, kRedButton, false);
}
