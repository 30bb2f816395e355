#include "Classes/battle/FightView.h"

#include "Classes/battle/AdviceSearch.h"
#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightHerald.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/FightResult.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/actions/haste.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

enum Tag { kHerald = 100, kSkip = 101, kResult = 130, kInformation = 140 };
enum ZOrder { kTroops = 10, kShade = 18, kEffects = 20, kNumbers = 21, kPanel = 22 };

constexpr int kNoLeader = 100000; // head ids from here on have no portrait
constexpr Point kCentre{kWindowWidth / 2, kWindowHeight / 2};
constexpr int kLight = 1; // an action's tag

// Skills for which the hero stays where he is.
bool isCastFromAfar(int model) {
    return model == 2 || model == 19 || model == 21;
}

enum Range { kColumn = 1, kRow = 2, kArmy = 4 }; // of a skill

const ModelSkillRaw& skillRow(int id) {
    return gameWorld()->getModelGeneral()->getSkillRaw(id);
}

// Lightning, fire, rocks, floods and confusion look like the skills that do the same.
int looksOfStratagem(int hero) {
    constexpr int kThunder = 18, kFire = 29, kRocks = 26, kWater = 35, kWind = 8;
    constexpr int kLooks[] = {-1, kThunder, kThunder, kFire,  kFire,  kRocks, -1,
                              -1, -1,       -1,       kWater, kWater, kWind};
    ModelGeneral* tables = gameWorld()->getModelGeneral();
    const int kind = tables->getSoldierRaw(tables->getHeroRaw(hero).getSoldierId()).getActionEffectType();
    return kind >= 0 && size_t(kind) < std::size(kLooks) ? kLooks[kind] : -1;
}

void triggerGuide(int event) {
    hooks::GuideMgr::triggerGuideEvent(event);
}

// He is back on the campaign's map, or wherever else he fought.
void guideAfterBattle() {
    constexpr int kCampaign = 1, kFourBandsBeaten = 260, kOnce = 1000;
    const SFGameScene* const scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
    if (scene && scene->getContext() == "battleScene") triggerGuide(kCampaign);

    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    if (player->getGameStep() == kFourBandsBeaten && player->isFirst("GUIDE_AFTER_BATTLE"))
        triggerGuide(kOnce);
}

// The ground trembles: five short shocks, each growing.
class Shake : public IntervalAction {
public:
    bool init(float seconds, int shocks) {
        shocks_ = float(shocks);
        return initWithDuration(seconds);
    }
    void update(float t) override {
        const float shock = t * shocks_, strength = isDone() ? 0 : 8 * (shock - std::floor(shock));
        const auto offset = [=] { return strength * float(randomBetween(-100, 100)) / 100; };
        getTarget()->setPosition(kCentre + Point{offset(), offset()});
    }
    Action* copy() const override { return copyOf(*this); }

private:
    float shocks_ = 1;
};

} // namespace

// --- from the report to the first blow

bool FightView::init() {
    if (!Layer::init()) return false;
    setPosition(adapterGetLeftBottomOffset());
    setModal(TouchPriority::Results);
    AudioManager::shared()->stopMusic();
    notify_.addObserver(LocalMessage::Tutor, this, &FightView::cmd_handder, //
                        LocalMessage::TalkEnded, this, &FightView::playFightAfterWords);
    notices().observe("FIGHTHOLDNOTIFY", {this, &FightView::hold});
    fight_.setFightView(this);
    fight_.setBoutInterval(0);
    scheduleUpdate();
    return true;
}

void FightView::prepare(const std::string& address, bool isNews) {
    isNews_ = isNews;
    HttpAsynchronousMgr::shared()->getQuietly(address, {this, &FightView::httpRespond});
    FightCurtain::await({this, &FightView::giveUp});
}

void FightView::httpRespond() {
    if (const auto report = FightUtil::getFetchedDuel()) return prepareWithContent(*report);
    giveUp();
    FlyWordView::showFlyWord("FightMgr_NullTips");
}

void FightView::prepareWithContent(const FightDuel& report, bool isTutorial) {
    isTutorial_ = isTutorial;
    fight_.setShowFight(isTutorial);
    fight_.loadData(report);
    GameFight whole;
    whole.setPlayEffect({});
    whole.setShowFight(isTutorial);
    whole.loadData(report);
    whole.replay();
    actions_ = whole.getActions();
    AdviceSearch::end();                                                   // about the last one
    if (!isTutorial && !isOfMine()) advice_ = FightAdvice::create(report); // those end without a result
    if (!advice_) return showAllItems();
    gameWorld()->getModelTax(); // is a levy due, or a target reached?
    for (const RequestId question : {messages.target, messages.taxes})
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(question);
    showAllItems();
}

