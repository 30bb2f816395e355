// Nobody gets stuck in the tutorial: not who taps at random, nor who leaves in the middle of a step, loses the
// server or knows better.
//
//     tests --gtest_filter='*Monkey*' --gtest_shuffle --gtest_random_seed=1 --gtest_repeat=20   other monkeys
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideView.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "tests/player.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace {

const GuideView* tutor() {
    return GuideMgr::getView();
}

bool isFinished(int step) {
    return GuideProgressMgr::shared()->getIsFinish(convertToString(step), GuideProgressMgr::Step);
}

class Monkey : public Player {
public:
    explicit Monkey(uint32_t seed) : luck_(seed) {
        beTaught();
        start();
        play("Zhao");
    }

    bool learns(double seconds) {
        const double begin = clock::monotonic();
        heard_ = begin;
        while (true) {
            if (clock::monotonic() - begin > seconds) return false;
            act();
            if (clock::monotonic() - heard_ < 120) continue;
            heard_ = clock::monotonic();
            int next = 0;
            for (const int gs : {100, 200, 250, 260, 300, 400, 550, 1000, 2000, 3010})
                if (!next && gs > purse("gs")) next = gs;
            if (!next) return true;
            diary += formatString(" GS%d[%s]", next, missing().c_str());
            server.edit([&](Json::Value& document) {
                Json::Value& lord = *document["players"].begin();
                lord["playerInfo"]["gs"] = next;
                Json::Value& offered = lord["general"]["crl"];
                const int hero = next == 400 ? 14 : next == 1000 ? 26 : 0;
                if (hero) offered.append(hero);
            });
        }
    }
    std::string missing() const {
        std::string all;
        for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
            if (step.getid_() > 200131 || step.getGameStep() > purse("gs") || step.getType() == 4) continue;
            if (!isFinished(step.getid_())) all += formatString(" %d", step.getid_()-200000);
        }
        return all;
    }
    std::map<std::string, double> stays;
    Weak<Node> window; double windowSince = 0;

    std::string diary;

private:
    int luck(int count) { return int(luck_() % uint32_t(count)); }
    void act();
    void tapSomewhere();
    bool leavesAt(Point place) const;
    void remember();

    std::mt19937 luck_;
    int step_ = 0;
    double heard_ = 0;
};

void eachButton(const Node* node, const std::function<void(const MenuItem&)>& function) {
    if (node->isHidden()) return;
    const auto* const button = dynamic_cast<const MenuItem*>(node);
    if (button && button->isEnabled()) function(*button);
    for (const Ref<Node>& child : node->getChildren()) eachButton(child, function);
}

void Monkey::act() {
    if (luck(12) == 0)
        host.stage.back();
    else
        tapSomewhere();
    pass(0.1f * float(luck(20)));
    EXPECT_TRUE(host.stage.until([&] { return !isBusy(); }));
    remember();
}

void Monkey::tapSomewhere() {
    const Rect seen(director().getVisibleOrigin(), director().getVisibleSize());
    Point place = seen.origin + Point{float(luck(int(seen.size.width))), float(luck(int(seen.size.height)))};
    std::vector<Point> things;
    eachButton(host.stage.getScene(), [&](const MenuItem& button) {
        const Point centre = button.getWorldBox().centre();
        if (seen.contains(centre)) things.push_back(centre);
    });
    if (!things.empty() && luck(2)) place = things[size_t(luck(int(things.size())))];
    if (tutor() && tutor()->getRadius() > 0 && luck(2)) place = tutor()->getCentre(); // it glows
    if (leavesAt(place)) {
        diary += " leaves";
        return comeBack();
    }
    const int taps = luck(10) ? 1 : 3;
    for (int i = 0; i < taps && !leavesAt(place); ++i) {
        host.stage.press(place);
        host.stage.release(place);
        host.stage.step(0.16f);
    }
    hearOut();
}

// What would end the program, or change the account.
bool Monkey::leavesAt(Point place) const {
    bool leaves = false;
    eachButton(host.stage.getScene(), [&](const MenuItem& button) {
        if (!button.getWorldBox().contains(place)) return;
        const auto* const item = dynamic_cast<const SFMenuItemImage*>(&button);
        const std::string caption = item && item->getCaption() ? item->getCaption()->getString() : "";
        for (const char* key : {"PayChannelViewWithOC_Comfirm", "AccountViewMgr_ChangeAccount"})
            leaves |= caption == text(key);
    });
    return leaves;
}

void Monkey::remember() {
    Node* const w = touches().getUppermostWindow();
    if (w != window.get()) { window = w; windowSince = clock::monotonic(); }
    else if (w) { double& most = stays[typeid(*w).name()]; most = std::max(most, clock::monotonic() - windowSince); }
    const int step = tutor() ? tutor()->getStep().getid_() : 0;
    if (step == std::exchange(step_, step) || !step) return;
    heard_ = clock::monotonic();
    diary += formatString(" %.0f:%d", clock::monotonic(), step - 200000);
}

} // namespace

TEST(QuestsMonkey, endsTheOpening) {
    constexpr int kHour = 3600;
    const uint32_t seed = uint32_t(GTEST_FLAG_GET(random_seed));
    Monkey monkey(seed);
    const bool hasLearned = monkey.learns(2*kHour);
    printf("monkey %u gs %d lv %d:%s\nmonkey left:%s\n", seed, monkey.purse("gs"), monkey.purse("lv"), monkey.diary.c_str(), monkey.missing().c_str());
    for (auto& [a, b] : monkey.stays) printf("monkey stay %s %.0f\n", a.c_str(), b);
    if (!hasLearned) monkey.save(formatString("monkey_%u", seed));
    EXPECT_TRUE(hasLearned) << "monkey " << seed;
}
