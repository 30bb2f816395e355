#include "Classes/battle/FightView.h"

#include "Classes/battle/AdviceSearch.h"
#include "Classes/battle/Errand.h"
#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightLand.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/FightResult.h"
#include "Classes/battle/FightTriumph.h"
#include "Classes/battle/NextBattle.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/actions/action.h"
#include "engine/actions/haste.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/battle/FightRanks.h"
#include "rules/battle/Stratagems.h"

using namespace engine;
using namespace ui;

namespace {

enum Tag { kSkip = 101, kResult = 130, kHint = 132, kInformation = 140 };
constexpr char kHasHastened[] = "BATTLE_HASTENED"; // a setting
constexpr int kPanel = 22;                         // z, over all that moves

constexpr Point kCentre{kWindowWidth / 2, kWindowHeight / 2};

// Skills for which the hero stays where he is.
bool isCastFromAfar(int model) {
    return model == 2 || model == 19 || model == 21;
}

const ModelSkillRaw& skillRow(int id) {
    return gameWorld()->getModelGeneral()->getSkillRaw(id);
}

std::string signOf(const FightTroop& troop) { // on his banners
    return familySign(gameWorld()->getModelGeneral()->getHeroRaw(troop.gid).getName());
}

void triggerGuide(int event) {
    hooks::GuideMgr::triggerGuideEvent(event);
}

// He is back on the campaign's map, or wherever else he fought.
void guideAfterBattle() {
    constexpr int kFourBandsBeaten = 260;
    const SFGameScene* const scene = SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
    if (scene && scene->getContext() == "battleScene") triggerGuide(lesson::CampaignShown);

    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    if (player->getGameStep() == kFourBandsBeaten && player->isFirst("GUIDE_AFTER_BATTLE"))
        triggerGuide(lesson::FourBandsBeaten);
}

} // namespace

// --- from the report to the first blow

bool FightView::init() {
    if (!Layer::init()) return false;
    setPosition(adapterGetLeftBottomOffset());
    setModal(TouchPriority::Results);
    AudioManager::shared()->stopMusic();
    notify_.addObserver(LocalMessage::Tutor, this, &FightView::cmd_handder, //
                        LocalMessage::TalkEnded, this, &FightView::endTalk);
    hooks::FightView::hold.observe({this, &FightView::hold});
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
    for (size_t army = 0; army < 2; ++army) {
        for (size_t grid = 0; grid < 9; ++grid)
            felled_[army][grid] = whole.duelData().armies[army].troops[grid].felled;
    }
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
    if (isTutorial) triggerGuide(lesson::RiderWatched);
    return true;
}

void FightView::leave() {
    const bool isMine = isOfMine();
    SFGameSimulator::shared()->getSceneMgr()->removeWith(getNodeName(), true);
    AudioManager::shared()->playMusic(sound::kCity, true);
    if (isMine) hooks::FightView::duelEnded();
}

std::string FightView::getNodeName() const {
    const auto* node = dynamic_cast<const SFGameScene*>(getParent());
    return node ? node->getContext() : "";
}

void FightView::showAllItems() {
    showBackground();
    showTop();

    skip_ = button(kBlueButton, "FightView_Result", {this, &FightView::skip});
    add(field_.get(), skip_.get(),
        {.at = {480, skip_->getContentSize().height / 2 + 5}, .tag = kSkip, .z = kPanel});

    if (isTutorial_) // he has just read on by taps there
        skip_->setVisible(false);
    else if (FightCurtain::wasTapped(skip_))
        skip();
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

    const FightDuel& duel = fight_.duelData();
    Sprite* const land = isMine ? picture("mfbg_0.webp") : landOf(duel);
    constexpr float kMargin = 1.02f; // for when the ground trembles
    land->setScale(kMargin * adapterGetCoverScale());
    land->setPosition(kCentre);
    land->setCovering(true);
    ground_ = add(field_.get(), Node::create());
    ground_->addChild(land);
    pitchCamps(ground_, land->getBoundingBox(), duel.getCloths());
    if (Node* const weather = isMine ? nullptr : weatherOf(duel)) field_->addChild(weather);
    Sprite* const edges = add(field_.get(), picture("fight_edges.webp"), {.at = kCentre});
    edges->setScale(adapterGetScreenSize().width / edges->getContentSize().width,
                    adapterGetScreenSize().height / edges->getContentSize().height);
    eye_ = FightEye(field_, ground_, land->getBoundingBox());
    herald_ = FightHerald(field_, ground_, land->getBoundingBox(), duel.getCloths());
    add(field_.get(), picture("duel_bout.png"), {.at = {480, 520}});
    if (!isMine) triggerGuide(lesson::BattleBegun);

    wonders_ = FightWonders::create(land->getBoundingBox());
    skills_ = FightSkillSprite::create();
    blows_ = FightActionEffectSprite::create();
    numbers_ = FightScoreEffectSprite::create();
    recoveries_ = FightBloodRecoverSprite::create();
    ground_->addChild(wonders_, FightOrder::Effects);
    ground_->addChild(skills_, FightOrder::Effects);
    ground_->addChild(blows_, FightOrder::Effects);
    ground_->addChild(recoveries_, FightOrder::Words);
    ground_->addChild(numbers_, FightOrder::Words);
}

