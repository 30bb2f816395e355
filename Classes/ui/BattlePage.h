// What a window shows that offers a battle for a place, or with a lord: the place with who holds it, his men
// before it, how the battle would go and what it brings. In all of them the same things stand at the same
// place:
//
//     facts       the place, its lord, his heroes and his men
//     forecast
//     what it brings                             What helps?
//     Formation   another way   conditions            Attack
//
//     page_ = add(box, BattlePage::create(lands::kHarvest, picture("scene_farm1.png"), this));
//     page_->showFacts({line({label("ResourceInfoView_Time", kCaption), clock}, 8)});
//     page_->addBattle()->ask(messages.farms, grid); // unless there is nobody to fight
#pragma once

#include "Classes/ui/BattleAhead.h"

class BattlePage : public engine::Node {
public:
    static constexpr engine::Size kForm{860, 560};
    static constexpr engine::Point kFirst{108, 76}, kSecond{260, 76}, kAttack{752, 76}; // buttons

    static BattlePage* create(int land, Node* sight, Node* window) {
        return engine::make<BattlePage>(land, sight, window);
    }
    bool init(int land, Node* sight, Node* window); // above which its questions open

    void showFacts(const std::vector<Node*>& lines);
    void showGain(const std::vector<Node*>& things);      // beside one another
    void showConditions(const std::vector<Node*>& lines); // before one may attack; with the men he lacks
    void showInstead(const ui::Text& words);              // of a forecast

    BattleAhead* addBattle(const engine::Callback& heard = {}); // called with each news of who stands there

private:
    void meet();
    void layConditions();
    Node* createCall();
    void countMen();
    void callMen();

    engine::Weak<Node> window_;
    engine::Ref<BattleAhead> battle_;
    engine::Ref<Node> lord_, board_, conditions_;
    int64_t missing_ = 0; // men, in his ranks
    engine::Callback heard_;
};
