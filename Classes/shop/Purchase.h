// A purchase in the device's store. The store itself tells the game nothing: the server says how it has
// ended, and until then the player reads what he waits for. When nobody says anything he can go on after a
// while, and what he has paid for still comes. So he is asked before he orders anything else.
//
//     Purchase::shared()->begin(package.getLinkid());
//
// LocalMessage::PurchaseEnded follows in any case, PaymentCredited when it has brought something.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"

class PayChannel;

namespace engine {
class Node;
}

engine::Node* priceTag(const PayChannel& product);

class Purchase : public engine::Object, public Singleton<Purchase> {
public:
    Purchase();
    void begin(const std::string& product);
    bool isUnderWay() const { return isUnderWay_; }

private:
    void order(const std::string& product);
    void hear();
    void end();
    void giveUp();

    bool isUnderWay_ = false;
    ViewNotify notify_;
};
