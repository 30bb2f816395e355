/*
 * Shows how a battle ended: a board slides in with the headline, stars, losses, prizes, news and a
 * word of advice. init fills it in an order that matters, since later parts learn from prizes_,
 * recruits_ and newsEnd_ how much room is left; start sets music and stars going once the board
 * has arrived. The advice may still be in the making, so awaitAdvice asks each frame and fills it
 * in later. The caller adds ways onward with offerNext, offerTavern and offerHelp. stars_ counts
 * for whoever watches, hasFailed_ for the attacker, isDefeat_ for both sides.
 */
#include "Classes/battle/FightResult.h"

#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/TenMen.h"
#include "Classes/battle/FightNews.h"
#include "Classes/battle/HeroDeeds.h"
#include "Classes/battle/UnseenBattle.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/scene/particles.h"
#include "engine/system/clock.h"
#include "rules/RankGaps.h"

using namespace engine;
using namespace ui;

namespace {

// Takes 141 to 145 for the five stars; the buttons have 120 and 121.
enum Tag { kFirstStar = 141 };
constexpr int kStarsAtMost = 5;
constexpr float kFrame = 1.0f / 24, kBetweenHeroes = 580;
constexpr float kLowest = -178;   // of what is said
constexpr float kForNews = 60;    // above that, below a prize
constexpr Colour kInk{18, 10, 5}; // behind words on a portrait
constexpr Style kAmount{.font = "font2", .size = "size3", .colour = "yellow_3", .outline = "color_black"};
constexpr Style kWords{.size = "size1", .colour = "white_1", .outline = "color_black"}, // on the land
    kAside{.size = "size8", .colour = "white_1", .outline = "color_black"};

// From -100 for star 0 over 0 for star 2 to 100 for star 4, so that five are centred.
Point starPlace(int star) {
    return {float(50 * star - 100), 150};
}

// A famous foe's fall is greater news than how many men it has cost.
Node* nameOfBeaten(const ModelWarpathArmyRaw& army) {
    Node* const stroke = picture("great_name.png");
    Label* const words =
        label(text("FightView_IsBeaten", army.getName()),
              {.font = "font3", .size = "size35px", .colour = "gold", .outline = "form_title_stroke"});
    add(stroke, fitWidth(words, stroke->getContentSize().width - 100, 1.3f),
        {.at = {0, 4}, .from = Centre, .anchor = Centre});
    return stroke;
}

// Whoever attacked reads how well he did, all others who has won.
Node* headline(const FightControl& fight) {
    constexpr float kWidest = 600;
    // A positive grade is the attacker's victory, a negative one the defender's, 0 a draw; a draw
    // has the plain picture whoever watches.
    const int grade = fight.getStartNum();
    if (const ModelWarpathArmyRaw* const beaten = armyBeatenIn(fight.duelData());
        beaten && beaten->getType() == campaign::kCommander && hasAttacked(fight.duelData()))
        return nameOfBeaten(*beaten);
    if (!grade || hasAttacked(fight.duelData())) return picture(fight.getResultName());
    const auto& armies = fight.duelData().armies;
    const size_t winner = grade > 0 ? 0 : 1;
    return fitWidth(
        label(text("ChatDef_DefeatedXReinX", armies[winner].name, armies[1 - winner].name),
              {.font = "font3", .size = "size35px", .colour = "gold", .outline = "form_title_stroke"}),
        kWidest);
}

// armyBeatenIn gives an army only for a victory in the campaign, so a defeat doesn't lack stars.
bool lacksStars(const FightDuel& report) {
    return armyBeatenIn(report) && hasAttacked(report) && report.getGrade() < kStarsAtMost;
}

bool hadGaps(const FightDuel& report) { // he, in his ranks
    // For a battle of others own is the attacker's army, but the answer is no in any case.
    const FightArmy& own = report.armies[hasDefended(report) ? 1 : 0];
    return (hasAttacked(report) || hasDefended(report)) &&
           RankGaps::areMany(own.initialSoldiers, own.maxArmySoldierNum());
}

// What helps most lords of his level in battles of this kind, and what he could have done better in this one.
std::string tipFor(const FightDuel& report) {
    constexpr int kStages[] = {1, 10, 21, 35, 41, 61, 81, 101}; // the levels at which they begin
    constexpr const char* kKinds[] = {"warpath", "pvp", "", "", "res", "res"};
    // Kinds without tips have an empty name: types 2 and 3 end here, as does any number outside
    // the table.
    if (report.type < 0 || report.type >= int(std::size(kKinds)) || !*kKinds[report.type]) return "";
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    // Counts the stages that have begun: level 9 gives 1, level 10 gives 2, level 101 and above 8.
    // A level below 1 gives 0, the first entry of a list.
    const auto stage = std::ranges::upper_bound(kStages, level) - std::begin(kStages);
    const Json::Value table = FileHelper::loadJson("duelTips.json");
    std::vector<std::string> tips;
    const auto add = [&](const char* kind) {
        std::ranges::move(json::list<std::string>(json::element(json::member(table, kind), size_t(stage))),
                          std::back_inserter(tips));
    };
    add(kKinds[report.type]);
    if (hadGaps(report)) add("gaps");
    if (lacksStars(report)) add("stars");
    // Drawn at random from the lists that apply, so another call may give another tip.
    return tips.empty() ? "" : text("FightView_TipXXX", tips[size_t(randomBetween(0, int(tips.size()) - 1))]);
}

// Heroes whom it has brought to his tavern. Whoever watches it again may have recruited them.
std::vector<int> findRecruits(const FightDuel& report) {
    constexpr size_t kMost = 3; // for whom there is room
    if (!hasAttacked(report)) return {};
    std::vector<int> recruits = report.recruits;
    // Erased before the cut to three, so that heroes he has already don't take the place of new
    // ones.
    std::erase_if(recruits, [](int hero) { return gameWorld()->getModelGeneral()->findHero(hero); });
    if (recruits.size() > kMost) recruits.resize(kMost);
    return recruits;
}

// Where they have fought: in the dusk for whoever has failed there.
Node* landOf(const FightDuel& report, bool hasFailed) {
    constexpr float kScale = 0.89f;                           // up to the heroes
    constexpr Colour kDay{150, 140, 124}, kDusk{80, 82, 108}; // words are read on it
    Sprite* const land = Sprite::create(formatString("lineup_%d.webp", report.background), "lineup_0.webp");
    land->setColor(hasFailed ? kDusk : kDay);
    land->setScale(kScale);
    return land;
}

// Whom he can recruit, with his name below his face; brighter under a finger.
Node* cardOf(const ModelHeroRaw& hero, bool isPressed) {
    constexpr float kCard = 84, kFace = 76, kStrip = 22;
    Node* const card = Node::create();
    card->setContentSize({kCard, kCard});
    Sprite* const frame = picture("equip_none_bg.png");
    frame->setScale(kCard / frame->getContentSize().width);
    Sprite* const face = picture(TarroShare::getGeneralHeadImage(hero.getHeadId()));
    face->setScale(kFace / face->getContentSize().width);
    // (84 - 76) / 2 = 4: the strip lies on the face's lower edge, inside the frame.
    const Point corner{(kCard - kFace) / 2, (kCard - kFace) / 2};
    add(card, {{frame, {.from = Centre}},
               {face, {.from = Centre}},
               {ColourLayer::create(kInk, 190, {kFace, kStrip}), {.at = corner}},
               {fitWidth(label(hero.getName(), {.size = "size16px", .colour = "white_1"}), kFace - 4),
                {.at = {0, corner.y + kStrip / 2}, .from = DownCentre, .anchor = Centre}}});
    if (isPressed) add(card, ColourLayer::create({255, 240, 200}, 70, {kFace, kFace}), {.at = corner});
    return card;
}

// Against whom he may arrange his heroes now: who has beaten him, where he attacked and can try again.
void rememberFoes(const FightDuel& report, bool canTryAgain) {
    ModelFormation* const formation = gameWorld()->getModelFormation();
    if (hasAttacked(report)) formation->advise({}); // that was for this battle
    // Clears what an earlier defeat had left, so that he doesn't arrange his heroes against a foe
    // he can't try again.
    if (!canTryAgain) return formation->remember({}, {});
    // The foe's line and the whole next battle come from the same getNextTry, so they agree.
    const auto next = std::make_shared<const FightDuel>(getNextTry(report));
    formation->remember(lineOf(next->armies[1]), next);
}

// The part of his merit that new stars have brought.
void markStars(Node* merit, int part) {
    constexpr float kStar = 30;
    Sprite* const star = picture("image_star.png");
    star->setScale(kStar / star->getContentSize().width);
    add(merit, {{star, {.at = {22, 10}, .from = MiddleRight}},
                {label(formatString("(+%'d)", part), kAside),
                 {.at = {3, -16}, .from = MiddleRight, .anchor = MiddleLeft}}});
}

// Who is back home; older reports don't tell a lord's raid from a duel for honour.
std::string tellOfWounded(const FightDuel& report, size_t army) {
    // In tenths of the fallen: 0.34 becomes 3, so 7 of ten are told as wounded. Below 0.05 it is 0
    // and all are said to be back; from 0.95 on nothing is said.
    const int dead = int(std::lround(10 * report.deaths[army])); // of ten
    if (report.lost[army] <= 0 || dead >= 10 || (army == 0 && !hasAttacked(report))) return "";
    return dead ? text("FightView_OnlyWounded", 10 - dead) : text("FightView_AllBack");
}

// What stands in place of a prize: advice, or at least whom the battle has left there.
std::string wordsWithoutPrize(const FightControl& fight, const FightAdvice* advice) {
    if (advice && !advice->isReady()) return text("FightView_Tip_Thinking");
    const FightDuel& report = fight.duelData();
    const int grade = fight.getStartNum();
    const std::string tip = advice ? fightTips(report, *advice) : "";
    // An empty tip of a draw is passed on: showWords puts the reason for the draw above it.
    if (!tip.empty() || !grade) return tip;
    return text("FightView_HoldsTheField", report.armies[grade > 0 ? 0 : 1].name);
}

} // namespace

