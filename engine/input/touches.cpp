#include "engine/input/touches.h"

#include "engine/input/timing.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/system/log.h"

#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <typeindex>

namespace engine {

namespace {

constexpr double kNextPicture = std::numeric_limits<double>::infinity(); // has yet to be drawn

enum class Role { Widget, List, Window, Curtain, Listener };

// One registration. Kept by the dispatches that are running when it is removed.
struct Entry {
    Weak<Node> node;
    const Node* key;
    Role role;
    int wanted; // the priority that the node gave
    int ahead;
    uint64_t order;
    bool swallows;
    int priority = 0; // at which it is asked
    bool removed = false;
    std::vector<uint64_t> claimed = {}; // the presses that the node wanted

    bool has(uint64_t touch) const {
        return std::find(claimed.begin(), claimed.end(), touch) != claimed.end();
    }
    void put(uint64_t touch) {
        if (!has(touch)) claimed.push_back(touch);
    }
    bool take(uint64_t touch) { return std::erase(claimed, touch) > 0; }
};
using Entries = std::vector<std::shared_ptr<Entry>>;

struct Event {
    int finger;
    TouchPhase phase;
    Point location;
    double at;
};

struct Finger {
    enum State {
        Unheard, // its tap came too early: no node hears of it unless it drags
        Open,    // all nodes hear of it that want it
        Claimed, // it was swallowed: the nodes for all fingers don't hear of it
    };
    Ref<Touch> touch;
    State state;
    double since;           // when it went down
    bool isTapOver = false; // it was taken back
};

// The node that a finger would hit, as the player sees it. A screen may make the same button anew: that is no
// other one to him.
struct Sight {
    Weak<Node> node;
    std::type_index kind = typeid(void);
    int tag = 0;
    Rect box;
    std::string words;
    std::vector<const Texture*> pictures;

    Sight() = default;
    Sight(Node* node, Point finger) : node(node) {
        if (!node) return;
        kind = typeid(*node);
        tag = node->getTag();
        box = node->getWorldBox();
        read(node, finger);
    }
    bool isOf(const Node* other) const { return node == other && (other || kind == typeid(void)); }
    bool readsLike(const Sight& other) const { return words == other.words && pictures == other.pictures; }
    bool isLike(const Sight& other) const {
        return kind == other.kind && tag == other.tag && readsLike(other) &&
               (box.centre() - other.box.centre()).length() < kTapReach;
    }

private:
    // Of a map or a whole screen only what is near the finger, and nothing that hears of fingers by itself.
    void read(const Node* from, Point finger) {
        constexpr float kNear = 100;
        const Rect near(finger - Point{kNear, kNear}, {2 * kNear, 2 * kNear});
        const bool isNear = near.meets(from->getWorldBox());
        if (const auto* const text = dynamic_cast<const TextNode*>(from); text && isNear)
            words += text->getString();
        if (const auto* const sprite = dynamic_cast<const Sprite*>(from); sprite && isNear)
            pictures.push_back(sprite->getTexture());
        for (const Ref<Node>& child : from->getChildren()) {
            if (!touches().has(child)) read(child, finger);
        }
    }
};

// The latest tap, until a finger drags, and what lies at its place by now.
struct Tap {
    Point place;
    double at;
    bool counted;
    Sight there;
    bool inWindow; // one was open
};

// Something that means another thing than before.
struct News {
    Weak<Node> part;
    double at;
    double hasty; // seconds from the next picture on, in which nobody looks at it
};

bool isWithin(const Node* node, const Node* around) {
    while (node && node != around) node = node->getParent();
    return node;
}

} // namespace

struct TouchDispatcher::Impl {
    struct Delivery;

    Entries single, all;
    Entries holders; // the lists, windows and curtains among the single ones
    std::vector<Event> events;
    std::map<int, Finger> fingers;
    uint64_t touches = 0, orders = 0;
    std::optional<uint64_t> newest; // while sending: nodes that register later start with the next touch

    double time = 0;
    double seenUntil =
        0; // when the picture came that lay under the fingers until now, however long that took
    std::optional<Tap> tap;
    std::optional<double> changedAt; // since when something else lies there
    double hasty = 0;                // seconds from the next picture on, in which nobody looks at it
    double hastyUntil = 0;
    Sight heard;             // the node that got the latest tap that counted
    int inRhythm = 0;        // how many like it have got one in a row
    bool isHammered = false; // that one is for many fast taps
    std::vector<News> news;

