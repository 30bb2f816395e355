/*
 * Fills the market's list, asks before each purchase and follows it to the answer. A tap leads
 * through buymenuItemCallBack and its question to showBuyDialog, which notes the good in bought_
 * and sends the request for gear or for other goods. Success comes to tellBought, which says so
 * and offers to use the piece at once; a refusal gets its reason. Later news rebuilds the list
 * through refresh, which compares it with bought_ to tell whether that was the last one.
 */
#include "Classes/shop/SuperMarket.h"

#include "Classes/CommonFunction.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/shop/SuperMaketPage.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/RewardPictures.h"
#include "rules/ChestRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

const ModelEquipmentRawData& rowOf(const Good& good) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(good.item);
}

bool canBeWorn(const ModelEquipmentRawData& gear) { // by one of his heroes, today
    return gameWorld()->getModelGeneral()->getHighestLevel() >= gear.getRequireLevel();
}

// Who has as good already.
std::string tellWhyNotWanted(int item) {
    const ModelGeneral* const heroes = gameWorld()->getModelGeneral();
    // Two reasons are possible. If findWearer still names a hero, the text speaks of the store;
    // otherwise it names the nearest hero and what he wears of the same type, or an empty name if
    // he wears nothing there.
    if (const int wearer = findWearer(item); wearer >= 0)
        return text("SuperMarket_InStore", heroes->getActiveHero(wearer).getHeroRaw().getName());
    const ModelHero& hero = heroes->getActiveHero(findNearest(item));
    const ModelEquipmentData* const worn = hero.getWorn(rowOf({item}).getType());
    return text("SuperMarket_NotWanted", hero.getHeroRaw().getName(),
                worn ? worn->getEquipmentRawData().getName() : "");
}

// What the chest would hold for him today, and the gear of which it gives one piece.
DialogueView* askForChest(int item, const std::string& words) {
    constexpr Size kSize{680, 470};
    constexpr float kAside = 216, kWidest = kSize.width - kAside - 40, kLine = 80;
    ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    const int highest = gameWorld()->getModelGeneral()->getHighestLevel();
    Json::Value row;
    parseJson(formatString("eq_%d.json", item), row);
    const Json::Value& chest = json::member(row, "chest");
    // The contents depend on the player's level, silver and soldiers, so they are worked out anew
    // each time he asks.
    const chests::Goods goods = chests::getGoods(
        chest, {player()->getLevel(), gameWorld()->getModelTax()->getsilverNum(), player()->getSoldierMax()});
    std::vector<Node*> lines = {lineOf({{Reward::Silver, toInt(double(goods.silver))},
                                        {Reward::Food, toInt(double(goods.food))},
                                        {Reward::Merit, goods.merit},
                                        {Reward::Prestige, goods.prestige},
                                        {Reward::Orders, goods.orders}})};
    for (const Json::Value& found : json::member(chest, "gear")) {
        const int percent = json::integer(found, "percent");
        // Below 100 the text names the chance, say 60; at 100 the piece is certain and no figure
        // is shown.
        std::vector<Node*> pieces = {
            label(percent < 100 ? text("SuperMarket_MaybeOneOf", percent) : text("SuperMarket_OneOf"),
                  {.size = "size2", .colour = "color4"})};
        for (const int piece : chests::getPieces(json::member(found, "ids"), highest, [=](int id) {
                 return gear->getEquipmentRaw(id).getRequireLevel();
             }))
            pieces.push_back(pictureOf({Reward::Item, 1, piece}));
        lines.push_back(line(pieces, 6));
    }
    // It goes back without answer or buttons; the caller adds both and puts it on the screen.
    DialogueView* const question = make<DialogueView>(kSize);
    Node* const form = question->getForm()->getContainer();
    add(form, picture(formatString("chest_open_%d.webp", item)), {.at = {118, -150}, .from = UpLeft})
        ->setScale(0.65f);
    // Centres the lines around -160, whatever their number: three stand at -80, -160 and -240, a
    // single one at -160.
    float y = -160 + kLine * float(lines.size() - 1) / 2;
    for (Node* const one : lines) {
        add(form, fitWidth(one, kWidest), {.at = {kAside, y}, .from = UpLeft, .anchor = MiddleLeft});
        y -= kLine;
    }
    question->addMessage(words)->setPosition(kSize.width / 2, 126);
    return question;
}

} // namespace

