/*
 * Shows both sides gathering for a siege battle and lets the player change his formation,
 * encourage himself, fall back in line or leave. init listens for replies, asks for boosts and
 * teams, then builds the bar of the sides and the bar of orders; the teams are asked for again
 * every 15 seconds. Replies land in the world's models, and the update methods read them from
 * there. When the clock runs out, timeEndCallBack takes both bars away, and from then on the view
 * only waits for the battle's report to remove it.
 */
#include "Classes/world/SeigeTeamView.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FieldBars.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/TouchPriority.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "rules/WarRules.h"
#include "rules/battle/FightDuel.h"
#include "rules/battle/Reports.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(BoostAnimView);

namespace {

// Being a constant of the namespace, this is set up as the program starts, which ties open to its
// hook before any screen calls it.
const auto answered = hooks::SeigeTeamView::open.answer(SeigeTeamView::open);

constexpr char kScene[] = "seigeTeamView";
constexpr Size kPlace{226, 0}; // words on it are so wide

// 0 stands for a number that wasn't told, so it gives no words instead of "0 men".
std::string tellMen(int men) { // not every server does
    return men ? text("SeigeTeamView_Men", grouped(men)) : "";
}

// Counting from 1 lets callers use the result as a yes or no as well: showForecast and showPlace
// test it to learn on which side he is.
int placeIn(const std::vector<std::string>& side) { // the player's, from 1; 0 for none
    const auto own = std::ranges::find(side, player()->getNickName());
    return own == side.end() ? 0 : int(own - side.begin()) + 1;
}

} // namespace

void SeigeTeamView::open(int city) {
    // The scene is reused, so an earlier view is cleared out first; otherwise two would stand on
    // top of each other, both listening and asking.
    scenes()->getScene(kScene)->removeAllChildren();
    scenes()->getScene(kScene)->addChild(seigeTeamWithId(city));
    scenes()->coverWith(kScene, SceneOrder::Windows);
}

bool SeigeTeamView::init(int city) {
    if (!Layer::init()) return false;
    constexpr float kEvery = 15; // seconds
    id_ = city;
    setModal(TouchPriority::Buttons);
    hooks::ChatNodeView::addChatNodeByLayer(SceneOrder::OverStrip);
    schedule({this, &SeigeTeamView::time15SecondsUpdateSeigeTeamInfo}, kEvery);

    field_ = screens::create("MultiFightGrouping");
    // The field may be missing. Each later use tests field_, and the bars and orders work without
    // it.
    if (field_) addChild(field_);
    notify_.addObserver(messages.siegeBoosts, this, &SeigeTeamView::updateBoostInfo,         //
                        messages.siegeTeams, this, &SeigeTeamView::updateTeamInfo,           //
                        messages.boostSiege, this, &SeigeTeamView::receive_seige_boost_resp, //
                        messages.leaveSiege, this, &SeigeTeamView::receive_level,            //
                        messages.battleReport, this, &SeigeTeamView::makeWay);
    SFGameSimulator::shared()->sendActionRequest(messages.siegeBoosts, id_);
    SFGameSimulator::shared()->sendActionRequest(messages.siegeTeams, id_);

    initTeamInfo();
    initOrders();
    return true;
}

void SeigeTeamView::onExit() {
    Layer::onExit();
    // Gives back the chat that init moved on top of this view, so that it isn't lost with the
    // scene.
    hooks::ChatNodeView::returnToItsLayer();
}

