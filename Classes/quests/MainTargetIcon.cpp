/*
 * Shows on a card what the player had best do next, and does it when pressed. News of many kinds
 * and a timer call show, which chooses between the reward of a finished quest, something more
 * worthwhile than the target, and the target itself. The choice is left in instead_ for open to
 * run; when that is empty, a press claims the target's reward or opens the mission window. Beside
 * the card stands a list of other worthwhile things, which gives way to the choice of steps.
 * hasNews_ remembers whether there is anything to show, so that stepBack can hide it all while
 * somebody speaks and bring it back.
 */
#include "Classes/quests/MainTargetIcon.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/MainTargetMgr.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/OfficialDataManager.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/MissionView.h"
#include "Classes/quests/QuestRow.h"
#include "Classes/quests/Speaker.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TextConstant.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFFontManager.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/Calendar.h"

#include <algorithm>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(MainTargetIcon);

namespace {

constexpr int kGrown = 20; // the level from which on he has more than one thing to choose from

// Who has to do it, and may need a rest.
constexpr struct {
    std::string_view kind; // of the target
    ModelCD::Type rest;
    const char* words;
} kWorkers[] = {
    {"level", ModelCD::Build, "MainTargetIcon_Builders"},
    {"building", ModelCD::Build, "MainTargetIcon_Builders"},
    {"strengthen", ModelCD::Enhance, "MainTargetIcon_Smiths"},
    {"hero", ModelCD::HardTrain, "MainTargetIcon_Masters"},
};

std::string findRest(std::string_view kind) {
    const auto* const row = std::ranges::find(kWorkers, kind, [](const auto& row) { return row.kind; });
    // A kind that isn't in the table needs no workers and counts as rested, so the answer is "".
    const int rest = row == std::end(kWorkers) ? 0 : CDInfoUtil::getRest(row->rest);
    return rest ? text(row->words, CDInfoUtil::inMinutes(rest)) : "";
}

// What a building's next level lacks.
std::string findLackOf(const ModelBuild& building) {
    // These limits come before the silver, since silver wouldn't lift them. A building at level 7
    // is told of a hall of level 8.
    switch (getLimit(building)) {
    case Limit::Hall: return text("MainTargetIcon_Hall", building.getLv() + 1);
    case Limit::Campaign: return text("MainTargetIcon_Campaign");
    default: break;
    }
    // A cost of 500 with 320 in hand lacks 180; with enough in hand the difference is zero or less
    // and nothing is said.
    const int missing = building.getCostSilver() - gameWorld()->getModelPlayerInfo()->getSilver();
    return missing > 0 ? text("MainTargetIcon_Silver", missing) : "";
}

// Why it can't be done now; "" when it can.
std::string findLack(const ModelMainTargetRawData& target) {
    // The first lack found is the one told, so the order of the checks counts: what the place
    // itself needs, then orders, then rests, then what belongs to one kind.
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    if (player->getPlayerId() < 1) return ""; // nothing is known of him yet
    const ComonTag::First first = ComonTag::findWhatComesFirst(target.getOpenType(), target.getOpenId());
    if (first.isCampaign) return text("MainTargetIcon_Campaign");
    if (first.hall) return text("MainTargetIcon_Hall", first.hall);
    // The kind is the first word of the condition, "attack" for "attack 20", or all of it where
    // there is no space.
    const std::string &condition = target.getCondition(), kind = condition.substr(0, condition.find(' '));
    if ((kind == "army" || kind == "attack") && player->getJunLing() < 1) return text("MainTargetIcon_Order");
    if (const std::string rest = findRest(kind); !rest.empty()) return rest;
    if (kind == "level" || kind == "building")
        return findLackOf(gameWorld()->getModelMainCastle()->getBuilding(target.getOpenId()));
    if (kind == "legion" && gameWorld()->getModelLegion()->getLegionModelData() != -1)
        return text("MainTargetIcon_Answer");
    if (kind == "science" && findStudy() < 0) return text("MainTargetIcon_Merit");
    const auto& offices = OfficialDataManager::shared()->getOfficialDataArray();
    // The rows are indexed by office level. At level 3 next is 4: row 3, the present office, tells
    // whether a mine may be held, and row 4 how much prestige the next one asks for. The highest
    // office has no next row, so nothing is missing there.
    const size_t next = size_t(player->getOfficeLevel()) + 1;
    const bool hasNoMine =
        kind == "mine" && next <= offices.size() && !offices[next - 1].getCanOccupySilverMineNum();
    // A target of a mine is held up by the office only while the present one allows no mine at
    // all.
    if (kind == "office" || hasNoMine) {
        const int missing =
            next < offices.size() ? offices[next].getRequireWeiWang() - player->getWieWang() : 0;
        if (missing > 0) return text("MainTargetIcon_Prestige", missing);
    }
    return "";
}

} // namespace