// The battle counts all the same.
void FightView::giveUp() {
    FightCurtain::remove();
    if (!leaveWithoutResult()) back();
}

// The tutorial goes on by itself, and the mine shows what has come of the duel.
bool FightView::leaveWithoutResult() {
    const bool isTutorial = isTutorial_;
    if (!isTutorial && !isOfMine()) return false;
    leave();
    if (isTutorial) triggerGuide(61);
    return true;
}

void FightView::leave() {
    const bool isMine = isOfMine();
    SFGameSimulator::shared()->getSceneMgr()->removeWith(getNodeName(), true);
    AudioManager::shared()->playMusic(sound::kCity, true);
    if (isMine) notices().post("BATTLE_DUEL_PLAY_END");
}

std::string FightView::getNodeName() const {
    const auto* node = dynamic_cast<const SFGameScene*>(getParent());
    return node ? node->getContext() : "";
}

void FightView::showAllItems() {
    for (size_t army = 0; army < 2; ++army)
        initialSoldiers_[army] = fight_.duelData().armies[army].initialSoldiers;
    showBackground();
    showTop();

    skip_ = button(kBlueButton, "FightView_Result", {this, &FightView::skip});
    add(field_.get(), skip_.get(),
        {.at = {480, skip_->getContentSize().height / 2 + 5}, .tag = kSkip, .z = kNumbers});

    if (FightCurtain::wasTapped(skip_)) skip();
    FightCurtain::open({this, &FightView::showBattleSprites}, {this, &FightView::doPlay});
}

void FightView::showBackground() {
    const bool isMine = isOfMine();
    ColourLayer* ground = ColourLayer::create({0, 0, 0}, 255, adapterGetScreenSize());
    ground->setPosition(adapterGetLeftBottomOffset() * -1);
    ground->setCovering(true);
    addChild(ground);

    field_ = Node::create();
    field_->setContentSize({kWindowWidth, kWindowHeight});
    field_->setAnchor(0.5f, 0.5f);
    field_->setPosition(kCentre);
    addChild(field_);

    Sprite* land = Sprite::create(
        isMine ? "mfbg_0.webp" : formatString("bg_%d.webp", fight_.duelData().background), "bg_0.webp");
    constexpr float kMargin = 1.02f; // for when the ground trembles
    land->setScale(kMargin * adapterGetCoverScale());
    land->setPosition(kCentre);
    land->setCovering(true);
    ground_ = add(field_.get(), Node::create());
    ground_->addChild(land);
    eye_ = FightEye(ground_, land->getBoundingBox());
    const Rect all = land->getBoundingBox();
    shade_ = ColourLayer::create({6, 8, 20}, 0, all.size);
    shade_->setPosition(all.origin);
    shade_->setVisible(false);
    add(field_.get(), picture("duel_bout.png"), {.at = {480, 520}});
    if (!isMine) triggerGuide(24);

    skills_ = FightSkillSprite::create();
    blows_ = FightActionEffectSprite::create();
    numbers_ = FightScoreEffectSprite::create();
    recoveries_ = FightBloodRecoverSprite::create();
    ground_->addChild(skills_, kEffects);
    ground_->addChild(blows_, kEffects);
    ground_->addChild(recoveries_, kNumbers);
    ground_->addChild(numbers_, kNumbers);
}

void FightView::showTop() {
    add(field_.get(), picture("duel_logo.png"), {.at = {480, 630}, .anchor = UpCentre});
    bout_ = BitmapLabel::create("1", "txt_6.fnt");
    bout_->setScale(0.8f);
    add(field_.get(), bout_.get(), {.at = {480, 520}, .anchor = Centre});
    for (int army : {0, 1}) showLeader(army);
}

// One troop a frame, while the curtain still hangs there: their pictures take longest, and whoever loaded all
// of them at once would hold up the curtain when it parts.
void FightView::callNextTroop() {
    const size_t next = called_.size(), army = next / 9;
    if (!field_ || army > 1) return;
    const FightTroop& troop = fight_.duelData().armies[army].troops[next % 9];
    Ref<AnimationsSoldier>& moves = called_.emplace_back();
    if (!troop.isAlive()) return;
    const int kind = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid).getsoldierAnimId();
    moves = AnimationsSoldierMgr::shared()->getAnimationsSoldier(kind);
    if (army == 1) moves->getRed();
}

