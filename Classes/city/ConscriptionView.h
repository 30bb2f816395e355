// The barracks call up soldiers for food: how many, and what they eat.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/SFSlider.h"
#include "rules/Answers.h"

class SFActionEvent;

class ConscriptionView : public DialogueBaseView {
public:
    static ConscriptionView* create() { return engine::make<ConscriptionView>(); }
    // Whom he finds chosen: all whom his food feeds; those whom his heroes lack; or, on his way to a battle,
    // besides as many as he can have for a little, so that he needn't come back before the next one.
    enum Purpose { All, Missing, March };
    bool init() override { return init(All); }
    bool init(Purpose purpose);

private:
    void initLayer();
    void addSlider();
    void addButtons(bool isHungry);
    Node* tellOfRanks();
    void chooseMissing();
    void chooseForMarch();
    void changeCount(SFSlider* slider);
    void recruit();
    void findHelp(bool isMarketOpen); // when there is no food
    void callFreely();
    void receiveFreeCall(SFActionEvent* event);
    void receiveConscription(SFActionEvent* event);
    int foodFor(int soldiers) const;
    int soldiersFor(int food) const;

    Purpose purpose_ = All;
    int count_ = 0, cost_ = 0, missing_ = 0; // the last ones in the ranks of his heroes
    int free_ = 0;                           // who would follow a free call
    engine::Ref<SFSlider> slider_;
    engine::Ref<engine::Label> chosen_, food_;
    ViewNotify notify_;
};

void refuseFreeCall(answers::ConscriptFreely answer); // says why nobody comes

// What a conscription took and brought, over everything until the next touch.
class ConscriptionResult : public CCWinForm {
public:
    static void initLayer(int foodCost, int extra, int troops);
    bool init(int foodCost, int troops);
    void closeCCWinForm() override;
    static engine::Point above(); // where its words stay free

    bool ccTouchBegan(engine::Touch*) override;
};
