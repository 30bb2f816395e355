// The banner over the main screens: a line runs through it once, from right to left, and it is gone again. It
// has time: while a window is open, something else is told at its place or, in the castle and the campaign,
// the chat speaks, it waits, since it would cover what one reads there.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"

class ScrollBroadcastView : public engine::Layer, public Singleton<ScrollBroadcastView> {
public:
    static constexpr int kScrollTime = 15; // seconds, however long the line is

    static ScrollBroadcastView* create() { return shared(); }
    void initInstance() override { init(); }
    bool init() override;

    void setString(const std::string& text);
    bool isRunning() const { return hasLine_; } // or waits behind a window
    void update(float) override;

private:
    engine::Point getPlace() const;
    float findRise() const;
    void expectNews(); // the server says that there is a new one
    void sendShowScrollNoticeRequest();
    void receive();
    void end();

    bool hasLine_ = false;
    float rise_ = 0;                 // above its usual place, for as long as it is seen
    engine::Ref<engine::Node> line_; // where they run
    engine::Ref<engine::Label> words_;
    ViewNotify notify_;
};
