// What would help against the next army on the road: a few different steps that the player could take now,
// and how often he would win after each of them alone. They are tried a little in each frame, as long as this
// is a child of whoever has asked; it is made in the battle's folder.
//
//     steps_ = NextSteps::create();
//     if (steps_) steps_->onFound({this, &StepChoice::show});
//     steps_->look(); // now, and whenever something may have changed
#pragma once

#include "Classes/advice/Advice.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Screens.h"
#include "engine/base/callback.h"
#include "engine/scene/node.h"

#include <string>
#include <vector>

namespace hooks::WarpathStrongView {
// To where an advice can be followed, and whom or what it is about.
inline Hook<void(Remedy remedy, int about)> follow("WarpathStrongView::follow");
} // namespace hooks::WarpathStrongView

class NextSteps : public engine::Node {
public:
    static NextSteps* create() { return dynamic_cast<NextSteps*>(screens::create("FightSteps")); }

    virtual void look() = 0;              // tries anew what has changed
    virtual void forget() = 0;            // the army may be another one, or thinner
    virtual void follow(size_t step) = 0; // to where it can be done
    void onFound(const engine::Callback& found) { found_ = found; }

    struct Step {
        std::string name;  // "Barracks Lv.14"
        std::string price; // "5,200 silver"
        int chance;        // battles won of ten, after it
        Remedy remedy;
        int about; // a hero, a piece of gear or a science; 0 for nobody
    };
    const std::vector<Step>& getSteps() const {
        return steps_;
    } // the cheapest first; none where he wins anyhow
    const std::string& getFoe() const { return foe_; }
    int getFeared() const { return feared_; } // the building of his that should be better there, or -1
    int getArmy() const { return army_; }
    int getChance() const { return chance_; } // as he is

protected:
    engine::Callback found_;
    std::vector<Step> steps_;
    std::string foe_;
    int army_ = 0, chance_ = 0, feared_ = -1;
};