void FightView::showTop() {
    add(field_.get(), picture("duel_logo.png"), {.at = {480, 630}, .anchor = UpCentre});
    bout_ = BitmapLabel::create("1", "txt_6.fnt");
    bout_->setScale(0.8f);
    add(field_.get(), bout_.get(), {.at = {480, 520}, .anchor = Centre});
    for (const size_t army : {0, 1}) {
        leaders_[army] = FightLeader::create(fight_.duelData().armies[army], army == 0,
                                             fight_.duelData().getCloths()[army]);
        if (leaders_[army]) add(field_.get(), leaders_[army].get());
    }
}

void FightView::showBattleSprites() {
    troops_.lineUp(ground_, fight_.duelData(), isOfMine() ? Colour() : lightOf(fight_.duelData()));
    eye_.see(troops_.getSpace());
    for (const int army : {0, 1}) {
        const FightTroop* const commander =
            FightTroops::findCommander(fight_.duelData().armies[size_t(army)]);
        if (!commander || isSkipped_) continue;
        herald_.welcome(commander->gid, army);
        scheduleOnce({this, &FightView::meetCommander}, FightTroopSprites::kLanding);
    }
}

void FightView::meetCommander() {
    AudioManager::shared()->playEffect(sound::kHit2);
    eye_.tremble(0.3f, 3);
    for (const int army : {0, 1}) {
        if (FightTroops::findCommander(fight_.duelData().armies[size_t(army)])) troops_.hail(army);
    }
}

void FightView::doPlay() {
    if (isSkipped_) return play();
    if (isTutorial_) withholdSkip();
    scheduleOnce({this, &FightView::play}, 0.5f);
}

// Whoever has something to say before the battle says hooks::FightView::hold, and sends
// LocalMessage::TalkEnded afterwards.
void FightView::play() {
    isHeld_ = false;
    if (!isSkipped_)
        hooks::StoryMgr::sceneFightView(fight_.duelData());
    else if (fight_.duelData().type == FightDuel::Campaign)
        hooks::FightView::skipped();
    if (!isHeld_) begin();
}

void FightView::playFightAfterWords() {
    if (std::exchange(isHeld_, false)) begin();
}

// Whoever hurries through a talk goes on tapping where it stood, and there lies the button that would take
// the battle from him.
void FightView::endTalk() {
    if (!isHeld_) return;
    withholdSkip();
    playFightAfterWords();
}

void FightView::withholdSkip() {
    constexpr float kCalm = 1.2f; // without a tap
    skip_->setVisible(false);
    unschedule({this, &FightView::offerSkip});
    scheduleOnce({this, &FightView::offerSkip}, kCalm);
}

void FightView::offerSkip() {
    skip_->setVisible(true);
}

void FightView::begin() {
    pace_ = {};
    fight_.play();
    if (isSkipped_) return fight_.stop(); // he didn't wait for it
    if (settings().getBool(kHasHastened) || field_->getChildByTag(kHint)) return;
    add(field_.get(),
        label("FightView_Hasten", {.size = "size12", .colour = "white_1", .outline = "color_black"}),
        {.at = {570, 28}, .anchor = MiddleLeft, .tag = kHint, .z = kPanel});
}

