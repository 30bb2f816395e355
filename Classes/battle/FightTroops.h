// All troops on the battlefield, by army and position: where their cells lie, and who is still there.
//
//     troops_.fetchNext(fight_.duelData());      // each frame, before and after
//     troops_.lineUp(ground, fight_.duelData(), light);
//     if (FightTroopSprites* const one = troops_.get(0, 4)) one->playBeHit(done);
#pragma once

#include "Classes/battle/FightTroopSprites.h"

#include <optional>

class FightTroops {
public:
    struct Place {
        int army, grid;
    };
    static engine::Point getCell(int army, int grid);    // its middle
    static engine::Point getGround(int army, int grid) { // where one stands in it
        return getCell(army, grid) + FightTroopSprites::kFeet;
    }

    // Who leads them in person: they go by his name. Or nobody.
    static const FightTroop* findCommander(const FightArmy& army);

    void expectNext(const FightDuel& duel);                                         // has his pictures read
    void fetchNext(const FightDuel& duel);                                          // his pictures
    void lineUp(engine::Node* ground, const FightDuel& duel, engine::Colour light); // anew
    FightTroopSprites* get(int army, int grid) const { return troops_[size_t(9 * army + grid)]; }
    // The middle of his cell, or of what is one while he strikes.
    engine::Point getPlaceNow(int army, int grid) const;
    std::optional<Place> find(engine::Point at) const; // whose picture is there
    engine::Rect getSpace() const;                     // for all of them, with their flags
    void hail(int army);                               // its commander has come
    void shadeSigns(bool isDark); // around a hero who has his moment; else they lie over whoever strikes
    void end(int winner);         // they cheer, and whoever is left of the others runs

private:
    const FightTroop* findNext(const FightDuel& duel);

    std::array<engine::Weak<FightTroopSprites>, 18> troops_;
    engine::Weak<engine::Node> signs_;                    // of all of them
    std::vector<engine::Ref<AnimationsSoldier>> fetched_; // the moves of each
};
