/*
 * Builds the card of one war event and keeps its changing words up to date. init() sets up the
 * picture, the title, the time and the description; the view then adds what depends on the moment,
 * such as the button and the animation. showTime() can be called again and again, but it also
 * writes to the line of news, so a caller with news of its own has to set it afterwards.
 */
#include "Classes/kingdomwar/LargeActivitiesCell.h"

#include "Classes/models/GameHour.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFFontManager.h"
#include "engine/actions/action.h"

using namespace engine;
using namespace ui;

namespace {

// setTarget() takes an entry by the number of the offer, so the order has to follow
// WarEvent::Offer. For Nothing it returns before it looks here.
constexpr const char* kOffers[] = {"", "ActiveView_InsideQuick", "KindomFightApplyListView_BaoMing",
                                   "TaxView_Levy"};

// Builds the key of a text: a name "x" and the part "time" give LargeActivitiesView_x_time. The
// parts go in letter by letter, so they have to stay spelt as the keys are.
std::string wordsOf(const WarEvent& event, const char* part) {
    return text(formatString("LargeActivitiesView_%s_%s", event.name, part));
}

std::string dayOf(const WarEvent& event) { // the next one: "(tomorrow)"
    const int days = getDaysUntil(event);
    // With the event 3 days away and 8 days needed, a lord with 5 days gets the words for a first
    // time, one with 8 the usual ones. Today and tomorrow are named as such for both.
    if (days > 1 && getLord().days < event.entry.days) return text("LargeActivitiesView_FirstInDays", days);
    return days == 0   ? text("LargeActivitiesView_Today")
           : days == 1 ? text("LargeActivitiesView_Tomorrow")
                       : text("LargeActivitiesView_InDays", days);
}

std::string conditionOf(const WarEvent& event) { // that keeps him out; "" for none
    const events::Lord lord = getLord();
    switch (event.entry.getObstacle(lord)) {
    case events::LowLevel:
        // The events are compared by address, which works because getWarEvent() hands out a
        // reference to the same object for an id.
        return text(&event == &getWarEvent(WarCard::kKingdomWar) ? "LargeActivitiesView_MenFromLevel"
                                                                 : "LargeActivitiesView_FromLevel",
                    event.entry.level);
    case events::YoungServer:
        // Names the day and what is left until then: with 8 days needed and 5 passed, 8 and 3.
        return text("LargeActivitiesView_FromDay", event.entry.days, int(event.entry.days - lord.days));
    case events::NoKingdom: return text("LegionListNode_JoinNational");
    case events::Nothing: break;
    }
    return "";
}

constexpr float kPicture = 174, kText = 320; // where they begin

} // namespace

bool LargeActivitiesCell::init(SFGrideTableView* grid, int index, int id) {
    if (!TouchableCellBase::init()) return false;
    id_ = id;
    const GridTableViewMargin& margin = grid->getMargin();
    // The cell fills its whole place in the grid, while its ground leaves out the gap to the next
    // card.
    const Size size{margin.cell.width - margin.gap.width, margin.cell.height - margin.gap.height};
    setContentSize(margin.cell);
    setAnchor(0.5f, 0.5f);
    setIndex(index);
    // LargeActivitiesView::showTimes() recognises the card of the sieges by this tag.
    setTag(id);

    const WarEvent& event = getWarEvent(id);
    picture_ = CCSpriteEx::getCCSpriteEx(formatString("activity_%d.webp", id));
    picture_->setScale(0.75f);
    add(this, {{rowGround(size, index), {.from = Centre}},
               {picture_, {.at = {kPicture, 0}, .from = MiddleLeft, .tag = id}},
               {helpButton(event.help), {.at = {-50, -50}, .from = UpRight}}});
    time_ = label("", {.size = "size8", .colour = "yellow_2"});
    news_ = add(this, label("", {.size = "size8", .colour = "green", .box = {380, 0}}),
                {.at = {kText, 50}, .anchor = MiddleLeft});
    // Both labels have to exist by now, since this writes to time_ and news_.
    showTime();
    add(this,
        column({label(wordsOf(event, "titile"), {.font = "font4", .size = "size10", .colour = "color1"}),
                time_,
                label(wordsOf(event, "contenxt1") + wordsOf(event, "contenxt2") + wordsOf(event, "contenxt3"),
                      {.size = "size8", .colour = "yellow_2", .box = {480, 0}})},
               10),
        {.at = {kText, -26}, .from = UpLeft});
    return true;
}

void LargeActivitiesCell::showTime() {
    const WarEvent& event = getWarEvent(id_);
    constexpr float kWidth = 480; // as wide as the words below
    time_->setString(wordsOf(event, "time") + " " + dayOf(event));
    fitWidth(time_.get(), kWidth);
    const std::string condition = conditionOf(event);
    // No condition empties the line and turns it green. The colour stays for news that is set
    // later.
    setNews(condition);
    news_->setColor(SFFontManager::shared()->getFontColor(condition.empty() ? "green" : "red_1"));
}

// Meant for one call per card, as each call adds another button.
void LargeActivitiesCell::setTarget(const Callback& clicked, WarEvent::Offer offer, bool isClosed) {
    if (offer == WarEvent::Nothing) return;
    SFMenuItemImage* const way =
        add(this, button(kGreenButton, kOffers[offer], clicked),
            {.at = {-20, 16}, .from = DownRight, .anchor = DownRight, .tag = id_ + 1000});
    giveName(way, formatString("event %d", id_));
    setLook(way, kGreenButton, !isClosed);
}

// The button is made at the first call and afterwards only shown or hidden. It stands where
// setTarget() puts its own, so it may be open only on a card without an offer.
void LargeActivitiesCell::setWayToLegions(bool isOpen) {
    if (!legions_)
        legions_ = add(
            this, button(kGreenButton, "SeigeCityForm_Legions", {this, &LargeActivitiesCell::openLegions}),
            {.at = {-20, 16}, .from = DownRight, .anchor = DownRight});
    legions_->setVisible(isOpen);
}

void LargeActivitiesCell::openLegions() {
    ActiveOption::openLegion();
}

void LargeActivitiesCell::setTargetCCSprite(const Callback& clicked) {
    picture_->setSelectorWithTarget(clicked);
}

void LargeActivitiesCell::playNowAnimation() {
    constexpr float kBelowFaces = -50;
    Sprite* const now =
        add(this, picture("now_bg.png"), {.at = {kPicture, kBelowFaces}, .from = MiddleLeft, .z = 1});
    now->setScale(0.62f);
    // 13 pictures at 24 a second: one round takes a little over half a second.
    now->runAction(act::loop(Animation::create("now_%d.png", 1, 13, 1.0f / 24)));
}
