#include "practice/parts.h"

#include "practice/messages.h"

namespace practice {

namespace {

constexpr Part kParts[] = {
    {"playerInfo", messages.player, Part::Members, messages.player},
    {"equip", messages.gear, Part::NamedEntries, messages.gearChanged, "el", "id", false, messages.gearGone},
    {"appoint", messages.merchants},
    {"shop", messages.gearShop},
    // before the heroes: clients reckon their strength with it when they hear of them
    {"science", messages.sciences},
    {"general", messages.heroes, Part::NamedEntries, messages.heroChanged, "agl", "rid"},
    {"formation", messages.formations, Part::NamedEntries, messages.formationChanged, "fl"},
    {"train", messages.trainings, Part::NamedEntries, messages.trainingChanged, "tl", "gi", false,
     messages.training},
    {"world", messages.world},
    {"castle", messages.castle, Part::NamedEntries, messages.buildingChanged, "bl", "rid"},
    {"conscription", messages.conscription},
    {"foodmarket", messages.foodMarket},
    {"tax", messages.taxes},
    {"dailyQuest", messages.dailyQuests},
    {"activeness", messages.activeness, Part::Whole, {}, nullptr, nullptr, true},
    {"legion", messages.legion},
    {"cd", messages.cooldowns, Part::Entries, messages.cooldownChanged, "cl", "id"},
    {"mainQuest", messages.quests},
    {"workShop", messages.workshop},
    {"mainTarget", messages.target, Part::Whole, {}, nullptr, nullptr, true},
    {"throne", messages.throne, Part::Members, messages.throneChanged},
    {"arena", messages.arena, Part::Whole, {}, nullptr, nullptr, true},
    {"effects", messages.effects},
};

} // namespace

std::span<const Part> parts() {
    return kParts;
}

void addParts(Messages& m) {
    for (const Part& part : kParts) {
        m.on(part.request, [&part](Player& p) -> Reply {
            const Json::Value& shown = p.state[part.name];
            if (part.status) return {0, shown};
            return shown;
        });
    }
}

} // namespace practice
