// Somebody from his belt up, who talks to the player: he blinks, and while he speaks his mouth moves.
//
//     Speaker* const guest = add(box, Speaker::create("general_re14.webp"));
//     guest->speak(line);
#pragma once

#include "engine/scene/sprite.h"

class Speaker : public engine::Sprite {
public:
    static Speaker* create(const std::string& picture) { return engine::make<Speaker>(picture); }
    bool init(const std::string& picture);
    void turnRound(); // to look to the other side
    void speak(const std::string& words);

private:
    engine::Ref<engine::Sprite> lids_, mouth_; // lie over his own, closed and open
};
