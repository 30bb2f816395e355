// An army of a team battle: its captains among their men, as on the large battlefield but smaller, and its
// lord's banner with what he has won and how many of his soldiers are left.
#pragma once

#include "Classes/battle/FightSoldierSprite.h"
#include "engine/scene/label.h"
#include "rules/battle/FightDuel.h"

// A captain and his men. They stand in their army's ranks, which are smaller than the battlefield's.
class MiniTroopSprite : public engine::Node {
public:
    static MiniTroopSprite* create(const FightTroop& troop, bool isLeft, Cloth cloth, bool isCommander) {
        return engine::make<MiniTroopSprite>(troop, isLeft, cloth, isCommander);
    }
    bool init(const FightTroop& troop, bool isLeft, Cloth cloth, bool isCommander);

    int getGrid() const { return troop_.fid; }
    int getHero() const { return troop_.gid; }
    const FightTroop& getTroop() const { return troop_; }
    int getCurSoldierNum() const { return troop_.soldiers; }
    void updateSoldierNum(int soldiers); // who is missing now is seen to fall

    void playAction();
    void playWin() { soldier_->playCheer(); }
    void playBack(); // turns away
    void playShake() { soldier_->playMarch(); }
    void stopShake() { soldier_->arrive(); }

private:
    float partOf(int soldiers) const;
    void fall();

    FightTroop troop_;
    engine::Ref<FightSoldierSprite> soldier_;
    bool isLeft_ = true;
};

class MiniArmySprite : public engine::Node {
public:
    static constexpr float kStrike = 0.5f, kWin = 1.35f; // seconds that they take

    static MiniArmySprite* create(const FightArmy& army, bool isLeft, Cloth cloth, int boosts) {
        return engine::make<MiniArmySprite>(army, isLeft, cloth, boosts);
    }
    bool init(const FightArmy& army, bool isLeft, Cloth cloth, int boosts);
    ~MiniArmySprite() override;

    const std::vector<MiniTroopSprite*>& getTroopSprites() const { return troops_; }
    const FightTroop* findTroop(int grid) const; // nothing when nobody stands there
    bool isPlayers() const { return isPlayers_; }
    void updateTroopPosition(); // the foremost column that still stands is the front
    void updateSoldierBar();
    void setWinNum(int wins);
    void showRelief();             // it has won as often as anybody may, and goes
    void showNameOn(Node* ground); // over all other armies there
    engine::Rect getNameBox() const { return banner_->getWorldBox(); }
    void update(float) override { placeBanner(); }

    void playAction() { tell(&MiniTroopSprite::playAction); }
    void playWin() { tell(&MiniTroopSprite::playWin); }
    void playBack();
    void playShake() { tell(&MiniTroopSprite::playShake); }
    void stopShake() { tell(&MiniTroopSprite::stopShake); }
    void playDefeat(); // its standard falls, whoever is left of it runs, and it is gone

private:
    void tell(void (MiniTroopSprite::*what)());
    void addBanner(const FightArmy& army, Cloth cloth, int boosts);
    void addLight();
    void dropStandard();
    void placeBanner();

    std::vector<MiniTroopSprite*> troops_;
    engine::Ref<engine::Node> ranks_, banner_;
    engine::Ref<engine::ProgressBar> soldierBar_;
    engine::Point bannerPlace_;
    engine::Label* wins_ = nullptr;
    int64_t strength_ = 1;
    int winNum_ = 0;
    bool isLeft_ = true, isPlayers_ = false, isLeaving_ = false;
    Cloth cloth_ = Cloth::None;
    std::string sign_; // on its standard
};
