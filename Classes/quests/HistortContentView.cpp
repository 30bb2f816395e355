/*
 * Tells the story of a map a line at a time, each touch leading on. A story already marked as
 * finished opens with the rules, and the next touch begins it; a new one begins at once. closeAlls
 * ends it: it takes the window away, brings back the chat strip that init removed, marks the story
 * as finished and tells the rest of the game.
 */
#include "Classes/quests/HistortContentView.h"

#include "Classes/models/GuideProgressMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/TouchPriority.h"

#include <sstream>

using namespace engine;

namespace {

const auto answered = hooks::HistortContentView::open.answer([](int map) {
    constexpr int kOverMap = 10; // z
    ActiveOption::openOver(HistortContentView::create(map), kOverMap);
});

} // namespace

bool HistortContentView::init(int map) {
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Results);
    map_ = map;
    // Maps count from 0, the keys of the file from 1: map 0 reads "1". Progress is kept under the
    // map's own number.
    lines_ = json::list<std::string>(
        json::member(FileHelper::loadJson("historyTxt.json"), convertToString(map + 1)));
    hooks::ChatNodeView::removeChatNode(); // its strip stands where the words do
    notify_.addObserver(LocalMessage::CloseHistory, this, &HistortContentView::closeAlls);
    isRead() ? showRules() : begin();
    return true;
}

void HistortContentView::begin() {
    if (rules_) rules_->removeFromParent();
    rules_ = {};
    // Put off, because begin may run within init, when there is no parent yet and closeAlls would
    // return without doing anything.
    if (lines_.empty()) return scheduleOnce({this, &HistortContentView::closeAlls}, 0);
    words_ = Typewriter::atFoot(this, {.left = 120, .right = 120});
    words_->fadeIn(0.6f);
    words_->write(lines_[0]);
}

bool HistortContentView::isRead() const {
    return GuideProgressMgr::shared()->getIsFinish(convertToString(map_), GuideProgressMgr::Story);
}

void HistortContentView::showRules() {
    constexpr float kWide = 640, kMargin = 26;
    std::vector<Node*> paragraphs;
    std::istringstream rules(text("HistortContentView_Rules"));
    for (std::string rule; std::getline(rules, rule);)
        paragraphs.push_back(
            ui::label(rule, {.size = "size3", .colour = "color4", .box = {kWide - 2 * kMargin, 0}}));
    paragraphs.push_back(ui::label("HistortContentView_ToStory", {.size = "size3", .colour = "yellow_1"}));
    Node* const all = ui::column(paragraphs, 10);
    // The box grows with its text, which wraps at 588, that is 640 less a margin on both sides.
    rules_ = SFscalBoxNode::create({kWide, all->getContentSize().height + 2 * kMargin});
    ui::add(rules_.get(), all, {.from = Centre, .anchor = Centre});
    ui::add(this, rules_.get(), {.at = adapterGetScreenCenter(), .anchor = Centre});
}

void HistortContentView::ccTouchEnded(Touch* touch) {
    const Node* const turnsIt = ui::named("history"); // the map's button, which opens and closes it
    if (isClosing_) return;
    // The button ends only a story that was read before; during the first telling a touch on it
    // leads on like any other.
    if (isRead() && turnsIt && turnsIt->holds(touch)) return closeAlls();
    if (rules_) return begin();
    // When finish returns true the touch is used up, and the story stays at its line.
    if (!words_ || words_->finish()) return;
    if (++line_ < lines_.size()) return words_->write(lines_[line_]);
    isClosing_ = true;
    words_->fadeOut(0.6f, {this, &HistortContentView::closeAlls});
}

void HistortContentView::closeAlls() {
    constexpr int kTold[] = {lesson::FirstStoryTold, lesson::SecondStoryTold, lesson::ThirdStoryTold};
    // Several ways lead here, such as the message and the end of the fading. Only the first finds
    // a parent, so the rest is done once.
    if (!getParent()) return;
    // Copied, since removal may free this window; nothing after it may touch a member.
    const int map = map_;
    removeFromParent();
    hooks::ChatNodeView::addChatNode();
    const std::string story = convertToString(map);
    GuideProgressMgr* const progress = GuideProgressMgr::shared();
    if (!progress->getIsFinish(story, GuideProgressMgr::Story))
        progress->setFinish(story, GuideProgressMgr::Story);
    SFGameSimulator::sendLocal(LocalMessage::HistoryClosed);
    // Only maps 0 to 2 have a lesson to set off.
    if (map >= 0 && size_t(map) < std::size(kTold)) hooks::GuideMgr::triggerGuideEvent(kTold[map]);
}
