// The curtain between the game and a battle: two blades meet on black, and part again over the battlefield.
// It hangs over the current screen, only one at a time, and lets no touch through.
//
//     FightCurtain::close({this, &FightMgr::begin});
//     FightCurtain::await({this, &FightView::giveUp});  // while the report is fetched
//     FightCurtain::open({this, &FightView::showBattleSprites}, {this, &FightView::doPlay});
#pragma once

#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

#include <optional>

class FightCurtain : public engine::ColourLayer {
public:
    static FightCurtain* get(); // the one that hangs there, or nothing
    static void close(const engine::Callback& closed);
    static void await(const engine::Callback& leave); // after a few seconds the player may leave
    static void open(const engine::Callback& parting, const engine::Callback& opened);
    static void remove();
    // By who knows where it will be, while the curtain still hangs there.
    static bool wasTapped(const engine::Node* thing);

    static FightCurtain* create() { return engine::make<FightCurtain>(); }
    bool init() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    bool keyBackClicked() override; // leaves where the player may, and does nothing before

private:
    void meet();
    void showWayOut();
    void lift();
    void part();
    void end();

    engine::Ref<engine::Sprite> blades_;
    engine::Ref<engine::Node> wayOut_; // once there is one
    std::optional<engine::Point> tap_; // the last one
    engine::Callback closed_, leave_, parting_, opened_;
};
