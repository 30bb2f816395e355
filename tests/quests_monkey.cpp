// Nobody gets stuck in the tutorial: not who taps at random, nor who leaves in the middle of a step, loses
// the server or knows better.
//
//     tests --gtest_filter='QuestsMonkey*' --gtest_random_seed=7      another monkey, other mishaps
#include "Classes/heroes/FormationTroop.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelGuide.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideReward.h"
#include "Classes/quests/GuideView.h"
#include "Classes/quests/StoryView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "tests/players/monkey.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int kArmed = 200052; // two battles, the hall and its gift lie behind him

uint32_t seed() {
    return uint32_t(GTEST_FLAG_GET(random_seed));
}

bool isFinished(int step) {
    return GuideProgressMgr::shared()->getIsFinish(convertToString(step), GuideProgressMgr::Step);
}

int shown() {
    const GuideView* const view = GuideMgr::getView();
    return view ? view->getStep().getid_() : 0;
}

Point target() {
    const GuideView* const view = GuideMgr::getView();
    return view->getRadius() > 0 ? view->getCentre() : adapterGetScreenCenter();
}

bool wearsArmour() { // who has put it on by himself needs no lesson
    constexpr size_t kArmour = 1;
    return std::ranges::any_of(gameWorld()->getModelGeneral()->getActiveList(), [](const ModelHero& hero) {
        return hero.getEquip().size() > kArmour && hero.getEquip()[kArmour] >= 0;
    });
}

class Newcomer : public Player {
public:
    Newcomer() {
        beTaught();
        start();
        play("Zhao");
    }

protected:
    void remember() {
        if (const int step = shown(); step != std::exchange(step_, step) && step)
            diary_ += formatString(" %d", step);
    }
    void giveUp(const char* picture) {
        save(formatString("%s_%u", picture, seed()));
        ADD_FAILURE() << picture << " " << seed() << " is stuck after" << diary_;
    }

    std::string diary_;

private:
    int step_ = 0;
};

// --- who taps at random

class Impatient : public Newcomer {
public:
    void play();
};

void Impatient::play() {
    constexpr double kHour = 3600, kPatience = 300;
    Monkey monkey(*this, seed());
    monkey.wish = [] { return shown() ? std::optional(target()) : std::nullopt; };
    const double begin = clock::monotonic();
    double helped = begin;
    while (!isFinished(kArmed) && !wearsArmour()) {
        if (clock::monotonic() - begin > kHour) return giveUp("monkey");
        monkey.act();
        remember();
        if (!monkey.getStuck().empty()) return giveUp(monkey.getStuck().c_str());
        if (clock::monotonic() - helped < kPatience) continue;
        helped = clock::monotonic();
        if (purse("gs") < 200) own("playerInfo", "gs", purse("gs") + 100); // a battle that he can't find
    }
}

// --- who follows, and has bad luck

class Pupil : public Newcomer {
public:
    // To the armour. Each step is told once, before he taps; true when the tap was made there.
    void play(const std::function<bool(int step)>& mishap);
    void tapTarget() {
        pass(0.5f);
        host.stage.press(target());
        host.stage.release(target());
    }
    void note(const char* words) { diary_ += words; }

private:
    void goOn();
    bool attackInNewOrder(); // as he has just been taught

    bool hasChangedPlaces_ = false;
};

void Pupil::play(const std::function<bool(int step)>& mishap) {
    constexpr int kPatience = 200; // taps without another lesson
    std::set<int> told;
    int last = 0;
    for (int taps = 0; !isFinished(kArmed); ++taps) {
        remember();
        if (shown() && shown() != std::exchange(last, shown())) taps = 0;
        if (taps > kPatience) return giveUp("pupil");
        const bool isNew = shown() && GuideMgr::getView()->isBuilt() && told.insert(shown()).second;
        if (!isNew || !mishap(shown())) goOn();
    }
}

// The next thing that the tutor or a story wants, or the way on without them.
void Pupil::goOn() {
    const Node* const window = touches().getUppermostWindow();
    if (dynamic_cast<const DialogueView*>(CCWinForm::uppermost()) && host.stage.tap(text("Common_Comfirm"))) {
        // he has read how the battle ended that he left, also while the tutor speaks
    } else if (shown()) {
        if (GuideMgr::getView()->isBuilt()) host.stage.tap(target());
    } else if (dynamic_cast<const StoryView*>(window) || dynamic_cast<const GuideReward*>(window)) {
        host.stage.tap(adapterGetScreenCenter());
    } else if (!attackInNewOrder() && !host.stage.tap(text("FightView_Btn_Back")) &&
               !host.stage.tap(text("FightView_Result"))) {
        if (window)
            host.stage.back();
        else if (!host.stage.tap(ui::named("campaign")))
            host.stage.tap(ui::named("back"));
    }
    pass(1);
    host.stage.until([&] { return !isBusy(); });
}

bool Pupil::attackInNewOrder() {
    const Node* const hero = ui::named("hero in the line");
    if (!hero) return host.stage.tap(ui::named("formation")); // he looks at an army
    for (const Ref<Node>& other : hero->getParent()->getChildren()) {
        if (other == hero || !dynamic_cast<const FormationTroop*>(other.get())) continue;
        if (std::exchange(hasChangedPlaces_, true)) break;
        host.stage.drag(hero->getWorldBox().centre(), other->getWorldBox().centre());
        pass(1);
        break;
    }
    return host.stage.tap(ui::named("attack from here"));
}

} // namespace

TEST(QuestsMonkey, endsTheOpening) {
    Impatient().play();
}

// Before the answer to his tap has come, or when it has.
TEST(QuestsMonkey, leavesInTheMiddleOfAStep) {
    constexpr uint32_t kSeldom = 4; // with as many seeds he leaves at each step
    uint32_t steps = seed();
    Pupil pupil;
    pupil.play([&](int) {
        if (++steps % kSeldom) return false;
        pupil.tapTarget();
        pupil.pass(steps % (2 * kSeldom) ? 0.0f : 1.5f);
        pupil.note(" leaves");
        pupil.comeBack();
        return true;
    });
}

TEST(QuestsMonkey, losesTheServer) {
    using practice::Fault;
    constexpr Fault kFaults[] = {Fault::Stopped, Fault::Hanging, Fault::Nonsense, Fault::Failing};
    const std::map<int, const char*> requests{{200012, "601"}, {200042, "1001"}, {200052, "804"}};
    uint32_t mishaps = seed();
    Pupil pupil;
    pupil.play([&](int step) {
        const auto request = requests.find(step);
        if (request == requests.end()) return false;
        const Fault fault = kFaults[mishaps++ % std::size(kFaults)];
        pupil.server.fail(request->second, fault);
        pupil.tapTarget();
        pupil.note(formatString(" fault %d", int(fault)).c_str());
        if (fault == Fault::Stopped) {
            const auto beginsAnew = [&] { return pupil.host.stage.sees(text("Reconnector_ConnError")); };
            EXPECT_TRUE(pupil.patiently(beginsAnew)) << step;
        } else {
            pupil.pass(1);
            EXPECT_TRUE(pupil.patiently([&] { return !pupil.isBusy(); })) << step;
        }
        pupil.server.fail(request->second, Fault::None);
        pupil.comeBack();
        return true;
    });
}
