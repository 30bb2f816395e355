// A box in which lines write themselves, letter by letter. An arrow at their end says that a tap leads on.
//
//     words_ = add(this, Typewriter::create({960, 160}, {.right = 120}), {.anchor = DownLeft});
//     words_->write("The gate is waiting, my lord.");
//     ...
//     if (!words_->finish()) nextLine();             // at each tap
#pragma once

#include "engine/base/geometry.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

class Typewriter : public engine::Node {
public:
    struct Look {
        float left = 60, right = 60; // of the text: the room beside it
        const char* ground = "pop_bg2.png";
    };
    static constexpr float kHeight = 160;
    static Typewriter* create(engine::Size size, const Look& look) {
        return engine::make<Typewriter>(size, look);
    }
    static Typewriter* atFoot(engine::Node* parent, const Look& look, int z = 0); // of the screen
    bool init(engine::Size size, const Look& look);

    void write(const std::string& line, const engine::Callback& written = {});
    bool finish(); // writes the rest of it at once; no when all of it has been there for a moment
    void clear();
    void fadeIn(float seconds); // the box; it writes when it can be seen
    void fadeOut(float seconds, const engine::Callback& gone);

private:
    bool isThere() const { return ground_->getOpacity() >= 229; }
    void type(float seconds);
    void show();
    void showArrow();

    std::string line_;
    size_t shown_ = 0;    // bytes of it
    float sinceLast_ = 0; // letter
    engine::Callback written_;
    engine::Ref<engine::Node> ground_;
    engine::Ref<engine::Label> text_;
    engine::Ref<engine::Sprite> arrow_;
    float width_ = 0; // of the text
};
