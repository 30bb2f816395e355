// What moves on the battlefield: each kind of soldier with his men, and the sign over a troop for each
// status. Made of their tables and sheets when a battle first needs them, and gone with the last who holds
// them.
//
//     Ref<AnimationsSoldier> moves = AnimationsSoldierMgr::shared()->getAnimationsSoldier(animationId);
//     if (moves->strike) body->runAction(act::animate(moves->strike));
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/Singleton.h"
#include "engine/draw/texture.h"

#include <map>

class ModelSoldierAniRaw : public Row<ModelSoldierAniRaw> { // "sa_%d.json"
public:
    FIELD(float, speed, "speed"); // seconds a frame of the strike
    VALUES(int, ActFrames, "actFrames");
    VALUES(int, BhFrames, "bhFrames");
    VALUES(int, WaFrames, "waFrames");
    VALUES(int, JuFrames, "juFrames"); // on the move; without them as it waits
    VALUES(int, FaFrames, "faFrames"); // of the fall
};

class ModelTroopStatusAniRaw : public Row<ModelTroopStatusAniRaw> { // "tsa_%d.json"
public:
    FIELD(float, MidPosX, "moX"); // from the troop's cell
    FIELD(float, MidPosY, "moY");
    VALUES(int, FrameSeq, "frameSeq");
};

// Soldiers are drawn without a head, since each wears his hero's: from the middle of a frame, y up.
struct Neck {
    engine::Point place;
    float turn;         // degrees, clockwise
    engine::Point body; // the middle of what is drawn below it
};

// Those without frames are missing.
struct AnimationsSoldier : engine::Object {
    engine::Ref<engine::Animation> strike, beHit, fall, wait, jump, march, chargeUp, dust;
    engine::Ref<engine::Animation> blow, followThrough; // the strike until it lands, and the rest of it
    std::vector<engine::Ref<engine::Frame>> casualty;   // one of his men: struck, falling, on the ground
    std::map<std::pair<float, float>, Neck> necks;      // by the frame's corner in the sheet

    engine::Texture* getRed(); // the sheet as those on the right wear it
    engine::Texture* getCasualties(bool isLeft);

    const Neck* neckOf(engine::Rect frame) const {
        const auto neck = necks.find({frame.origin.x, frame.origin.y});
        return neck == necks.end() ? nullptr : &neck->second;
    }

private:
    engine::Ref<engine::Texture> red_, redCasualties_;
};
struct AnimationsStatus {
    engine::Point place;
    engine::Ref<engine::Animation> animation;
};

class AnimationsSoldierMgr : public Singleton<AnimationsSoldierMgr> {
public:
    AnimationsSoldier* getAnimationsSoldier(int id);

private:
    std::map<int, engine::Weak<AnimationsSoldier>> soldiers_;
};

class AnimationStatusMgr : public Singleton<AnimationStatusMgr> {
public:
    AnimationsStatus getAnimationStatus(int type);
};

// The frames of a sheet by their numbers: ("sk%d_%d.png", 7, {0, 1}, ...). Nothing when it has none of them.
engine::Animation* sheetAnimation(std::string_view sheet, const char* frame, int id,
                                  const std::vector<int>& numbers, float delay);
