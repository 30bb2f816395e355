#include "Classes/ui/BoostBox.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/EncouragementRules.h"

using namespace engine;
using namespace ui;

bool BoostBox::init(const Look& look, const Callback& forGold, const Callback& forMerit) {
    constexpr const char *kIcons[] = {"seige_attack.png", "seige_defend.png", "seige_lian.png"},
                         *kEffects[] = {"SeigeTeamView_Attack0", "SeigeTeamView_Defense0",
                                        "SeigeTeamView_WinningStreak0"};
    setContentSize(look.size);
    add(this, panel("seige_box.png", look.size), {.anchor = DownLeft});
    for (size_t i = 0; i < std::size(kIcons); ++i) {
        const Point at = look.first + look.step * float(i);
        counts_[i] = label(0, {.size = "size3"});
        effects_[i] = label(kEffects[i], {.colour = "yellow_3"});
        add(this, {{picture(kIcons[i]), {at}},
                   {counts_[i], startingAt(at.x + 36, at.y)},
                   {effects_[i], startingAt(at.x + look.effect.x, at.y + look.effect.y)}});
    }

    const int merit = encouragement::getMerit(gameWorld()->getModelPlayerInfo()->getLevel());
    const struct {
        Text price;
        const char* colour;
        ButtonLook look;
        const char* caption;
        const Callback& callback;
    } offers[] = {
        {"SeigeTeamView_10Gold", "gold", kBlueButton, "SeigeTeamView_GoldEncouraged", forGold},
        {text("SeigeTeamView_XBundle", merit), "yellow_3", kRedButton,
         "SeigeTeamView_MilitaryMedalsEncouraged", forMerit},
    };
    for (size_t i = 0; i < std::size(offers); ++i) {
        const auto& [price, colour, face, caption, callback] = offers[i];
        const Point at = look.offers[i];
        buttons_[i] = button(face, caption, callback);
        buttons_[i]->setScale(0.8f);
        buttons_[i]->setPressedFast(true); // his men can hear it thirty times
        add(this, {{label(price, {.colour = colour}), {at}}, {buttons_[i], {at - Point{0, 50}}}});
    }
    return true;
}

void BoostBox::show(int attack, int defence, int wins, const Text& endurance) {
    const std::string counts[] = {convertToString(attack), convertToString(defence),
                                  convertToString(wins / double(encouragement::kForAWin))};
    const std::string effects[] = {text("SeigeTeamView_Attack") + formatString(" +%d%%", attack),
                                   text("SeigeTeamView_Defense") + formatString(" +%d%%", defence),
                                   text("SeigeTeamView_WinningStreak") + " +" + endurance.shown};
    for (size_t i = 0; i < std::size(counts); ++i) {
        setStringAndBlink(counts_[i], counts[i]);
        effects_[i]->setString(effects[i]);
    }
}

void BoostBox::showFull() {
    for (const auto& item : buttons_) setLook(item, kRedButton, false);
}
