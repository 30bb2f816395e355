/*
 * Builds one troop of the battle line from a figure, a ring and a glow on the ground, and a ribbon
 * with the name and the mark of its fate. The static functions reckon where a place lies on the
 * screen, and init puts the parts together once. Later calls only switch what is there: the fate
 * makes the ribbon longer and darkens the figure, and forgetFate takes both back. The heights of
 * ribbon, mark and words hang together, so change them together.
 */
#include "Classes/heroes/FormationTroop.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/battle/FightDuel.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kLine = 19, kAir = 4; // of the words, and around them
constexpr float kTop = -34;           // of their plate, with one line: below the men's feet
constexpr float kMark = 17;           // what would become of them, below the name

} // namespace

Point FormationTroop::placeOf(int place, Side side) {
    constexpr Point kMiddle{608, 224};
    constexpr float kFront = 76, kStep = 95, kRow = 130; // riders in the last place stay on the land
    constexpr float kWider = 8;                          // what is nearer to the eye
    const int row = ranks::rowOf(place) - 1;
    // In rowOf 1 and column 0 it is 76 from the middle: x is 532 for his own and 684 for a foe. In
    // rowOf 2 and column 1 it is 76 + 95 + 8 = 179, so his own stand at (429, 94).
    const float out = kFront + kStep * float(ranks::columnOf(place)) + kWider * float(row);
    return kMiddle + Point{side == Own ? -out : out, -kRow * float(row)};
}

Rect FormationTroop::wordsOf(int place, Side side) {
    constexpr float kHeight = kLine + kMark + kAir;
    // Reaches from 74 to 34 below the place, which is where the ribbon ends and begins once a fate
    // is shown under a name of one line.
    return {placeOf(place, side) + Point{-kSize.width / 2, kTop - kHeight}, {kSize.width, kHeight}};
}

Point FormationTroop::placeAlone(int place) {
    constexpr Point kMiddle{479, 228};
    constexpr float kStep = 133, kRow = 130; // the last row's words stand on the land
    // Row 1, column 1 is the middle. Lower numbers lie further right and up: row 0, column 0 is at
    // (612, 358).
    return kMiddle + Point{kStep * float(1 - ranks::columnOf(place)), kRow * float(1 - ranks::rowOf(place))};
}

bool FormationTroop::init(int heroId, Side side, const std::string& name) {
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    setCascadeOpacity(true);
    // There may be no battle; then a foe gets no cloth of his own.
    const ModelFormation::Battle& battle = gameWorld()->getModelFormation()->getBattle();
    figure_ = side == Own ? TroopFigure::create(heroId, TroopFigure::Own)
                          : TroopFigure::create(heroId, TroopFigure::Foe,
                                                battle ? battle->getCloths()[1] : Cloth::None);
    ring_ = picture("place_chosen.png");
    ring_->setVisible(false);
    light_ = picture("place_glow.png");
    light_->setOpacity(0);
    light_->setScale(1.25f, 1.8f);
    add(this, {{ring_, {.at = kGround, .from = Centre}},
               {light_, {.at = kGround, .from = Centre}},
               {figure_, {.from = Centre}}});
    addPlate(name, side);
    return true;
}

// A foe's long kind in two lines: smaller words couldn't be read. They hide his own men's feet, and nobody's
// face.
void FormationTroop::addPlate(const std::string& name, Side side) {
    constexpr Style kName{.size = "size8", .colour = "color_white", .outline = "color_black"};
    constexpr float kWidest = kSize.width - 2 * kAir;
    std::vector<Label*> lines = {label(name, kName)};
    const size_t blank = name.find(' ');
    if (side == Foe && blank != name.npos && lines[0]->getContentSize().width > kWidest)
        lines = {label(name.substr(blank + 1), kName), label(name.substr(0, blank), kName)};
    const float above = kLine * float(lines.size() - 1);
    named_ = {kSize.width, kLine + kAir + above};
    plate_ = add(this, panel("name_ribbon.png", named_),
                 {.at = {0, kTop + above}, .from = Centre, .anchor = UpCentre});
    // Centre of the lowest line, 45.5 below the troop's. A second line is put 19 higher and the
    // ribbon's top rises as much, so its lower edge stays at -57 and the mark keeps its place.
    float line = kTop - (kAir + kLine) / 2;
    mark_ = add(this, FateMark::create(side), {.at = {0, line - kMark - 1}, .from = Centre});
    for (Label* const words : lines) {
        add(this, fitWidth(words, kWidest), {.at = {0, line}, .from = Centre, .anchor = Centre});
        line += kLine;
    }
}

void FormationTroop::showFate(const Fate& fate) {
    mark_->show(fate);
    // The ribbon hangs from its top, so it grows downwards, behind the mark.
    plate_->setContentSize({named_.width, named_.height + kMark});
    figure_->setDark(fate.round > 0 || fate.isMissing());
}

void FormationTroop::forgetFate() {
    mark_->forget();
    plate_->setContentSize(named_);
    figure_->setDark(false);
}

void FormationTroop::setChosen(bool isChosen) {
    ring_->setVisible(isChosen);
}

void FormationTroop::glow(bool isGood) {
    constexpr Colour kGood{120, 255, 130}, kBad{255, 96, 72};
    light_->setColor(isGood ? kGood : kBad);
    // A glow still running would go on fading this one; after it has stopped, the new one starts
    // from whatever light is left.
    light_->stopAllActions();
    light_->runAction(act::sequence(act::fadeTo(0.15f, 230), act::wait(0.5f), act::fadeOut(1)));
}
