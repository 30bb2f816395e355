// How fast a battle is shown: its first blows at their own pace, and so is what is worth a look. From then on
// it gathers speed, the more so when it is clear who wins or when it drags on. A finger that stays on the
// field hastens it, but never its last blow.
//
//     pace_.watch(0.5f, 0.4f);                           // half a second in slow motion
//     hasten(field, pace_.update(dt, actions, isClear)); // each frame; so many actions are still to come
#pragma once

class FightPace {
public:
    void watch(float seconds, float pace) { watching_ = seconds, pace_ = pace; }
    void feelBlow(bool isLast = false); // everything stops for a blink, and for two when a company falls
    void stand(float seconds) { standing_ = seconds; } // meanwhile nobody strikes
    bool isStanding() const { return standing_ > 0; }
    void press() { pressed_ = 0; }
    void release() { pressed_ = -1; }
    bool isHastened() const; // by that finger
    float update(float dt, int actionsLeft, bool isClear);

private:
    float watched_ = 0; // seconds of the battle
    float watching_ = 0, pace_ = 1;
    float latest_ = 1; // pace
    float standing_ = 0;
    float pressed_ = -1; // seconds; below 0: no finger is there
};
