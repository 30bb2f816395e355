/*
 * Shows quests as rows with their rewards and a button or a seal, and keeps the list steady while
 * the player collects. show() merges the new quests with those in sight through keepPlaces() and
 * builds the rows anew only if something has changed. The button's tag is the quest's id, by which
 * find() and getButton() go from one to the other. Rewards come in through gain(), are summed in
 * gains_ and shown together, after a harvest or a short wait.
 */
#include "Classes/quests/QuestRow.h"

#include "Classes/models/ModelMainQuest.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/RewardPictures.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

struct Look { // of a state
    const char* picture;
    ButtonLook button;
    const char* caption;
    const char *title, *words; // colours
};
// Indexed by the state of a quest, so the order must be that of its enum. The last look, for what
// is done, has no button, as such a row gets a seal.
constexpr Look kLooks[] = {
    {"active_gift_green.jpg", kGreenButton, "mainTaskView_Tofinish_Btn", "yellow_1", "yellow_2"},
    {"active_gift_purple.jpg", kBlueButton, "DailyTaskView_ReceiveAwards", "color_questcomplete",
     "color_questcomplete"},
    {"active_gift_disable.jpg",
     {},
     "OfficialView_CollecSuccessAndReceive",
     "yellow_1",
     "color_questcomplete1"},
};

Node* rewardsIn(const std::vector<Reward>& rewards, const Look& look) {
    constexpr float kIcon = 34;
    std::vector<Node*> parts{label("mainTaskView_reward", {.size = "size2", .colour = look.title})};
    for (const Reward& reward : rewards) {
        // rewardsOf() names silver and gold even where a quest brings none; such a kind is left
        // out here.
        if (!reward.amount) continue;
        Sprite* const icon = pictureOf(reward);
        icon->setScale(kIcon / icon->getContentSize().width);
        parts.insert(parts.end(), {icon, label(grouped(reward.amount), {.colour = look.words})});
    }
    return line(parts, 8);
}

// What is done has a seal where others have a button.
Node* sealOf(const Look& look) {
    return line({picture("done.png"), label(look.caption, {.font = "font3", .colour = look.words})}, 8);
}

} // namespace

std::vector<Reward> rewardsOf(const ModelMainQuestRawData& quest) {
    return {{Reward::Silver, quest.getRewardSilver()}, {Reward::Gold, quest.getRewardGlod()}};
}

// Adds up by kind alone and keeps the order in which the kinds first came: 300 silver and 5 gold,
// with 200 silver more, become 500 silver and 5 gold.
void gather(std::vector<Reward>& all, const std::vector<Reward>& more) {
    for (const Reward& reward : more) {
        const auto same = std::ranges::find(all, reward.kind, &Reward::kind);
        if (same == all.end())
            all.push_back(reward);
        else
            same->amount += reward.amount;
    }
}

void addSign(Node* chest, const std::string& name) {
    constexpr float kSize = 44;
    if (name.empty()) return;
    Sprite* const sign = add(chest, picture(name), {.at = {-14, 14}, .from = DownRight, .anchor = Centre});
    sign->setScale(kSize / sign->getContentSize().width);
}