void SeigeTeamView::initTeamInfo() {
    constexpr const char* kSides[] = {"SeigeTeamView_AttackingSide", "SeigeTeamView_TheDefending"};
    const Style strong{.size = "size2", .colour = "white_1"}, plain{.size = "size2", .colour = "yellow_3"};
    Node* columns[2];
    for (size_t side = 0; side < 2; ++side) {
        names_[side] = label("", strong);
        numbers_[side] = label("", plain);
        men_[side] = label("", plain);
        columns[side] = Node::create();
        add(columns[side], {{label(kSides[side], plain), {.at = {0, 30}, .anchor = Centre}},
                            {names_[side], {.at = {0, 4}, .anchor = Centre}},
                            {line({numbers_[side], men_[side]}, 10), {.at = {0, -24}, .anchor = Centre}}});
    }

    const calendar::Hour now = getGameHour();
    int left = 0; // until the hour strikes
    // One battle gathers at a time. The sum is the time left for that one, provided getSecondsLeft
    // gives 0 for hours that aren't running; two overlapping gatherings would break it.
    for (const calendar::Hours& hours : calendar::siege::kGatherings) left += hours.getSecondsLeft(now);
    CountDownNode* const clock = CountDownNode::countDownNode(
        left, {.size = "size24px"}, {this, &SeigeTeamView::timeEndCallBack}, CountDownNode::Minutes);
    clock->setColor({254, 55, 45});
    forecast_ = label("", {});
    const std::string& name = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(id_).getName();
    Node* const middle = Node::create();
    add(middle,
        {{label(text("SeigeTeamView_XCity", name), strong), {.at = {0, 30}, .anchor = Centre}},
         {line({label("SeigeTeamView_BeginsIn", plain), clock}, 10), {.at = {0, 2}, .anchor = Centre}},
         {forecast_, {.at = {0, -28}, .anchor = Centre}}});
    sides_ = add(this, sidesBar(columns[0], middle, columns[1]), {.z = 10});
}

void SeigeTeamView::initOrders() {
    ahead_ = add(this, BattleAhead::create({this, &SeigeTeamView::showPlace}));
    ahead_->ask(messages.siegeTeams, id_);
    if (Outlook* const duel = ahead_->getOutlook()) {
        duel->setVisible(false); // it is told in words: the field belongs to the armies
        addChild(duel);
        // The outlook may be known later than the team, so its news runs showPlace again to add
        // the chance to the words.
        ahead_->onTold({this, &SeigeTeamView::showPlace});
    }
    place_ = label("", {.size = "size8", .box = kPlace});
    later_ = smallButton("SeigeTeamView_MarchLater", {this, &SeigeTeamView::marchLater});
    Node* const own = Node::create();
    own->setContentSize({230, kOrdersBar});
    later_->setScale(0.75f);
    add(own, {{place_, {.at = {0, 108}, .anchor = UpLeft}}, {later_, {.at = {0, 15}, .anchor = MiddleLeft}}});
    // Both buttons share one method; the bound value tells boost whether gold pays.
    boostBox_ = BoostBox::create({this, &SeigeTeamView::boost, true}, {this, &SeigeTeamView::boost, false});
    orders_ = add(this,
                  ordersBar(own, boostBox_.get(),
                            {button(kGreenButton, "ArmyView_Lineup", {this, &SeigeTeamView::openFormation}),
                             button(kBlueButton, "SeigeTeamView_Quit", {this, &SeigeTeamView::quit})}),
                  {.z = 10});
}

void SeigeTeamView::time15SecondsUpdateSeigeTeamInfo() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.siegeTeams, id_);
}

// Nobody comes any more, and nobody leaves.
void SeigeTeamView::timeEndCallBack() {
    // The bars are only taken off the view, not forgotten: orders_ must stay valid, because
    // keyBackClicked asks it for its parent to learn whether the gathering is still on.
    sides_->removeFromParent();
    orders_->removeFromParent();
    // A question about leaving that is still open goes too, or its yes would send a request to
    // leave after the time for it.
    if (question_) question_->removeFromParent();
    Node* const words = label("SeigeTeamView_FightBegin", {.size = "size3", .outline = "form_title_stroke"});
    add(this, sidesBar(Node::create(), words, Node::create()));
}

// --- what the server says

void SeigeTeamView::updateBoostInfo() {
    const ModelSeigeBoost* own = gameWorld()->getModelSeigeBoost();
    const int attack = own->getAttackAddNum(), defence = own->getDefendAddNuM(),
              wins = own->getLianShengAddNum();
    // The sum is kept for boost, which measures it against kMost before it asks the server.
    boosts_ = attack + defence + wins;
    if (field_) hooks::MultiFightGrouping::updateAndCheckBoost(*field_, player()->getNickName(), boosts_);
    boostBox_->show(attack, defence, wins);
}

