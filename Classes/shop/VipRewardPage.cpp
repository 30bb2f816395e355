/*
 * Turns a VIP level's entry in charge_gift.json into a list of gifts and lays them out in a
 * centred row under the level's picture. getVipBag() does the reading and can be used without a
 * page, for instance to put the gifts into words. The page itself is built once for its level and
 * does not change afterwards.
 */
#include "Classes/shop/VipRewardPage.h"

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Reward.h"

using namespace engine;
using namespace ui;

namespace {

const ModelEquipmentRawData& rowOf(int item) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(item);
}

// A picture with its caption below it. Equipment tells of itself when it is tapped.
Node* cellOf(const VipGift& gift, float width) {
    constexpr float kPicture = 100; // high and wide
    CCSpriteTips* const icon = CCSpriteTips::getCCSpriteTips(gift.picture);
    Label* const caption = label(gift.caption);
    if (gift.item) {
        icon->setType(CCSpriteTips::Item, gift.item);
        caption->setColor(rowOf(gift.item).getEquipmentColor());
    }
    // Scaled by its height alone; the lower bound of 1 keeps a picture without height from causing
    // a division by zero.
    icon->setScale(kPicture / std::max(1.0f, icon->getContentSize().height));
    fitWidth(caption, width - 8);
    Node* const both = Node::create();
    add(both, icon, {.at = {0, 20}, .anchor = Centre});
    add(both, caption, {.at = {0, -54}, .anchor = Centre});
    return both;
}

} // namespace

std::vector<VipGift> getVipBag(int level) {
    ModelChargeGift bag;
    // The level is the index into the list. A negative one is raised to 0 first, since as a size_t
    // it would become a huge index.
    bag.load(json::element(FileHelper::loadJson("charge_gift.json"), size_t(std::max(0, level))));
    const std::pair<Reward, const char*> goods[] = {
        {{Reward::Gold, bag.getgl()}, "giftbag_gold.webp"},
        {{Reward::Silver, bag.getsl()}, "giftbag_silver.webp"},
        {{Reward::Merit, bag.getjg()}, "giftbag_jg.webp"},
        {{Reward::Prestige, bag.getww()}, "giftbag_ww.webp"},
    };
    std::vector<VipGift> gifts;
    for (const auto& [good, picture] : goods) {
        // Goods with an amount of 0 get no cell.
        if (good.amount) gifts.push_back({picture, grouped(good.amount), good.inWords()});
    }
    for (const ModelChargeGiftItem& item : bag.geteq()) {
        const int id = item.getitemId();
        const std::string name = rowOf(id).getName();
        // The id in the last field marks the gift as equipment: cellOf() then gives it a tip and
        // the colour of its row.
        gifts.push_back({TarroShare::getEquipmentImageFile(id), name, name, id});
    }
    return gifts;
}

bool VipRewardPage::init(int level) {
    constexpr float kMostBetween = 136, kRow = 700;
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    // VipSliderView fades the whole page in, which needs the children to follow the page's
    // opacity.
    setCascadeOpacity(true);
    add(this, picture(formatString("vip_img_%d.png", level)), {.from = UpCentre, .anchor = UpCentre});
    const std::vector<VipGift> gifts = getVipBag(level);
    if (gifts.empty()) return true; // there the invitation stands

    Node* const ground = add(this, picture("vip__gif_bg.png"), {.from = DownCentre, .anchor = DownCentre});
    // Up to five gifts stand 136 apart; more share the 700. Seven are 100 apart, with their
    // centres from -300 to 300.
    const float count = float(gifts.size()), between = std::min(kMostBetween, kRow / std::max(1.0f, count));
    for (size_t i = 0; i < gifts.size(); ++i)
        add(ground, cellOf(gifts[i], between),
            {.at = {(float(i) - (count - 1) / 2) * between, 0}, .from = Centre});
    return true;
}