void FightView::showLeader(int army) {
    const FightArmy& leader = fight_.duelData().armies[size_t(army)];
    if (leader.headId < 0 || leader.headId >= kNoLeader) return;
    const auto put = [&](Node* thing, Point at) { // the right side is the left one's mirror image
        add(field_.get(), thing, {.at = {army ? kWindowWidth - at.x : at.x, at.y}, .anchor = Centre});
    };
    Sprite* portrait = Sprite::create(formatString("general_%d.webp", leader.headId), "general_0.webp");
    const Size size = portrait->getContentSize();
    const Point face = {size.width / 2 + 10, kWindowHeight - size.height / 2 - 4};
    put(portrait, face);

    Sprite* ground = picture(army ? "blood_right_bg.png" : "blood_left_bg.png");
    const Size long_ = ground->getContentSize();
    const Point bar = {face.x + size.width / 2 + long_.width / 2 + 20, face.y + size.height / 4};
    put(ground, bar);
    ProgressBar* blood = ProgressBar::create(picture(army ? "blood_right.png" : "blood_left.png"));
    blood->setFromRight(army == 1);
    blood->setPercentage(100);
    put(blood, bar);
    blood_[size_t(army)] = blood;

    const Point plate = bar - Point{0, long_.height};
    Sprite* name = picture(army ? "duel_general_right_bg.png" : "duel_general_left_bg.png");
    put(name, plate);
    Label* words = label(formatString("%s Lv. %d", leader.name, leader.level));
    fitWidth(words, name->getContentSize().width - 40);
    put(words, plate);
}

Point FightView::getTroopStartPoint(int army, int grid) {
    const int row = grid % 3, column = grid / 3;
    const float x = kWindowWidth / 2 - 100 - float(100 * column + 20 * row);
    return {army ? kWindowWidth - x : x, 380 - 120 * float(row)};
}

void FightView::showBattleSprites() {
    for (int army : {0, 1}) {
        for (int grid = 0; grid < 9; ++grid) {
            Weak<FightTroopSprites>& place = troops_[size_t(9 * army + grid)];
            if (place) place->removeFromParent();
            const FightTroop& one = fight_.duelData().armies[size_t(army)].troops[size_t(grid)];
            if (!one.isAlive()) continue;
            place = FightTroopSprites::create(one, getTroopStartPoint(army, grid), army == 0);
            ground_->addChild(place, kTroops + 3 * (grid % 3) + grid / 3, 100 * (army + 1) + grid);
        }
    }
    shade_->removeFromParent(); // after the last of them, which has the same order
    ground_->addChild(shade_, kShade);
    seeTroops();
}

// All who are still there, with their flags.
void FightView::seeTroops() {
    constexpr float kSide = 78, kBelow = 62, kAbove = 96;
    Point low{kWindowWidth, kWindowHeight}, high;
    for (int place = 0; place < 18; ++place) {
        if (!fight_.duelData().armies[size_t(place / 9)].troops[size_t(place % 9)].isAlive()) continue;
        const Point at = getTroopStartPoint(place / 9, place % 9);
        low = {std::min(low.x, at.x - kSide), std::min(low.y, at.y - kBelow)};
        high = {std::max(high.x, at.x + kSide), std::max(high.y, at.y + kAbove)};
    }
    if (low.x < high.x) eye_.see({low, {high.x - low.x, high.y - low.y}});
}

void FightView::doPlay() {
    if (isSkipped_) return play();
    scheduleOnce({this, &FightView::play}, 0.5f);
}

// Whoever has something to say before the battle posts "FIGHTHOLDNOTIFY", and sends LocalMessage::TalkEnded
// afterwards.
void FightView::play() {
    isHeld_ = false;
    if (!isSkipped_)
        hooks::StoryMgr::sceneFightView(fight_.duelData());
    else if (fight_.duelData().type == 0) // of the campaign
        notices().post("FIGHTSKIPNOTIFY");
    if (!isHeld_) begin();
}

void FightView::playFightAfterWords() {
    if (std::exchange(isHeld_, false)) begin();
}

void FightView::begin() {
    watched_ = shaken_ = 0;
    fight_.play();
    if (isSkipped_) fight_.stop(); // he didn't wait for it
}

