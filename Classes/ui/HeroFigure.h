// A hero from head to foot, in what he wears: his horse stands behind him, on his back he carries the weapon
// that he was given, and his armour and his cloak have the colours of their ranks. A piece that he has just
// been given is seen to come.
//
//     figure_ = add(this, HeroFigure::create(), {.at = {480, 190}, .anchor = DownCentre});
//     figure_->show(hero); // again whenever he or his gear has changed
#pragma once

#include "engine/scene/node.h"

#include <array>

class HeroFigure : public engine::Node {
public:
    // Whoever wants to hear of taps on him says so.
    static HeroFigure* create(const engine::Callback& tapped = {}) {
        return engine::make<HeroFigure>(tapped);
    }
    bool init(const engine::Callback& tapped);
    void show(int heroId);                  // 0: nobody
    void leaveHorse() { isOnFoot_ = true; } // where there is no room for it

private:
    struct Piece {
        int row = 0; // of the tables, 0 for none
        engine::Ref<Node> shown;
    };
    void come(size_t place);

    engine::Callback tapped_;
    int hero_ = 0;
    bool isOnFoot_ = false;
    std::array<Piece, 4> worn_;
};
