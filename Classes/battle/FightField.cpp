/*
 * Shows a battle while fight_ plays it: fight_ reports each event to this node, which hands it to
 * the troops, effects, eye, herald and pace. init() builds the scene, lineUp() places the troops,
 * begin() starts the play, fightOn() moves it forward, and playBigBoutEnd() calls over_.
 * playTroopActionWithJump() stores mark_, might_ and stratagem_ of whoever acts, and the callbacks
 * that follow for skills, blows and numbers read them. What hangs on ground_ moves and grows with
 * the eye; what hangs on the field itself only trembles with it.
 */
#include "Classes/battle/FightField.h"

#include "Classes/battle/FightLand.h"
#include "Classes/battle/FightTriumph.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/FamilySigns.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/haste.h"
#include "rules/battle/FightRanks.h"
#include "rules/battle/Stratagems.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Point kCentre{kWindowWidth / 2, kWindowHeight / 2};

// Skills for which the hero stays where he is.
bool isCastFromAfar(int model) {
    return model == SkillPicture::kCry || model == SkillPicture::kArrows || model == SkillPicture::kSong;
}

const ModelSkillRaw& skillRow(int id) {
    return gameWorld()->getModelGeneral()->getSkillRaw(id);
}

std::string signOf(const FightTroop& troop) { // on his banners
    return familySign(gameWorld()->getModelGeneral()->getHeroRaw(troop.gid).getName());
}

// Lords choose among the same portraits. When both sides have the same one, the player keeps his, and the foe
// has that of one of his heroes, unless he is that hero himself.
FightArmy withOwnFace(const FightDuel& duel, size_t side) {
    // "foe" is the side that doesn't bear the player's name, and army 1 if neither does. The first
    // living hero with another portrait lends his, and the loop still goes on, because a later
    // hero may bear the lord's own name. That is why this case returns the army from the duel and
    // not the changed copy. If all heroes share the lord's portrait, it stays.
    FightArmy army = duel.armies[side];
    const size_t foe = duel.armies[1].name == gameWorld()->getModelPlayerInfo()->getNickName() ? 0 : 1;
    const bool isShared = army.headId == duel.armies[1 - side].headId && FightLeader::hasPortrait(army);
    if (side != foe || !isShared) return army;
    for (const FightTroop& troop : army.troops) {
        if (!troop.isAlive()) continue;
        const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(troop.gid);
        if (hero.getName() == army.name) return duel.armies[side];
        if (army.headId == duel.armies[side].headId) army.headId = hero.getHeadId();
    }
    return army;
}

} // namespace

// --- the land and its troops

bool FightField::init(const FightDuel& report, const Look& look, const Callback& over) {
    if (!Node::init()) return false;
    look_ = look;
    over_ = over;
    setContentSize({kWindowWidth, kWindowHeight});
    setAnchor(0.5f, 0.5f);
    // Must come before showLand(): FightEye remembers this position as the home to which every
    // shake returns.
    setPosition(kCentre);
    fight_.setFightView(this);
    fight_.setBoutInterval(0);
    fight_.setShowFight(look.isTutorial);
    fight_.loadData(report);
    troops_.expectNext(report);
    // The outcome is known before the first blow is shown. mightOf() and the pace in fightOn()
    // look ahead with it.
    end_ = fight_.getEnd();
    // The order matters: showLand() makes ground_ and wonders_, and showEffects() hangs wonders_
    // and the other effects on that ground.
    showLand();
    showEffects();
    showTop();
    return true;
}

