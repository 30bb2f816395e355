#include "Classes/battle/MultiFightView.h"

#include "Classes/battle/BattleLanes.h"
#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/MultiFightGrouping.h"
#include "Classes/battle/MultiFightResultView.h"
#include "Classes/models/MailStore.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/actions/action.h"
#include "engine/actions/haste.h"

#include <ranges>

using namespace engine;
using namespace ui;

namespace {

constexpr char kNode[] = "multfFightView";
constexpr int kResult = 2; // a tag

} // namespace

// --- the reports

bool MultiFightView::init() {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Results);
    scheduleUpdate();
    return true;
}

void MultiFightView::prepare(const std::string& address, bool hasDuels, bool isNews) {
    address_ = address;
    hasDuels_ = hasDuels;
    isNews_ = isNews;
    isAdvised_ = false;
    hasEntered_ = false;
    HttpAsynchronousMgr::shared()->getQuietly(address, {this, &MultiFightView::receiveBattle});
    FightCurtain::await({this, &MultiFightView::back});
}

void MultiFightView::receiveBattle() {
    HttpAsynchronousMgr* const http = HttpAsynchronousMgr::shared();
    const bool isThere = http->getHttpCode() == 200 && battle_.load(json::parse(http->getResult()));
    if (!hasDuels_) battle_.duels.clear();
    if (!isThere || (hasDuels_ && battle_.duels.empty())) {
        back();
        return FlyWordView::showFlyWord("FightMgr_NullTips");
    }
    awaited_.clear();
    for (const MultiFightLineReportData& duel : battle_.duels) {
        awaited_.insert(duel.getDuelId());
        http->getQuietly(FightUtil::getBattleReportURL(duel.getDuelId()),
                         {this, &MultiFightView::receiveDuel}, duel.getDuelId());
    }
    enterWhenReady();
}

void MultiFightView::receiveDuel() {
    const std::string id = HttpAsynchronousMgr::shared()->getUserData();
    if (const auto duel = FightUtil::getFetchedDuel()) noteSoldiers(battle_.reports[id] = *duel);
    awaited_.erase(id);
    if (hasEntered_)
        battleLineDuelEnd();
    else
        enterWhenReady();
}

void MultiFightView::noteSoldiers(const FightDuel& duel) {
    for (const size_t side : {0, 1}) {
        for (const FightTroop& troop : duel.armies[side].troops) {
            if (troop.fid < 0) continue;
            const int kind = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid).getsoldierAnimId();
            const std::pair soldier(kind, duel.getCloths()[side]);
            if (!std::ranges::count(soldiers_, soldier)) soldiers_.push_back(soldier);
        }
    }
}

// One a frame: an army that loaded its own would hold up the battle when it marches in.
void MultiFightView::fetchNextSoldiers() {
    if (moves_.size() == soldiers_.size()) return;
    const auto [kind, cloth] = soldiers_[moves_.size()];
    moves_.emplace_back(AnimationsSoldierMgr::shared()->getAnimationsSoldier(kind));
    moves_.back()->getSheet(cloth);
    if (moves_.size() < soldiers_.size())
        AnimationsSoldierMgr::shared()->expect(soldiers_[moves_.size()].first, Garb::Plain);
}

// Of those who wait; also one a frame.
void MultiFightView::showNextCaptain() {
    if (!hasEntered_ || moves_.size() < soldiers_.size()) return;
    for (const size_t side : {0, 1}) {
        for (const std::string& name : fields_[side]->getUnknown()) {
            const int hero = battle_.findCaptain(side, name);
            if (hero >= 0) return fields_[side]->showCaptain(name, hero);
        }
    }
}

// He has seen the result, and wants to know how it came.
void MultiFightView::fetchDuels() {
    removeChildByTag(kResult);
    prepare(address_, true, isNews_);
}

void MultiFightView::enterWhenReady() { // each line has somebody to fight on it
    const auto first = battle_.duels | std::views::take(battle_.lines);
    if (std::ranges::any_of(first, [this](const auto& duel) { return awaited_.contains(duel.getDuelId()); }))
        return;
    hasEntered_ = true;
    setUp();
    FightCurtain::open({}, {this, &MultiFightView::play});
}