bool MainTargetIcon::init() {
    constexpr Style kLine{.font = "font1", .size = "size13px"};
    SFMenuItemImage* const ground = button({"margetBg.png"}, {this, &MainTargetIcon::open});
    setContentSize(ground->getContentSize());
    shine_ = add(this, picture("marget1.png"), {.from = Centre, .anchor = Centre});
    card_ = add(this, ground, {.from = Centre});
    giveName(ground, "target");
    others_ = add(this, WorthwhileList::create(), {.at = {-4, 8}, .from = DownRight, .anchor = UpRight});
    choice_ = add(this, StepChoice::create({this, &MainTargetIcon::makeRoom}),
                  {.at = {-4 - StepChoice::kWidth, 8}, .from = DownRight});
    condition_ = add(ground, label("", kLine), {.at = {24, 19}, .from = MiddleLeft, .anchor = MiddleLeft});
    reward_ = add(ground, label("", kLine), {.at = {24, -17}, .from = MiddleLeft, .anchor = MiddleLeft});
    add(ground, picture("main_target_girl.png"), {.at = {-10, 0}, .from = DownRight, .anchor = DownRight});
    // Stays hidden until show has found something to tell.
    setVisible(false);
    // show draws on all of these models. What isn't observed here shows up only with the next tick
    // of the timer.
    notify_.addObserver({messages.target, messages.quests, messages.cooldownChanged, messages.taxes,
                         messages.arena, messages.trainings, messages.onlineChest, messages.conscription,
                         messages.campaignMap, messages.foodMarket, messages.farms, messages.legion,
                         messages.sciences, messages.formations, messages.formationChanged, messages.heroes},
                        this, &MainTargetIcon::show);
    for (const char* const means : {"jl", "sl", "jg", "ww", "lv", "gs", "fd", "sn"})
        notify_.attention(formatString(".playerInfo.%s", means), this, &MainTargetIcon::show);
    attention::lessonChanged.observe({this, &MainTargetIcon::dim});
    Speaker::cameOrWent.observe({this, &MainTargetIcon::stepBack});
    return true;
}

void MainTargetIcon::onEnter() {
    Node::onEnter();
    // Entering anew ends the telling of idle things, so the rule of once a day holds again.
    tellsOfIdle_ = false;
    dim();
    constexpr float kSeconds = 10; // rests end without a word
    refresh();
    askWhatIsWorthwhile();
    schedule({this, &MainTargetIcon::show}, kSeconds);
}

void MainTargetIcon::dim() {
    // Done by opacity, since show sets the visibility by reasons of its own; neither undoes the
    // other.
    shine_->setOpacity(attention::isOnLesson ? 0 : 255); // only that shines of which the lesson speaks
}

void MainTargetIcon::stepBack() {
    setVisible(hasNews_ && !Speaker::isAnybodyThere());
}

