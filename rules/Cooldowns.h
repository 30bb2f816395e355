// What has to rest for a while after it was done, by the rows of cd.json.
#pragma once

namespace cooldowns {

enum Kind : int {
    Levy,
    HardTrain,
    Build,
    Enhance,
    Appoint,
    Campaign,
    Conscription,
    Shop,
    // The game's list also has these, though nothing of them ever rests:
    Train,
    IncreaseBuilding
};

// One of them. Some kinds exist more than once, like the builders.
class Id {
public:
    constexpr Id(Kind kind, int index = 0) : number_(10 * kind + index) {}
    constexpr explicit Id(int number) : number_(number) {}

    constexpr operator int() const { return number_; }
    constexpr int getKind() const { return number_ / 10; }
    constexpr int getIndex() const { return number_ % 10; }

private:
    int number_;
};

} // namespace cooldowns
