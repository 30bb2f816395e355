// The player's castle moves: his column rides by road from the old city to the new one, with his banner and
// much dust. There the castle is built, and the flag goes up. A tap or the back key ends it at once.
#pragma once

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/DraggedMap.h"

class CastleRide : public CCWinForm {
public:
    // Over the map, which follows the column. `arrived` is called once, however the ride ends.
    static CastleRide* create(DraggedMap* land, engine::Point from, engine::Point to,
                              const engine::Callback& arrived) {
        return engine::make<CastleRide>(land, from, to, arrived);
    }
    bool init(DraggedMap* land, engine::Point from, engine::Point to, const engine::Callback& arrived);

    void closeCCWinForm() override;
    void ccTouchEnded(engine::Touch*) override { closeCCWinForm(); }
    void onExit() override;
    void update(float seconds) override;

private:
    engine::Point placeAt(float way) const; // so far along the road
    void place();
    void raiseDust(engine::Point at, float size);
    void build();
    void end();

    engine::Weak<DraggedMap> land_;
    engine::Callback arrived_;
    std::vector<engine::Point> road_;
    engine::Ref<engine::Node> scene_; // all that it has put on the map
    std::vector<engine::Ref<engine::Node>> column_;
    float length_ = 0, ridden_ = 0, speed_ = 0, dust_ = 0;
    bool isBuilt_ = false, isOver_ = false;
};
