// Puts on a hero all that would do him good, one piece after the other: each waits until he wears the one
// before.
//
//     dresser_ = GearDresser::create([this] { return findBetter(); }, [this](int piece) { wear(piece); });
//     dresser_->begin();
//     dresser_->goOn(); // he wears it
#pragma once

#include "Classes/equipment/Fitting.h"
#include "engine/scene/node.h"

#include <functional>

class GearDresser : public engine::Node {
public:
    using Find = std::function<int()>; // fitting::kNone once he wears the best
    using Wear = std::function<void(int piece)>;

    static GearDresser* create(const Find& find, const Wear& wear) {
        return engine::make<GearDresser>(find, wear);
    }
    bool init(const Find& find, const Wear& wear);

    void begin();
    void goOn(); // does nothing unless it has begun
    void stop();

private:
    void wearNext();

    Find find_;
    Wear wear_;
    int last_ = fitting::kNone; // piece; nobody is dressed in the same one twice
};