void SeigeTeamView::updateTeamInfo() {
    const ModelSeigeTeamInfo* team = gameWorld()->getModelSeigeTeamInfo();
    if (field_) hooks::MultiFightGrouping::updateGrouping(*field_, *team);
    // A negative number means that a legion defends; otherwise it names the garrison whose armies
    // stand in the city.
    const int garrison = team->getDefenderNpcCorpsId();
    const auto count = [](size_t there, size_t most) { return formatString("%d / %d", there, most); };
    names_[0]->setString(team->getAttakerLegionName());
    numbers_[0]->setString(count(team->getAttackerNames().size(), kingdomwar::kRoom));
    if (garrison < 0) {
        names_[1]->setString(team->getDefendLegionName());
        numbers_[1]->setString(count(team->getDefenderNames().size(), kingdomwar::kRoom));
    } else {
        const size_t armies = gameWorld()->getModelWarpath()->getWarpathRaw(garrison).getArmyDatas2().size();
        names_[1]->setString(ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(id_).getNpcCropsName());
        // A garrison is always complete, so its armies give both numbers: 12 armies read "12 /
        // 12", while a legion is counted against kRoom.
        numbers_[1]->setString(count(armies, armies));
    }
    men_[0]->setString(tellMen(team->getAttackerMen()));
    men_[1]->setString(tellMen(team->getDefenderMen()));
    // Both read the same team model and his place in it, so they follow each team reply.
    showForecast();
    showPlace();
}

// How it would go if nobody else came.
void SeigeTeamView::showForecast() {
    constexpr float kForecast = 420; // between both sides
    const ModelSeigeTeamInfo* const team = gameWorld()->getModelSeigeTeamInfo();
    // Below 0 there is no forecast, and the label is emptied so that an old one doesn't stay.
    if (team->getVictories() < 0) return forecast_->setString("");
    // The victories are the attackers', out of ten. With 3 told, an attacker reads 3 and a
    // defender 7; whoever isn't among the attackers gets the defenders' view.
    const int won = placeIn(team->getAttackerNames()) ? team->getVictories() : 10 - team->getVictories();
    forecast_->setString(text("SeigeTeamView_Forecast", won));
    fitWidth(forecast_.get(), kForecast);
    forecast_->setColor(SFFontManager::shared()->getFontColor(chancesColour(won)));
}

// Only those in front know whom they will meet.
void SeigeTeamView::showPlace() {
    const ModelSeigeTeamInfo* const team = gameWorld()->getModelSeigeTeamInfo();
    // Whoever isn't found among the attackers is looked up among the defenders. If he is in
    // neither list, place is 0, no words are made and the button stays hidden.
    const bool isAttacker = placeIn(team->getAttackerNames());
    const auto& side = isAttacker ? team->getAttackerNames() : team->getDefenderNames();
    const int place = placeIn(side), count = int(side.size());
    std::string words = place ? text("SeigeTeamView_Place", place, count) : "";
    // Whoever stands beyond the first kLines is told that he waits behind. Of those in front only
    // an attacker reads about his first duel, against armies[1], and the chance is added once the
    // outlook is known.
    if (place > kingdomwar::kLines) {
        words += " " + text("SeigeTeamView_Behind");
    } else if (const ModelFormation::Battle battle = ahead_->getBattle(); battle && isAttacker) {
        words += " " + text("SeigeTeamView_FirstDuel", battle->armies[1].name);
        if (ahead_->getOutlook()->isKnown())
            words += " " + text("SeigeTeamView_DuelChance", ahead_->getChance());
    }
    // Falling back helps only if somebody stands behind him: third of 5 may wait, fifth of 5 may
    // not.
    const bool mayWait = place && place < count;
    later_->setVisible(mayWait);
    // The words hang from a height of 108. With 72 they end at 36 and leave room for the button
    // centred at 15; without the button they may reach down to 8.
    setWords(place_, words, {kPlace.width, mayWait ? 72.0f : 100.0f});
}

