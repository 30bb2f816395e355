#include "engine/input/touches.h"

#include "engine/scene/director.h"

#include <map>
#include <memory>
#include <optional>

namespace engine {

namespace {

Point inView(Point scene) {
    return {scene.x, director().getWinSize().height - scene.y};
}

// One registration. Kept by the dispatches that are running when it is removed.
struct Entry {
    Weak<Node> node;
    const Node* key;
    int priority;
    uint64_t order;
    bool swallows;
    bool removed = false;
    std::vector<uint64_t> claimed; // the presses that the node wanted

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
};

struct Finger {
    Ref<Touch> touch;
    bool hidden = false; // its beginning was swallowed
};

} // namespace

Point Touch::getLocationInView() const {
    return inView(now_);
}
Point Touch::getPreviousLocationInView() const {
    return inView(before_);
}
Point Touch::getStartLocationInView() const {
    return inView(start_);
}

struct TouchDispatcher::Impl {
    Entries single, all;
    std::vector<Event> events;
    std::map<int, Finger> fingers;
    uint64_t touches = 0, orders = 0;
    std::optional<uint64_t> newest; // while sending: who registered later starts with the next touch

    void insert(Entries& entries, std::shared_ptr<Entry> entry) {
        const auto place = std::find_if(entries.begin(), entries.end(), [&](const auto& other) {
            return other->priority > entry->priority ||
                   (other->priority == entry->priority && other->order < entry->order);
        });
        entries.insert(place, std::move(entry));
    }

    std::shared_ptr<Entry> find(const Node* node, const Entries** list = nullptr) const {
        for (const Entries* entries : {&single, &all}) {
            for (const auto& entry : *entries) {
                if (entry->key != node) continue;
                if (list) *list = entries;
                return entry;
            }
        }
        return nullptr;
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

    bool send(Touch* touch, TouchPhase phase) {
        const Ref<Touch> kept(touch);
        const uint64_t id = touch->getId();
        bool swallowed = false;
        each(single, [&](Entry& entry, Node& node) {
            bool wanted = true;
            switch (phase) {
            case TouchPhase::Began:
                wanted = node.ccTouchBegan(touch);
                if (wanted) entry.put(id);
                break;
            case TouchPhase::Moved:
                wanted = entry.has(id);
                if (wanted) node.ccTouchMoved(touch);
                break;
            case TouchPhase::Ended:
                wanted = entry.take(id);
                if (wanted) node.ccTouchEnded(touch);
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

    void finish(int finger) {
        const uint64_t id = fingers[finger].touch->getId();
        for (const auto& entry : single) entry->take(id);
        fingers.erase(finger);
    }
};

TouchDispatcher::TouchDispatcher() : impl_(std::make_unique<Impl>()) {}
TouchDispatcher::~TouchDispatcher() = default;

void TouchDispatcher::add(Node* node, int priority, bool swallows) {
    remove(node);
    impl_->insert(impl_->single,
                  std::make_shared<Entry>(Entry{node, node, priority, ++impl_->orders, swallows, false, {}}));
}

void TouchDispatcher::addForAll(Node* node, int priority) {
    remove(node);
    impl_->insert(impl_->all,
                  std::make_shared<Entry>(Entry{node, node, priority, ++impl_->orders, false, false, {}}));
}

void TouchDispatcher::remove(const Node* node) {
    for (Entries* entries : {&impl_->single, &impl_->all}) {
        std::erase_if(*entries,
                      [node](const auto& entry) { return entry->key == node && (entry->removed = true); });
    }
}

void TouchDispatcher::removeAll() {
    for (Entries* entries : {&impl_->single, &impl_->all}) {
        for (const auto& entry : *entries) entry->removed = true;
        entries->clear();
    }
}

bool TouchDispatcher::has(const Node* node) const {
    return impl_->find(node) != nullptr;
}

void TouchDispatcher::setPriority(const Node* node, int priority) {
    const Entries* list = nullptr;
    const std::shared_ptr<Entry> entry = impl_->find(node, &list);
    if (!entry || entry->priority == priority) return;
    Entries& entries = list == &impl_->single ? impl_->single : impl_->all;
    std::erase(entries, entry);
    entry->priority = priority;
    impl_->insert(entries, entry);
}

bool TouchDispatcher::getSwallows(const Node* node) const {
    const auto entry = impl_->find(node);
    return entry && entry->swallows;
}

void TouchDispatcher::setSwallows(const Node* node, bool swallows) {
    if (const auto entry = impl_->find(node)) entry->swallows = swallows;
}

uint64_t TouchDispatcher::getOrder(const Node* node) const {
    const auto entry = impl_->find(node);
    return entry ? entry->order : 0;
}

void TouchDispatcher::claim(const Node* node, const Touch* touch) {
    if (const auto entry = impl_->find(node)) entry->put(touch->getId());
}

void TouchDispatcher::sendAgain(Touch* touch, TouchPhase phase) {
    impl_->send(touch, phase);
}

void TouchDispatcher::put(int finger, TouchPhase phase, Point location) {
    // Of the moves between two frames only the last one counts.
    if (phase == TouchPhase::Moved && !impl_->events.empty()) {
        Event& last = impl_->events.back();
        if (last.finger == finger && last.phase == phase) {
            last.location = location;
            return;
        }
    }
    impl_->events.push_back({finger, phase, location});
}

void TouchDispatcher::deliver() {
    std::vector<Event> events;
    events.swap(impl_->events);

    // Nodes for all fingers get those that went the same way together.
    Node::Touches together;
    TouchPhase phase = TouchPhase::Began;
    const auto sendTogether = [&] {
        if (phase == TouchPhase::Moved && !together.empty()) {
            together.clear();
            for (const auto& [finger, held] : impl_->fingers) {
                if (!held.hidden) together.push_back(held.touch);
            }
        }
        impl_->sendAll(phase, together);
        together.clear();
    };

    for (const Event& event : events) {
        const bool isDown = impl_->fingers.contains(event.finger);
        if (event.phase != TouchPhase::Began && !isDown) continue;
        if (event.phase == TouchPhase::Began && isDown) { // its end got lost
            impl_->send(impl_->fingers[event.finger].touch, TouchPhase::Cancelled);
            impl_->finish(event.finger);
        }
        if (event.phase != phase) sendTogether();
        phase = event.phase;

        Finger& finger = impl_->fingers[event.finger];
        if (phase == TouchPhase::Began) {
            finger.touch = make<Touch>(++impl_->touches, event.finger, event.location);
        }
        const Ref<Touch> touch = finger.touch;
        touch->before_ = touch->now_;
        touch->now_ = event.location;
        const bool swallowed = impl_->send(touch, phase);
        if (phase == TouchPhase::Began) finger.hidden = swallowed;
        if (!finger.hidden) together.push_back(touch);
        if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) impl_->finish(event.finger);
    }
    sendTogether();
}

void TouchDispatcher::cancelAll() {
    impl_->events.clear();
    for (const auto& [finger, held] : impl_->fingers)
        put(finger, TouchPhase::Cancelled, held.touch->getLocation());
    deliver();
}

TouchDispatcher& touches() {
    static TouchDispatcher& dispatcher = *new TouchDispatcher;
    return dispatcher;
}

} // namespace engine
