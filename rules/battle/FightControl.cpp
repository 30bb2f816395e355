// The course of a battle: bouts, turns, targets, random numbers, and the grade of its end.
#include "rules/battle/FightControl.h"

#include "engine/base/json.h"
#include "rules/battle/FightRanks.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

using ranks::rowOf;

constexpr int kGrids = ranks::kAll;

// For a battle without pictures.
class Nobody : public IFightView {
    void playTroopActionResult(int, int, int, FightDone) override {}
    void playSkill(int, int, int, int, FightDone) override {}
    void playActionEffect(int, int, int, FightDone) override {}
    void playTroopAction(int, int, FightDone) override {}
    void playTroopActionWithJump(int, int, int, int, int, int, int, FightDone) override {}
    void playTroopBehitted(int, int, FightDone) override {}
    void playTroopDie(int, int, int, FightDone) override {}
    void playTextGoUp(bool, const std::string&, int, int, bool) override {}
    void updateTroopStatus(int, int, int, bool) override {}
    void updateTroopSoldierNum(int, int, int) override {}
    void updateTroopMormal(int, int, int) override {}
    void playWait(int, FightDone) override {}
    void playSkillActionJumpBack(int, int) override {}
    void playSkillName(int, int, int, int) override {}
    void resetAction(int, int) override {}
    void playBigBoutEnd(FightDone) override {}
};

} // namespace

bool FightControl::loadData(std::string_view report) {
    FightDuel duel;
    const bool isReport = duel.init(json::parse(report), tables_);
    loadData(duel);
    return isReport;
}

// clear() comes first, so that no picture of the earlier battle can move this one on. duel_ is
// fought out, while loaded_ keeps the start for reStart() and getEnd().
void FightControl::loadData(const FightDuel& duel) {
    clear();
    duel_ = loaded_ = duel;
}

void FightControl::reStart() {
    duel_ = loaded_;
    play();
}

// Resets the course but not the soldiers: after a fought battle reStart() brings those back. With
// draws_ at 0 the random numbers come in the same order again, and with both turns at -1 the first
// step begins bout 0.
void FightControl::play() {
    steps_.forget();
    isRunning_ = true;
    isStopped_ = false;
    bout_ = -1;
    draws_ = duel_.actions = 0;
    for (FightArmy& army : duel_.armies) army.turn = -1;
    goon();
}

// Only a mark: isOver() sees it at the next step, so during a pause or a picture the end waits for
// that too.
void FightControl::stop() {
    isStopped_ = true;
}

void FightControl::clear() {
    steps_.forget();
    isRunning_ = false;
}

void FightControl::pause() {
    goOn_ = false;
    pause_ = boutInterval_;
}

void FightControl::goon() {
    goOn_ = true;
    pause_.reset();
}

void FightControl::update(float dt) {
    if (!steps_.runLeft() || !isRunning_) return;
    if (pause_ && (*pause_ -= dt) <= 0) goon();
    // Goes through steps_, so that a view calling its FightDone inside this step has it queued,
    // not run within it.
    if (goOn_) steps_.run([this] { takeStep(); });
}

// Without a view then() sets the next step directly, and the loop heeds neither goOn_ nor pause_.
// It still needs runLeft(), which runs the queued reset of the turns after each bout. What end()
// leaves for the delegate waits for the next update().
void FightControl::replay() {
    IFightView* const view = std::exchange(view_, nullptr);
    play();
    while (isRunning_ && steps_.runLeft()) takeStep();
    view_ = view;
}

// Fights it out on a second control, from loaded_ on, so this battle with its view and delegate
// stays as it is.
FightDuel FightControl::getEnd() const {
    FightControl whole(tables_);
    whole.showFight_ = showFight_;
    whole.loadData(loaded_);
    whole.replay();
    return whole.duel_;
}

IFightView& FightControl::view() const {
    static Nobody nobody;
    return view_ ? *view_ : nobody;
}

void FightControl::playEffect(const char* file) const {
    if (playEffect_) playEffect_(file);
}

bool FightControl::getisMorale() const {
    return duel_.armies[size_t(actor_.army)].troops[size_t(actor_.grid)].isMorale();
}

// Asked before each step, so the battle ends in mid-bout when an army falls. Bouts run from 0 to
// 29.
bool FightControl::isOver() const {
    return isStopped_ || bout_ >= kBouts || duel_.armies[0].isDieAll() || duel_.armies[1].isDieAll();
}

void FightControl::takeStep() {
    if (isOver()) return end();
    const int attacker = duel_.armies[0].turn, defender = duel_.armies[1].turn;
    if (attacker < 0 && defender < 0) return beginBout();
    if (attacker >= kGrids && defender >= kGrids) { // all have acted
        // Holds the course until the view has shown the bout; then both turns go back to -1, and
        // the next step begins a new one.
        goOn_ = false;
        return view().playBigBoutEnd(steps_.after([this] {
            for (FightArmy& army : duel_.armies) army.turn = -1;
            goon();
        }));
    }
    switch (step_) {
    case kTurn: return beginTurn();
    case kAct: return act();
    case kStrike: return strike();
    case kStruck: return struck();
    case kCast: return skillStart();
    case kLanded: return skillLanded();
    case kAgain: return skillAgain();
    case kPlanned: return planned();
    case kTurnEnd: return endTurn();
    }
}

