// Seeks advice for the next battle, as a child of the window that waits for it. Meanwhile it has something to
// read: how the battle would go now, the first thing that has helped, and how many ideas have been tried.
//
//     seeker->onNews({this, &WarpathStrongView::readSoFar});
#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

class AdviceSeeker : public engine::Node {
public:
    void onNews(const engine::Callback& news) { news_ = news; }
    const std::string& getSoFar() const { return soFar_; } // each in a line of its own
    struct Progress {
        size_t tried = 0, all = 0; // ideas; others may still come up
        Progress operator+(const Progress& other) const { return {tried + other.tried, all + other.all}; }
    };
    virtual Progress getProgress() const = 0;

protected:
    void tellSoFar(const std::string& words) {
        soFar_ += (soFar_.empty() ? "" : "\n") + words;
        news_();
    }

private:
    std::string soFar_;
    engine::Callback news_;
};
