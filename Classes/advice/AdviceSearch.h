// Goes on seeking advice for whoever has left his lost battle before it was found. Whoever shows it then
// hears of it: LocalMessage::AdviceFound.
#pragma once

#include "Classes/advice/FightAdvice.h"
#include "Classes/ui/AdviceSeeker.h"

class AdviceSearch : public AdviceSeeker {
public:
    static void goOn(std::shared_ptr<FightAdvice> advice);
    static void end(); // the next battle has begun

    bool init(std::shared_ptr<FightAdvice> advice);
    void update(float dt) override;
    Progress getProgress() const override { return advice_ ? advice_->getProgress() : Progress(); }

protected:
    bool isSeeking() const { return advice_ != nullptr; }

private:
    std::shared_ptr<FightAdvice> advice_;
};
