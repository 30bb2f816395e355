// A knob on a track: picks a whole number between two others.
//
//     sound_ = SFSlider::sliderFromFiles("set_slider_b.png", "set_slider_p.png", "food_select.png");
//     sound_->setMinimumValue(0);
//     sound_->setValue(volume);
//     sound_->addTargetWithActionForControlEvents({this, &SettingView::change}, SFControl::ValueChanged);
#pragma once

#include "Classes/ui/SFControl.h"
#include "engine/scene/sprite.h"

class SFSlider : public SFControl {
public:
    // Pictures of the empty track, the filled one and the knob.
    static SFSlider* sliderFromFiles(std::string_view track, std::string_view progress,
                                     std::string_view thumb) {
        return engine::make<SFSlider>(track, progress, thumb);
    }
    bool init(std::string_view track, std::string_view progress, std::string_view thumb);

    float getValue() const { return value_; }
    void setValue(float value); // the listeners hear of it also when it stays the same
    void setMinimumValue(float value);
    float getMaximumValue() const { return maximum_; }
    void setMaximumValue(float value);

    void setContentSize(engine::Size size) override; // its length alone: it stays as thick as it is

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override { follow(touch); }
    void ccTouchEnded(engine::Touch*) override { letGo(); }
    void ccTouchCancelled(engine::Touch*) override { letGo(); }

protected:
    bool takes(const engine::Touch* touch) const;
    bool isUpright_ = false;

private:
    void follow(const engine::Touch* touch);
    void letGo();
    void show();

    engine::Ref<engine::Sprite> track_, progress_, thumb_;
    float value_ = 1, minimum_ = 1, maximum_ = 100;
};

// An upright one that is pulled like a lever: it stands at its top, and its owner hears when it is let go.
class SFSlider_V : public SFSlider {
public:
    static SFSlider_V* sliderFromFiles(std::string_view track, std::string_view progress,
                                       std::string_view thumb) {
        return engine::make<SFSlider_V>(track, progress, thumb);
    }
    bool init(std::string_view track, std::string_view progress, std::string_view thumb);
    void seTouchEndCallBack(const engine::Callback& callback) { pulled_ = callback; }

    bool ccTouchBegan(engine::Touch* touch) override { return takes(touch); } // does not jump to the finger
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override; // back to its top, and nobody hears of it

private:
    engine::Callback pulled_;
};
