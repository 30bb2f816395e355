// Dresses heroes, one piece after the other. At the end the player reads once who wears what now.
//
//     dresser_ = GearDresser::create({this, &WarpathStrongView::hearOfGear}); // if that has changed anything
//     dresser_->begin([] { return findGearMove(); });
#pragma once

#include "Classes/models/BetterGear.h"
#include "Classes/ui/Routine.h"

class GearDresser : public engine::Node {
public:
    using Find = std::function<GearMove()>; // the next one; nothing at the end

    static GearDresser* create(const engine::Callback& dressed = {}) {
        return engine::make<GearDresser>(dressed);
    }
    bool init(const engine::Callback& dressed);

    void begin(const Find& find); // does nothing while he is busy
    void stop() { routine_->stop(); }
    bool isBusy() const { return routine_->isBusy(); }

private:
    bool moveNext(const Find& find);
    void end();
    std::string tellChanges() const;

    engine::Ref<Routine> routine_;
    std::vector<GearMove> moves_; // so far; none is made twice
    engine::Callback dressed_;
};
