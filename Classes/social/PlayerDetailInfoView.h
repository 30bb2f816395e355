// What everybody may know of a lord: a card over the screen that has named him, from which one can whisper to
// him, write to him and see where he lives. Screens open it with a ProfileLink.
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/ui/CCWinForm.h"

class PlayerDetailInfoView : public CCWinForm {
public:
    static void open(const Json::Value& player, int opener); // in place of the one before
    bool init(const Json::Value& player, int opener);
    void ccTouchEnded(engine::Touch* touch) override; // beside the card: closes it

private:
    void addHead();
    void addFacts();
    void addLinks();

    void whisper();
    void write();
    void goThere();
    void makeWay(); // with the windows that it was opened from

    ModelPlayerInfo player_;
    int opener_ = 0; // ProfileLink::Opener
    engine::Ref<engine::Node> card_;
};
