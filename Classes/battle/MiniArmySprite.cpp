#include "Classes/battle/MiniArmySprite.h"

#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

#include <optional>

using namespace engine;
using namespace ui;

namespace {

constexpr int kShake = 10;   // an action's tag
constexpr int kMachines = 4; // the class of troops that fight with catapults

// The pictures of one kind of soldier stand in a column, one below the other.
class Bands {
public:
    Bands(int soldierClass, bool isLeft)
        : height_(soldierClass == kMachines ? 16
                  : isLeft                  ? 42
                                            : 43),
          texture_(textures().load(
              formatString("battle_sys_ms_%d_%d.webp", isLeft ? 0 : 1, soldierClass == kMachines ? 1 : 0))) {}

    Frame* get(int number) const {
        return texture_
                   ? Frame::create(texture_, {0, float(number) * height_, texture_->getSize().width, height_})
                   : nullptr;
    }
    Animation* get(const std::vector<int>& numbers, float delay) const {
        Animation* animation = Animation::create(delay);
        for (const int number : numbers) animation->add(get(number));
        return animation;
    }

private:
    float height_;
    Ref<Texture> texture_;
};

} // namespace

// --- a troop

bool MiniTroopSprite::init(const FightTroop& troop, bool isLeft) {
    grid_ = troop.fid;
    maxSoldiers_ = std::max({1, troop.maxSoldiers, troop.soldiers});
    const Bands bands(troop.hero().soldier.soldierClass, isLeft);
    back_ = bands.get(4);
    strike_ = bands.get({0, 8, 9, 10, 10}, 0.1f);
    std::vector<int> cheers = {0};
    for (int i = 0; i < 4; ++i) cheers.insert(cheers.end(), {11, 11, 11, 12, 12, 12});
    cheers.insert(cheers.end(), {0, 0});
    win_ = bands.get(cheers, 0.05f);

    constexpr int kFalling[] = {0, 8, 6, 2, 5, 1, 7, 3, 4};
    Frame* stand = bands.get(0);
    for (int i = 8; i >= 0; --i) { // those behind first
        Sprite* figure = Sprite::createWithFrame(stand);
        figure->setPosition(float(12 * (i % 3) - 10 * (i / 3)), float(8 * (i % 3) + 6 * (i / 3)));
        addChild(figure);
        const int place = isLeft ? 3 * (i / 3) + 2 - i % 3 : i;
        figures_[size_t(std::ranges::find(kFalling, place) - kFalling)] = figure;
    }
    updateSoldierNum(troop.soldiers);
    return true;
}

void MiniTroopSprite::updateSoldierNum(int soldiers) {
    soldiers_ = std::max(0, soldiers);
    setVisible(soldiers_ > 0);
    const int64_t shown =
        std::min<int64_t>(9, (int64_t(maxSoldiers_) + 9 * int64_t(soldiers_) - 1) / maxSoldiers_);
    for (size_t i = 0; i < figures_.size(); ++i) figures_[i]->setVisible(int64_t(i) >= 9 - shown);
}

void MiniTroopSprite::play(Animation* animation) {
    for (Sprite* figure : figures_) {
        if (!figure->isVisible()) continue;
        figure->stopAllActions();
        figure->runAction(act::animate(animation));
    }
}

void MiniTroopSprite::playBack() {
    for (Sprite* figure : figures_) figure->setFrame(back_);
}

void MiniTroopSprite::playShake() {
    stopShake();
    Action* step = act::forever(act::sequence(act::moveBy(0.1f, {-1, 0}), act::moveBy(0.1f, {1, 0})));
    step->setTag(kShake);
    runAction(step);
}

void MiniTroopSprite::stopShake() {
    stopAction(kShake);
}

// --- an army

bool MiniArmySprite::init(const FightArmy& army, bool isLeft, int boosts) {
    isLeft_ = isLeft;
    for (const FightTroop& troop : army.troops) {
        if (troop.fid >= 0) troops_.push_back(MiniTroopSprite::create(troop, isLeft));
    }
    for (size_t i = 0; i < troops_.size(); ++i) addChild(troops_[isLeft ? i : troops_.size() - 1 - i]);

    const char* const outline = "form_title_stroke";
    wins_ = label("", {.colour = "gold", .outline = outline});
    Label* boost =
        label(boosts > 0 ? Text(formatString("+%d", boosts)) : "", {.colour = "green", .outline = outline});
    name_ = add(this, line({label(army.name, {.outline = outline}), boost, wins_}, 6),
                {.anchor = isLeft ? MiddleRight : Centre, .z = 1});
    updateTroopPosition();
    return true;
}

void MiniArmySprite::tell(void (MiniTroopSprite::*what)()) {
    for (MiniTroopSprite* troop : troops_) (troop->*what)();
}

void MiniArmySprite::updateTroopPosition() {
    int front = 2;
    for (const MiniTroopSprite* troop : troops_) {
        if (troop->getCurSoldierNum() > 0) front = std::min(front, troop->getGrid() / 3);
    }
    for (MiniTroopSprite* troop : troops_) {
        const float column = float(troop->getGrid() / 3 - front), row = float(troop->getGrid() % 3);
        const float side = isLeft_ ? -1 : 1;
        troop->setPosition(36 * row + side * 36 * column, side * 24 * column - 24 * row);
    }

    // The name stands behind the last who are left, where no blows fall.
    constexpr Point kBelow{2, -30}, kAbove{8, 60}; // the next line's army begins beside it
    std::optional<Point> last;
    for (const MiniTroopSprite* troop : troops_) {
        const Point place = troop->getPosition();
        if (troop->getCurSoldierNum() > 0 && (!last || (isLeft_ ? place.y < last->y : place.y > last->y)))
            last = place;
    }
    if (last) namePlace_ = *last + (isLeft_ ? kBelow : kAbove);
    placeName();
}

void MiniArmySprite::placeName() {
    Node* const ground = name_->getParent();
    name_->setPosition(ground == this ? namePlace_ : ground->toLocal(toWorld(namePlace_)));
}

void MiniArmySprite::showNameOn(Node* ground) {
    if (!ground) return;
    name_->removeFromParent(false);
    name_->setScale(getScaleX(), getScaleY());
    ground->addChild(name_);
    scheduleUpdate();
    placeName();
}

MiniArmySprite::~MiniArmySprite() {
    if (name_ && name_->getParent() != this) name_->removeFromParent();
}

void MiniArmySprite::showRelief() {
    if (winNum_) wins_->setString(text("MiniArmySprite_Relieved", winNum_));
}

void MiniArmySprite::setWinNum(int wins) {
    winNum_ = wins;
    if (wins >= 2) wins_->setString(text("MiniArmySprite_WinningStreak", wins));
}
