// A purchase in the device's store. The store itself tells the game nothing: the server says how it has
// ended, and until then nothing else can be bought, whatever window it is tapped in. When nobody says
// anything the player can go on after a while, and what he has paid for still comes.
//
//     Purchase::shared()->begin(package.getLinkid());
//
// LocalMessage::PurchaseEnded follows in any case, PaymentCredited when it has brought something.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/runtime/Singleton.h"

class Purchase : public engine::Object, public Singleton<Purchase> {
public:
    Purchase();
    void begin(const std::string& product); // says so when the store takes its time
    bool isUnderWay() const { return payment_.isAwaited(); }

private:
    void end();
    void giveUp();
    void tellWait();

    Answer payment_{115};
    ViewNotify notify_;
};
