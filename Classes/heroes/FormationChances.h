// How often he would win in each formation but the one that he looks at: as he has arranged it, or else as
// his heroes would sensibly stand there, which is also how he finds them then. It tries one after the other
// once the order rests, so that nothing keeps the forecast for the one in sight.
#pragma once

#include "Classes/heroes/FormationOrder.h"
#include "Classes/ui/ShapeJudge.h"

class FormationChances : public engine::Node {
public:
    static FormationChances* create(FormationOrder* order, const engine::Callback& told) {
        return engine::make<FormationChances>(order, told);
    }
    bool init(FormationOrder* order, const engine::Callback& told);

    void follow();                           // again whenever something has changed
    const Prospect* of(int formation) const; // nothing when nobody knows

private:
    using Places = ModelFormation::Places;
    struct Tried {
        Places places;
        std::vector<int> men; // that they lead
        std::set<int> army;   // his heroes in the field then
        Prospect prospect;
    };
    std::set<int> getArmy() const;
    void next();
    void hear();

    engine::Ref<FormationOrder> order_;
    engine::Callback told_;
    engine::Ref<ShapeJudge> judge_;
    ModelFormation::Line foes_;
    std::map<int, Tried> tried_; // by formation
    int trying_ = -1;
    Places own_; // that he has ordered there, if he has
};
