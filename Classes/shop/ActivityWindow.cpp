/*
 * Opens a window whose content depends on three downloaded documents, and reports what a redeemed
 * gift code brings. init shows the content at once when the model already has the documents;
 * otherwise it queues a callback with the shared loader, which fetches them and fills the model.
 * Both ways end in showActivities, which asks the model whether the data is there and then calls
 * the subclass's initView or shows an error. A subclass therefore has to be ready for initView
 * before it calls this init.
 */
#include "Classes/shop/ActivityWindow.h"

#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/shop/RewardList.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Refusal.h"
#include "rules/ActivityRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

// Fetches the documents, one after the other. The model gets them when all have come and can be read.
class Documents : public Object, public Singleton<Documents> {
public:
    void fetch(const Callback& done) {
        // The caller is queued before the count is tested, so the first one starts the requests
        // and later ones join the round under way: a second window adds its callback but no second
        // download.
        waiting_.push_back(done);
        if (waiting_.size() == 1) ask();
    }

private:
    void ask() {
        const std::string &folder = Setting::shared()->gethelp(),
                          server = convertToString(ServerConfigInfo::serverData.get_id());
        const std::string addresses[] = {folder + "bright_active_" + server + ".json",
                                         folder + "LoginReward.json",
                                         folder + "RechargeReward_" + server + ".json"};
        // The count of documents received is the index of the next address: 0 asks for the
        // activities, 1 for the login rewards, 2 for the recharge rewards.
        HttpAsynchronousMgr::shared()->getQuietly(addresses[documents_.size()], {this, &Documents::receive});
    }
    void receive() {
        const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
        const Json::Value document = json::parse(http->getResult());
        // The first document wraps its rows in an object, the other two are arrays themselves; an
        // empty documents_ tells that this is the first.
        const Json::Value& rows = documents_.empty() ? json::member(document, "activeDatas") : document;
        // One failure ends the round and drops what came before it. The model isn't touched, so
        // the waiting windows find isModify unset and show the error.
        if (http->getHttpCode() != 200 || !rows.isArray()) return finish();
        documents_.push_back(document);
        if (documents_.size() < 3) return ask();

        ModelBrightActiveMgr* activities = gameWorld()->getModelBrightActiveMgr();
        activities->loadBrightData(documents_[0]);
        activities->loadRewardData(documents_[1]);
        activities->loadRechargeData(documents_[2]);
        activities->setModifty();
        finish();
    }
    void finish() {
        documents_.clear();
        // The exchange empties the queue before the callbacks run, so a fetch made from one of
        // them starts a new round.
        for (const Callback& done : std::exchange(waiting_, {})) done();
    }

    std::vector<Json::Value> documents_; // so far
    std::vector<Callback> waiting_;
};

std::vector<Reward> contentOf(const ModelGift& card) {
    std::vector<Reward> goods{{Reward::Silver, card.getSilver()},
                              {Reward::Gold, card.getGold()},
                              {Reward::Prestige, card.getWeiWang()},
                              {Reward::Merit, card.getJunGong()},
                              {Reward::Orders, card.getJunLing()}};
    for (const ModelGiftItem& item : card.getitems())
        goods.push_back(
            {Reward::Item, item.getnum(), item.getitemId(),
             formatString("%d%s%s", item.getnum(), text("Common_Jian"),
                          gameWorld()->getModelEquipment()->getEquipmentRaw(item.getitemId()).getName())});
    return goods;
}

} // namespace

bool ActivityWindow::init(float width, const Text& title) {
    constexpr float kUnnoticed = 0.3f; // seconds; mostly the documents are there by then
    if (!initWH(width, kWindowHeight)) return false;
    notify_.addObserver(messages.redeemCode, this, &ActivityWindow::receiveGiftRewardResponse);
    getForm()->setTitle(title);
    words_ = add(getContainer(), label("KingFightView_Loading"), {.from = Centre, .anchor = Centre});
    words_->setVisible(false);
    words_->runAction(act::sequence(act::wait(kUnnoticed), act::show()));
    const Callback show(this, &ActivityWindow::showActivities);
    if (gameWorld()->getModelBrightActiveMgr()->isModify())
        show();
    else
        Documents::shared()->fetch(show);
    return true;
}

void ActivityWindow::showActivities() {
    const bool areThere = gameWorld()->getModelBrightActiveMgr()->isModify();
    // Without this the delayed act::show would bring the words back over the finished content.
    words_->stopAllActions();
    words_->setVisible(!areThere);
    if (areThere) return initView();
    words_->setString(text("RegisterView_ConnError"));
    FlyWordView::showFlyWord("RegisterView_ConnError");
}

void ActivityWindow::receiveGiftRewardResponse(SFActionEvent* event) {
    using enum answers::RedeemCode;
    const auto answer = event->getAnswer(messages.redeemCode);
    if (answer != Done)
        return showRefusal(answer,
                           {{UsedUp, "PrizeView_HasUsedGift"},
                            {Unknown, "PrizeView_GiftNotExist"},
                            {Had, "PrizeView_HasReceivedGift"},
                            {NoRoom, "StoreHouseView_WareHouseIsFull"},
                            {Illegal, "Common_IllegalOperate"}},
                           "");
    // Argument 1 of the answer is an index into gift.json; the goods are read from that table, not
    // from the answer.
    RawTable<ModelGift> cards("gift.json");
    const int card = json::integer(event->getArgument(1));
    const std::vector<Reward> gift = contentOf(cards.at(size_t(card)));
    DialogueView* news = DialogueView::create();
    news->addMessage(text("prizeView_ReceiveSuccess") + inWords(gift))->setPosition({240, 156});
    Node* const box = news->getForm()->getContainer();
    add(box, rewardPictures(gift, 420), {.at = {0, 80}, .from = Centre, .anchor = Centre});
    news->addButtonConfirm();
    add(this, news, {.z = 10});
}
