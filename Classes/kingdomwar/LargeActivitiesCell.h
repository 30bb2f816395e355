// The card of a war event: its picture, what it is about, and the one thing that the player can do there now.
// While the event is on its picture is a second button.
#pragma once

#include "Classes/kingdomwar/WarEvents.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/TouchableCellBase.h"

class LargeActivitiesCell : public TouchableCellBase {
public:
    static LargeActivitiesCell* largeActivitiesCell(SFGrideTableView* grid, int index, int id) {
        return engine::make<LargeActivitiesCell>(grid, index, id);
    }
    bool init(SFGrideTableView* grid, int index, int id);

    void setTarget(const engine::Callback& clicked, WarEvent::Offer offer,
                   bool isClosed);                           // of the button, tagged id + 1000
    void setWayToLegions(bool isOpen);                       // where he has nothing else to do
    void setTargetCCSprite(const engine::Callback& clicked); // of the picture, tagged id
    void playNowAnimation();
    void showTime(); // and on which day that is, as seen from today
    void setNews(const std::string& words) { news_->setString(words); } // what it means for him tonight

private:
    void openLegions();

    int id_ = 0;
    engine::Ref<CCSpriteEx> picture_;
    engine::Ref<engine::Node> legions_;
    engine::Ref<engine::Label> time_, news_;
};
