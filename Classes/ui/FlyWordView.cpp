#include "Classes/ui/FlyWordView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Hint.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/SFTableView.h"
#include "Classes/ui/Tally.h"
#include "Classes/ui/TipMgr.h"
#include "Classes/ui/Words.h"
#include "engine/scene/editbox.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"

#include <algorithm>
#include <functional>

using namespace engine;
using namespace ui;

namespace {

constexpr int kWords = -10010013, kNews = kWords - 1, kRewards = kWords - 2, kAmounts = kWords - 3,
              kTally = kWords - 4, kLesson = kWords - 5; // tags

Node* currentScene() {
    return scenes()->getCurrentScene();
}

Rect boxOf(Size size, Point at) { // with some air
    constexpr float kAir = 8;
    size = {size.width + kAir, size.height + kAir};
    return {at - Point{size.width, size.height} * 0.5f, size};
}

bool isFloating(const Node* node) {
    const int tag = node->getTag();
    return tag == kWords || tag == kNews || tag == kRewards || tag == kAmounts || tag == kTally ||
           tag == kLesson;
}

// What lies over other words is read first: a window over the castle, a question over the window.
std::vector<Rect> wordsInSight() {
    const std::function<bool(const Node*)> isWindow = [&](const Node* node) {
        return !node->isHidden() &&
               (dynamic_cast<const SFForm*>(node) || std::ranges::any_of(node->getChildren(), isWindow));
    };
    std::vector<Rect> words;
    const auto add = [&](const std::vector<Rect>& more) {
        words.insert(words.end(), more.begin(), more.end());
    };
    for (const Ref<Node>& part : currentScene()->getChildren()) {
        if (isFloating(part) || part->isHidden()) continue;
        if (isWindow(part)) words = signsIn(part);
        add(wordsIn(part));
    }
    return words;
}

std::string textOf(const Node* thing) {
    const auto* const label = dynamic_cast<const Label*>(thing);
    std::string text = label ? label->getString() : "";
    for (const Ref<Node>& child : thing->getChildren()) text += textOf(child);
    return text;
}

// What he must see whole: where the tutor points, a question, the field that a refusal is about, the tabs,
// the buttons and the goods of its window, what floats already, and whatever it names, with what stands
// beside the name.
std::vector<Rect> placesTaken(const Node* thing) {
    constexpr size_t kName = 5; // letters: shorter ones are words of any sentence
    constexpr float kBeside = 26;
    std::vector<Rect> places;
    if (const Node* const place = named(pointing::kPlace)) places.push_back(place->getWorldBox());
    for (const Ref<Node>& other : currentScene()->getChildren()) {
        if (other != thing && isFloating(other) && other->getTag() != kAmounts)
            places.push_back(boxOf(other->getContentSize(), other->getPosition()));
    }
    const CCWinForm* const window = CCWinForm::uppermost();
    if (const auto* const question = dynamic_cast<const DialogueView*>(window)) {
        places.push_back(question->getForm()->getContainer()->getWorldBox());
        return places;
    }
    const std::string words = textOf(thing);
    const std::function<void(const Node*)> look = [&](const Node* node) {
        if (node->isHidden() || isFloating(node)) return;
        const auto* const label = dynamic_cast<const Label*>(node);
        if (label && label->getString().size() >= kName && words.find(label->getString()) != words.npos) {
            const Rect box = label->getWorldBox();
            places.push_back({box.origin - Point{kBeside, kBeside},
                              {box.size.width + 2 * kBeside, box.size.height + 2 * kBeside}});
        }
        if (dynamic_cast<const EditBox*>(node)) places.push_back(node->getWorldBox());
        if (auto* const tabs = dynamic_cast<const SFTableView*>(node)) places.push_back(tabs->getTabsBox());
        if (const auto* const button = dynamic_cast<const SFMenuItemImage*>(node);
            (button && button->isEnabled()) || dynamic_cast<const CCSpriteTips*>(node))
            places.push_back(node->getWorldBox());
        for (const Ref<Node>& child : node->getChildren()) look(child);
    };
    look(window ? window : currentScene());
    return places;
}

// Where a thing would float, and what it would hide there.
class Places {
public:
    explicit Places(const Node* thing) : words_(wordsInSight()), taken_(placesTaken(thing)) {}

