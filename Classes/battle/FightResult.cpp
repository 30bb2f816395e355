#include "Classes/battle/FightResult.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/Layout.h"

using namespace engine;
using namespace ui;

namespace {

enum Tag { kFirstStar = 141 };
constexpr int kStarsAtMost = 5, kHeroesShown = 5;
constexpr int kLost = -997; // the campaign notes it
constexpr float kFrame = 1.0f / 24;
constexpr Style kAmount{.size = "size12", .colour = "white_1", .outline = "color_black"};

Point starPlace(int star) {
    return {float(50 * star - 100), 150};
}

// Something was won. Where that would be shown, others read the advice.
bool isWorth(const FightDuel& report) {
    return report.merit > 0 || report.prestige > 0 || report.dropItem > 0;
}

} // namespace

bool FightResult::init(const FightControl& fight, const Heroes& heroes, const Callback& back,
                       const Callback& replay) {
    const FightDuel& report = fight.duelData();
    stars_ = fight.getStartNum();
    frames().loadSheet("cjImage.plist");
    frames().loadSheet("starfly.plist");
    if (stars_ < 0) SFGameSimulator::shared()->sendActionRequest(kLost);

    ColourLayer* shade = ColourLayer::create({0, 0, 0}, 0, adapterGetScreenSize());
    shade->setPosition(adapterGetLeftBottomOffset() * -1);
    shade->runAction(act::fadeTo(0.5f, 130));
    addChild(shade);
    board_ = Node::create();
    board_->setPosition(480, 940);
    addChild(board_);

    add(board_.get(),
        {
            {panel("fight_result_panel.webp", {876, 640}), {.at = {0, -20}}},
            {picture(fight.getResultName()), {.at = {0, 260}}},
            {panel("hr_line.png", {600, 4}), {.at = {0, 44}}},
            {panel("hr_line.png", {300, 4}), {.at = {0, -120}}},
            {panel("hr_line.png", {600, 4}), {.at = {0, -180}}},
            {label(fightTips(report.type), {.size = "size8"}),
             {.at = {0, isWorth(report) ? -300.0f : -40.0f}, .anchor = Centre}},
            {button(kRedButton, "FightView_Btn_Back", back), {.at = {200, -230}, .tag = 120}},
            {button(kBlueButton, "FightView_Btn_Replay", replay), {.at = {-200, -230}, .tag = 121}},
        });
    for (int i = 0; i < kStarsAtMost; ++i)
        add(board_.get(), picture("duel_star_h.png"), {.at = starPlace(i), .tag = kFirstStar + i});
    showHeroes(heroes);
    showLosses(report);
    showReward(report);

    board_->runAction(act::sequence(act::easeOut(act::moveBy(0.5f, {0, -600}), 0.2f),
                                    act::call({this, &FightResult::start})));
    return true;
}

void FightResult::showHeroes(const Heroes& heroes) {
    for (size_t army = 0; army < heroes.size(); ++army) {
        for (size_t i = 0; i < kHeroesShown; ++i) {
            const Point at = {army ? 359.0f : -361.0f, 180 - 100 * float(i)};
            add(board_.get(), picture("equip_none_bg.png"), {.at = at});
            if (i >= heroes[army].size()) continue;
            const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(heroes[army][i]);
            add(board_.get(), picture(formatString("general_%d.webp", hero.getHeadId())), {.at = at});
        }
    }
}

void FightResult::showLosses(const FightDuel& report) {
    for (size_t army = 0; army < 2; ++army) {
        const Point at = {army ? 150.0f : -260.0f, 70};
        add(board_.get(), panel("scale1.png", {120, 40}), {.at = at + Point{54, 0}});
        Node* soldier = add(board_.get(), picture("bing.webp"), {.at = at, .anchor = MiddleLeft});
        add(board_.get(), label(formatString("-%d", report.lost[army])),
            startingAt(at.x + soldier->getContentSize().width + 6, at.y));
    }
}

void FightResult::showReward(const FightDuel& report) {
    if (!isWorth(report)) return;
    add(board_.get(), label("WarpathArmyView_WinAward", {.size = "size12", .colour = "color1"}),
        {.at = {-110, 15}, .anchor = Centre});
    Sprite* icon = picture(report.merit > 0 ? "cj_6.png" : "cj_8.png");
    const int amount = report.merit > 0 ? report.merit : report.prestige;
    Point at = {-90, -50};
    const float item =
        icon->getContentSize().width / 2 + 80 + picture("cj_5.png")->getContentSize().width / 2;
    if (report.dropItem > 0) {
        CCSpriteTips* booty = CCSpriteTips::getCCSpriteTips(formatString("equip_%d.png", report.dropItem));
        booty->setType(CCSpriteTips::Item, report.dropItem);
        booty->setScale(0.81f);
        add(board_.get(), booty, {.at = at + Point{item, 0}});
    } else {
        at += {icon->getContentSize().width / 2 + 52, 0};
    }
    if (amount < 1) return;
    add(board_.get(),
        {{icon, {.at = at}},
         {picture("pop.png"), {.at = at + Point{30, 30}}},
         {label(formatString("+%d", amount), kAmount), {.at = at + Point{28, 30}, .anchor = Centre}}});
}

void FightResult::start() {
    AudioManager::shared()->playMusic(stars_ > 0 ? sound::kWin : sound::kFail, false);
    if (stars_ < 1) return;
    hooks::GuideMgr::triggerGuideEvent(3);
    schedule({this, &FightResult::lightStar}, 0.5f);
}

void FightResult::lightStar() {
    if (lit_ == stars_) return unschedule({this, &FightResult::lightStar});
    Sprite* star = add(board_.get(), Sprite::create(), {.at = starPlace(lit_) + Point{3, 0}, .z = 1});
    star->runAction(act::animate(Animation::create("star_%d.png", 1, 10, kFrame)));
    ++lit_;
    scheduleOnce({this, &FightResult::spark}, 0.1f);
}

void FightResult::spark() {
    Particles* sparks = Particles::create("star.plist");
    if (!sparks) return;
    sparks->setRemoveWhenFinished(true);
    add(board_.get(), sparks, {.at = starPlace(lit_ - 1) + Point{3, 0}});
}

std::string fightTips(int battleType) {
    const char* const kind = battleType == 0                      ? "warpath"
                             : battleType == 1                    ? "pvp"
                             : battleType == 4 || battleType == 5 ? "res"
                                                                  : "";
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    size_t stage = 0;
    for (int from : {1, 10, 21, 35, 41, 61, 81, 101}) stage += level >= from;
    const Json::Value tables = FileHelper::loadJson("duelTips.json");
    const std::vector<std::string> tips = json::list<std::string>(json::at(json::at(tables, kind), stage));
    if (tips.empty()) return "";
    return text("FightView_TipXXX", tips[size_t(randomBetween(0, int(tips.size()) - 1))]);
}
