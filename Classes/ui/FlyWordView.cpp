#include "Classes/ui/FlyWordView.h"

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/TipMgr.h"
#include "Classes/ui/Words.h"
#include "rules/Messages.h"

#include <algorithm>
#include <functional>

using namespace engine;
using namespace ui;

namespace {

constexpr int kWords = -10010013, kNews = kWords - 1, kRewards = kWords - 2, kAmounts = kWords - 3; // tags
constexpr int kZ = 3000;
constexpr float kGap = 10;

Node* currentScene() {
    return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene();
}

// What floats where a thing has come gives way to it, upwards.
void makeRoom(const Node* thing) {
    const auto boxOf = [](const Node* node) { // as large as it will be
        const Size size = node->getContentSize();
        return Rect(node->getPosition() - Point{size.width, size.height} * 0.5f, size);
    };
    std::vector<Node*> others;
    for (const Ref<Node>& node : thing->getParent()->getChildren()) {
        const int tag = node->getTag();
        if (node != thing && (tag == kWords || tag == kNews || tag == kRewards)) others.push_back(node);
    }
    std::ranges::sort(others, {}, [](const Node* node) { return node->getPosition().y; });
    Rect taken = boxOf(thing);
    for (Node* const other : others) {
        const Rect box = boxOf(other);
        if (box.bottom() >= taken.top() + kGap || box.top() <= taken.bottom()) continue;
        other->setPosition(other->getPosition() + Point{0, taken.top() + kGap - box.bottom()});
        taken = boxOf(other);
    }
}

// What he must see while it is there: where the tutor points, a question, and the field that a refusal is
// about.
std::vector<Rect> beingRead() {
    const CCWinForm* const window = CCWinForm::uppermost();
    std::vector<Rect> fields;
    if (const Node* const place = named(pointing::kPlace)) fields.push_back(place->getWorldBox());
    if (const auto* const question = dynamic_cast<const DialogueView*>(window)) {
        fields.push_back(question->getForm()->getContainer()->getWorldBox());
        return fields;
    }
    const std::function<void(const Node*)> look = [&](const Node* node) {
        if (node->isHidden()) return;
        if (dynamic_cast<const EditBox*>(node)) fields.push_back(node->getWorldBox());
        for (const Ref<Node>& child : node->getChildren()) look(child);
    };
    if (const Node* const top = window ? window : currentScene()) look(top);
    return fields;
}

// The one in which he is, also while a lesson lies over it.
const CCWinForm* windowInSight() {
    if (const CCWinForm* const window = CCWinForm::uppermost()) return window;
    const std::vector<Ref<Node>>& all = currentScene()->getChildren();
    for (auto node = all.rbegin(); node != all.rend(); ++node) {
        const auto* const window = dynamic_cast<const CCWinForm*>(node->get());
        if (window && window->isWindow() && window->isShown()) return window;
    }
    return nullptr;
}

// Where it hides the fewest words of a window and nothing that is being read, not far from where it is.
void standAside(Node* thing) {
    constexpr float kStep = 10, kFarthest = 260;
    constexpr float kDetour = 4, kQuestion = 100; // worth as much as a pixel of other words
    const CCWinForm* const window = windowInSight();
    const bool isOverWindow = window && !window->getisMainScrene();
    const std::vector<Rect> words = isOverWindow ? wordsIn(window) : std::vector<Rect>(),
                            questions = beingRead();
    if (words.empty() && questions.empty()) return;
    const Point middle = thing->getPosition();
    const Size size = thing->getContentSize();
    const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    float best = middle.y, least = 0;
    for (float way = 0; way <= kFarthest; way += kStep) {
        for (const float y : {middle.y + way, middle.y - way}) {
            const Rect cover{{middle.x - size.width / 2, y - size.height / 2}, size};
            const float price =
                hiddenBy(cover, words) + kQuestion * hiddenBy(cover, questions) + kDetour * way;
            const bool isCut = cover.bottom() < screen.bottom() || cover.top() > screen.top();
            if (way > 0 && (isCut || price >= least)) continue;
            best = y;
            least = price;
        }
    }
    thing->setPosition(middle.x, best);
}

// Shown and taken away again, with whatever stands in it.
Node* floating(Node* thing, Point at, std::vector<Action*> life, int tag) {
    thing->setPosition(at);
    thing->setCascadeOpacity(true);
    life.push_back(act::removeSelf());
    thing->runAction(act::sequence(life));
    if (Node* scene = currentScene()) {
        scene->addChild(thing, kZ, tag);
        if (tag == kWords || tag == kRewards) standAside(thing);
        if (tag != kAmounts) makeRoom(thing); // those come one after the other
    }
    return thing;
}

// The ground on which words and pictures float. They begin where they hide the fewest words of a window,
// and words go with it. All give way, upwards, to what is being read.
class Toast : public SFScale9Sprite {
public:
    static Toast* create(Size size, const std::string& words = {}) {
        Toast* const toast = make<Toast>("toast.png");
        toast->words_ = words;
        toast->setContentSize(size);
        toast->scheduleUpdate();
        return toast;
    }
    void update(float seconds) override {
        constexpr float kPause = 0.2f; // to look through a whole screen takes its time
        constexpr float kBar = 70;     // above, with what he owns: rewards fade away before it
        CCWinForm* const window = CCWinForm::uppermost();
        const Size half = getContentSize() * 0.5f;
        const float highest = adapterGetdScnVisibleOrigin().y + adapterGetVisibleSize().height - half.height;
        const bool isNew = age_ > 0 && age_ < kGlance; // it has been read over no other window yet
        if (isNew && window != home_.get() && getTag() != kNews) {
            standAside(this);
            makeRoom(this);
        }
        if (age_ < kGlance) {
            home_ = window;
            hasHome_ = window;
        } else if (getTag() == kWords && hasHome_ && !home_) {
            return leave();
        }
        if (getTag() == kRewards) setPosition(getPosition().x, std::min(getPosition().y, highest - kBar));
        rest_ -= seconds;
        age_ += seconds;
        if (rest_ > 0 && window == window_) return;
        rest_ = kPause;
        window_ = window;
        float y = getPosition().y;
        std::vector<Rect> taken = beingRead();
        std::ranges::sort(taken, {}, &Rect::bottom);
        for (const Rect& box : taken) {
            const bool isBeside =
                box.left() > getPosition().x + half.width || box.right() < getPosition().x - half.width;
            const bool isOver = y - half.height < box.top() + kGap && y + half.height > box.bottom();
            if (isOver && !isBeside) y = std::min(highest, box.top() + kGap + half.height);
        }
        if (y == getPosition().y) return;
        setPosition(getPosition().x, y);
        makeRoom(this);
    }

