/*
 * Builds what a battle needs to show soldiers and status signs, from a JSON table and a sheet of
 * frames for each id. A soldier's table names the frame numbers; addCaptain loads the sheet and
 * makes his animations, and divideStrike and addMen then build on what it has loaded. Soldiers are
 * kept by weak reference under their id and garb, so they are made anew after the last holder lets
 * go, while statuses stay in their map. Cloth comes last: getSheet dyes a texture when somebody
 * first asks for that colour.
 */
#include "Classes/battle/FightAnimations.h"

#include "Classes/CommonFunction.h"
#include "Classes/ui/Dye.h"
#include "engine/draw/readahead.h"

#include <numbers>

using namespace engine;

namespace {

// The file is a pattern with one place for the id: "sa_%d.json" and 7 give "sa_7.json".
template <class Table>
Table tableOf(const char* file, int id) {
    Table table;
    table.load(FileHelper::loadJson(formatString(file, id)));
    return table;
}

// The sheet marks the neck and the crown of each frame with a dot.
void findFrames(AnimationsSoldier& soldier, const char* own, int id, const std::vector<int>& numbers,
                FightFace face) {
    // The marks are found by the picture's own name: "sa7_3" goes with "sa7_3_neck" and
    // "sa7_3_crown".
    for (const int number : numbers) {
        const std::string name = formatString(own, id, number);
        const Frame *picture = frames().get(name + ".png"), *neck = frames().get(name + "_neck"),
                    *crown = frames().get(name + "_crown");
        // A frame that lacks either mark gets no entry, and find() then returns nothing for it.
        if (!picture || !neck || !crown) continue;
        const Point corner = picture->getRect().origin, up = crown->getOffset() - neck->getOffset();
        // The angle is measured from straight up, so x comes first in atan2: a crown right over
        // the neck gives 0, one as far to the right as it is up gives 45. The key is the corner in
        // the sheet, compared exactly. Where two lists name the same picture, the later call
        // decides its face.
        soldier.frames[{corner.x, corner.y}] = {neck->getOffset(),
                                                std::atan2(up.x, up.y) * 180 / std::numbers::pi_v<float>,
                                                picture->getOffset(), face};
    }
}

// Numbers without a picture are left out, so the list may be shorter than the table's, or empty.
// FightCompany::show leaves a man as he is when his list is empty.
AnimationsSoldier::Men menOf(const char* name, int id, const std::vector<int>& numbers, float delay) {
    AnimationsSoldier::Men men{{}, delay};
    for (const int number : numbers) {
        if (Frame* const frame = frames().get(formatString(name, id, number))) men.frames.emplace_back(frame);
    }
    return men;
}

} // namespace

Animation* sheetAnimation(std::string_view sheet, const char* frame, int id, const std::vector<int>& numbers,
                          float delay) {
    // The sheet has to be loaded before its frames can be found by name.
    frames().loadSheet(sheet);
    Animation* animation = Animation::create(delay);
    for (int number : numbers) animation->add(frames().get(formatString(frame, id, number)));
    return animation->getFrames().empty() ? nullptr : animation;
}

// Each cloth is dyed once and then kept with the soldier. A garb with a sheet of its own is tried
// first; without one, or when that can't be had, the texture of the strike's first frame is dyed.
// An unknown kind has no strike and so no sheet.
Texture* AnimationsSoldier::getSheet(Cloth cloth) {
    if (!strike) return nullptr;
    Ref<Texture>& sheet = sheets_[cloth];
    if (sheet) return sheet;
    Frame* const own = garb.empty() ? nullptr : ui::dyed(garb, cloth);
    return sheet = own ? own->getTexture() : ui::dyed(strike->getFrames().front()->getTexture(), cloth);
}

