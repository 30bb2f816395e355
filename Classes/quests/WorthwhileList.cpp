/*
 * Picks two suggestions from a longer list and shows them as buttons with title and gain. choose()
 * fills a quota for each means first, then adds the rest in their old order, and may pull a raid
 * into the last place. show() rebuilds the buttons only when the visible words differ, but stores
 * the new choice in any case, so open() runs the latest action.
 */
#include "Classes/quests/WorthwhileList.h"

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr size_t kLines = 2; // below them run the news

constexpr std::ptrdiff_t kOfEach[] = {0, 2, 1, 0, 1,
                                      1, 0, 0, 1, 2}; // by the means; then the best of the others
// The quotas are looked up by means, so a new means needs its own number here.
static_assert(std::size(kOfEach) == Worthwhile::MEANS_COUNT);

std::vector<Worthwhile> choose(const std::vector<Worthwhile>& all) {
    std::vector<Worthwhile> chosen, others;
    for (const Worthwhile& one : all) {
        // With a quota of 2 the third of its kind goes to the others; with 0 even the first does.
        // Both groups keep the order in which they came.
        const bool isWanted = std::ranges::count(chosen, one.means, &Worthwhile::means) < kOfEach[one.means];
        (isWanted ? chosen : others).push_back(one);
    }
    chosen.insert(chosen.end(), others.begin(), others.end());
    if (chosen.size() <= kLines) return chosen;
    // The search starts at the last visible place, since a raid above it is shown anyway. From A,
    // B, C, raid comes A, raid, B, C, and the cut leaves A and raid. A Rise in that place is not
    // pushed out.
    const auto last = chosen.begin() + kLines - 1;
    const auto raid =
        std::find_if(last, chosen.end(), [](const Worthwhile& one) { return one.means == Worthwhile::Raid; });
    if (raid != chosen.end() && last->means != Worthwhile::Rise)
        std::rotate(last, raid, raid + 1); // nothing else is as much fun
    chosen.resize(kLines);
    return chosen;
}

} // namespace

void WorthwhileList::show(const std::vector<Worthwhile>& all) {
    constexpr float kEdge = 10, kGap = 1, kHalf = 10.5f; // of a line's height
    constexpr Size kBoard{262, 48};
    // The action is not compared: a change in it alone needs no new buttons.
    const auto isSame = [](const Worthwhile& one, const Worthwhile& other) {
        return one.title == other.title && one.gain == other.gain;
    };
    std::vector<Worthwhile> chosen = choose(all);
    const bool isNew = !std::ranges::equal(chosen, shown_, isSame);
    shown_ = std::move(chosen);
    if (!isNew) return;
    touches().surprise(this); // a finger on its way means what stood there
    removeAllChildren();
    // Two lines take 2 * 49 = 98; with none the height is 0.
    setContentSize({kBoard.width, (kBoard.height + kGap) * float(shown_.size())});
    for (size_t i = 0; i < shown_.size(); ++i) {
        MenuItemSprite* const board =
            MenuItemSprite::create(panel("btn_name_n.png", kBoard), panel("btn_name_t.png", kBoard),
                                   {this, &WorthwhileList::open, int(i)});
        giveName(board, formatString("worthwhile %d", int(i)));
        add(this, board, {.at = {0, -(kBoard.height + kGap) * float(i)}, .from = UpLeft, .anchor = UpLeft});
        const auto write = [&](const std::string& words, const char* colour, float y) {
            add(board, fitWidth(label(words, {.size = "size8", .colour = colour}), kBoard.width - 2 * kEdge),
                {.at = {kEdge, y}, .from = MiddleLeft, .anchor = MiddleLeft});
        };
        write(shown_[i].title, "", kHalf);
        write(shown_[i].gain, "mainTarget", -kHalf);
    }
}

void WorthwhileList::open(int line) {
    // The copy keeps the action alive while it runs, even if it leads to show() and replaces the
    // list. The index fits, as an unchanged board has as many lines as the list.
    const auto open = shown_[size_t(line)].open; // it may change meanwhile
    open();
}
