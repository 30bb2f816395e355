// Named notices: whoever observes a name is called when it is posted, at once and in order of registration.
//
// A function can be registered for a name by several holders (the parts of one screen): it is called once per
// post and stays until its last holder has let go. Posting to nobody costs next to nothing.
#pragma once

#include "engine/base/callback.h"

#include <memory>
#include <string_view>

namespace engine {

class Notices {
public:
    void observe(std::string_view name, const Callback& callback, uint64_t holder = 0);
    void ignore(std::string_view name, const Object* target, uint64_t holder = 0);
    void ignoreAll(const Object* target);
    void post(std::string_view name, Object* object = nullptr);
    int count(std::string_view name) const;
    void clear();

    Notices();
    ~Notices();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

Notices& notices();

} // namespace engine
