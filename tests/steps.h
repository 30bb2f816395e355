// What the steps of a way mean on the screen (beginner_ways.h), and the way home.
//
//     goHome(player);
//     for (const std::string& step : findWay(messages.levy)->getSteps())
//     player.host.stage.tap(findStep(player.host.stage, step));
#pragma once

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Named.h"
#include "tests/stage.h"

// The button of that name, or whatever shows the text of that key; null while nobody sees it.
inline engine::Node* findStep(const Stage& stage, const std::string& step) {
    if (engine::Node* const named = ui::named(step)) return named;
    return stage.find(LangBundleMgr::shared()->has(step) ? text(step) : step); // some come from tables
}

inline void pull(Stage& stage, const engine::Node* lever) {
    const engine::Rect box = lever->getWorldBox();
    stage.drag({box.centre().x, box.top() - 10}, {box.centre().x, box.bottom() - 10});
}

template <class Player>
void goHome(Player& player) { // into his castle, whatever lies over it
    constexpr int kMostWindows = 8;
    ActiveOption::openCastleView();
    player.rest();
    for (int i = 0; i < kMostWindows; ++i) {
        CCWinForm* const window = CCWinForm::uppermost();
        if (!window || window->getisMainScrene()) return;
        window->closeCCWinForm();
        player.rest();
    }
}