void FightField::showLand() {
    const FightDuel& duel = fight_.duelData();
    Sprite* const land = look_.isMine ? picture("mfbg_0.webp") : landOf(duel);
    constexpr float kMargin = 1.02f; // for when the ground trembles
    land->setScale(kMargin * adapterGetCoverScale());
    land->setPosition(kCentre);
    land->setCovering(true);
    ground_ = add(this, Node::create());
    ground_->addChild(land);
    pitchCamps(ground_, land->getBoundingBox(), duel.getCloths());
    // Weather and edges are children of the field, so they keep their size when the eye comes
    // nearer.
    if (Node* const weather = look_.isMine ? nullptr : weatherOf(duel)) addChild(weather);
    Sprite* const edges = add(this, picture("fight_edges.webp"), {.at = kCentre});
    // The field carries the edges along when it trembles, up to 8 to either side. The extra 16
    // keeps their rims off the screen.
    constexpr float kBeyond = 2 * FightEye::kTremble;
    edges->setScale((adapterGetScreenSize().width + kBeyond) / edges->getContentSize().width,
                    (adapterGetScreenSize().height + kBeyond) / edges->getContentSize().height);
    eye_ = FightEye(this, ground_, land->getBoundingBox());
    herald_ = FightHerald(this, ground_, land->getBoundingBox(), duel.getCloths());
    wonders_ = FightWonders::create(land->getBoundingBox());
}

