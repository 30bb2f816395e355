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

LegionPage::LegionPage(List list) : list_(std::move(list)), rows_(list_.reply) {}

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
    isOld_ = rows_.isAwaited();
    if (isOld_) return;
    wanted_ = std::max(kPage, grid_->getGrids().size());
    received_ = 0;
    if (list_.clear) list_.clear(legions());
    ask();
}

void LegionPage::loadMore() {
    const size_t rows = grid_->getGrids().size();
    const bool isAtEnd = grid_->getScrollArea()->bottomDistance() < kRow.height;
    if (!std::exchange(isPulled_, false) || !isAtEnd || isOver() || rows_.isAwaited()) return;
    if (rows < wanted_) return load(); // none came the last time: the server's list has moved on
    wanted_ = rows + kPage;
    ask();
}

void LegionPage::ask() {
    rows_.ask({}, [this] { list_.request(legions(), int(kPage)); });
}

bool LegionPage::isOver() const {
    return !list_.isOver || list_.isOver(legions());
}

void LegionPage::updateList() {
    if (isOld_) return load();
    const std::vector<LegionRow*> rows = createRows();
    const bool grows = rows.size() > std::exchange(received_, rows.size());
    if (grows && rows.size() < wanted_ && !isOver()) return ask(); // those that stood there before

    std::vector<int> ids;
    grid_->removeAll();
    for (LegionRow* const row : rows) {
        row->setProfile(&profile_);
        row->addTargetWithActionForControlEvents({this, &LegionPage::cellDidSelected}, SFControl::UpInside);
        ids.push_back(row->getId());
    }
    grid_->addGrids({rows.begin(), rows.end()});
    nothing_->setVisible(rows.empty());

    chosen_ = nullptr;
    const int place = followChoice(ids_, chosenId_, ids);
    const bool isHere = place >= 0 && ids[size_t(place)] == chosenId_;
    if (chosenId_ && !isHere) touches().surprise(orders_);
    if (chosenId_ && !isHere && rows.size() < wanted_ && !isOver())
        return showChosen(); // he may stand in the rest, which is on its way
    ids_ = ids;
    chosenId_ = 0;
    // The buttons mean nobody whom the player doesn't see, unless he has chosen him himself.
    const bool isMeant = isHere || (place >= 0 && grid_->isInSight(size_t(place)));
    isMeant ? cellDidSelected(rows[size_t(place)]) : showChosen();
}

void LegionPage::cellDidSelected(LegionRow* row) {
    chosen_ = row;
    chosenId_ = row->getId();
    grid_->cellDidSelected(row->getIndex(), "gride_cell_bg_select.png");
    showChosen();
}