// He knows it from now on.
void FightView::noteHaste() {
    Node* const hint = field_->getChildByTag(kHint);
    if (!hint || !pace_.isHastened()) return;
    hint->removeFromParent();
    settings().setBool(kHasHastened, true);
}

void FightView::update(float dt) {
    if (field_) troops_.fetchNext(fight_.duelData());
    const int haste = getChildByTag(kResult) ? 5 : 1; // nothing else moves below it
    for (int i = 0; advice_ && i < haste; ++i) advice_->update();
    const float pace = pace_.update(dt, actions_ - fight_.getActions(), isClear());
    if (fight_.isRunning()) hasten(field_, pace);
    if (field_) noteHaste();
    eye_.update(dt);
    const Ref<FightView> self(this); // the last step may take it off the screen
    const int steps = std::max(1, int(pace));
    for (int i = 0; i < steps && !pace_.isStanding(); ++i) fight_.update(i ? 0 : dt);
}

void FightView::onExit() {
    Layer::onExit();
    notices().ignoreAll(this);
    hooks::FightView::ended();
}

// --- what the player does

void FightView::skip() {
    isSkipped_ = true;
    playFightAfterWords(); // it has not even begun
    calmDown();
    fight_.stop();
    fight_.goon(); // whatever is still being shown
}

void FightView::replay() {
    removeChildByTag(kResult);
    isSkipped_ = false;
    isHeld_ = true;
    isDecided_ = false;
    herald_.forget();
    calmDown();
    fight_.reStart();
    fight_.clear();
    wonders_->end();
    bout_->setString("1");
    showBattleSprites();
    for (const int army : {0, 1}) updateBlood(army);
    skip_->setVisible(true);
    scheduleOnce({this, &FightView::playFightAfterWords}, 0.8f); // when they have taken their places
}

// Nothing is worth a look any more.
void FightView::calmDown() {
    pace_ = {};
    unschedule({this, &FightView::cheer});
    unschedule({this, &FightView::meetCommander});
    herald_.brighten();
    eye_.comeBack();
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
    const bool isOnTheWay = fight_.duelData().type == FightDuel::Campaign; // its map shows the advice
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

    // The first of thirty armies on the second map. With another number there it never happens.
    ModelWarpath* campaign = gameWorld()->getModelWarpath();
    const int map = campaign->getRivalMap();
    const ModelWarpathMapRaw& row = campaign->getWarpathRaw(map);
    if (row.getId() == 1 && campaign->isMapExist(map) &&
        30 * campaign->getMapById(map).getDefeatedArmy().size() == row.getArmyRawList().size())
        triggerGuide(lesson::FirstMapBegun);
}

void FightView::cmd_handder(SFActionEvent* event) {
    const int command = json::integer(event->getArguments(), 0);
    if (command == TutorOrder::ShowTroop && ground_) showInformationAt({608, 248});
    if (command == TutorOrder::LeaveBattle) back();
}

bool FightView::ccTouchBegan(Touch* touch) {
    if (skip_ && !skip_->isVisible() && fight_.isRunning()) withholdSkip();
    if (ground_) showInformationAt(ground_->toLocal(touch));
    if (fight_.isRunning()) pace_.press();
    return true;
}

void FightView::showInformationAt(Point at) {
    removeChildByTag(kInformation);
    if (const auto place = troops_.find(at))
        showTroopInformation(place->army, place->grid, toLocal(ground_->toWorld(at)));
}

