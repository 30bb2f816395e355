// Counts down to zero and then calls its owner once. It goes by the clock: time in the background counts.
//
//     clock_ = CountDownNode::countDownNode(seconds, {.size = "size3"}, {this, &TaxView::cdTimeEnd});
#pragma once

#include "Classes/ui/Layout.h"

class CountDownNode : public engine::Label {
public:
    enum Style { Seconds, Minutes, Hours, Shortest }; // "05", "02:05", "01:02:05"; hours only if there are

    // Always in "font4".
    static CountDownNode* countDownNode(int seconds, const ui::Style& look = {},
                                        const engine::Callback& timeUp = {}, Style style = Hours);

    void setSecond(int seconds);       // starts again
    int getSecond() const;             // left
    static void skip(int64_t seconds); // the server's clock has been set: all count-downs follow it
    void setTimeUpCallBack(const engine::Callback& callback) { timeUp_ = callback; } // with the node
    void setStyle(Style style);
    void setZeroShowText(const ui::Text& text,
                         engine::Colour colour); // instead of the clock that has stopped
    void setAllign(engine::Point anchor) { setAnchor(anchor); }

    void onEnter() override;
    void update(float) override;

private:
    void show();

    engine::Callback timeUp_;
    double end_ = 0; // by the steady clock and what was skipped
    Style style_ = Hours;
    bool isCounting_ = false;
};