    void remove(const Node* node) {
        const auto curtain = std::ranges::find(holders, node, &Entry::key);
        if (curtain != holders.end() && (*curtain)->role == Role::Curtain) changedAt = kNextPicture;
        for (Entries* entries : {&single, &all, &holders}) {
            std::erase_if(*entries, [node](const auto& entry) {
                return entry->key == node && (entry->removed = true);
            });
        }
    }

    void add(Entries& entries, Node* node, Role role, int priority, int ahead, bool swallows) {
        remove(node);
        const auto entry =
            std::make_shared<Entry>(Entry{node, node, role, priority, ahead, ++orders, swallows});
        entry->priority = priorityOf(*entry);
        entries.insert(std::ranges::upper_bound(entries, entry, isAskedBefore), entry);
        if (role != Role::Widget && role != Role::Listener) holders.push_back(entry);
    }

    static bool isAskedBefore(const std::shared_ptr<Entry>& a, const std::shared_ptr<Entry>& b) {
        return a->priority != b->priority ? a->priority < b->priority : a->order > b->order;
    }

    // Deep in a window of high priority a plain button would be asked after the window, and never hear of a
    // finger.
    int priorityOf(const Entry& entry) const {
        int latest = entry.wanted;
        for (const Node* around = entry.key->getParent(); around; around = around->getParent()) {
            for (const auto& holder : holders) {
                if (holder->key == around) latest = std::min(latest, holder->wanted);
            }
        }
        return latest - entry.ahead;
    }

    std::shared_ptr<Entry> find(const Node* node) const {
        for (const Entries* entries : {&single, &all}) {
            const auto entry = std::ranges::find(*entries, node, &Entry::key);
            if (entry != entries->end()) return *entry;
        }
        return nullptr;
    }

    Node* uppermostWindow() const {
        Node* uppermost = nullptr;
        for (const auto& holder : holders) {
            Node* node = holder->node;
            if (holder->role != Role::Window || !node || !node->isShown()) continue;
            if (!uppermost || uppermost->isBehind(node)) uppermost = node;
        }
        return uppermost;
    }

    bool isCurtainDown() const {
        return std::ranges::any_of(holders, [](const auto& holder) {
            return holder->role == Role::Curtain && holder->node && holder->node->isShown();
        });
    }

    // To each node of the list that still stands and was there when the sending began. The function says
    // whether the phase ends here.
    template <class Function>
    void each(const Entries& list, Function function) {
        const bool outermost = !newest;
        if (outermost) newest = orders;
        const Entries entries = list;
        for (const auto& entry : entries) {
            if (entry->removed || entry->order > *newest) continue;
            Node* node = entry->node;
            if (!node) continue;
            const Guard stays(node);
            if (function(*entry, *node)) break;
        }
        if (outermost) newest.reset();
    }

    // --- what the player can have seen

    Node* getNodeAt(Point place) const {
        if (isCurtainDown()) return nullptr;
        const Node* const window = uppermostWindow();
        const auto holds = [place](const Node* node) {
            return Rect({}, node->getContentSize()).contains(node->toLocal(place));
        };
        const auto isOpen = [&](const Node* node) {
            for (const Node* around = node; around; around = around->getParent()) {
                if (around->isHidden() || (around->isClipping() && !holds(around))) return false;
            }
            return !window || !node->isBehind(window);
        };
        for (const auto& entry : single) {
            Node* const node = entry->node;
            const bool isAsked = node && entry->swallows && entry->role != Role::List;
            if (isAsked && holds(node) && isOpen(node)) return node;
        }
        return nullptr;
    }

    // What lies at the latest tap's place by now, if that is something else than it was.
    std::optional<Sight> findChange() const {
        if (!tap || seenUntil - tap->at > timing::kMemory) return {};
        Node* const node = getNodeAt(tap->place);
        if (tap->there.isOf(node)) return {};
        return Sight(node, tap->place);
    }
    // From now on, when watch() hasn't noted it yet.
    std::optional<double> getChangedAt(const std::optional<Sight>& now) const {
        return now && !now->isLike(tap->there) ? time : changedAt;
    }

    void watch() {
        constexpr double kSlow = 0.05; // a picture that takes less comes at once
        const double drawnAt = time - seenUntil < kSlow ? seenUntil : time;
        if (changedAt == kNextPicture) changedAt = drawnAt;
        if (hasty > 0) hastyUntil = drawnAt + std::exchange(hasty, 0);
        for (News& one : news) {
            if (one.at == kNextPicture) one.at = drawnAt + one.hasty;
        }
        const std::optional<Sight> now = findChange();
        changedAt = getChangedAt(now);
        if (now) tap->there = *now;
        if (news.empty()) return;
        if (const Node* const window = uppermostWindow()) {
            for (News& one : news) { // he will see it when that has gone
                const bool isAround = isWithin(window, one.part);
                if (one.part && !isAround && one.part->isShown() && one.part->isBehind(window))
                    one.at = std::max(one.at, time);
            }
        }
        std::erase_if(news,
                      [this](const News& one) { return !one.part || seenUntil - one.at >= timing::kGlance; });
    }

