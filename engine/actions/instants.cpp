// Actions that are over in the step that starts them.
#include "engine/actions/action.h"

namespace engine {

namespace {

class Instant : public Action {
public:
    bool init(void (*change)(Node&)) {
        change_ = change;
        return true;
    }
    float step(float dt) override {
        change_(*getTarget());
        return dt;
    }
    Action* copy() const override { return copyOf(*this); }

private:
    void (*change_)(Node&) = nullptr;
};

class Call : public Action {
public:
    Call() = default;
    Call(const Call& other) : Action(other), callback_(other.callback_) {}
    bool init(const Callback& callback) {
        callback_ = callback;
        return true;
    }
    void attach(Node* node) override {
        Action::attach(node);
        // The node itself is not held: it owns the action, and would never be freed.
        Object* target = callback_.getTarget();
        held_ = node && target != node ? target : nullptr;
    }
    float step(float dt) override {
        const Ref<Object> held = std::exchange(held_, nullptr);
        callback_(getTarget());
        return dt;
    }
    Action* copy() const override { return copyOf(*this); }

private:
    Callback callback_;
    Ref<Object> held_;
};

} // namespace

namespace act {

Action* show() {
    return make<Instant>([](Node& node) { node.setVisible(true); });
}
Action* hide() {
    return make<Instant>([](Node& node) { node.setVisible(false); });
}
Action* removeSelf() {
    return make<Instant>([](Node& node) { node.removeFromParent(); });
}
Action* call(const Callback& callback) {
    return make<Call>(callback);
}

} // namespace act

} // namespace engine
