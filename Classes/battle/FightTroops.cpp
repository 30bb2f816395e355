/*
 * Stands two armies of nine cells each on the ground, and tells where a troop is, whose picture
 * lies at a point and how much room they take. A cell's number holds its row (grid % 3) and its
 * column (grid / 3), and both lists of the class count 9 * army + grid. Pictures are fetched one
 * troop a call, apart from lineUp, which makes the troops anew. It also enters them in Rank nodes,
 * which draw one part of several troops at a depth of their own. Troops are held weakly, so a
 * lookup has to cope with an empty place.
 */
#include "Classes/battle/FightTroops.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kFirstRow = 380, kBetweenRows = 120; // the middle of its cells

// Draws one part of several troops.
class Rank : public Node {
public:
    bool init(FightPart part) {
        part_ = part;
        return true;
    }
    // Held weakly: a troop that is gone is passed over in visit, and the rank doesn't keep him
    // alive.
    void add(FightTroopSprites* troop) { troops_.emplace_back(troop); }
    void visit() override {
        for (const Weak<FightTroopSprites>& troop : troops_) {
            if (troop) troop->visitInRank(part_);
        }
    }

private:
    FightPart part_ = FightPart::Men;
    std::vector<Weak<FightTroopSprites>> troops_;
};

// All of them on a battlefield, in place of the last ones.
class Ranks {
public:
    // The ranks share one tag and getChildByTag gives one node at a time, hence the loop. The
    // object itself may go once the troops are added, since the ground keeps the nodes.
    explicit Ranks(Node* ground) : ground_(ground) {
        while (Node* const last = ground->getChildByTag(kRank)) last->removeFromParent();
        feet_ = raise(FightPart::Ground, FightOrder::Traces);
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column)
                men_[size_t(row + 3 * column)] = raise(FightPart::Men, orderOf(row, column));
            faces_[size_t(row)] = raise(FightPart::Faces, orderOf(row, 3));
        }
        signs_ = raise(FightPart::Signs, FightOrder::Signs);
    }
    void add(FightTroopSprites* troop, int army, int grid) {
        for (Rank* const rank : {feet_, men_[size_t(grid)], faces_[size_t(grid % 3)], signs_})
            rank->add(troop);
        // Tags run from 100 to 108 and from 200 to 208, clear of kTraces (300) and kRank (301).
        ground_->addChild(troop, orderOf(grid % 3, grid / 3), 100 * (army + 1) + grid);
    }
    Node* getSigns() const { return signs_; }

private:
    static constexpr int kRank = FightTroopSprites::kTraces + 1; // a tag
    // Leaves the first place of each row free for what FightOrder::behind gives. With Rows at 9,
    // row 1 has 14 for what is behind, 15 to 17 for its columns and 18 for its faces; row 2 ends
    // at 23, just below ShadedSigns.
    static int orderOf(int row, int column) {
        return FightOrder::Rows + FightOrder::kOfRow * row + 1 + column;
    }
    Rank* raise(FightPart part, int order) {
        Rank* const rank = make<Rank>(part);
        ground_->addChild(rank, order, kRank);
        return rank;
    }

    Node* ground_;
    Rank *feet_, *signs_;
    std::array<Rank*, 9> men_;
    std::array<Rank*, 3> faces_;
};

// How far behind their captain the last of his men are seen.
float reachOf(const AnimationsSoldier& moves) {
    constexpr float kSize = 0.75f; // of what the sheets show, in the nearest row
    const auto& men = moves.men[FightCompany::kWait].frames;
    if (men.empty()) return 0;
    float last = 0;
    for (const Point place : moves.places) last = std::min(last, place.x);
    const float back =
        AnimationsSoldier::kMiddle.x + men[0]->getOffset().x - men[0]->getRect().size.width / 2;
    return -(last + back) * kSize;
}

int kindOf(const FightTroop& troop) {
    return gameWorld()->getModelGeneral()->getHeroRaw(troop.gid).getsoldierAnimId();
}

} // namespace

// Turns getGround round: feet stand at 328, 208 and 88 in rows 0 to 2. A point at y = 150 gives
// 178 / 120 = 1.48, so row 1. Points beyond the field count to the nearest row.
int FightOrder::behind(Point ground) {
    const float row = (kFirstRow + FightTroopSprites::kFeet.y - ground.y) / kBetweenRows;
    return Rows + kOfRow * std::clamp(int(std::lround(row)), 0, 2);
}

// Column 0 is nearest the enemy, and each row further down stands 20 further out. Grid 4 is row 1,
// column 1: 220 left of the middle, at y = 260. Army 1 is the mirror image.
Point FightTroops::getCell(int army, int grid) {
    const int row = grid % 3, column = grid / 3;
    const float x = kWindowWidth / 2 - 100 - float(100 * column + 20 * row);
    return {army ? kWindowWidth - x : x, kFirstRow - kBetweenRows * float(row)};
}

// Gives nobody once the hero of that name has fallen. The pointer leads into army.troops, so it is
// good only as long as that army, and lineUp compares it by address.
const FightTroop* FightTroops::findCommander(const FightArmy& army) {
    const auto found = std::ranges::find_if(army.troops, [&](const FightTroop& troop) {
        return troop.isAlive() &&
               gameWorld()->getModelGeneral()->getHeroRaw(troop.gid).getName() == army.name;
    });
    return found == army.troops.end() ? nullptr : &*found;
}

