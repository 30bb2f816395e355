#include "Classes/shop/VipRewardPage.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"

using namespace engine;
using namespace ui;

namespace {

constexpr float kMostBetween = 136; // from one thing to the next
constexpr float kPicture = 80;      // high and wide

// A picture with a caption below it.
Node* cell(Sprite* icon, Label* caption, float width) {
    Node* both = Node::create();
    both->setCascadeOpacity(true);
    icon->setScale(kPicture / std::max(1.0f, icon->getContentSize().height));
    fitWidth(caption, width - 8);
    add(both, icon, {.at = {0, 18}, .anchor = Centre});
    add(both, caption, {.at = {0, -38}, .anchor = Centre});
    return both;
}

} // namespace

ModelChargeGift loadVipBag(int level) {
    ModelChargeGift bag;
    const Json::Value bags = FileHelper::loadJson("charge_gift.json");
    if (level >= 0) bag.load(json::element(bags, size_t(level)));
    return bag;
}

bool VipRewardPage::init(int level) {
    constexpr Style kAmount{};
    setContentSize(kSize);
    setAnchor(0.5f, 0.5f);
    setCascadeOpacity(true);
    Node* ground = add(this, picture("vip__gif_bg.png"), {.from = DownCentre, .anchor = DownCentre});
    add(this, picture(formatString("vip_img_%d.png", level)), {.from = UpCentre, .anchor = UpCentre});

    const ModelChargeGift bag = loadVipBag(level);
    const struct {
        int amount;
        const char* icon;
    } kCoins[] = {{bag.getgl(), "giftbag_gold.webp"},
                  {bag.getsl(), "giftbag_silver.webp"},
                  {bag.getjg(), "giftbag_jg.webp"},
                  {bag.getww(), "giftbag_ww.webp"}};
    const auto count = std::ranges::count_if(kCoins, [](const auto& coin) { return coin.amount != 0; }) +
                       std::ssize(bag.geteq());
    const float between = std::min(kMostBetween, (kSize.width - 60) / float(std::max<ptrdiff_t>(1, count)));
    Point at{-between * float(count - 1) / 2, 0};
    const auto place = [&](Sprite* icon, Label* caption) {
        add(ground, cell(icon, caption, between), {.at = at, .from = Centre});
        at.x += between;
    };
    for (const auto& [amount, icon] : kCoins) {
        if (amount != 0) place(picture(icon), label(amount, kAmount));
    }
    for (const ModelChargeGiftItem& item : bag.geteq()) {
        const ModelEquipmentRawData& row =
            gameWorld()->getModelEquipment()->getEquipmentRaw(item.getitemId());
        CCSpriteTips* icon = CCSpriteTips::getCCSpriteTips(formatString("equip_%d.png", item.getitemId()));
        icon->setType(CCSpriteTips::Item, row.getId());
        Label* name = label(row.getName(), kAmount);
        name->setColor(row.getEquipmentColor());
        place(icon, name);
    }
    return true;
}
