// What helps against a foe, as whoever finds it tells it to screens that lead there. Each piece of advice
// says which remedy it is, whom it is about, and a sentence for the player.
//
//     Counsel counsel;
//     counsel.say({Remedy::Levels, text("FightView_Tip_Levels", name, level, merit), hero});
//     SFGameSimulator::sendLocal(LocalMessage::AdviceFound, counsel.toJson(), int(AdviceFor::Defeat));
//     hooks::WarpathStrongView::follow(Remedy::Levels, hero);
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

enum class Remedy {
    None, // only words

    // how his army stands
    Places,
    StoodBetter, // as in an earlier battle
    Shape,       // another formation
    Reserve,     // a hero who sits at home

    // what makes it stronger
    Soldiers,
    Recruit,
    Formation, // a science: one more place
    Gear,      // that he has
    Shop,
    Smiths,
    Levels,
    Science,
    Barracks,
    Hall,
    Academy,
    Armoury,
    FearedArmoury,
    FearedAcademy,

    // what keeps him from another battle
    BuyOrder,
    AwaitOrder,
    Chest, // with orders in it
    FreeCall,
    Food,
    Rest,

    // what else he can do
    Targets,
    Levy,
    Duel,
    Rival,     // in the arena
    Neighbour, // a lord on the map
    Army,      // that he has beaten before
    Comrades,  // for a raid

    // how it stands
    TryAgain, // he has only had bad luck
    Ready,
    BadLuck,
    TooStrong,
};

// Where a player goes for it: campaign/WarpathStrongView.cpp has a button for each.
enum class Way {
    None,
    Train,
    Formation,
    Strengthen,
    Dress,
    Buy,
    CallUp,
    Barracks,
    Hall,
    FreeCall,
    Academy,
    Armoury,
    Recruit,
    Study,
    Orders,
    Food,
    Targets,
    Levy,
    Visit,
    AttackAgain,
    VisitAgain,
    Raid,
    Duel,
    Challenge,
    Chest,
};

struct RemedyRow {
    Remedy remedy;
    enum Kind { Other, Order, Heroes, Town } kind; // what is another one afterwards
    Way way;
    const char* name = ""; // the text of a card that has no room for a sentence
};
const RemedyRow& rowOf(Remedy remedy);
constexpr bool isCall(Remedy remedy) { // for men
    return remedy == Remedy::Soldiers || remedy == Remedy::FreeCall;
}

struct Advice {
    Remedy remedy = Remedy::None;
    std::string words = {};
    int about = 0;               // a hero, a piece of gear, a science or an army; 0 for nobody
    std::vector<int> goods = {}; // rows of the gear that he would buy for that hero
    int won = 0;                 // battles of ten, after it; only told of cards
    explicit operator bool() const { return remedy != Remedy::None; }
    bool isOrder() const { return rowOf(remedy).kind == RemedyRow::Order; } // only where his heroes stand
};

// All that is said at once, the first thing to do first.
class Counsel {
public:
    // Steps have a number and a line each, and so has what follows them. What he can choose among stands side
    // by side, each on a card of a few short lines: what it is, and what it takes. First comes what costs
    // nothing.
    enum Form { Sentence, Step, First, Choice };
    struct Part {
        Advice advice;
        Form form = Sentence;
    };

    static Counsel read(const Json::Value& json);
    Json::Value toJson() const;

    void say(const Advice& advice, Form form = Sentence) { parts_.push_back({advice, form}); }
    void sayInOrder(const std::vector<Advice>& steps); // a list, unless it is a single one
    Advice take(Remedy remedy);                        // out of it

    const std::vector<Part>& getParts() const { return parts_; }
    bool isEmpty() const { return parts_.empty(); }
    bool names(Remedy remedy) const;
    Remedy getFirst() const;     // None where there are only words
    std::string inWords() const; // but for the cards
    std::vector<Part> getCards() const;
    // Taken out of it, since a window shows them side by side, each with its button: the cards; or all that
    // he could do, where that is more than one thing. Steps keep their numbers.
    std::vector<Part> takeBoxes();

private:
    std::vector<Part> parts_;
};