void FightView::showTroopInformation(int army, int grid, Point at) {
    const FightTroop& troop = dataOf(army, grid);
    if (!troop.isAlive()) return;
    const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
    const std::string& skill = skillRow(hero.getSkillId()).getName();
    constexpr Style kName{.font = "font1", .colour = "white_1"}, kWhat{.font = "font1", .colour = "yellow_1"};
    const auto row = [](Label* what, const Text& value) { return line({what, label(value)}, 6); };
    Node* const words =
        column({row(label(hero.getName(), kName), text("FightView_Level", troop.level)),
                row(label("FightView_Skill", kWhat), skill.empty() ? Text("FightView_NO") : Text(skill)),
                row(label("FightView_SoldierNum", kWhat),
                    formatString("%'d/%'d", troop.soldiers, troop.maxSoldiers)),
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

const FightTroop& FightView::dataOf(int army, int grid) const {
    return fight_.duelData().armies[size_t(army)].troops[size_t(grid)];
}

std::vector<Point> FightView::getReached(int army, int targetGrid, int range) const {
    const int reached = range < ranks::kOwn || range == ranks::kFoesWithMorale ? 1 - army : army;
    const auto isThere = [&](int grid) { return dataOf(reached, grid).isAlive(); };
    std::vector<Point> places;
    for (int grid = 0; grid < 9; ++grid) {
        const bool isMeant = range >= ranks::kOwn || ranks::reaches(range, targetGrid, grid, isThere);
        if (isMeant && isThere(grid)) places.push_back(FightTroops::getGround(reached, grid));
    }
    return places;
}

// Who lacks nobody can't be healed, and no physician has failed there.
bool FightView::isUnneededHelp(int army, int grid) const {
    const FightTroop& other = dataOf(army, grid);
    return stratagems::isHealing(stratagem_) && other.soldiers >= other.maxSoldiers;
}

void FightView::playTroopActionResult(int result, int army, int grid, FightDone done) {
    if (result == kFailure && isUnneededHelp(army, grid)) return;
    if (result == kFailure) wonders_->spare(FightTroops::getGround(army, grid));
    skills_->hideSkillName(); // it may stand in the same place
    if (FightTroopSprites* one = troops_.get(army, grid)) one->playActionResult(result, done);
    if (result == kBlock)
        blows_->playParry(troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet, army == 1,
                          troops_.get(army, grid));
    if (result == kCritical) eye_.trembleALittle(0.12f, 1);
    if (result == kBlock || result == kCritical) AudioManager::shared()->playEffect(sound::kHit);
    if (result == kCounterAttack) AudioManager::shared()->playEffect(sound::kBlood);
}

void FightView::playSkillName(int skillId, int army, int grid, int) {
    constexpr Point kBetweenFlags{0, 42}; // of two rows, over his feet
    if (herald_.isSpeaking()) return;     // he tells it
    FightTroopSprites* const one = troops_.get(army, grid);
    if (one) one->hideActionResult(); // it may stand in the same place
    const Point at = troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet + kBetweenFlags;
    numbers_->giveWay(skills_->showSkillName(skillId, at, one));
}

void FightView::playSkill(int skillId, int army, int grid, int targetGrid, FightDone done) {
    constexpr int kDragon = 12; // comes from where the hero stood
    const ModelSkillRaw& skill = skillRow(skillId);
    const int range = skill.getEffectRangeType();
    const std::vector<Point> reached = getReached(army, targetGrid, range);
    if (range == ranks::kWholeArmy) targetGrid = 4;
    if (range == ranks::kLine) targetGrid = targetGrid / 3 * 3 + 1;
    if (range == ranks::kRow) targetGrid %= 3;
    if (range == ranks::kWholeArmy || range == ranks::kLine) eye_.tremble(0.5f, 5);
    if (herald_.brighten()) showGreatness(army, reached);

    Point from = FightTroops::getGround(army, grid);
    const FightTroopSprites* hero = troops_.get(army, grid);
    if (hero && skill.getModelId() != kDragon) from = hero->getsoliderJumPos() + FightTroopSprites::kFeet;
    const FightWonders::Kind kind = FightWonders::ofSkill(skill.getModelId());
    const float landing = skills_->playSkillAnim(skillId, from, FightTroops::getGround(1 - army, targetGrid),
                                                 army == 0, done, troops_.get(1 - army, targetGrid));
    wonders_->play({kind, from, reached, army == 0, might_}, landing);
    if (FightTroopSprites* const rider = troops_.get(army, grid);
        rider && kind == FightWonders::Charge && !reached.empty())
        rider->playStorm(std::abs(reached.back().x - from.x) + 170, FightWonders::kRush);
}

float FightView::mightOf(int army, int grid) const {
    constexpr float kUsual = 1.2f, kGreat = 2.5f; // times as many as others
    int64_t all = 0;
    int fighters = 0;
    for (const auto& side : felled_) {
        for (const int felled : side) {
            all += felled;
            fighters += felled > 0;
        }
    }
    if (fighters < 3) return 0;
    const float times = float(felled_[size_t(army)][size_t(grid)]) * float(fighters) / float(all);
    return std::clamp((times - kUsual) / (kGreat - kUsual), 0.0f, 1.0f);
}

void FightView::tellToll(int army, int grid) {
    constexpr Point kOverFeet{0, 42};
    const FightTroop& hero = dataOf(army, grid);
    if (mightOf(army, grid) <= 0 || hero.felled == 0 || herald_.isSpeaking()) return;
    const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(hero.gid).getName();
    numbers_->giveWay(skills_->showToll(text("FightView_Toll", name, hero.felled),
                                        FightTroops::getGround(army, grid) + kOverFeet));
}

// What all have waited for since his name was told.
void FightView::showGreatness(int army, const std::vector<Point>& reached) {
    constexpr float kSeconds = 0.25f;
    if (reached.empty()) return;
    Point middle;
    for (const Point place : reached) middle = middle + place * (1 / float(reached.size()));
    wonders_->crown(middle, colourOf(fight_.duelData().getCloths()[size_t(army)]));
    pace_.watch(kSeconds, 0.45f);
    eye_.tremble(kSeconds, 3);
}

void FightView::playActionEffect(int, int army, int grid, FightDone done) {
    const Point at = troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet;
    FightTroopSprites* const one = troops_.get(army, grid);
    if (stratagem_) return; // all have seen it
    blows_->playActionEffect(at, army == 0, arms_, 1 + 0.6f * might_, done, one);
}

void FightView::playTroopAction(int army, int grid, FightDone done) {
    if (FightTroopSprites* one = troops_.get(army, grid))
        one->playAction(kCentre - FightTroops::getCell(army, grid), kNormal, done);
}

void FightView::playTroopActionWithJump(int army, int grid, int targetArmy, int targetGrid, int, int action,
                                        int skillId, FightDone done) {
    FightTroopSprites* one = troops_.get(army, grid);
    if (!one) return;
    const FightTroop& actor = dataOf(army, grid);
    arms_ = one->getArms();
    might_ = mightOf(army, grid);
    stratagem_ = action == kStratagem ? actor.hero().soldier.actionEffectType : 0;
    const ModelSkillRaw& skill = skillRow(skillId);
    const int range = skill.getEffectRangeType();
    const Point start = FightTroops::getCell(army, grid);
    const float before = targetArmy ? -72 : 72; // between the target and whoever stands before it
    Point place = FightTroops::getCell(targetArmy, targetGrid) + Point{before, 0};
    if (fight_.getisMorale()) { // his skill reaches more than one
        if (range == ranks::kWholeArmy || range == ranks::kLine)
            place = FightTroops::getCell(targetArmy, 1) + Point{before, 0};
        if (range == ranks::kRow) place = FightTroops::getCell(targetArmy, targetGrid % 3) + Point{before, 0};
    }
    if (isCastFromAfar(skill.getModelId())) place = start;
    one->setsoliderJumPos(place);
    if (action == kSkill) {
        const bool isGreat = FightHerald::isGreat(actor.gid);
        if (isGreat && herald_.announce(actor.gid, army, grid)) pace_.watch(FightHerald::kSeconds + 0.7f, 1);
        eye_.lean((place + start) * 0.5f, isGreat ? 0.12f : 0.07f);
    }
    if (stratagem_)
        wonders_->play({FightWonders::ofStratagem(stratagem_), FightTroops::getGround(army, grid),
                        getReached(army, targetGrid, actor.hero().soldier.actionEffectRangeType), army == 0,
                        might_},
                       FightTroopSprites::kPlans);
    const float pause = herald_.isSpeaking() ? FightHerald::kSeconds - 0.35f : 0;
    one->playAction(place - start, action, done, FightTroops::getCell(targetArmy, targetGrid) - start, pause);
}

void FightView::playSkillActionJumpBack(int army, int grid) {
    eye_.comeBack();
    FightTroopSprites* const one = troops_.get(army, grid);
    if (!one) return;
    one->playSkillActionJumpBack();
    if (fight_.isRunning()) tellToll(army, grid);
}

void FightView::resetAction(int army, int grid) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->resetAction();
}

void FightView::playTroopBehitted(int army, int grid, FightDone done) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->playBeHit(done);
}

void FightView::playTroopDie(int army, int grid, int soldiersLeft, FightDone done) {
    updateBlood(army);
    FightTroopSprites* const one = troops_.get(army, grid);
    if (!soldiersLeft && one && one->isVisible()) { // a captain has fallen
        AudioManager::shared()->playEffect(sound::kHit2);
        wonders_->crush(one->getPlaceNow() + FightTroopSprites::kFeet);
        if (fight_.isRunning()) pace_.feelBlow(true);
        one->isCommander() ? fellCommander() : eye_.trembleALittle(0.2f, 2);
    }
    if (one) one->playDie(soldiersLeft, done);
    if (fight_.isRunning() && fight_.duelData().armies[size_t(army)].isDieAll()) finishOff(army, grid);
}

// All see it, for a moment.
void FightView::fellCommander() {
    constexpr float kSeconds = 0.3f;
    pace_.watch(kSeconds, 0.4f);
    eye_.tremble(kSeconds, 4);
}

// Time nearly stands still. Then the victors cheer, while the last of the beaten run; only after that it is
// over.
void FightView::finishOff(int army, int grid) {
    constexpr float kFall = 0.45f, kCheer = 1.05f;
    if (std::exchange(isDecided_, true)) return;
    herald_.brighten();
    pace_.watch(kFall, 0.4f);
    pace_.stand(kFall + kCheer);
    eye_.lean(troops_.getPlaceNow(army, grid), 0.22f);
    scheduleOnce({this, &FightView::cheer}, kFall);
    fellStandard(ground_->getChildByTag(FightTroopSprites::kTraces),
                 troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet,
                 fight_.duelData().getCloths()[size_t(army)], signOf(dataOf(army, grid)), army == 0);
}

void FightView::cheer() {
    const int winner = isDecided_ ? int(fight_.duelData().armies[0].isDieAll()) : fight_.getStartNum() <= 0;
    troops_.end(winner);
    shineOn(winner);
}

// The eye goes to the victors who still stand.
void FightView::shineOn(int winner) {
    Point middle;
    float standing = 0;
    const FightTroop* leader = nullptr;
    for (int grid = 0; grid < 9; ++grid) {
        const FightTroopSprites* const one = troops_.get(winner, grid);
        if (!one || !one->isVisible()) continue;
        middle = middle + one->getPlaceNow();
        if (standing++ == 0 || one->isCommander()) leader = &dataOf(winner, grid);
    }
    if (standing == 0) return eye_.comeBack();
    middle = middle * (1 / standing) + FightTroopSprites::kFeet;
    eye_.lean(middle, 0.1f);
    showTriumph(ground_->getChildByTag(FightTroopSprites::kTraces), middle,
                fight_.duelData().getCloths()[size_t(winner)], signOf(*leader), winner == 0);
}

void FightView::updateTroopSoldierNum(int army, int grid, int soldiers) {
    updateBlood(army);
    if (FightTroopSprites* one = troops_.get(army, grid)) one->updateSoldierNum(soldiers);
}

void FightView::updateBlood(int army) {
    if (FightLeader* const leader = leaders_[size_t(army)])
        leader->count(fight_.duelData().armies[size_t(army)]);
}

bool FightView::isClear() const {
    constexpr int64_t kTimes = 4; // as many soldiers
    const auto& armies = fight_.duelData().armies;
    const auto [fewer, more] = std::minmax({armies[0].getAliveSoilderNum(), armies[1].getAliveSoilderNum()});
    return more > kTimes * fewer;
}

void FightView::updateTroopMormal(int army, int grid, int morale) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->updateMormal(morale);
}