void FightField::showEffects() {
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

void FightField::showTop() {
    add(this, picture("duel_bout.png"), {.at = {480, 520}});
    add(this, picture("duel_logo.png"), {.at = {480, 630}, .anchor = UpCentre});
    bout_ = BitmapLabel::create("1", "txt_6.fnt");
    bout_->setScale(0.8f);
    add(this, bout_.get(), {.at = {480, 520}, .anchor = Centre});
    for (const size_t army : {0, 1}) {
        leaders_[army] = FightLeader::create(withOwnFace(fight_.duelData(), army), army == 0,
                                             fight_.duelData().getCloths()[army]);
        // An army may have no leader to show. Its entry stays null, and updateBlood() allows for
        // that.
        if (leaders_[army]) add(this, leaders_[army].get());
    }
}

void FightField::lineUp(bool isWatched) {
    troops_.lineUp(ground_, fight_.duelData(), look_.isMine ? Colour() : lightOf(fight_.duelData()));
    // Only after the troops are placed, since the space is taken from them.
    eye_.see(troops_.getSpace());
    for (const int army : {0, 1}) {
        const FightTroop* const commander =
            FightTroops::findCommander(fight_.duelData().armies[size_t(army)]);
        if (!commander || !isWatched) continue;
        herald_.welcome(commander->gid, army);
        scheduleOnce({this, &FightField::meetCommander}, FightTroopSprites::kLanding);
    }
}

void FightField::meetCommander() {
    AudioManager::shared()->playEffect(sound::kHit2);
    eye_.tremble(0.3f, 3);
    for (const int army : {0, 1}) {
        if (FightTroops::findCommander(fight_.duelData().armies[size_t(army)])) troops_.hail(army);
    }
}

// Gives null where no troop is found and also for a dead one. Otherwise it points into the
// battle's own data, not to a copy.
const FightTroop* FightField::findTroop(Point at) const {
    const auto place = troops_.find(at);
    return place && dataOf(place->army, place->grid).isAlive() ? &dataOf(place->army, place->grid) : nullptr;
}

// --- its time

void FightField::begin() {
    pace_ = {};
    fight_.play();
}

void FightField::fightOn(float dt) {
    troops_.fetchNext(fight_.duelData());
    // The pace learns how many actions are still to come, and whether one side is already far
    // stronger.
    const float pace = pace_.update(dt, end_.actions - fight_.duelData().actions, isClear());
    if (fight_.isRunning()) hasten(this, pace);
    eye_.update(dt);
    troops_.shadeSigns(herald_.isDark());
    const Ref<FightField> self(this); // the last step may take it off the screen
    // A pace of 3.7 makes three steps, one of 0.4 still makes one. Only the first gets dt; the
    // others get 0, so that no time is counted twice.
    const int steps = std::max(1, int(pace));
    // isStanding() is asked before each step, because a step may fell the last troop, and
    // finishOff() then makes the pace stand.
    for (int i = 0; i < steps && !pace_.isStanding(); ++i) fight_.update(i ? 0 : dt);
}

void FightField::skip() {
    // Comes first: with a pace that still stands, fightOn() would not update the battle at all.
    calmDown();
    fight_.stop();
    fight_.goon(); // whatever is still being shown
}

void FightField::restart() {
    // Otherwise finishOff() would return at once when the battle is decided again.
    isDecided_ = false;
    herald_.forget();
    // Before lineUp(), which schedules meetCommander() anew: calmDown() afterwards would remove it
    // again. A cheer left over from the last run is dropped here too.
    calmDown();
    fight_.reStart();
    fight_.clear();
    wonders_->end();
    bout_->setString("1");
    lineUp(true);
    // The leaders' counts are read from the battle's data, so they follow after it has been reset.
    for (const int army : {0, 1}) updateBlood(army);
}

// Ends all that slows the battle down or leads the eye.
void FightField::calmDown() {
    pace_ = {};
    unschedule({this, &FightField::cheer});
    unschedule({this, &FightField::meetCommander});
    herald_.brighten();
    eye_.comeBack();
}

void FightField::honourVictors() {
    // A battle decided on the field has had its cheer scheduled by finishOff(). This serves the
    // others, and does nothing when getStartNum() is 0.
    if (!isDecided_ && fight_.getStartNum()) cheer();
}

// --- what the battle does

const FightTroop& FightField::dataOf(int army, int grid) const {
    // Nothing is checked here: army must be 0 or 1, and grid 0 to 8.
    return fight_.duelData().armies[size_t(army)].troops[size_t(grid)];
}

// Gives the ground of every living troop that is hit, in rising order of grid. Ranges below kOwn
// strike the other army, kOwn means all of one's own, and anything above it reaches nobody, so
// callers must expect an empty list.
std::vector<Point> FightField::getReached(int army, int targetGrid, int range) const {
    const int reached = range < ranks::kOwn ? 1 - army : army;
    const auto isThere = [&](int grid) { return dataOf(reached, grid).isAlive(); };
    std::vector<Point> places;
    for (int grid = 0; grid < 9; ++grid) {
        const bool isMeant =
            range < ranks::kOwn ? ranks::reaches(range, targetGrid, grid, isThere) : range == ranks::kOwn;
        if (isMeant && isThere(grid)) places.push_back(FightTroops::getGround(reached, grid));
    }
    return places;
}

// A physician who comes to a full troop has nobody to heal: that is no failure.
bool FightField::isUnneededHelp(int army, int grid) const {
    const FightTroop& other = dataOf(army, grid);
    // stratagem_ belongs to whoever acted last, as playTroopActionWithJump() stored it; "other" is
    // the troop that he came to.
    return stratagems::isHealing(stratagem_) && other.soldiers >= other.maxSoldiers;
}

void FightField::playTroopActionResult(int result, int army, int grid, FightDone done) {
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

void FightField::playSkillName(int skillId, int army, int grid, int) {
    constexpr Point kBetweenFlags{0, 42}; // of two rows, over his feet
    if (herald_.isSpeaking()) return;     // the herald names it
    FightTroopSprites* const one = troops_.get(army, grid);
    if (one) one->hideActionResult(); // it may stand in the same place
    const Point at = troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet + kBetweenFlags;
    // The name gives its space, and numbers that stand there make room. playTextGoUp() does the
    // reverse, so whatever comes later can be read.
    numbers_->giveWay(skills_->showSkillName(skillId, at, one));
}

void FightField::playSkill(int skillId, int army, int grid, int targetGrid, FightDone done) {
    const ModelSkillRaw& skill = skillRow(skillId);
    const int range = skill.getEffectRangeType();
    // Needs the grid that was really aimed at, so it comes before targetGrid is moved to the
    // middle of the effect.
    const std::vector<Point> reached = getReached(army, targetGrid, range);
    // One picture serves all who are hit, so it goes to a fixed grid: 4, the centre, for a whole
    // army; the middle of the three for a line, as 8 becomes 7; the first for a row, as 8 becomes
    // 2.
    if (range == ranks::kWholeArmy) targetGrid = 4;
    if (range == ranks::kLine) targetGrid = targetGrid / 3 * 3 + 1;
    if (range == ranks::kRow) targetGrid %= 3;
    if (range == ranks::kWholeArmy || range == ranks::kLine) eye_.tremble(0.5f, 5);
    if (herald_.brighten()) showGreatness(army, reached);

    Point from = FightTroops::getGround(army, grid);
    const FightTroopSprites* hero = troops_.get(army, grid);
    if (hero && skill.getModelId() != SkillPicture::kDragon) // it comes from where he stood
        from = hero->getsoliderJumPos() + FightTroopSprites::kFeet;
    const FightWonders::Kind kind = FightWonders::ofSkill(skill.getModelId());
    // The seconds until the picture lands are handed on to wonders_, so that both strike together.
    const float landing = skills_->playSkillAnim(skillId, from, FightTroops::getGround(1 - army, targetGrid),
                                                 army == 0, done, troops_.get(1 - army, targetGrid));
    wonders_->play({kind, from, reached, army == 0, might_}, landing);
    if (FightTroopSprites* const rider = troops_.get(army, grid);
        rider && kind == FightWonders::Charge && !reached.empty())
        rider->playStorm(std::abs(reached.back().x - from.x) + 170, FightWonders::kRush);
}

// How far a hero stands out, from 0 to 1, by what he fells in the whole battle, so it is the same
// from his first blow to his last. If three fighters fell 600, 200 and 100, the first has 600 * 3
// / 900 = 2 times the average, and (2 - 1.2) / 1.3 gives about 0.62.
float FightField::mightOf(int army, int grid) const {
    constexpr float kUsual = 1.2f, kGreat = 2.5f; // times as many as others
    int64_t all = 0;
    int fighters = 0;
    for (const FightArmy& side : end_.armies) {
        for (const FightTroop& troop : side.troops) {
            all += troop.felled;
            fighters += troop.felled > 0;
        }
    }
    // Among one or two fighters the comparison says little. This also keeps "all" from being 0 in
    // the division below.
    if (fighters < 3) return 0;
    const int felled = end_.armies[size_t(army)].troops[size_t(grid)].felled;
    const float times = float(felled) * float(fighters) / float(all);
    return std::clamp((times - kUsual) / (kGreat - kUsual), 0.0f, 1.0f);
}

void FightField::tellToll(int army, int grid) {
    constexpr Point kOverFeet{0, 42};
    const FightTroop& hero = dataOf(army, grid);
    // mightOf() judges by the end of the battle, but the number shown is what he has felled so
    // far, which may still be 0.
    if (mightOf(army, grid) <= 0 || hero.felled == 0 || herald_.isSpeaking()) return;
    const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(hero.gid).getName();
    numbers_->giveWay(skills_->showToll(text("FightView_Toll", name, hero.felled),
                                        FightTroops::getGround(army, grid) + kOverFeet));
}

// The skill of a great hero, whom the herald has announced.
void FightField::showGreatness(int army, const std::vector<Point>& reached) {
    constexpr float kSeconds = 0.25f;
    // Without anybody reached there is no middle, and the division below would be by 0.
    if (reached.empty()) return;
    Point middle;
    for (const Point place : reached) middle = middle + place * (1 / float(reached.size()));
    wonders_->crown(middle, colourOf(fight_.duelData().getCloths()[size_t(army)]));
    pace_.watch(kSeconds, 0.45f);
    eye_.tremble(kSeconds, 3);
}

void FightField::playActionEffect(int, int army, int grid, FightDone done) {
    const Point at = troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet;
    FightTroopSprites* const one = troops_.get(army, grid);
    if (stratagem_) return; // all have seen it
    // Army 0 has the places 0 to 8, army 1 those from 9 to 17. The flash is kept because the
    // damage isn't known yet: feelBlow() sets its final size.
    marks_[size_t(9 * army + grid)] =
        blows_->playActionEffect(at, army == 0, mark_, 1 + 0.6f * might_, done, one);
}

void FightField::playTroopAction(int army, int grid, FightDone done) {
    if (FightTroopSprites* one = troops_.get(army, grid))
        one->playAction(kCentre - FightTroops::getCell(army, grid), kNormal, done);
}

void FightField::playTroopActionWithJump(int army, int grid, int targetArmy, int targetGrid, int, int action,
                                         int skillId, FightDone done) {
    FightTroopSprites* one = troops_.get(army, grid);
    if (!one) return;
    const FightTroop& actor = dataOf(army, grid);
    // These three are set before anything is played, since the callbacks of this action read them.
    mark_ = one->getMark();
    might_ = mightOf(army, grid);
    // 0 stands for no stratagem, and a usual action resets it. Otherwise later blows would still
    // count as part of the last stratagem.
    stratagem_ = action == kStratagem ? actor.hero().soldier.actionEffectType : 0;
    const ModelSkillRaw& skill = skillRow(skillId);
    const int range = skill.getEffectRangeType();
    const Point start = FightTroops::getCell(army, grid);
    // He halts 72 short of the target, on the side of the middle: before one of army 1 at x = 600
    // he stands at 528.
    const float before = targetArmy ? -72 : 72; // between the target and whoever stands before it
    Point place = FightTroops::getCell(targetArmy, targetGrid) + Point{before, 0};
    if (fight_.getisMorale()) { // his skill reaches more than one
        // Here he goes before a fixed cell, whomever he aims at: grid 1 for an army or a line, and
        // the first of the row otherwise, so a target of 8 gives 2.
        if (range == ranks::kWholeArmy || range == ranks::kLine)
            place = FightTroops::getCell(targetArmy, 1) + Point{before, 0};
        if (range == ranks::kRow) place = FightTroops::getCell(targetArmy, targetGrid % 3) + Point{before, 0};
    }
    if (isCastFromAfar(skill.getModelId())) place = start;
    // playSkill() reads this place as the start of the skill's flight, so it must be set before
    // the action begins.
    one->setsoliderJumPos(place);
    if (action == kSkill) {
        const bool isGreat = FightHerald::isGreat(actor.gid);
        // Only a great hero is announced, and the battle is slowed only if the herald really
        // speaks.
        if (isGreat && herald_.announce(actor.gid, army, grid)) pace_.watch(FightHerald::kSeconds + 0.7f, 1);
        eye_.lean((place + start) * 0.5f, isGreat ? 0.12f : 0.07f);
    }
    if (stratagem_)
        wonders_->play({FightWonders::ofStratagem(stratagem_), FightTroops::getGround(army, grid),
                        getReached(army, targetGrid, actor.hero().soldier.actionEffectRangeType), army == 0,
                        might_},
                       FightTroopSprites::kPlans);
    // He waits while the herald speaks, but sets out 0.35 seconds before the end.
    const float pause = herald_.isSpeaking() ? FightHerald::kSeconds - 0.35f : 0;
    // The sprite takes ways from its own cell, not places on the ground, hence the subtraction of
    // start.
    one->playAction(place - start, action, done, FightTroops::getCell(targetArmy, targetGrid) - start, pause);
}

void FightField::playSkillActionJumpBack(int army, int grid) {
    // Done even if the troop has no sprite, so that the eye doesn't stay where the action led it.
    eye_.comeBack();
    FightTroopSprites* const one = troops_.get(army, grid);
    if (!one) return;
    one->playSkillActionJumpBack();
    if (fight_.isRunning()) tellToll(army, grid);
}

void FightField::resetAction(int army, int grid) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->resetAction();
}

void FightField::playTroopBehitted(int army, int grid, FightDone done) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->playBeHit(done);
}