bool FightResult::init(const FightControl& fight, std::shared_ptr<const FightAdvice> advice, bool isNews,
                       const Callback& back, const Callback& replay) {
    if (!Layer::init()) return false;
    setModal(TouchPriority::Results); // nobody asks for troops behind it
    if (isNews) unseen::forget();
    const FightDuel& report = fight.duelData();
    stars_ = fight.getStartNum();
    frames().loadSheet("cjImage.plist");
    frames().loadSheet("starfly.plist");
    // getStartNum is negative when the defender wins. With -3 the attacker keeps -3 and has
    // failed; anybody else gets 3 and sees the winner's stars.
    if (!hasAttacked(report)) stars_ = std::abs(stars_); // the winner's, whoever he is
    hasFailed_ = hasAttacked(report) && stars_ <= 0;
    // A beaten defender still sees the attacker's stars, so the sad music and the dusk hang on
    // this and not on stars_ alone.
    isDefeat_ = hasFailed_ || (hasDefended(report) && fight.getStartNum() > 0);
    if (hasFailed_)
        SFGameSimulator::sendLocal(stars_ ? LocalMessage::BattleLost : LocalMessage::BattleDrawn,
                                   advice ? 1 : 0);

    addBoard(fight, back, replay);
    // Of old battles only a defeat: he is advised about it once more.
    if (hasFailed_ || (isNews && (hasAttacked(report) || hasDefended(report))))
        rememberFoes(fight.getReport(), hasFailed_);
    const FightDuel end = fight.getEnd();
    const size_t own = hasDefended(report) ? 1 : 0;
    const FightTroop* const best = deeds::findBest(fight.getReport(), end, own);
    deeds::show(board_, fight.getReport(), end, best);
    if (best) showBest(*best);
    const bool isAdvised = hasFailed_ && advice; // which says who usually falls first
    const bool missesStars = lacksStars(report);
    if (!isAdvised) showWhoStoodWhere(end.armies[own], missesStars);
    // With advice, fightTips brings the tip among the words instead.
    if (!advice) showBelowButtons(tipFor(report), -300);
    showLosses(report);
    // This order is needed: showReward fills prizes_ and recruits_, showNews places its lines by
    // them and sets newsEnd_, and showFaceOf and showWords take the room that is left.
    showReward(report);
    showNews(report);
    if (best && prizes_.size() == 1 && recruits_.empty() && !report.fieldYield) // else there is no room
        showFaceOf(*best);
    if (prizes_.empty()) showWords(wordsWithoutPrize(fight, advice.get()));
    // Kept as a plain pointer and read again by awaitAdvice and sparkPrize, so the FightControl
    // must outlive this layer.
    fight_ = &fight;
    advice_ = std::move(advice);
    if (advice_) {
        // Scheduled first, because awaitAdvice unschedules itself when the advice is ready at this
        // first call.
        schedule({this, &FightResult::awaitAdvice}, 0);
        awaitAdvice();
    }

    // The board starts at 940 and comes down by 600 to 340; start waits for the end of that, so
    // that nothing leaps while it moves.
    board_->runAction(act::sequence(act::easeOut(act::moveBy(0.5f, {0, -600}), 0.2f),
                                    act::call({this, &FightResult::start})));
    return true;
}

