// The settings page: sound, the city's animation, the account, the user agreement and newer versions.
#pragma once

#include "Classes/ui/SFRoll.h"
#include "Classes/ui/SFSlider.h"

class SettingView : public engine::Layer {
public:
    static SettingView* create() { return engine::make<SettingView>(); }
    bool init() override;
    bool keyBackClicked() override; // leaves the agreement

private:
    engine::Node* soundSection();
    engine::Node* citySection();
    engine::Node* accountSection();
    engine::Node* agreementSection();
    engine::Node* updateSection();

    void changeVolume(int volume);
    void silence(int volume) { sliders_[volume]->setValue(0); }
    void fullVolume(int volume) { sliders_[volume]->setValue(100); }
    void switchCityAnimation(SFControl* box);
    void showMore();
    void showAccountView();
    void changeAccount();
    void showExitView();
    void rateGame();
    void showAgreeInfo();
    void showSettingView(); // back from the agreement
    void update();

    engine::Ref<SFRoll> sections_;
    engine::Ref<engine::Node> agreement_;
    engine::Ref<SFSlider> sliders_[2]; // effects, music
};
