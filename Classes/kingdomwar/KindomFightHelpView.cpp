/*
 * Explains the war in two panels: the rules as text on the left, and on the right a table of what
 * morale and anger are worth. The table is worked out from the arrays in kingdomwar, so its
 * numbers follow the rules without a change here.
 */
#include "Classes/kingdomwar/KindomFightHelpView.h"

#include "Classes/ui/Layout.h"
#include "rules/WarRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Size kRules{400, 540}, kTable{524, 540};

// The bands of both stand side by side in one table.
constexpr size_t kBands = std::size(kingdomwar::kMorale);
// One index runs through both arrays in bandTable, so a different length would read past the end
// of the shorter one; the build stops instead.
static_assert(std::size(kingdomwar::kAnger) == kBands);

// A band begins one after the end of the band before it. The first has none before it, and -1
// makes it begin at 0: with a most of 500 it reads "0-500".
std::string moralePoints(size_t band) { // "501-1000"
    const int last = kingdomwar::kMorale[band].most, before = band ? kingdomwar::kMorale[band - 1].most : -1;
    return band + 1 == kBands ? formatString("%d+", before) : formatString("%d-%d", before + 1, last);
}

std::string angerPoints(size_t band) { // "200", for all from 101 on
    if (band + 1 == kBands) return formatString("%d+", kingdomwar::kAnger[band - 1].most + 1);
    // Whole division rounds down to a full hundred: 250 becomes 2, then 200, and anything below
    // 100 becomes 0.
    return convertToString(kingdomwar::kAnger[band].most / 100 * 100);
}

Node* bandTable() {
    constexpr Style kCell{.size = "size8"};
    const auto percent = [=](int value) { return label(formatString("%d%%", value), kCell); };
    std::vector<std::vector<Node*>> rows(1);
    // The five headings, the five cells of a band and the five places in .columns belong together;
    // a new column has to be added to all three.
    for (int column = 1; column <= 5; ++column)
        rows[0].push_back(label(text(formatString("KindomFightHelpView_RightTips%d", column))));
    for (size_t band = 0; band < kBands; ++band) {
        const auto& [last, attack, defence] = kingdomwar::kAnger[band];
        rows.push_back({label(moralePoints(band), kCell), percent(kingdomwar::kMorale[band].attack),
                        label(angerPoints(band), kCell), percent(attack), percent(defence)});
    }
    return table({.columns = {16, 140, 236, 326, 412}, .row = 38, .ground = kTable.width - 20}, rows);
}

} // namespace

bool KindomFightHelpView::init() {
    if (!Layer::init()) return false;
    Node* const rules =
        add(this, panel("choujiang_scale.webp", kRules), {.at = {14, 26}, .anchor = DownLeft});
    const float width = kRules.width - 40;
    add(rules,
        column({label("KindomFightHelpView_LeftTitel"),
                label("KindomFightHelpView_LeftContent", {.box = {width, 0}})},
               16),
        {{20, kRules.height - 20}});

    // The left panel ends at 14 + 400 = 414, so 422 leaves a gap of 8 between the two.
    Node* const bands =
        add(this, panel("choujiang_scale.webp", kTable), {.at = {422, 26}, .anchor = DownLeft});
    const float top = kTable.height - 60;
    add(bands, {{label("KindomFightHelpView_RightTitle1"), startingAt(26, top + 30)},
                {label("KindomFightHelpView_RightTitle2"), startingAt(246, top + 30)},
                {bandTable(), {{10, top}}}});
    return true;
}