    float hiddenAt(Point at, Size size) const {
        constexpr float kTaken = 100; // as bad as so many pixels of words
        const Rect cover = boxOf(size, at);
        return hiddenBy(cover, words_) + kTaken * hiddenBy(cover, taken_);
    }

    struct Found {
        Point at;
        float price; // what it hides there, and the way
    };
    // The nearest one that hides nothing, or else the least.
    Found findBest(Point wish, Size size) const {
        constexpr float kStep = 10, kSideways = 20, kDetour = 1.5f; // a pixel of the way, in pixels of words
        const Size half = size * 0.5f;
        const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
        wish.x = std::max(screen.left() + half.width, std::min(screen.right() - half.width, wish.x));
        wish.y = std::max(screen.bottom() + half.height, std::min(screen.top() - half.height, wish.y));
        Found best{wish, hiddenAt(wish, size)};
        for (float x = wish.x - kSideways * 16; x <= wish.x + kSideways * 16; x += kSideways) {
            if (x - half.width < screen.left() || x + half.width > screen.right()) continue;
            for (float y = screen.top() - half.height; y >= screen.bottom() + half.height; y -= kStep) {
                const float way = kDetour * (Point{x, y} - wish).length();
                if (way >= best.price) continue;
                const float price = hiddenAt({x, y}, size) + way;
                if (price < best.price) best = {{x, y}, price};
            }
        }
        return best;
    }

private:
    std::vector<Rect> words_, taken_;
};

const SFForm* findForm(const Node* node) {
    if (!node || node->isHidden()) return nullptr;
    if (const auto* const form = dynamic_cast<const SFForm*>(node)) return form;
    for (const Ref<Node>& child : node->getChildren()) {
        if (const SFForm* const form = findForm(child)) return form;
    }
    return nullptr;
}

const SFForm* formInSight() {
    const CCWinForm* const window = CCWinForm::uppermost();
    return dynamic_cast<const DialogueView*>(window) ? nullptr : findForm(window);
}

// Over a window's page, between its tabs, title or purse and the button that closes it: what stands there
// hides nothing, whatever it is about.
Rect findBar(const SFForm* form) {
    if (!form) return {};
    constexpr float kHigh = 48, kEdge = 4, kClose = 110, kGap = 12;
    const Rect frame = form->getContainer()->getWorldBox();
    const Rect bar({frame.left(), frame.top() - kEdge - kHigh}, {frame.size.width - kClose, kHigh});
    std::vector<Rect> taken = wordsIn(form);
    if (const auto* const tabs = dynamic_cast<const SFTableView*>(form)) taken.push_back(tabs->getTabsBox());
    float start = bar.left();
    for (const Rect& box : taken) {
        if (box.meets(bar)) start = std::max(start, box.right() + kGap);
    }
    return {{start, bar.bottom()}, {std::max(0.0f, bar.right() - start), kHigh}};
}

Action* floatAway() {
    return act::together(act::fadeOut(1), act::moveBy(1, {0, 140}));
}

// How words can look: the smaller, the more easily they find room.
struct Look {
    const char* size;
    Size edges;
    float widest;
};
constexpr Look kLarge{"size3", {80, 40}, 720}, kSmall{"size2", {28, 16}, 720},
    kNarrow{"size2", {28, 16}, 290};

Label* wordsAs(const Look& look, const Text& words) {
    Label* const text = label(words, {.size = look.size, .align = Align::Centre});
    if (text->getContentSize().width > look.widest) text->setBox({look.widest, 0});
    return text;
}

// The ground on which words and pictures float. When something opens below it, or their window closes, words
// that have been read go; everything else moves to where it hides nothing.
class Toast : public SFScale9Sprite {
public:
    static Toast* create(Size size) {
        Toast* const toast = make<Toast>("toast.png");
        toast->setContentSize(size);
        toast->scheduleUpdate();
        return toast;
    }
    static Toast* create(Label* words, Size edges) {
        Toast* const toast = create(Size());
        toast->setWords(words, edges);
        toast->setOpacity(0);
        return toast;
    }