void FightResult::addBoard(const FightControl& fight, const Callback& back, const Callback& replay) {
    constexpr float kUsual = 876, kWide = 934; // of the screen's 960
    ColourLayer* shade = ColourLayer::create({0, 0, 0}, 0, adapterGetScreenSize());
    shade->setPosition(adapterGetLeftBottomOffset() * -1);
    shade->runAction(act::fadeTo(0.5f, 130));
    addChild(shade);
    board_ = Node::create();
    board_->setPosition(480, 940);
    addChild(board_);

    rays_ = picture("victory_rays.webp");
    // Unseen until start fades them in, which it does only when there are stars and no defeat.
    rays_->setOpacity(0);
    headline_ = headline(fight);
    add(board_.get(),
        {
            {panel("fight_result_panel.webp", {deeds::areCrowded(fight.getReport()) ? kWide : kUsual, 640}),
             {.at = {0, -20}}},
            {landOf(fight.duelData(), isDefeat_), {.at = {0, 10}}},
            {rays_.get(), {.at = {0, 205}}},
            {headline_.get(), {.at = {0, 260}, .anchor = Centre}},
            {panel("hr_line.png", {600, 4}), {.at = {0, 44}}},
            {panel("hr_line.png", {600, 4}), {.at = {0, -180}}},
            {button(kRedButton, "FightView_Btn_Back", back), {.at = {200, -230}, .tag = 120}},
            {button(kBlueButton, "FightView_Btn_Replay", replay), {.at = {-200, -230}, .tag = 121}},
        });
    // Places for the stars; lightStar lays the won ones over them with a higher z.
    for (int i = 0; i < kStarsAtMost; ++i)
        add(board_.get(), picture("duel_star_h.png"), {.at = starPlace(i), .tag = kFirstStar + i});
}

