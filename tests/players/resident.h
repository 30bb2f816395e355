// A lord who lives in his castle for days on end: time flies, news come in, hours strike, and now and then he
// does something. What he finds at the same hour of the next year must be what it was.
//
//     Resident player;
//     EXPECT_EQ(player.spendAYear(100), "");
#pragma once

#include "tests/players/traveller.h"

#include <set>

class Resident : public Traveller {
public:
    Resident();
    void live(float days, float speed);  // in frames of 1/60 s; a speed of 1 is the player's own
    std::string spendAYear(float speed); // four days: what piled up, got stuck or went wrong; nothing is best
    // Presses each button of each screen and dialog that he finds, fights what he meets, and goes to the
    // great events: once, or so many times more after the second. What piled up, as above.
    void seeEverything();
    std::string seeEverythingAgain(int rounds);
    // Taps at random, is called away, and loses the connection: in which window he got stuck.
    std::string monkeyAbout(int taps, uint32_t seed);

private:
    // All that could pile up, without what only passes by.
    struct Household {
        int objects, nodes, observers, kilobytes; // the latter on the heap; 0 under a sanitizer
    };
    Household count();
    static std::string compare(const Household& before, const Household& after, int allowed, int kilobytes);

    void strike(int hour); // what each hour brings
    void travel();         // to the world and back
    void visitHall(int hour);
    void visitEvents(); // the windows of the war events
    void complain(const std::string& what, int hour);

    void pressAll(const char* place); // that leads on from here, and closes what it has opened
    std::string pathOf(const engine::MenuItem& button) const;

    std::set<std::string> pressed_;
    Json::Value before_; // what the server knew of him before the first round
    double hours_ = 0;
    std::string trouble_; // the first
};
