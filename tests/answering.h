// Answers a hook for as long as it stands, in place of whoever answers it otherwise.
//
//     int opened = 0;
//     const Answering tavern(hooks::ArmyView::switchTableViewRecruit, [&] { ++opened; });
#pragma once

#include "Classes/runtime/Hooks.h"

template <class Function>
class Answering {
public:
    Answering(hooks::Hook<Function>& hook, typename hooks::Hook<Function>::Answer answer)
        : hook_(hook), before_(hook.replace(std::move(answer))) {}
    ~Answering() { hook_.replace(before_); }
    Answering(const Answering&) = delete;

private:
    hooks::Hook<Function>& hook_;
    const typename hooks::Hook<Function>::Answer before_;
};
