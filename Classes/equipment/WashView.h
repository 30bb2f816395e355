// The refining tab of the equipment window: what each hero wears, with the attributes that refining has found
// in it, each in the colour of its worth. From here an item goes to the refining dialog, or into the chat.
#pragma once

#include "Classes/runtime/ChatShow.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/HeroScreen.h"

class ModelEquipmentData;

class WashView : public engine::Layer, public HeroScreen {
public:
    static WashView* create() { return engine::make<WashView>(); }
    bool init() override;
    void onEnter() override;
    void beginWith(int hero, int) override { heroes_->beginWith(hero); }

private:
    void initMainView();
    void updateModel(); // the heroes or their gear arrive late
    void selectHero();
    void updateHeroInfoAndHeroEquipment(); // the selected item stays selected, as long as the hero wears it
    void addItem(size_t slot, const ModelEquipmentData& item);

    void clickImgaeView(int item);
    void Show_Wash_View(int slot);
    void clickShowButton();

    engine::Ref<HeroColumn> heroes_;
    engine::Ref<engine::Node> worn_; // all that belongs to one hero
    engine::Ref<engine::Sprite> frame_;
    engine::Ref<SFMenuItemImage> show_;
    int selected_ = -1; // an item
    ChatShow chat_;
    ViewNotify notify_;
};
