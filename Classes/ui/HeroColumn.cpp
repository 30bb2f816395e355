/*
 * Fills a scrolling column with the player's active heroes and keeps one of them chosen, known by
 * the id of his row. Each cell carries that id as its tag, and marking, levels and choice find
 * cells by it. update() compares the ids on show with the roster and builds new cells only when
 * they differ. A tap runs choose(), which moves the mark, calls the owner and posts a notice;
 * follow() takes the choice over from the other column without posting again.
 */
#include "Classes/ui/HeroColumn.h"

#include "Classes/models/BetterGear.h"
#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/Dye.h"
#include "Classes/ui/Named.h"
#include "engine/system/notices.h"

using namespace engine;
using namespace ui;

namespace {
constexpr Size kCell{220, 100};
constexpr float kTwoLines = 52;
constexpr Place kLevel{.at = {-22, 20}, .from = DownRight, .anchor = MiddleRight};
} // namespace

bool EnahceHeroCell::init(const SFGrideTableView* grid, int index) {
    return init(grid, index, index % 2 ? "gride_cell_bg1.png" : "gride_cell_bg0.png", "color_content");
}

bool EnahceHeroCell::init(const SFGrideTableView* grid, int index, const char* ground,
                          const char* nameColour) {
    if (!TouchableCellBase::init()) return false;
    const GridTableViewMargin& margin = grid->getMargin();
    setContentSize(margin.cell);
    setAnchor(0.5f, 0.5f);
    setIndex(index);
    // The ground is smaller than its cell by the gap, which leaves a strip free between
    // neighbours.
    const Size size{margin.cell.width - margin.gap.width, margin.cell.height - margin.gap.height};
    add(this, panel(ground, size), {.from = Centre});
    picture_ = add(this, picture("active_light_0.png"), startingAt(15, margin.cell.height / 2));
    picture_->setScale(0.7f);
    name_ = add(this,
                label("", {.font = "font2",
                           .colour = nameColour,
                           .box = {size.width - 86, kTwoLines},
                           .vertical = VerticalAlign::Middle}),
                startingAt(90, margin.cell.height / 2 + 6));
    flag_ = add(this, Sprite::createWithFrame(ownFlag()), {.at = {-25, -21}, .from = UpRight});
    flag_->setScale(0.6f);
    giveName(flag_, "fights");
    level_ = add(this, label("", {.size = "size8", .colour = "yellow_1", .outline = "color_black"}), kLevel);
    return true;
}

void EnahceHeroCell::setLevel(int level) {
    level_->setString(TarroShare::getLevelName(level));
}

void EnahceHeroCell::makeRoom(bool isNeeded) {
    constexpr Place kOnPortrait{.at = {47, 22}, .anchor = Centre};
    Label* const level = level_;
    // put() adds the label to a parent, so it has to leave the old place first. level_ still holds
    // it while it has no parent.
    level->removeFromParent();
    add(this, level, isNeeded ? kOnPortrait : kLevel);
}

bool HeroColumn::init(const Callback& chosen) {
    chosen_ = chosen;
    if (!SFGrideTableView::init({kCell.width, 520}, {.cell = kCell, .topLine = false, .bottomLine = false}))
        return false;
    getScrollArea()->setShowsVerticalScrollIndicator(false);
    notices().observe(kChosen, {this, &HeroColumn::follow});
    return true;
}

void HeroColumn::update() {
    const auto rows = getActiveHeroRows();
    std::vector<int> before, heroes;
    for (const Ref<Node>& cell : getGrids()) before.push_back(cell->getTag());
    for (const ModelHeroRaw* row : rows) heroes.push_back(row->getId());
    const int place = followChoice(before, hero_, heroes);
    // A negative place means that nobody can be chosen, and hero_ becomes 0. The former id is kept
    // in last to tell below whether the choice has moved.
    const int last = std::exchange(hero_, place < 0 ? 0 : heroes[size_t(place)]);
    // Order counts too: the same heroes in another order get new cells. With an unchanged list the
    // owner isn't called.
    if (heroes == before) return showLevels();

    Grids cells;
    for (const ModelHeroRaw* row : rows) {
        EnahceHeroCell* cell = makeCell(int(cells.size()));
        cell->setTag(row->getId());
        cell->setImageNew(TarroShare::getGeneralHeadImage(row->getHeadId()));
        cell->setName(row->getName());
        cell->addTargetWithActionForControlEvents({this, &HeroColumn::choose, row->getId()}, UpInside);
        cells.push_back(cell);
    }
    removeAll();
    addGrids(cells);
    showLevels();
    mark();
    // The first filling only scrolls to the chosen hero; the owner isn't called and has to read
    // getHero() himself. Later he is called only if the choice has moved, say because hero 8 was
    // chosen and has left.
    if (before.empty())
        getScrollArea()->scrollToBottomCell(place + 1, kCell.height);
    else if (hero_ != last)
        chosen_(this);
}

void HeroColumn::showLevels() {
    for (const Ref<Node>& row : getGrids()) {
        auto* const cell = static_cast<EnahceHeroCell*>(row.get());
        cell->setLevel(gameWorld()->getModelGeneral()->getActiveHero(cell->getTag()).getHeroLv());
        cell->setFighting(gameWorld()->getModelFormation()->doesFight(cell->getTag()));
    }
}

void HeroColumn::mark() {
    // The selection wants an index, not an id: with the tags 7, 8, 9 and hero_ 8 it is 1.
    const auto chosen = std::ranges::find(getGrids(), hero_, &Node::getTag);
    cellDidSelected(int(chosen - getGrids().begin()), "gride_cell_bg_select.png");
}

void HeroColumn::choose(int heroId) {
    if (!std::ranges::count(getGrids(), heroId, &Node::getTag)) return;
    // A second tap on the same hero ends here. hero_ is set before the rest because mark(), the
    // owner and the columns that follow all read it.
    if (std::exchange(hero_, heroId) == heroId) return;
    mark();
    chosen_(this);
    notices().post(kChosen, this);
}

void HeroColumn::preferDressed() {
    // Neither the owner nor the other columns hear of this, so the caller must read getHero()
    // afterwards.
    hero_ = findDressed(hero_);
    mark();
}

// Screens that aren't shown look after their hero when they enter.
void HeroColumn::follow(HeroColumn* other) {
    const int hero = other->getHero();
    if (getGrids().empty()) return beginWith(hero); // nobody has looked at it yet
    if (hero == hero_ || !std::ranges::count(getGrids(), hero, &Node::getTag)) return;
    hero_ = hero;
    mark();
    if (isRunning()) chosen_(this);
}
