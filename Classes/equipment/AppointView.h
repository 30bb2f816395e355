// The merchants, a tab of the equipment window: four deal in horses and four in cloaks, some of them come and
// go. For silver each brings a piece of his wares; what has been brought stands below.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/Messages.h"

class DialogueView;
class ModelAppointMerchantRaw;
class SFActionEvent;
class SFCheckBox;

class AppointView : public engine::Layer {
public:
    static AppointView* create() { return engine::make<AppointView>(); }
    bool init() override;
    void onEnter() override;

private:
    enum Kind { Horses, Cloaks };
    static constexpr int kMerchants = 4, kSlots = 5;
    static Kind kindOf(int merchant) { return merchant > 3 ? Cloaks : Horses; }

    void initButtons();
    void initLeftAreaNew(); // the merchants of the shown kind, and places for their wares
    void addMerchant(int index);
    void showWares(); // what each may bring, those in the dark that the player has as good
    void addWares(const ModelAppointMerchantRaw& row, float x);
    void updateAppointData();                       // who of them is present; the last of them is selected
    int getThird() const { return 10 * kind_ + 2; } // who comes when he is called
    bool canCall() const;
    void receiveMerchants(SFActionEvent* event);
    void riseInVip();          // and more is open to him
    void select(int merchant); // -1: nobody
    void selectKind(Kind kind);
    void takeIn(const Json::Value& brought);
    void showAppointInfo(const std::vector<int>& items);

    // Deals. Each adds pieces to those that wait for room in the store house, and they must not grow too
    // many.
    void clickMerchant(int merchant);
    void clickAppointButton();
    void clickQuickAppointButton();
    bool canEmploy(int deals);
    void callMerchant();
    void sendCall(Kind kind);
    void obey(SFActionEvent* event); // the tutorial presses the button
    void receiveAppoint(SFActionEvent* event);
    void tellRest(); // how long it lasts
    void receiveCall(SFActionEvent* event);
    void receiveClearCD(SFActionEvent* event);

    void clickDirectSellButton();            // asks first, until the player wants no more questions
    std::vector<int> getItemsToSell() const; // of what has been brought
    void keepAnswer(SFCheckBox* never);
    void sendSellEquipmentRequest(std::vector<int> items);
    void receiveSale(SFActionEvent* event);

    DialogueView* openDialog(const ui::Text& message, engine::Size size = {480, 320});

    Kind kind_ = Horses;
    int selected_ = -1;        // merchant
    bool isPreferred_ = false; // by the player: while he is there no other one is selected
    std::vector<int> results_;
    Answer deals_{messages.employFiveTimes}; // to five at once
    engine::Ref<engine::Node> merchants_, wares_, brought_;
    engine::Ref<engine::Sprite> frame_;
    engine::Ref<SFMenuItemImage> items_[kMerchants], call_, employAll_, sellAll_;
    engine::Ref<engine::Label> price_;
    engine::Ref<SFRadioButtonGroup> kinds_;
    engine::Weak<DialogueView> dialog_;
    ViewNotify notify_;
};
