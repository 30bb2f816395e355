// The past kings of the player's kingdom, six to a page.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Pages.h"
#include "Classes/ui/ProfileLink.h"
#include "engine/scene/layer.h"

// Keeps the frame of the page while its contents come and go: a turned page goes out as a request
// and is drawn when notify_ hears the answer.
class KingHistoryView : public engine::Layer {
public:
    static KingHistoryView* create() { return engine::make<KingHistoryView>(); }
    bool init() override;
    void onEnter() override;

    void setClickOffcialCallBack(const engine::Callback& callback) { back_ = callback; }

    static std::string getSequenceOfNum(int number); // "1st"

private:
    void requestPage(Pages* pages);
    void receiveHistory();
    void updateView();
    void addItemNode(int index);
    void clickBack() { back_(this); }
    void clickName(size_t king);

    // Holds the cells or the notice of an empty list, nothing else, as updateView empties it.
    engine::Ref<engine::Node> page_;
    engine::Ref<Pages> pages_;
    engine::Callback back_;
    ProfileLink profile_{ProfileLink::Chat};
    ViewNotify notify_;
};