namespace {

// A kind without frames for moving uses those of waiting, which the jump and the march then play
// at their own pace.
const std::vector<int>& framesOnTheMove(const ModelSoldierAniRaw& table) {
    return table.getJuFrames().empty() ? table.getWaFrames() : table.getJuFrames();
}

// All of the captain's animations come from one sheet: "sa" is the strike, "sd" being hit and
// falling, "sw" waiting and moving. Any of them may be null when the sheet has no such frames.
void addCaptain(AnimationsSoldier& soldier, const ModelSoldierAniRaw& table, int id) {
    const std::string sheet = formatString("sa_%d.plist", id);
    const auto make = [&](const char* frame, const std::vector<int>& numbers, float delay) {
        return sheetAnimation(sheet, frame, id, numbers, delay);
    };
    soldier.strike = make("sa%d_%d.png", table.getActFrames(), table.getspeed());
    soldier.beHit = make("sd%d_%d.png", table.getBhFrames(), 0.07f);
    soldier.fall = make("sd%d_%d.png", table.getFaFrames(), 0.12f);
    soldier.wait = make("sw%d_%d.png", table.getWaFrames(), 0.15f);
    soldier.jump = make("sw%d_%d.png", framesOnTheMove(table), 0.2f);
    soldier.march = make("sw%d_%d.png", framesOnTheMove(table), 0.07f);
    findFrames(soldier, "sa%d_%d", id, table.getActFrames(), FightFace::Strikes);
    findFrames(soldier, "sd%d_%d", id, table.getBhFrames(), FightFace::Struck);
    findFrames(soldier, "sd%d_%d", id, table.getFaFrames(), FightFace::Struck);
    findFrames(soldier, "sw%d_%d", id, table.getWaFrames(), FightFace::Calm);
    findFrames(soldier, "sw%d_%d", id, framesOnTheMove(table), FightFace::Calm);
}

// Needs a strike, so the caller checks for it first. The frame in the middle still belongs to the
// blow: of six frames, 0 to 3 go to the blow and 4 and 5 to the rest; a single frame is all blow
// and leaves the rest empty.
void divideStrike(AnimationsSoldier& soldier, float delay) {
    soldier.blow = Animation::create(delay);
    soldier.followThrough = Animation::create(delay);
    const auto& strike = soldier.strike->getFrames();
    for (size_t i = 0; i < strike.size(); ++i)
        (2 * i <= strike.size() ? soldier.blow : soldier.followThrough)->add(strike[i]);
}

void addMen(AnimationsSoldier& soldier, const ModelSoldierAniRaw& table, int id) {
    // These are poses from the men's "md" pictures, in the order of struck, falling and on the
    // ground. A missing one is left out, and those after it move up.
    for (const int pose : {0, 2, 3}) {
        if (Frame* const frame = frames().get(formatString("md%d_%d.png", id, pose)))
            soldier.casualty.emplace_back(frame);
    }
    const auto movesOf = [&](const char* waiting, const char* striking,
                             const char* struck) -> std::array<AnimationsSoldier::Men, 4> {
        // The order has to be that of FightCompany::Move from kWait to kStruck, since the company
        // uses the move as an index here. kCheer has no entry of its own and borrows the strike's.
        return {menOf(waiting, id, table.getWaFrames(), 0.15f),
                menOf(waiting, id, framesOnTheMove(table), 0.06f),
                menOf(striking, id, table.getActFrames(), table.getspeed()),
                menOf(struck, id, table.getBhFrames(), 0.09f)};
    };
    soldier.men = movesOf("mw%d_%d.png", "ma%d_%d.png", "md%d_%d.png");
    soldier.comrades = movesOf("nw%d_%d.png", "na%d_%d.png", "nd%d_%d.png");
}

std::string garbOf(int id, Garb garb) {
    constexpr const char* kGarbs[] = {"", "turban", "furs", "hood", "straw", "pheasant"};
    // This checks the number of names only. Their order has to follow the enum as well, or a garb
    // would get another's file.
    static_assert(std::size(kGarbs) == size_t(Garb::Count));
    return formatString("sa_%d_%s.webp", id, kGarbs[size_t(garb)]);
}

} // namespace

void AnimationsSoldierMgr::expect(int id, Garb garb) {
    // Asking the map leaves an empty entry behind, which getAnimationsSoldier takes for one that
    // is still to be made. Nothing is read ahead while the soldier is alive.
    if (soldiers_[{id, garb}]) return;
    readAhead(formatString("sa_%d.png", id));
    if (garb != Garb::Plain) readAhead(garbOf(id, garb));
}

AnimationsSoldier* AnimationsSoldierMgr::getAnimationsSoldier(int id, Garb garb) {
    // A reference into a map stays good while other entries are added, so it can be filled at the
    // end.
    Weak<AnimationsSoldier>& known = soldiers_[{id, garb}];
    if (known) return known;
    const auto table = tableOf<ModelSoldierAniRaw>("sa_%d.json", id);
    auto* const soldier = new AnimationsSoldier;
    // The map holds him weakly, so a caller who wants to keep him has to take a Ref.
    soldier->autorelease();
    addCaptain(*soldier, table, id);
    // divideStrike reads the strike's frames, and addMen loads no sheet itself but relies on the
    // one that addCaptain has loaded.
    if (soldier->strike) { // else the kind is unknown
        divideStrike(*soldier, table.getspeed());
        addMen(*soldier, table, id);
    }
    frames().loadSheet("xuli.plist");
    soldier->chargeUp = Animation::create("xuli_%d.png", 0, 5, 0.05f);
    frames().loadSheet("clash.plist");
    soldier->dust = Animation::create("dust_%d.png", 0, 5, 0.06f);
    const std::vector<int>& men = table.getMen();
    // The numbers are pairs of x and y. An odd one at the end is ignored: {10, 20, 30} gives the
    // one place 10, 20.
    for (size_t i = 0; i + 1 < men.size(); i += 2)
        soldier->places.emplace_back(float(men[i]), float(men[i + 1]));
    soldier->leap = table.getLeap();
    soldier->through = table.getThrough();
    soldier->late = table.getLate();
    soldier->leaves = table.getLeaves();
    soldier->mark = table.getMark();
    // The name is set only if the table says that there are such sheets. Otherwise it stays empty
    // and getSheet dyes the plain one.
    if (garb != Garb::Plain && table.getGarbed()) soldier->garb = garbOf(id, garb);
    soldier->isMounted = table.getRides();
    soldier->high = table.getHigh();
    known = soldier;
    return soldier;
}

const AnimationsStatus& AnimationStatusMgr::getAnimationStatus(int type) {
    // The entry is made before its table is read, so each type is loaded once, even if it turns
    // out to have no animation. Entries are never removed here, which keeps the returned reference
    // good.
    const auto [known, isNew] = statuses_.try_emplace(type);
    AnimationsStatus& status = known->second;
    if (!isNew) return status;
    const auto table = tableOf<ModelTroopStatusAniRaw>("tsa_%d.json", type);
    status.place = {table.getMidPosX(), table.getMidPosY()};
    status.animation =
        sheetAnimation(formatString("tsa_%d.plist", type), "tsa%d_%d.png", type, table.getFrameSeq(), 0.09f);
    return status;
}
