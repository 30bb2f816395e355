// The practice server's time. It begins when the options say, runs as fast as it is told, and jumps; nothing
// on the server asks the machine for the time but this. It never goes back: when the machine's clock is set
// back, it goes on as if nothing had happened.
#pragma once

#include "practice/server.h"
#include "rules/Calendar.h"

namespace practice {

using calendar::kDay;
inline constexpr int64_t kHour = 3600;

class Clock {
public:
    explicit Clock(const Options& options);

    int64_t now() const { return int64_t(preciseNow()); }
    int64_t zone() const;            // seconds that players' clocks are ahead of UTC
    int64_t day(int64_t time) const; // the game's days begin at five in the morning
    int64_t dawn(int64_t day) const; // when it begins

    void setSpeed(double factor);
    void jump(double seconds) { timeAtStart_ += seconds; }

    // How far it has run ahead of the clocks outside. Who was told the time knows it for as long as this and
    // his own clock stand; isOff() says when he must be told again: after a jump, and once a second while the
    // two clocks run apart.
    double lead() const { return preciseNow() - outside(); }
    bool isOff(double lead) const;

private:
    double preciseNow() const { return timeAtStart_ + (outside() - outsideAtStart_) * speed_; }
    double outside() const;

    const std::function<int64_t()> outside_;
    mutable double latest_ = 0, setBack_ = 0; // the machine's clock when it was last asked, and in all
    double outsideAtStart_, timeAtStart_, speed_ = 1;
};

} // namespace practice
