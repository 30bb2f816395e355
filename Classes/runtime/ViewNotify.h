// What a screen observes: messages by their id, and fields of the models by their change key.
//
//     notify_.addObserver(messages.foodMarket, this, &FoodMarketView::updateTopLayer);
//     notify_.attention(".playerInfo.gl", this, &PlayerBar::showGold);
//
// Registrations and removals take effect at the next tick, before its first message; no list changes while a
// message is being delivered. They end with the holder.
#pragma once

#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Singleton.h"
#include "engine/base/callback.h"
#include "rules/MessageNumber.h"

#include <initializer_list>
#include <string>
#include <vector>

class ViewNotify : public engine::Object {
public:
    ViewNotify();
    ViewNotify(const ViewNotify&) = delete;
    ~ViewNotify() override { destory(); }

    // One or more groups of message (or change key), target and function. The function takes the
    // SFActionEvent, the DuzorChange, or nothing.
    template <class T, class Method, class... Rest>
    void addObserver(ReplyId id, T* target, Method method, Rest... rest) {
        observe(id, {target, method});
        if constexpr (sizeof...(rest) > 0) addObserver(rest...);
    }
    template <class T, class Method, class... Rest>
    void addObserver(LocalMessage::Id id, T* target, Method method, Rest... rest) {
        addObserver(ReplyId(id), target, method, rest...);
    }
    template <class T, class Method>
    void addObserver(std::initializer_list<ReplyId> ids, T* target, Method method) {
        for (const ReplyId id : ids) observe(id, {target, method});
    }
    template <class T, class Method, class... Rest>
    void attention(const std::string& name, T* target, Method method, Rest... rest) {
        attend(name, {target, method});
        if constexpr (sizeof...(rest) > 0) attention(rest...);
    }
    void destory(); // ends all of them

private:
    friend class ViewNotifyCenter;
    struct Registration {
        uint64_t holder;
        std::string name;
        engine::Callback callback;
        bool isField; // a model's field, else a message
    };
    void observe(ReplyId id, const engine::Callback& callback);
    void attend(const std::string& name, const engine::Callback& callback);
    void add(Registration registration);

    const uint64_t holder_; // never the number of another one, whatever address it lives at
    std::vector<Registration> registrations_;
};

class ViewNotifyCenter : public Singleton<ViewNotifyCenter> {
public:
    void tick(); // all that was asked since the last one, in that order

private:
    friend class ViewNotify;
    struct Change {
        ViewNotify::Registration registration;
        bool begins; // else it ends
    };
    std::vector<Change> changes_; // since the last tick
};
