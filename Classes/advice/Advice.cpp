/*
 * Ties each remedy to the place that a player goes for it, and keeps what is said about a battle
 * as an ordered list of parts. A Counsel travels between its finder and the screens as JSON, so
 * toJson() and read() must agree on every position. A screen may first take single remedies or
 * boxes out of it and then show the rest with inWords(), which is why the taking methods change
 * the list and the order of these calls matters.
 */
#include "Classes/advice/Advice.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "engine/base/json.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

using Row = RemedyRow;

// Indexed by the number of the remedy, so a new Remedy needs its row at the same position. Rows
// without a fourth value have an empty name.
constexpr Row kRows[] = {
    {Remedy::None, Row::Other, Way::None},

    {Remedy::Places, Row::Order, Way::Formation, "NextSteps_Order"},
    {Remedy::StoodBetter, Row::Order, Way::Formation, "NextSteps_Order"},
    {Remedy::Shape, Row::Order, Way::Formation, "NextSteps_Order"},
    {Remedy::Reserve, Row::Heroes, Way::Formation, "NextSteps_Order"},

    {Remedy::Soldiers, Row::Heroes, Way::CallUp, "Worthwhile_Call"},
    {Remedy::Recruit, Row::Heroes, Way::Recruit, "NextSteps_Recruit"},
    {Remedy::Formation, Row::Heroes, Way::Study, "NextSteps_Place"},
    {Remedy::Gear, Row::Heroes, Way::Dress, "NextSteps_Gear"},
    {Remedy::Shop, Row::Heroes, Way::Buy},
    {Remedy::Smiths, Row::Heroes, Way::Strengthen, "Worthwhile_Gear"},
    {Remedy::Levels, Row::Heroes, Way::Train, "NextSteps_Drill"},
    {Remedy::Science, Row::Town, Way::Study, "Worthwhile_Build"},
    {Remedy::Barracks, Row::Town, Way::Barracks, "Worthwhile_Build"},
    {Remedy::Hall, Row::Town, Way::Hall, "Worthwhile_Build"},
    {Remedy::Academy, Row::Heroes, Way::Academy, "NextSteps_AcademyPlace"}, // they learn there
    {Remedy::Armoury, Row::Town, Way::Armoury, "NextSteps_Armoury"},
    {Remedy::FearedArmoury, Row::Town, Way::Armoury, "Worthwhile_Build"},
    {Remedy::FearedAcademy, Row::Town, Way::Academy, "Worthwhile_Build"},

    {Remedy::BuyOrder, Row::Other, Way::Orders},
    {Remedy::AwaitOrder, Row::Other, Way::None},
    {Remedy::Chest, Row::Other, Way::Chest},
    {Remedy::FreeCall, Row::Heroes, Way::FreeCall, "Worthwhile_Call"},
    {Remedy::Food, Row::Other, Way::Food},
    {Remedy::Rest, Row::Other, Way::None},

    {Remedy::Targets, Row::Other, Way::Targets},
    {Remedy::Levy, Row::Other, Way::Levy},
    {Remedy::Duel, Row::Other, Way::Duel},
    {Remedy::Rival, Row::Other, Way::Challenge},
    {Remedy::Neighbour, Row::Other, Way::None},
    {Remedy::Army, Row::Other, Way::Visit},
    {Remedy::Comrades, Row::Other, Way::Raid},

    {Remedy::TryAgain, Row::Other, Way::AttackAgain},
    {Remedy::Ready, Row::Other, Way::AttackAgain},
    {Remedy::BadLuck, Row::Other, Way::None},
    {Remedy::TooStrong, Row::Other, Way::None},
};

// Compares each row with its index, and the number of rows with the last remedy. A remedy added
// after TooStrong escapes the second test unless that name is changed here, too.
constexpr bool isEachInItsPlace() {
    for (size_t i = 0; i < std::size(kRows); ++i) {
        if (size_t(kRows[i].remedy) != i) return false;
    }
    return std::size(kRows) == size_t(Remedy::TooStrong) + 1;
}
static_assert(isEachInItsPlace(), "one row for each remedy, in their order");

// Relies on the order of Form: First and Choice come after Sentence and Step, so a new form's
// position decides whether it is a card.
bool isCard(Counsel::Form form) {
    return form >= Counsel::First;
}

} // namespace

// There is no check of the range here. Numbers from outside must be clamped first, as
// Counsel::read() does.
const RemedyRow& rowOf(Remedy remedy) {
    return kRows[size_t(remedy)];
}