bool SuperMarket::init() {
    // The button is bound to the item and not to its place in the list, which may change with any
    // refresh.
    const auto createRow = [this](SFGrideTableView* list, int index, const Good& good) {
        return ProductCell::productCell(list, index, good,
                                        {this, &SuperMarket::buymenuItemCallBack, good.item});
    };
    if (!GoodsPage::init(Gear, createRow)) return false;
    add(this, Purse::create(Purse::Beside), Purse::kInTitleBar);
    notify_.addObserver(messages.buyGood, this, &SuperMarket::receiveBuyShopToolsItemResponse);
    notify_.addObserver(messages.buyGear, this, &SuperMarket::receiveBuyShopItemResponse);
    notify_.addObserver(messages.useGood, this, &SuperMarket::endOffer);
    // Levels and equipment decide which gear is marked as wanted, so news of either rebuilds the
    // list.
    notify_.addObserver(ModelEquipmentModelData::kNews, this, &SuperMarket::refresh); // who needs what
    notify_.addObserver(ModelGeneral::kNews, this, &SuperMarket::refresh);
    notify_.addObserver(messages.gearShop, this, &SuperMarket::refresh); // and what is left
    return true;
}

void SuperMarket::onEnter() {
    GoodsPage::onEnter();
    // The answer arrives as messages.gearShop and runs refresh; until then the list shows what the
    // game knew before.
    SFGameSimulator::shared()->sendActionRequest(messages.gearShop);
}

// --- what it offers

Good SuperMarket::read(const ModelShopItemRawData& row) const {
    // The number here is the price: the row shows it, the question names it and the refusal
    // compares the gold with it. The two flags stay false, as they are set for gear alone.
    return {row.getEquipmentRawId(), toInt(row.getdiscountfactor())};
}

std::vector<Good> SuperMarket::getGoods() const {
    // Gear comes from another model than the other kinds, already chosen by the player's level,
    // and brings its own price and whether it is sold out today.
    if (getKind() != Gear) return GoodsPage::getGoods();
    std::vector<Good> goods;
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    for (const ModelShopItemData& item :
         gameWorld()->getModelShopModelData()->getVisibleShopItemList(level)) {
        const ModelShopItemRawData& row = item.getShopItemRawData();
        goods.push_back({row.getEquipmentRawId(), row.getEquipmentRawData().getBuyPrice(),
                         isWorthBuying(row.getEquipmentRawId()), item.isSoldOut()});
    }
    return goods;
}

Node* SuperMarket::createNote() const {
    return label(getKind() == Gear ? "SuperMaketView_ProductcellNull" : "SuperMaketView_ProductcellNullTips");
}

// --- a purchase

void SuperMarket::buymenuItemCallBack(int item) {
    const Good* const good = getList()->find(item);
    // One purchase at a time, as bought_ holds only one good. The good itself may have left the
    // list since its row was drawn; then nothing happens.
    if (isOrdered()) return tellOrdered();
    if (!good) return;
    const ModelEquipmentRawData& row = rowOf(*good);
    std::string question = text(row.isGear() ? "SuperMarket_BuyDialogTips" : "SuperMarket_BuyDialogTips1",
                                row.getName(), good->number);
    // A warning is put before the question but does not forbid the purchase. The level goes first:
    // with a highest hero of 20, a piece for 25 is called too high, and whether it is wanted is
    // not asked.
    if (row.isGear() && !canBeWorn(row))
        question = text("SuperMarket_TooYoung", row.getRequireLevel()) + "\n" + question;
    else if (row.isGear() && !isWorthBuying(item))
        question = tellWhyNotWanted(item) + "\n" + question;
    // Only chests show their contents; the other kinds need no more than the words. Either way a
    // yes leads to showBuyDialog.
    if (getKind() != Chests)
        return void(DialogueView::ask(this, question, &SuperMarket::showBuyDialog, *good));
    DialogueView* const dialog = askForChest(item, question);
    dialog->setAnswer(this, &SuperMarket::showBuyDialog, *good);
    dialog->addButtons();
    addChild(dialog, 10);
}

