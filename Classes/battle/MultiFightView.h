// A team battle on the screen: both sides wait in their corners, and duels are fought on up to five lines at
// once, until the result can be read.
//
//     MultiFightView::show(id);                             // fetches it first
#pragma once

#include "Classes/battle/BattleLineCtr.h"
#include "Classes/battle/WaitFieldSprite.h"
#include "engine/scene/layer.h"

class MultiFightView : public engine::Layer, IDuelCtrListener {
public:
    static void show(const std::string& id); // over the present screen, in place of another team battle

    static MultiFightView* multiFightView(const MultiFightData& battle) {
        return engine::make<MultiFightView>(battle);
    }
    bool init(const MultiFightData& battle);

    void play();
    void stop();
    void replay();
    void back();
    void showResultView();
    const MultiFightData& getData() const { return battle_; }

    bool keyBackClicked() override {
        back();
        return true;
    }

private:
    void battleLineDuelEnd() override;
    bool startNext();
    MultiFightArmyInfo* find(int side, const std::string& name);
    void setUp();

    MultiFightData battle_;
    engine::Ref<engine::Node> ground_;
    std::vector<engine::Ref<BattleLineCtr>> lines_;
    std::array<engine::Ref<WaitFieldSprite>, 2> fields_;
    size_t next_ = 0; // duel
    bool isPlaying_ = false;
};