void FightResult::offerNext(const std::string& what, const Callback& go) {
    leadOn(what, "next army", go);
}

// makeRecruits left the cards disabled and without a callback; both are set here, so this must
// come after init.
void FightResult::offerTavern(const Callback& visit) {
    for (MenuItem* const recruit : recruits_) {
        recruit->setCallback(visit);
        recruit->setEnabled(true);
    }
}

// May come before the advice is ready or after: showHelp is called here and by awaitAdvice, and
// the later of the two puts up the button.
void FightResult::offerHelp(const Callback& follow) {
    follow_ = follow;
    showHelp();
}

// Nobody is led into another battle before he has seen his chances.
void FightResult::showHelp() {
    const bool isKnown =
        follow_ && advice_ && advice_->isReady() && advice_->getCounsel().getFirst() != Remedy::None;
    // Merely trying again needs no guidance, so no button leads there.
    if (isKnown && advice_->getCounsel().getFirst() != Remedy::TryAgain)
        leadOn(text("FightView_Follow"), "follow advice", follow_);
}

// Between the two buttons that are always there.
void FightResult::leadOn(const std::string& caption, const char* name, const Callback& go) {
    constexpr float kBetweenButtons = 236;
    constexpr ButtonLook kOnward{"btn_next_n.png", "btn_next_t.png"};
    Node* const onward = button(kOnward, caption, go);
    onward->setScale(kBetweenButtons / onward->getContentSize().width);
    // offerNext and showHelp both end here, at the same place on the board, so one result has room
    // for one of them.
    add(board_.get(), onward, {.at = {0, -230}});
    giveName(onward, name);
}

