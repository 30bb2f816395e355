// A button as large as its words, that grows a little under the finger and tells every step of the touch:
//
//     SFButton* donate = SFButton::create(ui::label("LegionDonateLayer_Donate"), "toast.png");
//     donate->addTargetWithActionForControlEvents({this, &LegionList::donate}, SFControl::UpInside);
//
// Where pictures of a fixed size will do, and only the tap counts, ui::button is shorter.
#pragma once

#include "Classes/ui/SFControl.h"
#include "Classes/ui/SFScale9Sprite.h"
#include "engine/scene/label.h"

class SFButton : public SFControl {
public:
    // The ground is a picture that stretches, or none.
    static SFButton* create(engine::Label* title, std::string_view ground = {});
    bool init(engine::Label* title, std::string_view ground);

    void setTitle(const std::string& title);
    void setMargins(float horizontal, float vertical); // around the title, when there is a ground
    void setIsHighlighted(bool highlighted) override;

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    void layOut();

    engine::Ref<engine::Label> title_;
    engine::Ref<SFScale9Sprite> ground_;
    engine::Size margins_{24, 12};
};