void FightField::playTroopDie(int army, int grid, int soldiersLeft, FightDone done) {
    updateBlood(army);
    FightTroopSprites* const one = troops_.get(army, grid);
    // The fall is shown once: a troop that is no longer visible makes no more noise.
    if (!soldiersLeft && one && one->isVisible()) { // a captain has fallen
        AudioManager::shared()->playEffect(sound::kHit2);
        wonders_->crush(one->getPlaceNow() + FightTroopSprites::kFeet);
        // Only while the battle runs, so that what is shown after a skip isn't slowed down.
        if (fight_.isRunning()) pace_.feelBlow(true);
        one->isCommander() ? fellCommander() : eye_.trembleALittle(0.2f, 2);
    }
    if (one) one->playDie(soldiersLeft, done);
    if (fight_.isRunning() && fight_.duelData().armies[size_t(army)].isDieAll()) finishOff(army, grid);
}

// The battle slows down for a moment, so that the player sees it.
void FightField::fellCommander() {
    constexpr float kSeconds = 0.3f;
    pace_.watch(kSeconds, 0.4f);
    eye_.tremble(kSeconds, 4);
}

// Time nearly stands still. Then the victors cheer, while the last of the beaten run; only after that it is
// over.
void FightField::finishOff(int army, int grid) {
    constexpr float kFall = 0.45f, kCheer = 1.05f;
    // Only the first call counts, so a later death report can't start the ending again.
    if (std::exchange(isDecided_, true)) return;
    herald_.brighten();
    pace_.watch(kFall, 0.4f);
    // For 1.5 seconds fightOn() gives the battle no more steps, so its end can't be reported
    // before the cheering is over. The cheer begins after the first 0.45.
    pace_.stand(kFall + kCheer);
    // closeUp() and not lean(): here others may be cut off by the edge of the screen.
    eye_.closeUp(troops_.getPlaceNow(army, grid), 0.22f);
    scheduleOnce({this, &FightField::cheer}, kFall);
    fellStandard(ground_->getChildByTag(FightTroopSprites::kTraces),
                 troops_.getPlaceNow(army, grid) + FightTroopSprites::kFeet,
                 fight_.duelData().getCloths()[size_t(army)], signOf(dataOf(army, grid)), army == 0);
}