void SeigeTeamView::makeWay(SFActionEvent* event) { // the battle comes by itself
    // Reports of other kinds of battle come through the same message, so the kind is tested before
    // the scene goes.
    if (json::integer(event->getArgument(2)) == reports::Siege) scenes()->removeWith(kScene, true);
}

// --- what the player does

void SeigeTeamView::openFormation() {
    ahead_->openFormation(this);
}

// Whoever joins anew stands behind all others.
void SeigeTeamView::marchLater() {
    marchesLater_.ask({}, messages.joinSiege, id_);
}

// At the limit nothing is sent and nothing paid. Below it canPayBoost must agree first; the new
// values arrive by updateBoostInfo, not here.
void SeigeTeamView::boost(bool byGold) {
    if (boosts_ >= encouragement::kMost) {
        boostBox_->showFull();
        return FlyWordView::showFlyWord("SeigeTeamView_InspiredHighestState");
    }
    if (canPayBoost(byGold)) SFGameSimulator::shared()->sendActionRequest(messages.boostSiege, id_, byGold);
}

// Only asks. The view stays until receive_level hears that the server has let him go.
void SeigeTeamView::quit() {
    SFGameSimulator::shared()->sendActionRequest(messages.leaveSiege, id_);
}

bool SeigeTeamView::keyBackClicked() {
    // After timeEndCallBack the orders have no parent, which marks the end of the gathering. The
    // key then closes the view without leaving the battle; before that it leaves, and asks first
    // if he would lose a place ahead of others.
    const bool isGathering = orders_->getParent(),
               losesPlace = later_->isVisible(); // others stand behind him
    if (isGathering && losesPlace)
        question_ = DialogueView::ask(this, "SeigeTeamView_AskQuit", &SeigeTeamView::quit);
    else if (isGathering)
        quit();
    else
        scenes()->removeWith(kScene, true); // the battle comes all the same
    return true;
}

void SeigeTeamView::receive_seige_boost_resp(SFActionEvent* event) {
    constexpr const char* kResults[] = {"SeigeTeamView_EncouragedFailure", "SeigeTeamView_Attack1",
                                        "SeigeTeamView_Defense1", "SeigeTeamView_WinningStreakEffect"};
    const int result = json::integer(event->getArgument(1)); // from -1 on
    // Results run from -1 to 2 and are moved up by one to index the table: -1 is the failure at 0,
    // and 2 the winning streak at 3. Anything else, or a status other than 0, must not reach the
    // table.
    const bool isKnown = event->getStatus() == 0 && result >= -1 && result < int(std::size(kResults)) - 1;
    FlyWordView::showFlyWord(isKnown ? kResults[result + 1] : "TipMgr_IllegalOpt");
}

void SeigeTeamView::receive_level(SFActionEvent* event) {
    // On a refusal he still belongs to the team, so the view stays open.
    if (event->getStatus() != 0) return FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    scenes()->removeWith(kScene, true);
}

// --- encouragement

bool BoostAnimView::init() {
    const Rect kFirst{{0, 0}, {33, 61}};
    Animation* const shine = Animation::create(0.1f);
    Texture* const strip = textures().load("boostAnim.webp");
    // The whole division shows each picture for two frames: the parts begin at 0, 0, 61, 61, 122,
    // 122, 183 and 183, and eight frames of 0.1 seconds last 0.8. Without the texture no frame is
    // added.
    for (int picture = 0; strip && picture < 8; ++picture) { // each of the four twice
        Rect part = kFirst;
        part.origin.y = kFirst.size.height * float(picture / 2);
        shine->add(Frame::create(strip, part));
    }
    Sprite* const light = Sprite::create();
    addChild(light);
    // The light removes itself once it has played, so nobody needs to keep or clear it; the node
    // that holds it remains.
    light->runAction(act::sequence(act::animate(shine), act::removeSelf()));
    return true;
}
