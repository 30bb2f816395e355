/*
 * Makes the table of technologies from the model's levels, gifts and prices, and leads from a
 * row's button to the layer for giving. The cell first makes itself the chosen one and then calls
 * addDonateLayer(), which notes the technology and its level. The order's function is load(), so a
 * new list comes, and createRows() lets celebrate() compare the new level with the noted one. The
 * rows hold finished copies of what they show, so they read nothing from the model later.
 */
#include "Classes/social/LegionTechnologyListNode.h"

#include "Classes/social/LegionDonateLayer.h"
#include "Classes/ui/Flourish.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

// What the server leaves out counts as nothing.
int levelOf(size_t technology) {
    const auto& levels = legions()->getTechnologyData().getLevels();
    return technology < levels.size() ? levels[technology] : 0;
}

// The number shown is that of the next level: a technology at level 4 asks for 5. The top level is
// tested first, so there the hall says so too, though it otherwise asks for nothing.
std::string requirementOf(int technology, int level) {
    if (level >= legion::kHighest) return text("LegionInfo_TopLevel");
    return technology == int(legion::kHall) ? "" : text("LegionInfo_JunTuanLevel", level + 1);
}

LegionTechnologyInfo infoOf(const LegionTechnologyRaw& row, size_t index) {
    const auto& gifts = legions()->getTechnologyData().getDonations();
    const std::vector<int>& bases = legions()->technologyUpBaseVector();
    const int level = levelOf(index);
    // The prices are indexed by the present level, so the entry at 4 is for the step from 4 to 5.
    // A level beyond the table gives 0, which getColumns() takes as unknown.
    const int64_t needed =
        size_t(level) < bases.size()
            ? legion::getPrice(row.getLevelUpPar(), bases[size_t(level)], levelOf(legion::kBuilders))
            : 0;
    return {.index = int(index),
            .name = row.getName(),
            .gain = level < legion::kHighest ? row.getGain() : "",
            .description = row.getDescription(),
            .requirement = requirementOf(int(index), level),
            .level = level,
            .contributed = index < gifts.size() ? gifts[index] : 0,
            .needed = needed};
}

} // namespace

// --- a row

bool LegionTechnologyListCell::init(const LegionTechnologyInfo& technology, LegionTechnologyListNode* page,
                                    SFGrideTableView* list, int row) {
    technology_ = technology;
    page_ = page;
    return LegionRow::init(technology.index + 1, list, row); // 0 is nobody's
}

// The order must be that of the titles in the page's constructor. With 300 given of 1,200 the bar
// is filled to 0.25. Without a known need there is no division, and the part stays at -1, which
// means no bar.
std::vector<LegionRow::Column> LegionTechnologyListCell::getColumns() {
    Column given{grouped(technology_.contributed)};
    if (technology_.needed > 0)
        given = {.words = grouped(technology_.contributed) + "/" + grouped(technology_.needed),
                 .part = float(technology_.contributed) / float(technology_.needed)};
    return {
        {.words = technology_.name,
         .sign = formatString("art_%d.png", technology_.index),
         .note = technology_.gain},
        number(technology_.level),
        {technology_.requirement},
        given,
        {"LegionTechnologyListCell_DonateSilverCoins", "gold", {this, &LegionTechnologyListCell::donate}}};
}

void LegionTechnologyListCell::donate() {
    // The page is held weakly and may have gone before the row, so it is tested before use.
    if (!page_ || !getIsEnabled()) return;
    sendActionsForControlEvents(SFControl::UpInside); // this is the chosen one now
    page_->addDonateLayer(technology_.index);
}

// --- the page

LegionTechnologyListNode::LegionTechnologyListNode()
    : LegionPage({.reply = messages.legionArts,
                  .titles = {{"legion_legionTechnologyName", 6},
                             {"legion_legionTechnologyLevel", 2},
                             {"legion_legionTechnologyRequire", 3},
                             {"legion_legionTechnologyContributed", 4},
                             {"legion_legionTechnologyOp", 3}},
                  .request = [](ModelLegion* model, int) { model->requestTechnologyList(); }}) {}

bool LegionTechnologyListNode::init() {
    // showChosen() writes to description_ without testing it, so no list may be shown before the
    // label is made here.
    if (!LegionPage::init()) return false;
    description_ = add(this, SFLabel::labelWithString("", {.box = {860, 76}}), {{490, 56}});
    return true;
}

std::vector<LegionRow*> LegionTechnologyListNode::createRows() {
    // A negative index gives an empty list. It also returns before celebrate(), so a risen level
    // is still announced with a later list.
    const int first = legions()->getTechnologyData().getCurrentIndex();
    if (first < 0) return {};
    celebrate();
    std::vector<LegionTechnologyInfo> known;
    const std::vector<LegionTechnologyRaw>& table = legions()->technologyRawInfoVecotor();
    for (size_t i = 0; i < table.size(); ++i) {
        if (levelOf(i) > 0) known.push_back(infoOf(table[i], i));
    }
    // The current technology goes to the top and the others keep their order. With levels {2, 0,
    // 3, 1} and 2 as the current index, the rows are 2, 0, 3; index 1 has no level and was left
    // out above.
    std::ranges::stable_partition(known, [=](const auto& one) { return one.index == first; });
    std::vector<LegionRow*> rows;
    for (const LegionTechnologyInfo& one : known)
        rows.push_back(
            LegionTechnologyListCell::legionTechnologyListCell(one, this, getList(), int(rows.size())));
    return rows;
}

void LegionTechnologyListNode::showChosen() {
    const LegionTechnologyListCell* const row = getChosen<LegionTechnologyListCell>();
    description_->setString(row ? row->getTechnology().description : "");
}

void LegionTechnologyListNode::celebrate() {
    // The sign is tested before the cast, since -1 as a size_t would be a huge index. Raising
    // levelThen_ below makes a rise from 3 to 4 show once and not again with each new list.
    if (chosenArt_ < 0 || levelOf(size_t(chosenArt_)) <= levelThen_) return;
    const LegionTechnologyRaw& art = legions()->technologyRawInfoVecotor().at(size_t(chosenArt_));
    levelThen_ = levelOf(size_t(chosenArt_));
    Flourish::show({.picture = formatString("art_%d.png", chosenArt_),
                    .title = text("LegionTechnologyListNode_Risen", art.getName(), levelThen_),
                    .words = {art.getDescription()}});
}

void LegionTechnologyListNode::addDonateLayer(int technology) {
    // Only the last technology he opened is watched. Its level must be noted before he gives, or
    // there would be nothing to compare the new list with. The layer gets the address of the
    // page's own order.
    chosenArt_ = technology;
    levelThen_ = levelOf(size_t(technology));
    add(this, LegionDonateLayer::create(&donation_, technology), {.z = LegionDialog::kOverPage});
}
