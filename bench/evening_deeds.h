// What a lord does on an evening in his castle, by taps, each deed from beginning to end. He gives up as soon
// as his game says that something has gone wrong, and never complains himself: whoever watches him knows why.
#pragma once

#include "tests/players/player.h"

#include <span>

class EveningLord : public Player {
public:
    using Player::Player;

    bool enters(const std::string& name); // his castle, and a new lord the game before
    void goHome();                        // whatever lies over the castle
    Json::Value purse();                  // as he has seen it last
    Json::Value letters();                // that he has kept

    // By its way (tests/players/beginner_ways.h), from the castle on.
    bool gives(RequestId order, bool isAgain = false);
    bool collects(RequestId order); // all that can be claimed by it: one claim follows the other

    void rest(); // as long as there is hope
    bool awaits(const std::string& words);
    bool taps(const std::string& words) { return awaits(words) && (rest(), host.stage.tap(words)); }
    bool presses(const char* key) { return taps(text(key)); }
    bool tapsTag(int tag);
    bool tapsNamed(const char* name);
    bool leavesBattle(); // with its result
    bool isLost() const { return isThrownOut() || !complaint().empty(); }

private:
    void watch() override;
    bool hopes(const std::function<bool()>& isSo); // waits for it, until something has gone wrong

    Json::Value purse_;
};

struct Deed {
    const char* name;
    std::string request; // that asks the server for it, as the line knows it (bench/line.h)
    // Whether he was told that it is done. Letters have words.
    bool (*act)(EveningLord& lord, const std::string& words);
    bool hasFight = false; // its losses are luck
};
std::span<const Deed> deeds();
