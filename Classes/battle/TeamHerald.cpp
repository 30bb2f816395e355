/*
 * Keeps the score of a team battle in one line and calls out its events. init builds the line and
 * remembers the battle, whose rosters are read again later; it must run before the rest. announce
 * cries out when the player's own duel begins, and tellOfVictory lowers the counts, redraws the
 * balance and shows who has won. Three passing messages share the screen: news of others, a cry
 * and the ribbon of his own result. The player is known by his name alone.
 */
#include "Classes/battle/TeamHerald.h"

#include "Classes/battle/FightRibbon.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"
#include "engine/scene/layer.h"

using namespace engine;
using namespace ui;

namespace {

constexpr char kOutline[] = "form_title_stroke";
constexpr Size kBalance{110, 10}; // of what both have left
constexpr float kBelow = -592;    // the field: where words hide nobody's name

const std::string& myName() {
    return gameWorld()->getModelPlayerInfo()->getNickName();
}

} // namespace

bool TeamHerald::init(const MultiFightData& battle) {
    constexpr float kWidest = 130, kHeight = 40;
    battle_ = &battle;
    // Somebody who is in neither roster gets 0, and so sees the first side in the colours of his
    // own.
    ownSide_ = std::ranges::count(battle.rosters[1], myName(), &MultiFightArmyInfo::getName) > 0;
    const std::array<Cloth, 2> cloths = battle.getCloths();
    balance_ = Node::create();
    balance_->setContentSize(kBalance);
    std::array<std::vector<Node*>, 2> sides; // each from its flag towards the middle
    for (const size_t side : {0, 1}) {
        all_[side] = left_[side] = int(battle.rosters[side].size());
        counts_[side] = label(formatString("%d/%d", all_[side], all_[side]),
                              {.font = "font2", .size = "size3", .outline = kOutline});
        Label* const name = label(battle.names[side], {.colour = "yellow_1", .outline = kOutline});
        sides[side] = {
            Sprite::createWithFrame(dyed(side == 0 ? "flagBlue.png" : "flagRed.png", cloths[side])),
            fitWidth(name, kWidest), counts_[side].get()};
    }
    std::vector<Node*> cells = sides[0];
    cells.push_back(balance_.get());
    // Backwards, so that the line is a mirror: flag, name, count, balance, count, name, flag.
    cells.insert(cells.end(), sides[1].rbegin(), sides[1].rend());
    Node* const words = line(cells, 8);
    // 24 wider than the words and begun 12 to the left of them, at -8 against 4, which leaves 12
    // free at either end.
    SFScale9Sprite* const ground = panel("bg1.webp", {words->getContentSize().width + 24, kHeight});
    ground->setOpacity(170);
    add(this, ground, {.at = {-8, 4}, .anchor = UpLeft, .z = -1});
    add(this, words, {.at = {4, 4 - kHeight / 2}, .anchor = MiddleLeft});
    // Last, because it writes into the labels and the balance made above.
    count();
    return true;
}

// He has won as often as he may, and marches home.
bool TeamHerald::isRelieved(int side, const std::string& name) const {
    const Roster& roster = battle_->rosters[size_t(side)];
    const auto army = std::ranges::find(roster, name, &MultiFightArmyInfo::getName);
    return army != roster.end() && army->wins == army->getMaxWinNum();
}

// Who has kept the larger part of his armies is ahead.
void TeamHerald::count() {
    constexpr Colour kOwn{96, 190, 70}, kFoes{190, 60, 44};
    std::array<float, 2> part;
    for (const size_t side : {0, 1}) {
        counts_[side]->setString(formatString("%d/%d", left_[side], all_[side]));
        // Shares are compared and not numbers: 3 left of 4 against 6 of 12 is 0.75 against 0.5.
        // The 1 keeps an empty roster from dividing by zero.
        part[side] = float(left_[side]) / float(std::max(1, all_[side]));
    }
    // In the same example 0.75 / 1.25 of 110 gives the first side 66 and leaves 44 to the other.
    // The 0.01 is for the case that nobody is left on either side.
    const float middle = kBalance.width * part[0] / std::max(0.01f, part[0] + part[1]);
    balance_->removeAllChildren();
    add(balance_.get(), ColourLayer::create(ownSide_ ? kFoes : kOwn, 255, {middle, kBalance.height}));
    add(balance_.get(),
        ColourLayer::create(ownSide_ ? kOwn : kFoes, 255, {kBalance.width - middle, kBalance.height}),
        {.at = {middle, 0}});
}

void TeamHerald::announce(const FightDuel& duel) {
    for (const size_t side : {0, 1}) {
        if (duel.armies[side].name == myName()) cry(text("TeamHerald_YouMeet", duel.armies[1 - side].name));
    }
}

