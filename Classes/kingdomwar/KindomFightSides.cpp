/*
 * Draws what stands over the battlefield: the two sides with their morale and anger, the clocks,
 * and the duel with its score and champions. init builds the nodes once, and show fills them from
 * the war's model, so it has to run again whenever that model changes. Side 0 attacks and stands
 * on the left, side 1 defends, and the same number indexes the nodes, the model and the tags.
 * refusalOf holds the rules for volunteering, both for the call on the portrait and for the click.
 */
#include "Classes/kingdomwar/KindomFightSides.h"

#include "Classes/kingdomwar/KindomTeamInfoModelData.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FieldBars.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/FormationQuestion.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "rules/WarRules.h"

using namespace engine;
using namespace ui;

namespace {

// The side is added to it, so 25 is the attacker's portrait and 26 the defender's.
constexpr int kPortrait = 25; // tags, from here on
constexpr Colour kCaption{253, 197, 129}, kValue{255, 251, 204}, kTitle{255, 203, 78}, kClock{255, 84, 0};

KindomTeamInfoModelData* war() {
    return gameWorld()->getKindomTeamInfoModelData();
}

Label* words(const Text& words, Colour colour, const char* size = "size1") {
    Label* const made = label(words, {.size = size, .outline = "form_title_stroke"});
    made->setColor(colour);
    return made;
}

CountDownNode* countDown(const char* size) {
    CountDownNode* const clock = CountDownNode::countDownNode(
        0, {.size = size, .outline = "form_title_stroke"}, {}, CountDownNode::Minutes);
    clock->setColor(kClock);
    return clock;
}

void setTime(CountDownNode* clock, int64_t time) { // without one left it isn't shown
    const int64_t left = time - gameWorld()->getModelGameInfo()->getCurShowServerTime();
    // Held between zero and one day, which also keeps the number within an int. A time 90 seconds
    // ahead gives 90; one that has passed gives 0, and the clock is hidden.
    clock->setSecond(int(std::clamp<int64_t>(left, 0, calendar::kDay)));
    clock->setVisible(left > 0);
}

// Why the player can't fight the next duel for this side; "" when he can.
const char* refusalOf(int side) {
    // The order matters, since the first reason that applies is the one the player reads. The end
    // of the duels goes before all that concerns him, and his being a fighter at all before the
    // question of which side is his.
    if (war()->getSingleBattleNum() < 0) return "KindomFight_DuelEnd";
    if (!war()->isFighter()) return "KindomFightView_singleBattleTips3";
    if (war()->getOwnSide() != side) return "KindomFightView_singleBattleTips4";
    // The champion is known by his nickname alone, so this holds as soon as the model carries the
    // player's own name for that side.
    if (war()->getSide(side).duellist == gameWorld()->getModelPlayerInfo()->getNickName())
        return "KindomFightView_baomingSuccessTips";
    if (war()->getDoneSingleBattle() == 1) return "KindomFightView_doneSingleBattleTips";
    return "";
}

} // namespace

bool KindomFightSides::init() {
    initDuel();
    initBattle();
    notify_.addObserver(messages.volunteer, this, &KindomFightSides::receiveVolunteer);
    return true;
}

void KindomFightSides::initDuel() {
    Node* const field = add(this, Node::create(), {adapterGetScreenCenter()});
    duel_ = words("", {0, 255, 0});
    duelClock_ = countDown("size1");
    score_ = words("", {255, 234, 0}, "size30px");
    // The field behind it is full of people.
    add(field, {{panel("seige_box.png", {420, 152}), {.at = {0, 18}, .anchor = Centre}},
                {line({duel_.get(), duelClock_.get()}, 10), {.at = {0, 74}, .anchor = Centre}},
                {score_.get(), {{0, 16}}}});
    for (const int side : {0, 1}) {
        const float x = side ? 110 : -110;
        Side& own = sides_[side];
        own.portrait = add(field, button({""}, {this, &KindomFightSides::clickDuellist, side}),
                           {.at = {x, 20}, .tag = kPortrait + side});
        giveName(own.portrait, formatString("champion %d", side));
        own.duellist = add(field, words("", kValue, "size20px"), {.at = {x, -36}, .anchor = Centre});
        // The call to volunteer lies over the portrait, and showDuellist shows it only while
        // refusalOf has nothing against the player.
        own.call = add(field, panel("bg1.webp", {84, 26}), {.at = {x, -10}, .anchor = Centre});
        add(own.call.get(), words("KindomFight_Volunteer", {0, 255, 0}, "size20px"),
            {.from = Centre, .anchor = Centre});
    }
}

