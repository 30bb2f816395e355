#include "Classes/ui/FlyWordView.h"

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/TipMgr.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kTag = -10010013, kZ = 3000;

Node* currentScene() {
    return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
}

// Shown and taken away again, with whatever stands in it.
Node* floating(Node* thing, Point at, std::vector<Action*> life) {
    thing->setPosition(at);
    thing->setCascadeOpacity(true);
    life.push_back(act::removeSelf());
    thing->runAction(act::sequence(life));
    if (Node* scene = currentScene()) scene->addChild(thing, kZ, kTag);
    return thing;
}

std::string signedAmount(const Reward& reward) {
    return formatString("%+d", reward.amount);
}

} // namespace

// --- toasts

void FlyWordView::showFlyWord(const Text& words) {
    constexpr float kWidest = 720, kShortest = 50, kSecondsPerByte = 3.0f / 88;
    Node* scene = currentScene();
    if (!scene) return;
    scene->removeChildByTag(kTag);

    Style style{.size = "size3", .align = Align::Centre};
    Label* text = label(words, style);
    if (text->getContentSize().width > kWidest) text->setBox({kWidest, 0});
    const Size size = text->getContentSize();
    for (const Ref<Node>& older : scene->getChildren()) {
        if (older->getTag() == kTag) older->setPosition(older->getPosition() + Point{0, size.height + 50});
    }

    Node* toast = panel("toast.png", {size.width + 80, size.height + 40});
    add(toast, text, {.from = Centre});
    toast->setOpacity(0);
    const float length = float(words.shown.size()), stay = length < kShortest ? 1 : length * kSecondsPerByte;
    floating(toast, adapterGetScreenCenter(),
             {act::wait(0.1f), act::fadeIn(0.2f), act::wait(stay), act::fadeOut(0.2f)});
}

void FlyWordView::showFlyWord(SFActionEvent* event) {
    constexpr int kOfferGold = LocalMessage::OfferGold, kOfferOrders = LocalMessage::OfferOrders;
    struct Offer {
        int replyId, status, message;
    };
    constexpr Offer kOffers[] = {
        {10813, 1, kOfferGold}, {10817, 1, kOfferGold},   {10821, 1, kOfferGold},
        {10824, 1, kOfferGold}, {10826, 2, kOfferGold},   {10827, 1, kOfferGold},
        {11902, 1, kOfferGold}, {12002, 1, kOfferOrders}, {12004, 1, kOfferOrders},
    };
    if (!event) return;
    const int replyId = event->getSourceMsgId(), status = event->getStatus();
    const std::string tip = TipMgr::getTip(replyId, event->getArguments());
    if (tip.empty()) return;
    showFlyWord(tip);
    for (const Offer& offer : kOffers) {
        if (offer.replyId == replyId && offer.status == status) SFGameSimulator::sendLocal(offer.message);
    }
}

// --- rewards

namespace {

Node* rewardIcon(const Reward& reward) {
    const bool isItem = reward.kind == Reward::Item && reward.item > 0;
    Sprite* icon =
        picture(isItem ? formatString("equip_%d.png", reward.item) : formatString("rwd_%d.png", reward.kind));
    const Size size = picture("rwd_1.png")->getContentSize(), own = icon->getContentSize();
    if (own.width > 0) icon->setScale(size.width / own.width);

    Node* amount = nullptr;
    if (reward.kind == Reward::Item) {
        constexpr float kWidest = 160;
        amount = fitWidth(
            label(reward.name, {.size = "size14", .colour = "color4", .outline = "color_black"}), kWidest);
    } else {
        amount = BitmapLabel::create(signedAmount(reward), "txt_8.fnt");
    }
    Node* both = Node::create();
    both->setContentSize(size);
    both->setCascadeOpacity(true);
    add(both, icon, {.from = Centre});
    add(both, amount, {.at = {0, 20}, .from = UpCentre, .anchor = Centre});
    return both;
}

} // namespace

void FlyWordView::playScoreAnimation(const std::vector<Reward>& rewards, Point at) {
    constexpr size_t kInRow = 4; // more amounts would touch each other
    std::vector<Node*> icons, rows;
    for (const Reward& reward : rewards) {
        if (reward.amount != 0 || reward.kind == Reward::Item) icons.push_back(rewardIcon(reward));
    }
    for (auto icon = icons.begin(); icon != icons.end();) {
        const auto end = icon + std::min<ptrdiff_t>(kInRow, icons.end() - icon);
        rows.push_back(line({std::exchange(icon, end), end}, 100));
        rows.back()->setCascadeOpacity(true);
    }
    Node* all = column(rows, 80);
    all->setAnchor(0.5f, 0.5f);
    const float large = std::min(1.6f, kWindowWidth / std::max(1.0f, all->getContentSize().width));
    floating(all, at + Point{0, 10},
             {act::scaleTo(0.2f, large), act::scaleTo(0.1f, 1), act::wait(1.5f),
              act::together(act::fadeOut(1), act::moveBy(1, {0, 140}))});
}

void FlyWordView::playStringAnimation(const std::vector<Reward>& rewards, Point at) {
    constexpr const char* kNames[] = {
        "Common_Gold", "Common_Silver", "mcSubsystem_Food", "EquipmentDefine_TroopsNumber",
        "Common_ww",   "Common_jl",     "Common_jg"};
    float start = 0;
    for (const Reward& reward : rewards) {
        const bool isLoss = reward.amount < 0;
        const char* name = size_t(reward.kind) < std::size(kNames) ? kNames[reward.kind] : "";
        Node* words = line({BitmapLabel::create(signedAmount(reward), isLoss ? "txt_0.fnt" : "txt_2.fnt"),
                            label(name, {.size = "size16", .colour = isLoss ? "red_1" : "green"})},
                           10);
        words->setAnchor(0.5f, 0.5f);
        words->setVisible(false);
        floating(words, at + Point{0, 50},
                 {act::wait(start), act::show(), act::wait(1),
                  act::together(act::fadeOut(0.5f), act::moveBy(1, {0, 60}))});
        start += 2;
    }
}