void TeamHerald::tellOfVictory(const FightDuel& duel, int winner) {
    constexpr float kWidest = 400;
    const FightArmy &victor = duel.armies[size_t(winner)], &loser = duel.armies[size_t(1 - winner)];
    // One victory can cost both sides an army: the loser's falls, and the victor's goes home if
    // that was its last permitted win. From 5 against 5 it then stands 4 against 4. Neither count
    // sinks below 0.
    left_[size_t(1 - winner)] = std::max(0, left_[size_t(1 - winner)] - 1);
    if (isRelieved(winner, victor.name)) left_[size_t(winner)] = std::max(0, left_[size_t(winner)] - 1);
    count();
    for (const size_t side : {0, 1}) {
        if (duel.armies[side].name == myName()) showMoment(duel, side, int(side) == winner);
    }

    if (news_) news_->removeFromParent();
    // The count above is up to date even so; only the line is left out. A cry stands for about 2.6
    // seconds, and the older news has gone already.
    if (cry_) return; // his own battle is more to him
    Node* const words =
        fitWidth(label(text("TeamHerald_Beats", victor.name, loser.name),
                       {.colour = winner == ownSide_ ? "green" : "red_1", .outline = kOutline}),
                 kWidest);
    // The bounding box takes the scale into account, which matters if fitWidth has made long names
    // smaller.
    const Size size = words->getBoundingBox().size;
    SFScale9Sprite* const ground = panel("bg1.webp", {size.width + 24, size.height + 12});
    // Lets the words fade together with their ground; otherwise they would stay bright until both
    // are removed.
    ground->setCascadeOpacity(true);
    add(ground, words, {.from = Centre, .anchor = Centre});
    ground->runAction(act::sequence(act::wait(4), act::fadeOut(0.5f), act::removeSelf()));
    // Only x is taken from the screen's centre, turned into this node's own coordinates; the
    // height is fixed relative to this node.
    add(this, ground, {.at = {toLocal(adapterGetScreenCenter()).x, kBelow}, .anchor = Centre});
    news_ = ground;
}

// What he has waited for, in the middle of the field, with whoever leads his army.
void TeamHerald::showMoment(const FightDuel& duel, size_t own, bool hasWon) {
    constexpr float kSeconds = 1.7f, kWidest = 520;
    constexpr Point kOfRibbon{0, FightRibbon::kHigh / 2};
    // His result replaces the cry that began the duel and any ribbon still showing. This comes
    // before the search for a leader, so both go even when no ribbon follows.
    if (cry_) cry_->removeFromParent();
    if (moment_) moment_->removeFromParent();
    const auto& troops = duel.armies[own].troops;
    // The first troop that has a place on the field; without one there is nobody to show.
    const auto leader = std::ranges::find_if(troops, [](const auto& troop) { return troop.fid >= 0; });
    if (leader == troops.end()) return;
    Node* const words = Node::create();
    words->setCascadeOpacity(true);
    add(words,
        fitWidth(label(text(hasWon ? "TeamHerald_YouBeat" : "TeamHerald_BeatsYou", duel.armies[1 - own].name),
                       {.font = "font2",
                        .size = "size16",
                        .colour = hasWon ? "gold" : "red_1",
                        .outline = kOutline}),
                 kWidest),
        {.at = kOfRibbon, .anchor = Centre});
    // The offset given to the words is taken off the ribbon's position. The z of 2 puts it above
    // cry and news.
    moment_ =
        add(this, FightRibbon::create(leader->gid, own == 0, duel.getCloths()[own], words, kSeconds, 340),
            {.at = toLocal(adapterGetScreenCenter()) - kOfRibbon, .z = 2});
}

// Large, below the field, until something more important happens to him.
void TeamHerald::cry(const std::string& words) {
    // Both stand in the same spot. The references are weak because these nodes remove themselves
    // when their actions end, so each has to be tested before use.
    for (const Weak<Node>& other : {cry_, news_}) {
        if (other) other->removeFromParent();
    }
    Label* const said = label(words, {.font = "font2", .size = "size16", .colour = "gold"});
    const Size size = said->getContentSize();
    SFScale9Sprite* const one = panel("bg1.webp", {size.width + 48, size.height + 18});
    one->setCascadeOpacity(true);
    add(one, said, {.from = Centre, .anchor = Centre});
    one->setScale(1.4f);
    // Begins at 1.4 times its size and settles to 1, slowing down towards the end.
    one->runAction(act::sequence(act::easeOut(act::scaleTo(0.18f, 1), 2), act::wait(2), act::fadeOut(0.4f),
                                 act::removeSelf()));
    add(this, one, {.at = {toLocal(adapterGetScreenCenter()).x, kBelow}, .anchor = Centre, .z = 1});
    cry_ = one;
}