    bool isNews(const Node* node, double time) const {
        return std::ranges::any_of(news, [=](const News& one) {
            return time - one.at < timing::kGlance && isWithin(node, one.part);
        });
    }

    // Why a tap at that time wouldn't count; "" if it does. A player who hammers at a place sees nothing
    // meanwhile, but he means what has stood there for a while.
    std::string_view findExcuse(Point place, std::optional<double> changedAt, double time) const {
        constexpr float kSamePlace = 40;
        Node* const node = getNodeAt(place);
        if (isNews(node, time)) return "it means something new";
        if (!tap || !changedAt || (place - tap->place).length() > kSamePlace) return "";
        const double shownFor = time - std::max(*changedAt, hastyUntil);
        // A player who closes window after window taps once too often: he means no button of the screen
        // below.
        if (tap->inWindow && !uppermostWindow() && shownFor < timing::kSettled)
            return "a window has just closed";
        constexpr int kSteady = 3;
        const bool isSteady =
            inRhythm >= kSteady && time - tap->at < timing::kRhythm && !heard.readsLike(Sight(node, place));
        const bool hammers = isSteady || (!tap->counted && time - tap->at < timing::kBurst);
        if (shownFor >= (hammers ? timing::kSettled : timing::kGlance)) return "";
        if (node && node->isPressedFast() && heard.isLike(Sight(node, place))) return "";
        return hammers ? "he hammers at something new" : "something new is there";
    }

    // An answer is on its way: the next tap on the same button counts once it has come.
    bool mustWait(const Event& event) const {
        return event.phase == TouchPhase::Began && isHammered && tap && isCurtainDown() &&
               (event.location - tap->place).length() < kTapReach && time - event.at < timing::kPatience;
    }

    bool send(Touch* touch, TouchPhase phase) {
        const Ref<Touch> kept(touch);
        const uint64_t id = touch->getId();
        const Weak<Node> window(uppermostWindow());
        const bool isCurtainDown = this->isCurtainDown();
        const auto isReached = [&](const Entry& entry) {
            if (entry.role == Role::Listener) return true;
            for (const Node* node = entry.key; node; node = node->getParent()) {
                if (node->isHidden()) return false;
                // What began inside may end outside.
                const bool cuts = node->isClipping() && node != entry.key && phase == TouchPhase::Began;
                if (cuts && !node->holds(touch)) return false;
            }
            if (isCurtainDown) return entry.role == Role::Curtain;
            return !window || !entry.key->isBehind(window);
        };
        bool swallowed = false;
        each(single, [&](Entry& entry, Node& node) {
            bool wanted = true;
            switch (phase) {
            case TouchPhase::Began:
                wanted = isReached(entry) && node.ccTouchBegan(touch);
                if (wanted) entry.put(id);
                break;
            case TouchPhase::Moved:
                wanted = entry.has(id);
                if (wanted) node.ccTouchMoved(touch);
                break;
            case TouchPhase::Ended:
                wanted = entry.take(id);
                if (wanted) {
                    if (isReached(entry))
                        node.ccTouchEnded(touch);
                    else
                        node.ccTouchCancelled(touch);
                }
                break;
            case TouchPhase::Cancelled:
                wanted = entry.take(id);
                if (wanted) node.ccTouchCancelled(touch);
                break;
            }
            return swallowed = wanted && entry.swallows;
        });
        return swallowed;
    }

    void sendAll(TouchPhase phase, const Node::Touches& touches) {
        if (touches.empty()) return;
        each(all, [&](Entry&, Node& node) {
            switch (phase) {
            case TouchPhase::Began: node.ccTouchesBegan(touches); break;
            case TouchPhase::Moved: node.ccTouchesMoved(touches); break;
            case TouchPhase::Ended: node.ccTouchesEnded(touches); break;
            case TouchPhase::Cancelled: node.ccTouchesCancelled(touches); break;
            }
            return false;
        });
    }

