// A button as large as its words, that grows a little under the finger and tells every step of the touch:
//
//     SFButton* close = SFButton::buttonWithLabelAndBackgroundSprite(
//         ui::label("Common_Comfirm"), SFScale9Sprite::spriteWithFile("toast.png"));
//     close->addTargetWithActionForControlEvents({this, &CCWinForm::closeCCWinForm}, SFControl::UpInside);
//
// Where pictures of a fixed size will do, and only the tap counts, ui::button is shorter.
#pragma once

#include "Classes/ui/SFControl.h"
#include "Classes/ui/SFScale9Sprite.h"
#include "engine/scene/label.h"

#include <map>
#include <optional>

class SFButton : public SFControl {
public:
    enum State { Normal = 1, Highlighted = 2 }; // the second under a finger

    static SFButton* buttonWithTitleAndFontNameAndFontSize(const std::string& title, std::string_view font,
                                                           float fontSize);
    static SFButton* buttonWithBackgroundSprite(SFScale9Sprite* ground);
    // The ground becomes as large as the title and its margins, or the button as large as the ground.
    static SFButton* buttonWithLabelAndBackgroundSprite(engine::Label* title, SFScale9Sprite* ground,
                                                        bool keepsGround = false) {
        return engine::make<SFButton>(title, ground, keepsGround);
    }
    bool init(engine::Label* title, SFScale9Sprite* ground, bool keepsGround);

    // What a state has none of its own of is as in the normal one.
    void setTitleForState(const std::string& title, State state);
    void setTitleColorForState(engine::Colour colour, State state);
    void setTitleLabelForState(engine::Label* label, State state);
    void setBackgroundSpriteForState(SFScale9Sprite* ground, State state);
    std::string getTitleForState(State state) const { return *find(&Look::title, state); }
    engine::Colour getTitleColorForState(State state) const { return *find(&Look::colour, state); }
    engine::Label* getTitleLabelForState(State state) const { return find(&Look::label, state); }
    SFScale9Sprite* getBackgroundSpriteForState(State state) const { return find(&Look::ground, state); }

    void setMargins(float horizontal, float vertical); // around the title, when there is a ground
    void setIsHighlighted(bool highlighted) override;

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    struct Look {
        std::optional<std::string> title;
        std::optional<engine::Colour> colour;
        engine::Ref<engine::Label> label;
        engine::Ref<SFScale9Sprite> ground;
    };
    template <class T>
    const T& find(T Look::*part, State state) const {
        const auto own = looks_.find(state);
        return own != looks_.end() && own->second.*part ? own->second.*part : looks_.at(Normal).*part;
    }
    template <class T>
    void replace(engine::Ref<T>& part, T* by, int z);
    void layOut();

    std::map<State, Look> looks_;
    engine::Size margins_{24, 12};
    bool keepsGround_ = false;
};
