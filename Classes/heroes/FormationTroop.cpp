#include "Classes/heroes/FormationTroop.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/battle/FightDuel.h"

using namespace engine;
using namespace ui;

Point FormationTroop::placeOf(int place, Side side) {
    constexpr Point kMiddle{608, 220};
    constexpr float kFront = 60, kStep = 97, kRow = 133; // riders in the last place stay on the land
    constexpr float kWider = 8;                          // what is nearer to the eye
    const int row = ranks::rowOf(place) - 1;
    const float out = kFront + kStep * float(ranks::columnOf(place)) + kWider * float(row);
    return kMiddle + Point{side == Own ? -out : out, -kRow * float(row)};
}

Point FormationTroop::placeAlone(int place) {
    constexpr Point kMiddle{479, 220};
    constexpr float kStep = 133;
    return kMiddle + Point{float(1 - ranks::columnOf(place)), float(1 - ranks::rowOf(place))} * kStep;
}

bool FormationTroop::init(int heroId, Side side, const std::string& name) {
    constexpr float kName = -44, kArms = 0.82f; // the longest name fits, and all are written alike
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    setCascadeOpacity(true);
    const ModelFormation::Battle& battle = gameWorld()->getModelFormation()->getBattle();
    figure_ = side == Own ? TroopFigure::create(heroId, TroopFigure::Own)
                          : TroopFigure::create(heroId, TroopFigure::Foe,
                                                battle ? battle->getCloths()[1] : Cloth::None);
    ring_ = picture("place_chosen.png");
    ring_->setVisible(false);
    light_ = picture("place_glow.png");
    light_->setOpacity(0);
    light_->setScale(1.25f, 1.8f);
    mark_ = FateMark::create(side);
    Label* const words = label(name, {.size = "size16px", .colour = "color_white", .outline = "color_black"});
    add(this, {{ring_, {.at = kGround, .from = Centre}},
               {light_, {.at = kGround, .from = Centre}},
               {figure_, {.from = Centre}},
               {fitWidth(words, kSize.width - 4, side == Own ? 1 : kArms),
                {.at = {0, kName}, .from = Centre, .anchor = Centre}},
               {mark_, {.at = {0, kWords}, .from = Centre}}});
    return true;
}

void FormationTroop::showFate(const Fate& fate) {
    mark_->show(fate);
    figure_->setDark(fate.round > 0 || fate.isMissing());
}

void FormationTroop::forgetFate() {
    mark_->forget();
    figure_->setDark(false);
}

void FormationTroop::setChosen(bool isChosen) {
    ring_->setVisible(isChosen);
}

void FormationTroop::glow(bool isGood) {
    constexpr Colour kGood{120, 255, 130}, kBad{255, 96, 72};
    light_->setColor(isGood ? kGood : kBad);
    light_->stopAllActions();
    light_->runAction(act::sequence(act::fadeTo(0.15f, 230), act::wait(0.5f), act::fadeOut(1)));
}
