#include "practice/store.h"

#include "practice/gifts.h"
#include "practice/messages.h"
#include "practice/player.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

#include <cmath>
#include <cstdlib>

namespace practice {

namespace {

constexpr size_t kReceipt = 32; // characters

constexpr const char *kRemark = "It was practice money: nothing is charged.",
                     *kCardRemark = "Your card brings more each day.\n";

// A buyer lives on the server that he names.
bool isKnown(const World& world, const Form& form) {
    const Json::Value& players = world.document["players"];
    const Json::Value& player = players[form("player")];
    return player.isObject() && player["server"].asString() == form("server");
}

const Json::Value* findProduct(const World& world, const std::string& name) {
    for (const Json::Value& product : world.setup["channels"]) {
        if (!name.empty() && product["linkid"] == name) return &product;
    }
    return nullptr;
}

// Nobody pays for it, so the store has another measure: what a lord has bought in all goes with his level. So
// he doesn't jump over what he would have played, and the gift bags of his VIP level suit him.
int levelFor(const Player& buyer, const Json::Value& product) {
    const double most = buyer.world.setup["store"]["goldAtLevel100"].asDouble(); // without it no measure
    const int64_t paid = buyer.info.goldBought - buyer.state["goldGiven"].asInt64(),
                  gold = paid + product["exchange"].asInt64();
    return most > 0 ? int(std::ceil(100 * std::pow(double(gold) / most, 0.25) - 1e-9)) : 0;
}

// He hears how a payment has ended, now or when he comes back.
void tell(Player& p, const Json::Value& order, int status, const std::string& words) {
    Json::Value msg;
    for (const Json::Value& value : {Json::Value(status), order["number"], order["gold"], Json::Value(0),
                                     order["price"], Json::Value(words)})
        msg.append(value);
    const int id = p.id;
    if (p.world.present.contains(id))
        p.world.pushes.push_back({id, messages.paid, msg});
    else
        p.state["payments"].append(msg);
}

Json::Value purchase(World& world, const Form& form) {
    const Json::Value* const product = findProduct(world, form("product"));
    if (!product || !isKnown(world, form)) return Json::objectValue;
    Player p(world, std::atoi(form("player").c_str()));

    // What he saw when he bought it, however late it is paid out, and by his clock.
    constexpr int64_t kClocksDiffer = 60;
    Json::Value order;
    Json::Value& number = world.document["nextOrder"];
    number = number.asInt() + 1;
    order["number"] = "P-" + number.asString();
    order["player"] = p.id;
    order["product"] = (*product)["linkid"];
    order["price"] = std::atof(store::getPrice((*product)["about"].asString()).c_str());
    order["gold"] = store::getGold((*product)["exchange"].asInt(), (*product)["exchangeSpecil"].asInt(),
                                   store::isNewcomer(p.info.created, p.now - kClocksDiffer));
    order["given"] = order["gold"].asInt() - (*product)["exchange"].asInt(); // a newcomer's bonus

    const Json::Value &mood = world.setup["store"], &answer = mood["answer"];
    const int level = levelFor(p, *product);
    if (level > p.level())
        tell(p, order, 1,
             "Your level decides how much gold you can take in all: this from level " +
                 std::to_string(level) + " on.");
    else if (answer == "refuses")
        tell(p, order, 1, "The store has refused it.");
    if (level > p.level() || answer == "refuses" || answer == "silent") return Json::objectValue;
    // By the name that the device has given to the order it can ask for it without having heard of it again.
    const std::string name = form("order"), receipt = name.size() == kReceipt ? name : randomText(kReceipt);
    world.document["orders"][receipt] = order;

    Json::Value reply;
    reply["receipt"] = receipt;
    if (answer == "late") {
        reply["seconds"] = mood["lateSeconds"];
        reply["times"] = 2;
    }
    return reply;
}

Json::Value verify(World& world, const Form& form) {
    constexpr int kPaid = 0, kNothing = 1;
    Json::Value reply;
    reply["result"] = kNothing;
    const std::string receipt = form("receipt");
    const Json::Value order = world.document["orders"].get(receipt, {});
    if (order.isNull() || order["player"].asString() != form("player") || !isKnown(world, form)) return reply;

    Player p(world, order["player"].asInt());
    const bool isCard = order["product"] == store::kCard;
    tell(p, order, 0, (isCard ? kCardRemark : "") + std::string(kRemark)); // before his record says so
    p.gain("rg", p.gain(kGold, order["gold"].asInt())); // what he has bought makes his VIP level
    Json::Value& given = p.state["goldGiven"];
    given = given.asInt64() + order["given"].asInt64();
    if (isCard) {
        Json::Value& days = p.state["card"]["days"];
        days = days.asInt() + store::kCardDays;
    }
    world.document["orders"].removeMember(receipt);
    thankForRecharge(p);
    world.talk.cry(p.now, {Talk::GoldBought, p.info.name});
    reply["result"] = kPaid;
    return reply;
}

} // namespace

// Whoever plays alone on his server reads what is true for him.
Json::Value listProducts(World& world, int server) {
    Json::Value products = world.setup["channels"];
    std::vector<int> buyers;
    for (const int player : world.present) {
        if (std::as_const(world.document)["players"][std::to_string(player)]["server"] == server)
            buyers.push_back(player);
    }
    if (buyers.size() != 1) return products;
    const Player buyer(world, buyers[0]);
    for (Json::Value& product : products) {
        const int level = levelFor(buyer, product);
        const bool isOpen = level <= buyer.level();
        product["tips"] = isOpen ? "Open to you now." : "Yours from level " + std::to_string(level) + " on";
        // By then he may no longer be a newcomer.
        if (!isOpen) product["exchangeSpecil"] = product["exchange"];
    }
    return products;
}

bool isForSale(const Player& player, const std::string& name) {
    const Json::Value* const product = findProduct(player.world, name);
    return product && levelFor(player, *product) <= player.level();
}

const std::vector<FormService> kStoreServices = {{"purchase", purchase}, {"verify", verify}};

} // namespace practice
