#include "Classes/ui/HeroFigure.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/LivingPicture.h"
#include "engine/actions/action.h"
#include "rules/EquipmentRules.h"

#include <string_view>

using namespace engine;
using namespace ui;
using Define = ModelEquipmentDefine;

namespace {

constexpr Size kSize{270, 400};

// From the back to the front; he himself stands at 0. What lies over him is made for him, and dyed; what
// stands behind him has a picture for each piece.
constexpr struct {
    int type, z;
    const char* name;
} kPieces[] = {{Define::HORSE_TYPE, -2, nullptr}, // see steedPicture
               {Define::WEAPOND_TYPE, -1, "slung_%d.webp"},
               {Define::MANTEAU_TYPE, 1, "cloak_on_%d.webp"},
               {Define::ARMOR_TYPE, 2, "armour_on_%d.webp"}};

// Plain horses have the coat that suits who rides them: brown, white, black, red, grey, dun or pied. Those of
// higher ranks are known by their own.
std::string steedPicture(int row, int rank, int look) {
    constexpr std::string_view kCoats =
        "5021642304562103465351413026502416303421541324105302616321635"; // from look 1 on
    if (rank > equipment::Blue) return formatString("steed_%d.webp", row);
    return formatString("steed_%d_%d.webp", row, kCoats[size_t(look - 1) % kCoats.size()] - '0');
}

} // namespace

bool HeroFigure::init(const Callback& tapped) {
    tapped_ = tapped;
    setContentSize(kSize);
    return true;
}

void HeroFigure::show(int heroId) {
    ModelGeneral* const heroes = gameWorld()->getModelGeneral();
    const int look = heroes->getHeroRaw(heroId).getHeadId();
    const bool isOther = std::exchange(hero_, heroId) != heroId;
    if (isOther) {
        removeAllChildren();
        worn_ = {};
        if (heroId <= 0) return;
        const std::string body = formatString("sa_%d.webp", look);
        if (tapped_) {
            CCSpriteEx* const button = CCSpriteEx::getCCSpriteEx(body);
            button->setSelectorWithTarget(tapped_);
            add(this, button, {.from = Centre});
        } else {
            add(this, picture(body), {.from = Centre});
        }
        blink(add(this, picture(formatString("sa_%d_lids.webp", look)), {.from = Centre}), 3.6f);
    }
    const ModelHero& hero = heroes->getActiveHero(heroId);
    for (size_t i = 0; i < worn_.size(); ++i) {
        const auto& [type, z, name] = kPieces[i];
        const ModelEquipmentData* const item = hero.getWorn(type);
        const int row = item ? item->getRid() : 0;
        if (std::exchange(worn_[i].row, row) == row) continue;
        if (worn_[i].shown) worn_[i].shown->removeFromParent();
        worn_[i].shown = nullptr;
        const bool isHorse = type == Define::HORSE_TYPE;
        if (!item || (isHorse && isOnFoot_)) continue;
        const int rank = item->getEquipmentRawData().getColor();
        Texture* const drawn = isHorse ? textures().load(steedPicture(row, rank, look))
                               : z < 0 ? textures().load(formatString(name, row))
                                       : dyedForRank(formatString(name, look), rank);
        if (!drawn) continue;
        Sprite* const piece = Sprite::create(drawn);
        worn_[i].shown = piece;
        if (isHorse) { // it looks past him
            add(this, piece, {.at = {-20, 0}, .from = DownCentre, .anchor = DownCentre, .z = z})
                ->setScale(0.94f);
        } else {
            add(this, piece, {.from = Centre, .z = z});
        }
        if (!isOther) come(i);
    }
}

// The horse steps up to him; what he puts on shines for a moment.
void HeroFigure::come(size_t place) {
    constexpr float kSeconds = 0.5f, kFar = 70;
    auto* const piece = static_cast<Sprite*>(worn_[place].shown.get());
    piece->runAction(act::fadeIn(0.6f * kSeconds));
    if (kPieces[place].type == Define::HORSE_TYPE) {
        piece->setPosition(piece->getPosition() - Point{kFar, 0});
        piece->runAction(act::easeOut(act::moveBy(kSeconds, {kFar, 0}), 2));
        return;
    }
    Sprite* const shine = add(piece, Sprite::create(piece->getTexture()), {.from = Centre});
    shine->setBlend(Blend::Add);
    shine->runAction(act::sequence(act::wait(0.6f * kSeconds), act::fadeOut(kSeconds), act::removeSelf()));
}