void KindomFightSides::initBattle() {
    constexpr const char* kSides[] = {"kindomfight_AttackSide", "kindomfight_DefendSide"};
    battleClock_ = countDown("size35px");
    Node *const middle = Node::create(), *columns[2];
    add(middle, {{words("kindomFight_ThreeKindom", kTitle, "size24px"), {.at = {0, 22}, .anchor = Centre}},
                 {battleClock_, {.at = {0, -18}, .anchor = Centre}}});
    for (const int side : {0, 1}) {
        Side& own = sides_[side];
        // Makes one line of caption and value, and keeps the value's label in the given member for
        // show. It reads columns[side] when it is called, so the column must be created before the
        // first row.
        const auto row = [&](const char* caption, Ref<Label>& value, float y) {
            value = words("", kValue, "size2");
            add(columns[side], line({words(caption, kCaption, "size2"), value}, 8),
                {.at = {0, y}, .anchor = Centre});
        };
        columns[side] = Node::create();
        row(kSides[side], own.kingdom, 28);
        row("kindomfight_QishiValue", own.morale, 0);
        row("kindomfight_AngerValue", own.anger, -28);
    }
    add(this, sidesBar(columns[0], middle, columns[1]));
    choice_ =
        add(this, panel("seige_box.png", {370, 50}),
            {.at = adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width - 10, kOrdersBar + 56},
             .anchor = DownRight});
    saveData_ =
        add(choice_, SFCheckBox::checkBox("kindomfight_saveData"), {.from = Centre, .anchor = Centre});
}

// Someone who only watches always counts as saving, whatever the box says, because the choice is
// hidden from him. A fighter gets what he has ticked.
bool KindomFightSides::isSavingData() const {
    return !war()->isFighter() || saveData_->getIsSelected();
}

void KindomFightSides::show() {
    const KindomTeamInfoModelData* const now = war();
    choice_->setVisible(now->isFighter());
    for (const int side : {0, 1}) {
        const KindomTeamInfoModelData::Side there = now->getSide(side);
        const Side& own = sides_[side];
        // The figures are the armies present and the room for them, so 3 armies read as "(3/"
        // followed by kRoom.
        own.kingdom->setString(formatString("%s (%d/%d)", TarroShare::getKingdomName(there.kingdom),
                                            there.armies, kingdomwar::kRoom));
        own.morale->setString(text("KindomFight_MomentumInspirationDescription", there.morale,
                                   kingdomwar::getMoraleBonus(there.morale)));
        own.anger->setString(text("KindomFight_WrathDescription", there.anger,
                                  kingdomwar::getAngerBonus1(there.anger),
                                  kingdomwar::getAngerBonus2(there.anger)));
        showDuellist(side);
    }
    score_->setString(formatString("%d : %d", now->getAttackScore(), now->getDefendScore()));

    const int duel = now->getSingleBattleNum();
    // Duels count from 0 in the model and from 1 on the screen: 0 is shown as duel 1. A negative
    // number means that they are over.
    duel_->setString(duel < 0 ? text("KindomFight_DuelEnd") : text("KindomFight_NthDuelCountdown", duel + 1));
    // A time of 0 has always passed, so setTime hides the clock once the duels are over.
    setTime(duelClock_, duel < 0 ? 0 : now->getSingleBattleTime());
    setTime(battleClock_, now->getMultiBattleTime());
}

// --- duels

// Each side keeps its own a secret from the other one.
void KindomFightSides::showDuellist(int side) {
    constexpr const char* kNobody[] = {"kindomfight_singlebattle_left.png",
                                       "kindomfight_singlebattle_right.png"};
    constexpr float kWidth = 74, kNameWidth = 170;
    const KindomTeamInfoModelData::Side there = war()->getSide(side);
    const Side& own = sides_[side];
    const bool isOwn = war()->getOwnSide() == side;
    // Kept in a variable because the look below takes a bare pointer into it, which must stay
    // valid during the call.
    const std::string face = TarroShare::getGeneralHeadImage(there.portrait);
    setLook(own.portrait, {isOwn && there.portrait > 0 ? face.c_str() : kNobody[side]});
    // Scaled after the picture is set, so that each one ends up 74 wide: a picture of 148 gets a
    // scale of 0.5.
    own.portrait->setScale(kWidth / own.portrait->getContentSize().width);
    own.duellist->setString(isOwn ? there.duellist : text("KindomFight_Unknown"));
    fitWidth(own.duellist, kNameWidth);
    // refusalOf gives "" when nothing stands in the way. Its first character is then zero, and the
    // call is shown.
    own.call->setVisible(!*refusalOf(side));
}

// The rules are checked again at the click, so a portrait without the call still answers with the
// reason. The formation is asked about last, just before the request goes out.
void KindomFightSides::clickDuellist(int side) {
    if (const char* const why = refusalOf(side); *why) return FlyWordView::showFlyWord(why);
    if (isFormationReady(getParent())) volunteer_.ask({}, messages.volunteer);
}

void KindomFightSides::receiveVolunteer(SFActionEvent* event) {
    // A negative status and a positive one are both refusals, but with different words. In neither
    // case is the model touched.
    if (event->getStatus() != 0)
        return FlyWordView::showFlyWord(event->getStatus() < 0 ? "Common_IllegalOperate"
                                                               : "KindomFightView_singlebattleTips2");
    FlyWordView::showFlyWord("KindomFightView_singlebattleTips1");
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const bool isAttacker = war()->getOwnSide() == 0;
    // The player's own name and portrait go into the model at once, under the keys of his side,
    // instead of waiting for news from the server. show then draws him as champion, and refusalOf,
    // finding his nickname there, takes the call away.
    Json::Value duellist;
    duellist[isAttacker ? "apn" : "dpn"] = player->getNickName();
    duellist[isAttacker ? "aph" : "dph"] = player->getHeadId();
    war()->load(duellist);
    show();
}
