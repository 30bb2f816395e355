#include "Classes/social/LegionPage.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {

constexpr size_t kPage = 50; // rows in an answer
constexpr Size kRow{924, 72}, kGap{10, 2}, kView{kRow.width, 5 * kRow.height};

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
    lord_ = lord;
    return {this, &LegionRow::openProfile};
}

void LegionRow::openProfile() {
    if (profile_ && getIsEnabled()) profile_->open(lord_);
}

void LegionRow::visit() {
    if (const SFGrideTableView* const list = list_) {
        fill(*list);
        list_ = nullptr;
    }
    TouchableCellBase::visit();
}

void LegionRow::fill(const SFGrideTableView& list) {
    const Size size{kRow.width - kGap.width, kRow.height - kGap.height};
    add(this, panel(getIndex() % 2 ? "gride_cell_bg1.png" : "gride_cell_bg0.png", size),
        {.from = Centre, .anchor = Centre});
    const std::vector<Column> columns = getColumns();
    const float room = kRow.width / float(columns.size()) - 3 * kGap.width;
    for (size_t i = 0; i < columns.size(); ++i) {
        const auto& [words, colour, tapped] = columns[i];
        // A long one is made smaller, and cut where it couldn't be read any more.
        const Text shown = TarroShare::subString(words.shown, int(2 * room)).front();
        const Style style{.colour = colour};
        Node* const thing =
            tapped ? static_cast<Node*>(underlined(shown, tapped, style)) : label(shown, style);
        add(this, fitWidth(thing, room), {.at = list.getColumnPosByCol(int(i)), .anchor = Centre});
    }
}

// --- the list

LegionPage::LegionPage(List list) : list_(std::move(list)), fetch_(list_) {}

bool LegionPage::init() {
    if (!Layer::init()) return false;
    grid_ = SFGrideTableView::gridViewWithGrids(kView, {.cell = kRow, .gap = kGap, .titles = list_.titles});
    grid_->getScrollArea()->setScrollDelegate(this);
    add(this, grid_, {.at = adapterGetWindowCenter(), .anchor = Centre});
    nothing_ = add(this, label(list_.nothing), {.at = adapterGetWindowCenter(), .anchor = Centre});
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
    if (std::exchange(isPulled_, false) && isAtEnd) fetch_.goOn(grid_->getGrids().size());
}

void LegionPage::updateList() {
    if (fetch_.isOld()) return load();
    const std::vector<LegionRow*> rows = createRows();
    if (!fetch_.receive(rows.size())) return;
    grid_->removeAll();
    for (LegionRow* const row : rows) {
        row->setProfile(&profile_);
        row->addTargetWithActionForControlEvents({this, &LegionPage::cellDidSelected}, SFControl::UpInside);
    }
    grid_->addGrids({rows.begin(), rows.end()});
    nothing_->setVisible(rows.empty());
    choose(rows);
}

void LegionPage::choose(const std::vector<LegionRow*>& rows) {
    std::vector<int> ids;
    for (const LegionRow* const row : rows) ids.push_back(row->getId());
    chosen_ = nullptr;
    const int place = followChoice(ids_, chosenId_, ids);
    const bool isHere = place >= 0 && ids[size_t(place)] == chosenId_;
    if (chosenId_ && !isHere) {
        touches().surprise(orders_);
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
    isOld_ = answer_.isAwaited();
    if (isOld_) return;
    wanted_ = std::max(kPage, shown);
    received_ = 0;
    if (list_.clear) list_.clear(legions());
    ask();
}

void LegionPage::Fetch::goOn(size_t shown) {
    if (isOver() || answer_.isAwaited()) return;
    if (shown < wanted_) return begin(shown); // none came the last time: the server's list has moved on
    wanted_ = shown + kPage;
    ask();
}

bool LegionPage::Fetch::receive(size_t rows) {
    const bool grows = rows > std::exchange(received_, rows);
    if (!grows || !lacksSome(rows)) return true;
    ask();
    return false;
}

bool LegionPage::Fetch::lacksSome(size_t rows) const {
    return rows < wanted_ && !isOver();
}

void LegionPage::Fetch::ask() {
    answer_.ask({}, [this] { list_.request(legions(), int(kPage)); });
}

bool LegionPage::Fetch::isOver() const {
    return !list_.isOver || list_.isOver(legions());
}
