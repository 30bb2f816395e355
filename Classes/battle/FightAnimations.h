// What moves on the battlefield: each kind of soldier with his men, and the sign over a troop for each
// status. Made of their tables and sheets when a battle first needs them. The signs stay, the soldiers go
// with the last who holds them.
//
//     Ref<AnimationsSoldier> moves = AnimationsSoldierMgr::shared()->getAnimationsSoldier(animationId);
//     if (moves->strike) body->runAction(act::animate(moves->strike));
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/Singleton.h"
#include "engine/draw/texture.h"
#include "rules/battle/Cloth.h"
#include "rules/battle/Garb.h"

#include <array>
#include <map>

class ModelSoldierAniRaw : public Row<ModelSoldierAniRaw> { // "sa_%d.json"
public:
    FIELD(float, speed, "speed"); // seconds a frame of the strike
    VALUES(int, ActFrames, "actFrames");
    VALUES(int, BhFrames, "bhFrames");
    VALUES(int, WaFrames, "waFrames");
    VALUES(int, JuFrames, "juFrames");    // on the move; without them as it waits
    VALUES(int, FaFrames, "faFrames");    // of the fall
    VALUES(int, Men, "men");              // x and y of each
    FIELD(float, Leap, "leap");           // how high they leap when they charge
    FIELD(float, Through, "through");     // how far they go on through their foes
    FIELD(float, Late, "late");           // seconds by which the last of them is behind his captain
    FIELD(std::string, Leaves, "leaves"); // the arms that lie where they fell
    FIELD(std::string, Mark, "mark");     // of their blow on whoever is hit
    FIELD(bool, Garbed, "garbed");        // there is a sheet of them in each garb
    FIELD(bool, Rides, "rides");
    FIELD(float, High, "high"); // from the ground to the signs over them
};

class ModelTroopStatusAniRaw : public Row<ModelTroopStatusAniRaw> { // "tsa_%d.json"
public:
    FIELD(float, MidPosX, "moX"); // from the troop's cell
    FIELD(float, MidPosY, "moY");
    VALUES(int, FrameSeq, "frameSeq");
};

enum class FightFace { Calm, Strikes, Struck };

// Soldiers are drawn without a head, since each wears his hero's: from the middle of a frame, y up.
struct SoldierFrame {
    engine::Point neck;
    float turn;         // of the head: degrees, clockwise
    engine::Point body; // the middle of what is drawn below it
    FightFace face;
};

// Those without frames are missing.
struct AnimationsSoldier : engine::Object {
    static constexpr engine::Point kMiddle{10, 80}; // of all frames, seen from the ground under the soldier

    engine::Ref<engine::Animation> strike, beHit, fall, wait, jump, march, chargeUp, dust;
    engine::Ref<engine::Animation> blow, followThrough; // the strike until it lands, and the rest of it
    std::vector<engine::Ref<engine::Frame>> casualty;   // one of his men: struck, falling, on the ground
    std::vector<engine::Point> places;                  // of his men beside him, the first to fall first
    // His men are drawn by themselves, since they grow fewer.
    struct Men {
        std::vector<engine::Ref<engine::Frame>> frames;
        float delay = 0.1f;
    };
    std::array<Men, 4> men, comrades; // by FightCompany::Move; every second man looks like the latter
    float leap = 0, through = 0, late = 0, high = 0;
    std::string leaves, mark;
    bool isMounted = false;

    engine::Texture* getSheet(Cloth cloth); // as they wear it
    std::string garb;                       // the file of their own, if they have one

    const SoldierFrame* find(engine::Rect frame) const {
        const auto found = frames.find({frame.origin.x, frame.origin.y});
        return found == frames.end() ? nullptr : &found->second;
    }
    std::map<std::pair<float, float>, SoldierFrame> frames; // by the frame's corner in the sheet

private:
    std::map<Cloth, engine::Ref<engine::Texture>> sheets_;
};
struct AnimationsStatus {
    engine::Point place;
    engine::Ref<engine::Animation> animation;
};

class AnimationsSoldierMgr : public Singleton<AnimationsSoldierMgr> {
public:
    AnimationsSoldier* getAnimationsSoldier(int id, Garb garb = Garb::Plain);
    void expect(int id, Garb garb); // he will be wanted soon

private:
    std::map<std::pair<int, Garb>, engine::Weak<AnimationsSoldier>> soldiers_;
};

class AnimationStatusMgr : public Singleton<AnimationStatusMgr> {
public:
    const AnimationsStatus& getAnimationStatus(int type);

private:
    std::map<int, AnimationsStatus> statuses_;
};

// The frames of a sheet by their numbers: ("sk%d_%d.png", 7, {0, 1}, ...). Nothing when it has none of them.
engine::Animation* sheetAnimation(std::string_view sheet, const char* frame, int id,
                                  const std::vector<int>& numbers, float delay);
