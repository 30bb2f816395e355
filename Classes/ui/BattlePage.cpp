/*
 * Lays out the page that offers a battle: the land with both sides on it, boards for facts,
 * forecast and gain, and the conditions. addBattle creates the BattleAhead that the caller then
 * asks; its answers come back through meet, which adds the enemy lord once, and through countMen,
 * which lays the conditions anew when the number of missing men changes. Most places are centres
 * on a form of fixed size, so boards and what lies on them are reckoned from the same constants.
 */
#include "Classes/ui/BattlePage.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Vista.h"
#include "rules/battle/FightDuel.h"

#include <utility>

using namespace engine;
using namespace ui;

namespace {

constexpr float kFront = 150; // of the land, where the men stand
constexpr Size kView{512, 286}, kFacts{260, 122}, kGain{780, 68};
constexpr Size kConditions{320, 72}, kMoreConditions{320, 88};
constexpr Point kViewAt{564, 337}, kFactsAt{170, 419}, kForecastAt{170, 273}, kGainAt{430, 152},
    kConditionsAt{504, 110}; // its upper edge

} // namespace

bool BattlePage::init(int land, Node* sight, Node* window) {
    setContentSize(kForm);
    window_ = window;
    add(this, Vista::create(kView, land, sight, kFront), {kViewAt});
    return true;
}

void BattlePage::showFacts(const std::vector<Node*>& lines) {
    // Lines may be 236 wide, which leaves 12 free on each side of the board; the column starts at
    // 170 - 118 = 52.
    for (Node* const line : lines) fitWidth(line, kFacts.width - 24);
    add(this, {{panel("scale2.png", kFacts), {kFactsAt}},
               {column(lines, 3), {.at = kFactsAt - Point{kFacts.width / 2 - 12, 0}, .anchor = MiddleLeft}}});
}

void BattlePage::showGain(const std::vector<Node*>& things) {
    constexpr float kMargin = 20, kHelp = 126;
    add(this, {{panel("scale2.png", kGain), {kGainAt}},
               {fitWidth(line(things, 14), kGain.width - 2 * kMargin - kHelp),
                startingAt(kGainAt.x - kGain.width / 2 + kMargin, kGainAt.y)}});
}

void BattlePage::showConditions(const std::vector<Node*>& lines) {
    for (Node* const line : lines) fitWidth(line, kConditions.width - 20);
    conditions_ = column(lines, 4);
    layConditions();
}