    bool says(const std::string& words) const { return words_ == words && getOpacity() == 255; }
    void nod() { runAction(act::sequence(act::scaleTo(0.08f, 1.05f), act::scaleTo(0.12f, 1))); }
    void leave() {
        if (age_ < kGlance || std::exchange(isLeaving_, true)) return;
        stopAllActions();
        runAction(act::sequence(act::fadeOut(0.2f), act::removeSelf()));
    }

private:
    static constexpr float kGlance = 1; // seconds, until he has read it

    std::string words_;
    Weak<CCWinForm> home_; // over which it was read
    bool hasHome_ = false, isLeaving_ = false;
    float age_ = 0;
    const void* window_ = nullptr; // over which it looked, only to compare
    float rest_ = 0;
};

Toast* toastOf(const Text& words) {
    constexpr float kWidest = 720;
    Style style{.size = "size3", .align = Align::Centre};
    Label* text = label(words, style);
    if (text->getContentSize().width > kWidest) text->setBox({kWidest, 0});
    const Size size = text->getContentSize();
    Toast* const toast = Toast::create({size.width + 80, size.height + 40}, words.shown);
    add(toast, text, {.from = Centre});
    toast->setOpacity(0);
    return toast;
}

// Who reads must first look there, and then takes in some twenty letters a second.
std::vector<Action*> lifeOf(const Text& words, float shortest) {
    constexpr float kGlance = 0.8f, kSecondsPerByte = 1 / 20.0f;
    const float stay = kGlance + float(words.shown.size()) * kSecondsPerByte;
    return {act::wait(0.1f), act::fadeIn(0.2f), act::wait(std::max(stay, shortest)), act::fadeOut(0.2f)};
}

} // namespace

