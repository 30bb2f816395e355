// The eye on the battlefield. It sees all who fight, as large as they fit below the bars. The middle between
// the armies stays in the middle, where the button lies: so it hides nobody. The eye comes nearer to a great
// deed, and takes its time: nobody need notice that it moves. Only heavy blows make it tremble, with all that
// it sees.
//
//     FightEye eye(field, ground, land);
//     eye.see(troops);
//     eye.lean(place, 0.2f);        // until comeBack()
//     eye.update(dt);               // each frame
#pragma once

#include "engine/scene/node.h"

class FightEye {
public:
    static constexpr float kTremble = 8; // at most

    FightEye() = default;
    // The ground is a part of the field; the eye never looks beyond the land.
    FightEye(engine::Node* field, engine::Node* ground, engine::Rect land);

    void see(engine::Rect troops); // whenever there is nothing to lean towards
    void lean(engine::Point towards, float nearer);
    void closeUp(engine::Point towards, float nearer); // whoever else stands there, but for the lowest row
    void comeBack() { closeUp(rest_.at, 0); }
    void tremble(float seconds, int shocks);
    void trembleALittle(float seconds, int shocks); // unless it has just done so
    void update(float dt);

private:
    struct Look {
        engine::Point at; // of the ground, in the middle of what is seen
        float scale = 1;
    };
    engine::Weak<engine::Node> field_, ground_;
    engine::Point home_; // the field's place
    engine::Rect land_;
    Look now_, rest_, next_;
    engine::Rect troops_; // with their flags
    float haste_ = 1;     // parts of the way in a second
    float calm_ = 0;      // seconds since it has trembled
};