void FightView::update(float dt) {
    callNextTroop();
    const int haste = getChildByTag(kResult) ? 5 : 1; // nothing else moves below it
    for (int i = 0; advice_ && i < haste; ++i) advice_->update();
    hurry(dt);
    eye_.update(dt);
    if (standing_ > 0)
        standing_ -= dt;
    else
        fight_.update(dt);
}

// The first blows at their own pace, and what is worth a look. Otherwise a long battle goes as fast as it
// must to end while he still likes to watch it.
void FightView::hurry(float dt) {
    constexpr float kUsual = 8, kLongest = 34, kAction = 1.2f; // seconds; the last one of each blow
    constexpr float kSwift = 1.25f;
    if (!fight_.isRunning()) return;
    watched_ += dt;
    if ((watching_ -= dt) > 0) return hasten(field_, pace_);
    const float left = kAction * float(actions_ - fight_.getActions());
    hasten(field_, watched_ < kUsual ? 1 : std::max(kSwift, left / std::max(2.0f, kLongest - watched_)));
}

void FightView::onExit() {
    Layer::onExit();
    notices().ignoreAll(this);
    notices().post("FIGHTENDNOTIFY");
}

// --- what the player does

void FightView::skip() {
    isSkipped_ = true;
    playFightAfterWords(); // it has not even begun
    standing_ = 0;
    fight_.stop();
    fight_.goon(); // whatever is still being shown
}

void FightView::replay() {
    removeChildByTag(kResult);
    isSkipped_ = false;
    isHeld_ = true;
    isDecided_ = false;
    standing_ = watching_ = 0;
    announced_ = {};
    unschedule({this, &FightView::cheer});
    brighten();
    eye_.comeBack();
    fight_.reStart();
    fight_.clear();
    bout_->setString("1");
    showBattleSprites();
    for (int army : {0, 1}) updateBlood(army);
    skip_->setVisible(true);
    scheduleOnce({this, &FightView::playFightAfterWords}, 0.8f); // when they have taken their places
}

bool FightView::keyBackClicked() { // nobody leaves a battle before its result
    if (getChildByTag(kResult)) back();
    return true;
}

void FightView::back() {
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, 1);
    SFGameSimulator::sendLocal(LocalMessage::AdviseAfterBattle, 1);
    SFGameSimulator::sendLocal(LocalMessage::RewardAfterBattle);
    fight_.clear();
    std::unique_ptr<FightAdvice> advice = std::move(advice_);
    const bool isOnTheWay = fight_.duelData().type == 0; // the campaign's map shows it by itself
    const bool isDrawn = fight_.getStartNum() == 0;
    leave();
    if (advice && !isOnTheWay && (isNews_ || !advice->isReady()))
        ActiveOption::openOver(isDrawn ? "DrawnDuelView" : "DuelLessonView");
    if (advice && !advice->isReady())
        AdviceSearch::goOn(std::move(advice));
    else if (advice && !isOnTheWay)
        tellAdvice(*advice);
    guideAfterBattle();
    hooks::StoryMgr::sceneWarpath();

    // The first victory of a campaign.
    const int map = GlobalData::shared()->getFightViewMapId();
    GlobalData::shared()->setFightViewMapId(0);
    ModelWarpath* campaign = gameWorld()->getModelWarpath();
    const ModelWarpathMapRaw& row = campaign->getWarpathRaw(map);
    if (row.getId() == 1 && campaign->isMapExist(map) &&
        30 * campaign->getMapById(map).getDefeatedArmy().size() == row.getArmyRawList().size())
        triggerGuide(23);
}

void FightView::cmd_handder(SFActionEvent* event) {
    const int command = json::integer(event->getArguments(), 0);
    if (command == TutorOrder::ShowTroop && ground_) showInformationAt({608, 248});
    if (command == TutorOrder::LeaveBattle) back();
}

bool FightView::ccTouchBegan(Touch* touch) {
    if (ground_) showInformationAt(ground_->toLocal(touch));
    return true;
}

void FightView::showInformationAt(Point at) {
    removeChildByTag(kInformation);
    for (int row : {2, 1, 0}) { // those in front hide those behind
        for (int place = 0; place < 6; ++place) {
            const int army = place / 3, grid = 3 * (place % 3) + row;
            const FightTroopSprites* one = troop(army, grid);
            if (one && one->isVisible() && one->getPlace().contains(at))
                return showTroopInformation(army, grid, toLocal(ground_->toWorld(at)));
        }
    }
}

