#include "practice/parts.h"

#include "practice/messages.h"

namespace practice {

namespace {

constexpr Part kParts[] = {
    {"playerInfo", 400, Part::Members, 10400},
    {"equip", 500, Part::NamedEntries, 10507, "el", "id", false, 10508},
    {"appoint", 507},
    {"shop", 510},
    {"science", 802}, // before the heroes: clients reckon their strength with it when they hear of them
    {"general", 800, Part::NamedEntries, 10807, "agl", "rid"},
    {"formation", 801, Part::NamedEntries, 10816, "fl"},
    {"train", 803, Part::NamedEntries, 10822, "tl", "gi", false, 10823},
    {"world", 900},
    {"castle", 1000, Part::NamedEntries, 11001, "bl", "rid"},
    {"conscription", 1300},
    {"foodmarket", 1303},
    {"tax", 1308},
    {"dailyQuest", 1500},
    {"activeness", 2700, Part::Whole, 0, nullptr, nullptr, true},
    {"legion", 1700},
    {"cd", 1900, Part::Entries, 11901, "cl", "id"},
    {"mainQuest", 2100},
    {"workShop", 2200},
    {"mainTarget", 2500, Part::Whole, 0, nullptr, nullptr, true},
    {"throne", 2900, Part::Members, 12901},
    {"arena", 2600, Part::Whole, 0, nullptr, nullptr, true},
    {"effects", 3244},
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
