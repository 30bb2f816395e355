/*
 * Leads a player through the battle, the castle and the world, and writes down where the named
 * buttons stand. Each button gets nine offsets, one from each anchor of the screen. The order of
 * the visits matters: grow() supplies buildings, recruits and armour before the windows that show
 * them are opened, and each window is closed again before the next.
 */
#include "tests/buttons.h"

#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class Surveyor : public Player {
public:
    explicit Surveyor(Size shape) : Player(shape) {
        start();
        play("Zhao");
    }
    void grow() {
        own("castle", "bl",
            json::parse(R"([{"rid": 0, "lv": 22}, {"rid": 2, "lv": 1}, {"rid": 8, "lv": 5}])"));
        // The same numbers return in "recruit 14" and "recruit 26", which findButtons() looks for
        // later.
        own("general", "crl", json::parse("[14, 26]"));
        own("playerInfo", "gs", 2000);
        // Waits until the game itself knows the new step, before armour is put on the first active
        // hero.
        EXPECT_TRUE(patiently([] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 2000; }));
        constexpr int kArmour = 6; // put on, it can be strengthened
        SFGameSimulator::shared()->sendActionRequest(
            messages.putOn, gameWorld()->getModelGeneral()->getActiveListItem(0).getRid(), kArmour);
    }

    // A button that is missing fails the test but doesn't stop it: the loop below is skipped, so
    // the name gets no entry and the others are still measured.
    void note(std::initializer_list<const char*> names) {
        rest();
        for (const char* name : names) {
            const Node* const button = ui::named(name);
            EXPECT_TRUE(button) << "nobody sees \"" << name << "\"";
            // The anchor's number is also the index in Places. A centre at (100, 60) seen from an
            // anchor at (20, 0) is noted as (40, 30).
            for (int corner = UpLeft; button && corner <= DownRight; ++corner)
                places[name][size_t(corner)] =
                    (button->getWorldBox().centre() - adapterPoint(0, 0, Point9(corner))) * 0.5f;
        }
    }
    // In a window that opens, and closes again.
    template <class Open>
    void note(const Open& open, std::initializer_list<const char*> names) {
        open();
        note(names);
        host.stage.back();
        rest();
    }

    std::map<std::string, Places> places;
};

template <class... Arguments>
auto order(Arguments... arguments) {
    // Captures by value, since the message is sent long after order() has returned.
    return [=] { SFGameSimulator::sendLocal(arguments...); };
}

} // namespace

std::map<std::string, Places> findButtons(Size shape) {
    using Building = buildings::Building;
    using Tell = LocalMessage;
    Surveyor player(shape);
    ActiveOption::openBattleView();
    player.note({"back"});
    player.note(order(Tell::Tutor, int(TutorOrder::OpenNextArmy)), {"attack", "formation"});

    ActiveOption::openCastleView();
    player.grow();
    player.note({"campaign", "world"});
    player.note(order(Tell::OpenBuilding, int(Building::Hall)), {"shengji", "shengguan"});
    player.note(order(Tell::OpenBuilding, int(Building::Academy)), {"keji"});
    player.note(hooks::EnhanceView::switchViewStrengthen, {"strengthen", "close"});
    player.note([] { ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training"); }, {"train"});
    player.note(hooks::ArmyView::switchTableViewScience, {"science 0"});
    for (const auto& [kind, hero] :
         {std::pair(HeroKind::Physical, "recruit 14"), std::pair(HeroKind::Support, "recruit 26")}) {
        const auto open = [&player, kind] {
            hooks::ArmyView::switchTableViewRecruit();
            player.rest();
            // The kind is added to the first order for recruits, so the two enumerations must run
            // in step. The rest before it lets the view open first.
            SFGameSimulator::sendLocal(Tell::Tutor, TutorOrder::ShowRecruits + int(kind));
        };
        player.note(open, {hero});
    }
    player.note(hooks::MissionView::switchToMainTargetView, {"claim"});

    ActiveOption::openWorldView();
    player.rest();
    player.note(order(Tell::Tutor, int(TutorOrder::OpenCapital)), {"move"});
    player.note(order(Tell::Tutor, int(TutorOrder::InvestInCapital)), {"invest"});
    return player.places;
}
