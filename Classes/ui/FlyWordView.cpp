/*
 * Makes the short-lived things that float over the current scene: toasts, hints, news, tallies and
 * rewards. Most texts go through toastBesidePage(), which picks a look and a place that suit the
 * open window, and then through floating(), which gives the thing its life and adds it to the
 * scene. No pointers are kept: each sort has a tag, by which the next call finds, replaces or ends
 * the last one. Without a scene nothing is shown.
 */
#include "Classes/ui/FlyWordView.h"

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FreePlaces.h"
#include "Classes/ui/Hint.h"
#include "Classes/ui/RewardPictures.h"
#include "Classes/ui/SFTableView.h"
#include "Classes/ui/Tally.h"
#include "Classes/ui/TipMgr.h"
#include "Classes/ui/Toast.h"
#include "Classes/ui/Words.h"
#include "rules/Messages.h"

#include <algorithm>

using namespace engine;
using namespace ui;

namespace {

Node* currentScene() {
    return scenes()->getCurrentScene();
}

// Depth first, the node itself before its children. A hidden node hides its whole branch from the
// search.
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
    // A dialogue counts as no window at all, so words over it are placed as on an open field.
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
        // Each box that reaches into the bar pushes its start to the right; gaps between boxes are
        // not used. With a bar from 100 to 700 and tabs that end at 350, it starts at 362 and is
        // 338 wide.
        if (box.meets(bar)) start = std::max(start, box.right() + kGap);
    }
    // If the boxes reach past its end, the width is 0 and toastInBar() finds nothing that fits.
    return {{start, bar.bottom()}, {std::max(0.0f, bar.right() - start), kHigh}};
}

// Shown and taken away again, with whatever stands in it.
template <class Thing>
void floating(Thing* thing, Point at, std::vector<Action*> life, int tag) {
    // Lets the fades in "life" reach the children, too.
    thing->setCascadeOpacity(true);
    // Added here for all, so callers pass a life without an end of its own.
    life.push_back(act::removeSelf());
    thing->runAction(act::sequence(life));
    Node* const scene = currentScene();
    if (!scene) return;
    if constexpr (std::is_same_v<Thing, Toast>)
        thing->settle(at);
    else
        thing->setPosition(FreePlaces(thing).findBest(at, thing->getContentSize()).at);
    scene->addChild(thing, SceneOrder::Words, tag);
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
        // Only the last look may break lines, and only in a bar wide enough. Otherwise it is
        // measured in one line and fails like the one before it.
        if (look.isBroken && widest > kLine) text->setBox({widest, 0});
        const Size room = text->getContentSize();
        if (room.width > widest || room.height > bar.size.height) continue;
        return Toast::create(text, {kEdge, bar.size.height - room.height});
    }
    return nullptr;
}

// The bar has room for one: the newest. What he has won stands in his purse, too.
void clearBar(const Rect& bar) {
    // Needs a scene: the callers of toastBesidePage() have checked for one.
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
    // "place" keeps what the caller has put there, as it does when neither the bar nor the
    // window's sides have room.
    if (!form) return Toast::create(words);
    const Rect bar = findBar(form);
    if (Toast* const toast = toastInBar(bar, words)) {
        // Only now, when it is certain that the new toast goes there.
        clearBar(bar);
        place = bar.centre();
        return toast;
    }
    Toast* const toast = Toast::create(words);
    const FreePlaces places(toast);
    const Size size = toast->getContentSize();
    const Rect frame = form->getContainer()->getWorldBox(),
               screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    // From the window's edge to the toast's middle: a toast 40 high is centred 28 away, which
    // leaves a gap of 8.
    const float away = kGap + size.height / 2;
    // Below comes first. Above is tried if the toast would leave the screen there or hide more
    // than kFree.
    for (const float y : {frame.bottom() - away, frame.top() + away}) {
        const Point beside{frame.centre().x, y};
        const bool isOnScreen = y - size.height / 2 > screen.bottom() && y + size.height / 2 < screen.top();
        if (!isOnScreen || places.hiddenAt(beside, size) > kFree) continue;
        place = beside;
        return toast;
    }
    return Toast::create(words, kSmallToast); // finds room
}

// Who reads must first look there, and then takes in some twenty letters a second.
std::vector<Action*> lifeOf(const Text& words, float shortest) {
    constexpr float kGlance = 0.8f, kSecondsPerByte = 1 / 20.0f;
    // 40 bytes stay for 0.8 + 2 = 2.8 seconds; 10 bytes would get 1.3 and are raised to
    // "shortest".
    const float stay = kGlance + float(words.shown.size()) * kSecondsPerByte;
    // showTally() cuts off the first two of these by their position, so the wait and the fade must
    // stay in front.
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
    // Must be read before the next line removes "last". The old toast has to be gone before the
    // new one looks for a place, or it would count as something in the way.
    Point place = last ? last->getPosition() : adapterGetScreenCenter(); // where he is looking
    scene->removeChildByTag(kWords);
    Toast* const toast = toastBesidePage(words, place);
    floating(toast, place, lifeOf(words, kShortest), kWords);
}

bool ui::isToldAt(const Rect& place) {
    const Node* const scene = currentScene();
    // Any toast counts, whatever its tag.
    return scene && std::ranges::any_of(scene->getChildren(), [&](const Ref<Node>& thing) {
               return dynamic_cast<const Toast*>(thing.get()) && thing->getWorldBox().meets(place);
           });
}

void FlyWordView::takeBack() {
    if (Node* const scene = currentScene()) scene->removeChildByTag(kWords);
}

