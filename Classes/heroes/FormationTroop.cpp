#include "Classes/heroes/FormationTroop.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kFigure = 0.68f, kTallest = 148; // of what the sheet shows; riders are a little smaller
constexpr Colour kWhite{255, 255, 255}, kFallen{140, 130, 150};

} // namespace

Point FormationTroop::placeOf(int place, Side side) {
    constexpr Point kMiddle{608, 220};
    constexpr float kFront = 62, kStep = 104, kRow = 133;
    constexpr float kWider = 8; // what is nearer to the eye
    const int row = ranks::rowOf(place) - 1;
    const float out = kFront + kStep * float(ranks::columnOf(place)) + kWider * float(row);
    return kMiddle + Point{side == Own ? -out : out, -kRow * float(row)};
}

Point FormationTroop::placeAlone(int place) {
    constexpr Point kMiddle{479, 220};
    constexpr float kStep = 133;
    return kMiddle + Point{float(1 - ranks::columnOf(place)), float(1 - ranks::rowOf(place))} * kStep;
}

void FormationTroop::loadPictures() {
    frames().loadSheet("lineup.plist");
}

Node* FormationTroop::figureOf(int heroId, Side side) {
    constexpr Point kMiddle{10, 80}; // of the sheet's frames, seen from the ground under him
    constexpr Point kNeck{52, 50};   // in all pictures of heads, from the lower left corner
    constexpr int kSwordsman = 1;
    loadPictures();
    if (side == Foe) frames().loadSheet("lineup_foes.plist");
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(heroId);
    int kind = row.getsoldierAnimId();
    if (!frames().get(formatString("troop_%d.png", kind))) kind = kSwordsman;
    const Frame* const troop = frames().get(formatString("troop_%d.png", kind));
    const float size = kFigure * std::min(1.0f, kTallest / (troop ? troop->getRect().size.height : 1));
    Node* const figure = Node::create();
    figure->setCascadeOpacity(true);
    Node* const ground = add(figure, Node::create(), {kGround});
    ground->setCascadeOpacity(true);
    ground->setScale(side == Own ? size : -size, size);
    add(ground, picture(formatString(side == Own ? "troop_%d.png" : "troop_%d_foe.png", kind)), {kMiddle});
    Sprite* const head = Sprite::create(formatString("fh_%d.webp", row.getHeadId()), "fh_0.webp");
    head->setAnchor(kNeck.x / head->getContentSize().width, kNeck.y / head->getContentSize().height);
    const Frame* const neck = frames().get(formatString("troop_%d_neck", kind));
    add(ground, head, {kMiddle + (neck ? neck->getOffset() : Point())});
    return figure;
}

bool FormationTroop::init(int heroId, Side side, const std::string& name) {
    constexpr float kName = -44, kArms = 0.82f; // the longest name fits, and all are written alike
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    setCascadeOpacity(true);
    figure_ = figureOf(heroId, side);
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
    setDark(fate.round > 0);
}

void FormationTroop::forgetFate() {
    mark_->forget();
    setDark(false);
}

void FormationTroop::setDark(bool isDark) {
    for (const Ref<Node>& part : figure_->getChildren().front()->getChildren())
        part->setColor(isDark ? kFallen : kWhite);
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
