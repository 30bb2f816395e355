/*
 * Keeps a runner with a list of actions for each node that was given some, and moves them once a
 * frame in step(). The vector owns the runners and holds their order; the map finds them by node.
 * An action may stop others, itself or its whole node, or run new ones, in the middle of a step.
 * So stop() and stopAll() just empty the entries, run() just appends, and tidy() clears up once
 * the step is through. The step counter keeps newcomers waiting for the next step.
 */
#include "engine/actions/action.h"
#include "engine/actions/haste.h"

#include <unordered_map>

namespace engine {

namespace {
constexpr float kSceneryStands = 0.024f; // seconds, at least: one frame of sixty a second, but not two

struct {
    Weak<Node> node;
    float times = 1;
} haste;

// Climbs from the node to the hurried one. The factor holds for that node and what is below it;
// elsewhere, or once the hurried node has gone, it is 1.
float hasteOf(const Node* node) {
    const Node* const hurried = haste.times == 1 ? nullptr : haste.node.get();
    while (hurried && node && node != hurried) node = node->getParent();
    return hurried && node ? haste.times : 1;
}
} // namespace

struct Actions::Impl {
    struct Running {
        Ref<Action> action; // none: taken off
        uint64_t since;     // the last step before it came
        bool started = false;
    };
    struct Runner {
        Node* node; // none: it stopped them all
        bool paused;
        std::vector<Running> actions;
    };

    // In order of arrival. What has been emptied goes at the end of a step, so that nothing moves during one.
    std::vector<std::unique_ptr<Runner>> runners;
    // Points into runners. Each Runner has its own place on the heap, so these pointers, and the
    // reference held in step(), survive a run() that makes the vector grow.
    std::unordered_map<const Node*, Runner*> ofNode;
    uint64_t steps = 0;
    float sceneryStood = 0; // seconds
    const Action* stepping = nullptr;

    Runner* find(const Node* node) const {
        const auto found = ofNode.find(node);
        return found == ofNode.end() ? nullptr : found->second;
    }

    // The entry is emptied before stop(), so a call back into here can't end the action twice.
    // After stop() the entry isn't touched again, because stop() may run new actions and so move
    // the list.
    static void end(Running& running) {
        const Ref<Action> action = std::exchange(running.action, nullptr);
        if (running.started) action->stop();
        action->attach(nullptr);
    }

    // Takes an index, not a reference, since start() and step() may append to the list and move
    // it. The first step gets a time of 0, whatever the frame took.
    void step(Runner& runner, size_t index, float dt) {
        const Ref<Action> action = runner.actions[index].action;
        if (!action || !action->getTarget() || runner.actions[index].since == steps) return;
        stepping = action;
        const bool first = !std::exchange(runner.actions[index].started, true);
        if (first) action->start();
        const float left = action->step(first ? 0 : dt);
        // The action may have been stopped during its own step; then its entry is empty and has
        // been ended already.
        if (left >= 0 && runner.actions[index].action == action) end(runner.actions[index]);
    }

    void tidy() {
        std::erase_if(runners, [this](const std::unique_ptr<Runner>& runner) {
            std::erase_if(runner->actions, [](const Running& running) { return !running.action; });
            if (!runner->actions.empty()) return false;
            // After stopAll() the node is empty here and its map entry gone. By then the node may
            // have a new runner, which must stay in the map.
            if (runner->node) ofNode.erase(runner->node);
            return true;
        });
    }
};

Actions::Actions() : impl_(std::make_unique<Impl>()) {}
Actions::~Actions() = default;

Action* Actions::run(Node* node, Action* action) {
    // One that is still at work goes on with it, and the node gets another like it.
    const bool busy = action->getTarget() || action == impl_->stepping;
    const Ref<Action> fresh = busy ? action->copy() : action;
    Impl::Runner*& runner = impl_->ofNode[node];
    if (!runner) {
        // A node that isn't running yet gets a paused runner, which waits for resume().
        impl_->runners.push_back(std::make_unique<Impl::Runner>(Impl::Runner{node, !node->isRunning(), {}}));
        runner = impl_->runners.back().get();
    }
    runner->actions.push_back({fresh, impl_->steps});
    fresh->attach(node);
    return fresh;
}

void Actions::stop(const Node* node, int tag) {
    Impl::Runner* runner = impl_->find(node);
    for (size_t i = 0; runner && i < runner->actions.size(); ++i) {
        Impl::Running& running = runner->actions[i];
        if (running.action && running.action->getTag() == tag) Impl::end(running);
    }
}

void Actions::stopAll(const Node* node) {
    Impl::Runner* runner = impl_->find(node);
    if (!runner) return;
    // The runner is cut off before its actions end, so what their stop() runs on this node goes to
    // a new runner and isn't stopped too.
    impl_->ofNode.erase(node);
    runner->node = nullptr;
    for (size_t i = 0; i < runner->actions.size(); ++i) {
        if (runner->actions[i].action) Impl::end(runner->actions[i]);
    }
}

Action* Actions::get(const Node* node, int tag) const {
    if (const Impl::Runner* runner = impl_->find(node)) {
        for (const Impl::Running& running : runner->actions) {
            if (running.action && running.action->getTag() == tag) return running.action;
        }
    }
    return nullptr;
}

void Actions::pause(const Node* node) {
    if (Impl::Runner* runner = impl_->find(node)) runner->paused = true;
}

void Actions::resume(const Node* node) {
    if (Impl::Runner* runner = impl_->find(node)) runner->paused = false;
}

void Actions::step(float dt) {
    ++impl_->steps;
    // The reset comes one step late, so that isSceneryDue() holds throughout the step that is due.
    // With sixty frames a second the sum goes 0.017, 0.033 (due), 0.017, 0.033 (due).
    if (isSceneryDue()) impl_->sceneryStood = 0;
    impl_->sceneryStood += dt;
    for (size_t i = 0; i < impl_->runners.size(); ++i) {
        Impl::Runner& runner = *impl_->runners[i];
        if (!runner.node || runner.paused) continue;
        const Guard nodeStays(runner.node);
        const float own = dt * hasteOf(runner.node);
        for (size_t j = 0; j < runner.actions.size() && !runner.paused; ++j) impl_->step(runner, j, own);
    }
    impl_->stepping = nullptr;
    impl_->tidy();
}

bool Actions::isSceneryDue() const {
    return impl_->sceneryStood >= kSceneryStands;
}

// There is one such node at a time: a second call replaces the first, and times of 1 ends the
// haste.
void hasten(Node* node, float times) {
    haste = {node, times};
}

Actions& actions() {
    static Actions& actions = *new Actions; // lives as long as the process
    return actions;
}

} // namespace engine