void BattlePage::layConditions() {
    std::vector<Node*> parts;
    if (conditions_) {
        // The lines are kept for the next layout, so they are taken out of the old board before
        // that goes.
        conditions_->removeFromParent(false);
        parts.push_back(conditions_.get());
    }
    if (missing_ > 0) parts.push_back(createCall());
    if (board_) board_->removeFromParent();
    if (parts.empty()) return;
    constexpr float kMargin = 12;
    Node* const all = column(parts, 4);
    const float high = all->getContentSize().height + kMargin;
    const Size size = high > kConditions.height ? kMoreConditions : kConditions;
    // The larger board is tried first, and only then is the content shrunk. Content 70 high needs
    // 82 and fits the board of 88 unscaled; at 95 it is scaled to 76 / 95 = 0.8.
    all->setScale(std::min(1.0f, (size.height - kMargin) / all->getContentSize().height));
    board_ = panel("choujiang_scale.webp", size);
    add(board_.get(), all, {.at = {10, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    add(this, board_.get(), {.at = kConditionsAt, .anchor = UpCentre});
}

// With gaps in his ranks he reads it before the attack, and fills them by a tap there.
Node* BattlePage::createCall() {
    Label* const words = label(text("BattlePage_Gaps", missing_), {.size = "size8", .colour = "red_2"});
    MenuItem* const call = MenuItem::create({this, &BattlePage::callMen});
    // Without a size of its own the item would not cover its words, and the tap would miss.
    call->setContentSize(words->getContentSize());
    add(call, words, {.from = Centre, .anchor = Centre});
    giveName(call, "call men");
    return call;
}

void BattlePage::countMen() {
    // BattleAhead calls this only after its outlook has spoken, so there is an outlook here even
    // though getOutlook can return null.
    const int64_t missing = battle_->getOutlook()->countMissing();
    // The outlook speaks after each reckoning; the board is rebuilt only if the number differs
    // from the last one.
    if (std::exchange(missing_, missing) != missing) layConditions();
}

void BattlePage::callMen() {
    ActiveOption::openOver("MarchingMenView", SceneOrder::OverWindows);
}

void BattlePage::showInstead(const Text& words) {
    // Place and size are those of the forecast, so this is for a page on which addBattle does not
    // put one.
    add(this,
        {{panel("scale2.png", Outlook::kBoard), {kForecastAt}},
         {label(words, {.box = {Outlook::kBoard.width - 30, 0}}), {.at = kForecastAt, .anchor = Centre}}});
}

BattleAhead* BattlePage::addBattle(const Callback& heard) {
    constexpr float kFace = 36, kMargin = 14;
    const Point corner = kViewAt + Point{kView.width / 2, kView.height / 2};
    heard_ = heard;
    // The page listens first and passes the news on to the caller from meet, so that the lord is
    // in place by then.
    battle_ = add(this, BattleAhead::create({this, &BattlePage::meet}));
    battle_->onTold({this, &BattlePage::countMen});
    // The men get the lowest 150 points of the view, the same strip that init reserves in the
    // Vista.
    FoeKinds* const men = FoeKinds::create({kView.width - 2 * kMargin, kFront}, false);
    battle_->showIn(men);
    Node* const help = battle_->createHelp(window_);
    help->setScale(0.8f);
    add(this, {{men, {.at = kViewAt - Point{0, kView.height / 2 - 5}, .anchor = DownCentre}},
               {battle_->createLine(kFace), {.at = corner - Point{kMargin, kMargin}, .anchor = UpRight}},
               {help, {kGainAt + Point{310, 0}}}});
    // Without an outlook there is no forecast, and its place stays empty.
    if (Node* const forecast = battle_->createForecast()) add(this, forecast, {kForecastAt});
    return battle_.get();
}

// Face to face with their lord.
void BattlePage::meet() {
    constexpr float kFace = 76, kMargin = 18, kName = 24;
    // kViewAt is the centre of the view, so this is its upper left corner, moved inwards: 564 -
    // 218 + 18 = 364 and 337 + 105 - 18 = 424. The name lies 50 lower, right under the portrait.
    const Point face = kViewAt +
                       Point{(kFace - kView.width) / 2 + kMargin, (kView.height - kFace) / 2 - kMargin},
                name = face - Point{0, (kFace + kName) / 2};
    // Each answer leads here, but the lord is drawn only with the first one that yields a battle;
    // lord_ remembers that.
    if (const ModelFormation::Battle& battle = battle_->getBattle(); battle && !lord_) {
        const FightArmy& foe = battle->armies[1];
        lord_ = picture(TarroShare::getGeneralHeadImage(foe.headId));
        // Scaled by width, so a picture 152 wide is halved; the lower bound of 1 avoids a division
        // by zero.
        lord_->setScale(kFace / std::max(1.0f, lord_->getContentSize().width));
        add(this,
            {{lord_.get(), {face}},
             {panel("choujiang_scale.webp", {kFace + 20, kName}), {name}},
             {fitWidth(label(foe.name, {.size = "size16px", .colour = "yellow_2"}), kFace + 12), {name}}});
        if (foe.manner != Manner::None) {
            // The number of the manner is part of the text's key, so a new manner needs a text of
            // its own.
            const std::string manner = formatString("BattlePage_Manner%d", int(foe.manner));
            Label* const words = label(manner.c_str(), {.size = "size16px"});
            const Size board{words->getContentSize().width + 16, kName};
            const Point corner = face + Point{kFace / 2 + 16, kFace / 2};
            add(this, {{panel("choujiang_scale.webp", board), {.at = corner, .anchor = UpLeft}},
                       {words, {.at = corner + Point{8, -kName / 2}, .anchor = MiddleLeft}}});
        }
    }
    // The caller hears of each answer, even if there is no battle yet or the lord already stands
    // there.
    heard_();
}