// Moves only the attacker on; the defender stays at -1 until endTurn() comes to him. After bout 29
// bout_ becomes 30, the view hears of no new bout, and the next step ends the battle.
void FightControl::beginBout() {
    ++bout_;
    if (!isOver()) view().boutBegin();
    owner_ = 0;
    duel_.armies[0].nextTroop();
    next(kTurn);
    if (delegate_) delegate_->fightBoutEnd();
}

void FightControl::end() {
    isRunning_ = false;
    isStopped_ = true;
    // The delegate is checked again inside, since it may be taken away while the view still shows
    // the end.
    view().playBigBoutEnd(delegate_ ? steps_.after([this] {
        if (delegate_) delegate_->fightDidEnd();
    })
                                    : FightDone());
    if (delegate_) delegate_->fightBoutEnd();
}

void FightControl::beginTurn() {
    const int grid = duel_.armies[size_t(owner_)].turn;
    // An army with nobody left passes its turn, while the other one's remaining troops go on
    // acting.
    if (grid >= kGrids) return rest();
    actor_ = {owner_, grid};
    target_ = {1 - owner_, 0};
    isCounterAttack_ = false;
    skills_ = 0;
    setStatus(actor_, IFightView::kDense, false);
    setStatus(actor_, IFightView::kGuard, false);
    if (troop(actor_).chaos) {
        setStatus(actor_, IFightView::kChaos, false);
        return rest();
    }
    findTarget();
    next(kAct);
}

// The armies alternate: when both are full, grid 0 of the attacker, grid 0 of the defender, then
// grid 1 of each.
void FightControl::endTurn() {
    owner_ = 1 - owner_;
    duel_.armies[size_t(owner_)].nextTroop();
    next(kTurn);
}

void FightControl::rest(Step step) {
    next(step);
    pause();
}

// Without pictures nobody is waited for: advice tries thousands of battles.
FightDone FightControl::then(Step step) {
    if (!view_) return next(step), FightDone();
    goOn_ = false;
    return steps_.after([this, step] {
        next(step);
        goon();
    });
}

FightDone FightControl::thenRest(Step step) {
    if (!view_) return rest(step), FightDone();
    goOn_ = false;
    return steps_.after([this, step] { rest(step); });
}

bool FightControl::findTarget() {
    const int grid = ranks::findTarget(rowOf(actor_.grid), [this](int place) {
        return troop({target_.army, place}).isAlive();
    });
    if (grid >= 0) target_.grid = grid;
    return grid >= 0;
}

// Fills reached_ with the living only, in the order of their grids. A fid can serve as grid
// because FightArmy::init() puts each troop at the place of its fid.
void FightControl::reach(int range) {
    const auto reachAll = [this](int army, auto test) {
        reached_.clear();
        reachedArmy_ = army;
        for (const FightTroop& troop : duel_.armies[size_t(army)].troops) {
            if (troop.isAlive() && test(troop)) reached_.push_back(troop.fid);
        }
    };
    const int own = actor_.army, other = target_.army;
    const auto canBeCheered = [](const FightTroop& t) { return t.canMorale() && !t.isMorale(); };
    switch (range) {
    case ranks::kOwn: return reachAll(own, [](const FightTroop&) { return true; });
    case ranks::kOwnToCheer: // one of them
        reachAll(own, canBeCheered);
        // A number is drawn only when there is somebody to choose; one draw more or less would
        // shift all that follow.
        if (!reached_.empty()) reached_ = {reached_[size_t(getRandom(int(reached_.size())))]};
        return;
    case ranks::kFoesWithMorale: return reachAll(other, [](const FightTroop& t) { return t.morale > 0; });
    case ranks::kOwnOthers:
        return reachAll(own, [this](const FightTroop& t) { return t.canMorale() && t.fid != actor_.grid; });
    default:
        return reachAll(other, [=, this](const FightTroop& t) {
            return ranks::reaches(range, target_.grid, t.fid, [&](int place) {
                return duel_.armies[size_t(other)].troops[size_t(place)].isAlive();
            });
        });
    }
}

// The number is picked by the count before this draw, the factor is the count after it. With 5 as
// the first number and a count of 100, the first draw gives (72732 + 5) % 100 = 37. The unsigned
// sum may wrap around; read as signed it can be negative, hence std::abs. An empty list or a count
// below 1 gives 0 and uses up no draw.
int FightControl::getRandom(int count) {
    const std::vector<int>& numbers = duel_.randoms;
    if (numbers.empty() || count < 1) return 0;
    const uint32_t number = uint32_t(numbers[size_t(draws_) % numbers.size()]);
    ++draws_;
    return std::abs(int32_t(uint32_t(draws_) * 72732u + number) % count);
}

const char* FightControl::getResultName() const {
    constexpr const char* kNames[] = {"wanbai.png",  "kuibai.png",  "zhanbai.png",   "xiaobai.png",
                                      "xibai.png",   "pingju.png",  "xiansheng.png", "xiaosheng.png",
                                      "shengli.png", "dasheng.png", "wansheng.png"};
    // Grades from -5 to 5 become places 0 to 10, a draw the middle one.
    return kNames[getStartNum() + 5];
}
