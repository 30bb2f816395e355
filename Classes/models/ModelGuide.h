// The steps of the tutorial: what opens each, what the tutor says, where she points, and what follows.
#pragma once

#include "Classes/models/ModelList.h"
#include "engine/base/geometry.h"

#include <map>

class ModelGuideItem : public Row<ModelGuideItem> {
public:
    ID(id_, "ID");
    FIELD(int, GameStep, "GameStep");             // how far the player must have come
    FIELD(int, TriggerEventId, "TriggerEventId"); // 0: only after another step
    FIELD(int, FollowGuidId, "FollowGuidId");     // -1 for none
    FIELD(int, BrotherId, "BrotherId");           // opens together with this one; 0 for none
    VALUES(int, Function, "Function");            // what is done when the step closes
    FIELD(int, Novice, "Novice");                 // the gift when it closes; 0 for none
    FIELD(std::string, Content, "Content");
    FIELD(int, Type, "type");       // 1 the tutor talks; 2 and 3 a moment later an arrow, with a ring for 2
    FIELD(int, Special, "Special"); // -1, else the screen in front is asked where its target is
    FIELD(std::string, Title, "Title"); // the name of the button that stands at a fixed target
    FIELD(int, pid, "pid");             // a picture in the middle; -1 for none
    FIELD(bool, Isleft, "Isleft");      // the tutor stands on the left
    FIELD(int, Arrows, "Arrows");       // the arrow's direction, 0 to 3
    FIELD(float, Radius, "Radius");     // of the ring
    FIELD(int, Alignment, "Alignment"); // the corner, edge or centre from which the target counts

    // The target in half pixels, for each kingdom.
    FIELD(float, ArrowX1, "ArrowX1");
    FIELD(float, ArrowY1, "ArrowY1");
    FIELD(float, ArrowX2, "ArrowX2");
    FIELD(float, ArrowY2, "ArrowY2");
    FIELD(float, ArrowX3, "ArrowX3");
    FIELD(float, ArrowY3, "ArrowY3");
    engine::Point getArrow(int kingdom) const;
};

class ModelGuide : public Model<ModelGuide> {
public:
    LIST(ModelGuideItem, GuideData, "guideData");

    bool init() override;

    // What was open when it was first asked for, by the id's digits: in this order steps are tried. New
    // players only.
    using Steps = std::map<std::string, ModelGuideItem>;
    const Steps& getGuideList();

private:
    Steps open_;
};