void FightView::showTroopInformation(int army, int grid, Point at) {
    const FightTroop& troop = fight_.duelData().armies[size_t(army)].troops[size_t(grid)];
    if (!troop.isAlive()) return;
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
    const std::string& skill = skillRow(hero.getSkillId()).getName();
    constexpr Style kName{.font = "font1", .colour = "white_1"}, kWhat{.font = "font1", .colour = "yellow_1"};
    const auto row = [](Label* what, const Text& value) { return line({what, label(value)}, 6); };
    Node* const words = column(
        {row(label(hero.getName(), kName), text("FightView_Level", troop.level)),
         row(label("FightView_Skill", kWhat), skill.empty() ? Text("FightView_NO") : Text(skill)),
         row(label("FightView_SoldierNum", kWhat), formatString("%d/%d", troop.soldiers, troop.maxSoldiers)),
         row(label("FightView_Morale", kWhat), troop.morale)});
    constexpr float kMargin = 20; // inside the frame
    const Size size{words->getContentSize().width + 2 * kMargin,
                    words->getContentSize().height + 2 * kMargin};
    Node* const box = SFscalBoxNode::create(size);
    add(box, words, {.from = Centre, .anchor = Centre});

    const Point corner = adapterGetLeftBottomOffset();
    at = {std::min(at.x, adapterGetScreenSize().width - size.width - corner.x),
          std::max(at.y, size.height - corner.y)};
    add(this, box, {.at = at + Point{size.width / 2, -size.height / 2}, .tag = kInformation});
}

// --- what the battle does

FightTroopSprites* FightView::troop(int army, int grid) const {
    return troops_[size_t(9 * army + grid)];
}

// Who has leapt at a foe is struck there.
Point FightView::getPlaceNow(int army, int grid) const {
    const FightTroopSprites* const one = troop(army, grid);
    return one ? one->getPlaceNow() : getTroopStartPoint(army, grid);
}

// Who lacks nobody can't be healed, and no physician has failed there.
bool FightView::isUnneededHelp(int army, int grid) const {
    constexpr int kHeal = 8, kGreatHeal = 9; // stratagems
    const FightTroop& healer = fight_.duelData().armies[size_t(actor_ / 9)].troops[size_t(actor_ % 9)];
    const FightTroop& other = fight_.duelData().armies[size_t(army)].troops[size_t(grid)];
    const int kind = healer.hero().soldier.actionEffectType;
    return (kind == kHeal || kind == kGreatHeal) && other.soldiers >= other.maxSoldiers;
}

void FightView::playTroopActionResult(int result, int army, int grid, FightDone done) {
    if (result == kFailure && isUnneededHelp(army, grid)) return;
    skills_->hideSkillName(); // it may stand in the same place
    if (FightTroopSprites* one = troop(army, grid)) one->playActionResult(result, done);
    if (result == kBlock)
        blows_->playParry(getPlaceNow(army, grid) + FightTroopSprites::kFeet, army == 1, troop(army, grid));
    if (result == kCritical) shake(0.12f, 1);
    if (result == kBlock || result == kCritical) AudioManager::shared()->playEffect(sound::kHit);
    if (result == kCounterAttack) AudioManager::shared()->playEffect(sound::kBlood);
}

void FightView::playSkillName(int skillId, int army, int grid, int) {
    if (field_->getChildByTag(kHerald)) return;                              // he tells it
    if (FightTroopSprites* one = troop(army, grid)) one->hideActionResult(); // it may stand in the same place
    skills_->showSkillName(skillId, getGround(army, grid) + Point{0, 42});   // between two rows of banners
}

void FightView::playSkill(int skillId, int army, int grid, int targetGrid, FightDone done) {
    constexpr int kDragon = 12; // comes from where the hero stood
    const ModelSkillRaw& skill = skillRow(skillId);
    const int range = skill.getEffectRangeType();
    if (range == kArmy) targetGrid = 4;
    if (range == kColumn) targetGrid = targetGrid / 3 * 3 + 1;
    if (range == kRow) targetGrid %= 3;
    if (range == kArmy || range == kColumn) {
        shaken_ = watched_;
        field_->runAction(make<Shake>(0.5f, 5));
    }
    brighten();

    Point from = getGround(army, grid);
    const FightTroopSprites* hero = troop(army, grid);
    if (hero && skill.getModelId() != kDragon) from = hero->getsoliderJumPos() + FightTroopSprites::kFeet;
    skills_->playSkillAnim(skillId, from, getGround(1 - army, targetGrid), army == 0, done,
                           troop(1 - army, targetGrid));
}

