// An order to the legion: given once, and what the server answers is told in words by one table for all of
// them. Then a function is called that shows what is true now: after a refusal, too, and without an answer.
//
//     LegionOrder expel_{messages.expelMember, {this, &LegionMemberListNode::load}}; // a member of a page
//     ...
//     expel_.give(&ModelLegion::requestKickOut, member); // nothing while it is awaited
//
// Pages have them, not their dialogs: those close when the order is given.
#pragma once

#include "Classes/models/ModelLegion.h"
#include "Classes/runtime/Answer.h"
#include "Classes/runtime/SFGameWorld.h"

inline ModelLegion* legions() {
    return gameWorld()->getModelLegion();
}

class LegionOrder : public engine::Object {
public:
    LegionOrder(ReplyId reply, const engine::Callback& done);

    template <class... Parameters, class... Values>
    bool give(void (ModelLegion::*request)(Parameters...), const Values&... values) {
        return answer_.ask(done_, [&] { (legions()->*request)(values...); });
    }

    // What he has written for it is kept under this name until the server has it, see ui/Draft.h.
    const std::string& getDraft() const { return draft_; }

private:
    void receive(SFActionEvent* event);

    const std::string draft_;
    const engine::Callback done_;
    Answer answer_;
    ViewNotify notify_;
};
