// Rain in spring and snow in winter: a minute of it over the castle, then none for four hours.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/particles.h"

class Weather : public engine::Node {
public:
    static Weather* create() { return engine::make<Weather>(); }
    bool init() override;

private:
    void begin(); // when it is time
    void fade();

    engine::Weak<engine::Particles> drops_;
    ViewNotify notify_;
};

// The player lets people, animals and weather into his city: ShowTownLife says so when he does, HideTownLife
// when he sends them away.
bool isCityAlive();
