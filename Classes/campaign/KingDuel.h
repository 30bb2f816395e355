// The princes' duel that the player waits for: first until they have fought, then until the server has its
// report. He sees that, and the contest is asked for anew.
//
//     duel_ = add(this, KingDuel::create({this, &KingFightView::showAgain})); // when the server says nothing
//     duel_->await(2);
#pragma once

#include "Classes/runtime/Answer.h"
#include "engine/scene/node.h"
#include "rules/Messages.h"

class KingDuel : public engine::Node {
public:
    static KingDuel* create(const engine::Callback& unanswered) { return engine::make<KingDuel>(unanswered); }
    bool init(const engine::Callback& unanswered);

    void await(int round);
    void forget() { round_ = kNone; }
    bool isAwaited() const { return round_ != kNone; }

private:
    void delayTimeToFight();
    void receivceFightMsg(SFActionEvent* event);
    void requestContest();
    void giveUp();

    static constexpr int kNone = -1;
    int round_ = kNone;
    Answer report_{messages.throneDuel, {this, &KingDuel::receivceFightMsg}};
    engine::Callback unanswered_;
};