// The first skill of each great hero; where many fight, of the first ones.
void FightView::announce(int army, int grid) {
    constexpr size_t kMost = 3; // of an army
    const int hero = fight_.duelData().armies[size_t(army)].troops[size_t(grid)].gid;
    std::vector<int>& known = announced_[size_t(army)];
    known.push_back(hero);
    if (std::ranges::count(known, hero) > 1 || known.size() > kMost) return;
    const float y = grid % 3 == 2 ? 330 : 68; // not over him
    add(field_.get(), FightHerald::create(hero, army == 0), {.at = {480, y}, .tag = kHerald});
    watch(FightHerald::kSeconds + 0.7f, 1);
    shade_->setVisible(true);
    shade_->stopAction(kLight);
    shade_->runAction(act::fadeTo(0.15f, 130))->setTag(kLight);
}

void FightView::brighten() {
    if (!shade_->isVisible()) return;
    shade_->stopAction(kLight);
    shade_->runAction(act::sequence(act::fadeTo(0.25f, 0), act::hide()))->setTag(kLight);
}

// Not again and again: where everybody falls, the ground would never stand still.
void FightView::shake(float seconds, int shocks) {
    constexpr float kRest = 0.8f;
    if (watched_ - shaken_ < kRest) return;
    shaken_ = watched_;
    field_->runAction(make<Shake>(seconds, shocks));
}

void FightView::playActionEffect(int, int army, int grid, FightDone done) {
    const Point at = getPlaceNow(army, grid) + FightTroopSprites::kFeet;
    FightTroopSprites* const one = troop(army, grid);
    if (stratagem_ >= 0) return skills_->playStrike(stratagem_, at, army == 1, one);
    blows_->playActionEffect(at, army == 0, done, one);
}

void FightView::playTroopAction(int army, int grid, FightDone done) {
    if (FightTroopSprites* one = troop(army, grid))
        one->playAction(kCentre - getTroopStartPoint(army, grid), kNormal, done);
}

void FightView::playTroopActionWithJump(int army, int grid, int targetArmy, int targetGrid, int, int action,
                                        int skillId, FightDone done) {
    FightTroopSprites* one = troop(army, grid);
    if (!one) return;
    stratagem_ = action == kStratagem
                     ? looksOfStratagem(fight_.duelData().armies[size_t(army)].troops[size_t(grid)].gid)
                     : -1;
    const ModelSkillRaw& skill = skillRow(skillId);
    const int range = skill.getEffectRangeType();
    const Point start = getTroopStartPoint(army, grid);
    const float before = targetArmy ? -72 : 72; // between the target and whoever stands before it
    Point place = getTroopStartPoint(targetArmy, targetGrid) + Point{before, 0};
    if (fight_.getisMorale()) { // his skill reaches more than one
        if (range == kArmy || range == kColumn) place = getTroopStartPoint(targetArmy, 1) + Point{before, 0};
        if (range == kRow) place = getTroopStartPoint(targetArmy, targetGrid % 3) + Point{before, 0};
    }
    if (isCastFromAfar(skill.getModelId())) place = start;
    one->setsoliderJumPos(place);
    actor_ = 9 * army + grid;
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(
        fight_.duelData().armies[size_t(army)].troops[size_t(grid)].gid);
    const bool isGreat = action == kSkill && hero.getLever() >= FightHerald::kGreat;
    if (isGreat) announce(army, grid);
    if (action == kSkill) eye_.lean((place + start) * 0.5f, isGreat ? 0.12f : 0.07f);
    const float pause = field_->getChildByTag(kHerald) ? FightHerald::kSeconds - 0.35f : 0;
    one->playAction(place - start, action, done, getTroopStartPoint(targetArmy, targetGrid) - start, pause);
}

void FightView::playSkillActionJumpBack(int army, int grid) {
    eye_.comeBack();
    if (FightTroopSprites* one = troop(army, grid)) one->playSkillActionJumpBack();
}

void FightView::resetAction(int army, int grid) {
    if (FightTroopSprites* one = troop(army, grid)) one->resetAction();
}