// Each part is an array: remedy, words, about, form, goods, won. Numbers out of range are clamped,
// not refused: a remedy of 999 becomes the last row, TooStrong, and a form of 7 becomes Choice.
// Without that, rowOf() would read beyond its table.
Counsel Counsel::read(const Json::Value& json) {
    constexpr int kLast = int(std::size(kRows)) - 1;
    Counsel counsel;
    for (const Json::Value& part : json::list<Json::Value>(json))
        counsel.say({Remedy(std::clamp(json::integer(part, 0), 0, kLast)), json::text(part, 1),
                     json::integer(part, 2), json::list<int>(json::at(part, 4)), json::integer(part, 5)},
                    Form(std::clamp<int>(json::integer(part, 3), Sentence, Choice)));
    return counsel;
}

// The order of the append() calls is the format itself: read() finds the form at 3, the goods at 4
// and the battles won at 5.
Json::Value Counsel::toJson() const {
    Json::Value json(Json::arrayValue);
    for (const auto& [advice, form] : parts_) {
        Json::Value& part = json.append(Json::arrayValue);
        part.append(int(advice.remedy));
        part.append(advice.words);
        part.append(advice.about);
        part.append(form);
        Json::Value& goods = part.append(Json::arrayValue);
        for (const int row : advice.goods) goods.append(row);
        part.append(advice.won);
    }
    return json;
}

void Counsel::sayInOrder(const std::vector<Advice>& steps) {
    for (const Advice& step : steps) say(step, steps.size() > 1 ? Step : Sentence);
}

// Only the first part with this remedy is taken; where there is none, an empty Advice comes back
// and nothing changes.
Advice Counsel::take(Remedy remedy) {
    const auto part =
        std::ranges::find_if(parts_, [=](const Part& part) { return part.advice.remedy == remedy; });
    if (part == parts_.end()) return {};
    const Advice taken = std::move(part->advice);
    parts_.erase(part);
    // This may be the end of the list. It is followed only when the count below has found exactly
    // one step.
    const auto step = std::ranges::find(parts_, Step, &Part::form);
    if (std::ranges::count(parts_, Step, &Part::form) == 1) step->form = Sentence; // it needs no number
    return taken;
}

bool Counsel::names(Remedy remedy) const {
    return std::ranges::any_of(parts_, [=](const Part& part) { return part.advice.remedy == remedy; });
}

// Parts with Remedy::None are passed over, even when they stand at the head.
Remedy Counsel::getFirst() const {
    const auto first = std::ranges::find_if(parts_, [](const Part& part) { return bool(part.advice); });
    return first == parts_.end() ? Remedy::None : first->advice.remedy;
}

// Whoever can choose among several ways finds each in a line of its own.
std::string Counsel::inWords() const {
    // Only parts that lead somewhere count as a choice. Two sentences whose way is None are still
    // run together in one line.
    const bool isList = std::ranges::count_if(parts_, [](const Part& part) {
                            return !isCard(part.form) && !part.advice.words.empty() &&
                                   rowOf(part.advice.remedy).way != Way::None;
                        }) > 1;
    std::string all;
    int number = 0;
    for (const auto& [advice, form] : parts_) {
        if (advice.words.empty() || isCard(form)) continue; // only a way, or a card
        number += form == Step;
        // The number has already grown for a step, so the first step begins a new line, too, and
        // so does all that follows it. A sentence A and the steps B and C become "A", "1. B" and
        // "2. C" in three lines.
        if (!all.empty()) all += isList || number ? '\n' : ' ';
        if (form == Step) all += formatString("%d. ", number);
        all += advice.words;
    }
    return all;
}

std::vector<Counsel::Part> Counsel::getCards() const {
    std::vector<Part> cards;
    std::ranges::copy_if(parts_, std::back_inserter(cards), isCard, &Part::form);
    return cards;
}

// With cards in it, only the cards are taken, even a single one. Without them it takes the parts
// that have both words and a way, if there are at least two; a single one stays behind for
// inWords().
std::vector<Counsel::Part> Counsel::takeBoxes() {
    constexpr size_t kMost = 4; // for which a window has room
    const bool hasCards = !getCards().empty();
    const auto isBox = [=](const Part& part) {
        const auto& [remedy, words, about, goods, won] = part.advice;
        return hasCards ? isCard(part.form) : !words.empty() && rowOf(remedy).way != Way::None;
    };
    if (!hasCards && std::ranges::count_if(parts_, isBox) < 2) return {};
    std::vector<Part> boxes;
    std::ranges::copy_if(parts_, std::back_inserter(boxes), isBox);
    std::erase_if(parts_, isBox);
    int number = 0;
    for (auto& [advice, form] : boxes) {
        // The number goes into the words now, since inWords() no longer sees these parts and would
        // count without them.
        if (form == Step) advice.words = formatString("%d. ", ++number) + advice.words;
    }
    // Of six boxes the first four are kept, and a sentence about the other 2 joins what is left in
    // the counsel. It has no remedy and so no way, and can't become a box itself.
    if (boxes.size() > kMost) {
        say({.words = text("FightView_Tip_MoreSteps", int(boxes.size() - kMost))});
        boxes.resize(kMost);
    }
    return boxes;
}