    void putDown(const Event& event) {
        const std::string_view excuse = findExcuse(event.location, changedAt, seenUntil);
        const bool counts = excuse.empty();
        if (!counts || isCurtainDown())
            log("no tap at %d, %d: %s", event.location.x, event.location.y,
                counts ? "an answer is awaited" : excuse);
        const bool inWindow = uppermostWindow() || (!counts && tap && tap->inWindow); // he hammers on
        const std::optional<Tap> before =
            std::exchange(tap, Tap{event.location, time, counts,
                                   Sight(getNodeAt(event.location), event.location), inWindow});
        if (counts) {
            const bool isSame = before && time - before->at < timing::kRhythm &&
                                (event.location - before->place).length() < kTapReach &&
                                heard.readsLike(tap->there);
            inRhythm = isSame ? inRhythm + 1 : 1;
            heard = tap->there;
            isHammered = heard.node && heard.node->isPressedFast();
        }
        fingers[event.finger] = {make<Touch>(++touches, event.location, event.at),
                                 counts ? Finger::Open : Finger::Unheard, time};
    }

    void begin(Finger& finger) {
        finger.state = send(finger.touch, TouchPhase::Began) ? Finger::Claimed : Finger::Open;
    }

    // The nodes hear of it from where it went down.
    void beginLate(Finger& finger) {
        Touch& touch = *finger.touch;
        const Point now = std::exchange(touch.now_, touch.start_);
        touch.before_ = touch.start_;
        begin(finger);
        if (finger.state == Finger::Open) sendAll(TouchPhase::Began, {finger.touch});
        touch.now_ = now;
    }

    // Fingers that are down, or wait, were meant for the screen that is gone.
    void forget() {
        events.clear();
        fingers.clear();
        tap.reset();
        changedAt.reset();
        hasty = hastyUntil = 0;
        heard = Sight();
        inRhythm = 0;
        isHammered = false;
        news.clear();
    }

    void lift(int finger) {
        const uint64_t id = fingers.at(finger).touch->getId();
        for (const auto& entry : single) entry->take(id);
        fingers.erase(finger);
    }
};

TouchDispatcher::TouchDispatcher() : impl_(std::make_unique<Impl>()) {}
TouchDispatcher::~TouchDispatcher() = default;

void TouchDispatcher::add(Node* node, int priority, bool swallows) {
    impl_->add(impl_->single, node, Role::Widget, priority, 0, swallows);
}

void TouchDispatcher::addList(Node* node, int priority, int ahead, bool swallows) {
    impl_->add(impl_->single, node, Role::List, priority, ahead, swallows);
}

void TouchDispatcher::addWindow(Node* node, int priority) {
    impl_->add(impl_->single, node, Role::Window, priority, 0, true);
}

void TouchDispatcher::addCurtain(Node* node, int priority) {
    impl_->add(impl_->single, node, Role::Curtain, priority, 0, true);
}

void TouchDispatcher::addListener(Node* node, int priority) {
    impl_->add(impl_->single, node, Role::Listener, priority, 0, false);
}

void TouchDispatcher::addForAll(Node* node, int priority) {
    impl_->add(impl_->all, node, Role::Widget, priority, 0, false);
}

void TouchDispatcher::remove(const Node* node) {
    impl_->remove(node);
}

void TouchDispatcher::removeAll() {
    for (Entries* entries : {&impl_->single, &impl_->all, &impl_->holders}) {
        for (const auto& entry : *entries) entry->removed = true;
        entries->clear();
    }
    impl_->forget();
}

bool TouchDispatcher::has(const Node* node) const {
    return impl_->find(node) != nullptr;
}

void TouchDispatcher::setPriority(const Node* node, int priority) {
    const std::shared_ptr<Entry> changed = impl_->find(node);
    if (!changed || changed->wanted == priority) return;
    changed->wanted = priority;
    for (Entries* entries : {&impl_->single, &impl_->all}) { // also of what stands in it
        for (const auto& entry : *entries) entry->priority = impl_->priorityOf(*entry);
        std::ranges::sort(*entries, Impl::isAskedBefore);
    }
}

int TouchDispatcher::getPriority(const Node* node) const {
    const auto entry = impl_->find(node);
    return entry ? entry->priority : 0;
}

void TouchDispatcher::setSwallows(const Node* node, bool swallows) {
    if (const auto entry = impl_->find(node)) entry->swallows = swallows;
}

bool TouchDispatcher::isTouched() const {
    return !impl_->fingers.empty();
}

void TouchDispatcher::sendAgain(Touch* touch, TouchPhase phase) {
    impl_->send(touch, phase);
}

void TouchDispatcher::takeBack(Touch* touch, const Node* content) {
    for (auto& [finger, held] : impl_->fingers) held.isTapOver |= held.touch == touch;
    impl_->each(impl_->single, [&](Entry& entry, Node& node) {
        if (isWithin(&node, content) && entry.take(touch->getId())) node.ccTouchCancelled(touch);
        return false;
    });
}

void TouchDispatcher::put(int finger, TouchPhase phase, Point location) {
    // Of a finger's moves between two frames only the last one counts.
    std::vector<Event>& events = impl_->events;
    if (phase == TouchPhase::Moved) {
        for (auto event = events.rbegin(); event != events.rend() && event->phase == phase; ++event) {
            if (event->finger != finger) continue;
            event->location = location;
            return;
        }
    }
    events.push_back({finger, phase, location, impl_->time});
}

// The events of a frame. Nodes for all fingers get those that went the same way together.
struct TouchDispatcher::Impl::Delivery {
    Impl& impl;
    Node::Touches together = {};
    TouchPhase phase = TouchPhase::Began; // of these

