// What each hero has done in a battle. Both armies stand at the sides of its result.
#pragma once

#include "engine/scene/node.h"
#include "rules/battle/FightDuel.h"

namespace deeds {

// "before" is how they marched out, "end" how it ended; "best" stands in a frame.
void show(engine::Node* board, const FightDuel& before, const FightDuel& end, const FightTroop* best);
// Where one side has more troops than a column holds, all are smaller and have their deeds beside them.
bool areCrowded(const FightDuel& before);
// Of one army. Nobody where one has fought alone, or none has done anything.
const FightTroop* findBest(const FightDuel& before, const FightDuel& end, size_t army);

} // namespace deeds