void FightResult::showWords(const std::string& words) {
    constexpr float kHighest = 36, kMargin = 8;
    // awaitAdvice calls this a second time, with the advice in place of the waiting text.
    if (words_) words_->removeFromParent();
    // A draw needs its reason, and it stands above the words even if these are empty.
    const std::string why = stars_ ? "" : text("FightView_RoundsOver", FightControl::kBouts) + "\n";
    Label* const all = label(why + words, {.size = "size12",
                                           .colour = "gold_1", // what he can do about it
                                           .box = {kBetweenHeroes, 0},
                                           .align = Align::Centre,
                                           .outline = "color_black"});
    // Without news newsEnd_ is -178, so the words get the room from -170 to 36. Two lines of news
    // raise it to -126 and leave -118 to 36; longer words are made smaller.
    const float lowest = newsEnd_ + kMargin;
    words_ = add(board_.get(), fitHeight(all, kHighest - lowest),
                 {.at = {0, (kHighest + lowest) / 2}, .anchor = Centre});
}

void FightResult::awaitAdvice() {
    if (!advice_->isReady()) return;
    unschedule({this, &FightResult::awaitAdvice});
    // Only where no prize took the place of the words.
    if (words_) showWords(fightTips(fight_->duelData(), *advice_));
    if (hasFailed_) tellAdvice(*advice_);
    showHelp();
}

// Whose deeds count most, of the player's army or the attacker's.
void FightResult::showBest(const FightTroop& best) {
    constexpr float kBetweenLosses = 236;
    const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(best.gid).getName();
    add(board_.get(),
        fitWidth(label(text("FightView_StoodOut", name),
                       {.size = "size12", .colour = "gold_1", .outline = "color_black"}),
                 kBetweenLosses),
        {.at = {0, 82}, .anchor = Centre});
}

// Beside the prize, on the line above the news, if there are any.
void FightResult::showFaceOf(const FightTroop& best) {
    constexpr float kToChest = 262, kScale = 0.55f;
    const int head = gameWorld()->getModelGeneral()->getHeroRaw(best.gid).getHeadId();
    Sprite* const face = picture(formatString("general_re%d.webp", head));
    // Shows only 262 of the picture's height, so that the bust fits beside the prize.
    face->setTextureRect({{}, {face->getContentSize().width, kToChest}});
    face->setScale(kScale);
    // With a prize and no news newsEnd_ is exactly -148, not above the limit, and the face stands
    // at -178. One line raises it to -135 and the face moves up to -118, onto the line.
    const bool isAboveNews = newsEnd_ > kLowest + kForNews / 2;
    add(board_.get(), face, {.at = {-190, isAboveNews ? kLowest + kForNews : kLowest}, .anchor = DownCentre});
}

// What he can change next time: who fell first, or who lost the most men, and how few may fall for all stars.
void FightResult::showWhoStoodWhere(const FightArmy& end, bool missesStars) {
    const bool isLost = end.isDieAll();
    const FightTroop* found = nullptr;
    int troops = 0;
    for (const FightTroop& troop : end.troops) {
        // Troops without losses are passed over, so found is set as soon as troops is above 0.
        if (troop.fid < 0 || !troop.fallen) continue;
        ++troops;
        // For a lost army the earliest to fall, else the greatest loss; on a tie the first in the
        // list stays.
        if (!found || (isLost ? troop.fellAfter < found->fellAfter : troop.fallen > found->fallen))
            found = &troop;
    }
    std::string words = missesStars ? text("FightView_AllStars", kTooManyFallen) : "";
    // A single troop is no comparison, so only the line about the stars may remain, or nothing.
    if (troops > 1) {
        const std::string& name = gameWorld()->getModelGeneral()->getHeroRaw(found->gid).getName();
        words = text(isLost ? "FightView_FellFirst" : "FightView_LostMost", name) +
                (words.empty() ? "" : " ") + words;
    }
    showBelowButtons(words, -278);
}