void FightView::playTroopBehitted(int army, int grid, FightDone done) {
    if (FightTroopSprites* one = troop(army, grid)) one->playBeHit(done);
}

void FightView::playTroopDie(int army, int grid, int soldiersLeft, FightDone done) {
    updateBlood(army);
    FightTroopSprites* const one = troop(army, grid);
    if (!soldiersLeft && one && one->isVisible()) { // a captain has fallen
        AudioManager::shared()->playEffect(sound::kHit2);
        shake(0.2f, 2);
    }
    if (one) one->playDie(soldiersLeft, done);
    if (fight_.isRunning() && fight_.duelData().armies[size_t(army)].isDieAll()) finishOff(army, grid);
}

// Time nearly stands still. Then the victors cheer, while the last of the beaten run; only after that it is
// over.
void FightView::finishOff(int army, int grid) {
    constexpr float kFall = 0.45f, kCheer = 1.05f;
    isDecided_ = true;
    brighten();
    watch(kFall, 0.4f);
    standing_ = kFall + kCheer;
    eye_.lean(getPlaceNow(army, grid), 0.22f);
    scheduleOnce({this, &FightView::cheer}, kFall);
}

void FightView::cheer() {
    eye_.comeBack();
    const int winner = isDecided_ ? int(fight_.duelData().armies[0].isDieAll()) : fight_.getStartNum() <= 0;
    for (int grid = 0; grid < 9; ++grid) {
        if (FightTroopSprites* const one = troop(winner, grid)) one->playCheer();
        FightTroopSprites* const other = troop(1 - winner, grid);
        if (other && other->isVisible()) other->playFlight();
    }
}

void FightView::updateTroopSoldierNum(int army, int grid, int soldiers) {
    updateBlood(army);
    if (FightTroopSprites* one = troop(army, grid)) one->updateSoldierNum(soldiers);
}

void FightView::updateBlood(int army) {
    const int64_t left = fight_.duelData().armies[size_t(army)].getAliveSoilderNum();
    const int64_t all = std::max<int64_t>(initialSoldiers_[size_t(army)], 1);
    if (ProgressBar* bar = blood_[size_t(army)]) bar->setPercentage(100 * float(left) / float(all));
}

void FightView::updateTroopMormal(int army, int grid, int morale) {
    if (FightTroopSprites* one = troop(army, grid)) one->updateMormal(morale);
}

void FightView::updateTroopStatus(int army, int grid, int status, bool on) {
    if (FightTroopSprites* one = troop(army, grid)) one->updateStatus(status, on);
}

void FightView::playTextGoUp(bool emphasised, const std::string& text, int army, int grid, bool isDamage) {
    if (!isDamage && text == "0") return; // who isn't hurt can't recover
    Point at = getPlaceNow(army, grid);
    FightTroopSprites* const one = troop(army, grid);
    if (!isDamage) recoveries_->playBloodRecoverAnimation(at, one);
    at.y += grid / 3 == 1 ? 60 : -14; // below his face, or over his head, above those of his neighbours
    const int font = !isDamage    ? FightScoreEffectSprite::Heal
                     : emphasised ? FightScoreEffectSprite::BigDamage
                                  : FightScoreEffectSprite::Damage;
    const FightTroop& who = fight_.duelData().armies[size_t(army)].troops[size_t(grid)];
    const float part = float(std::atoi(text.c_str())) / float(std::max(who.maxSoldiers, 1));
    numbers_->setTextScale(isDamage ? 0.72f + 1.1f * std::min(part, 0.6f) : 0.8f); // what it means to him
    numbers_->playScoreAnimation((isDamage ? "-" : "+") + text, font, at, isDamage ? nullptr : one);
}

void FightView::boutBegin() {
    bout_->setString(convertToString(fight_.getBout() + 1));
    seeTroops();
}

void FightView::playBigBoutEnd(FightDone) {
    if (!fight_.isStopped()) return;
    hasten(field_, 1);
    skip_->setVisible(false);
    if (isSkipped_) return showResult();
    if (!isDecided_ && fight_.getStartNum()) cheer();
    scheduleOnce({this, &FightView::showResult}, 0.5f);
}

void FightView::showResult() {
    if (leaveWithoutResult()) return;
    removeChildByTag(kInformation);
    Node* result =
        FightResult::create(fight_, advice_.get(), {this, &FightView::back}, {this, &FightView::replay});
    addChild(result, kPanel, kResult);
}
