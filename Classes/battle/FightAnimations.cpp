#include "Classes/battle/FightAnimations.h"

#include "Classes/CommonFunction.h"

using namespace engine;

namespace {

template <class Table>
Table tableOf(const char* file, int id) {
    Table table;
    table.load(FileHelper::loadJson(formatString(file, id)));
    return table;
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
                           .chargeUp = Animation::create("xuli_%d.png", 0, 5, 0.08f)};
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