void FightResult::showBelowButtons(const std::string& words, float y) {
    constexpr float kRoom = 680;
    add(board_.get(), fitWidth(label(words, {.size = "size1", .colour = "yellow_2"}), kRoom),
        {.at = {0, y}, .anchor = Centre});
}

// The winner's share decides how great his victory is, not who has lost more men.
void FightResult::showLosses(const FightDuel& report) {
    constexpr float kWidest = 160;
    for (size_t army = 0; army < 2; ++army) {
        const int lost = report.lost[army];
        const int64_t all = report.armies[army].initialSoldiers;
        // Left for the attacker, right for the defender, whoever watches.
        const Point at = {army ? 150.0f : -278.0f, 70};
        add(board_.get(), panel("scale1.png", {140, 40}), {.at = at + Point{64, 0}}); // five digits
        Node* const soldier = add(board_.get(), picture("bing.webp"), {.at = at, .anchor = MiddleLeft});
        add(board_.get(), label(lost ? "-" + grouped(lost) : "0"),
            startingAt(at.x + soldier->getContentSize().width + 6, at.y));
        // Rounded to the nearest tenth: of 1000 men 349 lost make 3, 350 make 4. An empty army
        // counts as one man to avoid a division by zero.
        const int fallenOfTen = int((10 * lost + all / 2) / std::max<int64_t>(all, 1));
        add(board_.get(), createTenMen(fallenOfTen, fallenOfTen), {.at = at + Point{64, 32}});
        add(board_.get(), fitWidth(label(tellOfWounded(report, army), kAside), kWidest),
            {.at = at + Point{64, 54}, .anchor = Centre});
    }
}

void FightResult::showReward(const FightDuel& report) {
    // A field won takes the whole width, so nothing else is listed then.
    if (report.fieldYield > 0) return showField(report);
    struct Booty {
        const char* icon;
        Reward reward;
    };
    std::vector<Prize> prizes;
    for (const auto& [icon, reward] :
         {report.merit > 0 ? Booty{"cj_6.png", {Reward::Merit, report.merit}}
                           : Booty{"cj_8.png", {Reward::Prestige, report.prestige}},
          Booty{"cj_2.png", {Reward::Silver, report.silver}}}) {
        // Amounts of 0 leave no gap: what isn't there doesn't count in the widths below.
        if (reward.amount > 0) prizes.push_back({gainPicture(icon), "+" + reward.inWords()});
    }
    // Merit comes first in the loop and is above 0 here, so prizes[0] is its picture.
    if (report.merit > 0 && report.meritForStars > 0) markStars(prizes[0].picture, report.meritForStars);
    if (report.dropItem > 0) {
        CCSpriteTips* const item =
            CCSpriteTips::getCCSpriteTips(TarroShare::getEquipmentImageFile(report.dropItem));
        item->setType(CCSpriteTips::Item, report.dropItem);
        item->setScale(0.8f);
        // Remembered for sparkPrize, which praises this picture alone when it sparks.
        found_ = item;
        prizes.push_back(
            {item, gameWorld()->getModelEquipment()->getEquipmentRaw(report.dropItem).getName()});
    }
    const std::vector<Prize> recruits = makeRecruits(report);
    const float all = float(prizes.size() + recruits.size());
    const float widest = recruits.empty() ? 170 : 205; // a title of their own
    // Two prizes alone: 170 each, from -170, so their middles are at -85 and 85. One prize and two
    // recruits: 580 / 3 is about 193, below 205, and the row starts at -290. The 1 guards the
    // division when there is nothing.
    const float step = std::min(widest, kBetweenHeroes / std::max(1.0f, all)), left = -step / 2 * all;
    showPrizes("WarpathArmyView_WinAward", prizes, left, step);
    showPrizes("FightView_Recruit", recruits, left + step * float(prizes.size()), step);
}

