/*
 * Keeps the victories over each army of the campaign and finds the battle reports that belong to
 * them. Players' victories are saved by noteVictory, while those of lords are reckoned anew from
 * the day on which they reached the level. victoriesOver joins both by time, and recordsOf and
 * findRecord each read the first, the best and the latest from that list, so they must count its
 * places alike. A lord's report is fought only when somebody asks for it, and is then published
 * under a name that finds it again.
 */
#include "practice/records.h"

#include "practice/battles.h"
#include "rules/CampaignRules.h"

#include <ranges>

namespace practice {

namespace {

constexpr size_t kRing = 5;

struct Victory {
    int lord, level;
    int64_t time;
};

// In the order in which they happened.
std::vector<Victory> victoriesOver(World& world, const Json::Value& army) {
    std::vector<Victory> victories;
    // Lord, level and time, in the order in which noteVictory appends them.
    for (const Json::Value& known : std::as_const(world.document)["victories"][army["id"].asString()])
        victories.push_back({known[0].asInt(), known[1].asInt(), known[2].asInt64()});

    // A lord rises in the course of a day and meets them one after the other, as soon as he can beat them.
    // Some rise earlier than others, and some need a few levels more.
    for (int lord = 1; lord <= Realm::kLords; ++lord) {
        // Up to three levels above the one needed. Where this goes beyond the highest level, the
        // lord never gets there and is left out below.
        const int level = levelToBeat(army) + int(luckOf(lord, army["id"].asInt()) % 4);
        const auto [day, reached] = world.realm.whenReached(lord, level);
        if (day < 0) continue;
        // Who wanted 40 and had 42 at the end of the day was there after 40/42 of it. He fights at
        // 30 to 99 percent of that time. The percentage is the same for all armies, so on one day
        // he meets the weaker ones first.
        const int64_t latest = kDay * level / reached, hour = latest * (30 + luckOf(lord, 0) % 70) / 100;
        const int64_t time = world.document["opened"].asInt64() + day * kDay + hour;
        if (time <= world.now()) victories.push_back({lord, level, time});
    }
    std::ranges::stable_sort(victories, {}, &Victory::time);
    return victories;
}

// The weaker the victor, the greater his honour. Of equals the latest one has it.
const Victory& bestOf(const std::vector<Victory>& victories) {
    // The first of the smallest is taken, which in reverse is the latest. There must be at least
    // one victory, and the result points into the list.
    return *std::ranges::min_element(victories | std::views::reverse, {}, &Victory::level);
}

std::string nameOf(const Victory& victory, const Json::Value& army) {
    return "v" + army["id"].asString() + "_" + std::to_string(victory.lord);
}

} // namespace

void setScene(Json::Value& report, const Json::Value& army) {
    const int id = army["id"].asInt();
    report["bid"] = campaign::getBattlefield(id);
    report["sky"] = int(skyOver(id));
    report["dad"]["gar"] = int(garbOfChapter(campaign::getMapOf(id)));
}

Json::Value fightAgain(World& world, int lord, int level, const Army& foe, uint32_t fate) {
    constexpr int kMostLessons = 50;
    // Each try makes him stronger and changes the fate, until he wins. After 51 defeats the result
    // is null.
    for (int lessons = 0; lessons <= kMostLessons; ++lessons) {
        Army victor = world.realm.armyOf(lord, level + lessons);
        // The report shows the level at which he won, not the one that lessons have added.
        victor.level = level;
        fillRanks(victor);
        Battle battle = fight(world, victor, foe, false, fate + uint32_t(lessons));
        if (battle.grade > 0) return battle.report;
    }
    return {};
}

void noteVictory(Player& player, const Json::Value& army, const Json::Value& report) {
    const Victory victory = {player.id, player.level(), player.now};
    Json::Value& all = player.world.document["victories"][army["id"].asString()];
    // Only the first victory counts; a later one changes neither the entry nor its report.
    if (std::ranges::any_of(all, [&](const Json::Value& known) { return known[0] == victory.lord; })) return;
    Json::Value& noted = all.append(Json::arrayValue);
    noted.append(victory.lord);
    noted.append(victory.level);
    noted.append(Json::Int64(victory.time));
    player.world.publishAs(nameOf(victory, army), report);
}

Json::Value recordsOf(World& world, const Json::Value& army) {
    const auto shown = [&](const Victory& victory) {
        const Record lord = world.realm.record(victory.lord);
        Json::Value record;
        record["nn"] = lord.name;
        record["kid"] = lord.kingdom;
        record["lev"] = victory.level;
        record["dt"] = Json::Int64(victory.time);
        return record;
    };
    const std::vector<Victory> victories = victoriesOver(world, army);
    // Of seven victories the latest five are 2 to 6, in slots 2, 3, 4, 0 and 1, and nsi names the
    // slot of the oldest. The next victory takes slot 2, and the others keep theirs.
    const size_t latest = victories.size() - std::min(kRing, victories.size());
    Json::Value records;
    records["aid"] = army["id"];
    records["fd"]["nn"] = records["bd"]["nn"] = "";
    records["nd"]["nsi"] = Json::UInt(latest % kRing);
    records["nd"]["ndl"] = Json::arrayValue;
    if (victories.empty()) return records;
    records["fd"] = shown(victories.front());
    records["bd"] = shown(bestOf(victories));
    for (size_t i = latest; i < victories.size(); ++i) records["nd"]["ndl"].append(shown(victories[i]));
    return records;
}

std::string findRecord(World& world, const std::string& name) {
    const Json::Value* army = nullptr;
    std::string kind;
    for (int map = 0; !army && !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            // Map, army and kind stand together without a mark between them: 215nd3 is slot 3 of
            // army 15 on map 2.
            const std::string id = std::to_string(map) + row["id"].asString();
            if (!name.starts_with(id)) continue;
            army = &row;
            kind = name.substr(id.size());
        }
    }
    if (!army || (*army)["type"] == kLegion) return "";
    const std::vector<Victory> victories = victoriesOver(world, *army);
    const Victory* found = nullptr;
    for (size_t i = victories.size() - std::min(kRing, victories.size()); i < victories.size(); ++i) {
        if (kind == "nd" + std::to_string(i % kRing)) found = &victories[i];
    }
    if (!victories.empty() && kind == "fd") found = &victories.front();
    if (!victories.empty() && kind == "bd") found = &bestOf(victories);
    if (!found) return "";
    const std::string id = nameOf(*found, *army);
    // A player's report was published when he won, a lord's when somebody first asked. Only
    // without one is the battle fought, with a fate that is the same each time.
    if (!world.findReport(id).empty()) return world.findReport(id);
    Json::Value report = fightAgain(world, found->lord, found->level, armyOnTheWay(world, *army),
                                    luckOf(found->lord, (*army)["id"].asInt()));
    if (report.isNull()) return "";
    report["tp"] = FightDuel::Campaign;
    setScene(report, *army);
    world.publishAs(id, report);
    return world.findReport(id);
}

} // namespace practice