void FlyWordView::turnPage() {
    Node* const scene = currentScene();
    // News and tallies stay: they don't belong to the page.
    for (const int tag : {kWords, kLesson}) {
        if (auto* const toast = scene ? scene->getChildByTag<Toast>(tag) : nullptr) toast->leave();
    }
}

void FlyWordView::showNews(const Text& words) {
    constexpr float kOverWords = 40, kShortest = 2.5f;
    Toast* const news = Toast::create(words);
    if (Node* const scene = currentScene()) scene->removeChildByTag(kNews);
    // Its lower edge is meant to be 40 above the middle of the screen: a toast 30 high is centred
    // 55 above it.
    const Point above{0, news->getContentSize().height / 2 + kOverWords};
    floating(news, adapterGetScreenCenter() + above, lifeOf(words, kShortest), kNews);
}

void ui::showHint(const Text& words) {
    constexpr float kShortest = 2.5f;
    Node* const scene = currentScene();
    if (!scene) return;
    // A hint replaces an earlier hint and the fly words as well, while showFlyWord() removes by
    // tag only its own kind.
    for (const int tag : {kWords, kLesson}) scene->removeChildByTag(tag);
    Point place = adapterGetScreenCenter();
    Toast* const toast = toastBesidePage(words, place);
    floating(toast, place, lifeOf(words, kShortest), kLesson);
}

void ui::endHint(const Text& words) {
    Node* const scene = currentScene();
    Node* const hint = scene ? scene->getChildByTag(kLesson) : nullptr;
    // Only if these very words are still there: a later hint is not taken away by whoever ended
    // the earlier one.
    if (hint && textOf(hint) == words.shown) hint->removeFromParent();
}

// Counts on in one place: a new tally replaces the last without fading in, so that only the words
// seem to change. That is why it doesn't use floating(), which would settle the toast anew each
// time.
void ui::showTally(const Text& words) {
    constexpr float kShortest = 2.5f;
    Node* const scene = currentScene();
    if (!scene) return;
    const Node* const last = scene->getChildByTag(kTally);
    // Noted now, because "last" must not be used once its toast has been removed.
    const bool goesOn = last;
    Point place = last ? last->getPosition() : adapterGetScreenCenter();
    scene->removeChildByTag(kTally);
    Toast* const toast = toastBesidePage(words, place);
    if (goesOn)
        toast->setPosition(place);
    else
        toast->settle(place);
    std::vector<Action*> life = lifeOf(words, kShortest);
    // Drops the wait and the fade-in; the opacity is set by hand below instead.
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

// If "reply" comes back with "status", "message" is sent to offer what was lacking.
struct Offer {
    ReplyId reply;
    int status;
    LocalMessage::Id message;
};

// Chosen at compile time: an answer that knows NoGold leads to the offer of gold. Any other must
// have NoOrders, or this doesn't compile.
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
    // Without a tip there is no offer either.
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
    // No pictures, no toast: the empty ground would be left floating.
    if (!count) return;
    const Size inner = pictures->getContentSize();
    Size size{inner.width + 60, inner.height + 30};
    Point place = at + Point{0, 10};
    const Rect bar = findBar(formInSight());
    Node* const small = lineOf(rewards);
    // The small line goes into the window's bar if it fits. Without a window the bar is 0 wide, so
    // the large pictures are taken and float at "at".
    if (const float width = small->getContentSize().width + 20; width <= bar.size.width) {
        pictures = small;
        size = {width, bar.size.height};
        place = bar.centre();
    }
    Toast* const ground = Toast::create(size);
    add(ground, pictures, {.from = Centre});
    if (pictures != small) ground->setInAir();
    // Before floating() adds the new ground, or that would be asked to make room for itself.
    if (const Node* const scene = currentScene()) {
        for (const Ref<Node>& other : scene->getChildren()) {
            if (auto* const last = dynamic_cast<Toast*>(other.get())) last->makeRoom();
        }
    }
    // It pops up to 1.6 times its size, less if that would be wider than a window, and stays
    // longer the more there is to see: three pictures get 0.6 + 2.7 = 3.3 seconds.
    const float large = std::min(1.6f, kWindowWidth / size.width), stay = 0.6f + 0.9f * float(count);
    floating(ground, place,
             {act::scaleTo(0.2f, large), act::scaleTo(0.1f, 1), act::wait(stay), Toast::Toast::floatAway()},
             kRewards);
}

void FlyWordView::playStringAnimation(const std::vector<Reward>& rewards, Point at) {
    float start = 0;
    for (const Reward& reward : rewards) {
        const bool isLoss = reward.amount < 0;
        // A negative kind turns into a huge size_t, so this one test catches both ends; such a
        // reward shows its amount without a name.
        const char* name = size_t(reward.kind) < std::size(kGoods) ? kGoods[reward.kind].text : "";
        Node* words = line(
            {BitmapLabel::create(formatString("%+'d", reward.amount), isLoss ? "txt_0.fnt" : "txt_2.fnt"),
             label(name, {.size = "size16", .colour = isLoss ? "red_1" : "green"})},
            10);
        words->setAnchor(0.5f, 0.5f);
        // All of them join the scene at once, so each must hide until its turn.
        words->setVisible(false);
        floating(words, at + Point{0, 50},
                 {act::wait(start), act::show(), act::wait(1),
                  act::together(act::fadeOut(0.5f), act::moveBy(1, {0, 60}))},
                 kAmounts);
        // As long as one is seen, a second still and a second rising: the third begins after 4
        // seconds, just when the second has gone.
        start += 2;
    }
}