// Each can be tapped as soon as a way to the tavern is offered.
std::vector<FightResult::Prize> FightResult::makeRecruits(const FightDuel& report) {
    std::vector<Prize> recruits;
    for (const int id : findRecruits(report)) {
        const ModelHeroRaw& hero = gameWorld()->getModelGeneral()->getHeroRaw(id);
        // Two cards, because the button shows a different node while a finger is on it.
        MenuItem* const recruit = MenuItemSprite::create(cardOf(hero, false), cardOf(hero, true), {});
        recruit->setTag(id);
        recruit->setEnabled(false);
        giveName(recruit, formatString("new recruit %d", id));
        recruits_.emplace_back(recruit);
        // A hall of 0 leaves the third text empty, and showPrizes then keeps the usual size of the
        // words.
        const int hall = gameWorld()->getModelMainCastle()->findHallFor(hero.getRecruitCost());
        recruits.push_back({recruit, text("FightView_RecruitPrice", hero.getRecruitCost()),
                            hall ? text("RecuitViewList_Later", hall) : ""});
    }
    return recruits;
}

// Side by side below their title, from "left" on.
void FightResult::showPrizes(const char* title, const std::vector<Prize>& prizes, float left, float step) {
    constexpr float kGap = 10;
    if (prizes.empty()) return;
    const float width = step * float(prizes.size());
    add(board_.get(),
        fitWidth(label(title, {.size = "size12", .colour = "color1", .outline = "color_black"}),
                 width - kGap),
        {.at = {left + width / 2, 15}, .anchor = Centre});
    Point at = {left + step / 2, -43};
    for (const auto& [picture, words, aside] : prizes) {
        // showReward calls this for prizes and then for recruits, so prizes_ holds both, in the
        // order in which start lets them leap.
        prizes_.emplace_back(add(board_.get(), picture, {.at = at, .anchor = Centre}));
        Style style = kAmount;
        if (!aside.empty()) style.size = "size16px"; // both have room above the news
        add(board_.get(), fitWidth(label(words, style), step - kGap),
            {.at = at - Point{0, aside.empty() ? 56.0f : 48.0f}, .anchor = Centre});
        style = kAside;
        style.size = "size16px";
        add(board_.get(), fitWidth(label(aside, style), step - kGap),
            {.at = at - Point{0, 66}, .anchor = Centre});
        at.x += step;
    }
}

void FightResult::showField(const FightDuel& report) {
    const bool isFarm = report.type == FightDuel::Farm;
    Node* const good = pictureOf({isFarm ? Reward::Food : Reward::Silver});
    good->setScale(1.3f * good->getScale());
    const char* const yield =
        isFarm ? "ResourceInfoView_AvailableForFood" : "ResourceInfoView_AvailableForSilver";
    // One prize over the full width from -290 to 290, so it stands in the middle.
    showPrizes("WarpathArmyView_WinAward", {{good, text(yield, grouped(report.fieldYield))}},
               -kBetweenHeroes / 2, kBetweenHeroes);
}

void FightResult::showNews(const FightDuel& report) {
    const std::vector<FightNews> news = findNews(report);
    const bool hasPrize = !prizes_.empty();
    constexpr float kHigh = 26;
    const float all = kHigh * float(news.size());
    // With a prize the lines are centred in a strip of 60: two lines make (60 + 52) / 2 = 56, so
    // the first is at -135, the second at -161. Without one they stand on the lowest line and
    // reach up to -126.
    newsEnd_ = kLowest + (hasPrize ? (kForNews + all) / 2 : all);
    if (hasPrize && !news.empty() && recruits_.empty()) // what they cost stands there
        add(board_.get(), panel("hr_line.png", {600, 4}), {.at = {0, kLowest + kForNews}});
    float y = newsEnd_ - kHigh / 2;
    for (const auto& [words, isGrave] : news) {
        Style style = kWords;
        if (isGrave) style.colour = "red_2";
        add(board_.get(), fitWidth(label(words, style), kBetweenHeroes), {.at = {0, y}, .anchor = Centre});
        y -= kHigh;
    }
}

