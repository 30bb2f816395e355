// The ground on which words and pictures float. When something opens below it, or their window closes, words
// that have been read go; everything else moves to where it hides nothing.
#pragma once

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Layout.h"
#include "engine/actions/action.h"

namespace ui {

// How words can look: the smaller, the more easily they find room.
struct ToastLook {
    const char* size;
    engine::Size edges;
    float widest;
};
constexpr ToastLook kLargeToast{"size3", {80, 40}, 720}, kSmallToast{"size2", {28, 16}, 720},
    kNarrowToast{"size2", {28, 16}, 290}, kSlimToast{"size2", {28, 16}, 216};

class Toast : public SFScale9Sprite {
public:
    static Toast* create(engine::Size size);
    static Toast* create(engine::Label* words, engine::Size edges);
    static Toast* create(const Text& words, const ToastLook& look = kLargeToast);

    void settle(engine::Point wish); // near it, where it hides the least
    void setInAir();                 // without a frame: large pictures over a land
    bool says(const std::string& words) const;
    void nod();
    void makeRoom(); // for the next reward
    bool leave();    // once he has read it, if it isn't news
    static engine::Action* floatAway();

    void update(float seconds) override;
    void draw() override;

private:
    void setWords(engine::Label* words, engine::Size edges);

    engine::Ref<engine::Label> words_; // or pictures
    engine::Weak<CCWinForm> home_;     // over which he reads it
    bool hasHome_ = false, isLeaving_ = false, isInAir_ = false;
    float age_ = 0, lookedAt_ = 0;
    float hidden_ = 0; // when it looked
};

} // namespace ui