    // Near its wish, where it hides the least. Where only that brings them room, words become smaller.
    void settle(Point wish) {
        constexpr float kSmaller = 300; // in pixels of words
        const Places places(this);
        Places::Found best = places.findBest(wish, getContentSize());
        for (const Look& look : {kSmall, kNarrow}) {
            if (!words_ || best.price <= kSmaller) break;
            Label* const smaller = wordsAs(look, words_->getString());
            const Places::Found found = places.findBest(wish, sizeAround(smaller, look.edges));
            if (found.price + kSmaller >= best.price) continue;
            best = found;
            setWords(smaller, look.edges);
        }
        setPosition(best.at);
    }
    void update(float seconds) override {
        constexpr float kPause = 0.2f; // to look through a whole screen takes its time
        constexpr float kWord = 1000;  // pixels, more than a count-down changes
        age_ += seconds;
        const bool isFloatingAway = getTag() == kAmounts || (getTag() == kRewards && getOpacity() < 255);
        if (age_ < lookedAt_ + kPause || isFloatingAway || getParent() != currentScene()) return;
        if (!lookedAt_) hasHome_ = home_ = CCWinForm::uppermost();
        if (hasHome_ && !home_) leave();
        const Places places(this);
        const float hidden = places.hiddenAt(getPosition(), getContentSize());
        if (hidden > hidden_ + kWord && !leave()) settle(getPosition());
        hidden_ = places.hiddenAt(getPosition(), getContentSize());
        lookedAt_ = age_;
    }

    void draw() override {
        if (!isInAir_) SFScale9Sprite::draw();
    }
    void setInAir() { // without a frame: large pictures over a land
        isInAir_ = true;
        Sprite* const shade = add(this, picture("mist.webp"), {.from = Centre, .z = -1});
        const Size size = getContentSize(), whole = shade->getContentSize();
        shade->setScale(1.9f * size.width / whole.width, 1.7f * size.height / whole.height);
        shade->setColor({0, 0, 0});
        shade->setOpacity(180);
    }

    bool says(const std::string& words) const { return textOf(this) == words && getOpacity() == 255; }
    void nod() { runAction(act::sequence(act::scaleTo(0.08f, 1.05f), act::scaleTo(0.12f, 1))); }
    void makeRoom() { // for the next reward
        constexpr float kGlance = 0.2f;
        if (getTag() != kRewards || age_ < kGlance) return;
        setTag(kAmounts);
        stopAllActions();
        setScale(1);
        runAction(act::sequence(floatAway(), act::removeSelf()));
    }
    bool leave() {                                        // nothing else tells again what has happened to him
        constexpr float kGlance = 1, kLetter = 1 / 40.0f; // seconds until he has read it, however fast
        const int tag = getTag();
        if (isLeaving_) return true;
        if (tag != kWords && tag != kTally && tag != kLesson) return false;
        if (age_ < std::max(kGlance, kLetter * float(textOf(this).size()))) return false;
        isLeaving_ = true;
        setTag(kAmounts); // it is in nobody's way any more
        stopAllActions();
        runAction(act::sequence(act::fadeOut(0.2f), act::removeSelf()));
        return true;
    }

private:
    static Size sizeAround(const Label* words, Size edges) {
        const Size size = words->getContentSize();
        return {size.width + edges.width, size.height + edges.height};
    }
    void setWords(Label* words, Size edges) {
        if (words_) words_->removeFromParent();
        setContentSize(sizeAround(words, edges));
        words_ = add(this, words, {.from = Centre});
    }

