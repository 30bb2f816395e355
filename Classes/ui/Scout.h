// Who tries battles before they are fought, with the player's own heroes. Both work a little in each frame,
// as children of whoever has asked; they are made in the battle's folder.
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/Screens.h"
#include "engine/base/callback.h"
#include "engine/scene/node.h"

#include <json/value.h>

#include <optional>
#include <string>
#include <utility>
#include <vector>

enum class AdviceFor { Defeat, Duel, BattleAhead }; // what LocalMessage::AdviceFound is about

constexpr bool isLikely(int victories) { // so many in ten battles
    return victories >= 7;
}
constexpr bool isHard(int victories) { // then it matters how near he is
    return victories <= 2;
}
constexpr const char* chancesColour(int victories) { // of whom one would beat so often in ten battles
    constexpr int kUnlikely = 3;
    return isLikely(victories) ? "color_green1" : victories >= kUnlikely ? "color_yellow1" : "color_red2";
}

// Says in a sentence whether an army can be beaten now, and whether his heroes stand well for that. How they
// should stand he only says to whom that army has beaten.
//
//     scout_ = Scout::create();
//     if (scout_) scout_->ask(battle, {this, &WarpathArmyView::hearScout});
class Scout : public engine::Node {
public:
    static Scout* create() { return dynamic_cast<Scout*>(screens::create("FightScout")); }

    // The battle that he would fight now: a report of which nothing has happened yet. He forgets the one
    // before.
    virtual void ask(const Json::Value& battle, const engine::Callback& found) = 0;
    virtual void read(const Json::Value& battle) = 0; // without a word about it
    virtual const std::string& getWords() const = 0;
    virtual bool isSeeking() const = 0;     // as he stands it would be hard, and nothing better is known yet
    virtual bool isOrderEnough() const = 0; // another order would win, or do much better
    virtual int getBeginner() const = 0;    // a hero who should train first; 0 for nobody
    virtual const ModelFormation::Battle& getBattle() const = 0;
};

struct Prospect {   // of an order against them, in the numbers that he sees
    int won = 0;    // battles of ten
    int stars = 0;  // of a usual victory; 0 for an unlikely one
    int spared = 0; // of ten men after a lucky one, and of ten after an unlucky one; 0 likewise
    int felled = 0; // of a hundred foes, where it is hard; else 0
    auto operator<=>(const Prospect&) const = default;
    bool isWorthAWord(const Prospect& before) const { // instead of that one
        constexpr int kMuch = 2, kMen = 3;
        const bool sparesMen =
            stars > before.stars || (stars == before.stars && spared >= before.spared + kMen);
        return won >= before.won + kMuch || (won >= before.won && before.stars > 0 && sparesMen);
    }
    // One victory more is no gain where each of them costs more men.
    bool isBetterThan(const Prospect& before) const {
        constexpr int kMuch = 2;
        return *this > before && (won >= before.won + kMuch || spared >= before.spared);
    }
    bool isSeenAbove(const Prospect& before) const { // a few men more or less look much the same
        return std::pair(won, stars) > std::pair(before.won, before.stars) || isWorthAWord(before);
    }
};

struct Fate {                                              // of a troop, in most battles
    float left = 0;                                        // the part of its men that stands at the end
    int round = 0;                                         // in which it falls; 0: it doesn't
    bool isMissing() const { return left <= 0 && !round; } // nobody has marched out with him
    bool operator==(const Fate&) const = default;
};

struct Reason {
    int hero = -1; // of whom it speaks
    std::string words = {};
};

// Shows how often he wins with his heroes in certain places, and what a victory would usually look like: the
// first numbers at once, and more exact ones soon after. An order has the same outlook whenever it is shown.
// It also knows what becomes of each troop, and why.
//
//     outlook_ = Outlook::create();
//     if (outlook_) outlook_->show(formation->getBattle(), places); // again whenever something has changed
class Outlook : public engine::Node {
public:
    static constexpr engine::Size kBoard{260, 158}; // around its middle, with its ground
    static Outlook* create() { return dynamic_cast<Outlook*>(screens::create("FightOutlook")); }
    // Whoever tells the order before it will hear what has changed.
    virtual void show(const ModelFormation::Battle& battle, const ModelFormation::Places& places,
                      const ModelFormation::Places& before = {}) = 0;
    virtual bool isExact() const = 0; // it won't change any more
    virtual bool isKnown() const = 0; // the first battles have been tried

    enum Side { Own, Foes };
    virtual Fate getFate(Side side, int place) const = 0;
    virtual std::string getStory(Side side, int place) const = 0; // that fate in words, and whose work it is
    // Whom those words name: the foes who strike a hero most, or whom a foe strikes. Nobody while another
    // order is being tried.
    virtual std::vector<int> getOpponents(Side side, int place) const = 0;
    virtual const Reason& getReason() const = 0; // what decides it, or what has changed; once it is exact
    void onTold(const engine::Callback& told) { told_ = told; }
    int getChance() const { return chance_; } // battles won of ten, as it is shown
    virtual Prospect getProspect() const = 0;
    // Where he hardly ever wins, it shows how near he is: the part of the foe's men who still stand at the
    // end, on average.
    virtual double getStanding() const = 0;
    // What another order would bring now, if it has been tried: nothing when men, gear or anything else has
    // changed since.
    virtual std::optional<Prospect> recall(const ModelFormation::Battle& battle,
                                           const ModelFormation::Places& places) const = 0;
    // Then it can be tried again, as soon as nothing else is; whoever waits hears when it is known.
    virtual void tryBesides(const ModelFormation::Battle& battle, const ModelFormation::Places& places) = 0;
    virtual int64_t countMissing() const = 0; // men, as he would march out; 0 for a few

protected:
    engine::Callback told_;
    int chance_ = 0;
};
