// How fast a battle is shown: its first blows at their own pace, and so is what is worth a look. Otherwise a
// long one goes as fast as it must to end while he still likes to watch it.
//
//     pace_.watch(0.5f, 0.4f);                  // half a second in slow motion
//     hasten(field, pace_.update(dt, actions)); // each frame; so many actions are still to come
#pragma once

class FightPace {
public:
    void watch(float seconds, float pace) { watching_ = seconds, pace_ = pace; }
    void feelBlow();                                   // everything stops for a blink
    void stand(float seconds) { standing_ = seconds; } // meanwhile nobody strikes
    bool isStanding() const { return standing_ > 0; }
    float update(float dt, int actionsLeft);

private:
    float watched_ = 0; // seconds of the battle
    float watching_ = 0, pace_ = 1;
    float standing_ = 0;
};
