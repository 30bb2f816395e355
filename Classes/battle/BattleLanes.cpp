#include "Classes/battle/BattleLanes.h"

#include "Classes/battle/BattleLineSprite.h"
#include "Classes/ui/Layout.h"

using namespace engine;

namespace {

constexpr int kFew = 3;                     // lines that are seen from nearer
constexpr int kSteps[] = {0, 1, -1, -2, 2}; // from the middle of the field, in the order of the lines

} // namespace

float BattleLanes::getSize() const {
    return lines_ <= kFew ? 1.24f : 0.84f;
}

Point BattleLanes::getMiddle(int line) const {
    constexpr Point kMiddle{470, 306}, kFar{252, -138}, kNear{146, -82}; // from one to the next
    return kMiddle + (lines_ <= kFew ? kFar : kNear) * float(kSteps[line]);
}

Point BattleLanes::getPlace(int line) const {
    return getMiddle(line) - BattleLineSprite::kMeeting * getSize();
}

int BattleLanes::getOrder(int line) const {
    return 2 + kSteps[line];
}

// Many have marched here: it is paler than the grass between two lanes.
void BattleLanes::tread(Node* ground) const {
    constexpr float kSlope = -33.7f; // degrees: armies come three to the side for two up
    constexpr Colour kDust{226, 196, 142};
    constexpr struct {
        float along, length, width;
        uint8_t opacity;
    } kPatches[] = {{-130, 2.4f, 1, 70}, {0, 3, 1.35f, 110}, {130, 2.4f, 1, 70}};
    frames().loadSheet("events.plist");
    for (int line = 0; line < lines_; ++line) {
        for (const auto& patch : kPatches) {
            Sprite* const dust = ui::picture("puff_1.png");
            dust->setColor(kDust);
            dust->setOpacity(patch.opacity);
            dust->setRotation(kSlope);
            dust->setScale(patch.length * getSize(), patch.width * getSize());
            ui::add(
                ground, dust,
                {.at = getMiddle(line) + Point{0.83f, 0.55f} * (patch.along * getSize()), .anchor = Centre});
        }
    }
}
