// Under a troop: what usually becomes of it in the battle that the player thinks over. A slim bar says how
// much of it is left; of the player's own who fall it says the round. A new fate glides
// in, so that he sees what his last move has done.
//
//     mark_ = add(troop, FateMark::create(FateMark::Own), {.at = {0, 4}, .from = DownCentre});
//     mark_->show(outlook_->getFate(Outlook::Own, 4)); // again after each move
#pragma once

#include "Classes/ui/Layout.h"
#include "Classes/ui/Scout.h"

class FateMark : public engine::Node {
public:
    enum Side { Own, Foe };
    static FateMark* create(Side side) { return engine::make<FateMark>(side); }
    bool init(Side side);

    void show(const Fate& fate);
    void forget();             // nobody knows it
    void showLeft(float left); // on its way there

private:
    Fate fate_{-1};
    float left_ = 1;
    engine::Ref<Node> bar_;
    engine::Ref<engine::ProgressBar> men_;
    engine::Ref<engine::Label> round_; // nothing for foes: it is enough to see that they fall
};
