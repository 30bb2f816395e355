/*
 * Fetches a list in parts and shows it as a scrolling table in which one row can be chosen. load()
 * starts a fetch, each answer reaches updateList, and Fetch::receive decides whether the rows can
 * be shown or more must come first. Then the rows are built anew, choose() looks for the earlier
 * choice among them, and showChosen() lets the derived page follow. A pull at the end of the list
 * asks for the next part.
 */
#include "Classes/social/LegionPage.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"

using namespace engine;
using namespace ui;

namespace {

constexpr size_t kPage = 50; // rows in an answer
constexpr Size kRow{924, 70}, kGap{8, 5}, kView{kRow.width, 6 * kRow.height};
constexpr float kBottom = 104;

} // namespace

// --- a row

bool LegionRow::init(int id, SFGrideTableView* list, int row) {
    if (!TouchableCellBase::init()) return false;
    id_ = id;
    list_ = list;
    setIndex(row);
    setContentSize(list->getMargin().cell);
    return true;
}

Callback LegionRow::linkTo(const std::string& lord) {
    // fill() also goes by lord_: once it is set, the tapped columns of this row are drawn as name
    // buttons instead of small ones.
    lord_ = lord;
    return {this, &LegionRow::openProfile};
}

void LegionRow::openProfile() {
    if (profile_ && getIsEnabled()) profile_->open(lord_);
}

void LegionRow::visit() {
    // The content is made when the row is first drawn unhidden, which spares the work for rows
    // nobody scrolls to. The exchange empties list_, so later frames don't add it again.
    if (list_ && !isHidden()) fill(*std::exchange(list_, nullptr));
    TouchableCellBase::visit();
}

void LegionRow::fill(const SFGrideTableView& list) {
    add(this, rowGround({kRow.width - kGap.width, kRow.height - kGap.height}, getIndex(), isOwn()),
        {.from = Centre, .anchor = Centre});
    int place = 0;
    for (const Column& column : getColumns()) {
        fill(column, list.getColumnPosByCol(place), list.getColumnWidth(place) - 24);
        ++place;
    }
}

void LegionRow::fill(const Column& column, Point middle, float room) {
    const auto& [words, colour, tapped, sign, digits, part, note] = column;
    // A long one is made smaller, and cut where it couldn't be read any more.
    const Text shown = TarroShare::subString(words.shown, int(2 * room)).front();
    const Style style{.colour = colour};
    if (tapped) {
        MenuItem* const button =
            lord_.empty() ? smallButton(shown, tapped, room) : nameButton(shown, tapped, room, style);
        return void(add(this, button, {.at = middle, .anchor = Centre}));
    }
    Label* const caption = label(shown, style);
    const float left = middle.x - room / 2;
    if (!sign.empty()) { // all signs stand below one another
        const float width = add(this, picture(sign), startingAt(left, middle.y))->getContentSize().width + 10;
        const float up = note.empty() ? 0 : 13;
        add(this, fitWidth(caption, room - width), startingAt(left + width, middle.y + up));
        if (!note.empty())
            add(this, fitWidth(label(note, {.size = "size16px", .colour = "green"}), room - width),
                startingAt(left + width, middle.y - up));
    } else if (digits > 0) {
        // digits is a width, not a count. Numbers end at the same right edge while their block
        // stays centred: with a room of 100 and digits of 60 that edge is 30 right of the middle.
        add(this, fitWidth(caption, room),
            {.at = {middle.x + std::min(room, digits) / 2, middle.y}, .anchor = MiddleRight});
    } else {
        constexpr Point kOver{0, 10}, kBelow{0, -14};
        // A negative part means no bar; 0 still draws an empty one.
        if (part >= 0) addBar(part, middle + kBelow, room);
        add(this, fitWidth(caption, room), {.at = part < 0 ? middle : middle + kOver, .anchor = Centre});
    }
}

void LegionRow::addBar(float part, Point middle, float width) {
    constexpr float kHeight = 14;
    Node* const trough = picture("pbar_1_b.png");
    ProgressBar* const bar = ProgressBar::create(picture("pbar_1_p.png"));
    bar->setPercentage(100 * part);
    const Size own = trough->getContentSize();
    for (Node* const one : {trough, static_cast<Node*>(bar)}) {
        one->setScale(width / own.width, kHeight / own.height);
        add(this, one, {.at = middle, .anchor = Centre});
    }
}

// --- the list

LegionPage::LegionPage(List list) : list_(std::move(list)), fetch_(list_) {}

bool LegionPage::init() {
    if (!Layer::init()) return false;
    grid_ = SFGrideTableView::gridViewWithGrids(kView, {.cell = kRow, .gap = kGap, .titles = list_.titles});
    grid_->getScrollArea()->setScrollDelegate(this);
    add(this, Scenery::create("place_legion.webp"));
    foot_ = add(this, listGround({kRow.width - kGap.width, kBottom - 12}), {{kWindowWidth / 2, 58}});
    foot_->setVisible(false);
    add(this, grid_, {.at = {(kWindowWidth - kRow.width) / 2, kBottom}, .anchor = DownLeft});
    nothing_ = add(this, nobodyHere(list_.nothing), {.at = adapterGetWindowCenter(), .anchor = Centre});
    add(nothing_.get(), listGround({620, 240}), {.from = Centre, .z = -1});
    nothing_->setVisible(false);
    notify_.addObserver(list_.reply, this, &LegionPage::updateList);
    return true;
}

