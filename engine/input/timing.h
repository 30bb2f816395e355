// All spans, in seconds, that decide when a tap counts and what it means. The log says which tap didn't, and
// why.
#pragma once

namespace engine::timing {

// --- a finger

// So long a player needs to see what has just come under his finger.
inline constexpr double kGlance = 0.5;
// A player who taps again so soon after a tap that didn't count is hammering, and sees nothing meanwhile.
inline constexpr double kBurst = 0.45;
// What has stood there for so long is meant even by hammering. And only so long after the last window has
// closed does a tap at the same place count: until then it was to close one more window.
inline constexpr double kSettled = 1;
// A player who has pressed like buttons at one place three times, each so soon after the one before, goes on
// without looking: another button has to have stood there for as long as for hammering.
inline constexpr double kRhythm = 1;
// Then the latest tap is forgotten: a finger that comes back means what stands there by now.
inline constexpr double kMemory = 2;
// On a button for many fast taps, a tap waits so long for the answer to the one before. By then the player
// sees that the game is waiting.
inline constexpr double kPatience = 1;
// A finger that is down for longer isn't about to tap.
inline constexpr double kLongestTap = 1;

// Two taps that follow each other so soon are a double one.
inline constexpr double kDoubleTap = 0.3;

// --- the back key

// So long a player needs to see which window has come uppermost since his last press. It asks whether to
// leave the game only when everything is settled.
inline constexpr double kKeyGlance = 0.4;
// Then the last press is forgotten: the next one means what is uppermost by now.
inline constexpr double kKeyMemory = 2;
// So long a press waits for an answer of the server.
inline constexpr double kKeyPatience = 1.5;

// --- a finger that stays

// On a button that is pressed many times it gives the order again and again.
inline constexpr float kHold = 0.45f;
// On a thing it asks for more about that.
inline constexpr float kLongPress = 0.8f;
// On the button for it, it talks.
inline constexpr float kTalk = 1;
// On a battlefield it hastens the battle.
inline constexpr float kHasten = 0.3f;

// --- a button that is pressed many times

// A finger that comes down so soon after a new price has been shown still means the old one.
inline constexpr double kOnItsWay = 0.1;
// Taps that follow one another so soon are one series; in a longer pause the player has looked and thought.
inline constexpr double kInARow = 0.5;

} // namespace engine::timing
