// One of the four pictures of the opening story. The second line that is told before it changes something
// there.
#pragma once

#include "Classes/ui/LivingPicture.h"

class PlotPicture : public LivingPicture {
public:
    static PlotPicture* create(int page) { return engine::make<PlotPicture>(page); }
    bool init(int page);
    void goOn();

private:
    void showCourt();
    void showCouncil();
    void showBanners();
    void showGate();
    void addTurning(engine::Node* plane, float x);
    engine::Node* later(engine::Node* plane); // what goOn() shows

    std::vector<engine::Ref<engine::Node>> later_;
    engine::Ref<engine::Node> turning_; // away, in goOn()
};
