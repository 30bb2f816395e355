#include "Classes/world/SeigeTeamView.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/TouchPriority.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "rules/WarRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(BoostAnimView);

namespace {

const auto answered = hooks::SeigeTeamView::open.answer(SeigeTeamView::open);

constexpr char kScene[] = "seigeTeamView";
constexpr int kOver = 120;

SFSceneMgr* scenes() {
    return SFGameSimulator::shared()->getSceneMgr();
}

const ModelPlayerInfo* player() {
    return gameWorld()->getModelPlayerInfo();
}

int merit() {
    return encouragement::getMerit(player()->getLevel());
}

} // namespace

void SeigeTeamView::open(int city) {
    scenes()->getScene(kScene)->removeAllChildren();
    scenes()->getScene(kScene)->addChild(seigeTeamWithId(city));
    scenes()->coverWith(kScene, kOver);
}

bool SeigeTeamView::init(int city) {
    if (!Layer::init()) return false;
    constexpr float kEvery = 15; // seconds
    id_ = city;
    setModal(TouchPriority::Buttons);
    hooks::ChatNodeView::setIsTouchPriority(TouchPriority::ChatStrip);
    hooks::ChatNodeView::addChatNodeByLayer(kOver + 1);
    schedule({this, &SeigeTeamView::time15SecondsUpdateSeigeTeamInfo}, kEvery);

    // They must be there to hear the answers.
    gameWorld()->getModelSeigeBoost();
    gameWorld()->getModelSeigeTeamInfo();
    field_ = screens::create("MultiFightGrouping");
    if (field_) addChild(field_);
    notify_.addObserver(messages.siegeBoosts, this, &SeigeTeamView::updateBoostInfo,         //
                        messages.siegeTeams, this, &SeigeTeamView::updateTeamInfo,           //
                        messages.boostSiege, this, &SeigeTeamView::receive_seige_boost_resp, //
                        messages.leaveSiege, this, &SeigeTeamView::receive_level,            //
                        messages.battleReport, this, &SeigeTeamView::makeWay);
    SFGameSimulator::shared()->sendActionRequest(messages.siegeBoosts, id_);
    SFGameSimulator::shared()->sendActionRequest(messages.siegeTeams, id_);

    const Point corner = adapterGetdScnVisibleOrigin();
    boostBox_ =
        add(this,
            BoostBox::create(BoostBox::kBelow, {this, &SeigeTeamView::boostForGold},
                             {this, &SeigeTeamView::boostForMerit}),
            {.at = corner + Point{20, adapterGetVisibleSize().height - 20 - BoostBox::kBelow.size.height},
             .z = 10});
    initTeamInfo();
    quit_ = add(this, button(kBlueButton, "SeigeTeamView_Quit", {this, &SeigeTeamView::quit}),
                {.at = corner + Point{adapterGetVisibleSize().width - 20, 20}, .anchor = DownRight, .z = 10});
    return true;
}

SeigeTeamView::~SeigeTeamView() {
    hooks::ChatNodeView::setIsTouchPriority(TouchPriority::Buttons);
    hooks::ChatNodeView::returnToItsLayer();
}

void SeigeTeamView::initTeamInfo() {
    constexpr Size kBox{560, 130}; // fits between the encouragement and what the chat says
    constexpr float kTitles = 104, kNames = 68, kNumbers = 32;
    constexpr const char* kSides[] = {"SeigeTeamView_AttackingSide", "SeigeTeamView_TheDefending"};
    teamBox_ = add(this, Node::create(),
                   {.at = adapterGetScreenCenter() + Point{-kBox.width / 2, -kBox.height / 2 + 10}, .z = 10});
    teamBox_->setContentSize(kBox);
    add(teamBox_.get(), panel("seige_box.png", kBox), {.anchor = DownLeft});
    const Style strong{.size = "size2", .colour = "white_1"}, plain{.size = "size2", .colour = "yellow_3"};
    for (size_t side = 0; side < 2; ++side) {
        const float x = side ? kBox.width - 130 : 130;
        names_[side] = label("", strong);
        numbers_[side] = label("", plain);
        add(teamBox_.get(), {{label(kSides[side], plain), {{x, kTitles}}},
                             {names_[side], {{x, kNames}}},
                             {numbers_[side], {{x, kNumbers}}}});
    }
    const std::string& name = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(id_).getName();
    add(teamBox_.get(), label(text("SeigeTeamView_XCity", name), strong), {.at = {kBox.width / 2, kTitles}});

    const calendar::Hour now = getGameHour();
    int left = 0; // until the hour strikes
    for (const calendar::Hours& hours : calendar::siege::kGatherings) left += hours.getSecondsLeft(now);
    CountDownNode* const clock = CountDownNode::countDownNode(
        left, {.size = "size24px"}, {this, &SeigeTeamView::timeEndCallBack}, CountDownNode::Minutes);
    clock->setColor({254, 55, 45});
    add(teamBox_.get(), clock, {.at = {kBox.width / 2, (kNames + kNumbers) / 2}, .anchor = Centre});
}

