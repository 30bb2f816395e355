/*
 * Builds a framed box about one troop: hero and level, skill, soldiers and morale. It shows the
 * numbers of the moment when it is made and doesn't follow later changes.
 */
#include "Classes/battle/TroopBox.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelSoldierRaw.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/SFscalBoxNode.h"

using namespace engine;
using namespace ui;

Node* troopBox(const FightTroop& troop) {
    constexpr float kMargin = 20; // inside the frame
    constexpr Style kName{.font = "font1", .colour = "white_1"}, kWhat{.font = "font1", .colour = "yellow_1"};
    ModelGeneral* const heroes = gameWorld()->getModelGeneral();
    const ModelHeroRaw& hero = heroes->getHeroRaw(troop.gid);
    const std::string& skill = heroes->getSkillRaw(hero.getSkillId()).getName();
    const auto row = [](Label* what, const Text& value) { return line({what, label(value)}, 6); };
    Node* const words =
        column({row(label(hero.getName(), kName), text("FightView_Level", troop.level)),
                row(label("FightView_Skill", kWhat), skill.empty() ? Text("FightView_NO") : Text(skill)),
                row(label("FightView_SoldierNum", kWhat),
                    formatString("%'d/%'d", troop.soldiers, troop.maxSoldiers)),
                row(label("FightView_Morale", kWhat), troop.morale)});
    const Size size = words->getContentSize();
    // The frame follows the words, with the margin on both sides: 200 by 90 becomes 240 by 130.
    Node* const box = SFscalBoxNode::create({size.width + 2 * kMargin, size.height + 2 * kMargin});
    add(box, words, {.from = Centre, .anchor = Centre});
    return box;
}