void FightField::cheer() {
    // Gives the index of the winning army. If the battle was decided on the field, army 1 wins
    // when army 0 has fallen; otherwise army 0 wins only with a getStartNum() above 0.
    const int winner = isDecided_ ? int(fight_.duelData().armies[0].isDieAll()) : fight_.getStartNum() <= 0;
    troops_.end(winner);
    shineOn(winner);
}

// All victors who still stand are seen, also those who never left their camp.
void FightField::shineOn(int winner) {
    Point middle;
    float standing = 0;
    const FightTroop* leader = nullptr;
    for (int grid = 0; grid < 9; ++grid) {
        const FightTroopSprites* const one = troops_.get(winner, grid);
        if (!one || !one->isVisible()) continue;
        middle = middle + one->getPlaceNow();
        // The first one standing lends his sign until a commander is found, who takes his place.
        if (standing++ == 0 || one->isCommander()) leader = &dataOf(winner, grid);
    }
    eye_.comeBack();
    // Must stay before the division and before *leader, which is null when nobody stands.
    if (standing == 0) return;
    middle = middle * (1 / standing) + FightTroopSprites::kFeet;
    showTriumph(ground_->getChildByTag(FightTroopSprites::kTraces), middle,
                fight_.duelData().getCloths()[size_t(winner)], signOf(*leader), winner == 0);
}

