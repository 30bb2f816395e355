// What heroes do in battle, as strips of pictures to be looked at side by side: each one's skill or stratagem
// against a full army. By the heroes' numbers: battle_film 10 26 draws pictures/film_10.png and film_26.png.
// Without any: a whole battle. With the word "armies": those of the campaign's first maps.
#include "rules/battle/Stratagems.h"
#include "tests/battlefield.h"
#include "tests/strip.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string_view>

namespace {

void film(int hero) {
    constexpr int kPictures = 16, kColumns = 4;
    constexpr float kBetween = 0.15f, kEntrance = 1.2f; // seconds
    Battlefield field;
    FightDuel duel;
    duel.init(reportOf({.attackers = {hero}}), fightTables());
    const auto& troops = duel.armies[0].troops;
    const bool isScholar = std::ranges::any_of(troops, [](const FightTroop& troop) {
        return troop.isAlive() && stratagems::isScholar(troop.hero().soldier);
    });
    FightView* const battle = FightView::create();
    field.window()->addChild(battle);
    battle->prepareWithContent(duel, !isScholar); // in the tutorial's battle all have their skill at once
    field.stage.step(kEntrance);
    Strip strip(field.stage, {0, 0, 960, 640}, kColumns);
    for (int i = 0; i < kPictures; ++i) strip.add(kBetween);
    strip.save("film_" + std::to_string(hero));
}

// A whole battle of full armies, a picture each quarter of a second.
void filmAll() {
    Battlefield field;
    field.enter(reportOf());
    Strip strip(field.stage, {0, 0, 960, 640}, 8);
    while (!field.stage.sees("Replay")) strip.add(0.25f);
    strip.save("film");
}

void filmArmies() {
    constexpr int kMaps = 6, kColumns = 3;
    Battlefield field;
    std::optional<Strip> strip;
    for (int map = 0; map < kMaps; ++map) {
        Json::Value report = reportOf({.defenders = {103, 123, 111, 110, 101, 114, 115, 120, 164}});
        report["dad"]["clo"] = int(clothOfChapter(map));
        report["dad"]["gar"] = int(garbOfChapter(map));
        field.enter(report, true);
        if (!strip) strip.emplace(field.stage, engine::Rect{0, 0, 960, 640}, kColumns);
        strip->add(0.1f);
    }
    strip->save("film_armies");
}

} // namespace

int main(int count, char** words) {
    Stage::prepare();
    if (count == 1) filmAll();
    if (count == 2 && std::string_view(words[1]) == "armies") return filmArmies(), 0;
    for (int i = 1; i < count; ++i) film(std::atoi(words[i]));
}
