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

#include <array>
#include <map>

class ModelSoldierAniRaw : public Row<ModelSoldierAniRaw> { // "sa_%d.json"
public:
    FIELD(float, speed, "speed"); // seconds a frame of the strike
    VALUES(int, ActFrames, "actFrames");
    VALUES(int, BhFrames, "bhFrames");
    VALUES(int, WaFrames, "waFrames");
    VALUES(int, JuFrames, "juFrames"); // on the move; without them as it waits
    VALUES(int, FaFrames, "faFrames"); // of the fall
    VALUES(int, Men, "men");           // x and y of each
};

class ModelTroopStatusAniRaw : public Row<ModelTroopStatusAniRaw> { // "tsa_%d.json"
public:
    FIELD(float, MidPosX, "moX"); // from the troop's cell
    FIELD(float, MidPosY, "moY");
    VALUES(int, FrameSeq, "frameSeq");
};

// Soldiers are drawn without a head, since each wears his hero's: from the middle of a frame, y up. His men
// are drawn by themselves, since they grow fewer.
struct SoldierFrame {
    engine::Point neck;
    float turn;                                    // of the head: degrees, clockwise
    engine::Point body;                            // the middle of what is drawn below it
    std::array<engine::Ref<engine::Frame>, 3> men; // theirs meanwhile: of who is early, in time and late
};

// Those without frames are missing.
struct AnimationsSoldier : engine::Object {
    engine::Ref<engine::Animation> strike, beHit, fall, wait, jump, march, chargeUp, dust;
    engine::Ref<engine::Animation> blow, followThrough; // the strike until it lands, and the rest of it
    std::vector<engine::Ref<engine::Frame>> casualty;   // one of his men: struck, falling, on the ground
    std::vector<engine::Point> places;                  // of his men beside him, the first to fall first

    engine::Texture* getRed(); // the sheet as those on the right wear it
    engine::Texture* getSheet(bool isLeft);

    const SoldierFrame* find(engine::Rect frame) const {
        const auto found = frames.find({frame.origin.x, frame.origin.y});
        return found == frames.end() ? nullptr : &found->second;
    }
    std::map<std::pair<float, float>, SoldierFrame> frames; // by the frame's corner in the sheet

private:
    engine::Ref<engine::Texture> red_;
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