void MultiFightView::setUp() {
    for (const auto& part : {ground_, frame_}) {
        if (part) part->removeFromParent();
    }
    lines_.clear();
    next_ = 0;
    isLast_ = false;
    ground_ = battleGround(battle_.getLand());
    addChild(ground_);
    frame_ = Node::create();
    frame_->setContentSize(ground_->getContentSize());
    frame_->setAnchor(0.5f, 0.5f);
    frame_->setScale(ground_->getScaleX(), ground_->getScaleY());
    frame_->setPosition(ground_->getPosition());
    addChild(frame_, 1);
    for (const int side : {0, 1}) {
        for (MultiFightArmyInfo& army : battle_.rosters[size_t(side)]) army.wins = 0;
        fields_[size_t(side)] = WaitFieldSprite::waitFieldSprite(side, true);
        fields_[size_t(side)]->setData(battle_.rosters[size_t(side)], battle_.getCloths()[size_t(side)]);
        ground_->addChild(fields_[size_t(side)]);
    }
    drawLines();
    herald_ = TeamHerald::create(battle_);
    keepShape(herald_);
    add(frame_.get(), herald_.get(), {.at = {12, -8}, .from = UpLeft});
    keepShape(add(frame_.get(),
                  button(kBlueButton, "MultiFightView_Result", {this, &MultiFightView::showResultView}),
                  {.at = {-90, 42}, .from = DownRight, .z = 1}));
}

void MultiFightView::drawLines() {
    constexpr int kWonders = 7, kNames = 8; // over all that fights
    const BattleLanes lanes(battle_.lines);
    lanes.tread(ground_);
    Node* const names = Node::create();
    ground_->addChild(names, kNames);
    TeamWonders* const wonders = TeamWonders::create(0.42f * lanes.getSize());
    ground_->addChild(wonders, kWonders);
    for (int i = 0; i < battle_.lines; ++i) {
        lines_.emplace_back(BattleLineCtr::create(this));
        BattleLineSprite* line = lines_.back()->getBattleSprite();
        line->setNames(names);
        line->setWonders(wonders);
        line->setScale(lanes.getSize());
        line->setPosition(lanes.getPlace(i));
        ground_->addChild(line, 1 + lanes.getOrder(i), 1);
    }
}

void MultiFightView::play() {
    if (getChildByTag(kResult)) return; // he has not waited for the curtain
    isPlaying_ = true;
    watched_ = 0;
    AudioManager::shared()->playMusic(sound::kWar, true);
    battleLineDuelEnd();
}

// The first duels at their own pace; then as fast as it takes to see the last one while he still likes to.
void MultiFightView::update(float dt) {
    constexpr float kUsual = 12, kLongest = 38, kDuel = 9; // seconds; the last one of each
    constexpr float kAttentive = 1.2f; // times as fast at most, when one looks at it closely
    fetchNextSoldiers();
    showNextCaptain();
    seekAdvice();
    if (!isPlaying_) return;
    watched_ += dt;
    const float left = kDuel * (1 + float(battle_.duels.size() - next_) / float(std::max(1, battle_.lines)));
    const float haste = watched_ < kUsual ? 1 : std::max(1.0f, left / std::max(4.0f, kLongest - watched_));
    hasten(ground_, isLast_ ? std::min(haste, kAttentive) : haste);
}

// While he watches, so that he needn't wait for it at the end. It may begin when all duels have come, or
// never will. Beside the result nothing else moves, and it takes its time of each frame more often.
void MultiFightView::seekAdvice() {
    constexpr int kBesideResult = 5;
    if (!hasEntered_ || !awaited_.empty()) return;
    if (!std::exchange(isAdvised_, true)) advice_ = TeamAdvice::create(battle_);
    const int times = getChildByTag(kResult) ? kBesideResult : 1;
    for (int i = 0; i < times && advice_ && !advice_->isReady(); ++i) advice_->update();
}

void MultiFightView::stop() {
    isPlaying_ = false;
    for (const auto& line : lines_) line->stop();
}

void MultiFightView::replay() {
    if (!hasDuels_) return FightCurtain::close({this, &MultiFightView::fetchDuels});
    removeChildByTag(kResult);
    setUp();
    play();
}

void MultiFightView::back() {
    stop();
    FightCurtain::remove();
    SFGameSimulator::shared()->getSceneMgr()->removeWith(kNode, true);
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, 1);
    AudioManager::shared()->playMusic(sound::kCity, true);
}

// As in any battle: nobody leaves it before its result. In a war that leads home, and he may want to see the
// next battle.
bool MultiFightView::keyBackClicked() {
    if (auto* const result = getChildByTag<MultiFightResultView>(kResult))
        result->back();
    else if (hasEntered_ && !battle_.isWar())
        FlyWordView::showFlyWord("FightView_Stay");
    else
        back();
    return true;
}