    void take(const Event& event) {
        const bool isDown = impl.fingers.contains(event.finger);
        if (event.phase != TouchPhase::Began && !isDown) return;
        if (event.phase == TouchPhase::Began && isDown) { // its end got lost
            impl.send(impl.fingers.at(event.finger).touch, TouchPhase::Cancelled);
            impl.lift(event.finger);
        }
        if (event.phase != phase) sendTogether();
        phase = event.phase;
        if (phase == TouchPhase::Began) impl.putDown(event);
        follow(impl.fingers.at(event.finger), event.location);
        if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) impl.lift(event.finger);
    }

    void follow(Finger& finger, Point location) {
        const Ref<Touch> touch = finger.touch;
        touch->before_ = touch->now_;
        touch->now_ = location;
        if ((location - touch->start_).length() > kTapReach) {
            impl.tap.reset(); // it was none, so the next one doesn't repeat it
            if (finger.state == Finger::Unheard && phase == TouchPhase::Moved) impl.beginLate(finger);
            touch->isDragged_ = true;
        }
        if (finger.state == Finger::Unheard) return;
        if (phase == TouchPhase::Began)
            impl.begin(finger);
        else
            impl.send(touch, phase);
        if (finger.state == Finger::Open) together.push_back(touch);
    }

    void sendTogether() {
        if (phase == TouchPhase::Moved && !together.empty()) {
            together.clear();
            for (const auto& [finger, held] : impl.fingers) {
                if (held.state == Finger::Open) together.push_back(held.touch);
            }
        }
        impl.sendAll(phase, together);
        together.clear();
    }
};

void TouchDispatcher::deliver(float dt) {
    std::vector<Event> events;
    events.swap(impl_->events);
    impl_->seenUntil = std::exchange(impl_->time, impl_->time + dt);
    impl_->watch();

    Impl::Delivery delivery{*impl_};
    for (auto event = events.begin(); event != events.end(); ++event) {
        if (impl_->mustWait(*event)) {
            impl_->events.insert(impl_->events.begin(), event, events.end());
            break;
        }
        delivery.take(*event);
    }
    delivery.sendTogether();
}

bool TouchDispatcher::isSeen(Point place) const {
    return impl_->findExcuse(place, impl_->getChangedAt(impl_->findChange()), impl_->time).empty();
}

void TouchDispatcher::surprise() {
    impl_->changedAt = kNextPicture;
}

void TouchDispatcher::surprise(double hasty) {
    surprise();
    impl_->hasty = hasty;
}

void TouchDispatcher::surprise(Node* part) {
    surprise(part, 0);
}

void TouchDispatcher::surprise(Node* part, double hasty) {
    std::erase_if(impl_->news, [part](const News& one) { return one.part == part; }); // once more
    impl_->news.push_back({part, kNextPicture, hasty});
}

bool TouchDispatcher::isTapping() const {
    return std::ranges::any_of(impl_->fingers, [this](const auto& finger) {
        const Finger& held = finger.second;
        return !held.isTapOver && !held.touch->isDragged() && impl_->time - held.since < timing::kLongestTap;
    });
}

Node* TouchDispatcher::getUppermostWindow() const {
    return impl_->uppermostWindow();
}

bool TouchDispatcher::isCurtainDown() const {
    return impl_->isCurtainDown();
}

void TouchDispatcher::cancelAll() {
    impl_->events.clear();
    for (const auto& [finger, held] : impl_->fingers)
        put(finger, TouchPhase::Cancelled, held.touch->getLocation());
    deliver();
}

double TouchDispatcher::getTime() const {
    return impl_->time;
}

TouchDispatcher& touches() {
    static TouchDispatcher& dispatcher = *new TouchDispatcher;
    return dispatcher;
}

} // namespace engine
