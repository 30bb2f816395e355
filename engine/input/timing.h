// When a tap counts, and what it means: all the spans that decide it, in seconds. Which finger wasn't heard,
// and why, the log says.
#pragma once

namespace engine::timing {

// --- a finger

// Until a person has seen what has just come under his finger.
inline constexpr double kGlance = 0.5;
// Whoever taps again so soon after a tap that didn't count hammers, and sees nothing meanwhile.
inline constexpr double kBurst = 0.45;
// What has stood there for so long he means all the same. And so long after the last window has closed, a tap
// at the same place no longer means one more window.
inline constexpr double kSettled = 1;
// A finger that comes back later does so because of what it sees there.
inline constexpr double kMemory = 2;
// On a button that is pressed fast a tap waits so long for the answer to the one before. By then one sees
// that the game is waiting.
inline constexpr double kPatience = 1;
// A finger that is down for longer isn't about to tap.
inline constexpr double kLongestTap = 1;

// --- the back key

// Until a person has seen what has come uppermost since his last press.
inline constexpr double kKeyGlance = 0.4;
// A press that comes later means what lies there.
inline constexpr double kKeyMemory = 2;
// So long a press waits for an answer of the server.
inline constexpr double kKeyPatience = 1.5;

// --- a button that is pressed many times

// A finger that stays on it for so long gives the order again and again.
inline constexpr float kHold = 0.45f;
// A new price isn't meant by a finger that was already on its way.
inline constexpr double kOnItsWay = 0.1;
// Taps that follow one another so soon are one series; after a longer pause one has looked and thought.
inline constexpr double kInARow = 0.5;

} // namespace engine::timing
