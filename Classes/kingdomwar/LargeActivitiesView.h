// The war events of the day, one card each: what is on stands first, and each card leads to the one thing
// that the player can do there now. An open view looks again whenever something begins or ends.
#pragma once

#include "Classes/kingdomwar/WarEvents.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/SFGameWorld.h"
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
    void showEvent(SFActionEvent* event);
    void scrollToWanted();
    void showTimes();
    void showEvening();
    WarSituation getSituation() const;
    std::string tellOfSiege() const; // what his legion does tonight

    void clickCard(int id);
    void close();

    engine::Ref<SFGrideTableView> grid_;
    engine::Ref<engine::Label> evening_;
    std::vector<WarCard> shown_;
    bool knowsSiege_ = false; // the city of the player's legion, or the day's
    int wanted_ = 0;          // the event for whose sake he has come
    WarEvent::Ways ways_{this,
                         {*gameWorld()->getModelSeigeCity(),
                          {this, &LargeActivitiesView::updateLargeActivityView},
                          {this, &LargeActivitiesView::close}},
                         {}};
    ViewNotify notify_;
};
