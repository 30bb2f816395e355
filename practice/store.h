// The store's two web services. "purchase" takes an order for a player and answers with its receipt, which is
// the order's name when the device has given it one. "verify" pays a receipt out to whom it was bought for:
// once, whoever brings it how often. Products and prices are setup.json's "channels"; how the store is
// disposed today is its "store".
#pragma once

#include "practice/accounts.h"

namespace practice {

extern const std::vector<FormService> kStoreServices;

Json::Value listProducts(World& world, int server); // with what it takes to have them for nothing
bool isForSale(const Player& player, const std::string& product); // to somebody of his level
void tellCard(Player& player);                                    // when the day's gold of his card waits

} // namespace practice
