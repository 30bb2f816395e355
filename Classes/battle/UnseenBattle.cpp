/*
 * Keeps the outcome of a battle as a finished sentence in the settings until it can be told. There
 * is one entry, so a later battle replaces an earlier one.
 */
#include "Classes/battle/UnseenBattle.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"
#include "engine/system/settings.h"
#include "rules/battle/FightDuel.h"

namespace {

std::string key() {
    return gameWorld()->getModelPlayerInfo()->settingKey("UNSEEN_BATTLE_");
}

} // namespace

void unseen::remember(const FightDuel& battle) {
    const int grade = battle.getGrade();
    // The player is taken to be the attacker, armies[0]; a grade above 0 is his victory, and 0 a
    // draw.
    const std::string& foe = battle.armies[1].name;
    engine::settings().setString(key(), grade > 0   ? text("UnseenBattle_Won", foe, grade)
                                        : grade < 0 ? text("UnseenBattle_Lost", foe)
                                                    : text("UnseenBattle_Drawn", foe));
}

void unseen::forget() {
    engine::settings().remove(key());
}

void unseen::tell() {
    const std::string words = engine::settings().getString(key());
    if (words.empty()) return;
    // Removed before it is shown, so it is told once.
    forget();
    DialogueView::showDialog(words); // he may still be looking round
}
