/*
 * Dresses heroes by a series of orders to the server. Each public method hands begin() a search
 * for the next move; the routine gets from it a step that sends the orders of one move, or buys
 * one piece, and returns how many orders went out, 0 at the end. Then end() compares the moves
 * made with what the heroes wear and tells the player. The search runs anew for each step, so it
 * sees what the earlier ones have changed.
 */
#include "Classes/ui/GearDresser.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;
using namespace ui;

bool GearDresser::init(const Callback& dressed) {
    dressed_ = dressed;
    routine_ = Routine::create({messages.putOn, messages.takeOff, messages.buyGear});
    addChild(routine_.get());
    return true;
}

void GearDresser::dress(int hero) {
    begin([=] { return findGearMove(hero); });
}

void GearDresser::buyFor(int hero, const std::vector<int>& goods) {
    begin([=] { return findGearMove(hero); }, goods);
}

// Also true while a series is running, though nothing new begins then. The search beforehand only
// finds out whether there is anything to do.
bool GearDresser::dressAll(int first) {
    if (isBusy()) return true;
    if (!findGearMove()) return false;
    begin([=] { return findGearMoveFor(first); });
    return true;
}

bool GearDresser::offerExchange() {
    if (isBusy()) return true;
    if (!findGearExchange()) return false;
    DialogueView* const question = DialogueView::create();
    question->addMessage("GearDresser_AskToExchange");
    question->setAnswer(this, &GearDresser::exchange);
    question->addButtons();
    // The question becomes a sibling of the dresser, which must therefore have been added to a
    // parent before.
    add(getParent(), question, {.z = 10});
    return true;
}

std::string GearDresser::tellWhoLacks() {
    const ModelHero* const hero = findIllDressed();
    return hero ? text("GearDresser_Needs", hero->getHeroRaw().getName()) : "";
}

void GearDresser::exchange() {
    begin([] {
        // Exchanges go first; once none is left, the ordinary moves follow in the same series.
        const GearMove exchange = findGearExchange();
        return exchange ? exchange : findGearMove();
    });
}

void GearDresser::begin(const Find& find, const std::vector<int>& goods) {
    if (isBusy()) return;
    moves_.clear();
    // The step keeps its own list of goods and buys from the back, only when no move is left. With
    // goods {3, 8} it makes the moves there are, buys 8, looks for moves again, and then buys 3.
    const auto next = [=, this, left = goods]() mutable {
        if (const int orders = moveNext(find)) return orders;
        if (left.empty()) return 0;
        SFGameSimulator::shared()->sendActionRequest(messages.buyGear, left.back());
        left.pop_back();
        return 1;
    };
    routine_->begin(next, [this] { end(); });
}

// Who hands over a piece gets another one by the same order: nobody stays undressed, whatever ends the
// series.
int GearDresser::moveNext(const Find& find) {
    const GearMove move = find();
    // A move that comes up again has not taken effect, for instance because it was refused.
    // Counting it as none keeps the series from repeating it for ever.
    if (!move || std::ranges::count(moves_, move)) return 0;
    moves_.push_back(move);
    int orders = 0;
    const auto order = [&](RequestId request, int hero, int piece) {
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(request, hero, piece);
        ++orders;
    };
    // The piece must be off its old wearer before the new one can put it on. From 0 means that
    // nobody wears it, while instead may be 0 and is missing only below that.
    if (move.from) order(messages.takeOff, move.from, move.piece);
    order(messages.putOn, move.hero, move.piece);
    if (move.instead >= 0) order(messages.putOn, move.from, move.instead);
    return orders;
}

void GearDresser::end() {
    const std::string changes = tellChanges();
    // If no move has left a trace, the player reads nothing and dressed_ isn't called.
    if (changes.empty()) return;
    FlyWordView::showFlyWord(changes);
    dressed_();
}

// "Zhang Fei: Steel Spear, Black Horse", a line for each hero; only how many where that would be a long list.
// Who has handed over something reads that, whatever he wears now.
std::string GearDresser::tellChanges() const {
    constexpr size_t kFew = 6;
    const ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    const auto isWornBy = [](int hero, int piece) {
        return gameWorld()->getModelGeneral()->getActiveHero(hero).wears(piece);
    };
    std::vector<std::pair<int, std::vector<std::string>>> worn, given; // by hero, in the order of the moves
    const auto note = [&](auto& list, int hero, int piece) {
        auto names = std::ranges::find(list, hero, [](const auto& entry) { return entry.first; });
        // A linear search in a vector, not a map, keeps the heroes in the order in which they
        // first appear.
        if (names == list.end()) names = list.insert(names, {hero, {}});
        names->second.push_back(gear->getEquipment(piece).getEquipmentRawData().getName());
    };
    for (const GearMove& move : moves_) {
        // Checked against what he wears now: a piece that he still has, or has again, isn't told
        // as given.
        if (move.from && !isWornBy(move.from, move.piece)) note(given, move.from, move.piece);
    }
    size_t pieces = 0;
    for (const GearMove& move : moves_) {
        const bool hasGiven =
            std::ranges::any_of(given, [&](const auto& entry) { return entry.first == move.hero; });
        if (hasGiven || !isWornBy(move.hero, move.piece)) continue;
        note(worn, move.hero, move.piece);
        ++pieces;
    }
    std::string all;
    const auto tell = [&](int hero, const std::string& what) {
        all += (all.empty() ? "" : "\n") + gameWorld()->getModelGeneral()->getHeroRaw(hero).getName() + ": " +
               what;
    };
    for (const auto& [hero, names] : worn) {
        std::string list;
        for (const std::string& name : names) list += (list.empty() ? "" : ", ") + name;
        // The limit is for all heroes together: with 4 pieces on one and 3 on another, both lines
        // give only the number.
        if (pieces > kFew)
            list =
                names.size() == 1 ? text("GearDresser_Piece") : text("GearDresser_Pieces", int(names.size()));
        tell(hero, list);
    }
    for (const auto& [hero, names] : given)
        tell(hero,
             names.size() == 1 ? text("GearDresser_GivenOne") : text("GearDresser_Given", int(names.size())));
    return all;
}
