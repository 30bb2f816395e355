// An army of a team battle: a handful of small soldiers for each troop, its lord's name and what he has won.
#pragma once

#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "rules/battle/FightDuel.h"

#include <array>

// Up to nine soldiers, as many as the troop has left of its strength.
class MiniTroopSprite : public engine::Node {
public:
    static MiniTroopSprite* create(const FightTroop& troop, bool isLeft) {
        return engine::make<MiniTroopSprite>(troop, isLeft);
    }
    bool init(const FightTroop& troop, bool isLeft);

    int getGrid() const { return grid_; }
    int getCurSoldierNum() const { return soldiers_; }
    void updateSoldierNum(int soldiers);

    void playAction() { play(strike_); }
    void playWin() { play(win_); }
    void playBack(); // turns away
    void playShake();
    void stopShake();

private:
    void play(engine::Animation* animation);

    std::array<engine::Sprite*, 9> figures_ = {}; // those that fall first come first
    engine::Ref<engine::Frame> back_;
    engine::Ref<engine::Animation> strike_, win_;
    int grid_ = 0, soldiers_ = 0, maxSoldiers_ = 1;
};

class MiniArmySprite : public engine::Node {
public:
    static constexpr float kStrike = 0.5f, kWin = 1.35f; // seconds that they take

    static MiniArmySprite* create(const FightArmy& army, bool isLeft, int boosts) {
        return engine::make<MiniArmySprite>(army, isLeft, boosts);
    }
    bool init(const FightArmy& army, bool isLeft, int boosts);
    ~MiniArmySprite() override;

    const std::vector<MiniTroopSprite*>& getTroopSprites() const { return troops_; }
    void updateTroopPosition(); // the foremost column that still stands is the front
    void setWinNum(int wins);
    void showRelief();             // it has won as often as anybody may, and goes
    void showNameOn(Node* ground); // over all other armies there
    engine::Rect getNameBox() const { return name_->getWorldBox(); }
    void update(float) override { placeName(); }

    void playAction() { tell(&MiniTroopSprite::playAction); }
    void playWin() { tell(&MiniTroopSprite::playWin); }
    void playBack() { tell(&MiniTroopSprite::playBack); }
    void playShake() { tell(&MiniTroopSprite::playShake); }
    void stopShake() { tell(&MiniTroopSprite::stopShake); }

private:
    void tell(void (MiniTroopSprite::*what)());
    void placeName();

    std::vector<MiniTroopSprite*> troops_;
    engine::Ref<engine::Node> name_;
    engine::Point namePlace_;
    engine::Label* wins_ = nullptr;
    int winNum_ = 0;
    bool isLeft_ = true;
};
