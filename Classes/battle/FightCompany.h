// The men round a captain of the battlefield. They have a time of their own: each follows him, strikes and is
// struck a moment later than he, and they look round when hardly any of them are left.
//
//     men_.muster(figure, moves, cloth, shade, size);
//     men_.follow(by, 0.2f);            // he goes there, and they come after him
//     men_.play(FightCompany::kStrike); // and wait again
//     men_.update(dt);
#pragma once

#include "Classes/battle/FightAnimations.h"
#include "engine/scene/sprite.h"

class FightCompany {
public:
    enum Move { kWait, kMarch, kStrike, kStruck, kCheer }; // the last one for ever
    static constexpr float kSetOff = 1.4f; // the part of a way grows with this power of the time's

    void muster(engine::Node* on, AnimationsSoldier* moves, Cloth cloth, engine::Colour shade, float size);
    void play(Move move);
    void follow(engine::Point by, float seconds); // in their captain's space, who takes the same way
    void turn(bool isHomewards) { isHomewards_ = isHomewards; }
    void setAfraid(bool isAfraid) { isAfraid_ = isAfraid; }
    void setCount(size_t count); // the first places are empty first
    void update(float dt);
    float getClock() const { return clock_; } // seconds

private:
    struct Man {
        engine::Ref<engine::Sprite> picture;
        const std::array<AnimationsSoldier::Men, 4>* looks;
        engine::Point place;
        float tall;
        float late, time; // seconds behind the captain, and of his present move
        Move move, next;
        float until; // the next one
        const engine::Frame* shown;
    };
    void show(Man& man);

    engine::Ref<AnimationsSoldier> moves_;
    std::vector<Man> men_;
    engine::Point by_;
    float way_ = 0, gone_ = 0, clock_ = 0; // seconds that it takes, those since its start, and all
    bool isHomewards_ = false, isAfraid_ = false;
};
