#include "Classes/quests/WorthwhileList.h"

#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

constexpr size_t kLines = 2; // below them run the news

constexpr std::ptrdiff_t kOfEach[] = {0, 2, 1, 0, 1, 1, 0}; // by the means; then the best of the others

std::vector<Worthwhile> choose(const std::vector<Worthwhile>& all) {
    std::vector<Worthwhile> chosen, others;
    for (const Worthwhile& one : all) {
        const bool isWanted = std::ranges::count(chosen, one.means, &Worthwhile::means) < kOfEach[one.means];
        (isWanted ? chosen : others).push_back(one);
    }
    chosen.insert(chosen.end(), others.begin(), others.end());
    if (chosen.size() > kLines) chosen.resize(kLines);
    return chosen;
}

} // namespace

void WorthwhileList::show(const std::vector<Worthwhile>& all) {
    constexpr float kWidth = 262, kLine = 34, kEdge = 10, kGap = 12;
    const auto isSame = [](const Worthwhile& one, const Worthwhile& other) {
        return one.title == other.title && one.gain == other.gain;
    };
    std::vector<Worthwhile> chosen = choose(all);
    const bool isNew = !std::ranges::equal(chosen, shown_, isSame);
    shown_ = std::move(chosen);
    if (!isNew) return;
    touches().surprise(this); // a finger on its way means what stood there
    removeAllChildren();
    setContentSize({kWidth, kLine * float(shown_.size())});
    std::vector<Label*> words;
    float letters = 1; // of one size in all lines
    for (size_t i = 0; i < shown_.size(); ++i) {
        MenuItemSprite* const line = nameButton("", {this, &WorthwhileList::open, int(i)}, kWidth);
        giveName(line, formatString("worthwhile %d", int(i)));
        add(this, line, {.at = {0, -kLine * float(i)}, .from = UpLeft, .anchor = UpLeft});
        Label* const title = label(shown_[i].title, {.size = "size8"});
        Label* const gain = label(shown_[i].gain, {.size = "size8", .colour = "mainTarget"});
        const float width = title->getContentSize().width + gain->getContentSize().width + kGap;
        letters = std::min(letters, (kWidth - 2 * kEdge) / width);
        words.insert(words.end(), {title, gain});
        add(line, {{title, {.at = {kEdge, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                   {gain, {.at = {-kEdge, 0}, .from = MiddleRight, .anchor = MiddleRight}}});
    }
    for (Label* const label : words) label->setScale(letters);
}

void WorthwhileList::open(int line) {
    const auto open = shown_[size_t(line)].open; // it may change meanwhile
    open();
}
