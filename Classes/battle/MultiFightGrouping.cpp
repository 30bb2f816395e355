/*
 * Shows both sides gathering before a team battle, and offers the ground that such screens share.
 * News arrives through two hooks, which hand it to the screen, and this passes it to the waiting
 * fields of both sides.
 */
#include "Classes/battle/MultiFightGrouping.h"

#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/FieldBars.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(MultiFightGrouping);

namespace {

// The hooks know the screen as a plain Node; the cast holds because the caller must pass a
// MultiFightGrouping.
const auto answeredTeam =
    hooks::MultiFightGrouping::updateGrouping.answer([](Node& field, const ModelSeigeTeamInfo& team) {
        static_cast<MultiFightGrouping&>(field).updateGrouping(team);
    });
const auto answeredBoost = hooks::MultiFightGrouping::updateAndCheckBoost.answer(
    [](Node& field, const std::string& army, int boosts) {
        static_cast<MultiFightGrouping&>(field).updateAndCheckBoost(army, boosts);
    });

} // namespace

Node* battleGround(const std::string& land) {
    Node* const ground = Node::create();
    ground->setContentSize({kWindowWidth, kWindowHeight});
    ground->setAnchor(0.5f, 0.5f);
    ground->setScale(adapterGetScaleX(), adapterGetScaleY());
    ground->setPosition(adapterGetScreenCenter());
    showLand(ground, land);
    return ground;
}

void showLand(Node* ground, const std::string& name, float lower) {
    constexpr int kLand = 2, kUnderAll = -1;
    // The former land goes first, so this may be called again with each piece of news.
    ground->removeChildByTag(kLand);
    Sprite* const land = Sprite::create(name, "battle_sys_bg00.webp");
    land->setCovering(true);
    add(ground, land, {.at = {0, -lower}, .from = Centre, .tag = kLand, .z = kUnderAll});
    // The ground is already stretched by the screen's scales; dividing by them leaves the land
    // with the cover scale alone, in its true proportions.
    land->setScale(adapterGetCoverScale() / adapterGetScaleX(), adapterGetCoverScale() / adapterGetScaleY());
}

void keepShape(Node* thing) {
    const float wide = adapterGetScaleX(), high = adapterGetScaleY(), least = std::min(wide, high);
    // On a ground stretched by 2 and 1.5 the thing gets 0.75 and 1, which makes 1.5 both ways: it
    // fits and is not distorted.
    thing->setScale(least / wide, least / high);
}

bool MultiFightGrouping::init() {
    // While they gather the chat's button stands in the attackers' corner, and strips lie above and below.
    constexpr float kFaces = 20; // over the soldiers
    constexpr Point kPlaces[] = {{84, kOrdersBar}, {0, -kSidesBar - kFaces}};
    if (!Layer::init()) return false;
    ground_ = battleGround("battle_sys_bg01.webp");
    addChild(ground_);
    for (const int side : {0, 1}) {
        fields_[size_t(side)] = WaitFieldSprite::waitFieldSprite(side, false);
        add(ground_.get(), fields_[size_t(side)].get(), {kPlaces[side]});
    }
    return true;
}

void MultiFightGrouping::updateGrouping(const ModelSeigeTeamInfo& team) {
    // A negative corps id means that no such corps defends, and the other land is shown.
    const bool isAtPeace = team.getDefenderNpcCorpsId() < 0;
    showLand(ground_, isAtPeace ? "battle_sys_bg02.webp" : "battle_sys_bg01.webp",
             kSidesBar / adapterGetScaleY()); // the castle stands below it
    for (const auto& field : fields_) field->setSeigeData(team);
}

void MultiFightGrouping::updateAndCheckBoost(const std::string& army, int boosts) {
    for (const auto& field : fields_) field->updateAndCheckBoost(army, boosts);
}
