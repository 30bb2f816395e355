#include "Classes/ui/GearDresser.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;

bool GearDresser::init(const Callback& dressed) {
    dressed_ = dressed;
    routine_ = Routine::create({messages.putOn, messages.takeOff});
    addChild(routine_.get());
    return true;
}

void GearDresser::begin(const Find& find) {
    if (isBusy()) return;
    moves_.clear();
    routine_->begin([=, this] { return moveNext(find); }, [this] { end(); });
}

bool GearDresser::moveNext(const Find& find) {
    const GearMove move = find();
    if (!move || std::ranges::count(moves_, move)) return false;
    moves_.push_back(move);
    if (move.from)
        SFGameSimulator::shared()->sendActionRequest(messages.takeOff, move.from, move.piece);
    else
        SFGameSimulator::shared()->sendActionRequest(messages.putOn, move.hero, move.piece);
    return true;
}

void GearDresser::end() {
    const std::string changes = tellChanges();
    if (changes.empty()) return;
    FlyWordView::showFlyWord(changes);
    dressed_();
}

// "Zhang Fei: Steel Spear, Black Horse", a line for each hero; only how many where that would be a long list.
std::string GearDresser::tellChanges() const {
    constexpr size_t kFew = 6;
    const ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    std::vector<std::pair<int, std::vector<std::string>>> worn; // by hero, in the order of the moves
    size_t pieces = 0;
    for (const auto& [hero, piece, from] : moves_) {
        const ModelHero& wearer = gameWorld()->getModelGeneral()->getActiveHero(hero);
        if (from || !std::ranges::count(wearer.getEquip(), piece)) continue;
        auto names = std::ranges::find(worn, hero, &decltype(worn)::value_type::first);
        if (names == worn.end()) names = worn.insert(names, {hero, {}});
        names->second.push_back(gear->getEquipment(piece).getEquipmentRawData().getName());
        ++pieces;
    }
    std::string all;
    for (const auto& [hero, names] : worn) {
        all += (all.empty() ? "" : "\n") + gameWorld()->getModelGeneral()->getHeroRaw(hero).getName() + ": ";
        if (pieces > kFew)
            all += text("GearDresser_Pieces", int(names.size()));
        else
            for (const std::string& name : names) all += (&name == &names.front() ? "" : ", ") + name;
    }
    return all;
}
