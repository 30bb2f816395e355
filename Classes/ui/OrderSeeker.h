// Seeks an order in which the player's heroes would win a battle more often than in the one that he sees, or
// with fewer fallen: in any of his formations. It works a little in each frame, as a child of whoever has
// asked; it is made in the battle's folder.
//
//     seeker_ = OrderSeeker::create();
//     if (seeker_) seeker_->seek(battle, inUse, {formation, places}, {this, &ArmyFormationView::hearOrder});
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Scout.h"
#include "engine/base/callback.h"

#include <array>

class OrderSeeker : public engine::Node {
public:
    static OrderSeeker* create() { return dynamic_cast<OrderSeeker*>(screens::create("FightOrderSeeker")); }

    struct Sight {
        int formation;
        ModelFormation::Places places;
    };
    // Begins with how his army stands. The function is called once, at the end. The search before is
    // forgotten.
    virtual void seek(const ModelFormation::Battle& battle, const ModelFormation::Places& inUse,
                      const Sight& seen, const engine::Callback& found) = 0;
    virtual void forget() = 0;
    virtual bool hasFound() const = 0; // one that is worth a word
    virtual const ModelFormation::Places& getPlaces() const = 0;
    virtual int getFormation() const = 0;            // of these places
    virtual const Prospect& getProspect() const = 0; // of the best one, also where that is no news
    using Hints = std::array<Reason, 3>;             // why he needs it; whom to move first; and where to
    virtual const Hints& getHints() const = 0;
};