void FightView::updateTroopStatus(int army, int grid, int status, bool on) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->updateStatus(status, on);
    if (on && (status == kGuard || status == kDense))
        wonders_->raiseWall(FightTroops::getGround(army, grid), army == 0);
}

void FightView::playTextGoUp(bool emphasised, const std::string& text, int army, int grid, bool isDamage) {
    if (!isDamage && text == "0") return; // who isn't hurt can't recover
    Point at = troops_.getPlaceNow(army, grid);
    FightTroopSprites* const one = troops_.get(army, grid);
    if (!isDamage) recoveries_->playBloodRecoverAnimation(at, one);
    at.y += grid / 3 == 1 ? 60 : -14; // below his face, or over his head, above those of his neighbours
    const int font = !isDamage    ? FightScoreEffectSprite::Heal
                     : emphasised ? FightScoreEffectSprite::BigDamage
                                  : FightScoreEffectSprite::Damage;
    const float part = float(std::atoi(text.c_str())) / float(std::max(dataOf(army, grid).maxSoldiers, 1));
    if (isDamage) feelBlow(army, grid, part);
    numbers_->setTextScale(isDamage ? 0.72f + 1.1f * std::min(part, 0.6f) : 0.8f); // what it means to him
    skills_->hideSkillNameAt(
        numbers_->playScoreAnimation((isDamage ? "-" : "+") + text, font, at, isDamage ? nullptr : one));
}