void SeigeTeamView::time15SecondsUpdateSeigeTeamInfo() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.siegeTeams, id_);
}

// Nobody comes any more, and nobody leaves.
void SeigeTeamView::timeEndCallBack() {
    for (Node* const part : std::initializer_list<Node*>{boostBox_.get(), teamBox_.get(), quit_.get()})
        part->removeFromParent();
    add(this, label("SeigeTeamView_FightBegin", {.size = "size3", .outline = "form_title_stroke"}),
        {.at = adapterGetScreenCenter(), .z = 10});
}

// --- what the server says

void SeigeTeamView::updateBoostInfo() {
    const ModelSeigeBoost* own = gameWorld()->getModelSeigeBoost();
    const int attack = own->getAttackAddNum(), defence = own->getDefendAddNuM(),
              wins = own->getLianShengAddNum();
    boosts_ = attack + defence + wins;
    if (field_) hooks::MultiFightGrouping::updateAndCheckBoost(*field_, player()->getNickName(), boosts_);
    boostBox_->show(attack, defence, wins, wins / encouragement::kForAWin);
}

void SeigeTeamView::updateTeamInfo() {
    const ModelSeigeTeamInfo* team = gameWorld()->getModelSeigeTeamInfo();
    if (field_) hooks::MultiFightGrouping::updateGrouping(*field_, *team);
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
        numbers_[1]->setString(count(armies, armies));
    }
}

void SeigeTeamView::makeWay(SFActionEvent* event) { // the battle comes by itself
    constexpr int kSiege = 300;
    if (json::integer(event->getArgument(2)) == kSiege) scenes()->removeWith(kScene, true);
}

// --- what the player does

bool SeigeTeamView::isBoostFull() {
    if (boosts_ < encouragement::kMost) return false;
    boostBox_->showFull();
    FlyWordView::showFlyWord("SeigeTeamView_InspiredHighestState");
    return true;
}

void SeigeTeamView::boostForGold() {
    if (isBoostFull()) return;
    if (player()->getGold() < encouragement::kGold) return refuseForGold("SeigeTeamView_GoldShortage");
    SFGameSimulator::shared()->sendActionRequest(messages.boostSiege, id_, true);
}

void SeigeTeamView::boostForMerit() {
    if (isBoostFull()) return;
    if (player()->getJunGond() < merit())
        return FlyWordView::showFlyWord("SeigeTeamView_MilitaryMedalsInsufficient");
    SFGameSimulator::shared()->sendActionRequest(messages.boostSiege, id_, false);
}

void SeigeTeamView::quit() {
    SFGameSimulator::shared()->sendActionRequest(messages.leaveSiege, id_);
}

bool SeigeTeamView::keyBackClicked() {
    const bool isGathering = quit_->getParent();
    if (isGathering)
        quit();
    else
        scenes()->removeWith(kScene, true); // the battle comes all the same
    return true;
}

void SeigeTeamView::receive_seige_boost_resp(SFActionEvent* event) {
    constexpr const char* kResults[] = {"SeigeTeamView_EncouragedFailure", "SeigeTeamView_Attack1",
                                        "SeigeTeamView_Defense1", "SeigeTeamView_WinningStreakEffect"};
    const int result = json::integer(event->getArgument(1)); // from -1 on
    const bool isKnown = event->getStatus() == 0 && result >= -1 && result < int(std::size(kResults)) - 1;
    FlyWordView::showFlyWord(isKnown ? kResults[result + 1] : "TipMgr_IllegalOpt");
}

void SeigeTeamView::receive_level(SFActionEvent* event) {
    if (event->getStatus() != 0) return FlyWordView::showFlyWord("TipMgr_IllegalOpt");
    scenes()->removeWith(kScene, true);
}

// --- encouragement

bool BoostAnimView::init() {
    const Rect kFirst{{0, 0}, {33, 61}};
    Animation* const shine = Animation::create(0.1f);
    Texture* const strip = textures().load("boostAnim.webp");
    for (int picture = 0; strip && picture < 8; ++picture) { // each of the four twice
        Rect part = kFirst;
        part.origin.y = kFirst.size.height * float(picture / 2);
        shine->add(Frame::create(strip, part));
    }
    Sprite* const light = Sprite::create();
    addChild(light);
    light->runAction(act::sequence(act::animate(shine), act::removeSelf()));
    return true;
}
