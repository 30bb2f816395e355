// What the server says of the account, on whatever screen it comes: that the player may not speak any more,
// or again; that somebody else has logged in; how a payment has ended. Nothing of it can be seen before.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/node.h"

#include <json/value.h>

class DialogueView;
class SFActionEvent;

class NoticeReceiveView : public engine::Node {
public:
    static NoticeReceiveView* create() { return engine::make<NoticeReceiveView>(); }
    bool init();

private:
    void receiveMsgWithSystem(SFActionEvent* event);
    void receiveMsgWithPay(SFActionEvent* event);
    DialogueView* thank(const Json::Value& message);

    struct Payments { // that one message tells of
        int count = 0;
        double amount = 0;
        int64_t gold = 0;
        std::string remarks = {};
    } paid_;
    engine::Weak<DialogueView> thanks_;
    ViewNotify notify_;
};