void SuperMarket::showBuyDialog(Good good) {
    // Must be set before the request, since the handlers take the name and the price from here.
    // The shelf is kept because he may turn to another kind before the answer comes.
    bought_ = good;
    shelf_ = getKind();
    // The row decides which request is sent, not the kind on show; each has its own Answer, and
    // isOrdered looks at both.
    if (rowOf(good).isGear())
        gear_.ask({}, messages.buyGear, good.item);
    else
        goods_.ask({}, messages.buyGood, good.item);
    tellOrderedSoon();
}

void SuperMarket::tellBought(const char* words) {
    // Kept beyond the message, so that refresh can repeat it with the addition that it was the
    // last one.
    told_ = text(words, rowOf(bought_).getName());
    FlyWordView::showFlyWord(told_);
    offerUse();
}

// Below the list, so that whoever buys more isn't kept from it.
void SuperMarket::offerUse() {
    const ModelEquipmentRawData& row = rowOf(bought_);
    // The former offer goes even when no new one follows, or it would stand there for an older
    // purchase.
    endOffer();
    // No hero can wear it yet, so there is nothing to offer.
    if (row.isGear() && !canBeWorn(row)) return;
    SFMenuItemImage* const item =
        button(kGreenButton, row.isGear() ? "SuperMarket_WearNow" : "SuperMarket_UseNow",
               {this, &SuperMarket::use, bought_.item});
    item->setScale(0.7f);
    giveName(item, "use now");
    offer_ = add(this, Node::create(), {{0, 27}});
    add(offer_.get(),
        {{fitWidth(label(row.getName(), {.colour = "color1"}), 420), {.at = {760, 0}, .anchor = MiddleRight}},
         {item, {{850, 0}}}});
}

void SuperMarket::endOffer() { // he may have used it among his own goods
    // Emptied before the node is removed, so a second call finds nothing to do.
    if (offer_) std::exchange(offer_, nullptr)->removeFromParent();
}

void SuperMarket::use(int item) {
    endOffer();
    // Goods are used in the tab of his own, to which the window turns. Gear opens the slots of the
    // hero whom it suits; findWearer gives a negative number if there is none, and the first hero
    // is taken.
    if (!rowOf({item}).isGear()) return SuperMaketPage::use(item);
    hooks::EnhanceView::open(hooks::EnhanceView::Slots, std::max(0, findWearer(item)), 0);
    // Sent after the opening, so that the view is already there.
    SFGameSimulator::sendLocal(LocalMessage::WearTheBest);
}

// After the answer the server tells what is still for sale.
void SuperMarket::refresh() {
    // The list has to be rebuilt first, because the search below looks for the good in it. Missing
    // from another shelf would mean nothing, so the kind must be the one he bought from. Emptying
    // told_ makes the message appear once for a purchase.
    GoodsPage::refresh();
    if (told_.empty() || getKind() != shelf_ || getList()->find(bought_.item)) return;
    FlyWordView::showFlyWord(std::exchange(told_, {}) + " " + text("SuperMarket_LastOne"));
}

void SuperMarket::receiveBuyShopToolsItemResponse(SFActionEvent* event) {
    if (event->getStatus() == 0) return tellBought("SuperMarket_BoughtGood");
    // Too little gold is checked before the general refusal: with 80 against a price of 100 he is
    // told about the gold.
    if (gameWorld()->getModelPlayerInfo()->getGold() < bought_.number) return refuseForGold();
    showRefusal(event->getAnswer(messages.buyGood), {});
}

void SuperMarket::receiveBuyShopItemResponse(SFActionEvent* event) {
    using enum answers::BuyGear;
    const auto answer = event->getAnswer(messages.buyGear);
    if (answer == Done) return tellBought("ShopView_BuySuccess");
    // A full store house gets a dialog that stays, while the other refusals go through showRefusal
    // with their own words.
    if (answer == NoRoom) return void(DialogueView::showDialog("ShopView_WarehouseFull"));
    showRefusal(answer, {{Cooling, "ShopView_CDNotCooling"},
                         {SoldOut, "ShopView_SoldOut"},
                         {LevelTooLow, "TipMgr_Shop_buy_resp51"}});
}
