// How often he would win in each formation that he has looked at, as he would stand there by himself. It
// tries one after the other once the order rests, so that nothing keeps the forecast for the one in sight.
#pragma once

#include "Classes/heroes/FormationOrder.h"
#include "engine/scene/node.h"

class FormationChances : public engine::Node {
public:
    static FormationChances* create(FormationOrder* order, const engine::Callback& told) {
        return engine::make<FormationChances>(order, told);
    }
    bool init(FormationOrder* order, const engine::Callback& told);

    void follow(const std::vector<int>& formations); // again whenever something has changed
    struct Chance {
        int won = -1; // of ten battles; below 0: nobody knows
        int stars = 0;
        bool operator==(const Chance&) const = default;
    };
    Chance of(int formation) const;

private:
    void begin();
    void work();

    engine::Ref<FormationOrder> order_;
    engine::Callback told_;
    engine::Ref<Outlook> outlook_; // unseen
    ModelFormation::Battle battle_;
    std::map<int, FormationOrder::Places> orders_; // by formation
    std::map<int, Chance> chances_;
    int tried_ = -1;
};