    Ref<Label> words_;     // or pictures
    Weak<CCWinForm> home_; // over which he reads it
    bool hasHome_ = false, isLeaving_ = false, isInAir_ = false;
    float age_ = 0, lookedAt_ = 0;
    float hidden_ = 0; // when it looked
};

// Shown and taken away again, with whatever stands in it.
template <class Thing>
void floating(Thing* thing, Point at, std::vector<Action*> life, int tag) {
    thing->setCascadeOpacity(true);
    life.push_back(act::removeSelf());
    thing->runAction(act::sequence(life));
    Node* const scene = currentScene();
    if (!scene) return;
    if constexpr (std::is_same_v<Thing, Toast>)
        thing->settle(at);
    else
        thing->setPosition(Places(thing).findBest(at, thing->getContentSize()).at);
    scene->addChild(thing, SceneOrder::Words, tag);
}

Toast* toastOf(const Text& words, const Look& look = kLarge) {
    return Toast::create(wordsAs(look, words), look.edges);
}

// For the window's bar if the words fit there, in one line or in two; else nothing.
Toast* toastInBar(const Rect& bar, const Text& words) {
    constexpr float kEdge = 24, kLine = 150; // a shorter one would break within words
    constexpr struct {
        const char* size;
        bool isBroken;
    } kLooks[] = {{"size3", false}, {"size2", false}, {"size2", true}};
    const float widest = bar.size.width - kEdge;
    for (const auto& look : kLooks) {
        Label* const text = label(words, {.size = look.size, .align = Align::Centre});
        if (look.isBroken && widest > kLine) text->setBox({widest, 0});
        const Size room = text->getContentSize();
        if (room.width > widest || room.height > bar.size.height) continue;
        return Toast::create(text, {kEdge, bar.size.height - room.height});
    }
    return nullptr;
}

// The bar has room for one: the newest. What he has won stands in his purse, too.
void clearBar(const Rect& bar) {
    for (const Ref<Node>& other : currentScene()->getChildren()) {
        auto* const toast = dynamic_cast<Toast*>(other.get());
        if (!toast || !toast->getWorldBox().meets(bar)) continue;
        toast->makeRoom();
        toast->leave();
    }
}

// For that bar, or else for below or above a small window: "place" is there then.
Toast* toastBesidePage(const Text& words, Point& place) {
    constexpr float kGap = 8, kFree = 300;
    const SFForm* const form = formInSight();
    if (!form) return toastOf(words);
    const Rect bar = findBar(form);
    if (Toast* const toast = toastInBar(bar, words)) {
        clearBar(bar);
        place = bar.centre();
        return toast;
    }
    Toast* const toast = toastOf(words);
    const Places places(toast);
    const Size size = toast->getContentSize();
    const Rect frame = form->getContainer()->getWorldBox(),
               screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    const float away = kGap + size.height / 2;
    for (const float y : {frame.bottom() - away, frame.top() + away}) {
        const Point beside{frame.centre().x, y};
        const bool isOnScreen = y - size.height / 2 > screen.bottom() && y + size.height / 2 < screen.top();
        if (!isOnScreen || places.hiddenAt(beside, size) > kFree) continue;
        place = beside;
        return toast;
    }
    return toastOf(words, kSmall); // finds room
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
    auto* const last = scene->getChildByTag<Toast>(kWords);
    if (last && last->says(words.shown)) return last->nod();
    Point place = last ? last->getPosition() : adapterGetScreenCenter(); // where he is looking
    scene->removeChildByTag(kWords);
    Toast* const toast = toastBesidePage(words, place);
    floating(toast, place, lifeOf(words, kShortest), kWords);
}

bool ui::isToldAt(const Rect& place) {
    const Node* const scene = currentScene();
    return scene && std::ranges::any_of(scene->getChildren(), [&](const Ref<Node>& thing) {
               return dynamic_cast<const Toast*>(thing.get()) && thing->getWorldBox().meets(place);
           });
}

void FlyWordView::takeBack() {
    if (Node* const scene = currentScene()) scene->removeChildByTag(kWords);
}

void FlyWordView::turnPage() {
    Node* const scene = currentScene();
    for (const int tag : {kWords, kLesson}) {
        if (auto* const toast = scene ? scene->getChildByTag<Toast>(tag) : nullptr) toast->leave();
    }
}

void FlyWordView::showNews(const Text& words) {
    constexpr float kOverWords = 40, kShortest = 2.5f;
    Toast* const news = toastOf(words);
    if (Node* const scene = currentScene()) scene->removeChildByTag(kNews);
    const Point above{0, news->getContentSize().height / 2 + kOverWords};
    floating(news, adapterGetScreenCenter() + above, lifeOf(words, kShortest), kNews);
}

namespace {

void teach(const Text& words) {
    constexpr float kShortest = 2.5f;
    if (Node* const scene = currentScene()) scene->removeChildByTag(kLesson);
    Point place = adapterGetScreenCenter();
    Toast* const toast = toastBesidePage(words, place);
    floating(toast, place, lifeOf(words, kShortest), kLesson);
}

} // namespace

void ui::showHint(const Text& words) {
    if (Node* const scene = currentScene()) scene->removeChildByTag(kWords);
    teach(words);
}

void ui::endHint(const Text& words) {
    Node* const scene = currentScene();
    Node* const hint = scene ? scene->getChildByTag(kLesson) : nullptr;
    if (hint && textOf(hint) == words.shown) hint->removeFromParent();
}

void ui::explainOnce(const char* words) {
    const std::string told = gameWorld()->getModelPlayerInfo()->settingKey(std::string("TOLD_") + words);
    if (settings().getBool(told) || !toastInBar(findBar(formInSight()), words)) return;
    settings().setBool(told, true);
    teach(words);
}

void ui::showTally(const Text& words) {
    constexpr float kShortest = 2.5f;
    Node* const scene = currentScene();
    if (!scene) return;
    const Node* const last = scene->getChildByTag(kTally);
    const bool goesOn = last;
    Point place = last ? last->getPosition() : adapterGetScreenCenter();
    scene->removeChildByTag(kTally);
    Toast* const toast = toastBesidePage(words, place);
    if (goesOn)
        toast->setPosition(place);
    else
        toast->settle(place);
    std::vector<Action*> life = lifeOf(words, kShortest);
    life.erase(life.begin(), life.begin() + 2); // it is there at once
    life.push_back(act::removeSelf());
    toast->setOpacity(255);
    toast->setCascadeOpacity(true);
    toast->runAction(act::sequence(life));
    scene->addChild(toast, SceneOrder::Words, kTally);
}

void ui::endTally() {
    if (Node* const scene = currentScene()) scene->removeChildByTag(kTally);
}

namespace {

struct Offer {
    ReplyId reply;
    int status;
    LocalMessage::Id message;
};

template <class Answer>
constexpr Offer offerAfter(const MessageWith<Answer>& message) { // of what its answer says is lacking
    if constexpr (requires { Answer::NoGold; })
        return {message, int(Answer::NoGold), LocalMessage::OfferGold};
    else
        return {message, int(Answer::NoOrders), LocalMessage::OfferOrders};
}

} // namespace

void FlyWordView::showFlyWord(SFActionEvent* event) {
    constexpr Offer kOffers[] = {
        {messages.heroPlaceBought, int(answers::Pay::NoGold), LocalMessage::OfferGold},
        offerAfter(messages.educate),
        offerAfter(messages.train),
        offerAfter(messages.changeTraining),
        offerAfter(messages.drill),
        offerAfter(messages.buyTrainingPlace),
        offerAfter(messages.endCooldown),
        offerAfter(messages.rushFarm),
        offerAfter(messages.rushMine),
        offerAfter(messages.foundTeam),
        offerAfter(messages.joinTeam),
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
    Node* pictures = picturesOf(rewards);
    const size_t count = pictures->getChildren().size();
    if (!count) return;
    const Size inner = pictures->getContentSize();
    Size size{inner.width + 60, inner.height + 30};
    Point place = at + Point{0, 10};
    const Rect bar = findBar(formInSight());
    Node* const small = lineOf(rewards);
    if (const float width = small->getContentSize().width + 20; width <= bar.size.width) {
        pictures = small;
        size = {width, bar.size.height};
        place = bar.centre();
    }
    Toast* const ground = Toast::create(size);
    add(ground, pictures, {.from = Centre});
    if (pictures != small) ground->setInAir();
    if (const Node* const scene = currentScene()) {
        for (const Ref<Node>& other : scene->getChildren()) {
            if (auto* const last = dynamic_cast<Toast*>(other.get())) last->makeRoom();
        }
    }
    const float large = std::min(1.6f, kWindowWidth / size.width), stay = 0.6f + 0.9f * float(count);
    floating(ground, place, {act::scaleTo(0.2f, large), act::scaleTo(0.1f, 1), act::wait(stay), floatAway()},
             kRewards);
}

void FlyWordView::playStringAnimation(const std::vector<Reward>& rewards, Point at) {
    float start = 0;
    for (const Reward& reward : rewards) {
        const bool isLoss = reward.amount < 0;
        const char* name = size_t(reward.kind) < std::size(kGoods) ? kGoods[reward.kind].text : "";
        Node* words = line(
            {BitmapLabel::create(formatString("%+'d", reward.amount), isLoss ? "txt_0.fnt" : "txt_2.fnt"),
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