void LegionPage::onEnter() {
    Layer::onEnter();
    load();
}

void LegionPage::load() {
    fetch_.begin(grid_->getGrids().size());
}

void LegionPage::loadMore() {
    const bool isAtEnd = grid_->getScrollArea()->bottomDistance() < kRow.height;
    // The exchange stands first so that a pull is used up even away from the end, and one pull
    // asks at most once.
    if (std::exchange(isPulled_, false) && isAtEnd) fetch_.goOn(grid_->getGrids().size());
}

void LegionPage::updateList(SFActionEvent* event) {
    // This answer was asked for before the latest load() and may show what was true earlier, so it
    // is dropped and the fetch starts now.
    if (fetch_.isOld()) return load();
    const std::vector<LegionRow*> rows = createRows();
    // receive() needs the number of rows, so they are built before it decides. On false the old
    // table stays until more has come.
    if (!fetch_.receive(json::integer(event->getArgument(1)), rows.size())) return;
    grid_->removeAll();
    for (LegionRow* const row : rows) {
        row->setProfile(&profile_);
        row->addTargetWithActionForControlEvents({this, &LegionPage::cellDidSelected}, SFControl::UpInside);
    }
    grid_->addGrids({rows.begin(), rows.end()});
    foot_->setVisible(!rows.empty());
    nothing_->setVisible(rows.empty() && !list_.nothing.shown.empty());
    choose(rows);
}

void LegionPage::choose(const std::vector<LegionRow*>& rows) {
    std::vector<int> ids;
    for (const LegionRow* const row : rows) ids.push_back(row->getId());
    chosen_ = nullptr;
    const int place = followChoice(ids_, chosenId_, ids);
    // The place can be that of another row when the chosen one is gone, hence the comparison of
    // ids.
    const bool isHere = place >= 0 && ids[size_t(place)] == chosenId_;
    if (chosenId_ && !isHere) {
        touches().surprise(orders_);
        // Leaves before ids_ and chosenId_ are overwritten, so that a longer list can still find
        // him. Until then nobody is chosen.
        if (fetch_.lacksSome(rows.size())) return showChosen(); // he may stand in the rest
    }
    ids_ = ids;
    chosenId_ = 0;
    // The buttons mean nobody whom the player doesn't see, unless he has chosen him himself.
    const bool isMeant = isHere || (place >= 0 && grid_->isInSight(size_t(place)));
    if (isMeant)
        cellDidSelected(rows[size_t(place)]);
    else
        showChosen();
}

void LegionPage::cellDidSelected(LegionRow* row) {
    chosen_ = row;
    chosenId_ = row->getId();
    grid_->cellDidSelected(row->getIndex(), "gride_cell_bg_select.png");
    showChosen();
}

// --- how it comes

void LegionPage::Fetch::begin(size_t shown) {
    // With an answer still awaited nothing is sent; the fetch is only marked, and updateList
    // begins again when that answer comes.
    isOld_ = answer_.isAwaited();
    if (isOld_) return;
    // As many rows as were shown are fetched again, so that a refresh doesn't shorten the list.
    // With 120 shown and 50 in each answer, receive() asks on at 50 and 100 and lets the page show
    // 150.
    wanted_ = std::max(kPage, shown);
    received_ = 0;
    if (list_.clear) list_.clear(legions());
    ask();
}

void LegionPage::Fetch::goOn(size_t shown) {
    if (isOver() || answer_.isAwaited()) return;
    if (shown < wanted_) return begin(shown); // none came the last time: the server's list has moved on
    // With 50 rows shown, 100 are wanted next.
    wanted_ = shown + kPage;
    ask();
}

bool LegionPage::Fetch::receive(int first, size_t rows) {
    const bool grows = rows > std::exchange(received_, rows);
    if (!lacksSome(rows)) return true;
    if (grows) ask();
    // The server also sends the first part by itself. What was asked for comes later then.
    const bool isRepeated = first > 0 && size_t(first) <= known_;
    // Reached while rows are lacking. If their number grew, the next part has just been asked for.
    // If not, a part starting within the known rows is waited past: with 50 known, one from 1 is a
    // repetition, while one from 51 without new rows ends the waiting.
    return !grows && !isRepeated;
}

bool LegionPage::Fetch::lacksSome(size_t rows) const {
    return rows < wanted_ && !isOver();
}

void LegionPage::Fetch::ask() {
    // Noted before asking, as receive() compares the start of the next part with it.
    known_ = received_;
    answer_.ask({}, [this] { list_.request(legions(), int(kPage)); });
}

bool LegionPage::Fetch::isOver() const {
    // A list without isOver counts as complete, so it comes in one answer and goOn() asks for
    // nothing.
    return !list_.isOver || list_.isOver(legions());
}
