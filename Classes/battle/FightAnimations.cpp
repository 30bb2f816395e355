#include "Classes/battle/FightAnimations.h"

#include "Classes/CommonFunction.h"

#include <numbers>

using namespace engine;

namespace {

template <class Table>
Table tableOf(const char* file, int id) {
    Table table;
    table.load(FileHelper::loadJson(formatString(file, id)));
    return table;
}

// The sheet marks the neck and the crown of each frame with a dot.
void findNecks(AnimationsSoldier& soldier, const char* frame, int id, const std::vector<int>& numbers) {
    for (int number : numbers) {
        const std::string name = formatString(frame, id, number);
        const Frame *picture = frames().get(name + ".png"), *neck = frames().get(name + "_neck"),
                    *crown = frames().get(name + "_crown");
        if (!picture || !neck || !crown) continue;
        const Point corner = picture->getRect().origin, up = crown->getOffset() - neck->getOffset();
        soldier.necks[{corner.x, corner.y}] = {neck->getOffset(),
                                               std::atan2(up.x, up.y) * 180 / std::numbers::pi_v<float>};
    }
}

} // namespace

Animation* sheetAnimation(std::string_view sheet, const char* frame, int id, const std::vector<int>& numbers,
                          float delay) {
    frames().loadSheet(sheet);
    Animation* animation = Animation::create(delay);
    for (int number : numbers) animation->add(frames().get(formatString(frame, id, number)));
    return animation->getFrames().empty() ? nullptr : animation;
}

const AnimationsSoldier& AnimationsSoldierMgr::getAnimationsSoldier(int id) {
    const auto [soldier, isNew] = soldiers_.try_emplace(id);
    if (isNew) {
        const auto table = tableOf<ModelSoldierAniRaw>("sa_%d.json", id);
        const std::string sheet = formatString("sa_%d.plist", id);
        const auto make = [&](const char* frame, const std::vector<int>& numbers, float delay) {
            return sheetAnimation(sheet, frame, id, numbers, delay);
        };
        const auto& moving = table.getJuFrames().empty() ? table.getWaFrames() : table.getJuFrames();
        frames().loadSheet("xuli.plist");
        soldier->second = {.strike = make("sa%d_%d.png", table.getActFrames(), table.getspeed()),
                           .beHit = make("sd%d_%d.png", table.getBhFrames(), 0.07f),
                           .wait = make("sw%d_%d.png", table.getWaFrames(), 0.15f),
                           .jump = make("sw%d_%d.png", moving, 0.2f),
                           .march = make("sw%d_%d.png", moving, 0.07f),
                           .chargeUp = Animation::create("xuli_%d.png", 0, 5, 0.08f),
                           .necks = {}};
        findNecks(soldier->second, "sa%d_%d", id, table.getActFrames());
        findNecks(soldier->second, "sd%d_%d", id, table.getBhFrames());
        findNecks(soldier->second, "sw%d_%d", id, table.getWaFrames());
        findNecks(soldier->second, "sw%d_%d", id, moving);
    }
    return soldier->second;
}

const AnimationsStatus& AnimationStatusMgr::getAnimationStatus(int type) {
    const auto [status, isNew] = statuses_.try_emplace(type);
    if (isNew) {
        const auto table = tableOf<ModelTroopStatusAniRaw>("tsa_%d.json", type);
        status->second = {{table.getMidPosX(), table.getMidPosY()},
                          sheetAnimation(formatString("tsa_%d.plist", type), "tsa%d_%d.png", type,
                                         table.getFrameSeq(), 0.09f)};
    }
    return status->second;
}
