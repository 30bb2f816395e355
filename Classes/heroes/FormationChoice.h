// The formations to choose from, what the chosen one is good for, and what the player can do with it: use it,
// or stand better in it. Against a foe, who needs the room, they stand in the title bar, each with the most
// that he has found there himself.
//
//     choice_ = add(this, FormationChoice::create(order_), {{692, 21}});
//     choice_->show(words, outlook_.get()); // again whenever something has changed
#pragma once

#include "Classes/heroes/FormationOrder.h"
#include "Classes/ui/Layout.h"

class FormationChoice : public engine::Node {
public:
    static FormationChoice* create(FormationOrder* order) { return engine::make<FormationChoice>(order); }
    bool init(FormationOrder* order);

    // Words stand below the formation's own, when there is no foe.
    void show(const std::string& words, const Outlook* outlook);

private:
    Node* buttonOf(int formation);
    Node* wayToUse() const; // or that it is in use
    Node* wayToAdvice();    // or nothing
    void wakeAdvice() { advice_->setEnabled(true); }
    void showTabs();
    void showWays();
    void showChances(const Outlook& outlook);
    void showLarge(const std::string& words);

    engine::Ref<FormationOrder> order_;
    std::vector<int> shownTabs_, shownWays_; // each is built anew only when that has changed
    engine::Ref<Node> tabs_, ways_;
    std::string words_;
    bool hasHints_ = false;
    engine::Ref<engine::MenuItem> advice_; // a button
    engine::Ref<Node> marks_;              // beside the tabs
    std::vector<std::optional<Prospect>> told_;
};
