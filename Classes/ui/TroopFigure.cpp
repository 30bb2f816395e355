/*
 * Builds one figure of the battle line from a soldier picture and a hero's head, and darkens it
 * when its men fall. Both pictures hang on one inner node, which carries scale and mirroring, so
 * they stay aligned. init() has to run before setDark(), which colours that node's children.
 */
#include "Classes/ui/TroopFigure.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Layout.h"

using namespace engine;
using namespace ui;

void TroopFigure::loadPictures() {
    frames().loadSheet("lineup.plist");
}

bool TroopFigure::init(int heroId, Side side, Cloth cloth) {
    constexpr float kFigure = 0.68f, kTallest = 148; // of what the sheet shows; riders are a little smaller
    constexpr float kGiant = 1.35f;                  // where there is less room than in battle
    constexpr Point kMiddle{10, 80};                 // of the sheet's frames, seen from the ground under him
    constexpr Point kNeck{52, 50};                   // in all pictures of heads, from the lower left corner
    constexpr int kSwordsman = 1;
    loadPictures();
    if (cloth == Cloth::None)
        cloth = side == Foe ? Cloth::Red : Cloth(gameWorld()->getModelPlayerInfo()->getKindomId());
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(heroId);
    int kind = row.getsoldierAnimId();
    // A kind without a picture falls back to kind 1. If that is missing too, troop stays null and
    // the head stands alone.
    if (!frames().get(formatString("troop_%d.png", kind))) kind = kSwordsman;
    const Frame* const troop = frames().get(formatString("troop_%d.png", kind));
    // A getTaller() of 20 gives 1.2, and 35 or more gives 1.35. A frame 185 high adds 148 / 185 =
    // 0.8, so the scale is 0.68 * 1.2 * 0.8 = 0.65.
    const float tall = std::min(kGiant, 1 + float(row.getTaller()) / 100),
                size = kFigure * tall * std::min(1.0f, kTallest / (troop ? troop->getRect().size.height : 1));
    setCascadeOpacity(true);
    men_ = add(this, Node::create(), {kGround});
    men_->setCascadeOpacity(true);
    men_->setScale(side == Own ? size : -size, size);
    if (troop) {
        Sprite* const drawn =
            add(men_.get(), Sprite::create(dyed(troop->getTexture(), cloth)), {kMiddle + troop->getOffset()});
        // The sprite starts with the whole dyed sheet, and only this cuts it down to the one
        // frame.
        drawn->setTextureRect(troop->getRect());
    }
    Sprite* const head = Sprite::create(formatString("fh_%d.webp", row.getHeadId()), "fh_0.webp");
    // Anchors are fractions of the picture, so the neck's pixels are divided by its size.
    head->setAnchor(kNeck.x / head->getContentSize().width, kNeck.y / head->getContentSize().height);
    const Frame* const neck = frames().get(formatString("troop_%d_neck", kind));
    add(men_.get(), head, {kMiddle + (neck ? neck->getOffset() : Point())});
    return true;
}

void TroopFigure::setDark(bool isDark) {
    constexpr Colour kWhite{255, 255, 255}, kFallen{168, 180, 180};
    for (const Ref<Node>& part : men_->getChildren()) part->setColor(isDark ? kFallen : kWhite);
}
