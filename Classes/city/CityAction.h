// A small picture that moves by itself: the people, fires and lights of the town, the sparkles over buttons,
// the markers of other maps. It loops where it stands, or walks a route for ever.
//
//     CityAction* fire = CityAction::getCityActionByCatche("Orc_fire_1.png");
//     fire->createReAction(30, CityAction::kPace, "Orc_fire"); // to Orc_fire_30.png, and again
#pragma once

#include "Classes/ui/CCSpriteEx.h"

#include <span>

class CityAction : public CCSpriteEx {
public:
    static constexpr float kPace = 1.0f / 14; // seconds a frame, of those who live in the town

    enum Fade { NoFade, FadeIn, FadeOut }; // during the first second, or the last third of the way

    // One leg of a route: the way to a point, in the parent's space.
    struct Leg {
        engine::Point to;
        const char* prefix = ""; // the frames shown meanwhile
        int frames = 0;
        float seconds = 0; // 0: it is there at once
        Fade fade = NoFade;
    };

    static CityAction* create() { return engine::make<CityAction>(); } // without a picture
    static CityAction* getCityActionByCatche(std::string_view frame);

    engine::Action* createReAction(int frames, float delay, std::string_view prefix); // other actions go on
    void createMv2Act(std::span<const Leg> route); // a table that stays; some leg takes time

private:
    void startLeg();

    std::span<const Leg> route_;
    size_t leg_ = 0;
};