// "part" of a full troop has fallen.
void FightView::feelBlow(int army, int grid, float part) {
    constexpr float kHeavy = 0.15f, kCrushing = 0.35f;
    if (FightTroopSprites* const one = troops_.get(army, grid)) one->flash();
    if (part < kHeavy * (1 - 0.5f * might_)) return;
    blows_->playImpact(troops_.getPlaceNow(army, grid), std::min(part + 0.4f * might_, 1.0f));
    if (part >= kCrushing) wonders_->crush(FightTroops::getGround(army, grid));
    if (fight_.isRunning() && part >= kHeavy) pace_.feelBlow();
}

void FightView::boutBegin() {
    bout_->setString(convertToString(fight_.getBout() + 1));
    eye_.see(troops_.getSpace());
}

void FightView::playBigBoutEnd(FightDone) {
    if (!fight_.isStopped()) return;
    hasten(field_, 1);
    unschedule({this, &FightView::offerSkip});
    skip_->setVisible(false);
    if (Node* const hint = field_->getChildByTag(kHint)) hint->removeFromParent();
    if (isSkipped_) return showResult();
    if (!isDecided_ && fight_.getStartNum()) cheer();
    scheduleOnce({this, &FightView::showResult}, 0.5f);
}

void FightView::showResult() {
    if (leaveWithoutResult()) return;
    removeChildByTag(kInformation);
    FightResult* const result =
        FightResult::create(fight_, advice_.get(), {this, &FightView::back}, {this, &FightView::replay});
    addChild(result, kPanel, kResult);
    bool hasLesson = false;
    attention::hasLesson(hasLesson);
    if (!isNews_) return;
    if (!hasLesson) result->offerHelp({this, &FightView::followAdvice});
    if (fight_.duelData().type != FightDuel::Campaign) return;
    if (!hasLesson) result->offerTavern({this, &FightView::visitTavern});
    if (fight_.getStartNum() > 0) offerNext(result, hasLesson);
}

// A lesson leads him on by itself.
void FightView::offerNext(FightResult* result, bool hasLesson) {
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const int map = campaign->getRivalMap(), next = findNextArmy();
    const int front = ModelWarpath::getMapByGameStep(gameWorld()->getModelPlayerInfo()->getGameStep());
    if (hasLesson)
        result->offerNext(text("FightView_GoOn"), {this, &FightView::back});
    else if (next)
        result->offerNext(
            text("FightView_Next", campaign->getWarpathRaw(map).getArmyRawList().get(next).getName()),
            {this, &FightView::meetNext, next});
    else if (front > map)
        result->offerNext(text("FightView_Next", text(formatString("GameStepDefine_Force%d", front + 1))),
                          {this, &FightView::goToFront});
}

void FightView::meetNext(int army) {
    back();
    Errand::meetArmy(army);
}

void FightView::goToFront() {
    back();
    Errand::goToFront();
}

void FightView::visitTavern(MenuItem* recruit) {
    const int hero = recruit->getTag();
    back();
    Errand::meetRecruit(hero);
}

void FightView::followAdvice() {
    back();
    Errand::followAdvice();
}
