// On a portrait: what usually becomes of that troop in the battle that the player thinks over. A slim bar
// says how much of it is left; who falls stands in the dark, with the round. A new fate glides in, so that he
// sees what his last move has done.
//
//     FateMark* const mark = add(portrait, FateMark::create(FateMark::Own, size, -12), {.from = Centre});
//     mark->show(outlook_->getFate(Outlook::Own, 4)); // again after each move
#pragma once

#include "Classes/ui/Layout.h"
#include "Classes/ui/Scout.h"

class FateMark : public engine::Node {
public:
    // As large as the face; so far above its lower edge is the middle of the bar. On a portrait that has been
    // made anew it goes on from the mark of the former one.
    enum Side { Own, Foe }; // whose fall is a loss, and whose isn't
    static FateMark* create(Side side, Size face, float height, const FateMark* former = nullptr) {
        return engine::make<FateMark>(side, face, height, former);
    }
    bool init(Side side, Size face, float height, const FateMark* former);

    void show(const Fate& fate);
    void showLeft(float left); // on its way there

private:
    Fate fate_{-1};
    float left_ = 1;
    engine::Ref<Node> bar_;
    engine::Ref<engine::ProgressBar> men_;
    engine::Ref<engine::Layer> dark_;
    engine::Ref<engine::Label> round_;
};