bool QuestRow::init(Size size, int index, const Quest& quest, const Callback& pressed) {
    constexpr float kText = 124, kRight = 20, kButton = 170, kHead = -29;
    const Look& look = kLooks[quest.state];
    setContentSize(size);
    setAnchor(0.5f, 0.5f);
    Sprite* const image = picture(look.picture);
    image->setScale(0.9f);
    if (quest.state != Quest::Done) addSign(image, quest.sign);
    Node* const rewards = rewardsIn(quest.rewards, look);
    // In a row 880 wide this is 736. The title shares it with the rewards on the same line and
    // shrinks to fit, while the words below wrap at 566 to leave the button free.
    const float room = size.width - kText - kRight;
    Label* const title = label(quest.title, {.font = "font3", .colour = look.title});
    add(this, {
                  {rowGround({size.width - 10, size.height - 2}, index), {.from = Centre}},
                  {image, {.at = {18, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                  {rewards, {.at = {-kRight, kHead}, .from = UpRight, .anchor = MiddleRight}},
                  {fitWidth(title, room - rewards->getContentSize().width - 10),
                   {.at = {kText, kHead}, .from = UpLeft, .anchor = MiddleLeft}},
                  {label(quest.words, {.size = "size2", .colour = look.words, .box = {room - kButton, 0}}),
                   {.at = {kText, -50}, .from = UpLeft, .anchor = UpLeft}},
              });
    if (quest.state == Quest::Done) {
        add(this, sealOf(look), {.at = {-kRight - 74, 40}, .from = DownRight, .anchor = Centre});
        return true;
    }
    SFMenuItemImage* const go = button(look.button, look.caption, pressed);
    if (quest.state == Quest::Reached) giveName(go, "collect quest");
    add(this, go, {.at = {-kRight, 10}, .from = DownRight, .anchor = DownRight, .tag = quest.id});
    return true;
}

bool QuestList::init(const Callback& pressed, ReplyId collected) {
    pressed_ = pressed;
    collected_ = collected;
    constexpr Size kView{880, 544}, kRow{880, 124}; // the last one in sight is cut: there may be more
    return SFGrideTableView::init(kView, {.cell = kRow});
}

void QuestList::show(std::vector<Quest> quests) {
    quests = keepPlaces(std::move(quests));
    // Without a change the rows stay as they are, with their buttons and effects.
    if (quests == quests_) return;
    quests_ = std::move(quests);
    removeAll();
    Grids rows;
    for (const Quest& quest : quests_)
        rows.push_back(QuestRow::create(getMargin().cell, int(rows.size()), quest, pressed_));
    addGrids(rows);
    for (size_t i = 0; i < quests_.size(); ++i) {
        if (quests_[i].state == Quest::Reached)
            repeat(rows[i]->getChildByTag<MenuItem>(quests_[i].id), {collected_});
    }
    // Only the first quest that can be collected shines.
    const auto reached = std::ranges::find(quests_, Quest::Reached, &Quest::state) - quests_.begin();
    if (size_t(reached) < quests_.size())
        rows[size_t(reached)]
            ->getChildByTag<SFMenuItemImage>(quests_[size_t(reached)].id)
            ->showBtnEffect(SFMenuItemImage::Light);
}

// Whoever collects one after the other doesn't want to be led away by the next tap: as long as he is here,
// what he has collected stays where it was, and what comes instead stands below it.
std::vector<Quest> QuestList::keepPlaces(std::vector<Quest> quests) {
    // Say A is reached and B below it still open, and the new list is B, C. A has gone, so it
    // counts as paid and stays as done; B keeps its place after it; C goes in behind the last paid
    // or reached one. The result is A, C, B.
    std::vector<Quest> kept;
    size_t news = 0; // their place
    for (Quest quest : quests_) {
        const auto now = std::ranges::find(quests, quest.id, &Quest::id);
        const bool isThere = now != quests.end();
        // This needs the old state, so it must come before the quest is overwritten below. A quest
        // that vanishes without having been reached is dropped.
        if (quest.state == Quest::Reached && (!isThere || now->state == Quest::Done)) paid_.insert(quest.id);
        if (isThere) {
            quest = *now;
            quests.erase(now);
        } else if (paid_.contains(quest.id)) {
            quest.state = Quest::Done;
        } else {
            continue;
        }
        kept.push_back(quest);
        if (quest.state == Quest::Reached || paid_.contains(quest.id)) news = kept.size();
    }
    kept.insert(kept.begin() + std::ptrdiff_t(news), quests.begin(), quests.end());
    return kept;
}

// The pointer leads into quests_ and holds only until show() replaces them or onExit() clears
// them.
const Quest* QuestList::find(const Node* button) const {
    const auto quest = std::ranges::find(quests_, button->getTag(), &Quest::id);
    return quest == quests_.end() ? nullptr : &*quest;
}

Node* QuestList::getButton(int quest) const {
    // Rows and quests_ share their order, so the place in one serves for the other.
    const auto row = std::ranges::find(quests_, quest, &Quest::id) - quests_.begin();
    return size_t(row) < quests_.size() ? getGrids()[size_t(row)]->getChildByTag(quest) : nullptr;
}

const Quest* QuestList::getHarvest() {
    const auto next = std::ranges::find(quests_, Quest::Reached, &Quest::state);
    // Ending the harvest clears isHarvesting_, so with nothing left the next line gives null and
    // never touches the end of the list.
    if (next == quests_.end()) endHarvest();
    return isHarvesting_ ? &*next : nullptr;
}

void QuestList::endHarvest() {
    // Only the call that really ends a harvest shows the gains; another one does nothing.
    if (std::exchange(isHarvesting_, false)) showGainsSoon();
}

void QuestList::gain(const std::vector<Reward>& rewards) {
    gather(gains_, rewards);
    if (!isHarvesting_) showGainsSoon();
}

void QuestList::showGainsSoon() {
    constexpr float kNextAnswer = 0.3f; // seconds; by then the next quest can be read, too
    // Every new gain starts the wait afresh: rewards that come at 0 and 0.2 seconds are shown as
    // one sum at 0.5.
    unschedule({this, &QuestList::showGains});
    if (!gains_.empty()) scheduleOnce({this, &QuestList::showGains}, kNextAnswer);
}

void QuestList::showGains() {
    // Emptied in the same step, so that no gain is shown twice.
    FlyWordView::playScoreAnimation(std::exchange(gains_, {}));
}

void QuestList::onExit() {
    SFGrideTableView::onExit();
    paid_.clear();
    // With nothing to keep, keepPlaces() then takes the new list just as it comes.
    quests_.clear(); // next time they stand in a new order
    // Whatever still waits for its moment is shown at once, or leaving early would hide it.
    if (!gains_.empty()) showGains();
}