// --- toasts

void FlyWordView::showFlyWord(const Text& words) {
    constexpr float kShortest = 2;
    Node* scene = currentScene();
    if (!scene) return;
    if (auto* const toast = scene->getChildByTag<Toast>(kWords); toast && toast->says(words.shown))
        return toast->nod();
    scene->removeChildByTag(kWords);
    floating(toastOf(words), adapterGetScreenCenter(), lifeOf(words, kShortest), kWords);
}

void FlyWordView::turnPage() {
    Node* const scene = currentScene();
    if (auto* const toast = scene ? scene->getChildByTag<Toast>(kWords) : nullptr) toast->leave();
}

void FlyWordView::showNews(const Text& words) {
    constexpr float kOverWords = 40, kShortest = 2.5f;
    if (Node* const scene = currentScene()) scene->removeChildByTag(kNews);
    Toast* const toast = toastOf(words);
    const Point above{0, toast->getContentSize().height / 2 + kOverWords};
    floating(toast, adapterGetScreenCenter() + above, lifeOf(words, kShortest), kNews);
}

void FlyWordView::showFlyWord(SFActionEvent* event) {
    using enum LocalMessage::Id;
    struct Offer {
        ReplyId reply;
        int status;
        LocalMessage::Id message;
    };
    constexpr Offer kOffers[] = {
        {messages.heroPlaceBought, 1, OfferGold}, {messages.educate, 1, OfferGold},
        {messages.train, 1, OfferGold},           {messages.changeTraining, 1, OfferGold},
        {messages.drill, 2, OfferGold},           {messages.buyTrainingPlace, 1, OfferGold},
        {messages.endCooldown, 1, OfferGold},     {messages.foundTeam, 1, OfferOrders},
        {messages.joinTeam, 1, OfferOrders},
    };
    if (!event) return;
    const ReplyId reply = event->getSourceMsgId();
    const int status = event->getStatus();
    const std::string tip = TipMgr::getTip(reply, event->getArguments());
    if (tip.empty()) return;
    showFlyWord(tip);
    for (const Offer& offer : kOffers) {
        if (offer.reply == reply && offer.status == status) SFGameSimulator::sendLocal(offer.message);
    }
}

// --- rewards

void FlyWordView::playScoreAnimation(const std::vector<Reward>& rewards, Point at) {
    Node* const pictures = picturesOf(rewards);
    const size_t count = pictures->getChildren().size();
    if (!count) return;
    const Size inner = pictures->getContentSize(), size{inner.width + 60, inner.height + 30};
    Toast* const ground = Toast::create(size);
    add(ground, pictures, {.from = Centre});
    const float large = std::min(1.6f, kWindowWidth / size.width), stay = 0.6f + 0.9f * float(count);
    floating(ground, at + Point{0, 10},
             {act::scaleTo(0.2f, large), act::scaleTo(0.1f, 1), act::wait(stay),
              act::together(act::fadeOut(1), act::moveBy(1, {0, 140}))},
             kRewards);
}

void FlyWordView::playStringAnimation(const std::vector<Reward>& rewards, Point at) {
    float start = 0;
    for (const Reward& reward : rewards) {
        const bool isLoss = reward.amount < 0;
        const char* name = size_t(reward.kind) < std::size(kGoods) ? kGoods[reward.kind].text : "";
        Node* words =
            line({BitmapLabel::create(formatString("%+d", reward.amount), isLoss ? "txt_0.fnt" : "txt_2.fnt"),
                  label(name, {.size = "size16", .colour = isLoss ? "red_1" : "green"})},
                 10);
        words->setAnchor(0.5f, 0.5f);
        words->setVisible(false);
        floating(words, at + Point{0, 50},
                 {act::wait(start), act::show(), act::wait(1),
                  act::together(act::fadeOut(0.5f), act::moveBy(1, {0, 60}))},
                 kAmounts);
        start += 2;
    }
}
