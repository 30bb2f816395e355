// Shows the player the castle of the richest lord from another kingdom whom he can beat. Lords of his own
// level come first, then weaker ones, city by city. Whoever wants that opens it over his screen; it goes by
// itself, and leads to the map at least.
#pragma once

#include "Classes/runtime/Answer.h"
#include "engine/scene/node.h"
#include "rules/Messages.h"

#include <vector>

class FoeSeeker : public engine::Node {
public:
    static FoeSeeker* create() { return engine::make<FoeSeeker>(); }
    void onEnter() override;

private:
    void begin();
    void askForPage();
    void receive();
    void finish();
    void giveUp();
    void leave() { removeFromParent(); }

    struct Castle {
        int city = 0, page = 0, lord = 0, level = 0, victories = 0; // of ten
        int64_t loot = 0;                                           // silver
        bool isBetterThan(const Castle& other) const;
    };
    Castle best_;
    std::vector<int> cities_; // that he hasn't finished; the last one comes first
    int page_ = 0;
    Answer world_{messages.world, {this, &FoeSeeker::begin}};
    Answer castles_{messages.castlesOfCity, {this, &FoeSeeker::receive}};
};