void FightResult::start() {
    AudioManager::shared()->playMusic(stars_ > 0 && !isDefeat_ ? sound::kWin : sound::kFail, false);
    // The headline may have been scaled to fit, so the blow is relative to that scale and returns
    // to it.
    const float size = headline_->getScale(); // it strikes like a seal
    headline_->runAction(
        act::sequence(act::scaleTo(0.1f, 1.25f * size), act::easeOut(act::scaleTo(0.2f, size), 2)));
    // Nothing leaps or shines after a failure or a draw; from here on stars_ is at least 1, which
    // lightStar relies on to stop.
    if (stars_ < 1) return;
    if (!isDefeat_) rays_->runAction(act::fadeIn(0.8f));
    rays_->runAction(act::scenery(act::forever(act::rotateBy(40, 360))));
    for (size_t i = 0; i < prizes_.size(); ++i) { // one after the other leaps at him
        const float size = prizes_[i]->getScale();
        // They start at 0.6, 0.85 and 1.1 seconds, and so on; the index is passed because
        // sparkPrize looks the prize up again.
        prizes_[i]->runAction(act::sequence(
            act::wait(0.6f + 0.25f * float(i)), act::call({this, &FightResult::sparkPrize, int(i)}),
            act::scaleTo(0.08f, 1.35f * size), act::easeOut(act::scaleTo(0.3f, size), 2)));
    }
    hooks::GuideMgr::triggerGuideEvent(lesson::BattleWon);
    schedule({this, &FightResult::lightStar}, 0.5f);
}

void FightResult::lightStar() {
    // Runs every half second and ends itself one step after the last star.
    if (lit_ == stars_) return unschedule({this, &FightResult::lightStar});
    Sprite* star = add(board_.get(), Sprite::create(), {.at = starPlace(lit_) + Point{3, 0}, .z = 1});
    star->runAction(act::animate(Animation::create("star_%d.png", 1, 10, kFrame)));
    ++lit_;
    // The spark follows 0.1 seconds later, well before the next star, so lit_ - 1 is still the
    // star just lit.
    scheduleOnce({this, &FightResult::sparkStar}, 0.1f);
}

void FightResult::sparkStar() {
    spark(starPlace(lit_ - 1) + Point{3, 0});
}

void FightResult::sparkPrize(int prize) {
    constexpr int kGolden = 3;
    spark(prizes_[size_t(prize)]->getPosition());
    const FightDuel& report = fight_->duelData();
    // Only the item found in this battle, only for the attacker, and only from colour 3 on.
    if (found_ && prizes_[size_t(prize)].get() == found_ && hasAttacked(report) &&
        gameWorld()->getModelEquipment()->getEquipmentRaw(report.dropItem).getColor() >= kGolden)
        praisePrize(report.dropItem);
}

void praisePrize(int item) {
    const ModelEquipmentRawData& row = gameWorld()->getModelEquipment()->getEquipmentRaw(item);
    // Only gear has a condition for wearing; the second text stays empty for other items.
    Flourish::show({.picture = TarroShare::getEquipmentImageFile(item),
                    .title = row.getName(),
                    .words = {text("FightView_Prize"),
                              row.isGear() ? TarroShare::getWearCondition(row.getRequireLevel()) : ""},
                    .high = 40});
}

void FightResult::spark(Point place) {
    Particles* sparks = Particles::create("star.plist");
    if (!sparks) return;
    // Without this, finished sparks would pile up on the board.
    sparks->setRemoveWhenFinished(true);
    add(board_.get(), sparks, {.at = place, .z = 1});
}

std::string fightTips(const FightDuel& report, const FightAdvice& advice) {
    // The cause comes from the advice if that has words to say; else one of the general tips.
    if (!advice.getWords().empty()) return advice.getCause();
    return tipFor(report);
}