// One a frame, while the curtain still hangs there: they take longest, and whoever loaded all of them at once
// would hold up the curtain when it parts.
void FightTroops::fetchNext(const FightDuel& duel) {
    if (const FightTroop* const troop = findNext(duel)) {
        // Read only after findNext, which may have moved the count on past empty cells. A size of
        // 13 means army 1, grid 4.
        const size_t army = fetched_.size() / 9;
        AnimationsSoldier* const moves =
            AnimationsSoldierMgr::shared()->getAnimationsSoldier(kindOf(*troop), duel.armies[army].garb);
        moves->getSheet(duel.getCloths()[army]);
        fetched_.emplace_back(moves);
    }
    expectNext(duel);
}

void FightTroops::expectNext(const FightDuel& duel) {
    if (const FightTroop* const troop = findNext(duel))
        AnimationsSoldierMgr::shared()->expect(kindOf(*troop), duel.armies[fetched_.size() / 9].garb);
}

// Whose pictures are still to be fetched. Nobody stands at the places before him.
const FightTroop* FightTroops::findNext(const FightDuel& duel) {
    // Fills the cells of the fallen with empty entries, so that an index in fetched_ means the
    // same cell as in troops_; getSpace relies on it. When it returns a troop, fetched_.size() is
    // his index, and the caller has to add his entry.
    for (; fetched_.size() < troops_.size(); fetched_.emplace_back()) {
        const FightTroop& troop = duel.armies[fetched_.size() / 9].troops[fetched_.size() % 9];
        if (troop.isAlive()) return &troop;
    }
    return nullptr;
}

void FightTroops::lineUp(Node* ground, const FightDuel& duel, Colour light) {
    // A fresh node for the traces takes away what the last battle left on the ground.
    ground->removeChildByTag(FightTroopSprites::kTraces);
    ground->addChild(Node::create(), FightOrder::Traces, FightTroopSprites::kTraces);
    Ranks ranks(ground);
    signs_ = ranks.getSigns();
    for (int army : {0, 1}) {
        const FightTroop* const commander = findCommander(duel.armies[size_t(army)]);
        const bool isOwn = duel.armies[size_t(army)].name == gameWorld()->getModelPlayerInfo()->getNickName();
        for (int grid = 0; grid < 9; ++grid) {
            Weak<FightTroopSprites>& place = troops_[size_t(9 * army + grid)];
            if (place) place->removeFromParent();
            const FightTroop& one = duel.armies[size_t(army)].troops[size_t(grid)];
            if (!one.isAlive()) continue;
            // The cell before his is the one behind him in the same column, but not for row 0:
            // there grid - 1 would be in another column, or below zero for grid 0.
            const bool isInFront =
                grid % 3 > 0 && duel.armies[size_t(army)].troops[size_t(grid - 1)].isAlive();
            place =
                FightTroopSprites::create(one, getCell(army, grid), army == 0, duel.getCloths()[size_t(army)],
                                          duel.armies[size_t(army)].garb, entranceOf(duel, army),
                                          &one != commander ? (isOwn ? FightTitle::Name : FightTitle::None)
                                          : isInFront       ? FightTitle::CommanderInFront
                                                            : FightTitle::Commander);
            place->setLight(light);
            ranks.add(place, army, grid);
        }
    }
}

// Who has leapt at a foe is struck there.
Point FightTroops::getPlaceNow(int army, int grid) const {
    const FightTroopSprites* const one = get(army, grid);
    return one ? one->getPlaceNow() : getCell(army, grid);
}

std::optional<FightTroops::Place> FightTroops::find(Point at) const {
    for (int row : {2, 1, 0}) { // those in front hide those behind
        // Runs through the three columns of both armies in this row: place 4 in row 2 is army 1,
        // column 1, so grid 5.
        for (int place = 0; place < 6; ++place) {
            const int army = place / 3, grid = 3 * (place % 3) + row;
            const FightTroopSprites* const one = get(army, grid);
            if (one && one->isVisible() && one->getPlace().contains(at)) return Place{army, grid};
        }
    }
    return std::nullopt;
}

Rect FightTroops::getSpace() const {
    constexpr float kSide = 78, kBelow = 62;
    // Starts inside out, so that the first troop sets both corners. If nobody is visible it stays
    // so, and the sizes below are held at 0.
    Point low{kWindowWidth, kWindowHeight}, high;
    for (int place = 0; place < 18; ++place) {
        const FightTroopSprites* const one = troops_[size_t(place)];
        if (!one || !one->isVisible()) continue;
        // Measured from the cell and not from where he is now, so a leap to a foe doesn't shift
        // the sides.
        const Point at = getCell(place / 9, place % 9);
        const AnimationsSoldier* const moves =
            size_t(place) < fetched_.size() ? fetched_[size_t(place)].get() : nullptr;
        const float side = moves ? std::max(kSide, reachOf(*moves)) : kSide;
        low = {std::min(low.x, at.x - side), std::min(low.y, at.y - kBelow)};
        high = {std::max(high.x, at.x + side), std::max(high.y, one->getTop())};
    }
    return {low, {std::max(0.0f, high.x - low.x), std::max(0.0f, high.y - low.y)}};
}

void FightTroops::hail(int army) {
    for (int grid = 0; grid < 9; ++grid) {
        FightTroopSprites* const one = get(army, grid);
        if (one && !one->isCommander()) one->hail();
    }
}

// Moves the one rank that draws the signs of both armies: below Shade, or back above Actor.
void FightTroops::shadeSigns(bool isDark) {
    if (signs_) signs_->setZOrder(isDark ? FightOrder::ShadedSigns : FightOrder::Signs);
}

// Takes the winner as 0 or 1, so that 1 - winner is the other army. Those already out of sight
// don't run.
void FightTroops::end(int winner) {
    for (int grid = 0; grid < 9; ++grid) {
        if (FightTroopSprites* const one = get(winner, grid)) one->playCheer();
        FightTroopSprites* const other = get(1 - winner, grid);
        if (other && other->isVisible()) other->playFlight();
    }
}
