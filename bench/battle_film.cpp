// What heroes do in battle, as strips of pictures to be looked at side by side: each one's skill or stratagem
// against a full army. By the heroes' numbers: battle_film 10 26 draws pictures/film_10.png and film_26.png.
// Without any: a whole battle.
#include "rules/battle/Stratagems.h"
#include "tests/battlefield.h"
#include "tests/strip.h"

#include <algorithm>
#include <cstdlib>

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

} // namespace

int main(int count, char** words) {
    Stage::prepare();
    if (count == 1) filmAll();
    for (int i = 1; i < count; ++i) film(std::atoi(words[i]));
}
