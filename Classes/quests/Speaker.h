// Somebody from his belt up, who talks to the player: he blinks, looks as he feels, and while he speaks his
// mouth moves and he leans forward.
//
//     Speaker* const guest = add(box, Speaker::create("general_re14.webp"));
//     guest->speak("My riders are surrounded!", Speaker::Angry);
#pragma once

#include "Classes/runtime/Hooks.h"
#include "engine/scene/sprite.h"

class Speaker : public engine::Sprite {
public:
    enum Mood { Calm, Angry, Amused, Sad };
    static Mood moodOf(std::string_view name); // "angry"

    static Speaker* create(const std::string& picture) { return engine::make<Speaker>(picture); }
    bool init(const std::string& picture);
    void turnRound(); // to look to the other side
    void speak(const std::string& words, Mood mood = Calm);

    static bool isAnybodyThere() { return there_ > 0; }
    static constexpr hooks::News cameOrWent{"Speaker::cameOrWent"};
    void onEnter() override;
    void onExit() override;

private:
    engine::Sprite* cover(int look); // his face, with another one
    void leanForward(int times);

    static inline int there_ = 0;
    engine::Ref<engine::Texture> looks_; // all of them, beside each other
    bool isTurned_ = false;
};

engine::Sprite* namePlate(const std::string& name); // to lie below him