void MultiFightView::showResultView() {
    if (getChildByTag(kResult)) return;
    stop();
    for (const auto& part : {ground_, frame_}) part->setVisible(false); // the result covers it
    addChild(MultiFightResultView::create(this), 2, kResult);
    ModelMailData* const mails = gameWorld()->getModelMailData();
    mails->getStore().noteSeen(address_.substr(address_.rfind('/') + 1));
    mails->requestMails(false); // one tells of this battle: he needn't be called for it
}

// All of his side have won with him who wins last.
void MultiFightView::onDuelWon(const FightDuel& duel, int winner) {
    herald_->tellOfVictory(duel, winner);
    if (!isLast_) return;
    for (const auto& line : lines_) line->getBattleSprite()->cheer(winner);
    fields_[size_t(winner)]->cheer();
}

// From nearer, when nothing else is left to be seen.
void MultiFightView::watchLastDuel() {
    constexpr float kNear = 1.4f, kComes = 0.9f;
    const auto isFighting = [](const auto& line) { return line->isLogicRunning(); };
    if (isLast_ || next_ < battle_.duels.size() || std::ranges::count_if(lines_, isFighting) != 1) return;
    isLast_ = true;
    for (WaitFieldSprite* const field : fields_) field->hideNames(); // the edges would cut them
    const auto line = std::ranges::find_if(lines_, isFighting);
    const Point middle = (*line)->getBattleSprite()->toWorld(BattleLineSprite::kMeeting);
    const Point centre = ground_->getPosition();
    const Size seen = adapterGetVisibleSize();
    const Point room = Point{seen.width, seen.height} * (0.5f * (kNear - 1)); // the land ends there
    const Point way = (centre - middle) * kNear;
    const Point to = centre + Point{std::clamp(way.x, -room.x, room.x), std::clamp(way.y, -room.y, room.y)};
    ground_->runAction(act::easeOut(act::moveTo(kComes, to), 2));
    ground_->runAction(
        act::easeOut(act::scaleTo(kComes, kNear * ground_->getScaleX(), kNear * ground_->getScaleY()), 2));
}

// --- who fights next

void MultiFightView::battleLineDuelEnd() {
    if (!isPlaying_) return;
    for (; next_ < battle_.duels.size(); ++next_) {
        if (!beginDuel(battle_.duels[next_])) return;
    }
    watchLastDuel();
    if (std::ranges::none_of(lines_, &BattleLineCtr::isLogicRunning, &Ref<BattleLineCtr>::get))
        showResultView();
}

// False while the line, or one of the lords, still has a fight to end, or nobody knows yet how this one went.
bool MultiFightView::beginDuel(const MultiFightLineReportData& report) {
    if (awaited_.contains(report.getDuelId())) return false;
    BattleLineCtr* const line = lines_[size_t(report.getLine())];
    if (line->isLogicRunning()) return false;
    const FightDuel* const duel = battle_.getDuelData(report.getDuelId());
    if (!duel) return true; // nobody can show it: on to the next one

    const auto isIn = [&](const BattleLineCtr* other, size_t side) {
        return !other->isEmpty() && other->duelData().armies[side].name == duel->armies[side].name;
    };
    bool isMoving = false; // from another line, where somebody of them stands
    for (const auto& other : lines_) {
        if (other == line || !(isIn(other, 0) || isIn(other, 1))) continue;
        if (other->isLogicRunning()) return false;
        other->clear();
        isMoving = true;
    }

    std::array<MultiFightArmyInfo*, 2> infos;
    std::array<bool, 2> enters;
    for (size_t side = 0; side < 2; ++side) {
        const FightArmy& army = duel->armies[side];
        enters[side] =
            !isMoving && (line->isEmpty() || (!army.name.empty() && !army.isDieAll() && !isIn(line, side)));
        infos[side] = find(int(side), army.name);
        fields_[side]->removeWaitArmy(army.name);
    }
    line->init(*duel, infos, enters);
    line->startBattleLineFight();
    return true;
}

MultiFightArmyInfo* MultiFightView::find(int side, const std::string& name) {
    Roster& roster = battle_.rosters[size_t(side)];
    const auto army = std::ranges::find(roster, name, &MultiFightArmyInfo::getName);
    return army == roster.end() ? nullptr : &*army;
}
