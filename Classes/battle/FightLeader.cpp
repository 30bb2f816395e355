/*
 * Shows one army's leader at the top of the window: a portrait, a bar for the soldiers left, and a
 * plate with name and level. init() lays everything out for the left side and mirrors it for the
 * right; count() then only moves the bar, measured against the strength init() stored. Call
 * count() only after init() has returned true, for without a portrait no bar is made.
 */
#include "Classes/battle/FightLeader.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"

#include <algorithm>

using namespace engine;
using namespace ui;

bool FightLeader::hasPortrait(const FightArmy& army) {
    constexpr int kNoPortrait = 100000; // head ids from here on
    return army.headId >= 0 && army.headId < kNoPortrait;
}

bool FightLeader::init(const FightArmy& army, bool isLeft, Cloth cloth) {
    if (!hasPortrait(army)) return false;
    // At least 1, because count() divides by it.
    initialSoldiers_ = std::max<int64_t>(army.initialSoldiers, 1);
    const auto put = [&](Node* thing, Point at) { // the right side is the left one's mirror image
        add(this, thing, {.at = {isLeft ? at.x : kWindowWidth - at.x, at.y}, .anchor = Centre});
    };
    Sprite* const portrait = Sprite::create(TarroShare::getGeneralHeadImage(army.headId), "general_0.webp");
    const Size size = portrait->getContentSize();
    // Leaves 10 units to the window's side and 4 to its top.
    const Point face = {size.width / 2 + 10, kWindowHeight - size.height / 2 - 4};
    put(portrait, face);

    Sprite* const ground = picture(isLeft ? "blood_left_bg.png" : "blood_right_bg.png");
    const Size room = ground->getContentSize();
    const Point bar = {face.x + size.width / 2 + room.width / 2 + 20, face.y + size.height / 4};
    put(ground, bar);
    blood_ = ProgressBar::create(picture(isLeft ? "blood_left.png" : "blood_right.png"));
    blood_->setFromRight(!isLeft);
    blood_->setColor(colourOf(cloth));
    blood_->setPercentage(100);
    put(blood_, bar);

    constexpr float kOutwards = 16, kEnds = 44; // names of places are long
    // Before mirroring, this lies 16 nearer the window's edge than the bar and one bar
    // background's height lower.
    const Point plate = bar - Point{kOutwards, room.height};
    Sprite* const name = picture(isLeft ? "duel_general_left_bg.png" : "duel_general_right_bg.png");
    put(name, plate);
    put(fitWidth(label(formatString("%s Lv. %d", army.name, army.level)),
                 name->getContentSize().width - kEnds),
        plate);
    return true;
}

void FightLeader::count(const FightArmy& army) {
    // With 750 left of 1000 the bar stands at 75.
    blood_->setPercentage(100 * float(army.getAliveSoilderNum()) / float(initialSoldiers_));
}