void FightField::updateTroopSoldierNum(int army, int grid, int soldiers) {
    updateBlood(army);
    if (FightTroopSprites* one = troops_.get(army, grid)) one->updateSoldierNum(soldiers);
}

void FightField::updateBlood(int army) {
    if (FightLeader* const leader = leaders_[size_t(army)])
        leader->count(fight_.duelData().armies[size_t(army)]);
}

// One side counts as clearly stronger with more than four times the soldiers: 900 against 200
// does, 800 against 200 doesn't. Against 0 any survivor is enough.
bool FightField::isClear() const {
    constexpr int64_t kTimes = 4; // as many soldiers
    const auto& armies = fight_.duelData().armies;
    // The braces matter: this form of std::minmax returns values, while the one with two arguments
    // would return references to temporaries that are gone after this line.
    const auto [fewer, more] = std::minmax({armies[0].getAliveSoilderNum(), armies[1].getAliveSoilderNum()});
    return more > kTimes * fewer;
}

void FightField::updateTroopMormal(int army, int grid, int morale) {
    FightTroopSprites* const one = troops_.get(army, grid);
    // updateMormal() must stay before stratagem_ in this condition, or the morale shown would
    // change only during stratagems.
    if (one && one->updateMormal(morale) && stratagem_) // by drums, or a dance
        wonders_->lift(FightWonders::ofStratagem(stratagem_), FightTroops::getGround(army, grid));
}

