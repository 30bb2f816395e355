// The formations to choose from, what the chosen one is good for, and what the player can do with it: use it,
// or stand better in it. Against a foe, who needs the room, they are small and stand above him, those
// that he has tried with their chances.
//
//     choice_ = add(this, FormationChoice::create(order_), {{692, 21}});
//     choice_->show(words); // again whenever something has changed
#pragma once

#include "Classes/heroes/FormationChances.h"
#include "Classes/ui/Layout.h"

class FormationChoice : public engine::Node {
public:
    static FormationChoice* create(FormationOrder* order) { return engine::make<FormationChoice>(order); }
    bool init(FormationOrder* order);

    void show(const std::string& words); // below the formation's own, when there is no foe

private:
    void hearChances() { show(words_); }
    Node* buttonOf(int formation);
    struct Ways { // buttons, or that it is in use; or nothing
        Node *own = nullptr, *advised = nullptr;
    };
    Ways waysOn();
    void wakeAdvice() { advice_->setEnabled(true); }
    void showSmall();
    void showChances();
    void showLarge(const std::string& words);

    engine::Ref<FormationOrder> order_;
    engine::Ref<FormationChances> chances_; // against a foe
    std::vector<int> shown_;                // it is built anew only when that has changed
    std::string words_;
    bool hasHints_ = false;
    engine::Ref<engine::MenuItem> advice_; // a button
    engine::Ref<Node> marks_;              // over the small buttons
    std::vector<FormationChances::Chance> told_;
};
