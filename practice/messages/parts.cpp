/*
 * Describes in one table how the parts of a player's state are shown to his client, and uses it in
 * two ways. Through addParts a client can ask for any part as a whole, and changesOf compares two
 * states of a part and returns the messages that tell the difference. How finely it is told
 * depends on the row: the whole part, its changed members, or the changed entries of one list. A
 * new part therefore needs a row here, not new code.
 */
#include "practice/parts.h"

#include "practice/messages.h"
#include "practice/raids.h"
#include "rules/Messages.h"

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

// Nothing is compared here. Parts with a status carry Done ahead of their content, just as in the
// answer to their request.
Changes wholePart(const Part& part, const Json::Value& now) {
    return {{replyTo(part.request), part.status ? Reply(Done, now) : Reply(now)}};
}

// From {"a": 1, "b": 2} to {"a": 1, "b": 3} only {"b": 3} is sent. When no member differs, there
// is no message at all.
Changes changedMembers(const Part& part, const Json::Value& before, const Json::Value& now) {
    Json::Value changed;
    for (const std::string& name : now.getMemberNames()) {
        if (now[name] != before[name]) changed[name] = now[name];
    }
    return changed.isNull() ? Changes() : Changes{{part.message, changed}};
}

// Entry by entry. Where clients know no message for one that is gone, only the whole part tells them that, or
// of a change beside the list.
Changes changedEntries(const Part& part, const Json::Value& before, const Json::Value& now) {
    // Lists without a key name their entries by place, so there an entry that moves counts as
    // changed.
    const auto nameOf = [&part](const Json::Value& list, Json::ArrayIndex place) {
        return part.key ? list[place][part.key] : Json::Value(place);
    };
    const Json::Value &list = now[part.list], &listBefore = before[part.list];
    // Starts with all former entries; the loop below takes out each one that is still there, so
    // what remains has gone. The pointers lead into before, which stays untouched.
    std::map<Json::Value, const Json::Value*> gone;
    for (Json::ArrayIndex i = 0; i < listBefore.size(); ++i) gone[nameOf(listBefore, i)] = &listBefore[i];
    Changes changed;
    for (Json::ArrayIndex i = 0; i < list.size(); ++i) {
        const Json::Value name = nameOf(list, i), &entry = list[i];
        // Empty for a new entry, which is therefore always told.
        const auto known = gone.extract(name);
        if (known && *known.mapped() == entry) continue;
        changed.emplace_back(part.message, part.told == Part::Entries ? Reply(entry) : Reply(name, entry));
    }

    Json::Value rest = now, restBefore = before;
    rest.removeMember(part.list);
    restBefore.removeMember(part.list);
    // Without a message for lost entries, a loss or a change beside the list replaces all the
    // single messages by the whole part.
    if (part.gone == ReplyId()) return gone.empty() && rest == restBefore ? changed : wholePart(part, now);
    // Losses come first, then what stands beside the list, then new and changed entries. If entry
    // 1 vanishes, 2 changes and 3 is new, clients hear of 1, then of 2 and 3.
    Changes all;
    for (const auto& [name, entry] : gone) all.emplace_back(part.gone, name);
    if (rest != restBefore) all.emplace_back(replyTo(part.request), rest);
    all.insert(all.end(), changed.begin(), changed.end());
    return all;
}

} // namespace

std::span<const Part> parts() {
    return kParts;
}

// Callers should ask only about parts that differ: a Whole part yields its message even when
// before equals now.
Changes changesOf(const Part& part, const Json::Value& before, const Json::Value& now) {
    switch (part.told) {
    case Part::Whole: return wholePart(part, now);
    case Part::Members: return changedMembers(part, before, now);
    case Part::Entries:
    case Part::NamedEntries: return changedEntries(part, before, now);
    }
    return {};
}

void addParts(Messages& m) {
    for (const Part& part : kParts) {
        // The lambda may keep a reference to the row, since kParts lives as long as the program.
        m.on(part.request, [&part](Player& p) -> Reply {
            // This must come before the state is read, so that the answer already shows the new
            // arrangement.
            if (part.request == messages.formations) arrangeForRaid(p); // he looks at it
            const Json::Value& shown = p.state[part.name];
            if (part.status) return {Done, shown};
            return shown;
        });
    }
}

} // namespace practice