void MainTargetIcon::show() {
    const ModelMainTarget* const target = gameWorld()->getModelMainTarget();
    // Before the first news there is no target to look up a row for.
    if (target->isNew()) return;
    const bool isReached = target->getTargetState() != 0, hasTarget = !target->isFinishAll(),
               isGrown = gameWorld()->getModelPlayerInfo()->getLevel() >= kGrown;
    const ModelMainTargetRawData& row = MainTargetMgr::shared()->getMainTargetRawDataByKey(target->getId());
    const auto [condition, reward] = TextConstant::getTextBySpaceSign(row.getName());
    const std::string lack = isReached ? "" : findLack(row);
    const bool mustWait = hasTarget && !lack.empty();
    Others others = findWorthwhile();
    // Below level 20, while the target can be done, only idle things and places may compete with
    // it. Entries of a time go as well, so the list beside the card stays empty then.
    if (!mustWait && !isGrown)
        std::erase_if(others, [](const Worthwhile& other) {
            return other.means != Worthwhile::Idle && other.means != Worthwhile::Place;
        });
    // Cleared on each run, or a press could still do what older news proposed.
    instead_ = nullptr;
    // A reached target goes before a quest's reward, so quests are asked only when there is none
    // to collect; 0 means that none waits.
    const int quest = isReached && hasTarget ? 0 : gameWorld()->getModelMainQuest()->findReward();
    // The end stands for no choice. The list must not change between here and the erase below, or
    // the iterator would no longer hold.
    const auto instead = hasTarget && !isReached && !quest ? findInstead(others, mustWait) : others.cend();
    if (quest) {
        const ModelMainQuestRawData& done = MainQuestRawDataMgr::shared()->getMainQuestRawData(quest);
        write(done.getName(), text("MainTargetIcon_Done", done.getRewardSilver()), "mainTargetCompleted");
        instead_ = [this, quest] { collectQuest(quest); };
    } else if (instead != others.cend()) {
        write(instead->title, instead->gain, "mainTarget");
        instead_ = instead->open;
        // Erased last, as the lines above still read through the iterator. Taking it out keeps the
        // same thing from standing both on the card and in the list.
        others.erase(instead);
    } else {
        write(condition,
              isReached      ? text("MainTargetIcon_Collect", reward)
              : lack.empty() ? text("MainTargetIcon_Reward", reward)
                             : lack,
              isReached ? "mainTargetCompleted" : "mainTarget");
    }
    // Below level 20 the list keeps only entries of a time, and those only while nothing takes the
    // target's place. Together with the filter above, he sees them just when the target must wait.
    if (!isGrown) // but he hears when to look again
        std::erase_if(others,
                      [&](const Worthwhile& other) { return instead_ || other.means != Worthwhile::Time; });
    others_->show(others);
    choice_->look();
    hasNews_ = hasTarget || quest || !others.empty() || choice_->hasChoice();
    stepBack();
    // The list may stay without the card, when the targets are all done and no quest waits.
    card_->setVisible(hasTarget || quest);
    shine_->setVisible((isReached && hasTarget) || quest);
    // show runs again and again; without this the loops would pile up on the same sprite.
    shine_->stopAllActions();
    if (isReached || quest) shine_->runAction(act::loop(Animation::create("marget%d.png", 1, 6, 0.1f)));
}

// What matters more than the target, or can be done while that must wait.
auto MainTargetIcon::findInstead(const Others& others, bool mustWait) -> Others::const_iterator {
    // An entry that only tells a time can't be acted on now, so it never takes the card. Among the
    // others the first in the list wins.
    const auto best =
        std::ranges::find_if(others, [](const Worthwhile& other) { return other.means != Worthwhile::Time; });
    const bool comesFirst =
        best != others.end() && (best->means == Worthwhile::Hunger || best->means == Worthwhile::Place);
    // A target that must wait gives way to whatever was found, if anything; one that can be done
    // yields only to hunger or a place.
    if (best == others.end() || mustWait || comesFirst) return best;
    const auto idle = std::ranges::find(others, Worthwhile::Idle, &Worthwhile::means);
    // mayTellOfIdle comes last because asking it uses up the day: it must not be called unless
    // there is something idle to tell of.
    return idle != others.end() && mayTellOfIdle() ? idle : others.end();
}