void FightField::updateTroopStatus(int army, int grid, int status, bool on) {
    if (FightTroopSprites* one = troops_.get(army, grid)) one->updateStatus(status, on);
    if (on && (status == kGuard || status == kDense))
        wonders_->raiseWall(FightTroops::getGround(army, grid), army == 0);
}

void FightField::playTextGoUp(bool emphasised, const std::string& text, int army, int grid, bool isDamage) {
    if (!isDamage && text == "0") return; // who isn't hurt can't recover
    Point at = troops_.getPlaceNow(army, grid);
    FightTroopSprites* const one = troops_.get(army, grid);
    if (!isDamage) recoveries_->playBloodRecoverAnimation(at, one);
    at.y += grid / 3 == 1 ? 60 : 4; // below his face, or over his head, above those of his neighbours
    const int font = !isDamage    ? FightScoreEffectSprite::Heal
                     : emphasised ? FightScoreEffectSprite::BigDamage
                                  : FightScoreEffectSprite::Damage;
    // The text must begin with the number, as atoi() gives 0 for anything else. The lower limit of
    // 1 avoids a division by 0.
    const float part = float(std::atoi(text.c_str())) / float(std::max(dataOf(army, grid).maxSoldiers, 1));
    if (isDamage) feelBlow(army, grid, part);
    // A loss of 180 from 600 is a part of 0.3 and gives a scale of 1.05. From 0.6 on it grows no
    // further, and ends at 1.38.
    numbers_->setTextScale(isDamage ? 0.72f + 1.1f * std::min(part, 0.6f) : 0.8f); // larger for more
    skills_->hideSkillNameAt(
        numbers_->playScoreAnimation((isDamage ? "-" : "+") + text, font, at, isDamage ? nullptr : one));
}

// "part" of a full troop has fallen.
void FightField::feelBlow(int army, int grid, float part) {
    constexpr float kHeavy = 0.15f, kCrushing = 0.35f, kLightest = 0.95f;
    // Taking the flash out of the list makes sure that it is scaled once, and not again by a later
    // loss. It is held weakly, as it may have vanished by now. A part of 0.3 makes it 1.25 times
    // as large.
    if (const Weak<Sprite> mark = std::exchange(marks_[size_t(9 * army + grid)], {}))
        mark->setScale(mark->getScale() * (kLightest + std::min(part, 0.6f)));
    if (FightTroopSprites* const one = troops_.get(army, grid)) one->flash();
    // Might lowers the threshold: at 1 a part of 0.075 is enough for an impact, and one of 0.1
    // strikes with a force of 0.5. The pace below still asks for the full 0.15.
    if (part < kHeavy * (1 - 0.5f * might_)) return;
    blows_->playImpact(troops_.getPlaceNow(army, grid), std::min(part + 0.4f * might_, 1.0f));
    if (part >= kCrushing) wonders_->crush(FightTroops::getGround(army, grid));
    if (fight_.isRunning() && part >= kHeavy) pace_.feelBlow();
}

void FightField::boutBegin() {
    // getBout() counts from 0, the plate from 1.
    bout_->setString(convertToString(fight_.getBout() + 1));
    // Those who have fallen no longer need room, so the eye may come nearer with each round.
    eye_.see(troops_.getSpace());
}

void FightField::playBigBoutEnd(FightDone) {
    if (!fight_.isStopped()) return;
    // Undoes the haste that fightOn() set, as it no longer does so once the battle has stopped.
    hasten(this, 1);
    // The copy keeps the callback alive while it runs, even if over_ is destroyed together with
    // this node.
    const Callback over = over_; // may take it off the screen
    over(this);
}
