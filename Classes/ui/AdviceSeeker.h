// Seeks advice for the next battle, as a child of the window that waits for it. Meanwhile it has something to
// show: how the battle would go now, the first thing that has helped, and how many ideas have been tried.
//
//     seeker->onNews({this, &WarpathStrongView::readSoFar});
#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

#include <optional>
#include <string>

class AdviceSeeker : public engine::Node {
public:
    void onNews(const engine::Callback& news) { news_ = news; }
    struct Finding {
        int won; // battles of ten
        std::string words;
    };
    const std::optional<Finding>& getPresent() const { return present_; } // as he is
    const std::optional<Finding>& getFirst() const { return first_; }     // with what has helped
    struct Progress {
        size_t tried = 0, all = 0; // ideas; others may still come up
        Progress operator+(const Progress& other) const { return {tried + other.tried, all + other.all}; }
    };
    virtual Progress getProgress() const = 0;

protected:
    void tellPresent(const Finding& present) {
        present_ = present;
        news_();
    }
    void tellFirst(const Finding& first) {
        first_ = first;
        news_();
    }

private:
    std::optional<Finding> present_, first_;
    engine::Callback news_;
};