// Once a day, until he goes there or leaves the castle.
bool MainTargetIcon::mayTellOfIdle() {
    const int today = int(gameWorld()->getModelGameInfo()->getCurrentServerTime() / calendar::kDay);
    const std::string key = gameWorld()->getModelPlayerInfo()->settingKey("IDLE_TOLD");
    // The first call of a day stores the day and sets the flag. The next run of show finds today
    // stored, but the flag keeps the telling on. Once open or onEnter clears the flag, the answer
    // is no until the day changes.
    if (!tellsOfIdle_ && settings().getInt(key) == today) return false;
    settings().setInt(key, today);
    return tellsOfIdle_ = true;
}

void MainTargetIcon::makeRoom() {
    others_->setVisible(!choice_->hasChoice());
    // Can only turn the news on; whether there is none left is for show to decide.
    hasNews_ |= choice_->hasChoice();
    stepBack();
}

void MainTargetIcon::write(const std::string& first, const std::string& second, const char* colour) {
    constexpr float kRoom = 152; // beside the girl
    // Compared before the loop overwrites the line. Only the first line counts: when just the
    // second changes, such as the minutes of a rest, a press still leads to the same thing.
    const bool leadsElsewhere = condition_->getString() != first;
    if (leadsElsewhere) touches().surprise(card_);
    for (const auto& [line, words] : {std::pair(condition_, first), std::pair(reward_, second)}) {
        line->setString(words);
        line->setColor(SFFontManager::shared()->getFontColor(colour));
        // Fitted after the text is set, since the width depends on it.
        fitWidth(line, kRoom);
    }
}

void MainTargetIcon::open() {
    // A press ends the telling of idle things for today, whatever the card shows.
    tellsOfIdle_ = false;
    // Run from a copy, because show may clear or replace instead_ while the function is still at
    // work.
    if (const auto open = instead_) return open(); // it may change meanwhile
    const ModelMainTarget* const target = gameWorld()->getModelMainTarget();
    // With nothing to collect the press leads to the targets' tab instead of sending a claim.
    if (!target->countRewards()) return MissionView::open(MissionView::MainTargets);
    claim_.ask({this, &MainTargetIcon::refresh}, messages.claimTarget, target->getId());
}

void MainTargetIcon::refresh() {
    SFGameSimulator::shared()->sendActionRequest(messages.target);
}

void MainTargetIcon::receiveReward(SFActionEvent* event) {
    if (event->getStatus() == 0)
        return FlyWordView::playScoreAnimation({{Reward::Silver, json::integer(event->getArgument(1))}});
    showRefusal(event->getAnswer(messages.claimTarget),
                {{answers::Claim::NotYet, "MainTargetView_NotFinishTarget"}});
    // Only a refusal asks for the target anew, as the card was then drawn from a state that the
    // server doesn't share.
    refresh();
}

// --- the reward of a quest

void MainTargetIcon::collectQuest(int quest) {
    draw_.ask({this, &MainTargetIcon::refreshQuests}, messages.claimQuest, quest);
}

void MainTargetIcon::refreshQuests() {
    SFGameSimulator::shared()->sendActionRequest(messages.quests);
}

void MainTargetIcon::receiveQuestReward(SFActionEvent* event) {
    if (event->getStatus() == 0) {
        // The answer names the quest, and its rewards come from the quest's row.
        const int quest = json::integer(event->getArgument(1));
        FlyWordView::playScoreAnimation(rewardsOf(MainQuestRawDataMgr::shared()->getMainQuestRawData(quest)));
    } else {
        showRefusal(event->getAnswer(messages.claimQuest), {});
    }
    // Asked for after a gain and after a refusal alike: until the list changes, show goes on
    // offering the same quest.
    refreshQuests();
}
