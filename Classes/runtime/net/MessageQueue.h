// Messages on their way from one thread to another.
#pragma once

#include "Classes/runtime/net/msg_json.h"

#include <mutex>
#include <utility>
#include <vector>

// One mutex guards the vector, so push, takeAll and size may be called from different threads.
// takeAll hands over the whole backlog at once and leaves the queue empty.
class MessageQueue {
public:
    void push(na::msg::msg_json message) {
        const std::lock_guard lock(mutex_);
        messages_.push_back(std::move(message));
    }
    std::vector<na::msg::msg_json> takeAll() { // in order
        const std::lock_guard lock(mutex_);
        return std::exchange(messages_, {});
    }
    size_t size() const {
        const std::lock_guard lock(mutex_);
        return messages_.size();
    }

private:
    mutable std::mutex mutex_;
    std::vector<na::msg::msg_json> messages_;
};
