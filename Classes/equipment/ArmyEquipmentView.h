// What the heroes wear, as a tab of the equipment window and in a window of its own. A piece of gear is
// dragged from the store onto the hero, or back, or tapped twice. The one that was touched last is marked,
// and beside it stands what it would change; a finger that stays on it shows all that there is to know.
#pragma once

#include "Classes/equipment/GearStore.h"
#include "Classes/equipment/HeroSlots.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/ArmyHeroInfo.h"
#include "Classes/ui/Carrier.h"
#include "Classes/ui/GearDresser.h"
#include "Classes/ui/GearTrial.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/HeroFigure.h"
#include "Classes/ui/HeroScreen.h"
#include "rules/Messages.h"

class SFActionEvent;

class ArmyEquipmentView : public engine::Layer, public HeroScreen {
public:
    static ArmyEquipmentView* create() { return engine::make<ArmyEquipmentView>(); }
    bool init() override;
    void onEnter() override;
    void beginWith(int hero, int piece) override;
    void onExit() override;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    void addFigure();
    void updateModel(SFActionEvent* event);
    void refreshSoon(); // once a frame, however many messages have come
    void refresh();
    void showHero();
    void updateOtherInfo(); // the slots, on the panel about the hero
    int findBetter() const; // the best of the store that would do him good
    void wearBest();
    void dressAll();
    void offerBest();

    // Pieces are known by their ids. One lies in the store or is worn by the hero who is shown, or neither.
    const ModelHero& hero() const;
    bool isWorn(int item) const { return slots_ && slots_->getPicture(item); }
    engine::Node* getPicture(int item) const;
    int getItemUnder(const engine::Touch* touch) const; // kNone for nothing
    void mark(int item);
    void showChange(const std::string& words);
    void tellOutlook();

    // The way of the one that is held.
    int getHeld() const { return carrier_->getThing(); }
    bool isPulledOut(const engine::Touch* touch);
    void lift(int item, engine::Point finger);
    engine::Node* getLandingArea() const;
    engine::Rect getLanding() const;
    void request(); // it changes its place
    void giveUp();  // without an answer
    void flyHome();
    void letGo(); // at once
    engine::Point placeOf(int item) const;
    void requestMount(int hero, int item);
    void requsetUnmount(int hero, int item);

    void showEquipmentInfo();
    engine::Node* showEquipmentInfoById(int item);
    void openEnhance();
    void checkGuide(SFActionEvent* event);

    static constexpr int kNone = Carrier::kNothing;

    engine::Ref<HeroColumn> heroes_;
    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<HeroFigure> figure_;
    engine::Ref<HeroSlots> slots_;
    engine::Ref<GearStore> store_;
    engine::Ref<engine::Node> boxes_;
    engine::Ref<engine::Label> name_, change_, tooYoung_, outlook_;
    engine::Ref<GearTrial> trial_; // of that piece
    engine::Ref<SFMenuItemImage> wearBest_, dressAll_;
    engine::Ref<engine::Sprite> wornMark_, storeMark_;
    int marked_ = kNone;

    engine::Ref<Carrier> carrier_;
    engine::Ref<engine::Node> landing_; // shows where the piece may go
    int markedBefore_ = kNone;
    std::pair<int, int> read_{0, kNone}; // the hero, and the piece that was tapped last
    engine::Ref<CheckLongPress> press_;

    Answer putOn_{messages.putOn}, takenOff_{messages.takeOff};
    engine::Ref<GearDresser> dresser_;
    struct { // of the server
        int piece = kNone;
        bool isPutOn = false;
        std::string outcome; // told once it is so
    } asked_;
    ViewNotify notify_;
};
