// The choice of a kingdom: one of the three, or the one that fate picks, which is worth more silver. Lies
// over whatever screen the player comes from and opens his castle at the end.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"

class SFActionEvent;

// The three emblems. While fate is undecided the middle one turns and becomes the next one again and again.
class CCRotationView : public engine::Node {
public:
    static CCRotationView* create() { return engine::make<CCRotationView>(); }
    bool init() override;

    void play();
    void stop();      // the middle one faces the player again
    void move2Icon(); // the outer ones go into the middle one
    void setSelect(const std::string& picture) { icons_[0]->setPicture(picture); }

private:
    void playAction();
    void turnFaceDown();

    engine::Ref<engine::Sprite> icons_[3]; // the middle one first
    size_t next_ = 0;
};

class CountryChooseView : public engine::Layer {
public:
    static CountryChooseView* create() { return engine::make<CountryChooseView>(); }
    bool init() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    bool keyBackClicked() override;

private:
    void initMainView();
    engine::Node* choicePage();
    engine::Node* detailsPage();
    engine::Node* randomPage();
    void show(engine::Node* page, std::initializer_list<engine::Node*> buttons);

    void itemOnclick(int kingdom);
    void showRandomView();
    void showSelectView();
    void showDetails(int kingdom);
    void btnChoose();
    void receiver_world_select_msg(SFActionEvent* event);
    void showFate();        // the emblem of the kingdom
    void showJoined();      // and all about it
    void comfirmCallback(); // into the game

    int chosen_ = -1; // -1: fate's choice
    engine::Ref<engine::Node> window_, choice_, details_, random_, cancel_, join_, enter_;
    engine::Ref<engine::Sprite> picture_;
    engine::Ref<engine::Label> about_;
    engine::Ref<engine::BitmapLabel> reward_;
    engine::Ref<engine::Node> days_; // of fate's gift
    engine::Ref<CCRotationView> emblems_;
    ViewNotify notify_;
};
