// A captain on the battlefield among his men, of whom he has fewer and fewer. He moves for all of them.
//
//     soldier_ = FightSoldierSprite::create(hero, isLeft, cloth, size, garb);
//     const float seconds = soldier_->playStrike();
#pragma once

#include "Classes/battle/FightCompany.h"
#include "engine/scene/sprite.h"

class ModelHeroRaw;

// What of a troop is drawn: all troops of a row show one part before any of them shows the next. So no face
// lies under a neighbour's arms, and those of a row take one draw call. What is read lies over all rows.
enum class FightPart { All, Ground, Men, Faces, Signs };

// A soldier's picture with his hero's head on it, among his men. He stands on the node's place. "tall" is how
// large he is beside them.
class FightFigure : public engine::Node {
public:
    static FightFigure* create(AnimationsSoldier* moves, int head, bool isLeft, Cloth cloth, float size,
                               float tall) {
        return engine::make<FightFigure>(moves, head, isLeft, cloth, size, tall);
    }
    bool init(AnimationsSoldier* moves, int head, bool isLeft, Cloth cloth, float size, float tall);

    engine::Sprite* getBody() const { return body_; }
    FightCompany& getMen() { return men_; }
    void turn(bool isHomewards);
    void storm(float far, float seconds); // ahead, with all his men, and out of sight
    void flee();                          // to his side of the field, and out of sight
    void flash();                         // for a moment, all of them
    void setLight(engine::Colour light);  // of the day, on them
    void show(FightPart part) { part_ = part; }
    void visit() override; // the head goes along with the frame that the body shows

private:
    void run();
    void show(FightFace face);
    void endFlash() { isFlashing_ = false; }
    void setBlend(engine::Blend blend);

    engine::Ref<AnimationsSoldier> moves_;
    engine::Ref<engine::Node> ranks_;                 // all but his head
    engine::Ref<engine::Sprite> body_, worn_, head_;  // dyed, the second is seen, and the first leads it
    std::array<engine::Ref<engine::Frame>, 3> faces_; // by FightFace
    FightFace face_ = FightFace::Calm;
    float calm_ = 0; // when he has got over it, by his men's clock
    FightCompany men_;
    bool isLeft_ = true, isFlashing_ = false;
    float ahead_ = 1; // -1 while he looks homewards
    float size_ = 1;  // his own
    float glance_ = 0;
    FightPart part_ = FightPart::All;
};

// What one sees of him while his troop moves. What takes time returns its seconds, and then he waits again.
class FightSoldierSprite : public engine::Node {
public:
    static FightSoldierSprite* create(const ModelHeroRaw& hero, bool isLeft, Cloth cloth, float size = 1,
                                      Garb garb = Garb::Plain) {
        return engine::make<FightSoldierSprite>(hero, isLeft, cloth, size, garb);
    }
    bool init(const ModelHeroRaw& hero, bool isLeft, Cloth cloth, float size, Garb garb);
    void setHome(engine::Point home) { home_ = home; } // in his troop
    void setLight(engine::Colour light);

    void playWaite();
    void playMarch(); // on the way to his place
    void arrive();
    float playChargeUp(); // a ring on the ground, until he leaps or strikes
    void playJump();      // until he does something else
    // They go there, all of them, and he is there after so long. He himself is moved by his troop.
    void playCharge(engine::Point by, float seconds, bool isHomewards);
    float getLeap() const;    // how high
    float getThrough() const; // how far they go on after the blow
    float playStrike();       // until it lands; he holds it for a moment, and then ends it
    float playBeHit();
    void flash() { figure_->flash(); } // a blow lands
    void show(FightPart part);
    void hail(); // his commander has come
    void playCheer();
    void setMen(float part); // as many as he has left of them, 1: all
    // Some leave his ranks for good, with "force" from 0 to 1. How many men are left is told in the same way.
    void playLoss(float part, float force);
    void setAfraid(bool isAfraid) { figure_->getMen().setAfraid(isAfraid); } // he has hardly any men left
    void resetAction() { body_->stopAllActions(); }
    FightFigure* makeFigure(size_t men = 0) const; // another one of him
    FightFigure* makeCompany() const { return makeFigure(men_); }
    FightFigure* makeFallen() const; // a picture of his fall
    const AnimationsSoldier& getMoves() const { return *moves_; }
    float getTall() const { return tall_; } // beside his men

private:
    float play(engine::Animation* animation);
    void loop(engine::Animation* animation);
    void pose(engine::Action* action); // of the whole picture, in place of the last one

    size_t countMen(float part) const;
    void recoil(float far, float high);
    void throwMan(engine::Point from, float force, float after);

    engine::Ref<AnimationsSoldier> moves_;
    engine::Ref<FightFigure> figure_;
    engine::Ref<engine::Node> ring_; // the ground on which they stand and he gathers his strength
    engine::Ref<engine::Sprite> body_, chargeUp_, shadow_;
    size_t men_ = 0;
    engine::Point home_;
    int head_ = 0;
    float size_ = 1, tall_ = 1;
    bool isLeft_ = true;
    Cloth cloth_ = Cloth::Blue;
    engine::Colour light_;
};
