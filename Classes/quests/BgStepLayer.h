// How it all began, in four pictures. A new player sees it before he says his name: whoever shows it needs to
// do no more, it opens the next screen by itself.
#pragma once

#include "Classes/quests/PlotPicture.h"
#include "Classes/quests/Typewriter.h"
#include "engine/scene/layer.h"

// Which of the pictures it is, and the way past them.
class PageView : public engine::Node {
public:
    static constexpr int kPages = 4;
    static PageView* initPage(const engine::Callback& skip) { return engine::make<PageView>(skip); }
    bool init(const engine::Callback& skip);
    void initBg(int page);

private:
    std::array<engine::Ref<engine::Sprite>, kPages> dots_;
};

class BgStepLayer : public engine::Layer {
public:
    static BgStepLayer* create() { return engine::make<BgStepLayer>(); }
    bool init() override;
    void ccTouchEnded(engine::Touch* touch) override;
    bool keyBackClicked() override; // skips it

private:
    bool isLast() const { return page_ == PageView::kPages - 1; }
    void showPage();
    void speak();
    void sayLine();
    void nextStep();
    void awaitGate();
    void openGate();
    void plotEnd();

    int page_ = 0;
    size_t line_ = 0;                            // of the page
    std::vector<std::vector<std::string>> plot_; // the lines of each page
    engine::Ref<engine::Node> scene_, light_;
    engine::Ref<PlotPicture> picture_; // in the scene
    engine::Ref<engine::Sprite> mask_; // goes when all of the picture is seen
    engine::Ref<Typewriter> words_;
    engine::Ref<PageView> pageView_;
    bool isOver_ = false;
};
