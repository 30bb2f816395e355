// The war events of the day, one card each: what is on stands first, and each card leads to the one thing
// that the player can do there now. An open view looks again whenever something begins or ends.
#pragma once

#include "Classes/kingdomwar/WarEvents.h"
#include "Classes/ui/EventEntry.h"
#include "Classes/ui/SFGrideTableView.h"

class LargeActivitiesView : public engine::Layer {
public:
    static LargeActivitiesView* create() { return engine::make<LargeActivitiesView>(); }
    bool init() override;

private:
    void lookAgain();
    void updateLargeActivityView();
    void onSeigeCityInfoUpdateResp(SFActionEvent* event);
    void updateScollRightList();
    WarSituation getSituation() const;

    void clickCard(engine::Node* button);
    void enter(int event);
    void signUp(int event);
    void close();

    engine::Ref<SFGrideTableView> grid_;
    std::array<WarEvent, 4> shown_{};
    bool knowsSiege_ = false; // the city of the player's legion, or the day's
    SiegeEntry siege_{{this, &LargeActivitiesView::updateLargeActivityView},
                      {this, &LargeActivitiesView::close}};
    MineFightEntry mines_;
    ViewNotify notify_;
};
